/*
 * Looks up each manager by its described name, skips a name that this build doesn't know, and
 * creates the data port last.
 */
#include "framework/start.h"

#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "framework/BaseISingleton.h"
#include "framework/DataPort.h"

// Created in this order; a build without battles lacks the last one.
constexpr std::string_view managers =
    "M.Common.TimeManagerCore M.Common.DelayActionManager M.Common.ApplicationManager M.Common.EventSystemManager ObjectRefManager "
    "M.Battle.PreLoadAssetManager";

void startManagers() {
  for (const std::string& name : split(managers, ' ')) {
    const Type* type = Type::find(name);
    if (!type) continue;
    const std::string plain = name.substr(name.rfind('.') + 1);
    // The object's name lacks the prefix, as in TimeManagerCore, and an object that already exists
    // is kept.
    if (!loop.find(plain)) managerObject(plain, true)->add(*type);
  }
  DataPort::CreatPort_DataPort();
}

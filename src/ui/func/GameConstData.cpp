#include "ui/func/GameConstData.h"

#include <algorithm>

#include "engine/core/log.h"
#include "framework/GlobalData.h"

std::string GameConstData::picture(std::string_view list, int index) {
  const Json names = packagedData("gameconstdata")[list];
  if (names.size()) return "symbols/" + names[std::clamp(index, 0, int(names.size()) - 1)].text();
  logError("there is no list of pictures " + std::string(list));
  return "";
}

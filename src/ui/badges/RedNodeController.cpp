#include "ui/badges/RedNodeController.h"

#include <map>

#include "ui/badges/Port_RedMessageV2.h"

DESCRIBE("zelq.common.redmessage.RedNodeController", RedNodeController, void, nodeName);

static std::map<std::string, Event<bool>, std::less<>>& dots() {
  static std::map<std::string, Event<bool>, std::less<>> byPath;
  return byPath;
}
void RedNodeEventManager::RemoveEventAll() { dots().clear(); }
void RedNodeEventManager::DispatchEvent(const std::string& path, bool red) {
  if (const auto found = dots().find(path); found != dots().end()) found->second(red);
}

void RedNodeController::SetNodeName(const std::string& name) {
  if (const auto found = dots().find(nodeName); found != dots().end()) found->second.removeAll(this);
  nodeName = name;
  if (name.empty()) return;
  dots()[name].add(this, &RedNodeController::SetRed);
  SetRed(isRed(name));
}
void RedNodeController::onEnable() { SetNodeName(std::string(nodeName)); }

Badge& RedNodeController::badge() {
  if (!img) img = object().get<Badge>();
  if (!img) img = object().box ? dotOn(*object().box) : object().add<Badge>();
  return *img;
}
void RedNodeController::SetRed(bool visible) { badge().news = visible && _curOpen; }
void RedNodeController::UpdateNew(bool value, bool NeedUpdate) {
  _curOpen = value;
  if (NeedUpdate) updateRed(nodeName);
}

Ref<RedNodeController> redDot(const Ref<Component>& on, const std::string& path) {
  if (!on) return nullptr;
  const Ref<RedNodeController> dot = on->object().getOrAdd<RedNodeController>();
  dot->SetNodeName(path);
  return dot;
}

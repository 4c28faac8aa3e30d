/*
 * Connects the dots on the screen to the tree by path. A dot registers under each path it follows,
 * reads the tree once at that moment, and from then on hears of updates through DispatchEvent. It
 * shows only if a path is red and _curOpen allows it.
 */
#include "ui/badges/RedNodeController.h"

#include <algorithm>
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

static bool anyRed(const std::string& paths) { return std::ranges::any_of(split(paths), isRed); }

// Follows one path or, separated by commas, several: the dot is red while any of them is.
void RedNodeController::SetNodeName(const std::string& name) {
  // Leaves the old paths while nodeName still holds them.
  for (const std::string& path : split(nodeName))
    if (const auto found = dots().find(path); found != dots().end()) found->second.removeAll(this);
  nodeName = name;
  if (name.empty()) return;
  // The event tells of one path only, so a false asks the tree about all of them. With
  // "root/mail,root/social", the dot stays when mail turns false but social is still red.
  for (const std::string& path : split(name)) dots()[path].add(this, [this](bool red) { SetRed(red || anyRed(nodeName)); });
  SetRed(anyRed(name));
}
void RedNodeController::onEnable() { SetNodeName(std::string(nodeName)); }

Badge& RedNodeController::badge() {
  if (!img) img = object().get<Badge>();
  if (!img) img = object().box ? dotOn(*object().box) : object().add<Badge>();
  return *img;
}
void RedNodeController::SetRed(bool visible) { badge().news = visible && _curOpen; }
void RedNodeController::UpdateNew(bool value, bool NeedUpdate) {
  // Takes effect at the next SetRed, so without NeedUpdate the dot stays as it is until then.
  _curOpen = value;
  if (NeedUpdate) updateRed(nodeName);
}

Ref<RedNodeController> redDot(const Ref<Component>& on, const std::string& path) {
  if (!on) return nullptr;
  const Ref<RedNodeController> dot = on->object().getOrAdd<RedNodeController>();
  dot->SetNodeName(path);
  return dot;
}

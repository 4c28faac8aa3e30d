#include "drive/looking.h"

#include <algorithm>
#include <map>
#include <set>

#include "battle/manager/InGameManager_Base.h"
#include "battle/session/GameInfo.h"
#include "engine/interface/list.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "ui/views/UIView.h"
#include "ui/views/templates.h"

static std::vector<std::string> avoided;  // pieces of paths that nobody presses

static bool takesTaps(Box& box, bool choices) {
  if (dynamic_cast<Dropdown*>(&box)) return choices;
  const Ref<TouchEvents> events = box.object().get<TouchEvents>();
  return !dynamic_cast<InputField*>(&box) && (box.takes(Touch::click) || (events && events->listens(Touch::click)));
}

static bool isOff(const SceneObject& object) {
  return !object.activeSelf() || (object.box && (!object.box->shown() || !object.box->interactable));
}

// Children of one name are told apart by their number.
static void gather(const SceneObject& object, std::string view, std::string path, bool choices, std::vector<Pressable>& to) {
  constexpr int mostRows = 2;  // of a list: the others are of the same kind
  if (isOff(object)) return;
  if (const Ref<UIView> own = object.get<UIView>()) view = path = fileOfView(own->name());
  else if (path.ends_with("/Panels/" + object.name)) view = path = object.name;  // of a battle
  if (object.box && takesTaps(*object.box, choices))
    if (const std::optional<Vec2> at = Drive::touchPoint(*object.box)) {
      const std::string name = lower(object.name);
      to.push_back({view, path, *at, name == "back" || name == "dim" || name.ends_with("close") || name.ends_with("cancel")});
    }
  std::map<std::string, int> namesakes;
  const bool isList = bool(object.get<ListView>());
  int rows = 0;
  for (const SceneObject* child : object.children()) {
    if (isList && child->activeSelf() && ++rows > mostRows) break;
    const int number = namesakes[child->name]++;
    gather(*child, view, path + "/" + child->name + (number ? text(number) : ""), choices, to);
  }
}

std::vector<Pressable> pressablesInSight(bool choices) {
  std::vector<Pressable> sight;
  screen.layout();
  for (const SceneObject* root : loop.roots()) gather(*root, root->name, root->name, choices, sight);
  std::erase_if(sight, [](const Pressable& one) {
    return !one.leaves && std::ranges::any_of(avoided, [&](const std::string& piece) { return one.path.find(piece) != std::string::npos; });
  });
  return sight;
}

std::string viewsOf(const std::vector<Pressable>& sight) {
  std::set<std::string> views;
  for (const Pressable& one : sight) views.insert(one.view);
  return join({views.begin(), views.end()}, "+");
}

std::optional<Vec2> reachable(const std::string& path) {
  const Ref<SceneObject> object = Drive::find(path).object;
  if (!object || !object->active() || !object->box || !object->box->reallyShown()) return std::nullopt;
  return Drive::touchPoint(*object->box);
}

static const Button* goldenButtonBelow(const SceneObject& object) {
  if (isOff(object)) return nullptr;
  for (const SceneObject* child : object.children())
    if (const Button* found = goldenButtonBelow(*child)) return found;
  const Button* button = dynamic_cast<const Button*>(object.box);
  return button && button->kind == "gold" && Drive::touchPoint(*button) ? button : nullptr;
}
const Button* goldenButton() {
  screen.layout();
  for (const SceneObject* root : loop.roots())
    if (const Button* found = goldenButtonBelow(*root)) return found;
  return nullptr;
}

bool fightGoesOn() {
  if (!InGameManager_Base::IsValid() || !InGameManager_Base::I()->isReadyStart || InGameManager_Base::I()->isGameEnd) return false;
  return GameInfo::isLoadFight() && !GameInfo::isFightEnd() && loop.scale > .5;
}

std::string pictureOf(Drive& drive, const std::string& name) { return ", see " + drive.answer("shot build/tour/" + name + ".png"); }

static const DriveCommand avoidCommand{"avoid", "PIECE OF A PATH", [](Drive&, DriveWords& words) -> std::string {
                                         avoided.push_back(words.rest);
                                         return "ok";
                                       }};

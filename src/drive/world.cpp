// Describes the world below the interface: in a fight the two sides, otherwise the whole map, because people walk in and out of sight.
#include <algorithm>
#include <map>
#include <set>

#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/Trace.h"
#include "battle/manager/sides.h"
#include "drive/reading.h"
#include "drive/wording.h"
#include "engine/core/describe.h"
#include "engine/interface/theme.h"
#include "engine/scene/loop.h"
#include "engine/world/label.h"
#include "engine/world/sprite_view.h"
#include "features/town/map/Town_Controller.h"
#include "features/town/people/wanderers.h"
#include "stage/dress/SkeletonChangeDress.h"
#include "stage/persons/PersonModel.h"
#include "stage/persons/RideModel.h"
#include "stage/plot/TalkBox.h"

namespace {

// Ash is the colour of what is closed or not yet available.
std::string withState(const std::string& words, Colour colour) {
  return !words.empty() && colour == Colour(theme::ash) ? "grey: " + words : words;
}

// Names the model and its clothes.
std::string walkerName(const PersonModel& person) {
  std::string all = figureName(person);
  all.pop_back();
  if (person.skeletonChangeDress)
    for (const auto& [part, dress] : person.skeletonChangeDress->dressDCache)
      if (!dress.empty()) all += " " + dress;
  return all + "}";
}

// True for icons that aren't animated: animated ones come and go by themselves. Other pictures are scenery, which has no meaning.
bool tells(const SpriteView& picture) {
  return (picture.picture.starts_with("symbols/") || picture.picture.starts_with("items/")) && !picture.object().get<Animator>();
}

std::string told(const Component& component) {
  if (const auto* label = dynamic_cast<const Label*>(&component))
    return withState(wordsOf(label->text, {.colour = label->colour}, true), label->colour);
  if (const auto* picture = dynamic_cast<const SpriteView*>(&component))
    return tells(*picture) ? withState(pictureName(picture->picture, picture->tint), picture->tint) : "";
  if (const auto* person = dynamic_cast<const PersonModel*>(&component)) return walkerName(*person);
  if (const auto* mount = dynamic_cast<const RidingAPetModel*>(&component)) return "{" + modelName(mount->object()) + "}";
  const Type* type = Type::of(component);
  return type && type->name == "OpeningBar" ? "{bar}" : "";
}

// Lists the things on the map, each in one line with all that is attached to it.
class World {
 public:
  void add(const SceneObject& object, Lines* thing = nullptr) {
    if (!object.activeSelf() || object.box || object.get<town::NPCCreater>() || object.get<BarkUI>()) return;
    Lines own;
    bool isThing = thing;
    for (const Ref<Component>& component : object.all()) {
      if (!component->enabled()) continue;
      isThing |= bool(dynamic_cast<const town::Tappable*>(component.get()));
      if (const std::string words = told(*component); !words.empty()) own.push_back(words);
    }
    isThing |= !own.empty();
    for (const SceneObject* child : object.children()) add(*child, isThing ? &own : nullptr);
    if (thing) thing->insert(thing->end(), own.begin(), own.end());
    else if (!own.empty()) ++things[join(own, "  ")];
  }
  Lines lines() const {
    Lines all;
    for (const auto& [thing, times] : things) all.push_back("there: " + thing + (times > 1 ? "×" + text(times) : ""));
    return all;
  }

 private:
  std::map<std::string, int> things;
};

// Lists the kinds of fighters, not how many there are: that changes all the time.
std::string side(bool own) {
  std::set<std::string> names;
  for (const Ref<Character>& unit : InGameManager_Base::I()->units.all)
    if (unit && !unit->IsDied && (own ? isOwnSide(*unit) : isLivingOpponent(unit))) names.insert("{" + Trace::nameOf(*unit) + "}");
  return join({names.begin(), names.end()}, "  ");
}

}  // namespace

Lines readWorld() {
  if (InGameManager_Base::IsValid()) {
    Lines sides;
    for (const bool own : {true, false})
      if (const std::string names = side(own); !names.empty() && !InGameManager_Base::I()->isGameEnd)
        sides.push_back((own ? "his side: " : "against him: ") + names);
    return sides;
  }
  World world;
  for (const SceneObject* root : loop.roots()) world.add(*root);
  return world.lines();
}

// Finds parts of the main screen, or of a fight's, that cover each other. Only what is really drawn counts.
#include <algorithm>
#include <typeinfo>

#include "battle/hud/InGameUIManager.h"
#include "drive/drive.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "ui/effects/WorldPointToRectangleController.h"

namespace {

// Turns the interface into named parts, each with the rectangles it visibly draws, and compares
// the parts in pairs. partsOnScreen picks the holders to look in, addParts splits them into parts,
// and gatherMarks walks down a part's objects while clipping boxes narrow the area that counts.
// The command runs a frame and a layout first, so that the walk reads current places. The answer
// names the pairs whose marks overlap, or says "none".
struct Part {
  std::string name;
  std::vector<Rect> marks;
};

// If a and b don't meet, the width or height is negative instead of zero: x from 0 to 10 and from
// 15 to 20 gives 10 - 15 = -5. Callers have to compare the result with a positive limit.
Rect common(const Rect& a, const Rect& b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::min(a.right(), b.right()) - x, std::min(a.bottom(), b.bottom()) - y};
}

// typeid accepts a plain Box and none of its subclasses. A Flow without ground counts as a holder
// too, unless it is also a Button.
bool onlyHoldsOthers(const Box& box) {
  const Flow* row = dynamic_cast<const Flow*>(&box);
  return typeid(box) == typeid(Box) || (row && row->ground.empty() && !dynamic_cast<const Button*>(&box));
}

// Anything as large as a third of the screen only holds other things.
bool isHolder(const Rect& at) { return at.w * at.h >= 300000; }

void gatherMarks(const SceneObject& object, Rect within, std::vector<Rect>& to) {
  constexpr float speck = 3;
  // Returning here leaves out the children as well, so nothing below a hidden or fully transparent
  // box counts.
  if (!object.activeSelf() || (object.box && (!object.box->shown() || object.box->alpha == 0))) return;
  if (const Cue* cue = dynamic_cast<const Cue*>(object.box); cue && (cue->enter < 1 || cue->leave > 0)) return;  // it comes or goes
  const Text* words = dynamic_cast<const Text*>(object.box);
  if (object.box && !object.box->blank() && !onlyHoldsOthers(*object.box) && (!words || !words->text.empty()))
    if (const Rect at = common(seenAt(*object.box), within); at.w > speck && at.h > speck && !isHolder(at)) to.push_back(at);
  // The button's own mark stands for all of it, so labels and badges inside it add none.
  if (dynamic_cast<const Button*>(object.box)) return;
  // `within` is a copy, so the narrower area holds for this object's children but not for its
  // siblings.
  if (object.box && object.box->clips()) within = common(seenAt(*object.box), within);
  for (const SceneObject* child : object.children()) gatherMarks(*child, within, to);
}

void addPart(const Ref<SceneObject>& object, std::vector<Part>& to) {
  if (!object || !object->active()) return;
  Part part{object->name, {}};
  gatherMarks(*object, {0, 0, display->painter.screen.x, display->painter.screen.y}, part.marks);
  if (!part.marks.empty()) to.push_back(std::move(part));
}

// The skill button of a hero on foot goes wherever the hero goes.
bool followsWalker(const SceneObject& object) {
  const Ref<WorldPointToRectangleController> follower = object.get<WorldPointToRectangleController>();
  return follower && !follower->followsDepth;
}

void addParts(const Ref<SceneObject>& holder, std::vector<Part>& to) {
  if (!holder || !holder->active()) return;
  // Large children are opened up at any depth and their children become parts: 600 by 500 is just
  // a holder, 600 by 499 is one part.
  for (SceneObject* child : holder->children())
    if (child->box && isHolder(child->box->at)) addParts(child, to);
    else if (!followsWalker(*child)) addPart(child, to);
}

std::vector<Part> partsOnScreen() {
  std::vector<Part> parts;
  for (const char* holder : {"Main/Screen/Menu/Head", "Main/Screen/Menu/Floor/OnWall", "Main/Screen/Menu/Banners"})
    addParts(Drive::find(holder).object, parts);
  for (const Ref<InGameUIManager>& hud : loop.findAll<InGameUIManager>()) addParts(hud->MainUI, parts);
  for (const char* part : {"TipGetNewItem", "Balloon"}) addPart(Drive::find(std::string("Main/Screen/Menu/") + part).object, parts);
  for (const Ref<Canvas>& canvas : loop.findAll<Canvas>())
    if (canvas->object().name == "Stick") addPart(canvas->object().child("Fixed"), parts);
  return parts;
}

bool cover(const Part& one, const Part& other) {
  constexpr float touching = 4;
  return std::ranges::any_of(one.marks, [&](const Rect& a) {
    return std::ranges::any_of(other.marks, [&](const Rect& b) {
      // Both directions must share more than the limit. Marks from x 0 to 100 and from 96 to 200
      // share 4, which still counts as touching.
      return std::min(a.right(), b.right()) - std::max(a.x, b.x) > touching &&
             std::min(a.bottom(), b.bottom()) - std::max(a.y, b.y) > touching;
    });
  });
}

const DriveCommand overlapsCommand{"overlaps", "", [](Drive& drive, DriveWords&) {
                                     drive.frame();
                                     screen.layout();
                                     const std::vector<Part> parts = partsOnScreen();
                                     std::vector<std::string> found;
                                     // b starts after a, so a pair is tested once and a part isn't
                                     // compared with itself.
                                     for (size_t a = 0; a < parts.size(); ++a)
                                       for (size_t b = a + 1; b < parts.size(); ++b)
                                         if (cover(parts[a], parts[b])) found.push_back(parts[a].name + " on " + parts[b].name);
                                     return found.empty() ? std::string("none") : join(found, "; ");
                                   }};

}  // namespace

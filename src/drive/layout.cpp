// Finds misplaced parts of a screen: outside their ground, or over something that can be pressed. Also finds text fields that lose their
// words.
#include <algorithm>
#include <set>

#include "drive/looking.h"
#include "engine/interface/arrangements.h"
#include "engine/interface/list.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "ui/blocks/drafts.h"
#include "ui/effects/WorldPointToRectangleController.h"
#include "ui/views/UIView.h"

namespace {

constexpr float slack = 8;  // too small to be noticed

Rect around(const Rect& a, const Rect& b) {
  const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.right(), b.right()) - x, std::max(a.bottom(), b.bottom()) - y};
}
bool holds(const Rect& a, const Rect& b) {
  return b.x >= a.x - slack && b.y >= a.y - slack && b.right() <= a.right() + slack && b.bottom() <= a.bottom() + slack;
}
bool cover(const Rect& a, const Rect& b) {
  return std::min(a.right(), b.right()) - std::max(a.x, b.x) > slack && std::min(a.bottom(), b.bottom()) - std::max(a.y, b.y) > slack;
}

// Returns the area of a box and all that flows in it, even where that sticks out.
Rect reachOf(const Box& box) {
  Rect all = box.at;
  if (!box.clips()) box.eachInFlow([&](const Box& child) { all = around(all, reachOf(child)); });
  return all;
}

bool isPressedIn(const Box& box, const Rect& place) {
  if (box.takes(Touch::click) && cover(box.at, place)) return true;
  bool any = false;
  box.eachInFlow([&](const Box& child) { any |= isPressedIn(child, place); });
  return any;
}

void checkGround(const Flow& flow, std::vector<std::string>& to) {
  flow.eachInFlow([&](const Box& child) {
    const Rect reach = reachOf(child);
    if (flow.ground.empty() || holds(flow.at, reach)) return;
    to.push_back(format("{0} leaves its ground by {1}", child.object().path(),
                        toInt(around(flow.at, reach).w - flow.at.w + around(flow.at, reach).h - flow.at.h)));
  });
}

// In rows, grids and lines, no box may cover its neighbour. Hung buttons may touch, or be inside one another, such as a cross in the corner
// of a cell.
void checkNeighbours(const Box& box, std::vector<std::string>& to) {
  if (dynamic_cast<const Overlay*>(&box) || dynamic_cast<const MapBox*>(&box)) return;  // their children may overlap
  const bool inOrder = dynamic_cast<const Flow*>(&box) || dynamic_cast<const Grid*>(&box) || dynamic_cast<const Wrap*>(&box);
  std::vector<const Box*> flowing, hanging;
  box.eachChild([&](const Box& child) {
    if (!child.shown() || child.alpha == 0) return;
    if (child.wish.hung && child.takes(Touch::click)) hanging.push_back(&child);
    if (!child.wish.hung && inOrder) flowing.push_back(&child);
  });
  const auto tell = [&](const Box& one, const Box& other) {
    to.push_back(one.object().path() + " lies over " + other.object().name + ", of which one can be pressed");
  };
  for (size_t i = 0; i < flowing.size(); ++i)
    for (size_t j = 0; j < i; ++j) {
      const Rect one = reachOf(*flowing[i]), other = reachOf(*flowing[j]);
      if (cover(one, other) && (isPressedIn(*flowing[i], other) || isPressedIn(*flowing[j], one))) tell(*flowing[i], *flowing[j]);
    }
  for (size_t i = 0; i < hanging.size(); ++i)
    for (size_t j = 0; j < i; ++j) {
      const Rect &one = hanging[i]->at, &other = hanging[j]->at;
      if ((one.has(other.middle()) || other.has(one.middle())) && !holds(one, other) && !holds(other, one)) tell(*hanging[i], *hanging[j]);
    }
}

// Checks that a tap on the middle of a row reaches the row. Tips, panels and the wall's menu have a ground and may open over the list. A
// bare button there would take the tap.
void checkRows(ListView& list, std::vector<std::string>& to) {
  const auto isOfList = [&](const Box& box) { return box.object().below(list.object()) || list.object().below(box.object()); };
  const Rect seen = seenAt(list);
  std::set<std::string> told;
  for (const Ref<SceneObject>& cell : list.shownCells()) {
    const Vec2 middle = cell->box ? seenAt(*cell->box).middle() : Vec2{-1, -1};
    const Box* taker = nullptr;
    bool hasGround = false;
    for (const Box* box = seen.has(middle) ? screen.hit(middle).get() : nullptr; box && !isOfList(*box); box = box->parentBox()) {
      if (!taker && box->takes(Touch::click)) taker = box;
      const auto* panel = dynamic_cast<const Flow*>(box);
      hasGround |= (panel && !panel->ground.empty()) || dynamic_cast<const Wall*>(box);
    }
    const bool isMeant = !taker || hasGround || holds(taker->at, list.at);
    if (!isMeant && taker->object().getAbove<UIView>() == list.object().getAbove<UIView>() && told.insert(taker->object().path()).second)
      to.push_back(taker->object().path() + " lies over " + list.object().name + " and takes the taps of its rows");
  }
}

// True for what a player sees as a thing. Lights, and boxes that only hold others, may be of any size. Hung scenery may be anywhere.
bool isThing(const Box& box) {
  if (box.wish.hung && !box.takes(Touch::click)) return false;
  if (const auto* ground = dynamic_cast<const Ground*>(&box)) return !ground->kit.empty() && ground->kit != "glow";
  return dynamic_cast<const Image*>(&box) || dynamic_cast<const Cell*>(&box) || dynamic_cast<const HeroCard*>(&box) ||
         dynamic_cast<const Button*>(&box) || dynamic_cast<const Slider*>(&box);
}

// True if a part of it is outside the screen.
bool leavesScreen(const Box& box) {
  const Rect all{0, 0, display->painter.screen.x, display->painter.screen.y}, seen = seenAt(box);
  return isThing(box) && seen.w <= all.w && seen.h <= all.h && seen.w > 0 && seen.h > 0 && !holds(all, seen);
}

// True for fields that lose a long text when the page closes: nobody wants to type it twice.
bool losesWords(const Box& box) {
  constexpr int leastLetters = 50;
  const auto* field = dynamic_cast<const InputField*>(&box);
  return field && field->limit >= leastLetters && !areWordsKept(*field);
}

void gatherMisplaced(const SceneObject& object, bool isFree, std::vector<std::string>& to) {
  if (!object.activeSelf() || (object.box && (!object.box->shown() || object.box->alpha == 0))) return;
  if (const auto* flow = dynamic_cast<const Flow*>(object.box)) checkGround(*flow, to);
  if (object.box) checkNeighbours(*object.box, to);
  if (object.box && losesWords(*object.box)) to.push_back(object.path() + " forgets what is typed as its page closes");
  if (auto* list = dynamic_cast<ListView*>(object.box)) checkRows(*list, to);
  isFree = isFree || mayLeaveScreen(object);
  if (!isFree && object.box && leavesScreen(*object.box)) {
    to.push_back(object.path() + " lies beyond the screen");
    isFree = true;
  }
  for (const SceneObject* child : object.children()) gatherMisplaced(*child, isFree, to);
}

}  // namespace

// True for scrolling lists, for bars over fighters who walk in, and for things that drift across the edge.
bool mayLeaveScreen(const SceneObject& object) {
  return (object.box && object.box->clips()) || object.get<WorldPointToRectangleController>() || object.tag == "Drifting";
}

std::vector<std::string> misplaced(const SceneObject* in) {
  std::vector<std::string> all;
  screen.layout();
  if (in) gatherMisplaced(*in, false, all);
  else
    for (const SceneObject* root : loop.roots()) gatherMisplaced(*root, false, all);
  return all;
}

/*
 * Walks the scene from its roots and lists the spots that take a tap, each with a path, a deed and
 * a place. Sight does the walk and thins out long rows of copies, comparing them by the words that
 * RowLook gathers. Once the walk is over, it adds the chosen row to buttons beside the rows, and
 * pressablesInSight then drops the avoided paths. The search for a golden button is a walk of its
 * own that stops at the first match. Both lay out the screen first, because touch points depend on
 * where the boxes are.
 */
#include "drive/looking.h"

#include <algorithm>
#include <map>
#include <set>

#include "battle/manager/InGameManager_Base.h"
#include "battle/session/GameInfo.h"
#include "drive/reading.h"
#include "engine/draw/markup.h"
#include "engine/interface/list.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "ui/blocks/CostLine.h"
#include "ui/views/UIView.h"
#include "ui/views/templates.h"

// Grows with each "avoid" command and is never emptied, so it holds for all later searches.
static std::vector<std::string> avoided;  // parts of paths that aren't pressed

// For a dropdown, choices alone decides. Input fields never count, and other boxes count if they
// or the touch events of their object listen for clicks.
static bool takesTaps(Box& box, bool choices) {
  if (dynamic_cast<Dropdown*>(&box)) return choices;
  const Ref<TouchEvents> events = box.object().get<TouchEvents>();
  return !dynamic_cast<InputField*>(&box) && (box.takes(Touch::click) || (events && events->listens(Touch::click)));
}

static bool isOff(const SceneObject& object) {
  return !object.activeSelf() || (object.box && (!object.box->shown() || !object.box->interactable));
}

namespace {

// Describes a row at a glance: state and quality of its first cell, then its buttons and the currencies of their prices.
class RowLook {
 public:
  explicit RowLook(const SceneObject& row) : row(row) { gather(row, false); }
  bool isChosen = false;
  std::string words() const { return join(all, " "); }

 private:
  // Goes depth first. hasFace is shared by the whole row, so only the first cell or hero card
  // tells its state, while inButton is passed by value and ends with the button's own branch.
  // Disabled buttons are visited too, as their state is part of the look.
  void gather(const SceneObject& object, bool inButton) {
    if (!object.activeSelf() || (object.box && !object.box->shown())) return;
    const Button* button = dynamic_cast<const Button*>(object.box);
    const bool isFace = !hasFace && (dynamic_cast<const Cell*>(object.box) || dynamic_cast<const HeroCard*>(object.box));
    if (button && &object != &row) add(object.name);
    // "chosen" stays out of the words, or a row would change its name as soon as it is selected.
    if (button || isFace)
      for (const std::string& state : statesOf(*object.box)) state == "chosen" ? void(isChosen = true) : add(state);
    hasFace |= isFace;
    inButton |= bool(button);
    // Cuts each word at its first digit or underscore: "gold_250" gives "gold", so rows that
    // differ only in the amount look the same.
    if (const auto* cost = dynamic_cast<const CostLine*>(object.box))
      for (const std::string& each : split(cost->inWords())) add(std::string(trimmed(each.substr(0, each.find_first_of("_0123456789")))));
    if (const auto* label = dynamic_cast<const Text*>(object.box); label && inButton) {
      std::string shown;
      for (const Run& run : readMarkup(label->text, label->look, label->plain, shown)) add(run.sprite);
    }
    for (const SceneObject* child : object.children()) gather(*child, inButton);
  }
  void add(const std::string& word) {
    if (!word.empty() && std::ranges::find(all, word) == all.end()) all.push_back(word);
  }

  const SceneObject& row;
  Lines all;
  bool hasFace = false;
};

class Sight {
 public:
  explicit Sight(bool choices) : choices(choices) {
    for (const SceneObject* root : loop.roots()) gather(*root, {root->name, root->name, root->name});
    // This has to wait for the whole walk, since a button may come before the list whose row it
    // acts on. With the row "(iron)" chosen, the deed "Shop/buy" would become "Shop/buy of
    // (iron)", so the same button counts as another deed for another row.
    for (const size_t i : besideRows)
      if (const std::string& row = chosen[all[i].view]; !row.empty()) {
        all[i].deed += " of " + row;
        all[i].place += " of " + row;
      }
  }
  std::vector<Pressable> all;

 private:
  struct Where {
    std::string view, path, deed;
    bool isBeside = true;  // its effect may depend on the chosen row
  };

  using Rows = std::map<const SceneObject*, std::string>;  // the name of each row; empty: the row is left out

  // Children of one name are numbered in a path. In a deed, rows are named by their looks instead.
  void gather(const SceneObject& object, Where at) {
    if (isOff(object)) return;
    // A view starts its names afresh, and isBeside is true again even if the view lies within a
    // row.
    if (const Ref<UIView> own = object.get<UIView>()) at = {fileOfView(own->name()), fileOfView(own->name()), fileOfView(own->name())};
    else if (at.path.ends_with("/Panels/" + object.name)) at = {object.name, object.name, object.name};  // part of a battle
    if (object.box && takesTaps(*object.box, choices))
      if (const std::optional<Vec2> touch = Drive::touchPoint(*object.box)) {
        const std::string name = lower(object.name);
        const bool leaves = name == "back" || name == "dim" || name.ends_with("close") || name.ends_with("cancel");
        // The size before the push is the index of the entry added next.
        if (at.isBeside && !leaves && dynamic_cast<const Button*>(object.box)) besideRows.push_back(all.size());
        all.push_back({at.view, at.path, *touch, leaves, at.deed, at.view});
      }
    const Rows rows = rowsOf(object, at.view);
    at.isBeside = at.isBeside && !dynamic_cast<const Tabs*>(object.box) && !at.path.ends_with("/bar");
    std::map<std::string, int> namesakes;
    for (const SceneObject* child : object.children()) {
      // Hidden children are counted as well, so a path stays the same when a namesake before it
      // appears or vanishes. Three children "cell" become "/cell", "/cell1" and "/cell2".
      const int number = namesakes[child->name]++;
      const std::string name = "/" + child->name + (number ? text(number) : "");
      const auto row = rows.find(child);
      // These deeds begin with "bar" instead of the view, so the same button on another page
      // counts as the same deed.
      const bool isOnEachPage = at.path.ends_with("/bar") && (child->name == "town" || child->name.starts_with("spends_"));
      // A child that isn't in rows is walked as usual, one with an empty name is skipped with all
      // below it, and a named one puts its look into the deed but keeps its number in the path.
      if (row == rows.end()) gather(*child, {at.view, at.path + name, (isOnEachPage ? "bar" : at.deed) + name, at.isBeside});
      else if (!row->second.empty()) gather(*child, {at.view, at.path + name, at.deed + "/" + row->second, false});
    }
  }

  // Names the rows to try: the first of each look, and the last of all. The others are left out.
  Rows rowsOf(const SceneObject& object, const std::string& view) {
    constexpr size_t few = 6;  // so many copies are pressed one by one, if they aren't in a list
    // The cells of a list form one group under an empty name. Other children are grouped by their
    // own names.
    std::map<std::string, std::vector<const SceneObject*>> lists;
    const Ref<ListView> list = object.get<ListView>();
    if (list)
      for (const Ref<SceneObject>& cell : list->shownCells()) lists[""].push_back(cell.get());
    else
      for (const SceneObject* child : object.children())
        if (child->box && !isOff(*child)) lists[child->name].push_back(child);
    Rows rows;
    for (const auto& [name, cells] : lists) {
      if (!list && cells.size() <= few) continue;
      std::set<std::string> looks;
      for (const SceneObject* cell : cells) {
        // Enters the cell with an empty name, which leaves it out unless a name is set below.
        rows[cell];
        if (!cell->box || !Drive::touchPoint(*cell->box)) continue;
        const RowLook look(*cell);
        const std::string words = name + "(" + look.words() + ")";
        // A list may show only some of its rows, so the last shown cell needn't be the last row.
        // With the looks A, A, B, A the first and third are named by their looks, the second is
        // left out, and the fourth becomes "(last)" if it ends the list.
        const bool isLast = list ? list->itemOf(*cell) == list->rows - 1 : cell == cells.back();
        if (look.isChosen) chosen[view] = look.words();
        if (looks.insert(words).second) rows[cell] = words;
        else if (isLast) rows[cell] = name + "(last)";
      }
    }
    return rows;
  }

  const bool choices;
  std::vector<size_t> besideRows;
  std::map<std::string, std::string> chosen;  // by view: the look of its chosen row
};

}  // namespace

std::vector<Pressable> pressablesInSight(bool choices) {
  screen.layout();
  std::vector<Pressable> sight = Sight(choices).all;
  // Ways out stay even if their path is avoided, so that a view can still be left.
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

// Children are asked before the object itself, so a golden button inside another one wins. A
// hidden or disabled object rules out all below it.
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
  // IsValid has to come first, as the other tests use the instance.
  if (!InGameManager_Base::IsValid() || !InGameManager_Base::I()->isReadyStart || InGameManager_Base::I()->isGameEnd) return false;
  // At a time scale of .5 or less, the fight counts as halted.
  return GameInfo::isLoadFight() && !GameInfo::isFightEnd() && loop.scale > .5;
}

std::string pictureOf(Drive& drive, const std::string& name) { return ", see " + drive.answer("shot build/tour/" + name + ".png"); }

static const DriveCommand avoidCommand{"avoid", "TEXT", [](Drive&, DriveWords& words) -> std::string {
                                         avoided.push_back(words.rest);
                                         return "ok";
                                       }};

/*
 * Turns a path such as Mail/tbView/0 into an object on the screen. The first step picks a managed
 * view or an object in the scene's roots; each later step starts from the object found before it,
 * and the first way of reading the step that succeeds wins. A step that finds nothing leaves the
 * object null and ends the walk.
 */
#include "ui/views/places.h"

#include <algorithm>

#include "engine/interface/list.h"
#include "engine/scene/loop.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/templates.h"

static std::string_view withoutClone(std::string_view name) {
  constexpr std::string_view clone = "(Clone)";
  while (name.ends_with(clone)) name.remove_suffix(clone.size());
  return name;
}

// Tests the direct children before going deeper, so a child wins over a grandchild; below that,
// the first child's whole branch comes before the second's. `shownOnly` is asked of the match
// itself, while the search also goes down through inactive children.
static Ref<SceneObject> namedBelow(const SceneObject& in, std::string_view name, bool shownOnly) {
  for (SceneObject* child : in.children())
    if (withoutClone(child->name) == name && (!shownOnly || child->active())) return child;
  for (SceneObject* child : in.children())
    if (Ref<SceneObject> found = namedBelow(*child, name, shownOnly)) return found;
  return nullptr;
}

static bool isIndex(const std::string& word) {
  return !word.empty() && std::ranges::all_of(word, [](char c) { return c >= '0' && c <= '9'; });
}

// Returns one of several shown copies: "gift.2" is the third called gift.
static Ref<SceneObject> copyBelow(const SceneObject& in, const std::string& step) {
  const size_t dot = step.rfind('.');
  if (dot == std::string::npos || !isIndex(step.substr(dot + 1))) return nullptr;
  const std::string name = step.substr(0, dot);
  const Ref<SceneObject> first = namedBelow(in, name, true);
  if (!first) return nullptr;
  // For "gift.2" this starts at 2 and falls by one at each shown sibling called gift, so the third
  // is returned. Hidden siblings and other names don't count.
  int before = as<int>(Json(step.substr(dot + 1)));
  for (SceneObject* each : first->parent()->children())
    if (withoutClone(each->name) == name && each->active() && before-- == 0) return each;
  return nullptr;
}

// Follows one step of a path: to an item of a list, a field of a component, or a child with this name.
static ScreenPlace nextPlace(const ScreenPlace& from, const std::string& step) {
  // In a list a number means a cell, and its answer is final: fields and children aren't tried
  // afterwards.
  if (isIndex(step))
    if (const Ref<ListView> list = from.object->get<ListView>()) return {list->shownCell(as<int>(Json(step))), nullptr};
  for (const Ref<Component>& component : from.object->all()) {
    const Type* type = Type::of(*component);
    const Member* member = type ? type->member(step) : nullptr;
    // Only fields that hold a reference can be followed. A null one falls through to the next
    // component and then to the children.
    if (!member || !member->kind || !member->kind->ref) continue;
    Object* found = static_cast<const AnyRef*>(member->in(type->from(component.get())))->object();
    if (auto* object = dynamic_cast<SceneObject*>(found)) return {object, nullptr};
    if (auto* part = dynamic_cast<Component*>(found)) return {&part->object(), part};
  }
  if (const Ref<SceneObject> child = from.object->child(step)) return {child, nullptr};
  if (const auto at = size_t(as<int>(Json(step))); isIndex(step) && at < from.object->children().size())
    return {from.object->children()[at], nullptr};
  // The step is tried as a literal name before "gift.2" is read as a numbered copy, and hidden
  // objects come last.
  if (const Ref<SceneObject> shown = namedBelow(*from.object, step, true)) return {shown, nullptr};
  if (const Ref<SceneObject> copy = copyBelow(*from.object, step)) return {copy, nullptr};
  return {namedBelow(*from.object, step, false), nullptr};
}

ScreenPlace findPlace(const std::string& path) {
  const std::vector<std::string> steps = split(path, '/');
  if (steps.empty()) return {};
  ScreenPlace at;
  if (const Ref<UIViewManager> views = steps[0] == fileOfView("") ? UIViewManager::safeInstance() : nullptr)
    for (const Ref<UIView>& view : views->managedViews)
      if (view && view->name().empty()) at.object = &view->object();
  // Hidden objects are considered only after all roots were searched for a shown one.
  for (const bool shownOnly : {true, false})
    for (SceneObject* root : loop.roots()) {
      if (at.object) break;
      if (withoutClone(root->name) == steps[0] && (!shownOnly || root->active())) at.object = root;
      else at.object = namedBelow(*root, steps[0], shownOnly);
    }
  for (size_t i = 1; i < steps.size() && at.object; ++i) at = nextPlace(at, steps[i]);
  return at;
}

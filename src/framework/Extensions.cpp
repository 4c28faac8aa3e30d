/*
 * Searches and changes trees of scene objects by recursion, depth first. A null object is accepted
 * throughout and gives null, false or no change.
 */
#include "framework/Extensions.h"

Ref<SceneObject> FindInChildren(const Ref<SceneObject>& root, std::string_view name, bool includeHidden) {
  // An inactive object isn't matched itself unless includeHidden is set, but the search still goes
  // on below it.
  if (!root || name.empty() || ((includeHidden || root->active()) && sameWord(root->name, name))) return root;
  for (SceneObject* child : root->children())
    if (Ref<SceneObject> found = FindInChildren(child, name, includeHidden)) return found;
  return nullptr;
}

Ref<SceneObject> FindDeepChild(const Ref<SceneObject>& parent, std::string_view name) {
  if (!parent) return nullptr;
  // If the children are A, which holds an X, and another X, the direct X is found, not the one in
  // A.
  if (Ref<SceneObject> found = parent->child(name)) return found;
  for (SceneObject* child : parent->children())
    if (Ref<SceneObject> found = FindDeepChild(child, name)) return found;
  return nullptr;
}

void Clear(const Ref<SceneObject>& parent) {
  if (!parent) return;
  // Copied first, because destroying a child may change the list that is being walked.
  const std::vector<Ref<SceneObject>> all(parent->children().begin(), parent->children().end());
  for (const auto& child : all) destroy(child);
}

void SetLayerRecursively(const Ref<SceneObject>& object, int layer) {
  if (!object) return;
  object->layer = layer;
  for (SceneObject* child : object->children()) SetLayerRecursively(child, layer);
}

void visableScale(const Ref<SceneObject>& object, bool isShow) {
  if (object) object->local.scale.x = isShow ? 1 : 0;
}
bool GetVisableScale(const Ref<SceneObject>& object) { return object && object->local.scale.x != 0; }

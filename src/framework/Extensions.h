// Finds objects by name in a tree, and changes whole trees.
#pragma once
#include "engine/scene/scene.h"

Ref<SceneObject> FindInChildren(const Ref<SceneObject>& root, std::string_view name,
                                bool includeHidden);  // begins at root, ignores case; without a name: root
Ref<SceneObject> FindDeepChild(const Ref<SceneObject>& parent, std::string_view name);  // direct children first
void Clear(const Ref<SceneObject>& parent);                                             // destroys all children
void SetLayerRecursively(const Ref<SceneObject>& object, int layer);
void visableScale(const Ref<SceneObject>& object, bool isShow);  // hides it by scale, so that it stays active
bool GetVisableScale(const Ref<SceneObject>& object);

template <class T> Ref<T> SearchComponent(const Ref<SceneObject>& root, std::string_view name, bool includeInactive) {
  for (const Ref<T>& found : root ? root->allBelow<T>(includeInactive) : std::vector<Ref<T>>())
    if (found->object().name == name) return found;
  return nullptr;
}

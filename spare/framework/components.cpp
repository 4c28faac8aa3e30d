/*
 * Describes small template components and holds the code of those that act on creation or on being
 * enabled. NavigationController lays copies of its ground when enabled and takes them away when
 * disabled.
 */
#include "spare/framework/components.h"

DESCRIBE("InstantiateSetActive", InstantiateSetActive, void, m_active, destroyOnAwake);
DESCRIBE("FindGameObjectMark", FindGameObjectMark, void);
DESCRIBE("NavigationController", NavigationController, void, replaceSceneNavMeshData, sceneNavMeshData, navMesheDatas);
DESCRIBE("SpriteArraySObject", SpriteArraySObject, void, value);
DESCRIBE("MonBehaviour_Data", MonBehaviour_Data, void, key_name, temp_str, temp_spr, temp_texture, temp_audioclip, temp_material,
         temp_gameObject);

DESCRIBE("Behaviour_Base", Behaviour_Base, void, fix_listData);

void InstantiateSetActive::onCreate() {
  DoAwake = true;
  object().setActive(m_active);
  // Takes only this component off; its object stays as it was just set.
  if (destroyOnAwake) destroy(Ref<Component>(this));
}

void NavigationController::lay(const Ref<SceneObject>& ground) {
  if (!ground) return;
  // A copy is laid, so that onDisable can destroy it and the template remains for the next time.
  laid.push_back(instantiate(ground));
  laid.back()->setActive(true);
}

void NavigationController::onEnable() {
  if (replaceSceneNavMeshData) lay(sceneNavMeshData);
  for (const Ref<SceneObject>& ground : navMesheDatas) lay(ground);
}

void NavigationController::onDisable() {
  // The exchange empties laid before anything is destroyed, so the next enable starts without old
  // copies.
  for (const Ref<SceneObject>& ground : std::exchange(laid, {})) destroy(ground);
}

const MonBehaviour_Data* Behaviour_Base::GetFixData(std::string_view key) const {
  // A key that isn't found gives the index one past the end, for which the other overload returns
  // null. Of equal names the first counts.
  return GetFixData(int(std::ranges::find(fix_listData, key, &MonBehaviour_Data::key_name) - fix_listData.begin()));
}

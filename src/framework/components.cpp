#include "framework/components.h"

#include <algorithm>

#include "engine/io/device.h"
#include "engine/scene/template.h"
#include "framework/GlobalData.h"

DESCRIBE("InstantiateSetActive", InstantiateSetActive, void, m_active, destroyOnAwake);
DESCRIBE("FindGameObjectMark", FindGameObjectMark, void);
DESCRIBE("AssetLink", AssetLink, void, sceneAssetLink, assetLink);
DESCRIBE("NavigationController", NavigationController, void, replaceSceneNavMeshData, sceneNavMeshData, navMesheDatas);
DESCRIBE("OpenURL", OpenURL, void, url, Open);
DESCRIBE("SpriteArraySObject", SpriteArraySObject, void, value);
DESCRIBE("MonBehaviour_Data", MonBehaviour_Data, void, key_name, temp_str, temp_spr, temp_texture, temp_audioclip, temp_material,
         temp_gameObject);
DESCRIBE("Behaviour_Base", Behaviour_Base, void, fix_listData);

void InstantiateSetActive::onCreate() {
  DoAwake = true;
  object().setActive(m_active);
  if (destroyOnAwake) destroy(Ref<Component>(this));
}

void NavigationController::lay(const Ref<SceneObject>& ground) {
  if (!ground) return;
  laid.push_back(instantiate(ground));
  laid.back()->setActive(true);
}

void NavigationController::onEnable() {
  if (replaceSceneNavMeshData) lay(sceneNavMeshData);
  for (const Ref<SceneObject>& ground : navMesheDatas) lay(ground);
}

void NavigationController::onDisable() {
  for (const Ref<SceneObject>& ground : std::exchange(laid, {})) destroy(ground);
}

void OpenURL::Open() {
  if (isWebAddress(url)) device().open(url);
}

const MonBehaviour_Data* Behaviour_Base::GetFixData(std::string_view key) const {
  return GetFixData(int(std::ranges::find(fix_listData, key, &MonBehaviour_Data::key_name) - fix_listData.begin()));
}

Ref<SceneObject> GameRes::Instance(std::string_view path) {
  const Json document = packagedData(path);
  return document.isObject() ? build(document) : nullptr;
}

Ref<SceneObject> GameRes::Instance(std::string_view path, Vec3 position, Quat rotation) {
  const Ref<SceneObject> made = Instance(path);
  if (made) {
    made->local.position = position;
    made->local.rotation = rotation;
  }
  return made;
}

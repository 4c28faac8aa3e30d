/*
 * Opens web addresses through the device and builds scene objects from packaged JSON documents.
 */
#include "framework/components.h"

#include <algorithm>

#include "engine/io/device.h"
#include "engine/scene/template.h"
#include "framework/GlobalData.h"

DESCRIBE("AssetLink", AssetLink, void, sceneAssetLink, assetLink);
DESCRIBE("OpenURL", OpenURL, void, url, Open);

void OpenURL::Open() {
  // Other texts are ignored without a message.
  if (isWebAddress(url)) device().open(url);
}

Ref<SceneObject> GameRes::Instance(std::string_view path) {
  const Json document = packagedData(path);
  // Data that is not a JSON object gives null, which the overload below passes on without placing
  // anything.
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

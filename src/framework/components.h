// Small components that templates carry for one job each.
#pragma once
#include "engine/scene/scene.h"

// What a battle's template needs beside itself.
class AssetLink : public Component {
 public:
  std::vector<std::string> sceneAssetLink, assetLink;
  std::string StartScene() const { return sceneAssetLink.empty() ? "" : sceneAssetLink[0]; }
};

class OpenURL : public Component {
 public:
  std::string url;
  void Open();  // in the browser; only web addresses, as the server may have sent it
};

// Copies of the templates that come with the game itself. Null where there is none.
namespace GameRes {
Ref<SceneObject> Instance(std::string_view path);
Ref<SceneObject> Instance(std::string_view path, Vec3 position, Quat rotation);
}  // namespace GameRes

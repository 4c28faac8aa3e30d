// Small components of templates.
#pragma once
#include "engine/scene/scene.h"

// Scenes and assets that a template needs, such as a battle's or a plot's.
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

// Creates copies of templates that ship inside the game. Null: there is no such template.
namespace GameRes {
Ref<SceneObject> Instance(std::string_view path);
Ref<SceneObject> Instance(std::string_view path, Vec3 position, Quat rotation);
}  // namespace GameRes

// Merges the meshes below an object into one for each lightmap and material. They get a common root, which shows or hides them all.
#pragma once
#include "engine/world/mesh.h"

class CombineMesh : public Component {
 public:
  bool autoStart = true;
  Ref<SceneObject> rootObj;
  std::vector<Ref<SceneObject>> hideObjs;  // hidden after the merge

  void Init();
  void SetRoot(bool active) { show(rootObj, active); }
  void SetHideObj(bool active);
  void Clean();
  void onStart() override;
  void onDestroy() override { Clean(); }

 private:
  void merge(MeshRenderer& renderer);
  Ref<MeshRenderer> CreateSubMesh(int lightMapIndex, const Ref<Material>& material);
  std::vector<Ref<MeshRenderer>> combined;
  bool isInit = false;
};

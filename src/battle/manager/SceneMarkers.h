// The markers in a scene. They say where the player, the camera and the middle are in each stage of the battle.
#pragma once
#include <set>

#include "engine/scene/scene.h"

class TagArea;

using SceneObjects = std::vector<Ref<SceneObject>>;

class SceneMarkers {
 public:
  Ref<SceneObject> PlayerInitializeTr, CameraInitializeTr, battleSceneCenterTr;  // for the current stage
  Ref<SceneObject> rooBg;  // the background painting, which is placed by the player's marker
  void GetSceneInfo(bool nextScene);
  Ref<SceneObject> cameraTarget();  // the camera's first target. It starts at the player's marker, and spawners can move it
  bool IsInBattleArea(const std::set<int>& area) const;

  // Returns the markers of this type or, if there are none, all. They are sorted by stage.
  static SceneObjects GetInitializeTr(SceneObjects markers, std::string_view type);

 private:
  void AppendNewMarkers();
  int currentIndex = 0;
  SceneObjects processPTrs, processCTrs;  // all markers that the last search found
  SceneObjects PlayerInitializeTrs, CameraInitializeTrs, battleSceneCenterTrs;
  std::vector<Ref<TagArea>> battleSceneArea;
  Ref<SceneObject> m_cameraTarget;
};

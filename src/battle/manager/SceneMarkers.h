// What a scene's author has marked: where the player, the camera and the middle of each stage of the battle are.
#pragma once
#include <set>

#include "engine/scene/scene.h"

class TagArea;

using SceneObjects = std::vector<Ref<SceneObject>>;

class SceneMarkers {
 public:
  Ref<SceneObject> PlayerInitializeTr, CameraInitializeTr, battleSceneCenterTr;  // of the present stage
  Ref<SceneObject> rooBg;                                                        // the painting, which goes with the player's
  void GetSceneInfo(bool nextScene);
  Ref<SceneObject> cameraTarget();  // a copy of the player's marker, which spawners may move
  bool IsInBattleArea(const std::set<int>& area) const;

  static SceneObjects GetInitializeTr(SceneObjects markers, std::string_view type);  // of this type, if there are any, in the order of the stages

 private:
  void AppendNewMarkers();
  int currentIndex = 0;
  SceneObjects processPTrs, processCTrs;  // all that the last search found
  SceneObjects PlayerInitializeTrs, CameraInitializeTrs, battleSceneCenterTrs;
  std::vector<Ref<TagArea>> battleSceneArea;
  Ref<SceneObject> m_cameraTarget;
};

// The current map: one of the three towns or the treasure gulf. The main screen is always on top of it.
#pragma once
#include "engine/scene/scene.h"

class OverrideCameraSetting;

namespace town {

// The component of the map's root. All that is below the root rests while a page covers the map.
class ControllerScene : public Component {
 public:
  static constexpr const char* gulf = "gulftreasure";
  static constexpr int gulfRoom = 101;
  static inline Ref<ControllerScene> instance;
  static inline std::string curSceneType = "scene_1";  // these two outlive the map
  static inline int roomId = 0;                        // players in the same room see each other

  static void travel(const std::string& scene, const std::string& bornPos = "");  // bornPos: the RoleBorn where the player arrives

  std::string curScene;
  bool isShow = true;
  void setShowHideScene(bool shown);
  void onCreate() override;
  void onDestroy() override;
  void onQuit() override { onDestroy(); }
};

// Hides things during a talk, and shows them again.
class Town_GameManager : public Component {
 public:
  static inline Ref<Town_GameManager> instance;
  void ShowSceneObject(const Ref<SceneObject>& obj, bool value);
  void ShowPlayer(bool value) { showTagged("PlayerParent", value); }
  void ShowNPC(bool value, const Ref<SceneObject>& but = nullptr) { showTagged("NPCParent", value, but); }
  void ShowRemote(bool value) { showTagged("RemoteParent", value); }
  void ShowCurHideObjs(bool value) { showTagged("HideObj", value); }
  void ShowHideObjes();
  // Zooms in on the talker. The angle stays, as the map is a painting.
  void UseTalkCameraSetting(const Ref<SceneObject>& talker, Vec3 beside = {1.2f, 0, 0});
  void RemoveTalkCamera();
  void onCreate() override { instance = this; }

 private:
  void showTagged(std::string_view tag, bool value, const Ref<SceneObject>& but = nullptr);
  std::vector<Ref<SceneObject>> hideObjs;
  Ref<OverrideCameraSetting> defaultTalkCamera;
};

}  // namespace town

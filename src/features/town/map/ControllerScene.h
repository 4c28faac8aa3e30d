// The map that is loaded: one of the three towns or the treasure gulf. The main screen always lies over it.
#pragma once
#include "engine/scene/scene.h"

class OverrideCameraSetting;

namespace town {

// On the map's root, below which stands all that rests while a page covers it.
class ControllerScene : public Component {
 public:
  static constexpr const char* gulf = "gulftreasure";
  static constexpr int gulfRoom = 101;
  static inline Ref<ControllerScene> instance;
  static inline std::string curSceneType = "scene_1";  // these two stay when the map goes
  static inline int roomId = 0;                        // who is in the same one is seen

  static void travel(const std::string& scene, const std::string& bornPos = "");  // bornPos: the RoleBorn at which he arrives

  std::string curScene;
  bool isShow = true;
  void setShowHideScene(bool shown);
  void onCreate() override;
  void onDestroy() override;
  void onQuit() override { onDestroy(); }
};

// Keeps what was hidden for a talk, and brings all of it back.
class Town_GameManager : public Component {
 public:
  static inline Ref<Town_GameManager> instance;
  void ShowSceneObject(const Ref<SceneObject>& obj, bool value);
  void ShowPlayer(bool value) { showTagged("PlayerParent", value); }
  void ShowNPC(bool value, const Ref<SceneObject>& but = nullptr) { showTagged("NPCParent", value, but); }
  void ShowRemote(bool value) { showTagged("RemoteParent", value); }
  void ShowCurHideObjs(bool value) { showTagged("HideObj", value); }
  void ShowHideObjes();
  // It moves in on him; a painted map can't be looked at from another side.
  void UseTalkCameraSetting(const Ref<SceneObject>& talker, Vec3 beside = {1.2f, 0, 0});
  void RemoveTalkCamera();
  void onCreate() override { instance = this; }

 private:
  void showTagged(std::string_view tag, bool value, const Ref<SceneObject>& but = nullptr);
  std::vector<Ref<SceneObject>> hideObjs;
  Ref<OverrideCameraSetting> defaultTalkCamera;
};

}  // namespace town

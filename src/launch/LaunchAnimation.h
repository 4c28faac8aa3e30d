// Leads from the first frame to the next scene: the channel, the publisher's kit, the launch service, the update, the logo.
#pragma once
#include "launch/LaunchBundleUpdates.h"

class LaunchAnimation : public Component {
 public:
  static inline bool isEnd = false;   // the logo was shown
  static inline int skipTime = 9999;  // seconds of the update's check after which the opening film can be left

  std::string audioClip;  // music, from the logo on
  float minWaitTime = 3;  // that the first picture stays at least, on a first start
  Ref<Launch> launch;
  Ref<LaunchBundleUpdates> launchUpdate;
  Ref<SceneObject> skipUIObj, cutsceneRootObj;
  std::vector<Ref<SceneObject>> androidStartShowObj, androidStartHideObj, onCompletedShowGObj, onCompletedHidGObj;
  std::string loadScene;   // what comes next: "bundle|scene"
  std::string currentMD5;  // of a manifest that needs no waiting for
  int maxTryTimes = 2;     // how often a failed update begins anew by itself
  bool showError = false;

  void LogoPlayComplete();
  void Cutscene_OnStop() { LogoPlayComplete(); }
  std::string nextBundle() const;
  std::string nextScene() const { return loadScene.substr(loadScene.find('|') + 1); }

  void onCreate() override { isEnd = false; }
  void onEnable() override;
  void onStart() override;
  void onLate() override;

 private:
  Routine Play();
  Routine PlayCutscene();
  Routine UntilUpdate(bool (*reached)());
  Routine OnCompletedLoadScene();
  bool LoadNextScene();
  void ready();
  void tryAgain();
  int tryTime = 0;
};

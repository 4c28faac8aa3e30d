// Runs the launch, step by step: channel, publisher's SDK, launch service, update, logo, next scene.
#pragma once
#include "launch/LaunchBundleUpdates.h"

class LaunchAnimation : public Component {
 public:
  static inline bool isEnd = false;   // the logo was shown
  static inline int skipTime = 9999;  // seconds until players can skip the opening film, even if the update isn't ready

  std::string audioClip;  // music that begins after the logo
  float minWaitTime = 3;  // the first picture's shortest time, in seconds; doesn't count after a logout
  Ref<Launch> launch;
  Ref<LaunchBundleUpdates> launchUpdate;
  Ref<SceneObject> skipUIObj, cutsceneRootObj;
  std::vector<Ref<SceneObject>> androidStartShowObj, androidStartHideObj, onCompletedShowGObj, onCompletedHidGObj;
  std::string loadScene;   // what comes next: "bundle|scene"
  std::string currentMD5;  // with this manifest, the film can be skipped immediately
  int maxTryTimes = 2;     // how often a failed update restarts automatically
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

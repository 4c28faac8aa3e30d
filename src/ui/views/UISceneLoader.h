// Replaces all scenes with another set, behind the loading screen: the town with its main screen, a battle, the login.
//   UISceneLoader::Create({{"scene_1", true, 40}, {"Main", true, 40}}, {.onComplete = {forever(), …}});
#pragma once
#include "assets/LoadManager.h"
#include "engine/core/question.h"

struct UISceneLoadConfig {
  std::string scene;
  bool bundle = false;  // from the bundle "town/…"; false: built into the game
  float progress = 40;  // its part of the progress bar, in percent
};

class LoadingProgressInfo;
class UISceneLoader : public Component {
 public:
  struct How {
    std::string uiViewName = {};  // a view to open once the scenes are there
    bool killLoadingUI = true;    // the loading screen closes at the end
    float screenAfter = 0;        // seconds until the loading screen appears: short waits need none
    bool unloadLastBundle = true;
    Callback<const Ref<UISceneLoader>&> onComplete = {};
  };
  static Ref<UISceneLoader> Create(std::vector<UISceneLoadConfig> scenes, How how);
  static void UnloadAssetBundleGroup();  // unloads the bundles of the scenes that were loaded last
  bool onCompleteWait = false;           // set in onComplete, it keeps the loading screen until it is cleared

  void onStart() override { run(load()); }

 private:
  Routine load();
  Ref<AssetBundleUpdate> bundles(float part);
  void glide(float to, float part);
  static inline BundleNames currentSceneGroup;
  std::vector<UISceneLoadConfig> scenes_;
  How how;
  std::string group;
  Ref<LoadingProgressInfo> progress;
  bool loaded = false;
};

extern Question<bool()> battlePreloaded;

// The opening: an animation with its sounds and a film, while the update goes on. Whichever ends last leads to the login.
#pragma once
#include "assets/AssetBundleUpdate.h"
#include "engine/interface/widgets.h"
#include "engine/motion/animator.h"

class SceneOpenController : public Component {
 public:
  Ref<Animator> ani;  // none: there is nothing to see, and nothing waits for it
  Ref<Slider> uiSliderController;
  Ref<Text> uiSliderControllerText, txtLoadContent;
  Ref<SceneObject> uiSliderControllerObj;
  Ref<Button> btnSkip;
  std::string sceneopenBg1, sceneopenBg2;
  std::vector<std::string> audioClips;
  bool isPlayEnd = false, isDownEnd = false, isChangeScene = false;
  Ref<AssetBundleUpdate> assetBundleUpdate;

  // The animation calls these at its moments.
  void PlayAnimation();
  void PlayAnimationEnd();
  void PlayAnimationBg1();
  void PlayAnimationBg2() {}
  void PlayPointSound(int index);
  void PlayMovie();
  void OnClickSkip();
  void OnClickYes();
  void OnDownloadCompleted();
  void ChangeScene();

  void onCreate() override;
  void onStart() override;
  void onUpdate() override;
  void onDestroy() override;

 private:
  void CheckUpdate();
  Routine Film();
};

// The opening: an animation with sounds and a film, while the update runs. The login follows when both have ended.
#pragma once
#include "assets/AssetBundleUpdate.h"
#include "engine/interface/widgets.h"
#include "engine/motion/animator.h"

class SceneOpenController : public Component {
 public:
  Ref<Animator> ani;  // without it, only the update counts
  Ref<Slider> uiSliderController;
  Ref<Text> uiSliderControllerText, txtLoadContent;
  Ref<SceneObject> uiSliderControllerObj;
  Ref<Button> btnSkip;
  std::string sceneopenBg1, sceneopenBg2;
  std::vector<std::string> audioClips;
  bool isPlayEnd = false, isDownEnd = false, isChangeScene = false;
  Ref<AssetBundleUpdate> assetBundleUpdate;

  // Called by the animation, the buttons and the update.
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

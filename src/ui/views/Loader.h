// The hourglasses that turn while the player waits.
#pragma once
#include "assets/LoadProgressUI.h"
#include "engine/interface/blocks.h"

// Covers the screen while the player waits for the server. It blocks taps immediately, so that nothing is pressed twice, but shows the
// hourglass only after `delayTime` seconds.
class Loader : public Component {
 public:
  static inline Ref<Loader> instance;
  Ref<SceneObject> loaderObj, loaderTextObj;
  bool isloading = false;

  static void Show(double delayTime = 1.5);
  static void Hide();  // if a connection is being made, waits for it
  static void reset();
  void setAfterTimeShow(double delayTime);
  void setShowLoader();
  void setLoaderHide();
  void onLate() override;
};
extern Question<bool()> lineConnecting, lineConnected;

// Covers the screen while a view loads.
struct LoaderUI {
  static void SetLoaderUIShowHide(bool show, const std::string& words = {});
};

// The loading screen. It names the place that its picture shows.
class LoadProgressUIv2 : public LoadProgressUI {
 public:
  Ref<Text> txtIcon;
  void SetIconText();
  void onEnable() override;
  void onDestroy() override;
};

// What turns on the screen while the player waits: for the server, or for a view that is being fetched.
#pragma once
#include "assets/LoadProgressUI.h"
#include "engine/interface/blocks.h"

// For the server. It is there at once, so that nothing can be tapped twice, but turns only after a while: a quick reply never shows it.
class Loader : public Component {
 public:
  static inline Ref<Loader> instance;
  Ref<SceneObject> loaderObj, loaderTextObj;
  bool isloading = false;

  static void Show(double delayTime = 1.5);
  static void Hide();   // while the line is being connected it waits for that
  static void reset();  // whatever happens
  void setAfterTimeShow(double delayTime);
  void setShowLoader();
  void setLoaderHide();
  void onLate() override;
};
extern Question<bool()> lineConnecting, lineConnected;

// For a view.
struct LoaderUI {
  static void SetLoaderUIShowHide(bool show, const std::string& words = {});
};

// The loading screen with the name of the place in its picture.
class LoadProgressUIv2 : public LoadProgressUI {
 public:
  Ref<Text> txtIcon;
  void SetIconText();
  void onEnable() override;
  void onDestroy() override;
};

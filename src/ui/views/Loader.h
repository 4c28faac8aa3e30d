// What turns on the screen while the player waits: for the server, or for a view that is being fetched.
#pragma once
#include "assets/LoadProgressUI.h"
#include "engine/interface/blocks.h"

// For the server. It is there at once, so that nothing can be tapped twice, but turns only after a while: a quick reply never shows it.
class Loader : public Component {
 public:
  static inline Ref<Loader> instance;
  static inline bool showLoad = true;  // with its words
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

// The members of a line-up, one after the other, on the loading screen before a fight.
struct LoadTeamUI {
  Ref<Image> zhiye, head;
  Ref<Text> name;
  Ref<SceneObject> wait;
  Ref<Stars> star;
};
struct LoadTeamMember {
  std::string nameInfo, urlPic;
  int career = 0, grow = 0;
};
class LoadProgressTeamUI : public Component {
 public:
  std::vector<LoadTeamUI> teamUIs;
  std::vector<std::string> texture;  // a symbol for each career
  std::vector<LoadTeamMember> roleVos;
  int index = 0;
  bool TimeEnd = false;
  void InitData(std::vector<LoadTeamMember> members) { roleVos = std::move(members); }
  void StartShow();
  void Iint();  // the next one

 private:
  Routine showAll();
};

// A figure that runs along the loading bar.
class LoadingMoveFairy : public Component {
 public:
  Ref<SceneObject> fairyObj;
  float initX = -240, moveS = 460;
  void updateMove(float value);
};

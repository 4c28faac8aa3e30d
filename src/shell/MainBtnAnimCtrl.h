// The seals (round buttons) at the side of the town. They appear one after the other, and an arrow folds them away.
#pragma once
#include "engine/interface/widgets.h"

class MainBtnAnimCtrl : public Component {
 public:
  static inline Ref<MainBtnAnimCtrl> instance;
  Ref<Button> mainBtn;         // the arrow
  Ref<SceneObject> btnMiddle;  // the seals
  Vec2 showVectMiddle, hideVectMiddle{230, 0};
  float time = .25f, timeAnimAdd = .3f;  // seconds to fold; delay from one seal to the next
  int showBtnChildNum = 2;               // the arrow is shown if there are more seals than this
  void AddPlay() { playList = true; }    // they appear one by one again when the main screen is next shown
  void ChangeChildNum();
  void onClickMain();
  void onEnable() override;
  void onStart() override;

 private:
  void PlayAnim();
  void SetBtnStatus();
  int show = 1;  // 0: folded
  bool isCandClick = false, isAwake = true, playList = true;
};

// The seals at the town's side. They come in one after the other, and an arrow folds them away for who wants to see his town.
#pragma once
#include "engine/interface/widgets.h"

class MainBtnAnimCtrl : public Component {
 public:
  static inline Ref<MainBtnAnimCtrl> instance;
  Ref<Button> mainBtn;         // the arrow
  Ref<SceneObject> btnMiddle;  // what it folds
  Vec2 showVectMiddle, hideVectMiddle{230, 0};
  float time = .25f, timeAnimAdd = .3f;  // of folding; between one seal and the next
  int showBtnChildNum = 2;               // fewer aren't worth an arrow
  void AddPlay() { playList = true; }    // they come in anew when the main screen is seen next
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

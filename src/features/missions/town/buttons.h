// Two small buttons that show the state of missions, and the mark over NPCs.
#pragma once
#include "engine/interface/widgets.h"
#include "engine/motion/animator.h"

namespace missions {

class MissionBtn : public Component {
 public:
  Ref<SceneObject> imgTan, imgWen;  // shown if there is something to collect, and if there isn't
  Ref<Text> txt;
  void onCreate() override;
  void onEnable() override { draw(); }

 protected:
  virtual void draw() {}
  void mark(bool canClaim) {
    show(imgTan, canClaim);
    show(imgWen, !canClaim);
  }
};

class MainMissionBtn : public MissionBtn {  // hidden while there is no main mission to follow
 public:
  void onClickBtn();
  void onCreate() override;

 protected:
  void draw() override;
};

class MissionDayBtn : public MissionBtn {
 public:
  void onClickBtn();
  void onCreate() override;

 protected:
  void draw() override;
};

class NpcTalkTip : public Component {
 public:
  Ref<Animator> animator;
  void SetShowHide(bool type);  // true: the bubble grows; false: it shrinks away
  void onEnable() override;

 private:
  bool currType = false, isSwitching = false;
};

}  // namespace missions

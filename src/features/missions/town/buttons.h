// Two small buttons that say how the missions stand, and the mark that townspeople bear.
#pragma once
#include "engine/interface/widgets.h"
#include "engine/motion/animator.h"

namespace missions {

class MissionBtn : public Component {
 public:
  Ref<SceneObject> imgTan, imgWen;  // there is something to collect; there isn't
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

class MainMissionBtn : public MissionBtn {  // gone while there is no main mission to follow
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
  void SetShowHide(bool type);  // it stays while it plays its end
  void onEnable() override;

 private:
  bool currType = false, isSwitching = false;
};

}  // namespace missions

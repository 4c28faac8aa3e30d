// The scripts of the hints. Screens send keys: some show a step, others complete it.
#pragma once
#include "engine/core/question.h"
#include "features/guides/GuideLayer.h"

namespace guides {

using Keys = std::vector<std::string>;

struct WeakTip_Vo : Pointing {
  enum Jump { stay = -1, finish = -2 };
  Keys showTypes, nextTypes;          // no nextTypes: any key completes it
  std::function<bool()> nextFunc;     // decides instead of nextTypes
  std::function<int()> jumpStepFunc;  // runs before the step is shown; returns a Jump, or the step to go to
  std::function<void(WeakTip_Vo&)> showFunc;
  std::function<void()> destroyFunc, msgBtnAct;
  std::string msgBtnLabel, openSys;
  int clickNext = 0;  // how many presses of the "next" button send "WeakNextBtn"; 0: no button
  bool isForce = false, isMask = false, isFinger = true, isCricle = true, touchPierced = false;
  bool isChangScene = false;  // stays when the town closes
  bool showing = false;       // the step has begun

  WeakTip_Vo&& forced() && {
    isForce = true;
    return std::move(*this);
  }
  WeakTip_Vo&& delayed(float seconds) && {
    delayShow = seconds;
    return std::move(*this);
  }
  WeakTip_Vo&& named(std::string label) && {
    name = std::move(label);
    return std::move(*this);
  }
  WeakTip_Vo&& doneOn(Keys keys) && {
    nextTypes = std::move(keys);
    return std::move(*this);
  }
};

struct WeakTip_Step {
  int weakID = 0;  // the function that it explains; 0: none, and the progress isn't stored
  std::vector<WeakTip_Vo> steps = {};
  int jumpOpenFunc = -1;
  std::string viewname = {};  // views to close if a mission starts the hint
  int SetpNum() const { return int(steps.size()); }
};

struct WeakTipManage {
  static std::optional<WeakTip_Step> GetStep(int typeID);
  static int getWeakID(int oldLv, int newLv);  // -1: none
  static int getWeakIDbuyMid(int mID, int opentype);
};

WeakTip_Step WeakTip_Copy();
WeakTip_Step WeakTip_StepFightNext();
WeakTip_Step WeakTip_HeroLvUp(int pid);

// Answered by the features that the scripts lead to.
extern Question<int(int tid)> holyTowerLevel;
extern Question<bool()> statueWearsGear, statueGearIsForged;  // statueGearIsForged: the forge is making the first kind

}  // namespace guides

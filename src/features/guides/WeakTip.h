// Hints: a finger that leads through a new function. The player may go elsewhere; the server stores how far they came.
#pragma once
#include "features/guides/hints.h"

class User_mission;

namespace guides {

class WeakTip : public GuideLayer {
 public:
  static inline Ref<WeakTip> instances;
  static void Show();
  static void DestroyWeakTip();
  static bool setVO(int weakTipID);  // adds this hint to those that are due, unless it is -1, and prepares the first of them
  static bool hasVOToMissionStep(Ref<User_mission> mission);
  static void onClickBtnNext(const std::string& key);
  static void setVisible(bool isShow);

  void setStepVo(const WeakTip_Step& script, bool isCnumZero);
  void hideClear(bool isDirect);
  bool isWeakIng() const { return step && step->showing; }
  const std::optional<WeakTip_Vo>& stepGet() const { return step; }
  const WeakTip_Step& STEP_VO() const { return oldVos; }
  void setMsgTemp(const std::string& msg);  // replaces the step's own message
  void OnClickSkip();
  void OnClickNext();

  void onCreate() override;
  void onLate() override;

 private:
  void StepClick(const std::string& key);
  void takeUp(const std::string& key);
  void complete(const std::string& key);
  void setStepStatus();
  void toApiUpDataID(int stepsDone);

  WeakTip_Step oldVos;
  std::optional<WeakTip_Vo> step;
  int currentStep = 0;
  bool isRunning = false, isShown = false, isDelay = false;
};

}  // namespace guides

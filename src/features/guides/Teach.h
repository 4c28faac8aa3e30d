// The forced tutorial: one lesson for each teachID up to 9. Only replies raise the player's teachID, mostly recorded
// ones: see NewBieNoServer.
#pragma once
#include "features/guides/lessons.h"

namespace guides {

struct TeachStepManage {
  static constexpr int ID_Max = 9;
  static inline bool isFightOue = false;  // the town is being loaded after a fight

  static std::optional<Teach_Step> getData(int teachID);
  static bool IsTeach();
  static void SetBgmVolume();
  static void EndTeachApi();
  static Ref<SceneObject> FindFingMainMission();  // the main mission's row in the town's list
};

class Teach : public GuideLayer {
 public:
  static inline Ref<Teach> instances;
  static void ShowTeach(Callback<> cb = {}, std::optional<Teach_Step> tempVo = {});  // tempVo: in place of the player's next lesson
  static void StepNext(const std::string& nextType = "-1");                          // nextType: what the player has just done
  static void ShowHideFinger(bool isShow);                                           // hides the finger while a dialog covers the target
  static void ShowHideTeach(bool isShow);
  static void DestroyTeach();

  const std::optional<SLGTutorialStep>& CurrStep() const { return step; }
  void OnClickMsgEnter() { StepNext(); }
  void OnClickSkip();

  void onCreate() override;
  void onStart() override;
  void onLate() override;

 private:
  void advance(const std::string& nextType);
  void GetNewData();
  void Step(const std::string& nextType);
  void SetStepStatus();

  Steps listSteps;
  std::optional<SLGTutorialStep> step;
  std::optional<Teach_Step> tempVo;
  Callback<> StartCB;
  size_t currentStep = 0;  // index of the next step
  bool isShown = false, isPresented = false, isFingerShown = true, willEnd = false;
  double advancedAt = 0;
};

}  // namespace guides

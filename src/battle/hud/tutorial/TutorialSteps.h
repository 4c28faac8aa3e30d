// The base of a battle's tutorials: numbered steps. Each opens, ends, closes and, once complete, leads to the next one.
// A flag takes effect in the frame after it is set.
#pragma once
#include "engine/scene/reactive.h"
#include "engine/scene/scene.h"

class Button;
class TutorialItem;

struct TutorialEffectInfo {
  Ref<SceneObject> original;  // its name in data files is "template"
  std::string tipStr;
  bool useLocal = false;  // at localPos, not over the step's button
  Vec3 localPos, localScale;
  bool noParent = false, noLastSibling = false, autoHide = false, autoDestroy = false;  // only in the first battle
  Ref<TutorialItem> item;
};

struct TutorialDialogueInfo {
  float enter = 0, wait = 0;  // 0: the controller's default
  std::string info;
  bool isPlayer = false;
  double since = 0, waitTime = -1;
  bool isInit = false;
};

struct TutorialStepFlags {
  bool isInit = false, isLock = true, isEnd = false, isClose = false, isComplete = false;
};

struct TutorialStepInfo : TutorialStepFlags {
  int stepInt = 0, nextStepInt = 0;
  int slot = 0;        // the skill button that it explains
  std::string uiPath;  // or another button, by names in the HUD: "MainUI,autoObj"
  Ref<Button> uiButton;
  float autoRun = 0, waitAfter = 0;  // seconds until the step completes without the player, and from then to the next step
  bool pauseTime = false, disableButton = false, lastStep = false;
  bool clickEnd = false, clickComplete = false;  // what a tap on its hints does
  std::vector<TutorialEffectInfo> effects;

  // Only for tutorials that are shown once.
  std::string key;
  int spawnIndex = 0;
  bool checkSpawnStart = false, checkSpawnEnd = false;

  // Only for the first battle.
  std::vector<std::string> limitedMoves, showObjects;
  bool waitNoMove = false;
  std::string moveName;
  int moveFrame = 0, moveMaxFrame = 0, openSpawnIndex = 0;
  int mainUiStart = 0, mainUiEnd = 0;  // 1 shows the controls, -1 hides them
  float autoRunEnd = 0, autoRunComplete = 0;
  bool rollInfo = false, resumeTime = false, autoEnd = false, autoComplete = false, btnClickEnd = false, btnClickComplete = false;
  bool closeText = false;
  std::vector<TutorialDialogueInfo> dialogues;

  int attackInfoIndex = -1;
  bool isCheckMove = false;
  double watchedSince = -1, completedAt = -1;
  void complete() { isEnd = isComplete = true; }
};

class TutorialSteps : public Component {
 public:
  using Step = TutorialStepInfo;
  bool AutoStart = false, checkConversationEnd = false;
  float waitBefore = 0, waitAfter = 0;  // game seconds until it starts, and from then to the first step
  std::vector<Step> stepInfos;
  int CurrentStep = 0;
  bool isTutorial = true, isInit = false, isStart = false, runStepProcess = false;

  void TutorialInit();
  void OnClick(int index);  // index: in stepInfos
  virtual bool SetStepEnd(int step);
  bool SetStepComplete(int step, bool isEnd = true);
  bool SetStepClick();
  int GetStepInfoIndex(int step) const;
  virtual int GetAttackInfoIndex(int slot) const;
  virtual void Pause(bool canPause, bool isPause);
  virtual void StepEnd();
  void onUpdate() override;
  void onDestroy() override;

 protected:
  virtual bool mayStart() const;
  virtual bool accepts(int step) const { return step == CurrentStep; }  // SetStepEnd and SetStepComplete may change this step
  virtual void StepInit(Step& step, int index);
  virtual Ref<TutorialItem> makeItem(const TutorialEffectInfo& effect);
  virtual bool isDue(Step&) { return true; }
  virtual void open(Step& step);
  virtual bool watch(Step& step, const TutorialStepFlags& before) = 0;  // checks whether the step has ended; false: it can't yet
  virtual void close(Step& step);
  virtual double clockBetweenSteps() const;

  Step* find(int step);
  bool hasRunFor(Step& step, float seconds) const;
  bool isHeld(const Step& step) const;  // the player is pressing its skill button
  void SetEnableEffect(const Step& step) const;
  void SetEnableButton(bool open);  // all skill buttons, and the pause button
  static Ref<TutorialItem> putItem(const Ref<SceneObject>& original, const Ref<SceneObject>& parent);
  Bag listeners;

 private:
  bool hasWaited(double& until, float seconds) const;
  void StepProcess();
  double waitBeforeTime = -1, waitAfterTime = -1;
  bool isCheckCE = false, froze = false, holdsButtons = false;
};

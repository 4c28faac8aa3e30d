// What the tutorials of a battle share: numbered steps, each of which opens, ends, closes and, once complete, hands over to the next.
// A flag that is set is acted on in the next frame.
#pragma once
#include "engine/scene/reactive.h"
#include "engine/scene/scene.h"

class Button;
class TutorialItem;

struct TutorialEffectInfo {
  Ref<SceneObject> original;  // "template" in documents
  std::string tipStr;
  bool useLocal = false;  // at localPos, not on what the step is about
  Vec3 localPos, localScale;
  bool noParent = false, noLastSibling = false, autoHide = false, autoDestroy = false;  // in the newcomer's battle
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
  int slot = 0;        // the skill button that it is about
  std::string uiPath;  // or another button: names below the HUD, "MainUI,autoObj"
  Ref<Button> uiButton;
  float autoRun = 0, waitAfter = 0;  // real seconds until it completes by itself; until the next one
  bool pauseTime = false, disableButton = false, lastStep = false;
  bool clickEnd = false, clickComplete = false;  // what a tap on its hints does
  std::vector<TutorialEffectInfo> effects;

  // In a tutorial that is shown once.
  std::string key;
  int spawnIndex = 0;
  bool checkSpawnStart = false, checkSpawnEnd = false;

  // In the newcomer's battle.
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
  float waitBefore = 0, waitAfter = 0;  // game seconds before it sets up, and from its start to the first step
  std::vector<Step> stepInfos;
  int CurrentStep = 0;
  bool isTutorial = true, isInit = false, isStart = false, runStepProcess = false;

  void TutorialInit();
  void OnClick(int index);  // by its place in the list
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
  virtual bool accepts(int step) const { return step == CurrentStep; }  // orders from outside
  virtual void StepInit(Step& step, int index);
  virtual Ref<TutorialItem> makeItem(const TutorialEffectInfo& effect);
  virtual bool isDue(Step&) { return true; }
  virtual void open(Step& step);
  virtual bool watch(Step& step, const TutorialStepFlags& before) = 0;  // what may end it; false: it isn't ready to
  virtual void close(Step& step);
  virtual double clockBetweenSteps() const;

  Step* find(int step);
  bool hasRunFor(Step& step, float seconds) const;
  bool isHeld(const Step& step) const;  // its skill button
  void SetEnableEffect(const Step& step) const;
  void SetEnableButton(bool open);  // all of them, and the pause
  static Ref<TutorialItem> putItem(const Ref<SceneObject>& original, const Ref<SceneObject>& parent);
  Bag listeners;

 private:
  bool hasWaited(double& until, float seconds) const;
  void StepProcess();
  double waitBeforeTime = -1, waitAfterTime = -1;
  bool isCheckCE = false, froze = false, holdsButtons = false;
};

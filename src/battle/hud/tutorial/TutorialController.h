// The three kinds of tutorial in a battle.
#pragma once
#include "battle/hud/tutorial/TutorialSteps.h"
#include "engine/physics/collider.h"

struct Touch;

// The tutorial of a story stage that the player hasn't won yet.
class TutorialController : public TutorialSteps {
 public:
  static inline Ref<TutorialController> present;
  int GetAttackInfoIndex(int slot) const override { return slot > 0 ? TutorialSteps::GetAttackInfoIndex(slot) : -1; }
  void onCreate() override { present = this; }
  void onStart() override;

  void StepEnd() override;

 protected:
  bool isDue(Step& step) override;
  void open(Step& step) override;
  bool watch(Step& step, const TutorialStepFlags& before) override;
};

// The tutorial of a new player's first battle: a guide and the player's hero talk, and the controls appear one by one.
class TutorialController_XinShou : public TutorialSteps {
 public:
  static inline Ref<TutorialController_XinShou> present;
  Ref<SceneObject> npcTemplate, playerTemplate;
  std::vector<Ref<SceneObject>> sharedTemplates;  // all steps use the same copy of these
  float defaultEnterTime = .5f, defaultWaitTime = 3;
  std::vector<std::string> initHideObjects, limitedMoves;

  void StepEnd() override;
  void onCreate() override { present = this; }
  void onStart() override;
  void onUpdate() override;

 protected:
  bool mayStart() const override;
  bool accepts(int) const override { return true; }
  void StepInit(Step& step, int index) override;
  Ref<TutorialItem> makeItem(const TutorialEffectInfo& effect) override;
  bool isDue(Step& step) override;
  void open(Step& step) override;
  bool watch(Step& step, const TutorialStepFlags& before) override;
  void close(Step& step) override;

 private:
  void InstInit();
  bool talk(Step& step);  // false while a line is still being read
  void hurry(const Touch& touch);
  void handOver(const Step& step) const;
  Ref<TutorialItem> npcItem, playerItem;
  std::vector<Ref<TutorialItem>> sharedItems;
};

// A tutorial that is shown once. It saves that the player has seen it.
class TutorialUIController : public TutorialSteps {
 public:
  bool AutoDestroy = false;
  void SetData(int step, const std::string& key);
  void SetData(int step, const Ref<Button>& btn);
  int GetAttackInfoIndex(int) const override { return -1; }
  void Pause(bool canPause, bool isPause) override;
  void StepEnd() override;

 protected:
  Ref<TutorialItem> makeItem(const TutorialEffectInfo& effect) override;
  void open(Step& step) override;
  bool watch(Step& step, const TutorialStepFlags& before) override;
  double clockBetweenSteps() const override;

 private:
  bool paused = false;
};

// Decides once whether the player needs a tutorial, and starts it.
class TutorialProcess : public Component {
 public:
  std::string key;
  int stepIndex = 0;  // the tutorial counts as seen once this step opens
  Ref<SceneObject> obj;
  int playerIndex = -1, playerHeroType = -1;  // index in the crew, and type, of a hero that must be there; -1: any
  int openFunType = 0;                        // with isCheckOpenFun: a function that must be open
  int teachStage = 0;                         // its stage in the forced tutorial; 0: it comes after the forced tutorial
  int knownFrom = 0;                          // players who have won this story stage have seen it, perhaps on another phone
  bool onceKey = true, isWaitGameRunning = false, isCheckCopyType = false, isCheckOpenFun = false;
  void onUpdate() override;

 private:
  bool hasHero() const;
  bool isItsTime() const;
  void launch() const;
};

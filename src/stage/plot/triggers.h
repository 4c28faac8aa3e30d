// The two triggers that scenes carry.
#pragma once
#include "stage/plot/DialogueTrigger.h"

// It may hear of several events, and plays its condition sequence again and again until its condition holds.
class M_AdvancedTrigger : public DialogueTrigger {
 public:
  struct SetActiveAction {
    Ref<SceneObject> target;  // none: the actor
    bool state = true;
  };
  struct SetEnabledAction {
    Ref<Component> target;
    bool state = true;
  };
  struct AnimatorStateAction {
    Ref<SceneObject> target;  // none: the actor
    std::string stateName;
    float crossFadeDuration = .3f;
  };
  std::vector<SetActiveAction> setActiveActions;
  std::vector<SetEnabledAction> setEnabledActions;
  std::vector<AnimatorStateAction> setAnimatorStateActions;
  Event<Who> onExecuteFirst, onExecute;
  bool onExecuteFirstOnce = false, onExecuteOnce = false;

  void Fire(Who by) override;
  void DestroyThis() { destroy(Ref<Component>(this)); }
  void DestroySceneObject() { destroy(Ref<SceneObject>(&object())); }
  void DestroyGivenObject(Who given);

 protected:
  bool selects(TriggerEvent event) const override { return int(trigger) & int(event); }
  bool testsBeforeSequence() const override { return false; }
  void conditionSequenceEnded() override;

 private:
  Routine PlayAgain();
  void switchThings(Who by) const;
};

// It hears of one event, and tests its condition before and after its sequence.
class M_CustomAdvancedTrigger : public DialogueTrigger {
 public:
  bool once = false;
  bool cacheBarkLines = false;  // their conditions are tested only the first time
  Event<> sendEvent;

  void Fire(Who by) override;
  void BarkCachedLine(Who speaker, Who listener);
  void PopulateCache(Who speaker, Who listener);
  void BarkNextCachedLine(Who speaker, Who listener);

 protected:
  bool selects(TriggerEvent event) const override;
  bool testsBeforeSequence() const override { return true; }
  void conditionSequenceEnded() override;
  void bark(Who listener) override;

 private:
  std::optional<DialogueManager::Lines> cachedState;
  Ref<BarkUI> barkUI;
};

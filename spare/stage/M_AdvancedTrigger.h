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

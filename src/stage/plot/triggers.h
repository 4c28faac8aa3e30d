#pragma once
#include "stage/plot/DialogueTrigger.h"

// A trigger for scenes. Reacts to one event, and tests its condition before and after its sequence.
class M_CustomAdvancedTrigger : public DialogueTrigger {
 public:
  bool once = false;
  bool cacheBarkLines = false;  // tests the conditions of its lines only once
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

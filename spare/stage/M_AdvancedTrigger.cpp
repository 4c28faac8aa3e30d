/*
 * Tests its condition once the condition sequence has ended, then either fires or plays the
 * sequence again. Fire does the inherited deeds and its own switches between two events,
 * onExecuteFirst and onExecute.
 */
#include "spare/stage/M_AdvancedTrigger.h"

#include "engine/motion/animator.h"

DESCRIBE("SetActiveAction", M_AdvancedTrigger::SetActiveAction, void, target, state);
DESCRIBE("SetEnabledAction", M_AdvancedTrigger::SetEnabledAction, void, target, state);
DESCRIBE("AnimatorStateAction", M_AdvancedTrigger::AnimatorStateAction, void, target, stateName, crossFadeDuration);
DESCRIBE("M.Common.Trigger.M_AdvancedTrigger", M_AdvancedTrigger, DialogueTrigger, setActiveActions, setEnabledActions,
         setAnimatorStateActions, onExecuteFirst, onExecute, onExecuteFirstOnce, onExecuteOnce, DestroyThis, DestroySceneObject,
         DestroyGivenObject);

static void raiseOnce(Event<const Ref<SceneObject>&>& event, bool once, const Ref<SceneObject>& by) {
  event(by);
  // Cleared after the call, so the listeners still hear this one. An event whose templateCount is
  // 0 is left as it is, even with once set.
  if (once && event.templateCount()) event.clear();
}

void M_AdvancedTrigger::conditionSequenceEnded() {
  if (condition.IsTrue(actor)) Fire(actor);
  else run(PlayAgain());
}

Routine M_AdvancedTrigger::PlayAgain() {
  // Waiting for the frame's end lets the call that reported the sequence's end return before the
  // sequence starts anew.
  co_await frame(Phase::end);
  TryStartSequence(actor);
}

void M_AdvancedTrigger::Fire(Who by) {
  // Set only while the deeds and events run, and emptied at the end.
  tempActor = by;
  raiseOnce(onExecuteFirst, onExecuteFirstOnce, by);
  doFirstDeeds(by);
  doSpokenDeeds(by);
  switchThings(by);
  raiseOnce(onExecute, onExecuteOnce, by);
  DialogueManager::I()->OnUpdateTracker();
  tempActor = nullptr;
}

void M_AdvancedTrigger::switchThings(Who by) const {
  for (const SetActiveAction& action : setActiveActions) show(action.target ? action.target : by, action.state);
  // Unlike the other two lists, an entry without a target is skipped here and doesn't fall back on
  // the actor.
  for (const SetEnabledAction& action : setEnabledActions)
    if (action.target) action.target->enable(action.state);
  for (const AnimatorStateAction& action : setAnimatorStateActions) {
    const Ref<SceneObject> whose = action.target ? action.target : by;
    if (const Ref<Animator> animator = whose ? whose->getBelow<Animator>() : nullptr)
      animator->CrossFade(action.stateName, action.crossFadeDuration);
  }
}

void M_AdvancedTrigger::DestroyGivenObject(Who given) {
  if (given) destroy(given);
}

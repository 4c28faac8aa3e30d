/*
 * Decides which event sets a scene trigger off, runs its deeds in a fixed order, and can bark from
 * a list of lines prepared once. Fire() puts sendEvent between the two groups of deeds of the base
 * class. With cacheBarkLines, bark() goes through BarkCachedLine(), which fills the list when
 * there is none and then lets barkHistory choose the next line.
 */
#include "stage/plot/triggers.h"

#include "engine/core/log.h"
#include "engine/motion/animator.h"
#include "stage/plot/TalkBox.h"

DESCRIBE("M_CustomAdvancedTrigger", M_CustomAdvancedTrigger, DialogueTrigger, once, cacheBarkLines, sendEvent);

// The end of a collision counts as OnTriggerExit.
bool M_CustomAdvancedTrigger::selects(TriggerEvent event) const {
  if (event == TriggerEvent::OnCollisionExit) return trigger == TriggerEvent::OnTriggerExit;
  // Relies on the order of the enumeration: an event declared after OnCollisionEnter is refused
  // here even if trigger names it.
  return trigger == event && event <= TriggerEvent::OnCollisionEnter;
}

void M_CustomAdvancedTrigger::conditionSequenceEnded() {
  if (condition.IsTrue(actor)) Fire(actor);
}

void M_CustomAdvancedTrigger::Fire(Who by) {
  tempActor = by;
  doFirstDeeds(by);
  sendEvent();
  doSpokenDeeds(by);
  DialogueManager::I()->OnUpdateTracker();
  // Only after all deeds have run, since they belong to this component.
  if (once) destroy(Ref<Component>(this));
  tempActor = nullptr;
}

void M_CustomAdvancedTrigger::bark(Who listener) {
  if (cacheBarkLines) BarkCachedLine(GetBarker(), listener);
  else DialogueTrigger::bark(listener);
}

void M_CustomAdvancedTrigger::BarkCachedLine(Who speaker, Who listener) {
  if (!barkUI && speaker) barkUI = speaker->getBelow<BarkUI>();
  if (!cachedState) PopulateCache(speaker, listener);
  BarkNextCachedLine(speaker, listener);
}

static void tellOfBark(bool wanted, const Ref<SceneObject>& speaker, const Ref<SceneObject>& listener, const std::string& what) {
  if (!wanted) return;
  logInfo(format("{0}: Bark (speaker={1}, listener={2}): {3}", DialogueManager::logPrefix, DialogueManager::GetActorName(speaker),
                 DialogueManager::GetActorName(listener), what));
}

void M_CustomAdvancedTrigger::PopulateCache(Who speaker, Who listener) {
  const auto warn = [&](const std::string& what) { tellOfBark(DialogueManager::logsWarnings, speaker, listener, what); };
  if (barkConversation.empty()) warn("conversation title is blank");
  // Returning here leaves cachedState unset, so the next bark tries again. A conversation that
  // exists but has no valid lines stores an empty list, which counts as filled and isn't built
  // again.
  if (!DialogueManager::I()->GetConversation(barkConversation)) return warn("'" + barkConversation + "' has no START entry");
  cachedState = DialogueManager::I()->GetValidLines(barkConversation);
  if (cachedState->empty()) warn("'" + barkConversation + "' has no valid bark lines");
}

void M_CustomAdvancedTrigger::BarkNextCachedLine(Who speaker, Who listener) {
  // An empty list must be ruled out before its size is passed on to choose an index.
  if (!barkUI || !cachedState || cachedState->empty()) return;
  const DialogueEntry line = (*cachedState)[size_t(barkHistory.GetNextIndex(int(cachedState->size())))];
  tellOfBark(DialogueManager::logsInfo, speaker, listener, "'" + line.text + "'");
  DialogueManager::I()->Bark(line, speaker, listener, barkUI);
}

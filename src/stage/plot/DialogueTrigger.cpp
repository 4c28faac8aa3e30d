/*
 * Turns events in the scene into dialogue actions. An event that selects() accepts goes through
 * CheckTryStart to TryStart, which tests the condition and then either calls Fire at once or plays
 * conditionSequence, whose end is reported to conditionSequenceEnded. Subclasses supply these
 * hooks, and the deeds below are there for them to call. A start that comes before the dialogue
 * manager exists is held and made up for in onUpdate. Disabling or destroying the trigger drops
 * both the held start and the waiting sequence.
 */
#include "stage/plot/DialogueTrigger.h"

#include "engine/core/log.h"
#include "engine/physics/gap.h"
#include "engine/sequence/sequencer.h"

DESCRIBE_ENUM("TriggerEvent", TriggerEvent, OnBarkEnd, OnConversationEnd, OnSequenceEnd, OnTriggerEnter, OnStart, OnUse, OnEnable,
              OnTriggerExit, OnDisable, OnDestroy, None, OnCollisionEnter, OnCollisionExit, OnBarkStart, OnConversationStart,
              OnSequenceStart);
DESCRIBE("QuestCondition", DialogueCondition::Quest, void, questName, questState);
DESCRIBE("DialogueCondition", DialogueCondition, void, luaConditions, acceptedTags, questConditions);
DESCRIBE("SendMessageAction", SendMessageAction, void, targetObject, message, parameter);
DESCRIBE("DialogueTrigger", DialogueTrigger, void, trigger, actor, useCamera, conditionSequence, condition, questName, setQuestState,
         setQuestEntryState, questState, questEntryState, questEntryNumber, luaCode, sequence, sequenceSpeaker, sequenceListener,
         alertMessage, alertDuration, sendMessages, barkConversation, barker, barkTarget, barkOrder, allowBarksDuringConversations,
         conversation, conversationActor, conversationConversant, exclusive, skipIfNoValidEntries, OnUse, OnBarkStart, OnBarkEnd,
         OnConversationStart, OnConversationEnd, OnSequenceStart, OnSequenceEnd, OnRecordPersistentData, OnApplyPersistentData,
         ResetBarkHistory);

// Quest states are single bits, so one condition can accept several: a questState of 6 accepts
// Active (2) and Success (4), while None (0) matches no state. Tags are tested first, then quests,
// then Lua, so no script runs once an earlier test has failed. If tags are required, a null
// interactor fails.
bool DialogueCondition::IsTrue(const Ref<SceneObject>& interactor) const {
  const Ref<DialogueManager> manager = DialogueManager::I();
  const auto inItsState = [&](const Quest& one) { return int(manager->GetQuestState(one.questName)) & int(one.questState); };
  return (acceptedTags.empty() || (interactor && std::ranges::count(acceptedTags, interactor->tag))) &&
         std::ranges::all_of(questConditions, inItsState) &&
         std::ranges::all_of(luaConditions, [&](const std::string& lua) { return manager->IsTrue(lua); });
}

// --- events

void DialogueTrigger::hear(TriggerEvent event, Who by) {
  if (enabled() && selects(event)) CheckTryStart(by, by, true);
}

// An object that rests here collides again in every step. Only the first time counts.
void DialogueTrigger::onCollision(const RayHit& hit) {
  if (!hit.collider || std::ranges::count(colliding, hit.collider)) return;
  // Stays listed until onFixed finds the two apart, and only then can a new touch count again.
  colliding.push_back(hit.collider);
  touched(TriggerEvent::OnCollisionEnter, hit.collider);
}

// Finds the end of a collision by measuring. With a gap of .01 the two still touch, with .03 they
// have parted. A collider that is gone or no longer running ends it too.
void DialogueTrigger::onFixed() {
  constexpr float apart = .02f;
  // Walks over a copy, because the loop erases from the list and the actions that touched sets off
  // might change it as well.
  for (const Ref<Collider>& other : std::vector(colliding)) {
    const Ref<Collider> own = object().get<Collider>();
    if (own && other && other->running() && gapBetween(own->volume(), other->volume()).distance < apart) continue;
    std::erase(colliding, other);
    touched(TriggerEvent::OnCollisionExit, other);
  }
}

// The actor is read after the wait, so one that is set during the first frame still counts. hear
// then tests the event again, and also whether the trigger is still enabled.
Routine DialogueTrigger::nextFrame(TriggerEvent event) {
  if (!selects(event)) co_return;
  co_await frame();
  hear(event, actor);
}

void DialogueTrigger::onEnable() {
  // Climbs to the topmost ancestor, which hearLast later asks whether the whole scene is going.
  for (scene = &object(); scene->parent();) scene = scene->parent();
  // Several triggers on one object share a single entry here.
  if (!std::ranges::count(DialogueManager::persistent, Ref<SceneObject>(&object()))) DialogueManager::persistent.push_back(&object());
  run(nextFrame(TriggerEvent::OnEnable));
}

void DialogueTrigger::onDisable() {
  stopRoutines();
  std::erase_if(DialogueManager::persistent, [this](const Ref<SceneObject>& one) { return !one || one.get() == &object(); });
  hearLast(TriggerEvent::OnDisable);
}

void DialogueTrigger::onDestroy() { hearLast(TriggerEvent::OnDestroy); }

// Reacts to its own end, but not to the end of the whole scene or the game.
void DialogueTrigger::hearLast(TriggerEvent event) {
  // Old work is cleared before the last start. The other way round, a condition sequence begun by
  // that start would be dropped at once.
  dropConditionSequence();
  ClearTryStart();
  const bool sceneGoes = !scene || !scene->active() || lifeOf(scene.get())->ending;
  // Compares the event directly instead of calling hear, so enabled() and selects() have no say
  // here.
  if (trigger == event && !quitting && !sceneGoes) CheckTryStart(actor, actor, false);
}

// --- start

void DialogueTrigger::CheckTryStart(Who by, Who interactor, bool tryStart) {
  // Only the first early start is held, and later ones are ignored until onUpdate has used it.
  // hearLast passes false, since a trigger on its way out cannot count on another onUpdate.
  if (DialogueManager::IsValid()) TryStart(by, interactor);
  else if (tryStart && !held) held = {by, interactor};
}

void DialogueTrigger::onUpdate() {
  if (!held || !DialogueManager::IsValid()) return;
  // Emptied before the start, so the same start is not repeated in the next update.
  const TryStartStruct start = *std::exchange(held, {});
  TryStart(start.actor, start.interactor);
}

void DialogueTrigger::TryStart(Who by, Who interactor) {
  // Conditions and actions can cause events that this trigger hears itself, and such a start
  // within a start is ignored. The guard frees the flag on every way out. It does not cover a
  // condition sequence that is still playing: a new start then replaces that sequence.
  if (std::exchange(tryingToStart, true)) return;
  const struct Guard {
    bool& flag;
    ~Guard() { flag = false; }
  } guard{tryingToStart};
  const bool atOnce = conditionSequence.empty();
  // Without a sequence the condition is always tested here. With one, testsBeforeSequence decides,
  // and if it says no, the sequence plays untested.
  if ((atOnce || testsBeforeSequence()) && !condition.IsTrue(interactor)) return;
  if (atOnce) Fire(by);
  else TryStartSequence(by);
}

void DialogueTrigger::TryStartSequence(Who by) {
  // Overwrites the trigger's own actor, because conditionSequenceEnded gets no argument and has to
  // find there who started it.
  actor = Ref<SceneObject>(by);
  dropConditionSequence();
  sequenceCondition = Sequencer::Play(conditionSequence, {actor, {}, {this, &DialogueTrigger::conditionSequenceEnded}, true, useCamera});
}

void DialogueTrigger::dropConditionSequence() {
  if (const Ref<Sequencer> running = std::exchange(sequenceCondition, nullptr)) running->Destroy();
}

// --- actions

void DialogueTrigger::doFirstDeeds(Who by) {
  const Ref<DialogueManager> manager = DialogueManager::I();
  if (DialogueManager::logsInfo) logInfo(format("{0}: {1} is firing ({2}).", DialogueManager::logPrefix, object().name, int(trigger)));
  if (!questName.empty() && setQuestState) manager->SetQuestState(questName, questState);
  // With questEntryNumber 2 the state is stored as Entry_2 of the quest.
  if (!questName.empty() && setQuestEntryState) manager->SetQuestEntryState(questName, questEntryNumber, questEntryState);
  // Comes after the quest states, so the script already reads the new ones.
  manager->Run(luaCode);
  if (!sequence.empty())
    Sequencer::Play(sequence,
                    {sequenceSpeaker ? sequenceSpeaker : &object(), sequenceListener ? sequenceListener : by, {}, true, useCamera});
  // A duration of practically zero means the default of ShowAlert, which is 3.
  if (!alertMessage.empty()) alertDuration > 1e-6f ? manager->ShowAlert(alertMessage, alertDuration) : manager->ShowAlert(alertMessage);
  for (const SendMessageAction& action : sendMessages) {
    const Any argument[] = {action.parameter};
    // An empty parameter is sent as no argument at all, not as an empty string.
    if (action.targetObject && !action.message.empty())
      action.targetObject->send(action.message, std::span(argument, action.parameter.empty() ? 0 : 1), false);
  }
}

// The bark comes first, so the conversation started by the same firing cannot block it.
void DialogueTrigger::doSpokenDeeds(Who by) {
  if (!barkConversation.empty()) {
    if (allowBarksDuringConversations || !DialogueManager::I()->isConversationActive()) bark(barkTarget ? barkTarget : by);
    else if (DialogueManager::logsWarnings)
      logWarning(format("{0}: Bark triggered on {1}, but a conversation is already active.", DialogueManager::logPrefix, object().name));
  }
  if (!conversation.empty()) startConversation(by);
}

void DialogueTrigger::bark(Who listener) { DialogueManager::I()->Bark(barkConversation, GetBarker(), listener, barkHistory); }

void DialogueTrigger::startConversation(Who by) {
  const Ref<DialogueManager> manager = DialogueManager::I();
  const bool skipped =
      (skipIfNoValidEntries && manager->GetValidLines(conversation).empty()) || (exclusive && manager->isConversationActive());
  if (!skipped)
    manager->StartConversation(conversation, conversationActor ? conversationActor : by,
                               conversationConversant ? conversationConversant : &object());
  else if (DialogueManager::logsInfo)
    logInfo(format("{0}: Conversation triggered on {1}, but skipping because no entries are currently valid.", DialogueManager::logPrefix,
                   object().name));
}

// The barker's name is part of the key, so it has to be the same when loading, or another entry is
// read.
void DialogueTrigger::OnRecordPersistentData() {
  if (enabled() && !barkConversation.empty()) DialogueManager::I()->script.set({"Actor", GetBarkerName(), "Bark_Index"}, barkHistory.index);
}

void DialogueTrigger::OnApplyPersistentData() {
  if (enabled() && !barkConversation.empty())
    barkHistory.index = as<int>(DialogueManager::I()->script.get({"Actor", GetBarkerName(), "Bark_Index"}));
}

// What all triggers share: they react to an event, wait for the dialogue manager and for a sequence of their own, and then act.
#pragma once
#include <optional>

#include "engine/physics/collider.h"
#include "stage/plot/DialogueManager.h"

enum class TriggerEvent : int {
  OnBarkEnd = 1,
  OnConversationEnd = 2,
  OnSequenceEnd = 4,
  OnTriggerEnter = 8,
  OnStart = 16,
  OnUse = 32,
  OnEnable = 64,
  OnTriggerExit = 128,
  OnDisable = 256,
  OnDestroy = 512,
  None = 1024,
  OnCollisionEnter = 2048,
  OnCollisionExit = 4096,
  OnBarkStart = 8192,
  OnConversationStart = 16384,
  OnSequenceStart = 32768
};

// What a trigger needs: all Lua and quest conditions, and one of the accepted tags.
struct DialogueCondition {
  struct Quest {
    std::string questName;
    QuestState questState = QuestState::None;
  };
  std::vector<std::string> luaConditions, acceptedTags;  // acceptedTags: of the interactor; empty: any
  std::vector<Quest> questConditions;
  bool IsTrue(const Ref<SceneObject>& interactor) const;
};

struct SendMessageAction {
  Ref<SceneObject> targetObject;
  std::string message = "OnUse", parameter;  // message: an operation in the target's DESCRIBE
};

class DialogueTrigger : public Component, public ContactListener {
 public:
  using Who = const Ref<SceneObject>&;
  TriggerEvent trigger = TriggerEvent::OnUse;
  Ref<SceneObject> actor;  // used for events without an actor, such as OnEnable
  bool useCamera = false;
  std::string conditionSequence = "None()@Message(message)";  // the trigger fires when this has finished; empty: it fires immediately
  DialogueCondition condition;
  Ref<Sequencer> sequenceCondition;
  Ref<SceneObject> tempActor;  // who has triggered it, while it fires

  // --- actions, in this order
  std::string questName;
  bool setQuestState = true, setQuestEntryState = false;
  QuestState questState{}, questEntryState{};
  int questEntryNumber = 1;
  std::string luaCode;
  std::string sequence;
  Ref<SceneObject> sequenceSpeaker, sequenceListener;
  std::string alertMessage;  // a text, or its id
  float alertDuration = 0;
  std::vector<SendMessageAction> sendMessages;
  std::string barkConversation;
  Ref<SceneObject> barker, barkTarget;
  BarkOrder barkOrder = BarkOrder::Random;
  bool allowBarksDuringConversations = false;
  std::string conversation;
  Ref<SceneObject> conversationActor, conversationConversant;
  bool exclusive = false, skipIfNoValidEntries = false;

  void CheckTryStart(Who actor, Who interactor, bool tryStart);  // tryStart: waits if there is no manager yet
  void ClearTryStart() { held.reset(); }
  void TryStart(Who actor, Who interactor);
  void TryStartSequence(Who actor);
  virtual void Fire(Who actor) = 0;

  // --- barks. Their position in the order is saved.
  BarkHistory barkHistory;
  Ref<SceneObject> GetBarker() const { return barker ? barker : &object(); }
  std::string GetBarkerName() const { return DialogueManager::GetActorName(GetBarker()); }
  void ResetBarkHistory() { barkHistory.Reset(); }
  void OnRecordPersistentData();
  void OnApplyPersistentData();

  // --- events
  void OnUse(Who by) { hear(TriggerEvent::OnUse, by ? by : actor); }
  void OnBarkStart(Who by) { hear(TriggerEvent::OnBarkStart, by); }
  void OnBarkEnd(Who by) { hear(TriggerEvent::OnBarkEnd, by); }
  void OnConversationStart(Who by) { hear(TriggerEvent::OnConversationStart, by); }
  void OnConversationEnd(Who by) { hear(TriggerEvent::OnConversationEnd, by); }
  void OnSequenceStart(Who by) { hear(TriggerEvent::OnSequenceStart, by); }
  void OnSequenceEnd(Who by) { hear(TriggerEvent::OnSequenceEnd, by); }
  void onTriggerEnter(const Contact& contact) override { touched(TriggerEvent::OnTriggerEnter, contact.other); }
  void onTriggerExit(const Contact& contact) override { touched(TriggerEvent::OnTriggerExit, contact.other); }
  void onCollision(const RayHit& hit) override;
  void onCreate() override { barkHistory.order = barkOrder; }
  void onStart() override { run(nextFrame(TriggerEvent::OnStart)); }
  void onEnable() override;
  void onFixed() override;
  void onUpdate() override;
  void onDisable() override;
  void onDestroy() override;
  void onQuit() override { quitting = true; }

 protected:
  virtual bool selects(TriggerEvent event) const = 0;
  virtual bool testsBeforeSequence() const = 0;
  virtual void conditionSequenceEnded() = 0;
  virtual void bark(Who listener);
  void doFirstDeeds(Who by);  // does the actions up to sendMessages
  void doSpokenDeeds(Who by);

 private:
  struct TryStartStruct {
    Ref<SceneObject> actor, interactor;
  };
  void hear(TriggerEvent event, Who by);
  void touched(TriggerEvent event, const Ref<Collider>& other) { hear(event, other ? &other->object() : nullptr); }
  void hearLast(TriggerEvent event);
  Routine nextFrame(TriggerEvent event);
  void dropConditionSequence();
  void startConversation(Who by);

  std::optional<TryStartStruct> held;
  std::vector<Ref<Collider>> colliding;
  Ref<SceneObject> scene;
  bool tryingToStart = false, quitting = false;
};

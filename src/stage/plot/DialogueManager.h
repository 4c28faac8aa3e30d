// Conversations, barks (lines above a head) and alerts, and what their scripts store: the Lua tables Variable, Quest and Actor.
#pragma once
#include "engine/core/question.h"
#include "engine/patch/script.h"
#include "engine/sequence/conversation.h"
#include "framework/BaseISingleton.h"

class BarkUI;
class Canvas;
class Ground;
class Sequencer;
class TalkBox;

enum class QuestState : int { None = 0, Unassigned = 1, Active = 2, Success = 4, Failure = 8, Abandoned = 16, Grantable = 32 };

class DialogueManager : public BaseISingleton<DialogueManager> {
 public:
  using Who = const Ref<SceneObject>&;
  using Name = const std::string&;
  using Lines = std::vector<DialogueEntry>;
  static constexpr const char* logPrefix = "Dialogue";
  static inline bool logsInfo = false, logsWarnings = true;

  static Ref<DialogueManager> I() { return CreateInstance(true); }
  static void Renew(Who original);  // keeps what the scripts have stored, and ends all sequences

  // --- speakers
  std::vector<Ref<DialogueDatabase>> databases;  // later ones have priority
  Ref<DialogueDatabase> loadDataBase;            // for conversations over a loading screen
  const Conversation* GetConversation(Name title) const;
  DialogueActor GetActor(Name name) const;  // an unknown actor is shown with this name
  void SetActor(DialogueActor actor);       // replaces the databases' entry
  static std::string GetActorName(Who object);

  // --- scripts
  Script script{"dialogue"};
  void Run(Name code);
  bool IsTrue(Name condition);  // empty: true; a script that fails: false
  void SetQuestState(Name quest, QuestState state) { script.set({"Quest", quest, "State"}, int(state)); }
  void SetQuestEntryState(Name quest, int entry, QuestState state) { script.set({"Quest", quest, "Entry_" + text(entry)}, int(state)); }
  QuestState GetQuestState(Name quest) { return QuestState(as<int>(script.get({"Quest", quest, "State"}), 1)); }
  Event<> OnUpdateTracker;

  // Objects that receive OnRecordPersistentData before saving, and OnApplyPersistentData after loading.
  static inline std::vector<Ref<SceneObject>> persistent;
  Json GetSaveData();
  void ApplySaveData(const Json& saved);

  // --- one conversation at a time. A line stays until a tap, or until there was time to read it.
  void StartConversation(Name title, Who actor = {}, Who conversant = {}, int line = 0);
  void StopConversation();
  void Continue();
  bool isConversationActive() const { return !talk.lines.empty(); }
  bool isSpeaking(Name title, int line) const { return talk.title == title && lineNumber == line; }
  Lines GetValidLines(Name title);
  void SetBackground(Name picture);  // for this conversation, which then covers everything else
  Event<Who> conversationEnded;

  void Bark(Name title, Who speaker, Who listener, BarkHistory& history);
  void Bark(const DialogueEntry& line, Who speaker, Who listener, const Ref<BarkUI>& barkUI);
  void ShowAlert(Name message, float duration = 3);

  void onCreate() override;
  void onDestroy() override;

 private:
  void makeScreen();
  Ref<Sequencer> perform(const DialogueEntry& line, Who speaker, Who listener);
  void hideAlert();

  std::vector<DialogueActor> cast;
  Conversation talk;
  int lineNumber = 0;
  Ref<SceneObject> actor, conversant, alert;
  Ref<Sequencer> lineSequence;
  Ref<Canvas> canvas;
  Ref<Ground> background;
  Ref<TalkBox> box;
};

// Adds its databases to the manager while it is enabled.
class ExtraDatabases : public Component {
 public:
  std::vector<Ref<DialogueDatabase>> databases;
  void onEnable() override;
  void onDisable() override;
};

extern Question<std::string(const SceneObject& object)> actorNameOf;  // empty: the object's name

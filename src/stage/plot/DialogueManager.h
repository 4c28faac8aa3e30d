// Conversations, barks and alerts, and what their scripts remember: the Lua tables Variable, Quest and Actor.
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
  static void Renew(Who original);  // what the scripts remember stays; all sequences end

  // --- who speaks
  std::vector<Ref<DialogueDatabase>> databases;  // the later ones count
  Ref<DialogueDatabase> loadDataBase;            // for talks over a loading screen
  const Conversation* GetConversation(Name title) const;
  DialogueActor GetActor(Name name) const;  // an unknown one is shown by that name
  void SetActor(DialogueActor actor);       // in place of what the databases say of him
  static std::string GetActorName(Who object);

  // --- scripts
  Script script{"dialogue"};
  void Run(Name code);
  bool IsTrue(Name condition);  // none holds; one that fails doesn't
  void SetQuestState(Name quest, QuestState state) { script.set({"Quest", quest, "State"}, int(state)); }
  void SetQuestEntryState(Name quest, int entry, QuestState state) { script.set({"Quest", quest, "Entry_" + text(entry)}, int(state)); }
  QuestState GetQuestState(Name quest) { return QuestState(as<int>(script.get({"Quest", quest, "State"}), 1)); }
  Event<> OnUpdateTracker;

  // Those who are registered are sent OnRecordPersistentData before, and OnApplyPersistentData after.
  static inline std::vector<Ref<SceneObject>> persistent;
  Json GetSaveData();
  void ApplySaveData(const Json& saved);

  // --- one conversation at a time. A line stays until a tap, or until it has been read.
  void StartConversation(Name title, Who actor = {}, Who conversant = {}, int line = 0);
  void StopConversation();
  void Continue();
  bool isConversationActive() const { return !talk.lines.empty(); }
  bool isSpeaking(Name title, int line) const { return talk.title == title && lineNumber == line; }
  Lines GetValidLines(Name title);
  void SetBackground(Name picture);  // of this conversation, which then lies over all else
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

// Lends its databases to the manager while it is enabled.
class ExtraDatabases : public Component {
 public:
  std::vector<Ref<DialogueDatabase>> databases;
  void onEnable() override;
  void onDisable() override;
};

extern Question<std::string(const SceneObject& object)> actorNameOf;  // empty: he goes by his object's name

// Connects a battle with plots and conversations. Their scripts read Variable.Stage, .Chapter and .FirstTime.
#include <set>
#include <utility>

#include "battle/manager/states.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/CharacterInfo.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "battle/units/kinds.h"
#include "data/columns.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "engine/core/answer.h"
#include "engine/draw/pictures.h"
#include "engine/sequence/sequencer.h"
#include "services/ConstUtility.h"
#include "stage/plot/DialogueManager.h"
#include "stage/plot/Plot.h"

namespace {
constexpr float bossWalksIn = 3.5f;  // seconds until the boss is in view

// Looks the manager up at each call and keeps no reference, because renew() puts a battle's
// manager in place through DialogueManager::Renew.
DialogueManager& dialogue() { return *DialogueManager::I(); }

// Gives the unit a part in conversations. Its portrait is requested now, so that it is there when the unit speaks.
void castAs(const std::string& part, const Character& unit, bool isPlayer) {
  // A unit without a record still gets a part: it speaks under its actorName, with an empty
  // portrait path and no picture requested.
  const Ref<FightDataVo> record = unit.FightRoleVo();
  const std::string portrait = record ? "icon/head/" + pieceOf(record->urlPic, 0) : "";
  if (record) pictureAbout(portrait);
  dialogue().SetActor({part, record ? record->nameInfo : unit.actorName, portrait, isPlayer});
}

// message() compares these by content and builds the key for isNew() from them, such as
// "OnBossAppear of 1203" for stage 1203.
constexpr const char *opening = "OnPlotStart_0", *bossSpeaks = "OnBossAppear";  // each begins a scene

// The one object of this class lives as long as the program, so `known` carries over from battle
// to battle. renew() has to run before message() in each battle, since it decides hasScenes.
class StagePlots : public BattlePlots {
 public:
  // DialogueManager::Renew comes first, because the three variables are stored in the script of
  // the manager that dialogue() then returns.
  void renew(const Ref<SceneObject>& manager) override {
    DialogueManager::Renew(manager);
    // For a fight of another kind, or when stories are skipped, the id becomes 0. Stage and
    // Chapter are then 0, FirstTime is false, and message() passes texts on without touching the
    // variables.
    const Ref<FightStartCommon> stage = GameInfo::kind().as<FightStartCommon>();
    const int id = stage && !skipStories ? stage->id : 0;
    dialogue().script.set({"Variable", "Stage"}, id);
    // Whole-number division: stage 1203 belongs to chapter 12.
    dialogue().script.set({"Variable", "Chapter"}, id / 100);
    // The assignment inside the call sets the member and stores the same value for the scripts.
    // With id 0, Port_copy isn't asked.
    dialogue().script.set({"Variable", "FirstTime"}, hasScenes = id && !port<Port_copy>()->isOpenCopyID(id));
  }

  // Before a scene's message, stores whether the scene is new to the player. If the player starts the stage again, it isn't.
  void message(const std::string& text) override {
    // hasScenes is true only if renew() found a FightStartCommon with an id, which is why the cast
    // is used here without a test. The variable must be set before the message goes out, as the
    // scripts that answer the message read it.
    if (hasScenes && (text == opening || text == bossSpeaks))
      dialogue().script.set({"Variable", "FirstTime"}, isNew(format("{0} of {1}", text, GameInfo::kind().as<FightStartCommon>()->id)));
    // Texts that begin no scene are passed on too.
    Sequencer::Message(text);
  }

  // Asking also records the scene: the first call for a name returns true, the next one false
  // until another player record is loaded.
  bool isNew(const std::string& scene) override {
    // The exchange stores the present player and returns the one before. If they differ, the
    // scenes in `known` were seen by someone else and are dropped.
    if (std::exchange(knower, loadedPlayer()) != loadedPlayer()) known.clear();
    return known.insert(scene).second;
  }

  void play(const std::string& sequence, Callback<> finished) override { Sequencer::Play(sequence, {.finished = std::move(finished)}); }

  void wakeDialogueParents() override {
    // The inner loop runs over a vector of its own, so it stays valid if waking a child changes
    // the parent's children. Deeper descendants aren't activated directly.
    for (const Ref<SceneObject>& parent : loop.findAllTagged(ConstUtility::TagDialogueParent))
      for (SceneObject* child : std::vector(parent->children())) child->setActive(true);
  }

  // --- speakers

  std::string actorName(const Ref<SceneObject>& object) const override { return DialogueManager::GetActorName(object); }

  // A fighter in the battle takes precedence, with the name and portrait of its record. The
  // arguments count only while there is no battle manager or no player in it.
  void setPlayerActor(const std::string& name, const std::string& portrait) override {
    const Ref<Player> hero = InGameManager_Base::IsValid() ? InGameManager_Base::I()->player : nullptr;
    if (hero) castAs("Player", *hero, true);
    else dialogue().SetActor({"Player", name, portrait, true});
  }

  // The boss gets its part at once and the message follows 3.5 seconds later, so the actor is
  // known when the scene begins.
  void bossAppears(const Ref<Character>& boss) override {
    castAs("Boss", *boss, false);
    boss->after(bossWalksIn, [this] { message(bossSpeaks); });
  }

  void setAllActorsPlayers(const Ref<Object>& database, bool isPlayer) override {
    if (const Ref<DialogueDatabase> lines = cast<DialogueDatabase>(database))
      for (DialogueActor& actor : lines->actors) actor.isPlayer = isPlayer;
  }

  // Returns an empty name if the object isn't a dialogue database or has no actors.
  std::string firstActor(const Ref<Object>& database) const override {
    const Ref<DialogueDatabase> lines = cast<DialogueDatabase>(database);
    return lines && !lines->actors.empty() ? lines->actors.front().name : "";
  }

  // --- plots

  bool isInPlot() const override { return bool(PlotManager::I()->playing()); }
  bool hasDirector(const Ref<SceneObject>& root) const override { return bool(root->getBelow<PlayableDirector>(false)); }

  // An unknown id gives the same answer as a plot that hasn't been played.
  bool hasPlayed(const std::string& id) const override {
    const Ref<Plot> plot = PlotManager::I()->GetPlot(id);
    return plot && plot->plotPlayed;
  }

  // An empty id stands for the plot that is playing now. On false nothing was registered, so the
  // watcher won't be called.
  bool watch(const std::string& id, Watcher watcher) override {
    const Ref<Plot> plot = id.empty() ? PlotManager::I()->playing() : PlotManager::I()->GetPublishedPlot(id);
    if (!plot) return false;
    plot->OnPlay.add(plot.get(), [watcher] { watcher.onPlay(); });
    plot->OnPlotDestroy.add(plot.get(), [watcher] { watcher.onDestroy(); });
    // A plot that still has its `plot` and destroys itself reports its end through OnPlotDestroy.
    // In the other cases onDestroy is called here, straight after onCompleted.
    plot->OnCompleted.add(plot.get(), [watcher](const Ref<Plot>& over) {
      watcher.onCompleted();
      if (!over->plot || !over->autoDestroy) watcher.onDestroy();  // otherwise its wave would wait for ever
    });
    return true;
  }

  // --- conversations

  bool isConversationActive() const override { return dialogue().isConversationActive(); }
  void stopConversation() override { dialogue().StopConversation(); }

  std::optional<Line> findLine(const std::string& title, const std::string& lineTitle) const override {
    const Conversation* talk = dialogue().GetConversation(title);
    const int id = talk ? talk->idOf(lineTitle) : 0;
    if (!id) return {};
    return Line{id, dialogue().isSpeaking(title, id), talk->lines[size_t(id - 1)].audioFiles};
  }

  void startConversation(const std::string& title, const Ref<SceneObject>& actor, const Ref<SceneObject>& conversant, int line) override {
    dialogue().StartConversation(title, actor, conversant, line);
  }

  // The loading database is listed only while the conversation is being started. On false, no
  // conversation is active and `ended` won't be called, so the caller has to go on by itself.
  bool talkOverLoading(const std::string& title, const std::string& picture, Callback<> ended) override {
    DialogueManager& manager = dialogue();
    manager.databases.push_back(manager.loadDataBase);
    manager.StartConversation(title);
    std::erase(manager.databases, manager.loadDataBase);
    if (!manager.isConversationActive()) return false;
    manager.SetBackground(picture);
    manager.conversationEnded.add(&manager, [ended] { ended(); });
    return true;
  }

 private:
  bool hasScenes = false;  // the player hasn't won this stage yet
  Ref<User> knower;        // the player for whom `known` holds; each login makes a new record
  std::set<std::string> known;
};

// The list and the caller hold the same copy. The caller needs it later for removeDialogueCopy,
// which finds the entry by comparing with it.
Ref<Object> registerCopy(const Ref<Object>& source, const std::string& name) {
  const Ref<DialogueDatabase> lines = cast<DialogueDatabase>(source);
  return lines ? dialogue().databases.emplace_back(lines->ownCopy(name)) : nullptr;
}

// Does nothing without a battle, a player or the state for loading. The scene's name is stored
// before the change, so that the state has it when it begins.
void loadNewScene(SequencerCommand& command) {  // parameter: the scene
  const Ref<InGameManager_Base> battle = InGameManager_Base::IsValid() ? InGameManager_Base::I() : nullptr;
  if (!battle || !battle->player) return;
  constexpr auto key = InGameManager_Base::State::LOADNEWSCENE;
  const Ref<State_InGame_LoadNewScene> state = cast<State_InGame_LoadNewScene>(battle->m_StateManager.GetState(key));
  if (!state) return;
  state->newScene = command.GetParameter(0);
  battle->m_StateManager.Change(key);
}
const SequencerCommand::Entry SequencerCommandBattleLoadNewScene("BattleLoadNewScene", loadNewScene);

// A script's answer to "OnPlotStart_0". It makes the battle wait for the plot that begins.
const SequencerCommand::Entry holdBattleCommand("HoldBattleForPlot",
                                                [](SequencerCommand&) { InGameManager_Base::I()->isInPlotStart_0 = true; });

static const Answer battlesHavePlots[]{
    {presentPlots,
     []() -> BattlePlots* {
       // Created at the first question and kept until the program ends. The timer in bossAppears()
       // captures `this` and relies on that.
       static StagePlots all;
       return &all;
     }},
    {registerDialogueCopy, registerCopy},
    {removeDialogueCopy,
     [](const Ref<Object>& copy) {
       // A fighter's copy can be given back when the dialogue manager no longer exists. There is
       // no list to clean then.
       if (DialogueManager::IsValid()) std::erase(dialogue().databases, cast<DialogueDatabase>(copy));
     }},
    {actorNameOf,
     [](const SceneObject& object) {
       const Ref<Character> fighter = object.get<Character>();
       return fighter ? fighter->actorName : std::string();
     }},
};
}  // namespace

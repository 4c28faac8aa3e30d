/*
 * Plays conversations, barks and alerts, with a script environment for conditions and side
 * effects. StartConversation() copies the talk, builds the screen and calls Continue(), which
 * shows the next line whose condition holds and sets a timer for the one after; a tap calls the
 * same method. StopConversation() removes the screen and restores game speed and music, whether
 * the lines run out, the corner is clicked or the manager is destroyed. The timers use the real
 * clock, as a talk can nearly stop the game's time. Renew() replaces the manager but carries the
 * script tables over.
 */
#include "stage/plot/DialogueManager.h"

#include <ranges>

#include "engine/core/log.h"
#include "engine/interface/blocks.h"
#include "engine/interface/screen.h"
#include "engine/sequence/sequencer.h"
#include "framework/TimeManager.h"
#include "services/readingTime.h"
#include "stage/plot/SkipCorner.h"
#include "stage/plot/TalkBox.h"
#include "stage/sound/SoundManager.h"

DESCRIBE_ENUM("QuestState", QuestState, None, Unassigned, Active, Success, Failure, Abandoned, Grantable);
DESCRIBE("DialogueManager", DialogueManager, void, databases, loadDataBase, Continue, StopConversation, isConversationActive);
DESCRIBE("ExtraDatabases", ExtraDatabases, void, databases);

Question<std::string(const SceneObject&)> actorNameOf;

static constexpr const char* rememberedTables[] = {"Variable", "Quest", "Actor"};
static constexpr int talkOrder = 950, overLoadingOrder = 30001;

void DialogueManager::onCreate() {
  if (CheckInstance()) Run("Variable, Quest, Actor = {}, {}, {}");
}

void DialogueManager::onDestroy() {
  StopConversation();
  BaseISingleton::onDestroy();
}

// The tables are read before the old manager goes, and it is destroyed at once, before its
// successor is made. Without an old manager saved stays empty, so ApplySaveData() sets no table
// and only notifies the persistent objects.
void DialogueManager::Renew(Who original) {
  Json saved;
  if (instance) {
    saved = instance->GetSaveData();
    destroyNow(&instance->object());
  }
  Sequencer::DestroyAll();
  keep(instantiate(original));
  I()->ApplySaveData(saved);
}

// --- speakers

const Conversation* DialogueManager::GetConversation(Name title) const {
  // Searches from the back, so a database that ExtraDatabases added later overrides an earlier one
  // with the same title.
  for (const Ref<DialogueDatabase>& database : std::views::reverse(databases))
    if (const Conversation* found = database ? database->conversation(title) : nullptr) return found;
  return nullptr;
}

// Actors set with SetActor() come before those of the databases, where the last one added wins. An
// unknown name gives an actor who bears that name, so the line can still be shown.
DialogueActor DialogueManager::GetActor(Name name) const {
  if (const auto set = std::ranges::find(cast, name, &DialogueActor::name); set != cast.end()) return *set;
  for (const Ref<DialogueDatabase>& database : std::views::reverse(databases))
    if (const DialogueActor* found = database ? database->actor(name) : nullptr) return *found;
  return {name, name, "", false};
}

void DialogueManager::SetActor(DialogueActor one) {
  std::erase_if(cast, [&](const DialogueActor& other) { return other.name == one.name; });
  cast.push_back(std::move(one));
}

std::string DialogueManager::GetActorName(Who object) {
  if (!object) return {};
  const std::string own = actorNameOf(*object);
  return own.empty() ? object->name : own;
}

void ExtraDatabases::onEnable() { std::ranges::copy(databases, std::back_inserter(DialogueManager::I()->databases)); }

void ExtraDatabases::onDisable() {
  if (!DialogueManager::IsValid()) return;
  std::vector<Ref<DialogueDatabase>>& all = DialogueManager::I()->databases;
  // Takes out one entry for each own database, so the same database added by another component
  // stays in the list.
  for (const Ref<DialogueDatabase>& own : databases)
    if (const auto found = std::ranges::find(all, own); found != all.end()) all.erase(found);
}

// --- scripts

void DialogueManager::Run(Name code) {
  if (!code.empty()) guarded("dialogue", [&] { script.run(code); });
}

bool DialogueManager::IsTrue(Name condition) {
  bool holds = condition.empty();
  // In Lua only nil and false count as false, so the double not turns nil into false but 0 into
  // true. If the script fails, holds stays false and the line is left out.
  if (!holds) guarded("dialogue", [&] { holds = as<bool>(script.run("return not not (" + condition + ")")); });
  return holds;
}

static void tellPersistent(std::string_view operation) {
  // Goes through a copy, since a listener may change the persistent list while it is being told.
  for (const Ref<SceneObject>& each : std::vector(DialogueManager::persistent))
    if (each) each->send(operation, {}, false);
}

Json DialogueManager::GetSaveData() {
  // Comes before the tables are read, so that what the listeners write into them is saved too.
  tellPersistent("OnRecordPersistentData");
  Json saved;
  for (const char* table : rememberedTables) saved.set(table, script.get({table}));
  return saved;
}

void DialogueManager::ApplySaveData(const Json& saved) {
  for (const char* table : rememberedTables)
    if (saved.has(table)) script.set({table}, saved[table]);
  tellPersistent("OnApplyPersistentData");
}

// --- conversations

static void tellBoth(std::string_view operation, const Ref<SceneObject>& first, const Ref<SceneObject>& second) {
  const Any actor[] = {first};
  if (first) first->send(operation, actor, false);
  // Both receive the first object as the argument. If the two are the same, it is told only once.
  if (second && second != first) second->send(operation, actor, false);
}

DialogueManager::Lines DialogueManager::GetValidLines(Name title) {
  const Conversation* found = GetConversation(title);
  Lines lines = found ? found->lines : Lines();
  std::erase_if(lines, [this](const DialogueEntry& line) { return !IsTrue(line.condition); });
  return lines;
}

void DialogueManager::makeScreen() {
  canvas = put<Canvas>(*this, "Conversation");
  canvas->order = talkOrder;
  background = hang(put<Ground>(*canvas, "AlpthBG"), hangFull());
  background->tint = Colour(theme::night, 0);
  background->tint2 = Colour(theme::night, .7f);
  hearTaps(&canvas->object(), {this, &DialogueManager::Continue});
  box = put<TalkBox>(*canvas, "Talk");
  const Ref<SkipCorner> skip = put<SkipCorner>(*canvas, "Skip");
  skip->onClick.add(this, &DialogueManager::StopConversation);
  // Only a talk that pauses the game gets the changed layout below.
  if (!talk.pausesGame) return;

  // Moves the talk to the top of the screen, as the fighters are at the bottom.
  std::swap(background->tint, background->tint2);
  hang(box, hangAt(.5f, 0, 0, 196));
  hang(skip, hangAt(1, 1, -screen.side, -16));
}

void DialogueManager::SetBackground(Name picture) {
  if (!canvas) return;
  // Lifts the talk from 950 to 30001 for as long as this canvas lives; the next talk gets a new
  // one at 950.
  canvas->order = overLoadingOrder;
  background->backdrop = picture;
  background->tint = background->tint2 = Colour();
}

void DialogueManager::StartConversation(Name title, Who by, Who with, int line) {
  const Conversation* found = GetConversation(title);
  if (!found) return logError("there is no conversation " + title);
  // A skipped story returns before anything has started, so it sends neither start nor end
  // messages and leaves a running talk alone.
  if (skipStories || found->lines.empty()) return;
  // Copied before StopConversation(), whose listeners may remove a database and leave found
  // dangling.
  const Conversation wanted = *found;
  StopConversation();
  talk = wanted;
  actor = by;
  conversant = with;
  // The parameter counts from 1: 3 starts at index 2, while 0 or less starts at the first line.
  lineNumber = std::max(line, 1) - 1;
  makeScreen();
  if (talk.pausesGame) TimeManager::DialogueGameSpeed(.00001f);
  SoundManager::SetDialogueSetMusicVolume();
  tellBoth("OnConversationStart", actor, conversant);
  Continue();
}

void DialogueManager::Continue() {
  // Without this, a tap would leave the old line's timer running, and it would cut the new line
  // short.
  cancel(&DialogueManager::Continue);
  if (const Ref<Sequencer> before = std::exchange(lineSequence, nullptr)) before->Close();
  while (size_t(lineNumber) < talk.lines.size()) {
    // A copy, as the line's script may end or replace the talk while perform() still needs the
    // line.
    const DialogueEntry line = talk.lines[size_t(lineNumber++)];
    if (!IsTrue(line.condition)) continue;
    const std::string words = spoken(line.text);
    box->Show(GetActor(line.actor), words);
    after(readingTime(words), &DialogueManager::Continue, Clock::real);
    lineSequence = perform(line, actor, conversant);
    return;
  }
  StopConversation();
}

void DialogueManager::StopConversation() {
  if (!isConversationActive()) return;
  if (std::exchange(talk, {}).pausesGame) TimeManager::DialogueGameSpeed(1);
  cancel(&DialogueManager::Continue);
  if (const Ref<Sequencer> last = std::exchange(lineSequence, nullptr)) last->Close();
  if (canvas) destroy(Ref<SceneObject>(&canvas->object()));
  SoundManager::ResetDialogueSetMusicVolume();
  // Copies, as a listener may start the next conversation, which overwrites actor and conversant;
  // conversationEnded still has to report the old speaker.
  const Ref<SceneObject> first = actor, second = conversant;
  tellBoth("OnConversationEnd", first, second);
  conversationEnded(first);
}

Ref<Sequencer> DialogueManager::perform(const DialogueEntry& line, Who speaker, Who listener) {
  Run(line.script);
  // "[a;b]" is split into a and b, of which only a is played.
  const std::vector<std::string> voices = split(replaced(replaced(line.audioFiles, "[", ""), "]", ""), ';');
  if (!voices.empty()) SoundManager::PlayKeySound2D(voices.front());
  return line.sequence.empty() ? nullptr : Sequencer::Play(line.sequence, {speaker, listener});
}

// --- barks and alerts

void DialogueManager::Bark(Name title, Who speaker, Who listener, BarkHistory& history) {
  const Lines lines = GetValidLines(title);
  if (speaker && !lines.empty())
    Bark(lines[size_t(history.GetNextIndex(int(lines.size())))], speaker, listener, speaker->getBelow<BarkUI>());
}

void DialogueManager::Bark(const DialogueEntry& line, Who speaker, Who listener, const Ref<BarkUI>& barkUI) {
  // Without a BarkUI the line's script, sound and sequence are left out too, and no messages are
  // sent.
  if (!barkUI) return;
  const std::string words = spoken(line.text);
  tellBoth("OnBarkStart", speaker, listener);
  barkUI->Bark(words);
  perform(line, speaker, listener);
  after(
      readingTime(words), [speaker, listener] { tellBoth("OnBarkEnd", speaker, listener); }, Clock::real);
}

void DialogueManager::ShowAlert(Name message, float duration) {
  // Also cancels the old alert's timer, which would otherwise take the new alert away too early.
  hideAlert();
  const Ref<Canvas> over = put<Canvas>(*this, "Alert");
  over->order = talkOrder;
  alert = &over->object();
  hang(putText(*over, "words", theme::outlined(theme::title(34, 42), 3), 2, .5f, spoken(message)), hangAt(.5f, .25f), 900);
  after(duration, &DialogueManager::hideAlert, Clock::real);
}

void DialogueManager::hideAlert() {
  cancel(&DialogueManager::hideAlert);
  if (alert) destroy(alert);
}

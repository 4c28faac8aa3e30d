/*
 * Runs the battle tutorials on top of the step machine in TutorialSteps, which calls isDue, open,
 * watch and close for the current step. The story tutorial waits for a skill button to be held,
 * the first battle adds dialogue, locked moves and controls that are handed over step by step, and
 * the third kind records in the prefs that it was seen. TutorialProcess decides once whether to
 * create a tutorial of that third kind, and gives it the key to record. An override that leaves
 * out its base method takes over that whole phase, so time, buttons and hints must then be put
 * back by the override itself or by StepEnd.
 */
#include "battle/hud/tutorial/TutorialController.h"

#include "battle/hud/BattleWatcher.h"
#include "battle/hud/InGameUIManager.h"
#include "battle/hud/panels/notices.h"
#include "battle/hud/tutorial/TutorialItem.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/kinds.h"
#include "data/OpenFunc.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "engine/interface/screen.h"
#include "engine/io/prefs.h"
#include "framework/Extensions.h"
#include "framework/GameSetting.h"
#include "framework/TimeManager.h"
#include "services/readingTime.h"
#include "ui/touch/M_TouchButton.h"
#include "ui/touch/M_TouchJoystick.h"
#include "ui/views/shell.h"

using Newcomer = TutorialController_XinShou;
DESCRIBE("M.Battle.TutorialController", TutorialController, void, AutoStart, checkConversationEnd, waitBefore, waitAfter, stepInfos,
         CurrentStep);
DESCRIBE("M.Battle.TutorialController_XinShou", TutorialController_XinShou, void, AutoStart, checkConversationEnd, waitBefore, waitAfter,
         stepInfos, CurrentStep, npcTemplate, playerTemplate, sharedTemplates, defaultEnterTime, defaultWaitTime, initHideObjects,
         limitedMoves);
DESCRIBE("M.Battle.TutorialUIController", TutorialUIController, void, AutoStart, AutoDestroy, waitBefore, waitAfter, stepInfos, CurrentStep,
         SetStepClick);
DESCRIBE("M.Battle.TutorialProcess", TutorialProcess, void, key, stepIndex, obj, playerIndex, playerHeroType, openFunType, teachStage,
         knownFrom, onceKey, isWaitGameRunning, isCheckCopyType, isCheckOpenFun);

// --- the tutorial of a story stage

void TutorialController::onStart() {
  // Without a loaded fight the tutorial is on. Otherwise it needs copyType 1 and a stage whose
  // isPass isn't 1.
  isTutorial = !GameInfo::isLoadFight() || (GameInfo::descriptor().copyType == 1 && GameInfo::descriptor().isPass != 1);
  enable(isTutorial);
}

// Returns whether the player can press the step's button: not on auto battle, nor while the skill cools down.
bool TutorialController::isDue(Step& step) {
  // StepProcess asks this on each frame, also after the step has opened, so turning on auto battle
  // holds the step where it is.
  if (GameSetting::IsAutoAI()) return false;
  return step.attackInfoIndex < 0 || InGameUIManager::I()->attackInfos[size_t(step.attackInfoIndex)].touchButton->object().active();
}

static void clearTheGoal(bool aside) {
  const Ref<InGameUIManager> hud = InGameUIManager::present();
  if (const Ref<BattleWatcher> watcher = hud ? hud->object().get<BattleWatcher>() : nullptr) watcher->topInfo->StepAside(aside);
}

void TutorialController::open(Step& step) {
  TutorialSteps::open(step);
  clearTheGoal(true);
}

void TutorialController::StepEnd() {
  TutorialSteps::StepEnd();
  clearTheGoal(false);
}

bool TutorialController::watch(Step& step, const TutorialStepFlags&) {
  // Once set, isEnd stays set, so a short press is enough and letting go doesn't undo it. A step
  // without a skill button has to be ended by a click, a call from outside or autoRun.
  if (!step.isEnd) step.isEnd = isHeld(step);
  if (step.attackInfoIndex >= 0) step.isComplete |= step.isEnd;
  if (hasRunFor(step, step.autoRun)) step.complete();
  return true;
}

// --- the tutorial of the first battle

static void lockMoves(const std::vector<std::string>& names, bool locked) {
  // Without a player there is no set of invalid moves to change, so the call does nothing.
  const Ref<Player> hero = battleManager()->player;
  if (!hero) return;
  for (const std::string& name : names)
    if (locked) hero->moveSetScript()->invalidMoveHashSet.insert(name);
    else hero->moveSetScript()->invalidMoveHashSet.erase(name);
}

static void showHudParts(const std::vector<std::string>& names, bool on) {
  for (const std::string& name : names) show(FindDeepChild(InGameUIManager::I()->hudObject(), name), on);
}

static void switchControls(int order) {
  // Any other value, such as the default 0, leaves the controls as they are.
  if (order == 1 || order == -1) InGameUIManager::I()->ActiveMainUI(order == 1);
}

static void allowStick(bool on) {
  if (const Ref<InGameUIManager> hud = InGameUIManager::present(); hud && hud->joystick) hud->joystick->activated(on);
}

static void toFront(const Ref<TutorialItem>& item) {
  // The last place is the number of children minus one: among 5 children the item gets index 4. An
  // item without a parent stays where it is.
  if (item && item->object().parent()) item->object().setIndex(int(item->object().parent()->children().size()) - 1);
}

void Newcomer::onStart() {
  // Unlike the story tutorial, this one doesn't look at copyType.
  isTutorial = !GameInfo::isLoadFight() || GameInfo::descriptor().isPass != 1;
  enable(isTutorial);
}

// The base check also wants MainUI to be on. This one doesn't, as the steps can switch the
// controls on and off themselves.
bool Newcomer::mayStart() const { return FightHub::gameRunning && battleManager()->isReadyStart; }

void Newcomer::onUpdate() {
  TutorialSteps::onUpdate();
  // The base update may just have ended the tutorial with its last step. Reading runStepProcess
  // after it keeps StepEnd from running a second time.
  if (!runStepProcess || !battleManager()) return;
  if (GameInfo::isFightEnd() || (battleManager()->player && battleManager()->player->IsDied)) StepEnd();
}

// Runs once, from the first StepInit, and before any makeItem call, because makeItem looks up its
// copies in sharedItems.
void Newcomer::InstInit() {
  InGameUIManager& hud = *InGameUIManager::I();
  listeners.add(screen.onFinger, {this, &Newcomer::hurry});
  npcItem = putItem(npcTemplate, hud.FightResultUI);
  playerItem = putItem(playerTemplate, hud.FightResultUI);
  // A copy is added even if it is null, so that sharedItems keeps the same indices as
  // sharedTemplates.
  for (const Ref<SceneObject>& original : sharedTemplates) sharedItems.push_back(putItem(original, hud.FightResultUI));
  showHudParts(initHideObjects, false);
  // All skill buttons and the roll start out disabled. handOver enables them again when a step is
  // about them.
  for (InGameUIManager::AttackButtonInfo& button : hud.attackInfos) {
    button.isEnabled = false;
    button.SetRoot(false);
  }
  hud.rollInfo.isEnabled = false;
  lockMoves(limitedMoves, true);
}

void Newcomer::StepInit(Step& step, int index) {
  if (index == 0) InstInit();
  // The moves of all steps are locked during setup. isDue unlocks a step's own moves when its turn
  // comes.
  lockMoves(step.limitedMoves, true);
  TutorialSteps::StepInit(step, index);
}

Ref<TutorialItem> Newcomer::makeItem(const TutorialEffectInfo& effect) {
  const auto shared = std::ranges::find(sharedTemplates, effect.original);
  // The second shared template gives the second shared item, so steps that name the same template
  // change the same object.
  if (shared != sharedTemplates.end()) return sharedItems[size_t(shared - sharedTemplates.begin())];
  return putItem(effect.original, effect.noParent ? nullptr : InGameUIManager::I()->FightResultUI);
}

bool Newcomer::isDue(Step& step) {
  const Ref<MoveInfo> move = battleManager()->player ? battleManager()->player->currentMove() : nullptr;
  if (step.waitNoMove && move) return false;
  // Unlocked before the check for moveName, as the step may be waiting for the player to perform
  // one of these very moves.
  lockMoves(step.limitedMoves, false);
  // Remembers a match, so the step stays due after the move has gone on. With moveFrame 10 and
  // moveMaxFrame 20, frames 10 to 20 count, both ends included.
  step.isCheckMove |=
      move && move->moveName == step.moveName && move->currentFrame >= step.moveFrame && move->currentFrame <= step.moveMaxFrame;
  return step.moveName.empty() || step.isCheckMove;
}

// Gives the player the button that the step is about.
void Newcomer::handOver(const Step& step) const {
  InGameUIManager& hud = *InGameUIManager::I();
  const auto give = [](InGameUIManager::AttackButtonInfo& button) {
    // A button without a character stays hidden, even when its step comes.
    button.isEnabled = bool(button.character);
    button.SetRoot(button.isEnabled);
    if (button.touchButton) button.touchButton->activated(true);
  };
  if (step.rollInfo) give(hud.rollInfo);
  if (step.attackInfoIndex >= 0) give(hud.attackInfos[size_t(step.attackInfoIndex)]);
}

void Newcomer::open(Step& step) {
  if (step.openSpawnIndex > 0 && SpawnManager::IsValid()) SpawnManager::I()->OpenSpawnActive(step.openSpawnIndex);
  showHudParts(step.showObjects, true);
  // Real time, so the dialogue goes on while the fight is frozen. Each line gets the moment at
  // which it has been read, counted on from the line before. With the defaults, two lines opened
  // at 10 s end at 13.5 and 14: the last one has only its enter time, with no wait after it.
  double time = loop.realTime;
  for (TutorialDialogueInfo& line : step.dialogues) {
    time += line.enter > 0 ? line.enter : defaultEnterTime;
    if (&line != &step.dialogues.back()) time += line.wait > 0 ? line.wait : defaultWaitTime;
    line.waitTime = time;
  }
  // Must come before the base method: with disableButton, that turns the buttons off again until
  // the dialogue is over. In the other order the step's button would work during the talk.
  handOver(step);
  TutorialSteps::open(step);
  for (const TutorialEffectInfo& effect : step.effects)
    if (!effect.noLastSibling) toFront(effect.item);
  // watch gives the stick back after the dialogue, and StepEnd does so if the tutorial ends
  // earlier.
  if (step.disableButton) allowStick(false);
  switchControls(step.mainUiStart);
}

bool Newcomer::talk(Step& step) {
  // Stops at the first line that is still being read, so later lines aren't shown yet. Once all
  // are read, the last one stays on screen until something hides it, such as closeText.
  for (TutorialDialogueInfo& line : step.dialogues) {
    const Ref<TutorialItem> speaker = line.isPlayer ? playerItem : npcItem;
    // Shows each line once, hiding the other speaker. since is kept so that hurry can tell how
    // long the line has been up.
    if (!std::exchange(line.isInit, true)) {
      line.since = loop.realTime;
      show(line.isPlayer ? npcItem : playerItem, false);
      if (speaker) speaker->SetItem({}, {1, 1, 1}, line.info, 0);
      toFront(speaker);
    }
    if (line.waitTime > loop.realTime) return false;
  }
  return true;
}

// Skips to the next line of the dialogue at a tap, if the fight is paused for the dialogue.
void Newcomer::hurry(const Touch& touch) {
  Step* const step = find(CurrentStep);
  if (touch.kind != Touch::down || !step || !step->pauseTime || TimeManager::GamePause()) return;
  const auto isRead = [](const TutorialDialogueInfo& line) { return line.isInit && line.waitTime > loop.realTime; };
  const auto now = std::ranges::find_if(step->dialogues, isRead);
  // A tap counts only when the line has been up for at least glance, so that a hasty tap doesn't
  // skip words that have just appeared.
  if (now == step->dialogues.end() || loop.realTime - now->since < glance) return;
  // Takes the remaining time off this line and all later ones, so they keep their lengths. If two
  // lines end at 13.5 and 14, a tap at 12 moves them to 12 and 12.5, and talk goes on to the
  // second.
  const double left = now->waitTime - loop.realTime;
  for (auto line = now; line != step->dialogues.end(); ++line) line->waitTime -= left;
}

bool Newcomer::watch(Step& step, const TutorialStepFlags& before) {
  // Nothing below runs during the dialogue, so the clock of hasRunFor starts after the last line.
  if (!talk(step)) return false;
  // isLock starts as true, so this happens once, in the first frame after the dialogue. It gives
  // back the stick, and the step's own button that disableButton had turned off with the others.
  if (std::exchange(step.isLock, false)) {
    allowStick(true);
    handOver(step);
  }
  // Follows the button instead of remembering the press as the story tutorial does. StepProcess
  // acts on it through the copy it takes in the next frame.
  if (step.attackInfoIndex >= 0 && (step.btnClickEnd || step.btnClickComplete)) step.isEnd = isHeld(step);
  if (step.attackInfoIndex >= 0 && step.btnClickComplete) step.isComplete = step.isEnd;
  if (hasRunFor(step, step.autoRunEnd) || step.autoEnd) step.isEnd = true;
  // autoComplete finishes the step right after its dialogue, unless the step had already ended
  // when this frame began, for example through SetStepEnd.
  if (hasRunFor(step, step.autoRunComplete) || (step.autoComplete && !before.isEnd)) step.complete();
  return true;
}

// Replaces the base method, so a hint with neither autoHide nor autoDestroy stays visible into
// later steps. If both are set, autoHide wins.
void Newcomer::close(Step& step) {
  if (step.closeText) {
    show(npcItem, false);
    show(playerItem, false);
  }
  for (TutorialEffectInfo& effect : step.effects)
    if (effect.autoHide) show(effect.item, false);
    else if (effect.autoDestroy) destroy(objectOf(std::exchange(effect.item, nullptr)));
  if (step.disableButton) SetEnableButton(true);
  switchControls(step.mainUiEnd);
  // Needs both flags, as Pause ignores the call without pauseTime. A step that pauses without
  // resumeTime leaves the fight frozen for the steps after it, until one of them resumes it or the
  // tutorial ends.
  if (step.resumeTime) Pause(step.pauseTime, false);
}

void Newcomer::StepEnd() {
  sharedItems.insert(sharedItems.end(), {npcItem, playerItem});
  for (const Ref<TutorialItem>& item : std::exchange(sharedItems, {})) destroy(objectOf(item));
  // The tutorial can end in the middle of a dialogue, when watch hasn't given the stick back yet.
  allowStick(true);
  TutorialSteps::StepEnd();
}

// --- tutorials that are shown once

void TutorialUIController::SetData(int step, const std::string& key) {
  // An empty key leaves the step's present key alone, and an unknown step number is ignored.
  if (Step* const found = find(step); found && !key.empty()) found->key = key;
}

void TutorialUIController::SetData(int step, const Ref<Button>& btn) {
  if (Step* const found = find(step); found && btn) found->uiButton = btn;
}

Ref<TutorialItem> TutorialUIController::makeItem(const TutorialEffectInfo& effect) {
  const Ref<TutorialItem> item = TutorialSteps::makeItem(effect);
  // Taps on the hint find their way back through this pointer, as this class has no static
  // present.
  if (item) item->uiController = this;
  return item;
}

void TutorialUIController::Pause(bool canPause, bool isPause) {
  // Uses the game's pause instead of the base's slowed speed. paused remembers it for StepEnd.
  if (canPause) TimeManager::GamePause(paused = isPause);
}

void TutorialUIController::open(Step& step) {
  Pause(step.pauseTime, true);
  // Only the presence of the key matters, since TutorialProcess checks it with has; the value 0
  // counts as seen.
  if (!step.key.empty()) prefs().set(step.key, 0);
}

bool TutorialUIController::watch(Step& step, const TutorialStepFlags&) {
  if (step.spawnIndex > 0 && SpawnManager::IsValid()) {
    const Ref<SmartSpawnScript> spawner = SpawnManager::I()->GetSmartSpawnScript(step.spawnIndex);
    // checkSpawnEnd takes precedence: if both flags are set, the start of the spawn doesn't
    // complete the step.
    if (spawner && (step.checkSpawnEnd ? spawner->isEndSpawn() : step.checkSpawnStart && spawner->isStartSpawn)) step.complete();
  }
  if (hasRunFor(step, step.autoRun)) step.complete();
  return true;
}

// waitAfter is measured in loop.time here, not in real time as in the base class.
double TutorialUIController::clockBetweenSteps() const { return loop.time; }

void TutorialUIController::StepEnd() {
  // The override of Pause doesn't set the base's froze, so the base StepEnd wouldn't lift this
  // pause.
  Pause(paused, false);
  TutorialSteps::StepEnd();
  if (AutoDestroy) destroy(Ref<SceneObject>(&object()));
}

void TutorialProcess::onUpdate() {
  if (isWaitGameRunning && !FightHub::gameRunning) return;
  launch();
  // Removes only this component, not its object, whether or not a tutorial was started. The
  // conditions are therefore tested a single time.
  destroy(Ref<Component>(this));
}

bool TutorialProcess::hasHero() const {
  if (playerIndex < 0) return true;
  // With 3 fighters, playerIndex 3 is already outside the crew.
  if (!battleManager() || size_t(playerIndex) >= battleManager()->units.mine.fighters.size()) return false;
  const Ref<Character> hero = battleManager()->units.mine.fighters[size_t(playerIndex)];
  const Ref<FightDataVo> record = hero ? hero->FightRoleVo() : nullptr;
  return playerHeroType < 0 || (record && record->userPet && record->heroType == playerHeroType);
}

bool TutorialProcess::isItsTime() const {
  // Outside the forced tutorial only a teachStage of 0 fits, and only if the story stage knownFrom
  // hasn't been won. During it, the id of the stage being fought must equal teachStage.
  if (!isTeach()) return teachStage == 0 && !(knownFrom && stagePassed(knownFrom));
  const Ref<FightStartCommon> stage = GameInfo::kind().as<FightStartCommon>();
  return stage && stage->id == teachStage;
}

void TutorialProcess::launch() const {
  if (key.empty() || !obj || !loadedPlayer() || !isItsTime() || GameSetting::IsAutoAI()) return;
  // The uid in front keeps players on one device apart: uid 7 and key "roll" give "7roll".
  const std::string seen = text(loadedPlayer()->uid) + key;
  if ((onceKey && prefs().has(seen)) || !hasHero() || (isCheckOpenFun && !OpenFunc::IsOpen(openFunType))) return;
  if (isCheckCopyType && !(GameInfo::kind().isCopy() && GameInfo::descriptor().copyType == 1)) return;
  // stepIndex is compared with stepInt, not used as a position in the list. The key is saved only
  // when that step opens, so a tutorial left before it can appear again.
  if (const Ref<TutorialUIController> tutorial = instantiate(obj)->get<TutorialUIController>()) tutorial->SetData(stepIndex, seen);
}

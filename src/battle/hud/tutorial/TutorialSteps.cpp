/*
 * Drives a tutorial through its numbered steps. onUpdate passes the start conditions in order,
 * sets up all steps once, and then lets StepProcess work on CurrentStep. Clicks, outside calls and
 * watch only set flags on a step, and StepProcess turns these into opening, closing and moving on.
 * froze and holdsButtons record what the tutorial has changed in the fight, so that StepEnd can
 * undo it at any step.
 */
#include "battle/hud/tutorial/TutorialSteps.h"

#include "battle/hud/InGameUIManager.h"
#include "battle/hud/touch/TouchAttackInvoke.h"
#include "battle/hud/tutorial/TutorialItem.h"
#include "battle/moves/FightHub.h"
#include "engine/interface/screen.h"
#include "framework/Extensions.h"
#include "framework/TimeManager.h"
#include "ui/touch/M_TouchButton.h"

DESCRIBE("TutorialEffectInfo", TutorialEffectInfo, void, (original, "template"), tipStr, useLocal, localPos, localScale, noParent,
         noLastSibling, autoHide, autoDestroy);
DESCRIBE("TutorialDialogueInfo", TutorialDialogueInfo, void, enter, wait, info, isPlayer);
DESCRIBE("TutorialStepInfo", TutorialStepInfo, void, stepInt, nextStepInt, slot, uiPath, uiButton, autoRun, waitAfter, pauseTime,
         disableButton, lastStep, clickEnd, clickComplete, effects, key, spawnIndex, checkSpawnStart, checkSpawnEnd, limitedMoves,
         showObjects, waitNoMove, moveName, moveFrame, moveMaxFrame, openSpawnIndex, mainUiStart, mainUiEnd, autoRunEnd, autoRunComplete,
         rollInfo, resumeTime, autoEnd, autoComplete, btnClickEnd, btnClickComplete, closeText, dialogues);

static constexpr float noDelay = .001f;

// --- setting up

void TutorialSteps::TutorialInit() {
  // isInit is set only when the HUD exists, so a call that comes too early can be repeated. A call
  // from outside also starts a tutorial without AutoStart, because onUpdate accepts isInit
  // instead.
  if (!isTutorial || !InGameUIManager::present() || std::exchange(isInit, true)) return;
  for (size_t i = 0; i < stepInfos.size(); ++i) StepInit(stepInfos[i], int(i));
}

static Ref<SceneObject> hudPart(const std::string& path) {
  const std::vector<std::string> names = split(path);
  // A path needs at least two names. For "MainUI,autoObj", MainUI is looked for below the HUD
  // object, and autoObj below MainUI.
  Ref<SceneObject> found = names.size() > 1 ? InGameUIManager::I()->hudObject() : nullptr;
  for (const std::string& name : names) found = FindDeepChild(found, name);
  return found;
}

void TutorialSteps::StepInit(Step& step, int index) {
  // By default step 3 leads to step 4.
  if (!step.lastStep && step.nextStepInt < 1) step.nextStepInt = step.stepInt + 1;
  step.attackInfoIndex = GetAttackInfoIndex(step.slot);
  // A button that is set directly takes precedence over uiPath.
  const Ref<SceneObject> control = step.uiButton ? nullptr : hudPart(step.uiPath);
  if (control) step.uiButton = control->get<Button>();
  if (step.uiButton) listeners.add(step.uiButton->onClick, {this, [this, index] { OnClick(index); }});
  if (const Ref<Toggle> toggle = control ? control->get<Toggle>() : nullptr)
    listeners.add(toggle->onChanged, {this, [this, index](bool) { OnClick(index); }});
  for (TutorialEffectInfo& effect : step.effects) {
    if (effect.original && !effect.item) effect.item = makeItem(effect);
    // A zero scale means that none was given; the hint would be invisible with it.
    if (effect.localScale == Vec3()) effect.localScale = {1, 1, 1};
  }
}

Ref<TutorialItem> TutorialSteps::putItem(const Ref<SceneObject>& original, const Ref<SceneObject>& parent) {
  // The result is null without an original, or if the copy has no TutorialItem. Callers must
  // expect that.
  const Ref<TutorialItem> item = original ? instantiate(original, parent)->get<TutorialItem>() : nullptr;
  if (item) item->InitItem();
  return item;
}

Ref<TutorialItem> TutorialSteps::makeItem(const TutorialEffectInfo& effect) {
  return putItem(effect.original, InGameUIManager::I()->MainUI);
}

int TutorialSteps::GetAttackInfoIndex(int slot) const {
  const InGameUIManager::Buttons& buttons = InGameUIManager::I()->attackInfos;
  const auto found = std::ranges::find_if(buttons, [slot](const auto& each) { return each.touchAttackInvoke->Slot == slot; });
  return found == buttons.end() ? -1 : int(found - buttons.begin());
}

// --- calls from outside

int TutorialSteps::GetStepInfoIndex(int step) const {
  const auto found = std::ranges::find(stepInfos, step, &Step::stepInt);
  return found == stepInfos.end() ? -1 : int(found - stepInfos.begin());
}

TutorialStepInfo* TutorialSteps::find(int step) {
  const int index = GetStepInfoIndex(step);
  return index < 0 ? nullptr : &stepInfos[size_t(index)];
}

void TutorialSteps::OnClick(int index) {
  // A negative index becomes a huge size_t and fails the check. The step needn't be the current
  // one: a button pressed early completes its step in advance.
  if (size_t(index) < stepInfos.size()) stepInfos[size_t(index)].complete();
}

bool TutorialSteps::SetStepEnd(int step) {
  Step* const found = accepts(step) ? find(step) : nullptr;
  if (found) found->isEnd = true;
  return found;
}

bool TutorialSteps::SetStepComplete(int step, bool isEnd) {
  Step* const found = accepts(step) ? find(step) : nullptr;
  if (found) {
    // With isEnd false the step is marked as complete but doesn't close yet, since StepProcess
    // looks at isComplete only after isEnd.
    found->isEnd |= isEnd;
    found->isComplete = true;
  }
  return found;
}

bool TutorialSteps::SetStepClick() {
  const Step* const step = find(CurrentStep);
  return step && (step->clickEnd ? SetStepEnd(CurrentStep) : step->clickComplete && SetStepComplete(CurrentStep));
}

// --- each frame

bool TutorialSteps::hasWaited(double& until, float seconds) const {
  // A negative value means that the wait hasn't begun, so the first call starts it. A wait of 2 s
  // first asked about at 10 is over at 12.
  if (until < 0) until = loop.time + seconds;
  return seconds <= noDelay || loop.time >= until;
}

bool TutorialSteps::mayStart() const { return FightHub::gameRunning && isOn(InGameUIManager::I()->MainUI); }

void TutorialSteps::onUpdate() {
  if (!isTutorial || !(AutoStart || isInit) || !battleManager() || !InGameUIManager::present()) return;
  if (!hasWaited(waitBeforeTime, waitBefore)) return;
  // Stays true once reached, so a conversation that begins later doesn't hold up the tutorial.
  isCheckCE |= !checkConversationEnd || !plots().isConversationActive();
  if (!isCheckCE || (!isStart && !mayStart())) return;
  if (!std::exchange(isStart, true)) {
    runStepProcess = true;
    // The tutorial begins at the step whose stepInt is 1, wherever it is in the list.
    CurrentStep = 1;
  }
  TutorialInit();
  // Setup comes before this wait, so hints and click listeners already exist while it runs.
  if (hasWaited(waitAfterTime, waitAfter) && runStepProcess) StepProcess();
}

double TutorialSteps::clockBetweenSteps() const { return loop.realTime; }

void TutorialSteps::StepProcess() {
  Step* const step = find(CurrentStep);
  // If no step has the current number, the tutorial stays idle here.
  if (!step || !isDue(*step)) return;
  // The decisions below use this copy. What watch sets now closes the step in the next frame,
  // while a click that came between frames counts at once.
  const TutorialStepFlags before = *step;
  if (!std::exchange(step->isInit, true)) open(*step);
  if (!watch(*step, before) || !before.isEnd) return;
  if (!std::exchange(step->isClose, true)) close(*step);
  if (!before.isComplete) return;
  // Fixed the first time, so the wait isn't restarted on each frame. A step completed at 20 with
  // waitAfter 1.5 gives way at 21.5.
  if (step->completedAt < 0) step->completedAt = clockBetweenSteps();
  if (clockBetweenSteps() < step->completedAt + step->waitAfter) return;
  if (step->lastStep) StepEnd();
  else CurrentStep = step->nextStepInt;
}

bool TutorialSteps::hasRunFor(Step& step, float seconds) const {
  // The clock starts at the first call, even if seconds is 0. It is real time, so it also runs
  // while the fight is frozen; up to .01 s means that there is no limit.
  if (step.watchedSince < 0) step.watchedSince = loop.realTime;
  return seconds > .01f && loop.realTime > step.watchedSince + seconds;
}

bool TutorialSteps::isHeld(const Step& step) const {
  return step.attackInfoIndex >= 0 && InGameUIManager::I()->attackInfos[size_t(step.attackInfoIndex)].touchAttackInvoke->IsDown;
}

// --- what a step does

void TutorialSteps::open(Step& step) {
  Pause(step.pauseTime, true);
  SetEnableEffect(step);
  if (step.disableButton) SetEnableButton(false);
}

void TutorialSteps::close(Step& step) {
  for (const TutorialEffectInfo& effect : step.effects) show(effect.item, false);
  if (step.disableButton) SetEnableButton(true);
  Pause(step.pauseTime, false);
}

void TutorialSteps::Pause(bool canPause, bool isPause) {
  if (!canPause) return;
  // Remembered so that StepEnd and onDestroy restore the speed only if this tutorial has slowed
  // it.
  froze = isPause;
  TimeManager::DialogueGameSpeed(isPause ? .00001f : 1);  // stops the fight, whatever its speed
}

void TutorialSteps::SetEnableEffect(const Step& step) const {
  const InGameUIManager& hud = *InGameUIManager::I();
  Ref<SceneObject> target = step.attackInfoIndex >= 0 ? hud.attackInfos[size_t(step.attackInfoIndex)].root : objectOf(step.uiButton);
  // The roll button takes precedence over a skill button, and that over uiButton. Without any of
  // them, the hint goes to localPos.
  if (step.rollInfo) target = hud.rollInfo.root;
  for (const TutorialEffectInfo& effect : step.effects) {
    if (!effect.item) continue;
    Vec3 position = effect.localPos;
    if (target && !effect.useLocal) {
      // Measured from the middle of the canvas, with y turned round because hints count it
      // upwards. A button centred at (900, 500) on a canvas centred at (640, 360) puts the hint at
      // (260, -140).
      const Vec2 offset = seenAt(*target->box).middle() - hud.frontCanvas->at.middle();
      position = {offset.x, -offset.y};
    }
    effect.item->SetItem(position, effect.localScale, effect.tipStr, step.stepInt);
  }
}

void TutorialSteps::SetEnableButton(bool open) {
  const Ref<InGameUIManager> hud = InGameUIManager::present();
  // Recorded even without a HUD, so StepEnd knows whether there are buttons to release.
  holdsButtons = !open;
  if (!hud) return;
  for (const InGameUIManager::AttackButtonInfo& button : hud->attackInfos) button.touchButton->activated(open);
  if (hud->rollInfo.touchButton) hud->rollInfo.touchButton->activated(open);
  hud->disabledPause = !open;
}

// Ends the tutorial at any step: time runs again, and all buttons work.
void TutorialSteps::StepEnd() {
  runStepProcess = false;
  // Cut off first, so that clicks on HUD buttons, which outlive the tutorial, no longer reach its
  // steps.
  listeners.clear();
  for (Step& step : stepInfos)
    for (TutorialEffectInfo& effect : step.effects) destroy(objectOf(std::exchange(effect.item, nullptr)));
  Pause(froze, false);
  if (holdsButtons) SetEnableButton(true);
  enable(false);
}

// If the object is removed in the middle of a frozen step, StepEnd doesn't run, and the fight
// would stay almost at a standstill.
void TutorialSteps::onDestroy() { Pause(froze, false); }

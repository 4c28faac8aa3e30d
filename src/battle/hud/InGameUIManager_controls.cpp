// Pause, auto battle and speed, the places of the controls, and the end of the fight.
#include "battle/camera/InGameCameraManager.h"
#include "battle/hud/InGameUIManager.h"
#include "battle/hud/panels/AutoAndSpeedController.h"
#include "battle/hud/panels/FightMissionUIController.h"
#include "battle/hud/panels/GameDataStatsUIController.h"
#include "battle/hud/panels/GameSettingUIManager.h"
#include "battle/hud/touch/InGamePosDIR.h"
#include "battle/hud/touch/InGameUI_SkillSelectController.h"
#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/moves/FightHub.h"
#include "battle/session/GameInfo.h"
#include "engine/motion/tween.h"
#include "engine/sound/sound.h"
#include "framework/GameSetting.h"
#include "framework/TimeManager.h"
#include "services/Language.h"
#include "stage/sound/SoundManager.h"
#include "ui/tips/TipPort.h"
#include "ui/touch/M_TouchJoystick.h"
#include "ui/views/shell.h"

// --- pause

void InGameUIManager::PauseSet(const Ref<SceneObject>& panel) {
  // The first panel given is kept and later ones are ignored. FightResultUI has to exist already,
  // because the panel becomes its sibling.
  if (!panel || PauseUI || !FightResultUI) return;
  PauseUI = panel;
  panel->setParent(FightResultUI->parent());
  panel->local = {};
  if (panel->box) hang(Ref<Box>(panel->box), hangFull());
}

void InGameUIManager::PauseClick() {
  // Without a panel from PauseSet, a click does nothing, not even in lessons.
  if (disabledPause || !battleManager() || battleManager()->disabledButton || !PauseUI) return;
  if (isTeach()) tip()->ViewSys(say("Hud/noPause"));
  else if (GameSettingUIManager::IsValid()) GameSettingUIManager::I()->PauseClick();
}

bool InGameUIManager::goesOn() const {
  // Tests the manager before reading from it, so callers may use battleManager() without a check
  // once this is true.
  return FightHub::gameRunning && battleManager() && battleManager()->isReadyStart && isOn(MainUI) && !TimeManager::GamePause();
}

// Pauses the fight when the player leaves or minimises the game, or the machine wakes up. Does nothing in lessons, auto battles and decided
// fights, nor if time has already stopped: then something else is waiting for the player.
void InGameUIManager::restWhileAway() {
  // A time scale below this counts as stopped: slow motion at .05 can still be paused, a scale of
  // 0 cannot.
  constexpr float standstill = .001f;
  if (!goesOn() || battleManager()->isGameEnd || isTeach() || GameSetting::IsAutoAI() || loop.scale < standstill) return;
  const Ref<GameSettingUIManager> panel = GameSettingUIManager::IsValid() ? GameSettingUIManager::I() : nullptr;
  if (!panel || panel->ignoreTimeScale || isOn(panel->root)) return;
  // Skill selection is closed before the pause is requested, and PauseClick can still refuse, for
  // example while disabledPause is set.
  if (skillSelectController && skillSelectController->isShow) skillSelectController->Close();
  PauseClick();
}

// --- auto battle

void InGameUIManager::InitAutoBtn() {
  show(autoObj, GameInfo::descriptor().autoAi);
  // Where auto battle is not offered, the mode is set back to 0, so that one left on earlier does
  // not go on behind a hidden button.
  if (autoObj && !GameInfo::descriptor().autoAi) GameSetting::AutoAiMode(0);
  reactiveDisposable.add(GameSetting::AutoAiModeReactive(), {this, &InGameUIManager::SetAutoBtn});
}

void InGameUIManager::SetAutoBtn(int aiMode) {
  show(m_autoTip, aiMode != 0 && !(battleManager() && battleManager()->isOnFoot()));  // on foot, the small map is in this place
  if (!autoObj) return;
  autoObj->kind = aiMode ? "red" : "plain";
  setText(autoObj->label, aiMode ? say("Hud/autoOn") : say("Hud/auto"));
}

void InGameUIManager::ClickAutoBtn() {
  if (battleManager()) ShowAutoAndSpeedUI();
}

void InGameUIManager::ShowAutoAndSpeedUI() {
  // In this case no panel opens and time is not paused. The negation turns any mode other than 0
  // into 0, and 0 into 1.
  if (presentAllowance().isInType3) return GameSetting::AutoAiMode(!GameSetting::AutoAiMode());
  if (!autoAndSpeedController || autoAndSpeedController->isOpen()) return;
  // Time stands still from here until closeAutoAndSpeed runs, so the panel has to call it on every
  // way out.
  TimeManager::GamePause(true);
  autoAndSpeedController->Open(battleManager()->isAutoUsed, battleManager()->isSpeed3Used, {this, &InGameUIManager::closeAutoAndSpeed});
}

void InGameUIManager::closeAutoAndSpeed(bool autoChosen, bool speed3Chosen) {
  if (const Ref<InGameManager_Base> battle = battleManager()) {
    // Once chosen, auto stays marked as used for this battle, even if a later visit to the panel
    // does not choose it. While isFree4Auto holds, the mark is cleared instead.
    battle->isAutoUsed = !presentAllowance().isFree4Auto && (battle->isAutoUsed || autoChosen);
    battle->isSpeed3Used |= speed3Chosen;
  }
  // Outside the check for a battle, so time runs again even if the manager has gone while the
  // panel was open.
  TimeManager::GamePause(false);
}

// --- speed

void InGameUIManager::InitFastFightBtn() {
  // Subscribes only if the button exists; SetFastFightBtn relies on this and uses the button
  // unchecked.
  if (fastFightObj) reactiveDisposable.add(GameSetting::GameSpeedReactive(), {this, &InGameUIManager::SetFastFightBtn});
}

void InGameUIManager::SetFastFightBtn(float speed) {
  const int step = speedStepOf(speed);
  // A speed that is none of the battle speeds leaves the button as it was.
  if (step < 0) return;
  fastFightObj->kind = step ? "red" : "plain";
  setText(fastFightObj->label, "×" + text(battleSpeeds[step]));
}

void InGameUIManager::ClickFastClick() {
  const Ref<InGameManager_Base> battle = battleManager();
  const int step = speedStepOf(GameSetting::GameSpeed());
  if (!battle || !battle->isSpeed2Used || step < 0) return;
  const FightAllowance left = presentAllowance();
  // The third speed is reachable only from step 1, and only with uses left or in type 3, where
  // uses are not counted.
  const bool highest = step == 1 && (left.isInType3 || left.currentSpeed3Times > 0);
  battle->isSpeed3Used |= highest && !left.isInType3;
  // Steps run 0, 1, 2 and back to 0. From step 0 the comparison gives index 1; from step 2 it
  // gives 0. From step 1 the result is 2 if the highest speed is allowed, else 0.
  GameSetting::GameSpeed(battleSpeeds[highest ? 2 : step == 0]);
}

static void fadeButton(const Ref<Button>& button, float from, float to, float seconds) {
  if (!button) return;
  // An earlier fade still running would go on writing alpha against the new one. With no duration,
  // the end value is set at once.
  killTweens(button.get());
  button->alpha = seconds > 0 ? from : to;
  if (seconds > 0) tween(button, "alpha", to, seconds, {.ease = EaseType::easeInOutQuint});
}

void InGameUIManager::FadeAutoBtn(float startAlpha, float alpha, float duration) { fadeButton(autoObj, startAlpha, alpha, duration); }
void InGameUIManager::FadeFastBtn(float startAlpha, float alpha, float duration) { fadeButton(fastFightObj, startAlpha, alpha, duration); }

void InGameUIManager::FadeAutoAndFastButton(float startAlpha, float alpha, float duration) {
  FadeAutoBtn(startAlpha, alpha, duration);
  FadeFastBtn(startAlpha, alpha, duration);
}

// --- places of the controls

void InGameUIManager::SetJoystick(bool value) { show(joystick, value); }

void InGameUIManager::SetJoystickDir(bool dynamic) {
  if (joystick) joystick->SetDynamic(dynamic);
}

void InGameUIManager::SetSkillBtnActivity(bool value) {
  show(skillBtnsRect, value);
  show(helpBtnsRect, value);
}

void InGameUIManager::SetDirBtnsPos() {
  // The joystick is placed through its parent, while the two button groups are moved themselves.
  if (joystick) joystick->object().parent()->local.position = GameSetting::FightDirBtnPos();
  if (skillBtnsRect) skillBtnsRect->local.position = GameSetting::FightSkillBtnPos();
  if (helpBtnsRect) helpBtnsRect->local.position = GameSetting::FightHelpBtnPos();
}

void InGameUIManager::CareteDirBtnsPos() { hang(put<InGamePosDIRManage>(*MainUI->box, "LayoutEditor"), hangFull()); }

void InGameUIManager::SetArrowAngle(float angleZ) {
  // An angle of 0 gives a turn of 180, and an angle of 180 gives 0.
  if (arrowPath) arrowPath->turn = 180 - angleZ;  // its picture points down
}

void InGameUIManager::OnCameraDrag(const Touch& touch) {
  const bool onFoot = battleManager() && battleManager()->isOnFoot();  // on foot, the camera follows the hero, and a flick rolls
  if (running() && !onFoot && InGameCameraManager::IsValid()) InGameCameraManager::I()->MoveCameraTargetTo(touch.by.x);
}

// --- panels

void InGameUIManager::ShowMissions() { hang(put<FightMissionUIController>(*TopUI->box, "Missions"), hangFull()); }

void InGameUIManager::ShowGameDataStatsUI(bool value) {
  if (!gameDataStatsUIController) return;
  // Asking to show the panel while there is no stats manager closes it instead.
  if (value && InGameDataStatsManager::IsValid()) gameDataStatsUIController->Open(InGameDataStatsManager::I(), 0, false);
  else gameDataStatsUIController->Close();
}

// --- the end of the fight

void InGameUIManager::FadeControls(float seconds) {
  stopDrums();
  fade(centerCanvas, 0, seconds, false);
  show(gameInfo.warningTip, false);
  // The buttons shrink to almost nothing, but not to 0, which would leave a scale that cannot be
  // inverted.
  for (const AttackButtonInfo& button : attackInfos) scale(button.root, {.0001f, .0001f, 1}, seconds);
}

void InGameUIManager::stopDrums() {
  // The handle is cleared as it is read, so a second call finds nothing to stop.
  if (const Ref<Sound> before = std::exchange(drums, nullptr)) before->stop(.5f);
}

void InGameUIManager::PlayResultSound(bool isWin) {
  const Ref<Sound> jingle = SoundManager::PlayKeySound2D(isWin ? soundVictory : soundFailure).soundResult;
  // A stored volume means that a dip is under way. A second jingle still sounds but starts no dip
  // of its own, which would take the lowered volume for the normal one.
  if (jingle && sounds && !musicBeforeDip) run(dipMusic(jingle));
}

Routine InGameUIManager::dipMusic(Ref<Sound> jingle) {
  constexpr float seconds = .5f, depth = .6f;
  // The volume is kept in a member as well, so that restoreMusic can bring it back without this
  // routine.
  const float volume = musicBeforeDip.emplace(sounds->playlists.volume);
  for (float gone = 0; gone < seconds; gone += loop.delta) {
    // Falls evenly to 40 percent: halfway, at .25 seconds, a volume of 1 has become .7.
    sounds->playlists.volume = volume * (1 - depth * gone / seconds);
    co_await frame();
  }
  while (jingle->playing()) co_await frame();
  for (float gone = 0; gone < seconds; gone += loop.delta) {
    sounds->playlists.volume = volume * (1 - depth + depth * gone / seconds);
    co_await frame();
  }
  // The rising loop ends before its last step reaches the full volume, so the exact value is put
  // back here.
  restoreMusic();
}

void InGameUIManager::restoreMusic() {
  // Does nothing to the volume when no dip is under way. Clearing the stored value afterwards is
  // what lets the next jingle dip the music.
  if (musicBeforeDip && sounds) sounds->playlists.volume = *musicBeforeDip;
  musicBeforeDip.reset();
}

void InGameUIManager::ShowFightEndUI(std::optional<bool> isWin) {
  if (FightHub::config) FightHub::config->lockInputs = FightHub::config->lockMovements = true;
  if (skillSelectController) skillSelectController->Close();
  CleanAttackInfo();
  ActiveMainUI(false);
  show(gameInfo.warningTip, false);
  // The base class comes last, after the inputs are locked and the fight's own display is cleared.
  // An isWin without a value is passed on as it is.
  BattleHud::ShowFightEndUI(isWin);
}

/*
 * Stops the battle and shows its goals, the settings and the ways out. BattleOpen decides which
 * buttons apply, takes the touch controls away, stops the clock and has InitUI refill the page;
 * BattleClose gives controls and clock back. Screens opened from the settings hide just the root,
 * so the battle stays stopped behind them. Restarting, retreating and logging out first ask the
 * player and act in the callback of the answer. A subclass can replace showGoals and BattleClose.
 */
#include "battle/hud/panels/GameSettingUIManager.h"

#include "battle/camera/CamerOptionSetting.h"
#include "battle/hud/InGameUIManager.h"
#include "battle/hud/touch/InGameCharacterControlManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/results/FightEndManager.h"
#include "battle/session/FightMission.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "data/stages/CopyMission_Vo.h"
#include "framework/Extensions.h"
#include "framework/GameSetting.h"
#include "framework/TimeManager.h"
#include "platform/KestruneSDK.h"
#include "services/Language.h"
#include "ui/tips/TipPort.h"
#include "ui/views/HearsBack.h"
#include "ui/views/shell.h"

using PausePanel = GameSettingUIManager;
DESCRIBE("M.Battle.GameSettingUIManager", GameSettingUIManager, void, root, goBtnAgain, goBtnExit, panelSetting, tableCtrl, toggleHDR,
         attackAutoRotateToTarget, musicVolume, soundVolume, ignoreTimeScale, PauseClick, BattleClose, SetSettingVisable, onClickSetting,
         onClickCopyInfo, OnClick_ReFight, BattleExit, BattleExitImmediate, onClickLogOut);

// --- layout

bool PausePanel::CheckInstance() {
  SetInstance(this);  // the panel that left the pool last belongs to the battle
  return true;
}

void PausePanel::onReturned() {
  // Another panel may have become the instance in the meantime, and it must not be cleared by this
  // one.
  if (isInstance()) SetInstance(nullptr);
  show(root, false);
}

void PausePanel::onCreate() {
  CheckInstance();
  const Modal modal = putModal(*hang(object().getOrAdd<Box>(), hangFull()), "root", "", 740);
  root = objectOf(modal.dim);
  title = modal.title;
  tableCtrl = put<Tabs>(*modal.body, "tableCtrl");
  tableCtrl->style = "chips";
  tableCtrl->wish.across = .5f;
  tableCtrl->setNames({say("Hud/goals"), say("Hud/settings")});
  goals = putColumn(*modal.body, "goals", 8);
  const Ref<Flow> settings = putColumn(*modal.body, "panelSetting", 12);
  // Both pages have the same height, so the window and its buttons don't jump when the tab
  // changes.
  goals->wish.h = settings->wish.h = 250;
  goals->along = .5f;
  panelSetting = objectOf(settings);
  // In the order of the names above: onClickCopyInfo relies on 0 being the goals and
  // onClickSetting on 1 being the settings.
  tableCtrl->panels = {objectOf(goals), panelSetting};
  putSettings(*settings);

  const Ref<Flow> buttons = putRow(*modal.body, "buttons", 24);
  buttons->along = .5f;
  goBtnExit = putButton(*buttons, "goBtnExit", say("Hud/retreat"), "red");
  goBtnExit->onClick.add(this, &PausePanel::askToRetreat);
  goBtnAgain = putButton(*buttons, "goBtnAgain", say("Hud/again"), "plain");
  goBtnAgain->onClick.add(this, &PausePanel::OnClick_ReFight);
  putButton(*buttons, "btnContinue", say("Hud/continue"), "gold")->onClick.add(this, &PausePanel::BattleClose);
  onBackKey(*root, {this, &PausePanel::BattleClose});
  show(root, false);
}

void PausePanel::putSettings(const Flow& page) {
  // Builds a line with a caption and a slider, and returns the slider so that its handler can be
  // added once the page is complete.
  const auto putVolume = [&](const std::string& name, std::string caption) {
    const Ref<Flow> line = putRow(page, name + "Line", 16);
    line->wish.h = 48;
    putText(*line, "caption", theme::text(24, 32, theme::ash), 1, 0, std::move(caption))->wish.w = 168;
    const Ref<Slider> slider = put<Slider>(*line, name);
    slider->control = true;
    slider->wish.grow = 1;
    return slider;
  };
  musicVolume = putVolume("musicVolume", say("Hud/music"));
  soundVolume = putVolume("soundVolume", say("Hud/sound"));
  const Ref<Flow> switches = putRow(page, "switches", 32);
  switches->wish.h = 52;
  toggleHDR = putToggle(*switches, "toggleHDR", say("Hud/hdr"), GameSetting::IsHDR());
  attackAutoRotateToTarget =
      putToggle(*switches, "attackAutoRotateToTarget", say("Hud/autoRotate"), GameSetting::AttackAutoRotateToTarget());
  const Ref<Flow> more = putRow(page, "more", 16);
  btnLayout = putButton(*more, "btnLayout", say("Hud/layout"), "plain", true);
  btnLayout->onClick.add(this, &PausePanel::OnClickLayout);
  putButton(*more, "btnCamera", say("Camera/title"), "plain", true)->onClick.add(this, [this] {
    // Hides the panel without BattleClose, which would let the battle go on behind the camera
    // settings.
    SetSettingVisable(false);
    const auto backToPause = [this] {
      // The pause may have ended while the camera settings were open, and then the panel must stay
      // hidden. With ignoreTimeScale there is no pause to go by, so it comes back regardless.
      if (ignoreTimeScale || TimeManager::GamePause()) SetSettingVisable(true);
    };
    CamerOptionSetting::open(&InGameUIManager::I()->object(), {this, backToPause});
  });
  putButton(*more, "btnLogOut", say("Hud/logOut"), "plain", true)->onClick.add(this, &PausePanel::onClickLogOut);

  // The handlers come last, when both toggles already hold their stored values.
  musicVolume->onChanged.add(this, [this](float) { ChangeMusicVolume(); });
  soundVolume->onChanged.add(this, [this](float) { ChangeSoundVolume(); });
  toggleHDR->onChanged.add(this, [this](bool) { onChangHDR(); });
  attackAutoRotateToTarget->onChanged.add(this, [this](bool) { OnAttackAutoRotateTargetChange(); });
}

void PausePanel::showGoals(const Flow& list) {
  const FightStartTypeBase& fight = GameInfo::descriptor();
  setName(putText(list, "name", theme::title(28, 36, theme::brassLight), 1, .5f), fight.name);
  // Comes before listData is read, here and in the loop below.
  FightMission::OnFightEnd(false);
  // If winning is the only mission, conditionInfo says more.
  if (const std::string& own = fight.conditionInfo; FightMission::listData.size() <= size_t(!own.empty())) {
    // The limit is 1 with a conditionInfo and 0 without. One mission and a conditionInfo lead
    // here, while one mission without it goes to the list below; with neither, the general text is
    // shown.
    putText(list, "condition", theme::text(26, 38), 3, .5f, own.empty() ? say("Hud/beatAll") : own);
    return;
  }
  for (const FightMissionVo& mission : FightMission::listData) {
    const Ref<Flow> line = putRow(list, "goal", 12);
    line->ground = "row";
    line->wish.h = 56;
    line->pad(16, 0, 20, 0);
    const Ref<Stars> star = put<Stars>(*line, "star");
    star->have = mission.isPass;
    star->most = 1;
    star->side = 32;
    // A mission without a missionVo keeps its line and star, with an empty text.
    putText(*line, "info", theme::text(), 1, 0, mission.missionVo ? mission.missionVo->info : "")->wish.grow = 1;
    putText(*line, "extra", theme::number(24, 32, theme::brassLight), 1, 1, mission.extraInfo);
  }
}

// --- opening and closing

void PausePanel::PauseClick() { isOn(root) ? BattleClose() : BattleOpen(); }

// Does nothing if there is no HUD at the moment, so the panel can open and close without one.
static void offerControls(bool on) {
  const Ref<InGameUIManager> hud = InGameUIManager::present();
  if (hud) {
    hud->SetJoystick(on);
    hud->SetSkillBtnActivity(on);
  }
}

// Returns whether the fight can be restarted. Story stages can, and modes whose managers support it, until the fight is decided.
static bool canRestart() {
  // Asked first, because a decided fight can't be restarted in any mode, not even in those the
  // next line allows.
  if (battleManager() && battleManager()->isGameEnd) return false;
  if (!GameInfo::isLoadFight() || GameInfo::kind().as<FightStartCityFight>() || GameInfo::kind().as<FightStartEndless>()) return true;
  const Ref<FightStartCommon> stage = GameInfo::kind().as<FightStartCommon>();
  // A copy that isn't a FightStartCommon leaves stage null and can be restarted. One that is must
  // not have isAct set.
  return GameInfo::kind().isCopy() && !(stage && stage->isAct);
}

void PausePanel::BattleOpen() {
  show(goBtnAgain, canRestart());
  show(goBtnExit, !(GameInfo::kind().isArena() && isTeach()));
  for (const Ref<Component>& ofHeroOnFoot : {Ref<Component>(btnLayout), Ref<Component>(attackAutoRotateToTarget)})
    show(ofHeroOnFoot, InGameCharacterControlManager::isHeroOnFoot());
  show(root, true);
  offerControls(false);
  // With ignoreTimeScale the clock is left alone here and in BattleClose, so the panel neither
  // stops the battle nor ends a pause set elsewhere.
  if (!ignoreTimeScale) TimeManager::GamePause(true);
  InitUI();
}

void PausePanel::InitUI() {
  setText(title, GameInfo::descriptor().pauseTitle.empty() ? say("Hud/paused") : GameInfo::descriptor().pauseTitle);
  // The goals are rebuilt at each opening, since their stars and extra texts change during the
  // battle.
  Clear(objectOf(goals));
  showGoals(*goals);
  onClickCopyInfo();
  tableCtrl->showPanel(0);
  // Setting a slider calls ChangeMusicVolume or ChangeSoundVolume, and the setters call them once
  // more. The flag makes them ignore this, so showing the stored volume doesn't count as the
  // player's choice.
  drawing = true;
  SetMusicVolume(GameSetting::MusicVolume());
  SetSoundVolume(GameSetting::SoundVolume());
  drawing = false;
}

void PausePanel::BattleClose() {
  offerControls(true);
  if (!ignoreTimeScale) TimeManager::GamePause(false);
  show(root, false);
}

// --- settings and buttons

void PausePanel::ChangeMusicVolume() {
  if (!drawing) musicChoice.slide(musicVolume->value);
}
void PausePanel::ChangeSoundVolume() {
  if (!drawing) soundChoice.slide(soundVolume->value);
}
void PausePanel::onChangHDR() { GameSetting::IsHDR(toggleHDR->isOn()); }
void PausePanel::OnAttackAutoRotateTargetChange() { GameSetting::AttackAutoRotateToTarget(attackAutoRotateToTarget->isOn()); }

void PausePanel::OnClickLayout() {
  // Hides only the root. Clock and controls stay as BattleOpen left them while the player arranges
  // the buttons.
  SetSettingVisable(false);
  InGameUIManager::I()->CareteDirBtnsPos();
}

void PausePanel::OnClick_ReFight() {
  const auto again = [this] {
    // Looks for the manager when the answer comes, because it may be gone by then. Closing the
    // panel is left to the callback that ReStartBattle receives.
    if (battleManager()) battleManager()->ReStartBattle({this, &PausePanel::BattleClose});
  };
  const bool isRun = bool(GameInfo::kind().as<FightStartEndless>());  // an endless run that is broken off isn't reported
  tip()->ViewAnswer(say(isRun ? "Hud/againFromFirst" : "Hud/askAgain"), {this, again});
}

void PausePanel::askToRetreat() { tip()->ViewAnswer(say("Hud/askRetreat"), {this, &PausePanel::BattleExit}); }

void PausePanel::BattleExit() {
  BattleClose();
  // BattleClose leaves the clock alone with ignoreTimeScale, and a subclass may replace it. This
  // makes sure that time runs again before the defeat is handled.
  TimeManager::GamePause(false);
  if (battleManager()) battleManager()->FightFailureImmediate();
}

void PausePanel::onClickLogOut() {
  const auto leave = [this] {
    // The order matters: the pause ends first, the fight is given up before its scene is closed,
    // and logging out comes last.
    BattleClose();
    for (const char* name : {"AssetBundleUpdates.AssetBundleUpdate", "ShareSDK"}) destroy(loop.find(name));
    FightEndManager::GiveUp();
    GameInfo::CloseBattleScene(true);
    KestruneSDK::Instance()->logout(true);
  };
  const bool isDecided = battleManager() && battleManager()->isGameEnd;
  // Affects just the question. Leaving a fight that is already decided is no retreat, so the
  // player isn't warned of one.
  const bool retreats = FightEndManager::LeavingIsRetreat() && !isDecided;
  tip()->ViewAnswer(say(retreats ? "Hud/askLogOut" : "Record/askLogOut"), {this, leave});
}

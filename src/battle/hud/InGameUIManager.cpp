// Starts, updates and ends the HUD in each battle.
#include "battle/hud/InGameUIManager.h"

#include "battle/hud/BattleWatcher.h"
#include "battle/hud/bars/HitNumberController.h"
#include "battle/hud/touch/InGameCharacterControlManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/objects/messages.h"
#include "battle/records/casts.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "battle/units/Character.h"
#include "data/heroes/User_pet.h"
#include "engine/core/answer.h"
#include "engine/draw/showing.h"
#include "framework/Extensions.h"
#include "framework/GameSetting.h"
#include "services/Language.h"
#include "stage/effects/EffectManager.h"

using Hud = InGameUIManager;
DESCRIBE("InGameUIManager.BloodUIInfo", Hud::BloodUIInfo, void, normalBloodTemplate, normalSummonBloodTemplate, friendBloodTemplate,
         friendSummonBloodTemplate);
DESCRIBE("InGameUIManager.CdUIInfo", Hud::CdUIInfo, void, cdTemplate);
DESCRIBE("InGameUIManager.HitNumberInfo", Hud::HitNumberInfo, void, critHit, physicHitMember, magicHitMember, normalHitMember,
         normalHitTypeAdd, normalHitTypeReduce, miss, addHp, Bloodsucking, Poisoning, bleed);
DESCRIBE("M.Battle.InGameUIManager", InGameUIManager, void, hitNumberInfo, bloodUIInfo, cduiinfo, nation, soundVictory, soundFailure,
         remainingTimeCount, MainUI, TopUI, TipUI, FightResultUI, PauseUI, btnPause, autoObj, fastFightObj, PauseClick, ClickAutoBtn,
         ClickFastClick, CareteDirBtnsPos, SetJoystickDir, ShowGameDataStatsUI, SetNewEnemyTip, PlayCrazyTime);

// Lets other code reach the HUD without knowing its class. presentHud gives null between battles;
// hitNumbersOf gives an empty list for a null object or one without a HUD.
static const Answer answersBattle[]{
    {presentHud, []() -> BattleHud* { return Hud::present().get(); }},
    {hitNumbersOf,
     [](const Ref<SceneObject>& object) {
       const Ref<Hud> hud = object ? object->get<Hud>() : nullptr;
       return hud ? hud->hitNumberInfo.templates() : std::vector<Ref<SceneObject>>();
     }},
};

namespace {
struct Listener {
  std::string_view id;
  void (Hud::*hear)(const Message&);
  std::string_view recipient = {};
};
using Ids = ConstUtility;
// onEnable and onDisable both walk this table, so a row added here is also removed again. Two rows
// share MESSAGEINGAMEEVENT and differ in recipient and method.
constexpr Listener hudListeners[] = {{Ids::MESSAGEINGAMEEVENT, &Hud::ShowCinemaUI, "ShowCinemaFadeInUI"},
                                     {Ids::MESSAGEINGAMEEVENT, &Hud::ShowMainUI, "ShowMainUI"},
                                     {Ids::MESSAGEHITINFO, &Hud::OnHitNumber},
                                     {Ids::MESSAGEBLOODCREATE, &Hud::OnBloodCreate},
                                     {Ids::MESSAGEWARNINGIP, &Hud::OnWarningTip},
                                     {Ids::MESSAGENEWENEMY, &Hud::OnNewEnemyTip},
                                     {Ids::MESSAGEEXTERMINATE, &Hud::OnExterminate},
                                     {Ids::MESSAGESHOWMAINUI, &Hud::ShowMainUI},
                                     {Ids::MESSAGESSHOWTARTGAMEINFO, &Hud::ShowStartGameInfoUI},
                                     {Ids::MESSAGESTARTGAME, &Hud::ShowStartGameUI},
                                     {Ids::MESSAGESKILLSCALLEFFECT, &Hud::ShowSkillInfoUI},
                                     {Ids::MESSAGECDCREATE, &Hud::OnCdCreate}};
}  // namespace

// --- creation and reuse

bool Hud::CheckInstance() {
  // The first HUD takes the place; false tells a later one that another holds it.
  if (!instance) SetInstance(this);
  return isInstance();
}

void Hud::onCreate() {
  // Before Furnish, so that present() already answers while the widgets are built.
  CheckInstance();
  Furnish();
}

void Hud::onStart() {
  if (!EffectManager::IsValid()) EffectManager::CreateInstance(true);
}

void Hud::onEnable() {
  isRun = true;
  for (const Listener& each : hudListeners) messages.add(each.id, this, each.hear, each.recipient);
}

void Hud::onDisable() {
  for (const Listener& each : hudListeners) messages.remove(each.id, this, each.hear);
  // A HUD that is switched off mid-battle mustn't leave the drums running or the music lowered.
  stopDrums();
  restoreMusic();
}

void Hud::onLate() {
  Refresh();
  if (isNobodyThere) restWhileAway();
}

void Hud::onTaken() {
  // onReturned gave up the place as the instance, so a reused HUD claims it anew. If another HUD
  // has it by now, this one goes straight back to the pool.
  if (!CheckInstance()) returnToBattlePool(&object());
}

// Undoes what a battle left behind, as the same object serves the next one. The place as the
// instance is given up first, so another HUD can take it.
void Hud::onReturned() {
  if (isInstance()) SetInstance(nullptr);
  skillInvokeCallBack = {};
  reactiveDisposable.clear();
  stopRoutines();
  centerCanvas->alpha = 1;
  // Lifts the lock of a hidden HUD; otherwise ActiveMainUI could refuse to show the controls in
  // the next battle.
  currentActiveMainUIWeigths = -1;
  disabledPause = false;
  Clear(FightResultUI);
  // Emptied in the same step, so the HUD keeps no reference to a panel that the pool may hand to
  // someone else.
  returnToBattlePool(std::exchange(PauseUI, nullptr));
  if (EffectManager::IsValid())
    for (const Ref<HitNumberController>& number : TipUI->allBelow<HitNumberController>())
      EffectManager::I()->DestroyEffect(objectOf(number));
  for (AttackButtonInfo& button : attackInfos) {
    button.character = nullptr;
    button.isEnabled = false;
    button.root->local.scale = {1, 1, 1};
  }
  petSkillInfo.character = nullptr;
  for (AttackButtonInfo* button : buttonsOnFoot()) button->character = nullptr;
  for (Panels* panels : {&roleInfoBig, &enemyInfoBig})
    for (RoleInfo& panel : *panels) {
      panel.enable = false;
      // -1 stands for no unit; without it the panel would still point at a unit of the last
      // battle.
      panel.roleIndex = panel.preRoleIndex = -1;
      show(panel.iconImage, false);
      show(panel.hpSlider, false);
    }
}

// --- the battle

void Hud::InitData() {
  if (GameInfo::isLoadFight()) {
    const FightStartTypeBase& fight = GameInfo::descriptor();
    setName(gameInfo.levelNameText, fight.OpponentName.empty() ? fight.name : fight.OpponentName);
    const int carLv = fight.enemyUserTowerBuilding ? fight.enemyUserTowerBuilding->lv : 0;
    // The first positive level wins: the fight's, the opponent's, then that of the enemy's car.
    // With 0, 0 and 12 the label reads "Lv12"; if all are 0 it stays empty.
    const int level = fight.battleLv > 0 ? fight.battleLv : fight.OpponentLv > 0 ? fight.OpponentLv : carLv;
    setText(gameInfo.levelText, level > 0 ? "Lv" + text(level) : "");
    if (SpawnManager::IsValid()) SpawnManager::I()->CleanTempHp();
    UpdateLevelInfo();
    setPart(gameInfo.opAllHpSlider, 1);
    const Ref<FightStartBossWorld> boss = GameInfo::kind().as<FightStartBossWorld>();
    // A world boss brings its own portrait; without any portrait the icon is hidden.
    const std::string head = boss ? boss->emenyPicUrl : fight.OpponentIcon;
    if (!head.empty()) setPicture(gameInfo.iconImage, "icon/head/" + head);
    show(gameInfo.iconImage, !head.empty());
  }
  // Done before the buttons are set up, as clearing afterwards would also drop what their set-up
  // adds.
  reactiveDisposable.clear();
  InitAutoBtn();
  InitFastFightBtn();
  ShowGameDataStatsUI(false);
  SetDirBtnsPos();
  SetJoystickDir(GameSetting::IsFreeDir_Fight());
  centerCanvas->alpha = 1;
  InitUIOriginalInfo();
  // Comes last: begin may remove the auto battle hint and moves widgets that must be in place by
  // then. A HUD without a watcher does without.
  if (const Ref<BattleWatcher> watcher = object().get<BattleWatcher>()) watcher->begin();
}

void Hud::Refresh() {
  const Ref<InGameManager_Base> battle = battleManager();
  // Once the battle has ended, the clock, life and skill buttons keep their last state.
  if (!isRun || !battle || battle->isGameEnd) return;
  ShowGameTime();
  ShowGamePingAndFPS();
  UpdateLevelInfo();
  UpdateSkillButton();
  SetRoleInfoProcess(roleInfoBig);
  showWave();
  showRally();
}

// The weight works as a lock. After hiding with 5, a call with 0 is ignored, whether it shows or
// hides; showing with 5 or more works and resets the lock to -1, so that the next call with weight
// 0 is heard again.
void Hud::ActiveMainUI(bool value, int weights) {
  if (weights < currentActiveMainUIWeigths) return;
  show(MainUI, value);
  show(TipUI, value);
  currentActiveMainUIWeigths = value ? -1 : weights;
  // A finger may still hold a control as it vanishes, so its input is ended here.
  if (!value && InGameCharacterControlManager::IsValid()) InGameCharacterControlManager::I()->ReleaseInput();
  SetJoystick(value);
}

// Serves two kinds of message. An event from the stage needs a sender and has weight 0, so it
// can't bring back controls hidden with a higher weight; a ShowMainUIMessage brings its own weight
// in mode.
void Hud::ShowMainUI(const Message& message) {
  if (const Ref<InGameEventMessage> told = message.data.as<InGameEventMessage>()) {
    if (told->ingameEvent && told->ingameEvent->sender) ActiveMainUI(told->ingameEvent->boolParameter);
  } else if (const Ref<ShowMainUIMessage> order = message.data.as<ShowMainUIMessage>()) {
    ActiveMainUI(order->show, order->mode);
  }
}

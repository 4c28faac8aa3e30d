// The clock, the life of both sides, their shields and the gold.
#include "battle/hud/InGameUIManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/sides.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/CharacterInfo.h"
#include "battle/session/GameInfo.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/SiegeCar.h"
#include "battle/units/kinds.h"
#include "data/OpenFunc.h"
#include "data/player/UserPort.h"
#include "engine/motion/animator.h"
#include "services/Language.h"

// --- the clock

void InGameUIManager::InitUIOriginalInfo() {
  // ShowGameTime takes one off this copy for each beat, so the configured remainingTimeCount stays
  // whole for the next fight.
  remainingTimeCountTemp = remainingTimeCount;
  waves = 0;
  const auto& clocks = gameInfo.gameRunningTimeInfos;
  for (size_t i = 0; i < clocks.size(); ++i) {
    const Ref<Text>& label = clocks[i].gameRunningTimeText;
    // The first call stores each label's look and later calls put it back, because beat changes
    // outline and colour for good. A missing label still stores an empty look, so that index i
    // means the same clock in both lists.
    if (i == timeLooks.size()) timeLooks.push_back(label ? label->look : Look());
    else if (label) label->look = timeLooks[i];
  }
  show(gameInfo.warningTip, false);
}

// Makes one label pulse for a warned second. The colour tells whether running out of time wins or
// loses the fight. A pulse that is still going is stopped and the scale put back to 1 first, or
// the next one would start from a label already enlarged.
static void beat(const Ref<Text>& label) {
  if (!label) return;
  label->look = theme::outlined(label->look, 2);
  label->look.colour = GameInfo::descriptor().isWonByTime() ? 0xC8F0A8 : 0xFFA08C;  // a green and a red that can be read on the cloth
  killTweens(&label->object());
  label->object().local.scale = {1, 1, 1};
  scale(objectOf(label), {1.3f, 1.3f, 1}, .4, {.loops = 2, .back = true});
}

void InGameUIManager::ShowGameTime() {
  // GameCountDown of 0 or less means a fight without a time limit: the clocks and the warning are
  // hidden and nothing beats.
  const Ref<InGameManager_Base> battle = battleManager();
  const bool limited = battle->clock.GameCountDown > 0;
  for (const GameRunningTimeInfo& clock : gameInfo.gameRunningTimeInfos) show(clock.root, limited);
  if (!limited) return show(gameInfo.warningTip, false);
  // True about once a second in the last stretch. With the counter at 10, a remaining time of 9.98
  // beats and lowers the counter to 9, so 9.96 doesn't beat and the next one comes just below 9.
  // After a jump of several seconds, each call catches up by one.
  const bool beats = battle->clock.GameTimeRemaining() < float(remainingTimeCountTemp);
  for (const GameRunningTimeInfo& clock : gameInfo.gameRunningTimeInfos) {
    setText(clock.gameRunningTimeText, clockText(battle->clock.GameShowTime));
    if (beats) beat(clock.gameRunningTimeText);
  }
  if (!beats) return;
  --remainingTimeCountTemp;
  ProgerssTimeWarningTip();
}

void InGameUIManager::ProgerssTimeWarningTip() {
  // The banner starts only while the tip is still off, so later beats change just the number
  // below. An open warningTipUI holds the banner back, but not the number.
  if (gameInfo.warningTip && !isOn(gameInfo.warningTip) && !isOn(warningTipUI)) {
    show(gameInfo.warningTip, true);
    const Ref<Animator> banner = gameInfo.warningTip->getBelow<Animator>();
    show(banner, true);
    if (banner) banner->Play("Start", {this, [banner] { show(banner, false); }});
  }
  if (!gameInfo.warningTipText) return;
  setText(gameInfo.warningTipText, text(toInt(battleManager()->clock.GameTimeRemaining())));
  PlayUIAnimator(gameInfo.warningTipText->object().getAbove<Animator>(), "Start");
}

void InGameUIManager::ShowGamePingAndFPS() {
  show(gameInfo.gameFPSText, gameInfo.showGamePingFPS);
  if (!gameInfo.showGamePingFPS) return;
  // Counts calls, so this has to run once per frame. The text changes only after more than half a
  // second of real time: 31 frames in 0.52 seconds give about 59.6. Then both counters start
  // afresh.
  ++lastFrameCount;
  if (loop.realTime - lastFrameTime <= .5) return;
  setText(gameInfo.gameFPSText, "FPS:" + decimals(lastFrameCount / (loop.realTime - lastFrameTime), 2, 2));
  lastFrameTime = loop.realTime;
  lastFrameCount = 0;
}

// Shows the present wave. Units that are there from the start, such as towers, belong to no wave, and waves that all come at once aren't
// counted. Finished spawners are removed, so the total is the highest count seen.
void InGameUIManager::showWave() {
  if (!SpawnManager::IsValid()) return;
  // Counts the enemy spawners that make up waves, and those of them that have neither started nor
  // ended. Later waves that start by themselves are left out, but wave 1 counts either way.
  int waiting = 0, all = 0;
  for (const Ref<SmartSpawnScript>& spawner : SpawnManager::I()->spawners())
    if (!spawner->isFriend && spawner->waveIndex > 0 && (spawner->waveIndex == 1 || !spawner->autoActive)) {
      ++all;
      waiting += !spawner->isStartSpawn && !spawner->isEndSpawn();
    }
  waves = std::max(waves, all);
  // With three waves, of which one has started, 3 - 2 gives wave 1. When its spawner is removed
  // and the second starts, all is 2 and waiting is 1, but waves stays 3, so the text says 2 of 3.
  // Before the first start, 3 - 3 is raised to 1. A single wave has no text.
  setText(gameInfo.waveText, waves > 1 ? say("Hud/wave", std::max(waves - waiting, 1), waves) : "");
  // ShowGameTime switches this root, so a call made before it sees the state of the previous
  // frame. The cloth stays for either the time or the waves, and the wave text moves to make room
  // for the time.
  const bool tellsTime = !gameInfo.gameRunningTimeInfos.empty() && gameInfo.gameRunningTimeInfos.front().root->activeSelf();
  show(gameInfo.clock, tellsTime || waves > 1);
  hang(gameInfo.waveText, hangAt(.5f, 0, 0, tellsTime ? 44 : 26));
}

// --- life

void InGameUIManager::showLife(const RoleInfo& panel, float current, float full) {
  setPart(panel.hpSlider, full > 0 ? current / full : 0);
  setText(panel.hpText, lifeText(current, full));
  // Rounds up, so that a fighter with 1 of 1000 life points reads 1% and not 0%. Life above the
  // maximum still reads 100%. A maximum of 0 gives an empty text, and above it an empty bar,
  // instead of a division by zero.
  setText(panel.percentText, full > 0 ? text(toInt(std::ceil(std::clamp(current / full, 0.f, 1.f) * 100))) + "%" : "");
}

void InGameUIManager::UpdateLevelInfo() {
  const Ref<InGameManager_Base> battle = battleManager();
  const bool hasCar = battle && battle->units.theirs.car();
  // Must come before the return below, since the life has to be refreshed even if the level is not
  // worked out here. An enemy car makes the corner show the car's life alone.
  showEnemyLife(hasCar);
  if (!battle || hasCar || GameInfo::descriptor().battleLv > 0) return;
  int strongest = 0;  // the level of the strongest enemy, if the fight has no level
  for (const Ref<Character>& unit : battle->units.all)
    if (unit->stageObjectTag() == StageObjectTag::Opponent) strongest = std::max(strongest, unit->characterInfo->lv());
  if (strongest > 0) setText(gameInfo.levelText, "Lv" + text(strongest));
}

void InGameUIManager::showEnemyLife(bool ofCarAlone) const {
  // A temporary panel that borrows the corner's widgets, so that showLife can fill them like any
  // other panel.
  RoleInfo corner;
  corner.hpSlider = gameInfo.opAllHpSlider;
  corner.hpText = gameInfo.opAllHpText;
  corner.percentText = gameInfo.opPercentText;
  if (!SpawnManager::IsValid()) {
    setPart(corner.hpSlider, 0);
    return setText(corner.hpText, "");
  }
  SpawnManager& spawns = *SpawnManager::I();
  if (ofCarAlone) showLife(corner, spawns.GetCurrentTotalHp_OpCar(), spawns.GetTotalHp_OpCar());
  else showLife(corner, spawns.GetCurrentTotalHp(true), spawns.GetTotalOpHp());
}

void InGameUIManager::SetRoleInfoProcess(Panels& panels) {
  // Places are given out in order: on foot the player gets 0 and the first car 1, otherwise the
  // first car gets 0. SetRoleInfoBig enables each panel it fills, so the loop that hides the rest
  // must come last.
  int index = 0;
  if (battleManager()->isOnFoot()) SetRoleInfoBig(panels, battleManager()->player, index++);
  for (const Ref<SiegeCar>& car : battleManager()->units.mine.cars) SetRoleInfoBig(panels, car, index++);
  for (const RoleInfo& panel : panels)
    if (!panel.enable) show(panel.root, false);
}

// The user's own picture and name go before those of the record. Without any picture, the icon
// stays as it is.
static void introduce(const InGameUIManager::RoleInfo& panel, const FightDataVo& record, int level) {
  const std::string& head = record.userUrlPic.empty() ? record.urlPic : record.userUrlPic;
  setText(panel.lvText, "Lv" + text(level));
  setName(panel.nameText, record.userName.empty() ? record.nameInfo : record.userName);
  if (head.empty()) return;
  setPicture(panel.iconImage, "icon/head/" + head);
  show(panel.iconImage, true);
}

void InGameUIManager::SetRoleInfoBig(Panels& panels, Unit unit, int index) {
  // A panel without a place gets its position in the list, while one set beforehand keeps it. A
  // unit for whose index there is no panel is ignored.
  for (size_t i = 0; i < panels.size(); ++i)
    if (panels[i].roleIndex < 0) panels[i].roleIndex = int(i);
  const auto panel = std::ranges::find(panels, index, &RoleInfo::roleIndex);
  if (panel == panels.end() || !unit) return;
  panel->enable = true;
  show(panel->root, true);
  show(panel->hpSlider, true);
  // Level, name and picture are set only when the panel first gets this index; life is updated on
  // each call. The exchange comes after the test for a record, so a unit whose record arrives late
  // is still introduced.
  if (const Ref<FightDataVo> record = unit->FightRoleVo(); record && std::exchange(panel->preRoleIndex, index) != index) {
    const bool showsPlayer = (record->isSiege || record->mainRole) && isOwnSide(*unit) && loadedPlayer();
    introduce(*panel, *record, showsPlayer ? loadedPlayer()->lv : record->lv);
  }
  showLife(*panel, unit->currentLifePoints(), unit->LifePoints());
}

void InGameUIManager::SetLieutenantInfo(RoleInfo& panel, Unit player) {
  constexpr int lieutenantFunction = 901;
  // Runs on the first call only, which therefore decides between padlock and health symbol and
  // whether bar and portrait appear. Later calls just update the life.
  if (!std::exchange(lieutenantInit, true)) {
    const bool open = OpenFunc::IsOpen(lieutenantFunction), there = open && player;
    if (const Ref<Symbol> empty = panel.root->getBelow<Symbol>()) empty->symbol = open ? "health-normal" : "padlock";
    show(panel.hpSlider, there);
    show(panel.iconImage, there);
    if (there) SetHeadImage(panel.iconImage, player, "icon/head", false);
  }
  if (player) showLife(panel, player->currentLifePoints(), player->LifePoints());
}

// With oneSet, a picture that is already there is kept; otherwise it is replaced. A missing record
// or an empty urlPic changes nothing.
void InGameUIManager::SetHeadImage(const Ref<Image>& image, Unit character, const std::string& assetBundle, bool oneSet) {
  const Ref<FightDataVo> record = character ? character->FightRoleVo() : nullptr;
  if (image && record && !record->urlPic.empty() && (image->picture.empty() || !oneSet))
    image->picture = assetBundle + "/" + record->urlPic;
}

// --- shields and gold

void InGameUIManager::ActiveBuffHpInfo(bool isMyCar, bool isActive, float buffHp) {
  // The player's side uses the first big panel, which may not exist yet; the enemy's bar belongs
  // to gameInfo. A new shield starts full, as the same number is passed as current and total.
  if (isMyCar && roleInfoBig.empty()) return;
  show(isMyCar ? roleInfoBig[0].buffHpSlider : gameInfo.hpBuffSlider, isActive);
  if (isActive) UpdateBuffHpInfo(isMyCar, buffHp, buffHp);
}

void InGameUIManager::UpdateBuffHpInfo(bool isMyCar, float current, float total) {
  if (isMyCar && roleInfoBig.empty()) return;
  setPart(isMyCar ? roleInfoBig[0].buffHpSlider : gameInfo.hpBuffSlider, total > 0 ? current / total : 0);
  setText(isMyCar ? roleInfoBig[0].buffHpText : gameInfo.txtHpBuff, shortNumber(current));
}

void InGameUIManager::AddGold(int num, bool shown) {
  if (!goldParent) return;
  // The number replaces the text; nothing is added up here. A 0 hides the display unless shown is
  // set, and any positive number plays the animation.
  setText(goldParent->getBelow<Text>(), shortNumber(num));
  if (shown || num > 0) PlayUIAnimator(goldParent->get<Animator>(), "Start");
  else show(goldParent, false);
}

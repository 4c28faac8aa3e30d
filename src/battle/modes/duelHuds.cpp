/*
 * Turns the common HUD into one for duels, with a panel, life bar and skill buttons for the
 * opponent as well. Refresh drives it while the fight runs: clock, skills, then life through
 * UpdateHp. The kinds of duel differ mainly in what they override there: the ladder adds flags,
 * the tournament counts the wagons still to come, and duels for a mount add up the fighters' life
 * in place of the wagon's. What is remembered during a fight is reset by InitData.
 */
#include "battle/modes/duelHuds.h"

#include "battle/hud/panels/GameDataStatsUIController.h"
#include "battle/hud/touch/InGameUI_SkillSelectController.h"
#include "battle/manager/InGameDataStatsManager.h"
#include "battle/modes/EmojiContrl.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/FightStartPvp.h"
#include "battle/session/GameInfo.h"
#include "battle/units/SiegeCar.h"
#include "data/player/UserPort.h"
#include "data/player/faces.h"
#include "services/Language.h"
#include "ui/touch/M_TouchButton.h"

DESCRIBE("DuelHud", DuelHud, InGameUIManager, emoji, myCountryIcon, enemyCountryIcon);
DESCRIBE("M.Battle.InGameUIManager_Arena", InGameUIManager_Arena, DuelHud);
DESCRIBE("M.Battle.InGameUIManager_ArenaSuper", InGameUIManager_ArenaSuper, InGameUIManager_Arena, myCarsToCome, enemyCarsToCome);
DESCRIBE("M.Battle.InGameUIManager_Pets", InGameUIManager_Pets, DuelHud);

// --- all duels

static Ref<Image> putFlag(const InGameUIManager::RoleInfo& panel, bool isEnemy) {
  // The flags mirror each other: the player's hangs from x 1 and is moved by 8, the enemy's from x
  // 0 and is moved by -8.
  const Ref<Image> flag = hang(put<Image>(*panel.iconImage->parentBox(), "CountryIcon"), hangAt(!isEnemy, 0, isEnemy ? -8 : 8, -8), 30, 30);
  flag->tint = theme::brassLight;
  return flag;
}

void DuelHud::Furnish() {
  InGameUIManager::Furnish();
  destroy(TopUI->child("EnemyInfo"));
  // The opponent's panel becomes the first entry of enemyInfoBig, and the code below relies on
  // finding it at index 0. The buff bar of the common HUD is redirected to it, since EnemyInfo has
  // just been destroyed.
  const RoleInfo foe = enemyInfoBig.emplace_back(putRoleInfo(*TopUI->box, "EnemyInfoBig0", hangAt(1, 0, -84, 14), true));
  gameInfo.hpBuffSlider = foe.buffHpSlider;
  gameInfo.txtHpBuff = foe.buffHpText;
  myCountryIcon = putFlag(roleInfoBig[0], false);
  enemyCountryIcon = putFlag(foe, true);

  // Gives the enemy as many buttons as the player has, so Furnish of the base must have filled
  // attackInfos before.
  for (size_t slot = 0; slot < attackInfos.size(); ++slot) {
    enemyAttackInfos.push_back(putSkillButton(*MainUI->box, "EnemyS_" + text(int(slot)), 48, int(slot)));
    destroy(enemyAttackInfos.back().touchButton->object().child("ready"));
  }
  emoji = hang(put<EmojiContrl>(*MainUI->child("Wall")->box, "Emoji"), hangFull());
}

// Skills can be aimed as far as the place where the other wagon's troops enter.
Ref<InGameUI_SkillSelectController> DuelHud::putSkillSelector(const Box& in) {
  return put<InArenaUI_SkillSelectController>(in, "SkillSelect");
}

// SetHeadImage is virtual, so the ladder adds its flags in the course of this call. emojihp and
// fullLife start anew, or remarks and full life from an earlier fight would carry over.
void DuelHud::InitData() {
  InGameUIManager::InitData();
  emojihp = 0;
  fullLife = {};
  SetHeadImage();
  isUpdateHp = true;
}

// A level of 0 or less leaves the text blank, and an empty head hides the picture.
static void introducePlayer(const InGameUIManager::RoleInfo& panel, const std::string& name, int lv, const std::string& head) {
  show(panel.root, true);
  show(panel.hpSlider, true);
  setName(panel.nameText, name);
  setText(panel.lvText, lv > 0 ? "Lv" + text(lv) : "");
  setPicture(panel.iconImage, head.empty() ? "" : "icon/head/" + head);
  show(panel.iconImage, !head.empty());
}

void DuelHud::SetHeadImage() {
  introducePlayer(roleInfoBig[0], loadedPlayer()->name, loadedPlayer()->lv, port<UserPort>()->GetHeadIcon(nullptr));
  introducePlayer(enemyInfoBig[0], GameInfo::descriptor().OpponentName, OpponentLevel(), GameInfo::descriptor().OpponentIcon);
}

void DuelHud::Refresh() {
  // After the end of the fight nothing is updated any more, so the bars keep their last state.
  if (!isRun || !battleManager() || battleManager()->isGameEnd) return;
  ShowGameTime();
  show(gameInfo.clock, battleManager()->clock.GameCountDown > 0);
  ShowGamePingAndFPS();
  UpdateSkillButton();
  showRally();
  if (isUpdateHp) UpdateHp();
}

// --- life

LifeSum DuelHud::LifeOf(bool ownSide) const {
  return LifeSum::of({ownSide ? battleManager()->units.mine.car() : battleManager()->units.theirs.car()});
}

// Shows the life of both sides. A fallen wagon shows 0 of its full life until the next one comes.
void DuelHud::ShowBothLives() {
  for (const bool ownSide : {true, false}) {
    const LifeSum life = LifeOf(ownSide);
    // The full life is remembered for each side, with true for the player's. If a wagon with 1000
    // falls, life.full is 0 and the stored 1000 stays, so the bar gets 0 of 1000. A next wagon
    // with 1200 replaces it.
    if (life.full > 0) fullLife[ownSide] = life.full;
    showLife(ownSide ? roleInfoBig[0] : enemyInfoBig[0], life.current, fullLife[ownSide]);
  }
}

void DuelHud::UpdateHp() {
  ShowBothLives();
  RemarkOn(LifeOf(true), EmojiCause::ownHalf, EmojiCause::ownLow);
  RemarkOn(LifeOf(false), EmojiCause::enemyHalf, EmojiCause::enemyLow);
}

void DuelHud::RemarkOn(const LifeSum& life, EmojiCause atHalf, EmojiCause whenLow) {
  // Both sides share emojihp, so a fight has two remarks at most: the first at half life or less,
  // the second at 0.3 or less. If the player falls to 0.48, ownHalf is told; the enemy at 0.45
  // then passes in silence, but at 0.28 brings enemyLow. A side without a wagon is skipped.
  if (life.full <= 0 || emojihp > 1 || life.share() > (emojihp == 0 ? .5f : .3f)) return;
  DuelManager::ShowEmoji(emojihp++ == 0 ? atHalf : whenLow);
}

// --- skills

void DuelHud::SetAttackInfo() {
  InGameUIManager::SetAttackInfo();
  if (!battleManager()) return;
  // The base has filled the player's buttons; this fills the enemy's from the other wagon and its
  // crew.
  SetAttackInfo(battleManager()->units.theirs.car(), battleManager()->units.theirs.fighters, enemyAttackInfos, false);
  for (AttackButtonInfo& button : enemyAttackInfos) button.isShow = true;
}

void DuelHud::UpdateSkillButton() {
  InGameUIManager::UpdateSkillButton();
  for (AttackButtonInfo& button : enemyAttackInfos)
    if (button.isEnabled) UpdateSkillButton(button);
  // Runs after the updates, so it has the last word on which buttons are seen.
  for (const Buttons* side : {&attackInfos, &enemyAttackInfos})  // hides the buttons of a crew that fell with its wagon
    for (const AttackButtonInfo& button : *side)
      if (button.character && button.character->IsDied) button.SetRoot(false);
}

void DuelHud::CleanAttackInfo() {
  InGameUIManager::CleanAttackInfo();
  for (AttackButtonInfo& button : enemyAttackInfos) {
    // A button that isn't enabled is passed over by UpdateSkillButton, so it isn't updated again
    // while it is out of use.
    button.isEnabled = false;
    button.SetRoot(false);
  }
}

// --- the ladder

void InGameUIManager_Arena::SetHeadImage() {
  DuelHud::SetHeadImage();
  setPicture(myCountryIcon, flagOf(loadedPlayer()->country));
  setPicture(enemyCountryIcon, flagOf(GameInfo::descriptor().enemyCountryId));
}

int InGameUIManager_Arena::OpponentLevel() const {
  const Ref<FightStartArena> fight = GameInfo::kind().as<FightStartArena>();
  return fight ? fight->opLv : GameInfo::descriptor().OpponentLv;  // robberies of gold mines use this HUD, too
}

void InGameUIManager_Arena::ShowGameDataStatsUI(bool value) {
  // A request to open also ends in Close when there are no valid statistics.
  if (value && InGameDataStatsManager::IsValid()) gameDataStatsUIController->Open(InGameDataStatsManager::I(), 0, true);
  else gameDataStatsUIController->Close();
}

// --- the tournament

void InGameUIManager_ArenaSuper::Furnish() {
  InGameUIManager_Arena::Furnish();
  const Look look = overScene(theme::strong(22, 24, theme::brassLight));
  myCarsToCome = putText(*goldParent->parent()->box, "CarsToCome", look);  // in the gold counter's place, as duels pay no gold
  enemyCarsToCome = putLabel(*enemyInfoBig[0].root->box, "CarsToCome", look, hangAt(0, 1, -36, 24));  // beside the panel of a tapped enemy
}

// Doesn't call DuelHud's version, so the tournament makes no remarks on life. With no wagon to
// come the text is blank, not 0.
void InGameUIManager_ArenaSuper::UpdateHp() {
  ShowBothLives();
  for (const bool ownSide : {true, false}) {
    const int cars = InGameManager_ArenaSuper::CarsToCome(ownSide);
    setText(ownSide ? myCarsToCome : enemyCarsToCome, cars > 0 ? say("Hud/carsToCome", cars) : "");
  }
}

int InGameUIManager_ArenaSuper::OpponentLevel() const { return GameInfo::kind().as<FightStartArenaSuper>()->opLv; }

// --- duels for a mount, without flags

// Updates the life bars even after the fight.
void InGameUIManager_Pets::Refresh() {
  DuelHud::Refresh();
  // DuelHud::Refresh returns early once the fight is over, so life that changes after that reaches
  // the bars only through this line.
  if (isRun && battleManager() && battleManager()->isGameEnd) ShowBothLives();
}

// Takes all fighters of a side together. Two with 300 of 500 and 100 of 500 count as 400 of 1000,
// and this share of 0.4 is also what the remarks on half and low life go by.
LifeSum InGameUIManager_Pets::LifeOf(bool ownSide) const {
  return LifeSum::of(ownSide ? battleManager()->units.mine.fighters : battleManager()->units.theirs.fighters);
}

int InGameUIManager_Pets::OpponentLevel() const { return GameInfo::kind().as<FightStartPets>()->opLv; }

// Each enemy wagon gets a panel in the order of the list, counted from 0. Panels that are left
// without a unit are hidden.
void InGameUIManager_Pets::SetEnemyRoleInfoProcess(Panels& panels) {
  int index = 0;
  for (const Ref<SiegeCar>& car : battleManager()->units.theirs.cars) SetRoleInfoBig(panels, car, index++);
  for (const RoleInfo& panel : enemyInfoBig)
    if (!panel.enable) show(panel.root, false);
}

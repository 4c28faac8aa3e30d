/*
 * Fills the panels with a fixed place on the screen and places the mark over the steered hero. The
 * panels share one set of parts, built in onCreate: showWho sets up portrait, name and layers for
 * a fighter, and showLife and showPoise then refresh the numbers in each update. Single bosses
 * compete for one place through the HUD's bossBloodUI, a group adds up its life in one panel, and
 * the target panel empties itself after a delay. showWho has to come before showLife, since it
 * initialises the life bar.
 */
#include "battle/hud/bars/BossBloodInfoController.h"

#include "battle/hud/InGameUIManager.h"
#include "battle/hud/bars/BarkOnIdle.h"
#include "battle/hud/bars/SliderValues.h"
#include "battle/hud/widgets.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/CharacterInfo.h"
#include "battle/units/kinds.h"
#include "framework/DelayActionManager.h"
#include "framework/TimeManager.h"

DESCRIBE("BossBloodInfoController", BossBloodInfoController, void, overrideOwnerName);
DESCRIBE("BossCombineBloodInfoController", BossCombineBloodInfoController, void, overrideOwnerName);
DESCRIBE("SelectTargetInfoController", SelectTargetInfoController, void, duration);
DESCRIBE("SelectTipController", SelectTipController, WorldPointToRectangleController, effect);

// --- parts of all panels

void PanelBloodInfo::onCreate() {
  const Ref<Box> all = putLayer(*this, "root");
  root = objectOf(all);
  icon = putHead(*all, "icon", hangAt(0, 0), 68, theme::enemy, "death-skull");
  nameText = putLabel(*all, "nameText", overScene(theme::title(22, 28)), hangAt(0, 0, 76, 0));
  nameImg = hang(put<Image>(*all, "nameImg"), hangAt(0, 0, 76, 0), 200, 28);
  hpValueBar = hang(put<SliderValues>(*all, "hpValueBar"), hangWide(0, 76, 30), 0, 26);
  hpText = putLabel(*hpValueBar, "hpText", theme::outlined(theme::number(20, 24), 2), hangWide(.5f));
  hitRecover = hang(put<Slider>(*all, "hitRecover"), hangWide(0, 76, 57), 0, 11);
  // The poise stays hidden until showPoise finds a fighter that has some.
  show(hitRecover, false);
}

void PanelBloodInfo::showWho(const Character& fighter, float life, int layersWithoutRecord) {
  const Ref<FightDataVo> record = fighter.FightRoleVo();
  setPicture(icon, "icon/head/" + (fighter.characterInfo ? fighter.characterInfo->PortraitName() : ""));
  show(icon, pictureAbout(icon->picture));
  setName(nameText, nameOf(fighter));
  showLettering(nameImg, nameText, fighter.currentCharacterName());
  // The number of layers comes from the record. Without one, the caller's number counts: 1 for
  // bosses, 5 for a target.
  hpValueBar->Init(life, record ? record->hpNum : layersWithoutRecord);
}

void PanelBloodInfo::showLife(float current, float most) {
  hpValueBar->SetValue(current, true);
  setText(hpText, lifeText(current, most));
}

// Shows the poise. Once it is broken, the bar fills until it is back.
void PanelBloodInfo::showPoise(const Ref<Character>& fighter) {
  // A fighter without poise hides the bar and ends here, so HitRecover is above 0 when it divides
  // below.
  const bool has = fighter && fighter->characterInfo && fighter->HitRecover() > 0;
  show(hitRecover, has);
  if (!has) return;
  // Poise of 30 out of 120 gives 0.25. At 0 the bar changes its kind and measures time instead: 1
  // second after lastHitRecoverTime, with a HitRecoverTime of 4, it is again at 0.25, but rising.
  // Without a recovery time it just stays empty.
  const bool recovers = fighter->currentHitRecover() <= 0 && fighter->HitRecoverTime() > 0;
  const float broken = TimeManager::fixedTimeUnPause() - fighter->characterInfo->lastHitRecoverTime;
  hitRecover->kind = recovers ? "enemy" : "poise";
  setPart(hitRecover, recovers ? broken / fighter->HitRecoverTime() : fighter->currentHitRecover() / float(fighter->HitRecover()));
}

// --- one boss

void BossBloodInfoController::SetFollowTransform(const Ref<Character>& owner, const Ref<SceneObject>& parent,
                                                 const Ref<SceneObject>& worldTr) {
  BaseBloodInfo::SetFollowTransform(owner, parent, worldTr);
  showWho(*owner, owner->LifePoints(), 1);
  BarkOnIdle::GiveTo(owner);
  // A boss that has just arrived takes the place on the screen as if it had been hit.
  OnGetHit();
}

void BossBloodInfoController::UpdatePosition() {
  // Goes back to the pool at once, without the fade of the bars over fighters.
  if (!Owner || Owner->IsDied || !Owner->object().active()) return Despawn();
  // Takes the place when the panel that held it is no longer on, for example because its boss
  // died. Otherwise a surviving boss would have no bar until its next hit.
  if (const Ref<InGameUIManager> hud = InGameUIManager::present(); hud && !isOn(objectOf(hud->bossBloodUI))) OnGetHit();
  showLife(Owner->currentLifePoints(), Owner->LifePoints());
  showPoise(Owner);
}

void BossBloodInfoController::OnGetHit() {
  const Ref<InGameUIManager> hud = InGameUIManager::present();
  // Hiding comes before showing because the panel that holds the place may be this one. Only the
  // root is switched, so a hidden panel goes on updating and notices the death of its boss.
  if (hud && hud->bossBloodUI) hud->bossBloodUI->setRoot(false);
  if (hud) hud->bossBloodUI = this;
  setRoot(true);
}

// --- several bosses as one

void BossCombineBloodInfoController::SetFollowTransform(const Ref<Character>& owner, const Ref<SceneObject>& parent,
                                                        const Ref<SceneObject>&) {
  if (!owner) return;
  // Called once for each boss of the group; a repeated one isn't counted twice. The base version
  // isn't called, so Owner stays unset and hits are not listened to. The bar is set up anew with
  // the larger sum: bosses of 3000 and 2000 points make 5000.
  if (!std::ranges::count(ownerList, owner)) ownerList.push_back(owner);
  if (parent) object().setParent(parent);
  showWho(*owner, totalHp(), 1);
  BarkOnIdle::GiveTo(owner);
}

bool BossCombineBloodInfoController::isAlive() const {
  return std::ranges::any_of(ownerList, [](const Ref<Character>& each) { return each && !each->IsDied; });
}

float BossCombineBloodInfoController::currentHp() const {
  float sum = 0;
  for (const Ref<Character>& each : ownerList) sum += each ? each->currentLifePoints() : 0;
  return sum;
}

float BossCombineBloodInfoController::totalHp() const {
  float sum = 0;
  for (const Ref<Character>& each : ownerList) sum += each ? each->LifePoints() : 0;
  // Never returns 0, so that an empty group still has a maximum to measure against.
  return sum > 0 ? sum : 1;
}

void BossCombineBloodInfoController::UpdatePosition() {
  // The panel stays until the last boss is dead. Until then the dead still count towards the
  // total, so the bar doesn't jump up when one falls.
  if (isAlive()) showLife(currentHp(), totalHp());
  else Despawn();
}

// --- the target

void SelectTargetInfoController::targetStateObject(const Ref<Character>& target) {
  // Each choice cancels the pending delay and starts a new one, so the panel lasts for duration
  // after the latest choice. Choosing the same target again only renews the time, without setting
  // up the bar afresh. Null clears the target at once.
  DelayActionManager::I()->RemoveDelayAction(DelayId, false);
  if (target && target != m_targetStateObject) showWho(*target, target->LifePoints(), 5);
  m_targetStateObject = target;
  if (target) DelayActionManager::I()->DelayAction(DelayId, {this, &SelectTargetInfoController::forgetTarget}, duration);
}

void SelectTargetInfoController::UpdatePosition() {
  // A dead target is dropped before the copy below is taken, so the root is hidden in this same
  // frame.
  if (m_targetStateObject && m_targetStateObject->IsDied) forgetTarget();
  const Ref<Character> target = m_targetStateObject;
  show(root, bool(target));
  if (!target) return;
  const bool ranked =
      cast<Boss>(target) || cast<LieutenantGeneral>(target) || (target->characterInfo && !target->characterInfo->militaryRank.empty());
  showLife(target->currentLifePoints(), target->LifePoints());
  // Only bosses, elite enemies and fighters with a military rank show their poise; null hides the
  // bar for others.
  showPoise(ranked ? target : nullptr);
}

void SelectTipController::UpdatePosition() {
  const Ref<Player> player = battleManager() ? battleManager()->player : nullptr;
  // Read again in each update, so the mark moves along when the player steers another hero, and
  // goes off when there is none.
  worldTransform = player ? player->boodTr() : nullptr;
  show(effect, bool(worldTransform));
  // Waits for the battle camera, which may come later than the hero, and is skipped once m_camera
  // is set.
  if (worldTransform && !m_camera && battleCamera()) SetPosition(battleCamera(), nullptr, worldTransform);
  if (worldTransform) WorldPointToRectangleController::UpdatePosition();
}

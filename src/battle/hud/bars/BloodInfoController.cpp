/*
 * Drives the bars that hang over fighters, from the first hit until they return to the pool.
 * SetFollowTransform ties a bar to its owner and listens for hits, which only set isShow;
 * UpdatePosition, called late in each frame, then refreshes the values and fades the bar in or
 * out. When showValues returns false or the owner is gone, leave starts a last fade and a delayed
 * despawn. Bars are used again, so SetFollowTransform must reset what the last owner left behind,
 * and delayed calls check the flags before they act.
 */
#include "battle/hud/bars/BloodInfoController.h"

#include "battle/fighter/ControlsScript.h"
#include "battle/hud/widgets.h"
#include "battle/manager/sides.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/CharacterInfo.h"
#include "battle/session/GameInfo.h"
#include "battle/units/Character.h"
#include "engine/motion/tween.h"
#include "engine/world/skeleton.h"
#include "framework/DelayActionManager.h"
#include "framework/TimeManager.h"
#include "ui/effects/WorldPointToRectangleController.h"

DESCRIBE("BloodInfoController", BloodInfoController, void, fadeInTime, fadeOutTime, duration, alwaysShow, hpSlider, overrideOwnerName);
DESCRIBE("SummonBloodInfoController", SummonBloodInfoController, BloodInfoController, lifeTimeSlider);
DESCRIBE("LieutenantGeneralBloodInfoController", LieutenantGeneralBloodInfoController, BloodInfoController, textName);
DESCRIBE("CDInfoController", CDInfoController, BloodInfoController, aidImage);

// --- all bars

void BaseBloodInfo::listenTo(const Ref<Character>& fighter, bool on) {
  const Ref<ControlsScript> controls = fighter ? fighter->controlsScript() : nullptr;
  if (!controls) return;
  // Removing first keeps a bar from being added twice, which would report each hit twice.
  controls->hits.OnHurt.remove(this, &BaseBloodInfo::hurt);
  if (on) controls->hits.OnHurt.add(this, &BaseBloodInfo::hurt);
}

void BaseBloodInfo::SetFollowTransform(const Ref<Character>& owner, const Ref<SceneObject>& parent, const Ref<SceneObject>&) {
  // The old owner must be let go before Owner changes, or its hits would go on waking this bar.
  listenTo(Owner, false);
  Owner = owner;
  listenTo(Owner, true);
  isDestroy = false;
  box().alpha = 1;
  if (parent) object().setParent(parent);
}

void BaseBloodInfo::forgetOwner() {
  listenTo(Owner, false);
  Owner = nullptr;
  overrideOwnerName.clear();
}

void BaseBloodInfo::onDisable() {
  // Only a bar that was itself switched off forgets its owner. If just a parent was switched off,
  // the bar still has its fighter when it comes back.
  if (!object().activeSelf()) forgetOwner();
}

void BaseBloodInfo::Despawn() {
  // A bar that is already switched off is not returned a second time.
  if (object().activeSelf()) returnToBattlePool(&object());
}

std::string BaseBloodInfo::nameOf(const Character& fighter) const {
  if (!overrideOwnerName.empty()) return overrideOwnerName;
  if (const Ref<FightDataVo> record = fighter.FightRoleVo()) return record->nameInfo;
  return fighter.characterInfo ? fighter.characterInfo->characterName : "";
}

// --- bars that follow a fighter

void BloodInfoController::SetFollowTransform(const Ref<Character>& owner, const Ref<SceneObject>& parent, const Ref<SceneObject>& worldTr) {
  // The base comes first because it sets alpha to 1, which is set to 0 below so that the bar can
  // fade in. A fade from the last use is stopped, as it would go on changing alpha.
  BaseBloodInfo::SetFollowTransform(owner, parent, worldTr);
  killTweens(&box());
  alwaysShow |= GameInfo::kind().isArena();
  isShow = alwaysShow;
  isInShow = false;
  box().alpha = 0;
  show(hpSlider, false);
  object().local.scale = Vec3(1, 1, 1) * owner->bloodScale;
  object().getOrAdd<WorldPointToRectangleController>()->SetPosition(battleCamera(), nullptr, worldTr);
}

void BloodInfoController::ShowUI() { fade(&box(), 1, fadeInTime); }
void BloodInfoController::HideUI() { fade(&box(), 0, fadeOutTime); }

float BloodInfoController::lifeLeft() const {
  // Death or a maximum of 0 gives 0 before anything is divided, and negative life counts as 0.
  return Owner->IsDied || Owner->LifePoints() <= 0 ? 0 : std::max(Owner->currentLifePoints(), 0.f) / Owner->LifePoints();
}

bool BloodInfoController::showValues() {
  setPart(hpSlider, lifeLeft());
  if (const Ref<LifeBar> life = cast<LifeBar>(hpSlider))
    life->kind = isOwnSide(*Owner) ? "own" : "enemy";  // a charmed fighter changes sides
  return !Owner->IsDied;
}

void BloodInfoController::UpdatePosition() {
  // The values are refreshed even during the last fade, so the bar can still be seen to run empty.
  // Only showing, hiding and leaving stop once isDestroy is set.
  const bool goesOn = Owner && showValues();
  if (isDestroy) return;
  if (goesOn) showOrHide();
  else leave();
}

void BloodInfoController::showOrHide() {
  // Uses up the request and restarts the time. With a duration of 5, hits at seconds 10 and 13
  // keep the bar until just after 18.
  if (std::exchange(isShow, false)) {
    showTime = loop.time;
    if (!isOn(objectOf(hpSlider))) {
      show(hpSlider, true);
      ShowUI();
      isInShow = true;
    }
  }
  const bool timedOut = !alwaysShow && loop.time - showTime > duration, isGone = !Owner->object().active();
  if (!isInShow || (!timedOut && !isGone)) return;
  isInShow = false;
  HideUI();
  if (isGone) show(hpSlider, false);  // no bar without a fighter below it
  // The slider goes off only after the fade. If the bar has been shown again by then, hideSlider
  // leaves it alone.
  DelayActionManager::I()->DelayAction({this, &BloodInfoController::hideSlider}, fadeOutTime);
}

void BloodInfoController::hideSlider() {
  if (!isDestroy && !isInShow) show(hpSlider, false);
}

void BloodInfoController::leave() {
  // Set at once, so that UpdatePosition doesn't start leaving again in the next frame. The despawn
  // waits slightly longer than the fade. If the bar gets a new owner meanwhile, SetFollowTransform
  // clears the flag and despawnIfDying does nothing.
  isDestroy = true;
  HideUI();
  DelayActionManager::I()->DelayAction({this, &BloodInfoController::despawnIfDying}, fadeOutTime + .01f);
}

void BloodInfoController::despawnIfDying() {
  if (isDestroy) Despawn();
}

bool SummonBloodInfoController::showValues() {
  const Ref<FightDataVo> record = Owner->FightRoleVo();
  const float stay = Owner->currentLiftTime(), stayed = record ? TimeManager::fixedTimeUnPause() - record->startLifeTime : 0;
  // A stay of 20 seconds, of which 5 have passed, gives 0.75. Without a limit the second bar is
  // hidden, and a dead fighter's is empty.
  setPart(lifeTimeSlider, lifeLeft() > 0 && stay > 0 ? std::clamp((stay - stayed) / stay, 0.f, 1.f) : 0);
  show(lifeTimeSlider, stay > 0);
  return BloodInfoController::showValues();
}

bool LieutenantGeneralBloodInfoController::showValues() {
  setName(textName, nameOf(*Owner));
  // The name fades together with the figure: a tint alpha of 128 gives about 0.5.
  if (const Ref<Skeleton> figure = Owner->object().getBelow<Skeleton>(); figure && textName) textName->alpha = float(figure->tint.a) / 255;
  return BloodInfoController::showValues();
}

void LieutenantGeneralBloodInfoController::leave() {
  // Clears the fighter's link only if it still points to this bar, so that a newer bar isn't cut
  // off.
  if (Owner && Owner->bloodInfo.get() == this) Owner->bloodInfo = nullptr;
  BloodInfoController::leave();
}

void CDInfoController::SetFollowTransform(const Ref<Character>& owner, const Ref<SceneObject>& parent, const Ref<SceneObject>& worldTr) {
  // Must precede the base call, which derives isShow from alwaysShow. The lines after that call
  // undo two of its effects: hits no longer matter to this bar, and it shows up at once.
  alwaysShow |= bool(aidImage);
  BloodInfoController::SetFollowTransform(owner, parent, worldTr);
  listenTo(owner, false);
  enterTime = TimeManager::fixedTimeUnPause();
  lifeTime = owner->FightRoleVo() ? owner->FightRoleVo()->survival_time : 0;
  isShow = true;
}

float CDInfoController::currentTime() const { return TimeManager::fixedTimeUnPause() - enterTime; }

bool CDInfoController::showValues() {
  // With a lifeTime of 10, the bar is at 0.6 after 4 seconds. A lifeTime of 0 ends it on the first
  // update. The base version isn't called, as it would put life into the same slider.
  const float remaining = lifeTime - currentTime();
  setPart(hpSlider, remaining > 0 ? remaining / lifeTime : 0);
  return remaining > 0 && !Owner->IsDied;
}

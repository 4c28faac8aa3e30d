// Stun after a hit, and the recovery from it.
#include "battle/fighter/ControlsScript.h"
#include "battle/movement/CharacterController.h"
#include "battle/movement/PhysicsScript.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/moves/inputs.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/Hit.h"
#include "battle/units/Character.h"
#include "engine/core/space.h"
#include "framework/TimeManager.h"

// Gives the deterioration factor for a size. A size outside the three gives 0, so the hits in a
// row then take nothing off.
static float bySize(Sizes size, float small, float medium, float high) {
  return size == Sizes::Small ? small : size == Sizes::Medium ? medium : size == Sizes::High ? high : 0;
}

// --- combos that the fighter deals

int HitTaker::comboAttack() {
  // The combo expires only when it is read: if the gap since the last counted hit is longer than
  // the limit, it is ended here before the count is returned. Without a config the limit is 1.
  const float longest = FightHub::config ? FightHub::config->comboOptions.maxComboTime : 1;
  if (m_comboAttack > 0 && TimeManager::fixedTimeUnPause() - lastComboAttackTime > longest) comboAttack(0);
  return m_comboAttack;
}

// A count of 1 or more replaces the old one and restarts the gap. Otherwise a running combo ends:
// the exchange stores the new count first and hands the old one to the event. With no combo
// running nothing is fired, so ending it twice is harmless.
void HitTaker::comboAttack(int hits) {
  if (hits >= 1) {
    m_comboAttack = hits;
    lastComboAttackTime = TimeManager::fixedTimeUnPause();
  } else if (m_comboAttack > 0) FightHub::FireResetCombo(me.character, std::exchange(m_comboAttack, hits));
}

// --- temporary invincibility

bool HitTaker::isInvincable() const { return TimeManager::fixedTimeUnPause() < invincableTime; }
void HitTaker::SetInvincableEffect(float time, int flashTimes) { me.character->ShowFlashingEffect(time, flashTimes); }

void HitTaker::SetInvincable(float time, bool showEffect, int flashTimes) {
  // The new end time replaces the old one even if that was later, so a short call can cut a longer
  // invincibility.
  invincableTime = TimeManager::fixedTimeUnPause() + time;
  if (showEffect) SetInvincableEffect(time, flashTimes);
}

// --- the reaction

float HitTaker::stunSeconds(const Blow& blow) const {
  Hit& hit = *blow.hit;
  const ComboOptions& combo = FightHub::config->comboOptions;
  const float fps = float(FightHub::config->fps);
  float seconds;
  if (hit.hitStunType == HitStunType::Seconds) {
    // The default is written into the hit itself, so later uses of the same hit see 0.5 as well.
    if (hit.hitStunOnHit <= 0) hit.hitStunOnHit = 0.5f;
    seconds = std::max(hit.hitStunOnHit, combo.minHitStun);
  } else {
    // Without a fixed length, the stun is the frames left plus the advantage: 12 left and 3 more
    // give 15 frames, or 0.25 s at 60 fps. A large negative advantage still leaves one frame.
    int frames = std::max(1, hit.hitStunType == HitStunType::Frames ? toInt(hit.hitStunOnHit) : blow.framesLeft + hit.frameAdvantageOnHit);
    if (float(frames) / fps < combo.minHitStun) frames = toInt(combo.minHitStun * fps);
    seconds = float(frames) / fps;
  }
  // Taken off after the minimum was applied, so a long combo can go below minHitStun. At medium
  // size, 5 hits cost 5 * 0.02 = 0.1 s.
  if (!hit.resetPreviousHitStun) seconds -= float(comboHits) * bySize(combo.hitStunDeterioration, 0.01f, 0.02f, 0.04f);
  return std::max(seconds, 1 / fps);  // a stun of no length would never be counted down, and so never end
}

// Returns the upward push. In a juggle, each further hit lifts the fighter less.
float HitTaker::liftOf(const Blow& blow) {
  const ComboOptions& combo = FightHub::config->comboOptions;
  float lift = blow.hit->realPushForce.y;
  // A living fighter who isn't pushed upwards leaves here, so the hit doesn't count as a juggle.
  if (!blow.dead && lift <= 0) return lift;
  const float airTime = me.m_physicsScript->GetPossibleAirTime(me.controller()->Velocity().y, lift).total;
  // On the ground, a push counts as a juggle only if a fall lasting the whole air time would cover
  // at least 0.2. With a gravity of -10, 0.3 s gives 0.45 and counts, while 0.1 s gives 0.05 and
  // doesn't.
  const bool juggles = !me.grounded() || (airTime > 0 && std::abs(0.5f * me.controller()->Gravity.y * airTime * airTime) >= 0.2f);
  if (!juggles) return lift > 0 ? std::max(lift, combo.minPushForce) : lift;
  // In this mode the count follows the combo: the third hit finds 2 earlier ones, and at medium
  // size a lift of 10 becomes 10 - 10 * 2 * 0.1 = 8. In the other modes the count grows only by
  // the increment below. Many hits can turn the lift negative, which the minimum at the end
  // corrects.
  if (combo.airJuggleDeteriorationType == AirJuggleDeteriorationType::ComboHits) airJuggleHits = comboHits - 1;
  if (blow.hit->airJuggleDeterioration) lift -= lift * float(airJuggleHits) * bySize(combo.airJuggleDeterioration, 0.04f, 0.1f, 0.3f);
  ++airJuggleHits;
  return std::max(lift, combo.minPushForce);
}

// Old forces are cleared before the new one is added, or the new push would be lost too. On the
// ground a downward push is cut to 0.
void HitTaker::push(const Hit& hit, float lift) {
  me.m_physicsScript->ResetForces(hit.resetPreviousXZPush, hit.resetPreviousYPush);
  me.m_physicsScript->AddForce({hit.realPushForce.x, me.grounded() ? std::max(lift, 0.f) : lift, hit.realPushForce.z});
}

// The hit's own weight goes before the general one, and neither applies unless the character's
// physics allows it. ReleaseStun1 puts the normal weight back.
void HitTaker::weighForJuggle(const Hit& hit) {
  const ComboOptions& combo = FightHub::config->comboOptions;
  if (!me.characterInfo()->physics.fixJuggleWeight) return;
  if (hit.overrideJuggleWeight) me.m_physicsScript->ApplyNewWeight(hit.newJuggleWeight);
  else if (combo.fixJuggleWeight) me.m_physicsScript->ApplyNewWeight(combo.juggleWeight);
}

BasicPlay HitTaker::reactionPlay(const Hit& hit, const BasicMoveInfo& reaction, float speed) const {
  // The normalized speed needs a speed above 0. flyHelplessly passes 0 when there is no air time,
  // and the reaction then keeps its own speed.
  return {.blendingTime = hit.overrideHitAnimationBlend ? hit.newHitBlendingIn : -1,
          .replay = FightHub::config->hitOptions.resetAnimationOnHit,
          .autoSpeed = reaction.autoSpeed && speed > 0 ? BasicPlay::NormalizedSpeed : BasicPlay::OwnSpeed,
          .speed = speed};
}

bool HitTaker::react(const Blow& blow) {
  const Hit& hit = *blow.hit;
  const Ref<BasicMoves> basicMoves = me.m_moveSetScript->basicMoves;
  if (basicMoves->getHitHigh->invincible) me.HideHitBoxes(true);
  me.currentSubState = SubStates::Stunned;
  currentHitAnimation = basicMoves->getHitHigh->name;
  // A deadly blow asks for 9999 seconds instead of a computed stun. The final choice is made
  // further down, once it is known whether the fighter really dies.
  const float stun = blow.dead ? forGood : stunSeconds(blow) * blow.stunFactor;
  airRecoveryType = hit.overrideAirRecoveryType ? hit.newAirRecoveryType : FightHub::config->comboOptions.airRecoveryType;
  const float lift = liftOf(blow);
  weighForJuggle(hit);
  if (blow.dead) {
    me.dying.begin(blow.attacker, false);
    if (me.dying.currentDiedMoveInfo || !me.characterInfo()) return false;
  }

  const bool dies = blow.dead && me.isDead();  // false after a deadly blow: a buff has just saved the fighter
  const bool falls = dies && me.m_moveSetScript->AnimationExists(BasicMoves::DIEDFROMSTANDING);
  const Ref<BasicMoveInfo> reaction = falls ? basicMoves->diedFromStanding : basicMoves->getHitHigh;
  currentHitAnimation = reaction->name;
  // A new hit never shortens a running stun: with 0.4 s left, a hit worth 0.3 s changes nothing. A
  // fighter saved from death gets an ordinary stun here instead of the endless one.
  stunTime1 = std::max(stunTime1, blow.dead && !dies ? stunSeconds(blow) : stun);
  push(hit, lift);
  if (lift > 0 && airRecoveryType == AirRecoveryType::DontRecover) flyHelplessly(hit, reaction, lift);
  else stagger(hit, reaction, falls ? 0 : stunTime1);
  return true;
}

void HitTaker::flyHelplessly(const Hit& hit, const Ref<BasicMoveInfo>& reaction, float lift) {
  me.HideHitBoxes(true);
  // react has already set stunTime1, so the ending move sees a stun and passes on its stand-up
  // option.
  me.moves.KillCurrentMove();
  const float airTime = me.m_physicsScript->GetPossibleAirTime(lift).total;
  // The clip is stretched over the flight: a length of 1.2 in 0.6 s of air gives a speed of 2.
  const float speed = airTime > 0 ? me.m_moveSetScript->GetAnimationLengh(reaction->name) / airTime : 0;
  if (reaction->autoSpeed) stunTime2 = airTime;
  me.m_moveSetScript->PlayBasicMove(reaction, reactionPlay(hit, *reaction, speed));
}

// Plays the reaction so that it lasts this many seconds; 0: at its normal speed.
void HitTaker::stagger(const Hit& hit, const Ref<BasicMoveInfo>& reaction, float seconds) {
  // A length of 0 means normal speed, and the hit's own length must not replace it.
  if (seconds > 0 && hit.overrideHitAnimationSpeed) seconds = hit.newHitAnimationSpeedTime;
  hitAnimationSpeed = seconds > 0 ? me.m_moveSetScript->GetAnimationLengh(reaction->name) / seconds : 1;
  // ApplyStun lowers this from a third above the base speed to about a third below it: with a
  // speed of 1.5, playback goes from 2 down to 1.
  if (seconds > 0 && hit.overrideHitAcceleration) hitStunDeceleration = hitAnimationSpeed / 3;
  stunTime2 = 0;
  me.moves.KillCurrentMove();
  // A moving fighter is stunned without showing the reaction, but the death fall is played in any
  // case.
  if (!me.isMoving || reaction->name == BasicMoves::DIEDFROMSTANDING)
    me.m_moveSetScript->PlayBasicMove(reaction, reactionPlay(hit, *reaction, hitAnimationSpeed));
}

// Replaces all current forces by the predefined push and lays the fighter down. The stun times
// aren't touched: the caller gets the total, such as 0.8 + 1.2 = 2.
float HitTaker::AdjustKnockdownVariables(const SubKnockdownOptions& options) {
  me.m_physicsScript->ResetForces(true, true);
  me.m_physicsScript->AddForce(options.predefinedPushForce);
  me.currentState = PossibleStates::Down;
  return options.standUpTime + options.knockedOutTime;
}

// --- the countdown of a stun

float HitTaker::realStunTime() const { return stunTime1 + stunTime2 + (me.frozen() ? 0.5f : 0); }

void HitTaker::ApplyStun() {
  // The time left for a combo runs only outside a stun, or while frozen or dead. Hits that land
  // during a running stun therefore stay in the same combo.
  if (realStunTime() <= 0 || me.frozen() || me.isDead()) {
    if (comboHits > 0) lastComboHitTime = std::max(0.f, lastComboHitTime - me.deltaTime);
    if (lastComboHitTime <= 0) comboHits = 0;
    return;
  }
  const bool stunned = me.currentSubState == SubStates::Stunned;
  const bool helpless =
      stunned && airRecoveryType == AirRecoveryType::DontRecover && !me.grounded() && me.currentState != PossibleStates::Down;
  // In helpless flight stunTime2 is refilled with one step each time, so the stun can't end before
  // the fighter lands or lies down.
  stunTime2 = helpless ? me.deltaTime : std::max(0.f, stunTime2 - me.deltaTime);
  stunTime1 = std::max(0.f, stunTime1 - me.deltaTime);
  // A move has ended the stunned state, but its time still runs. When it is over, only the lighter
  // release is needed.
  if (!stunned && !me.blockStunned) {
    if (realStunTime() <= 0) ReleaseStun2();
    return;
  }
  // noDeceleration lies far below this limit, so the speed stays untouched unless a hit has set a
  // deceleration.
  if (hitStunDeceleration > hitAnimationSpeed / -3 && !me.moves.currentMove) {
    hitStunDeceleration -= me.deltaTime;
    me.m_moveSetScript->SetAnimationNormalizedSpeed(currentHitAnimation, hitAnimationSpeed + hitStunDeceleration);
  }
  // This must come before the check for the end, because standing up can add stun time and so
  // delay the release.
  if (!me.moves.currentMove && !currentHitAnimation.empty() && me.grounded() && me.currentState == PossibleStates::Down) standUp();
  if (realStunTime() <= 0) ReleaseStun1();
}

// Lets the fighter stand up, but not while still sliding.
void HitTaker::standUp() {
  const Vec3 slide = space::flat(me.controller()->Velocity());
  // The squared speed is compared, so the limit is a speed of about 0.32.
  if (slide.dot(slide) > 0.1f) {
    // One more step of stun keeps the fighter from being released during the slide. The next step
    // tries again.
    if (realStunTime() < me.deltaTime) stunTime2 = std::max(stunTime2, me.deltaTime);
    return;
  }
  if (me.m_moveSetScript->IsAnimationPlaying(BasicMoves::IDLE)) return;
  me.m_moveSetScript->PlayBasicMove(me.m_moveSetScript->basicMoves->idle);
  stunTime2 = std::max(stunTime2, FightHub::config->knockDownOptions.air.standUpTime);
  me.currentState = PossibleStates::StandUp;
}

// The count is cleared directly, so no combo event is fired, unlike with comboAttack(0).
void HitTaker::reset() {
  m_comboAttack = 0;
  invincableTime = 0;
  isAirRecovering = false;
}

// Also ends the combo that this fighter deals, and that does fire the event if one was running.
void HitTaker::forgetHits() {
  currentHit = nullptr;
  currentHitAnimation.clear();
  me.blockStunned = false;
  stunTime1 = stunTime2 = lastComboHitTime = comboDamage = comboHitDamage = 0;
  comboHits = airJuggleHits = 0;
  comboAttack(0);
}

void HitTaker::ReleaseStun1() {
  if (me.currentSubState != SubStates::Stunned && !me.blockStunned) return;
  // Must be asked before recover, which clears the animation name and changes the state. A
  // player's fighter gets half a second of invincibility after getting up.
  if (me.currentState == PossibleStates::StandUp && me.character->isPlayer() && !currentHitAnimation.empty()) SetInvincable(0.5f, true, 1);
  me.currentSubState = SubStates::Resting;
  recover(true);
  me.moves.ReleaseAllowPushBack();
  me.m_physicsScript->ResetWeight();
  me.translateInputs(me.fightHubController);
  me.HideHitBoxes(false);
}

// A move that is already running keeps its own state: then only the hits are forgotten.
void HitTaker::ReleaseStun2() { recover(!me.moves.currentMove); }

void HitTaker::recover(bool standsUp) {
  forgetHits();
  // Refilled only when both values are used up, so a recovery in progress isn't started again.
  if (me.character->currentHitRecover() <= 0 && me.character->HitRecoverTime() <= 0)
    me.character->currentHitRecover(float(me.character->HitRecover()));
  if (!standsUp) return;
  standUpOverride = StandUpOptions::None;
  // In the air the state stays as it is, and the fighter is only marked as recovering.
  isAirRecovering = !me.grounded();
  if (me.grounded()) me.currentState = PossibleStates::Stand;
}

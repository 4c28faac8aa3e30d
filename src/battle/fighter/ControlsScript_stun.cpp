// Staggering under a hit, and getting over it.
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

// Turns a blow into a stagger, counts it down and gets the fighter over it. react works out stun,
// lift and weight, pushes the body and plays either a helpless flight or a stagger. ApplyStun then
// wears down stunTime1, the hit's own stun, and stunTime2, the extra for flight and getting up,
// until ReleaseStun1 or ReleaseStun2 clears up. comboHits and airJuggleHits make later hits weaker
// through the factors chosen here; a size other than the three gives 0. The combo he deals and his
// invincibility are measured against TimeManager's clock instead.
static float bySize(Sizes size, float small, float medium, float high) {
  return size == Sizes::Small ? small : size == Sizes::Medium ? medium : size == Sizes::High ? high : 0;
}

// --- the hits that he deals in a row

int ControlsScript::comboAttack() {
  // Reading the count may also end it: once the last hit is older than maxComboTime, the combo is
  // reset here and 0 is returned.
  const float longest = FightHub::config ? FightHub::config->comboOptions.maxComboTime : 1;
  if (m_comboAttack > 0 && TimeManager::fixedTimeUnPause() - lastComboAttackTime > longest) comboAttack(0);
  return m_comboAttack;
}

void ControlsScript::comboAttack(int hits) {
  if (hits >= 1) {
    m_comboAttack = hits;
    // The old count goes out with the event and the new one is already stored when it fires. After
    // 5 hits comboAttack(0) reports 5; a second call reports nothing.
    lastComboAttackTime = TimeManager::fixedTimeUnPause();
  } else if (m_comboAttack > 0) FightHub::FireResetCombo(character, std::exchange(m_comboAttack, hits));
}

// --- invincible for a while

bool ControlsScript::isInvincable() const { return TimeManager::fixedTimeUnPause() < invincableTime; }
void ControlsScript::SetInvincableEffect(float time, int flashTimes) { character->ShowFlashingEffect(time, flashTimes); }

void ControlsScript::SetInvincable(float time, bool showEffect, int flashTimes) {
  // The end is set anew, not added to: 0.5 s given while 2 s are running leaves 0.5 s.
  invincableTime = TimeManager::fixedTimeUnPause() + time;
  if (showEffect) SetInvincableEffect(time, flashTimes);
}

// --- the reaction

float ControlsScript::stunSeconds(const Blow& blow) const {
  Hit& hit = *blow.hit;
  const ComboOptions& combo = FightHub::config->comboOptions;
  const float fps = float(FightHub::config->fps);
  float seconds;
  if (hit.hitStunType == HitStunType::Seconds) {
    // The default is written into the hit itself, so later readers of this hit see 0.5 as well.
    if (hit.hitStunOnHit <= 0) hit.hitStunOnHit = 0.5f;
    seconds = std::max(hit.hitStunOnHit, combo.minHitStun);
  } else {
    // Unless given in frames, the stun is the blow's framesLeft plus the advantage: 12 + 3 = 15
    // frames, or 0.25 s at 60 fps. A strongly negative advantage still leaves 1 frame.
    int frames = std::max(1, hit.hitStunType == HitStunType::Frames ? toInt(hit.hitStunOnHit) : blow.framesLeft + hit.frameAdvantageOnHit);
    if (float(frames) / fps < combo.minHitStun) frames = toInt(combo.minHitStun * fps);
    seconds = float(frames) / fps;
  }
  // Taken off after the minimum was applied, so a long combo may go below minHitStun. With 0.5 s,
  // 10 hits and Medium, 0.5 - 10 * 0.02 = 0.3 s remain.
  if (!hit.resetPreviousHitStun) seconds -= float(comboHits) * bySize(combo.hitStunDeterioration, 0.01f, 0.02f, 0.04f);
  return std::max(seconds, 1 / fps);  // a stun of no length would never be counted down, and so never end
}

// The upward push: each hit of a juggle lifts him less.
float ControlsScript::liftOf(const Blow& blow) {
  const ComboOptions& combo = FightHub::config->comboOptions;
  float lift = blow.hit->realPushForce.y;
  // A living fighter who is not pushed upwards keeps the value, and the hit does not count for the
  // juggle.
  if (!blow.dead && lift <= 0) return lift;
  const float airTime = m_physicsScript->GetPossibleAirTime(controller()->Velocity().y, lift).total;
  // On the ground the push counts as a juggle if it would carry him far enough: gravity 20 and 0.1
  // s give 0.1, too little, while 0.2 s give 0.4.
  const bool juggles = !grounded() || (airTime > 0 && std::abs(0.5f * controller()->Gravity.y * airTime * airTime) >= 0.2f);
  if (!juggles) return lift > 0 ? std::max(lift, combo.minPushForce) : lift;
  // In this mode the count follows the combo, so its first hit has 0 before it and loses nothing;
  // otherwise airJuggleHits keeps its own count until forgetHits.
  if (combo.airJuggleDeteriorationType == AirJuggleDeteriorationType::ComboHits) airJuggleHits = comboHits - 1;
  // A lift of 10 with 3 hits before it and Medium becomes 10 - 10 * 3 * 0.1 = 7. Many hits could
  // make it negative, which the minimum below catches.
  if (blow.hit->airJuggleDeterioration) lift -= lift * float(airJuggleHits) * bySize(combo.airJuggleDeterioration, 0.04f, 0.1f, 0.3f);
  ++airJuggleHits;
  return std::max(lift, combo.minPushForce);
}

void ControlsScript::push(const Hit& hit, float lift) {
  // Old forces are dropped before the new one is added, or the push would be wiped out with them.
  // On the ground a downward lift is cut to 0.
  m_physicsScript->ResetForces(hit.resetPreviousXZPush, hit.resetPreviousYPush);
  m_physicsScript->AddForce({hit.realPushForce.x, grounded() ? std::max(lift, 0.f) : lift, hit.realPushForce.z});
}

// The hit's own weight goes before the general one. It stays on until ResetWeight, called when the
// stun is released or a new move starts.
void ControlsScript::weighForJuggle(const Hit& hit) {
  const ComboOptions& combo = FightHub::config->comboOptions;
  if (!characterInfo()->physics.fixJuggleWeight) return;
  if (hit.overrideJuggleWeight) m_physicsScript->ApplyNewWeight(hit.newJuggleWeight);
  else if (combo.fixJuggleWeight) m_physicsScript->ApplyNewWeight(combo.juggleWeight);
}

BasicPlay ControlsScript::reactionPlay(const Hit& hit, const BasicMoveInfo& reaction, float speed) const {
  return {.blendingTime = hit.overrideHitAnimationBlend ? hit.newHitBlendingIn : -1,
          .replay = FightHub::config->hitOptions.resetAnimationOnHit,
          .autoSpeed = reaction.autoSpeed && speed > 0 ? BasicPlay::NormalizedSpeed : BasicPlay::OwnSpeed,
          .speed = speed};
}

// The order matters: lift and weight are worked out before dying begins, and stunTime1 is set
// before the current move is killed, so that KillCurrentMove sees him stunned. False means that
// dying has taken over or no character info is left, and no reaction was played.
bool ControlsScript::react(const Blow& blow) {
  const Hit& hit = *blow.hit;
  const Ref<BasicMoves> basicMoves = m_moveSetScript->basicMoves;
  if (basicMoves->getHitHigh->invincible) HideHitBoxes(true);
  currentSubState = SubStates::Stunned;
  currentHitAnimation = basicMoves->getHitHigh->name;
  const float stun = blow.dead ? forGood : stunSeconds(blow) * blow.stunFactor;
  airRecoveryType = hit.overrideAirRecoveryType ? hit.newAirRecoveryType : FightHub::config->comboOptions.airRecoveryType;
  const float lift = liftOf(blow);
  weighForJuggle(hit);
  if (blow.dead) {
    beginDying(blow.attacker, false);
    if (currentDiedMoveInfo || !characterInfo()) return false;
  }

  const bool dies = blow.dead && isDead();  // unless a buff has just saved him
  const bool falls = dies && m_moveSetScript->AnimationExists(BasicMoves::DIEDFROMSTANDING);
  const Ref<BasicMoveInfo> reaction = falls ? basicMoves->diedFromStanding : basicMoves->getHitHigh;
  currentHitAnimation = reaction->name;
  // A shorter new stun does not cut a longer one still running. If he was saved from death, the
  // endless stun is replaced by the hit's ordinary one.
  stunTime1 = std::max(stunTime1, blow.dead && !dies ? stunSeconds(blow) : stun);
  push(hit, lift);
  if (lift > 0 && airRecoveryType == AirRecoveryType::DontRecover) flyHelplessly(hit, reaction, lift);
  else stagger(hit, reaction, falls ? 0 : stunTime1);
  return true;
}

void ControlsScript::flyHelplessly(const Hit& hit, const Ref<BasicMoveInfo>& reaction, float lift) {
  HideHitBoxes(true);
  KillCurrentMove();
  const float airTime = m_physicsScript->GetPossibleAirTime(lift).total;
  // The clip is stretched over the flight: 1.2 s of clip in 0.6 s of air play at speed 2.
  const float speed = airTime > 0 ? m_moveSetScript->GetAnimationLengh(reaction->name) / airTime : 0;
  if (reaction->autoSpeed) stunTime2 = airTime;
  m_moveSetScript->PlayBasicMove(reaction, reactionPlay(hit, *reaction, speed));
}

// The clip is fitted into so many seconds; 0: it keeps its pace.
void ControlsScript::stagger(const Hit& hit, const Ref<BasicMoveInfo>& reaction, float seconds) {
  if (seconds > 0 && hit.overrideHitAnimationSpeed) seconds = hit.newHitAnimationSpeedTime;
  // A clip of 0.8 s fitted into 0.4 s runs at speed 2.
  hitAnimationSpeed = seconds > 0 ? m_moveSetScript->GetAnimationLengh(reaction->name) / seconds : 1;
  if (seconds > 0 && hit.overrideHitAcceleration) hitStunDeceleration = hitAnimationSpeed / 3;
  stunTime2 = 0;
  KillCurrentMove();
  // While he is moving the clip is left out, except for the fall into death.
  if (!isMoving || reaction->name == BasicMoves::DIEDFROMSTANDING)
    m_moveSetScript->PlayBasicMove(reaction, reactionPlay(hit, *reaction, hitAnimationSpeed));
}

// Throws him down with the preset push in place of the old forces, and returns how long he lies
// and gets up; the stun times are not touched here.
float ControlsScript::AdjustKnockdownVariables(const SubKnockdownOptions& options) {
  m_physicsScript->ResetForces(true, true);
  m_physicsScript->AddForce(options.predefinedPushForce);
  currentState = PossibleStates::Down;
  return options.standUpTime + options.knockedOutTime;
}

// --- the countdown

float ControlsScript::realStunTime() const { return stunTime1 + stunTime2 + (frozen() ? 0.5f : 0); }

void ControlsScript::ApplyStun() {
  // No countdown now. The combo on him is remembered until lastComboHitTime has run out, then
  // comboHits starts again from 0.
  if (realStunTime() <= 0 || frozen() || isDead()) {
    if (comboHits > 0) lastComboHitTime = std::max(0.f, lastComboHitTime - deltaTime);
    if (lastComboHitTime <= 0) comboHits = 0;
    return;
  }
  const bool stunned = currentSubState == SubStates::Stunned;
  const bool helpless = stunned && airRecoveryType == AirRecoveryType::DontRecover && !grounded() && currentState != PossibleStates::Down;
  // While he flies helplessly stunTime2 is held at one step, so the sum cannot reach zero before
  // he lands or is down, even with stunTime1 used up.
  stunTime2 = helpless ? deltaTime : std::max(0.f, stunTime2 - deltaTime);
  stunTime1 = std::max(0.f, stunTime1 - deltaTime);
  // He is no longer staggering, for instance because a move has started, so the rest of the time
  // just runs out.
  if (!stunned && !blockStunned) {
    if (realStunTime() <= 0) ReleaseStun2();
    return;
  }
  // Slows the clip bit by bit. For a speed of 1.5 the extra goes from 0.5 down to about -0.5, so
  // the clip runs from 2 to about 1.
  if (hitStunDeceleration > hitAnimationSpeed / -3 && !currentMove) {
    hitStunDeceleration -= deltaTime;
    m_moveSetScript->SetAnimationNormalizedSpeed(currentHitAnimation, hitAnimationSpeed + hitStunDeceleration);
  }
  // Before the final check, because standUp may lengthen stunTime2 and put off the release.
  if (!currentMove && !currentHitAnimation.empty() && grounded() && currentState == PossibleStates::Down) standUp();
  if (realStunTime() <= 0) ReleaseStun1();
}

// Not while he still slides.
void ControlsScript::standUp() {
  const Vec3 slide = space::flat(controller()->Velocity());
  if (slide.dot(slide) > 0.1f) {
    // One more step of stun is kept, or he would be released while still sliding.
    if (realStunTime() < deltaTime) stunTime2 = std::max(stunTime2, deltaTime);
    return;
  }
  if (m_moveSetScript->IsAnimationPlaying(BasicMoves::IDLE)) return;
  m_moveSetScript->PlayBasicMove(m_moveSetScript->basicMoves->idle);
  stunTime2 = std::max(stunTime2, FightHub::config->knockDownOptions.air.standUpTime);
  currentState = PossibleStates::StandUp;
}

void ControlsScript::forgetHits() {
  currentHit = nullptr;
  currentHitAnimation.clear();
  blockStunned = false;
  stunTime1 = stunTime2 = lastComboHitTime = comboDamage = comboHitDamage = 0;
  comboHits = airJuggleHits = 0;
  // The combo he was dealing ends too, and its reset is announced if there was one.
  comboAttack(0);
}

void ControlsScript::ReleaseStun1() {
  if (currentSubState != SubStates::Stunned && !blockStunned) return;
  // Has to come before recover, which clears currentHitAnimation and may change the state tested
  // here.
  if (currentState == PossibleStates::StandUp && character->isPlayer() && !currentHitAnimation.empty()) SetInvincable(0.5f, true, 1);
  currentSubState = SubStates::Resting;
  recover(true);
  ReleaseAllowPushBack();
  m_physicsScript->ResetWeight();
  translateInputs(fightHubController);
  HideHitBoxes(false);
}

// With a move running, the hits are forgotten but his state is left to that move.
void ControlsScript::ReleaseStun2() { recover(!currentMove); }

void ControlsScript::recover(bool toHisFeet) {
  forgetHits();
  // The recovery is filled up just when both values are used up, so one still running is not
  // started over.
  if (character->currentHitRecover() <= 0 && character->HitRecoverTime() <= 0) character->currentHitRecover(float(character->HitRecover()));
  if (!toHisFeet) return;
  standUpOverride = StandUpOptions::None;
  // In the air he keeps his state and is marked as recovering; on the ground he stands at once.
  isAirRecovering = !grounded();
  if (grounded()) currentState = PossibleStates::Stand;
}

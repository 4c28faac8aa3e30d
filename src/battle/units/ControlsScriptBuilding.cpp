/*
 * Runs a fighter's controls for each step and takes it through a hit, from counter moves to death.
 * A hit passes through GetHit, which stops at a counter move or hands over to help or takeBlow;
 * takeBlow wears down poise, lets the current move absorb or give way, applies damage and may end
 * in stagger. The Blow object carries the interim results between these steps, so their order
 * matters. A death continues in DiedDestory, a routine that waits for landing and the clip before
 * it reports the fighter as destroyed.
 */
#include "battle/units/ControlsScriptBuilding.h"

#include "battle/buffs/BuffController.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/hits/damage.h"
#include "battle/movement/CharacterController.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveReader.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/moves/inputs.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/Hit.h"
#include "battle/units/Character.h"
#include "stage/models/MecanimControl.h"

DESCRIBE("M.ControlsScriptBuilding", ControlsScriptBuilding, ControlsScript);

// Moves are resolved before input and idle are looked at, so idle can't replace a move that starts
// in this step. ReadMove then works on whatever move is current, and stun comes last.
void ControlsScriptBuilding::DoFixedUpdate(float seconds) {
  deltaTime = seconds;
  moves.ResolveMove();
  translateInputs(fightHubController);
  followRootMotion();
  if (mayReturnToIdle()) PlayIdle();
  playRestingClips();
  countDownParry();
  m_moveSetScript->UpdateCurrentBasicMove();
  ReadMove(moves.currentMove);
  controller()->ignoreOtherController = realIgnoreCollisionMass();
  hits.ApplyStun();
}

void ControlsScriptBuilding::GetHit(const Ref<StageObject>& fromAttack, const HitPayload& data) {
  Blow blow(fromAttack, data);
  // A hit on a fighter that isn't activated is ignored without any trace.
  if (!blow.attacker || !blow.hit || !character->isActivated) return;
  const MoveHold hold(blow.move);
  const Hit& hit = *blow.hit;
  blow.numberPart = BodyPart::head;
  // Reset for each hit, because stagger sets a deceleration only in some cases and an earlier one
  // would carry over.
  hits.hitStunDeceleration = HitTaker::noDeceleration;
  hits.currentHit = blow.hit;
  // A counter that swallows the impact ends here, before damage, pull-in or effects.
  if (counters(hit)) return;
  hits.bindDamage(blow);
  hits.beginPullIn(blow);
  // Only a first choice: a poise break or the move's armor can still replace this effect.
  blow.effect = hit.overrideHitEffects ? hit.currentHitEffect() : FightHub::config->hitOptions.of(hit.hitStrength);
  if (hit.hitConfirmType == HitConfirmType::HelpOrBuff) hits.takeHelp(blow);
  else takeBlow(blow);
}

bool ControlsScriptBuilding::counters(const Hit& hit) {
  if (!moves.currentMove) return false;
  const Ref<HitBox> struck = m_hitBoxesScript ? m_hitBoxesScript->GetStrokeHitBox() : nullptr;
  const auto matches = [&](const FrameLink& link) {
    if (link.counterMoveType == CounterMoveType::SpecificMove) return link.counterMoveFilterName == moves.currentMove->moveName;
    // Strength, hit box and hit type must all fit, each with its own wildcard. With no struck box,
    // only a link that accepts any box can match.
    return (link.anyHitStrength || link.hitStrength == hit.hitStrength) &&
           (link.anyStrokeHitBox || (struck && link.hitBoxType == struck->type)) && (link.anyHitType || link.hitType == hit.hitType);
  };
  for (FrameLink& link : moves.currentMove->frameLinks) {
    if (link.linkType != LinkType::CounterMove || !link.holds(moves.currentMove->currentFrame) || !matches(link)) continue;
    // The move becomes cancelable even if the hit goes on. Only a link with disableHitImpact ends
    // the search; otherwise later links are still marked.
    link.counterCancelable = true;
    moves.currentMove->cancelable(true);
    if (link.disableHitImpact) return true;
  }
  return false;
}

void ControlsScriptBuilding::takeBlow(Blow& blow) {
  Hit& hit = *blow.hit;
  const bool wasDead = blow.dead = isDead();
  // Kept from before the blow: the poise tells a fresh break from an old one, the life gives the
  // real loss.
  const float poiseBefore = character->currentHitRecover(), lifeBefore = character->currentLifePoints();
  hits.currentHitAnimation = m_moveSetScript->basicMoves->getHitHigh->name;
  if (grounded() && m_moveSetScript->basicMoves->getHitHigh->invincible) HideHitBoxes(true);

  hits.tellBuffsBefore(blow);
  blow.armored = character->armored() || hits.hasBuffArmor(hit);
  blow.immune = hits.isImmuneTo(hit);
  // Immunity rules out a critical hit.
  hit.buffCrit = blow.crit = BattleUtility::CalculateCrit(hit, *character) && !blow.immune;
  hit.buffMiss = false;
  if (blow.crit) blow.attacker->buff->CritUpdate(blow.attacker, character, hit, wasDead, 0);
  const DamageResult result = BattleUtility::CalculateTheDamage(hit, *character, blow.crit);
  blow.damage = result.damage;
  // A miss leaves before poise, life or the current move is touched.
  if (result.miss) return hits.miss(blow);

  hit.currentDamageOnHit = blow.immune ? 0 : result.damage;
  const bool poiseLeft = poiseHolds(blow, result.hitRecover < 0 ? blow.attacker->hitRecoverAttack() : result.hitRecover, poiseBefore);
  const float damageFactor = meetMove(blow, poiseLeft);
  hits.showHit(blow);
  // The minimum applies before the factor, so armor can go below it: damage 2 with a minimum of 5
  // and a factor of 0.8 gives 4.
  blow.damage = blow.immune ? 0 : damageFactor * std::max(hit.currentDamageOnHit, FightHub::config->comboOptions.minDamage);
  hits.countCombos(blow, blow.move && blow.move->moveName.starts_with("Skill"));
  dying.isDead(blow.dead = hits.DamageMe(blow.damage, hit.doesntKill));
  // Measured from the life points, as the loss can differ from the damage dealt.
  blow.lifeLost = lifeBefore - character->currentLifePoints();
  hits.tellBuffsAfter(blow, blow.lifeLost);
  hit.reduceHp += blow.lifeLost;
  // Only the blow that kills is rewarded, not later ones on a dead fighter.
  if (blow.dead && !wasDead) hits.rewardKill(blow, blow.move);
  FightHub::FireOnCharacterHit(blow.attacker, character, blow.immune, blow.move ? blow.move->moveType : MoveType::Default, blow.damage);
  if (blow.damage > 0 || blow.immune) {
    AddRage(characterInfo()->rageOnHurt);
    hits.postHitScore(blow);
    hits.postHitInfo(blow, false);
    hits.addSkillBuffs(blow);
    for (const int id : hit.damageValue.BuffIds()) hits.addBuff(blow, buffOfSkill(blow.move, id), SourceType::Hit);
  }
  characterInfo()->lastDamageValue = blow.damage;
  hits.OnHurt(blow.attacker->characterInfo, characterInfo());
  hits.spare(blow);
  hits.stopHit(blow);

  // meetMove may just have killed the move, so this relies on IsInCancelableFrame being true for
  // null.
  const bool moveGivesWay = MoveInfo::IsInCancelableFrame(moves.currentMove) || !moves.currentMove->hitAnimationOverride;
  if (blow.dead || (!blow.armored && !poiseLeft && moveGivesWay)) stagger(blow, wasDead);
}

bool ControlsScriptBuilding::poiseHolds(Blow& blow, int wear, float poiseBefore) {
  // Poise 30 with a wear of 12 leaves 18 and holds; a wear of 30 leaves 0 and breaks.
  character->currentHitRecover(character->currentHitRecover() - float(wear));
  if (character->currentHitRecover() > 0) {
    character->WhiteShine();
    return true;
  }
  character->RedShine();
  // Only the blow that takes poise from above 0 shows the breaker effect.
  if (poiseBefore > 0 && characterInfo()->useHitRecoverBreakerEffect) blow.effect = characterInfo()->hitRecoverBreakerEffect;
  return false;
}

// Decides whether the current move absorbs the hit, goes on in spite of it, or is stopped. Returns a factor for the damage.
float ControlsScriptBuilding::meetMove(Blow& blow, bool poiseLeft) {
  if (MoveInfo::IsInCancelableFrame(moves.currentMove)) return 1;
  ArmorOptions& armor = moves.currentMove->armorOptions;
  // Each absorbed hit uses up one of the move's absorptions. A damageAbsorption of 30 gives a
  // factor of 0.7.
  if (!blow.hit->armorBreaker && armor.hitAbsorption >= 1 && armor.holds(moves.currentMove->currentFrame)) {
    --armor.hitAbsorption;
    if (!poiseLeft && armor.overrideHitEffects) blow.effect = armor.hitEffects;
    blow.armored = true;
    return 1 - float(armor.damageAbsorption) * 0.01f;
  }
  if (poiseLeft || moves.currentMove->hitAnimationOverride) return 1;

  const CounterHitOptions& counter = FightHub::config->counterHitOptions;
  // Read before the move is killed, since it depends on the move's frame data. An increase of 50
  // for stun gives 1.5, one of 20 for damage gives 1.2.
  const bool counterHit = counter.counts(moves.currentMove->currentFrameData);
  moves.SetStoredMove(nullptr);
  moves.KillCurrentMove();
  if (!counterHit) return 1;
  blow.stunFactor = 1 + counter.hitStunIncrease * 0.01f;
  return 1 + counter.damageIncrease * 0.01f;
}

void ControlsScriptBuilding::stagger(const Blow& blow, bool wasDead) {
  const Hit& hit = *blow.hit;
  const BasicMoves& basic = *m_moveSetScript->basicMoves;
  currentSubState = SubStates::Stunned;
  hits.airRecoveryType = hit.overrideAirRecoveryType ? hit.newAirRecoveryType : FightHub::config->comboOptions.airRecoveryType;
  float time = blow.dead ? HitTaker::forGood : hits.stunSeconds(blow) * blow.stunFactor;
  if (blow.dead) dying.begin(blow.attacker, wasDead);
  if (blow.dead && !isDead()) return;  // a buff has saved it

  // On the ground the death clip plays only if it exists; in the air it is chosen regardless.
  const bool falls = blow.dead && (!grounded() || basic.diedFromStanding->clip1);
  const Ref<BasicMoveInfo> reaction = falls ? basic.diedFromStanding : basic.getHitHigh;
  hits.currentHitAnimation = reaction->name;
  hits.hitAnimationSpeed = 0;
  if (grounded()) {
    const float length = hit.overrideHitAnimationSpeed ? hit.newHitAnimationSpeedTime : time;
    // Fits the clip to the stun: a clip of 0.9 seconds over 0.6 plays at 1.5. Falling, or a length
    // of 0 or less, gives 1.
    hits.hitAnimationSpeed = falls || length <= 0 ? 1 : m_moveSetScript->GetAnimationLengh(hits.currentHitAnimation) / length;
    if (!falls && hit.overrideHitAcceleration) hits.hitStunDeceleration = hits.hitAnimationSpeed / 3;
    hits.stunTime2 = 0;
    moves.KillCurrentMove();
  } else {
    if (hits.airRecoveryType == AirRecoveryType::CantMove && hit.instantAirRecovery) time = 0.001f;
    HideHitBoxes(true);
  }
  // A shorter stun never cuts a longer one: with 0.8 left, a new 0.3 keeps 0.8.
  hits.stunTime1 = std::max(hits.stunTime1, time);
  m_moveSetScript->PlayBasicMove(reaction, hits.reactionPlay(hit, *reaction, hits.hitAnimationSpeed));
}

// The units are taken by value, so the routine's copies outlast its waits. A fighter already dead
// isn't reported as died again.
Routine ControlsScriptBuilding::DiedDestory(Unit die, Unit killer, bool alreadyDead) {
  constexpr double breath = 0.1;
  if (dying.buffsSave(die)) co_return;
  if (!alreadyDead) {
    die->DespawnAI();
    FightHub::FireOnCharacterDied(die, killer, false);
  }
  co_await seconds(breath);
  while (!grounded() && !character->isFixed()) co_await frame();
  co_await seconds(breath);
  const Ref<AnimationData> clip = m_moveSetScript->GetCurrentAnimationData();
  // Waits until the clip stops, reaches its end or has played once; without a clip there is no
  // wait.
  while (clip && clip->clip && m_moveSetScript->IsAnimationPlaying(clip->clipName) && clip->normalizedTime < 1 && clip->timesPlayed < 1)
    co_await frame();
  co_await seconds(breath);
  // The buffs get their last turn before the destroy event goes out.
  character->buff->AfterDiedUpdate(die);
  FightHub::FireOnCharacterDestroy(die, 0);
}

/*
 * Runs a stage object that strikes by its own clock. Open and Close switch it on and off, and
 * DoUpdate, called at each fixed step or by an outside controller, starts an attack when one is
 * due and advances the current move through ReadMove. Each attack works on a fresh instance of
 * attackMove, held in curMove until KillCurrentMove clears its effects and lets it go. Hits arrive
 * in GetHit and can lead to DoDie, which the keg uses to set off its own attack.
 */
#include "battle/level/BaseTrap.h"

#include "assets/LoadManager.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/hits/PullIn.h"
#include "battle/hits/effects.h"
#include "battle/moves/MoveReader.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/dice.h"
#include "engine/io/hash.h"
#include "engine/motion/animator.h"
#include "engine/physics/body.h"
#include "engine/scene/loop.h"
#include "engine/world/particles.h"
#include "services/ConstUtility.h"

DESCRIBE("M.Battle.BaseTrap", BaseTrap, Breakable, attackMove, activeOnStart, autoExecute, executeAttack, canAttack, attackInterval,
         maxAttackInterval, randomInterval, keepLastFrame_Attack, stateIdle, stateHit, stateDied, trapParticle, diedEffect, Open, Close,
         Reset, DoAttack);
DESCRIBE("M.Battle.ObstaclesBoom", ObstaclesBoom, BaseTrap);

void BaseTrap::onCreate() {
  Breakable::onCreate();
  SetLayer("TrapObject");
  isActivated = activeOnStart;
}

void BaseTrap::onStart() {
  Breakable::onStart();
  Initialize();
  if (autoExecute) Open();
}

void BaseTrap::onEnable() {
  // The first enabling comes before onStart, which opens the trap itself once its parts are found.
  // Later ones get a new guid and open it here.
  if (isStart) guid = ::guid();
  Breakable::onEnable();
  if (isStart && autoExecute) Open();
}

void BaseTrap::onFixed() {
  if (isActivated && !overrideUpdate) DoUpdate(loop.fixedStep);
}

void BaseTrap::onDestroy() {
  KillCurrentMove();
  Breakable::onDestroy();
}

void BaseTrap::Initialize() {
  FindParts();
  FillLife();
  if (const Ref<Body> body = object().get<Body>()) body->useGravity = false;
  if (animator && !animator->animation) animator->animation = LoadManager::LoadResources<Animation>("MC_Controller");
}

void BaseTrap::Open() {
  isActivated = true;
  // Puts the due time behind the attack clock, so the trap strikes at its next update and doesn't
  // wait for an interval first.
  nextAttackTime = 0;
}

void BaseTrap::Close() {
  if (!std::exchange(isActivated, false)) return;
  KillCurrentMove();
  PlayAnimation(stateIdle);
}

// Leaves the trap closed. Open has to follow before it attacks again.
void BaseTrap::Reset() {
  isActivated = IsDied = false;
  attackTime = animeTime = 0;
  FillLife();
}

void BaseTrap::ResetLocalPos() {
  if (const Ref<Body> body = object().get<Body>()) body->velocity = {};
  object().local.position = {};
}

// --- attacking

void BaseTrap::DoUpdate(float deltaTime) {
  if (executeAttack) {
    attackTime += deltaTime;
    if (nextAttackTime <= attackTime && canAttack && !(keepLastFrame_Attack && curMove)) {
      // Counted from the present clock, not from the time that was due, so attacks held back by
      // canAttack don't follow in a burst. With an interval of 2, an attack at 5.02 puts the next
      // at 7.02.
      nextAttackTime = attackTime + (randomInterval ? Dice::between(attackInterval, maxAttackInterval) : attackInterval);
      DoAttack();
    }
    if (curMove) ReadMove(deltaTime);
  }
  // Returns to idle after a passing state such as a hit. A running move and the death pose are
  // left alone.
  if (!curMove && !IsDied && animator && !animator->is(stateIdle) && animator->normalizedTime() >= 1) PlayAnimation(stateIdle);
}

void BaseTrap::DoAttack() {
  if (trapParticle)
    for (const Ref<Particles>& particles : trapParticle->allBelow<Particles>()) particles->Play();
  if (!attackMove) return;
  // A move that is still running must be ended before curMove is replaced, or its effects would
  // stay behind.
  KillCurrentMove();
  curMove = MoveSetScript::InstantiateMove(nullptr, attackMove);
  currentMoveName(curMove->moveName);
  animeTime = 0;
  if (curMove->animationClip) SetAttackAnime(curMove->animationClip);
}

// Plays the clip. If the animator has no state of its name, one of five spare states plays it.
void BaseTrap::SetAttackAnime(const Ref<AnimationClip>& clip) {
  constexpr int borrowedStates = 5;
  if (!animator || animator->HasState(clip->name)) return PlayAnimation(clip->name);
  // The states take turns, so a new clip doesn't replace the one that was just playing. The sixth
  // borrowed clip uses State0 again.
  const std::string state = "State" + text(statePollIndex++ % borrowedStates);
  animator->SetOverride(state, clip);
  PlayAnimation(state);
}

void BaseTrap::ReadMove(float deltaTime) {
  constexpr float withoutClip = 30;
  // This reference keeps the move alive to the end of the method, even if a step of the reader
  // leads to KillCurrentMove.
  const Ref<MoveInfo> move = curMove;
  // Time is counted in frames: a clip of 30 frames a second advances by .6 in a step of .02
  // seconds.
  animeTime += deltaTime * (move->animationClip ? move->animationClip->frameRate : withoutClip);
  move->currentFrame = toInt(animeTime);
  MoveReader reader(this, move, deltaTime);
  reader.visibility();
  reader.projectiles();
  reader.particles();
  reader.shakes();
  reader.sounds();
  reader.hits();
  if (!reader.ended() && move->currentFrame >= move->totalFrames && !keepLastFrame_Attack) KillCurrentMove();
}

void BaseTrap::KillCurrentMove() {
  // curMove is emptied before the cleaning up, so a nested call finds nothing to do.
  const Ref<MoveInfo> move = std::exchange(curMove, nullptr);
  if (!move) return;
  MoveReader::clearEffects(*move);
  move->TryDestroy(1, false);
}

// --- taking hits

void BaseTrap::GetHit(const Ref<StageObject>& attacker, const HitPayload& data) {
  if (!TakeBlow(attacker, data)) return;
  if (IsDied) DoDie();
  else PlayAnimation(stateHit);
  SetHitEffects(attacker, data);
}

void BaseTrap::DoDie() {
  PlayAnimation(stateDied);
  run(CheckDiedEnd());
}

Routine BaseTrap::CheckDiedEnd() {
  co_await PlayedThrough(stateDied);
  ShowEffect(diedEffect);
  if (autoDestroy) destroy(m_transform);
}

void ObstaclesBoom::onCreate() {
  BaseTrap::onCreate();
  SetLayer("ObstacleObject");
  stageObjectTag(StageObjectTag::Opponent);
  isActivated = true;
  // The keg is active from the start, but its attack clock stands still until DoDie starts it.
  executeAttack = false;
}

void ObstaclesBoom::DoDie() {
  constexpr double untilItIsGone = 2;
  BattleUtility::playSounds(DiedSoundEffect, m_transform);
  object().tag = ConstUtility::TagPlayer;
  // The base class would otherwise destroy the keg right after its death animation, which could
  // cut the blast short.
  autoDestroy = false;
  executeAttack = true;
  nextAttackTime = 0;
  // The due time of 0 brings one attack at the next update, and this interval keeps a second from
  // coming in the 2 seconds that are left.
  attackInterval = 100;
  BaseTrap::DoDie();
  for (const Ref<Visible>& look : object().allBelow<Visible>()) look->enable(false);  // hidden, not scaled down: the blast keeps its size
  after(untilItIsGone, [this] { destroy(m_transform); });
}

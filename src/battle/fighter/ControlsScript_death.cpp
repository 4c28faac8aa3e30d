// From the killing blow until he leaves the stage.
#include "battle/buffs/BuffController.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/messages.h"
#include "battle/units/Character.h"
#include "framework/TimeManager.h"
#include "stage/models/MecanimControl.h"

// Takes a fighter from being killed to the report that his dying has ended. Both forms of DoKill
// mark him dead first, so a second kill returns at once, and then stop his other routines and run
// DiedDestory. That routine lets buffs save him, announces the death, and waits for a death move
// or for the body to lie still. Short pauses separate the stages unless the death is immediate. If
// currentDiedMoveInfo is set, it takes the place of the basic death clip.
static constexpr double breath = 0.1;  // seconds between the stages of a death

bool ControlsScript::isDead() const { return character && character->IsDied; }

void ControlsScript::isDead(bool dead) {
  if (character) character->IsDied = dead;
}

void ControlsScript::markDead() {
  isDead(true);
  currentSubState = SubStates::Stunned;
  // A stun without end keeps him from acting again; buffsSave shortens it if he is rescued.
  hits.stunTime1 = HitTaker::forGood;
  diedTime = TimeManager::fixedTimeUnPause();
}

void ControlsScript::playDeath(const Ref<BasicMoveInfo>& move) {
  hits.currentHitAnimation = move->name;
  // A death move will be cast later by playDeathMove, so no basic clip is started before it.
  if (currentDiedMoveInfo) return;
  KillCurrentMove();
  m_moveSetScript->PlayBasicMove(move, {.blendingTime = 0.1f, .replay = false});
}

void ControlsScript::beginDying(const Unit& killer, bool alreadyDead) {
  diedTime = TimeManager::fixedTimeUnPause();
  KillStoredRunMove();
  // Must come before run, or it would stop the death itself.
  stopRoutines();
  run(DiedDestory(character, killer, alreadyDead));
}

void ControlsScript::DoKill(const Ref<BasicMoveInfo>& move, const Unit& owner) {
  if (isDead()) return;
  markDead();
  // Left out only if he is in the air, has a current hit and is already floored: he then keeps the
  // clip he is falling with.
  if (grounded() || !hits.currentHit || !isFloored(currentState)) playDeath(move);
  beginDying(owner, false);
}

void ControlsScript::DoKill(const Unit& owner, bool immediately) {
  if (isDead()) return;
  markDead();
  const bool falls = !immediately && ((!grounded() && !hits.currentHit) || !isFloored(currentState));
  KillStoredRunMove();
  stopRoutines();
  run(DiedDestory(character, owner, false, immediately));
  // Asks again whether he is dead, because a buff may have saved him at the start of DiedDestory.
  if (falls && isDead() && m_moveSetScript->basicMoves) playDeath(m_moveSetScript->basicMoves->diedFromStanding);
}

bool ControlsScript::buffsSave(const Unit& die) {
  bool dead = die->IsDied;
  if (character->buff) character->buff->BeforeDiedUpdate(character, dead);
  if (dead) return false;
  die->IsDied = false;
  // An endless stun drops to minHitStun, while a shorter one stays as it is.
  hits.stunTime1 = std::min(hits.stunTime1, FightHub::config->comboOptions.minHitStun);  // not that of the dead
  return true;
}

Routine ControlsScript::DiedDestory(Unit die, Unit killer, bool alreadyDead) { return DiedDestory(die, killer, alreadyDead, false); }

Routine ControlsScript::DiedDestory(Unit die, Unit killer, bool alreadyDead, bool immediately) {
  // A rescue ends the routine before anyone has been told of a death.
  if (buffsSave(die)) co_return;
  if (!alreadyDead) announceDeath(die, killer);
  // A death move chosen earlier wins over the one from the move set.
  if (!currentDiedMoveInfo) currentDiedMoveInfo = m_moveSetScript->diedMove;
  if (!immediately) co_await seconds(breath);
  const Ref<AnimationData> clip = m_moveSetScript->GetCurrentAnimationData();
  if (clip && (character->IsTag(StageObjectTag::Fly) || character->IsTag(StageObjectTag::FlyToFloor)))
    character->UpdateSubduction(clip->normalizedTime);
  if (currentDiedMoveInfo) co_await playDeathMove(die, immediately);
  else co_await lieDown(die, immediately);
  if (!immediately) co_await seconds(breath);

  if (character->buff) character->buff->AfterDiedUpdate(die);
  messages.send(ConstUtility::MESSAGECHARACTERENDDIED, die);
  FightHub::FireOnCharacterDestroy(die, 0);
}

void ControlsScript::announceDeath(const Unit& die, const Unit& killer) {
  // Hidden before anyone is told, so that the dying body offers no more targets.
  if (const Ref<HitBoxesScript> body = die->hitBoxesScript()) body->HideHitBoxes(true);
  FightHub::FireOnCharacterDied(die, killer, false);
  const auto told = make<CharacterDiedEveneMessage>();
  told->died = die;
  told->killer = killer;
  messages.send(ConstUtility::MESSAGECHARACTERSTARTDIED, told);
  die->DespawnAI();
}

Routine ControlsScript::playDeathMove(Unit die, bool immediately) {
  CastMove(currentDiedMoveInfo, true);
  die->ignoreCollisionMass1 = true;
  character->isActivated = false;
  if (!currentDiedMoveInfo->particleEffects.empty()) die->overrideDestroyEffect = true;
  while (!immediately && currentMove) co_await frame();
  // Cleared so that his next death chooses anew and playDeath isn't held back.
  currentDiedMoveInfo = nullptr;
}

// A missing clip counts as finished, or lieDown would wait forever. At 0.97 of its length it still
// waits, at 0.98 it is done.
static bool isPlayedOut(const Ref<AnimationData>& clip) {
  return !clip || !clip->clip || clip->timesPlayed >= 1 || clip->normalizedTime >= 0.98f;
}

// Waits for him to land first, except for a fixed character, who might never do so.
Routine ControlsScript::lieDown(Unit die, bool immediately) {
  while (!immediately && !grounded() && !character->isFixed()) co_await frame();
  die->ignoreCollisionMass1 = true;
  character->isActivated = false;
  if (immediately) co_return;
  co_await seconds(breath);
  while (!isPlayedOut(m_moveSetScript->GetCurrentAnimationData())) co_await frame();
}

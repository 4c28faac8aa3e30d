/*
 * Takes a fighter from the killing blow to the final notice that it is gone. Both DoKill overloads
 * set the dead flag and an endless stun, then start a timed routine, while begin serves callers
 * that have set the flag themselves. In DiedDestory the buffs get the first word and may cancel
 * the death before it is announced. After that come the death move or the wait to lie still, and
 * the closing messages. The stages share currentDiedMoveInfo, and the immediate form skips their
 * waits.
 */
#include "battle/fighter/Dying.h"

#include "battle/buffs/BuffController.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/messages.h"
#include "battle/units/Character.h"
#include "framework/TimeManager.h"
#include "stage/models/MecanimControl.h"

static constexpr double breath = 0.1;  // seconds between the stages of a death

bool Dying::isDead() const { return me.character && me.character->IsDied; }

void Dying::isDead(bool dead) {
  if (me.character) me.character->IsDied = dead;
}

void Dying::markDead() {
  isDead(true);
  me.currentSubState = SubStates::Stunned;
  me.hits.stunTime1 = HitTaker::forGood;
  diedTime = TimeManager::fixedTimeUnPause();
}

void Dying::playDeath(const Ref<BasicMoveInfo>& move) {
  // The name is stored even if the fighter has its own death move. Only the clip is skipped then,
  // because playDeathMove casts that move instead.
  me.hits.currentHitAnimation = move->name;
  if (currentDiedMoveInfo) return;
  me.moves.KillCurrentMove();
  me.m_moveSetScript->PlayBasicMove(move, {.blendingTime = 0.1f, .replay = false});
}

void Dying::begin(const Unit& killer, bool alreadyDead) {
  // Stamped here as well because HitTaker::land comes straight to begin, without markDead.
  diedTime = TimeManager::fixedTimeUnPause();
  me.moves.KillStoredRunMove();
  me.stopRoutines();
  me.run(me.DiedDestory(me.character, killer, alreadyDead));
}

void Dying::DoKill(const Ref<BasicMoveInfo>& move, const Unit& owner) {
  if (isDead()) return;
  markDead();
  // A fighter that a hit has already floored in mid-air keeps its present animation.
  if (me.grounded() || !me.hits.currentHit || !isFloored(me.currentState)) playDeath(move);
  begin(owner, false);
}

void Dying::DoKill(const Unit& owner, bool immediately) {
  if (isDead()) return;
  markDead();
  // A fighter floored on the ground needs no falling clip, nor does one floored in the air by a
  // hit.
  const bool falls = !immediately && ((!me.grounded() && !me.hits.currentHit) || !isFloored(me.currentState));
  me.moves.KillStoredRunMove();
  me.stopRoutines();
  me.run(DiedDestory(&me, me.character, owner, false, immediately));
  // The flag is read again because buffsSave may have cleared it once the routine was started; a
  // saved fighter must not play a death.
  if (falls && isDead() && me.m_moveSetScript->basicMoves) playDeath(me.m_moveSetScript->basicMoves->diedFromStanding);
}

// The buffs work on a local copy of the flag, and the unit stays dead if that copy is still true
// afterwards. A unit whose flag is already clear also counts as saved.
bool Dying::buffsSave(const Unit& die) {
  bool dead = die->IsDied;
  if (me.character->buff) me.character->buff->BeforeDiedUpdate(me.character, dead);
  if (dead) return false;
  die->IsDied = false;
  me.hits.stunTime1 = std::min(me.hits.stunTime1, FightHub::config->comboOptions.minHitStun);  // ends the endless stun set by markDead
  return true;
}

Routine Dying::DiedDestory(Ref<ControlsScript> fighter, Unit die, Unit killer, bool alreadyDead, bool immediately) {
  if (fighter->dying.buffsSave(die)) co_return;
  if (!alreadyDead) fighter->dying.announceDeath(die, killer);
  if (!fighter->dying.currentDiedMoveInfo) fighter->dying.currentDiedMoveInfo = fighter->m_moveSetScript->diedMove;
  if (!immediately) co_await seconds(breath);
  const Ref<AnimationData> clip = fighter->m_moveSetScript->GetCurrentAnimationData();
  if (clip && (fighter->character->IsTag(StageObjectTag::Fly) || fighter->character->IsTag(StageObjectTag::FlyToFloor)))
    fighter->character->UpdateSubduction(clip->normalizedTime);
  if (fighter->dying.currentDiedMoveInfo) co_await playDeathMove(fighter, die, immediately);
  else co_await lieDown(fighter, die, immediately);
  if (!immediately) co_await seconds(breath);

  if (fighter->character->buff) fighter->character->buff->AfterDiedUpdate(die);
  messages.send(ConstUtility::MESSAGECHARACTERENDDIED, die);
  FightHub::FireOnCharacterDestroy(die, 0);
}

void Dying::announceDeath(const Unit& die, const Unit& killer) {
  if (const Ref<HitBoxesScript> body = die->hitBoxesScript()) body->HideHitBoxes(true);
  me.character->SetNameUiActive(false);
  die->DespawnAI();  // must come first: after the announcement, the wave ignores the unit's last calls
  FightHub::FireOnCharacterDied(die, killer, false);
  const auto told = make<CharacterDiedEveneMessage>();
  told->died = die;
  told->killer = killer;
  messages.send(ConstUtility::MESSAGECHARACTERSTARTDIED, told);
}

Routine Dying::playDeathMove(Ref<ControlsScript> fighter, Unit die, bool immediately) {
  fighter->moves.CastMove(fighter->dying.currentDiedMoveInfo, true);
  die->ignoreCollisionMass1 = true;
  fighter->character->isActivated = false;
  if (!fighter->dying.currentDiedMoveInfo->particleEffects.empty()) die->overrideDestroyEffect = true;
  while (!immediately && fighter->moves.currentMove) co_await frame();
  // Cleared so that a later death chooses its move afresh.
  fighter->dying.currentDiedMoveInfo = nullptr;
}

// A missing clip counts as finished, or lieDown would wait forever. A looping clip is caught by
// timesPlayed, since its normalizedTime may pass 0.98 between two frames.
static bool isPlayedOut(const Ref<AnimationData>& clip) {
  return !clip || !clip->clip || clip->timesPlayed >= 1 || clip->normalizedTime >= 0.98f;
}

Routine Dying::lieDown(Ref<ControlsScript> fighter, Unit die, bool immediately) {
  while (!immediately && !fighter->grounded() && !fighter->character->isFixed()) co_await frame();
  die->ignoreCollisionMass1 = true;
  fighter->character->isActivated = false;
  if (immediately) co_return;
  co_await seconds(breath);
  while (!isPlayedOut(fighter->m_moveSetScript->GetCurrentAnimationData())) co_await frame();
}

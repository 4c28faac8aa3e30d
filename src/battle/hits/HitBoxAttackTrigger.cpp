/*
 * Turns touch into attacks: contact callbacks fill a list of colliders, and each fixed step prunes
 * it, runs a timer and tries the move when the time is up. One timer serves two waits,
 * responseTime before the first try and realFrequency() between later ones, and isInResponse tells
 * which applies. Until SetData has supplied a character, contacts are collected but nothing is
 * timed or cast.
 */
#include "battle/hits/HitBoxAttackTrigger.h"

#include "battle/fighter/ControlsScript.h"
#include "battle/hits/triggers.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/units/Character.h"

DESCRIBE("HitBoxAttackTrigger", HitBoxAttackTrigger, void, responseTime, frequencyRatio, IsAid);

static Ref<Character> playersFighter(const Ref<Collider>& collider) {
  const Ref<HurtTrigger> part = collider ? collider->object().get<HurtTrigger>() : nullptr;
  const Ref<Character> fighter = part ? cast<Character>(part->owner) : nullptr;
  if (!fighter || !fighter->object().active()) return nullptr;
  const StageObjectTag side = fighter->stageObjectTag();
  return side == StageObjectTag::Player || side == StageObjectTag::Friend ? fighter : nullptr;
}

void HitBoxAttackTrigger::SetData(const Ref<Character>& character, const Ref<SceneObject>& hurtTrigger) {
  characterSob = character;
  hurtTrans = hurtTrigger;
  if (!IsAid && !std::ranges::count(character->hitBoxAttackTriggers, Ref(this))) character->hitBoxAttackTriggers.push_back(this);
}

void HitBoxAttackTrigger::onEnable() {
  if (FightHub::config) frequency = FightHub::config->aiOptions.hBATFrequency;
}

void HitBoxAttackTrigger::onTriggerEnter(const Contact& contact) {
  // Compares objects, not colliders, so every collider on hurtTrans is left out.
  if (&contact.other->object() != hurtTrans.get() && !std::ranges::count(onTriggerList, contact.other))
    onTriggerList.push_back(contact.other);
}

void HitBoxAttackTrigger::UpdateHit() {
  if (!characterSob || characterSob->IsDied) return;
  // Pruned at every step, as a fighter can become inactive or change its tag while still in
  // contact.
  std::erase_if(onTriggerList, [](const Ref<Collider>& collider) { return !playersFighter(collider); });
  if (onTriggerList.empty()) {
    isInResponse = true;
    currentTime = 0;
    return;
  }
  currentTime += loop.delta;
  // With responseTime 1, frequency 0.4 and ratio 1, tries come after 1 s and then every 0.4 s. A
  // step without contact brings back the 1 s wait.
  if (currentTime < (isInResponse ? responseTime : realFrequency())) return;
  isInResponse = false;
  currentTime = 0;
  attack();
}

void HitBoxAttackTrigger::attack() {
  const Ref<MoveInfo> move = characterSob->GetMove("Attack_Trigger");
  const auto isOpen = [&](const Ref<Collider>& collider) { return characterSob->ValidateMoveExecution(move, playersFighter(collider)); };
  // UpdateHit has already reset the timer, so a refused try also costs a full interval. One valid
  // target in contact is enough.
  if (!move || std::ranges::none_of(onTriggerList, isOpen)) return;
  characterSob->KillCurrentMove();
  characterSob->controlsScript()->moves.SetMoveToMove(characterSob->moveSetScript()->InstantiateMove(characterSob->currentMove(), move));
  characterSob->UpdateImmediate(loop.delta);
}

/*
 * Gives breakable stage objects their life, hit handling and animation helpers. A derived class
 * has to call FindParts and FillLife before hits arrive, because TakeBlow counts down from life
 * and currentTimes, which are 0 until then. TakeBlow settles only the damage and IsDied.
 * Animations, effects and removal are left to the caller, who can wait for a state with
 * PlayedThrough.
 */
#include "battle/level/Breakable.h"

#include "battle/hits/HitBoxesScript.h"
#include "battle/hits/effects.h"
#include "battle/moves/FightHub.h"
#include "battle/records/GlobalInfo.h"
#include "battle/records/Hit.h"
#include "battle/units/Character.h"
#include "engine/motion/animator.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/collider.h"
#include "engine/scene/layers.h"

DESCRIBE_ENUM("Breakable.DamageType", Breakable::DamageType, Points, Percentage, Times, FromAttack);
DESCRIBE("Breakable", Breakable, BattleStageObject, damageType, lifePoints, damagePercentage, damagePoints, times, animator, autoDestroy,
         useOverrideHitEffect, overrideHitEffect, DiedSoundEffect);

void playIfThere(const Ref<Animator>& animator, const std::string& state) {
  if (animator && animator->HasState(state)) animator->Play(state);
}

Ref<Component> blockWays(SceneObject& object) {
  if (const Ref<NavObstacle> there = object.getBelow<NavObstacle>()) return there;
  const Ref<BoxCollider> box = object.getBelow<BoxCollider>();
  if (!box) return nullptr;
  const Ref<NavObstacle> made = create("NMO", &box->object())->add<NavObstacle>();
  made->size = box->size;
  made->center = box->center - Vec3(0, .1f * box->size.y, 0);  // lowered, so that it reaches into the ground
  return made;
}

void Breakable::SetLayer(std::string_view name) { layers::read(name, object().layer); }

// Parts that are already assigned are kept, and the search below the object fills only the gaps.
void Breakable::FindParts() {
  if (!animator) animator = object().getBelow<Animator>();
  if (!m_hitBoxesScript) m_hitBoxesScript = object().getBelow<HitBoxesScript>();
  if (m_hitBoxesScript) m_hitBoxesScript->CreateHitBox(this);
}

Vec3 Breakable::GetPosition(BodyPart part) const { return GetTransform(part)->position(); }

Ref<SceneObject> Breakable::GetTransform(BodyPart part) const {
  const Ref<SceneObject> named = m_hitBoxesScript ? m_hitBoxesScript->GetTransform(part) : nullptr;
  // Falls back to the object itself, so GetPosition has a place to read for body parts without a
  // transform of their own.
  return named ? named : m_transform;
}

void Breakable::PlayAnimation(const std::string& state) { playIfThere(animator, state); }

bool Breakable::TakeBlow(const Ref<StageObject>& attacker, const HitPayload& data) {
  // Only hits by a Character count, and none after death.
  if (IsDied || !cast<Character>(attacker)) return false;
  // Here the strength of the hit doesn't matter: with times at 3, the third hit breaks the object.
  if (damageType == DamageType::Times) {
    IsDied = --currentTimes <= 0;
    return true;
  }
  // A percentage is taken of the full life, not of what is left: 25 percent of 200 takes 50 with
  // every hit.
  const float damage = damageType == DamageType::Points       ? damagePoints
                       : damageType == DamageType::Percentage ? lifePoints * damagePercentage / 100
                                                              : data.hit->currentDamageOnHit;
  // Weak hits are raised to the configured minimum, and life stops at 0.
  life = std::max(0.f, life - std::max(damage, FightHub::config->comboOptions.minDamage));
  IsDied = life <= 0;
  return true;
}

void Breakable::SetHitEffects(const Ref<StageObject>& from, const HitPayload& data) {
  // The object's own effect goes before that of the hit, which is used if the override is off or
  // not set.
  const Ref<HitTypeOptions> options = useOverrideHitEffect && overrideHitEffect ? overrideHitEffect : data.hit->currentHitEffect();
  if (!options) return;
  BattleUtility::CreateHitEffect(from, this, *data.hit, data.positions, *options, true);
  BattleUtility::PlayHitEffectSound(*options, m_transform);
}

Routine Breakable::PlayedThrough(std::string state) {
  // A state that was just started shows in the animator only after its next update, so checking at
  // once could end the wait too early. If the state was never started, the wait ends after this
  // step.
  co_await frame(Phase::fixed);
  while (animator && animator->is(state) && (animator->IsInTransition() || animator->normalizedTime() < 1)) co_await frame(Phase::fixed);
}

void Breakable::ShowEffect(const Ref<SceneObject>& effect) const {
  if (effect) BattleUtility::showEffect(effect, {.pose = {position(), rotation()}});
}

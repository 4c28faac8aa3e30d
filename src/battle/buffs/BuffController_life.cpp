/*
 * Changes the life of units, shows the numbers for it, and keeps a controller's shields. The
 * shields lie in m_hpAdd in the order in which they are used up: adding one sorts the list, and a
 * loss is taken from the front. ChangeLifePoint() itself doesn't read the shields.
 */
#include "battle/buffs/BaseBuff.h"
#include "battle/moves/FightHub.h"
#include "battle/objects/BattleStageObject.h"
#include "battle/objects/messages.h"
#include "battle/objects/space.h"
#include "framework/Util.h"

float BuffController::ChangeLifePoint(const Unit& releaser, const Unit& unit, int attackType, float value) {
  const float before = unit->currentLifePoints();
  unit->currentLifePoints(std::max(0.f, std::min(before + value, unit->LifePoints())));
  // Measured after the clamp: with 30 of 100 points, a value of -50 gives -30, and FightHub gets
  // 30. Healing reaches it as a negative number.
  const float change = unit->currentLifePoints() - before;
  FightHub::FireOnCharacterHit(releaser, unit, false, MoveType(attackType), -change);
  return change;
}

static Vec3 aboutTheChest(const Ref<BattleStageObject>& unit) {
  const float aside = std::uniform_real_distribution(-0.5f, 0.5f)(chance());
  return BattleUtility::GetBodyPartPosition(unit, BodyPart::upperTorso) + Vec3(aside, aside, 0);
}

void BuffController::AddHurtShow(HurtNumberType type, int number, const Unit& unit, std::optional<Vec3> position,
                                 const BaseBuff* effectOf) {
  if (number == 0 || !unit || !unit->object().activeSelf()) return;
  const Ref<HitInfoMessage> message = make<HitInfoMessage>();
  message->hurt = number;
  message->numberType = type;
  message->hurtObj = unit;
  message->position = position ? *position : aboutTheChest(unit);
  messages.send(ConstUtility::MESSAGEHITINFO, message);
  if (effectOf) CreateEnterEff(*effectOf, unit);
}

// --- shields

void BuffController::AddHPAdd(int id, float hp, float time, float duration, Callback<> onRemove) {
  // A shield with the same id is replaced without a call of its onRemove.
  std::erase_if(m_hpAdd, [id](const HpAdd& shield) { return shield.id == id; });
  m_hpAdd.push_back({id, hp, time, duration, std::move(onRemove)});
  std::ranges::stable_sort(m_hpAdd, {}, [](const HpAdd& shield) { return std::pair(shield.duration, -shield.time); });
}

const HpAdd* BuffController::GetHpAdd(int id) const {
  const auto found = std::ranges::find(m_hpAdd, id, &HpAdd::id);
  return found == m_hpAdd.end() ? nullptr : &*found;
}

void BuffController::RemoveHpAdd(int id) {
  // Calls a copy, since the callback may change the list that holds the original.
  if (const HpAdd* shield = GetHpAdd(id)) Callback<>(shield->onRemove)();
  std::erase_if(m_hpAdd, [id](const HpAdd& shield) { return shield.id == id; });
}

float BuffController::hp() const {
  float sum = 0;
  for (const HpAdd& shield : m_hpAdd) sum += shield.hp;
  return sum;
}

// Shields of 20 and 50 with a loss of 30 become 0 and 40. Empty shields stay listed.
void BuffController::DoUpdateHpAdd(float loss) {
  float left = std::abs(loss);
  for (HpAdd& shield : m_hpAdd) {
    const float taken = std::min(shield.hp, left);
    shield.hp -= taken;
    left -= taken;
  }
}

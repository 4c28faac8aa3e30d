/*
 * Lights the badge when some piece outdoes one that the lord wears, and otherwise leaves it to the
 * server's flag. If either of the two lists asked for first is empty, there is no dot, whatever
 * the server says.
 */
#include "spare/equipment/badges.h"

#include "data/search.h"
#include "features/equipment/wearing/slots.h"

namespace equipment {

static bool outdoes(const User_equip& other, const User_equip& worn) {
  const Base_equip &its = *other.BaseEquip(), &own = *worn.BaseEquip();
  // The pairs compare quality first and power only on a tie: (4, 900) beats (3, 2000).
  const bool betterOfItsLine = other.position == 0 && its.same_eid == own.same_eid &&
                               std::pair(its.quality, other.Property().FightPower()) > std::pair(own.quality, worn.Property().FightPower());
  // For type 1 a higher quality of the same type is not enough: line and career must match too.
  if (own.type == 1) return betterOfItsLine && its.career == own.career;
  return betterOfItsLine || (its.type == own.type && its.quality > own.quality);
}

bool Node_EquipCanChangeV2::GetSelfRed() {
  const Ref<EquipPort> pieces = port<EquipPort>();
  const List<User_equip> lords = pieces->GetUserEquipList(loadedPlayer()->roleId);
  if (lords.empty() || pieces->GetUserEquipList(0).empty()) return false;
  for (const Ref<User_equip> worn : lords)
    if (anyWhere(pieces->GetAllUserEquip(), [&](const User_equip& other) { return outdoes(other, *worn); })) return true;
  return serverRed;
}

}  // namespace equipment

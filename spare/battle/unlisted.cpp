/*
 * Each constructor only registers a tick handler, which reads the buff's values afresh and adds
 * them to modifiers.
 */
#include "spare/battle/unlisted.h"

#include "battle/buffs/sides.h"
#include "battle/units/Character.h"

Buff_1024::Buff_1024() {
  onTick([this] {
    const auto prolong = [this](Modifier& lifeTime) {
      // The sums grow with time: at a Summontime of 2, three ticks raise flat by 6.
      lifeTime.flat += number("Summontime");
      lifeTime.multiply += percent("SummontimeM");
    };
    if (GetValue<int>("all") != 1) return prolong(buffValue()->lifeTime);
    for (const Ref<Character>& unit : BuffRules::Team::of(*owner()).other().summons()) prolong(unit->buff->lifeTime);
  });
}

Buff_5081::Buff_5081() {
  onTick([this] { buffValue()->critHurt.flat += percent("critM"); });
}

// The units of a side, and the kind of a unit, for buffs.
#pragma once
#include "battle/objects/tags.h"

class BattleStageObject;

namespace BuffRules {

struct Team {
  using Units = std::vector<Ref<Character>>;
  bool mine;
  static Team of(const BattleStageObject& unit);
  Team other() const { return {!mine}; }
  // All empty outside a battle.
  Units fighters() const;
  Units summons() const;
  Units cars() const;
  Ref<Character> currentCar() const;
  float attackOf(int heroId) const;  // 0: the hero isn't in the fight
};

enum CardType { carPart = 2, turret = 3, castle = 5, tower = 6, boss = 7 };
int cardType(const BattleStageObject& unit);  // 0: it has no record
bool isSiege(const BattleStageObject& unit);  // by its record; unit.isSiege() goes by its tag

// Values of the parameter "career" that aren't jobs.
enum Career { anyCareer = -2, ownerOnly = -1, summoned = 5, siegeCareer = 6, partCareer = 10, turretCareer = 11 };

}  // namespace BuffRules

// The units of a side, and what kind of unit one is, as buffs ask.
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
  float attackOf(int heroId) const;  // 0 when he isn't in the fight
};

enum CardType { carPart = 2, turret = 3, castle = 5, tower = 6, boss = 7 };
int cardType(const BattleStageObject& unit);  // 0 without a record
bool isSiege(const BattleStageObject& unit);  // by its record

// The values of "career" that name no job.
enum Career { anyCareer = -2, ownerOnly = -1, summoned = 5, siegeCareer = 6, partCareer = 10, turretCareer = 11 };

}  // namespace BuffRules

// The units on the field, by side.
#pragma once
#include <vector>

#include "engine/core/ref.h"

class BattleStageObject;
class Character;
class SiegeCar;

using Characters = std::vector<Ref<Character>>;

struct Troops {
  Characters fighters;          // cars with their crews; on foot, the heroes
  Characters called, summoned;  // called: by skills, and the player's beast; summoned: by buffs
  std::vector<Ref<SiegeCar>> cars;
  Ref<SiegeCar> car() const;  // the first that isn't destroyed, otherwise the last wreck
};

struct BattleUnits {
  Characters all;
  Troops mine, theirs;
  Characters towers;  // the player's towers

  Troops& of(bool isFriend) { return isFriend ? mine : theirs; }
  const Troops& of(bool isFriend) const { return isFriend ? mine : theirs; }
  Ref<SiegeCar> GetSiegeCar(const Ref<BattleStageObject>& unit) const;  // the car that carries the unit
  Ref<Character> GetEnemyById(int id) const;
  Ref<Character> GetEnemyByType(int enemyType) const;
  void remove(const Ref<Character>& unit);
  void clear();  // keeps called units, cars and towers

  void SetAllAI(bool value) const;
  void SetEnemyAI(bool value) const;
  static void ResetAI(Characters units);  // restarts stopped AIs
  void ResetAllAI() const;
  void ReactiveAutoAiMode() const;  // applies the player's auto setting to the crew
};

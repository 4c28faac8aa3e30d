// The units on the field, by side.
#pragma once
#include <vector>

#include "engine/core/ref.h"

class BattleStageObject;
class Character;
class SiegeCar;

using Characters = std::vector<Ref<Character>>;

struct Troops {
  Characters fighters;          // cars, and who stands on them
  Characters called, summoned;  // by skills; by buffs
  std::vector<Ref<SiegeCar>> cars;
  Ref<SiegeCar> car() const;  // the first that lives, else the last wreck
};

struct BattleUnits {
  Characters all;
  Troops mine, theirs;
  Characters towers;  // the player's

  Troops& of(bool isFriend) { return isFriend ? mine : theirs; }
  const Troops& of(bool isFriend) const { return isFriend ? mine : theirs; }
  Ref<SiegeCar> GetSiegeCar(const Ref<BattleStageObject>& unit) const;  // on which he stands
  Ref<Character> GetEnemyById(int id) const;
  Ref<Character> GetEnemyByType(int enemyType) const;
  void remove(const Ref<Character>& unit);
  void clear();  // but for those who are called, and the cars

  void SetAllAI(bool value) const;
  void SetEnemyAI(bool value) const;
  static void ResetAI(Characters units);  // of those who stand still
  void ResetAllAI() const;
  void ReactiveAutoAiMode() const;  // the player's crew follows his setting
};

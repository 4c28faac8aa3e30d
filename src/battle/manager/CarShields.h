// The shield that skills give a side's wagons or, on foot, the player's hero. It takes their damage until it is used up.
#pragma once
#include <vector>

#include "engine/core/callback.h"

class Character;
class InGameManager_Base;

class CarShields {
 public:
  struct Shield {
    float buffHp = 0, curBuffHp = 0;  // the size of the shield, and what is left of it
    bool laid = false;
    std::vector<Callback<>> onUsedUp;
  };

  explicit CarShields(InGameManager_Base& manager) : manager(manager) {}
  Shield mine, theirs;

  void InitBuffHp(bool isMyCar, float totalHp, Callback<> action);
  float UpdateBuffHp(const Ref<Character>& car, float huntHp);  // returns the damage that gets through
  void CoverNewcomer(const Ref<Character>& car, bool isFriend);
  void CleanClean() { mine = theirs = {}; }

 private:
  void cover(const Ref<Character>& car);
  Shield& of(bool isFriend) { return isFriend ? mine : theirs; }
  InGameManager_Base& manager;
};

/*
 * Goes through the hero table once, on the first call, and keeps the highest starting values for
 * later calls.
 */
#include "spare/heroes/InitPropertyMax.h"

#include "data/heroes/HeroTables.h"

const InitPropertyMax& InitPropertyMax::get() {
  // Tables that are loaded later change nothing here, so they must be filled before the first
  // call.
  static const InitPropertyMax most = [] {
    InitPropertyMax all;
    for (const Ref<Base_pet> hero : HeroTables::ListBase()) {
      all.initHpMax = std::max(all.initHpMax, float(hero->hp));
      all.initAttackMax = std::max(all.initAttackMax, float(hero->Attack));
      all.initPDefMax = std::max(all.initPDefMax, float(hero->pDef));
      all.initEnergyMax = std::max(all.initEnergyMax, float(hero->energy));
    }
    return all;
  }();
  return most;
}

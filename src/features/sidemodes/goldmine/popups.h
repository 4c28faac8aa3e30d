// The data that opens the popups of the gold mines.
#pragma once
#include "data/stages/experience.h"
#include "engine/core/callback.h"

namespace sidemodes {

struct GoldSnatchSelectVo : Object {
  int gtype = 0;
  Callback<> started;
};

struct GoldSnatchRecoveryVo : Object {
  int money_dig = 0, money_snatch = 0, money_hero = 0;
};

struct GoldSnatchHistoryVo : Object {
  List<User_experience_ore_fight> listFight;
};

}  // namespace sidemodes

// Fights that bring their own FightEndBase: in the mine, in the ruins, and the car challenge of an event.
#pragma once
#include "battle/session/FightStartPve.h"

struct Base_fight;
struct Base_hangupcopy;
struct User_dig_map;

// The fight for a cell of the dig map.
class FightStartMining : public FightStartPve {
 public:
  // buffValue: the share by which morale raises all damage. fd: the cell's fight data; throws if it is incomplete.
  FightStartMining(const User_dig_map& map, float buffValue, const Json& fd);
  static Json EnemiesOf(const Json& fd);  // turns fight data into enemy data
  int sortId;
};

class FightStartPlanetRuins : public FightStartPve {
 public:
  explicit FightStartPlanetRuins(const Ref<Base_hangupcopy>& copy);
};

class FightStartSiegeCarChallenge : public FightStartPve {
 public:
  FightStartSiegeCarChallenge(int planId, int sortId, const Ref<Base_fight>& bF, std::string endRetunViewName, Any endReturnData);
  int planId, sortId;
};

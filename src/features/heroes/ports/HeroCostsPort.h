// What the player has paid for heroes' levels. A reset gives part of it back.
#pragma once
#include "engine/core/records.h"
#include "framework/port.h"

struct User_pet_cost : Object {
  int pid = 0, gold = 0, factor = 0;
};

class HeroCostsPort : public Port {
 public:
  void Load(const Json& json) { costs.merge(json); }
  std::string paidFor(int pid) const;  // "gold:1230,factor:20"

 private:
  Records<User_pet_cost, &User_pet_cost::pid> costs;
};

// The data that opens the bag of a holy tower's gems.
#pragma once
#include "data/towers/User_wartower.h"

struct TowerWarGemBagVO : Object {
  explicit TowerWarGemBagVO(Ref<User_wartower> tower = nullptr, int pos = 0) : userData(std::move(tower)), pos(pos) {}
  Ref<User_wartower> userData;
  int pos;  // the slot
};

// Stamina that is bought, or handed out at meal times.
#pragma once
#include "data/table.h"

constexpr int provisionPurchases = 1;  // their type in base_cost_get

struct Base_actionGet : Object {
  std::string property;
  Json propertyData() const;  // "0", "1", ...: {"timeS", "timeE", "awards"}; "cost": of a meal that he has missed
};

struct User_actionGet : Object {
  int id = 0, uid = 0, lastTime = 0;
  std::vector<std::string> status;  // of each meal
  void Load(std::string_view actGet, int actGetTime);
};

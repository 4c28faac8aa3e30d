// Stamina from purchases and meals.
#pragma once
#include "data/table.h"

constexpr int provisionPurchases = 1;  // their type in base_cost_get

struct Base_actionGet : Object {
  std::string property;
  Json propertyData() const;  // "0", "1", …: a meal's {"timeS", "timeE", "awards"}; "cost": price of a missed meal
};

struct User_actionGet : Object {
  int id = 0, uid = 0, lastTime = 0;
  std::vector<std::string> status;  // one for each meal; "0": served now, "1": missed, "2": taken, "3": later
  void Load(std::string_view actGet, int actGetTime);
};

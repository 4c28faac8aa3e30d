// Who stands where in a line-up.
#pragma once
#include "engine/core/ref.h"

class User_pet;
struct Base_Property;

// A station of a siege car: a hero stands on it, or a unit that is only a row, or nobody.
struct PetPosTower {
  int pos = 0;  // tens: the car's level; ones: the place on it
  Ref<User_pet> pet = {};
  Ref<Base_Property> baseProperty = {};
};

struct PetPosSoldier {
  int phalanx = 0;
  Ref<User_pet> pet = {};
};

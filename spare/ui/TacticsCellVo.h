#pragma once
#include "data/heroes/User_pet.h"

struct TacticsCellVo : Object {
  Ref<User_pet> up;
  int index = 0;  // among his tactics
};

// An order for units that a skill calls.
#pragma once
#include "battle/session/fighters.h"
#include "engine/scene/scene.h"

struct SpawnOrder {
  Ref<Character> master;
  Ref<SceneObject> obj;  // the units' template
  Vec3 position;
  Quat rotation;
  int petId = 0, lv = 1, sIndex = 0, fIndex = -1;
  std::string roleType = {};
  bool ignoreSuppress = true, isFriend = false, summon = false;
  int num = 1, upgrade = 1;

  FighterOrder fighter() const {
    return {.id = petId,
            .lv = lv,
            .sIndex = isFriend ? -1 : sIndex,  // units that the player's skills call don't get the stage's factors
            .fIndex = fIndex,
            .roleType = roleType,
            .isFriend = isFriend,
            .summon = summon,
            .ignoreSuppress = ignoreSuppress,
            .upgrade = upgrade};
  }
};

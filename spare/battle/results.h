// What result screens of fights that nobody starts are told.
#pragma once
#include "battle/results/FightEndVo.h"
#include "battle/results/FightVo.h"

struct FightEndVo_3v3 : FightEndVo {
  int integral = 0;
  std::vector<std::string> names;
  std::vector<int> damages;
};

struct FightVo_TowerDefense : FightVo {
  List<User_pet> list_userPet_enemy;
  std::string name_enemy, name_my;
  // The base removes its own part first, then the enemy's pets go, so a record that is used again
  // does not carry over those of the last fight.
  void remove() override {
    FightVo::remove();
    list_userPet_enemy.clear();
  }
};

// What one hero deals.
struct Fight_pet : Object {
  int id = 0, fairyMagicBall = 0;
  float damageBasic = 0, damageBonus = 0, damageNormal = 0, damageAverage = 0, damageAverageSecond = 0;
  float critRatio = 0, critDamageAdd = 0, critDamage = 0;
  float atkSpeed = 0, atkSpeedAdd = 0, atkSpeedSecond = 0, sparDownChance = 0;
};

struct SelectCopyVo : Object {
  // A fresh record is not all zeros: a test for an unset chapter has to look for -1.
  int id_chapter = -1, cid = 0, partType = 1;
};

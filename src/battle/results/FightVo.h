// What the older screens before a battle hand to one another.
#pragma once
#include <map>

#include "data/heroes/User_pet.h"

struct FightVo : Object {
  enum class FightType { NORMAL, LADDER, TowerDefense };
  FightType fightType = FightType::NORMAL;
  List<User_pet> list_userPet_my;
  int fight_my = 0, fight_enemy = 0;  // both sides' power
  std::map<std::string, Any> fightData;

  virtual void remove() {
    fightData.clear();
    list_userPet_my.clear();
  }
};

struct FightVo_TowerDefense : FightVo {
  List<User_pet> list_userPet_enemy;
  std::string name_enemy, name_my;
  void remove() override {
    FightVo::remove();
    list_userPet_enemy.clear();
  }
};

struct FightVo_Ladder : FightVo {
  List<User_pet> list_userPet_enemy, myBackup, enemyBackup;
  std::string name_enemy, name_my;
  std::vector<std::string> awardsDrop;
  int rid = 0;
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
  int id_chapter = -1, cid = 0, partType = 1;
};

// What the ladder's page passes to fights of the older kind: both line-ups and their power.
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

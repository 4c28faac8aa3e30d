// The kinds of fight against another player's stored line-up.
#pragma once
#include "battle/session/FightStartTypeBase.h"

struct User_formation;
struct User_tower_building;

class FightStartPvp : public FightStartTypeBase {
 public:
  void InitPetFormation() override { defensiveTowers.clear(); }
};

// Fill it in, then call Init.
class FightStartArena : public FightStartPvp {
 public:
  FightStartArena() { formationType = FormationType::LADDER; }
  void LoadBattleScene() override;

  bool isWeakTip = false;  // the fight that teaches the arena
  int mRank = 0, opLv = 0;
  std::string puid;
};

// Each side has several wagons, which fight one after the other.
class FightStartArenaSuper : public FightStartPvp {
 public:
  struct SiegeCarInfo {
    Ref<User_tower_building> user_Tower_Building;
    Ref<User_pet> userPetTowerBuilding;
    Ref<User_formation> formation;
    List<User_pet> user_Pets;
    std::vector<PetPosTower> petpostower;
  };
  FightStartArenaSuper() { Init(); }
  void InitPetPartTower() override;
  std::vector<PetPosSoldier> GetPetStateSoldierFormation() override;
  std::string refusal() const override;
  void LoadBattleScene() override;

  std::vector<SiegeCarInfo> my_SiegeCarInfos, op_SiegeCarInfos;
  std::string puid;
  int opLv = 0, mRank = 0, country = 0;
};

class FightStartLadder : public FightStartPvp {
 public:
  FightStartLadder() { Init(); }
};

class FightStartRank : public FightStartPvp {
 public:
  FightStartRank() { Init(); }
};

class FightStartGuild : public FightStartPvp {
 public:
  FightStartGuild() { Init(); }
};

class FightStartMaid : public FightStartPvp {
 public:
  int outNum = 0;
};

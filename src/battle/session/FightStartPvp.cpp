#include "battle/session/FightStartPvp.h"

#include "battle/objects/FightDataVo.h"
#include "battle/session/FightMission.h"
#include "battle/session/GameInfo.h"
#include "battle/session/duelLife.h"
#include "battle/session/neighbours.h"
#include "data/heroes/Port_Formation.h"
#include "data/towers/Port_TowerBuild.h"
#include "engine/io/localisation.h"

DESCRIBE("FightStartPvp", FightStartPvp, FightStartTypeBase);
DESCRIBE("FightStartArena", FightStartArena, FightStartPvp);
DESCRIBE("FightStartArenaSuper", FightStartArenaSuper, FightStartPvp);
DESCRIBE("FightStartLadder", FightStartLadder, FightStartPvp);
DESCRIBE("FightStartRank", FightStartRank, FightStartPvp);
DESCRIBE("FightStartGuild", FightStartGuild, FightStartPvp);
DESCRIBE("FightStartMaid", FightStartMaid, FightStartPvp);

void FightStartArena::LoadBattleScene() {
  battleData = ladderTeaches() ? "Data_ArenaTeach" : policy().battleData;
  battleBg = policy().battleBg;
  FightStartPvp::LoadBattleScene();
}

// --- with several cars

void FightStartArenaSuper::InitPetPartTower() {
  my_SiegeCarInfos.clear();
  for (const LadderSuperForamtionFVO& lineup : port<Port_Formation>()->GetFormationLadderSuper())
    my_SiegeCarInfos.push_back({lineup.userTowerBuilding, Port_TowerBuild::UTBToUP(lineup.userTowerBuilding), lineup.userFormation,
                                lineup.listUserPet, lineup.listPetPosTower});
  InitFollowers();
}

std::vector<PetPosSoldier> FightStartArenaSuper::GetPetStateSoldierFormation() {
  std::vector<PetPosSoldier> soldiers;
  for (size_t i = 0; i < std::min(my_SiegeCarInfos.size(), phalanx.size()); ++i) soldiers.push_back({phalanx[i]});
  return soldiers;
}

std::string FightStartArenaSuper::refusal() const {
  return my_SiegeCarInfos.empty() || op_SiegeCarInfos.empty() ? term("Battle/noCars") : "";
}

static std::vector<GameInfo::SiegeCarInfo> ProcessSiegeCarInfo(const std::vector<FightStartArenaSuper::SiegeCarInfo>& lineups) {
  std::vector<GameInfo::SiegeCarInfo> cars;
  for (const FightStartArenaSuper::SiegeCarInfo& lineup : lineups) {
    GameInfo::SiegeCarInfo& car = cars.emplace_back();
    car.siegeCarVo = GameInfo::GetFightData(lineup.userPetTowerBuilding, true, false, true);
    car.siegeCarVo->isSiege = true;
    car.siegeCarVo->pos = -1;
    GameInfo::AddRole(lineup.petpostower, car.fightVoList, false);
    GameInfo::MakeCrew(car.fightVoList);
    armourForDuel(*car.siegeCarVo, car.fightVoList);
  }
  return cars;
}

static void sendFirstCar(std::vector<GameInfo::SiegeCarInfo>& waiting, Ref<FightDataVo>& car, Fighters& crew) {
  car = waiting.front().siegeCarVo;
  crew = waiting.front().fightVoList;
  waiting.erase(waiting.begin());
}

static void addIdols(const List<User_pet>& followers, Fighters& idols) {
  GameInfo::AddRole(followers, idols, false, true);
  if (!idols.empty()) idols[0]->pos = GameInfo::idolStation;
}

void FightStartArenaSuper::LoadBattleScene() {
  BeginStatistics();
  GameInfo::my_siegeCarList = ProcessSiegeCarInfo(my_SiegeCarInfos);
  sendFirstCar(GameInfo::my_siegeCarList, GameInfo::mySiegeCarVo, GameInfo::listMyVo);
  addIdols(myIdol, GameInfo::my_idols);
  GameInfo::op_siegeCarList = ProcessSiegeCarInfo(op_SiegeCarInfos);
  sendFirstCar(GameInfo::op_siegeCarList, GameInfo::opSiegeCarVo, GameInfo::listOpVo);
  addIdols(opIdol, GameInfo::op_idols);
  FightMission::InitData(listStarMission);
  StartLoadBattleScene();
}

/*
 * Prepares and starts those fights against another player that differ from the common path. The
 * arena only chooses its data and backdrop, then uses the base's LoadBattleScene. The fight with
 * several wagons replaces that path: its constructor's Init gathers the player's line-ups, refusal
 * demands one on each side, and LoadBattleScene turns every line-up into a crewed car, with the
 * first on the field and the rest waiting.
 */
#include "battle/session/FightStartPvp.h"

#include "battle/objects/FightDataVo.h"
#include "battle/session/FightMission.h"
#include "battle/session/GameInfo.h"
#include "battle/session/carLife.h"
#include "battle/session/fighters.h"
#include "battle/session/neighbours.h"
#include "data/heroes/Port_Formation.h"
#include "data/towers/Port_TowerBuild.h"
#include "services/Language.h"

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

// --- with several wagons

void FightStartArenaSuper::InitPetPartTower() {
  // Emptied first, so that a repeated Init doesn't list the wagons twice.
  my_SiegeCarInfos.clear();
  for (const LadderSuperForamtionFVO& lineup : port<Port_Formation>()->GetFormationLadderSuper())
    my_SiegeCarInfos.push_back({lineup.userTowerBuilding, Port_TowerBuild::UTBToUP(lineup.userTowerBuilding), lineup.userFormation,
                                lineup.listUserPet, lineup.listPetPosTower});
  InitFollowers();
}

std::vector<PetPosSoldier> FightStartArenaSuper::GetPetStateSoldierFormation() {
  std::vector<PetPosSoldier> soldiers;
  // Pairs wagons with phalanx entries by index and stops at the shorter list: 3 wagons and 2
  // entries give 2 soldiers.
  for (size_t i = 0; i < std::min(my_SiegeCarInfos.size(), phalanx.size()); ++i) soldiers.push_back({phalanx[i]});
  return soldiers;
}

// Replaces the base's test of myUserTowerBuilding, which this class's InitPetPartTower doesn't
// set. It also guards sendFirstCar, which takes the front of a list that must not be empty.
std::string FightStartArenaSuper::refusal() const {
  return my_SiegeCarInfos.empty() || op_SiegeCarInfos.empty() ? say("Battle/noCars") : "";
}

static void sendFirstCar(Side& side, const std::vector<FightStartArenaSuper::SiegeCarInfo>& lineups, const std::string& research) {
  for (const FightStartArenaSuper::SiegeCarInfo& lineup : lineups) {
    CrewedCar& next = side.waiting.emplace_back();
    next.car = GetFightData(lineup.userPetTowerBuilding, true, false, true);
    next.car->isSiege = true;
    next.car->pos = -1;
    AddRole(lineup.petpostower, next.crew, false);
    MakeCrew(next.crew);
    armourForDuel(next, research);
  }
  // The cast limits the assignment to the CrewedCar part, so the side's idols and waiting list
  // survive. The copy has to come before the erase removes its source.
  static_cast<CrewedCar&>(side) = side.waiting.front();
  side.waiting.erase(side.waiting.begin());
}

void FightStartArenaSuper::LoadBattleScene() {
  BeginStatistics();
  sendFirstCar(GameInfo::mine(), my_SiegeCarInfos, Buffs_technology);
  AddIdols(myIdol, GameInfo::mine().idols);
  sendFirstCar(GameInfo::theirs(), op_SiegeCarInfos, opBuffs_technology);
  AddIdols(opIdol, GameInfo::theirs().idols);
  FightMission::InitData(listStarMission);
  StartLoadBattleScene();
}

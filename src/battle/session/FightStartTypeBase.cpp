#include "battle/session/FightStartTypeBase.h"

#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/session/FightMission.h"
#include "battle/session/GameInfo.h"
#include "battle/session/duelLife.h"
#include "battle/session/neighbours.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "data/towers/Port_TowerBuild.h"
#include "engine/io/localisation.h"
#include "ui/views/UICache.h"

DESCRIBE("FightStartTypeBase", FightStartTypeBase, void, name, fightId, time, fightEndType, battleScene, battleData, battleBg, battleLv,
         autoAi);

FightStartTypeBase::FightStartTypeBase() : listStarMission(FightMission::starMissionOnly()) {}

void FightStartType::Init(const Ref<FightStartTypeBase>& descriptor) {
  fightStartTypeLast = fightStartType = descriptor;
  type = descriptor->policy().type;
  descriptor->_fightStartType = type2 = descriptor->policy().type2;
}

void FightStartTypeBase::SetLastPassMission(const std::vector<std::string>& starMissionStatus) {
  lastPassMission.resize(std::max(lastPassMission.size(), starMissionStatus.size()));
  for (size_t i = 0; i < starMissionStatus.size(); ++i) lastPassMission[i] = starMissionStatus[i] == "1";
}

// --- making it

void FightStartTypeBase::Init() {
  InitUserPetFormation();
  InitPetPartTower();
  InitUserPetData();
  InitPetFormation();
  InitUserFightPower();
  InitGameData();
}

void FightStartTypeBase::InitPetPartTower() {
  myUserTowerBuilding = Port_TowerBuild::UTBToUP(port<Port_TowerBuild>()->user_Tower_Building);
  petpostower = port<Port_Formation>()->GetPetPosTowers(-1);
  InitFollowers();
}

void FightStartTypeBase::InitFollowers() {
  myIdol = fightFollowers();
  myIdolEquipBuffs = manorEquipBuffs();
  Buffs_technology = scienceBuffs();
}

void FightStartTypeBase::InitUserPetData() {
  for (const Ref<User_pet> pet : pets) pet->hpPercent = pet->mpPercent = "";
}

void FightStartTypeBase::InitPetFormation() { defensiveTowers = towerWarLineup(); }

void FightStartTypeBase::InitGameData() {
  if (!policy().sceneFromData) {
    GameInfo::listCareerRestraint.clear();
    if (battleScene.empty()) battleScene = "battle_scene_normal";
    if (battleData.empty()) battleData = "Base_Data";
  }
  policy().applyTo(*this);
}

// --- fighting it

std::string FightStartTypeBase::refusal() const { return myUserTowerBuilding ? "" : term("Battle/noCar"); }

static bool isBetweenPlayers(const ModePolicy& mode) {
  return mode.type2 == FightStartTypeEnum::PVP || mode.type == FightStartTypeEnum::Pets;
}

void FightStartTypeBase::LoadBattleScene() {
  BeginStatistics();
  BuildOwnSide();
  if (enemyUserTowerBuilding) BuildOpponent();
  GameInfo::AddRole(defensiveTowers, GameInfo::defensiveTowerVoList, true);
  SetUserFightPower();
  FightMission::InitData(listStarMission);
  SetSiegeCarHP();
  if (enemyUserTowerBuilding && isBetweenPlayers(policy())) {
    armourForDuel(*GameInfo::mySiegeCarVo, GameInfo::listMyVo);
    armourForDuel(*GameInfo::opSiegeCarVo, GameInfo::listOpVo);
  }
  StartLoadBattleScene();
}

void FightStartTypeBase::BeginStatistics() const {
  if (InGameDataStatsManager::IsValid()) return;
  const Ref<User> user = loadedPlayer();
  InGameDataStatsManager::CreateInstance(true)->gameBattleInfo = make<GameBattleInfo>(name, user->uid, user->name);
}

void FightStartTypeBase::BuildOwnSide() {
  GameInfo::mySiegeCarVo = GameInfo::GetFightData(myUserTowerBuilding, true, false, true);
  GameInfo::mySiegeCarVo->pos = -1;
  GameInfo::AddRole(petpostower, GameInfo::listMyVo, true);
  GameInfo::AddRole(myIdol, GameInfo::my_idols, false, true);
  if (!GameInfo::my_idols.empty()) GameInfo::my_idols[0]->pos = GameInfo::idolStation;
  GameInfo::MakeCrew(GameInfo::listMyVo);
  GameInfo::SetFrontData(frontData);
}

void FightStartTypeBase::BuildOpponent() {
  const Ref<FightDataVo> car = GameInfo::opSiegeCarVo = GameInfo::GetFightData(enemyUserTowerBuilding, false, false, false);
  car->isSiege = true;
  car->pos = -1;
  GameInfo::AddRole(enemypetpostower, GameInfo::listOpVo, false);
  GameInfo::AddRoleOfEnemy(enemypetpostower, GameInfo::listOpVo);
  GameInfo::MakeCrew(GameInfo::listOpVo);
  GameInfo::AddRole(opIdol, GameInfo::op_idols, false, true);
}

void FightStartTypeBase::SetSiegeCarHP() {
  const Ref<FightDataVo> car = GameInfo::opSiegeCarVo;
  const bool hasFactor = GameInfo::opSiegeCarHpCoefficient > 0;  // only enemy data gives one
  if (!car || !hasFactor || policy().keepsCarLife) return;
  Stats stats = car->property;
  stats.hp *= GameInfo::opSiegeCarHpCoefficient;
  car->SetPro(stats);
}

void FightStartTypeBase::StartLoadBattleScene() { StartManager(policy().manager); }

void FightStartTypeBase::StartManager(std::string_view manager) const {
  UICache::ClearCache(false);
  InGameManager_Base::LoadBattleScene(std::string(manager));
}

void FightStartTypeBase::FightEndAppearResult(std::optional<bool> win) { appearResult(*this, win); }

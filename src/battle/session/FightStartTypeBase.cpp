/*
 * Turns a descriptor into a battle in two phases. Init gathers the player's side through
 * overridable steps and ends with the ModePolicy. Later LoadBattleScene builds both sides in the
 * shared GameInfo::mine and GameInfo::theirs, adds towers, missions and armour, and hands over to
 * the manager named by the policy. Crews must be complete before they are armoured, and armoured
 * before StartManager. Derived kinds replace single steps or the whole path.
 */
#include "battle/session/FightStartTypeBase.h"

#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/session/FightMission.h"
#include "battle/session/GameInfo.h"
#include "battle/session/carLife.h"
#include "battle/session/fighters.h"
#include "battle/session/neighbours.h"
#include "data/columns.h"
#include "data/fights/Base_enemy.h"
#include "data/heroes/Port_Formation.h"
#include "data/heroes/User_pet.h"
#include "data/heroes/restraints.h"
#include "data/player/UserPort.h"
#include "data/towers/Port_TowerBuild.h"
#include "services/Language.h"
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
  // The list only grows, so a shorter status leaves the later entries as they were. {"1", "0"}
  // sets true and false; any text but "1" counts as not passed.
  lastPassMission.resize(std::max(lastPassMission.size(), starMissionStatus.size()));
  for (size_t i = 0; i < starMissionStatus.size(); ++i) lastPassMission[i] = starMissionStatus[i] == "1";
}

// --- preparation

void FightStartTypeBase::Init() {
  // When a constructor calls Init, these virtual calls reach the overrides of the class under
  // construction, not those of a class derived from it. That is why some base classes have an
  // Unset constructor: the derived class skips their Init and calls it itself.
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
  // Writes through the references into the hero records themselves, so other holders of the same
  // records see the change. Kinds whose heroes stay wounded override this step.
  for (const Ref<User_pet> pet : pets) pet->hpPercent = pet->mpPercent = "";
}

// Pets is named separately because its class belongs to the fights against enemy data, yet the
// opponents are another player's heroes.
static bool isBetweenPlayers(const ModePolicy& mode) {
  return mode.type2 == FightStartTypeEnum::PVP || mode.type == FightStartTypeEnum::Pets;
}

// Beasts and turrets don't take part against other players.
void FightStartTypeBase::InitPetFormation() {
  // Set before the test below, so a Pets fight keeps these towers though it gets no beasts or
  // turrets.
  defensiveTowers = towerWarLineup();
  if (isBetweenPlayers(policy())) return;
  beasts = fightBeasts();
  turrets = port<Port_Formation>()->GetTowers2(-1);
  // Shifts this descriptor's own copy, so a repeated Init starts from unshifted places again.
  // Turrets and defensiveTowers later share one list of towers.
  for (PetPosTower& station : turrets) station.pos += firstTurretPlace;
}

void FightStartTypeBase::InitGameData() {
  // Defaults fill only names that are still empty. With sceneFromData, an empty name stays empty
  // here instead of being hidden by a default.
  if (!policy().sceneFromData) {
    if (battleScene.empty()) battleScene = "battle_scene_normal";
    if (battleData.empty()) battleData = "Base_Data";
  }
  policy().applyTo(*this);
}

// --- start of the fight

std::string FightStartTypeBase::refusal() const { return myUserTowerBuilding ? "" : say("Battle/noCar"); }

// Applies the bonuses for heroes who face certain opponents: see restraints.h.
static void faceOldEnemies(const Fighters& own, const Fighters& theirs) {
  const auto heroesOf = [](const Fighters& crew) {
    List<User_pet> heroes;
    for (const Ref<FightDataVo>& vo : crew)
      if (vo->userPet && vo->userPet->BasePet()) heroes.add(vo->userPet);
    return heroes;
  };
  const restraints::Bonuses bonuses = restraints::GetLadderPosAddProperty(heroesOf(own), heroesOf(theirs));
  // Bonuses are keyed by side and hero: pid 1003 is "L1003" in the player's crew and "R1003" in
  // the opponent's, so the same hero on both sides can get different factors.
  for (const auto& [side, crew] : {std::pair("L", &own), {"R", &theirs}})
    for (const Ref<FightDataVo>& vo : *crew)
      if (const auto bonus = bonuses.find(side + text(vo->userPet ? vo->userPet->pid : 0)); bonus != bonuses.end())
        vo->SetPro(vo->property * bonus->second);
}

std::string FightStartTypeBase::Music() const {
  const auto isBoss = [](const Json& unit) {
    const Ref<Base_enemy> row = Base_enemy::table.find(as<int>(unit["id"]));
    return row && row->isBoss();
  };
  const auto hasBoss = [&](const Json::Pair& wave) { return std::ranges::any_of(wave.second.items(), isBoss); };
  // The waves are parsed only if the stage names no music. One boss in any wave is enough; a unit
  // without a row in Base_enemy doesn't count as one.
  return battleBgm.empty() && std::ranges::any_of(columnDocument(jsonData).members(), hasBoss) ? "music/boss" : battleBgm;
}

void FightStartTypeBase::LoadBattleScene() {
  BeginStatistics();
  BuildOwnSide();
  if (enemyUserTowerBuilding) BuildOpponent();
  AddRole(defensiveTowers, GameInfo::mine().towers, true);
  AddRole(turrets, GameInfo::mine().towers, true);
  SetUserFightPower();
  FightMission::InitData(listStarMission);
  // Has to follow BuildOpponent, which creates the car whose life is changed here.
  SetSiegeCarHP();
  // Without an opposing wagon there is no second crew to armour, so even a fight between players
  // then takes the stage branch.
  if (enemyUserTowerBuilding && (isBetweenPlayers(policy()) || policy().hasDuelArmour)) {
    if (formationType == FormationType::LADDER) faceOldEnemies(GameInfo::mine().crew, GameInfo::theirs().crew);
    armourForDuel(GameInfo::mine(), Buffs_technology);
    armourForDuel(GameInfo::theirs(), opBuffs_technology);
  } else armourForStage(GameInfo::mine(), Buffs_technology);
  StartLoadBattleScene();
}

void FightStartTypeBase::BeginStatistics() const {
  if (InGameDataStatsManager::IsValid()) return;
  const Ref<User> user = loadedPlayer();
  InGameDataStatsManager::CreateInstance(true)->gameBattleInfo = make<GameBattleInfo>(name, user->uid, user->name);
}

void FightStartTypeBase::BuildOwnSide() {
  Side& side = GameInfo::mine();
  side.car = GetFightData(myUserTowerBuilding, true, false, true);
  side.car->pos = -1;
  AddRole(petpostower, side.crew, true);
  AddIdols(myIdol, side.idols);
  AddBeasts(beasts, side.beasts);
  MakeCrew(side.crew);
  SetFrontData(side.crew);
}

// Replaces the line-up by a single unit, if frontData names one.
void FightStartTypeBase::SetFrontData(Fighters& crew) const {
  // "p_1003,once_1" becomes p = 1003 and once = 1. Entries that don't split into exactly two parts
  // are ignored, and for "once" only its presence matters.
  std::map<std::string, std::string> given;
  for (const std::string& entry : split(frontData))
    if (const std::vector<std::string> parts = splitAll(entry, "_"); parts.size() == 2) given[parts[0]] = parts[1];
  if (isPass > 0 && given.contains("once")) return;

  Ref<FightDataVo> standIn;
  if (given.contains("e")) standIn = GetFightData({.id = as<int>(given["e"]), .ignoreSuppress = Suppression::IsOpSuppress});
  // An enemy named by "e" takes precedence; "p" is used if there is none or it gives no fighter.
  // The hero is a temporary record of level 1, so the player's own hero isn't touched.
  if (!standIn && given.contains("p")) {
    const auto hero = make<User_pet>();
    hero->pid = as<int>(given["p"]);
    hero->lv = 1;
    standIn = GetFightData(hero, false, true, true);
  }
  if (!standIn) return;
  constexpr int firstStation = 11;
  standIn->changeRole = true;
  standIn->pos = firstStation;
  crew = {standIn};
}

void FightStartTypeBase::BuildOpponent() {
  Side& side = GameInfo::theirs();
  side.car = GetFightData(enemyUserTowerBuilding, false, false, false);
  side.car->isSiege = true;
  side.car->pos = -1;
  AddRole(enemypetpostower, side.crew, false);
  AddRoleOfEnemy(enemypetpostower, side.crew);
  MakeCrew(side.crew);
  AddRole(opIdol, side.idols, false, true);
}

// With "1.5_2" attack gets 1.5 and life 2; with "1.5" alone life gets 1. A unit without an entry
// keeps the factors already in its order.
void FightStartTypeBase::ApplyCoefficient(FighterOrder& order) const {
  const auto known = dicOpPetCoefficient.find(order.id);
  if (known == dicOpPetCoefficient.end()) return;
  const std::vector<std::string> factors = splitAll(known->second, "_");
  order.atkCoefficient = as<float>(factors[0], 1);
  order.hpCoefficient = factors.size() > 1 ? as<float>(factors[1], 1) : 1;
}

float FightStartTypeBase::GetHeroTypeValue(int attCarrer, int tarCarrer, int selfId, int tarId) const {
  for (const CareerRestraint& rule : listCareerRestraint)
    if ((tarId == rule.myId && attCarrer == rule.targetCareer) || (selfId == rule.myId && tarCarrer == rule.targetCareer))
      return rule._percen;
  return 1;
}

void FightStartTypeBase::SetSiegeCarHP() {
  const Ref<FightDataVo> car = GameInfo::theirs().car;
  const bool hasFactor = opSiegeCarHpCoefficient > 0;  // the factor is 1 unless enemy data names another
  if (!car || !hasFactor || policy().keepsCarLife) return;
  // Works on a copy and hands it back through SetPro. Life 1000 with factor 1.5 becomes 1500; a
  // second call would multiply again.
  Stats stats = car->property;
  stats.hp *= opSiegeCarHpCoefficient;
  car->SetPro(stats);
}

void FightStartTypeBase::StartLoadBattleScene() { StartManager(policy().manager); }

void FightStartTypeBase::StartManager(std::string_view manager) const {
  // The waiting cars are included because a fight with several wagons keeps its later crews there,
  // outside the side's current crew.
  for (const Side* side : {&GameInfo::mine(), &GameInfo::theirs()}) {
    GuardCrew(*side);
    for (const CrewedCar& next : side->waiting) GuardCrew(next);
  }
  UICache::ClearCache(false);
  InGameManager_Base::LoadBattleScene(std::string(manager));
}

void FightStartTypeBase::FightEndAppearResult(std::optional<bool> win) { appearResult(*this, win); }

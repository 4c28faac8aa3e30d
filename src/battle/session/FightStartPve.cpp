/*
 * Builds the descriptors for fights against computer-led enemies from table rows. A constructor or
 * FightStartInit copies the row's fields, has LoadEnemyJsonData split the enemy data into car,
 * line-up and waves, and then calls Init. Single kinds adjust the result in overrides: those of
 * InitGameData work after the base version, those of LoadBattleScene before it. The car, line-up
 * and coefficients are shared state that a later load writes again, so old coefficients have to be
 * forgotten first.
 */
#include "battle/session/FightStartPve.h"

#include <stdexcept>

#include "battle/objects/FightDataVo.h"
#include "battle/session/GameInfo.h"
#include "data/contests/siege.h"
#include "data/fights/Base_enemy.h"
#include "data/guild/boss.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/mounts/User_ride.h"
#include "data/player/UserPort.h"
#include "data/stages/Base_copy.h"
#include "data/stages/biography.h"
#include "data/stages/idle.h"
#include "data/towers/Port_TowerBuild.h"
#include "services/Language.h"

DESCRIBE("FightStartPve", FightStartPve, FightStartTypeBase);
DESCRIBE("FightStartCommon", FightStartCommon, FightStartPve, id, nextPass);
DESCRIBE("FightStartGaiden", FightStartGaiden, FightStartCommon);
DESCRIBE("FightStartBossWorld", FightStartBossWorld, FightStartPve);
DESCRIBE("FightStartBossWorldHelp", FightStartBossWorldHelp, FightStartBossWorld);
DESCRIBE("FightStartCampaign", FightStartCampaign, FightStartPve);
DESCRIBE("FightStartDailyCopy", FightStartDailyCopy, FightStartPve);
DESCRIBE("FightStartSanta", FightStartSanta, FightStartPve);
DESCRIBE("FightStartEndless", FightStartEndless, FightStartPve);
DESCRIBE("FightStartTeam", FightStartTeam, FightStartPve);
DESCRIBE("FightStartFamous", FightStartFamous, FightStartPve);
DESCRIBE("FightStartTower", FightStartTower, FightStartPve);
DESCRIBE("FightStartEquipTower", FightStartEquipTower, FightStartPve);
DESCRIBE("FightStartReward", FightStartReward, FightStartPve);
DESCRIBE("FightStartChest", FightStartChest, FightStartPve);
DESCRIBE("FightStartTentCamp", FightStartTentCamp, FightStartPve);
DESCRIBE("FightStartProtectionCarriage", FightStartProtectionCarriage, FightStartPve);
DESCRIBE("FightStartBossGuild", FightStartBossGuild, FightStartPve);
DESCRIBE("FightStartTimeLimitBoss", FightStartTimeLimitBoss, FightStartPve);
DESCRIBE("FightStartCityFight", FightStartCityFight, FightStartPve);
DESCRIBE("FightStartPets", FightStartPets, FightStartPve);
DESCRIBE("FightStartHomeland", FightStartHomeland, FightStartPve);
DESCRIBE("FightStartHunt", FightStartHunt, FightStartPve);
DESCRIBE("FightStartEscort", FightStartEscort, FightStartPve);
DESCRIBE("FightStartRobGold", FightStartRobGold, FightStartPve);
DESCRIBE("FightStartWulin", FightStartWulin, FightStartPve);
DESCRIBE("FightStartMaze", FightStartMaze, FightStartPve);
DESCRIBE("FightStartBay", FightStartBay, FightStartPve);
DESCRIBE("FightStartMine", FightStartMine, FightStartPve);
DESCRIBE("FightStartMonster", FightStartMonster, FightStartPve);

static void takeUnlessEmpty(std::string& field, const std::string& value) {
  // An empty column keeps what the field already holds, instead of erasing it.
  if (!value.empty()) field = value;
}

// --- enemy data

void FightStartPve::ForgetCoefficients() {
  // Needed before another enemy is loaded: rememberCoefficient doesn't overwrite entries, so an
  // old one for the same row would win over the new one.
  opSiegeCarHpCoefficient = 1;
  dicOpPetCoefficient.clear();
}

void FightStartPve::LoadEnemyJsonData(const std::string& json) {
  ForgetCoefficients();
  const Json all = columnDocument(json);
  if (all.has("tower_building")) LoadEnemyCar(all["tower_building"]);
  // The line-up's units may be heroes as well as enemies, hence the last argument.
  if (all.has("user_formation")) LoadEnemyLineup(all["user_formation"], all["pets"], true);
  // Two forms are accepted: a document that keeps the waves under their own key beside the car and
  // line-up, or the waves alone. In the second case the whole text is kept.
  jsonData = all.has("enmeydata") ? all["enmeydata"].dump() : json;
}

void FightStartPve::LoadEnemyCar(const Json& building) {
  enemyUserTowerBuilding = Port_TowerBuild::UTBToUP(makeFrom<User_tower_building>(building));
  // Without a coefficient the life factor stays as it was, which is 1 after ForgetCoefficients.
  if (!building.has("fightcoefficient")) return;
  const std::vector<std::string> factors = split(building["fightcoefficient"].text(), '_');
  // Only the second part is used, as the factor for the car's life: "2_1.5" gives 1.5. A text with
  // fewer parts or an unreadable number throws, so a mistake in the data doesn't pass as a factor
  // of 1.
  if (factors.size() < 2 || !read(Json(factors[1]), opSiegeCarHpCoefficient))
    throw std::invalid_argument("an enemy car's coefficient tells no life: " + building["fightcoefficient"].text());
}

// Stores the unit's coefficient, also for the units that it summons.
static void rememberCoefficient(std::map<int, std::string>& byRow, const Base_Property& row, const std::string& coefficient) {
  if (coefficient.empty()) return;
  // emplace keeps the first entry: if two units share a row, or one summons the other's row, the
  // coefficient that was stored first stays.
  byRow.emplace(row.id, coefficient);
  // Only the ids before the first '|' are used. Without a '|', find returns npos and substr keeps
  // the whole text. An id of "0" is skipped.
  for (const std::string& id : split(row.summoned.substr(0, row.summoned.find('|'))))
    if (id != "0") byRow.emplace(as<int>(id), coefficient);
}

void FightStartPve::LoadEnemyLineup(const Json& formation, const Json& units, bool heroesToo) {
  List<Base_Property> rows;
  for (const Json& unit : units.items()) {
    const int id = as<int>(unit["pid"]);
    // Enemies are searched first, so an id that is in both tables means the enemy. A unit that
    // isn't found is left out without an error.
    Ref<Base_Property> row = Base_enemy::table.find(id);
    if (!row && heroesToo) row = PetPort::ListBaseAll.find(id);
    if (!row) continue;
    rows.add(row);
    rememberCoefficient(dicOpPetCoefficient, *row, as<std::string>(unit["fightcoefficient"]));
  }
  User_formation places;
  places.setData(formation);
  enemypetpostower = Port_Formation::GetEmenyPosTowers2(places.pet_pos, places.part_pos, rows);
}

void FightStartPve::InitGold(const std::map<int, int>& enemyCountByType) {
  const auto count = [&](int type) { return enemyCountByType.contains(type) ? float(enemyCountByType.at(type)) : 0.f; };
  // An enemy of type 1 is worth goldRatio shares, one of type 0 a single share. With goldTotal
  // 1000, goldRatio 5, two of type 1 and ten of type 0, there are 20 shares of 50 gold, so type 0
  // gives 50 and type 1 gives 250.
  const float shares = goldRatio * count(1) + count(0);
  // With neither type present there is nothing to divide by, and goldTypeDic keeps its content.
  if (shares <= 0) return;
  const float each = float(goldTotal) / shares;
  goldTypeDic = {{0, toInt(each)}, {1, toInt(each * goldRatio)}};
}

// --- story stages

void FightStartCommon::FightStartInit(const Ref<User_copy>& copy, int fight) {
  // The copy must have its table row, because nearly all that follows is read from it.
  const Base_copy& row = *copy->baseData();
  data = copy;
  id = row.id;
  fightId = fight;
  isPass = copy->isPass;
  oldLv = loadedPlayer()->lv;
  copyType = row.type;
  nextPass = row.nextPass;
  name = row.name;
  const std::string twist = row.twist(isPass);
  conditionInfo = twist.empty() ? say("Hud/beatAll") : twist;
  SetLastPassMission(copy->starMissionStatus);
  time = row.passTime;
  fightEndType = row.fightEndType;

  takeUnlessEmpty(battleScene, row.battleScene);
  takeUnlessEmpty(battleData, row.battleData);
  battleBg = row.backgroundPic;
  battleBgm = row.BGM;
  loadPlot = row.loadPlot;
  showPlot = row.showPlot != "0";
  warnTip = row.warnTip;
  newEnemysTip = row.newEnemyId;

  frontData = row.frontData;
  // Has to run before the test of enemyUserTowerBuilding below, which it fills if the data hold an
  // enemy car.
  LoadEnemyJsonData(row.enemyData);
  battleLv = row.battleLv;
  battleDataSetting = row.battleDataSetting;
  strikeBack_interval = row.strikeBack_interval;
  if (enemyUserTowerBuilding) ui_Battle = "InGameUI_CopyArena";

  gold = row.gold;
  dropMode = row.dropMode;
  mobsdrop = row.mobsdrop;
  Init();
}

// An enemy car calls for the arena's manager, to match the ui_Battle that FightStartInit chose by
// the same test.
void FightStartCommon::StartLoadBattleScene() { StartManager(enemyUserTowerBuilding ? "InGameManager_CopyArena" : policy().manager); }

// --- campaigns

void FightStartCampaign::InitGameData() {
  FightStartPve::InitGameData();
  if (chapter == 1) {
    // This turns on the counting in Loot, whose AddAwardNum methods return at once without it.
    // Chapters other than 1 to 3 keep what the base version set.
    halfAward = true;
    fightEndType = FightEndRule::AlwaysWon;
  } else if (chapter == 2 || chapter == 3) {
    fightEndType = FightEndRule::PassMissions;
    ui_Pause = "GameSetting_Campaign";
  }
}

// --- biographies and endless fights

static void takeFight(FightStartPve& descriptor, const Base_FightData& row) {
  descriptor.name = row.name;
  // Copied even when empty, unlike in FightStartCommon, so an empty column clears the field.
  descriptor.battleData = row.battleData;
  descriptor.battleDataSetting = row.battleDataSetting;
  descriptor.battleBg = row.backgroundPic;
  descriptor.LoadEnemyJsonData(row.enemyData);
}

// The row is read while the members are initialised, so it must not be null.
FightStartSanta::FightStartSanta(Any entry, const Ref<Base_biography>& row) : santaBId(row->id), baseData(row) {
  data = std::move(entry);
  takeFight(*this, *row);
  conditionInfo = row->conditionInfo;
  battleLv = row->battleLv;
  time = row->passTime;
  listStarMission = row->listStarMission();
  Init();
}

void FightStartSanta::InitGameData() {
  FightStartPve::InitGameData();
  if (!baseData) return;
  takeUnlessEmpty(battleScene, baseData->battleScene);
  // Drops the coefficients that came with the row's enemy data. It must precede the two loads
  // below, because they store the car's and the crew's own ones in the same fields.
  ForgetCoefficients();
  if (const Json car = columnDocument(baseData->opSiegeCar); !car.isNull()) LoadEnemyCar(car);
  // The crew is looked up among the enemies only; an id that belongs to a hero is left out.
  if (const Json crew = columnDocument(baseData->opSiegeCarFormation); !crew.isNull()) LoadEnemyLineup(crew, crew["pets"], false);
}

FightStartEndless::FightStartEndless(int type, List<Base_endless> rows) : type(type), base_endless(std::move(rows)) {
  // Checked before the first wave is read below, since an empty list has no element 0.
  if (base_endless.empty()) throw std::invalid_argument("an endless fight without a wave");
  constexpr int draughts = 1;
  baseData = base_endless[0];
  takeFight(*this, *baseData);
  conditionInfo = say("Endless/goal");
  dropMode = draughts;
  Init();
}

void FightStartEndless::InitGameData() {
  FightStartPve::InitGameData();
  if (baseData) takeUnlessEmpty(battleScene, baseData->battleScene);
  // Drops the coefficients that takeFight read with the first wave, so the car's life factor is 1
  // again.
  ForgetCoefficients();
}

// --- bosses

FightStartBossGuild::FightStartBossGuild(int id, int hp) : bossLifePoint(hp) {
  baseGuildBoss = Base_guild_boss::table.find(id);
  // An unknown id leaves the descriptor unfilled and without Init. refusal() then returns the text
  // for a missing boss, so it has to be asked before such a fight is launched.
  if (!baseGuildBoss) return;
  name = baseGuildBoss->name;
  battleData = baseGuildBoss->battleData;
  battleDataSetting = baseGuildBoss->battleDataSetting;
  battleBg = baseGuildBoss->backgroundPic;
  time = baseGuildBoss->passTime;
  LoadEnemyJsonData(baseGuildBoss->enemyData);
  Init();
}

std::string FightStartBossGuild::refusal() const { return baseGuildBoss ? FightStartPve::refusal() : say("Battle/noBoss"); }

FightStartTimeLimitBoss::FightStartTimeLimitBoss(int type, const Ref<Base_siege_boss>& row) : type(type), base_Siege_Boss(row) {
  emenyPicUrl = row->headPic;
  takeUnlessEmpty(battleScene, row->battleScene);
  takeUnlessEmpty(battleData, row->battleData);
  battleDataSetting = row->battleDataSetting;
  battleBg = row->backgroundPic;
  time = row->passTime;
  LoadEnemyJsonData(row->enemyData);
  Init();
}

// --- other kinds

// Leaves out fallen heroes, and a mount that is tired from a lost floor.
void FightStartTower::LoadBattleScene() {
  // Places without a hero stay; only those whose hero has no life left are removed.
  std::erase_if(petpostower, [](const PetPosTower& place) { return place.pet && place.pet->blood <= 0; });
  for (const Ref<User_ride> mount : playerRides())
    if (mount->isUsed) std::erase_if(myIdol.all, [&](const Ref<Object>& idol) { return cast<User_pet>(idol)->pid == mount->rid; });
  // Comes last, so that loading starts with the shortened lists.
  FightStartPve::LoadBattleScene();
}

// Starts the wagon with the mean life of its living heroes.
void FightStartTower::SetSiegeCarHP() {
  FightStartPve::SetSiegeCarHP();
  float life = 0, living = 0;
  // Fallen heroes count neither in the sum nor in the divisor: blood of 80, 40 and 0 gives (.8 +
  // .4) / 2 = .6. If nobody lives or there is no car, the base version's result stays.
  for (const Ref<User_pet> hero : port<PetPort>()->GetUserPetsInPosition(FormationType::TOWER))
    if (hero->blood > 0) {
      life += hero->blood / 100;
      ++living;
    }
  if (GameInfo::mine().car && living > 0) GameInfo::mine().car->carriedLife = life / living;
}

FightStartEquipTower::FightStartEquipTower(FormationType formation) {
  // Set before Init, so that Init already finds the chosen formation.
  formationType = formation;
  Init();
}

void FightStartReward::InitUserPetFormation() { pets = port<PetPort>()->GetUserPetsInPosition(FormationType::REWARD); }
void FightStartRobGold::InitUserPetFormation() { pets = port<PetPort>()->GetUserPetsInPosition(FormationType::GOLD_SNATCH); }

void FightStartCityFight::LoadBattleScene() {
  // Chosen at loading, so a cityType that was set after construction still counts.
  battleData = cityType ? "base_cityfight2" : "base_cityfight";
  FightStartPve::LoadBattleScene();
}

void FightStartPets::LoadBattleScene() {
  battleData = policy().battleData;
  battleBg = policy().battleBg;
  FightStartPve::LoadBattleScene();
}

FightStartHomeland::FightStartHomeland() {
  Init();
  // Written after Init, so nothing that Init does can replace it.
  jsonData = R"({"2":[{"id":-1,"index":0},{"id":-1,"index":1},{"id":-1,"index":2},{"id":-1,"index":3}]})";  // places for the defenders
}

FightStartMonster::FightStartMonster() { pauseTitle = say("Battle/beasts"); }

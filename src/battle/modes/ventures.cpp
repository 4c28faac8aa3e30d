/*
 * Sets up three kinds of fight from rows of data. Each constructor copies the settings of its row,
 * loads the enemies as JSON, creates the object that handles the end of the fight and calls Init()
 * last, when all of this is in place. The mine first has to turn its compact cell data into that
 * JSON, which EnemiesOf does. A table of policies ties each kind of fight to its HUD, manager and
 * rule for the end.
 */
#include "battle/modes/ventures.h"

#include <cmath>
#include <stdexcept>

#include "battle/results/FightEndBase.h"
#include "battle/results/FightResult.h"
#include "battle/results/panels/FEVictoryCommon.h"
#include "battle/session/GameInfo.h"
#include "data/fights/Base_fight.h"
#include "data/heroes/User_skill_buff.h"
#include "data/stages/dig.h"
#include "data/stages/idle.h"

DESCRIBE("FightStartMining", FightStartMining, FightStartPve, sortId);
DESCRIBE("FightStartPlanetRuins", FightStartPlanetRuins, FightStartPve);
DESCRIBE("FightStartSiegeCarChallenge", FightStartSiegeCarChallenge, FightStartPve, planId, sortId);

// Fills in what the three modes share. Whether the car keeps its life follows from the rule:
// `Survive` keeps it, `BeatAll` doesn't. A change of the rule therefore changes both.
static constexpr ModePolicy venture(std::string_view descriptor, std::string_view hud, std::string_view manager, int endRule,
                                    bool hasDuelArmour = false) {
  return {.descriptor = descriptor,
          .type2 = FightStartTypeEnum::PVE,
          .ui_Battle = hud,
          .autoAi = ModePolicy::Auto::afterItsStage,
          .fightEndType = endRule,
          .keepsCarLife = endRule == FightEndRule::Survive,
          .hasDuelArmour = hasDuelArmour,
          .manager = manager,
          .loadPlot = false};
}
// The first text of each row equals the name under which the FightStart class is described above,
// so the two must be changed together.
static const AddMode ventures[] = {
    venture("FightStartMining", "InGameUI_Mining", "InGameManager_Mining", FightEndRule::BeatAll),
    venture("FightStartPlanetRuins", "InGameUI_PlanetRuins", "InGameManager_PlanetRuins", FightEndRule::Survive),
    venture("FightStartSiegeCarChallenge", "InGameUI_SiegeCarChallenge", "InGameManager_SiegeCarChallenge", FightEndRule::Survive, true)};

// --- fights in the mine

static int wholeNumber(const std::string& word) {
  // Bad data stops here with an exception that shows the word, instead of going on as an enemy
  // with the id 0.
  if (int number; read(Json(word), number)) return number;
  throw std::invalid_argument("no number in a mine's fight data: " + word);
}

// Reads a wave of ids and amounts, such as "20001:3,20002:1".
static Json waveOf(const Json& fd, const char* units, const char* coefficient) {
  Json wave = Json::list();
  for (const std::string& entry : split(as<std::string>(fd[units]))) {
    // "20001:3" becomes id 20001 and amount 3. An entry without a second part throws at `at(1)`.
    // The coefficient is read only here, so a wave without entries needs none.
    const std::vector<std::string> parts = splitAll(entry, ":");
    wave.add({{"id", wholeNumber(parts[0])}, {"amount", wholeNumber(parts.at(1))}, {"fightcoefficient", fd.at(coefficient).text()}});
  }
  return wave;
}

// Builds the enemy data in four parts: the car, the formation, the waves and the crew. Values read
// with `at` are required, while the pet, the waves and the crew may be absent.
Json FightStartMining::EnemiesOf(const Json& fd) {
  Json formation = Json::members({}), waves = Json::members({}), crew = Json::list();
  if (fd.has("pet")) formation.set("pet_pos", fd["pet"].text());
  formation.set("part_pos", fd.at("paPos").text());
  // The wave's key is fixed by its source, not by counting: if only `eHp` has units, the result
  // holds just wave "2". An empty wave is left out altogether.
  if (const Json wave = waveOf(fd, "eAt", "cAt"); wave.size()) waves.set("1", wave);
  if (const Json wave = waveOf(fd, "eHp", "cHp"); wave.size()) waves.set("2", wave);
  // Pets and parts end up in the same crew list and share the coefficient `cPe`.
  for (const char* units : {"pet", "part"})
    for (const std::string& id : split(as<std::string>(fd[units])))
      crew.add({{"pid", wholeNumber(id)}, {"fightcoefficient", fd.at("cPe").text()}});

  const Json car{{"uid", -1}, {"lv", wholeNumber(fd.at("lv").text())}, {"fightcoefficient", fd.at("cBu").text()}};
  Json all{{"tower_building", car}, {"user_formation", formation}, {"enmeydata", waves}};
  if (crew.size()) all.set("pets", crew);
  return all;
}

static Ref<User_skill_buff> moraleBuff(float share) {
  constexpr int morale = 101020;                          // a row of base_skill_buff that only this uses
  // Two decimals of the percentage survive: 0.12346 becomes 1234.6, then 1235, then 12.35.
  const float percent = std::round(share * 10000) / 100;  // rounded, because players read it: 30, and not 30.000002
  const auto buff = make<User_skill_buff>(1, morale);
  buff->ReSetData(Json{{"hurtFinalAllM", write(percent)}}.dump());
  return buff;
}

FightStartMining::FightStartMining(const User_dig_map& map, float buffValue, const Json& fd) : sortId(map.sortId) {
  // Only the first row of the settings is used. Without any row, the background and the time keep
  // the values they had from the base class.
  if (const List<Base_dig_init> settings = Base_dig_init::table.all(); !settings.empty()) {
    battleBg = settings[0]->backgroundPic;
    time = settings[0]->passTime;
  }
  name = map.bossName();
  battleData = "Data_Mining";
  // Morale goes to the player's own list of buffs, so it doesn't strengthen the enemies.
  userSkillBuff_self.push_back(moraleBuff(buffValue));
  LoadEnemyJsonData(EnemiesOf(fd).dump());
  fightEndBase = make<FightEndMining>(sortId);
  Init();
}

// --- the ruins, and the car challenge

FightStartPlanetRuins::FightStartPlanetRuins(const Ref<Base_hangupcopy>& copy) {
  // The row already holds finished enemy data, so unlike in the mine it is passed on as it is.
  data = copy;
  name = copy->name;
  time = copy->passTime;
  battleScene = copy->battleScene;
  battleData = copy->battleData;
  battleBg = copy->backgroundPic;
  battleLv = copy->battleLv;
  battleDataSetting = copy->battleDataSetting;
  strikeBack_interval = copy->strikeBack_interval;
  frontData = copy->frontData;
  LoadEnemyJsonData(copy->enemyData);
  fightEndBase = make<FightEndPlanetRuins>();
  Init();
}

FightStartSiegeCarChallenge::FightStartSiegeCarChallenge(int planId, int sortId, const Ref<Base_fight>& bF, std::string endRetunViewName,
                                                         Any endReturnData)
    : planId(planId), sortId(sortId) {
  data = bF;
  time = bF->passTime;
  battleData = bF->battleData;
  battleBg = bF->backgroundPic;
  battleDataSetting = bF->battleDataSetting;
  LoadEnemyJsonData(bF->enemyData);
  // The object is filled through its own type before it is stored as `fightEndBase`. It carries
  // the view to return to and the data for it, so the fight itself needn't keep them.
  const auto end = make<FightEndSiegeCarChallenge>(planId, sortId);
  end->endRetunViewName = std::move(endRetunViewName);
  end->endReturnData = std::move(endReturnData);
  fightEndBase = end;
  Init();
}

// --- victory panels

namespace {
// The three panels show the common victory; being separate types lets each be registered for its
// own mode.
class FEVictoryMining : public FEVictoryCommon {};

class FEVictoryPlanetRuins : public FEVictoryCommon {};

class FEVictorySiegeCarChallenge : public FEVictoryCommon {};
}  // namespace

DESCRIBE("M.Battle.Battles.Mining.FEVictoryMining", FEVictoryMining, FEVictoryCommon);
DESCRIBE("M.Battle.Battles.PlanetRuins.FEVictoryPlanetRuins", FEVictoryPlanetRuins, FEVictoryCommon);
DESCRIBE("M.Battle.Battles.SiegeCarChallenge.FEVictorySiegeCarChallenge", FEVictorySiegeCarChallenge, FEVictoryCommon);

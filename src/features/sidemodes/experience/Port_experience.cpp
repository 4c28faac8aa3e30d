/*
 * Holds the player's stage records and attempt counts for these trials and turns a stage row into
 * a fight. The two Load methods merge incoming JSON and then raise an event; the queries combine
 * those records with the static tables and the player's level. Screens ask ladderOf for the list
 * and whyNotToFight before a fight. OnFight then sends the start request, and its callback builds
 * the descriptor with fightOf and loads the battle scene.
 */
#include "features/sidemodes/experience/Port_experience.h"

#include "battle/results/FightEndBase.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "data/columns.h"
#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/manor/buildings.h"
#include "data/player/UserPort.h"
#include "data/stages/search.h"
#include "engine/core/answer.h"
#include "features/stages/trials/hub.h"
#include "features/town/widgets/cells.h"
#include "framework/PortLine.h"
#include "net/api.h"
#include "services/Language.h"

using namespace sidemodes;

DESCRIBE("zelq.ui.port.experience.Port_experience", Port_experience, void, LoadUserExperience, LoadUserExperienceNum);
PORT(Port_experience, {52, "user_experience_num", "LoadUserExperienceNum"}, {53, "user_experience", "LoadUserExperience"}).released();

// The port is looked up inside the lambda, so nothing asks for it while static objects are still
// being built.
static const Answer answersHub{story::experienceAttemptsLeft, [](int type) { return port<Port_experience>()->GetLeastNumByType(type); }};

void Port_experience::LoadUserExperience(const Json& json) {
  // Merge before raising the event: listeners read the records as soon as they are called.
  listUserExperience.merge(json);
  OnChangedValue();
}

void Port_experience::LoadUserExperienceNum(const Json& json) {
  dicUserExperienceNum.merge(json);
  OnChangedValueNum();
}

int Port_experience::GetLeastNumByType(int type) const {
  const Ref<User_experience_num> attempts = GetUserExperienceNumByType(type);
  // No record and no attempts left both give 0 here; attemptsOnSale tells the two apart.
  return attempts ? attempts->num : 0;
}

List<User_experience> Port_experience::GetListUserExperienceByType(int type) const {
  return allWhere(listUserExperience, [&](const User_experience& stage) { return stage.type == type; });
}

bool Port_experience::hasPassed(int exid) const { return listUserExperience.find(exid) && listUserExperience.find(exid)->ispass; }

// Starts from the player's records, not from the whole table, and drops stages above the player's
// level. Records with sort 3, 1 and 2 give 1, 2, 3, followed by the next_pass row of stage 3,
// marked as locked. An empty ladder gets no next stage.
std::vector<Ref<ExperienceSelectCellVo>> Port_experience::ladderOf(int type) const {
  std::vector<Ref<ExperienceSelectCellVo>> ladder;
  for (const Ref<User_experience> stage : GetListUserExperienceByType(type))
    if (stage->BaseExp() && stage->BaseExp()->open_lv <= loadedPlayer()->lv)
      ladder.push_back(make<ExperienceSelectCellVo>(stage->BaseExp(), false));
  std::ranges::stable_sort(ladder, {}, [](const Ref<ExperienceSelectCellVo>& step) { return step->baseData->sort; });
  if (const auto next = ladder.empty() ? nullptr : Base_experience::table.find(ladder.back()->baseData->next_pass))
    ladder.push_back(make<ExperienceSelectCellVo>(next, true));
  return ladder;
}

std::string Port_experience::whyNotToFight(const Ref<Base_experience>& row) const {
  return row ? whyLocked(*row) : say("Stage/chooseFirst");
}

// A building that the player doesn't have yet locks nothing.
std::string Port_experience::whyLocked(const Base_experience& row) const {
  // The first condition that fails gives the reason. A last_pass of 0 means that no earlier stage
  // is required.
  if (row.last_pass && !hasPassed(row.last_pass)) return say("Stage/trialBefore");
  if (loadedPlayer()->lv < row.open_lv) return say("Stage/opensAtLevel", row.open_lv);
  // The condition reads "building|level". With "7|3", building 7 at level 2 locks the stage, while
  // level 3 opens it. Text that doesn't split into exactly two parts sets no condition.
  const std::vector<std::string> manor = split(row.open_homeland, '|');
  if (manor.size() != 2) return "";
  const int building = as<int>(manor[0]), needed = as<int>(manor[1]), level = town::manorBuildingLevel(building);
  return level > 0 && level < needed ? say("Manor/needs", Base_homeland::table.find(building)->name, needed) : "";
}

// --- attempts

std::string Port_experience::sweepCost(int type) {
  const auto row = Base_experience_type::table.first([&](const Base_experience_type& each) { return each.type == type; });
  return row ? row->sweep_cost : "";
}

story::AttemptOffer Port_experience::attemptsOnSale(int type, bool isNum, Callback<> then) {
  constexpr int firstCostType = 8;
  const auto made = [type] { return port<Port_experience>()->GetUserExperienceNumByType(type); };
  // Types 1 to 3 map to cost types 8 to 10, so type 2 gives 8 + 2 - 1 = 9; other types give 0.
  return {.costType = type >= 1 && type <= 3 ? firstCostType + type - 1 : 0,
          .bought = [made] { return made() ? made()->buy_num : 0; },
          .hasAttempts = isNum || !made(),
          .onSuccess = then};
}

// --- the fight

static Ref<FightStartPve> descriptorFor(const Base_experience& row) {
  if (row.GetExperienceType() == ExperienceType::HorseProtect) return make<FightStartProtectionCarriage>();
  if (row.GetExperienceType() == ExperienceType::CampingDown) return make<FightStartTentCamp>();
  if (row.GetExperienceType() != ExperienceType::GoldDown) return nullptr;
  // The chest fight needs fields that the base descriptor lacks, so they are filled here, before
  // fightOf sees just the base type.
  const auto chests = make<FightStartChest>();
  chests->ids = row.EnemyIds();
  chests->time = row.passTime;
  chests->halfAward = true;
  chests->goldTotal = countOfEntry(row.award);
  return chests;
}

Ref<FightStartPve> Port_experience::fightOf(const Base_experience& row) {
  const Ref<FightStartPve> fight = descriptorFor(row);
  if (!fight) return nullptr;
  fight->fightId = row.id;
  fight->name = row.name;
  fight->conditionInfo = row.conditionInfo;
  fight->battleData = row.battleData;
  fight->battleBg = row.backgroundPic;
  fight->battleLv = row.battleLv;
  fight->battleDataSetting = row.battleDataSetting;
  fight->dropMode = row.dropMode;
  // The end of the fight carries the same exid as the start request.
  fight->fightEndBase = make<FightEndStage>("Experience.endfight", Json{{"exid", row.id}});
  fight->LoadEnemyJsonData(row.enemyData);
  return fight;
}

void Port_experience::OnFight(const Ref<Base_experience>& row) {
  if (!row) return;
  // The lambda holds its own reference to the row, which keeps it alive until the callback runs.
  api(this, "Experience.startfight", {{"exid", row->id}}, [row] {
    if (const Ref<FightStartPve> fight = fightOf(*row)) GameInfo::LoadBattleScene(fight);
  });
}

// Busy heroes, the conditions of tasks, and how many raids, rescues and free refreshes are left today.
#include "data/heroes/PetPort.h"
#include "data/player/vip.h"
#include "data/player/walker.h"
#include "engine/core/sorting.h"
#include "features/manor/Port_Manor.h"

namespace manor {

// Built afresh from the records on each call, so it cannot go stale, but loops should fetch it
// once, as idleHeroes does. Guards of a cell count only while it holds a captive, that is, while
// lock_uid is not 0.
ManorFormationInfo Port_Manor::GetPetIDInPosition() const {
  ManorFormationInfo info{listOf<int>(userHomelandCamp->formation), {}, {}};
  for (const Ref<User_homeland_cell> cell : listUserHomelandCell)
    if (cell->lock_uid) info.type_posion[cell->hid] = listOf<int>(cell->formation);
  for (const Ref<User_homeland_camp_task> task : listUserHomelandCampTask) info.type_mission[task->id] = listOf<int>(task->pets);
  return info;
}

// The line-up with the id in but is ignored, so a hero already in the line-up being edited does
// not block itself. Passing -1 ignores none, as long as no line-up has that id.
static bool standsInAnother(const std::map<int, std::vector<int>>& lineups, int petid, int but) {
  return std::ranges::any_of(lineups, [&](const auto& lineup) { return lineup.first != but && std::ranges::count(lineup.second, petid); });
}

bool Port_Manor::IsPetHasFormationInDefend(int petid) const { return std::ranges::count(GetPetIDInPosition().type_defend, petid); }
bool Port_Manor::IsPetHasFormationInMission(int petid, FormationType, int missionid) const {
  return standsInAnother(GetPetIDInPosition().type_mission, petid, missionid);
}
bool Port_Manor::IsPetHasFormationInPosion(int petid, FormationType ft, int posionid) const {
  return ft != FormationType::MANOR_BARRACKS_CAP && standsInAnother(GetPetIDInPosition().type_posion, petid, posionid);
}

// Returns what one hero adds towards a condition.
static int shareOf(User_pet& hero, const std::string& key, int what) {
  // Level and power add their amounts, while the other keys add 1 for each hero that qualifies. An
  // unknown key adds 0.
  if (key == "herolvCon") return hero.lv;
  if (key == "fightCon") return hero.FightPower();
  if (key == "growCon") return hero.grow >= what;
  if (key == "runeCon") return hero.pet_upgrade >= what;
  if (key == "nationCon") return hero.base_Property()->nation == what;
  return key == "careerCon" && hero.base_Property()->career == what;
}

// The first number of the value is the total needed and the second is what each hero is tested
// against. For growCon with 3 and 5, three heroes need a grow of at least 5. For herolvCon with
// 100, levels 40, 35 and 30 make 105 and pass.
bool Port_Manor::IsFormationCanDo(const List<User_pet>& listPet, const CampTaskInfo& info) {
  int64_t measure = 0;
  for (const Ref<User_pet> hero : listPet) measure += shareOf(*hero, info.key, numberOf(info.value, 1));
  return !info.key.empty() && measure >= numberOf(info.value, 0);
}

// Looks for a condition that fails, so an empty list of conditions is met.
bool Port_Manor::IsAllFormatioNCanDo(const List<User_pet>& listUp, const List<CampTaskInfo>& infos) {
  return !firstOf(infos, [&](const CampTaskInfo& info) { return !IsFormationCanDo(listUp, info); });
}

// Defenders of the manor stay in the list; GetFormationCampOneKey removes them itself. Level
// decides before power: level 60 with power 900 comes before level 59 with power 5000.
std::vector<Ref<User_pet>> Port_Manor::idleHeroes() const {
  const ManorFormationInfo busy = GetPetIDInPosition();
  std::vector<Ref<User_pet>> idle;
  for (const Ref<User_pet> hero : port<PetPort>()->GetAllHeroPet())
    if (canWalk(*hero) && !standsInAnother(busy.type_posion, hero->pid, -1) && !standsInAnother(busy.type_mission, hero->pid, -1))
      idle.push_back(hero);
  sortBy(idle, [](const auto& a, const auto& b) { return std::pair(a->lv, a->FightPower()) > std::pair(b->lv, b->FightPower()); });
  return idle;
}

std::string Port_Manor::GetFormationCampOneKey() const {
  std::vector<std::string> ids;
  for (const Ref<User_pet>& hero : idleHeroes())
    if (!IsPetHasFormationInDefend(hero->pid)) ids.push_back(text(hero->pid));
  // Fixes the line-up at five entries: three heroes are followed by two zeros, and from eight only
  // the strongest five remain.
  ids.resize(5, "0");
  return join(ids);
}

std::pair<int, int> Port_Manor::GetMissionRefreshInfo() const {
  const int allowed = propertyOf(levelRow(ManorBuildingID::Barracks), "updateNum");
  return {allowed - userHomelandCamp->task_num, allowed};
}

// Takes the column as a member pointer so that the three counters share one null check. Without a
// VIP row the allowance is 0, and the counters then fall below zero once anything has been used.
static int allowance(int Base_vip::*column) { return Base_vip::ofPlayer() ? (*Base_vip::ofPlayer()).*column : 0; }
int Port_Manor::GetCanFightNum() const { return allowance(&Base_vip::homeland_num) - userHomelandCamp->fight_num; }
int Port_Manor::GetCanHelpNum() const { return allowance(&Base_vip::homeland_help_num) - userHomelandCamp->help_fight_num; }
int Port_Manor::GetCanBuyTime() const { return allowance(&Base_vip::homeland_buynum) - userHomelandCamp->fight_buy_num; }

}  // namespace manor

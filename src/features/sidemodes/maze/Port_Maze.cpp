/*
 * Holds the maze records that arrive from outside and answers questions about them. Merging a
 * record raises onValueChanged; doors, props and skills are then worked out afresh from the
 * player's own record at each call, so no second copy has to be kept in step. Other players'
 * entries are stored apart, as raw Json by uid. A fight begins with a request, and its reply
 * together with the skills from the props fills the data for the battle scene.
 */
#include "features/sidemodes/maze/Port_Maze.h"

#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "data/columns.h"
#include "data/heroes/HeroTables.h"
#include "data/player/UserPort.h"
#include "features/sidemodes/field/rivals.h"
#include "framework/PortLine.h"
#include "ui/tips/TipPort.h"

namespace sidemodes {

DESCRIBE("zelq.ui.port.maze.Port_Maze", Port_Maze, void, Load, LoadPlayer, TipMazeFightLost);
PORT(Port_Maze, {169, "user_maze", "LoadPlayer(reply) Load"});

void Port_Maze::Load(const Json& json) {
  queue.merge(json);
  onValueChanged();
}

// Entries without "user" are skipped. A later entry with the same uid replaces the earlier one,
// and no event is raised.
void Port_Maze::LoadPlayer(const Json& reply) {
  for (const Json& entry : pieces(reply["players"]))
    if (entry.has("user")) players[as<int>(entry["user"]["uid"])] = entry;
}

void Port_Maze::TipMazeFightLost(const Json& push) {
  const auto line = makeFrom<User_maze_intelligence>(push["data"]);
  tip()->ViewSys(line->ouid_name + ": " + line->content);
}

Ref<User_maze> Port_Maze::GetMy() const { return queue.find(loadedPlayer()->uid); }

std::vector<Ref<MazeDoor_CellVO>> Port_Maze::doors() const {
  std::vector<Ref<MazeDoor_CellVO>> all;
  const Ref<User_maze> mine = GetMy();
  for (const int state : listOf<int>(mine ? mine->event_open : "")) {
    const auto door = make<MazeDoor_CellVO>();
    // The size before the push is the door's index, counted from 0, and the same index picks its
    // entries from event_type and event_content. States 0, 1, 2 make three doors: shut, opened,
    // spent.
    door->index = int(all.size());
    door->statusCurr = state;
    door->statusOpen = numberOf(mine->event_type, door->index);
    door->event_content = numberOf(mine->event_content, door->index);
    all.push_back(door);
  }
  return all;
}

bool Port_Maze::HasDefEnemy() const {
  return std::ranges::any_of(doors(), [](const Ref<MazeDoor_CellVO>& door) { return door->shows(MazeDoor_CellVO::defender); });
}

std::vector<std::pair<int, int>> Port_Maze::props() const {
  std::vector<std::pair<int, int>> counted;
  for (const int id : listOf<int>(GetMy()->record_property)) {
    // Ids 7, 3, 7, 0 give (7, 2) and (3, 1): a repeat raises the count in place, which keeps the
    // order of finding, and 0 isn't counted.
    const auto known = std::ranges::find(counted, id, &std::pair<int, int>::first);
    if (known != counted.end()) ++known->second;
    else if (id != 0) counted.emplace_back(id, 1);
  }
  return counted;
}

List<Base_skill> Port_Maze::GetSkillBuff() const {
  List<Base_skill> skills;
  for (const int id : listOf<int>(GetMy()->record_property))
    if (const Ref<Base_maze_props> prop = Base_maze_props::table.find(id))
      if (const Ref<Base_skill> skill = HeroTables::ListBaseSkill.find(prop->skill_buff)) skills.add(skill);
  return skills;
}

void Port_Maze::GoFight(int index) {
  api(this, "Maze.startfight", {{"index", index}}, [this, index](const Json& reply) { Fight(index, reply); });
}

void Port_Maze::Fight(int index, const Json& reply) {
  const auto fight = make<FightStartMaze>();
  std::vector<std::string> buffs;
  for (const Ref<Base_skill> skill : GetSkillBuff()) buffs.push_back(skill->buffIds);
  fight->enterIndex = index;
  fight->battleData = GetMy()->BaseData()->battleData;
  fight->Buffs_self = join(buffs);
  takeOpponent(*fight, reply["players"], "hall-outer");
  GameInfo::LoadBattleScene(fight);
}

}  // namespace sidemodes

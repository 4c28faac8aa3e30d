/*
 * Turns a fighter read from the server into the opponent's side of a fight. describeOpponent fills
 * what is common to the whole fight, and carOf builds one wagon with its crew.
 */
#include "features/arenas/shared/Opponent.h"

#include "data/heroes/Port_Formation.h"
#include "data/heroes/User_pet.h"
#include "data/towers/Port_TowerBuild.h"
#include "features/manor/ManorScienceHousePort.h"

namespace arenas {

void describeOpponent(FightStartPvp& fight, const FightPlayerVO& fighter, const Json& entry) {
  constexpr int duelSeconds = 90;  // a fight between equal players takes 25 to 50 seconds; overtime is the last 60 of the 90
  fight.OpponentName = fighter.name;
  fight.OpponentIcon = fighter.urlIcon;
  fight.opIdol = fighter.UserRide_Pet;
  // Appends, so a second call on the same fight would double these buffs.
  for (const Ref<User_skill_buff> buff : fighter.GodEquipBuffs) fight.opIdolEquipBuffs.push_back(buff);
  fight.opBuffs_technology = manor::ManorScienceHousePort::GetBuffs_Jason(entry["technology"]);
  // The time for one wagon. Callers with more wagons multiply it afterwards.
  fight.time = duelSeconds;
}

FightStartArenaSuper::SiegeCarInfo carOf(const FightPlayerVO& fighter, const Json& user_formation, const List<User_pet>& heroes) {
  const auto building = make<User_tower_building>();
  building->lv = fighter.carLv;
  building->uid = fighter.uid;
  building->skinID = fighter.skinID;
  const auto lineup = makeFrom<User_formation>(user_formation);
  // Sorted before the positions are worked out below, so that both follow the same order.
  lineup->part_pos = Port_Formation::SortPart(lineup->part_pos);
  return {building, Port_TowerBuild::UTBToUP(building, fighter.name), lineup, heroes,
          Port_Formation::GetEmenyPosTowers(lineup->pet_pos, lineup->part_pos, heroes)};
}

}  // namespace arenas

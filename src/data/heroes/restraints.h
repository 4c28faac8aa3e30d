// Bonuses for heroes that face certain opponents. The first side is "L", the second "R".
#pragma once
#include "data/stats/Property.h"
#include "engine/core/records.h"

class User_pet;

namespace restraints {

using Bonuses = std::map<std::string, Property>;  // rates, by side and hero: "L1104"

Bonuses GetLadderPosAddProperty(const List<User_pet>& listMe, const List<User_pet>& listEnemy);
std::string GetPidStr(const List<User_pet>& heroes);

// For display: a text for each hero that has such opponents. It lists the portraits of the hero and the opponents, separated by commas.
std::vector<std::string> GetRestraint(const List<User_pet>& heroes, std::string_view restraintPidStr);
std::map<std::string, std::vector<std::string>> GetRestraint(const List<User_pet>& listMe, const List<User_pet>& listEnemy);

}  // namespace restraints

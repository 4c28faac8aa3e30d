// Some heroes have a bonus while they face certain others. Sides are "L", the first, and "R".
#pragma once
#include "data/stats/Property.h"
#include "engine/core/records.h"

class User_pet;

namespace restraints {

using Bonuses = std::map<std::string, Property>;  // rates, by side and hero: "L1104"

Bonuses GetLadderPosAddProperty(const List<User_pet>& listMe, const List<User_pet>& listEnemy);
std::string GetPidStr(const List<User_pet>& heroes);

// To be shown: for each hero who restrains, his portrait and those of whom he restrains, with commas.
std::vector<std::string> GetRestraint(const List<User_pet>& heroes, std::string_view restraintPidStr);
std::map<std::string, std::vector<std::string>> GetRestraint(const List<User_pet>& listMe, const List<User_pet>& listEnemy);

}  // namespace restraints

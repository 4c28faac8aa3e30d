/*
 * Works out which heroes face opponents named in their restraint rule, and what bonus that brings
 * to which side. Both public results look at the battle twice, once from each side, and compare a
 * hero's rule with the joined ids of the other list. The bonuses are collected in one map for both
 * sides; the portrait texts only show the pairs.
 */
#include "data/heroes/restraints.h"

#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "data/social.h"

namespace restraints {

// Refers to the caller's list without copying it, so a Side must not outlive that list.
struct Side {
  std::string prefix;
  const List<User_pet>& heroes;
};

static Ref<Base_fetters_restraint> ruleOf(const User_pet& hero) {
  return hero.BasePet() ? HeroTables::ListFettersRestraint.find(as<int>(hero.BasePet()->restraintid)) : nullptr;
}

// Returns the rule's opponents whose ids are in this list.
static std::vector<std::string> restrained(const Ref<Base_fetters_restraint>& rule, std::string_view ids) {
  // Keeps the order of the rule, not that of the line-up. Without a rule the result is empty.
  std::vector<std::string> found = split(rule ? rule->pid : "");
  std::erase_if(found, [&](const std::string& pid) { return !hasId(ids, pid); });
  return found;
}

static void CurPosAddProperty(const Side& own, const Side& other, Bonuses& bonuses) {
  for (const Ref<User_pet> hero : own.heroes) {
    const Ref<Base_fetters_restraint> rule = ruleOf(*hero);
    const std::vector<std::string> found = restrained(rule, GetPidStr(other.heroes));
    // Going on means that at least one opponent was found, so rule can't be null below.
    if (found.empty()) continue;
    const auto give = [&](const Side& side, std::string_view ids) {
      for (const std::string& pid : split(ids)) {
        Property& held = bonuses[side.prefix + pid];
        // Adds to what is already held, so several heroes whose rules favour the same fighter add
        // up.
        held = held + Property(rule->prop, {.keySub = "%", .isUpRate = true});
        held._isUpRate = true;
      }
    };
    // With type2 0, type 1 favours the whole own side and type 0 the hero alone. Type 0 with type2
    // 1 affects the first opponent found, and other combinations the whole other side.
    if (rule->type == 1 && rule->type2 == 0) give(own, GetPidStr(own.heroes));
    else if (rule->type == 0 && rule->type2 == 0) give(own, text(hero->pid));
    else if (rule->type == 0 && rule->type2 == 1) give(other, found[0]);
    else give(other, GetPidStr(other.heroes));
  }
}

Bonuses GetLadderPosAddProperty(const List<User_pet>& listMe, const List<User_pet>& listEnemy) {
  const Side left{"L", listMe}, right{"R", listEnemy};
  Bonuses bonuses;
  CurPosAddProperty(left, right, bonuses);
  CurPosAddProperty(right, left, bonuses);
  return bonuses;
}

std::string GetPidStr(const List<User_pet>& heroes) {
  std::vector<std::string> ids;
  for (const Ref<User_pet> hero : heroes) ids.push_back(text(hero->pid));
  return join(ids);
}

std::vector<std::string> GetRestraint(const List<User_pet>& heroes, std::string_view restraintPidStr) {
  std::vector<std::string> pairs;
  for (const Ref<User_pet> hero : heroes) {
    std::string portraits;
    for (const Ref<Base_pet> row : HeroTables::GetListBasePetByString(join(restrained(ruleOf(*hero), restraintPidStr))))
      portraits += "," + row->DefalutURLPic();
    if (!portraits.empty()) pairs.push_back(hero->BasePet()->DefalutURLPic() + portraits);
  }
  return pairs;
}

std::map<std::string, std::vector<std::string>> GetRestraint(const List<User_pet>& listMe, const List<User_pet>& listEnemy) {
  return {{"L", GetRestraint(listMe, GetPidStr(listEnemy))}, {"R", GetRestraint(listEnemy, GetPidStr(listMe))}};
}

}  // namespace restraints

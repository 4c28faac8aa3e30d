#include "data/guild/science.h"

#include <algorithm>

#include "data/columns.h"
#include "data/stats/Base_Property.h"

DESCRIBE("base_guild_science", Base_guild_science, void, id, name, type, info, nextInfo, urlPic, sort, cost, exp, guildLv, count, quality);
DESCRIBE("Base_guild_science_list", Base_guild_science_list, void, id, name, type, info, urlPic);
DESCRIBE("User_guild_science", User_guild_science, void, sid, lv, exp);
DESCRIBE("base_guild_science_person", Base_guild_science_person, void, id, name, type, sort, target, info, urlPic);
DESCRIBE("base_guild_science_person_lv", Base_guild_science_person_lv, void, id, splvMain, cost, property, property2);
DESCRIBE("base_guild_science_person_main_lv", Base_guild_science_person_main_lv, void, id, cost);
DESCRIBE("User_sciencePersonData", User_sciencePersonData, void, sort, lv);
DESCRIBE("User_sciencePerson", User_sciencePerson, void, (data, "splv"));

int User_guild_science::Count() const {
  const Ref<Base_guild_science> row = BaseGuildScience();
  return row ? numberOf(row->count, std::min(lv, int(row->ListCount().size()) - 1)) : 0;
}

bool User_guild_science::IsLvTop() const { return !BaseGuildScience() || int(BaseGuildScience()->ListCount().size()) <= lv; }

Ref<Base_guild_science_person> Base_guild_science_person::ofSort(int sort) {
  return table.first([&](const Base_guild_science_person& row) { return row.sort == sort; });
}

bool Base_guild_science_person::IsPropertyTrue(const Base_Property& unit) const {
  static constexpr struct {
    int card_type, atkHurtType;
  } units[] = {{1, 3}, {1, 1}, {1, 2}, {2, 3}, {2, 2}, {2, 1}};
  if (size_t(sort) >= std::size(units)) return true;
  return unit.card_type == units[sort].card_type && unit.atkHurtType == units[sort].atkHurtType;
}

std::string Base_guild_science_person_lv::propertyData(int index, int sort) const {
  const std::string& all = index == 1 ? property2 : property;
  const std::string own = pieceOf(all, sort, '|');
  return own.empty() ? all : own;
}

List<User_sciencePersonData> User_sciencePerson::ListUserPerson() const {
  List<User_sciencePersonData> sciences;
  const std::vector<int> levels = listOf<int>(data);
  for (size_t sort = 0; sort < levels.size(); ++sort)
    if (Base_guild_science_person::ofSort(int(sort))) sciences.add(make<User_sciencePersonData>(int(sort), levels[sort]));
  return sciences;
}

template <class Counts> Property User_sciencePerson::bonus(const Base_Property& unit, int addOrMul, Counts counts) const {
  Property sum;
  for (const Ref<User_sciencePersonData> science : ListUserPerson()) {
    const Ref<Base_guild_science_person> row = science->BaseData();
    const Ref<Base_guild_science_person_lv> level = Base_guild_science_person_lv::table.find(science->lv);
    if (!level || !row->IsPropertyTrue(unit) || !counts(row->target)) continue;
    sum = sum + Property(level->propertyData(addOrMul != 0, science->sort), {.keySub = addOrMul ? "%" : ""});
  }
  sum._isUpRate = true;
  return sum;
}

Property User_sciencePerson::GetProperty(const Base_Property& unit, int addOrMul) const {
  return bonus(unit, addOrMul, [](const std::string& target) { return pieceOf(target, 0, '#') == "0"; });
}

Property User_sciencePerson::GetFightProperty(const Base_Property& unit, int fightType, int addOrMul) const {
  return bonus(unit, addOrMul, [&](const std::string& target) {
    const std::vector<std::string> kinds = split(pieceOf(target, 2, '#'), '|');
    return pieceOf(target, 0, '#') == "1" && (kinds.empty() || std::ranges::count(kinds, text(fightType)));
  });
}

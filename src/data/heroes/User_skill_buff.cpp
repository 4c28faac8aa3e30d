/*
 * Works out a buff's numbers for its level. A value set on the buff itself wins; below 0 it counts
 * as unset, and the table row supplies a base plus growth for each level above 1. The parameters
 * are JSON: SetBuffDataValues() walks the data and its increments side by side, with
 * grownValues(), grownValue() and grownList() calling each other for nested parts. Values() keeps
 * the result until ReSetData() drops it.
 */
#include "data/heroes/User_skill_buff.h"

#include <cmath>
#include <stdexcept>

#include "data/heroes/HeroTables.h"

// --- parameters

static bool isNumber(const Json& value) { return value.plain() && value.kind() != Json::string && value.kind() != Json::boolean; }

// precision: 100 keeps two decimals. Halves are rounded to the even neighbour.
static Json grownNumber(const Json& value, const Json& increment, int steps, float precision) {
  float step;
  if (!read(increment, step)) throw std::invalid_argument("a buff's increment is no number: " + increment.dump());
  // With precision 100, 0.5 grown by one step of 0.125 is 0.625, so 62.5 is rounded to 62 and the
  // result is 0.62.
  return write(std::nearbyint((as<float>(value) + step * float(steps)) * precision) / precision);
}

static Json grownValues(const Json& data, const Json& up, int steps);

// The type of the first item decides how the whole list is read.
static Json grownList(const Json& data, const Json* up, int steps) {
  const Json& first = data[0];
  // A list that starts with a string is returned unchanged. One that starts with a boolean becomes
  // null, and grownValues() then leaves its key out.
  if (!first.isObject() && !isNumber(first)) return first.kind() == Json::string ? data : Json();
  if (up && up->size() < data.size()) throw std::invalid_argument("a buff's list has too few increments");
  Json list = Json::list();
  for (int i = 0; i < int(data.size()); ++i) {
    // Without increments the inner objects get an empty Json, so their numbers stay as they are.
    if (first.isObject()) list.add(grownValues(data[i], up ? (*up)[i] : Json(), steps));
    else list.add(up ? grownNumber(data[i], (*up)[i], steps, 100) : data[i]);
  }
  return list;
}

static Json grownValue(const Json& value, const Json* up, int steps) {
  if (value.isObject()) return grownValues(value, up ? *up : Json(), steps);
  if (value.isArray()) return grownList(value, up, steps);
  // Single numbers keep four decimals, those in lists two. A number without an increment isn't
  // rounded at all.
  if (isNumber(value)) return up ? grownNumber(value, *up, steps, 10000) : value;
  return value.kind() == Json::string ? value : Json();
}

static Json grownValues(const Json& data, const Json& up, int steps) {
  Json values = Json::members({});
  // The keys of data decide what comes out; a key that stands only in the increments is ignored.
  for (const auto& [key, value] : data.members())
    if (const Json grown = grownValue(value, up.find(key), steps); !grown.isNull()) values.set(key, grown);
  return values;
}

Json SetBuffDataValues(const std::string& data, const std::string& data_up, int steps) {
  const Json base = columnDocument(data);
  if (!data.empty() && !base.isObject()) throw std::invalid_argument("a buff's data is no object: " + data);
  return grownValues(base, columnDocument(data_up), steps);
}

// --- the buff

Ref<Base_skill_buff> User_skill_buff::BaseSkillBuff() const { return HeroTables::ListBaseSkillBuffs.find(bid); }
Ref<Base_skill_bufftype> User_skill_buff::BaseSkillBuffType() const { return HeroTables::ListBaseSkillBuffTypes.find(Type()); }

int User_skill_buff::Type() const { return type >= 0 || !BaseSkillBuff() ? type : BaseSkillBuff()->type; }
int User_skill_buff::Trigger() const { return trigger >= 0 || !BaseSkillBuff() ? trigger : BaseSkillBuff()->trigger; }

float User_skill_buff::Ratio() const {
  const Ref<Base_skill_buff> row = BaseSkillBuff();
  return ratio >= 0 || !row ? ratio : row->ratio + row->ratio_up * float(lvUp());
}
float User_skill_buff::CD() const {
  const Ref<Base_skill_buff> row = BaseSkillBuff();
  return cd >= 0 || !row ? cd : row->cd + row->cd_up * float(lvUp());
}
float User_skill_buff::rising(float set, std::string_view base, std::string_view up) const {
  // An empty base text means that the row sets nothing, so the negative value is passed on. Base
  // "5" and up "0.5" at level 3 give 5 + 0.5 * 2 = 6.
  return set >= 0 || base.empty() ? set : as<float>(base) + as<float>(up) * float(lvUp());
}
float User_skill_buff::Duration() const {
  const Ref<Base_skill_buff> row = BaseSkillBuff();
  return row ? rising(duration, row->duration, row->duration_up) : duration;
}
float User_skill_buff::Frequence() const {
  const Ref<Base_skill_buff> row = BaseSkillBuff();
  return row ? rising(frequence, row->freq, row->freq_up) : frequence;
}

// Unlike the other numbers, parameters have already grown by one step at level 1.
const Json& User_skill_buff::Values() const {
  return values([&] {
    const Ref<Base_skill_buff> row = BaseSkillBuff();
    // Passes lv, not lvUp(): a parameter of 10 with increment 2 is 12 at level 1 and 16 at level
    // 3.
    return row ? SetBuffDataValues(row->data, row->data_up, lv) : Json();
  });
}

void User_skill_buff::ReSetData(std::string data) {
  values.drop();
  if (const Ref<Base_skill_buff> row = BaseSkillBuff()) row->data = std::move(data);
}

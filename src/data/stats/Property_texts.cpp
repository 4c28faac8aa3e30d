// Names and texts of stats for the player.
#include <algorithm>
#include <cmath>

#include "data/stats/Property.h"
#include "engine/core/log.h"
#include "services/Language.h"

using enum PropertyField;

// Ties together the ways to refer to a stat: its enumerator, its display text, its key in bonus
// texts and the member that holds it. The member pointer lets one loop read any listed stat from
// any Property.
struct StatName {
  PropertyField field;
  TextId text;
  std::string_view key;
  float StatValues::*value;
};
// A new stat needs a row here before its field may enter one of the orders below. Keys must be
// spelled as in the bonus texts, because eachShown looks them up in `jdata`. Note that Miss goes
// with the key and member "evd".
static constexpr StatName statNames[] = {{Hp, "Stat/health", "hp", &StatValues::hp},
                                         {Energy, "Stat/energy", "energy", &StatValues::energy},
                                         {PAtk, "Stat/attack", "pAtk", &StatValues::pAtk},
                                         {PDef, "Stat/defence", "pDef", &StatValues::pDef},
                                         {MAtk, "Stat/magic", "mAtk", &StatValues::mAtk},
                                         {MDef, "Stat/resistance", "mDef", &StatValues::mDef},
                                         {PArP, "Stat/armourBreak", "pArP", &StatValues::pArP},
                                         {MArP, "Stat/spellBreak", "mArP", &StatValues::mArP},
                                         {Crit, "Stat/critical", "crit", &StatValues::crit},
                                         {Crithurt, "Stat/criticalDamage", "crithurt", &StatValues::crithurt},
                                         {Tenacity, "Stat/toughness", "tenacity", &StatValues::tenacity},
                                         {MovSpeed, "Stat/speed", "mov", &StatValues::mov},
                                         {HitRecover, "Stat/steadiness", "hitRecover", &StatValues::hitRecover},
                                         {Atk, "Stat/anyAttack", "atk", &StatValues::atk},
                                         {Bd, "Stat/damage", "bd", &StatValues::bd},
                                         {Miss, "Stat/dodge", "evd", &StatValues::evd},
                                         {Hit, "Stat/aim", "hit", &StatValues::hit},
                                         {Blk, "Stat/block", "blk", &StatValues::blk}};

using Order = std::initializer_list<PropertyField>;
// For ToStringArray and inALine. MovSpeed and Atk aren't listed, so these texts leave them out
// even when they are above 0.
static constexpr Order lineOrder = {Hp,   Energy,   PAtk, PDef, MAtk, MDef, PArP,     MArP,
                                    Crit, Crithurt, Bd,   Blk,  Miss, Hit,  Tenacity, HitRecover};
// Adds MovSpeed to lineOrder, but still has no Atk.
static constexpr Order fullOrder = {Hp,       Energy, PAtk, PDef, MAtk, MDef,     PArP,       MArP,    Crit,
                                    Crithurt, Bd,     Blk,  Miss, Hit,  Tenacity, HitRecover, MovSpeed};
// The same stats as fullOrder, with Tenacity, HitRecover and MovSpeed moved ahead of Bd.
static constexpr Order shopOrder = {Hp,       Energy,   PAtk,       PDef,     MAtk, MDef, PArP, MArP, Crit,
                                    Crithurt, Tenacity, HitRecover, MovSpeed, Bd,   Blk,  Miss, Hit};
// Holds Atk as well, in first place, for equipment whose attack was read into `atk`.
static constexpr Order shopEquipOrder = {Atk,  Hp,       Energy,   PAtk,       PDef,     MAtk, MDef, PArP, MArP,
                                         Crit, Crithurt, Tenacity, HitRecover, MovSpeed, Bd,   Blk,  Miss, Hit};
static constexpr Order typeOrder = {Hp,   Energy,   Atk,      PAtk,       PDef,     MAtk, MDef, PArP, MArP,
                                    Crit, Crithurt, Tenacity, HitRecover, MovSpeed, Bd,   Blk,  Miss, Hit};

// The result of the search is dereferenced without a check, so every field of an order must have a
// row in statNames.
template <class Take> static void eachStat(Order order, Take take) {
  for (const PropertyField field : order) take(*std::ranges::find(statNames, field, &StatName::field));
}
template <class Take> static void eachShown(const Property& p, Order order, Take take) {
  eachStat(order, [&](const StatName& stat) {
    // The key is looked up with its suffix: if keySub is "%" and `jdata` lists "pAtk%" as 0, pAtk
    // is still shown. A negative value is shown only in this way too, since it fails the first
    // test.
    if (p.*stat.value > 0 || (p._isKeepJson && p.jdata.has(std::string(stat.key) + p.keySub))) take(stat, p.*stat.value);
  });
}

// Writes a value with `digits` decimals, rounded as people do: 0.145 becomes 0.15.
static std::string plain(float value, int digits = 0) { return decimals(as<double>(Json(text(value))), digits, digits); }
// Rounds the fraction to three decimals before multiplying, which leaves one decimal of a per
// cent: 0.1256 becomes 0.126 and then 12.6%.
static std::string percent(float value, int digits = 1) { return decimals(as<double>(Json(plain(value, 3))) * 100, 1, digits) + "%"; }
// Values below 1 are chances, written in per cent.
static std::string written(float value, bool isPercent) {
  if (isPercent) return percent(value);
  // Without isPercent, 0.05 is written as a percentage but 240 as a plain number. Exactly 1 counts
  // as plain, and so does a 0 that is shown because of `jdata`.
  return value > 0 && value < 1 ? percent(value, 0) : plain(value);
}

static std::vector<std::string> statLines(const Property& p, Order order, std::string_view strSplit, bool isPercent) {
  std::vector<std::string> lines;
  eachShown(p, order, [&](const StatName& stat, float value) {
    lines.push_back(Property::GetFieldName(stat.field).append(strSplit) + written(value, isPercent));
  });
  return lines;
}
std::vector<std::string> Property::ToStringArray(std::string_view strSplit, bool isPercent) const {
  return statLines(*this, lineOrder, strSplit, isPercent);
}
std::vector<std::string> Property::GetProBuyEquip(std::string_view strSplit, bool isPercent) const {
  return statLines(*this, shopEquipOrder, strSplit, isPercent);
}

std::vector<std::string> Property::ToStringArrayF(std::string_view strSplit, bool isPercent, int f0) const {
  std::vector<std::string> lines;
  eachShown(*this, fullOrder, [&](const StatName& stat, float value) {
    const bool plainly =
        !isPercent && (stat.field == Hp || stat.field == PAtk || stat.field == PDef || stat.field == HitRecover || stat.field == MovSpeed);
    lines.push_back(GetFieldName(stat.field).append(strSplit) + (plainly ? plain(value, f0) : percent(value)));
  });
  return lines;
}

std::string Property::inALine(bool isPercent) const { return join(ToStringArray(" +", isPercent), "  "); }

// Gives the bare number of one stat, without name or sign. `jdata` plays no part, so a record with
// nothing above 0 gives an empty text.
std::string Property::ToStringArrayValueOnly() const {
  std::string first;
  eachStat(fullOrder, [&](const StatName& stat) {
    // eachStat can't be stopped early, so the test for an empty text keeps the first hit: hp 0,
    // pAtk 30 and pDef 12 give "30".
    if (first.empty() && this->*stat.value > 0) first = plain(this->*stat.value);
  });
  return first;
}

std::vector<std::pair<std::string, std::string>> Property::ToDictionary(bool isPercent, int atkType) const {
  std::vector<std::pair<std::string, std::string>> all;
  eachShown(*this, fullOrder, [&](const StatName& stat, float value) {
    // atkType 0 keeps pAtk, 1 keeps mAtk and -1 keeps both. Any other value drops both attacks,
    // while the remaining stats aren't affected.
    if (stat.field == PAtk && atkType != 0 && atkType != -1) return;
    if (stat.field == MAtk && atkType != 1 && atkType != -1) return;
    all.emplace_back(GetFieldName(stat.field), written(value, isPercent));
  });
  return all;
}

// Pairs carry the key with its suffix, such as "pAtk%", instead of a translated name, so they
// don't depend on the language.
std::vector<std::pair<std::string, std::string>> Property::ToDictionaryS(bool isPercent) const {
  std::vector<std::pair<std::string, std::string>> all;
  eachShown(*this, fullOrder,
            [&](const StatName& stat, float value) { all.emplace_back(std::string(stat.key) + keySub, written(value, isPercent)); });
  return all;
}

// The type of `round` selects the float overload of std::ceil or std::floor at the call.
static std::vector<std::pair<PropertyField, std::string>> whole(const Property& p, float (*round)(float)) {
  std::vector<std::pair<PropertyField, std::string>> all;
  eachStat(fullOrder, [&](const StatName& stat) {
    // The test comes before the rounding and ignores `jdata`. A stat of 0.4 is therefore listed in
    // both variants, as "1" when rounded up and as "0" when rounded down.
    if (p.*stat.value > 0) all.emplace_back(stat.field, text(toLong(round(p.*stat.value))));
  });
  return all;
}
std::vector<std::pair<PropertyField, std::string>> Property::ToFieldDictionary() const { return whole(*this, std::ceil); }
std::vector<std::pair<PropertyField, std::string>> Property::floorToFieldDictionary() const { return whole(*this, std::floor); }

std::vector<std::string> Property::GetFirstProBuyEquip(std::string_view strSplit, bool isPercent, std::string_view color) const {
  std::vector<std::string> lines;
  eachShown(*this, shopOrder, [&](const StatName& stat, float value) {
    // The colour covers the separator and the value but not the name. The # is already in the
    // pattern, so `color` must come without it.
    lines.push_back(format("{0}<color=#{1}>{2}{3}</color>", GetFieldName(stat.field), color, strSplit, written(value, isPercent)));
  });
  return lines;
}

std::vector<std::string> Property::GetProBuyEquipType() const {
  std::vector<std::string> keys;
  // Gives the bare key: unlike ToDictionaryS, it doesn't append keySub.
  eachShown(*this, typeOrder, [&](const StatName& stat, float) { keys.emplace_back(stat.key); });
  return keys;
}

// Writes lines such as "Hp:240" with the enumerator's own name and the value rounded up, as
// ToFieldDictionary delivers it. The text is returned whether or not it is logged.
std::string Property::Print(bool print) const {
  std::string all;
  for (const auto& [field, value] : ToFieldDictionary()) {
    const auto& names = Described<PropertyField>::type->members();
    // For an enum, the `offset` of a described member is compared with the enumerator's number.
    // The hit is used unchecked, so PropertyField's description must cover each field of
    // statNames.
    all += format("{0}:{1}\n", std::ranges::find(names, size_t(field), &Member::offset)->name, value);
  }
  if (print) logInfo(all);
  return all;
}

std::string Property::PrintDebug(bool print) const {
  // Reads the members directly, so zeros appear too. critDamageRate and critReductionRate have no
  // row in statNames, which makes this the one text here that contains them.
  const std::string all = format("\n生命:{0}\n攻击:{1}\n防御:{2}\n\n暴击:{3}\n韧性:{4}\n\n暴伤加成:{5}\n暴伤减免:{6}", hp, pAtk, pDef, crit,
                                 tenacity, critDamageRate, critReductionRate);
  if (print) logInfo(all);
  return all;
}

// --- names

static std::map<PropertyField, std::string> dicPropertyField;  // names of stats for which statNames has no text

std::string Property::GetFieldName(PropertyField field) {
  const auto* stat = std::ranges::find(statNames, field, &StatName::field);
  // An empty translation counts as missing and falls through to the numbered text below.
  if (stat != std::end(statNames))
    if (std::string name = say(stat->text); !name.empty()) return name;
  // The enumerator's number doubles as a text id: PAtk asks for 46003. `fresh` limits this to one
  // lookup for each field, even if the answer is empty, and the name then stays as it is until
  // Destroy.
  const auto [name, fresh] = dicPropertyField.try_emplace(field);
  if (fresh) name->second = GetLanguage(int(field));
  return name->second;
}

std::string Property::GetLanguage(int value) { return say(TextId(value)); }

std::string Property::GetPropertyNameByString(std::string_view key) {
  // A bare "atk" takes the name of pAtk here, whereas GetFieldName(Atk) has a text of its own.
  if (key == "atk") key = "pAtk";
  // The row of Miss is stored under "evd", so "miss" would find nothing without this.
  if (key == "miss") key = "evd";
  if (key == "crit") return say("Stat/critical");
  const auto* stat = std::ranges::find(statNames, key, &StatName::key);
  // Expects a key without "%" or target, as PropertyJsonOV stores it in namePropertyValue: "pAtk%"
  // matches no row and gives an empty name.
  return stat == std::end(statNames) ? "" : say(stat->text);
}

// Counts differently from the atkType of ToDictionary: physical is 1 here and 0 there. Any number
// except 1 and 2, including 0, reads as mixed.
std::string Property::GetAtkTypeName(int _atkHurtType) {
  return say(_atkHurtType == 1 ? "Stat/physical" : _atkHurtType == 2 ? "Stat/magical" : "Stat/mixed");
}

void Property::Destroy() { dicPropertyField.clear(); }

/*
 * Builds a unit's or an item's stats from Json or from a Base_Property row, combines them, and
 * weighs them into fight power. Tables of member pointers tie keys and columns to the fields of
 * StatValues, so that reading, growth and lookup are loops over data. StatValues holds plain
 * floats that the arithmetic treats as one array, while hpNum and the flags are handled apart.
 * Fight power is calculated on request and kept, with -1 for "not calculated yet".
 */
#include "data/stats/Property.h"

#include <algorithm>
#include <array>

#include "data/GameConfig.h"
#include "data/stats/Base_Property.h"
#include "engine/core/log.h"

DESCRIBE("Property", Property, void, hp, energy, atk, pAtk, mAtk, pResis, mResis, block, pDef, mDef, pArP, mArP, crit, tenacity, hit, evd,
         crithurt, bd, blk, mov, critDamageRate, critReductionRate, hitRecover, cdRate, cd, moveSpd, atkSpeed, hpNum);
DESCRIBE_ENUM("PropertyField", PropertyField, Hp, Energy, PAtk, PDef, MAtk, MDef, PArP, MArP, Crit, Crithurt, Tenacity, MovSpeed,
              HitRecover, Atk, Bd, Miss, Hit, Blk);

using V = StatValues;
using Row = std::array<float, sizeof(V) / sizeof(float)>;

// --- reading texts

struct StatKey {
  std::string_view key;
  float V::*value;
};
// Serves both reading and GetValue. "atk" is missing because its field depends on how the text is
// read, and "mov" leads to moveSpd, not to the field mov.
static constexpr StatKey statKeys[] = {{"hp", &V::hp},
                                       {"energy", &V::energy},
                                       {"pAtk", &V::pAtk},
                                       {"pResis", &V::pResis},
                                       {"mResis", &V::mResis},
                                       {"block", &V::block},
                                       {"pDef", &V::pDef},
                                       {"mAtk", &V::mAtk},
                                       {"mDef", &V::mDef},
                                       {"pArP", &V::pArP},
                                       {"mArP", &V::mArP},
                                       {"crit", &V::crit},
                                       {"crithurt", &V::crithurt},
                                       {"bd", &V::bd},
                                       {"evd", &V::evd},
                                       {"hit", &V::hit},
                                       {"blk", &V::blk},
                                       {"tenacity", &V::tenacity},
                                       {"critDamageRate", &V::critDamageRate},
                                       {"critReductionRate", &V::critReductionRate},
                                       {"hitRecover", &V::hitRecover},
                                       {"cdRate", &V::cdRate},
                                       {"cd", &V::cd},
                                       {"mov", &V::moveSpd},
                                       {"atkSpeed", &V::atkSpeed}};

// An empty text leaves the object as it was, flags included.
void Property::InitValueFromJson(const std::string& json, const StatText& how) {
  if (json.empty()) return;
  guarded(json.c_str(), [&] { InitValueFromJson(Json::parse(json), how); });
}

// Writes only the stats whose keys are present, so the others keep their earlier values. The
// suffix keySub is added to each key: with "Up", hp is read from "hpUp".
void Property::InitValueFromJson(const Json& json, const StatText& how) {
  _isUpRate = how.isUpRate;
  _isKeepJson = how.keepJson;
  // Without keepJson an earlier document stays in jdata.
  if (how.keepJson) jdata = json;
  keySub = how.keySub;
  const auto take = [&](std::string_view key, float V::*value) {
    const Json* text = json.find(std::string(key) += how.keySub);
    // A missing key is normal and passes silently; one that can't be read is logged, and the rest
    // are still read. The log gets just the first 60 characters of the document.
    if (text && !read(*text, this->*value)) logError("stat " + std::string(key) + " can't be read from " + json.dump().substr(0, 60));
  };
  // Equipment keeps a general attack in atk, while for units it becomes pAtk with herotype 1 and
  // mAtk with any other. It is read before the loop, so an explicit "pAtk" or "mAtk" in the same
  // document wins.
  take("atk", how.isEquip ? &V::atk : how.herotype == 1 ? &V::pAtk : &V::mAtk);
  for (const StatKey& stat : statKeys) take(stat.key, stat.value);
}

// Returns 0 for unknown keys, and also for the two crit rates although they can be read from
// texts. "mov" is answered before the search, because the table would lead to moveSpd.
float Property::GetValue(std::string_view key) const {
  if (key == "mov") return mov;
  if (key == "miss") return evd;
  const auto* stat = std::ranges::find(statKeys, key, &StatKey::key);
  return stat == std::end(statKeys) || key == "critDamageRate" || key == "critReductionRate" ? 0 : this->*stat->value;
}

// --- stats from a unit's row

struct GrowingStat {
  float V::*value;
  float Base_Property::*base;
  float Base_Property::*up;  // growth with each level
};
// A stat listed here takes part in both the base and the growth constructor and in atLevel. The
// columns' names differ in places: Attack feeds pAtk.
static constexpr GrowingStat growingStats[] = {{&V::hp, &Base_Property::hp, &Base_Property::hpAdvanceRate},
                                               {&V::pAtk, &Base_Property::Attack, &Base_Property::AttackUp},
                                               {&V::mAtk, &Base_Property::mAtk, &Base_Property::mAtkUp},
                                               {&V::pDef, &Base_Property::pDef, &Base_Property::pDefUp},
                                               {&V::mDef, &Base_Property::mDef, &Base_Property::mDefUp},
                                               {&V::pArP, &Base_Property::pArP, &Base_Property::pArPUp},
                                               {&V::mArP, &Base_Property::mArP, &Base_Property::mArPUp},
                                               {&V::crit, &Base_Property::crit, &Base_Property::CritUp},
                                               {&V::tenacity, &Base_Property::tenacity, &Base_Property::tenacityUp},
                                               {&V::bd, &Base_Property::bd, &Base_Property::bdUp},
                                               {&V::blk, &Base_Property::blk, &Base_Property::blkUp},
                                               {&V::hit, &Base_Property::hit, &Base_Property::hitUp},
                                               {&V::evd, &Base_Property::evd, &Base_Property::evdUp}};

// Gives either the values at level 1 or, with isUpRate, what one level adds. Stats without a
// growth column are then left at their defaults.
Property::Property(const Base_Property& row, bool isUpRate) {
  for (const GrowingStat& stat : growingStats) this->*stat.value = row.*(isUpRate ? stat.up : stat.base);
  if (isUpRate) return;
  energy = row.energy;
  pResis = row.pResis;
  mResis = row.mResis;
  block = row.block;
  crithurt = row.crithurt;
  hitRecover = row.hitRecover;
  mov = moveSpd = row.mov;
}

// Level 1 is the base row, and lower levels count as 1. With hp 100 and hpAdvanceRate 10, level 5
// gives 100 + 10 * 4 = 140. Energy and hitRecover are not set here; a constructor that needs them
// adds them.
static Property atLevel(const Base_Property& row, int lv) {
  const float levels = float(std::max(0, lv - 1));
  Property stats;
  for (const GrowingStat& stat : growingStats) stats.*stat.value = row.*stat.base + row.*stat.up * levels;
  stats.pResis = row.pResis;
  stats.mResis = row.mResis;
  stats.block = row.block;
  stats.hpNum = row.hpNum;
  stats.mov = row.mov;
  return stats;
}

// Applies all ratios or none: if the number of texts isn't Count, each ratio is 1, so four texts
// where five are expected scale nothing.
template <size_t Count> static std::array<float, Count> ratios(const std::vector<std::string>& texts) {
  std::array<float, Count> all;
  all.fill(1);
  if (texts.size() == Count) std::ranges::transform(texts, all.begin(), [](const std::string& text) { return as<float>(text); });
  return all;
}

// The ratios stand for pAtk, mAtk, pDef, mDef and hp, in this order, and act on the grown values:
// 140 hp with a last ratio of 1.5 become 210.
Property::Property(const Base_Property& row, int lv, const std::vector<std::string>& ratioStrs) : Property(atLevel(row, lv)) {
  const auto ratio = ratios<5>(ratioStrs);
  pAtk *= ratio[0];
  mAtk *= ratio[1];
  pDef *= ratio[2];
  mDef *= ratio[3];
  hp *= ratio[4];
  energy = row.energy;
  hitRecover = row.hitRecover;
}

// The unnamed bool only selects this overload. The first of the two ratios scales both attacks,
// the second hp; defences stay, and energy and hitRecover are not taken from the row.
Property::Property(bool, const Base_Property& row, int lv, const std::vector<std::string>& ratioStrs) : Property(atLevel(row, lv)) {
  const auto ratio = ratios<2>(ratioStrs);
  pAtk *= ratio[0];
  mAtk *= ratio[0];
  hp *= ratio[1];
}

// --- copies

void Property::Reset() {
  static_cast<StatValues&>(*this) = {};
  hpNum = 0;
  _isUpRate = false;
  // Marks the powers as not calculated, so that they are found again from the new stats. jdata and
  // _isKeepJson are left alone.
  fight_power = fight_powerTroop = fight_power_nonPerson = -1;
}

// The kept fight powers are not carried over, since they would be wrong as soon as the copy is
// scaled. The general atk is dropped as well.
Property Property::Copy() const {
  Property copy;
  static_cast<StatValues&>(copy) = *this;
  copy.atk = 0;
  copy.hpNum = hpNum;
  copy._isUpRate = _isUpRate;
  copy._isKeepJson = _isKeepJson;
  copy.jdata = jdata;
  return copy;
}

void Property::SetBase(const Property& other) {
  // Starts from all of the other's stats and puts the own ones back, so a field added to
  // StatValues is taken from the other unless it is restored here too.
  StatValues values = other;
  values.hitRecover = hitRecover;
  values.cdRate = cdRate;
  values.cd = cd;
  values.moveSpd = moveSpd;
  values.atkSpeed = atkSpeed;

  values.atk = atk;
  static_cast<StatValues&>(*this) = values;
  hpNum = other.hpNum;
}

void Property::SetRobotCoe(std::string_view coe) {
  // Five ones would change nothing, so the text isn't split.
  if (coe == "1,1,1,1,1") return;
  const std::vector<std::string> factors = split(coe);
  float V::*const stats[] = {&V::pAtk, &V::mAtk, &V::pDef, &V::mDef, &V::hp};
  // Unlike the ratios of the constructors, a short list counts as far as it goes: "2,1,0.5"
  // doubles pAtk, halves pDef and leaves mDef and hp. Surplus factors are ignored.
  for (size_t i = 0; i < std::min(factors.size(), std::size(stats)); ++i) this->*stats[i] *= as<float>(factors[i], 1);
}

// --- arithmetic with all stats

template <class Each> static Property combined(const StatValues& a, const StatValues& b, Each each) {
  // The cast works because StatValues is made of floats alone. A new float field joins the
  // arithmetic by itself, but a field of another type would be misread as a float.
  Row row = std::bit_cast<Row>(a);
  const Row other = std::bit_cast<Row>(b);
  for (size_t i = 0; i < row.size(); ++i) row[i] = each(row[i], other[i]);
  // A new object, so hpNum, the flags and jdata of the operands are not taken over; the product of
  // two Property objects restores those of its left side.
  Property result;
  static_cast<StatValues&>(result) = std::bit_cast<StatValues>(row);
  result.atk = 0;
  return result;
}
Property operator+(const Property& a, const Property& b) {
  return combined(a, b, [](float a, float b) { return a + b; });
}
Property operator-(const Property& a, const Property& b) {
  return combined(a, b, [](float a, float b) { return a - b; });
}

// If b holds rates, 0.2 means 20% more and turns 100 into 120, and a rate of 0 changes nothing.
// Otherwise b is a plain factor: 0.2 turns 100 into 20, and 0 clears the stat. The result stays
// the same sort of value as a.
Property operator*(const Property& a, const Property& b) {
  Property result =
      b._isUpRate ? combined(a, b, [](float a, float b) { return a * (1 + b); }) : combined(a, b, [](float a, float b) { return a * b; });
  result.mov = a.mov;
  result.hpNum = a.hpNum;
  result._isUpRate = a._isUpRate;
  result._isKeepJson = a._isKeepJson;
  result.jdata = a.jdata;
  return result;
}

Property operator*(const Property& a, float factor) {
  Property scaled = a.Copy();
  for (float V::*stat : {&V::hp, &V::pAtk, &V::pResis, &V::mResis, &V::block, &V::pDef, &V::mAtk, &V::mDef}) scaled.*stat *= factor;
  // Plain stats stop here: half of an item's data has half the hp, but its crit, hit and similar
  // stats in full. Rates are scaled on.
  if (!a._isUpRate) return scaled;
  for (float V::*stat : {&V::pArP, &V::mArP, &V::energy, &V::hitRecover, &V::crit, &V::crithurt, &V::tenacity, &V::critDamageRate,
                         &V::critReductionRate, &V::cdRate, &V::cd, &V::bd, &V::blk, &V::evd, &V::hit})
    scaled.*stat *= factor;
  scaled.atkSpeed *= factor + 1;
  return scaled;
}

// --- fight power

static float weighed(const StatValues& stats, std::string_view weights, bool person) {
  // The setting lists weights by position, so the order of the stats below is part of its format.
  // Positions beyond its end weigh 0.
  const std::vector<float>& all = Port_GameConfig::GetFloatData(weights);
  const auto weight = [&](size_t i) { return i < all.size() ? all[i] : 0; };
  float sum = 0;
  size_t i = 0;
  for (float V::*stat : {&V::hp, &V::pAtk, &V::pDef, &V::mAtk, &V::mDef, &V::pArP, &V::mArP, &V::crit, &V::tenacity})
    sum += stats.*stat * weight(i++);
  // After nine stats i is 9, and ++i moves on before reading, so bd, blk, hit and evd use weights
  // 10 to 13.
  if (person)
    for (float V::*stat : {&V::bd, &V::blk, &V::hit, &V::evd}) sum += stats.*stat * weight(++i);  // weight 9 is for skill levels
  return sum;
}

// Calculates on the first call and then returns the kept number. A stat changed afterwards has no
// effect on it until the number is -1 again. Each kind of power needs its own variable, because
// their weights or stats differ.
static float once(float& kept, float (*find)(const StatValues&), const StatValues& stats) { return kept == -1 ? kept = find(stats) : kept; }
float Property::FightPower() const {
  // The raw sum is kept and only the answer is limited, so negative sums show as 0.
  return std::max(0.f, once(
                           fight_power, [](const V& v) { return weighed(v, "propertyCoefficient3", true); }, *this));
}
float Property::FightPowerTroops() const {
  return std::max(0.f, once(
                           fight_powerTroop, [](const V& v) { return weighed(v, "propertyCoefficient6", true); }, *this));
}
// Leaves out bd, blk, hit and evd and, unlike the other two, can return a negative number.
float Property::FightPowerNonPerson() const {
  return once(
      fight_power_nonPerson, [](const V& v) { return weighed(v, "propertyCoefficient3", false); }, *this);
}

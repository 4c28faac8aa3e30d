/*
 * Turns a set of stats into rows of text for the equipment screens. One constant table ties each
 * stat's key to its field, its member and its symbol. rowsOf walks that table, and statRows and
 * gainRows differ mainly in the function that they pass to it for the second figure. showStatRows
 * puts finished rows on screen and looks up each symbol by the row's key. GrowthFacts uses
 * statRows again to word a single rolled stat.
 */
#include "features/equipment/stats.h"

#include "ui/lists/showList.h"

namespace equipment {
namespace {

struct ShownStat {
  std::string_view key;
  PropertyField field;
  float StatValues::*value;
  const char* symbol;
};
using enum PropertyField;
using V = StatValues;
// The order here is the order of the rows on screen. SetTipLogo finds a stat by its key, so keys
// must stay unique. An empty symbol means that the stat has none.
constexpr ShownStat shownStats[] = {{"atk", Atk, &V::atk, "crossed-swords"},
                                    {"pAtk", PAtk, &V::pAtk, "crossed-swords"},
                                    {"mAtk", MAtk, &V::mAtk, "bolt-spell-cast"},
                                    {"hp", Hp, &V::hp, "hearts"},
                                    {"energy", Energy, &V::energy, ""},
                                    {"pDef", PDef, &V::pDef, "shield"},
                                    {"mDef", MDef, &V::mDef, "magic-shield"},
                                    {"pArP", PArP, &V::pArP, ""},
                                    {"mArP", MArP, &V::mArP, ""},
                                    {"crit", Crit, &V::crit, "bullseye"},
                                    {"crithurt", Crithurt, &V::crithurt, ""},
                                    {"tenacity", Tenacity, &V::tenacity, ""},
                                    {"hitRecover", HitRecover, &V::hitRecover, ""},
                                    {"mov", MovSpeed, &V::mov, "sprint"},
                                    {"bd", Bd, &V::bd, "pierced-body"},
                                    {"blk", Blk, &V::blk, "checked-shield"},
                                    {"evd", Miss, &V::evd, "dodging"},
                                    {"hit", Hit, &V::hit, "targeting"}};

// Values between 0 and 1 are chances, shown in per cent.
std::string statFigure(float value) { return value > 0 && value < 1 ? decimals(value * 100, 1) + "%" : shortNumber(std::round(value)); }

// A stat gets a row if either side is above 0, so one that only the other side has still appears.
// A stat that is 0 or less on both sides is left out.
template <class Next> StatRows rowsOf(const Stats& now, const Stats& other, Next next) {
  StatRows rows;
  for (const ShownStat& stat : shownStats)
    if (const float present = now.*stat.value, coming = other.*stat.value; present > 0 || coming > 0)
      rows.push_back({Property::GetFieldName(stat.field), statFigure(present), next(present, coming), std::string(stat.key)});
  return rows;
}

}  // namespace

// Compared with themselves, the stats leave every second figure empty.
StatRows statRows(const Stats& now) { return statRows(now, now); }

StatRows statRows(const Stats& now, const Stats& next) {
  // Compares the texts, not the numbers: a step from 26.2 to 26.4 changes nothing that the player
  // can see, so it shows no second figure.
  return rowsOf(now, next, [](float present, float coming) { return statFigure(coming) == statFigure(present) ? "" : statFigure(coming); });
}

// Returns each stat's base value and its gain. They add up to the value that the forge shows.
StatRows gainRows(const Stats& base, const Stats& whole) {
  StatRows rows = rowsOf(base, whole, [](float present, float all) {
    // Rounds both values before subtracting, so that the shown figures add up. From 26.4 to 48.6
    // this gives 49 - 26 = 23, while rounding the difference of 22.2 would give 22. Values below 1
    // are shown in per cent and must not be rounded to whole numbers.
    const float gain = all < 1 ? all - present : std::round(all) - std::round(present);
    return gain >= .0005f ? "+" + statFigure(gain) : "";
  });
  // A stat that the base lacks shows its gain alone, in the first column, rather than a 0 with a
  // gain beside it.
  for (Equip_PropertyCellVO& row : rows)
    if (row.curr == "0" && !row.next.empty()) row.curr = std::exchange(row.next, "");
  return rows;
}

Stats statsAt(const Base_equip& row, int lv, int enchant_lv) {
  User_equip piece;
  piece.eid = row.id;
  piece.lv = lv;
  piece.enchant_lv = enchant_lv;
  return piece.Only_En_Property();
}

// An unknown key and a stat without a symbol both give "".
std::string SetTipLogo(std::string_view proType) {
  const auto* stat = std::ranges::find(shownStats, proType, &ShownStat::key);
  return stat == std::end(shownStats) ? "" : stat->symbol;
}

void showStatRows(const Ref<StatLine>& line, const StatRows& rows) {
  showCopies(line, rows, [](StatLine& copy, const Equip_PropertyCellVO& row, int) {
    copy.symbol = SetTipLogo(row.proType);
    copy.set(row.name, row.curr, row.next);
  });
}

GrowthFacts::GrowthFacts(const User_equip& piece, const User_equip_grow& roll) {
  static const Table<Base_equip_pgrow> limits{"base_equip_pgrow"};
  const auto limit = limits.first([&](const Base_equip_pgrow& row) { return row.grow == piece.evolv && row.ptype == roll.type; });
  const int maxnum = limit ? limit->maxnum : 0;
  // A roll of 45 with a maximum of 60 gives 75. Without a limit row there is nothing to divide by,
  // and -1 is passed instead.
  const std::string colour = EquipPort::GetGrowPropColor(maxnum > 0 ? toInt(roll.num * 100. / maxnum) : -1);
  // The maximum goes through the same steps as the roll, so both figures are worded alike. If a
  // type yields no row, the bare numbers are used below.
  const StatRows stat = statRows(roll.GetProperty()), top = statRows(User_equip_grow{.type = roll.type, .num = maxnum}.GetProperty());
  best = top.empty() ? text(maxnum) : top[0].curr;
  name = format("<color=#{0}>{1}</color>", colour, stat.empty() ? "" : stat[0].name);
  value = format("<color=#{0}>+{1}</color>", colour, stat.empty() ? text(roll.num) : stat[0].curr);
}

}  // namespace equipment

// The stats of a piece as lines: as they are, as they will be, and what it has rolled.
#pragma once
#include "data/equipment/EquipPort.h"
#include "engine/interface/meters.h"

namespace equipment {

struct Equip_PropertyCellVO {
  std::string name, curr, next, proType;  // proType: "hp", "pAtk", …
};
using StatRows = std::vector<Equip_PropertyCellVO>;

StatRows statRows(const Stats& now);
StatRows statRows(const Stats& now, const Stats& next);
StatRows gainRows(const Stats& base, const Stats& whole);  // "26  +22", or "+22" alone
Stats statsAt(const Base_equip& row, int lv, int enchant_lv);
std::string SetTipLogo(std::string_view proType);  // a symbol; some stats have none

void showStatRows(const Ref<StatLine>& line, const StatRows& rows);  // as copies of the line

// A rolled stat, in the colour of how good the roll is.
struct GrowthFacts {
  GrowthFacts(const User_equip& piece, const User_equip_grow& roll);
  std::string name, value, best;
};

}  // namespace equipment

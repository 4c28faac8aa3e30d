// A piece's stats as lines: now, after the next step, and as rolled.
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
StatRows gainRows(const Stats& base, const Stats& whole);  // base and gain, "26  +22", or the gain alone
Stats statsAt(const Base_equip& row, int lv, int enchant_lv);
std::string SetTipLogo(std::string_view proType);  // the stat's symbol; "": it has none

void showStatRows(const Ref<StatLine>& line, const StatRows& rows);  // one copy of the line for each row

// A rolled stat, coloured by how good the roll is.
struct GrowthFacts {
  GrowthFacts(const User_equip& piece, const User_equip_grow& roll);
  std::string name, value, best;
};

}  // namespace equipment

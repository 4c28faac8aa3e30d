/*
 * Derives a piece's stats, gem holes, growth rolls and strengthening values from its record and
 * the equipment tables. SetData fills the record and then drops the memos, because the results
 * kept there belong to the old fields. Later calls compute them again when asked. Property() is
 * where the stat methods meet: base and level stats, scaled by enchantment, then gems and rolls.
 * Most of these methods go through BaseEquip() and need the table to have a row for eid.
 */
#include "data/equipment/User_equip.h"

#include <algorithm>

#include "data/equipment/EquipPort.h"
#include "data/equipment/Port_gem.h"
#include "data/heroes/growth.h"
#include "data/player/UserPort.h"

DESCRIBE("User_equip", User_equip, void, id, uid, eid, lv, energy, enchant_lv, enchant_exp, rank, position, gem, exp, riselv, skillLv,
         evolv, growth, growthnew);
DESCRIBE("User_equip_chip", User_equip_chip, void, id, uid, eid, num);
DESCRIBE("User_equip_book", User_equip_book, void, id, uid, eid, isOne);

void User_equip::SetData(const Json& json) {
  fill(*this, json);
  drop();
}

// Each memo of the class has to be listed here, or its old result would outlive the next SetData.
void User_equip::drop() {
  baseEquip.drop();
  baseEquipLv.drop();
  gems.drop();
  property.drop();
  rankCoe.drop();
  _totalExp.drop();
  rolls.drop();
  newRolls.drop();
}

Ref<User_equip> User_equip::Copy() const {
  Ref<User_equip> copy = make<User_equip>(*this);
  copy->pid = copy->isNew = 0;
  copy->growth = copy->growthnew = "";
  return copy;
}

Ref<Base_equip> User_equip::BaseEquip() const {
  return baseEquip.found([&] { return EquipPort::ListBaseEquip.find(eid); });
}
// The row is chosen by the base row's quality, not by the piece's own lv.
Ref<Base_equip_lv> User_equip::BaseEquipLv() const {
  return baseEquipLv.found([&] {
    const int quality = BaseEquip()->quality;
    return EquipPort::ListBaseEquipLv.first([&](const Base_equip_lv& row) { return row.quality == quality; });
  });
}

// --- gems

std::array<int, 4> User_equip::GemData() const {
  // Starts with four zeros, so a shorter text leaves the remaining holes closed, and numbers after
  // the fourth are ignored. "1,305" gives {1, 305, 0, 0}.
  std::array<int, 4> slots{};
  const std::vector<int> held = listOf<int>(gem);
  std::copy_n(held.begin(), std::min(held.size(), slots.size()), slots.begin());
  return slots;
}

bool User_equip::HasEmptySlot() const {
  const Ref<Base_equip_lv> row = BaseEquipLv();
  return row && row->slot > 0 && std::ranges::count(GemData(), 1);
}

// A hole counts if it isn't 0, whether empty or filled, and the player's level reaches the open_lv
// of its row, which is found by the index from 0. With "1,305,0,0", open_lv 10 and 30 for the
// first two holes and a player of level 20, the result is 1.
int User_equip::GemOpenNum() const {
  const int level = port<UserPort>()->GetUser()->lv;
  const std::vector<int> slots = listOf<int>(gem);
  int open = 0;
  for (int i = 0; i < int(slots.size()); ++i) {
    const Ref<Base_gem_hole> hole =
        slots[size_t(i)] ? Port_gem::ListGemHole.first([&](const Base_gem_hole& row) { return row.hole == i; }) : nullptr;
    open += hole && level >= hole->open_lv;
  }
  return open;
}

// The key is the hole's index, so gems in the first and third hole have the keys 0 and 2. Closed
// and empty holes have no entry, which is why GetGemNum() can use the map's size.
const std::map<int, Ref<User_gem>>& User_equip::Gems() const {
  return gems([&] {
    std::map<int, Ref<User_gem>> all;
    const std::array<int, 4> slots = GemData();
    for (int i = 0; i < 4; ++i)
      if (slots[size_t(i)] > 1) all[i] = make<User_gem>(uid, slots[size_t(i)], 1);
    return all;
  });
}

// --- stats

Stats User_equip::BProperty() const {
  Stats stats = BaseProperty() + StrengthenProperty();
  stats._isUpRate = true;
  return stats;
}

// 0 and 1 are states of a hole and not gem ids, so they are never looked up. An id without a row
// adds nothing.
Stats User_equip::GemProperty() const {
  Stats sum;
  for (const int id : GemData())
    if (const Ref<Base_gem> row = id > 1 ? Port_gem::ListBaseGem.find(id) : nullptr) sum = sum + row->BaseStats();
  return sum;
}

// Stats from growth rolls. Neither level nor enchantment changes them.
static Stats rollsOf(const User_equip& piece) {
  Stats sum;
  if (countsInStats(Growth::rolls))
    for (const User_equip_grow& roll : piece.DicUserEquipGrow()) sum = sum + roll.GetProperty();
  return sum;
}

// The enchantment's row must match both the level and the quality group of the base row. Its
// attributes are a share on top: 0.1 multiplies base and level stats by 1.1. Without a row the
// plain sum is returned, and _isUpRate isn't set here.
Stats User_equip::Only_En_Property() const {
  const Ref<Base_equip> base = BaseEquip();
  const Ref<Base_enchant> enchant = EquipPort::ListBase_enchant.first(
      [&, group = base->quality_solve](const Base_enchant& row) { return row.lv == enchant_lv && row.quality_solve == group; });
  return enchant ? BProperty() * (1 + enchant->attributes) : BaseProperty() + StrengthenProperty();
}

// Gems and rolls are added after the enchantment's factor, so it doesn't scale them. The check for
// the base row comes first because the methods called here dereference it.
const Stats& User_equip::Property() const {
  return property([&] { return BaseEquip() ? Only_En_Property() + GemProperty() + rollsOf(*this) : Stats(); });
}

// The share of the refining energy picks one of five steps, at 0, 25, 50, 75 and 100 percent. With
// energy 100, exp 200 and coe "0|0.1|0.2|0.3|0.4" the share is 0.5, so index 2 gives 0.2. A
// missing row, a missing step, or rank and energy both 0 give 0.
float User_equip::RankCoefficient() const {
  return rankCoe([&]() -> float {
    const int quality = BaseEquip()->quality;
    const Ref<Base_equip_refine> row =
        EquipPort::ListBaseEquipRefine.first([&](const Base_equip_refine& row) { return row.rank == rank && row.quality == quality; });
    if (!row || (!rank && !energy)) return 0;
    const float full = row->exp >= 1 ? float(energy) / float(row->exp) : 0;
    const std::vector<float> coes = listOf<float>(replaced(row->coe, "|", ","));
    const size_t at = full < 0.25f ? 0 : full < 0.5f ? 1 : full < 0.75f ? 2 : full < 1 ? 3 : 4;
    return at < coes.size() ? coes[at] : 0;
  });
}

int User_equip::TotalExp() const {
  return _totalExp([&] { return EquipPort::GetEquipExp(*this); });
}

int User_equip::EquipStrengthenBaseExp() const {
  const Ref<Base_equip> base = BaseEquip();
  const Ref<Base_equip_exp> row = EquipPort::ListBaseEquipExp.first([&](const Base_equip_exp& row) {
    return row.lv == lv && row.type == base->star_type && row.star == base->star && row.strength == base->strength;
  });
  return row ? row->addexp : 0;
}

// Equipment fits only if its part equals this piece's type. An item fits then too, or if its part
// is 0, which stands for all types.
bool User_equip::IsEquipStrengthenTypeSame(const IEquipStrengthenable& material) const {
  const int part = material.EquipStrengthenPartType(), kind = material.EquipStrengthenType();
  return (kind == 0 || kind == 1) && (part == BaseEquip()->type || (kind == 1 && part == 0));
}

// Quality counts first, then grade, rank and level. The weights keep that order as long as grade
// and rank stay below 10 and lv below 200. Quality 4, grade 2, rank 3 and level 50 give 84650.
int User_equip::SortOrder() const {
  const Ref<Base_equip> base = BaseEquip();
  return base->quality * 20000 + base->grade * 2000 + rank * 200 + lv;
}

// --- growth rolls

int User_equip::GetCurGrowPropertyNum() const {
  const Ref<Base_equip_lv> row = BaseEquipLv();
  return row ? row->grow : 0;
}

// The list is cut to the allowed number before unusable rolls are skipped, so a skipped one still
// takes a place. With two allowed, "3,12,0|-1,0,0|8,150,1" gives only the roll {3, 12, 0}.
std::vector<User_equip_grow> User_equip::readRolls(const std::string& text) const {
  std::vector<User_equip_grow> all;
  std::vector<std::string> pieces = split(text, '|');
  pieces.resize(std::min(pieces.size(), size_t(std::max(0, GetCurGrowPropertyNum()))));
  for (const std::string& piece : pieces)
    if (const std::vector<int> numbers = listOf<int>(piece); numbers.size() >= 3 && numbers[0] != -1)
      all.push_back({numbers[0], numbers[1], numbers[2]});
  return all;
}

Stats User_equip_grow::GetProperty() const {
  using V = StatValues;
  // A roll's type is an index into this array, so the order is part of the data format.
  static constexpr float V::*stats[] = {&V::hp,   &V::energy, &V::pAtk, &V::pDef, &V::mAtk,
                                        &V::mDef, &V::pArP,   &V::mArP, &V::crit, &V::tenacity};
  Stats rolled;
  constexpr int firstRate = 6;  // this stat and all later ones are in hundredths
  // Type 3 with num 12 adds 12 to pDef, and type 8 with num 150 adds 1.5 to crit. An unknown type
  // adds nothing.
  if (type >= 0 && size_t(type) < std::size(stats)) rolled.*stats[type] = type < firstRate ? float(num) : float(num) / 100;
  return rolled;
}

Ref<Base_equip> User_equip_chip::BaseEquip() const { return EquipPort::ListBaseEquip.find(eid); }

// Levels from experience, and whether the player can pay for a piece's next upgrade.
#include "data/equipment/EquipPort.h"

#include "data/Base_init.h"
#include "data/GameConfig.h"
#include "data/equipment/Port_gem.h"
#include "data/heroes/Base_pet.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"

// --- strengthening

static bool servesPiece(const Base_equip_exp& level, const Base_equip& row) {
  // star and strength are compared as text, so the two tables must write them in exactly the same
  // way.
  return level.type == row.star_type && level.star == row.star && level.strength == row.strength;
}

Ref<Base_equip_exp> EquipPort::expRow(const Base_equip& row, int lv) {
  return ListBaseEquipExp.first([&](const Base_equip_exp& level) { return level.lv == lv && servesPiece(level, row); });
}

// Orders from most to least experience: with 10 on the left and 20 on the right the result is 1,
// which puts the right one first.
int EquipPort::CompareToEquipExp(const User_equip& left, const User_equip& right) {
  return (left.TotalExp() < right.TotalExp()) - (left.TotalExp() > right.TotalExp());
}

// Compares levels instead of taking the last match, so the order of the rows doesn't matter.
// GetInfoAddExp falls back on it when there is no row for the piece's maxlv.
static Ref<Base_equip_exp> lastExpRow(const Base_equip& row) {
  Ref<Base_equip_exp> last;
  for (const Ref<Base_equip_exp> level : EquipPort::ListBaseEquipExp.all())
    if (servesPiece(*level, row) && (!last || level->lv > last->lv)) last = level;
  return last;
}

ExpPreview EquipPort::GetInfoAddExp(const User_equip& ue, int add) {
  const Base_equip& row = *ue.BaseEquip();
  // A negative amount counts as 0, so a piece that is already past the limit is never given a
  // negative price.
  const auto goldFor = [](int64_t exp) { return toInt(port<Base_init>()->gold_equip_coe * float(std::max<int64_t>(exp, 0))); };
  const auto present =
      ListBaseEquipExp.first([&](const Base_equip_exp& level) { return level.type == row.star_type && level.lv == ue.lv; });
  // ue.exp counts from the start of the present level, so the level's total is added to it. The
  // sum uses 64 bits so that large amounts don't overflow.
  const int64_t had = int64_t(ue.exp) + (present ? present->exp2 : 0), total = had + add;
  // Finds the first level that the total doesn't reach. Within a type the rows must be in order of
  // rising exp2, or a later level could be picked.
  const auto ahead = ListBaseEquipExp.first([&](const Base_equip_exp& level) { return level.type == row.star_type && level.exp2 > total; });

  // Experience beyond the highest level costs no gold.
  if (!ahead || ahead->lv > row.maxlv) {
    // Gold is charged only up to the highest level's total. If that total is 450 and the piece had
    // 320, adding 200 is charged as 130.
    const Ref<Base_equip_exp> highest = expRow(row, row.maxlv), top = highest ? highest : lastExpRow(row);
    const int full = ahead && top ? top->exp : 0;
    return {true, row.maxlv, full, full, top ? goldFor(top->exp2 - had) : 0};
  }
  if (ahead->lv == row.maxlv && add < 1) return {ue.lv >= row.maxlv, row.maxlv, ue.lv >= row.maxlv ? 0 : ue.exp, ahead->exp, 0};
  // The last branch subtracts the total at which the level before `ahead` begins. With 320 held
  // and 200 added, the total is 520; if `ahead` is level 5 with exp 200 and exp2 650, the piece is
  // at level 4 with 520 + 200 - 650 = 70 of 200.
  const int64_t within = ahead->lv == ue.lv ? int64_t(ue.exp) + add : total + ahead->exp - ahead->exp2;
  return {false, ahead->lv - 1, int(ue.lv == 1 ? std::max<int64_t>(within, 0) : within), ahead->exp, goldFor(add)};
}

bool EquipPort::IsEquipStrengthenMatEnough() const {
  const int lv = port<UserPort>()->GetUser()->lv;
  const int need = lv >= GameConfig::PET_LV_MAX ? 24 : lv <= 20 ? 6 : lv <= 30 ? 12 : lv <= 40 ? 18 : 0;
  // Items and unworn pieces count alike. A player at level 25 needs 12, so 7 items and 5 spare
  // pieces are enough.
  int64_t held = 0;
  for (const Ref<User_item> stack : port<ItemPort>()->GetAllEquipBalls()) held += stack->num;
  for (const Ref<User_equip> spare : GetUserEquipList(0)) held += spare->num;
  // Where need is 0, the first condition still asks for at least one item or piece.
  return held > 0 && held >= need;
}

// Only quality decides, and it must be strictly higher; a spare piece of equal quality doesn't
// count, whatever its level.
bool EquipPort::IsHasMostPowerEquipCanDress(const User_equip& ue) const {
  const Base_equip& row = *ue.BaseEquip();
  for (const Ref<User_equip> spare : GetUserEquipList(row.career, row.type, false))
    if (spare->BaseEquip()->quality > row.quality) return true;
  return false;
}

// --- gems

template <class Which> static bool holdsGemLike(const Base_gem& gem, Which ofLevel) {
  // BaseGem() needs no null check here, since Port_gem drops records whose gem has no table row.
  // Stacks with a count of 0 are passed over.
  for (const Ref<User_gem> stack : port<Port_gem>()->GetAllUserGem())
    if (stack->num > 0 && stack->BaseGem()->type == gem.type && ofLevel(stack->BaseGem()->lv)) return true;
  return false;
}

// A gem with no next stage can't be improved, so the bag isn't searched for it.
bool EquipPort::IsEquipSlotCanUpgradeHighest(const User_gem& ug) {
  const Base_gem& gem = *ug.BaseGem();
  return gem.nextStoneID != 0 && holdsGemLike(gem, [&](int lv) { return lv > gem.lv; });
}

bool EquipPort::IsEquipSlotCanUpgradeCompose(const User_gem& ug) {
  const Base_gem& gem = *ug.BaseGem();
  return holdsGemLike(gem, [&](int lv) { return lv == gem.lv; });
}

bool EquipPort::IsEquipSlotCanUpgrade(const Ref<User_equip>& ue, const Ref<User_gem>& ug) {
  // The gem's row must be checked here, because both functions below use it without a check.
  if (!ue || !ug || !ug->BaseGem() || ug->BaseGem()->nextStoneID == 0) return false;
  return IsEquipSlotCanUpgradeHighest(*ug) || IsEquipSlotCanUpgradeCompose(*ug);
}

// --- refining and enchanting

bool EquipPort::IsCanBreakThroughEquip(const Ref<User_equip>& ue) {
  if (!ue) return false;
  const auto rankRow = [&](int rank) {
    return ListBaseEquipRefine.first(
        [&](const Base_equip_refine& row) { return row.quality == ue->BaseEquip()->quality && row.rank == rank; });
  };
  const Ref<Base_equip_refine> present = rankRow(ue->rank);
  return present && rankRow(ue->rank + 1) && ue->energy >= present->exp;
}

Ref<Base_enchant> EquipPort::enchantRow(const Base_equip& row, int lv) {
  return ListBase_enchant.first([&](const Base_enchant& level) { return level.quality_solve == row.quality_solve && level.lv == lv; });
}

// Level 0 has a row of its own, so 11 rows mean a highest level of 10. A quality_solve without
// rows gives -1.
int EquipPort::EquipEnchantMaxLV(int quality_solve) {
  return int(ListBase_enchant.where([&](const Base_enchant& level) { return level.quality_solve == quality_solve; }).size()) - 1;
}

// At the highest level there is no next row, so the answer is false whatever items are held.
// Otherwise one enchanting item of any sort is enough.
bool EquipPort::CheckIsEnchant(const User_equip& ue) {
  return enchantRow(*ue.BaseEquip(), ue.enchant_lv + 1) && !port<ItemPort>()->GetAllUpEnchant().empty();
}

// --- evolution

EquipPort::Lack EquipPort::EvoMatEnough(std::string_view cost, const Ref<User_equip>& evolving) const {
  for (const std::string& entry : split(cost)) {
    // An equipment entry such as "e_105:2" asks for two unworn pieces with eid 105. The piece that
    // evolves isn't counted among them.
    const std::vector<std::string> halves = split(entry, ':');
    if (!entry.starts_with("e_")) {
      if (!ItemPort::Holds(entry)) return entry.starts_with("gold") ? lacksGold : lacksItem;
    } else if (evolving && halves.size() > 1 && HasEquipMatNum(*evolving, as<int>(halves[0].substr(2))) < as<int>(halves[1])) {
      return lacksEquip;
    }
  }
  return nothing;
}

// No piece is passed to EvoMatEnough, so only gold and items are weighed here, not equipment in
// the cost.
bool EquipPort::IsEquipCanEvo(const Ref<User_equip>& ue) const {
  return ue && ue->BaseEquip()->evo_id != 0 && ue->lv >= ue->BaseEquip()->maxlv && EvoMatEnough(ue->BaseEquip()->cost) == nothing;
}

int EquipPort::HasEquipMatNum(const User_equip& ue, int eid) const {
  int count = 0;
  for (const Ref<User_equip> other : equips) count += other->id != ue.id && other->position == 0 && other->eid == eid;
  return count;
}

// An empty entry asks for nothing and passes. Entries other than items, gold included, give false.
bool EquipPort::IsEquipMatrialEnough(const std::string& entry) {
  return entry.empty() || (entry.starts_with("i_") && ItemPort::Holds(entry));
}

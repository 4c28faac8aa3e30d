/*
 * Keeps the player's pieces, fragments and book entries in step with the server's records and
 * answers queries about them. Each load applies its records one by one, and records without a
 * table row are dropped, so the queries can use BaseEquip() without a null check. Changes go out
 * in two ways: events fire at once, while the heroes concerned collect in changedHeroes until
 * somebody takes them. The functions at the end work out set and master bonuses from a list of
 * worn pieces.
 */
#include "data/equipment/EquipPort.h"

#include <set>

#include <algorithm>

#include "data/GameConfig.h"
#include "data/heroes/Base_pet.h"
#include "data/items/DressPort.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/stats/Formula.h"
#include "engine/core/log.h"
#include "engine/core/sorting.h"
#include "framework/DataPort.h"
#include "framework/PortLine.h"

DESCRIBE("EquipPort", EquipPort, void, Load, LoadChip, LoadBook, CleanQueue, CleanBookQueue);
PORT(EquipPort, {12, "updateEquips", "Load", "equip", "equip,role"}, {17, "user_equip", "Load", "equip", "equip"},
     {18, "user_equip_chip", "LoadChip", "", "all"}, {24, "user_equip_book", "LoadBook", "", "book"})
    .released();

// --- records from the server

// Returns the table row for a record. If there is no row, the record is ignored, and the log says so once for each kind.
static Ref<Base_equip> rowOfRecord(const Json& record) {
  // Shared by the loaders of pieces, fragments and book entries, so an eid that is missing from
  // the table is logged once even if all three meet it.
  static std::set<int> told;
  const int eid = as<int>(record["eid"]);
  const Ref<Base_equip> row = EquipPort::ListBaseEquip.find(eid);
  if (!row && told.insert(eid).second) logWarning("the equipment " + text(eid) + " has no row");
  return row;
}

void EquipPort::Load(const Json& json) {
  // Emptied first, so that the list holds only what this reply brings.
  _Equips.clear();
  for (const Json& each : pieces(json)) AddUserEquip(each);
  OnValueChange();
  // Must run before isContrastEquip is set below. On the first load the flag is still false, so
  // the pieces that the player already owned aren't announced as new.
  _FightEndCheck();
  if (!DataPort::isFirstLogin) _Equips.clear();
  isContrastEquip = true;
}

void EquipPort::_FightEndCheck() {
  // The exchange empties _Equips before the handler starts, so a handler that leads back here
  // can't announce the same pieces twice. Without a handler the list is left as it is.
  if (isContrastEquip && OnContrastEquipEvent) OnContrastEquipEvent(std::exchange(_Equips.all, {}), TipType::equip);
}

void EquipPort::AddUserEquip(const Json& json) {
  const int id = as<int>(json["id"]);
  // Removal comes before the checks on lv and the table row, so a removal record needs only its
  // id.
  if (json.has("remove")) return RemoveEquip(id);
  if (as<int>(json["lv"]) == 0 || !rowOfRecord(json)) return;
  Ref<User_equip> equip = equips.find(id);
  const bool fresh = !equip;
  if (fresh) equip = make<User_equip>();
  else changedHeroes.push_back(equip->position);
  // The position is noted both before and after SetData, because a piece may change hands. If it
  // moves from hero 3 to hero 5, both 3 and 5 are listed and both get refreshed. For a new piece
  // only the position after SetData counts.
  equip->SetData(json);
  changedHeroes.push_back(equip->position);
  if (!fresh) return;
  // Added only after SetData has filled in the id that equips is keyed by. The event comes last,
  // so its handlers already find the piece in the list.
  equips.add(equip);
  _Equips.add(equip);
  onEquipNewGet(equip);
}

void EquipPort::RemoveEquip(int id) {
  const Ref<Object> gone = equips.remove(id);
  // An unknown id changes nothing and raises no event.
  if (!gone) return;
  // The piece has already left equips here, so its position must come from the returned reference.
  // Handlers of onEquipRemoved get just the id and can no longer look the piece up.
  changedHeroes.push_back(cast<User_equip>(gone)->position);
  onEquipRemoved(id);
}

void EquipPort::LoadChip(const Json& json) {
  _Equip_Chips.clear();
  for (const Json& each : pieces(json)) AddUserChip(each);
  OnValueChangeChip();
  // As in Load, this runs before the flag is set, so that the first load stays silent.
  _FightEndChipCheck();
  if (!DataPort::isFirstLogin) _Equip_Chips.clear();
  isContrastEquipChip = true;
}

void EquipPort::_FightEndChipCheck() {
  if (isContrastEquipChip && OnContrastEquipChipEvent) OnContrastEquipChipEvent(std::exchange(_Equip_Chips.all, {}), TipType::equip_chip);
}

void EquipPort::AddUserChip(const Json& json) {
  const Ref<Base_equip> row = rowOfRecord(json);
  if (!row) return;
  if (json.has("remove")) return void(queueChip.remove(as<int>(json["id"])));
  queueChip.merge(json);
  const Ref<User_equip_chip> chip = queueChip.find(as<int>(json["id"]));
  // Compared after the merge, so num is the new total and not the gain. With a need of 20, a stack
  // that grows from 15 to 20 is listed, and one that grows from 10 to 15 isn't.
  if (chip && chip->num >= row->need) _Equip_Chips.add(chip);
}

void EquipPort::LoadBook(const Json& json) {
  for (const Json& each : pieces(json)) AddEquipBook(each);
}

void EquipPort::AddEquipBook(const Json& json) {
  if (!rowOfRecord(json)) return;
  // Only entries that the merge has added raise the event; an update to a known entry is silent.
  for (const Ref<Object>& added : user_Equip_Books.merge(json).added) OnEquipBookNewGet(cast<User_equip_book>(added));
}

void EquipPort::CleanQueue() {
  // The positions must be collected before the clear, or the heroes who wore the pieces would
  // never be reported as changed.
  for (const Ref<User_equip> equip : equips) changedHeroes.push_back(equip->position);
  equips.clear();
  OnClearAllEquip();
}
void EquipPort::CleanBookQueue() {
  user_Equip_Books.clear();
  OnClearBooksAll();
}

// --- queries

List<User_equip> EquipPort::GetUserEquipList(int position) const {
  List<User_equip> worn;
  for (const Ref<Object>& equip : equips.all)
    if (static_cast<const User_equip&>(*equip).position == position) worn.all.push_back(equip);
  return worn;
}

Ref<User_equip> EquipPort::GetUserEquipList(int position, int career, int type) const {
  for (const Ref<User_equip> equip : GetUserEquipList(career, type, true))
    if (equip->position == position) return equip;
  return nullptr;
}

// Position 0 means that nobody wears the piece. Without includeEquiped only such pieces are
// returned.
List<User_equip> EquipPort::GetUserEquipList(int career, int type, bool includeEquiped) const {
  List<User_equip> found;
  for (const Ref<User_equip> equip : equips)
    if (equip->BaseEquip()->career == career && equip->BaseEquip()->type == type && (includeEquiped || equip->position == 0))
      found.add(equip);
  return found;
}

// The highest SortOrder comes first, and GetMostPowerfulEquip relies on that when it takes element
// 0.
List<User_equip> EquipPort::GetUserEqlipListOrderByFightPower(int career, int type, bool includeEquiped) const {
  List<User_equip> found = GetUserEquipList(career, type, includeEquiped);
  sortBy(found.all,
         [](const Ref<Object>& a, const Ref<Object>& b) { return cast<User_equip>(a)->SortOrder() > cast<User_equip>(b)->SortOrder(); });
  return found;
}

Ref<User_equip> EquipPort::GetMostPowerfulEquip(int career, int type, bool includeEquiped) const {
  const List<User_equip> best = GetUserEqlipListOrderByFightPower(career, type, includeEquiped);
  return best.empty() ? nullptr : best[0];
}

Ref<User_equip> EquipPort::GeUserEquipByEid(int eid) const {
  for (const Ref<User_equip> equip : equips)
    if (equip->eid == eid) return equip;
  return nullptr;
}

std::string EquipPort::BasePropertyStr(const Base_equip& row, int lv) {
  return join(Formula::Formula_equipProperty(row, lv).ToStringArray(":", false), "\n");
}

Ref<Base_dress> EquipPort::GetUrlSwfByBaseEquip(const Base_equip& row) { return DressPort::ListBaseDress.find(row.urlswf); }

// Returns the first match, counted from 0: with holes {5, 7, 7, 0}, gem 7 gives 1.
int EquipPort::FindIndex(const User_equip& ue, int gid) {
  const std::array<int, 4> holes = ue.GemData();
  const auto found = std::ranges::find(holes, gid);
  return found == holes.end() ? -1 : int(found - holes.begin());
}

// An unknown piece also gives -1, so the result doesn't tell it from a piece without this gem.
int EquipPort::FindIndex(int id, int gid) const {
  const Ref<User_equip> equip = equips.find(id);
  return equip ? FindIndex(*equip, gid) : -1;
}

std::string EquipPort::GetGrowPropColor(int per) {
  // Shares outside 0 to 100 get plain white. Inside, the steps begin at 40, 70 and 100, so 39 and
  // 40 differ, and only a perfect roll of 100 gets the last colour.
  if (per < 0 || per > 100) return "ffffffff";
  return per < 40 ? "b5ff1cff" : per < 70 ? "00deffff" : per < 100 ? "ed71ffff" : "ffe50aff";
}

// A stack may stay in queueChip with nothing left in it, so empty ones are filtered out.
List<User_equip_chip> EquipPort::GetAllUserEquipChip() const {
  List<User_equip_chip> held;
  for (const Ref<User_equip_chip> chip : queueChip)
    if (chip->num > 0) held.add(chip);
  return held;
}

int EquipPort::GetEquipChipNum(int eid) const {
  for (const Ref<User_equip_chip> chip : queueChip)
    if (chip->eid == eid) return chip->num;
  return 0;
}

Ref<User_equip> EquipPort::GetLowLevelEquip(const List<User_equip>& list, int type) {
  // Any type other than 0 compares by rank. On a tie the earlier piece in the list wins, because
  // only a strictly lower value replaces it.
  const auto value = [&](const Ref<User_equip>& equip) { return type == 0 ? equip->lv : equip->rank; };
  Ref<User_equip> lowest;
  for (const Ref<User_equip> equip : list)
    if (!lowest || value(equip) < value(lowest)) lowest = equip;
  return lowest;
}

int EquipPort::GetEquipExp(const User_equip& ue) {
  int64_t sum = ue.exp;
  ListBaseEquipExp.each([&, type = ue.BaseEquip()->star_type](const Base_equip_exp& row) {
    if (row.type == type && row.lv < ue.lv) sum += row.exp;
  });
  return toInt(double(sum));
}

// Type 0 gives a fixed amount. Type 1 gives the item's experience, multiplied by its factor if it
// suits this piece: 100 with a factor of 2 gives 200, or 100 on another piece. Other types give
// nothing.
int EquipPort::GetStrengthenExpByUserEquip(const User_equip& ue, const IEquipStrengthenable& item) {
  if (item.EquipStrengthenType() == 0) return item.EquipStrengthenBaseExp();
  if (item.EquipStrengthenType() != 1) return 0;
  return toInt((ue.IsEquipStrengthenTypeSame(item) ? item.EquipStrengthenPartExpEx() : 1) * float(item.EquipStrengthenExp()));
}

// The first set that lists the eid wins, so a piece in two sets would count toward the earlier row
// only.
Ref<Base_equip_suit> EquipPort::GetSuit(int eid) {
  return ListBaseSuit.first([&](const Base_equip_suit& row) { return row.HasEid(eid); });
}

Stats EquipPort::SuitProperty(const List<User_equip>& _ues) {
  Stats bonus;
  std::vector<const Base_equip_suit*> counted;
  for (const Ref<User_equip> equip : _ues) {
    const Ref<Base_equip_suit> suit = GetSuit(equip->eid);
    // Several worn pieces lead to the same set, and without this check its bonus would be added
    // once for each of them.
    if (!suit || std::ranges::count(counted, suit.get())) continue;
    counted.push_back(suit.get());
    const int count = suit->Count(_ues);
    // Tiers add up instead of replacing each other: with 4 pieces worn, the tiers for 2 and for 4
    // both count.
    for (const Base_equip_suit::Tier& tier : suit->Tiers())
      if (count >= tier.pieces) bonus = bonus + tier.stats;
  }
  return bonus;
}

int Port_EquipMaster::GetLowStrengthenEquipLv(const List<User_equip>& worn) {
  return worn.empty() ? -1 : EquipPort::GetLowLevelEquip(worn, 0)->lv;
}
int Port_EquipMaster::GetLowRefineEquipRank(const List<User_equip>& worn) {
  return worn.empty() ? -1 : EquipPort::GetLowLevelEquip(worn, 1)->rank;
}

Property Port_EquipMaster::GetProperty(const List<User_equip>& listEquips, int lv) {
  if (lv == -1) lv = port<UserPort>()->GetUser()->lv;
  // This check also ensures that the list isn't empty, so the -1 of the two functions above can't
  // reach the rounding below.
  if (!IsEquipsEnough(listEquips) || !IsLvOpen(lv)) return {};
  // Rounds down to a whole step; the step must not be 0. The weakest piece decides: with a step of
  // 5, a lowest level of 13 counts as 10, and a lowest level of 4 counts as 0 and brings no bonus.
  const auto floored = [](int value, int step) { return value / step * step; };
  const int strengthened = floored(GetLowStrengthenEquipLv(listEquips), GameConfig::EQUIP_MASTER_STRENGTHEN_RANGE);
  const int refined = floored(GetLowRefineEquipRank(listEquips), GameConfig::EQUIP_MASTER_REFINE_RANGE);
  return (strengthened > 0 ? Formula::Formula_equipMasterStrengthenProperty(strengthened) : Property()) +
         (refined > 0 ? Formula::Formula_equipMasterRefineProperty(refined) : Property());
}

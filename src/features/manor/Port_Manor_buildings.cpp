// The manor's buildings, earnings, defences and statue equipment.
#include "data/heroes/User_skill_buff.h"
#include "engine/io/localisation.h"
#include "features/manor/Port_Manor.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "services/listed.h"
#include "ui/tips/TipPort.h"
#include "ui/tips/manorGold.h"

namespace manor {
using namespace ManorBuildingID;

// A null row gives the fallback, so callers can pass the result of levelRow without a check. The
// same fallback goes with the value's own conversion.
int propertyOf(const Ref<Base_homeland_lv>& row, const char* key, int otherwise) {
  return row ? as<int>(row->propertyData()[key], otherwise) : otherwise;
}

// A building without a record, as before the server's first reply, counts as level 1, and so does
// a stored level of 0. Level tables are therefore looked up from 1.
int Port_Manor::levelOf(int hid) const { return GetUserHomeLand(hid) ? std::max(GetUserHomeLand(hid)->lv, 1) : 1; }
int64_t Port_Manor::workEnd(int hid) const { return GetUserHomeLand(hid) ? GetUserHomeLand(hid)->upgrade_time : 0; }

// --- properties

namespace {
struct NamedProperty {
  std::string_view key;
  TextId name;
  int icon;
};
// Entries are found by key, so their order is free. Icon -1 means no icon, the same answer that
// GetPropertyIconKey gives for an unknown key.
constexpr NamedProperty namedProperties[] = {
    {"goldRate", "Manor/gold", 0},       {"goldMax", "Manor/capacity", 1},  {"hp", "Manor/health", 3},
    {"choFurnNum", "Manor/stalls", -1},  {"goldSub", "Manor/goldLost", 0},  {"timeOut", "Manor/holdsOut", 2},
    {"numMission", "Manor/errands", 4},  {"pAtk", "Manor/attack", 5},       {"mAtk", "Manor/magic", 6},
    {"foodRate", "Manor/provisions", 7}, {"factorRate", "Manor/essence", 8}};
// IsShowKey accepts whatever is not listed here, so a new property is shown until its key is
// added. goldMax is in both tables: it has a name, but IsShowKey rejects it.
constexpr std::string_view unshownProperties[] = {"goldMax",      "subRate",        "pDef",           "mDef",
                                                  "goldRateTime", "foodRateTime",   "factorRateTime", "factorMax",
                                                  "foodMax",      "onhookRateTime", "earningTime",    "onhookTimeQuick"};
}  // namespace

std::string Port_Manor::GetPropertyName(std::string_view key) {
  const auto found = std::ranges::find(namedProperties, key, &NamedProperty::key);
  return found == std::end(namedProperties) ? "" : say(found->name);
}

int Port_Manor::GetPropertyIconKey(std::string_view key) {
  const auto found = std::ranges::find(namedProperties, key, &NamedProperty::key);
  return found == std::end(namedProperties) ? -1 : found->icon;
}

// Only the three rates have a unit. 300 seconds become "/5" and the minute mark, 60 drop the count
// and leave "/" and the mark, and 90, not being whole minutes, become "/90" and the seconds text.
std::string Port_Manor::GetValueUnit(std::string_view key, int seconds) {
  if (key != "goldRate" && key != "foodRate" && key != "factorRate") return "";
  const bool inMinutes = seconds % 60 == 0;
  const int count = inMinutes ? seconds / 60 : seconds;
  const std::string unit = say(inMinutes ? "Time/minuteMark" : "Time/seconds");
  return "/" + std::string(trimmed(count == 1 ? unit : text(count) + unit));
}

bool Port_Manor::IsShowKey(std::string_view key) { return !std::ranges::count(unshownProperties, key); }

// --- the next level

std::string ManorBuildingUpLvVO::name() const {
  const Ref<Base_homeland> row = Base_homeland::table.find(hid);
  return row ? row->name : text(hid);
}

// An entry "0" stands for no requirement and is dropped, so an empty result means that no other
// building holds the upgrade back.
std::vector<ManorBuildingUpLvVO> ManorBuildingUpLvVO::of(const std::string& upgrade) {
  std::vector<ManorBuildingUpLvVO> needs;
  for (const std::string& entry : split(upgrade))
    if (entry != "0") needs.push_back({numberOf(entry, 0, '|'), numberOf(entry, 1, '|')});
  return needs;
}

// Requirements already met are listed too, as the player's own buildings are not consulted here.
std::string Port_Manor::GetNextLvUpInfo(const Base_homeland_lv& row) {
  std::vector<std::string> all;
  for (const ManorBuildingUpLvVO& need : ManorBuildingUpLvVO::of(row.upgrade)) all.push_back(say("Manor/needOf", need.openLV, need.name()));
  return all.empty() ? "" : say("Manor/needsAll", listed(all));
}

// Stops at the first unmet requirement, so at most one tip appears. Costs and work in progress are
// not looked at.
bool Port_Manor::IsCanLvUpBuilding(const Base_homeland_lv& row, bool isTip) const {
  for (const ManorBuildingUpLvVO& need : ManorBuildingUpLvVO::of(row.upgrade)) {
    // Reads the record itself, not levelOf, which would report level 1 for a building that the
    // player lacks.
    if (GetUserHomeLand(need.hid) && GetUserHomeLand(need.hid)->lv >= need.openLV) continue;
    if (isTip) tip()->ViewSys(say("Manor/needsFirst", need.name(), need.openLV));
    return false;
  }
  return true;
}

// Positions count from 0: a row whose formation is 3 opens positions 0, 1 and 2. The whole table
// is scanned for the lowest such level, so row order does not matter. An opens of 0 means none
// found yet.
Position Port_Manor::GetInfoFromPosOther(int position, int lv) {
  int opens = 0;
  Base_homeland_lv::table.each([&](const Base_homeland_lv& row) {
    if (as<int>(row.propertyData()["formation"]) > position && (!opens || row.lv < opens)) opens = row.lv;
  });
  return {lv >= opens, opens};
}

Position Port_Manor::GetInfoFromPos(int position, int lv) const {
  if (!GetUserHomeLand(Barracks) || lv != -1) return {};
  const Position place = GetInfoFromPosOther(position, levelOf(Barracks));
  // A needlv of 0 means that no level opens this position. The closed default replaces it, because
  // comparing a level with 0 would report the position open.
  return place.needlv ? place : Position();
}

// The number of places must match exactly: if levels 4 and 6 both give 2 places, asking for 2
// returns 4.
int Port_Manor::GetOpenByPos(int pos) {
  int lowest = 999;
  Base_homeland_lv::table.each([&](const Base_homeland_lv& row) {
    if (row.hid == StatueHall && row.propertyData()["formationRide"] == pos) lowest = std::min(lowest, row.lv);
  });
  return lowest;
}

int Port_Manor::GetPetOpenPos() const { return propertyOf(levelRow(StatueHall), "formationRide", 1); }

// --- earnings

int Port_Manor::goldStock() const { return stockOf(manorGold()); }

// With 1234 gold and a rate of 100 this gives 1200. A full warehouse shows its exact stock, and a
// rate of 0 or less does too, which also keeps the remainder from dividing by zero.
int Port_Manor::goldStockInSteps() const {
  const int stock = goldStock(), rate = propertyOf(levelRow(CoinHouse), "goldRate");
  return rate <= 0 || stock >= propertyOf(levelRow(Warehouse), "goldMax") ? stock : stock - stock % rate;
}

// While the manor is occupied, subRate is taken off the hall's rate.
int Port_Manor::hallRate() const {
  return propertyOf(levelRow(Main), "goldRate") - (IsCampMine() ? 0 : propertyOf(levelRow(Main), "subRate"));
}

// The difference stays in 64 bits until it is clamped, so a very old harvest_time cannot overflow
// the int. A harvest_time ahead of the server's clock gives 0. earningTime must not be negative,
// since std::clamp needs ordered bounds.
int Port_Manor::hallSeconds() const {
  return int(
      std::clamp<int64_t>(Singleton::curServerTime() - userHomelandHall->harvest_time, 0, propertyOf(levelRow(Main), "earningTime")));
}

// The limit comes from the cell's level 1 row, whatever level the cell has reached.
int64_t Port_Manor::captivityEnd(const User_homeland_cell& cell) {
  return int64_t(cell.lock_times) + propertyOf(Base_homeland_lv::of(cell.hid, 1), "limitTime");
}

// Uses the hall row for the level stored in the cell, not the player's own hall. Only whole
// periods pay: with a period of 600, a rate of 20 and 1500 seconds held, 2 periods add 40 to the
// stored total.
int Port_Manor::captiveGold(const User_homeland_cell& cell) {
  const Ref<Base_homeland_lv> hall = Base_homeland_lv::of(Main, cell.lock_uid_lv);
  const int period = propertyOf(hall, "goldRateTime");
  // Time stops counting at captivityEnd, so a captive left uncollected earns nothing more after
  // it.
  const int held = int(std::min<int64_t>(Singleton::curServerTime(), captivityEnd(cell)) - cell.lock_times);
  return cell.total + (period > 0 && held > 0 ? held / period * propertyOf(hall, "cellGoldRate") : 0);
}

Ref<User_homeland_cell> Port_Manor::cellOf(int hid) const {
  return firstOf(listUserHomelandCell, [&](const User_homeland_cell& cell) { return cell.hid == hid; });
}

Ref<User_homeland_cell> Port_Manor::pendingArrest() const {
  return firstOf(listUserHomelandCell, [](const User_homeland_cell& cell) { return cell.is_lock == 1; });
}

// dayZero must be the start of the day that weekday names. From Wednesday (3) to Sunday (7) at 22
// adds 4 days and 79200 seconds. An end already reached, even exactly now, moves one week on.
int64_t seasonEnd(int64_t dayZero, int weekday, int64_t now, int endWeekday, int endHour) {
  constexpr int64_t day = 86400;
  const int64_t end = dayZero + (endWeekday - weekday) * day + endHour * 3600;
  return end > now ? end : end + 7 * day;
}

// --- defences

List<Base_homeland_defense> Port_Manor::Basehomelanddefense(int type) {
  return Base_homeland_defense::table.where([&](const Base_homeland_defense& row) { return row.isshow == 1 && row.type == type; });
}

// Gives null when the table has no such level, so callers must check, as takeDefences does.
Ref<Base_homeland_defense_lv> Port_Manor::defenseLevel(int did, int lv) {
  return Base_homeland_defense_lv::table.first([&](const Base_homeland_defense_lv& row) { return row.did == did && row.lv == lv; });
}

// An open value of "2#3" asks for defence 2 at level 3. A defence that the player has no record of
// counts as unmet.
bool Port_Manor::meetsUnlock(const Base_homeland_defense& row) const {
  if (row.open.empty() || row.open == "0") return true;
  const Ref<User_homeland_defense> before = queueHomeland_defense.find(numberOf(row.open, 0, '#'));
  return before && before->lv >= numberOf(row.open, 1, '#');
}

// --- the forge and the statue

Ref<Base_homeland_forge_lv> Port_Manor::GetBaseForgeLVCur(int lv) const {
  const int wanted = lv == -1 ? levelOf(EquipShop) : lv;
  return Base_homeland_forge_lv::table.first([&](const Base_homeland_forge_lv& row) { return row.lv == wanted; });
}

// The highest forge level, up to maxlv, that makes equipment of this type and star. star 0: any.
static Ref<Base_homeland_forge_lv> highestForgeLevel(int maxlv, int type, int star) {
  // The last match wins, so the result is the highest level only while the table lists levels in
  // rising order.
  Ref<Base_homeland_forge_lv> highest;
  for (const Ref<Base_homeland_forge_lv> row : Base_homeland_forge_lv::table.all())
    if (const auto unlock = row->GetUnLockVO(type); unlock && row->lv <= maxlv && (!star || unlock->star == star)) highest = row;
  return highest;
}
Ref<Base_homeland_forge_lv> Port_Manor::GetBaseForgeLVType(int maxlv, int type) { return highestForgeLevel(maxlv, type, 0); }
Ref<Base_homeland_forge_lv> Port_Manor::GetBaseForgeTypeStar(int type, int star) const {
  return highestForgeLevel(levelOf(EquipShop), type, star);
}

List<User_homeland_statue_equip> Port_Manor::GetEquip() const {
  List<User_homeland_statue_equip> worn;
  for (const Ref<User_homeland_statue_equip> piece : listEquip)
    if (piece->isequip) worn.add(piece);
  return worn;
}

// Worn equipment gives at most one piece, since the search ends at the first match; unworn
// equipment gives every match. Pieces without base data are skipped.
List<User_homeland_statue_equip> Port_Manor::GetEquipByType(int type, bool isPutOn) const {
  List<User_homeland_statue_equip> found;
  for (const Ref<User_homeland_statue_equip> piece : listEquip) {
    if (!piece->BaseData() || piece->BaseData()->type != type || bool(piece->isequip) != isPutOn) continue;
    found.add(piece);
    if (isPutOn) break;
  }
  return found;
}

// Buffs of worn pieces are joined in list order, and equal ones are not merged.
std::vector<Ref<User_skill_buff>> Port_Manor::GetAllEquipBuffs() const {
  std::vector<Ref<User_skill_buff>> buffs;
  for (const Ref<User_homeland_statue_equip> piece : GetEquip())
    for (const Ref<User_skill_buff> buff : piece->GetBuffs()) buffs.push_back(buff);
  return buffs;
}

}  // namespace manor

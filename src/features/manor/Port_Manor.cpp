// The manor's records, and answers to other features.
#include "features/manor/Port_Manor.h"

#include "battle/results/questions.h"
#include "battle/session/neighbours.h"
#include "data/heroes/lineup.h"
#include "engine/core/answer.h"
#include "features/equipment/EquipOpenVo.h"
#include "features/manor/ManorScienceHousePort.h"
#include "features/town/widgets/cells.h"
#include "framework/PortLine.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/tips/TipPort.h"

DESCRIBE("zelq.ui.port.manor.ManorPlayerData", ManorPlayerData, void, id, uid, lv, hid, name, roleId, formation, formation_fight,
         combat_status, avatar);
DESCRIBE("zelq.ui.port.manor.HomelandOtherUser", HomelandOtherUser, void, uid, fight, name, lv, roldId);
DESCRIBE("zelq.ui.manor.ManorBuildingCell_VO", ManorBuildingCell_VO, void, lv, vip);

ManorBuildingCell_VO::ManorBuildingCell_VO(const Json& reply)
    : listHomeland(manor::recordsOf<User_homeland>(reply["other_homeland"])),
      listHomelandCell(manor::recordsOf<User_homeland_cell>(reply["other_homeland_cell"])),
      userHomelandCamp(makeFrom<User_homeland_camp>(reply["other_homeland_camp"])),
      userHomelandHall(makeFrom<User_homeland_hall>(reply["other_homeland_hall"])),
      listUserCampPet(manor::heroesOf(reply["other_homeland_camp_pet"])),
      listUserHostPet(manor::heroesOf(reply["host_other_pet"])),
      lv(as<int>(reply["other_user"]["lv"])),
      vip(as<int>(reply["other_user"]["vip"])) {}

int ManorBuildingCell_VO::levelOf(int hid) const {
  const Ref<User_homeland> building = manor::firstOf(listHomeland, [&](const User_homeland& each) { return each.hid == hid; });
  return building ? building->lv : 1;
}

namespace manor {

DESCRIBE("zelq.ui.port.manor.Port_Manor", Port_Manor, void, Load, LoadHomelandCampTask, LoadHomeLandCamp, SetData_Goldore,
         SetData_WareHouse, LoadUserHomelandHall, LoadHomeLandCell, LoadOtherHomelandCell, LoadOtherHomeland, LoadOtherHomeLandUserPets,
         LoadManorPlayerData, Load_HomelandManfacturing, LoadMakeEquipFirst, LoadUserEquip, LoadUserEquipForge, LoadMyhomelandrank,
         LoadHomelandDef, levelOf, goldStock);
// Each entry names a section and, as text, the method that loads it. These methods are also in the
// DESCRIBE list above, so a renamed one has to change in both places.
PORT(Port_Manor, {199, "user_homeland_camp_task", "LoadHomelandCampTask"}, {200, "user_homeland_camp", "LoadHomeLandCamp"},
     {201, "user_homeland", "Load"}, {202, "user_homeland_goldore", "SetData_Goldore"},
     {203, "user_homeland_warehouse", "SetData_WareHouse"}, {204, "user_homeland_hall", "LoadUserHomelandHall"},
     {205, "user_homeland_cell", "LoadHomeLandCell"}, {206, "host_homeland_cell", "LoadOtherHomelandCell"},
     {207, "other_homeland", "LoadOtherHomeland"}, {208, "host_homeland_pet", "LoadOtherHomeLandUserPets"},
     {209, "homeland_other_user", "LoadManorPlayerData"}, {210, "user_homeland_manufacturing", "Load_HomelandManfacturing"},
     {211, "user_homeland_first", "LoadMakeEquipFirst"}, {212, "user_homeland_statue_equip", "LoadUserEquip"},
     {213, "user_homeland_forge_create", "LoadUserEquipForge"}, {213.1, "user_homeland_rank", "LoadMyhomelandrank"},
     {213.2, "user_homeland_defense", "LoadHomelandDef"})
    .released();

List<User_pet> heroesOf(const Json& section) {
  List<User_pet> heroes;
  for (const Json& entry : pieces(section)) {
    const Ref<User_pet> hero = make<User_pet>();
    hero->SetData(entry);
    heroes.add(hero);
  }
  return heroes;
}

// The record is made once and then filled in place, so a Ref held elsewhere keeps showing the
// current data.
template <class T> static void fillOrMake(Ref<T>& record, const Json& section) {
  if (!record) record = make<T>();
  fill(*record, section);
}

void Port_Manor::Load(const Json& section) {
  // One event for each changed building, then one for the list as a whole, which is raised even if
  // nothing has changed.
  for (const Ref<Object>& known : listHomeLand.merge(section).changed) onChangedUserHomeland(cast<User_homeland>(known));
  onChangedUser_homeland();
}

void Port_Manor::LoadHomelandCampTask(const Json& section) {
  listUserHomelandCampTask.merge(section);
  // The loop runs over a copy, as remove changes the records. Tasks without a base row are
  // dropped, so code that reads the remaining ones can rely on BaseHomelandCampTask().
  const List<User_homeland_camp_task> all = listUserHomelandCampTask;
  for (const Ref<User_homeland_camp_task> task : all)
    if (!task->BaseHomelandCampTask()) listUserHomelandCampTask.remove(task->id);
}

void Port_Manor::LoadUserHomelandHall(const Json& section) {
  fill(*userHomelandHall, section);
  // Once IsCampMine() holds, what was loaded about the other player is dropped. The two single
  // records become null, so fillOrMake starts with new ones next time instead of writing over old
  // values.
  if (!IsCampMine()) return;
  listOtherHomeland.clear();
  listOtherPets.clear();
  otherHomelandCell = nullptr;
  homelandOtherUser = nullptr;
}

void Port_Manor::LoadHomeLandCell(const Json& section) {
  for (const Json& entry : pieces(section)) {
    // Merged one at a time, so that each event is raised with its cell up to date. An entry whose
    // id isn't in the records afterwards raises none.
    listUserHomelandCell.merge(entry);
    if (const Ref<User_homeland_cell> cell = listUserHomelandCell.find(as<int>(entry["id"]))) onChangedUserHomelandCell(cell);
  }
}

void Port_Manor::LoadOtherHomelandCell(const Json& section) { fillOrMake(otherHomelandCell, section); }
void Port_Manor::LoadManorPlayerData(const Json& section) { fillOrMake(manorPlayerData, section); }
void Port_Manor::LoadHomelandOtherUser(const Json& section) { fillOrMake(homelandOtherUser, section); }

void Port_Manor::LoadUserEquip(const Json& section) {
  for (const Json& entry : pieces(section)) {
    // Given id 5 with "delete" 1 and id 6 without it, piece 5 is removed and piece 6 is merged.
    // The calls after the loop run once, so listeners see the finished list.
    if (entry["delete"] == 1) listEquip.remove(as<int>(entry["id"]));
    else listEquip.merge(entry);
  }
  onChangedUser_Equip();
  equipment::statueEquipmentChanged();
}

void Port_Manor::LoadUserEquipForge(const Json& section) {
  listEquipForge.merge(section);
  onChangedUser_EquipForge();
}

// Lets a common cell show a statue's piece: the looks come from its base row, the level from the
// player's record. The level is set after SetDataFromBaseData, so that the piece's own value
// stands.
static const CellRule statuePiece{"User_homeland_statue_equip", [](CommonCellData& cell, const Ref<Object>& thing) {
                                    const Ref<User_homeland_statue_equip> piece = cast<User_homeland_statue_equip>(thing);
                                    cell.SetDataFromBaseData(piece->BaseData());
                                    cell.lv = piece->lv;
                                    cell.hideNum = true;
                                    cell.originData = Any(piece->BaseData());
                                  }};

// Gathers the numbers for the gold that waits in the manor: the limit comes from the Warehouse's
// level, the rate from the CoinHouse's. Without home() the result is a ManorGold with its default
// values.
static ManorGold waitingGold() {
  using namespace ManorBuildingID;
  if (!home()) return {};
  const Ref<Base_homeland_lv> mint = home()->levelRow(CoinHouse);
  // May be null. harvest_time is then the current server time, so that no time has passed since
  // the harvest.
  const Ref<User_homeland_goldore> ore = home()->userHomelandGoldore;
  // upgrading is also true if the Warehouse or the ore record is missing, not just while workEnd
  // gives a time.
  return {.upgrading = !home()->GetUserHomeLand(Warehouse) || !ore || home()->workEnd(Warehouse),
          .goldMax = propertyOf(home()->levelRow(Warehouse), "goldMax"),
          .total = home()->userWareHouse ? home()->userWareHouse->total_gold : 0,
          .goldRate = propertyOf(mint, "goldRate"),
          .goldRateTime = propertyOf(mint, "goldRateTime"),
          .harvest_time = ore ? ore->harvest_time : Singleton::curServerTime()};
}

// Gives 0 for a building that is missing, unlike ManorBuildingCell_VO::levelOf, which gives 1.
static int builtLevel(int hid) { return home() && home()->GetUserHomeLand(hid) ? home()->GetUserHomeLand(hid)->lv : 0; }

// After an attack, the text names the first of the player's cells that is locked under the uid
// foe, or says noCellFree if there is none. The other ways are about freedom and don't use foe.
static std::string newsOfRaid(int way, int foe) {
  if (way != attack) return say(way == fightBack ? "Manor/ownFreedom" : "Manor/hisFreedom");
  const auto isTheirs = [foe](const User_homeland_cell& cell) { return cell.is_lock == 1 && cell.lock_uid == foe; };
  const Ref<User_homeland_cell> cell = firstOf(home()->listUserHomelandCell, isTheirs);
  return cell ? say("Manor/captured", cell->name) : say("Manor/noCellFree");
}

// Binds questions that other features ask to the functions that answer them, so that the askers
// needn't know these ports. The answers on buffs and on the barracks give an empty value while the
// port they read from is missing.
static const Answer answersNeighbours[]{
    {manorGold, waitingGold},
    {equipment::statueEquipment, []() -> List<User_homeland_statue_equip> { return home()->listEquip; }},
    {manorEquipBuffs, [] { return home() ? home()->GetAllEquipBuffs() : std::vector<Ref<User_skill_buff>>(); }},
    {scienceBuffs, [] { return science() ? science()->GetBuffs() : std::string(); }},
    {barracksLineup, [] { return home() ? home()->userHomelandCamp->formation : std::string(); }},
    {barracksPhalanx, [] { return home() ? home()->userHomelandCamp->formation_phid : std::string(); }},
    {town::manorBuildingLevel, builtLevel},
    {raidNews, newsOfRaid},
};

}  // namespace manor

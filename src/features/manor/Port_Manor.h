// The player's manor as the server last sent it, the manor being visited, and requests that several screens share.
#pragma once
#include <map>

#include "data/heroes/FormationType.h"
#include "data/heroes/User_skill_buff.h"
#include "data/manor/statue.h"
#include "features/manor/ManorPlayerData.h"
#include "framework/port.h"
#include "net/api.h"

namespace manor {

namespace ManorBuildingID {
enum : int { Main = 1, EquipShop, Warehouse, CoinHouse, Science, NewEquipShop, Barracks, StatueHall };
}
constexpr int prisonType = 9;  // the type of all buildings that are prison cells
constexpr int prisonFunction = 1051, scienceFunction = 305;
enum RaidType { attack, fightBack, help };

template <class T, class Rule> Ref<T> firstOf(const List<T>& records, Rule rule) {
  for (const Ref<T> record : records)
    if (rule(*record)) return record;
  return nullptr;
}
template <class T> List<T> recordsOf(const Json& section) {
  List<T> all;
  for (const Json& entry : pieces(section)) all.add(makeFrom<T>(entry));
  return all;
}
List<User_pet> heroesOf(const Json& section);
int propertyOf(const Ref<Base_homeland_lv>& row, const char* key, int otherwise = 0);
inline bool costsNothing(const std::string& cost) { return cost.empty() || cost == "0"; }

// A building and the level that it must have: "3|5" is building 3 at level 5.
struct ManorBuildingUpLvVO {
  int hid, openLV;
  std::string name() const;
  static std::vector<ManorBuildingUpLvVO> of(const std::string& upgrade);
};

// A place in the barracks' line-up.
struct Position {
  bool isOpen = false;
  int needlv = 0;
};

// Ids of busy heroes: guards of the manor, guards of each captive, and heroes on each task.
struct ManorFormationInfo {
  std::vector<int> type_defend;
  std::map<int, std::vector<int>> type_posion, type_mission;
};

class Port_Manor : public Port {
 public:
  // --- the player's own manor. Records are empty until the server sends them.
  Records<User_homeland, &User_homeland::hid> listHomeLand;
  Records<User_homeland_cell, &User_homeland_cell::id> listUserHomelandCell;
  Records<User_homeland_camp_task, &User_homeland_camp_task::id> listUserHomelandCampTask;
  Records<User_homeland_defense, &User_homeland_defense::did> queueHomeland_defense;
  Records<User_homeland_statue_equip, &User_homeland_statue_equip::id> listEquip;
  Records<User_homeland_forge_create, &User_homeland_forge_create::type> listEquipForge;
  Ref<User_homeland_hall> userHomelandHall = make<User_homeland_hall>();
  Ref<User_homeland_camp> userHomelandCamp = make<User_homeland_camp>();
  Ref<User_homeland_first> userFirstMake = make<User_homeland_first>();
  Ref<User_homeland_rank> Myhomelandrank = make<User_homeland_rank>();
  Ref<User_homeland_manufacturing> userHomelandManfacturing = make<User_homeland_manufacturing>();
  Ref<User_homeland_goldore> userHomelandGoldore;  // this record and the next are null at first, and replaced by each reply
  Ref<User_homeland_warehouse> userWareHouse;
  int64_t Refreshseason = 0;
  bool IsTipMission = true;  // ask before a paid refresh of tasks

  // --- the visited manor, and the occupier of that manor or of the player's own
  List<User_homeland> listOtherHomeland;
  List<User_homeland_defense> OtherListHomeland_defense;
  List<User_pet> listOtherPets;
  Ref<User_homeland_cell> otherHomelandCell;
  Ref<ManorPlayerData> manorPlayerData;
  Ref<HomelandOtherUser> homelandOtherUser;

  Event<> onChangedUser_homeland, onChangedUser_Equip, onChangedUser_EquipForge;
  Event<Ref<User_homeland>> onChangedUserHomeland;  // a known building has changed
  Event<Ref<User_homeland_cell>> onChangedUserHomelandCell;

  // --- parts of replies
  void Load(const Json& section);
  void LoadHomelandCampTask(const Json& section);
  void LoadHomeLandCamp(const Json& section) { fill(*userHomelandCamp, section); }
  void SetData_Goldore(const Json& section) { userHomelandGoldore = makeFrom<User_homeland_goldore>(section); }
  void SetData_WareHouse(const Json& section) { userWareHouse = makeFrom<User_homeland_warehouse>(section); }
  void LoadUserHomelandHall(const Json& section);
  void LoadHomeLandCell(const Json& section);
  void LoadOtherHomelandCell(const Json& section);
  void LoadOtherHomeland(const Json& section) { listOtherHomeland = recordsOf<User_homeland>(section); }
  void LoadOtherHomeLandUserPets(const Json& section) { listOtherPets = heroesOf(section); }
  void LoadManorPlayerData(const Json& section);
  void Load_HomelandManfacturing(const Json& section) { fill(*userHomelandManfacturing, section); }
  void LoadMakeEquipFirst(const Json& section) { fill(*userFirstMake, section); }
  void LoadUserEquip(const Json& section);
  void LoadUserEquipForge(const Json& section);
  void LoadMyhomelandrank(const Json& section) { fill(*Myhomelandrank, section); }
  void LoadHomelandDef(const Json& section) { queueHomeland_defense.merge(section); }
  void LoadOtherHomelandDef(const Json& section) { OtherListHomeland_defense = recordsOf<User_homeland_defense>(section); }

  // --- buildings
  Ref<User_homeland> GetUserHomeLand(int hid) const { return listHomeLand.find(hid); }
  int levelOf(int hid) const;  // at least 1
  int64_t workEnd(int hid) const;
  Ref<Base_homeland_lv> levelRow(int hid, int further = 0) const { return Base_homeland_lv::of(hid, levelOf(hid) + further); }
  static std::string GetPropertyName(std::string_view key);
  static int GetPropertyIconKey(std::string_view key);
  static std::string GetValueUnit(std::string_view key, int seconds);
  static bool IsShowKey(std::string_view key);
  static std::string GetNextLvUpInfo(const Base_homeland_lv& row);
  bool IsCanLvUpBuilding(const Base_homeland_lv& row, bool isTip) const;
  static Position GetInfoFromPosOther(int position, int lv);
  static int GetOpenByPos(int pos);  // the level of the statue hall that opens so many places for mounts; 999: none
  int GetPetOpenPos() const;

  // --- gold earned
  int goldStock() const;         // gold in the warehouse
  int goldStockInSteps() const;  // gold in the warehouse, in whole steps of production
  int hallRate() const;          // gold a minute
  int hallSeconds() const;       // seconds since the last collection, up to the hall's limit
  int hallGold() const { return userHomelandHall->total + hallSeconds() / 60 * hallRate(); }
  static int captiveGold(const User_homeland_cell& cell);
  static int64_t captivityEnd(const User_homeland_cell& cell);
  Ref<User_homeland_cell> cellOf(int hid) const;
  Ref<User_homeland_cell> pendingArrest() const;

  // --- defences, the forge and the statue
  static List<Base_homeland_defense> Basehomelanddefense(int type);  // the visible ones
  static Ref<Base_homeland_defense_lv> defenseLevel(int did, int lv);
  bool meetsUnlock(const Base_homeland_defense& row) const;
  Ref<Base_homeland_forge_lv> GetBaseForgeLVCur(int lv = -1) const;
  static Ref<Base_homeland_forge_lv> GetBaseForgeLVType(int maxlv, int type);
  Ref<Base_homeland_forge_lv> GetBaseForgeTypeStar(int type, int star) const;
  List<User_homeland_statue_equip> GetEquip() const;
  List<User_homeland_statue_equip> GetEquipByType(int type, bool isPutOn) const;
  std::vector<Ref<User_skill_buff>> GetAllEquipBuffs() const;

  // --- heroes and counters
  ManorFormationInfo GetPetIDInPosition() const;
  bool IsPetHasFormationInDefend(int petid) const;
  static bool IsFormationCanDo(const List<User_pet>& listPet, const CampTaskInfo& info);
  static bool IsAllFormatioNCanDo(const List<User_pet>& listUp, const List<CampTaskInfo>& infos);
  std::vector<Ref<User_pet>> idleHeroes() const;  // neither on a task nor guarding a captive; the highest level first
  std::string GetFormationCampOneKey() const;
  std::pair<int, int> GetMissionRefreshInfo() const;  // free refreshes left today, and allowed a day
  int GetCanFightNum() const;
  int GetCanHelpNum() const;
  bool IsCampMine() const { return userHomelandHall->be_lock == 0; }

  // --- requests
  void GetPlayersApi(Reply then) { api("Homeland.convey", {}, std::move(then)); }
  void GotoPlayersApi(int uid, Reply then);
  void GetCaptivityApi(int hid, Reply then) { api("Homeland.cellAward", {{"hid", hid}}, std::move(then)); }
  void FightCaptureStart(int huid, const std::string& formation, int type, int muid);
  void FightCaptureStart(int huid, const std::string& formation);  // asks for the raid, but begins no battle
  void ToApiWareHouseLvUp(int hid, int way, Reply then);
  void ToApiGodEquipOpen(Reply then) { api("HomelandEquip.open", {}, std::move(then)); }
  void ToApiGodEquipGet(Reply then) { api("HomelandEquip.getData", {}, std::move(then)); }
  void ToApiGodEquipMake(int type, int star, Reply then);
  void ToApiGodEquipMakeSpeedCD(int type, Reply then);
  void ToApiGodEquipPut(int id, Reply then) { api("HomelandEquip.equip", {{"uhseid", id}}, std::move(then)); }
  void ToApiGodEquipDown(int id, Reply then) { api("HomelandEquip.unEquip", {{"uhseid", id}}, std::move(then)); }
  void ToApiGodEquipReset(int id, Reply then) { api("HomelandEquip.decompose", {{"uhseid", id}}, std::move(then)); }

  // --- not used by the game yet
  void LoadHomelandOtherUser(const Json& section);
  static bool IsHideKey(std::string_view key) { return key != "goldRate"; }
  Position GetInfoFromPos(int position, int lv = -1) const;
  bool IsPetHasFormationInMission(int petid, FormationType ft, int missionid = -1) const;
  bool IsPetHasFormationInPosion(int petid, FormationType ft, int posionid = -1) const;
  int GetCanBuyTime() const;

 private:
  void launchRaid(const Json& reply, int huid, int type, int muid);
};
inline Ref<Port_Manor> home() { return port<Port_Manor>(); }

int64_t seasonEnd(int64_t dayZero, int weekday, int64_t now, int endWeekday, int endHour);  // weekdays: 1 is Monday

}  // namespace manor

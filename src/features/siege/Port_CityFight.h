// The siege of the world map: what the player holds, what it has produced, and the bosses that come for a while.
#pragma once
#include "data/contests/siege.h"
#include "framework/port.h"
#include "net/api.h"

namespace siege {

enum SiegeType { house = 1, challenge = 2 };
constexpr int isleId = 100, biographyDoor = 200, endlessDoor = 201;

// One product of a building, including the bonus of the hero who works there.
struct Yield {
  std::string mark;
  int64_t rate = 0, period = 0, cap = 0;
  int64_t elapsed = 0, made = 0;  // since the last collection; made can exceed the cap
  int64_t amount() const { return std::min(made, cap); }
  bool IsTipLvUp() const;  // true: a level-up now would lose most of a long period's production
};

class Port_CityFight : public Port {
 public:
  static constexpr const Table<Base_siege>& ListBase_siege = Base_siege::table;
  static constexpr const Table<Base_siege_occupy_lv>& ListBase_siege_occupy_lv = Base_siege_occupy_lv::table;
  Event<std::string> onValueChanged;  // raised with the name of the Load operation
  Event<> onValueChangedBoss;
  Records<User_siege_occupy, &User_siege_occupy::id> user_occupyList;
  Records<User_siege_occupy_produce, &User_siege_occupy_produce::id> user_occupyListTime;
  Records<User_siege_challenge, &User_siege_challenge::id> user_challengeList;
  Records<User_siege_boss, &User_siege_boss::type> userSigeBossList;
  Ref<User_siege_chest> user_Chest;
  int Last_Base_siege_id = 1;  // the building from which the player went to a fight or to the line-up

  void LoadOccupy(const Json& json);
  void LoadOccupyTime(const Json& json);
  void LoadChallenge(const Json& json);
  void LoadChest(const Json& json);
  void LoadBoss(const Json& json);

  Ref<User_siege_occupy_produce> GetOccupyTime(int sid, int index) const;
  Ref<User_siege_occupy> GetOccupyDispatch(int pid) const;
  Ref<User_siege_occupy> GetUserOccupyById(int sid) const;
  Ref<User_siege_challenge> challengeOf(int sid) const;
  Ref<User_siege_boss> GetBossByType(int type) const { return userSigeBossList.find(type); }
  std::vector<int> GetOpenArea() const;
  int GetCurPassId() const;  // the index of the next building to take, from 0

  static Ref<Base_siege_occupy_lv> GetBaseSiegeOccupyLV(int lv, int sid);
  static List<Base_siege_occupy_lv> GetBuildType();
  static std::string GetStrByCareer(int career);
  static Ref<CityFightDispatchJsVO_P> GetDispatch(const Base_siege& building, int index, int quality);
  static Ref<SiegeFight> fightOf(const Base_siege& building);
  static std::string pictureOf(const Base_siege& building) { return "icon/siege/" + text(building.imgtype); }

  std::vector<Yield> yieldsOf(int sid, int levelsOn = 0) const;  // one for each product. levelsOn 1: as on the next level
  std::string harvestOf(int sid) const;                          // an award text; empty: nothing
  bool isUpgrading(int sid) const;

  static void ToApiLvUpBuilding(const Json& jd, Reply then) { api("Siege.upBuildingStart", jd, then); }
  static void ToApiLvUpTimeEnd(Reply then) { api("Siege.judgeUpingEnd", Json::members({}), then); }
  static void ToApiDispatch(const Json& jd, Reply then) { api("Siege.dispatch", jd, then); }
  static void ToApiDispatchUn(const Json& jd, Reply then) { api("Siege.undispatch", jd, then); }
  static void ToApiTimeToGetBossData(Reply then) { api("SiegeBoss.getData", Json::members({}), then); }
  void settle(int sid, Reply then);  // asks the server to complete a finished upgrade, at most once a second for each building
};
inline Ref<Port_CityFight> sieges() { return port<Port_CityFight>(); }

}  // namespace siege

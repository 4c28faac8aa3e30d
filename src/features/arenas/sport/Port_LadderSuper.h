// The tournament: a season of matches with two wagons, for points and named levels.
#pragma once
#include "data/contests/ladder.h"
#include "framework/DataBind.h"
#include "net/api.h"

namespace arenas {

struct User_LadderSuper : Object {
  int uid = 0, lv = 0, point = 0, coin = 0, ticket = 0, fightNum = 0, fightWin = 0;
  int pointC = 0;                               // change of points that the player hasn't seen yet
  int enterInThisSeason = 0, enterAfterUp = 0;  // 0: the player hasn't visited yet in this season, or since a promotion
  int rankR = 0;                                // 5: the player is among the best 5 per cent of their level
  int winRate() const { return fightNum > 0 ? toInt(float(fightWin) / float(fightNum) * 100) : 0; }
};

struct Base_LadderSuper : Object {
  std::string cost;  // the price of a match; fights for promotion are free
};

class Port_LadderSuper : public ClassDataBind {
 public:
  Port_LadderSuper();
  void Reset() override;

  Ref<User_LadderSuper> userData;
  Ref<Base_LadderSuper> baseData;
  Reactive<int> Season, timeSeason;  // the season's number, and its end
  std::string timeAward;             // when the day's awards are paid
  std::vector<Ref<User_LadderSuper_Mission>> ListMission;
  Ref<User_LadderSuper_LevelAward> LevelAward;

  static List<Base_LadderSuper_Lv> ListBaseLv() { return Base_LadderSuper_Lv::table.all(); }
  static Ref<Base_LadderSuper_Lv> GetBaseLvBuyID(int id) { return Base_LadderSuper_Lv::table.find(id); }
  static std::string levelName(int id) { return GetBaseLvBuyID(id) ? GetBaseLvBuyID(id)->name : "--"; }
  bool promotionIsOpen() const;

  void HandlerOpen(const Json& json);
  void HandlerOpenAward(const Json& json);
  void HandlerGetMissiomAward(const Json& json);

  static void ToApiOpen(Reply then) { api("SuperSport.open", Json::members({}), then); }
  static void ToApiFightGoFight(Reply then) { api("SuperSport.match", Json::members({}), then); }
  static void ToApiOpenAward(Reply then) { api("SuperSport.openAwards", Json::members({}), then); }
  static void ToApiGetMissionAward(int mid, Reply then) { api("SuperSport.getMisAwards", {{"mid", mid}}, then); }
  static void ToApiGetLevelAward(Reply then) { api("SuperSport.getLvAwards", Json::members({}), then); }
  static void ToApiOpenFightHistory(Reply then) { api("SuperSport.getRecord", Json::members({}), then); }
  static void ToApiOpenFightRank(Reply then) { api("Ranking.getRanking", {{"type", "superSport"}}, then); }
};

inline Ref<Port_LadderSuper> sport() { return port<Port_LadderSuper>(); }

}  // namespace arenas

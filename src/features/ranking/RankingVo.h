// One row of a leaderboard, and the kinds of boards.
#pragma once
#include "data/player/faces.h"
#include "features/heroes/lineup/CarWithCrew.h"

namespace ranking {

// The tabs of "RankingEnter". The server knows them by these names.
enum class RankType { Fight, Pk, lv, Flower, copy };
constexpr const char* rankTypeNames[] = {"Fight", "Pk", "lv", "Flower", "copy"};

// The boards of the overview, and their names in requests. The first needs no name.
enum RankKind { byPower, byLadder, bySuperSport, byStages, byEndless, byGuildBoss };
constexpr const char* rankKindNames[] = {"", "Pk", "superSport", "copy", "endless", "guildBoss"};

struct RankingVo : heroes::OpponentCar {
  RankingVo() { lv = 0; }
  bool isSelect = false;
  int rank = 0, uid = 0, vip = 0, flower = -1, praise = 0, starNum = 0, ispass_num = 0, country = 0;
  int avatar = -1;  // -1: no portrait
  std::string name, fight, point, ride_pos;
  std::string info;  // the score, in words

  // Keys that are absent leave their fields as they are.
  void SetDataForUser(const Json& data);
  void SetDataForEndLess(const Json& data);
  void SetDataForLadderSuper(const Json& data, int place);
  void SetDataForGuildBoss(const Json& data, int place);
  void SetPets();

 private:
  void readPlayer(const Json& data);
  void setLineup(const Json& lineup);
};

// The data of "RankingEnterList".
struct RankingEnterList_VO : Object {
  int type = byPower;
  std::vector<std::string> listnote;
};

std::string wavesAndMinutes(int waves, int minutes);
std::string guildAndDamage(const Json& row);
int stagesPassed();

}  // namespace ranking

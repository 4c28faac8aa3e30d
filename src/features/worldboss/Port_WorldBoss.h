// The server's data on world bosses: the boss of the day with its ranking and helpers, and the bosses of the challenge.
#pragma once
#include <array>

#include "data/stages/worldboss.h"
#include "framework/port.h"

namespace worldboss {

// Multiplies the damage between the boss and heroes of this career.
struct WBCareerVo : Object {
  int career = 0;
  bool IsUp = false;
  float value = 1;
};

struct WorldBossDif : Object {
  int id = 0, dif = 0;
  std::string add, sub;  // JSON: damage factors by career, above 1 in add, below 1 in sub
  std::string awards, awardsFirst;
  List<WBCareerVo> wBCareerVos;
  void afterRead(const Json&);
};

// A boss of the challenge.
struct WorldBossTD : Object {
  int id = 0, maxDif = 0;
  int te = 0;       // when it closes; 0: it isn't open
  int difPass = 0;  // the highest difficulty that the player has won, from 1
  std::string bg, info, infoTime;
  List<WorldBossDif> ListDif;  // the difficulties that are open to the player, the lowest first
  void afterRead(const Json& from);
};

// A player's damage of the day, with that of up to two helpers.
struct WorldBossRank : Object {
  static constexpr int placeholder = -1, unknown = 666;
  static Ref<WorldBossRank> from(const Json& json, int defaultRank);

  int id = 0, uid = 0, lv = 0, rankNum = 0, roleId = 0, total = 0;
  int times = 0, invite = 0, invite2 = 0;  // today: own fights, invitations sent, fights for others
  std::string fid;                         // the helpers' ids, separated by commas
  std::string asked;                       // ids of invited players, without an answer yet
  int mates = 0;                           // guild members that can still be invited
  std::array<std::string, 3> name;         // the player's own name first
  std::vector<int> hurt;
};

class Port_WorldBoss : public Port {
 public:
  List<Base_worldboss> ListBaseWorldboss;
  List<Base_worldboss_award> ListBaseWorldbossAward;
  Ref<Base_worldboss> baseWorldbossToday;
  Ref<WorldBossRank> userWorldBossRank;
  List<WorldBossRank> queueNotSort;
  List<User_worldboss> queueNotSortLog;
  List<User_worldboss_invite> queueNotSortInviteLog;

  bool knowsToday() const { return baseWorldbossToday && userWorldBossRank; }
  int fightsLeft() const { return knowsToday() ? baseWorldbossToday->times - userWorldBossRank->times : 0; }
  int invitationsLeft() const { return knowsToday() ? baseWorldbossToday->invite - userWorldBossRank->invite : 0; }
  void fightToday(int fid) const;  // fid: whose fight it is, the player's own or a friend's

  // --- the challenge
  List<WorldBossTD> queueTD;
  std::string info;  // says how attempts come back
  int num = 0, maxNum = 0;
  int teCd = 0;  // the player has to rest until then
  int et = 0;    // when the next attempt comes back; 0: none is missing
  static void fightChallenge(const WorldBossDif& difficulty, const Json& field, const Json& back);  // back: data that reopens the page

  // --- replies
  void GetBase_worldboss(const Json& json);
  void GetBase_worldboss_award(const Json& json);
  void LoadLog(const Json& json);
  void LoadUser(const Json& json);
  void Load(const Json& json);
  void LoadV2(const Json& json);
  void LoadInviteLog(const Json& json);
  void LoadBossToday(const Json& bossId);

  static void Save2Local(const std::string& name, const std::string& data, int uid = -1);  // -1: the player's
};

inline Ref<Port_WorldBoss> bosses() { return port<Port_WorldBoss>(); }

}  // namespace worldboss

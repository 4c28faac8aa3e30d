// What the server has told of the world bosses: the one of the day with its ranking and its helpers, and those of the challenge.
#pragma once
#include <array>

#include "data/stages/worldboss.h"
#include "framework/port.h"

namespace worldboss {

// Blows between the boss and heroes of this career count so many times.
struct WBCareerVo : Object {
  int career = 0;
  bool IsUp = false;
  float value = 1;
};

struct WorldBossDif : Object {
  int id = 0, dif = 0;
  std::string add, sub;  // documents of careers and their factors
  std::string awards, awardsFirst;
  List<WBCareerVo> wBCareerVos;
  void afterRead(const Json&);
};

// A boss of the challenge.
struct WorldBossTD : Object {
  int id = 0, maxDif = 0;
  int te = 0;       // when it closes; 0: it isn't open
  int difPass = 0;  // the highest difficulty that he has won, from 1
  std::string bg, info, infoTime;
  List<WorldBossDif> ListDif;  // those that are open to him, the lowest first
  void afterRead(const Json& from);
};

// A player's damage of the day, with that of up to two who helped him.
struct WorldBossRank : Object {
  static constexpr int placeholder = -1, unknown = 666;
  static Ref<WorldBossRank> from(const Json& json, int defaultRank);

  int id = 0, uid = 0, lv = 0, rankNum = 0, roleId = 0, total = 0;
  int times = 0, invite = 0, invite2 = 0;  // today: his own fights, those he has invited to, those he has helped in
  std::string fid;                         // the helpers, between commas
  std::string asked;                       // whom his invitations still wait for
  int mates = 0;                           // in his guild, whom he may still ask
  std::array<std::string, 3> name;         // his own first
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
  void fightToday(int fid) const;  // fid: whose fight it is, his own or a friend's

  // --- the challenge
  List<WorldBossTD> queueTD;
  std::string info;  // how attempts come back
  int num = 0, maxNum = 0;
  int teCd = 0;  // until then he has to rest
  int et = 0;    // when the next attempt comes back; 0: none is missing
  static void fightChallenge(const WorldBossDif& difficulty, const Json& field, const Json& back);  // back: with this his page opens again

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

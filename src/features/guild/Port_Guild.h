// The player's guild, its members, log, bosses and statue, and the guilds to join. The server decides; this is its copy.
#pragma once
#include "data/guild/User_guild.h"
#include "data/guild/boss.h"
#include "features/guild/statue/records.h"
#include "framework/port.h"
#include "net/api.h"

struct Duty {
  enum : int { member, elder, leader };
};

// A row of the member screen: a member or an applicant.
struct Guild_ManageVo : Object {
  Guild_ManageVo() = default;
  Guild_ManageVo(const Ref<User_guild_member>& member, Ref<User_guild_member> mine, Callback<> cbUpdate = {});
  Guild_ManageVo(const Json& applicant, const Ref<User_guild_apply>& application);
  std::string name;
  int lv = 0, fight = 0, uid = 0, time = 0, donate_sum = 0, avatar = 0;
  Ref<User_guild_member> userMember, MyMember;
  Ref<User_guild_apply> userApply;
  Callback<> cbUpdate;
};

// The boss that the war room offers.
struct GuildBossPrizeData : Object {
  int id = 0, fid = 0, count = 0;
  int cost = 0;  // the price of drawing other champions, in rubies
  std::string award, info;
};

class Port_Guild : public Port {
 public:
  Event<int> onChangedIcon;
  Event<Ref<User_guild_member>> onValueChangedMember;  // raised after each record, always with null
  Event<> onValueChangedMemberAll, onChangedUserGuild, onChangedPart;
  int rankMyGuild = 0;
  Records<User_guild_member, &User_guild_member::uid> UserMember;
  List<User_guild_log> UserGuildLog;
  Records<User_guild_apply, &User_guild_apply::gid> UserApply;
  Ref<User_guild> userGuild;
  Ref<User_guild_boss> userGuildBoss;
  Ref<GuildBossPrizeData> guildBossPrizeData;
  List<User_guild_boss> userGuildBossList;
  Records<User_guild, &User_guild::id> userGuildList;
  static inline int GuildMemberType = 0;  // the tab on which the member screen opens
  bool isHaveApply = false;
  List<GuildStatueBoxData> listStatueBox;
  Records<GuildStatuePartData, &GuildStatuePartData::type> listStatuePart;
  Ref<GuildStatueData> guildStatueData;

  // --- reply keys, and the push "evict"
  void LoadUserGuild(const Json& json);
  void LoadUserMember(const Json& json);
  void LoadGuildList(const Json& json) { userGuildList.merge(json); }
  void LoadUserApply(const Json& json) { UserApply.merge(json); }
  void LoadUserGuildLog(const Json& json);
  void LoadGuildStatue(const Json& json);
  void LoadUserGuildBoss(const Json& json);
  void LoadUserGuildBossList(const Json& json);
  void LoadGuildBossPrize(const Json& json);
  void LoadOutGuild(const Json& data);

  static Ref<Base_guild> GetBaseGuild(int lv);
  static Ref<Base_guild_active> GetActiveByType(std::string_view type);
  static std::string GetGuildIcon(int iconid);
  static std::string GetShowAward(std::string_view award);
  static std::string GetGuildExp(std::string_view award);  // how much devotion the award has
  static float GetInSpireAddd() { return .1f; }
  static void GuildStatueStoneTip();

  enum Standing { inGuild, inNone, justLeft, locked };
  static Standing IsOutGuild();
  Ref<User_guild_member> GetMyMember() const;
  int myDuty() const { return GetMyMember() ? GetMyMember()->duty : Duty::member; }
  std::vector<Ref<User_guild_member>> GetDataAllUserMember() const;
  void DeleteMenberOther();
  Ref<User_guild_apply> GetMyApplyBuyGID(int gid) const;
  Ref<User_guild_apply> GetApplyBuyGIDAndUID(int gid, int uid) const;
  void DeleteMyApply() { UserApply.clear(); }
  void SetHaveMemberApply(bool flag) { isHaveApply = flag; }
  bool IsGuildHaveMemberApply() const { return isHaveApply; }
  bool IsCanGetGuildSignBox() const;
  bool IsChectSignComplete() const;
  bool IsCanGetBox() const;  // whether the player may still open one of the statue's boxes
  void changeIcon(int id) { onChangedIcon(id); }

  void ToApiGetGuilRank(const Json& params, Reply then) { api("Guild.ranking", params, then); }
  void ToApiGetRankEnemy(const Json& params, Reply then) { api("GuildBoss.GetRank", params, then); }

  // --- what officers do with a member
  enum Deed { handOver, dismiss, appoint, expel, impeach };
  using Member = Ref<Guild_ManageVo>;
  void manageGuildAPI(int type, const Member& vo, Reply then);
  static bool mayHandOver(const Member& vo, bool tell);  // the member hasn't been away too long
  bool mayAppoint(bool tell) const;                      // the guild has room for one more elder
  void OnClickDemise(const Member& vo, Reply then);
  void OnClickAppoint(const Member& vo, Reply then);
  void OnClickFailure(const Member& vo, Reply then) { manageGuildAPI(dismiss, vo, then); }
  void OnClickGetOut(const Member& vo, Reply then);
  static void TanHeTip(Callback<> enter);
  void ToApiTanHe(const Member& vo, Reply then) { manageGuildAPI(impeach, vo, then); }
  void OnClickRecall(Callback<> then);

  // --- leaving
  void OnClickExitGuild();
  void ToApi_ExitGuild(int gid);
  void OnClickOut(const Member& vo, Callback<> then);
  void exitGuildAPI(int gid, Callback<> then);
  void CloseGuildPanel();
  void DeleteGuild();

 private:
  void askToLeave(const User_guild_member& mine, Callback<> yes) const;
};
inline Ref<Port_Guild> guilds() { return port<Port_Guild>(); }

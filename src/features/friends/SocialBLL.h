// The player's friends, friend requests, gifts, flowers and blocked players.
#pragma once
#include "data/social.h"
#include "framework/port.h"

class SocialBLL : public Port {
 public:
  using Players = std::vector<Ref<SocialFriendInfo>>;
  using Told = Callback<const std::string&>;  // called with the id that the server confirmed; empty: none

  const Ref<user_social> uSocial = make<user_social>();
  Players Friends, RandUser, SearchUser;
  std::vector<Ref<User_social_black>> BlackFriends;
  std::vector<Ref<user_social_action_notice>> Action_Notice;     // gifts to collect
  std::vector<Ref<User_social_action_apply>> ActionNoticeApply;  // friends' requests for a gift
  std::vector<Ref<User_social_flower>> UserSocialFlower;         // flowers that the player received
  std::vector<Ref<User_social_flower_log>> UserSocialFlowerLog;  // flowers that the player gave
  std::vector<Ref<user_social_fid_applyfor>>& MakeFriend_Notice();
  std::vector<Ref<User_social_guild_apply>>& InivteGuild_notice();
  int SEND_ACTION_MAX = 0, ACCEPT_ACTION_MAX = 0;
  bool isInitData = false;  // the lists have arrived once
  Event<Ref<user_social>> onValueChanged;
  Event<> OnFriendValueChange;  // the friend requests have changed
  Event<const std::string&> onBlocked;

  // --- friends
  void Get(Callback<> then = {});
  void GetFriends(Callback<> then = {});
  void GetRandUsers(Callback<> then, int randNum);
  void Search(const std::string& keys, Callback<> then);
  void MakeFriendAskFor(const std::string& fid, Callback<> then = {});
  void MakeFriendAgree(const std::string& id, Told then);
  void MakeFriendCancel(const std::string& id, Told then);
  void DelFriend(const std::string& fid, Told then = {});
  void chkIsFriend(int fid, Callback<bool> resultCb);
  bool isFriend(const std::string& uid) const { return hasId(uSocial->fids, uid); }
  int DEFAULT_NUMBEROF_FRIENDS() const;
  bool hasRoom(bool tell) const;  // whether the player can have another friend
  bool mayBefriend(const std::string& uid, bool tell) const;
  int GetSocialNoticeNum() const;
  static Players& GetMyFriendSort(Players& list);  // online players first
  void AddFriend(const Ref<SocialFriendInfo>& info);
  void DelFriendNotice(int uid);
  void ClearmakeFriend_notice() { makeFriend_notice.clear(); }
  static bool chkFriendMax();

  // --- gifts of provisions. Once the day's limit is reached, SendActions and GetAction send nothing and don't run `then`.
  void GetActionNotice(Callback<> then = {});
  void SendAction(const std::string& fid, Callback<> then = {}) { SendActions(fid, std::move(then)); }
  void SendActions(const std::string& fids, Callback<> then = {});
  void RequestFriActions(Callback<> then = {});
  void GetAction(const std::string& ids, Told then = {});
  std::vector<std::string> friendsWithoutGift() const;
  void UpdateApplyNotice(const std::string& ids);
  void DelNotice(const std::string& ids);
  bool chkSendActionMax() const { return uSocial->send_action < 1; }
  bool chkGetActionMax() const { return uSocial->accept_action < 1; }

  // --- the black list
  void addBlack(const Json& fid, Callback<> then = {});  // `then` runs once the player is blocked
  void removeBlack(const Json& fid, Callback<> then = {});
  bool mayBlock(bool tell) const;  // whether the black list has room
  void AddBlackFriend(const Json& json);
  bool CheckInBlack(const std::string& fid) const;

  // --- flowers
  void GetFlowerLog(Callback<> then = {});
  void SendFlowerPerson(const std::string& fid, Callback<> then = {}, Callback<> closeCB = {});
  static void openFlowers(const Ref<SocialFriendInfo>& receiver, Callback<> closeCB = {});
  void CreateFlower999Tip(const Json& push);

  // --- reading replies and parts of them. A list whose key is absent stays as it is.
  void LoadUserSocial(const Json& json);
  void SetUserSocial(const Json& json) { uSocial->setData(json); }
  void Get_cb(const Json& reply);
  void PostGetFriendCb(const Json& block);
  void PostAskForListCb(const Json& block);
  void PostActionNoticeCb(const Json& block);
  void PostActionNoticeApplyCb(const Json& block);
  void PostRandUsersCb(const Json& block);
  void PostInviteGuildCb(const Json& block);
  void PostGetBlackFriendCb(const Json& json, Callback<> then = {});
  void GetFlowerLog_cb(const Json& reply);
  void PostUserSocialFlowerCb(const Json& block);
  void PostUserSocialFlowerLogCb(const Json& block);
  void Destroy() override { OnFriendValueChange.clear(); }

 private:
  void ask(const char* request, const Json& parameters, void (SocialBLL::*take)(const Json&), Callback<> then);
  void setCommonParms(const Json& block);
  void dropAnswered();
  std::vector<Ref<user_social_fid_applyfor>> makeFriend_notice;
  std::vector<Ref<User_social_guild_apply>> inivteGuild_notice;
  Players mkFriends_notice, acFriends_notice, acFriendsApply, userGuildApply, userSocialFlowerInfo,
      userSocialFlowerLogInfo;       // the players whom these notices, requests and flowers name
  int default_numberof_friends = 0;  // 0: the VIP level decides
};
inline Ref<SocialBLL> socials() { return port<SocialBLL>(); }

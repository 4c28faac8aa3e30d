// Friends, gifts, hearts and flowers, as the server sends them.
#pragma once
#include "data/table.h"

// A player's card, for lists and requests.
struct SocialFriendInfo : Object {
  int lv = 0, fight = 0, iconId = 0, uid = 0, vip = 0, status = 0, flower = 0, timeLogin = 0, tid = 0;
  int dressid = 0;  // the portrait for the worn dress
  int homelandbelock = 0, avatar = 0, gid = 0;
  int invited = 0;  // 1: already invited to the player's guild
  std::string name;
};

struct user_social : Object {
  int uid = 0;
  std::string fids, sendids, sendflowerfids, sendheartfids;  // ids, separated by commas
  int send_action = 0, accept_action = 0;                    // gifts that can still be sent and accepted
  int waterNum = 0, firstVisitNum = 0, send_flower = 0, flowerNum = 0, flowerNum9 = 0, rankid = 0, sheart = 0;
  bool isGet = false;  // the week's flower prize is collected
  int SEND_ACTION_MAX = 0, ACCEPT_ACTION_MAX = 0, DEFAULT_NUMBEROF_FRIENDS = 0;
  std::string fchat;  // private chats that the player has closed
  void setData(const Json& json);
};
// These compare whole ids: 12 isn't in "112,5".
bool hasId(std::string_view ids, std::string_view id);
std::string withoutId(std::string_view ids, std::string_view id);

struct user_social_fid_applyfor : Object {
  int id = 0, apply_id = 0, obj_id = 0, passtime = 0, sortId = 0, avatar = 0;
  Ref<SocialFriendInfo> info;
};
// A friend's gift. Its picture is the first hero of the friend's line-up.
struct user_social_action_notice : Object {
  int id = 0, fid = 0, lv = 0, passtime = 0;
  std::string fName;
  std::vector<int> formation;
  int iconId() const { return formation.empty() ? 0 : formation[0]; }
  Ref<SocialFriendInfo> info;
};
// A friend's request for a gift.
struct User_social_action_apply : Object {
  int id = 0, fid = 0, lv = 0, time = 0;
  bool isGive = false;
  std::string fName;
  std::vector<int> formation;
  int iconId() const { return formation.empty() ? 0 : formation[0]; }
  Ref<SocialFriendInfo> info;
};
struct User_social_guild_apply : Object {
  int id = 0, fid = 0, uid = 0, gid = 0, time = 0, tid = 0;
  Ref<SocialFriendInfo> info;
};
struct User_social_black : Object {
  int id = 0, uid = 0, fid = 0, lv = 0, fight = 0, status = 0, iconId = 0, tid = 0, time = 0, dressid = 0, avatar = 0;
  std::string name;
};
struct User_social_flower : Object {
  int id = 0, uid = 0, fid = 0, flowerid = 0, time = 0;
  Ref<SocialFriendInfo> socialFriendInfo;
};
struct User_social_flower_log : User_social_flower {};
struct User_violation : Object {
  int id = 0, uid = 0, num = 0;
  std::string info;
};

struct Base_flower : Object {
  int id = 0, openVip = 0, price = 0;
  std::string name, give, gain;
};
struct Base_flower_ranking : Object {
  int id = 0, min = 0, max = 0;
  std::string award;
};

/*
 * Fills the social records from the server's data and handles the id lists in them. A record's
 * description names its keys, and a dress id goes through `readPortrait`, which replaces it by the
 * portrait. `hasId` and `withoutId` share `placeOf`, so they agree on what a whole id is.
 */
#include "data/social.h"

#include "data/items/DressPort.h"

// The server sends the dress; lists show the portrait for it.
static bool readPortrait(int& dressid, const Json& from) {
  int id;
  // False leaves `dressid` as it was; a readable 0 or an unknown dress sets it to 0 instead.
  if (!read(from, id)) return false;
  const Ref<Base_dress> dress = id ? DressPort::ListBaseDress.find(id) : nullptr;
  dressid = dress ? as<int>(dress->head) : 0;
  return true;
}

DESCRIBE("SocialFriendInfo", SocialFriendInfo, void, uid, lv, vip, name, fight, (iconId, "roleId"), status, flower, timeLogin, tid,
         (dressid, readPortrait), homelandbelock, avatar, gid, invited);
DESCRIBE("user_social", user_social, void, fids, sendids, send_action, accept_action, waterNum, firstVisitNum, send_flower, sendflowerfids,
         flowerNum, flowerNum9, rankid, isGet, fchat, sheart, sendheartfids, SEND_ACTION_MAX, ACCEPT_ACTION_MAX, DEFAULT_NUMBEROF_FRIENDS);
DESCRIBE("user_social_fid_applyfor", user_social_fid_applyfor, void, id, obj_id, apply_id, passtime, avatar);
DESCRIBE("user_social_action_notice", user_social_action_notice, void, id, fid, fName, lv, passtime, formation);
DESCRIBE("User_social_action_apply", User_social_action_apply, void, id, fid, fName, lv, isGive, time, formation);
DESCRIBE("User_social_guild_apply", User_social_guild_apply, void, id, fid, uid, gid, time, tid);
DESCRIBE("User_social_black", User_social_black, void, id, uid, fid, name, lv, fight, status, (iconId, "roleId"), tid, time,
         (dressid, readPortrait), avatar);
DESCRIBE("User_social_flower", User_social_flower, void, id, uid, fid, flowerid, time);
DESCRIBE("User_social_flower_log", User_social_flower_log, User_social_flower);
DESCRIBE("User_violation", User_violation, void, id, uid, num, info);
DESCRIBE("base_flower", Base_flower, void, id, name, openVip, price, give, gain);
DESCRIBE("base_flower_ranking", Base_flower_ranking, void, id, min, max, award);

void user_social::setData(const Json& json) {
  fchat.clear();  // an update without `fchat` reopens all private chats
  fill(*this, json);
}

// Returns the start of the first whole id at or after `from`, or npos, also for an empty id. A hit
// with a digit next to it is part of a longer number: 12 in "112,5" is found at 1, but a digit
// stands at 0, so the search goes on.
static size_t placeOf(std::string_view ids, std::string_view id, size_t from = 0) {
  const auto digit = [&](size_t at) { return at < ids.size() && ids[at] >= '0' && ids[at] <= '9'; };
  size_t at = id.empty() ? std::string_view::npos : ids.find(id, from);
  while (at != std::string_view::npos && ((at && digit(at - 1)) || digit(at + id.size()))) at = ids.find(id, at + 1);
  return at;
}
bool hasId(std::string_view ids, std::string_view id) { return placeOf(ids, id) != std::string_view::npos; }
std::string withoutId(std::string_view ids, std::string_view id) {
  std::string rest(ids);
  // Removes repeated ids too, but leaves the commas: "5,12,7" without 12 becomes "5,,7". Going on
  // from `at` is enough, as the text before it is already searched.
  for (size_t at = placeOf(rest, id); at != std::string::npos; at = placeOf(rest, id, at)) rest.erase(at, id.size());
  return rest;
}

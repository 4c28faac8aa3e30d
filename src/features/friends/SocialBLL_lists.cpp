// Reads the lists of friends, gifts and flowers from replies.
#include <algorithm>
#include <tuple>

#include "engine/core/sorting.h"
#include "features/friends/SocialBLL.h"
#include "net/refusal.h"

// A null block leaves the list as it was, so a reply may carry just some of the lists. A block
// that isn't null replaces the old entries and never adds to them.
template <class T> static void refill(std::vector<Ref<T>>& list, const Json& from) {
  if (from.isNull()) return;
  list.clear();
  for (const Json& each : pieces(from)) list.push_back(makeFrom<T>(each));
}

// Gives each notice the entry of the player whom it names.
template <class T, class Record> static void introduce(const std::vector<Ref<T>>& notices, int Record::*sender,
                                                       Ref<SocialFriendInfo> Record::*entry, const SocialBLL::Players& players) {
  // Compares each notice with each player. If a uid occurs twice among the players, the last one
  // wins, and a notice without a match keeps the entry it had.
  for (const Ref<T>& notice : notices)
    for (const Ref<SocialFriendInfo>& player : players)
      if (player->uid == (*notice).*sender) (*notice).*entry = player;
}

// Sorts the stored vector itself and hands the same vector back: ids 7, 3, 5 become 3, 5, 7.
template <class T> static std::vector<Ref<T>>& oldestFirst(std::vector<Ref<T>>& notices) {
  sortBy(notices, [](const Ref<T>& a, const Ref<T>& b) { return a->id < b->id; });
  return notices;
}

static bool CompareByFight_Vip_Lv_Name(const Ref<SocialFriendInfo>& a, const Ref<SocialFriendInfo>& b) {
  // The > puts the highest first. A later field counts only when those before it are equal: fight
  // 900 with vip 0 comes before fight 800 with vip 9. Names run downwards too, so after a full tie
  // "Zoe" comes before "Adam".
  return std::tie(a->fight, a->vip, a->lv, a->name) > std::tie(b->fight, b->vip, b->lv, b->name);
}

void SocialBLL::LoadUserSocial(const Json& json) {
  SetUserSocial(json);
  // Must come before the event below, so that its listeners find the answered requests already
  // gone.
  dropAnswered();
  onValueChanged(uSocial);
}

// Removes the friend requests of players who have become friends or were blocked.
void SocialBLL::dropAnswered() {
  const auto isAnswered = [this](const Ref<user_social_fid_applyfor>& request) {
    const std::string uid = text(request->apply_id);
    return isFriend(uid) || CheckInBlack(uid);
  };
  // erase_if returns how many requests it removed, so the event, which also renews the red dot of
  // the friends page, is raised only if the list really changed.
  if (std::erase_if(makeFriend_notice, isAnswered)) OnFriendValueChange();
}

void SocialBLL::Get_cb(const Json& reply) {
  isInitData = true;
  PostGetFriendCb(reply["friends"]);
  PostAskForListCb(reply["askForList"]);
  PostActionNoticeCb(reply["actionNotice"]);
  if (!Asking::isUnseen()) PostRandUsersCb(reply["randUsers"]);  // a page that renews itself keeps these players, as one may be tapped
  PostActionNoticeApplyCb(reply["actionApply"]);
  refill(BlackFriends, reply["blacks"]);
  PostInviteGuildCb(reply["guildApply"]);
  // Read last, so this value wins over the one that setCommonParms took from the friends block:
  // with 20 there and 30 here, 30 stays. If it is absent here, the current value is the fallback.
  ACCEPT_ACTION_MAX = as<int>(reply["ACCEPT_ACTION_MAX"], ACCEPT_ACTION_MAX);
}

// --- friends

void SocialBLL::PostGetFriendCb(const Json& block) {
  // Leaves before the sorting and the limits, so a reply without this block changes neither the
  // friends nor the limits.
  if (block.isNull()) return;
  refill(Friends, block["socialFriends"]);
  sortBy(Friends, CompareByFight_Vip_Lv_Name);
  setCommonParms(block);
}

void SocialBLL::setCommonParms(const Json& block) {
  // The second argument is the value held now, so a limit that the block doesn't give keeps its
  // earlier value.
  SEND_ACTION_MAX = as<int>(block["SEND_ACTION_MAX"], SEND_ACTION_MAX);
  ACCEPT_ACTION_MAX = as<int>(block["ACCEPT_ACTION_MAX"], ACCEPT_ACTION_MAX);
  default_numberof_friends = as<int>(block["DEFAULT_NUMBEROF_FRIENDS"], default_numberof_friends);
}

void SocialBLL::PostRandUsersCb(const Json& block) { refill(RandUser, block["socialRandUsers"]); }

void SocialBLL::PostAskForListCb(const Json& block) {
  refill(mkFriends_notice, block["noticeInfo"]);
  refill(makeFriend_notice, block["uApplyforNotice"]);
  // Runs after both refills, since it joins their results: a request with apply_id 42 gets the
  // entry in mkFriends_notice whose uid is 42. Without this step the new requests would have no
  // player to show.
  introduce(makeFriend_notice, &user_social_fid_applyfor::apply_id, &user_social_fid_applyfor::info, mkFriends_notice);
  // Asks whether the list came at all, not whether it has entries. An empty list raises the event
  // too, so listeners learn that the last request is gone.
  if (!block["uApplyforNotice"].isNull()) OnFriendValueChange();
}

void SocialBLL::PostInviteGuildCb(const Json& block) {
  refill(userGuildApply, block["noticeInfo"]);
  refill(inivteGuild_notice, block["uGuildApply"]);
  // The same join as for friend requests, here by fid and with the players in userGuildApply.
  introduce(inivteGuild_notice, &User_social_guild_apply::fid, &User_social_guild_apply::info, userGuildApply);
}

// Sorts on every call and returns the member itself, not a copy. What a caller changes in it
// changes the stored requests, and the next refill replaces its entries.
std::vector<Ref<user_social_fid_applyfor>>& SocialBLL::MakeFriend_Notice() { return oldestFirst(makeFriend_notice); }
std::vector<Ref<User_social_guild_apply>>& SocialBLL::InivteGuild_notice() { return oldestFirst(inivteGuild_notice); }

void SocialBLL::AddFriend(const Ref<SocialFriendInfo>& info) {
  Friends.push_back(info);
  // push_back puts the new friend at the end, so the order that PostGetFriendCb set up has to be
  // restored.
  sortBy(Friends, CompareByFight_Vip_Lv_Name);
}

void SocialBLL::DelFriendNotice(int uid) {
  // Takes the player out of Friends itself. The lists of notices stay as they are.
  std::erase_if(Friends, [uid](const Ref<SocialFriendInfo>& entry) { return entry->uid == uid; });
}

// Sorts the caller's own list in place, with status before strength: status 1 with fight 100 comes
// before status 0 with fight 900. Passing Friends itself would thus replace its usual order.
SocialBLL::Players& SocialBLL::GetMyFriendSort(Players& list) {
  sortBy(list, [](const Ref<SocialFriendInfo>& a, const Ref<SocialFriendInfo>& b) {
    return std::tie(a->status, a->fight, a->vip, a->lv) > std::tie(b->status, b->fight, b->vip, b->lv);
  });
  return list;
}

// Gifts count as far as the player can still collect them today.
int SocialBLL::GetSocialNoticeNum() const {
  const auto pleas = std::ranges::count_if(ActionNoticeApply, [](const Ref<User_social_action_apply>& plea) { return !plea->isGive; });
  // Adds requests, collectable gifts and unanswered pleas. With accept_action 5 but only 3 gifts,
  // 3 count; below 0, none do. So 2 requests, those 3 gifts and 1 open plea make 6. uSocial must
  // be loaded before this is called.
  return int(makeFriend_notice.size()) + std::clamp(uSocial->accept_action, 0, int(Action_Notice.size())) + int(pleas);
}

// --- gifts

void SocialBLL::PostActionNoticeCb(const Json& block) {
  refill(acFriends_notice, block["noticeInfo"]);
  refill(Action_Notice, block["uActionNotice"]);
  introduce(Action_Notice, &user_social_action_notice::fid, &user_social_action_notice::info, acFriends_notice);
}

void SocialBLL::PostActionNoticeApplyCb(const Json& block) {
  refill(acFriendsApply, block["noticeInfo"]);
  refill(ActionNoticeApply, block["uActionApply"]);
  introduce(ActionNoticeApply, &User_social_action_apply::fid, &User_social_action_apply::info, acFriendsApply);
}

std::vector<std::string> SocialBLL::friendsWithoutGift() const {
  std::vector<std::string> waiting = split(uSocial->fids);
  // What remains is fids without sendids: if fids names 11, 12 and 13 and sendids names 12, the
  // result is 11 and 13. The stored strings don't change.
  std::erase_if(waiting, [this](const std::string& uid) { return hasId(uSocial->sendids, uid); });
  return waiting;
}

// Marks these friends' requests for a gift as answered.
void SocialBLL::UpdateApplyNotice(const std::string& ids) {
  // The |= keeps pleas marked that were answered earlier. A plain assignment would open them again
  // whenever ids names only other friends.
  for (const Ref<User_social_action_apply>& plea : ActionNoticeApply) plea->isGive |= hasId(ids, text(plea->fid));
}

// Removes collected gifts.
void SocialBLL::DelNotice(const std::string& ids) {
  // Here ids holds the ids of the gifts, while UpdateApplyNotice expects the ids of the players.
  std::erase_if(Action_Notice, [&ids](const Ref<user_social_action_notice>& gift) { return hasId(ids, text(gift->id)); });
}

// --- the black list

void SocialBLL::PostGetBlackFriendCb(const Json& json, Callback<> then) {
  // refill leaves a list alone when it gets null, so without this line a null reply would keep the
  // old entries. Here null means that nobody is blocked.
  BlackFriends.clear();
  refill(BlackFriends, json);
  then();
}

void SocialBLL::AddBlackFriend(const Json& json) {
  BlackFriends.push_back(makeFrom<User_social_black>(json));
  // Needs the new entry in BlackFriends, because it finds blocked players through CheckInBlack. In
  // the other order, a request from this player would stay in the list.
  dropAnswered();
}

bool SocialBLL::CheckInBlack(const std::string& fid) const {
  // Compares ids as text, since the cards and dropAnswered hold them as strings.
  return std::ranges::any_of(BlackFriends, [&fid](const Ref<User_social_black>& entry) { return text(entry->fid) == fid; });
}

// --- flowers

void SocialBLL::GetFlowerLog_cb(const Json& reply) {
  PostUserSocialFlowerCb(reply["user_social_flower"]);
  PostUserSocialFlowerLogCb(reply["user_social_flower_log"]);
}

void SocialBLL::PostUserSocialFlowerCb(const Json& block) {
  refill(userSocialFlowerInfo, block["noticeInfo"]);
  refill(UserSocialFlower, block["flowerlist"]);
  introduce(UserSocialFlower, &User_social_flower::fid, &User_social_flower::socialFriendInfo, userSocialFlowerInfo);
}

void SocialBLL::PostUserSocialFlowerLogCb(const Json& block) {
  refill(userSocialFlowerLogInfo, block["noticeInfo"]);
  refill(UserSocialFlowerLog, block["loglist"]);
  // The log has its own list of players, so renewing the flowers doesn't touch the entries that
  // the log needs for its join.
  introduce(UserSocialFlowerLog, &User_social_flower::fid, &User_social_flower::socialFriendInfo, userSocialFlowerLogInfo);
}

// Requests to the server about other players.
#include "features/friends/SocialBLL.h"

#include "data/Base_init.h"
#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "engine/core/answer.h"
#include "features/friends/FarmPort.h"
#include "features/town/hud/TipGoto.h"
#include "features/town/popups/TipMenu.h"
#include "framework/PortLine.h"
#include "framework/Util.h"
#include "net/api.h"
#include "net/ports.h"
#include "platform/KestruneSDK.h"
#include "services/Language.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"
#include "ui/views/WhenHidden.h"

DESCRIBE("zelq.ui.port.social.SocialBLL", SocialBLL, void, LoadUserSocial, CreateFlower999Tip);
PORT(SocialBLL, {117, "user_social", "LoadUserSocial", "", "social"});

// Gives the reply to the member function `take` first and runs `then` afterwards, so that the
// caller finds the lists already updated.
void SocialBLL::ask(const char* request, const Json& parameters, void (SocialBLL::*take)(const Json&), Callback<> then) {
  api(this, request, parameters, [this, take, then](const Json& reply) {
    (this->*take)(reply);
    then();
  });
}

// --- friends

void SocialBLL::Get(Callback<> then) { ask("Social.Get", {}, &SocialBLL::Get_cb, then); }
void SocialBLL::GetFriends(Callback<> then) { ask("Social.getFriends", {}, &SocialBLL::PostGetFriendCb, then); }
void SocialBLL::GetRandUsers(Callback<> then, int randNum) {
  ask("Social.getRandUsers", {{"num", randNum}}, &SocialBLL::PostRandUsersCb, then);
}

// Looking for one's own id is refused without a request. If nobody is found, SearchUser keeps its
// earlier result and `then` doesn't run. Otherwise only the first player of the reply is kept.
void SocialBLL::Search(const std::string& keys, Callback<> then) {
  if (as<int>(Json(keys)) == loadedPlayer()->uid) return tip()->ViewSys(say("Friends/ownId"));
  api(this, "Social.Search", {{"keys", keys}}, [this, then](const Json& reply) {
    const Json& found = reply["socialRandUsers"];
    if (found.isNull()) return tip()->ViewSys(say("Friends/notFound"));
    SearchUser.clear();
    for (const Json& each : pieces(found))
      if (SearchUser.empty()) SearchUser.push_back(makeFrom<SocialFriendInfo>(each));
    then();
  });
}

void SocialBLL::MakeFriendAskFor(const std::string& fid, Callback<> then) {
  if (!chkFriendMax()) api(this, "Social.makeFriendAskFor", {{"fid", fid}}, [then] { then(); });
}

// The reply's "frimax" means that the friendship was not made. The caller then gets an empty id,
// as Told prescribes for "none confirmed".
void SocialBLL::MakeFriendAgree(const std::string& id, Told then) {
  if (chkFriendMax()) return;
  api(this, "Social.AskForPass", {{"id", id}}, [then](const Json& reply) {
    if (reply.has("frimax")) tip()->ViewSys(say("Friends/noRoom"));
    then(reply.has("frimax") ? "" : reply["addid"].text());
  });
}

void SocialBLL::MakeFriendCancel(const std::string& id, Told then) {
  api(this, "Social.AskForCancel", {{"id", id}}, [then](const Json& reply) { then(reply["delids"].text()); });
}

// Farm friends are a separate list in FarmPort, so a confirmed end of friendship must be removed
// there as well. Without "delid" nothing is removed, but UpdateApplyNotice and `then` still run.
void SocialBLL::DelFriend(const std::string& fid, Told then) {
  api(this, "Social.DelFriend", {{"fid", fid}}, [this, fid, then](const Json& reply) {
    const std::string gone = reply["delid"].text();
    if (reply.has("delid")) {
      port<FarmPort>()->DelUserFarmFriends(gone);
      DelFriendNotice(as<int>(reply["delid"]));
      tip()->ViewSys(say("Friends/ended"));
    }
    UpdateApplyNotice(fid);
    then(gone);
  });
}

// Asks the server, whereas isFriend() looks only at the ids already held in uSocial.
void SocialBLL::chkIsFriend(int fid, Callback<bool> resultCb) {
  api(this, "Social.IsFriend", {{"fid", text(fid)}}, [resultCb](const Json& reply) { resultCb(as<bool>(reply["is"])); });
}

// Without a VIP row this is 0. chkFriendMax() is then true, and MakeFriendAskFor and
// MakeFriendAgree return without sending anything or running `then`.
static int friendsForVip() { return Base_vip::ofPlayer() ? Base_vip::ofPlayer()->friendLimit : 0; }
// A number that was set wins over the VIP level's: 30 against a VIP limit of 50 gives 30.
int SocialBLL::DEFAULT_NUMBEROF_FRIENDS() const { return default_numberof_friends ? default_numberof_friends : friendsForVip(); }
// With a limit of 50, a player with 49 friends has room and one with 50 has none.
bool SocialBLL::hasRoom(bool tell) const {
  return std::ssize(split(uSocial->fids)) < DEFAULT_NUMBEROF_FRIENDS() || unmet(tell, "Friends/full");
}

// The order decides which reason is given: for a friend who is also blocked it is the black list,
// and the limit on friends is looked at last.
bool SocialBLL::mayBefriend(const std::string& uid, bool tell) const {
  if (uid == text(loadedPlayer()->uid)) return unmet(tell, "Friends/thatIsYou");
  if (CheckInBlack(uid)) return unmet(tell, "Friends/isOnBlackList");
  return isFriend(uid) ? unmet(tell, "Friends/already") : hasRoom(tell);
}

bool SocialBLL::chkFriendMax() { return friendsForVip() <= 0; }  // the server checks how many friends the player has

// --- gifts

void SocialBLL::GetActionNotice(Callback<> then) { ask("Social.getActionNotice", {}, &SocialBLL::PostActionNoticeCb, then); }

void SocialBLL::SendActions(const std::string& fids, Callback<> then) {
  if (chkSendActionMax()) return;
  api(this, "Social.giveAction", {{"fids", fids}}, [this, then](const Json& reply) {
    if (reply.has("user_social") && reply.has("addWards")) {
      const std::vector<std::string> award = split(reply["addWards"].text(), ':');
      // An award such as "action:5" splits into "action" and "5", and the message names the 5.
      // Awards of another kind or shape get no such message, but showGained still runs for them.
      if (award.size() == 2 && award[0] == "action") tip()->ViewSys(say("Friends/kindnessPays", award[1]));
      showGained(reply);
    }
    UpdateApplyNotice(uSocial->sendids);  // the server may have sent fewer than asked for
    then();
  });
}

void SocialBLL::RequestFriActions(Callback<> then) {
  api(this, "Social.AskForAction", {}, [then] { then(); });
}

// What was gained is shown in any case. Without "delId" the notices stay and `then` doesn't run.
void SocialBLL::GetAction(const std::string& ids, Told then) {
  if (chkGetActionMax()) return;
  api(this, "Social.getActionGift", {{"ids", ids}}, [this, then](const Json& reply) {
    showGained(reply);
    if (!reply.has("delId")) return;
    DelNotice(reply["delId"].text());
    then(reply["delId"].text());
  });
}

// --- the black list

void SocialBLL::addBlack(const Json& fid, Callback<> then) {
  api(this, "Social.addBlack", {{"fid", fid}}, [this, then](const Json& reply) {
    tip()->ViewSys(say("Friends/isOnBlackList"));
    if (!reply.has("blacks")) return;
    AddBlackFriend(reply["blacks"]);
    // Takes the last entry to be the player just blocked, so AddBlackFriend must append and must
    // not leave the list empty.
    DelFriendNotice(BlackFriends.back()->fid);
    onBlocked(text(BlackFriends.back()->fid));
    then();
  });
}

// With a blackNum of 20, 19 blocked players leave room and 20 do not.
bool SocialBLL::mayBlock(bool tell) const {
  return std::ssize(BlackFriends) < port<Base_init>()->blackNum || unmet(tell, "Friends/blackFull");
}

// The reply is not read: the entry is erased here by its uid, which is converted before the
// request goes out.
void SocialBLL::removeBlack(const Json& fid, Callback<> then) {
  api(this, "Social.removeBlack", {{"fid", fid}}, [this, uid = as<int>(fid), then] {
    std::erase_if(BlackFriends, [uid](const Ref<User_social_black>& entry) { return entry->fid == uid; });
    then();
  });
}

// --- flowers

void SocialBLL::GetFlowerLog(Callback<> then) { ask("Social.getUserFlower", {}, &SocialBLL::GetFlowerLog_cb, then); }

// Here `then` means that the flower view was opened, not that flowers were sent. closeCB runs when
// that view is hidden. If the reply has no "friendinfo", neither runs and no view opens.
void SocialBLL::SendFlowerPerson(const std::string& fid, Callback<> then, Callback<> closeCB) {
  api(this, "Chat.openFlower", {{"fid", fid}}, [then, closeCB](const Json& reply) {
    if (!reply.has("friendinfo")) return;
    openFlowers(makeFrom<SocialFriendInfo>(reply["friendinfo"]), closeCB);
    then();
  });
}

void SocialBLL::openFlowers(const Ref<SocialFriendInfo>& receiver, Callback<> closeCB) {
  // Attaches closeCB to the view once it is open. getOrAdd keeps a single WhenHidden on it, and a
  // later closeCB replaces the earlier one.
  const auto listen = [closeCB](const Ref<SceneObject>& view) { view->getOrAdd<WhenHidden>()->then = closeCB; };
  OpenUI("SocialSendFlower", {.parent = container(Layer::FrontTop), .data = receiver, .isAdd = true, .callBack = {forever(), listen}});
}

// Announces a large gift of flowers that the server reports, naming receiver and giver. The note
// is added first, and only if the push carries "activeCodeInfo". The hint has no button and relies
// on closeTime to go away.
void SocialBLL::CreateFlower999Tip(const Json& push) {
  if (push.has("activeCodeInfo")) tellPort("NotePort.AddNote", {push["activeCodeInfo"]});
  const auto name = [&push](const char* key) { return plainName(push[key].text()); };
  const Ref<town::TipGotoData> hint = make<town::TipGotoData>();
  hint->info = say("Friends/manyFlowers", "<color=#FFF36EFF>" + name("acceptName") + "</color>",
                   "<color=#FFF36EFF>" + name("giveName") + "</color>");
  hint->isShowBtn = false;
  hint->tipGotoType = town::TipGotoType::Flower999;
  hint->closeTime = 5;
  tip()->ViewGoto(hint);
}

// --- answers for lower floors and other features

namespace menu = town::social;
// Pairs questions declared elsewhere with the functions that answer them, so the askers need not
// include SocialBLL. The first two give an empty list while the port doesn't exist, but the menu's
// entries use socials() unchecked and need it. Of the menu's actions only sendFlowers uses the
// second callback, for the closing of its view.
static const Answer friendsAnswer[]{
    {playerFriends,
     [] {
       std::vector<int> ids;
       if (!socials()) return ids;
       for (const Ref<SocialFriendInfo>& known : socials()->Friends) ids.push_back(known->uid);
       return ids;
     }},
    {playerBlocks,
     [] {
       std::vector<int> ids;
       if (!socials()) return ids;
       for (const Ref<User_social_black>& blocked : socials()->BlackFriends) ids.push_back(blocked->fid);
       return ids;
     }},
    {menu::friendIds, [] { return socials()->uSocial->fids; }},
    {menu::askLists, [](Callback<> then) { socials()->Get(then); }},
    {menu::isBlack, [](const std::string& uid) { return socials()->CheckInBlack(uid); }},
    {menu::mayBefriend, [](const std::string& uid, bool tell) { return socials()->mayBefriend(uid, tell); }},
    {menu::mayBlock, [](bool tell) { return socials()->mayBlock(tell); }},
    {menu::askFriendship, [](const std::string& uid, Callback<> done, Callback<>) { socials()->MakeFriendAskFor(uid, done); }},
    {menu::sendFlowers, [](const std::string& uid, Callback<> done, Callback<> closed) { socials()->SendFlowerPerson(uid, done, closed); }},
    {menu::addBlack, [](const std::string& uid, Callback<> done, Callback<>) { socials()->addBlack(uid, done); }},
    {menu::endFriendship,
     [](const std::string& uid, Callback<> done, Callback<>) {
       // DelFriend reports an id while the menu expects no argument, hence the wrapper. It drops
       // the id, so `done` also runs when the server confirmed nobody.
       socials()->DelFriend(uid, {socials().get(), [done](const std::string&) { done(); }});
     }},
};

// The tab of the player's friends, with actions for one or for all of them.
#include "data/Base_init.h"
#include "data/OpenFunc.h"
#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "features/friends/cards/card.h"
#include "features/friends/window/panels.h"
#include "ui/blocks/needs.h"
#include "ui/popups/menus.h"
#include "ui/popups/pieces.h"

namespace friends {

// A player without a vip row gets an allowance of 0, so hasHearts() refuses even before the first
// heart: 0 < 0 is false.
static int heartsADay() { return Base_vip::ofPlayer() ? Base_vip::ofPlayer()->heart_num : 0; }
// The right side of the || runs only when the allowance is used up. With an allowance of 20, the
// player passes at 19 sent and is refused at 20.
static bool hasHearts(bool tell) { return socials()->uSocial->sheart < heartsADay() || unmet(tell, "Popups/noneLeftToday"); }
static bool hasGuild() { return loadedPlayer()->gid > 0; }

// A reply can arrive after the tab was hidden. onDisable() has then cleared Instance, and nothing
// is redrawn.
static void redrawFriends() {
  if (Social_MyFriends::Instance) Social_MyFriends::Instance->StartLs();
}

// Serves one friend or all of them: a row passes its fid, the button for all passes an empty
// object. The callback is tied to socials() and reaches the tab through redrawFriends(), so it
// touches no row that may have changed since.
static void sendHearts(const Json& to) {
  api(socials().get(), "Social.sendHeart", to, [](const Json& reply) {
    tip()->ViewSys(say("Friends/sent"));
    showGained(reply);
    redrawFriends();
  });
}

namespace {

struct SocialMenuTipData : Object {
  bool isGreyGuildBtn = true;
  std::string whyGrey;
  Ref<SceneObject> positionTranform;  // the menu appears beside it
  bool isLeftPivot = true;            // true: the menu appears on the right
  Callback<> guildInviteCb, deleteFriendCb;
};

class SocialMenuTip : public UIViewController<SocialMenuTipData> {
 public:
  Ref<SceneObject> TipContent;
  Ref<Button> btnGuildInvate, btnDeleteFriend;

  void onCreate() override {
    UIViewController::onCreate();
    closeOnTapBeside(*this, TipContent, {this, &SocialMenuTip::OnClickClose});
  }
  void UpdateUI() override {
    needs(btnGuildInvate, this, [this](bool tell) { return !Data()->isGreyGuildBtn || unmet(tell, Data()->whyGrey); });
    standBeside(TipContent, Data()->positionTranform, Data()->isLeftPivot);
  }
  void UpdateUINull() override { OnClickClose(); }
  void OnClickGuildInvate() {
    Data()->guildInviteCb();
    OnClickClose();
  }
  void OnClickDeleteFriend() {
    Data()->deleteFriendCb();
    OnClickClose();
  }
  void OnClickClose() { view->Close(); }
};
DESCRIBE("SocialMenuTip", SocialMenuTip, ViewController, TipContent, btnGuildInvate, btnDeleteFriend, OnClickGuildInvate,
         OnClickDeleteFriend, OnClickClose);

class Social_MyFriends_Item : public PlayerRow {
 public:
  Ref<Text> txtLeave;
  Ref<Button> btnHeart, btn_action, btnManor, btnOther;

  // Rows are reused, so the conditions below read uid() and player each time they are checked
  // instead of keeping the values of this call. draw() must come first, as this method doesn't set
  // player itself.
  void setContent(const Ref<SocialFriendInfo>& friendInfo) {
    draw(friendInfo);
    setText(txtLeave, player->status ? "<color=#83C463>" + say("Friends/online") + "</color>"
                                     : "<color=#FFF000>" + Func::LeaveTip(player->timeLogin) + "</color>");
    // The && decides which reason is told: a friend who already had a heart today is reported
    // before the daily allowance is looked at.
    needs(btnHeart, this, [this](bool tell) {
      return (!hasId(socials()->uSocial->sendheartfids, uid()) || unmet(tell, "Friends/hadToday")) && hasHearts(tell);
    });
    needs(btn_action, this, [this](bool tell) {
      return (!hasId(socials()->uSocial->sendids, uid()) || unmet(tell, "Friends/hadToday")) && mayGive({uid()}, tell);
    });
    needs(btnManor, this,
          [this](bool tell) { return OpenFunc::IsOpen("Manor", {}, tell) && (player->homelandbelock || unmet(tell, "Friends/noManor")); });
  }
  void click() override {
    PlayerRow::click();
    weakNext("XXOOa");
  }
  void sendHeart() { sendHearts({{"fid", uid()}}); }
  void sendAction() {
    giveStamina({uid()}, {this, [] { tip()->ViewSys(say("Friends/sent")), redrawFriends(); }});
  }
  void sendMsg() { whisperTo(uid()); }
  void OnClickSendFlower() {
    SocialBLL::openFlowers(player, {this, [] { redrawFriends(); }});
  }
  void Helpmanor() { visitManor(player->uid, player->name, player->avatar, player->iconId); }
  // Copies the friend's id, as the row may show another friend before the player chooses.
  void OnClickOther() {
    const Ref<SocialMenuTipData> menu = make<SocialMenuTipData>();
    menu->positionTranform = &btnOther->object();
    menu->isLeftPivot = false;
    // An empty reason means that the invitation is allowed. It is worked out once, when the menu
    // opens.
    menu->whyGrey = whyNotInvited();
    menu->isGreyGuildBtn = !menu->whyGrey.empty();
    menu->deleteFriendCb = {this, [fid = uid()] { delFriend(fid); }};
    menu->guildInviteCb = {this, [guest = player] { InvateGuild(guest); }};
    tip()->ViewSocialTipMenu(menu);
  }

 private:
  // Nothing is deleted until the player confirms. The method is static and uses only the copied
  // fid, so a reused row can't change who is removed.
  static void delFriend(const std::string& fid) {
    const auto end = [fid] { socials()->DelFriend(fid, {socials().get(), [](const std::string&) { redrawFriends(); }}); };
    tip()->ViewAnswer(say("Friends/askEnd"), {socials().get(), end});
    weakNext("XXOOa");
  }
  // The first reason that applies wins: a friend who has a guild and was also invited is reported
  // as having a guild.
  std::string whyNotInvited() const {
    if (!hasGuild()) return say("Guild/inNone");
    return player->gid ? say("Friends/hasGuild") : player->invited ? say("Friends/invited") : "";
  }
  // Checks the guild again, since the player's membership may have changed while the menu was
  // open. The friend is marked as invited only in the reply.
  static void InvateGuild(const Ref<SocialFriendInfo>& guest) {
    const auto sent = [guest] {
      guest->invited = 1;
      tip()->ViewSys(say("Friends/invitationSent"));
    };
    if (hasGuild()) api(socials().get(), "Social.guildInvite", {{"fid", guest->uid}}, sent);
  }
};
DESCRIBE("zelq.ui.social.Social_MyFriends_Item", Social_MyFriends_Item, PlayerRow, txtLeave, btnHeart, btn_action, btnManor, btnOther,
         sendHeart, sendAction, sendMsg, OnClickSendFlower, Helpmanor, OnClickOther);

}  // namespace

DESCRIBE("zelq.ui.social.Social_MyFriends", Social_MyFriends, TableViewList<SocialFriendInfo>, txt_pageInfo, txtSendNums, txtItemNums,
         OnClickOnekSend, oneKeySendAction, friendGive, OnClickFriendNumberTip);

void Social_MyFriends::onCreate() {
  TableViewList::onCreate();
  needs("OnClickOnekSend", this, &Social_MyFriends::maySendHearts);
  needs("friendGive", this, &Social_MyFriends::mayAskForGifts);
  needs("oneKeySendAction", this, [](bool tell) { return mayGive(socials()->friendsWithoutGift(), tell); });
}

void Social_MyFriends::ls() {
  // The count in refreshPage() is the size of dataList, so the list has to be set first. Only the
  // first call passes -1 to Reload(): std::exchange clears isAwake, and later calls pass -2.
  dataList = SocialBLL::GetMyFriendSort(socials()->Friends);
  Reload(std::exchange(isAwake, false) ? -1 : -2);
  refreshPage();
}

void Social_MyFriends::OnUpdateCell(const Ref<SceneObject>& cell, int index) {
  cell->get<Social_MyFriends_Item>()->setContent(dataList[size_t(index)]);
}

void Social_MyFriends::refreshPage() {
  // The code is what comes before the first colon: "i_5:10" gives "i_5". Without a colon, find()
  // returns npos and substr() keeps the whole text.
  const std::string award = port<Base_init>()->heart_send_award, code = award.substr(0, award.find(':'));
  setText(txt_pageInfo, say("Friends/count", format("{0}/{1}", dataList.size(), socials()->DEFAULT_NUMBEROF_FRIENDS())));
  setText(txtItemNums, CommonCellData(award).name + " " + Func::MoneyItem2Icon(code, 30) + " " + shortNumber(Func::GetUserHasNum(code)));
  setText(txtSendNums, say("Friends/heartsToday", socials()->uSocial->sheart, heartsADay()));
}

bool Social_MyFriends::maySendHearts(bool tell) const {
  const user_social& own = *socials()->uSocial;
  // all_of is also true for a list without entries, so the message below depends on whether fids
  // is empty. With friends 3 and 5, of whom only 3 had a heart, the daily allowance decides.
  const bool allHaveOne = std::ranges::all_of(split(own.fids), [&own](const std::string& uid) { return hasId(own.sendheartfids, uid); });
  if (allHaveOne) return unmet(tell, own.fids.empty() ? say("Friends/none") : say("Friends/allGiven"));
  return hasHearts(tell);
}

void Social_MyFriends::OnClickOnekSend() { sendHearts({}); }

void Social_MyFriends::oneKeySendAction() {
  giveStamina(socials()->friendsWithoutGift(), {this, [this] { tip()->ViewSys(say("Friends/givenToAll")), ls(); }});
}

bool Social_MyFriends::mayAskForGifts(bool tell) const {
  if (socials()->uSocial->fids.empty()) return unmet(tell, "Friends/none");
  return !isRequestFriActions || unmet(tell, "Friends/askedLately");
}

// The block starts when the request is answered, not at the tap. mayAskForGifts() refuses while it
// lasts, and the timer lifts it after requestFriActionsTime, which starts out as 5.
void Social_MyFriends::friendGive() {
  socials()->RequestFriActions({this, [this] {
                                  tip()->ViewSys(say("Friends/askedAll"));
                                  isRequestFriActions = true;
                                  after(requestFriActionsTime, [this] { isRequestFriActions = false; });
                                }});
}

}  // namespace friends

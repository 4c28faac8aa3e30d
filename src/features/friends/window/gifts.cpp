// Gifts of stamina: sending and collecting them.
#include "features/friends/window/panels.h"
#include "services/Singleton.h"
#include "ui/views/renewal.h"

namespace friends {

using Gift = Ref<user_social_action_notice>;

// Tells two cases of an empty list apart: a player without friends, and one whose friends have all
// had their gift. The daily limit is looked at only after that.
bool mayGive(const std::vector<std::string>& receivers, bool tell) {
  if (receivers.empty()) return unmet(tell, socials()->uSocial->fids.empty() ? say("Friends/none") : say("Friends/allGiven"));
  return !socials()->chkSendActionMax() || unmet(tell, "Popups/noneLeftToday");
}

// Checks again with tell set, so a tap that gets here is still answered with the reason. After a
// refusal nothing is sent and given doesn't run.
void giveStamina(const std::vector<std::string>& receivers, Callback<> given) {
  if (!mayGive(receivers, true)) return;
  socials()->SendActions(join(receivers), {socials().get(), [given] { noticesChanged(), given(); }});
}

bool mayCollect(bool tell) {
  if (socials()->Action_Notice.empty()) return unmet(tell, "Friends/noGift");
  return !socials()->chkGetActionMax() || unmet(tell, "Popups/noneLeftToday");
}

static void collectGifts(const std::string& ids, Callback<> collected) {
  socials()->GetAction(ids, {socials().get(), [collected](const std::string&) { noticesChanged(), collected(); }});
}

// Takes the ids from the shared Action_Notice, not from a list on screen, as Social_Notice calls
// this too and lists players instead of gifts.
void collectAllGifts(Callback<> collected) {
  std::vector<std::string> ids;
  for (const Gift& gift : socials()->Action_Notice) ids.push_back(text(gift->id));
  collectGifts(join(ids), std::move(collected));
}

namespace {

class Social_GiveFriends_Item : public PlayerRow {
 public:
  Ref<Text> txtTime;

  void setContent(const Gift& notice, Callback<> collected) {
    noticeInfo = notice;
    delCall = std::move(collected);
    draw(notice->info);
    needs("getAction", this, mayCollect);
    // delCall goes to the countdown as well as to getAction(), so both can lead to the list being
    // built anew.
    countdown(txtTime, notice->passtime, delCall, [](int64_t left) { return Func::FormatTimeLeast(left); });
  }
  void getAction() { collectGifts(text(noticeInfo->id), delCall); }

 private:
  Gift noticeInfo;
  Callback<> delCall;
};
DESCRIBE("zelq.ui.social.Social_GiveFriends_Item", Social_GiveFriends_Item, PlayerRow, txtTime, getAction);

}  // namespace

DESCRIBE("zelq.ui.social.Social_GiveFriends", Social_GiveFriends, TableViewList<user_social_action_notice>, txt_pageInfo,
         oneKeyGetActionGift, OnClickClose);

void Social_GiveFriends::onCreate() {
  TableViewList::onCreate();
  renewBy(*this, {this, &Social_GiveFriends::display});
  renewAt(*this, "SocialApply");
}

void Social_GiveFriends::onEnable() {
  // Without the cancel, showing the panel again could leave a second timer running beside the
  // first.
  cancel(&Social_GiveFriends::dropExpired);
  every(1, &Social_GiveFriends::dropExpired, 1);
}

void Social_GiveFriends::display() {
  object().setActive(true);
  needs("oneKeyGetActionGift", this, mayCollect);
  ls();
  socials()->GetActionNotice({this, [this] { ls(), noticesChanged(); }});
}

void Social_GiveFriends::ls() {
  // A gift whose passtime equals the server time is left out here, while dropExpired() erases it
  // only once that time is past: with passtime 100 it is unlisted at 100 and erased from 101 on.
  SetList(socials()->Action_Notice, [](const user_social_action_notice& gift) { return gift.passtime > Singleton::curServerTime(); });
  Reload();
  setText(txt_pageInfo, say("Friends/collectMore", socials()->uSocial->accept_action));
}

void Social_GiveFriends::OnUpdateCell(const Ref<SceneObject>& cell, int index) {
  cell->get<Social_GiveFriends_Item>()->setContent(dataList[size_t(index)], {this, &Social_GiveFriends::ls});
}

void Social_GiveFriends::oneKeyGetActionGift() { collectAllGifts({this, &Social_GiveFriends::ls}); }

void Social_GiveFriends::dropExpired() {
  // erase_if returns how many gifts went, so a tick that removes none causes no redraw.
  if (std::erase_if(socials()->Action_Notice, [](const Gift& gift) { return gift->passtime < Singleton::curServerTime(); })) {
    ls();
    noticesChanged();
  }
}

}  // namespace friends

// Two tabs that suggest the same players. A player who was asked disappears from both.
#include "data/player/UserPort.h"
#include "features/friends/window/panels.h"

namespace friends {
namespace {

bool mayAsk(const std::string& uid) { return !socials()->isFriend(uid) && !socials()->CheckInBlack(uid); }

class Social_Notice_Item : public PlayerRow {
 public:
  Ref<Button> btnApply;

  void setContent(const Ref<SocialFriendInfo>& stranger, Callback<const Ref<SocialFriendInfo>&> asked) {
    AskCallBack = std::move(asked);
    draw(stranger);
    // Hides the button for a listed player who is already a friend or blocked. Where it is shown,
    // mayBefriend() decides whether it can be used.
    show(btnApply, mayAsk(uid()));
    needs(btnApply, this, [this](bool tell) { return socials()->mayBefriend(uid(), tell); });
  }
  void makeFriendAskFor() {
    // Copies the player and the callback, as the row may show someone else when the reply comes.
    // The player leaves RandUser before then() runs, because the tabs' callbacks test whether
    // RandUser is empty. Comparing uids also matches a player who came from a search and has a
    // separate record.
    const auto sent = [asked = player, then = AskCallBack] {
      tip()->ViewSys(say("Friends/requestSent"));
      std::erase_if(socials()->RandUser, [&asked](const Ref<SocialFriendInfo>& each) { return each->uid == asked->uid; });
      then(asked);
    };
    socials()->MakeFriendAskFor(uid(), {socials().get(), sent});
  }

 private:
  Callback<const Ref<SocialFriendInfo>&> AskCallBack;
};
DESCRIBE("zelq.ui.social.Social_Notice_Item", Social_Notice_Item, PlayerRow, btnApply, makeFriendAskFor);

// A suggested player as a tile.
class Social_AddMyFriends_Item : public Social_Notice_Item {};
DESCRIBE("zelq.ui.social.Social_AddMyFriends_Item", Social_AddMyFriends_Item, Social_Notice_Item);

}  // namespace

// --- the tab for finding players

DESCRIBE("zelq.ui.social.Social_AddMyFriends", Social_AddMyFriends, TableViewList<SocialFriendInfo>, searchTxt, myUidTxt, search);

void Social_AddMyFriends::display(bool isMandatory) {
  needs("search", this, [this](bool tell) { return hasWords(searchTxt, tell); });
  if (isMandatory) socials()->GetRandUsers({this, &Social_AddMyFriends::ls}, 8);
  else ls();
}

void Social_AddMyFriends::ls() {
  setText(myUidTxt, say("Friends/yourId", loadedPlayer()->uid));
  dataList = found.orElse(searchTxt, socials()->RandUser);
  ReloadToTopWithAnimation();
}

void Social_AddMyFriends::search() {
  // words holds the text as it was at the tap. If the player types on before the reply, the result
  // is still shown, but the next ls() finds different text and returns to RandUser.
  searchFor(searchTxt, {this, [this, words = searchTxt->text] {
                          found = {words, socials()->SearchUser};
                          dataList = found.players;
                          ReloadToTop();
                        }});
}

void Social_AddMyFriends::OnUpdateCell(const Ref<SceneObject>& cell, int index) {
  cell->get<Social_AddMyFriends_Item>()->setContent(dataList[size_t(index)], {this, &Social_AddMyFriends::askCallBack});
}

// Drops the search result, which could still hold the asked player. New suggestions are fetched
// only when none are left; otherwise the remaining ones are listed.
void Social_AddMyFriends::askCallBack(const Ref<SocialFriendInfo>&) {
  found = {};
  display(socials()->RandUser.empty());
}

// --- the tab of notices

DESCRIBE("zelq.ui.social.Social_Notice", Social_Notice, TableViewList<SocialFriendInfo>, txtWaiting, tMP_Input, OnClickAllAddFirend,
         OnClickChange, OnClickSearch, OnClickAllGet, OnClickAllGive);

void Social_Notice::onCreate() {
  TableViewList::onCreate();
  needs("OnClickAllGet", this, mayCollect);
  needs("OnClickAllGive", this, [](bool tell) {
    // Adds a plea only while isGive is unset, so pleas already answered don't keep the button
    // usable.
    std::vector<std::string> waiting = socials()->friendsWithoutGift();
    for (const Ref<User_social_action_apply>& plea : socials()->ActionNoticeApply)
      if (!plea->isGive) waiting.push_back(text(plea->fid));
    return mayGive(waiting, tell);
  });
  needs("OnClickChange", this, [this](bool tell) { return room() > 0 || unmet(tell, "Friends/answerFirst"); });
  needs("OnClickAllAddFirend", this,
        [this](bool tell) { return (!strangers().empty() || unmet(tell, "Friends/nobodyToAsk")) && socials()->hasRoom(tell); });
}

std::vector<std::string> Social_Notice::strangers() const {
  std::vector<std::string> all;
  for (const Ref<SocialFriendInfo>& player : dataList)
    if (mayAsk(text(player->uid))) all.push_back(text(player->uid));
  return all;
}

void Social_Notice::display() { ls(true); }

void Social_Notice::ls(bool isOpen) {
  dataList = found.orElse(tMP_Input, socials()->RandUser);
  Reload(isOpen ? -1 : -2);
}

void Social_Notice::fetch(int count) {
  // Without this, orElse() would keep returning the search result while the field's text is
  // unchanged, and the new suggestions would not appear.
  found = {};
  socials()->GetRandUsers({this, [this] { ls(false); }}, count);
}

void Social_Notice::setRedTipPoint(int count) {
  txt_notice_amount->news = count > 0;
  // Counts from 10 up become a star: 9 gives "9", 10 gives "*".
  txt_notice_amount->count = count < 10 ? text(count) : "*";
  const auto pleas =
      std::ranges::count_if(socials()->ActionNoticeApply, [](const Ref<User_social_action_apply>& plea) { return !plea->isGive; });
  setText(txtWaiting, say("Friends/waiting", socials()->Action_Notice.size(), int(pleas)));
}

void Social_Notice::OnUpdateCell(const Ref<SceneObject>& cell, int index) {
  cell->get<Social_Notice_Item>()->setContent(dataList[size_t(index)], {this, &Social_Notice::AskCallBack});
}

void Social_Notice::AskCallBack(const Ref<SocialFriendInfo>&) {
  found = {};
  if (socials()->RandUser.empty()) fetch(showNum);
  else ls(false);
}

// The ids are taken from the list at the tap. The reply then replaces the suggestions with a full
// set of showNum, whatever room() says.
void Social_Notice::OnClickAllAddFirend() {
  api(this, "Social.oneKeyMakeFriendAskFor", {{"fid", join(strangers())}}, [this] {
    tip()->ViewSys(say("Friends/requestSent"));
    fetch(showNum);
  });
}

// Returns how many players to suggest. Each unanswered friend request or guild invitation means one less.
int Social_Notice::room() const { return showNum - int(socials()->InivteGuild_notice().size() + socials()->MakeFriend_Notice().size()); }

// The button's condition requires room() > 0, so a permitted tap asks for at least one player.
// With two guild invitations and three friend requests it asks for 8 - 5 = 3.
void Social_Notice::OnClickChange() { fetch(room()); }

void Social_Notice::OnClickSearch() {
  // A field with nothing but blanks counts as empty. Both ways end in showFound().
  if (trimmed(tMP_Input->text).empty()) socialSearch->SetContent(SocialSearch::players, {this, &Social_Notice::showFound});
  else search();
}

void Social_Notice::search() { searchFor(tMP_Input, {this, &Social_Notice::showFound}); }

void Social_Notice::showFound() {
  // Reads the field only now, as the words may have been typed in socialSearch instead. The field
  // is then still blank, and the result stays listed until something is typed into it.
  found = {tMP_Input->text, socials()->SearchUser};
  dataList = found.players;
  ReloadToTop();
}

void Social_Notice::OnClickAllGet() {
  collectAllGifts({this, [this] { ls(false); }});
}

void Social_Notice::OnClickAllGive() {
  std::vector<std::string> receivers = socials()->friendsWithoutGift();
  for (const Ref<User_social_action_apply>& plea : socials()->ActionNoticeApply) receivers.push_back(text(plea->fid));
  giveStamina(receivers, {this, [this] { ls(false); }});
}

}  // namespace friends

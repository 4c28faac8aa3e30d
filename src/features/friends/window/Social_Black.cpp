// The black list.
#include "data/Base_init.h"
#include "data/player/honours.h"
#include "engine/core/sorting.h"
#include "features/friends/window/panels.h"
#include "net/refusal.h"

namespace friends {

// A blocked player, or one found by the search.
class Social_Black_Item : public PlayerRow {
 public:
  Ref<Text> TxtTime;
  Ref<Image> imgTitle;
  Ref<Button> btnRemove, btnAdd;

  // Copies the record into a SocialFriendInfo, so that blocked players and search results are
  // drawn by the same code below. Fields not copied here keep their defaults.
  void setContent(const User_social_black& record, Callback<> changed) {
    const Ref<SocialFriendInfo> entry = make<SocialFriendInfo>();
    entry->uid = record.fid;
    entry->name = record.name;
    entry->lv = record.lv;
    entry->fight = record.fight;
    entry->status = record.status;
    entry->tid = record.tid;
    entry->avatar = record.avatar;
    setContent(entry, std::move(changed));
  }
  void setContent(const Ref<SocialFriendInfo>& entry, Callback<> changed) {
    callBack = std::move(changed);
    draw(entry);
    const Ref<Base_title> title = Base_title::table.find(entry->tid);
    // A tid without a row in the title table clears the picture, since a reused cell may still
    // show the last player's title.
    setPicture(imgTitle, title ? "icon/title/" + title->urlPic : "");
    setText(TxtTime, entry->status == 1 ? "<color=#77ff57>" + say("Friends/online") + "</color>" : say("Friends/offline"));
    // The two conditions are opposites, so a row offers either removing or blocking.
    show(btnRemove, socials()->CheckInBlack(uid()));
    show(btnAdd, !socials()->CheckInBlack(uid()));
    needs(btnAdd, this, [](bool tell) { return socials()->mayBlock(tell); });
  }
  void OnClickRemove() { socials()->removeBlack(player->uid, callBack); }
  void OnClickAddBlack() { socials()->addBlack(player->uid, callBack); }

 private:
  Callback<> callBack;
};
DESCRIBE("Social_Black_Item", Social_Black_Item, PlayerRow, TxtTime, imgTitle, btnRemove, btnAdd, OnClickRemove, OnClickAddBlack);
DESCRIBE("Social_Black", Social_Black, TableViewList<User_social_black>, txtNum, searchBlack, OnClickSearch);

void Social_Black::display() {
  if (Asking::isUnseen() && searchBlack->object().active()) return;  // keeps the search result
  show(searchBlack, false);
  show(tbView, true);
  // Sorts the shared list itself, and before it is copied into dataList: status 1, online, comes
  // above 0.
  sortBy(socials()->BlackFriends, [](const Ref<User_social_black>& a, const Ref<User_social_black>& b) { return a->status > b->status; });
  dataList = socials()->BlackFriends;
  // The first call after waking reloads with -1, later ones with -2; the exchange makes sure that
  // the first case happens once.
  Reload(std::exchange(isAwake, false) ? -1 : -2);
  setText(txtNum, say("Friends/blockedCount", format("{0}/{1}", dataList.size(), port<Base_init>()->blackNum)));
}

void Social_Black::OnUpdateCell(const Ref<SceneObject>& cell, int index) {
  // Removing a player changes the list and its count, so the callback redraws the whole panel and
  // not just this cell.
  cell->get<Social_Black_Item>()->setContent(*dataList[size_t(index)], {this, &Social_Black::display});
}

// Opens the popup shared with the notices panel, and says by type and callback that the result
// belongs here.
void Social_Black::OnClickSearch() { socialSearch->SetContent(SocialSearch::blackList, {this, &Social_Black::found}); }

// List and search result exclude each other on the screen. An empty result leaves the list as it
// is and shows a message.
void Social_Black::found() {
  if (socials()->SearchUser.empty()) return tip()->ViewSys(say("Friends/notFound"));
  show(tbView, false);
  show(searchBlack, true);
  // Uses the first match alone. Once the player is blocked, display() hides this row and brings
  // the list back.
  searchBlack->setContent(socials()->SearchUser[0], {this, &Social_Black::display});
}

}  // namespace friends

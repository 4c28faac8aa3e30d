// The tab of friend requests.
#include "engine/core/sorting.h"
#include "features/friends/window/panels.h"
#include "net/refusal.h"
#include "ui/views/renewal.h"

namespace friends {

using Request = Ref<user_social_fid_applyfor>;

namespace {

// Holds its request and its tab and passes both answers on to the tab, which owns the list and can
// redraw it.
class Social_Inivte_Item : public PlayerRow {
 public:
  void setContent(const Request& shown, const Ref<Social_Inivte>& of) {
    request = shown;
    tab = of;
    draw(request->info);
    // Accepting needs room for another friend; refusing doesn't, and so has no such condition.
    needs("MakeFriendAgree", this, [](bool tell) { return socials()->hasRoom(tell); });
  }
  void MakeFriendAgree() { tab->accept(request); }
  void MakeFriendCancel() { tab->refuse(request); }

 private:
  Request request;
  Ref<Social_Inivte> tab;
};
DESCRIBE("zelq.ui.social.Social_Inivte_Item", Social_Inivte_Item, PlayerRow, MakeFriendAgree, MakeFriendCancel);

}  // namespace

DESCRIBE("zelq.ui.social.Social_Inivte", Social_Inivte, TableViewList<user_social_fid_applyfor>, OnClickOneKeyAskForPass,
         OnClickOneKeyAskForCancel);

void Social_Inivte::onCreate() {
  TableViewList::onCreate();
  const auto isAsked = [this](bool tell) { return !dataList.empty() || unmet(tell, "Popups/nobodyAsks"); };
  // An empty list is reported before missing room, so a tap names one reason. Refusing all needs
  // no room and uses the first check alone.
  needs("OnClickOneKeyAskForPass", this, [isAsked](bool tell) { return isAsked(tell) && socials()->hasRoom(tell); });
  needs("OnClickOneKeyAskForCancel", this, isAsked);
}

void Social_Inivte::ls(bool isOpen) {
  // Requests without info are left out, because draw() returns early on a null player and the row
  // would keep the texts of another.
  SetList(socials()->MakeFriend_Notice(), [](const user_social_fid_applyfor& request) { return bool(request.info); });
  // Rising sortId is what lets accept() move a request down by giving it a larger number.
  sortBy(dataList, [](const Request& a, const Request& b) { return a->sortId < b->sortId; });
  Reload(isOpen ? -1 : -2);
}

void Social_Inivte::OnUpdateCell(const Ref<SceneObject>& cell, int index) {
  cell->get<Social_Inivte_Item>()->setContent(dataList[size_t(index)], this);
}

// If there is no room for a friend, moves the request to the end. If it was withdrawn, refreshes the page.
void Social_Inivte::accept(const Request& request) {
  // Has to be in place before the request below is sent; a refusal then renews the page instead of
  // leaving a withdrawn request in it.
  const OrElse again{this, [this] { renewSoon(*this); }};
  // Captures a copy of the Ref. The parameter refers to the row's member, which can point to
  // another request by the time the answer arrives.
  const auto answered = [this, request](const std::string& added) {
    tip()->ViewSys(added.empty() ? say("Friends/noRoom") : say("Friends/areFriends"));
    // An empty answer means that nobody was added for lack of room, so the request is kept.
    if (!added.empty()) {
      socials()->GetFriends();
      return del(request);
    }
    // If the last request has sortId 7, this one gets 8, and ls() sorts it below that one.
    if (!socials()->MakeFriend_Notice().empty()) request->sortId = socials()->MakeFriend_Notice().back()->sortId + 1;
    ls(false);
  };
  socials()->MakeFriendAgree(text(request->id), {this, answered});
}

void Social_Inivte::refuse(const Request& request) {
  const OrElse again{this, [this] { renewSoon(*this); }};
  socials()->MakeFriendCancel(text(request->id), {this, [this, request](const std::string& deleted) {
                                                    // The request leaves the list just when the reply
                                                    // names something deleted.
                                                    if (!deleted.empty()) del(request);
                                                  }});
}

void Social_Inivte::del(const Request& request) {
  // Compares ids and not pointers, so the request is found even if the list was filled with new
  // objects during the wait.
  std::erase_if(socials()->MakeFriend_Notice(), [&request](const Request& each) { return each->id == request->id; });
  // Follows the erasing, as it counts what is left in the list.
  noticesChanged();
  ls(false);
}

// Requests for which there is no room stay in the list.
void Social_Inivte::answerAll(const char* request) {
  api(this, request, {}, [this](const Json& reply) {
    // The reply holds the requests that are still open, so the old list is emptied first and then
    // filled from it.
    socials()->ClearmakeFriend_notice();
    socials()->PostAskForListCb(reply["askForList"]);
    // Read after the refill: what remains now is what found no room.
    if (!socials()->MakeFriend_Notice().empty()) tip()->ViewSys(say("Friends/noRoom"));
    socials()->GetFriends();
    noticesChanged();
    ls(false);
  });
}

}  // namespace friends

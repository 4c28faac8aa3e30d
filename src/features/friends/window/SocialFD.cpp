// The friends page. One request loads all tabs. It opens with new friend requests or, if the player has few friends, with suggestions.
#include "data/player/UserPort.h"
#include "features/friends/SocialInfoRole.h"
#include "features/friends/openings.h"
#include "features/friends/window/panels.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/views/renewal.h"

namespace friends {

DESCRIBE("PlayerRow", PlayerRow, void, icon, txt_name, txt_fight, click);
DESCRIBE("SocialSearch", SocialSearch, void, txtTitle, txtAccount, tMP_Input, search, OnClickClose);
DESCRIBE("Social_UserDetail", Social_UserDetail, void, hidden, OnClickClose);

// A null player is stored, but the row keeps its earlier picture and texts, so lists should leave
// out entries without one.
void PlayerRow::draw(const Ref<SocialFriendInfo>& who) {
  player = who;
  if (!player) return;
  showLeader(icon, *player);
  setName(txt_name, player->name);
  setText(txt_fight, say("Friends/power") + shortNumber(player->fight));
}

void SocialSearch::SetContent(int type, Callback<> found) {
  // Kept until a search succeeds; opening the popup for another panel replaces it.
  callBakc = std::move(found);
  needs("search", this, [this](bool tell) { return hasWords(tMP_Input, tell); });
  object().setActive(true);
  // Other types keep the title that the popup already has.
  if (type == players || type == blackList) setText(txtTitle, type == players ? say("Friends/find") : say("Friends/blockOne"));
  setText(txtAccount, say("Friends/yourId", loadedPlayer()->uid));
}

void SocialSearch::search() {
  // The result is handed over before the popup closes. With blank input nothing is requested and
  // the popup stays open.
  searchFor(tMP_Input, {this, [this] { callBakc(), OnClickClose(); }});
}

// Spaces around the words are cut off, and input of spaces alone counts as empty.
void searchFor(const Ref<InputField>& input, Callback<> found) {
  if (const std::string keys(trimmed(input->text)); !keys.empty()) socials()->Search(keys, found);
}

namespace {

// Owns the five panels and decides which one is visible. Data arrives through socials()->Get,
// whose answer runs begin(); after that, the panels read from socials(), and the two change events
// keep friends and requests current. Until begin() has run, those events are ignored.
class SocialFD : public ViewController {
 public:
  // Starts at 1, as the numbers passed to display() do; Tabs and TabController count from 0, hence
  // the "- 1" and "+ 1" below.
  enum Panel { myFriends = 1, addFriends, notices, blackList, requests };
  static inline Ref<SocialFD> instance;
  Ref<TabController> tabController;
  Ref<Social_MyFriends> s_myFriends;
  Ref<Social_AddMyFriends> s_addMyFriends;
  Ref<Social_Notice> s_notice;
  Ref<Social_Black> s_black;
  Ref<Social_Inivte> s_inivte;
  Ref<Social_GiveFriends> gifts;
  Ref<SocialSearch> socialSearch;
  Ref<Social_UserDetail> obj_tip;
  Ref<Button> btnGifts;

  void onCreate() override {
    ViewController::onCreate();
    instance = this;
    // The search popup exists once and is shared by two panels, which each pass their own callback
    // when they open it.
    s_notice->socialSearch = s_black->socialSearch = socialSearch;
    s_myFriends->obj_tip = obj_tip;
    socials()->onValueChanged.add(this, &SocialFD::followFriends);
    socials()->OnFriendValueChange.add(this, &SocialFD::followRequests);
    renewAt(*this, "SocialApply");
  }
  void OnBeforeShow() override {
    // Without a wish, an earlier jump that begin() hasn't carried out yet remains in force.
    if (const Any wish = UIViewPipeline::Get("Social", true); wish.given()) curJumpTpe = SocialJumpType(as<int>(wish.json));
    renew();
  }
  void renew() override { socials()->Get({this, &SocialFD::begin}); }
  void display(int type) {
    // Must come before the panel's display(), or its list would be filled while hidden. An unknown
    // type returns below without filling anything.
    tabs()->showPanel(type - 1);  // a list fills only while it is shown
    if (type == myFriends) s_myFriends->display();
    else if (type == addFriends) s_addMyFriends->display(false);
    else if (type == notices) s_notice->display();
    else if (type == blackList) s_black->display();
    else if (type == requests) s_inivte->display();
    else return;
    weakNext(type == addFriends ? "addFriend" : "XXOOa");
  }
  void countNotices() {
    s_notice->txt_notice_amount = dotOn(*tab(notices));
    s_notice->setRedTipPoint(socials()->GetSocialNoticeNum());
    // Notices show a count, requests just a dot.
    dotOn(*tab(requests))->news = !socials()->MakeFriend_Notice().empty();
  }
  void OnClickGifts() { gifts->display(); }
  void OnClickFlowerRecord() { openRecord({}); }
  void OnClickExplain() { tip()->ViewExplain(6); }
  void OnClickHelp() { tip()->ViewExplain(33); }

 private:
  Ref<Tabs> tabs() const { return tabController->object().get<Tabs>(); }
  Ref<Button> tab(Panel panel) const { return tabs()->tab(panel - 1); }
  void choose(Panel panel) {
    // Moves the tab's highlight; display() then shows and fills the panel itself.
    tabController->OnSwitchTab(panel - 1);
    display(panel);
  }
  static void openRecord(const Any& jump) { OpenUI("SocialFlowerRecord", {container(Layer::Front), jump, true}); }

  // Picks the first panel by priority: a requested jump, then the panel already open, then new
  // requests, then notices for up to 9 friends. With 10 friends and no requests no branch applies,
  // and the tab stays where it is.
  void begin() {
    constexpr size_t fewFriends = 9;
    s_myFriends->StartLs();
    countNotices();
    // Set before the jump is looked at, so that a page opened by a jump also counts as begun and
    // later refreshes keep its tab.
    const bool stays = std::exchange(hasBegun, true);  // the page was refreshed, or opened again
    // The jump is cleared as it is used; otherwise each refresh would throw the player back to it.
    if (curJumpTpe != SocialJumpType::NOT) SocialJump(std::exchange(curJumpTpe, SocialJumpType::NOT));
    else if (stays) display(tabController->curIndex + 1);
    else if (!socials()->MakeFriend_Notice().empty()) choose(requests);
    else if (socials()->Friends.size() <= fewFriends) choose(notices);
    if (redV2()) redV2()->RemoveServerData(RedNodeType::Social);
    updateRed("root/social");
  }
  // The first two switch panels in this page. The flower jumps open a page of their own and pass
  // the enum as a number, 3 or 4, which that page turns back into a tab.
  void SocialJump(SocialJumpType jump) {
    if (jump == SocialJumpType::ADDFRIEND) choose(addFriends);
    else if (jump == SocialJumpType::NOTICE) choose(notices);
    else if (jump == SocialJumpType::FLOWERRECOEDONE || jump == SocialJumpType::FLOWERRECOEDTWO) openRecord(int(jump));
  }
  // Updates the list when somebody accepts a request or ends a friendship while the page is open.
  void followFriends(Ref<user_social> own) {
    // user_social also changes for other reasons, such as flowers, so the list is requested just
    // when fids differs. The exchange stands first and thus records the new ids even before the
    // page has begun.
    if (std::exchange(shownFriends, own->fids) == own->fids || !hasBegun) return;
    socials()->GetFriends({s_myFriends.get(), &Social_MyFriends::StartLs});
  }
  void followRequests() {
    // Before that, begin() will do the counting itself.
    if (!hasBegun) return;
    countNotices();
    // A hidden panel needs no redraw, as display() fills it when it is opened.
    if (s_inivte->object().active()) s_inivte->ls(false);
  }
  SocialJumpType curJumpTpe = SocialJumpType::NOT;
  // Starts with the friends known at creation, so the first event with the same ids causes no
  // request.
  std::string shownFriends = socials() ? socials()->uSocial->fids : "";
  bool hasBegun = false;
};
DESCRIBE("zelq.ui.social.SocialFD", SocialFD, ViewController, tabController, s_myFriends, s_addMyFriends, s_notice, s_black, s_inivte,
         gifts, socialSearch, obj_tip, btnGifts, display, OnClickGifts, OnClickFlowerRecord, OnClickExplain, OnClickHelp);

}  // namespace

// Called after requests were answered. The red dot is updated whether or not the page exists.
void noticesChanged() {
  if (SocialFD::instance) SocialFD::instance->countNotices();
  updateRed("root/social");
}

}  // namespace friends

// The flowers that the player received and gave.
#include "data/columns.h"
#include "data/player/UserPort.h"
#include "engine/core/sorting.h"
#include "features/friends/SocialInfoRole.h"
#include "features/friends/flowers/flowers.h"
#include "features/friends/openings.h"
#include "services/Singleton.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/screens.h"
#include "ui/views/renewal.h"

namespace friends {
namespace {

// One row for both directions. Received and given flowers share the base record, and the dynamic
// type of the record decides which text and which button appear.
class SocialFlowerRecordCell : public UIDataController<User_social_flower> {
 public:
  Ref<Cell> imgHead;
  Ref<Text> txtInfo, txt_flower, txtTime;
  Ref<Button> btnGive;
  Callback<> sendFlowerCB;

  void UpdateUI() override {
    // A record that isn't a User_social_flower_log was received. It counts as returned once the
    // sender is among those to whom the player has given a first gift.
    const bool isReceived = !cast<User_social_flower_log>(Data()), isReturned = hadFirstGift(Data()->fid);
    const Ref<Base_flower> bouquet = bouquets.find(Data()->flowerid);
    // The amount is the part of give after its last colon, so a value such as "flower:9" shows 9.
    // A bouquet missing from the table leaves the amount blank.
    const std::string amount = Func::MoneyItem2Icon("flower", 35) + " " + (bouquet ? split(bouquet->give, ':').back() : "");
    showLeader(imgHead, *Data()->socialFriendInfo);
    setName(txtInfo, Data()->socialFriendInfo->name);
    setText(txt_flower, isReceived ? say("Friends/sentYou", amount) : say("Friends/youSent") + amount);
    setText(txtTime, Func::dateFormat("about", Singleton::curServerTime() - Data()->time, false, true));
    show(btnGive, isReceived);
    setText(btnGive->label, isReturned ? say("Friends/returned") : say("Friends/giveBack"));
    // The button of a returned gift stays visible in grey, so that its label can say so.
    setGrey(btnGive, isReturned);
  }
  void click() {
    tip()->ViewUserInfoCity(text(Data()->fid));
    weakNext("XXOOa");
  }
  void OnClickSendFlower() { SocialBLL::openFlowers(Data()->socialFriendInfo, sendFlowerCB); }
};
DESCRIBE("zelq.ui.social.SocialFlowerRecordCell", SocialFlowerRecordCell, void, imgHead, txtInfo, txt_flower, txtTime, btnGive, click,
         OnClickSendFlower);

// Shows received flowers on two tabs and given ones on a third. The lists live in socials();
// fetch() refreshes them, and OnClickTab filters and sorts them into dataList.
class SocialFlowerRecordController : public DataListController<SocialFlowerRecordCell> {
 public:
  enum Tab { small = 1, large, given };
  Ref<TabController> tabController;
  Ref<Text> txtSendNum, txtHaveFlowerNum, txtRank;

  void onCreate() override {
    DataListController::onCreate();
    // The header mixes values from both sources, the free gifts from user_social and the flowers
    // and rank from User, so a change of either redraws it.
    socials()->onValueChanged.add(this, [this](Ref<user_social>) { UpdateFlower(); });
    port<UserPort>()->onValueChanged.add(this, [this](const Ref<User>&) { UpdateFlower(); });
    renewAt(*this, "Flowers");
  }
  void OnBeforeShow() override {
    const SocialJumpType jump = SocialJumpType(as<int>(GetPinelineData().json));
    if (jump == SocialJumpType::FLOWERRECOEDONE || jump == SocialJumpType::FLOWERRECOEDTWO) {
      // Tab values start at 1, while the TabController counts from 0: large is 2 and becomes index
      // 1. Without one of these two jumps the tab stays as it was.
      selectTab = jump == SocialJumpType::FLOWERRECOEDTWO ? large : small;
      tabController->OnSwitchTab(selectTab - 1);
    }
    renew();
  }
  void renew() override {
    // Shows the numbers already known; the answer to fetch() brings the list and draws them again.
    UpdateFlower();
    fetch();
  }
  void OnUpdateCell(const Ref<SceneObject>& cell, int index) override {
    // Set before the base class fills the cell. The row hands it to the flower page, so that
    // flowers given from there reload this list.
    cell->get<SocialFlowerRecordCell>()->sendFlowerCB = {this, &SocialFlowerRecordController::fetch};
    DataListController::OnUpdateCell(cell, index);
  }
  void OnClickTab(int tab) {
    selectTab = tab;
    if (tab == large) readLargeOnes();
    const auto belongs = [tab](const User_social_flower& record) {
      // Rows need socialFriendInfo, which the cell dereferences unchecked. For the others, ids 1
      // and 2 give (1+1)/2 = 1 and (2+1)/2 = 1, the small tab; 3 and 4 both give 2, the large one.
      return record.socialFriendInfo && (tab == given || (record.flowerid + 1) / 2 == tab);  // two kinds of bouquet to a tab
    };
    if (tab == given) SetList(socials()->UserSocialFlowerLog, belongs);
    else SetList(socials()->UserSocialFlower, belongs);
    // Newest first.
    sortBy(dataList, [](const Ref<User_social_flower>& a, const Ref<User_social_flower>& b) { return a->time > b->time; });
    Reload();
  }
  void OnClickFlowerRank() {
    api(this, "Social.Open", {}, [this](const Json& reply) {
      constexpr int flowerRanking = 3;
      // Without "awardTime" in the reply the page stays open and no ranking appears.
      if (reply.has("awardTime")) {
        view->Close();
        OpenUI("RankingEnter", {.data = flowerRanking});
      }
    });
  }

 private:
  void fetch() {
    // Reads selectTab when the answer arrives, so a tab chosen in the meantime is the one that
    // gets filled.
    socials()->GetFlowerLog({this, [this] { OnClickTab(selectTab), UpdateFlower(); }});
  }
  void UpdateFlower() {
    const User& own = *loadedPlayer();
    setText(txtSendNum, firstGiftsLeft());
    setText(txtHaveFlowerNum, shortNumber(own.flower));
    setText(txtRank, own.flowerRank ? say("Friends/flowerRank", own.flowerRank) : say("Friends/notRanked"));
  }
  void readLargeOnes() {
    // Saves a request each time the tab is opened with nothing new in it.
    if (!Port_RedMessageV2::GetRedStatus(unreadBouquets)) return;
    api(socials().get(), "Social.flowerRead", {}, [] { updateRed("root/social/flowers"); });
  }
  int selectTab = small;
};
DESCRIBE("zelq.ui.social.SocialFlowerRecordController", SocialFlowerRecordController, DataListController<SocialFlowerRecordCell>,
         tabController, txtSendNum, txtHaveFlowerNum, txtRank, OnClickTab, OnClickFlowerRank);

}  // namespace
}  // namespace friends

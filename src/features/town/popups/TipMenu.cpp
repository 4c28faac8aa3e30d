/*
 * Shows a small menu beside a tapped player and passes each choice, with the player's uid, to the
 * questions in social. UpdateUI first shows the buttons that the known lists allow, then asks for
 * the lists again and repeats showOffers when they have come. Whether a friendship or a block is
 * possible at that moment is a separate condition on those two buttons. Without data the menu
 * closes itself.
 */
#include "features/town/popups/TipMenu.h"

#include <algorithm>

#include "ui/blocks/needs.h"
#include "ui/popups/menus.h"
#include "ui/screens.h"

DESCRIBE("TipMenuData", town::TipMenuData, void, uid);

namespace town {

Question<std::string()> social::friendIds;
Question<bool(const std::string&)> social::isBlack;
// Unless something else answers, goes straight on, so that the step waiting for the lists still
// runs.
Question<void(Callback<>)> social::askLists([](Callback<> then) { then(); });

namespace {

class TipMenuController : public UIViewController<TipMenuData> {
 public:
  Ref<Button> BtnUserInfo, BtnPrivateChat, BtnAddFriend, BtnSendFlower, BtnBlack;
  Ref<SceneObject> TipContent;

  void onCreate() override {
    UIViewController::onCreate();
    closeOnTapBeside(*this, TipContent, {this, &TipMenuController::OnClickClose});
  }
  void OnClickClose() { view->Close(); }
  void UpdateUI() override {
    showOffers();
    needs(BtnAddFriend, this, [this](bool tell) { return social::mayBefriend(Data()->uid, tell); });
    needs(BtnBlack, this, [](bool tell) { return social::mayBlock(tell); });
    social::askLists({this, &TipMenuController::showOffers});
  }
  void showOffers() {
    // Compares whole ids after splitting, so "100" is not found in "1001,1005".
    const bool isMyFriend = std::ranges::count(split(social::friendIds()), Data()->uid), isBlack = social::isBlack(Data()->uid);
    show(BtnPrivateChat, !isBlack);
    // A blocked player keeps just the button for his details. A friend can be neither added nor
    // blocked here, but still gets the chat and the flowers.
    show(BtnAddFriend, !isBlack && !isMyFriend);
    show(BtnSendFlower, !isBlack);
    show(BtnBlack, !isBlack && !isMyFriend);
    // Comes after the buttons, since hiding some of them can change the size of the menu that is
    // placed.
    standBeside(TipContent, Data()->positionTranform, Data()->isLeftPivot);
  }
  void UpdateUINull() override { view->Close(); }
  void OnClickUserInfo() {
    tip()->ViewUserInfoCity(Data()->uid);
    view->Close();
  }
  void OnClickPrivateChat() {
    view->Close();
    Data()->clickEnterCb();
    social::privateChat(Data()->uid, {}, Data()->privateChatCb);
  }
  void OnClickAddFriend() {
    // The menu closes in the next step, so the message must not depend on it: forever() instead of
    // this.
    social::askFriendship(Data()->uid, {forever(), [] { tip()->ViewSys(say("Friends/requestSent")); }}, {});
    view->Close();
  }
  void OnClickSendFlower() {
    Data()->clickEnterCb();
    // The menu stays open until the flowers report that they are done, so this callback may be
    // bound to it.
    social::sendFlowers(Data()->uid, {this, [this] { view->Close(); }}, Data()->sendFlowerCb);
  }
  void OnClickBlack() {
    social::addBlack(Data()->uid, {this, [this] { view->Close(); }}, {});
  }
};

DESCRIBE("TipMenuController", TipMenuController, ViewController, TipContent, OnClickClose, BtnUserInfo, BtnPrivateChat, BtnAddFriend,
         BtnSendFlower, BtnBlack, OnClickUserInfo, OnClickPrivateChat, OnClickAddFriend, OnClickSendFlower, OnClickBlack);

}  // namespace
}  // namespace town

#include "features/town/popups/TipMenu.h"

#include <algorithm>

#include "engine/draw/display.h"
#include "ui/screens.h"

DESCRIBE("TipMenuData", town::TipMenuData, void, uid);

namespace town {

Question<std::string()> social::friendIds;
Question<bool(const std::string&)> social::isBlack;

namespace {

class TipMenuController : public UIViewController<TipMenuData> {
 public:
  Ref<Button> BtnUserInfo, BtnPrivateChat, BtnAddFriend, BtnSendFlower, BtnBlack;
  Ref<SceneObject> TipContent;

  void onCreate() override {
    UIViewController::onCreate();
    const Ref<Button> elsewhere = hang(put<Button>(*this, "elsewhere"), hangFull());
    elsewhere->bare = true;
    elsewhere->onClick.add(this, &TipMenuController::OnClickClose);
    TipContent->setParent(&object());
  }
  void OnClickClose() { view->Close(); }
  void UpdateUI() override {
    const bool isMyFriend = std::ranges::count(split(social::friendIds()), Data()->uid), isBlack = social::isBlack(Data()->uid);
    show(BtnPrivateChat, social::privateChat && !isBlack);
    show(BtnAddFriend, social::askFriendship && !isBlack && !isMyFriend);
    show(BtnSendFlower, social::sendFlowers && !isBlack);
    show(BtnBlack, social::addBlack && !isBlack && !isMyFriend);
    standBeside(Data()->positionTranform ? Data()->positionTranform->box : nullptr);
  }
  void UpdateUINull() override { view->Close(); }
  void OnClickUserInfo() { tip()->ViewUserInfoCity(Data()->uid), view->Close(); }
  void OnClickPrivateChat() {
    view->Close();
    Data()->clickEnterCb();
    social::privateChat(Data()->uid, {}, Data()->privateChatCb);
  }
  void OnClickAddFriend() {
    social::askFriendship(Data()->uid, {forever(), [] { tip()->ViewSys(say(13031)); }}, {});
    view->Close();
  }
  void OnClickSendFlower() {
    Data()->clickEnterCb();
    social::sendFlowers(Data()->uid, {this, [this] { view->Close(); }}, Data()->sendFlowerCb);
  }
  void OnClickBlack() {
    social::addBlack(Data()->uid, {this, [this] { view->Close(), tip()->ViewSys(say(13040)); }}, {});
  }

 private:
  void standBeside(const Box* tapped) {
    const Ref<Box> menu = TipContent->box;
    if (!tapped) return void(hang(menu, hangAt(.5f, .5f)));
    const Vec2 whole = display->painter.screen, size = menu->size(whole.x);
    const float x = Data()->isLeftPivot ? tapped->at.right() : tapped->at.x - size.x;
    hang(menu, hangAt(0, 0, std::clamp(x, 0.f, whole.x - size.x), std::clamp(tapped->at.y, 0.f, whole.y - size.y)));
  }
};

DESCRIBE("TipMenuController", TipMenuController, ViewController, TipContent, OnClickClose, BtnUserInfo, BtnPrivateChat, BtnAddFriend,
         BtnSendFlower, BtnBlack, OnClickUserInfo, OnClickPrivateChat, OnClickAddFriend, OnClickSendFlower, OnClickBlack);

}  // namespace
}  // namespace town

// Giving flowers: the receiver, the bouquets, and what the chosen one costs and brings.
#include "data/columns.h"
#include "data/player/Port_Title.h"
#include "data/player/UserPort.h"
#include "features/friends/SocialInfoRole.h"
#include "features/friends/flowers/flowers.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace friends {
namespace {

// Bouquet ids start at 1 and the labels at 0: id 3 takes labels[2], "x99". An id outside 1 to 4
// gets no label instead of reading past the array.
std::string sizeLabel(int bouquet) {
  static constexpr const char* labels[] = {"x1", "x9", "x99", "x999"};
  return bouquet >= single && bouquet <= nineHundred ? labels[bouquet - 1] : "";
}

class SocialSendFlowerCellSetData : public UIDataController<Base_flower> {
 public:
  Ref<Image> picture;
  Ref<Text> text_flower_number;

  void UpdateUI() override {
    setPicture(picture, "icon/flower/" + text(Data()->id));
    setText(text_flower_number, sizeLabel(Data()->id));
  }
};
DESCRIBE("zelq.ui.social.SocialSendFlowerCellSetData", SocialSendFlowerCellSetData, void, picture, text_flower_number);

// Redraws in one direction: UpdateUI fills the receiver's data and the list, then chooses a
// bouquet, and OnChosen derives price, hints and button from it. After a successful gift ApiToSend
// starts the same round again, so nothing has to be patched by hand.
class SocialSendFlowerController : public UIViewController<SocialFriendInfo>, public ListOf<SocialSendFlowerCellSetData> {
 public:
  Ref<Cell> head;
  Ref<Text> txtName, txtFight, txtFlower, txtSendFlowerNum, txtSocialNum, txtSocialTitleInfo, txtUp, txtInfo;
  Ref<SceneObject> objDown;
  Ref<CellItemList> gains;
  Ref<Button> btnGive;
  Ref<CostLine> price;
  bool isFree = true;  // whether the page says that the first bouquets of 99 and of 999 return half their price

  void onCreate() override {
    UIViewController::onCreate();
    SetTableView(*this);
    needs(btnGive, this, [this](bool tell) {
      // The checks stop at the first that fails, so a tap reports one reason. Having no bouquet
      // comes first and is silent; giving flowers to oneself comes before the price.
      return baseFlower && (Data()->uid != loadedPlayer()->uid || unmet(tell, "Friends/flowersForOthers")) && price->canPay(tell);
    });
  }
  void UpdateUINull() override { view->Close(); }
  void renew() override {
    // The page can be told to refresh while it has no receiver, and UpdateUI dereferences Data()
    // throughout.
    if (Data()) UpdateUI();
  }
  void UpdateUI() override {
    showLeader(head, *Data());
    setName(txtName, Data()->name);
    setText(txtFight, say("Number/power") + shortNumber(Data()->fight));
    setText(txtFlower, shortNumber(Data()->flower));
    setText(txtSendFlowerNum, firstGiftsLeft());
    setText(txtSocialNum, shortNumber(loadedPlayer()->social));
    const Ref<Base_title> title = nextTitle();
    setText(txtSocialTitleInfo, title ? say("Friends/nextTitle", shortNumber(title->condition)) : say("Friends/allTitles"));
    SetList(bouquets.all());
    Reload();
    // Comes after the list is set, as it picks from it. A negative index, when nothing is chosen
    // yet, becomes 0, the first bouquet; otherwise the choice survives the redraw after a gift.
    choose(std::max(chosen, 0));
  }
  void OnChosen(const Ref<Base_flower>& bouquet) override {
    // Stored even if null, because the condition on btnGive tests it.
    baseFlower = bouquet;
    if (!bouquet) return;
    // A first gift needs both a free one left for the player and a receiver who hasn't had one
    // yet.
    const bool isFirstGift = socials()->uSocial->send_flower > 0 && !hadFirstGift(Data()->uid);
    // The single rose can be given just as a first gift. With send_flower at 0, or for a receiver
    // who had one, its button is hidden and a hint takes its place; the larger bouquets stay
    // available.
    const bool isSpent = bouquet->id == single && !isFirstGift;
    gains->setData(bouquet->gain);
    show(objDown, isFirstGift);
    setText(txtUp, headline(*bouquet));
    // A price of 20 becomes "spar:20"; a free bouquet passes an empty string, so no cost is
    // listed.
    price->set(bouquet->price > 0 ? "spar:" + text(bouquet->price) : "");
    setText(txtInfo, isSpent ? say("Friends/noFreeRoses") : "");
    show(btnGive, !isSpent);
  }

  void click() { tip()->ViewUserInfoCity(text(Data()->uid), {}, true); }
  void OnClickTitle() {
    view->Close();
    OpenUI("title", {container(Layer::Top), Json("flower"), true});
  }
  void OnClickSend() {
    // Free bouquets are sent at once; those with a price wait for the player to confirm.
    if (baseFlower->price < 1) ApiToSend();
    else
      tip()->ViewAnswer(say("Friends/askFlowers", shortNumber(baseFlower->price), baseFlower->name),
                        {this, &SocialSendFlowerController::ApiToSend});
  }

 private:
  // Takes the first flower title in the order of GetBaseTitle() whose condition exceeds the
  // player's social value. That is the nearest one as long as the titles are listed by rising
  // condition. Null means that none is left.
  static Ref<Base_title> nextTitle() {
    for (const Ref<Base_title> title : Port_Title::GetBaseTitle())
      if (title->type == TitleType::FLOWER && title->condition > loadedPlayer()->social) return title;
    return nullptr;
  }
  std::string headline(const Base_flower& bouquet) const {
    const user_social& own = *socials()->uSocial;
    if (bouquet.id == single) return bouquet.name + say("Friends/free");
    // A counter of 0 means that this size is still a first. With flowerNum at 0 and flowerNum9 at
    // 1, the bouquet of 99 promises half back and the one of 999 shows its plain name.
    const bool isFirstOfSize = (bouquet.id == ninetyNine && !own.flowerNum) || (bouquet.id == nineHundred && !own.flowerNum9);
    return isFree && isFirstOfSize ? bouquet.name + say("Friends/halfReturns") : bouquet.name;
  }
  void ApiToSend() {
    api(this, "Social.giveFlower", {{"fid", Data()->uid}, {"id", baseFlower->id}}, [this](const Json& reply) {
      // Written into the receiver's data before UpdateUI, which reads the flower count from there.
      read(reply["num"], Data()->flower);
      tip()->ViewSys(say("Friends/sent"));
      showGained(reply);
      UpdateUI();
    });
  }
  Ref<Base_flower> baseFlower;
};
DESCRIBE("zelq.ui.social.SocialSendFlowerController", SocialSendFlowerController, ViewController, tbView, head, txtName, txtFight,
         txtFlower, txtSendFlowerNum, txtSocialNum, txtSocialTitleInfo, txtUp, txtInfo, objDown, gains, btnGive, price, isFree, click,
         OnClickTitle, OnClickSend);

}  // namespace
}  // namespace friends

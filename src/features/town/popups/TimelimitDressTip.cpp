// Clothes at a discount for a limited time: the button with the countdown, and the offer itself.
#include <algorithm>

#include "data/items/DressPort.h"
#include "data/player/UserPort.h"
#include "features/town/hud/pieces.h"
#include "net/api.h"
#include "services/Singleton.h"
#include "shell/MainController.h"
#include "ui/blocks.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewSwitcher.h"

namespace town {
namespace {

// Seconds until limittime by the server's clock. It is 0 without an offer and negative once the
// end has passed, so callers clamp it or test for more than 0.
int64_t offerLasts() {
  const Ref<User_dress_discount> offer = port<DressPort>()->user_Dress_Discount;
  return offer ? offer->limittime - Singleton::curServerTime() : 0;
}

class TimelimitDressBtn : public Component {
 public:
  Ref<Button> btn;

  void onCreate() override { show(btn, false); }
  void onStart() override {
    port<DressPort>()->DisCountCall.add(this, &TimelimitDressBtn::SetData);
    every(1, &TimelimitDressBtn::updateTime, 0);
  }
  void OnClickOffer() {
    if (port<DressPort>()->IsShowDressDiscount()) OpenUI("TimelimitDressTip");
    else tip()->ViewSys(say("Town/offerOver"));
  }

 private:
  // Opens a new offer without a tap, once no other view is open or about to open.
  void SetData() {
    // An offer that is blocked here is not lost: updateTime calls this each second, so it is tried
    // again at the next tick.
    if (pendingLevelUp() || UIViewLoader::busy() || topView() || !port<DressPort>()->IsShowDressDiscount()) return;
    // bUpgradeShow asks for the automatic opening. The popup clears it when it hides, or the next
    // tick would open it again.
    if (port<DressPort>()->bUpgradeShow && !MainController::instance->AddPopViewNameHandle("TimelimitDressTip", false)) OnClickOffer();
  }
  void updateTime() {
    SetData();
    show(btn, port<DressPort>()->IsShowDressDiscount());
    cast<Seal>(btn)->time = Func::dateFormat("xx:xx", std::max<int64_t>(0, offerLasts()));
  }
};

class TimelimitDressTip : public UIViewController<> {
 public:
  Ref<CellItemList> dresses;
  Ref<Text> txt_info, txt_sex, txt_old_prices, txt_new_prices, txt_time, txt_btn_info;
  Ref<Button> btn_buy;

  void onStart() override { needs(btn_buy, this, &TimelimitDressTip::mayBuy); }
  void OnBeforeShow() override {
    const Ref<User_dress_discount> offer = port<DressPort>()->user_Dress_Discount;
    // Without an offer row becomes null. mayBuy, bHave and updateTime test for that before they
    // read it.
    row = offer ? DressPort::GetBaseDressDiscount.find(offer->discount) : nullptr;
    if (row) {
      dresses->setData(row->showaward);
      setText(txt_info, row->info);
      setText(txt_sex, wearers());
      setText(txt_old_prices, Func::NumAddUint(row->price));
    }
    // The view can be shown more than once. Without this, each showing would add another timer.
    cancelAll();
    every(1, &TimelimitDressTip::updateTime, 0);
  }
  void OnAfterHide() override {
    port<DressPort>()->bUpgradeShow = false;
    // The controller may already be gone when the view hides.
    if (MainController::instance) MainController::instance->PopViewNameHandle();
  }
  // Reads row without a test, so it may run only while mayBuy holds, which refuses a null row.
  void OnClickBtnBuy() {
    // The id is copied now, so the purchase stays with the offer that was tapped, even if row
    // changes while the question is open.
    const auto buy = [this, id = row->id] {
      if (tooFast(currTime, 3)) return;
      api(this, "Dress.buydress", {{"id", id}}, [this](const Json& reply) {
        showGained(reply);
        // Refreshes the labels at once instead of leaving them until the next tick.
        updateTime();
      });
    };
    askToBuy(CommonCellData(row->showaward).name, "spar:" + text(toInt(price())), {this, buy});
  }

 private:
  bool mayBuy(bool tell) const {
    // Ownership comes first, so that an owner is told so even after the offer has ended. The test
    // for a null row must come before price(), which reads it.
    if (bHave()) return unmet(tell, "Town/clothesOwned");
    if (!row || !port<DressPort>()->IsShowDressDiscount()) return unmet(tell, "Town/offerOver");
    return hasRubies(toInt(price()), tell);
  }
  // The discount is in tenths of the full price: 7 with a price of 300 gives 210. The label, the
  // question and the check for rubies all use toInt of this, so they agree on the amount.
  float price() const { return float(row->discount) * .1f * float(row->price); }
  // Reads the number after the first underscore and stops at the next character that is no digit:
  // "1_1203_1" gives 1203.
  static int dressOf(const std::string& award) { return std::atoi(award.c_str() + award.find('_') + 1); }
  std::string wearers() const {
    // One word for each award that is a known dress, in the order of the awards. Others are
    // skipped, and two dresses for the same sex repeat the word.
    std::vector<std::string> words;
    for (const std::string& award : split(row->showaward))
      if (const Ref<Base_dress> dress = DressPort::ListBaseDress.find(dressOf(award)))
        words.push_back(say(dress->sex == 1 ? "Town/forLords" : "Town/forLadies"));
    return join(words, "  ·  ");
  }
  bool bHave() const {
    // One owned dress is enough to count the whole offer as owned. A null row counts as not owned.
    return row && std::ranges::any_of(split(row->showaward),
                                      [](const std::string& award) { return port<DressPort>()->IsContainDressId(dressOf(award)); });
  }
  void updateTime() {
    const bool lasts = offerLasts() > 0;
    // After the end an owner sees no text here, since the button already says that the clothes are
    // owned.
    setText(txt_time, lasts ? say("Time/endsIn", Func::dateFormat("xx:xx", offerLasts())) : bHave() ? "" : say("Events/ended"));
    setText(txt_btn_info, bHave() ? say("Item/owned") : say("Popups/buy"));
    // 0 stands for no offer or clothes already owned, and empties the price line.
    const int rubies = row && !bHave() ? toInt(price()) : 0;
    sayPrice(txt_new_prices, rubies ? "spar:" + text(rubies) : "", rubies ? Func::NumAddUint(rubies) : "");
  }
  Ref<Base_dress_discount> row;
  // Starts at -3, so that the limit of three seconds does not hold up the first purchase.
  double currTime = -3;
};

DESCRIBE("TimelimitDressBtn", TimelimitDressBtn, void, btn, OnClickOffer);
DESCRIBE("TimelimitDressTip", TimelimitDressTip, ViewController, dresses, txt_info, txt_sex, txt_old_prices, txt_new_prices, txt_time,
         txt_btn_info, btn_buy, OnClickBtnBuy);

const WithMain offersClothes{WithMain::running, [] { putOnHud<TimelimitDressBtn>("DressOffer"); }};

}  // namespace
}  // namespace town

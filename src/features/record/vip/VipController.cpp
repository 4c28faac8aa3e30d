// The VIP screen: the player's level and today's box. Below, each level has a page with its privileges, prize and pack.
#include "data/Base_init.h"
#include "data/player/UserPort.h"
#include "data/player/VipPort.h"
#include "engine/core/answer.h"
#include "engine/interface/amounts.h"
#include "engine/interface/sparks.h"
#include "features/bag/sources/GetWayPortV2.h"
#include "net/api.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "stage/sound/SoundManager.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/popups/awards.h"
#include "ui/popups/buying.h"
#include "ui/screens.h"
#include "ui/tips/chain.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/openings.h"
#include "ui/views/renewal.h"

namespace record {
namespace {

bool showsVip0() { return port<Base_init>()->isShowVip0; }
// The lowest level the screen offers. Where level 0 is hidden, pages and boxes start at 1.
int lowestPage() { return showsVip0() ? 0 : 1; }
std::string privilegesOf(int lv) { return VipPort::powerOf(lv) ? VipPort::powerOf(lv)->info : ""; }
void toStore() { OpenUI("Charge"); }

// Asks the server for a prize, and shows it even if the screen has been closed.
void askForPrize(const char* request, const Json& parameters, Callback<> then) {
  // The request belongs to the VIP port instead of the screen, so the reply is still handled after
  // the screen has closed. Callers bind `then` to their own component.
  api(vips().get(), request, parameters, [then](const Json& reply) {
    if (reply.has("addWards")) tip()->ViewAwardList(reply["addWards"].text(), {}, {}, true);
    then();
  });
}

// The header: progress towards the next level, and today's box.
class VipLvView : public Component {
 public:
  Ref<Text> _vipLvText, _vipNextLvMoneyText, txtAwardInfo;
  Ref<Slider> _vipProgress;
  Ref<Button> contBox;
  Ref<Image> imgBox;

  void UpdateVipLv() {
    const int total = loadedPlayer()->spartotal;
    const Ref<Base_vip> next = VipPort::nextByCharge();
    // The level is derived from the next one to reach: if that is 5, the player is at 4. Null
    // means that the highest level is reached.
    setText(_vipLvText, say("Vip/mark") + text(next ? next->lv - 1 : VipPort::vipMax()));
    // The bar measures the total from 0, not from the previous level: 300 of 500 fills 0.6 and
    // leaves 200 to go.
    if (next) setPart(_vipProgress, float(total) / float(next->needspar), format("{0}/{1}", total, next->needspar));
    else setPart(_vipProgress, 1, say("Popups/atHighestLevel"));
    setText(_vipNextLvMoneyText,
            next ? say("Vip/toNext", shortNumber(next->needspar - total), next->lv) : say("Vip/atTop", shortNumber(total)));
    SetAwardBoxStatus();
  }
  void OnClickBox() {
    // A box that can't be opened now shows what it contains instead of sending a request.
    if (isGet) return showBoxContents(awardBox, txtAwardInfo->text);
    // The header is redrawn after the reply, so that the box's state comes from the port again.
    askForPrize("Vip.GetTodayPrizse", {}, {this, [this] { burst(imgBox), UpdateVipLv(); }});
  }

 private:
  void SetAwardBoxStatus() {
    // Where level 0 is hidden, a player at level 0 is shown the box of level 1 as a preview.
    const int level = std::max(VipPort::VipLv(), lowestPage());
    Ref<Base_vip_power> box;
    bool forEverybody = true;
    for (const Ref<Base_vip_power> row : Base_vip_power::table.all()) {
      if (row->award2.empty()) continue;
      // Stays true as long as the rows with a box are all for level 0. The text then names no
      // level.
      forEverybody &= row->lv == 0;
      // Picks the box of the highest level within reach: with boxes at 1, 3 and 5, level 4 gets
      // that of 3.
      if (row->lv <= level && (!box || row->lv > box->lv)) box = row;
    }
    show(contBox, bool(box));
    if (!box) return;
    // True for the preview. isGet is then set although nothing was opened, and the picture stays
    // that of a closed chest.
    const bool isClosed = VipPort::VipLv() < lowestPage();
    awardBox = box->award2;
    isGet = isClosed || vips()->boxOpened(box->lv);
    setText(txtAwardInfo, forEverybody ? say("Vip/dailyBoxForAll") : say("Vip/dailyBox", level));
    setPicture(imgBox, isGet && !isClosed ? "items/chest-plain-open" : "items/chest");
    sparkle(imgBox, !isGet);
  }
  std::string awardBox;
  bool isGet = true;  // true: the box can't be opened now
};

// One level's page.
class VipView : public Component {
 public:
  Ref<Text> m_VipLvPowerText, m_VipLvPowerText1, vipInfoText, txtLv, txtMoneyOld, txtMoney, txtBtnBuy;
  Ref<Button> m_LeftButton, m_RightButton, m_ReceiveButton, btnBuy;
  Ref<SceneObject> m_HasReceiveButton, vipAwardCont, buyCont;
  Ref<CellItemList> cellItemList, giftList;

  void onStart() override {
    // The prize level on show must lie between the lowest page and the player's level. The lower
    // bound matters because ShowVipUI can show the prize of level 0 while that level is hidden.
    needs(m_ReceiveButton, this,
          [this](bool tell) { return (nowAwardLv >= lowestPage() && nowAwardLv <= VipPort::VipLv()) || unmet(tell, "Vip/tooLow"); });
  }
  // -1 means that the screen chooses: the lowest level with a prize waiting, or else the player's
  // own.
  void ShowVipUI(int selectVip) {
    const int level = selectVip == -1 ? firstWithPrize() : selectVip;
    // Where level 0 is hidden, the privileges shown are one level ahead of the prize: level 3
    // gives the privileges of 4 with the prize of 3. At the highest level both are the same.
    turnTo(!showsVip0() && level < VipPort::vipMax() ? level + 1 : level, level);
  }
  void LeftButton() {
    // The arrows move from the level of the privileges and bring both halves to the same one: from
    // privileges 4 with prize 3, left leads to 3 and 3, right to 5 and 5.
    if (nowVipLv > lowestPage()) turnTo(nowVipLv - 1, nowVipLv - 1);
  }
  void RightButton() {
    if (nowVipLv < VipPort::vipMax()) turnTo(nowVipLv + 1, nowVipLv + 1);
  }
  void OnClickReceive() {
    // After the prize is taken, the page moves on to the next one waiting.
    askForPrize("Vip.GetVipPrize", {{"pIndex", nowAwardLv}}, {this, [this] { ShowVipUI(-1); }});
  }
  void OnClickBuy() {
    // Ignores quick repeated taps: after one at 100, another at 101 does nothing. The time is set
    // before the checks, so a refused attempt counts too.
    if (Singleton::curServerTime() - btime <= 1) return;
    btime = Singleton::curServerTime();
    const Ref<Base_vip_power> row = VipPort::powerOf(nowAwardLv);
    const Callback<> charge{forever(), [] { toStore(); }};
    // The level is checked before the purse. Either refusal offers the way to the store, and the
    // purchase question comes last.
    if (!row || VipPort::VipLv() < row->lv) return tip()->ViewAnswerGo(say("Vip/tooLow"), say("Vip/recharge"), charge);
    if (loadedPlayer()->spar < priceOf(*row)) return tip()->ViewAnswerGo(say("Purse/askStore"), say("Popups/go"), charge);
    // The level is captured with the question, so the purchase stays with this pack. The redraw
    // afterwards uses whichever prize level is on show by then.
    askToBuy(say("Vip/pack", row->lv), row->price,
             {this, [this, lv = row->lv] {
                askForPrize("Vip.giftBuy", {{"vipgift", lv}}, {this, [this] { ShowPrizes(nowAwardLv); }});
              }});
  }
  void redraw() { ShowPrizes(nowAwardLv); }

 private:
  static int priceOf(const Base_vip_power& row) { return as<int>(Json(Award2Dict(row.price).num)); }
  static int firstWithPrize() {
    // Sorted by level, so the first match is the lowest. Levels without a prize are skipped.
    for (const Ref<Base_vip_power> row : Base_vip_power::table.where("1 ORDER BY lv"))
      if (row->lv <= VipPort::VipLv() && !row->award.empty() && vips()->awardWaits(row->lv)) return row->lv;
    return VipPort::VipLv();
  }
  // infoLv drives the privileges, the arrows and the red dot, awardLv the prize and the pack. The
  // two can differ when ShowVipUI opens the page.
  void turnTo(int infoLv, int awardLv) {
    nowVipLv = infoLv;
    setText(m_VipLvPowerText, say("Vip/privileges", infoLv));
    setText(vipInfoText, privilegesOf(infoLv));
    allow(m_LeftButton, infoLv > lowestPage());
    allow(m_RightButton, infoLv < VipPort::vipMax());
    ShowPrizes(awardLv);
    redDot(m_ReceiveButton, "root/vip/v" + text(infoLv));
  }
  void ShowPrizes(int lv) {
    // Set before anything can return, because the receive button, the purchase and redraw read it.
    nowAwardLv = lv;
    const Ref<Base_vip_power> row = VipPort::powerOf(lv);
    show(vipAwardCont, row && !row->award.empty());
    show(buyCont, row && row->offersGift());
    // A level without a row has both areas hidden already, so their old contents don't matter.
    if (!row) return;
    setText(m_VipLvPowerText1, say("Vip/prize", lv));
    cellItemList->setData(row->award);
    // The mark and the button exclude each other: one of them is shown for each prize.
    show(m_HasReceiveButton, vips()->awardTaken(lv));
    show(m_ReceiveButton, !vips()->awardTaken(lv));
    if (row->offersGift()) SetBuyUI(*row);
  }
  void SetBuyUI(const Base_vip_power& row) {
    const bool bought = vips()->giftBought(row.lv);
    setText(txtLv, say("Vip/pack", row.lv));
    setText(txtMoneyOld, say("Vip/worth", Func::MoneyItemToIcon(row.origprice, 30)));
    // A pack already bought shows no price, and its button is locked below.
    sayPrice(txtMoney, bought ? "" : row.price, bought ? "" : withSeparators(text(priceOf(row))));
    giftList->setData(row.gift);
    setText(txtBtnBuy, bought ? say("Offer/bought") : say("Popups/buy"));
    allow(btnBuy, !bought);
  }
  int nowVipLv = 0, nowAwardLv = 1;
  int64_t btime = 0;
};

class VipDailyCellView : public Component {
 public:
  Ref<Text> vipLvText;
  Ref<CellItemList> prizesParent;
  Ref<Button> receiveBtn;

  void ShowCell(int vipLv) {
    // Without a row the level is still named, with an empty list of prizes.
    const Ref<Base_vip_power> row = VipPort::powerOf(vipLv);
    setText(vipLvText, say("Vip/mark") + text(vipLv));
    prizesParent->setData(row ? row->award2 : "");
    // Just the copy for the player's current level can be collected; the other is a preview.
    show(receiveBtn, vipLv == VipPort::VipLv());
    needs(receiveBtn, this, [](bool tell) {
      const Ref<User_vip> own = vips()->userVipPower;
      // Without VIP data the button counts as unmet, the same as when today's box has been taken.
      return (own && !own->dailyGet) || unmet(tell, "Card/collected");
    });
  }
  void ClickReceiveButton() {
    api(this, "Vip.GetTodayPrizse", {}, [] {});
  }
};

// Today's box beside that of the next level.
class VipDailyView : public Component {
 public:
  Ref<VipDailyCellView> cell;

  void ShowDailyView() {
    // Registered on each opening, so that the view can draw itself again when its data changes.
    renewBy(*this, {this, &VipDailyView::ShowDailyView});
    object().setActive(true);
    // Leaves room for the second box: with 15 as the highest level, a player at 15 sees 14 and 15,
    // one at 3 sees 3 and 4.
    const int first = std::min(VipPort::VipLv(), VipPort::vipMax() - 1);
    showCopies(cell, std::vector{first, first + 1}, [](VipDailyCellView& copy, int lv, int) { copy.ShowCell(lv); });
  }
  void OnClickClose() { object().setActive(false); }
};

class VipController : public ViewController {
 public:
  Ref<VipLvView> _vipLvView;
  Ref<VipView> _vipView;
  Ref<VipDailyView> dailyView;

  void OnBeforeShow() override {
    const Ref<VipSelectType> asked = GetPinelineData().as<VipSelectType>();
    _vipLvView->UpdateVipLv();
    // Without a requested level, -1 lets the page choose.
    _vipView->ShowVipUI(asked ? asked->selectVip : -1);
    // Both ports are watched while the screen is shown, since the purse and total come from one
    // and the prizes from the other. OnBeforeHide must undo both.
    port<UserPort>()->onValueChanged.addOnce(this, &VipController::UserValueChange);
    vips()->onValueChange.addOnce(this, &VipController::UserValueChange);
  }
  void OnBeforeHide() override {
    port<UserPort>()->onValueChanged.removeAll(this);
    vips()->onValueChange.removeAll(this);
  }
  // If the store is already open, closing this screen is enough to return to it.
  void ClickCharge() { UIViewManager::HasPanelActiv("Charge") ? CloseUI("VIP") : toStore(); }  // the player may have come from there
  void OnClickDaily() { dailyView->ShowDailyView(); }

 private:
  void UserValueChange() {
    _vipLvView->UpdateVipLv();
    // redraw keeps the page the player has turned to; ShowVipUI would jump away from it with each
    // change.
    _vipView->redraw();
  }
};

// Shown when a purchase has raised the VIP level.
class VipLvUpSucceed : public ViewController {
 public:
  Ref<Text> vipLvText, txtContent;

  void OnBeforeShow() override {
    holdBack(*this);
    SoundManager::PlayKeySound2D("VipUp", {.busName = "UI"});
    setText(vipLvText, say("Vip/mark") + text(VipPort::VipLv()));
    setText(txtContent, privilegesOf(VipPort::VipLv()));
  }
};

DESCRIBE("zelq.ui.vip.VipLvView", VipLvView, void, _vipLvText, _vipNextLvMoneyText, txtAwardInfo, _vipProgress, contBox, imgBox,
         OnClickBox);
DESCRIBE("zelq.ui.vip.VipView", VipView, void, m_VipLvPowerText, m_VipLvPowerText1, vipInfoText, txtLv, txtMoneyOld, txtMoney, txtBtnBuy,
         m_LeftButton, m_RightButton, m_ReceiveButton, btnBuy, m_HasReceiveButton, vipAwardCont, buyCont, cellItemList, giftList,
         LeftButton, RightButton, OnClickReceive, OnClickBuy);
DESCRIBE("zelq.ui.vip.VipDailyCellView", VipDailyCellView, void, vipLvText, prizesParent, receiveBtn, ClickReceiveButton);
DESCRIBE("zelq.ui.vip.VipDailyView", VipDailyView, void, cell, OnClickClose);
DESCRIBE("zelq.ui.vip.VipController", VipController, ViewController, _vipLvView, _vipView, dailyView, ClickCharge, OnClickDaily);
DESCRIBE("zelq.ui.vip.VipLvUpSucceed", VipLvUpSucceed, ViewController, vipLvText, txtContent);

// Answers the opposite question: a level counts as taken unless its prize is reported as waiting.
static const Answer tellsTakenGifts{bag::vipGiftTaken, [](int lv) { return !vips()->awardWaits(lv); }};

}  // namespace
}  // namespace record

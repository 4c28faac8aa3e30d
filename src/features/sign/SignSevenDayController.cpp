// The sign-in page: seven days for new players, and seven that repeat. It also leads to the calendars of the week and the month.
#include "data/OpenFunc.h"
#include "data/Port_TipModule.h"
#include "data/columns.h"
#include "features/recharge/DayCell.h"
#include "features/recharge/selling.h"
#include "features/sign/givingWay.h"
#include "features/sign/ports.h"
#include "shell/MainController.h"
#include "ui/popups/pieces.h"
#include "ui/tips/chain.h"

namespace sign {
namespace {

// Shows one of two calendars, chosen by type. Switching asks the server for that calendar, and
// SetDataUI() then stores the reply and redraws from it. Here sign_day is the calendar's current
// day and shown the day whose gift is on view; both count from 1, while list counts from 0.
class SignSevenDayController : public ViewController {
 public:
  static inline Ref<SignSevenDayController> Instance;
  // Moves forward from notYet to givesWay to cameBack and is reset when the page opens, so the
  // page steps aside at most once per opening.
  enum { notYet, givesWay, cameBack } isReadyShow = notYet;
  Ref<TabController> calendars;
  Ref<recharge::DayCell> day;
  Ref<Figure> iconCard;
  Ref<CommonCell> cell;
  Ref<Image> imgAd;
  Ref<Text> txt_title, txt_awardName, txtAdTitle, txtContent;
  Ref<Button> btnSign;

  void OnBeforeShow() override {
    holdBack(*this);
    Instance = this;
    isReadyShow = notYet;
    const Ref<Port_SignWeek> week = port<Port_SignWeek>();
    week->ChangeValue.addOnce(this, &SignSevenDayController::ChangeValue);
    type = week->GetSignType();
    calendars->SetShowHide(newcomer, !week->sevenDaysDone());
    calendars->OnSwitchTab(type);
    OnSwitchPage(type);
  }
  void OnSwitchPage(int page) {
    type = page;
    // Making the two equal tells SetDataUI() that the player hasn't picked a day, so it goes to
    // the current day of the new calendar.
    shown = sign_day;
    renew();
  }
  void renew() override {
    // A reply that arrives after the player has switched to the other calendar is dropped, or it
    // would fill the wrong page.
    api(this, "SignWeek.open", {{"type", type}}, [this, page = type](const Json& reply) { page == type ? SetDataUI(reply) : void(); });
  }
  void OnClick_Sign() {
    // Day 1 is list[0]. Status 2 means already signed and 1 ready to sign; with any other status
    // the press does nothing.
    const Json& status = list[sign_day - 1]["status"];
    if (status == 2) return tip()->ViewSys(say("Week/signedToday"));
    if (status != 1) return;
    api(this, "SignWeek.sign", {{"type", type}}, [this, page = type](const Json& reply) {
      // The award is shown even if the player has switched calendars meanwhile; just the redraw
      // depends on the page.
      tip()->ViewAwardList_BOX(reply["addWards"].text());
      if (page == type) SetDataUI(reply);
    });
  }
  void OnClickMonthly() { OpenUI("SignMthPanel"); }
  void OnClickWeekly() { OpenUI("SignDayPanel"); }
  void OnClickClose() {
    tip()->StartLoginShowTip("SignSevenDay");
    CloseUI("SignSevenDay");
  }

 private:
  enum { newcomer, everyDay };

  void ChangeValue() {
    if (!object().active() || type != newcomer || !port<Port_SignWeek>()->sevenDaysDone()) return;
    calendars->hide(newcomer);
    // The type is read again, because a page switch during hide() would already have sent the
    // request.
    if (type == newcomer) OnSwitchPage(everyDay);
  }
  void SetDataUI(const Json& reply) {
    // Keeps the old day for the comparison below: if day 3 was current and shown, a reply with day
    // 4 moves on to 4, but a player who reads day 5 stays there.
    const int before = std::exchange(sign_day, as<int>(reply["sign_week"]["sign_day"]));
    list = reply["sign_week"]["list"];
    // Takes the first day from the current one on that has a picture. If there is none, the null
    // entry clears the picture and both texts.
    const auto advertised = std::ranges::find_if(
        list.items(), [&](const Json& each) { return as<int>(each["day"]) >= sign_day && !each["pic"].text().empty(); });
    SetUIInfo(advertised == list.items().end() ? Json() : *advertised);
    select(shown == before ? sign_day : shown);  // if the player reads another day's gift, that stays
  }
  void SetUIInfo(const Json& entry) {
    // The info field is text that holds a document of its own, so it has to be parsed before its
    // title and content can be read.
    const Json info = documentIn(entry["info"].text());
    setPicture(imgAd, entry.isNull() ? "" : "icon/sign/" + entry["pic"].text());
    setText(txtAdTitle, info["title"].text());
    setText(txtContent, info["content"].text());
  }
  // In the everyDay calendar a press on the current day signs at once; for newcomers it just shows
  // the gift, and btnSign does the signing.
  void ClickCell(int number) { type == everyDay&& number == sign_day ? OnClick_Sign() : select(number); }
  void select(int chosen) {
    shown = chosen;
    std::vector<recharge::PrizeDay> days;
    for (const Json& entry : list.items()) {
      const int number = as<int>(entry["day"]);
      days.push_back({say("Offer/dayNumber", number),
                      entry["award"].text(),
                      as<int>(entry["status"]),
                      {this, [this, number] { ClickCell(number); }},
                      "",
                      number == chosen});
    }
    showCopies(day, days);
    // This is about the current day, not the chosen one, which is enough because the button shows
    // only when the two are the same.
    const bool isSigned = list[sign_day - 1]["status"] == 2;
    show(btnSign, chosen == sign_day);
    Func::SetGrey(btnSign, isSigned);
    setText(btnSign->label, say(isSigned ? "Week/signedToday" : "Week/signIn"));
    setText(txt_title, say("Week/giftOfDay", chosen));
    SetAward(list[chosen - 1]["award"].text());
  }
  void SetAward(const std::string& award) {
    // An empty award leaves the previous gift on view.
    if (award.empty()) return;
    const Ref<CommonCellData> shown = make<CommonCellData>(Any(award));
    // A hero appears as a portrait instead of a cell. Prizes that start with pf_ don't match p_
    // and stay in the cell.
    const bool isHero = award.starts_with("p_");
    cell->Data(shown);
    show(cell, !isHero);
    recharge::showPortrait(iconCard, isHero ? as<int>(Json(Award2Dict(award).id)) : 0);
    showName(txt_awardName, shown->name, shown->quality);
  }

  Json list;
  int type = newcomer, sign_day = -1, shown = -1;
};

// The name has to match the one that OnClickClose() passes to StartLoginShowTip(). The port is
// tested first, since the condition may run before it exists.
const LoginPopup signGreeting{"SignSevenDay",
                              [] {
                                return port<Port_SignWeek>() && port<Port_SignWeek>()->IsSignToday() && !isTeach() &&
                                       OpenFunc::IsOpen(BtnFuncCellType::d登录礼包) &&
                                       port<Port_TipModule>()->IsModelOpen("sign", "greets");
                              },
                              [] { MainController::instance ? MainController::instance->OnClickOpenSign(true) : void(); }};

}  // namespace

void giveWay() {
  const Ref<SignSevenDayController> gift = SignSevenDayController::Instance;
  // Any state but notYet means that the page has already stepped aside since it opened, so it
  // stays as it is.
  if (!gift || !gift->object().active() || gift->isReadyShow != gift->notYet) return;
  gift->isReadyShow = gift->givesWay;
  show(gift, false);
}

void comeBack() {
  const Ref<SignSevenDayController> gift = SignSevenDayController::Instance;
  // Without an earlier giveWay() there is nothing to bring back, so a stray call does nothing.
  if (!gift || gift->isReadyShow != gift->givesWay) return;
  gift->isReadyShow = gift->cameBack;
  if (gift->view->viewState == ViewState::Show) show(gift, true);  // else it was closed in the meantime
}

DESCRIBE("zelq.ui.sign.SignSevenDayController", SignSevenDayController, ViewController, calendars, day, iconCard, cell, imgAd, txt_title,
         txt_awardName, txtAdTitle, txtContent, btnSign, OnSwitchPage, OnClick_Sign, OnClickMonthly, OnClickWeekly, OnClickClose);

}  // namespace sign

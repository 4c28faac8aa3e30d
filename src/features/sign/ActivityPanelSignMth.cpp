/*
 * Shows the current month's sign-in calendar and sends the requests to sign, to pay for a missed
 * day and to call the month's hero. setData() starts it: it listens to the sign-in record, sends a
 * request and lets rebuild() repaint everything from the record. Signing doesn't repaint by
 * itself, but relies on the record's change event. The server's date decides which month and days
 * are shown.
 */
#include "features/sign/ActivityPanelSignMth.h"

#include "data/activities/IActivityData.h"
#include "data/heroes/HeroProgress.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "data/player/VipPort.h"
#include "features/recharge/selling.h"
#include "services/Singleton.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/func/Func.h"
#include "ui/popups/pieces.h"
#include "ui/tips/chain.h"

namespace sign {
namespace {

class SignMthPanel : public ViewController {
 public:
  Ref<ActivityPanelSignMth> currPanel;
  void renew() override { currPanel->setData(); }
};

}  // namespace

DESCRIBE("zelq.ui.sign.ActivityPanelSignMth", ActivityPanelSignMth, void, tbView, chests, hero, txtNextTime, txtSigned, txtPrice, btnSign,
         btnMakeUp, btnCall, setData, OnClickSign, onClickBSignSpar, OnClickCallHero, OnClickOpenHelp);
DESCRIBE("zelq.ui.sign.SignMthPanel", SignMthPanel, ViewController, currPanel);

static Ref<User_sign> record() { return port<Port_sign>()->data; }
static bool isSignToday() { return record()->daysTime >= todayNumber(); }
// It stays false until today is signed. On the 12th with 9 days signed, 12 > 9, so 3 days were
// missed.
static bool missedDays() { return isSignToday() && todayNumber() % 100 > record()->mthSignNum; }
static int makeUpsLeft() { return (Base_vip::ofPlayer() ? Base_vip::ofPlayer()->signNum : 0) - record()->signNum; }

static int64_t nextMonth() {
  const DateTime now = Func::GetTime(Singleton::curServerTime());
  // In December 12 / 12 adds a year and 12 % 12 + 1 gives month 1; in May the year stays and the
  // month becomes 6.
  return IActivityData::realmTimer(format("{0}-{1}-1 00:00:00", now.year + now.month / 12, now.month % 12 + 1));
}

static int makeUpPrice() {
  int price = 0;
  for (const Ref<Base_sign_price> row : Base_sign_price::table.all()) {
    price = row->spar;
    // After 2 paid days the row with num 3 sets the price. If no row matches, the last one's price
    // stays, so the order of the table matters.
    if (row->num == record()->signNum + 1) break;
  }
  return price;
}

void ActivityPanelSignMth::setData() {
  holdBack(*this);
  port<Port_sign>()->onValueChanged.addOnce(this, &ActivityPanelSignMth::rebuild);
  api(this, "Sign.resetData", Json::members({}), &ActivityPanelSignMth::rebuild, false);
  countdown(txtNextTime, nextMonth(), renewsPage, {"d/h/m/s", say("Time/endsIn", "{0}")});
}

recharge::PrizeDay ActivityPanelSignMth::dayOf(const Base_sign& row) {
  const int status = record()->GetStatusDaysBuyMth(row.day);
  const std::vector<std::string> vipDay = split(row.property);
  // A property of two or more parts overrides the prize: its first part is shown as the prize and
  // its second goes into the note.
  recharge::PrizeDay day{say("Events/day", row.day), vipDay.size() > 1 ? vipDay[0] : row.prize};
  day.note = vipDay.size() > 1 ? say("Events/vipTwice", vipDay[1]) : "";
  day.state = status == 1 || status == 4 ? day.taken : day.later;
  // Marks the next day to sign: with 9 signed, that is day 10. Once today is signed, it is marked
  // only if a day was missed and a paid one is left.
  day.chosen = !status && row.day == record()->mthSignNum + 1 && (!isSignToday() || (makeUpsLeft() > 0 && missedDays()));
  // The days share one handler, since a press signs the next day in order, whichever cell was
  // pressed.
  if (!isSignToday() || record()->GetHasBuLingBuyMth()) day.pressed = {this, &ActivityPanelSignMth::OnClickSign};
  return day;
}

void ActivityPanelSignMth::rebuild() {
  if (!record()) return;
  // 20230214 / 100 % 100 gives month 2, and the moment before next month falls on the 28th, so row
  // 29 is left out.
  const int month = todayNumber() / 100 % 100, lastDay = Func::GetTime(nextMonth() - 1).day;  // the table's February has 29 days
  std::vector<recharge::PrizeDay> days;
  heroOfMonth = 0;
  for (const Ref<Base_sign> row :
       Base_sign::monthTable.where([=](const Base_sign& each) { return each.month == month && each.day <= lastDay; })) {
    days.push_back(dayOf(*row));
    // The first prize that starts with pf_ decides the hero; later ones are ignored.
    if (!heroOfMonth && row->prize.starts_with("pf_")) heroOfMonth = as<int>(Json(Award2Dict(row->prize).id));
  }
  showList<recharge::DayCell>(tbView, days);
  // Scrolls at the first rebuild alone, so that later ones don't move the list under the player.
  // Positions count from 0, so mthSignNum is the next day's; with 31 of 31 signed it is capped at
  // 30.
  if (std::exchange(isaWake, false)) tbView->showItem(std::min(record()->mthSignNum, int(days.size()) - 1));
  recharge::showPortrait(hero, heroOfMonth);
  setText(txtSigned, say("Week/signedDays", record()->mthSignNum, days.size()));
  sayPrice(txtPrice, "spar:" + text(makeUpPrice()), say("Week/makeUp", Func::MoneyItem2Icon("spar") + text(makeUpPrice())));
  const bool isDue = !isSignToday() || record()->GetHasBuLingBuyMth();
  setText(btnSign->label, say(isDue ? "Week/signIn" : "Week/signed"));
  allow(btnSign, isDue);
  show(btnMakeUp, missedDays());
  // Looks the hero up at each call, so the rule below judges the current number of shards, not the
  // one at the time of the rebuild.
  const auto owned = [hero = heroOfMonth] { return port<PetPort>()->GetUserPetPID(hero); };
  show(btnCall, heroOfMonth && !HeroProgress::IsPetUserHave(owned()));
  needs(btnCall, this,
        [owned](bool tell) { return (owned() && owned()->card >= owned()->BasePet()->need) || unmet(tell, "Week/lacksShards"); });
  // With no paid days left the button still works below the highest VIP level, because
  // onClickBSignSpar() then offers the way to the VIP screen.
  needs(btnMakeUp, this, [](bool tell) { return makeUpsLeft() > 0 || !VipPort::CheckVipMax() || unmet(tell, "Week/noMoreMakeUps"); });
}

void ActivityPanelSignMth::send(const char* request, const Json& parameters) {
  api(this, request, parameters, [this](const Json& reply) {
    if (showGained(reply)) currTime = 0;
  });
}

void ActivityPanelSignMth::OnClickSign() {
  // A further press is dropped until the server's clock has moved on.
  if (!record() || Singleton::curServerTime() <= curTime_sign) return;
  curTime_sign = Singleton::curServerTime();
  // Today's signing goes first; the waiting second half of a prize is requested by a later press,
  // when today is already signed.
  if (!isSignToday()) send("Sign.signMonthDays", {{"addSign", 0}});
  else if (record()->GetHasBuLingBuyMth()) send("Sign.suppleSignMonth", Json::members({}));
}

void ActivityPanelSignMth::onClickBSignSpar() {
  if (makeUpsLeft() < 1) return tip()->ViewAnswerGo(say("Week/vipForMore"), say("Vip/raise"), {forever(), [] { OpenUI("VIP"); }});
  if (!hasRubies(makeUpPrice())) return;
  // The payment is for the next unsigned day in order, not for the date that was missed: with 9
  // signed, it asks about day 10. The time check waits for the answer, so opening the question and
  // leaving it starts no delay.
  tip()->ViewAnswer(say("Week/askMakeUp", record()->mthSignNum + 1, makeUpPrice()), {this, [this] {
                                                                                       if (!tooFast(currTime, 3))
                                                                                         send("Sign.signMonthDays", {{"addSign", 1}});
                                                                                     }});
}

void ActivityPanelSignMth::OnClickOpenHelp() { tip()->ViewExplain(50); }

void ActivityPanelSignMth::OnClickCallHero() {
  recharge::holdTitles(*this);
  // The hero is copied at the press, because rebuild() sets heroOfMonth again before the popup
  // reads it.
  api(this, "Composite.SynthesisPet", {{"pid", heroOfMonth}}, [this, hero = heroOfMonth] {
    rebuild();
    OpenUI("CallHero", {.parent = container(Layer::FrontTop), .data = hero});
  });
}

}  // namespace sign

// The bank: the player deposits rubies overnight, or for seven days that each pay. Only one kind of deposit is possible at a time.
#include "data/activities/Port_Activity.h"
#include "engine/interface/amounts.h"
#include "features/events/badges/centre.h"
#include "features/events/games/common.h"
#include "services/Singleton.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace events {
namespace {

// Chooses an amount in steps of the smallest deposit, by two buttons or from a list.
class BankAmount : public Component {
 public:
  Ref<Text> txt_coin;
  Ref<Dropdown> dropDown;
  Ref<Button> btnLess, btnMore;
  // Runs at the end of each choose, also when offer calls it. ActivityPanelBank uses this to
  // redraw the earnings for the new amount.
  Callback<> changed;
  // The chosen amount in rubies, kept in step with the dropdown by choose.
  int coin = 0;

  void offer(const Json& terms, int deposited) {
    _minSpar = as<int>(terms["minSpar"]);
    // With maxSpar 1000, 300 deposited and minSpar 200, 700 / 200 gives 3 steps: 200, 400 and 600.
    // The remainder of 100 is not offered. A minSpar of 0 gives no steps and avoids a division by
    // zero.
    const int steps = _minSpar ? (as<int>(terms["maxSpar"]) - deposited) / _minSpar : 0;
    dropDown->options.clear();
    for (int i = 1; i <= steps; ++i) dropDown->options.push_back(text(i * _minSpar));
    setInteractable(dropDown, steps > 0);
    // The list may have become shorter, so even a kept choice goes through choose, which limits
    // it.
    choose(Asking::isUnseen() ? dropDown->value : 0);
  }
  // Both the dropdown and the two buttons end here, so that the value, coin, the buttons and the
  // price always change together.
  void choose(int option) {
    // The order of min and max matters: with an empty list the inner min gives -1, and the outer
    // max turns it into 0.
    dropDown->value = std::max(0, std::min(option, int(dropDown->options.size()) - 1));
    coin = (dropDown->value + 1) * _minSpar;
    allow(btnLess, dropDown->value > 0);
    allow(btnMore, dropDown->value + 1 < std::ssize(dropDown->options));
    sayPrice(txt_coin, "spar:" + text(coin), rubiesText(coin));
    changed();
  }
  // Needs no check of its own, because choose keeps the result within the list.
  void ChangeCoin(int by) { choose(dropDown->value + by); }

 private:
  int _minSpar = 0;
};

// One day of the seven.
struct UserActivityBank {
  int id = 0, status = 0;  // status 1: can be collected, 2: collected
  float earnings = 0;
};

class ActivityCellBank : public Component {
 public:
  Ref<Text> titleTxt, earningsTxt;
  Ref<Cell> img_bg_item;
  Ref<Button> BtnGetPrize;
  Callback<> collect;

  void Data(const UserActivityBank& day) {
    setText(titleTxt, say("Games/bankDay", day.id));
    setText(earningsTxt, say("Games/bankEarnings", withSeparators(decimals(day.earnings, 2))));
    img_bg_item->picture = day.id < 7 ? "items/ball-magenta" : "items/chest-open";
    // The quality rises every two days: days 1 and 2 get 1, days 3 and 4 get 2, days 5 and 6 get
    // 3. Day 7 isn't reduced by one and jumps to 1 + 4 = 5.
    img_bg_item->quality = theme::Quality(1 + (day.id + 1) / 2 - (day.id < 7));
    img_bg_item->state = day.status == 2 ? Cell::taken : day.status == 1 ? Cell::chosen : Cell::normal;
    show(BtnGetPrize, day.status != 2);
    // Only status 1 can be collected. The condition is copied here, so a new status takes effect
    // when Data runs again.
    needs(BtnGetPrize, this, [due = day.status == 1](bool tell) { return due || unmet(tell, "Events/nothingYet"); });
  }
  void getSpar() { collect(); }
};

// Works on the player's bank record in Port_Activity, which redraw reads anew after each request.
// A type number tells the deposits apart in both requests: 0 for overnight, 1 for the seven days.
// Changing an amount redraws only the matching earnings, through BankAmount::changed.
class ActivityPanelBank : public Component {
 public:
  Ref<Text> titleTxt, titleTxt7, depositTxt, timeTxt, timeActivityTxt, txtGetOnceSpar;
  Ref<BankAmount> once, seven;
  Ref<ActivityCellBank> day;
  Ref<Box> firstContDay1, firstContDay7;
  Ref<Button> btnSaveOnce, btnGetOnce, btnSaveSeven;

  void setData();
  void deposit();
  void depositOnce();
  void OnClickGet();

 private:
  static Ref<User_activityBank> bank() { return port<activities::Port_Activity>()->userBank; }
  // The terms in the player's own record come before those of the plan, so the plan counts only as
  // long as the record has no "minSpar". Both this and jone need a bank record to be there.
  const Json& jseven() const {
    return bank()->propertyDataSeven().has("minSpar") ? bank()->propertyDataSeven() : plan->propertyDataSeven();
  }
  const Json& jone() const { return bank()->propertyDataOnce().has("minSpar") ? bank()->propertyDataOnce() : plan->propertyDataOnce(); }
  static int64_t getTime();
  bool isFull() const { return bank()->deposit >= as<int>(jseven()["maxSpar"]); }
  // Returns whether the seven days are over. The player can start again in the event's next round.
  static bool isClosed() { return bank()->deposit > 0 && !bank()->status.empty() && bank()->status.back() != "0"; }
  void redraw();
  void showDays();
  void showPayout();
  void showTimes();
  void send(int type, int amount);
  void collect(int type, int index);

  // Set by setData before anything is drawn, because the terms fall back on it.
  Ref<Base_plan> plan;
};

void ActivityPanelBank::setData() {
  plan = activities::NewRealm::planOf(activities::ActivityType::Bank);
  if (!plan) {
    tip()->ViewSys(say("Events/notRunning"));
    return destroy(Ref<SceneObject>(&object()));
  }
  setText(titleTxt, say("Games/overnight"));
  setText(titleTxt7, say("Games/sevenDays"));
  // Both callbacks must be in place before the first redraw, because offer runs them, and redraw
  // has no other call that shows the earnings.
  once->changed = {this, &ActivityPanelBank::showPayout};
  seven->changed = {this, &ActivityPanelBank::showDays};
  // Any seven-day deposit rules out an overnight one; the message depends on whether the seven
  // days are over. Without a record the button is allowed, and depositOnce does its own check.
  needs(btnSaveOnce, this, [](bool tell) {
    if (!bank() || bank()->deposit == 0) return true;
    return unmet(tell, isClosed() ? say("Games/bankClosed") : say("Games/oneDeposit"));
  });
  // The first reason that applies gives the message: an overnight deposit, then the end of the
  // seven days, then the maximum.
  needs(btnSaveSeven, this, [this](bool tell) {
    if (!bank()) return true;
    if (bank()->onceDeposit > 0) return unmet(tell, "Games/oneDeposit");
    return (!isClosed() || unmet(tell, "Games/bankClosed")) && (!isFull() || unmet(tell, "Games/bankFull"));
  });
  needs(btnGetOnce, this, [](bool tell) { return !bank() || Singleton::curServerTime() >= getTime() || unmet(tell, "Events/nothingYet"); });
  api(this, "Plan.get", {{"pid", plan->id}}, &ActivityPanelBank::redraw, false);
}

// Returns the midnight after the first deposit.
int64_t ActivityPanelBank::getTime() {
  const DateTime first = Func::GetTime(bank()->firstTime);
  // A first deposit at 21:15:30 goes back 76530 seconds to the start of that day and then forward
  // 86400, which is 2:44:30 after the deposit.
  return bank()->firstTime - first.hour * 3600 - first.minute * 60 - first.second + 86400;
}

// Draws everything from the record, and serves as the handler for the plan and for deposits. It
// does nothing without a record, since the methods below use it unchecked.
void ActivityPanelBank::redraw() {
  if (!bank()) return;
  const bool overnight = bank()->onceDeposit > 0;
  // The overnight amount may go up to the full maximum, while the seven-day amount is limited to
  // what the earlier deposits leave. These calls also run showPayout and showDays.
  once->offer(jone(), 0);
  seven->offer(jseven(), bank()->deposit);
  show(once, !overnight);
  show(btnSaveOnce, !overnight);
  show(btnGetOnce, overnight);
  // Each kind of deposit greys out the box of the other.
  setGrey(firstContDay1, bank()->deposit > 0);
  setGrey(firstContDay7, overnight);
  seven->object().box->interactable = !overnight;
  setText(depositTxt, say("Games/deposited", rubiesText(bank()->deposit)));
  showTimes();
  events::lookedAtBank();
}

// Shows what each day pays or, without a deposit, what the chosen amount would bring.
void ActivityPanelBank::showDays() {
  const std::vector<float> rates = listOf<float>(jseven()["getSpar"]);
  // Gives 0 for days that the list doesn't reach, so a record with fewer entries than there are
  // rates still fills all the days.
  const auto entry = [](const std::vector<std::string>& list, size_t i) { return i < list.size() ? as<int>(Json(list[i])) : 0; };
  // An existing deposit takes precedence over the amount now chosen, so changing the choice then
  // leaves the table as it is.
  const int amount = bank()->deposit > 0 ? bank()->deposit : seven->coin;
  std::vector<UserActivityBank> userBankList;
  for (size_t i = 0; i < rates.size(); ++i) {
    // An award of at least 1 in the record is shown as it stands. Otherwise the day is worked out:
    // a rate of 0.25 on 1000 rubies shows 250.
    const int award = entry(bank()->awards, i);
    userBankList.push_back({int(i) + 1, entry(bank()->status, i), award >= 1 ? float(award) : rates[i] * float(amount)});
  }
  showCopies(day, userBankList, [this](ActivityCellBank& cell, const UserActivityBank& row, int index) {
    cell.Data(row);
    // The request carries the position in the list, while the cell shows the id, which is one
    // higher.
    cell.collect = {this, [this, index] { collect(1, index); }};
  });
}

void ActivityPanelBank::showPayout() {
  const int amount = bank()->onceDeposit > 0 ? bank()->onceDeposit : once->coin;
  // The payout is the deposit plus its earnings: 1000 rubies at a rate of 0.25 show 1000 + 250 =
  // 1250.
  setText(txtGetOnceSpar, rubiesText(amount + toInt(as<float>(jone()["getSpar"]) * float(amount)), 36));
}

void ActivityPanelBank::showTimes() {
  setText(timeTxt, "");
  // getTime is asked only if there is an overnight deposit. Otherwise the end is 0, and with no
  // time left the text stays empty.
  countdown(timeTxt, bank()->onceDeposit > 0 ? getTime() : 0, renewsPage,
            [](int64_t left) { return left ? say("Games/bankTimeLeft", Func::dateFormat("h:m:s", left)) : std::string(); });
  // More than 86400 seconds are shown through dateFormatDay; exactly one day or less appears as
  // hours, minutes and seconds.
  countdown(timeActivityTxt, port<activities::Port_Activity>()->bankTime, renewsPage, [](int64_t left) {
    return left ? say("Games/bankTimeLeft", left > 86400 ? Func::dateFormatDay(left) : Func::dateFormat("h:m:s", left))
                : say("Events/ended");
  });
}

void ActivityPanelBank::send(int type, int amount) {
  api(this, "Activity_bank.Desposit", {{"addSpar", text(amount)}, {"type", type}}, &ActivityPanelBank::redraw);
}

void ActivityPanelBank::deposit() {
  // The button's condition lets a click through while there is no record, so the check is needed
  // here, as in depositOnce.
  if (bank()) send(1, seven->coin);
}

void ActivityPanelBank::depositOnce() {
  if (bank()) send(0, once->coin);
}

// The overnight deposit has a single payout, so the day is always 0.
void ActivityPanelBank::OnClickGet() { collect(0, 0); }

void ActivityPanelBank::collect(int type, int index) {
  // Draws the new state first and then shows the gain.
  const auto paid = [this](const Json& reply) { redraw(), showGained(reply); };
  api(this, "Activity_bank.GetAward", {{"day", index}, {"type", type}}, paid);
}

}  // namespace

DESCRIBE("zelq.ui.activity.BankAmount", BankAmount, void, btnLess, txt_coin, dropDown, btnMore, choose, ChangeCoin);
DESCRIBE("zelq.ui.activity.ActivityCellBank", ActivityCellBank, void, titleTxt, img_bg_item, earningsTxt, BtnGetPrize, getSpar);
DESCRIBE("zelq.ui.activity.ActivityPanelBank", ActivityPanelBank, void, titleTxt, titleTxt7, depositTxt, timeTxt, timeActivityTxt,
         txtGetOnceSpar, once, seven, day, firstContDay1, firstContDay7, btnSaveOnce, btnGetOnce, btnSaveSeven, setData, deposit,
         depositOnce, OnClickGet);

}  // namespace events

// The weekly sign-in: a gift for each day on which the player signs in. Some sign-ins of a week pay double, such as the third.
#include <algorithm>

#include "data/player/UserPort.h"
#include "features/sign/ports.h"
#include "net/api.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/blocks.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace town {
namespace {

using sign::Port_sign;

// Uses the server's time, not the device's. Monday, 1, gives 7 % 7 + 1 = 1; Sunday, 0, gives 6 % 7
// + 1 = 7.
int weekdayToday() { return (Func::GetTime(Singleton::curServerTime()).weekday() + 6) % 7 + 1; }  // Sunday is 7
// Reads the sign-in data without a check, as daysSigned does, so callers must make sure that it is
// loaded.
bool hasSigned(int day) { return port<Port_sign>()->data->GetStatusDaysBuyDay(day) > 0; }
int daysSigned() {
  return int(std::ranges::count_if(port<Port_sign>()->data->daysStatus(), [](const std::string& state) { return state != "0"; }));
}

bool isDue(int day) { return day == weekdayToday() && !hasSigned(day); }
Ref<CommonCellData> giftOf(const Base_sign& row) {
  // property replaces prize only if it splits into two or more parts. In both cases the first part
  // is the gift.
  return make<CommonCellData>(split(split(row.property).size() > 1 ? row.property : row.prize).at(0));
}

// The day's cell and the panel's button both come here and share one time stamp, so the limit of
// five seconds covers them together.
void signToday() {
  static double currTime = -5;
  if (tooFast(currTime, 5)) return;
  api(port<Port_sign>().get(), "Sign.signDays", Json::members({}), [](const Json& reply) { showGained(reply); });
}

class SignDayCell : public UIDataController<Base_sign> {
 public:
  Ref<Text> txtDay, txtState;
  Ref<CommonCell> cell;
  Ref<SceneObject> selectObj, isSignObj;

  void UpdateUI() override {
    const int day = Data()->day;
    const int ago = weekdayToday() - day;
    // ago is 0 for today, positive for past days and negative for coming ones. wasHere keeps days
    // before the player's start from being called missed: if CreateDay() is 2, yesterday (ago 1)
    // can be missed, but the day before (ago 2) can't.
    const bool done = hasSigned(day), wasHere = ago < loadedPlayer()->CreateDay();
    // The name is looked up with Sunday as 0, while the rows have it as 7.
    setText(txtDay, Func::WeekDayToString(day % 7));
    cell->Data(giftOf(*Data()));
    cell->setGrey(ago > 0 && !done);
    cell->onPointerClick = {};  // empty: a tap describes the gift
    // Only today's unsigned cell signs in on a tap. As the handler is cleared first, a redraw
    // after the sign-in takes it away again.
    if (isDue(day)) cell->onPointerClick = {this, [](const Ref<CommonCell>&) { signToday(); }};
    show(selectObj, day == weekdayToday());
    show(isSignObj, done);
    setText(txtState, done ? say("Week/signed") : ago > 0 && wasHere ? say("Week/missed") : "");
  }
};

// renew draws the data at hand and then asks the server to bring it up to date. The answer, and
// each change that the port reports, lead back to updateUI, which redraws the whole panel.
class SignDayPanel : public UIViewController<> {
 public:
  Ref<SignDayCell> cellRes;
  Ref<Text> txtToday, txtGift, txtTwice, txtDay, txtDayDouble;
  Ref<CommonCell> gift;  // today's
  Ref<Button> btnSign;

  void renew() override {
    port<Port_sign>()->onValueChanged.addOnce(this, &SignDayPanel::updateUI);
    updateUI();
    api(this, "Sign.resetData", Json::members({}), [this] { updateUI(); });
  }
  void onClickSign() { signToday(); }

 private:
  void updateUI() {
    // Has to come first, since the cells and showToday read the data through hasSigned and
    // daysSigned.
    if (!port<Port_sign>()->data) return show(cellRes, false);
    const auto week = Port_sign::BaseListBuyType(Port_sign::days);
    showCopies(cellRes, week);
    for (const Ref<Base_sign> row : week)
      if (row->day == weekdayToday()) showToday(*row);
    std::string doubles;
    // The first double day opens the sentence with one text, each further one is added with
    // another.
    for (const Ref<Base_sign> row : Port_sign::BaseListBuyType(Port_sign::doubleDay))
      doubles += doubles.empty() ? say("Week/doubleDay", row->day) : say("Week/alsoDay", row->day);
    setText(txtDay, text(daysSigned()));
    setText(txtDayDouble, say("Week/countDouble") + doubles + say("Week/countDoubleEnd"));
  }
  void showToday(const Base_sign& row) {
    const Ref<CommonCellData> prize = giftOf(row);
    gift->Data(prize);
    setText(txtToday, Func::WeekDayToString(row.day % 7));
    showName(txtGift, prize->name, prize->quality);
    // Doubling goes by the number of sign-ins, not by the weekday. With two days signed, today's
    // would be the third, so dayDouble is asked about 3. Once today is signed the hint goes away.
    setText(txtTwice, isDue(row.day) && Port_sign::dayDouble(daysSigned() + 1) ? say("Week/twice") : "");
    setText(btnSign->label, say(isDue(row.day) ? "Week/signIn" : "Week/signed"));
    // The row is today's, so if it isn't due it has been signed already.
    allow(btnSign, isDue(row.day));
  }
};

DESCRIBE("SignDayCell", SignDayCell, void, txtDay, txtState, cell, selectObj, isSignObj);
DESCRIBE("SignDayPanel", SignDayPanel, ViewController, cellRes, txtToday, txtGift, txtTwice, gift, txtDay, txtDayDouble, btnSign,
         onClickSign);

}  // namespace
}  // namespace town

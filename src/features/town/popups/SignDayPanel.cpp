// The week's roll call: a gift for each day on which the player signs, and twice as much for some.
#include <algorithm>

#include "engine/io/localisation.h"
#include "features/sign/ports.h"
#include "net/api.h"
#include "services/Singleton.h"
#include "ui/blocks.h"
#include "ui/screens.h"

namespace town {
namespace {

using sign::Port_sign;

int weekdayToday() { return (Func::GetTime(Singleton::curServerTime()).weekday() + 6) % 7 + 1; }  // Sunday is 7
bool hasSigned(int day) { return port<Port_sign>()->data->GetStatusDaysBuyDay(day) > 0; }
int daysSigned() {
  return int(std::ranges::count_if(port<Port_sign>()->data->daysStatus(), [](const std::string& state) { return state != "0"; }));
}

class SignDayCell : public UIDataController<Base_sign> {
 public:
  Ref<Text> txtDay, txtState;
  Ref<CommonCell> cell;
  Ref<Button> btnSign;

  void UpdateUI() override {
    const int day = Data()->day;
    const bool done = hasSigned(day), due = day == weekdayToday() && !done, missed = day < weekdayToday() && !done;
    setText(txtDay, Func::WeekDayToString(day % 7));
    cell->Data(make<CommonCellData>(split(split(Data()->property).size() > 1 ? Data()->property : Data()->prize).at(0)));
    cell->setGrey(missed);
    show(btnSign, due);
    const bool doubled = due && Port_sign::dayDouble(daysSigned() + 1);
    setText(txtState, done ? term("Week/signed") : missed ? term("Week/missed") : doubled ? term("Week/twice") : "");
  }
  void onClickSign() {
    if (tooFast(currTime, 5)) return;
    api(port<Port_sign>().get(), "Sign.signDays", Json::members({}), [](const Json& reply) {
      if (reply.has("addWards")) tip()->ViewAwardList(reply["addWards"].text());
    });
  }

 private:
  double currTime = -5;
};

class SignDayPanel : public UIViewController<> {
 public:
  Ref<SignDayCell> cellRes;
  Ref<Text> txtDay, txtDayDouble;

  void OnBeforeShow() override {
    port<Port_sign>()->onValueChanged.addOnce(this, &SignDayPanel::updateUI);
    updateUI();
    api(this, "Sign.resetData", Json::members({}), [this] { updateUI(); });
  }

 private:
  void updateUI() {
    if (!port<Port_sign>()->data) return show(cellRes, false);
    showCopies(cellRes, Port_sign::BaseListBuyType(Port_sign::days));
    std::string doubles;
    for (const Ref<Base_sign> row : Port_sign::BaseListBuyType(Port_sign::doubleDay))
      doubles += doubles.empty() ? say(9162, row->day) : say(9163, row->day);
    setText(txtDay, text(daysSigned()));
    setText(txtDayDouble, say(9161) + doubles + say(9164));
  }
};

DESCRIBE("SignDayCell", SignDayCell, void, txtDay, txtState, cell, btnSign, onClickSign);
DESCRIBE("SignDayPanel", SignDayPanel, ViewController, cellRes, txtDay, txtDayDouble);

}  // namespace
}  // namespace town

// Sign-in for seven visits, or for days in a row.
#include "data/columns.h"
#include "data/heroes/Base_pet.h"
#include "engine/interface/sparks.h"
#include "features/events/badges/centre.h"
#include "features/events/pieces.h"
#include "features/events/ports/Port_ActivityYY.h"
#include "features/sign/ports.h"
#include "net/api.h"
#include "services/Singleton.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"

namespace events {
namespace {

using sign::Port_sign;

// Shows a list of sign-in days in one of two modes, chosen by the flag given to setData. The panel
// stores the flag, listens to Port_sign and asks for the plan; afterLoad then picks the rows of
// that mode and scrolls to the day that is due. Each cell takes the mode from its own row and the
// player's progress from Port_sign. Cells use that record without a check, so the list may only be
// filled once it exists, which afterLoad makes sure of.
class ActivCellSign : public UIDataController<Base_sign> {
 public:
  Ref<Text> txt_day, txt_title, txt_extra, txt_btn;
  Ref<CellItemList> viewAward, extras;
  Ref<Button> btnEnter;
  Ref<SceneObject> imgComplete;

  void UpdateUI() override {
    // These are the status numbers that the record returns: 0, 1, 3 and 4. A 2 matches none of
    // them, so such a day shows a button that refuses.
    enum { open, onTheDay, again = 3, madeUp };
    const User_sign& own = *port<Port_sign>()->data;
    const int day = Data()->day, state = isWeek() ? own.GetStatusWeekBuyDay(day) : own.GetStatusDaysBuyDay(day);
    const bool done = state == onTheDay || state == madeUp;
    // After three sign-ins, day 4 is the next one. mayToday is true only if the last sign-in was
    // on an earlier day than today.
    const bool isNext = (isWeek() ? own.weekSignNum : own.daysSignNum) + 1 == day;
    const bool mayToday = (isWeek() ? own.weekTime : own.daysTime) < sign::todayNumber();
    setText(txt_day, say("Events/day", day));
    setText(txt_title, done ? "" : say(isWeek() ? "Events/visitNumber" : "Events/dayInARow", day));
    setText(txt_btn, say(state == again ? "Events/makeUp" : "Events/signIn"));
    show(imgComplete, done);
    show(btnEnter, !done);
    // A missed day can be made up at once, while an open day must be the next one and today still
    // unused. With three sign-ins, the last of them today, day 4 answers "signedInToday" and day 5
    // "nothingYet". The values are copied when the cell is drawn, so a change of status needs
    // another UpdateUI.
    needs(btnEnter, this, [=](bool tell) {
      return state == again || (state == open && isNext && mayToday) || unmet(tell, isNext ? "Popups/signedInToday" : "Events/nothingYet");
    });
    viewAward->OnUpdateCommonCell = {this, [](int, Ref<CommonCell> cell) { sparkle(cell, isRareHero(*cell->Data())); }};
    viewAward->setData(Data()->prize);
    viewAward->setGrey(state == again);
    showExtras();
  }
  void OnClickBtn() {
    // The handler captures nothing and the request belongs to tip(), so the reply can be handled
    // without this cell, whatever has become of it in the meantime.
    const auto signedIn = [](const Json& reply) {
      reply.has("show_awards") ? tip()->ViewAwardList(reply["show_awards"].text()) : void(showGained(reply));
      refreshPlanDots();
    };
    // Only the mode for days in a row names the day; the weekly request carries no data.
    if (isWeek()) api(tip().get(), "Sign.signWeek", Json::members({}), signedIn);
    else api(tip().get(), "Sign.signDays", {{"day", Data()->day}}, signedIn);
  }

 private:
  static bool isRareHero(const CommonCellData& award) { return award.originDataGet().as<Base_pet>() && award.quality > 2; }
  bool isWeek() const { return Data()->type == Port_sign::week; }
  // Shows what each VIP level adds. "i_1001:2,3|gold:5,6": two items from VIP 3 on, five gold from VIP 6 on.
  void showExtras() {
    std::vector<std::string> awards, levels;
    for (const std::string& extra : split(Data()->property, '|')) {
      // "i_1001:2,3" is cut at the comma into the award "i_1001:2" and the level "3". Both lists
      // grow together, so the order of the text lines matches the order of the items.
      awards.push_back(pieceOf(extra, 0));
      levels.push_back(say("Events/vipTwice", pieceOf(extra, 1)));
    }
    extras->setData(join(awards));
    setText(txt_extra, join(levels, "\n"));
  }
};

class ActivityPanelSign : public Component {
 public:
  Ref<PlanBanner> banner;
  Ref<TableView> view;

  void setData(bool ofWeek) {
    // Must be set before afterLoad can run, whether from the port, from the reply or directly
    // below, because it decides which rows are shown.
    isWeek = ofWeek;
    port<Port_sign>()->onValueChanged.addOnce(this, &ActivityPanelSign::afterLoad);
    const Ref<Base_plan> plan = activities::NewRealm::planOf(activities::ActivityType::SignWeek);
    // Without a plan there is no banner text to set and nothing to ask for, but the list is still
    // drawn from the record at hand.
    if (!plan) return afterLoad();
    banner->set(*plan);
    api(this, "Plan.get", {{"pid", plan->id}}, &ActivityPanelSign::afterLoad, false);
  }

 private:
  void afterLoad() {
    const Ref<User_sign> own = port<Port_sign>()->data;
    if (!own) return;
    lookedAtSignOpen();
    refreshPlanDots();
    const List<Base_sign> days = Port_sign::BaseListBuyType(isWeek ? Port_sign::week : Port_sign::days);
    showList<ActivCellSign>(view, days);
    // The count of sign-ins is also the index of the next day: 3 leads to the fourth row. After 7
    // of 7 the limit keeps it at index 6. The check for an empty list prevents an index of -1.
    if (!days.empty()) view->showItem(std::min(isWeek ? own->weekSignNum : own->daysSignNum, int(days.size()) - 1));
  }
  bool isWeek = true;
};

}  // namespace

DESCRIBE("ActivCellSign", ActivCellSign, void, txt_day, txt_title, txt_extra, txt_btn, viewAward, extras, btnEnter, imgComplete,
         OnClickBtn);
DESCRIBE("ActivityPanelSign", ActivityPanelSign, void, banner, view, setData);

}  // namespace events

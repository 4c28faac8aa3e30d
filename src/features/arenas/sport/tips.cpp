// The tournament's popups: a new level or season, a change of points, and a list of all levels.
#include "features/arenas/shared/Emblem.h"
#include "features/arenas/sport/Port_LadderSuper.h"
#include "ui/FuncPort.h"
#include "ui/screens.h"

namespace arenas {
namespace {

class LS_TipLevelCell : public UIDataController<Base_LadderSuper_Lv> {
 public:
  Ref<Emblem> emblem;
  Ref<Text> txtName, txtPoint;
  Ref<SceneObject> objOwn;

  void UpdateUI() override {
    emblem->set(Data()->id);
    setText(txtName, Data()->name);
    setText(txtPoint, shortNumber(Data()->point));
    // Without userData no row is marked, and the check must come first because the second half
    // reads through it.
    show(objOwn, sport()->userData && sport()->userData->lv == Data()->id);
  }
};
DESCRIBE("zelq.ui.LadderSuper.LS_TipLevelCell", LS_TipLevelCell, void, emblem, txtName, txtPoint, objOwn);

class LadderSuperTipLevelAll : public DataListController<LS_TipLevelCell> {
 public:
  void OnBeforeShow() override {
    SetList(Port_LadderSuper::ListBaseLv());
    ReloadToTop();
  }
};
DESCRIBE("zelq.ui.LadderSuper.LadderSuperTipLevelAll", LadderSuperTipLevelAll, DataListController<LS_TipLevelCell>);

// Returns true until `seconds` have passed since the first call. So taps from the battle don't close a popup before it is read.
bool tipIsGuarded(const char* key, float seconds) { return port<FuncPort>()->NoTimeToNext(key, seconds); }

// Both methods use the same key for the guard: OnBeforeShow starts its time and OnClickClose asks
// whether it is over. Change the key in both places or in neither.
class LadderSuperTipLevelUp : public UIViewController<> {
 public:
  Ref<Emblem> emblem;
  Ref<Text> txtTitle, txtName, txtPoint;
  float timeClick = 2;

  void OnBeforeShow() override {
    // The result is ignored, as this call only starts the time. Without it the first tap would
    // start it and be swallowed, however long the popup had been open. With timeClick at 2, a tap
    // after 1.5 seconds does nothing and one after 2.5 seconds closes.
    tipIsGuarded("ladderSupUP", timeClick);
    int openType = 0;  // 1: a new season
    take(GetPinelineData(), openType);
    const Ref<User_LadderSuper> mine = sport()->userData;
    const Ref<Base_LadderSuper_Lv> level = mine ? Port_LadderSuper::GetBaseLvBuyID(mine->lv) : nullptr;
    // A level is only looked up when `mine` exists, so this one test also covers the use of
    // `mine->point` below. On return the texts and the emblem stay untouched.
    if (!level) return;
    setText(txtTitle, openType ? say("Arena/newSeason") : say("Arena/promoted"));
    emblem->appear(level->id);
    setText(txtName, level->name);
    setText(txtPoint, shortNumber(mine->point));
  }
  void OnClickClose() {
    if (!tipIsGuarded("ladderSupUP", timeClick)) CloseUI("LadderSuperTipLevelUp");
  }
};
DESCRIBE("zelq.ui.LadderSuper.LadderSuperTipLevelUp", LadderSuperTipLevelUp, ViewController, txtTitle, emblem, txtName, txtPoint, timeClick,
         OnClickClose);

// Shows the points and their last change from the data it is opened with, not from sport(). Its
// guard has a key of its own, so its time runs apart from that of the level popup.
class LadderSuperTipPointChange : public UIViewController<User_LadderSuper> {
 public:
  Ref<Text> txtPoint, txtPointChange;
  float timeClick = 2;

  void UpdateUI() override {
    tipIsGuarded("ladderSupC", timeClick);
    const bool gained = Data()->pointC > 0;
    setText(txtPoint, shortNumber(Data()->point));
    // Only a gain needs a sign put in front, since a negative number brings its own: 15 becomes
    // "+15" and -8 stays "-8". A change of 0 shows as "0" in the colour for a loss.
    setText(txtPointChange, (gained ? "+" : "") + text(Data()->pointC));
    txtPointChange->look.colour = gained ? theme::good : theme::bad;
  }
  void OnClickClose() {
    if (!tipIsGuarded("ladderSupC", timeClick)) CloseUI("LadderSuperTipPointChange");
  }
};
DESCRIBE("zelq.ui.LadderSuper.LadderSuperTipPointChange", LadderSuperTipPointChange, ViewController, txtPoint, txtPointChange, timeClick,
         OnClickClose);

}  // namespace
}  // namespace arenas

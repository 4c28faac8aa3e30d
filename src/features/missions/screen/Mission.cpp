// The screen of missions, with tabs for the story, daily missions, feats and the townspeople's favours.
#include <algorithm>

#include "features/missions/actions.h"
#include "features/missions/neighbours.h"
#include "features/missions/screen/MissionListController.h"
#include "features/missions/screen/drama.h"
#include "features/missions/town/buttons.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/templates.h"

namespace missions {
namespace {

// Connects the tabs with their content. The tab control reports an index, onChange turns it into a
// page, and that page shows either the shared list or the favours. A page can be asked for by the
// opening data or, while the screen is open, by onWish; both go through tabOf.
class MissionController : public UIViewController<> {
 public:
  static constexpr const char *Type_Main = "mission", *Type_Day = "missionDaily", *Type_Achieve = "missionAchieve",
                              *Type_Drama = "missionDrama";
  Ref<TabController> tabCont;
  Ref<MissionListController> mlc;
  Ref<MissionDramaController> missionDramaController;
  Ref<MainMissionBtn> mainMission;
  static inline Event<const std::string&> onWish;  // asks the open screen to show this page

  void onCreate() override {
    UIViewController::onCreate();
    onWish.add(this, [this](const std::string& page) { tabCont->OnSwitchTab(tabOf(page)); });
  }
  void OnBeforeEnter() {
    teachNext("OpenMission");
    // The opening data is either a MissionOpenVO, which also names a mission to scroll to, or
    // plain text with the name of a page.
    const Ref<MissionOpenVO> opening = GetPinelineData().as<MissionOpenVO>();
    if (opening && opening->openType == Type_Day) weakNext("MissionDaily");
    // The callback has to be in place before the first OnSwitchTab. bringForward comes after both,
    // because it searches the ids that the list stored when it was last filled.
    tabCont->clickCB = {this, [this](int tab) { onChange(std::string(pages[tab])); }};
    tabCont->OnSwitchTab(tabOf(opening ? opening->openType : GetPinelineData().json.text()));
    if (opening) mlc->bringForward(opening->mid);
    port<Port_missionDaily>()->onValueChanged.addOnce(this, &MissionController::userChange);
  }
  void CallAfterEnterState() { updateRed("root/mission"); }
  void CallAfterLeaveState() {
    if (port<Port_missionDaily>()) port<Port_missionDaily>()->onValueChanged.removeAll(this);
  }
  void userChange() { mlc->reset(); }

  // The favours have their own controller, so the shared list is only hidden for them and keeps
  // its paging. Returning to the page it held before therefore doesn't count as a new page.
  void onChange(const std::string& paging) {
    MainTopBtn::AddVoToBackView("Mission", paging);
    missionDramaController->SetContent(paging == Type_Drama);
    show(mlc, paging == Type_Main || paging == Type_Day || paging == Type_Achieve);
    if (paging == Type_Achieve) mlc->changePaging(MissionListController::MissionAchieve_paging);
    else if (paging == Type_Main) {
      mlc->changePaging(MissionListController::Mission_paging);
      weakStep("missionMain");
    } else if (paging == Type_Day) {
      weakStep("missionDay");
      mlc->changePaging(MissionListController::MissionDaily_paging);
      weakNext("MainMissionOnDaily");
    }
  }

 private:
  // The default is the tab of daily missions, once it is unlocked.
  static int tabOf(std::string_view paging) {
    // "missionAchieve" gives 2. Unknown or empty text gives 1, the daily tab. While daily missions
    // are locked, 1 becomes 0, even if that page was asked for by name.
    const auto found = std::ranges::find(pages, paging);
    const int tab = found == std::end(pages) ? 1 : int(found - pages);
    return tab == 1 && !OpenFunc::IsOpen(BtnFuncCellType::r日常任务) ? 0 : tab;
  }
  // The position in this array is the tab index in both directions, so the order must match the
  // tabs of tabCont.
  static constexpr std::string_view pages[] = {Type_Main, Type_Day, Type_Achieve, Type_Drama};
};

}  // namespace

void showMissions(const std::string& page) {
  // An open screen is only told to change its page; opening it with data is for when it isn't
  // active.
  if (UIViewManager::HasPanelActiv("Mission")) MissionController::onWish(page);
  else OpenUI("Mission", {.data = page});
}

DESCRIBE("zelq.ui.mission.MissionController", MissionController, ViewController, tabCont, mlc, missionDramaController, mainMission,
         OnBeforeEnter, CallAfterEnterState, CallAfterLeaveState, onChange);

}  // namespace missions

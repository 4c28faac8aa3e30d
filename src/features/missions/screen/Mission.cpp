// The screen of missions, with a tab for the story, the day, the feats and the townspeople's favours.
#include "features/missions/actions.h"
#include "features/missions/neighbours.h"
#include "features/missions/screen/MissionListController.h"
#include "features/missions/screen/drama.h"
#include "features/missions/town/buttons.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/views/templates.h"

namespace missions {
namespace {

class MissionController : public UIViewController<> {
 public:
  static constexpr const char *Type_Main = "mission", *Type_Day = "missionDaily", *Type_Achieve = "missionAchieve",
                              *Type_Drama = "missionDrama", *Type_GetBack = "MissionGetBack";
  Ref<TabController> tabCont;
  Ref<MissionListController> mlc;
  Ref<MissionDramaController> missionDramaController;
  Ref<SceneObject> ContOther;
  Ref<MainMissionBtn> mainMission;

  void OnBeforeEnter() {
    teachNext("OpenMission");
    const Ref<MissionOpenVO> opening = GetPinelineData().as<MissionOpenVO>();
    if (opening && opening->openType == Type_Day) weakNext("MissionDaily");
    tabCont->clickCB = {this, [this](int tab) { onChange(pages[tab]); }};
    tabCont->OnSwitchTab(OpenFunc::IsOpen(BtnFuncCellType::r日常任务) ? 1 : 0);
    port<Port_missionDaily>()->onValueChanged.addOnce(this, &MissionController::userChange);
  }
  void CallAfterEnterState() { updateRed("root/mission"); }
  void CallAfterLeaveState() {
    if (port<Port_missionDaily>()) port<Port_missionDaily>()->onValueChanged.removeAll(this);
  }
  void userChange() { mlc->reset(); }

  void onChange(const std::string& paging) {
    missionDramaController->SetContent(paging == Type_Drama);
    show(mlc, paging == Type_Main || paging == Type_Day || paging == Type_Achieve);
    show(ContOther, false);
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

  // The page on which he has most to do.
  std::string hasMission() const {
    const Ref<User_mission> main = port<Port_mission>()->currentMain();
    if (!OpenFunc::IsOpen(BtnFuncCellType::r日常任务) || (main && isReached(*main))) return Type_Main;
    for (const Ref<User_mission_daily> daily : port<Port_missionDaily>()->GetAllUserMission())
      if (daily->status <= MissionStatus::fulfilled) return Type_Day;
    return Type_Main;
  }

  void initGetBack() {
    api(this, "Activity_shop.buy", {}, [] {});
  }
  void loadOtherPanel() {
    if (!isView(Type_GetBack)) return;
    destroy(std::exchange(currPanel, instantiate(viewTemplate(Type_GetBack), ContOther)));
    show(currPanel, true);
  }

 private:
  static constexpr const char* pages[] = {Type_Main, Type_Day, Type_Achieve, Type_Drama};
  Ref<SceneObject> currPanel;
};

}  // namespace

DESCRIBE("zelq.ui.mission.MissionController", MissionController, ViewController, tabCont, mlc, missionDramaController, ContOther,
         mainMission, OnBeforeEnter, CallAfterEnterState, CallAfterLeaveState, onChange, hasMission, initGetBack, loadOtherPanel);

}  // namespace missions

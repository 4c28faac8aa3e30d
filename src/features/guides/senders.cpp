// Two components that start hints: when a button is pressed, and when a beginner is idle in the town.
#include "data/missions/Port_mission.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "features/guides/WeakTip.h"
#include "shell/MainController.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/shell.h"

namespace guides {
namespace {

// Sends a key when the button on its object is pressed:  add: {WeakGuide: {sendMsg: ToCity}}
class WeakGuide : public Component {
 public:
  std::string sendMsg;
  void OnClickEvent() { weakNext(sendMsg); }
  void onCreate() override {
    if (const Ref<Button> button = object().get<Button>()) button->onClick.add(this, &WeakGuide::OnClickEvent);
  }
};
DESCRIBE("zelq.ui.weaktip.WeakGuide", WeakGuide, void, sendMsg, OnClickEvent);

// Returns whether the main mission has to be accepted or collected first, or asks for something other than a stage.
static bool isCalledElsewhere() {
  const Ref<User_mission> mission = port<Port_mission>()->currentMain();
  return mission && isReached(*mission) &&
         (!mission->isReceive || mission->status != MissionStatus::open || mission->BaseMission()->c_id != Mission_Copy);
}

class WeakTipTime : public Component {
 public:
  int m_maxTimeOffset = 5;  // idle seconds before the hint

  void onStart() override {
    constexpr int lastBeginnersStage = 10;  // its number in the whole story
    up = port<Port_copy>()->getLastCopy(Base_copy::TYPE_MAIN, false);
    lasterTime = loop.realTime;
    screen.onFinger.add(this, [this] { lasterTime = loop.realTime; });
    enable(up && up->baseData()->cid <= lastBeginnersStage);
  }
  void onUpdate() override {
    if (loop.realTime - lasterTime <= m_maxTimeOffset) return;
    lasterTime = loop.realTime;
    if (!WeakTip::instances || !hasNothingToDo()) return;
    WeakTip::instances->setStepVo(WeakTip_Copy(), true);
    WeakTip::onClickBtnNext("Main");
  }

 private:
  bool hasNothingToDo() const {
    const Ref<SceneObject> menu = MainController::instance->m_mainMenu;
    if (!menu || !menu->active() || isTeach() || port<UserPort>()->weakID() != -1 || up->isPass == 1 || isCalledElsewhere()) return false;
    constexpr const char* listViewArr[] = {"NoticeAct",    "TipTeamLvUp",          "TipOpenFunc", "ActivityYYPanelSignMth",
                                           "SignSevenDay", "ActivityFirstImpulse", "HandBuy",     "MonThCardharge",
                                           "GoldPointing", "TipBuyAction",         "Charge"};
    return std::ranges::none_of(listViewArr, UIViewManager::HasPanelActiv);
  }

  Ref<User_copy> up;  // the stage that the player has reached
  double lasterTime = 0;
};
DESCRIBE("zelq.ui.weaktip.WeakTipTime", WeakTipTime, void, m_maxTimeOffset);

const WithMain watchesBeginners{WithMain::there, [] { MainController::instance->object().add<WeakTipTime>(); }};

}  // namespace
}  // namespace guides

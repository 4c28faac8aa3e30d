/*
 * Keeps the mission buttons of the town up to date and plays the show and hide animations of a
 * talk hint. MissionBtn redraws when the player's data changes, and each derived button also
 * listens to its own mission port, so its onCreate has to call the base version.
 */
#include "features/missions/town/buttons.h"

#include "data/missions/Port_missionDaily.h"
#include "data/player/UserPort.h"
#include "features/missions/actions.h"
#include "services/Language.h"
#include "shell/MainController.h"
#include "ui/screens.h"

namespace missions {

DESCRIBE("zelq.ui.mission.MissionBtn", MissionBtn, void, imgTan, imgWen, txt);
DESCRIBE("zelq.ui.mission.MainMissionBtn", MainMissionBtn, MissionBtn, onClickBtn);
DESCRIBE("zelq.ui.mission.MissionDayBtn", MissionDayBtn, MissionBtn, onClickBtn);
DESCRIBE("zelq.ui.npc.NpcTalkTip", NpcTalkTip, void, animator, SetShowHide);

void MissionBtn::onCreate() {
  port<UserPort>()->onValueChanged.add(this, [this] { draw(); });
}

void MainMissionBtn::onCreate() {
  MissionBtn::onCreate();
  port<Port_mission>()->onValueChanged.add(this, [this] { draw(); });
}

void MainMissionBtn::draw() {
  const MainMissionState state = MainMissionStatus();
  // Depends on the order of the enumerators: every state from notAccepted to fulfilled shows the
  // button.
  const bool isThere = state >= MainMissionState::notAccepted && state <= MainMissionState::fulfilled;
  object().box->alpha = isThere ? 1 : 0;
  object().box->blocksTouches = isThere;
  // Leaves before currentMain() is dereferenced below.
  if (!isThere) return;
  mark(state == MainMissionState::fulfilled);
  const Ref<User_mission> mission = port<Port_mission>()->currentMain();
  setText(txt, format("{0} ({1}/{2})", conditionText(*mission->BaseMission()), shownProgress(*mission), mission->BaseMission()->C_Num()));
}

void MainMissionBtn::onClickBtn() {
  if (MainController::instance) MainController::instance->OnClickMainMission(&object());
}

void MissionDayBtn::onCreate() {
  MissionBtn::onCreate();
  port<Port_missionDaily>()->onValueChanged.add(this, [this] { draw(); });
}

void MissionDayBtn::draw() {
  mark(port<Port_missionDaily>()->isHaveNew());
  setText(txt, say("Mission/dayButton"));
}

void MissionDayBtn::onClickBtn() { OpenUI("Mission", {.data = std::string("missionDaily")}); }

void NpcTalkTip::SetShowHide(bool type) {
  currType = type;
  // setActive(true) can run onEnable immediately. Without this flag, a call with false would
  // deactivate the object there, before "End" could play.
  isSwitching = true;
  object().setActive(true);
  isSwitching = false;
  animator->Play(type ? "On" : "End");
}

void NpcTalkTip::onEnable() {
  // Outside SetShowHide, a hint last switched off hides itself again when its object is enabled.
  if (!currType && !isSwitching) object().setActive(false);
}

}  // namespace missions

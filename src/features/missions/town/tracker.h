// The list of everything that the player is doing now. It unfolds in the town.
#pragma once
#include "data/missions/Port_missionDaily.h"
#include "services/Language.h"
#include "ui/screens.h"

namespace missions {

struct MissionMainListData {
  enum Type { followed, drama, branch, daily, achievement };
  Type type = followed;
  int status = 0, mid = 0;
  Ref<User_mission> userMission = {};  // one of the three is set
  Ref<User_mission_daily> userMissionDaily = {};
  Ref<User_mission_drama> userMissionDrama = {};
};
std::vector<MissionMainListData> trackedMissions();  // the followed mission, then finished ones and accepted favours, then the rest

class MissionMainListController : public Component {
 public:
  Ref<TableView> tbView;
  Ref<class MissionDayBtn> dayBtn;
  double clickTime = 0;  // time of the last click on any row
  void OnClickMission(const MissionMainListData& row);
  void onCreate() override;

 private:
  void rebuild();
  int64_t currTime = 0;
};

class MissionMainListCell : public Component {
 public:
  Ref<Text> txtName, txtInfo, txtTime;
  Ref<SceneObject> tan, wen, objDone, objTipMain;  // tan: not accepted yet; wen: in progress
  Ref<MissionMainListController> missionMainListController;

  void SetContent(const MissionMainListData& row);
  const MissionMainListData& Data() const { return data; }
  void OnClickMission();

 private:
  void UpDataUI();
  void drawMission(const User_mission& mission);
  void drawDaily(const User_mission_daily& mission);
  void drawDrama(const User_mission_drama& mission);
  void mark(bool isTakenUp, bool isBright);
  void write(TextId titleText, const std::string& name, const std::string& condition, bool isDone);
  void clickMission(const Ref<User_mission>& mission);

  MissionMainListData data;
  std::string noOpenInfo;  // why the mission is locked; empty: it isn't
};

}  // namespace missions

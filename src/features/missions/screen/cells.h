// The rows of the screen of missions.
#pragma once
#include "data/missions/Port_missionDaily.h"
#include "services/Language.h"
#include "ui/screens.h"

namespace missions {

// What all rows have: a sign for the kind, name, condition, progress, prizes and one button.
class MissionRow : public Component {
 public:
  Ref<SceneObject> imgMain, imgZhiXian, imgAchieve, imgOther, finish;
  Ref<Button> btn_y, btn_r;         // to collect the prize; to go where the mission is done
  Ref<Text> txtType, info, limitP;  // limitP: the level that the mission needs
  Ref<Slider> progress;
  Ref<CellItemList> awardCell;

 protected:
  enum class Offer { nothing, go, claim, done };
  void drawMission(const User_mission& mission, int shownProgress, bool canClaim, TextId lockText);
  void drawHead(const Ref<SceneObject>& sign, const std::string& name, const std::string& condition, const std::string& award);
  void drawProgress(int have, int need);
  void offer(Offer what);
};

class MissionCellViewPresenter : public MissionRow {
 public:
  Callback<Ref<MissionCellViewPresenter>> delegateOnSelected;
  Ref<User_mission> uMission;  // either this or uMissionDaily is set
  Ref<User_mission_daily> uMissionDaily;

  void Data(const Ref<User_mission>& mission);
  void Data(const Ref<User_mission_daily>& mission);
  void OnClick();
};

}  // namespace missions

// The page of favours: the main mission, and below it what the townspeople ask for.
#pragma once
#include "features/missions/screen/cells.h"

namespace missions {

struct MissionDramaListData {  // one of the two is set
  Ref<User_mission> userMission;
  Ref<User_mission_drama> userMissionDrama;
};

class MissionDramaCell : public MissionRow {
 public:
  Ref<Button> objDrama, btnCancel;  // objDrama: for an accepted mission
  Ref<Text> txtTimeRejuse;
  Callback<Ref<User_mission>> delegateOnSelected;

  void SetContent(const MissionDramaListData& row);
  void OnClick();
  void OnClickCancel();
  static void OnCancel(int mid);

 private:
  void drawDrama(const User_mission_drama& drama);
  MissionDramaListData data;
};

class MissionDramaController : public Component {
 public:
  Ref<TableView> tbView;
  void SetContent(bool shown);
  void OnSelectedBagTbCell(const Ref<User_mission>& mission);
  void onCreate() override;

 private:
  void rebuild();
  int64_t currTime = 0;
};

}  // namespace missions

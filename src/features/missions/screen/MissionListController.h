// The list that the pages of missions, feats and daily missions share.
#pragma once
#include "features/missions/screen/cells.h"

namespace missions {

class MissionListController : public Component {
 public:
  enum pagingType { Mission_paging, MissionAchieve_paging, MissionDaily_paging, other_paging };
  Ref<class DayMissionCell> dayMissionObj;
  Ref<TableView> tbView;

  void changePaging(pagingType type);
  void bringForward(int mid);  // scrolls to this mission
  void reset();
  void OnSelectedBagTbCell(const Ref<MissionCellViewPresenter>& row);
  void onCreate() override;

 private:
  template <class Mission> void list(const std::vector<Ref<Mission>>& missions);
  pagingType curPaging = other_paging;
  std::vector<int> mids;  // in the order of the list
  bool isNewPage = true;
  int64_t currTime = 0;
};

// Main missions come first, then unlocked ones. Among these, finished ones come first.
std::vector<Ref<User_mission>> sortMissionFunc(const List<User_mission>& missions);
std::vector<Ref<User_mission_daily>> sortMissionDailyFunc(const List<User_mission_daily>& missions);  // finished, then open, then collected

}  // namespace missions

// The top of the daily page: the day's activity points, and the chests along their bar.
#pragma once
#include "data/missions/Port_missionDaily.h"
#include "ui/blocks.h"

namespace missions {

class DayMissionCell : public Component {
 public:
  Ref<Text> txt_lively;
  Ref<ChestBar> boxIcons;
  void onClickBox(int index);
  void onStart() override;

 private:
  void draw();
  std::vector<int64_t> currTime;  // time of the last request, for each chest
};

void claimChest(const Base_mission_lively& row, int64_t& lastTime, void (*showIt)(const Json&));  // once every 3 seconds at most
void showContents(const Base_mission_lively& row, bool isTaken);

}  // namespace missions

// The head of the daily page: the day's bustle, and the chests along its bar.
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
  std::vector<int64_t> currTime;  // of each chest's last request
};

void claimChest(const Base_mission_lively& row, int64_t& lastTime, void (*showIt)(const Json&));  // at most every 3 seconds
void showContents(const Base_mission_lively& row, bool isTaken);

}  // namespace missions

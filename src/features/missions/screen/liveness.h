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

// A chest by itself, with its own stretch of the bar. It sparkles while it can be opened.
class DayMissionBox : public Component {
 public:
  Ref<Text> txt_lively;
  Ref<Image> boxImg;
  Ref<SceneObject> boxIsGet;
  Ref<Slider> slide;
  void setData(const Ref<Base_mission_lively>& row, const std::string& status, int segment);
  void onClickBox();

 private:
  bool isReady() const;
  Ref<Base_mission_lively> vo;
  bool isGet = false;
  int64_t currTime = 0;
};

}  // namespace missions

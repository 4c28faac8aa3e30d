// Pieces of the missions' screen and of townspeople: a prize, a chest by itself, a gesture.
#pragma once
#include "data/missions/Port_missionDaily.h"
#include "engine/motion/animator.h"
#include "ui/blocks.h"

namespace missions {

// One prize, with its count beside it.
class MissionAwardCellViewPresenter : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> num;
  void init(const std::string& award, const Ref<SceneObject>& parent);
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

class NpcAnimation : public Component {
 public:
  Ref<SceneObject> parentObj;
  Ref<Animator> animation;
  std::string playName;
  void startAction();
  void playComplete() { show(parentObj, false); }
};

}  // namespace missions

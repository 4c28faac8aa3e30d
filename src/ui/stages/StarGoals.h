// The goals for the three stars of a stage, and which of them are reached.
#pragma once
#include "data/stages/selection.h"
#include "engine/interface/widgets.h"

struct StarMissionVO : Object {
  StarMissionVO() = default;
  StarMissionVO(const List<CopyMission_Vo>& missions, std::vector<std::string> status);
  explicit StarMissionVO(const BiographyPassVo& pass);
  std::vector<std::string> status;  // "1": reached
  std::vector<std::string> infos;
};
using Cell_CopyStarMissionVO = StarMissionVO;

class StarMissionTip : public Component {
 public:
  std::vector<Ref<Image>> starBgs, stars;
  std::vector<Ref<Text>> texts;
  void setData(const StarMissionVO& goals);
  static void Show(const StarMissionVO& goals);  // in a view of its own
};

class Cell_TipCopyMission : public StarMissionTip {
 public:
  bool showExtraInfo = true;
  using StarMissionTip::setData;
  void setData(const CopySelectChapterVO& stage) { setData(goalsOf(stage)); }
  static void Show(const CopySelectChapterVO& stage) { StarMissionTip::Show(goalsOf(stage)); }
  // Shows the goals during a battle, with the progress of each.
  void setDataPause(const List<CopyMission_Vo>& missions, const std::vector<std::string>& results,
                    const std::vector<std::string>& progress);

 private:
  static StarMissionVO goalsOf(const CopySelectChapterVO& stage);
};

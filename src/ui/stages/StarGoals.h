// What a stage asks for each of its three stars, with those that are won.
#pragma once
#include "data/stages/selection.h"
#include "engine/interface/widgets.h"

struct StarMissionVO : Object {
  StarMissionVO() = default;
  StarMissionVO(const List<CopyMission_Vo>& missions, std::vector<std::string> status);
  explicit StarMissionVO(const BiographyPassVo& pass);
  std::vector<std::string> status;  // "1": won
  std::vector<std::string> infos;
};
using Cell_CopyStarMissionVO = StarMissionVO;

class StarMissionTip : public Component {
 public:
  std::vector<Ref<Image>> starBgs, stars;
  std::vector<Ref<Text>> texts;
  void setData(const StarMissionVO& goals);
  static void Show(const StarMissionVO& goals);  // by itself, over the screen
};

class Cell_TipCopyMission : public StarMissionTip {
 public:
  bool showExtraInfo = true;
  using StarMissionTip::setData;
  void setData(const CopySelectChapterVO& stage) { setData(goalsOf(stage)); }
  static void Show(const CopySelectChapterVO& stage) { StarMissionTip::Show(goalsOf(stage)); }
  // In a running battle, with how far each has come.
  void setDataPause(const List<CopyMission_Vo>& missions, const std::vector<std::string>& results,
                    const std::vector<std::string>& progress);

 private:
  static StarMissionVO goalsOf(const CopySelectChapterVO& stage);
};

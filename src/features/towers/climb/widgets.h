// Widgets that show a climb: other climbers, the way to the next guardian, and the heroes' health.
#pragma once
#include "ui/cells/CommonCell.h"
#include "ui/views/UIViewController.h"

std::string prizesIn(int64_t seconds);                 // the time until the ranking's prizes; red in the last hour
void SetBlood(const Ref<Slider>& bar, float percent);  // green, then brass, then red

// A floor, and another player on it.
struct TowerCellLayerVO : Object {
  std::string name;  // empty: nobody
  int roleId = 0, layer = 0;
};

class TowerCellLayer : public UIDataController<TowerCellLayerVO> {
 public:
  Ref<Text> txtLayer, txtFriendName;
  Ref<CommonCell> cellComm;
  Ref<SceneObject> headFriendCont, boss, lightObj, fxCurr;
  void UpdateUI() override;
};

class TowerLayerView : public Component {
 public:
  Ref<TowerCellLayer> layerCells;
  void setData(const std::vector<Ref<TowerCellLayerVO>>& list);
};

// The floors from one guardian to the next, as points over a bar.
class TowerProgress : public Component {
 public:
  struct Point {
    int layer;
    std::string label;  // the outer labels include all floors beyond them
  };
  std::vector<Ref<Text>> pointTxt;
  Ref<Slider> uiSliderController;
  int layerMax = 100, layerInterval = 5;

  void CurLayer(int layer);
  std::vector<Point> points(int layer, int count) const;
};

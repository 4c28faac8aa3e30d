// Pieces that show how a climb stands: who is on which layer, how far the next guardian is, what life is left.
#pragma once
#include "ui/cells/CommonCell.h"
#include "ui/views/UIViewController.h"

std::string prizesIn(int64_t seconds);                 // for the ranking; red in the last hour
void SetBlood(const Ref<Slider>& bar, float percent);  // green, then brass, then red

// A layer, and the friend who has reached it.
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

// The layers from one milestone to the next, as points over a bar.
class TowerProgress : public Component {
 public:
  struct Point {
    int layer;
    std::string label;  // the outer ones also stand for all beyond them
  };
  std::vector<Ref<Text>> pointTxt;
  Ref<Slider> uiSliderController;
  int layerMax = 100, layerInterval = 5;

  void CurLayer(int layer);
  std::vector<Point> points(int layer, int count) const;
};

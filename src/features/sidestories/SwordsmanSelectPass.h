// One stage of a side story: its passes and star boxes. The panel before a fight replaces them.
#pragma once
#include "features/sidestories/DrawSelect.h"
#include "features/sidestories/SwordsmanReadyFight.h"
#include "ui/stages/StarBoxBar.h"

namespace sidestories {

class SwordsmanPassCell : public UIDataController<PassVo> {
 public:
  Ref<Image> icon;
  Ref<Text> txtNum, txtLv;
  Ref<SceneObject> lockObj;
  Ref<Stars> stars;
  Callback<Ref<PassVo>> onClickFigthCB;

  void UpdateUI() override;
  void OnClick();
};

class SlideBox : public StarBoxBar {
 public:
  void setData(int chapter, int stage);

 private:
  void toJava(int index) override;
  int chapter = 1, stage = 1;
};

class SwordsmanSelectPass : public DrawSelect {
 public:
  Ref<Figure> imgHead;
  Ref<Text> txtName, txtNum, txtInfo;
  Ref<TabController> tab;
  std::vector<Ref<RedNodeController>> redNodes;
  Ref<SceneObject> contPass;
  std::vector<Ref<SwordsmanPassCell>> cells;
  Ref<SlideBox> box;
  Ref<SwordsmanReadyFight> readyFight;

  void onStart() override;
  void setData(int story);  // opens the last stage that the player may fight in
  void setData(const Ref<PassVo>& pass);
  void setReadyFightShowHide(bool isShown);
  void onClickStage(int to);

 private:
  void turnBy(int step);
  void updateUI();
  void showPasses();
  void openReadyFight(const Ref<PassVo>& pass);
  int chapter = 1, stage = 1;
};

}  // namespace sidestories

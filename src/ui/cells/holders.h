// Parts of rows and slots: a cell, a small picture with a count, or a row of cells.
#pragma once
#include "ui/cells/CellItemList.h"
#include "ui/views/UIViewController.h"

struct Base_copyActivityTower;
struct Base_enemy;
struct Base_towerRanking;

// Goes on the same object as a box, and makes a cell in it when there is something to show.
class AwardCell : public CommonCellContainer {
 public:
  void SetData(const Ref<CommonCellData>& data) { SetContent(data); }
  void ClearData();
};

// An award as a small picture with its count.
class ListTDCell : public Component {
 public:
  Ref<Image> imgIcon;
  Ref<Text> txtInfo;
  void SetData(const Ref<CommonCellData>& vo, Callback<const Ref<CommonCellData>&> callback);
  void OnClickCell();

 private:
  Ref<CommonCellData> Vo;
  Callback<const Ref<CommonCellData>&> pressed;
};

// A floor of the tower or a range of ranks, with its prizes.
struct AwardListCellVo : Object {
  explicit AwardListCellVo(std::string title = {}, std::string award = {}) : title(std::move(title)), award(std::move(award)) {}
  explicit AwardListCellVo(const Base_copyActivityTower& floor);
  explicit AwardListCellVo(const Base_towerRanking& ranks);
  std::string title, award;
};
class AwardListCell : public UIDataController<AwardListCellVo> {
 public:
  Ref<Text> txt_title;
  Ref<CellItemList> listAward;
  void UpdateUI() override;
};

// The enemies of a stage, each with the symbol of its defence.
class CellEmenyList : public Component {
 public:
  std::vector<Ref<CommonCell>> commList;
  void SetData(const std::vector<Ref<Base_enemy>>& arrEmeny);
};

// What puts one cell, or one line of cells, into a row or a slot.
#pragma once
#include "ui/cells/CellItemList.h"
#include "ui/views/UIViewController.h"

struct Base_copyActivityTower;
struct Base_enemy;
struct Base_towerRanking;

// Beside a box: it makes its cell when it is first given something.
class AwardCell : public CommonCellContainer {
 public:
  void SetData(const Ref<CommonCellData>& data) { SetContent(data); }
  void ClearData();
};

// A currency with its amount.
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

// A floor or a rank with its prizes.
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

// Beside a row: the enemies of a stage, each with the sign of its defence.
class CellEmenyList : public Component {
 public:
  std::vector<Ref<CommonCell>> commList;
  void SetData(const std::vector<Ref<Base_enemy>>& arrEmeny);
};

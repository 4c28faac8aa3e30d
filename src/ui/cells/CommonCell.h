// The square cell in which every reward, cost, bag entry and hero is shown. It stands beside a Cell and turns a record into what that
// draws. Cells are taken out of a pool, and go back with Clear.
#pragma once
#include "engine/interface/blocks.h"
#include "ui/cells/CommonCellData.h"

class CommonCell : public Component {
 public:
  static Ref<CommonCell> Create(const Ref<SceneObject>& parent);
  static Ref<CommonCell> Create(const Ref<SceneObject>& parent, const Any& data);  // a record of its own, or what one is made from

  Callback<Ref<CommonCell>> onPointerDown, onPointerUp, onPointerExit,
      onPointerClick;  // its owner's; without them a tap tells of what it shows
  Callback<> CB_LoadIconComplete;
  bool isGrey = false;

  const Ref<CommonCellData>& Data() const { return data; }
  void Data(Ref<CommonCellData> to);
  void UpdateUI();
  void Clear(bool isSetDataNull = true);
  void SetDataNull() { data = nullptr; }
  void setNormal();                      // an empty place
  void SetOnlyIcon(bool value = false);  // false: without frame and marks
  void setGrey(bool isGrey, bool direct = false);
  void SetBoarder(bool value) { cell().plain = !value; }
  void SetBorder(float width);
  void SetDirIcon(int dir);
  void OpenTip(Callback<const Ref<SceneObject>&> then = {});

  void onCreate() override;

 private:
  Cell& cell() const { return *object().get<Cell>(); }
  void click();
  Ref<CommonCellData> data;
};

// A place that keeps one cell.
class CommonCellContainer : public Component {
 public:
  Ref<CommonCell> commonCell;
  void SetContent(const Ref<CommonCellData>& content);
  void onDestroy() override;
};

// Fills a place with the cells of an award text; those that are there are used again.
std::vector<Ref<CommonCell>> showAwards(const Ref<SceneObject>& place, const std::string& awards);
std::vector<Ref<CommonCell>> showCells(const Ref<SceneObject>& place, const std::vector<Ref<CommonCellData>>& cells);

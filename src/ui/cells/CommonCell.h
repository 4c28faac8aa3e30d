// The square cell that shows every reward, cost, bag item and hero. It reads a record and sets the Cell on the same object. Cells come from
// a pool, and Clear returns them.
#pragma once
#include "engine/interface/blocks.h"
#include "ui/cells/CommonCellData.h"

class CommonCell : public Component {
 public:
  static Ref<CommonCell> Create(const Ref<SceneObject>& parent);
  static Ref<CommonCell> Create(const Ref<SceneObject>& parent,
                                const Any& data);  // a CommonCellData, or its source

  Callback<Ref<CommonCell>> onPointerDown, onPointerUp, onPointerExit,
      onPointerClick;  // without these, a tap shows a tip
  Callback<> CB_LoadIconComplete;
  bool isGrey = false;

  const Ref<CommonCellData>& Data() const { return data; }
  void Data(Ref<CommonCellData> to);
  void UpdateUI();
  void Clear(bool isSetDataNull = true);
  void SetDataNull() { data = nullptr; }
  void setNormal();                      // shows an empty place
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

// Holds one cell.
class CommonCellContainer : public Component {
 public:
  Ref<CommonCell> commonCell;
  void SetContent(const Ref<CommonCellData>& content);
  void onDestroy() override;
};

// Fills a place with the cells of an award text. Cells that are already there are used again.
std::vector<Ref<CommonCell>> showAwards(const Ref<SceneObject>& place, const std::string& awards);
std::vector<Ref<CommonCell>> showCells(const Ref<SceneObject>& place, const std::vector<Ref<CommonCellData>>& cells);

// The cells and lists of older screens, on top of the common cell.
#pragma once
#include <optional>

#include "ui/cells/CommonCell.h"
#include "ui/lists/TableView.h"

// The bag's and the furnace's cell: it marks what is worn, and shows a count of one only when it is told to.
class ItemCell : public CommonCellContainer {
 public:
  static Ref<ItemCell> CreateItem(const Ref<SceneObject>& layer);
  Callback<Ref<ItemCell>> delegateOnClick;
  bool isNeedEquipSign = true, isGrownSign = true, isShowTxtAmount = false;

  const Any& Data() const { return data; }
  void Data(Any source);  // a record, a row or a code
  void UpdateView();
  void HiddenTxtAmount();  // until it is drawn again
  void Clear() { Data({}); }
  void SetBorder(float width) { object().box->wish.w = object().box->wish.h = width; }
  void SetButtonEnabled(bool enabled) { object().box->interactable = enabled; }
  void SetGrey(bool grey) { commonCell->setGrey(grey); }
  bool isClip() const { return commonCell->Data() && commonCell->Data()->fragment; }
  bool EquipSign() const;
  void onCreate() override { UpdateView(); }

 private:
  Any data;
};

// Awards in a list that scrolls, each with its count beside it.
struct ItemsListVo {
  std::vector<std::string> awards;
  bool hideNum = false;
  int formatNum = 0;  // not 0: no count beside the cell
};
class ItemListCell : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_num;
  void SetData(const std::string& award, bool hideNum, int formatNum);
};
class ItemsList : public Component {
 public:
  Ref<TableView> tableView;
  void SetData(ItemsListVo data) { vo = std::move(data); }
  void UpdateList(int rload = -2);  // -2: it stays where it is

 private:
  ItemsListVo vo;
};

// Award entries as these screens read them. Their currencies have other ids than everywhere else.
namespace Function2UI {
int SystemType2Id(std::string_view type);
std::optional<AwardEntry> SpliteStr(const std::string& awardString);
struct StyleCell {
  Ref<Object> row;
  std::string urlPic;  // with its folder
};
std::optional<StyleCell> getStyleCell(const std::string& awardString);
}  // namespace Function2UI

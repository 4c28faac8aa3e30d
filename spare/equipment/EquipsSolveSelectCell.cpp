#include "features/equipment/pieces.h"

namespace equipment {
namespace {

struct EquipsSolveSelectCellVo : Object {
  int type = 0, selectNum = 0;
  bool isSelect = false;
};

// An option of what to choose: so many stars, or one of three kinds.
class EquipsSolveSelectCell : public UIDataController<EquipsSolveSelectCellVo> {
 public:
  Ref<Text> txt_info;
  Ref<SceneObject> obj_select;
  Callback<Ref<EquipsSolveSelectCellVo>> OnClickSelect;

  void UpdateUI() override {
    const int number = Data()->selectNum;
    setText(txt_info, Data()->type == 0 ? say("Equipment/stars", number) : number >= 1 && number <= 3 ? say(TextId(51003 + number)) : "");
    show(obj_select, Data()->isSelect);
  }
  void OnClick() { OnClickSelect(Data()); }
};

}  // namespace
}  // namespace equipment

namespace equipment {

DESCRIBE("zelq.ui.equip.EquipsSolveSelectCell", EquipsSolveSelectCell, void, txt_info, obj_select, OnClick);

}  // namespace equipment

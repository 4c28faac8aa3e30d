/*
 * A cell for something the forge can make. SetData comes before any press, because
 * OnClick_MakeEquip runs the action stored there.
 */
#pragma once
#include "features/manor/widgets.h"

namespace manor {

class ManorEquipShopResCell : public Component {
 public:
  Ref<Image> imgIcon;
  Ref<Stars> arrStar;
  Ref<Text> txtLv;

  void SetData(const Base_homeland_manufacturing& row, Callback<> action);
  void OnClick_MakeEquip() { acBtn(); }

 private:
  Callback<> acBtn;
};

}  // namespace manor

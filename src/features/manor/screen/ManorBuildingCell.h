// One building of the manor: its picture, its name plate, and a sign if something is waiting there.
#pragma once
#include "features/manor/widgets.h"

namespace manor {

class ManorBuildingCell : public Component {
 public:
  int manorType = 0;
  Ref<Image> iconImgBuild, iconImgTip, imgUp;
  Ref<SceneObject> objLock, objIconTip;
  Ref<Text> txtLock, txt_lv, txtIconTipNum, txtName;
  Ref<Slider> sliderTip;
  Ref<Cell> iconImgRole;
  Callback<int> pressed;  // given the building's id

  void SetContent(const Ref<ManorBuildingCell_VO>& visited = nullptr);  // null: the player's own manor
  void UpdateTime();
  void OnClick();
  void OnClickIconTip();
  void onEnable() override { every(1, &ManorBuildingCell::UpdateTime, 0); }
  void onDisable() override { cancelAll(); }

 private:
  void SetTipUp();
  void RefreshCell(const Ref<User_homeland_cell>& cell);
  void RefreshExperience();
  void showSign(const std::string& picture, const std::string& words);
  Ref<Base_homeland> baseHomeland;
  bool isMine = false, hasRecord = false;
};

}  // namespace manor

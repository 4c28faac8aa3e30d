// The line on the main screen that says which function opens next.
#pragma once
#include "data/OpenFunc.h"
#include "engine/interface/widgets.h"

namespace town {

class MainFuncTrailer : public Component {
 public:
  using Rows = std::vector<Ref<Base_openFunc>>;
  static Rows GetLVOpenFuncList(int lv, bool isLvAdd);  // isLvAdd: if nothing opens at this level, takes the next one
  static Rows OpenListNextLv(bool isLvAdd);
  static Rows OpenListNextLvV2(int totaNum);  // from the next five stages, levels and missions
  static Rows OpenList();                     // from the nearest level and main mission that open any

  bool isMainMissionUI = true;
  Ref<Image> imgIcon;
  Ref<Text> txt_name, txt_when;
  void updateUI();
  void OnClick();
  void onStart() override;

 private:
  Ref<Base_openFunc> next;
};

}  // namespace town

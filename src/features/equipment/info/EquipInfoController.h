// One piece, with buttons for all that can be done with it. The host's callbacks do the wearing, taking off and resolving.
#pragma once
#include "features/equipment/info/sections.h"

namespace equipment {

class EquipInfoController : public UIDataController<EquipInfoData> {
 public:
  Ref<PieceSheet> sheet;
  Ref<SceneObject> gridObj;
  Ref<Button> btn_Sell, btn_resolve, btn_unDress, btn_replace, btn_dress, btnGem, btnEvo, btnStrong;
  Callback<> leaves;  // called when the piece was sold, or another screen opens

  void UpdateUI() override;
  void OnClickBtnDress() { Data()->OnClickDress(Data()); }
  void OnClickBtnReplace() { Data()->OnClickReplace(Data()); }
  void OnClickBtnUnDress() { Data()->OnClickUnDress(Data()); }
  void OnClickBtnResolve() { Data()->OnClickResolve(Data()); }
  void OnClickSell();
  void OnClickBtnGem() { toForge(true); }
  void OnClickBtnStrong() { Data()->OnClickStrong ? Data()->OnClickStrong(Data()) : toForge(false); }
  void OnClickBtnEvo() { toForge(false); }

 private:
  void SetBtnStatus();
  void sell(int id);
  void toForge(bool isGem);
  int apiTime = -2;
};

}  // namespace equipment

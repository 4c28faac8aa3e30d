// Exchanges one item for another at a fixed rate. It is hidden in its owner's view: chip->SetData(vo); show(chip, true);
#pragma once
#include "engine/interface/meters.h"
#include "ui/cells/CommonCell.h"

struct TipHeroChipVo : Object {
  std::string title, info, info2;
  std::string cdA, cdB;  // what the player pays and gets, each an entry of an award text
  int numStep = 0;       // how many of A one B costs
  int most = 0;          // how many of B the player can use; 0: any number
  bool isChangeNum = true;
  Callback<> onClose;
  Callback<int> onEnter, OnNumberChange;
};

class TipHeroChip : public Component {
 public:
  Ref<Text> txtTitle, txtInfo, txtInfo2, txtNumLeft, txtNumRighe;
  Ref<CommonCell> cellA, cellB;
  Ref<Stepper> count;
  Ref<Button> btn_max;

  void SetData(const Ref<TipHeroChipVo>& vo);
  void OnCount();
  void OnClickMax() { count->set(count->most); }
  void OnEnter();
  void OnClose();
  void BuySuccess() { destroy(Ref<SceneObject>(&object())); }
  void onStart() override;

 private:
  void hide();
  Ref<TipHeroChipVo> vo;
  int64_t numHas = 0;
};

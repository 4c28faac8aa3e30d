// A stage on the map: its number or boss, its stars, and the prize for three stars.
#pragma once
#include "data/stages/selection.h"
#include "ui/screens.h"

namespace story {

class CopyPassPointCell : public UIDataController<CopySelectChapterVO> {
 public:
  Ref<Image> imgbg, imgIcon, goSelectTip;
  Ref<Text> txtPass;
  Ref<Stars> stars;
  Ref<SceneObject> goSelect, goLock;  // goSelect: the furthest stage; goSelectTip: the chosen one
  Ref<Box> goFS;
  Ref<CommonCell> cellAward;
  Callback<const Ref<CopySelectChapterVO>&> onChosen;

  void UpdateUI() override;
  void OnClick_Pass();
  void OnClick_FullStarAward();
  Ref<SceneObject> CurrAwardObj() const { return goFS->on() ? &goFS->object() : nullptr; }

 private:
  void SetFullStarAward();
  void OnClickAward();
  bool awardWaits() const { return Data()->starNum == 3 && !Data()->isGetOverStart; }
};

}  // namespace story

#include "features/town/hud/TipGoto.h"

#include <deque>

#include "shell/MainBarShowHide.h"
#include "ui/screens.h"

DESCRIBE_ENUM("TipGotoType", town::TipGotoType, GulfTreasure, Flower999);
DESCRIBE("TipGotoData", town::TipGotoData, void, info, sprIcon, closeTime, isShowBtn, tipGotoType);

namespace town {
namespace {

class TipGoto : public UIViewController<TipGotoData> {
 public:
  Ref<SceneObject> banner;
  Ref<Image> imgIcon;
  Ref<Text> txtInfo;
  Ref<Button> btnGoto;

  void UpdateUI() override {
    if (isHide()) return;
    if (Component::waiting(&TipGoto::CloseTip) && Data()->tipGotoType == TipGotoType::Flower999) queueData.push_back(Data());
    else Reset(Data());
  }
  void OnClickGoto() { cancelAll(), view->Close(); }
  void onUpdate() override {
    if (isHide()) OnClickGoto();
  }

 private:
  static bool isHide() { return MainBarShowHide::instance && !MainBarShowHide::instance->bar_Main->active(); }
  void Reset(const Ref<TipGotoData>& hint) {
    cancelAll();
    show(banner, true);
    banner->setParent(&object());
    hang(Ref<Box>(banner->box), hangAt(.5f, 0, 90, 84));
    setText(txtInfo, hint->info);
    setPicture(imgIcon, hint->tipGotoType == TipGotoType::Flower999 ? "symbols/rose"
                        : hint->sprIcon.empty()                     ? "items/chest"
                                                                    : hint->sprIcon);
    show(btnGoto, hint->isShowBtn);
    after(hint->closeTime, &TipGoto::CloseTip);
  }
  void CloseTip() {
    if (queueData.empty()) return view->Close();
    show(banner, false);
    after(1, [this] {
      const Ref<TipGotoData> hint = queueData.front();
      queueData.pop_front();
      Reset(hint);
    });
  }
  std::deque<Ref<TipGotoData>> queueData;
};

DESCRIBE("zelq.ui.tip.TipGoto", TipGoto, ViewController, banner, imgIcon, txtInfo, btnGoto, OnClickGoto);

}  // namespace
}  // namespace town

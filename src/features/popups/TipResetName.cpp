#include "ui/blocks/needs.h"
#include "ui/popups/TipResetNameVO.h"
#include "ui/screens.h"

namespace {

class TipResetName : public UIViewController<TipResetNameVO> {
 public:
  Ref<Text> txtTitle, txtCost;
  Ref<InputField> input;

  void UpdateUI() override {
    setText(txtTitle, Data()->strTitle);
    setText(txtCost, Data()->cost);
    input->hint = Data()->strInputTip;
    needs("OnClickEnter", this, [this](bool tell) { return hasWords(input, tell); });
  }
  void OnClickEnter() {
    if (!Data()) return;
    Data()->CB_Enter(input->text);
    if (Data()->isEnterClose) view->Close();
  }
};
DESCRIBE("TipResetName", TipResetName, ViewController, txtTitle, txtCost, input, OnClickEnter);

}  // namespace

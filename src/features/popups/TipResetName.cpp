/*
 * Asks the player for a new name at a price; the caller's data brings the texts, the naming rules,
 * the cost and the callback that receives the name.
 */
#include "engine/core/letters.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/naming.h"
#include "ui/popups/TipResetNameVO.h"
#include "ui/screens.h"

namespace {

class TipResetName : public UIViewController<TipResetNameVO> {
 public:
  Ref<Text> txtTitle;
  Ref<CostLine> txtCost;
  Ref<InputField> input;

  void UpdateUI() override {
    setText(txtTitle, Data()->strTitle);
    txtCost->set(Data()->cost);
    input->hint = Data()->strInputTip;
    needs("OnClickEnter", this, [this](bool tell) {
      if (!hasName(input, tell, Data()->rules)) return false;
      // An unchanged name is refused before the cost is checked, even if the player could pay.
      return tidied(input->text) == Data()->present ? unmet(tell, Data()->isPresent) : txtCost->canPay(tell);
    });
  }
  void OnClickEnter() {
    if (!Data()) return;
    Data()->CB_Enter(input->text);
    if (Data()->isEnterClose) view->Close();
  }
};
DESCRIBE("TipResetName", TipResetName, ViewController, txtTitle, txtCost, input, OnClickEnter);

}  // namespace

// Two small popups of the account: linking a mobile number, and the user agreement.
#include "engine/draw/window.h"
#include "engine/io/device.h"
#include "engine/io/prefs.h"
#include "features/account/CheckedField.h"
#include "framework/GlobalData.h"
#include "login/forms.h"
#include "platform/KestruneSDK.h"
#include "services/Language.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace account {
namespace {

// Links a mobile number to the account in use. checkMobile() marks the two fields as they are
// left, while the conditions given to needs() look at the text afresh and don't depend on those
// marks. Asking for a code needs only a valid number; linking needs everything in mayLink().
class BoundMobile : public ViewController {
 public:
  // The order is fixed: number() reads the first entry and code() the second, as checkMobile()
  // does, so both must be there.
  Form boundMobileInputs;
  Ref<Button> btnCode;

  void onStart() override {
    checkMobile(boundMobileInputs);
    needs("OnClickBoundMobile", this, &BoundMobile::mayLink);
    needs(btnCode, this, [this](bool tell) { return Func::isMobile(number().text()) || unmet(tell, "Mobile/badNumber"); });
  }
  void OnClickSendVarificationCodeBoundMobile() {
    // Only a successful send starts resend() on the button; a failure is explained in a dialog.
    SDK::SendCode2(number().text(), {this, [this] { run(resend(btnCode)), tip()->ViewSys(say("Mobile/sent")); }},
                   {this, [](const Json& error) { tip()->ViewDialog(SDK::Code2Msg(error)); }});
  }
  void OnClickBoundMobile() {
    const SDK::Done linked{this, [] { tip()->ViewSys(say("Mobile/linked")); }};
    SDK::BoundMobile(storedAccount(), storedPassword(), number().text(), code().text(), linked, tellsWhy(this));
  }

 private:
  bool mayLink(bool tell) const {
    // The first unmet condition picks the message: account, then number, then code length. Linking
    // sends the stored name and password along, so neither may be empty.
    if (storedAccount().empty() || storedPassword().empty()) return unmet(tell, "Mobile/logInFirst");
    if (!Func::isMobile(number().text())) return unmet(tell, "Mobile/noNumber");
    return code().length() == codeLength || unmet(tell, "Account/codeLength");
  }
  CheckedField& number() const { return *boundMobileInputs[0]; }
  CheckedField& code() const { return *boundMobileInputs[1]; }
};
DESCRIBE("BoundMobile", BoundMobile, ViewController, boundMobileInputs, btnCode, OnClickSendVarificationCodeBoundMobile,
         OnClickBoundMobile);

// The user agreement. If the player declines, it asks once more, then ends the game.
class TipAgreement : public UIViewController<Callback<>> {
 public:
  Ref<Text> txtAgreement;
  Ref<SceneObject> tip1, tip2;

  void onStart() override {
    setText(txtAgreement, say("Agreement/terms"));
    txtAgreement->onLink.add(this, &TipAgreement::OnClickAgreement);
  }
  void OnClickAgreement(const std::string& link) {
    const auto& addresses = GlobalData::I()->serverCallBackVo;
    // Every link other than "user" opens the second address.
    device().open(link == "user" ? addresses.urlAm1 : addresses.urlAm2);
  }
  static void SDKRequestPermission() { KestruneSDK::Instance()->requestPermission({"android.permission.READ_EXTERNAL_STORAGE"}); }
  void OnClickEnter() {
    SDKRequestPermission();
    // The answer is stored before the callback in Data() runs, and the popup closes only after
    // that callback has returned.
    prefs().set("agreement", 1);
    Data()();
    view->Close();
  }
  void OnClickAgreementTip2() { OnClickEnter(); }
  void OnClickCancelTip1() {
    // The first refusal only swaps the two prompts; the agreement is stored solely in
    // OnClickEnter().
    show(tip1, false);
    show(tip2, true);
  }
  void OnClickCancel() { quitGame(); }
  void OnClickBack() {}  // the player has to answer
};
DESCRIBE("zelq.ui.agreement.TipAgreement", TipAgreement, ViewController, txtAgreement, tip1, tip2, OnClickEnter, OnClickCancelTip1,
         OnClickAgreementTip2, OnClickCancel, OnClickBack);

}  // namespace
}  // namespace account

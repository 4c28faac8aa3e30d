// The account page: a guest chooses an account name; a mobile number is linked or unlinked; the password is changed or reset.
#include "features/account/CheckedField.h"
#include "login/forms.h"
#include "services/Language.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace account {
namespace {

void complain(TextId id) { tip()->ViewSys(say(id)); }
// Checks just the length. Whether the code is right is decided by the request that carries it.
bool isCode(const CheckedField& field) { return field.length() == codeLength; }

// The page has two layers of checks. When a field is left, a check marks that field, sometimes
// after asking the service. The conditions given to needs() look at the whole form again, because
// a field can change after it was marked. The requests are owned by forever(), apart from the
// checks of single fields, so their results are told even when the page is gone. After most
// successes updateUI() fills the page anew from the SDK's values.
class Account : public ViewController {
 public:
  Ref<TabController> tabController;
  // The order of the fields matters, as they are used by index. inputsRegister: name, password,
  // repeated password, mail. inputsRegister2: number, code, password, repeated password.
  // boundMobileInputs: number, code. inputsForgetPwd: name, code, password, repeated password.
  // inputsChangePass: old password, new password, repeated password.
  Form inputsRegister, inputsRegister2, boundMobileInputs, inputsForgetPwd, inputsChangePass;
  // accountBoundedHide and nameFirst are shown to guests. Of the other two, mobileBoundedHide is
  // shown while no number is linked and mobileBoundedShow while one is.
  Ref<SceneObject> accountBoundedHide, mobileBoundedHide, mobileBoundedShow, nameFirst;
  Ref<Toggle> togIsAgree;
  Ref<Button> btnCode, btnCodeBound, btnCodeByMobile, btnCodeByMail;

  void onStart() override {
    checkNaming();
    checkForgotten();
    checkChange();
    checkMobile(inputsRegister2);
    checkMobile(boundMobileInputs);  // one links a number, the other unlinks it
    wantsPassword(inputsRegister2, 2, leastPassword, "Account/tooShort", "Account/differ");
    needs("OnClickAccountRegister", this, &Account::mayName);
    needs("OnClickAccountRegister2", this, &Account::mayLink);
    needs("OnClickAccountRegister22", this, &Account::mayLetGo);
    needs("OnChangePwd", this, &Account::mayChange);
    needs("OnClickResetPwd", this, &Account::mayReset);
    // The lambda copies the pointer to the form, since the loop's variable is gone when the
    // condition is asked. The form itself is a member of the page.
    for (const auto& [button, form] : {std::pair(btnCode, &inputsRegister2), {btnCodeBound, &boundMobileInputs}})
      needs(button, this, [form = form](bool tell) { return Func::isMobile((*form)[0]->text()) || unmet(tell, "Mobile/badNumber"); });
    // Both ways to get a code start from the account name. The player enters neither a number nor
    // a mail address here.
    for (const Ref<Button>& button : {btnCodeByMobile, btnCodeByMail})
      needs(button, this, [this](bool tell) { return inputsForgetPwd[0]->length() >= leastAccount || unmet(tell, "Account/nameLeast"); });
  }
  // Drops what was typed in the naming and mobile forms and shows the account as it is now. The
  // forms for passwords keep their text.
  void OnBeforeShow() override { updateUI(); }
  void OnClickOpenDeclare() { SDK::OpenDeclare(); }
  void OnClickAccountRegister();
  void OnClickAccountRegister2();
  void OnClickAccountRegister22();
  void OnChangePwd();
  void OnClickResetPwd();
  void OnClickSendVarificationCode();
  void OnClickSendVarificationCode2() { sendToMobile(inputsRegister2, btnCode); }
  void OnClickSendVarificationCodeBoundMobile() { sendToMobile(boundMobileInputs, btnCodeBound); }
  void OnClickSendVarificationCode3() {
    SDK::SendCode3(inputsForgetPwd[0]->text(), sent(btnCodeByMail, "Account/codeToMail"), tellsWhy(forever()));
  }

 private:
  // Each of these stops at the first condition that isn't met, so the order of the tests decides
  // which message is given.
  bool mayName(bool tell) const;
  bool mayLink(bool tell) const;
  bool mayLetGo(bool tell) const;
  bool mayChange(bool tell) const;
  bool mayReset(bool tell) const;
  void updateUI();
  void showEmail();
  void keepEmail(const Ref<CheckedField>& field);
  void checkNaming();
  void sendToMobile(const Form& form, const Ref<Button>& button);
  void checkForgotten();
  void checkChange();
  // `check` gets the field itself, so one lambda can serve several fields. Both are copied into
  // the handler, which outlives this call.
  template <class Check> void onLeaving(const Ref<CheckedField>& field, Check check) {
    field->input->onEnd.add(this, [field, check] { check(*field); });
  }
  void wantsPassword(const Form& form, size_t at, int least, TextId tooShort, TextId differs);
  // Returns what runs after a success: it shows `told` to the player, even if the page is closed by then.
  SDK::Done then(TextId told, std::function<void(Account&)> change) {
    // The page is held as a Ref and tested when the answer comes, because it can be gone by then.
    // `change` is skipped in that case, the message isn't.
    return {forever(), [page = Ref<Account>(this), told, change] {
              if (page) change(*page);
              complain(told);
            }};
  }
  // resend() starts after the request has succeeded, so a refused request doesn't start it.
  SDK::Done sent(const Ref<Button>& button, TextId told) {
    return then(told, [button](Account& page) { page.run(resend(button)); });
  }
  SDK::Done changed(TextId told) { return then(told, &Account::updateUI); }
};
DESCRIBE("zelq.ui.account.Account", Account, ViewController, tabController, inputsRegister, inputsRegister2, boundMobileInputs,
         inputsForgetPwd, btnCodeBound, OnClickSendVarificationCodeBoundMobile, inputsChangePass, accountBoundedHide, mobileBoundedHide,
         mobileBoundedShow, nameFirst, togIsAgree, btnCode, btnCodeByMobile, btnCodeByMail, OnClickOpenDeclare, OnClickAccountRegister,
         OnClickAccountRegister2, OnClickAccountRegister22, OnChangePwd, OnClickResetPwd, OnClickSendVarificationCode,
         OnClickSendVarificationCode2, OnClickSendVarificationCode3);

// Shows a value that the account already has, and locks its field. If there is none, empties the field.
void fix(const Ref<CheckedField>& field, bool isFixed, const std::string& value, TextId whenFixed, TextId whenFree) {
  // Either way the typed text is lost, so call this when the page opens or after a success, not
  // while the player is typing.
  field->input->text = isFixed ? value : "";
  setInteractable(field->input, !isFixed);
  field->tell(isFixed ? CheckedField::passed : CheckedField::none, say(isFixed ? whenFixed : whenFree));
}
// Empties the fields from index `from` on and takes away their marks. With 1, a number that fix()
// has just put into field 0 stays, while the code and the passwords go.
void clear(const Form& form, size_t from) {
  for (size_t i = from; i < form.size(); ++i) {
    form[i]->input->text.clear();
    form[i]->tell(CheckedField::none);
  }
}

// An SDK::email that isn't a valid address counts as none, and the field stays open. This is apart
// from updateUI() so that keepEmail() can refresh the mail field without emptying the others.
void Account::showEmail() { fix(inputsRegister[3], isEmail(SDK::email), SDK::email, "Account/mailLinked", "Account/mailHelps"); }
// Everything here follows from two facts, whether the player is a guest and whether a number is
// linked. It can be called again at any time, but it discards unsent input.
void Account::updateUI() {
  fix(inputsRegister[0], !SDK::isVisitor, SDK::username, "Account/own", "Account/playsAsGuest");
  showEmail();
  fix(inputsRegister2[0], SDK::hasMobile(), SDK::mobile, "Mobile/isLinked", "Mobile/noneLinked");
  show(inputsRegister[1], SDK::isVisitor);
  show(inputsRegister[2], SDK::isVisitor);
  show(accountBoundedHide, SDK::isVisitor);
  fix(boundMobileInputs[0], SDK::hasMobile(), SDK::mobile, "Mobile/isLinked", "Mobile/noneLinked");
  // A guest may choose a password while linking a number. For others these two fields are hidden,
  // and clear() below leaves them empty, which mayLink() takes as no wish for a new password.
  show(inputsRegister2[2], SDK::isVisitor);
  show(inputsRegister2[3], SDK::isVisitor);
  show(nameFirst, SDK::isVisitor);
  clear(inputsRegister2, 1);
  clear(boundMobileInputs, 1);
  setText(tabController->object().get<Tabs>()->tab(0)->label, say(SDK::isVisitor ? "Account/guest" : "Account/name"));
  show(mobileBoundedHide, !SDK::hasMobile());
  show(mobileBoundedShow, SDK::hasMobile());
  tabController->SetShowHide(2, !SDK::isVisitor);
}

// --- checks when a field is left

void Account::wantsPassword(const Form& form, size_t at, int least, TextId tooShort, TextId differs) {
  onLeaving(form[at], [=](CheckedField& field) { field.demand(field.length() >= least, say(tooShort)); });
  // Holds the first field, not its text, so the comparison uses what is in it when the second one
  // is left. If the first changes later, this mark isn't renewed; the button's condition compares
  // the two again.
  onLeaving(form[at + 1], [first = form[at], differs](CheckedField& field) { field.demand(field.text() == first->text(), say(differs)); });
}

void Account::checkNaming() {
  onLeaving(inputsRegister[0], [](CheckedField& name) {
    // The length comes first, so that no request is made for a name that is too short anyway.
    if (name.demand(name.length() >= leastAccount, say("Account/nameTooShort")))
      SDK::CheckUserName(name.text(), name.passes(say("Account/nameFree")), name.fails(say("Account/notChecked")));
  });
  wantsPassword(inputsRegister, 1, leastPassword, "Account/tooShort", "Account/differ");
  onLeaving(inputsRegister[3], [this](CheckedField& mail) {
    // The address is optional: an empty field gets its hint back and is no failure.
    if (mail.text().empty()) return mail.tell(CheckedField::none, say("Account/mailHelps"));
    if (!mail.demand(isEmail(mail.text()), say("Account/noMailAddress"))) return;
    // For a guest this only finds out whether the address is free. For a named account, leaving
    // the field already links it, without a button.
    SDK::isVisitor ? SDK::CheckMail(mail.text(), mail.passes(say("Account/mailFree")), mail.fails(say("Account/notChecked")))
                   : keepEmail(&mail);
  });
}

// Links the mail address, even if the page is closed by then. This isn't for guests: theirs is sent with the account name that they choose.
void Account::keepEmail(const Ref<CheckedField>& field) {
  // Serves both requests below. While the field exists the refusal is marked on it; otherwise the
  // player is told in a tip.
  const Reply refused{forever(), [field, marks = field->fails(say("Account/notChecked"))](const Json& reply) {
                        field ? marks(reply) : tellsWhy(forever())(reply);
                      }};
  const SDK::Done kept{forever(), [page = Ref<Account>(this)] {
                         if (page) page->showEmail();
                       }};
  const SDK::Done passed = field->passes(say("Account/mailFree"));
  // Two steps: the address is linked only after it was found to be free. `email` is copied now, so
  // typing on while the answer is awaited doesn't change which address is linked.
  SDK::CheckMail(
      field->text(),
      {forever(), [=, email = field->text()] { passed(), SDK::BoundEmail(storedAccount(), storedPassword(), email, kept, refused); }},
      refused);
}

// Checks the form for a forgotten password. Its account must exist, so a name that is taken passes.
void Account::checkForgotten() {
  onLeaving(inputsForgetPwd[0], [](CheckedField& name) {
    if (!name.demand(name.length() >= leastAccount, say("Account/nameTooShort"))) return;
    // CheckUserName() succeeds for a free name, so here the meaning is turned round: refusal 1009
    // passes the field, and success marks it as unknown. The code is compared as a number and as
    // text, so either form is recognised. Any other refusal means that the check itself failed.
    const Reply isTaken{&name, [field = &name](const Json& reply) {
                          if (reply["code"] == 1009 || reply["code"] == "1009") field->tell(CheckedField::passed);
                          else field->fails(say("Account/notChecked"))(reply);
                        }};
    name.tell(CheckedField::checking);
    SDK::CheckUserName(name.text(), {&name, [field = &name] { field->tell(CheckedField::failed, say("Account/unknown")); }}, isTaken);
  });
  // The code is checked together with the account name, which is read when the code's field is
  // left.
  onLeaving(inputsForgetPwd[1], [name = inputsForgetPwd[0]](CheckedField& code) {
    if (code.demand(isCode(code), say("Account/codeLength")))
      SDK::CheckToken(name->text(), code.text(), code.passes(say("Account/codeRight")), code.fails(say("Account/notChecked")));
  });
  wantsPassword(inputsForgetPwd, 2, leastPassword, "Account/passwordTooShort", "Account/differ");
}

void Account::checkChange() {
  // Only the length can be judged here. Whether the old password is right shows when
  // ChangePassword() is answered.
  onLeaving(inputsChangePass[0], [](CheckedField& old) { old.demand(old.length() >= leastPassword, say("Account/passwordTooShort")); });
  wantsPassword(inputsChangePass, 1, leastPassword, "Account/passwordTooShort", "Account/newDiffer");
}

// --- the buttons

bool Account::mayName(bool tell) const {
  // The guest's stored name and password are needed to rename the account, so without them the
  // rest of the form is of no use.
  if (storedAccount().empty() || storedPassword().empty()) return unmet(tell, "Account/noneStored");
  if (inputsRegister[0]->length() < leastAccount) return unmet(tell, "Account/nameLeast");
  if (inputsRegister[1]->length() < leastPassword) return unmet(tell, "Account/passwordLeast");
  if (inputsRegister[1]->text() != inputsRegister[2]->text()) return unmet(tell, "Account/passwordsDiffer");
  return togIsAgree->isOn() || unmet(tell, "Account/acceptAgreement");
}
void Account::OnClickAccountRegister() {
  // The new name and password come from the form. The stored ones, passed first, tell which
  // account is meant.
  const std::string name = inputsRegister[0]->text(), password = inputsRegister[1]->text();
  SDK::ChangeName(storedAccount(), storedPassword(), name, password, inputsRegister[3]->text(), changed("Account/changed"),
                  tellsWhy(forever()));
}

// Returns whether the form for linking a number is filled in. A guest can also choose a password in it, which replaces the generated one.
bool Account::mayLink(bool tell) const {
  const std::string wanted = inputsRegister2[2]->text();
  if (!Func::isMobile(inputsRegister2[0]->text())) return unmet(tell, "Mobile/noNumber");
  // The stored password is tested because it goes with the request. The wanted one may be empty:
  // if the repeated one is empty too, the form passes and the password stays as it is.
  if (len16(storedPassword()) < leastPassword || (!wanted.empty() && len16(wanted) < leastPassword))
    return unmet(tell, "Account/passwordLeast");
  if (!isCode(*inputsRegister2[1])) return unmet(tell, "Account/codeLength");
  if (!togIsAgree->isOn()) return unmet(tell, "Account/acceptAgreement");
  return wanted == inputsRegister2[3]->text() || unmet(tell, "Account/passwordsDiffer");
}
void Account::OnClickAccountRegister2() {
  // Both are copied before the first request, because the second one needs them after an answer,
  // when the fields may have been emptied.
  const std::string old = storedPassword(), wanted = inputsRegister2[2]->text();
  const auto tell = [page = Ref<Account>(this)](const std::string& what) {
    if (page) page->updateUI();
    tip()->ViewSys(what);
  };
  const SDK::Done done{forever(), [tell] { tell(say("Mobile/nowLinked")); }};
  // The number is already linked when this runs, so the page is refreshed here as well, and the
  // message speaks only of the password.
  const Reply oldStays{forever(), [tell](const Json&) { tell(say("Account/oldPasswordStays")); }};
  // The number is linked with the old password first, and only then is the password changed. If
  // linking is refused, the password isn't touched. Without a wanted password the second request
  // is left out.
  const SDK::Done linked{forever(), [=] { wanted.empty() ? done() : SDK::ChangePassword(old, wanted, done, oldStays); }};
  SDK::BoundMobile(storedAccount(), old, inputsRegister2[0]->text(), inputsRegister2[1]->text(), linked, tellsWhy(forever()));
}

bool Account::mayLetGo(bool tell) const {
  if (!Func::isMobile(boundMobileInputs[0]->text())) return unmet(tell, "Mobile/noNumber");
  if (!isCode(*boundMobileInputs[1])) return unmet(tell, "Account/codeLength");
  return togIsAgree->isOn() || unmet(tell, "Account/acceptAgreement");
}
// On success updateUI() empties and unlocks the number's field, provided that the SDK no longer
// has a number by then.
void Account::OnClickAccountRegister22() {
  SDK::UnBoundMobile(boundMobileInputs[0]->text(), boundMobileInputs[1]->text(), changed("Mobile/unlinked"), tellsWhy(forever()));
}

bool Account::mayChange(bool tell) const {
  const std::string wanted = inputsChangePass[1]->text();
  if (len16(inputsChangePass[0]->text()) < leastPassword) return unmet(tell, say("Account/oldPasswordLeast", leastPassword));
  if (len16(wanted) < leastPassword) return unmet(tell, say("Account/newPasswordLeast", leastPassword));
  return wanted == inputsChangePass[2]->text() || unmet(tell, "Account/newDiffer");
}
void Account::OnChangePwd() {
  const std::string old = inputsChangePass[0]->text(), wanted = inputsChangePass[1]->text();
  // Empties all three fields after a success. After a refusal they keep their text, so the player
  // can correct it.
  SDK::ChangePassword(old, wanted, then("Account/changed", [](Account& page) { clear(page.inputsChangePass, 0); }), tellsWhy(forever()));
}

bool Account::mayReset(bool tell) const {
  if (!isCode(*inputsForgetPwd[1])) return unmet(tell, "Account/codeLength");
  if (inputsForgetPwd[2]->length() < leastPassword) return unmet(tell, "Account/passwordLeast");
  return inputsForgetPwd[2]->text() == inputsForgetPwd[3]->text() || unmet(tell, "Account/passwordsDiffer");
}
void Account::OnClickResetPwd() {
  // The name and the code go too, so the form is blank for another reset.
  const SDK::Done set = then("Account/passwordSet", [](Account& page) { clear(page.inputsForgetPwd, 0); });
  SDK::ResetPassword(inputsForgetPwd[0]->text(), inputsForgetPwd[1]->text(), inputsForgetPwd[2]->text(), set, tellsWhy(forever()));
}

void Account::OnClickSendVarificationCode() {
  SDK::SendCode(inputsForgetPwd[0]->text(), sent(btnCodeByMobile, "Account/codeToPhone"), tellsWhy(forever()));
}

// Serves linking and unlinking alike, as both forms have the number in field 0. `button` must be
// the one in the same form, since resend() is run for it.
void Account::sendToMobile(const Form& form, const Ref<Button>& button) {
  SDK::SendCode2(form[0]->text(), sent(button, "Mobile/codeSent"), tellsWhy(forever()));
}

}  // namespace
}  // namespace account

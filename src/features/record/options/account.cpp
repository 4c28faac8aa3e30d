#include "features/record/options/account.h"

#include <algorithm>

#include "engine/io/localisation.h"
#include "features/record/options/OptionBLL.h"
#include "login/SDK.h"
#include "platform/KestruneSDK.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

DESCRIBE("zelq.ui.option.BindButton", record::BindButton, void, Icon, button, OnClickBind);
DESCRIBE("zelq.ui.option.OptionPhone", record::OptionPhone, void, bindTip, txtGuestBindTip, provider, btnGet, ToApiGet, SetIsGetAward);
DESCRIBE("zelq.ui.option.PasswordForm", record::PasswordForm, void, inputsChgPwd, OnChangePwd);
DESCRIBE("zelq.ui.option.RegisterForm", record::RegisterForm, void, inputsRegister, togIsAgree, OnClickRegisterVisitor);

namespace record {

// --- providers

static AccountBindInfo* providerOf(const std::string& type) {
  const auto found = std::ranges::find(GameVO::accountBindInfos, type, &AccountBindInfo::type);
  return found == GameVO::accountBindInfos.end() ? nullptr : &*found;
}
static std::string labelOf(const AccountBindInfo& info) { return term(info.name).empty() ? info.name : term(info.name); }

void OptionPhone::GetBindInfo() {
  if (GameVO::accountBindType != AccountBindType::Sdk) return;
  const std::string state = KestruneSDK::Instance()->bindInfo();
  if (state.empty()) return;
  const Json told = Json::parse(state);
  for (const Json& bound : told["binds"].items())
    if (AccountBindInfo* info = providerOf(bound["type"].text())) info->bind = true;
}

void OptionPhone::onEnable() {
  if (GameVO::accountBindType == AccountBindType::Api) setText(bindTip, say("Record/bindHint"));
  if (GameVO::accountBindType == AccountBindType::Sdk) setText(bindTip, say("Record/chooseAccount"));
  UpdateBindButton();
}

void OptionPhone::UpdateBindButton() {
  std::vector<AccountBindInfo> shown = GameVO::accountBindInfos;
  const bool anyBound = std::ranges::any_of(shown, &AccountBindInfo::bind);
  std::erase_if(shown, [&](const AccountBindInfo& info) { return anyBound && info.type == "GUEST"; });
  showCopies(provider, shown, [this](BindButton& copy, const AccountBindInfo& info, int) {
    setPicture(copy.Icon, "icon/accountbind/" + info.type);
    setName(copy.button->label, labelOf(info));
    allow(copy.button, !info.bind);
    copy.pressed = {this, [this, type = info.type] { AccountBind(type); }};
  });
  setText(txtGuestBindTip, anyBound ? "" : say("Record/noneBound"));
  show(btnGet, anyBound && GameVO::accountBindType == AccountBindType::Api && !isGetOverAwaed);
}

void OptionPhone::AccountBind(const std::string& type) {
  if (type == "GUEST") return tip()->ViewAnswer(say("Record/askGuest"), {this, [] { CloseUI("Options"); }});
  if (GameVO::accountBindType == AccountBindType::Api && type == "GOOGLE") return OnClickBindGoogle();
  if (const AccountBindInfo* info = providerOf(type); info && GameVO::accountBindType == AccountBindType::Sdk)
    tip()->ViewAnswer(say("Record/askBindTo", labelOf(*info)), {this, [this, type] { AccountBindSDK(type); }});
}
void OptionPhone::OnClickBindGoogle() {
  tip()->ViewAnswer(say("Record/askBind"), {this, [this] { optionPort()->ToBindGoogle({this, &OptionPhone::UpdateBindButton}); }});
}
void OptionPhone::AccountBindSDK(const std::string& type) {
  OrvelProviderType kind = OrvelProviderType::OTHER;
  for (const Member& member : Described<OrvelProviderType>::type->members())
    if (member.name == type) kind = OrvelProviderType(member.offset);
  KestruneSDK::Instance()->SetBindConnectCB({this, [this, type](const Json& message) { connected(type, as<int>(message["code"], -1)); }});
  KestruneSDK::Instance()->bindConnect(kind);
}
void OptionPhone::connected(const std::string& type, int code) {
  enum { done, failed, inUse };
  if (code == failed || code == inUse)
    return void(tip()->ViewRetry(code == inUse ? say("Record/boundToOther") : say("Record/notBound"), {}, say("Popups/confirm")));
  if (AccountBindInfo* info = providerOf(type); info && code == done) {
    info->bind = true;
    UpdateBindButton();
  }
}

void OptionPhone::SetIsGetAward(int value) {
  isGetOverAwaed = value;
  if (object().active()) UpdateBindButton();
}
void OptionPhone::ToApiGet() {
  api(this, "Phone.getPhoneAward", {}, [this](const Json& reply) {
    showGained(reply);
    read(reply["bindAw"], isGetOverAwaed);
    UpdateBindButton();
  });
}

// --- the game's own accounts

static bool isShortPassword(const std::string& password) { return len16(password) < leastPassword; }
static bool isLongEnough(account::CheckedField& password) {
  return password.demand(!isShortPassword(password.text()), say("Record/passwordShort", leastPassword));
}

void PasswordForm::onCreate() {
  inputsChgPwd[0]->input->onEnd.add(this, &PasswordForm::OnChangeOldWd);
  inputsChgPwd[1]->input->onEnd.add(this, &PasswordForm::OnChangeNewWd);
  inputsChgPwd[2]->input->onEnd.add(this, &PasswordForm::OnChangeNewEntWd);
  needs("OnChangePwd", this, &PasswordForm::mayChange);
}
void PasswordForm::clear() {
  for (const Ref<account::CheckedField>& field : inputsChgPwd) {
    field->input->text.clear();
    field->tell(account::CheckedField::none);
  }
}
void PasswordForm::OnChangeOldWd() {
  account::CheckedField& old = *inputsChgPwd[0];
  if (isLongEnough(old) && !SDK::pwInit.empty()) old.demand(old.text() == SDK::pwInit, say("Account/notOld"));
}
void PasswordForm::OnChangeNewWd() { isLongEnough(*inputsChgPwd[1]); }
void PasswordForm::OnChangeNewEntWd() {
  account::CheckedField& again = *inputsChgPwd[2];
  if (isLongEnough(again)) again.demand(again.text() == inputsChgPwd[1]->text(), say("Record/notSame"));
}
bool PasswordForm::mayChange(bool tell) const {
  const std::string fresh = inputsChgPwd[1]->text();
  if (isShortPassword(inputsChgPwd[0]->text())) return unmet(tell, say("Record/atLeast", leastPassword));
  if (isShortPassword(fresh)) return unmet(tell, say("Record/passwordAtLeast", leastPassword));
  return fresh == inputsChgPwd[2]->text() || unmet(tell, "Record/newPasswordsDiffer");
}
void PasswordForm::OnChangePwd() {
  const std::string old = inputsChgPwd[0]->text(), fresh = inputsChgPwd[1]->text();
  const auto changed = [form = Ref<PasswordForm>(this)] {
    if (form) form->clear();
    tip()->ViewSys(say("Popups/changed"));
  };
  SDK::ChangePassword(old, fresh, {forever(), changed}, account::tellsWhy(forever()));
}

void RegisterForm::onCreate() {
  inputsRegister[0]->input->onEnd.add(this, &RegisterForm::OnInputCheckRegisterAccount);
  inputsRegister[1]->input->onEnd.add(this, &RegisterForm::OnInputCheckRegisterPassword);
  inputsRegister[2]->input->onEnd.add(this, &RegisterForm::OnInputCheckRegisterPassword2);
  inputsRegister[3]->input->onEnd.add(this, &RegisterForm::OnInputCheckRegisterEmail);
  needs("OnClickRegisterVisitor", this, &RegisterForm::mayRegister);
}
void RegisterForm::OnInputCheckRegisterAccount() {
  account::CheckedField& name = *inputsRegister[0];
  if (name.demand(name.length() >= leastAccount, say("Record/nameAtLeast")))
    SDK::CheckUserName(name.text(), name.passes(say("Record/nameFree")), name.fails(say("Record/notChecked")));
}
void RegisterForm::OnInputCheckRegisterPassword() { isLongEnough(*inputsRegister[1]); }
void RegisterForm::OnInputCheckRegisterPassword2() {
  inputsRegister[2]->demand(inputsRegister[2]->text() == inputsRegister[1]->text(), say("Record/notSame"));
}
void RegisterForm::OnInputCheckRegisterEmail() {
  account::CheckedField& mail = *inputsRegister[3];
  if (mail.text().empty()) mail.tell(account::CheckedField::none);
  else if (mail.demand(isEmail(mail.text()), say("Record/noMailAddress")))
    SDK::CheckMail(mail.text(), mail.passes(say("Record/mailFree")), mail.fails(say("Record/notChecked")));
}

bool RegisterForm::mayRegister(bool tell) const {
  const std::string fresh = inputsRegister[1]->text();
  if (inputsRegister[0]->length() < leastAccount) return unmet(tell, say("Record/atLeast", leastAccount));
  if (isShortPassword(fresh)) return unmet(tell, say("Record/passwordAtLeast", leastPassword));
  if (fresh != inputsRegister[2]->text()) return unmet(tell, "Record/passwordsDiffer");
  return togIsAgree->isOn() || unmet(tell, "Record/acceptAgreement");
}
void RegisterForm::OnClickRegisterVisitor() {
  const std::string name = inputsRegister[0]->text(), fresh = inputsRegister[1]->text();
  const auto renamed = [form = Ref<RegisterForm>(this)] {
    tip()->ViewSys(say("Popups/changed"));
    if (form) form->onRegistered();
  };
  SDK::ChangeName(account::storedAccount(), account::storedPassword(), name, fresh, inputsRegister[3]->text(), {forever(), renamed},
                  account::tellsWhy(forever()));
}

}  // namespace record

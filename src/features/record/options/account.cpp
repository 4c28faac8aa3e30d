#include "features/record/options/account.h"

#include <algorithm>

#include "engine/io/localisation.h"
#include "engine/io/secrets.h"
#include "features/record/options/OptionBLL.h"
#include "login/SDK.h"
#include "platform/KestruneSDK.h"
#include "services/GamePrefs.h"
#include "ui/screens.h"

DESCRIBE("zelq.ui.option.BindButton", record::BindButton, void, Icon, button, OnClickBind);
DESCRIBE("zelq.ui.option.OptionPhone", record::OptionPhone, void, bindTip, txtGuestBindTip, provider, ToApiGet, SetIsGetAward);
DESCRIBE("zelq.ui.option.PasswordForm", record::PasswordForm, void, inputsChgPwd, noOrYes_Old, noOrYes_New, noOrYes_NewEnt, OnChangeOldWd,
         OnChangeNewWd, OnChangeNewEntWd, OnChangePwd);
DESCRIBE("zelq.ui.option.RegisterForm", record::RegisterForm, void, inputsRegister, registerReminders, registerChecks, togIsAgree,
         OnClickRegisterVisitor);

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
  if (GameVO::accountBindType == AccountBindType::Api) setText(bindTip, say(8072));
  if (GameVO::accountBindType == AccountBindType::Sdk) setText(bindTip, say(8079));
  UpdateBindButton();
}

void OptionPhone::UpdateBindButton() {
  std::vector<AccountBindInfo> shown = GameVO::accountBindInfos;
  const bool anyBound = std::ranges::any_of(shown, &AccountBindInfo::bind);
  std::erase_if(shown, [&](const AccountBindInfo& info) { return anyBound && info.type == "GUEST"; });
  showCopies(provider, shown, [this](BindButton& copy, const AccountBindInfo& info, int) {
    setPicture(copy.Icon, "icon/accountbind/" + info.type);
    setName(copy.button->label, labelOf(info));
    setInteractable(copy.button, !info.bind), setGrey(copy.button, info.bind);
    copy.pressed = {this, [this, type = info.type] { AccountBind(type); }};
  });
  setText(txtGuestBindTip, anyBound ? "" : say(8085));
}

void OptionPhone::AccountBind(const std::string& type) {
  if (type == "GUEST") return tip()->ViewAnswer(say(8086), {this, [] { CloseUI("Options"); }});
  if (GameVO::accountBindType == AccountBindType::Api && type == "GOOGLE") return OnClickBindGoogle();
  if (const AccountBindInfo* info = providerOf(type); info && GameVO::accountBindType == AccountBindType::Sdk)
    tip()->ViewAnswer(say(8080, labelOf(*info)), {this, [this, type] { AccountBindSDK(type); }});
}
void OptionPhone::OnClickBindGoogle() {
  tip()->ViewAnswer(say(80074), {this, [this] { optionPort()->ToBindGoogle({this, &OptionPhone::UpdateBindButton}); }});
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
  if (code == failed || code == inUse) return tip()->ViewRetry(code == inUse ? say(8083) : say(8087), {}, say(1));
  if (AccountBindInfo* info = providerOf(type); info && code == done) info->bind = true, UpdateBindButton();
}

void OptionPhone::ToApiGet() {
  api(this, "Phone.getPhoneAward", {}, [this](const Json& reply) {
    if (reply.has("addWards")) tip()->ViewAwardList(reply["addWards"].text());
    read(reply["bindAw"], isGetOverAwaed);
    UpdateBindButton();
  });
}

// --- the game's own accounts

static bool isShortPassword(const std::string& password) { return len16(password) < leastPassword; }
static Reply tellsRefusal() {
  return {forever(), [](const Json& error) { tip()->ViewSys(SDK::Code2Msg(error)); }};
}

void PasswordForm::clear() {
  for (const Ref<InputField>& input : inputsChgPwd) input->set("");
  for (const Ref<Image>& mark : {noOrYes_Old, noOrYes_New, noOrYes_NewEnt}) show(mark, false);
}
void PasswordForm::OnChangeOldWd() {
  const std::string& old = inputsChgPwd[0]->text;
  show(noOrYes_Old, isShortPassword(old) || (!SDK::pwInit.empty() && old != SDK::pwInit));
}
void PasswordForm::OnChangeNewWd() { show(noOrYes_New, isShortPassword(inputsChgPwd[1]->text)); }
void PasswordForm::OnChangeNewEntWd() {
  show(noOrYes_NewEnt, isShortPassword(inputsChgPwd[2]->text) || inputsChgPwd[2]->text != inputsChgPwd[1]->text);
}
void PasswordForm::OnChangePwd() {
  const std::string old = inputsChgPwd[0]->text, fresh = inputsChgPwd[1]->text;
  if (isShortPassword(old)) return tip()->ViewSys(say(8024, leastPassword));
  if (isShortPassword(fresh)) return tip()->ViewSys(say(8025, leastPassword));
  if (fresh != inputsChgPwd[2]->text) return tip()->ViewSys(say(8026));
  const auto changed = [form = Ref<PasswordForm>(this), fresh] {
    if (prefs().get(GamePrefs::KeepPassword(), 0) == 1) secrets().set(GamePrefs::GamePassword(), fresh);
    SDK::pwInit = fresh;
    if (form) form->clear();
    tip()->ViewSys(say(8027));
  };
  SDK::ChangePassword(old, fresh, {forever(), changed}, tellsRefusal());
}

void RegisterForm::onCreate() {
  inputsRegister[account]->onEnd.add(this, &RegisterForm::OnInputCheckRegisterAccount);
  inputsRegister[password]->onEnd.add(this, &RegisterForm::OnInputCheckRegisterPassword);
  inputsRegister[again]->onEnd.add(this, &RegisterForm::OnInputCheckRegisterPassword2);
  inputsRegister[email]->onEnd.add(this, &RegisterForm::OnInputCheckRegisterEmail);
  for (const Line line : {account, password, again, email}) ViewCheck(line, none);
}
void RegisterForm::ViewCheck(Line line, Check check, const std::string& message) {
  constexpr const char* spChecks[] = {"symbols/check-mark", "symbols/cross-mark", "symbols/hourglass"};
  show(registerChecks[line], check != none);
  if (check != none) setPicture(registerChecks[line], spChecks[check]);
  setName(registerReminders[line], message);
  registerReminders[line]->look.colour = check == wrong ? theme::bad : theme::good;
}
void RegisterForm::askService(Line line, void (*ask)(const std::string&, Callback<>, Reply), int isFree) {
  ViewCheck(line, pending);
  ask(typed(line), {this, [this, line, isFree] { ViewCheck(line, valid, say(isFree)); }},
      {this, [this, line](const Json& error) { ViewCheck(line, wrong, error.has("err") ? error["err"].text() : say(8033)); }});
}
void RegisterForm::OnInputCheckRegisterAccount() {
  if (len16(typed(account)) < leastAccount) ViewCheck(account, wrong, say(8031));
  else askService(account, SDK::CheckUserName, 8032);
}
void RegisterForm::OnInputCheckRegisterPassword() {
  isShortPassword(typed(password)) ? ViewCheck(password, wrong, say(8034, leastPassword)) : ViewCheck(password, valid);
}
void RegisterForm::OnInputCheckRegisterPassword2() {
  typed(again) != typed(password) ? ViewCheck(again, wrong, say(8035)) : ViewCheck(again, valid);
}
void RegisterForm::OnInputCheckRegisterEmail() {
  if (typed(email).empty()) ViewCheck(email, none);
  else if (!isEmail(typed(email))) ViewCheck(email, wrong, say(8036));
  else askService(email, SDK::CheckMail, 8037);
}

// The new name and password are stored even if the screen has closed: the guest's no longer work.
void RegisterForm::OnClickRegisterVisitor() {
  const std::string name = typed(account), fresh = typed(password);
  if (len16(name) < leastAccount) return tip()->ViewSys(say(8024, leastAccount));
  if (isShortPassword(fresh)) return tip()->ViewSys(say(8025, leastPassword));
  if (fresh != typed(again)) return tip()->ViewSys(say(8029));
  if (!togIsAgree->isOn()) return tip()->ViewSys(say(8030));
  const std::string guest = GamePrefs::secret(GamePrefs::GameAccount());
  const auto renamed = [form = Ref<RegisterForm>(this), guest, name, fresh] {
    SDK::removeHistory(guest);
    SDK::addHistory(name, fresh);
    SDK::pwInit = fresh, SDK::isVisitor = false;
    tip()->ViewSys(say(8027));
    if (form) form->onRegistered();
  };
  SDK::ChangeName(guest, GamePrefs::secret(GamePrefs::GamePassword()), name, fresh, typed(email), {forever(), renamed}, tellsRefusal());
}

}  // namespace record

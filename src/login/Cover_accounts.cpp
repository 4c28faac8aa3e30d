// The accounts on this device, and logging in with the game's own accounts.
#include <algorithm>

#include "data/ViewSys.h"
#include "engine/io/secrets.h"
#include "login/Cover.h"
#include "login/SDK.h"
#include "net/SocketServer.h"
#include "services/GamePrefs.h"
#include "services/Language.h"
#include "ui/tips/TipPort.h"

// The name and level that an account has in the game; empty: not known.
static std::string lordOf(const SDK::Known& account) { return account.lord.empty() ? "" : say("Cover/lord", account.lord, account.lv); }

void Cover::initDropDown() {
  const std::vector<SDK::Known> history = SDK::known();
  dropDownAccount->close();
  dropDownAccount->options.clear();
  dropDownAccount->notes.clear();
  for (auto entry = history.rbegin(); entry != history.rend(); ++entry) {
    dropDownAccount->options.push_back(entry->login);
    dropDownAccount->notes.push_back(lordOf(*entry));
  }
  show(dropDownAccount, !history.empty());
  if (!history.empty()) {
    secrets().set(GamePrefs::GameAccount(), history.back().login);
    secrets().set(GamePrefs::GamePassword(), history.back().password);
  }
  InitAccount();
}

// Old accounts may have any character in their names, so this field accepts all.
static void takesEverything(const Ref<FormField>& name) {
  name->check = {forever(), [](uint32_t, bool& may) { may = true; }};
}

void Cover::InitAccount() {
  dropDownAccount->value = 0;
  takesEverything(inputsLogin[0]);
  takesEverything(inputsForgetPwd[0]);
  const std::string account = GamePrefs::secret(GamePrefs::GameAccount());
  inputsLogin[0]->text = inputsForgetPwd[0]->text = account;
  inputsLogin[1]->text = GamePrefs::secret(GamePrefs::GamePassword());
}

void Cover::onDropDownChanged() {
  const std::string& account = dropDownAccount->options[size_t(dropDownAccount->value)];
  inputsLogin[0]->text = account;
  for (const auto& [name, password] : SDK::getHistory())
    if (name == account) inputsLogin[1]->text = password;
}

void Cover::removeAccount(const std::string& label) {
  accountToDel = label;
  const std::vector<SDK::Known> all = SDK::known();
  const auto account = std::ranges::find(all, label, &SDK::Known::login);
  const bool isGuest = account != all.end() && account->guest;  // only this device knows the password
  const std::string lord = account != all.end() ? lordOf(*account) : "", whole = lord.empty() ? label : say("Cover/whose", label, lord);
  tip()->ViewAnswer(isGuest ? say("Cover/removeGuest", whole) : Language::GetCover(48, std::span(&whole, 1)),
                    {this, &Cover::deleteAccount});
}
// Removes an account from this device, with its password and session.
void Cover::deleteAccount() {
  const auto forget = [](std::initializer_list<std::string> keys) {
    for (const std::string& key : keys) secrets().set(key, "");
  };
  for (const SDK::Known& account : SDK::known())
    if (account.login == accountToDel && account.uid == GamePrefs::secret(GamePrefs::OpenId()))
      forget({GamePrefs::OpenId(), GamePrefs::SessionKey()});
  if (GamePrefs::secret(GamePrefs::GameAccount()) == accountToDel) forget({GamePrefs::GameAccount(), GamePrefs::GamePassword()});
  SDK::removeHistory(accountToDel);
  initDropDown();
}

// --- logging in

SDK::Entered Cover::entered() {
  return {this, [this](const std::string& uid, const std::string& sessionkey) {
            initDropDown();
            GetServers(uid, sessionkey);
          }};
}
void Cover::refused(const Json& error) {
  hideLoading();
  if (as<int>(error["code"]) > 0) begun.clear();  // the service doesn't know the guest any more: the player chooses again
  ViewSys(SDK::Code2Msg(error));
  showPanel("Account.Select");
}

int Cover::lacksToLogIn() const {
  if (len16(inputsLogin[0]->text) < leastAccount) return 49;
  return len16(inputsLogin[1]->text) < leastPassword ? 50 : 0;
}
void Cover::OnClickAccountLogin() {
  if (const int lacks = lacksToLogIn()) return ViewSys(Language::GetCover(lacks));
  logIn(inputsLogin[0]->text, inputsLogin[1]->text);
}
void Cover::logIn(const std::string& account, const std::string& password) {
  showLoading(.2f);
  SDK::Login(account, password, entered(), {this, &Cover::refused});
}

// Asks whether another server has moved here, as only the player can know. If so, the accounts stored for it are taken over. If not, the
// question comes again another time.
void Cover::comeAlong(std::vector<std::string> from, const Callback<>& then) {
  if (from.empty()) return then();
  const std::string place = from.back();
  from.pop_back();
  const bool isGuess = GamePrefs::isBare(place);
  const Ref<TipDialogVo> question = make<TipDialogVo>();
  question->content = say(isGuess ? "Cover/movedPerhaps" : "Cover/moved", GamePrefs::addressOf(place));
  question->isAnswer = question->isHidCancel = true;
  question->enterBtnName = say("Cover/takeAlong");
  question->strBtnName3 = say("Cover/leaveThere");
  question->onEnter = {this, [this, place, then] {
                         GamePrefs::takeAlong(place);
                         initDropDown();
                         if (!logInAsBefore()) then();
                       }};
  question->ActionClick3 = {this, [this, from, then] { comeAlong(from, then); }};
  if (isGuess) {  // most likely it is a friend's server, so the golden button changes nothing
    std::swap(question->enterBtnName, question->strBtnName3);
    std::swap(question->onEnter, question->ActionClick3);
  }
  tip()->ViewDialog(question);
}

// If a guest has played here before, asks whether to continue with that one.
void Cover::OnClickVisitorLogin() { comeAlong(GamePrefs::elsewhere(), {this, &Cover::playAsGuest}); }
void Cover::playAsGuest() {
  const std::vector<SDK::Known> played = SDK::known();
  const auto guest = std::ranges::find(played.rbegin(), played.rend(), true, &SDK::Known::guest);
  if (guest == played.rend()) return beginAsGuest();
  if (guest->login == begun && !isWorld) return logIn(guest->login, guest->password);  // this guest was created, and then refused
  const Ref<TipDialogVo> question = make<TipDialogVo>();
  const std::string lord = lordOf(*guest);
  question->content = lord.empty() ? say("Cover/guestKnown") : say("Cover/guestNamed", lord);
  if (std::ranges::count(played, true, &SDK::Known::guest) > 1) question->content += "\n" + say("Cover/otherGuests");
  question->isAnswer = true;
  question->enterBtnName = say("Cover/goOn");
  question->strBtnName3 = say("Cover/beginAnew");
  question->onEnter = {this, [this, own = *guest] { logIn(own.login, own.password); }};
  question->ActionClick3 = {this, &Cover::beginAsGuest};
  question->isHidCancel = true;
  tip()->ViewDialog(question);
}
void Cover::beginAsGuest() {
  showLoading(.2f);  // a second tap would create another guest
  SDK::RegisterVisitor({this,
                        [this](const std::string& uid, const std::string& sessionkey, const std::string& name, const std::string&) {
                          begun = name;
                          entered()(uid, sessionkey);
                        }},
                       {this, &Cover::refused});
}

// Registration by name or by mobile number, a forgotten password, linking a mobile number. Leaving a field checks it.
#include "data/ViewSys.h"
#include "login/Cover.h"
#include "login/SDK.h"
#include "net/SocketServer.h"
#include "services/GamePrefs.h"
#include "services/Language.h"
#include "ui/blocks/needs.h"
#include "ui/func/Func.h"

static std::string cover(int id) { return Language::GetCover(id); }
static void sys(int id) { ViewSys(cover(id)); }
static bool short_(const std::string& text, int least) { return len16(text) < least; }
static bool isCode(const std::string& text) { return len16(text) == codeLength; }

// The service's own words go first; text 54 stands in when the reply brings none.
static std::string whatIsWrong(const Json& reply) { return reply.has("err") ? reply["err"].text() : cover(54); }
void Cover::lineFailed(const Json& reply) { ViewSys(whatIsWrong(reply)); }
// For requests that run behind the loading screen: it has to go before the message. lineFailed
// serves the checks of single lines, which leave the screen free, and takes its words from "err"
// instead of the code.
void Cover::requestFailed(const Json& reply) {
  hideLoading();
  ViewSys(SDK::Code2Msg(reply));
}
// Marks the field as accepted, and shows a message.
static SDK::Done marked(const Ref<FormField>& field, int text = 0) {
  // The callback belongs to the field and holds it by a plain pointer, so a pending request
  // doesn't keep the field alive. With text 0 the mark appears without a message.
  return {field.get(), [field = field.get(), text] {
            field->ViewCheck(true);
            if (text) sys(text);
          }};
}
// Marks the field as refused and gives the reason as a separate message. Without a field only the
// message appears.
Reply Cover::lineFails(const Ref<FormField>& field) {
  return {this, [this, field](const Json& reply) {
            if (field) field->ViewCheck(true, FormField::refused);
            lineFailed(reply);
          }};
}
// In contrast to lineFails, the reason goes to the field itself through tell.
static Reply fieldFails(const Ref<FormField>& field) {
  return {field.get(), [field = field.get()](const Json& reply) { field->tell(FormField::refused, whatIsWrong(reply)); }};
}
static SDK::Done fieldPasses(const Ref<FormField>& field, int text) {
  return {field.get(), [field = field.get(), text] { field->tell(FormField::accepted, cover(text)); }};
}

// Runs when the repeated password is left. If the first password changes after that, the mark
// stays as it is, but the lacksTo... methods compare both again before anything is sent.
static void compare(const Ref<FormField>& again, const Ref<FormField>& password) {
  const bool same = again->text == password->text;
  again->tell(same ? FormField::accepted : FormField::refused, same ? "" : cover(56));
}

// Clears the form whenever it opens: somebody else may have begun to fill it in.
void Cover::beginEmpty(const char* panel, const std::vector<Ref<FormField>>& form) {
  // The callback keeps a reference to the vector, not a copy, and runs each time the panel opens.
  // So form must be a member of this Cover; a temporary list would be gone by then.
  UICont->object().child(panel)->get<UIView>()->stateTransform(ViewState::Show).callBeforeEnterState.add(this, [this, &form] {
    for (const Ref<FormField>& field : form) {
      field->text.clear();
      field->ViewCheck(false);
      field->remind("");
    }
    // Has to follow the loop, which empties this field too when the form is the one for a
    // forgotten password. These last three lines run for whichever panel opens.
    inputsForgetPwd[0]->text = GamePrefs::secret(GamePrefs::GameAccount());
    inputsRegister[3]->remind(cover(57));
    registerAgree->set(false);
  });
}

void Cover::prepareForms() {
  using Check = void (*)(Cover&, const std::string&);
  // Pairs fields and checks by position, so a form needs a check for each of its fields; the index
  // into checks isn't tested. Each check is copied into its handler, because the initializer list
  // ends with this call. The checks capture nothing, so they fit a plain function pointer and get
  // the Cover as an argument.
  const auto checked = [this](const std::vector<Ref<FormField>>& form, std::initializer_list<Check> checks) {
    for (size_t i = 0; i < form.size(); ++i)
      form[i]->onEnd.add(this, [this, check = checks.begin()[i]](const std::string& text) { check(*this, text); });
  };
  // Speaks up only about a password that is too short; one that is long enough gets no mark.
  const Check password = [](Cover&, const std::string& text) {
    if (short_(text, leastPassword)) sys(55);
  };

  // The length is tested on the device first, so a name that is too short costs no request. A good
  // name gets no sign; only a refusal by the service is reported.
  checked(inputsRegister, {[](Cover& self, const std::string& text) {
                             if (short_(text, leastAccount)) sys(42);
                             else SDK::CheckUserName(text, {}, {&self, &Cover::lineFailed});
                           },
                           password, [](Cover& self, const std::string&) { compare(self.inputsRegister[2], self.inputsRegister[1]); },
                           [](Cover& self, const std::string& text) {
                             const Ref<FormField>& email = self.inputsRegister[3];
                             // The e-mail is optional: leaving it empty takes away an earlier mark
                             // and brings back the hint, and lacksToRegister lets it pass.
                             if (text.empty()) {
                               email->ViewCheck(false);
                               return email->remind(cover(57));
                             }
                             if (!isEmail(text)) return email->tell(FormField::refused, cover(58));
                             // Shows that the answer is pending; fieldPasses or fieldFails
                             // replaces this state when the service replies.
                             email->tell(FormField::waiting);
                             SDK::CheckMail(text, fieldPasses(email, 59), fieldFails(email));
                           }});
  // The order is number, code, password, password again. The number and the code go to the service
  // when their fields are left; the passwords are judged on the device.
  checked(inputsRegister2, {[](Cover& self, const std::string& text) {
                              if (!Func::isMobile(text)) return sys(71);
                              self.inputsRegister2[0]->tell(FormField::waiting);
                              SDK::CheckMobile(text, marked(self.inputsRegister2[0]), self.lineFails(self.inputsRegister2[0]));
                            },
                            [](Cover& self, const std::string& text) {
                              if (!isCode(text)) return sys(65);
                              self.inputsRegister2[1]->ViewCheck(true, FormField::waiting);
                              self.inputsRegister2[0]->remind("");
                              // The service checks the code together with the number, so the
                              // number is read from its field at this moment.
                              SDK::CheckToken2(self.inputsRegister2[0]->text, text, marked(self.inputsRegister2[1]),
                                               self.lineFails(self.inputsRegister2[1]));
                            },
                            password, [](Cover& self, const std::string&) { compare(self.inputsRegister2[3], self.inputsRegister2[2]); }});
  // The same four steps as for a mobile number, but the code belongs to an account name:
  // CheckToken takes the name where CheckToken2 takes the number.
  checked(inputsForgetPwd, {[](Cover& self, const std::string& text) {
                              if (short_(text, leastAccount)) return sys(67);
                              self.inputsForgetPwd[0]->ViewCheck(true, FormField::waiting);
                              SDK::CheckUserName2(text, marked(self.inputsForgetPwd[0], 68), self.lineFails(self.inputsForgetPwd[0]));
                            },
                            [](Cover& self, const std::string& text) {
                              if (!isCode(text)) return sys(65);
                              self.inputsForgetPwd[1]->ViewCheck(true, FormField::waiting);
                              self.inputsForgetPwd[0]->remind("");
                              SDK::CheckToken(self.inputsForgetPwd[0]->text, text, marked(self.inputsForgetPwd[1]),
                                              self.lineFails(self.inputsForgetPwd[1]));
                            },
                            [](Cover& self, const std::string& text) {
                              // This password gets a mark in both cases, with text 43 or 55, while
                              // the registration forms only complain about a short one.
                              const bool good = !short_(text, leastPassword);
                              self.inputsForgetPwd[2]->tell(good ? FormField::accepted : FormField::refused, cover(good ? 43 : 55));
                            },
                            [](Cover& self, const std::string&) { compare(self.inputsForgetPwd[3], self.inputsForgetPwd[2]); }});
  // Uses the same requests as the mobile registration, but tells the results at the fields instead
  // of in separate messages.
  checked(boundMobileInputs, {[](Cover& self, const std::string& text) {
                                const Ref<FormField>& mobile = self.boundMobileInputs[0];
                                if (!Func::isMobile(text)) return mobile->tell(FormField::refused, cover(71));
                                mobile->tell(FormField::waiting);
                                SDK::CheckMobile(text, fieldPasses(mobile, 72), fieldFails(mobile));
                              },
                              [](Cover& self, const std::string& text) {
                                const Ref<FormField>& code = self.boundMobileInputs[1];
                                if (!isCode(text)) return code->tell(FormField::refused, cover(65));
                                code->ViewCheck(true, FormField::waiting);
                                self.boundMobileInputs[0]->remind("");
                                SDK::CheckToken2(self.boundMobileInputs[0]->text, text, fieldPasses(code, 69), fieldFails(code));
                              }});

  // Both registration forms lie on this one panel, so opening it clears both, whichever tab is in
  // front.
  beginEmpty("Account.Register", inputsRegister);
  beginEmpty("Account.Register", inputsRegister2);
  beginEmpty("Account.Forget", inputsForgetPwd);
  beginEmpty("Account.Bound", boundMobileInputs);
  registerTabController->setNames({say("Cover/mobile"), say("Cover/account")});
  registerTabController->clickCB = {this, &Cover::OnClickRegisterTab};
  registerTabController->SetShowHide(0, false);  // only accounts with a name can be made
  prepareButtons();
}

void Cover::prepareButtons() {
  // Ties a button to a function that returns 0 or the number of a text. With 0 the condition
  // holds; otherwise unmet gets the text, and tell is passed on to it. The submit handlers below
  // ask the same lacksTo... functions, so button and handler judge a form by the same rules. The
  // parameter is auto because each lambda has a type of its own.
  const auto asks = [this](const char* panel, const char* button, auto lacks) {
    needs(buttonOf(*UICont->object().child(panel)->get<Box>(), button), this, [lacks](bool tell) {
      const int what = lacks();
      return !what || unmet(tell, cover(what));
    });
  };
  // Makes a check for one number field. The inner lambda holds its own Ref, so it stays valid
  // after this helper has returned.
  const auto number = [](const Ref<FormField>& mobile) { return [mobile] { return Func::isMobile(mobile->text) ? 0 : 71; }; };
  const auto name = [this] { return short_(inputsForgetPwd[0]->text, leastAccount) ? 49 : 0; };
  asks("Account.Login", "Login", [this] { return lacksToLogIn(); });
  // Tab and agreement are read at each question, not once here, so the button follows the form
  // that is in front: tab 1 is the one with a name, tab 0 the one with a mobile number.
  asks("Account.Register", "Register", [this] {
    const bool agree = registerAgree->isOn();
    return registerTabController->curIndex == 1 ? lacksToRegister(agree) : lacksToRegister2(agree);
  });
  asks("Account.Register", "Send", number(inputsRegister2[0]));
  asks("Account.Forget", "Set", [this] { return lacksToReset(); });
  asks("Account.Forget", "Send", name);
  asks("Account.Forget", "Mail", name);
  asks("Account.Bound", "Link", [this] { return lacksToLink(); });
  asks("Account.Bound", "Send", number(boundMobileInputs[0]));
}

// --- registration

void Cover::OnClickRegester2Skip() { showPanel("Account.Register"); }
// The background is fitted to the form in front: 468 high for tab 1, 547 for tab 0.
void Cover::OnClickRegisterTab(int tabIndex) { registerBg->wish.h = tabIndex ? 468 : 547; }
void Cover::OnClickAccountRegisterAll() {
  const bool agree = registerAgree->isOn();
  registerTabController->curIndex == 1 ? OnClickAccountRegister(agree) : OnClickAccountRegister2(agree);
}

// The first thing lacking decides the text. If the name and password are long enough but the
// repetition differs, the result is 56, even if the agreement isn't ticked either. The agreement
// comes last, so 52 means that all else is in order.
int Cover::lacksToRegister(bool agree) const {
  const std::string &password = inputsRegister[1]->text, &email = inputsRegister[3]->text;
  if (short_(inputsRegister[0]->text, leastAccount)) return 49;
  if (short_(password, leastPassword)) return 50;
  if (inputsRegister[2]->text != password) return 56;
  if (!email.empty() && !isEmail(email)) return 58;
  return agree ? 0 : 52;
}
void Cover::OnClickAccountRegister(bool agree) {
  if (const int lacks = lacksToRegister(agree)) return sys(lacks);
  // SDK::Register doesn't block the screen itself, so this is done here, after the check: an early
  // return must not leave the loading screen up. If the request fails, requestFailed takes it
  // down.
  showLoading(.2f);
  SDK::Register(inputsRegister[0]->text, inputsRegister[1]->text, inputsRegister[3]->text, entered(), {this, &Cover::requestFailed});
}
// The passwords come before the code here, although the code is the second field. With different
// passwords and a code that is too short, the player first reads text 56, then 65.
int Cover::lacksToRegister2(bool agree) const {
  const std::string& password = inputsRegister2[2]->text;
  if (!Func::isMobile(inputsRegister2[0]->text)) return 74;
  if (short_(password, leastPassword)) return 50;
  if (inputsRegister2[3]->text != password) return 56;
  if (!isCode(inputsRegister2[1]->text)) return 65;
  return agree ? 0 : 52;
}
void Cover::OnClickAccountRegister2(bool agree) {
  if (const int lacks = lacksToRegister2(agree)) return sys(lacks);
  showLoading(.2f);
  // Mind the order: SDK::Register2 takes number, password, code, while the fields stand as number,
  // code, password.
  SDK::Register2(inputsRegister2[0]->text, inputsRegister2[2]->text, inputsRegister2[1]->text, entered(), {this, &Cover::requestFailed});
}

// --- codes

SDK::Done Cover::sent(const Ref<SceneObject>& button, int text) {
  // Runs only after the service has accepted the request. After a failure resend isn't started, so
  // the button stays as it was and the player can ask again.
  return {this, [this, button, text] {
            run(resend(button->get<Button>()));
            sys(text);
          }};
}
void Cover::OnClickSendVarificationCode2(const Ref<SceneObject>& button) {
  // A copy, because two requests follow each other: the code goes to the number that CheckMobile
  // has accepted, even if the field changes in between.
  const std::string mobile = inputsRegister2[0]->text;
  if (!Func::isMobile(mobile)) return sys(71);
  // The code is requested only when the service accepts the number for this check; a refusal ends
  // here with a message.
  SDK::CheckMobile(mobile,
                   {this,
                    [=, this] {
                      SDK::SendCode2(mobile, sent(button, 73), {this, &Cover::requestFailed});
                    }},
                   {this, &Cover::lineFailed});
}
void Cover::OnClickSendVarificationCode(const Ref<SceneObject>& button) {
  const std::string account = inputsForgetPwd[0]->text;
  if (short_(account, leastAccount)) return sys(49);
  SDK::SendCode(account, sent(button, 60), {this, &Cover::requestFailed});
}
void Cover::OnClickSendVarificationCode3(const Ref<SceneObject>& button) {
  SDK::SendCode3(inputsForgetPwd[0]->text, sent(button, 61), {this, &Cover::requestFailed});
}
void Cover::OnClickSendVarificationCodeBoundMobile(const Ref<SceneObject>& button) {
  const std::string mobile = boundMobileInputs[0]->text;
  if (!Func::isMobile(mobile)) return sys(71);
  SDK::SendCode2(mobile, sent(button, 73), {this, &Cover::requestFailed});
}

// --- a new password, a linked number

// Leads back to the login form, with the password filled in.
SDK::Done Cover::leadsToLogin(const std::string& password, int text) {
  return {this, [this, password, text] {
            // Has to come before the password below: through InitAccount it fills the login fields
            // from what is stored and would overwrite it.
            initDropDown();
            inputsLogin[1]->text = password;  // even if it isn't stored
            showPanel("Account.Login");
            sys(text);
          }};
}

// The code is tested for its length only; whether it is the right one is decided by the service.
int Cover::lacksToReset() const {
  const std::string& password = inputsForgetPwd[2]->text;
  if (short_(inputsForgetPwd[0]->text, leastAccount)) return 64;
  if (!isCode(inputsForgetPwd[1]->text)) return 65;
  if (short_(password, leastPassword)) return 50;
  return inputsForgetPwd[3]->text == password ? 0 : 56;
}
// A press with something lacking ends with a message and sends nothing. SDK::ResetPassword blocks
// the screen itself, so there is no showLoading here.
void Cover::OnClickSubmitResetPwd() {
  if (const int lacks = lacksToReset()) return sys(lacks);
  const std::string account = inputsForgetPwd[0]->text, code = inputsForgetPwd[1]->text, password = inputsForgetPwd[2]->text;
  SDK::ResetPassword(account, code, password, leadsToLogin(password, 66), {this, &Cover::requestFailed});
}

int Cover::lacksToLink() const {
  // The request proves who owns the account with the stored name and password, so both must be
  // there before a number can be linked.
  if (GamePrefs::secret(GamePrefs::GameAccount()).empty() || GamePrefs::secret(GamePrefs::GamePassword()).empty()) return 75;
  if (!Func::isMobile(boundMobileInputs[0]->text)) return 74;
  return isCode(boundMobileInputs[1]->text) ? 0 : 65;
}
void Cover::OnClickBoundMobile() {
  if (const int lacks = lacksToLink()) return sys(lacks);
  // Takes the stored account, not what stands in the login fields at the moment.
  const std::string account = GamePrefs::secret(GamePrefs::GameAccount()), password = GamePrefs::secret(GamePrefs::GamePassword());
  const std::string mobile = boundMobileInputs[0]->text, code = boundMobileInputs[1]->text;
  // SDK::BoundMobile files the account under its number before this callback runs, so the login
  // form that opens next already finds the number as the login.
  SDK::BoundMobile(account, password, mobile, code, leadsToLogin(password, 76), {this, &Cover::requestFailed});
}

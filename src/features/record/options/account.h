// The account's settings: binding it to a provider, naming a guest's account, and changing the password.
#pragma once
#include "engine/interface/widgets.h"
#include "features/account/CheckedField.h"
#include "services/GameVO.h"

namespace record {

class BindButton : public Component {
 public:
  Ref<Image> Icon;
  Ref<Button> button;
  Callback<> pressed;
  void OnClickBind() { pressed(); }
};

class OptionPhone : public Component {
 public:
  Ref<BindButton> provider;
  Ref<Text> bindTip, txtGuestBindTip;
  Ref<Button> btnGet;  // the reward for a bound account
  int isGetOverAwaed = 0;

  static void GetBindInfo();  // asks the publisher's kit what is bound already
  void UpdateBindButton();
  void AccountBind(const std::string& type);
  void OnClickBindGoogle();
  void AccountBindSDK(const std::string& type);
  void ToApiGet();
  void SetIsGetAward(int value);
  void onEnable() override;

 private:
  void connected(const std::string& type, int code);
};

class PasswordForm : public Component {
 public:
  account::Form inputsChgPwd;  // old, new, new again
  void OnChangeOldWd();
  void OnChangeNewWd();
  void OnChangeNewEntWd();
  void OnChangePwd();
  void onCreate() override;
  void onEnable() override { clear(); }

 private:
  bool mayChange(bool tell) const;
  void clear();
};

class RegisterForm : public Component {
 public:
  account::Form inputsRegister;  // name, password, password again, e-mail
  Ref<Toggle> togIsAgree;
  Event<> onRegistered;
  void OnInputCheckRegisterAccount();
  void OnInputCheckRegisterPassword();
  void OnInputCheckRegisterPassword2();
  void OnInputCheckRegisterEmail();
  void OnClickRegisterVisitor();
  void onCreate() override;

 private:
  bool mayRegister(bool tell) const;
};

}  // namespace record

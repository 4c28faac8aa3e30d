// The login screen, from the end of the launch to the choice of a realm. Launch and SDK keep the account, ZoneEntry keeps the chosen realm,
// because this scene ends when the game begins.
#pragma once
#include "login/SDK.h"
#include "login/forms.h"
#include "login/servers.h"
#include "ui/effects/tilt.h"

class Cover : public Component {
 public:
  static inline Ref<Cover> instance;
  static inline bool isStart = false;  // the game has begun: "Enter" does nothing more

  bool isWorld = false;  // the list of realms has arrived
  std::string begun;     // name of the guest account that this page has created
  std::vector<Ref<CellServerV2_VO>> listServer;
  Roles accounts;

  Ref<CellServer> startServerCell;
  Ref<ServerListUI> serverListUI;
  Ref<SceneObject> bgPressed, btnNote, notePanel, btnChange, btnCloseServers, obj_child;
  Ref<SceneObject> obj_con_ios, obj_con_android, obj_faceBook_and, obj_faceBook_ios;
  std::vector<Ref<SceneObject>> BtnOpenS;
  Ref<Toggle> toggle_confirm;
  Ref<RichText> stxt_user_private;
  Ref<Text> txtTime, txtVersion;  // txtTime shows the account's id
  Ref<Box> UICont;
  Ref<Perspective> perspective;  // the heroes follow the tilt of the phone

  // --- login, and choice of a realm
  void OnClickToConnectWorld();
  void showLogin();
  void OnSDKLoginSucceed(const std::string& code, const std::string& uid, const std::string& sessionkey, const std::string& msg);
  void ShowLoginTip();
  void GetServers(const std::string& openid, const std::string& sessionkey);
  void ViewServers(const Json& servers);
  void OnSelectServer(const Json& server);
  void OnClickSelectServer();
  void OnClickCloseServers();
  void OnClickEnterZone();
  void OnClickEnterCurrentZone();
  void ChangeAccount();
  void OnClickBtnIOSAccount(int index);
  void OnClickAndroidFacebook();
  void onClickOpenGoogle();
  void OnClickNotice();
  void onClickNote() { show(notePanel, true); }
  void OnClickCloseNote() { show(notePanel, false); }
  void OnClickArtists();  // credits and licences of the art, in the browser
  void OnClickLanguage();
  void setUIShow(bool isShow);
  double straighten();  // turns the heroes back to the front; returns how many seconds that takes
  void OnPause();
  void OnClose();
  static void LoginTimeSave();  // stores when this player last entered the game, by the server's clock
  static std::string LoginTimeGet();

  // --- accounts that played on this device
  std::vector<Ref<FormField>> inputsLogin;  // account, password
  Ref<Dropdown> dropDownAccount;
  std::string accountToDel;
  void initDropDown();
  void InitAccount();
  void onDropDownChanged();
  void removeAccount(const std::string& label);
  void deleteAccount();
  void OnClickLogin();
  void OnClickAccountLogin();
  void OnClickVisitorLogin();

  // --- registration, a forgotten password, a mobile number
  std::vector<Ref<FormField>> inputsRegister;     // account, password, password again, e-mail
  std::vector<Ref<FormField>> inputsRegister2;    // mobile number, code, password, password again
  std::vector<Ref<FormField>> inputsForgetPwd;    // account, code, new password, new password again
  std::vector<Ref<FormField>> boundMobileInputs;  // mobile number, code
  Ref<TabController> registerTabController;
  Ref<Box> registerBg;
  Ref<Toggle> registerAgree;
  void OnClickRegester2Skip();
  void OnClickRegisterTab(int tabIndex);
  void OnClickAccountRegisterAll();
  void OnClickAccountRegister(bool agree);
  void OnClickAccountRegister2(bool agree);
  void OnClickSendVarificationCode2(const Ref<SceneObject>& button);
  void OnClickSendVarificationCode(const Ref<SceneObject>& button);
  void OnClickSendVarificationCode3(const Ref<SceneObject>& button);
  void OnClickSendVarificationCodeBoundMobile(const Ref<SceneObject>& button);
  void OnClickSubmitResetPwd();
  void OnClickBoundMobile();

  // --- the user agreement, which each account accepts separately
  bool GetToggleData();
  void SaveToggoleData(bool isSelect);
  void ResetToggle();
  void UpdateUIToggleConfirm();
  void OnClickToggleConfirm();
  void OnClickAgree();
  static void wordsTick(const Ref<Toggle>& box);  // a tap on the text beside the box ticks it, too
  void OnClickShowUserOrPriv(const std::string& link);
  void OnClickOpenProUser();
  void OnClickOpenProPri();
  void OnClickOpenChildTip() { show(obj_child, true); }
  void OnClickCloseChildTip() { show(obj_child, false); }
  void OnClickOpenDeclare();

  void onCreate() override;
  void onStart() override;
  void onDestroy() override;
  void onPause(bool) override;

 private:
  Routine connectToWorld();
  void takeWorld(const Json& reply);
  void takeBinding(const Json& wInit);
  void takeNotice(bool there);
  void tellWhoPlays();
  void showServers(bool over);  // over: on top of the start panel
  void UpdateUICount();
  bool logInAsBefore();  // false: nobody can be logged in again
  void offerLogin();
  bool mayEnter(bool tell) const;
  void refused(const Json& error);
  void lineFailed(const Json& reply);
  Reply lineFails(const Ref<FormField>& field);
  void requestFailed(const Json& reply);
  SDK::Entered entered();
  void logIn(const std::string& account, const std::string& password);
  void comeAlong(std::vector<std::string> from, const Callback<>& then);
  void playAsGuest();
  void beginAsGuest();
  SDK::Done sent(const Ref<SceneObject>& button, int text);
  SDK::Done leadsToLogin(const std::string& password, int text);
  void prepareForms();
  void beginEmpty(const char* panel, const std::vector<Ref<FormField>>& form);
  void prepareButtons();
  // Return the number of the text that says what a form lacks, or 0.
  int lacksToLogIn() const;
  int lacksToRegister(bool agree) const;
  int lacksToRegister2(bool agree) const;
  int lacksToReset() const;
  int lacksToLink() const;
  void startAgain() { isStart = false; }
  void tellClosed();
  static void showPanel(const char* name, bool over = false);
  static void hidePanel(const char* name);
};

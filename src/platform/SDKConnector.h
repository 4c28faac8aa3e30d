// Calls the publisher's SDK, and receives its answers. Without the SDK each call is answered immediately, or skipped.
#pragma once
#include "data/Port_Charge.h"
#include "engine/scene/scene.h"

// A purchase, in the SDK's form.
struct OrvelPayInfo : Object {
  Json cporderid, price, fpid, openid, productName, productInfo, paytype, userId, userName, userLv, userVipLv, userPartyName, userSpar;
  std::string userServerId = "0", userServerName;
  Json userCreateT;
  std::string extra, sparName = "钻石", property;
  int isTestServer = 0;
};

// The player, in the SDK's form.
struct OrvelExtendDataInfo : Object {
  static constexpr const char *Type_FirstOpen = "Type_FirstOpen", *Type_CreateRole = "Type_CreateRole", *Type_EnterGame = "Type_EnterGame",
                              *Type_LvUp = "Type_LvUp", *Type_Tutorial = "Type_Tutorial", *Type_Purchase = "Type_Purchase",
                              *Type_OpenCharge = "Type_OpenCharge", *Type_CheckoutStart = "Type_CheckoutStart";
  std::string type, openid, userId, userName = "无", userLv, userServerId, userServerName;
  Json userSpar, userCreateT;
  std::string userVipLv = "0";
  int userPartyId = 0;
  std::string userPartyName = "无";
  int64_t power = 0;
  std::string sparName = "无", gender = "无";
  int professionid = 0;
  std::string profession = "无";
  int partyroleid = 0;
  std::string partyrolename = "无", friendlist = "无", purchase_price;
  int isTestServer = 0;
  std::string text() const;  // as JSON; the kinds (Type_…) come first
};

enum class OrvelProviderType { GUEST, APPLE, FACEBOOK, GOOGLE, LINE, TWITTER, HIVE, QQ, WECHAT, OTHER };

// Receives the SDK's answers.
class KestruneSDKCallBackImpl : public Component {
 public:
  virtual void InitCallback(bool success, const std::string& msg) = 0;
  virtual void LoginCallback(const std::string& code, const std::string& openid, const std::string& sessionkey, const std::string& msg) = 0;
  virtual void PurchaseCallback(bool success, const std::string& msg) = 0;
  virtual void PurchaseCanceledCallback() = 0;
  virtual void LogoutCallback(bool success, const std::string& msg) = 0;
  virtual void AccountSwitchCallback(const std::string& code, const std::string& msg) = 0;
  virtual void ExitCallback() = 0;
  virtual void SkuCallback(const SkuList* details) = 0;  // null: the SDK has no list
  virtual void OnCallBacks_sm(const std::string& result) = 0;
};

class SDKConnector : public Component {
 public:
  static constexpr const char *OK = "0", *FAIL = "-1", *LOGIN_WITHOUT_SDK = "-2", *CANCEL = "-3", *LOGIN_DIALOG = "-4";
  static constexpr std::string_view OrvelSDKUtil = "com.vq.quendel.OrvelSDKUtil";  // the SDK's own class

  // The account that is logged in; kept when the launch scene is loaded again. Never log these.
  static inline std::string openid, sessionkey, logintype;
  static inline std::string serverURL;  // address of the service that checks a login

  // What the SDK has said about itself at the start.
  static inline std::string gameName, ACID = "1", PT, SDKVersion = "v1";
  static inline bool IsShowSDKLogin = false;  // the SDK has its own login screen
  static bool IsSDK() { return ACID != "1"; }

  void SetCallBack(const Ref<KestruneSDKCallBackImpl>& to) { callback = to; }
  void OrvelSDKInit();
  void OrvelSDKLogin(const std::string& type);
  void OrvelSDKLogout();
  void OrvelSDKGetSkuDetail(const std::vector<std::string>& ids);
  void OrvelSDKPay(const Ref<OrvelPayInfo>& info);
  void OrvelSDKShowFloatView();
  void OrvelSDKHideFloatView();
  void OrvelSDKSubmitExtendData(const OrvelExtendDataInfo& info);
  void OrvelSDKShowExitDialog();
  std::string OrvelSDKBindInfo();
  void OrvelSDKBindConnect(OrvelProviderType provider);
  void OrvelSDKFirstMainUI4Login();
  void OrvelSDKExcuteOther(const std::string& type, const std::string& json);

  static std::string getChannelId();
  static std::string getSubChannelId();
  static std::string ExcuteDataGet(int type, const std::string& json);
  static Json GetSDKData(const std::string& type, const std::string& json);
  static bool CanLogout();

  // The SDK calls these by name.
  void OrvelSDKInitCallBack(const std::string& text);
  void OrvelSDKLoginCallBack(const std::string& text);
  void OrvelSDKLogoutCallBack(const std::string& text);
  void OrvelSDKAccountSwitchCallBack(const std::string& text);
  void OrvelSDKPayCallBack(const std::string& text);
  void OrvelSDKPayCancelCallBack(const std::string& text);
  void OrvelSDKDoExitCallBack(const std::string& text);
  void OrvelSDKSkuDetailsCallBack(const std::string& text);
  void OrvelSDKCallBacks(const std::string& text);

  void onCreate() override;

 private:
  void verify(int tries);
  Ref<KestruneSDKCallBackImpl> callback;
  Ref<OrvelPayInfo> payInfo;
  SkuList Details;  // grows with each list from the SDK
};

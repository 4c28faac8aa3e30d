// The game's access to the publisher's SDK: start, login, purchases, the SDK's own screens, and reports about the player.
//   KestruneSDK::Instance()->pay({id, fpid, price, info, name}, {tip().get(), shown});
// Its object "KestruneSDK" comes with the launch scene, and stays for the whole run.
#pragma once
#include <set>

#include "engine/core/question.h"
#include "net/api.h"
#include "platform/SDKConnector.h"

struct IAdjustEven;

struct OrvelSDKLoginType {
  static constexpr const char *None = "LoginType_None", *GameCenter = "LoginType_GameCenter", *Facebook = "LoginType_Facebook",
                              *Google = "LoginType_Google", *Twitter = "LoginType_Twitter", *Line = "LoginType_Line",
                              *Guest = "LoginType_Guest", *AppleSign = "LoginType_AppleSign";
};
enum class ChargeType {
  ChargeSpar = 0,
  HandBuy = 2,
  Shop = 10,
  FightVip = 12,
  Pass = 13,
  SecondCharge = 14,
  TowerSkin = 15,
  ActivityJiJin = 16
};

// A product that a buy button sells.
struct Product {
  int id = 0;
  std::string fpid, price, productInfo, productName, property;
};
// Gets whether the purchase was credited, and the server's reply. It runs even if the player has left the page, so no component may own it.
// To redraw a page, call a callback of that page from it.
struct Paid : Callback<bool, const Json&> {
  Paid() = default;
  template <class C, class F> requires(!std::derived_from<C, Component>) Paid(C* owner, F then) : Callback(owner, std::move(then)) {}
};
using NotPaid = Callback<bool, int>;  // called if there is no store, with false and the product's id

class KestruneSDK : public KestruneSDKCallBackImpl {
 public:
  static constexpr const char *APPSFLYER = "appsflyer", *FIREBASE = "firebase", *KOCHAVA = "kochava";
  static Ref<KestruneSDK> Instance();  // null before the launch scene
  static inline bool inited = false;
  static inline bool isLogOut = false;  // the player has logged out in this run
  static inline bool loadCover = true;  // the next logout leads to the launch scene; false: it leads to the login alone
  static inline bool isLogin = false;
  static inline bool isPaying = false;
  static inline Ref<SDKConnector> SDKConnect;

  // --- the account
  using LoginResult =
      Callback<const std::string&, const std::string&, const std::string&, const std::string&>;  // code, openid, sessionkey, msg
  void init(Callback<bool, const std::string&> then);
  void login(const std::string& type = OrvelSDKLoginType::None);
  void setLoginCallback(LoginResult then) { loginCallback = std::move(then); }
  void logout(bool lCover);
  static inline Event<> onLogout;  // not used by the game yet
  void Exit();

  // --- purchases
  void getSku();  // asks for the prices of all products
  void pay(const Product& product, Paid callBack, NotPaid callBack2 = {});
  void payGift(const Product& product, Paid callBack, NotPaid callBack2, int typePayment, int gid, int index);
  void payCommon(const Product& product, Paid callBack, ChargeType type, const std::string& params = {}) {
    payCommonInt(product, std::move(callBack), int(type), params);
  }
  void payCommonInt(const Product& product, Paid callBack, int type, const std::string& params = {});
  void suppleOrder(const std::string& order);
  void settle(Reply then = {}, bool wait = true);  // lets the server credit all paid orders, and tells the player of a new VIP level

  // --- reports about the player
  void submitLogin(const std::string& type, const std::string& purchase_price = {});
  Ref<OrvelExtendDataInfo> createExtendData();
  void adjust(const IAdjustEven& even);
  void adjust(int key, const std::string& param);
  void adjust(const std::string& type, const std::string& key, const std::string& param, bool first);

  // --- the SDK's own screens
  void showFloatView();
  void hideFloatView();
  void firstMainUI4Login();
  void showPersonView();
  void shareImage(const std::string&) {}  // the publisher doesn't support it
  void showSwitchView();
  void showHelpCenter(const std::string& type);
  void requestPermission(const std::vector<std::string>& permissions);
  void showPrivatePolicy();
  void bindAccount();
  std::string bindInfo();  // empty without the SDK
  void bindConnect(OrvelProviderType provider);
  void SetBindConnectCB(Callback<const Json&> then) { bindConnectCB = std::move(then); }
  void adCache(const std::string& ads);
  void loadAd(const std::string& ad_unitId);
  void showAd(const std::string& ad_unitId, const std::string& ad_extra, const Json& adSDKVos,
              Callback<bool, const std::string&> callbackAd);

  // --- answers of the SDK
  void InitCallback(bool success, const std::string& msg) override;
  void LoginCallback(const std::string& code, const std::string& openid, const std::string& sessionkey, const std::string& msg) override;
  void PurchaseCallback(bool success, const std::string& msg) override;
  void PurchaseCanceledCallback() override;
  void LogoutCallback(bool success, const std::string& msg) override;
  void AccountSwitchCallback(const std::string& code, const std::string& msg) override;
  void ExitCallback() override;
  void SkuCallback(const SkuList* details) override;
  void SkuCallback(const Json& list);  // takes the prices from a reply of the server
  void OnCallBacks_sm(const std::string& result) override;
  void OrvelSDKRewardedAdStatus(const std::string& text);
  void OrvelSDKPauseGameCallBack(const std::string& text);
  void OrvelSDKResumeGameCallBack(const std::string& text);

  void onCreate() override;
  void onStart() override { isInStart = true; }
  void onDestroy() override;
  void onFocus(bool) override;
  void onPause(bool) override;

 private:
  void Logout4sdkcb();
  void restart();
  void waitBriefly();
  void order(const Product& product, const Json& kind, Paid then);
  void buy(const Product& product, const std::string& order, Paid then);
  Routine tellVipLevel();
  Routine thank(Paid then, Json reply);
  Routine showBought(Paid then, Json reply);
  void excute(const std::string& type, const Json& json) {
    SDKConnect->OrvelSDKExcuteOther(type, json.isObject() ? json.dump() : json.text());
  }

  Callback<bool, const std::string&> callBack, _callbackAd;
  LoginResult loginCallback;
  Paid payCallBack;
  Callback<const Json&> bindConnectCB;
  Ref<OrvelPayInfo> spi;           // the order that is being paid
  std::set<std::string> ordering;  // purchases that the order service is still asked for
  std::string paying;              // the purchase of the last order
  int pauseTime = 0;
  bool isInStart = false, isInPause = false, isInFocus = false;
};

// The player's guild and contacts, in the SDK's form.
struct PlayerGuild {
  int id = 0, duty = 0;
  std::string name;
};
extern Question<PlayerGuild()> playerGuild;
extern Question<std::vector<int>()> playerFriends, playerBlocks;  // their ids

/*
 * Connects the game to the publisher's SDK in both directions. Calls go out by name through kit,
 * kitOr or onlyKit, which differ in what happens when there is no SDK. Answers come back as JSON
 * text to the …CallBack methods, which update the static account data and then inform the callback
 * object. That object has to be set before the first call, since some calls are answered before
 * they return. A login takes one more step: verify asks the account service, and its reply decides
 * what LoginCallback hears.
 */
#include "platform/SDKConnector.h"

#include <cmath>

#include "engine/core/log.h"
#include "engine/io/device.h"
#include "engine/io/http.h"
#include "framework/GlobalData.h"
#include "platform/NativeSide.h"
#include "platform/OrvelUtil.h"

// writeAll builds the JSON for "pay" from this list, so a field that is added to the struct has to
// be named here too, or the SDK won't get it.
DESCRIBE("OrvelPayInfo", OrvelPayInfo, void, cporderid, price, fpid, openid, productName, productInfo, paytype, userId, userName, userLv,
         userVipLv, userPartyName, userSpar, userServerId, userServerName, userCreateT, extra, sparName, property, isTestServer);
// OrvelExtendDataInfo::text() walks through this list; a field left out of it is missing from the
// submitted data.
DESCRIBE("OrvelExtendDataInfo", OrvelExtendDataInfo, void, type, openid, userId, userName, userLv, userServerId, userServerName, userSpar,
         userCreateT, userVipLv, userPartyId, userPartyName, power, sparName, gender, professionid, profession, partyroleid, partyrolename,
         friendlist, purchase_price, isTestServer);
DESCRIBE("KestruneSDKCallBackImpl", KestruneSDKCallBackImpl, void);
// The SDK finds its callbacks by these names. A new callback has to be listed here as well as
// declared.
DESCRIBE("com.vessmor.orvelsdk.SDKConnector", SDKConnector, void, OrvelSDKInitCallBack, OrvelSDKLoginCallBack, OrvelSDKLogoutCallBack,
         OrvelSDKAccountSwitchCallBack, OrvelSDKPayCallBack, OrvelSDKPayCancelCallBack, OrvelSDKDoExitCallBack, OrvelSDKSkuDetailsCallBack,
         OrvelSDKCallBacks);
// Has to list the values in the order of the enum, because OrvelSDKBindConnect uses a value as an
// index into this list.
DESCRIBE_ENUM("OrvelProviderType", OrvelProviderType, GUEST, APPLE, FACEBOOK, GOOGLE, LINE, TWITTER, HIVE, QQ, WECHAT, OTHER);

// Puts each kind in as a pair of its own name, such as "Type_LvUp":"Type_LvUp", and then adds the
// player's fields. The field "type" tells which kind is being reported.
std::string OrvelExtendDataInfo::text() const {
  Json all;
  for (const char* kind :
       {Type_FirstOpen, Type_CreateRole, Type_EnterGame, Type_LvUp, Type_Tutorial, Type_Purchase, Type_OpenCharge, Type_CheckoutStart})
    all.set(kind, kind);
  for (const auto& [name, value] : writeAll(*Described<OrvelExtendDataInfo>::type, this).members()) all.set(name, value);
  return all.dump();
}

// The plain call: an exception from the native side goes on to the caller. Use it behind an
// IsSDK() check or inside a try.
static Json kit(std::string_view method, const NativeArguments& arguments = {}) {
  return nativeSide().call(SDKConnector::OrvelSDKUtil, method, arguments);
}
// For questions that need an answer in any case. It tries the call without looking at IsSDK(), so
// it also works before the init answer has set ACID.
static Json kitOr(const Json& otherwise, std::string_view method, const NativeArguments& arguments = {}) {
  try {
    return kit(method, arguments);
  } catch (const std::exception&) {  // there is no SDK
    return otherwise;
  }
}
// For calls that may be skipped. Until the init answer brings an ACID other than "1" this does
// nothing; after that, exceptions from the call get through.
static void onlyKit(std::string_view method, const NativeArguments& arguments = {}) {
  if (SDKConnector::IsSDK()) kit(method, arguments);
}

// A provisional name, set each time the component is created. A successful init answer can replace
// it.
void SDKConnector::onCreate() { gameName = productName; }

// --- calls

void SDKConnector::OrvelSDKInit() {
  // serverURL is copied into the text here, so it has to be set before the init. The SDK is also
  // told the name of the object that carries this component.
  const std::string about = Json{{"ObserverGameObject", object().name}, {"serverURL", serverURL}}.dump();
  try {
    kit("init", {about});
  } catch (const std::exception&) {  // the game works without it
    // Takes the same way as a real answer, so InitCallback reports success before OrvelSDKInit
    // returns.
    OrvelSDKInitCallBack(R"({"code":"0"})");
  }
}
void SDKConnector::OrvelSDKLogin(const std::string& type) {
  try {
    kit("login", {type});
  } catch (const std::exception&) {
    // The code "-2" isn't OK, so OrvelSDKLoginCallBack passes it on at once with an empty openid
    // and never gets to verify. The game can tell from the code that it has to offer its own
    // login.
    OrvelSDKLoginCallBack(Json{{"code", LOGIN_WITHOUT_SDK}, {"uid", ""}, {"sessionkey", ""}, {"isBind", false}}.dump());
  }
}
void SDKConnector::OrvelSDKLogout() {
  // With the SDK the account data stays until its answer arrives; without it the made-up answer
  // clears the data before this method returns.
  if (IsSDK()) kit("logout");
  else OrvelSDKLogoutCallBack(R"({"code":"0"})");
}
void SDKConnector::OrvelSDKGetSkuDetail(const std::vector<std::string>& ids) {
  // A missing SDK is answered with null, the same as an SDK that has no list.
  if (IsSDK()) kit("getSkuDetails", {join(ids)});
  else callback->SkuCallback(nullptr);
}
void SDKConnector::OrvelSDKPay(const Ref<OrvelPayInfo>& info) {
  // Holds a reference to the purchase beyond this call; a later purchase replaces it.
  payInfo = info;
  // Without an SDK nothing is sent and no purchase callback follows, so a caller shouldn't wait
  // for one.
  onlyKit("pay", {writeAll(*Described<OrvelPayInfo>::type, info.get()).dump()});
}
void SDKConnector::OrvelSDKShowFloatView() { onlyKit("showFloatView"); }
void SDKConnector::OrvelSDKHideFloatView() { onlyKit("hideFloatView"); }
void SDKConnector::OrvelSDKSubmitExtendData(const OrvelExtendDataInfo& info) { onlyKit("submitExtendData", {info.text()}); }
void SDKConnector::OrvelSDKShowExitDialog() {
  if (IsSDK()) kit("showExitDialog");
  else OrvelUtil::Quit();
}
// Without an SDK the text is a list without entries, {"binds":[]}, so callers can read it in the
// same way.
std::string SDKConnector::OrvelSDKBindInfo() { return IsSDK() ? kit("bindInfo").text() : Json{{"binds", Json::list()}}.dump(); }
void SDKConnector::OrvelSDKBindConnect(OrvelProviderType provider) {
  // The code is the number 0 here, not the text "0" that the other made-up answers use.
  // OnCallBacks_sm gets the text as it is.
  if (!IsSDK()) return callback->OnCallBacks_sm(Json{{"api", "BindConnect"}, {"code", 0}}.dump());
  // Turns the value into its name: GOOGLE is 3, members()[3] is "GOOGLE", and that text is sent.
  kit("bindConnect", {std::string(Described<OrvelProviderType>::type->members()[size_t(provider)].name)});
}
void SDKConnector::OrvelSDKFirstMainUI4Login() { onlyKit("firstMainUI4Login"); }
void SDKConnector::OrvelSDKExcuteOther(const std::string& type, const std::string& json) { onlyKit("excuteOther", {type, json}); }

// "main" stands for a game without an SDK, so reports have a channel in any case.
std::string SDKConnector::getChannelId() { return kitOr("main", "getChannelId").text(); }
std::string SDKConnector::getSubChannelId() { return kitOr("", "getSubChannelId").text(); }
std::string SDKConnector::ExcuteDataGet(int type, const std::string& json) { return kitOr("", "excuteDataGet", {type, json}).text(); }
Json SDKConnector::GetSDKData(const std::string& type, const std::string& json) { return kitOr("", "getSDKData", {type, json}); }

bool SDKConnector::CanLogout() {
  try {
    // The answer is JSON inside JSON: in {"msg":"{\"open\":1}"} the text of msg is parsed a second
    // time. open 1 allows the logout and open 0 forbids it; a text that can't be parsed throws and
    // ends in the catch, which allows it.
    return as<int>(Json::parse(Json::parse(ExcuteDataGet(1, "")).at("msg").text()).at("open")) == 1;
  } catch (const std::exception&) {  // the SDK doesn't say
    return true;
  }
}

// --- answers

void SDKConnector::OrvelSDKInitCallBack(const std::string& text) {
  const Json json = Json::parse(text);
  const bool success = json["code"] == OK;
  // The data is stored before InitCallback runs, so the game can use IsSDK() and calls that depend
  // on it from inside that callback. A failed init leaves the earlier values alone.
  if (success) {
    read(json["acid"], ACID);
    read(json["isShowSDKLogin"], IsShowSDKLogin);
    read(json["platformType"], PT);
    read(json["gameName"], gameName);
    read(json["sdkVersion"], SDKVersion);
  }
  callback->InitCallback(success, json["msg"].text());
}

void SDKConnector::OrvelSDKLoginCallBack(const std::string& text) {
  const Json json = Json::parse(text);
  // A failed login leaves openid and sessionkey as they were.
  if (json["code"] != OK) return callback->LoginCallback(json["code"].text(), "", "", json["msg"].text());
  const std::string uid = json["uid"].text();
  // With "a" logged in, an answer for "b" ends in a logout, and LogoutCallback is called instead
  // of LoginCallback. If isBind is true, "b" is accepted as the new id of the same player. The
  // first login passes because openid is still empty.
  if (!as<bool>(json["isBind"]) && !openid.empty() && uid != openid)
    return OrvelSDKLogoutCallBack(R"({"code":"0"})");  // another account: the game restarts
  // Has to be set before verify, which sends it and also remembers it to recognise an outdated
  // reply.
  openid = uid;
  sessionkey = json["sessionkey"].text();
  logintype = json["logintype"].text();
  OrvelSDKShowFloatView();
  verify(1);
}

// The account service has to confirm the login. If it doesn't answer, it is asked up to three times.
void SDKConnector::verify(int tries) {
  // ACID and SDKVersion come from the init answer, so the init has to be finished before a login
  // is checked.
  const Json query{{"api", "SDK.login"},
                   {"AC_ID", ACID},
                   {"openid", openid},
                   {"sessionkey", sessionkey},
                   {"device", device().platform() == "Android" ? "Android" : "Ios"},
                   {"sdkVersion", SDKVersion}};
  http(withQuery(serverURL, query), {},
       {this, [this, tries, asked = openid](const HttpRequest& reply) {
          // A logout clears openid and a login to another account changes it, so in both cases the
          // reply is dropped without a LoginCallback.
          if (openid != asked) return;  // the player has logged out meanwhile
          // The wait doubles: after the first failure 2 seconds, after the second 4. A third
          // failure goes on below and is reported as FAIL. A reply that arrives but holds bad data
          // isn't asked for again.
          if (!reply.ok() && tries < 3)
            return after(
                std::pow(2, tries),
                [this, tries, asked] {
                  // Compared once more, as the player can also log out during the wait.
                  if (openid == asked) verify(tries + 1);
                },
                Clock::real);
          Json account;
          try {
            if (reply.ok()) account = Json::parse(reply.body);
          } catch (const std::exception&) {}
          // A failed request and an unreadable body also end here, because account then holds no
          // openid.
          if (!account.isObject() || account.has("err") || account["code"] == FAIL || account["openid"].text().empty())
            return callback->LoginCallback(FAIL, "", "", "Login verification error");
          // The service's values replace those from the SDK before LoginCallback runs, so the
          // static fields and the arguments agree.
          openid = account["openid"].text();
          sessionkey = account["sessionkey"].text();
          callback->LoginCallback(OK, openid, sessionkey, "login success");
        }});
}

void SDKConnector::OrvelSDKLogoutCallBack(const std::string& text) {
  const Json json = Json::parse(text);
  const bool success = json["code"] == OK;
  // Clearing openid also stops a check that is still running, since verify compares it. If the
  // logout fails, the account stays logged in. The fields are cleared before LogoutCallback, so
  // the game already sees the new state there.
  if (success) {
    openid.clear();
    sessionkey.clear();
    logintype = "LoginType_None";
    OrvelSDKHideFloatView();
  }
  callback->LogoutCallback(success, json["msg"].text());
}
// Passes the answer on without touching openid or sessionkey; changing the account is left to the
// login and logout answers.
void SDKConnector::OrvelSDKAccountSwitchCallBack(const std::string& text) {
  const Json json = Json::parse(text);
  callback->AccountSwitchCallback(json["code"].text(), json["msg"].text());
}
void SDKConnector::OrvelSDKPayCallBack(const std::string& text) {
  const Json json = Json::parse(text);
  // Any code other than "0" counts as a failed purchase. A cancelled one has its own callback
  // below.
  callback->PurchaseCallback(json["code"] == OK, json["msg"].text());
}
void SDKConnector::OrvelSDKPayCancelCallBack(const std::string&) { callback->PurchaseCanceledCallback(); }
void SDKConnector::OrvelSDKDoExitCallBack(const std::string&) { callback->ExitCallback(); }
void SDKConnector::OrvelSDKCallBacks(const std::string& text) { callback->OnCallBacks_sm(text); }

void SDKConnector::OrvelSDKSkuDetailsCallBack(const std::string& text) {
  if (text.empty()) return callback->SkuCallback(nullptr);
  Json details = Json::parse(text)["details"];
  // The SDK can send the word null as a text, which counts as having no list.
  if (details == "null") return callback->SkuCallback(nullptr);
  // details may be a list or a text that contains one, such as "[{…}]"; the text is parsed again
  // so that the loop sees entries in both cases.
  if (details.kind() == Json::string) details = Json::parse(details.str());
  for (const Json& each : details.items()) {
    // Entries are added without a check for duplicates, so asking twice for the same id gives two
    // of them.
    Details.push_back(make<OrvelSkuDetail>());
    Details.back()->setData(each);
  }
  // The pointer leads to this component's own list, which a later answer extends. Copy what has to
  // be kept beyond the component's life.
  callback->SkuCallback(&Details);
}

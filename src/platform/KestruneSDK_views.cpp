// The SDK's own screens and messages, linked accounts, and rewarded ads.
#include "data/player/UserPort.h"
#include "net/SocketServer.h"
#include "platform/KestruneSDK.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/tips/TipPort.h"

void KestruneSDK::showFloatView() { SDKConnect->OrvelSDKShowFloatView(); }
void KestruneSDK::hideFloatView() { SDKConnect->OrvelSDKHideFloatView(); }
void KestruneSDK::firstMainUI4Login() { SDKConnect->OrvelSDKFirstMainUI4Login(); }

void KestruneSDK::showPersonView() {
  // createExtendData() would work without a user, but this screen is about the player, so nothing
  // opens before one is loaded.
  if (port<UserPort>()->GetUser()) excute("showPersonView", createExtendData()->text());
}
void KestruneSDK::showHelpCenter(const std::string& type) {
  // No user is required here: the data then holds just the account and zone fields.
  const Ref<OrvelExtendDataInfo> info = createExtendData();
  info->type = type;
  excute("showHelpCenter", info->text());
}
void KestruneSDK::showSwitchView() { excute("showSwitchView", ""); }
void KestruneSDK::showPrivatePolicy() { excute("showPrivatePolicy", ""); }
void KestruneSDK::requestPermission(const std::vector<std::string>& permissions) {
  excute("requestPermission", {{"permissions", join(permissions)}});
}

void KestruneSDK::bindAccount() {
  if (inited) excute("bindAccount", "");
}
std::string KestruneSDK::bindInfo() { return SDKConnector::IsSDK() ? SDKConnect->OrvelSDKBindInfo() : ""; }
void KestruneSDK::bindConnect(OrvelProviderType provider) { SDKConnect->OrvelSDKBindConnect(provider); }

// The message's "api" field selects the reaction, and an unknown value is ignored. BindConnect
// hands over the whole message, the others only its "msg". bindConnectCB stays set afterwards, so
// it can be called again.
void KestruneSDK::OnCallBacks_sm(const std::string& result) {
  const Json message = Json::parse(result);
  const std::string api = message["api"].text(), said = message["msg"].text();
  if (api == "BindConnect") bindConnectCB(message);
  else if (api == "TipErr") tip()->ViewRetry(said, {}, "", true);
  else if (api == "Dialog") tip()->ViewDialogTop(said);
  else if (api == "TipC") tip()->ViewSys(said);
}

// --- rewarded ads

enum OrvelSDKAdCode { Finish = 0, Loading = 1001, OrderCreateFail = 1002, LoadFail = 1003, PlayFail = 1004, Open = 2001, Close = 2002 };

// The ads are a plain string, not an object, so excute() passes them on through text(); loadAd's
// object goes through dump() instead.
void KestruneSDK::adCache(const std::string& ads) { excute("ad_cache", ads); }
void KestruneSDK::loadAd(const std::string& ad_unitId) {
  excute("UlmeraAdvertising.LoadAd", {{"ad_type", "RewardedVideo"}, {"ad_unitId", ad_unitId}, {"ad_extra", ""}});
}
void KestruneSDK::showAd(const std::string& ad_unitId, const std::string& ad_extra, const Json& adSDKVos,
                         Callback<bool, const std::string&> callbackAd) {
  // Stored before the call, so that a status arriving early finds it. There is room for one
  // callback: a further showAd replaces it.
  _callbackAd = std::move(callbackAd);
  excute("UlmeraAdvertising.ShowAd",
         {{"ad_type", "RewardedVideo"}, {"ad_unitId", ad_unitId}, {"ad_list", adSDKVos}, {"ad_extra", ad_extra}});
}

void KestruneSDK::OrvelSDKRewardedAdStatus(const std::string& text) {
  int code;
  // A status without a readable code is dropped, leaving the callback and the loading screen as
  // they are.
  if (!read(Json::parse(text)["code"], code)) return;
  const bool failed = code >= OrderCreateFail && code <= PlayFail;
  // The member is emptied before the callback runs, so each callback is called at most once and
  // may itself start another ad with showAd. Loading, Open and Close leave it waiting.
  if (code == Finish || failed) std::exchange(_callbackAd, {})(code == Finish, text);
  if (code != Loading) {
    TipPort::ViewUnblock();
    hideLoading();
  }
  // Code 1001 gives text 70000 and 1003 gives 70002. Finish, Open and Close show no dialog.
  if (code == Loading || failed) tip()->ViewDialogTop(say(TextId(70000 + code - Loading)));
}

void KestruneSDK::OrvelSDKPauseGameCallBack(const std::string& text) {
  // Keeps the moment when the countdown ends, not its length: at server time 1000 a countDown of
  // 30 gives 1030.
  pauseTime = Singleton::curServerTime() + as<int>(Json::parse(text)["countDown"]);
}
void KestruneSDK::OrvelSDKResumeGameCallBack(const std::string&) {}

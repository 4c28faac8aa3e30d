/*
 * Runs a rewarded ad from the request to its result. AdManager passes the request to the wrapper
 * that InitAd() has chosen, AdBase fetches an order over HTTP, and OnGenAd() lets AdMediationSdkAd
 * wait for a film and show it. The kit's events come back through the operations named in
 * DESCRIBE. Both callbacks are emptied as they are called, so the first outcome settles a request.
 * InitAd() has to come before ShowRewardedAd(), which otherwise reports that there is no kit.
 */
#include "platform/AdManager.h"

#include "engine/core/log.h"
#include "engine/io/http.h"
#include "engine/scene/loop.h"
#include "framework/DataPort.h"
#include "framework/GlobalData.h"
#include "platform/NativeSide.h"

DESCRIBE("M.Ad.AdBase", AdBase, void);
DESCRIBE("M.Ad.AdMediationSdkAd", AdMediationSdkAd, AdBase, initSuccess, initFail, OnAdLoad, OnAdLoadFail, OnVideoStartPlayback,
         OnEndVideoPlayback, OnFailVideoPlayback, OnReward, OnPlayAgainReward, OnAdClose, OnAdNews);
DESCRIBE("M.Ad.AltMediationSdkAd", AltMediationSdkAd, AdBase);
DESCRIBE("M.P.Managers.AdManager", AdManager, void);

// --- the ad's order number

void AdBase::ShowRewardedAd(const std::string& about, AdResult callback, AdShown showCallback) {
  // Ends an earlier request with `replaced`. This has to happen before the new callbacks are
  // stored, or they would get that result themselves.
  fail(AdError::replaced);
  adCallback = std::move(callback);
  showAdCallback = std::move(showCallback);
  extra = about;
  GenAd();
}

void AdBase::GenAd() {
  const Json query{{"ad_unitId", account.placementId}, {"uid", account.userId}, {"ad_extra", extra}};
  request = http(withQuery(GlobalData::I()->genAdUrl, query), {.whole = 10}, {this, &AdBase::ordered});
}

// A body that can't be parsed becomes an empty document. That has no "id", so ordered() reports it
// as `refused`.
static Json documentOrNothing(const std::string& body) try { return Json::parse(body); } catch (const std::invalid_argument&) {
  return {};
}

void AdBase::ordered(const HttpRequest& reply) {
  // Without a status the order is asked for again, after 2, 4 and 8 in real time (1 << 1, 1 << 2,
  // 1 << 3). The fourth such reply ends the request with `noService`. Other failures end it at
  // once.
  constexpr int mostRetries = 3;
  if (!reply.status)
    return ++genAdRetryAttempt > mostRetries ? fail(AdError::noService) : after(1 << genAdRetryAttempt, &AdBase::GenAd, Clock::real);
  if (reply.body.empty()) return fail(AdError::emptyOrder);
  const Json order = documentOrNothing(reply.body);
  if (order.has("err_code") || order["id"].text().empty()) return fail(AdError::refused);
  currentAdOrder = order["id"].text();
  OnGenAd();
}

void AdBase::fail(int errorCode) {
  adState = HideAd;
  SendShowAdCallback(false);
  SendAdRevenueCallback(false, errorCode);
}

// Clears the retry, the routine, the HTTP request and the order before it calls back, so the
// callback may start the next ad. A success without an order is reported as false.
void AdBase::SendAdRevenueCallback(bool value, int errorCode) {
  cancel(&AdBase::GenAd);
  stopRoutines();
  if (request) std::exchange(request, nullptr)->cancel();
  genAdRetryAttempt = 0;
  const std::string order = std::exchange(currentAdOrder, "");
  std::exchange(adCallback, {})(value && !order.empty(), order, errorCode);
}

// --- the SDK

// Without an ad SDK nothing ever gets ready, and waitForAd() gives up.
static Json askAdKit(std::string_view method, const NativeArguments& arguments) try {
  return nativeSide().call(AdMediationSdkAd::kit, method, arguments);
} catch (const NativeError& error) {
  logWarning(error.what());
  return Json();
}

void AdMediationSdkAd::InitSDK(const AdAccount& to) {
  // A filled key means that the kit was set up before. The old placement has to be removed now,
  // because AdBase::InitSDK() overwrites `account`.
  if (!account.sdkKey.empty()) askAdKit("removeAutoLoad", {account.placementId});
  AdBase::InitSDK(to);
  askAdKit("setLogDebug", {true});
  askAdKit("init", {to.appId, to.sdkKey});
}

void AdMediationSdkAd::initSuccess(const std::string&) {
  SetAutoLoadExtra();
  askAdKit("addAutoLoad", {account.placementId});
}

void AdMediationSdkAd::initFail(const std::string& message) { logWarning("the ad kit didn't start: " + message); }
void AdMediationSdkAd::OnAdNews(const std::string& what) { logInfo("ad kit: " + what); }
void AdMediationSdkAd::SetAutoLoadExtra() { askAdKit("setLocalExtra", {account.placementId, Json{{"UserId", account.userId}}.dump()}); }
void AdMediationSdkAd::LoadRewardedAd() { askAdKit("load", {account.placementId, Json{{"UserId", account.userId}}.dump()}); }

void AdMediationSdkAd::ResetAutoAd() {
  hasReadyLoad = false;
  SetAutoLoadExtra();
  askAdKit("removeAutoLoad", {account.placementId});
  askAdKit("addAutoLoad", {account.placementId});
}

void AdMediationSdkAd::OnGenAd() {
  adState = WaitShowAd;
  ShowAutoAd();
}

void AdMediationSdkAd::ShowAutoAd() {
  // OnAdLoad() can call this while waitForAd() is still running; two of these routines would show
  // two films.
  stopRoutines();
  run(waitForAd());
}

// In real time: a battle's result stops game time while it asks for an ad.
Routine AdMediationSdkAd::waitForAd() {
  constexpr double patience = 20, pause = .05;
  const double began = loop.realTime;
  while (!hasReadyLoad && !as<bool>(askAdKit("isReady", {account.placementId}))) {
    if (loop.realTime - began > patience) {
      fail(AdError::notReady);
      ResetAutoAd();
      co_return;
    }
    co_await frame();
  }
  adState = ShowAd;
  for (const double until = loop.realTime + pause; loop.realTime < until;) co_await frame();
  // This film is used up: the next request has to wait for another OnAdLoad() or a true "isReady".
  hasReadyLoad = false;
  if (account.scenarioId.empty()) askAdKit("show", {account.placementId});
  else askAdKit("show", {account.placementId, Json{{"Scenario", account.scenarioId}}.dump()});
}

void AdMediationSdkAd::OnAdLoad(const std::string&) {
  hasReadyLoad = true;
  if (adState == ShowAd || adState == WaitShowAd) ShowAutoAd();
}

void AdMediationSdkAd::OnAdLoadFail(const std::string& code) {
  logWarning("no ad was loaded: " + code);
  // The kit also loads films when no request waits for one; such a failure is only logged.
  if (adState == WaitShowAd) fail(as<int>(Json(code)));
}

void AdMediationSdkAd::OnVideoStartPlayback(const std::string&) {
  adState = ShowAded;
  SendShowAdCallback(true);
}

void AdMediationSdkAd::OnFailVideoPlayback(const std::string& code) {
  logWarning("an ad broke off: " + code);
  fail(as<int>(Json(code), AdError::playback));
}

// --- the manager

Ref<AdManager> AdManager::I() {
  if (instance) return instance;
  const Ref<SceneObject> object = create("ADManager");
  keep(object);
  object->add<AltMediationSdkAd>();
  object->add<AdMediationSdkAd>();
  return instance = object->add<AdManager>();
}

void AdManager::SetAd() {
  // Keeps the first valid wrapper, also when InitAd() is called again. AltMediationSdkAd is passed
  // over, since it inherits an isValid() that returns false.
  for (const Ref<AdBase>& wrapper : object().allBelow<AdBase>(true))
    if (!ad && wrapper->isValid()) ad = wrapper;
}

void AdManager::End() {
  // Uses `instance` and not I(), which would create the manager just to end nothing.
  if (instance && instance->ad) instance->ad->fail(AdError::ended);
}
static const AtReentry endsAd{&AdManager::End, AtReentry::after};  // so that no ad plays for the next player

void AdManager::InitAd(const AdAccount& account) {
  SetAd();
  if (ad) ad->InitSDK(account);
  else logWarning("there is no ad kit");
}

void AdManager::ShowRewardedAd(const std::string& extra, AdResult callback, AdShown showCallback) {
  if (ad) return ad->ShowRewardedAd(extra, std::move(callback), std::move(showCallback));
  showCallback(false);
  callback(false, "", AdError::noKit);
}

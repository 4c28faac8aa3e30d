/*
 * Connects the game with the publisher's SDK for accounts, restarts and payments. Calls go out
 * through SDKConnect, and the answers arrive at the callback methods of the one component that
 * onCreate() registers. init() has to succeed before login() does anything. Logout, account switch
 * and the restart for an update meet in Logout4sdkcb(), which either loads the launch scene again
 * or logs in on the spot.
 */
#include "platform/KestruneSDK.h"

#include "assets/AssetBundleUpdate.h"
#include "assets/LoadManager.h"
#include "assets/LoadProgressUI.h"
#include "engine/core/answer.h"
#include "engine/draw/showing.h"
#include "engine/sound/sound.h"
#include "framework/PortLine.h"
#include "net/SocketController.h"
#include "platform/OrvelUtil.h"
#include "services/GamePrefs.h"
#include "services/GameVO.h"
#include "services/PushMessage.h"
#include "ui/tips/TipPort.h"
#include "ui/views/PageMusic.h"
#include "ui/views/UICache.h"
#include "ui/views/UIViewSwitcher.h"

DESCRIBE("KestruneSDK.Product", Product, void, id, fpid, price, productInfo, productName, property);
DESCRIBE("KestruneSDK", KestruneSDK, KestruneSDKCallBackImpl, logout, pay, getSku, suppleOrder, adCache,
         (SkuCallback, overload<void(const Json&)>), OrvelSDKRewardedAdStatus, OrvelSDKPauseGameCallBack, OrvelSDKResumeGameCallBack);
// The places put "productDetails" (223) before "payOrders" (224) when one reply has both.
PORT(KestruneSDK, {222, "adCache", "adCache"}, {223, "productDetails", "SkuCallback(value.list)"}, {224, "payOrders", "suppleOrder(each)"})
    .elsewhere();

// Registered like a port, so that replies reach it by name.
Ref<KestruneSDK> KestruneSDK::Instance() { return static_cast<KestruneSDK*>(Described<KestruneSDK>::type->port); }

void KestruneSDK::onCreate() {
  object().name = "KestruneSDK";  // the SDK sends its answers to this name
  // A second component destroys itself and leaves the registered one in place.
  if (Instance()) return destroy(Ref<SceneObject>(&object()));
  Described<KestruneSDK>::type->port = this;
  keep(Ref<SceneObject>(&object()));
  SDKConnect = object().getOrAdd<SDKConnector>();
  SDKConnect->SetCallBack(this);
  SDKConnector::serverURL = GameVO::authURL();
}
void KestruneSDK::onDestroy() {
  // The test keeps a discarded second component from clearing the registration of the first.
  if (Described<KestruneSDK>::type->port == this) Described<KestruneSDK>::type->port = nullptr;
}

// --- the account

void KestruneSDK::init(Callback<bool, const std::string&> then) {
  callBack = std::move(then);
  SDKConnect->OrvelSDKInit();
}
void KestruneSDK::InitCallback(bool success, const std::string& msg) {
  // Once true it stays true, even if a later init fails.
  inited |= success;
  callBack(success, msg);
}

void KestruneSDK::login(const std::string& type) {
  if (inited) SDKConnect->OrvelSDKLogin(type);
}
void KestruneSDK::LoginCallback(const std::string& code, const std::string& openid, const std::string& sessionkey, const std::string& msg) {
  if (code == SDKConnector::OK) {
    isLogin = true;
    showFloatView();
  }
  loginCallback(code, openid, sessionkey, msg);
}

void KestruneSDK::logout(bool lCover) {
  isLogOut = true;
  // Kept until the SDK confirms the logout, when Logout4sdkcb() reads it.
  loadCover = lCover;
  GamePrefs::endSession();
  tellPort("PushMessage.LoadPushMessage", {Json::list()});
  UICache::ClearCache(true);
  tip()->withdrawAll();
  SDKConnect->OrvelSDKLogout();
}
void KestruneSDK::LogoutCallback(bool success, const std::string&) {
  if (success) Logout4sdkcb();
}
void KestruneSDK::AccountSwitchCallback(const std::string& code, const std::string& msg) {
  if (code == SDKConnector::OK) Logout4sdkcb();
  else tip()->ViewDialogTop(msg);
}

void KestruneSDK::Logout4sdkcb() {
  isLogin = false;
  SocketController::Close();
  onLogout();
  // logout(false) holds for one logout only: the value is set back to true as it is read. With
  // true, the scenes are loaded anew and the steps below are skipped.
  if (std::exchange(loadCover, true)) return restart();
  SocketServer::DropCalls();  // the connection stays, but the old account's requests are dropped
  UIViewSwitcher::SetState("Account.Start", ViewState::Hide);
  login();
}

// Loads an empty scene and then the launch scene, behind the loading screen.
void KestruneSDK::restart() {
  constexpr double coverComes = .7;
  stillUntil = loop.realTime + coverComes;
  PageMusic::ofTown("");
  if (sounds) sounds->stopMusic();
  constexpr int launchScene = 0, between = 1;
  const LoadManager::Level quietly{.isShowUI = false};
  const Ref<LoadProgressUI> screen = LoadManager::CreateInstance(true)->LoadSceneUI;
  // Without a loading screen the two scenes are simply chained: the launch scene starts loading
  // once the one between is done.
  if (!screen)
    return void(LoadManager::LoadLevelAsync(between, {{this, [quietly] { LoadManager::LoadLevelAsync(launchScene, quietly); }}, false}));
  if (!screen->begin() && !screen->IsEnd()) {
    screen->Begin();
    screen->StartProgress();
  }
  // `last` is added before `first`, though its scene loads second, because the callback of `first`
  // needs it to start that load. When `last` is done, the screen is told to end.
  const auto last = screen->AddHandle(LoadingProgressInfo::Level, {}, {this, [screen] {
                                                                         if (screen) screen->EndBegin();
                                                                       }});
  const auto first = screen->AddHandle(LoadingProgressInfo::Level, {},
                                       {this, [last, quietly] { last->levelAsync = LoadManager::LoadLevelAsync(launchScene, quietly); }});
  first->levelAsync = LoadManager::LoadLevelAsync(between, quietly);
}

// Restarts at the launch scene, which loads the update.
static void restartWithoutLogout() {
  UICache::ClearCache(true);
  tip()->withdrawAll();
  // Makes Logout4sdkcb() restart even if a logout(false) is still waiting for its answer. The SDK
  // itself isn't asked to log out; its callback is called directly.
  KestruneSDK::loadCover = true;
  KestruneSDK::Instance()->LogoutCallback(true, "");
}

// The values are read when the question is asked, so isPaying and the account are current.
static const Answer answersForTheKit[]{
    {restartFromLaunch, restartWithoutLogout},
    {::isPaying, [] { return KestruneSDK::isPaying; }},
    {channelAccount, [] { return SDKConnector::ACID; }},
    {sdkAccount,
     [] {
       return SdkAccount{SDKConnector::openid, SDKConnector::getChannelId(), SDKConnector::getSubChannelId()};
     }},
};

void KestruneSDK::Exit() { SDKConnect->OrvelSDKShowExitDialog(); }
void KestruneSDK::ExitCallback() { OrvelUtil::Quit(); }

// A payment's own screen takes the focus, pauses the game, or mostly both. A change of focus that follows no pause ends isPaying.
void KestruneSDK::onFocus(bool) {
  // Pause, then focus: onPause() sets isInPause, this clears it, and isPaying stays. Focus, then
  // pause: this sets isInFocus and ends isPaying, and onPause() clears isInFocus. Either pair
  // leaves both flags false for the next one.
  if (!isInStart) return;
  if (std::exchange(isInPause, false)) return void(isInFocus = false);
  isInFocus = true;
  isPaying = false;
}
void KestruneSDK::onPause(bool) {
  if (!isInStart) return;
  isInPause = !isInFocus;
  if (!isInPause) isInFocus = false;
}

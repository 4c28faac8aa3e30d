/*
 * Opens the launch scene, asks the launch service whether the game may be played, and gives other
 * code access to the scene's dialogs. On the first run InitStart starts a routine that repeats the
 * request and ends in a failure dialog; after a logout it asks just once. Both ways lead to
 * takeReply, which stores the settings from the reply and sets CanPlay, the flag that
 * LaunchAnimation waits for. The static functions reach the scene through `instance`, which is
 * null while no launch scene is open.
 */
#include "launch/Launch.h"

#include "assets/LoadProgressUI.h"
#include "assets/UpdateTestingUI.h"
#include "assets/makers.h"
#include "assets/package.h"
#include "engine/core/log.h"
#include "engine/draw/window.h"
#include "engine/io/device.h"
#include "engine/io/http.h"
#include "engine/io/secrets.h"
#include "framework/ApplicationManager.h"
#include "framework/DataPort.h"
#include "framework/FileDebug.h"
#include "framework/GameSetting.h"
#include "framework/VersionInit.h"
#include "launch/LaunchAnimation.h"
#include "launch/managers.h"
#include "platform/KestruneSDK.h"
#include "platform/OrvelUtil.h"
#include "platform/Port_PointLog.h"
#include "services/GamePrefs.h"
#include "services/GameVO.h"
#include "services/Language.h"
#include "ui/tips/TipPort.h"
#include "ui/tips/small.h"

DESCRIBE("M.Launch.Launch", Launch, void, txtVersion, shareSDK, assetBundleUpdate, tipParent);

void Launch::start() {
  VersionInit::Init();
  startLaunchManagers();
  if (!LoadManager::LoadBuiltInLevel("Launch"))
    throw std::runtime_error("there is no launch scene; build/play/pack makes the game's content");
}

void Launch::onCreate() {
  // A second launch object removes itself. Its onDestroy then leaves `instance` alone, because
  // that still points to the first one.
  if (instance) return destroy(Ref<SceneObject>(&object()));
  // On the first run start() has already called VersionInit::Init, so only a launch after a logout
  // repeats it, once the old ports are gone.
  if (isEnterGame) {
    DataPort::Reset();
    VersionInit::Init();
  } else FileDebug::startLog();
  Port_PointLog::ToApiPointLog(1010);
  if (assetBundleUpdate) assetBundleUpdate->toApiPointLog = [](int point) { Port_PointLog::ToApiPointLog(point); };
  // Has to come before ViewVersion, which does nothing while `instance` is null.
  instance = this;
  ViewVersion(device().version());
  GameVO::firstLogin = true;
  if (!isEnterGame) {
    GameSetting::BelongToTheLast();
    GameSetting::SetScreenQuality(GameSetting::ScreenQuality());
  }
  if (const auto sdk = KestruneSDK::Instance()) sdk->init({});
}

void Launch::onDestroy() {
  if (instance == this) instance = nullptr;
}

void Launch::ViewVersion(const std::string& version) {
  // Version 1.4.0 on channel 7 ends in "1.4.0(7)", after the translated label.
  if (instance) setText(instance->txtVersion, Language::GetCover(47) + version + "(" + text(GlobalData::I()->channelID()) + ")");
}

// --- the launch service

static std::string stateUrl() {
  // The address is built anew for each try, so a retry reports the network and channel of that
  // moment.
  const Ref<DeviceInfo> phone = DeviceInfo::deviceInfo();
  const Json query{{"deviceid", phone->deviceid},
                   {"SystemHardward", phone->SystemHardward},
                   {"openid", SDKConnector::openid},
                   {"SystemSoftware", phone->SystemSoftware},
                   {"resolution", phone->resolution},
                   {"network", DeviceInfo::network()},
                   {"TelcomOper", phone->TelcomOper},
                   {"clientVersion", device().version()},
                   {"sdkChannel", SDKConnector::getChannelId()},
                   {"subSdkChannel", SDKConnector::getSubChannelId()},
                   {"channelid", GlobalData::I()->channelID()}};
  return withQuery(GlobalData::I()->requestEnterURL, query);
}

static const HttpOptions patience{.connect = 10, .silence = 10, .whole = 10};

void Launch::InitStart() {
  show(shareSDK, true);
  // A failed request after a logout shows no dialog, so it needs no run number either.
  if (isEnterGame) askLaunchService();
  else run(InitCanPlayGame(++stateRun));
}

void Launch::askLaunchService(Callback<> then) {
  http(stateUrl(), patience, {forever(), [then](const HttpRequest& reply) {
                                // The launch scene may have closed by now. takeReply is static and
                                // reaches the scene only through functions that check `instance`.
                                if (reply.ok()) takeReply(reply.body);
                                then();
                              }});
}

// Asks the launch service up to three times, for ten seconds each. An answer that can't be read counts as none.
Routine Launch::InitCanPlayGame(int run) {
  constexpr int mostTries = 3;
  int status = 0;
  for (int tries = 0; tries < mostTries; ++tries) {
    const Ref<HttpRequest> request = http(stateUrl(), patience);
    while (request->state == HttpRequest::running) {
      co_await frame(Phase::end);
      // The retry button raises stateRun, so an older routine notices here that it was replaced.
      // It cancels its request and ends without a failure dialog of its own.
      if (run != stateRun) co_return request->cancel();
    }
    // Only the last try's status reaches the dialog. It can be 200, if the service answered but
    // takeReply couldn't read the body.
    status = request->status;
    if (!request->ok()) logWarning("launch: " + request->error);
    else if (takeReply(request->body)) co_return;
  }
  ViewFailure(status);
}

void Launch::ViewFailure(int status) {
  TipSimple::UnActive();
  const auto vo = make<TipDialogVo>();
  // A last status of 503 adds "Code:503"; status 0 adds nothing.
  vo->content = Language::GetCover(99) + (status ? "Code:" + text(status) : "");
  vo->isAnswer = true;
  vo->isClickBackClose = false;  // otherwise the launch would be stuck
  vo->enterBtnName = Language::GetCover(94);
  vo->cancelBtnName = Language::GetCover(95);
  // The new run number is taken when the button is pressed, and the player gets three more tries.
  vo->onEnter = {this, [this] { run(InitCanPlayGame(++stateRun)); }};
  vo->onCancel = {this, [] { quitGame(); }};
  ViewDialogTop(vo);
}

// Returns whether the service gave a usable answer, not whether the player may play. A refusal
// also returns true, so that InitCanPlayGame stops asking.
bool Launch::takeReply(const std::string& body) {
  Json reply;
  try {
    reply = Json::parse(body);
  } catch (const std::exception&) {}
  // A body that failed to parse leaves `reply` as it was made, so it ends here together with
  // arrays and plain values.
  if (!reply.isObject()) {
    logWarning("launch: the service gave no proper answer");
    return false;
  }
  ViewVersion(reply.has("vr") ? reply["vr"].text() : device().version());
  // Code "1" is a refusal. After a logout the message goes to the login screen through `closed`
  // and onClosed, as that screen may already be open.
  if (reply["code"] == "1" && isEnterGame) {
    closed = reply["msg"].text();
    onClosed();
    return true;
  }
  // On the first run the refusal is a dialog. CanPlay stays unset, so LaunchAnimation::Play goes
  // no further.
  if (reply["code"] == "1") {
    ViewRetry(reply["msg"].text(), {}, Language::GetCover(94), true);
    return true;
  }
  // An empty value keeps the earlier choice; any other value than 1 hides the button.
  if (!reply["accountChg"].text().empty()) isShowBtnChange = reply["accountChg"] == 1;
  if (reply.has("loadTxt")) {
    // Only "0" turns the loading details off. Both flags have to change together, as the screens
    // read one or the other.
    UpdateTestingUI::showLoad = LoadProgressUI::showLoad = !(reply["loadTxt"] == "0");
    GlobalData::I()->SetLaunchData(reply);
  }
  GameVO::toldPort = as<int>(reply["worldPort"], 6001);
  // The reply's realm is passed on only if a server was named; otherwise it is empty. The settings
  // are loaded again afterwards, because onCreate loaded them before this reply was known.
  GamePrefs::belongTo(namedAddress(), namedServer.empty() ? "" : reply["realm"].text(), as<bool>(reply["isOlder"]));
  GameSetting::BelongToTheLast();
  Port_PointLog::ToApiPointLog(1020);
  read(reply["skipT"], LaunchAnimation::skipTime);
  ApplicationManager::I()->launchData(reply);
  // Releases LaunchAnimation::Play, which goes on to use showLoad and skipTime from this reply.
  CanPlay = true;
  return true;
}

// --- the account

void Launch::SetGameData(const std::string& openid, const std::string& sessionkey) {
  KestruneSDK::isLogin = true;
  UserVO::openid = SDKConnector::openid = openid;
  UserVO::sessionkey = SDKConnector::sessionkey = sessionkey;
  UserVO::channelid = text(GlobalData::I()->channelID());
  // The account goes to secrets(), while the world's address below goes to the ordinary
  // preferences.
  secrets().set(GamePrefs::OpenId(), openid);
  secrets().set(GamePrefs::SessionKey(), sessionkey);
  prefs().set("WorldIP", GameVO::WorldIP());
  prefs().set("WorldPort", text(GameVO::WorldPort()));
}

// --- dialogs

void Launch::ViewDialogTop(const Ref<TipDialogVo>& vo) {
  if (instance) tip()->ViewDialogTop(vo);
}
void Launch::ViewRetry(const std::string& content, Callback<> onEnter, const std::string& btnName, bool isAlwaysShow) {
  if (instance) tip()->ViewRetry(content, std::move(onEnter), btnName, isAlwaysShow);
}
void Launch::ViewAnswer(const std::string& content, Callback<> onEnter, Callback<> onCancel, Callback<> onCancelEmpty) {
  // The check is needed for `instance->tipParent` too, not only to keep the dialog away from other
  // scenes.
  if (instance) tip()->ViewAnswer(content, std::move(onEnter), std::move(onCancel), std::move(onCancelEmpty), instance->tipParent);
}
void Launch::ViewAnswerVO(const Ref<TipDialogVo>& vo) {
  if (instance) tip()->ViewAnswerVO(vo);
}

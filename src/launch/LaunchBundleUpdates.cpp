/*
 * Chooses the bundles for this launch, has AssetBundleUpdate fetch them, and then loads what the
 * login needs. StartCheckUpdate collects the names and may ask the player first;
 * EndAssetUpdateCheck sends the request under updateTestingKey, and OnCompleted recognises it by
 * that key and calls HandOver. Two loads started there set the two flags of IsOK(), for which
 * LaunchAnimation waits. Failures end up in the update's Error, which DoUpdate reads every frame:
 * it first reconnects silently, then asks the player.
 */
#include "launch/LaunchBundleUpdates.h"

#include "assets/LoadProgressUI.h"
#include "assets/makers.h"
#include "assets/refusals.h"
#include "data/database.h"
#include "engine/core/log.h"
#include "engine/draw/window.h"
#include "engine/io/device.h"
#include "engine/io/localisation.h"
#include "engine/scene/messages.h"
#include "engine/sound/sound.h"
#include "framework/AdaptiveScreenSetting.h"
#include "framework/GlobalData.h"
#include "launch/Launch.h"
#include "launch/LaunchAnimation.h"
#include "platform/KestruneSDK.h"
#include "platform/Port_PointLog.h"
#include "services/ConstUtility.h"
#include "services/Language.h"
#include "ui/tips/small.h"
#include "ui/views/templates.h"

DESCRIBE("M.Launch.LaunchBundleUpdates", LaunchBundleUpdates, void, launchAnimation, updateTesting, updatePackageUI);

constexpr float mega = 1024 * 1024;

void LaunchBundleUpdates::onDestroy() {
  // The event is static and would otherwise keep its handlers after this object is gone.
  OnDownloadCompleted.clear();
  BaseISingleton::onDestroy();
}

// --- the download

void LaunchBundleUpdates::StartCheckUpdate() {
  // A count above 0 tells DoUpdate and Reconnect that a request was made, and CheckAgain whether a
  // newer one has come since.
  ++checks;
  Tip(false);
  BundleNames names{launchAnimation->nextBundle()};
  const auto add = [&](const BundleNames& more) { names.insert(names.end(), more.begin(), more.end()); };
  for (const char* group : {"0", "sprites", "ununload"}) add(AssetBundleUpdate::GetBundleList(group));
  // On a first run with loading details on, the groups for the game itself are fetched before the
  // login too. Otherwise the request stays at the next scene's bundle and the three groups above.
  if (!Launch::isEnterGame && LoadProgressUI::showLoad) {
    for (const char* group : {"main_ui", "1", "battleasset", "dress", "mount", "plot"}) add(AssetBundleUpdate::GetBundleList(group));
    if (AssetBundleUpdate::versionInfoList) add(AssetBundleUpdate::versionInfoList->newVersionList);
  }
  // Kept as a member, because the request may be sent only after the player has answered the
  // dialog.
  reques = AssetBundleUpdate::CheckAssetDependencies(names);
  // These refer to the update's own totals, which EndAssetUpdateCheck and ShowProgress read later.
  int &net = AssetBundleUpdate::firstNetSize, &shipped = AssetBundleUpdate::firstStreamingSize;
  AssetBundleUpdate::GetSizeForDown(reques, true, true, net, shipped);

  const std::string network = device().network();
  const float size = float(net) / mega;
  // Only bytes from the network count here, not those shipped with the application. 52428800 bytes
  // are 50 MB: with a DownSizeTip of 30, the player is asked, unless the network is "wifi" or
  // "none".
  if (network == "wifi" || network == "none" || size <= GlobalData::I()->DownSizeTip) return EndAssetUpdateCheck();
  TipSimple::UnActive();
  const std::string values[] = {decimals(size, 2)};
  const auto vo = make<TipDialogVo>();
  vo->content = Language::GetCover(114, values);
  vo->isAnswer = true;
  // A dialog closed without an answer would leave the launch waiting, as only its two buttons go
  // on or quit.
  vo->isClickBackClose = false;
  vo->enterBtnName = term("Cover/fetch");
  vo->cancelBtnName = Language::GetCover(95);
  vo->onEnter = {this, &LaunchBundleUpdates::EndAssetUpdateCheck};
  vo->onCancel = {this, [] { quitGame(); }};
  Launch::ViewAnswerVO(vo);
}

void LaunchBundleUpdates::EndAssetUpdateCheck() {
  Attach();  // a failed request may have removed the handlers
  // With nothing to unpack or download, no screen appears, but the request is still made so that
  // its completion leads to HandOver.
  if (AssetBundleUpdate::firstNetSize + AssetBundleUpdate::firstStreamingSize) ShowProgress();
  updateTesting->LoadAssets(reques, updateTestingKey);
}
void LaunchBundleUpdates::StartLoadAssets() {
  updateTesting->downloadNetworkYes = true;
  updateTesting->useTestingStreamingAssetUI = false;
  updateTesting->LoadAssets(reques, updateTestingKey);
}

// One screen, with one bar, for both unpacking and downloading.
void LaunchBundleUpdates::ShowProgress() {
  const Ref<ITestingUI> made = UpdateTestingUI::CreateTestingStreamingAssetUI();
  const Ref<UpdateTestingUI> screen = cast<UpdateTestingUI>(made);
  // With another kind of screen the update keeps its own settings, as the code below needs the
  // members of UpdateTestingUI.
  if (!screen) return;
  AssetBundleUpdate& update = *updateTesting;
  update.testingNetAssetUI = update.testingStreamingAssetUI = made;
  update.CreateStreamingAssetUI = [made] { return made; };
  // The screen must outlast the unpacking, because the download continues on it.
  update.autoDestroyNetAssetUI = update.autoDestroyStreamingAssetUI = false;
  update.useTestingStreamingAssetUI = update.downloadNetworkYes = true;
  screen->totalDownloadSize = AssetBundleUpdate::firstNetSize + AssetBundleUpdate::firstStreamingSize;
  update.OnStremaingCompletedDownload.add(screen.get(), [screen = screen.get()](AssetBundleUpdate& of) {
    // Puts the bar at the end of the unpacked part. With 30 MB to unpack and 70 MB to download,
    // the total is 100 MB and the download begins at 30.
    screen->currentDownloadSize = of.streamingTotalDownloadSize;
    // Nothing is left to download, so the screen may go once the unpacking is done.
    if (of.newDownloadFromNetworkSize < 1) of.autoDestroyStreamingAssetUI = true;
  });
  update.OnDownloadStart.add(screen.get(), [screen = screen.get()](AssetBundleUpdate& of) { screen->ViewCacheDownloadInfo(&of); });
  // Removes the shared screen and the references to it. CreateStreamingAssetUI has to be emptied
  // as well, since its function holds the destroyed screen.
  update.OnDownloadCompleted.add(this, [this, made] {
    if (made) destroy(Ref<SceneObject>(&made->object()));
    updateTesting->testingNetAssetUI = updateTesting->testingStreamingAssetUI = nullptr;
    updateTesting->CreateStreamingAssetUI = {};
  });
}

// --- events of the update

void LaunchBundleUpdates::Attach() {
  if (IsOK()) return;
  // The key is made once and kept, so the handlers also recognise a request that is repeated after
  // a failure.
  if (updateTestingKey.empty()) updateTestingKey = AssetBundleUpdate::GetNewRequestGuid();
  updateTesting->OnNetDownloadCancel.addOnce(this, &LaunchBundleUpdates::OnCancelled);
  updateTesting->OnDownloadNetWWWsError.addOnce(this, &LaunchBundleUpdates::OnNetError);
  updateTesting->OnDownloadCompleted.addOnce(this, &LaunchBundleUpdates::OnCompleted);
  // Everything is downloaded, but only what the login needs is opened.
  const auto needed = [](AssetBundleUpdate&, const BundleNames&, const BundleNames&) { return AssetBundleUpdate::GetBundleList("0"); };
  updateTesting->OnNetCompletedNewRequest[updateTestingKey] = needed;
}

void LaunchBundleUpdates::OnCancelled(AssetBundleUpdate&, const BundleNames&, const std::string& key) {
  // Other requests use the same update object; cancelling one of those must not quit the game.
  if (key == updateTestingKey) quitGame();
}

void LaunchBundleUpdates::OnNetError(AssetBundleUpdate&) {
  const auto goOn = [this](bool waits) {
    updateTesting->DownloadErrorNetWWWs(waits);
    updateTesting->downloadNetErrorWWWs = true;
  };
  const std::string room = roomWanted(*updateTesting);
  // An ordinary failure is tried again without asking. If roomWanted gives a message or the files
  // were refused again, the player has to press the button first.
  if (room.empty() && !updateTesting->isRefusedAgain()) return goOn(true);
  Launch::ViewRetry(room.empty() ? Language::GetCover(54) : room, {this, [goOn] { goOn(false); }}, Language::GetCover(94));
}

void LaunchBundleUpdates::OnCompleted(AssetBundleUpdate&, const BundleNames&, const std::string& key) {
  // Only this object's request starts the login's loads, but the static event is raised for each
  // completed request.
  if (key == updateTestingKey) HandOver();
  OnDownloadCompleted();
}

// Returns an empty string if the bundle or its "_db" asset is missing. HandOver then skips InitDB.
static std::string databaseBytes() {
  const Ref<LoadedAssetBundle> loaded = AssetBundleManager::GetLoadedAssetBundle(AssetBundleManager::RemapVariantName("db"), false);
  const BundleAsset* database = loaded ? loaded->m_AssetBundle->find("_db") : nullptr;
  if (!database) logError("the update brought no configuration database");
  return database ? loaded->m_AssetBundle->bytes(*database) : "";
}

void LaunchBundleUpdates::Fail() {
  // Makes IsOK() false again, which also lets DoUpdate report the error set below: it returns
  // early while IsOK() is true.
  isInitAssetOk = isLoginAssetOk = false;
  const std::string values[] = {text(int(updateTesting->State))};
  updateTesting->Error = Language::GetCover(112, values);
}

void LaunchBundleUpdates::HandOver() {
  // A repeated update comes through here again. IsOK() must stay false until both new loads have
  // finished.
  isInitAssetOk = isLoginAssetOk = false;
  AssetBundleUpdate::doCachingMakeUsed = true;
  AssetBundleUpdate::PreloadedShaders();
  messages.send(ConstUtility::MESSAGERELOADPATCHES);
  messages.send(ConstUtility::MESSAGELAUNCHUPDATED);
  forgetTemplates();  // the launch used the templates inside the application
  if (sounds) sounds->forget();
  LoadManager::IsLoadLoadManagerAsset(true);
  LoadManager::CreateInstance(true);
  // The database is opened before the loads below are started, so the code that waits for IsOK()
  // finds the new one.
  if (const std::string database = databaseBytes(); !database.empty()) InitDB(database);
  Port_PointLog::ToApiPointLog(1040);

  // Nothing waits for the sprites: this load has no handlers and doesn't affect IsOK().
  LoadManager::LoadAssetBundle(AssetBundleUpdate::GetBundleList("sprites"),
                               {.group = "BundleKey_Sprite", .runInBackground = true, .loadDependencies = false});
  // A failure counts only while the update is initialised. During a reset it belongs to files that
  // are about to be replaced.
  const BundlesLoaded login{this, [this] { isLoginAssetOk = true; }}, failed{this, [this] {
                                                                               if (AssetBundleUpdate::IsInitialize) Fail();
                                                                             }};
  LoadManager::LoadAssetBundle(launchAnimation->nextBundle(), {.onCompleted = login, .onFailed = failed, .runInBackground = true});
  BundleNames first = AssetBundleUpdate::GetBundleList("0");
  for (const std::string& name : AssetBundleUpdate::GetBundleList("ununload")) first.push_back(name);
  // The bundle data is exchanged before the flag is set, so the next scene can't open with the old
  // data.
  const BundlesLoaded init{this, [this] {
                             GlobalData::ChangeBundleData();
                             AdaptiveScreenSetting::ChangeBundleData();
                             isInitAssetOk = true;
                           }};
  LoadManager::LoadAssetBundle(first, {.group = "BundleKeyUNUnload", .onCompleted = init, .onFailed = failed});
}

// --- errors

void LaunchBundleUpdates::onLate() {
  // Until the logo is done, LaunchAnimation::onLate calls DoUpdate and decides with its showError
  // what the player sees.
  if (!KestruneSDK::inited || !LaunchAnimation::isEnd) return;
  UpdateTestingUI::hideLoad = false;
  DoUpdate(true);
}

void LaunchBundleUpdates::DoUpdate(bool showError) {
  if (IsOK() || !showError) return;
  const auto& reply = AssetBundleUpdate::downloadURLURLResponse;
  // A tipUp of 1 offers a new package. isShowUpdataView keeps the offer from opening again in the
  // next frame.
  const bool offered = !isShowUpdataView && reply && reply->tipUp == 1;
  const bool refused = reply && reply->tipUp && reply->tipUp != 1;  // there is neither an update nor a new package, and `content` says why
  const std::string& problem = refused ? reply->content : updateTesting->Error;
  if (problem.empty() && !offered) return;
  // `renewals` is never set back, so the limit holds for this object's whole life. With
  // maxTryTimes 2, two failures reconnect silently and the third is shown.
  if (checks && !offered && !refused &&
      renewals < launchAnimation->maxTryTimes) {  // the new files can't be opened: there may be a newer version
    ++renewals;
    return Reconnect();
  }
  // With loading details off, the player reads a general message instead of the problem itself.
  const std::string message = UpdateTestingUI::showLoad ? problem : Language::GetCover(54);
  // This runs every frame, so an error already shown must not open its dialog again. Reconnect
  // empties Error, which lets the same message appear after another failure.
  if (message == Error && !offered) return;
  Error = message;
  Tip(false);
  if (offered && updatePackageUI) {
    isShowUpdataView = true;
    updatePackageUI->object().setActive(true);
    updatePackageUI->SetData(reply);
  }
  if (!otherMakers.empty()) return askForMakers();
  if (!Error.empty()) Launch::ViewRetry(Error, {this, &LaunchBundleUpdates::Reconnect}, Language::GetCover(94));
}

void LaunchBundleUpdates::askForMakers() {
  const auto vo = make<TipDialogVo>();
  vo->content = updateTesting->Error;  // in full, even if the server hides details of loading
  vo->isAnswer = true;
  vo->isClickBackClose = false;
  vo->enterBtnName = Language::GetCover(95);  // the safe answer gets the golden button
  vo->cancelBtnName = term("Cover/goOn");
  vo->onEnter = {this, [] { quitGame(); }};
  // The buttons have changed places, so onCancel is the consent here. The makers must be accepted
  // before Reconnect starts the update again.
  vo->onCancel = {this, [this] {
                    trustOtherMakers();
                    Reconnect();
                  }};
  Launch::ViewAnswerVO(vo);
}

void LaunchBundleUpdates::Reconnect() {
  Tip(true);
  Error = "";
  updateTesting->ResetInit(AssetBundleManager::ActiveVariants, "");
  // Before the first check there is no request to replace: LaunchAnimation starts that one when
  // the lists are loaded.
  if (checks) run(CheckAgain());
}
// Makes a new request in place of the failed one, once the lists are loaded again.
Routine LaunchBundleUpdates::CheckAgain() {
  const int before = checks;
  while (!AssetBundleUpdate::IsInitialize) co_await frame();
  // Another check may have started during the wait, or a request may still be open. A second one
  // would then load the same bundles twice.
  if (checks == before && updateTesting->requestDict.empty()) StartCheckUpdate();
}

// TipSimple is shared with other code, so the tip is put away only if this object has shown it.
void LaunchBundleUpdates::Tip(bool on) {
  if (on) TipSimple::Reset(Language::GetCover(100));
  else if (showConnectionTip) TipSimple::UnActive();
  showConnectionTip = on;
}

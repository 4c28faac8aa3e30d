/*
 * Runs the launch as routines that look once per frame whether the next step may begin. Play waits
 * for the SDK and for Launch::CanPlay, then continues with the logo or hands over to PlayCutscene.
 * Both ways start the check in LaunchBundleUpdates and lead to LogoPlayComplete, whose routine
 * opens the next scene once the bundles are loaded. While the update prepares, UntilUpdate
 * restarts it after failures, and showError decides when the player hears of them.
 */
#include "launch/LaunchAnimation.h"

#include "assets/LoadManager.h"
#include "assets/UpdateTestingUI.h"
#include "engine/io/device.h"
#include "engine/io/prefs.h"
#include "framework/GlobalData.h"
#include "launch/Launch.h"
#include "platform/KestruneSDK.h"
#include "platform/OrvelUtil.h"
#include "platform/Port_PointLog.h"
#include "stage/sound/SoundManager.h"

DESCRIBE("M.Launch.LaunchAnimation", LaunchAnimation, void, audioClip, minWaitTime, launch, launchUpdate, skipUIObj, cutsceneRootObj,
         androidStartShowObj, androidStartHideObj, onCompletedShowGObj, onCompletedHidGObj, loadScene, currentMD5, maxTryTimes, showError,
         LogoPlayComplete, Cutscene_OnStop);

static void showAll(const std::vector<Ref<SceneObject>>& objects, bool on) {
  for (const auto& one : objects) show(one, on);
}

// "Login|Start" gives the bundle "login" and the scene "Start". Without a "|", the whole text
// serves as both.
std::string LaunchAnimation::nextBundle() const { return lower(loadScene.substr(0, loadScene.find('|'))); }

void LaunchAnimation::onEnable() {
  if (!Launch::isEnterGame) UpdateTestingUI::hideLoad = true;
}
void LaunchAnimation::onStart() { run(Play()); }
void LaunchAnimation::onLate() {
  // Errors go through this call until the logo is done; from then on LaunchBundleUpdates::onLate
  // reports them itself.
  if (!isEnd && launchUpdate && KestruneSDK::inited) launchUpdate->DoUpdate(showError);
}

// --- the steps

Routine LaunchAnimation::Play() {
  const std::string channel = device().meta("QRTZ_CHANNELID");
  // If the value is still the bracketed name, no channel was filled in, and the present channel ID
  // stays.
  if (channel != "[QRTZ_CHANNELID]") GlobalData::I()->channelID(as<int>(Json(channel)));
  while (!KestruneSDK::inited) co_await frame();
  launch->InitStart();
  while (!Launch::CanPlay) co_await frame();

  const Ref<AssetBundleUpdate> update = launch->assetBundleUpdate;
  const bool restart = Launch::isEnterGame && AssetBundleUpdate::IsInitialize;
  update->object().setActive(true);
  // After a logout IsInitialize is still true from the earlier run. Without the reset, the wait
  // below would end at once with the old lists.
  if (restart) update->ResetInit(AssetBundleManager::ActiveVariants, "");

  if (!Launch::isEnterGame && minWaitTime > 0) co_await realSeconds(minWaitTime);
  showAll(androidStartShowObj, true);
  showAll(androidStartHideObj, false);
  if (Launch::isEnterGame) LogoPlayComplete();
  else if (!UpdateTestingUI::showLoad) co_return run(PlayCutscene());
  co_await UntilUpdate([] { return AssetBundleUpdate::IsInitialize && KestruneSDK::inited; });
  launchUpdate->StartCheckUpdate();
  // After a logout LogoPlayComplete has already run above. A second call would start a second
  // routine that loads the next scene.
  if (!isEnd) LogoPlayComplete();
  showError = true;
}

// Shows the opening film instead of the logo. Players can skip it once the update is ready, or after skipTime.
Routine LaunchAnimation::PlayCutscene() {
  launch->assetBundleUpdate->OnDownloadCompleted.add(this, &LaunchAnimation::ready);
  show(cutsceneRootObj, true);
  co_await UntilUpdate([] { return !AssetBundleUpdate::assetBundleManifestMD5.empty(); });
  if (AssetBundleUpdate::assetBundleManifestMD5 == currentMD5) show(skipUIObj, true);
  co_await UntilUpdate([] { return AssetBundleUpdate::IsInitialize && KestruneSDK::inited; });
  launchUpdate->StartCheckUpdate();
  // Without a film nothing would call Cutscene_OnStop, so the logo step is completed here.
  if (!cutsceneRootObj) co_return LogoPlayComplete();
  // skipTime counts from here, not from the film's beginning: with 20, the skip button appears 20
  // seconds after the check started, or sooner if the bundles are ready.
  const double enterTime = loop.realTime;
  while (!launchUpdate->IsOK() && loop.realTime - enterTime < skipTime) co_await frame();
  show(skipUIObj, true);
}
void LaunchAnimation::ready() {
  show(skipUIObj, true);
  prefs().set("playerprefs_15", AssetBundleUpdate::assetBundleManifestMD5);
}

Routine LaunchAnimation::UntilUpdate(bool (*reached)()) {
  // Each wait counts its restarts from 0, so the two waits of PlayCutscene have maxTryTimes
  // restarts each.
  for (tryTime = 0; !reached(); co_await frame()) tryAgain();
}

// Restarts a failed update. After maxTryTimes, the player gets to see the error.
void LaunchAnimation::tryAgain() {
  const Ref<AssetBundleUpdate> update = launch->assetBundleUpdate;
  const auto& offer = AssetBundleUpdate::downloadURLURLResponse;
  // Goes on if the SDK is ready and the update has an error, or if the server's reply has tipUp
  // set, even without an error. With maxTryTimes 2, the third failure sets showError.
  if ((!KestruneSDK::inited || update->Error.empty()) && !(offer && offer->tipUp)) return;
  if (tryTime >= maxTryTimes) {
    showError = true;
    return;
  }
  ++tryTime;
  update->ResetInit(AssetBundleManager::ActiveVariants, "");
  UpdateTestingUI::hideLoad = true;
}

void LaunchAnimation::LogoPlayComplete() {
  isEnd = true;
  showAll(onCompletedShowGObj, true);
  showAll(onCompletedHidGObj, false);
  run(OnCompletedLoadScene());
  if (!audioClip.empty()) SoundManager::PlayBg(audioClip, {.playListName = "PlaylistController"});
}

bool LaunchAnimation::LoadNextScene() {
  const bool stands = LoadManager::LoadBundleLevel(nextBundle(), nextScene(), true);
  // Fail() clears the flags behind IsOK(), so OnCompletedLoadScene waits for a new update instead
  // of trying the same files every frame.
  if (!stands) launchUpdate->Fail();
  return stands;
}

Routine LaunchAnimation::OnCompletedLoadScene() {
  while (!launchUpdate->IsOK() || !LoadNextScene()) co_await frame();
  enable(false);
}

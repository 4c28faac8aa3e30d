/*
 * Moves a player from the login to the game by routines on ApplicationManager. PlayNewUserPlot
 * swaps the current scene for an empty one, plays the film if its bundle is there and stories are
 * not skipped, and then calls createRole for a new user. For others, CoverGoFight(true) decides
 * whether GoTeachFight runs, which waits for battlePreloaded before CoverGoFight(false).
 */
#include "launch/PlayNewUserPlot.h"

#include "assets/AssetBundleManager.h"
#include "assets/LoadManager.h"
#include "engine/sequence/sequencer.h"
#include "framework/ApplicationManager.h"
#include "platform/Port_PointLog.h"
#include "stage/sound/SoundManager.h"
#include "stage/video/VideoPlayerController.h"
#include "ui/views/UISceneLoader.h"

Question<bool(bool)> CoverGoFight;

static Routine teachFight() {
  while (!battlePreloaded()) co_await frame();
  CoverGoFight(false);
}
void GoTeachFight() { ApplicationManager::I()->run(teachFight()); }

static Routine newUserPlot(bool isNewUser, Callback<> createRole) {
  const Ref<SceneLoading> empty = LoadManager::LoadLevelAsync("Empty", {.isShowUI = false, .additive = true});
  while (!empty->isDone) co_await frame();
  // Empty was loaded beside the current scene, so a scene remains after the unloading.
  const BundleNames kept(1, "Empty");
  co_await LoadManager::UnloadCurrentSceneAsync(kept);
  scenes.activate("Empty");
  SoundManager::StopCurrentBg(0);
  co_await frame();

  const std::string bundle = AssetBundleManager::RemapVariantName("videoclips/storeopen");
  Ref<VideoPlayerController> film;
  // Otherwise film stays null, and the wait below ends at once.
  if (!skipStories && AssetBundleManager::HashAssetBundle(bundle, false))
    film = VideoPlayerController::PlayVideo(bundle, "StoreOpen", VideoFades{.fadeOut = false});
  while (film && film->isPlaying) co_await frame();
  Port_PointLog::ToApiPointLogSocket(2011);
  if (isNewUser) createRole();
  else if (CoverGoFight(true)) GoTeachFight();
}
// The login scene ends meanwhile, so a manager of the whole game runs this.
void PlayNewUserPlot(bool isNewUser, Callback<> createRole) { ApplicationManager::I()->run(newUserPlot(isNewUser, std::move(createRole))); }

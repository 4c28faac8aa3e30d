#include "launch/PlayNewUserPlot.h"

#include "assets/LoadManager.h"
#include "framework/ApplicationManager.h"
#include "platform/Port_PointLog.h"
#include "stage/sound/SoundManager.h"

Question<bool(bool)> CoverGoFight;
Question<bool()> isPreladReady([] { return true; });
Question<Ref<Video>(const std::string&, const std::string&)> playVideo;

static Routine teachFight() {
  while (!isPreladReady()) co_await frame();
  CoverGoFight(false);
}
void GoTeachFight() { ApplicationManager::I()->run(teachFight()); }

static Routine newUserPlot(bool isNewUser, Callback<> createRole) {
  const Ref<SceneLoading> empty = LoadManager::LoadLevelAsync("Empty", {.isShowUI = false, .additive = true});
  while (!empty->isDone) co_await frame();
  const BundleNames kept(1, "Empty");
  co_await LoadManager::UnloadCurrentSceneAsync(kept);
  scenes.activate("Empty");
  SoundManager::StopCurrentBg(0);
  co_await frame();

  const std::string bundle = AssetBundleManager::RemapVariantName("videoclips/storeopen");
  if (AssetBundleManager::HashAssetBundle(bundle, false))
    for (const Ref<Video> film = playVideo(bundle, "StoreOpen"); film && film->isPlaying;) co_await frame();
  Port_PointLog::ToApiPointLogSocket(2011);
  if (isNewUser) createRole();
  else if (CoverGoFight(true)) GoTeachFight();
}
// The login's scene goes meanwhile, so this belongs to the whole game.
void PlayNewUserPlot(bool isNewUser, Callback<> createRole) { ApplicationManager::I()->run(newUserPlot(isNewUser, std::move(createRole))); }

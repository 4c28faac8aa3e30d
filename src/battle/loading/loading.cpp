/*
 * Helpers for the loading states: they move the progress bar, load bundles with a retry, put up
 * the stage's objects and show banners. Bundle loading, scene loading and the banners are routines
 * that wait for a callback by looking at a flag each frame. Most lookups go through GetTemplate,
 * which gives null for an unknown bundle, and each caller decides whether that is an error. The
 * bar and its screen belong to LoadScreen and may be absent, in which case progress counts as
 * complete.
 */
#include "battle/loading/loading.h"
#include "battle/loading/LoadScreen.h"

#include "assets/LoadProgressUI.h"
#include "assets/UpdateTestingUI.h"
#include "battle/camera/InGameCameraManager.h"
#include "battle/loading/PreLoadAssetManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/messages.h"
#include "battle/session/GameInfo.h"
#include "battle/session/Patience.h"
#include "battle/session/neighbours.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "data/stages/CopyMission_Vo.h"
#include "framework/GameSetting.h"
#include "framework/components.h"

namespace BattleUtility {

// --- the loading screen

float LoadProgress() {
  const Ref<LoadingProgressInfo> bar = LoadScreen::loadProgressInfo;
  return bar ? bar->CurrentProcress() : 100;
}

// The bar never runs backwards: a target that isn't above CustomProgress is ignored. With 40
// there, a call with 20 does nothing and one with 99 is taken.
void GlideProgress(float to, float seconds) {
  const Ref<LoadingProgressInfo> bar = LoadScreen::loadProgressInfo;
  if (bar && to > bar->CustomProgress()) bar->SetCustomProgress(0, to, seconds);
}

void CloseLoadUI() {
  if (LoadScreen::loadProgressUI) LoadScreen::loadProgressUI->EndBegin();
}

// --- bundles

namespace {
// Carries the result from the callbacks to the waiting routine. The callbacks hold a plain pointer
// to it, and the Ref in LoadBattleAssetBundle keeps it alive during the wait.
struct BundleWait : Object {
  enum { running, done, failed } state = running;
};
}  // namespace

// True from isReadyStart until the end of the game, so the loading before a battle doesn't count
// as fighting.
static bool isFighting() {
  return InGameManager_Base::IsValid() && InGameManager_Base::I()->isReadyStart && !InGameManager_Base::I()->isGameEnd;
}

static Ref<AssetBundleUpdate> requestBundles(BundleNames request, float from, float to, const Ref<BundleWait>& wait) {
  // Names without a known bundle are dropped rather than failing the whole request. Whoever needs
  // such an asset finds out when GetTemplate returns null.
  std::erase_if(request, [](const std::string& name) { return !AssetBundleManager::HashAssetBundle(name, true); });
  BundleWait* const own = wait.get();
  BundleLoad how{.group = std::string(ConstUtility::BUNDLEKEY_BATTLEASSET)};
  how.onNetRequestDownload = UpdateTestingUI::CreateYesDownloadRequestUI(LoadScreen::networkDownload);
  // Maps the load's own progress from 0 to 1 onto a stretch of the bar: half of a load from 20 to
  // 40 shows 30. Without a load object it counts as finished.
  how.onUpdate = {own,
                  [from, to](const Ref<AssetBundleUpdate>& load) { GlideProgress(mix(from, to, load ? load->cacheProgress() : 1), 0.3f); }};
  // A declined download ends the wait just like a failed one.
  how.onFailed = how.onDownloadCancle = {own, [own] { own->state = BundleWait::failed; }};
  how.onCompleted = {own, [own](const Ref<AssetBundleUpdate>& load) {
                       LoadScreen::CheckNetWorkDownload(load);
                       own->state = BundleWait::done;
                     }};
  how.runInBackground = isFighting();  // during a fight, no screen or question may cover the field
  return LoadManager::LoadAssetBundle(std::move(request), std::move(how));
}

// Before a fight, the first failure throws. During a fight it tries up to 20 times with a pause
// after each failure, and throws only when all have failed.
Routine LoadBattleAssetBundle(BundleNames request, float startProgress, float endProgress) {
  constexpr int tries = 20;
  const auto wait = make<BundleWait>();
  for (int left = tries; left > 0; --left) {
    // Reset before the request, not after it, because a callback that comes during the request
    // would otherwise be overwritten and the wait would never end.
    wait->state = BundleWait::running;
    // The names are passed as a copy, so that the next try still has the full list.
    const Ref<AssetBundleUpdate> load = requestBundles(request, startProgress, endProgress, wait);
    if (LoadScreen::loadProgressUI) LoadScreen::loadProgressUI->fetching = load;
    // The state is looked at before the first frame passes, so a load that is already done costs
    // no frame.
    for (; wait->state == BundleWait::running; co_await frame())
      if (load && load->isInNetDoloading) GlideProgress(mix(startProgress, endProgress, load->netProgress), 0.3f);
    if (wait->state == BundleWait::done || !isFighting()) break;
    co_await realSeconds(3);  // the connection may be back by then
  }
  if (wait->state == BundleWait::failed) throw std::runtime_error("a bundle of the battle can't be had");
}

Ref<SceneObject> GetTemplate(const std::string& bundle, const std::string& name) {
  return AssetBundleManager::HashAssetBundle(bundle, true) ? LoadManager::GetBundleAsset<SceneObject>(bundle, name) : nullptr;
}

// Returns what stands between the first colon and the first bar: "a:b|c?d" gives "b". Anything
// from the question mark on is cut off first, so a bar behind it doesn't count: "a:b?c|d" gives an
// empty string, as does text without a colon.
std::string GetMoveInGameActionAsset(std::string_view data) {
  const std::vector<std::string> parts = splitAll(data, ":");
  if (parts.size() < 2) return "";
  const std::string asset = parts[1].substr(0, parts[1].find('?'));
  return asset.find('|') == std::string::npos ? "" : asset.substr(0, asset.find('|'));
}

// --- the stage

Ref<SceneObject> GetBattleData(const std::string& battleData) { return GetTemplate("battle/chapters/" + lower(battleData), battleData); }

// A scene named by the battle wins. Otherwise the link on the battle data decides, and if there is
// none, the name stays empty and LoadBattalScene loads nothing.
std::string GetBattleScene(const std::string& battleScene, const Ref<SceneObject>& battleData) {
  const Ref<AssetLink> links = battleData ? battleData->get<AssetLink>() : nullptr;
  return battleScene.empty() && links ? links->StartScene() : battleScene;
}

Routine LoadBattalScene(std::string scene, float endProgress) {
  if (scene.empty()) co_return;
  const BundleNames bundle(1, "battle/scenes/" + lower(scene));
  co_await LoadBattleAssetBundle(bundle);
  GlideProgress(endProgress, 1);
  const Callback<float> unheard;
  co_await LoadManager::LoadBundleLevelAsync(bundle[0], scene, unheard);
  // The load itself hands back no result here, so the list of open scenes shows whether it worked.
  if (!std::ranges::count(scenes.open(), scene)) throw std::runtime_error("there is no battle scene " + scene);
}

static Ref<SceneObject> putUp(const std::string& bundle, const std::string& name) {
  const Ref<SceneObject> original = GetTemplate(bundle, name);
  const Ref<SceneObject> made = original ? instantiate(original) : nullptr;
  if (made) made->name = name;
  return made;
}

void InitIngameUI(const std::string& ui_Battle, const std::string& ui_Pause) {
  constexpr int hitNumbers = 30;
  const Ref<SceneObject> screen = putUp("battle/" + lower(ui_Battle), ui_Battle);
  if (!screen) return;
  if (const Ref<SceneObject> pause = putUp("battle/" + lower(ui_Pause), ui_Pause)) hud().PauseSet(pause);
  const Ref<PreLoadAssetManager> preloader = PreLoadAssetManager::I();
  // The preloader runs these routines, not the battle, and nobody waits for them here. Count and
  // limit are the same, 30 copies for each number.
  for (const Ref<SceneObject>& number : hitNumbersOf(screen)) preloader->run(preloader->KeepEffect(number, hitNumbers, hitNumbers));
}

void InitCameraOrbi() {
  // Unlike the screens above, the camera is required, so a missing one stops the loading.
  if (!putUp("battle/camera", "camera")) throw std::runtime_error("there is no battle camera");
}

void InitDialogueManager() {
  if (const Ref<SceneObject> manager = GetTemplate("battle/dialoguemanager", "DialogueManager")) plots().renew(manager);
}

Ref<SceneObject> CreateBattleData(const Ref<SceneObject>& original) {
  if (original) return instantiate(original);
  // Without a prefab, the scene may bring its own battle data. It is found through any spawner, as
  // the spawner's parent.
  const Ref<SmartSpawnScript> standing = loop.findAny<SmartSpawnScript>();
  return standing ? standing->object().parent() : nullptr;
}

// Returns the camera setting that best fits the screen. Each is named after a screen's shape, such as "16_9".
static Ref<SceneObject> fittingCameraSetting(const std::string& bundle) {
  if (!AssetBundleManager::HashAssetBundle(bundle, true)) return nullptr;
  const std::vector<Ref<SceneObject>> settings = LoadManager::GetBundleAllAsset<SceneObject>(bundle);
  // Measures how far a setting's shape is from the screen's. On 1920 x 1080, about 1.78, "16_9"
  // gives about 0 and "4_3" about 0.44, so the first wins. A name without two parts is infinitely
  // far off and is taken only if no other fits.
  const auto misfit = [](const Ref<SceneObject>& setting) {
    const std::vector<std::string> sides = split(setting->name, '_');
    return sides.size() < 2 ? INFINITY
                            : std::abs(as<float>(sides[0]) / as<float>(sides[1], 1) - float(screenState.width) / float(screenState.height));
  };
  return settings.empty() ? nullptr : *std::ranges::min_element(settings, {}, misfit);
}

void InitCanamerData(InGameManager_Base& owner, const std::string& cameraSettingPath) {
  // A missing setting isn't an error. The camera then starts from what is already there.
  if (const Ref<SceneObject> setting = fittingCameraSetting(cameraSettingPath)) instantiate(setting);
  owner.InitCameraPosition();
  const Ref<SceneObject> target = owner.initializeInfo.cameraTarget();
  if (!target) return;
  InGameCameraManager& camera = *InGameCameraManager::I();
  camera.SetCameraTarget(target);
  camera.SetCameraAreaTarget(target);
  camera.SetCameraMoveTarget(target);
  // Comes last, when all three targets are set, so that the camera snaps to the right place.
  owner.SnapCamera();
}

// --- banners

static Routine showUntilCalledBack(std::string_view id, Ref<BannerMessage> banner) {
  // With no listener nobody would ever call back, and the wait would last until patience runs out.
  if (!messages.heard(id)) co_return;
  BannerMessage* const own = banner.get();
  // Shared with the callback, which may still come after patience has run out and this routine
  // with its local variables is gone.
  const auto shown = std::make_shared<bool>(true);
  // Set before the message is sent, as a listener may call back at once.
  banner->then = {own, [shown] { *shown = false; }};
  messages.send(id, banner);
  const Patience patience(10, "a banner");
  while (*shown && patience.lasts()) co_await frame();
}

Routine ShowGameInfo() {
  const auto info = make<StartGameInfoMessage>();
  info->show = true;
  info->name = GameInfo::descriptor().name;
  for (const Ref<CopyMission_Vo> mission : GameInfo::descriptor().listStarMission) info->conditions.push_back(mission->info);
  // The missions are shown only if there are at least three. With two, both are replaced by the
  // descriptor's single condition text.
  if (info->conditions.size() < 3) info->conditions = {GameInfo::descriptor().conditionInfo};
  co_await showUntilCalledBack(ConstUtility::MESSAGESSHOWTARTGAMEINFO, info);
  // Sent once the first banner has called back or patience has run out. This one carries neither a
  // name nor conditions and is waited for in the same way.
  co_await showUntilCalledBack(ConstUtility::MESSAGESSHOWTARTGAMEINFO, make<StartGameInfoMessage>());
}

Routine ShowGameStart() { return showUntilCalledBack("m_31", make<BannerMessage>()); }

}  // namespace BattleUtility

/*
 * Brings the opening's two halves together: the asset update, whose progress onUpdate draws, and
 * the animation with its film and sounds. OnDownloadCompleted and PlayAnimationEnd each set their
 * own flag and then test the other's, so whichever comes last calls ChangeScene. isChangeScene
 * keeps the two from changing the scene twice. The handlers are registered in onCreate, before
 * onStart looks at the update for the first time.
 */
#include "launch/SceneOpenController.h"

#include "assets/LoadProgressUI.h"
#include "assets/UpdateTestingUI.h"
#include "data/general.h"
#include "data/player/UserPort.h"
#include "data/table.h"
#include "engine/sound/sound.h"
#include "launch/Launch.h"
#include "launch/LaunchBundleUpdates.h"
#include "services/Language.h"
#include "stage/video/VideoPlayerController.h"
#include "ui/views/Loader.h"
#include "ui/views/UISceneLoader.h"

DESCRIBE("M.Launch.SceneOpenController", SceneOpenController, void, ani, uiSliderController, uiSliderControllerText, uiSliderControllerObj,
         btnSkip, sceneopenBg1, sceneopenBg2, audioClips, txtLoadContent, PlayAnimation, PlayAnimationEnd, PlayAnimationBg1,
         PlayAnimationBg2, PlayPointSound, PlayMovie, OnClickSkip, ChangeScene);

void SceneOpenController::onCreate() {
  if (!assetBundleUpdate && Launch::I()) assetBundleUpdate = Launch::I()->assetBundleUpdate;
  UpdateTestingUI::OnClickYes = {this, &SceneOpenController::OnClickYes};
  LaunchBundleUpdates::OnDownloadCompleted.add(this, &SceneOpenController::OnDownloadCompleted);
  LoaderUI::SetLoaderUIShowHide(false);
  show(btnSkip, false);
  show(uiSliderControllerObj, false);
}

void SceneOpenController::onStart() {
  if (ani && ani->animation) return after(1, &SceneOpenController::CheckUpdate);
  // PlayAnimationEnd is normally called by the animation; without one, onStart calls it. If
  // CheckUpdate has just set isDownEnd, the scene changes at once.
  CheckUpdate();
  PlayAnimationEnd();
}

// Shows the progress, or continues if the update has ended before this scene began.
void SceneOpenController::CheckUpdate() {
  const bool done = !assetBundleUpdate || assetBundleUpdate->IsDone();
  show(uiSliderControllerObj, !done);
  if (done && !isDownEnd) OnDownloadCompleted();
}

static std::string whatIsLoaded(const AssetBundleUpdate& update) {
  // The streaming part is reported first. The net amounts appear once it is complete, and the text
  // is empty if nothing comes from the net.
  if (update.streamingTotalDownloadSize != update.streamingCurrentDownloadSize) return Language::GetCover(121);
  return update.totalNetDownloadSize ? Language::GetCover(122) + "\n" + update.netAmounts() : "";
}

void SceneOpenController::onUpdate() {
  if (!assetBundleUpdate) return;
  const AssetBundleUpdate& update = *assetBundleUpdate;
  setText(txtLoadContent, whatIsLoaded(update));
  // While the net size is still 0, firstNetSize takes its place in the sum.
  const int net = update.totalNetDownloadSize ? update.totalNetDownloadSize : AssetBundleUpdate::firstNetSize,
            all = update.streamingTotalDownloadSize + net;
  // With 30 streaming and 70 net in total, of which 30 and 20 are loaded, this is 50 / 100 = 0.5.
  // A sum of 0 counts as complete, which also avoids dividing by it.
  const float part =
      all ? std::clamp(float(update.currentNetDownloadSize + update.streamingCurrentDownloadSize) / float(all), 0.f, 1.f) : 1;
  setPart(uiSliderController, part);
  setText(uiSliderControllerText, decimals(part * 100, 1, 1) + "%");
}

void SceneOpenController::onDestroy() { UpdateTestingUI::OnClickYes = {}; }

// --- the ends of download and animation

void SceneOpenController::OnDownloadCompleted() {
  show(uiSliderControllerObj, false);
  show(btnSkip, !isPlayEnd);
  // Reached by the event or directly from CheckUpdate, so the handler is taken out here to keep a
  // later event from running this again.
  LaunchBundleUpdates::OnDownloadCompleted.remove(this, &SceneOpenController::OnDownloadCompleted);
  isDownEnd = true;
  if (isPlayEnd && !isChangeScene) ChangeScene();
}

void SceneOpenController::PlayAnimationEnd() {
  isPlayEnd = true;
  if (UpdateTestingUI::instance) UpdateTestingUI::instance->isShowTip2 = true;
  if (isDownEnd && !isChangeScene) ChangeScene();
  show(uiSliderControllerObj, false);
}

// Chooses the loading screens' tips by the player's level.
static void tellLoadTips() {
  static const Table<Base_loadInfo> loadInfos{"base_loadInfo"};
  const Ref<User> user = loadedPlayer();
  // Without a loaded player the level counts as 1, which leaves the tips whose openLv is at most
  // 1. The list is cleared before it is filled, so calling initLoadTip again does not double the
  // tips.
  LoadProgressUI::RoleLv = user ? user->lv : 1;
  LoadProgressUI::loadTip.clear();
  loadInfos.each([](const Base_loadInfo& row) {
    if (row.openLv <= LoadProgressUI::RoleLv) LoadProgressUI::loadTip.push_back(row.info);
  });
}

void SceneOpenController::ChangeScene() {
  isChangeScene = true;
  initLoadTip = &tellLoadTips;
  initLoadTip();
  UISceneLoader::Create({{"Scene_Pick", true, 100}}, {.screenAfter = .5f});
  object().setActive(false);
}

// --- the animation

void SceneOpenController::OnClickYes() {
  if (UpdateTestingUI::instance) UpdateTestingUI::instance->isShowTip2 = false;
  PlayAnimation();
}

void SceneOpenController::PlayAnimation() {
  PlayAnimationBg1();
  if (!ani) return;
  ani->speed = 1;
  ani->Play("Store_Main_II");
}
void SceneOpenController::OnClickSkip() {
  show(btnSkip, false);
  if (ani) ani->Play("Store_Main_01", 1);
}

void SceneOpenController::PlayMovie() {
  // Speed 0 holds the animation at its place during the film. Film sets it back to 1, even if no
  // film could be started, because its loop then ends at once.
  if (ani) ani->speed = 0;
  run(Film());
}
Routine SceneOpenController::Film() {
  const Ref<VideoPlayerController> film =
      VideoPlayerController::PlayVideo("videoclips/storeopen", "StoreOpen", VideoFades{.fadeIn = false, .fadeOut = false});
  while (film && film->isPlaying) co_await frame(Phase::end);
  if (ani) ani->speed = 1;
  PlayAnimationBg1();
}

static void playSound(const std::string& clip) {
  if (sounds && !clip.empty()) sounds->play(clip);
}
void SceneOpenController::PlayAnimationBg1() { playSound(sceneopenBg1); }

void SceneOpenController::PlayPointSound(int index) {
  // Pairs of the animation's cue and an index into audioClips. Cue 601 stands here twice and plays
  // clips 5 and 6 together, so the loop must not stop at the first match. Unknown cues and indices
  // beyond the list are silent.
  static constexpr std::pair<int, int> cues[] = {{101, 0},  {201, 1},  {301, 2},   {401, 3},   {501, 4},  {601, 5},  {601, 6},
                                                 {701, 7},  {801, 8},  {802, 13},  {803, 14},  {804, 15}, {805, 17}, {806, 18},
                                                 {901, 10}, {1001, 9}, {2001, 11}, {2002, 16}, {3001, 12}};
  for (const auto& [cue, clip] : cues)
    if (cue == index && size_t(clip) < audioClips.size()) playSound(audioClips[size_t(clip)]);
}

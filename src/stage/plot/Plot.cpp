/*
 * Loads plots, plays their timelines and reports their end. Play leads through LoadAndPlay to
 * PlayPlot, and from there WatchEnd or the director's stopped event leads to OnComplete, which
 * tells the listeners and may destroy the plot. isInPlot spans all of this, and the routines test
 * it after waiting, so disabling a plot ends its run. Plots enter the manager's list when enabled
 * and leave it when disabled. The skip button just stops its directors, which can end a plot by
 * the same route.
 */
#include "stage/plot/Plot.h"

#include <memory>

#include "assets/LoadManager.h"
#include "assets/LoadProgressUI.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/sequence/sequencer.h"
#include "framework/components.h"
#include "stage/models/SkeletonExtension.h"
#include "stage/persons/loading.h"
#include "stage/plot/TalkBox.h"

DESCRIBE("Plot", Plot, void, plotID, plotAsset, plot, alwaysPlay, isAssetBundle, isLoadAsync, autoDestroy, isInPlot, DestroyPlot);
DESCRIBE("PlotManager", PlotManager, void);
DESCRIBE("ButtonSkip", ButtonSkip, void, directors, button, SkipType);

void Plot::onCreate() {
  if (!plot) return;
  director = plot->getBelow<PlayableDirector>();
  plot->setActive(false);
}

void Plot::onEnable() { PlotManager::I()->AddPlot(this); }

void Plot::onDisable() {
  if (PlotManager::IsValid()) PlotManager::I()->RemovePlot(this);
  isInPlot = false;
}

void Plot::onDestroy() {
  if (isAssetBundle) models::release(plotID);
}

// Returns whether the plot is still running when the call ends. If neither alwaysPlay nor
// condition allows it, the handlers are called at once and the result is false. isInPlot has to be
// set first, as OnComplete tells nobody without it.
bool Plot::Play(bool condition, Handler onCompleted) {
  isInPlot = true;
  // A copy for this run, so a caller can prevent the destruction without changing the setting.
  isAutoDestroy = autoDestroy;
  if (onCompleted) OnCompleted.add(std::move(onCompleted));
  if (alwaysPlay || condition) run(LoadAndPlay());
  else OnComplete();
  return isInPlot;
}

Routine Plot::LoadAndPlay() {
  // A bundle plot that still has its director is replayed without loading.
  if (!isAssetBundle || !director) {
    co_await LoadTemplate();
    if (!isInPlot) co_return;
    if (!plotAsset) co_return OnComplete();
    plot = instantiate(plotAsset, &object());
    director = plot->getBelow<PlayableDirector>();
  }
  plot->setActive(true);
  co_await LoadLinkedBundles(plot);
  const double since = loop.realTime;
  co_await SkeletonExtension::AwaitSkeletonInit(plot);
  logInfo(format("IEPlayPlot::AwaitSkeletonInit:::{0}", loop.realTime - since));
  if (isInPlot) PlayPlot();
}

Routine Plot::LoadTemplate() {
  if (!isAssetBundle) {
    if (isLoadAsync) co_await frame();
    plotAsset = LoadManager::LoadResources<SceneObject>(plotID);
    co_return;
  }
  // Shared with the callback, which may still come after this routine has been stopped. If it
  // brings null, the wait ends too, and LoadAndPlay completes without playing.
  const auto arrived = std::make_shared<bool>(false);
  const models::Fetched take{this, [this, arrived](const Ref<Object>& asset) {
                               plotAsset = cast<SceneObject>(asset);
                               *arrived = true;
                             }};
  models::fetch({plotID, GetAssetName(), plotID}, *Described<SceneObject>::type, take);
  while (!*arrived) co_await frame();
}

Routine Plot::LoadLinkedBundles(Ref<SceneObject> root) {
  BundleNames names;
  for (const Ref<AssetLink>& link : root->allBelow<AssetLink>(false)) std::ranges::copy(link->assetLink, std::back_inserter(names));
  if (names.empty()) co_return;
  const auto over = std::make_shared<bool>(false);
  // Success and failure both end the wait, so a bundle that fails to load does not hold up the
  // plot.
  const BundlesLoaded either{this, [over] { *over = true; }};
  const Ref<AssetBundleUpdate> load =
      LoadManager::LoadAssetBundle(names, {.group = plotID, .onCompleted = either, .onFailed = either, .runInBackground = true});
  if (const Ref<LoadProgressUI> screen = LoadManager::CreateInstance(true)->LoadSceneUI) screen->fetching = load;
  while (!*over) co_await frame();
}

void Plot::PlayPlot() {
  plotPlayed |= hasTimeline();
  OnPlay(this);
  if (!director) {
    logInfo("没有剧情动画可播放！");
    return OnCompleted(this);
  }
  // The listener is taken off before Stop, or stopping a running director would complete the plot
  // before it begins. This also keeps a replay from adding it twice.
  director->stopped.remove(this, &Plot::OnComplete);
  director->Stop();
  director->stopped.add(this, &Plot::OnComplete);
  // The last frame stays on screen should the timeline reach its end.
  director->extrapolationMode = DirectorWrapMode::Hold;
  director->Play();
  if (!anywhere) anywhere = hearTaps(&director->object(), {this, &Plot::leadOn});
  run(WatchEnd());
}

// Jumps to the next subtitle, or to the end.
void Plot::leadOn() {
  // At time 4, with subtitles at 7 and 9 and a duration of 20, next falls from 20 to 7. Taking the
  // minimum means the cues need not be sorted.
  double next = director->duration();
  for (const TimelineCue& cue : director->playableAsset->cues)
    if (cue.at >= director->time() && cue.sequence.find("Subtitle(") != std::string::npos) next = std::min<double>(next, cue.at);
  director->goOn(next);
}

// Ends half a second early, as a fade covers the rest.
Routine Plot::WatchEnd() {
  // A timeline of 10 seconds ends here at 9.5. The test after the loop skips plots that have ended
  // in another way meanwhile.
  do co_await frame(Phase::late);
  while (director && isInPlot && director->duration() - director->time() > .5);
  if (director && isInPlot) OnComplete();
}

void Plot::OnComplete() {
  // The handlers are moved out first, so each is told once, even if the steps below lead back
  // here. They run before isAutoDestroy is read and while isInPlot is still true, so they find the
  // plot intact.
  const Event<const Ref<Plot>&> completed(std::move(OnCompleted));
  if (isInPlot) completed(this);
  if (isAutoDestroy) DestroyPlot();
  isInPlot = false;
  OnPlay.clear();
}

// A second call finds plot null and does nothing. Clearing director makes the next Play load the
// plot again.
void Plot::DestroyPlot() {
  if (!plot) return;
  OnPlotDestroy(this);
  destroy(plot);
  if (isAssetBundle && plotAsset) models::release(plotID);
  plotAsset = plot = nullptr;
  director = nullptr;
}

// --- all plots

void PlotManager::onCreate() {
  if (CheckInstance()) keep(&object());
}

void PlotManager::AddPlot(const Ref<Plot>& plot) {
  if (plot && !std::ranges::count(plots, plot)) plots.push_back(plot);
}

Ref<Plot> PlotManager::GetPlot(const std::string& id) const {
  const auto found = std::ranges::find_if(plots, [&](const Ref<Plot>& one) { return one && one->plotID == id; });
  // An empty id finds nothing, even if a listed plot has none. Among equal ids the first one
  // listed wins.
  return id.empty() || found == plots.end() ? nullptr : *found;
}

Ref<Plot> PlotManager::GetOrCreatePlot(const std::string& id) {
  if (const Ref<Plot> listed = GetPlot(id)) return listed;
  // The new plot joins the list through its own onEnable, but can be found by id only once plotID
  // is set.
  const Ref<Plot> made = create("Plot_" + id)->add<Plot>();
  made->plotID = id;
  return made;
}

// Creates a plot only if its model exists. Otherwise one that is already listed can still be
// found.
Ref<Plot> PlotManager::GetPublishedPlot(const std::string& id) {
  if (skipStories) return nullptr;
  return models::exists(id) ? GetOrCreatePlot(id) : GetPlot(id);
}

Ref<Plot> PlotManager::playing() const {
  const auto found = std::ranges::find_if(plots, [](const Ref<Plot>& one) { return one && one->isInPlot; });
  return found == plots.end() ? nullptr : *found;
}

static bool playTownPlot(const Ref<Object>&, const std::string& id, Callback<> then) {
  const Ref<Plot> plot = PlotManager::I()->GetPublishedPlot(id);
  if (!plot) return false;
  // Added before the command starts, and gone after one run, since OnComplete empties the list.
  plot->OnCompleted.add(plot.get(), [then] { then(); });
  Sequencer::Play("PlayPlot(" + id + ",0,,)");
  return true;
}
static const Answer townsHavePlots{playPlot, playTownPlot};

// --- the skip button

void ButtonSkip::onCreate() {
  if (!button) button = object().get<Button>();
}

void ButtonSkip::onStart() {
  if (!directors.empty()) return;
  // Goes from the button up to the root and takes the director of each level that has one.
  for (Ref<SceneObject> above = &object(); above; above = above->parent())
    if (const Ref<PlayableDirector> found = above->get<PlayableDirector>()) directors.push_back(found);
}

void ButtonSkip::onEnable() { button->onClick.add(this, &ButtonSkip::skip); }

void ButtonSkip::onDisable() {
  if (button) button->onClick.remove(this, &ButtonSkip::skip);
}

void ButtonSkip::skip() {
  // After a click at 10.0 one at 10.3 is ignored and one at 10.5 counts. Ignored clicks do not
  // extend the pause.
  if (loop.realTime - lastClickTime < .5) return;
  lastClickTime = loop.realTime;
  for (const Ref<PlayableDirector>& director : directors) {
    if (!director) continue;
    director->extrapolationMode = SkipType;
    director->Stop();
  }
}

/*
 * Moves views between states by their names. A view that the manager already knows is moved at
 * once; otherwise requests collect in `underWay` under its name until `end` takes the entry out,
 * and either builds the view and moves it or runs the `givenUp` callbacks. `Fetching` watches the
 * same map to show the hourglass. Failed downloads that need the player's decision wait in
 * `refused`, and one answer settles them together.
 */
#include "ui/views/UIViewSwitcher.h"

#include <map>

#include "assets/LoadManager.h"
#include "assets/LoadProgressUI.h"
#include "assets/refusals.h"
#include "data/OpenFunc.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/interface/widgets.h"
#include "framework/DataPort.h"
#include "services/Language.h"
#include "ui/FuncPort.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/tips/TipPort.h"
#include "ui/views/Loader.h"
#include "ui/views/about.h"
#include "ui/views/asking.h"
#include "ui/views/templates.h"

DESCRIBE("UIViewSwitcher", UIViewSwitcher, void, viewName, targetState, toggleState, toggle, additional, queued, instant, load, parent,
         click);
DESCRIBE("UIViewDestroyer", UIViewDestroyer, void, state);

static void giveUpFor(const std::string& page);

static ViewMove moveOf(const Loading& how) { return {how.additional, how.queued, how.instant}; }
// Stores the data before looking for the view, so that it is there even if the view must still be
// loaded. `loaded` runs here only for a view that exists, before its state changes; null tells the
// caller that there is none.
static Ref<UIView> given(const std::string& viewName, const Loading& how) {
  if (how.data.given()) UIViewPipeline::Add(viewName, how.data);
  const Ref<UIView> view = UIViewManager::FindPanel(viewName);
  if (view) how.loaded(&view->object());
  return view;
}

void UIViewSwitcher::LoadToState(const std::string& viewName, ViewState target, Loading how) {
  // A reply that the player no longer waits for may still open popups and floats, but no page.
  if (target == ViewState::Show && isReplyGivenUp() && kindOfView(fileOfView(viewName)) == "page") return how.givenUp();
  if (const Ref<UIView> view = given(viewName, how)) {
    if (target == ViewState::Show) giveUpFor(viewName);
    if (how.parent) {
      view->object().setParent(how.parent, true);
      // The new parent decides where the view stands: y, z and scale are reset, and only x is left
      // as setParent made it.
      Pose& pose = view->object().local;
      pose.position.y = pose.position.z = 0;
      pose.scale = {1, 1, 1};
    }
    return UIViewManager::instance()->SetPanelState(view, target, moveOf(how));
  }
  FuncPort::OnBeforeOpenUI(viewName);
  UIViewLoader::Load(viewName, {std::move(how), false, target});
}

void UIViewSwitcher::LoadToggleState(const std::string& viewName, ViewState target, ViewState other, Loading how) {
  if (const Ref<UIView> view = given(viewName, how)) UIViewManager::instance()->TogglePanelState(view, target, other, moveOf(how));
  else UIViewLoader::Load(viewName, {std::move(how), true, target, other});
}
void UIViewSwitcher::SetState(const std::string& viewName, ViewState target, Loading how) {
  UIViewManager::instance()->SetPanelState(given(viewName, how), target, moveOf(how));
}
void UIViewSwitcher::ToggleState(const std::string& viewName, ViewState target, ViewState other, Loading how) {
  UIViewManager::instance()->TogglePanelState(given(viewName, how), target, other, moveOf(how));
}

void UIViewSwitcher::onCreate() { object().getOrAdd<Button>()->onClick.addOnce(this, &UIViewSwitcher::click); }
void UIViewSwitcher::click() {
  if (viewName.empty()) return;
  // Carries no data, so what the pipeline holds for this view stays as it is.
  const Loading how{.parent = parent, .additional = additional, .queued = queued, .instant = instant};
  if (const Ref<UIView> view = UIViewManager::FindPanel(viewName)) {
    if (toggle) UIViewManager::instance()->TogglePanelState(view, targetState, toggleState, moveOf(how));
    else UIViewManager::instance()->SetPanelState(view, targetState, moveOf(how));
  } else if (load) UIViewLoader::Load(viewName, {how, toggle, targetState, toggleState});
}

// --- loading

namespace {
// A view that is being loaded, one for each name. Later requests for it join: the last one decides where it goes, and all callbacks run.
struct LoadingView : Object {
  // In the order of the requests. `Load` adds one before it can call `end`, so `asked.back()` has
  // an element there.
  std::vector<UIViewLoader::How> asked;
  Ref<LoadingProgressInfo> shown;  // its part of the loading screen
  // Null until LoadAssetBundle has returned; `Fetching` checks for that.
  Ref<AssetBundleUpdate> update;   // the download of its file
  std::string kind;
  // When the present wait began. It starts again when a cancelled load is asked for once more or
  // the player has answered a refusal, so the delay of the hourglass counts afresh.
  double since = loop.realTime;
  // Lets `end` tell a parent that has gone meanwhile from one that was never given, as both are
  // null by then.
  bool isPlaced = false;     // a parent was given
  bool isAwaited = true;     // false: the player has cancelled it, or opened another page
  bool isExplained = false;  // the player is reading why it doesn't open
};
}  // namespace
static std::map<std::string, Ref<LoadingView>, std::less<>> underWay;
constexpr double untilHourglass = 1 / 3.;  // seconds

bool UIViewLoader::isUnderWay(std::string_view module) { return underWay.contains(module); }
// While the player reads why a download failed, the load counts as neither busy nor blocking, and
// the hourglass ignores it.
static bool isAwaited(const LoadingView& load) { return load.isAwaited && !load.isExplained; }
// The player didn't ask for such a view, so it blocks no taps and `giveUp` passes over it.
static bool comesByItself(const std::string& module, const LoadingView& load) {
  return load.kind == "float" || viewHas(module, "opens", "passing");
}
bool UIViewLoader::busy() {
  return std::ranges::any_of(underWay, [](const auto& each) { return isAwaited(*each.second); });
}
// Covers just the gap before the hourglass can appear: a load that began at 10.0 s blocks taps
// until about 10.33 s.
bool UIViewLoader::blocksTaps() {
  return std::ranges::any_of(underWay, [](const auto& each) {
    const auto& [module, load] = each;
    return isAwaited(*load) && !comesByItself(module, *load) && loop.realTime < load->since + untilHourglass;
  });
}
// Only marks the loads; their downloads go on, and `end` looks at the mark later. A second call
// returns false unless something was asked for in between.
bool UIViewLoader::giveUp() {
  bool waited = false;
  for (const auto& [module, load] : underWay) {
    if (comesByItself(module, *load)) continue;
    waited |= isAwaited(*load);
    load->isAwaited = false;
  }
  return waited;
}

// Cancels pages that were asked for before this one and still load.
static void giveUpFor(const std::string& page) {
  if (kindOfView(fileOfView(page)) != "page") return;
  // A page whose wait began at this very `loop.realTime` is kept, so pages requested together
  // don't cancel each other.
  for (const auto& [module, load] : underWay)
    if (module != page && load->kind == "page" && load->since < loop.realTime) load->isAwaited = false;
}

static Ref<LoadProgressUI> loadingScreen() { return LoadManager::IsValid() ? LoadManager::I()->LoadSceneUI : nullptr; }
static Ref<LoadingProgressInfo> beginLoadingScreen() {
  const Ref<LoadProgressUI> screen = loadingScreen();
  if (!screen) return nullptr;
  // `end` calls EndBegin to match this Begin, but only if `shown` is set. `Load` therefore comes
  // here only while the load has none.
  screen->Begin();
  const Ref<LoadingProgressInfo> shown = screen->AddHandle(LoadingProgressInfo::Custom, {}, {}, 100);
  screen->StartProgress();
  shown->SetCustomProgress(0, 80, 2);
  return shown;
}

// Opens a popup again for each further message, once the player has closed the one before.
static void tellRest(const std::string& module, const Ref<SceneObject>& popup, std::vector<Loading> rest) {
  const Ref<UIView> view = popup ? popup->get<UIView>() : nullptr;
  if (!view || rest.empty()) return;
  // Boxed because the callback stays registered: the first hide empties the shared list, and later
  // hides of the same popup find nothing to repeat.
  const auto left = make<Given<std::vector<Loading>>>(std::move(rest));
  view->stateTransform(ViewState::Hide).callAfterEnterState.add(forever(), [module, left] {
    if (left->value.empty()) return;
    std::vector<Loading> rest = std::exchange(left->value, {});
    Loading next = rest[0];
    rest.erase(rest.begin());
    // The request's own `loaded` has already run in `stand`, so its place is free for the step
    // that queues the others. With three messages, the first shows at once, the second after the
    // first is hidden, and the third after the second.
    next.loaded = {forever(), [module, rest](const Ref<SceneObject>& object) { tellRest(module, object, rest); }};
    const auto tellNext = [module, next] { UIViewSwitcher::LoadToState(module, ViewState::Show, next); };
    UIViewManager::instance()->after(.05, tellNext, Clock::real);  // once the first is gone, and its data, too
  });
}

// Gives a view the data of all requests that were made while it was loading. A page gets only the last.
static void tellAll(const std::string& module, const LoadingView& load, UIView& view) {
  std::vector<Loading> said;
  for (const UIViewLoader::How& each : load.asked)
    if (each.data.given()) said.push_back(each);
  if (load.kind == "page" || said.size() < 2) return;
  // Requests made through LoadToState have overwritten the same pipeline entry, so it now holds
  // the last message. The first is put back, and the others follow it.
  UIViewPipeline::Add(module, said[0].data);
  said.erase(said.begin());
  if (load.kind == "popup") return tellRest(module, &view.object(), said);
  // Emptied when the view is first shown, so showing it again doesn't repeat old messages.
  const auto left = make<Given<std::vector<Loading>>>(std::move(said));
  view.stateTransform(ViewState::Show).callAfterEnterState.add(&view, [module, left] {  // it has taken the first by now
    for (const Loading& each : std::exchange(left->value, {})) tellOpen(module, each.data);
  });
}

static void stand(const std::string& module, const LoadingView& load) {
  const UIViewLoader::How& how = load.asked.back();
  const Ref<SceneObject> original = viewTemplate(module);
  if (!original) return logError("there is no view " + module);
  const Ref<SceneObject> object = instantiate(original, how.parent);
  // The loop below knows the main view by this name; views nested inside it have other names.
  object->name = module;
  // Runs before AddViews, so the callbacks get the object before the manager moves its views.
  for (const UIViewLoader::How& each : load.asked) guarded("loaded", [&] { each.loaded(object); });
  const Ref<UIViewManager> manager = UIViewManager::instance();
  for (const Ref<UIView>& view : manager->AddViews(object)) {
    if (view->object().name != module) {
      // Nested main panels appear at once and hide no neighbours. Other nested views stay hidden,
      // as AddViews leaves them.
      if (view->isMainPanel) manager->SetPanelState(view, ViewState::Show, {.additional = true, .instant = true});
      continue;
    }
    tellAll(module, load, *view);
    if (how.toggle) manager->TogglePanelState(view, how.target, how.other, moveOf(how));
    else manager->SetPanelState(view, how.target, moveOf(how));
  }
}

static void end(const std::string& module, bool isThere) {
  const auto found = underWay.find(module);
  if (found == underWay.end()) return;
  const Ref<LoadingView> load = found->second;
  // Erased before the view is built or any callback runs: a callback that asks for this name again
  // then starts a new load instead of joining a finished one. A second `end` for the same load
  // finds nothing and returns.
  underWay.erase(found);
  const bool isLost = load->isPlaced && !load->asked.back().parent;  // its parent is gone
  // Being cancelled matters only for pages: a popup that the player stopped waiting for still
  // opens once its file is there.
  if (isThere && !isLost && (load->isAwaited || load->kind != "page")) stand(module, *load);
  else
    for (const UIViewLoader::How& each : load->asked) guarded("given up", [&] { each.givenUp(); });
  if (!load->shown) return;
  load->shown->SetCustomProgress(100);
  if (const Ref<LoadProgressUI> screen = loadingScreen()) screen->EndBegin();
}

// --- the hourglass

namespace {
class Fetching : public Component {
 public:
  void onUpdate() override {
    // The load that has waited longest decides what is shown. Floats don't count.
    const LoadingView* longest = nullptr;
    std::string name;
    for (const auto& [module, load] : underWay)
      if (isAwaited(*load) && load->update && load->kind != "float" && (!longest || load->since < longest->since)) {
        longest = load.get();
        name = module;
      }
    const double waits = longest ? loop.realTime - longest->since : 0;
    // For a load that began at 10.0 s, the hourglass appears after about 10.33 s and its text
    // after 12.5 s. If the load has its part of the loading screen, both wait until 12.5 s.
    LoaderUI::SetLoaderUIShowHide(waits > (longest && longest->shown ? patience : untilHourglass),
                                  waits > patience ? words(name, *longest->update) : "");
    // `Load` tests `sign` and creates the next one when it is needed.
    if (underWay.empty()) destroy(&object());
  }

 private:
  static constexpr double patience = 2.5;
  static std::string words(const std::string& module, const AssetBundleUpdate& update) {
    const std::string view = fileOfView(module);
    const auto function = OpenFunc::baseList.first([&](const Base_openFunc& row) { return row.viewName == view; });
    // Kilobytes are rounded up, so 1 byte reads as 1 KB and 1500 bytes as 2 KB. From 1048576 bytes
    // on, the size is given in MB.
    const auto size = [](int bytes) {
      return bytes < 1 << 20 ? text((bytes + 1023) / 1024) + " KB" : decimals(float(bytes) / (1 << 20), 1, 1) + " MB";
    };
    const std::string what = function ? function->name2 : say("Fetch/screen");
    return say("Fetch/under way", what, size(update.currentNetDownloadSize), size(update.totalNetDownloadSize));
  }
};
}  // namespace
DESCRIBE("Fetching", Fetching, void);

// --- failed downloads

static std::vector<Ref<AssetBundleUpdate>> refused;  // waiting for the player's decision
Question<void()> restartFromLaunch;

// Gives one answer to all refused downloads. Every wait starts again, so the time spent reading
// the question doesn't bring up the hourglass at once.
static void answerRefusals(bool tryAgain) {
  for (const auto& [module, load] : underWay) {
    load->isExplained = false;
    load->since = loop.realTime;
  }
  // The list is emptied before the loop, so a download that is refused again meanwhile starts a
  // new question and doesn't change the list being walked.
  for (const Ref<AssetBundleUpdate>& update : std::exchange(refused, {}))
    if (!update) continue;
    else if (!tryAgain) update->GiveUp();
    else {
      update->DownloadErrorNetWWWs();
      update->downloadNetErrorWWWs = true;
    }
}

// Says that a download has failed. A view can be cancelled, and a fight leads back to the town. For anything else that a loading screen
// needs, the player tries again or returns to the launch.
static void explainRefusal(bool isNewVersion, bool mayTryAgain = true) {
  const Ref<LoadProgressUI> screen = loadingScreen();
  // `needed` means that the player can't simply cancel. For a view, the buttons retry and give up;
  // for a needed download, they retry and restart. With a new version, the first button restarts,
  // and the cancel button gives up a view but is hidden if the download is needed.
  const bool isFight = isLoadFight(), needed = !mayTryAgain || (screen && screen->isInIEHandleProgress && !isFight);
  const bool canOnlyRestart = isNewVersion || !mayTryAgain;
  const Callback<> restart{forever(), [] { restartFromLaunch(); }};  // this also gives up the failed downloads
  const Ref<TipDialogVo> vo = make<TipDialogVo>();
  vo->isAnswer = true;
  vo->content = say(isNewVersion ? "Fetch/newVersion" : "Fetch/refused");
  // A text from `roomWanted` replaces the general one, and the last such text wins. A new version
  // goes first, as its message stays.
  for (const Ref<AssetBundleUpdate>& update : refused)
    if (const std::string room = update && !isNewVersion ? roomWanted(*update) : ""; !room.empty()) vo->content = room;
  vo->enterBtnName = say(canOnlyRestart ? "Fetch/enterAnew" : "Fetch/again");
  vo->onEnter = canOnlyRestart ? restart : Callback<>{forever(), [] { answerRefusals(true); }};
  vo->onCancel = needed ? restart : Callback<>{forever(), [] { answerRefusals(false); }};
  if (needed && !canOnlyRestart) vo->cancelBtnName = say("Fetch/enterAnew");
  if (isFight) vo->cancelBtnName = say("Fetch/toTown");
  vo->isHidCancel = needed && canOnlyRestart;
  vo->isClickBackClose = !needed;
  tip()->ViewDialogTop(vo);
}

static bool wants(const AssetBundleUpdate& update, const char* folder) {
  const auto lies = [&](const std::string& bundle) { return bundle.starts_with(folder); };
  return std::ranges::any_of(update.requestDict, [&](const auto& request) { return std::ranges::any_of(request.second, lies); });
}

// Counts as "no" for the downloads that still wait for an answer.
static const AtReentry asksNobody{[] { answerRefusals(false); }};
static const Answer hearsRefusals[]{
    {refusedByStore,
     [](AssetBundleUpdate& update) {
       const auto view = std::ranges::find_if(underWay, [&](const auto& each) { return each.second->update.get() == &update; });
       const Ref<LoadProgressUI> screen = loadingScreen();
       const bool isNeeded = screen && screen->isInIEHandleProgress;
       // Neither a view nor the loading screen waits for this download. Returning false leaves the
       // refusal to whoever reported it, true means that it is dealt with here, and "plot/" files
       // go on to the question below.
       if (view == underWay.end() && !isNeeded) {
         if (!update.runInBackground) return false;  // the launch asks the player itself
         // Doesn't ask the player: a film's black screen would cover the question.
         if (wants(update, "videoclips/")) {
           update.GiveUp();
           return true;
         }
         if (!wants(update, "plot/")) return false;  // the player isn't waiting for these files
       }
       if (view != underWay.end() && !view->second->isAwaited) {
         update.GiveUp();
         return true;
       }
       if (view != underWay.end()) view->second->isExplained = true;
       refused.push_back(&update);
       // Only the first refusal asks. If three downloads fail in a row, the second and third just
       // join the list and share the answer.
       if (refused.size() == 1) askForNewVersion({forever(), [](bool isNew) { explainRefusal(isNew); }});
       return true;
     }},
    {mustRestart,
     [] {
       askForNewVersion({forever(), [](bool isNew) { explainRefusal(isNew, false); }});
     }},
};

void UIViewLoader::Load(const std::string& module, How how) {
  giveUpFor(module);
  // Both are read early: `first` before the map gets its entry, `showsScreen` before `how` is
  // moved away.
  const bool first = !underWay.contains(module), showsScreen = how.isShowLoading;
  if (first) underWay[module] = make<LoadingView>();
  const Ref<LoadingView> load = underWay[module];
  load->kind = kindOfView(fileOfView(module));
  load->isPlaced = bool(how.parent);
  // A cancelled load that is asked for again is revived and its wait starts anew; one that is
  // still awaited keeps its start.
  if (!std::exchange(load->isAwaited, true)) load->since = loop.realTime;
  load->asked.push_back(std::move(how));
  if (showsScreen && !load->shown) load->shown = beginLoadingScreen();
  // Only the first request starts the download; a later one has joined by now.
  if (!first) return;
  const std::string group = fileOfView(module), bundle = "ui/views/" + lower(group);
  // Here the view is built within this call, so its callbacks have run when Load returns.
  if (!AssetBundleUpdate::IsInitialize || !AssetBundleManager::HashAssetBundle(bundle, true))
    return end(module, true);  // built from its class alone
  const Callback<const Ref<BundleRecord>&> open{forever(), [module](const Ref<BundleRecord>&) { end(module, true); }};
  const BundlesLoaded there{forever(), [=] { LoadManager::WhenOpen(bundle, open, {.group = group}); }},
      missing{forever(), [module] { end(module, false); }};
  // `load` is held by a local Ref, so this assignment is valid even if a callback has already
  // taken the entry out of the map.
  load->update = LoadManager::LoadAssetBundle(bundle, {.group = group, .onCompleted = there, .onFailed = missing, .runInBackground = true});
  static Ref<Fetching> sign;
  if (!sign) {
    sign = create("Fetching")->add<Fetching>();
    keep(Ref<SceneObject>(&sign->object()));
  }
}
void UIViewLoader::Unload(const std::string& module, bool isClear) {
  if (AssetBundleUpdate::IsInitialize) LoadManager::UnloadAssetBundleGroup({fileOfView(module)}, {.resourcesUnload = isClear});
}

// --- destroying closed views

void UIViewDestroyer::onCreate() {
  // `state` is read here, so it must be set before onCreate runs; a later change has no effect.
  if (const Ref<UIView> view = object().get<UIView>()) view->stateTransform(state).callAfterEnterState.addOnce(this, &UIViewDestroyer::end);
}
void UIViewDestroyer::end() {
  // Sent while the object still exists, so that its components can react before it is destroyed.
  object().send("ToDespawned");
  destroy(Ref<SceneObject>(&object()));
}

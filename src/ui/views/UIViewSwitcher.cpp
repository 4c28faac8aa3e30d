#include "ui/views/UIViewSwitcher.h"

#include <map>

#include "assets/LoadManager.h"
#include "assets/LoadProgressUI.h"
#include "engine/core/log.h"
#include "engine/interface/widgets.h"
#include "ui/FuncPort.h"
#include "ui/views/Loader.h"
#include "ui/views/templates.h"

DESCRIBE("UIViewSwitcher", UIViewSwitcher, void, viewName, targetState, toggleState, toggle, additional, queued, instant, load, parent,
         click);
DESCRIBE("UIViewDestroyer", UIViewDestroyer, void, state);

static ViewMove moveOf(const Loading& how) { return {how.additional, how.queued, how.instant}; }
static Ref<UIView> given(const std::string& viewName, const Loading& how) {
  if (how.data.given()) UIViewPipeline::Add(viewName, how.data);
  const Ref<UIView> view = UIViewManager::FindPanel(viewName);
  if (view) how.loaded(&view->object());
  return view;
}

void UIViewSwitcher::LoadToState(const std::string& viewName, ViewState target, Loading how) {
  if (const Ref<UIView> view = given(viewName, how)) {
    if (how.parent) {
      view->object().setParent(how.parent, true);
      Pose& pose = view->object().local;
      pose.position.y = pose.position.z = 0, pose.scale = {1, 1, 1};
    }
    UIViewManager::instance()->SetPanelState(view, target, moveOf(how));
    return LoaderUI::SetLoaderUIShowHide(false);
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
  const Loading how{.parent = parent, .additional = additional, .queued = queued, .instant = instant};
  if (const Ref<UIView> view = UIViewManager::FindPanel(viewName)) {
    if (toggle) UIViewManager::instance()->TogglePanelState(view, targetState, toggleState, moveOf(how));
    else UIViewManager::instance()->SetPanelState(view, targetState, moveOf(how));
  } else if (load) UIViewLoader::Load(viewName, {how, toggle, targetState, toggleState});
}

// --- loading

namespace {
// One of a name at a time: whoever asks again meanwhile joins, and decides where it goes. Everybody's callback runs.
struct LoadingView : Object {
  std::vector<UIViewLoader::How> asked;
  Ref<LoadingProgressInfo> shown;  // on the loading screen
};
}  // namespace
static std::map<std::string, Ref<LoadingView>, std::less<>> underWay;
bool UIViewLoader::busy() { return !underWay.empty(); }

static Ref<LoadProgressUI> loadingScreen() { return LoadManager::IsValid() ? LoadManager::I()->LoadSceneUI : nullptr; }
static Ref<LoadingProgressInfo> beginLoadingScreen() {
  const Ref<LoadProgressUI> screen = loadingScreen();
  if (!screen) return nullptr;
  screen->Begin();
  const Ref<LoadingProgressInfo> shown = screen->AddHandle(LoadingProgressInfo::Custom, {}, {}, 100);
  screen->StartProgress();
  shown->SetCustomProgress(0, 80, 2);
  return shown;
}

static void stand(const std::string& module, const LoadingView& load) {
  const UIViewLoader::How& how = load.asked.back();
  const Ref<SceneObject> original = viewTemplate(module);
  if (!original) return logError("there is no view " + module);
  const Ref<SceneObject> object = instantiate(original, how.parent);
  object->name = module;
  for (const UIViewLoader::How& each : load.asked) guarded("loaded", [&] { each.loaded(object); });
  const Ref<UIViewManager> manager = UIViewManager::instance();
  for (const Ref<UIView>& view : manager->AddViews(object)) {
    if (view->object().name != module) {
      if (view->isMainPanel) manager->SetPanelState(view, ViewState::Show, {.additional = true, .instant = true});
    } else if (how.toggle) manager->TogglePanelState(view, how.target, how.other, moveOf(how));
    else manager->SetPanelState(view, how.target, moveOf(how));
  }
}

static void arrived(const std::string& module) {
  const auto found = underWay.find(module);
  if (found == underWay.end()) return;
  const Ref<LoadingView> load = found->second;
  underWay.erase(found);
  stand(module, *load);
  if (load->shown) {
    load->shown->SetCustomProgress(100);
    if (const Ref<LoadProgressUI> screen = loadingScreen()) screen->EndBegin();
  }
  LoaderUI::SetLoaderUIShowHide(false);
}

void UIViewLoader::Load(const std::string& module, How how) {
  Ref<LoadingView>& load = underWay[module];
  const bool first = !load, showsScreen = how.isShowLoading;
  if (first) load = make<LoadingView>();
  load->asked.push_back(std::move(how));
  if (showsScreen && !load->shown) load->shown = beginLoadingScreen();
  if (!first) return;
  const std::string group = fileOfView(module), bundle = "ui/views/" + lower(group);
  if (!AssetBundleUpdate::IsInitialize || !AssetBundleManager::HashAssetBundle(bundle, true))
    return arrived(module);  // made of its class alone
  const Callback<const Ref<BundleRecord>&> open{forever(), [module](const Ref<BundleRecord>&) { arrived(module); }};
  const BundlesLoaded there{forever(), [=] { LoadManager::WhenOpen(bundle, open, {.group = group}); }},
      missing{forever(), [module] { arrived(module); }};
  LoadManager::LoadAssetBundle(bundle, {.group = group, .onCompleted = there, .onFailed = missing, .runInBackground = true});
}
void UIViewLoader::Unload(const std::string& module, bool isClear) {
  if (AssetBundleUpdate::IsInitialize) LoadManager::UnloadAssetBundleGroup({fileOfView(module)}, {.resourcesUnload = isClear});
}

// --- ending

void UIViewDestroyer::onCreate() {
  if (const Ref<UIView> view = object().get<UIView>()) view->stateTransform(state).callAfterEnterState.addOnce(this, &UIViewDestroyer::end);
}
void UIViewDestroyer::end() {
  object().send("ToDespawned");
  destroy(Ref<SceneObject>(&object()));
}

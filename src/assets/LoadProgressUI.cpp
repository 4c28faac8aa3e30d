/*
 * Drives a loading bar from a list of LoadingProgressInfo items and decides when its screen
 * appears, counts as seen and goes away. Callers add items with AddHandle and then call
 * StartProgress, which puts IEHandleProgress on loop.onMotion. Each step sums the items' progress
 * against their weights and moves the bar, and finish ends the run when the bar is full or the run
 * was cancelled. Begin and EndBegin enclose a phase in which a tiny item holds the bar below full.
 */
#include "assets/LoadProgressUI.h"

#include <algorithm>

#include "assets/AssetBundleUpdate.h"
#include "assets/package.h"
#include "engine/core/log.h"
#include "engine/draw/display.h"
#include "engine/draw/showing.h"
#include "engine/io/localisation.h"
#include "framework/EventSystemManager.h"
#include "framework/Util.h"
#include "services/Language.h"

DESCRIBE("LoadProgressUI", LoadProgressUI, AssetBundleMBController, showIcon, txtContent, ImgProgress, txtPro, txtFetched, hideLoadEffect,
         hideLoadObjs, lastLvShow, defaultImgUrl, timeForClosingUI, UnActive);

constexpr float hold = 0.00001f;  // weight of the begin phase: too small to see, but it keeps the bar from finishing
constexpr double moment = .1;     // in seconds

// --- LoadingProgressInfo

float LoadingProgressInfo::CurrentProcress() const {
  // An item whose load isn't set yet counts as 0, so it keeps the bar from filling.
  if (Type == Level) return levelAsync ? levelAsync->progress : 0;
  if (Type == Resources) return resourcesRequest ? resourcesRequest->progress : 0;
  return Type == Custom ? std::clamp(customProgress, 0.f, maxProgress) : 0;
}

void LoadingProgressInfo::SetCustomProgress(float value, float to, float seconds) {
  customProgress = std::max(value, customProgress);
  if (to > 0) {
    // The rise starts from the present value, and a target below the current one is ignored.
    fromProgress = customProgress;
    targetProgress = std::max(targetProgress, to);
    time = seconds;
  } else if (customProgress > targetProgress) fromProgress = targetProgress = time = -1;
}

void LoadingProgressInfo::Update(LoadProgressUI& screen) {
  if (isDone) return;
  if (Type == Custom && targetProgress > 0) {
    // Rising from 0.2 to 0.8 in 3 seconds makes 0.2 a second, so a frame of 0.1 seconds adds 0.02.
    // Without a time it jumps to the target.
    customProgress =
        time > 0 ? std::min(customProgress + (targetProgress - fromProgress) / time * loop.delta, targetProgress) : targetProgress;
    if (std::abs(customProgress - targetProgress) < 1e-6f) {
      customProgress = targetProgress;
      fromProgress = targetProgress = time = -1;
    }
  }
  const float part = Type == Custom ? CurrentProcress() / maxProgress : CurrentProcress();
  // part was taken before this call, so progress that onUpdate sets can complete the item only at
  // the next Update.
  onUpdate(screen, *this);
  if (part < 1) return;
  // The item is marked done and its callbacks are taken out before the last call, so completion is
  // told once even if that call leads back here.
  isDone = true;
  const Told last = std::exchange(onCompleted, {});
  onUpdate = {};
  last(screen, *this);
}

// --- the screen

Ref<LoadProgressUI> LoadProgressUI::Create(const std::string& name) {
  const Ref<LoadedAssetBundle> bundle =
      AssetBundleManager::GetLoadedAssetBundle(AssetBundleManager::RemapVariantName("loadmanager/resources"), true);
  const auto original = bundle ? cast<SceneObject>(bundle->GetAsset(name, Described<SceneObject>::type)) : nullptr;
  if (!original) {
    logError("loadmanager/resources has no " + name);
    return nullptr;
  }
  original->setActive(false);
  const Ref<SceneObject> screen = instantiate(original);
  keep(screen);
  return screen->get<LoadProgressUI>();
}

Ref<LoadingProgressInfo> LoadProgressUI::AddHandle(LoadingProgressInfo::ProgressType type, LoadingProgressInfo::Told onUpdate,
                                                   LoadingProgressInfo::Told onCompleted, float maxProgress) {
  const auto handle = make<LoadingProgressInfo>();
  handle->Type = type;
  handle->onUpdate = std::move(onUpdate);
  handle->onCompleted = std::move(onCompleted);
  handle->maxProgress = maxProgress;
  progressHandlesList.push_back(handle);
  return handle;
}

bool LoadProgressUI::StartProgress(Callback<LoadProgressUI&, float> updated, Callback<LoadProgressUI&> completed, float delay) {
  uiDelay = delay;
  // A running bar keeps its callbacks, but it takes the new delay, and items added before this
  // call join its run.
  if (isInIEHandleProgress) return false;
  EventSystemManager::Clear();
  onUpdated = std::move(updated);
  onCompleted = std::move(completed);
  isInIEHandleProgress = true;
  startProgressTime = loop.realTime;
  cancelled = progressHandlesList.empty();
  loop.onMotion.addOnce(this, &LoadProgressUI::IEHandleProgress);
  // The first step runs at once: with an empty list, or with items that are all complete, the run
  // ends here and the result is false.
  IEHandleProgress();
  return isInIEHandleProgress;
}

void LoadProgressUI::IEHandleProgress() {
  if (cancelled) return finish();
  // A delay of -1 shows the screen in the first step; with 0.5, a load that ends sooner doesn't
  // bring it up.
  if (ProgressTime() >= uiDelay && !object().activeSelf()) SetActive(true);
  float weight = 0, done = 0;
  // This walks a copy, as the callbacks may add items or clear the list.
  for (const auto& handle : std::vector<Ref<LoadingProgressInfo>>(progressHandlesList)) {
    weight += handle->Type == LoadingProgressInfo::Custom ? handle->maxProgress : 1;
    done += handle->CurrentProcress();
    guarded("progress", [&] { handle->Update(*this); });
  }
  if (weight <= 0) return finish();
  const float part = std::clamp(done / weight, 0.f, 1.f);
  SetCurrentProgress(part);
  onUpdated(*this, part);
  // Exact equality works because full items add the same numbers in the same order to both sums.
  // In the begin phase one complete scene gives 1 / 1.00001, about 0.99999, so the bar goes on.
  if (part != 1) return;
  const auto last = std::exchange(onCompleted, {});
  guarded("progress", [&] { last(*this); });
  finish();
}

void LoadProgressUI::finish() {
  loop.onMotion.remove(this, &LoadProgressUI::IEHandleProgress);
  progressHandlesList.clear();
  cancelled = isInIEHandleProgress = m_begin = endBegin = false;
  onUpdated = {};
  onCompleted = {};
  fetching = nullptr;
  if (!object().activeSelf()) return;
  // UnActive sets this delay back to 0, so it holds for one closing only.
  if (timeForClosingUI > 0) after(timeForClosingUI, &LoadProgressUI::UnActive, Clock::real);
  else object().setActive(false);
}

void LoadProgressUI::Begin() {
  if (m_begin) return;
  m_begin = true;
  endBegin = false;
  // A closing still pending from the last run would hide the screen during this one.
  cancel(&LoadProgressUI::UnActive);
  // The list is cleared so that the holding item comes first, because EndBegin fills the item at
  // index 0.
  progressHandlesList.clear();
  AddHandle(LoadingProgressInfo::Custom, {}, {}, hold);
  SetCurrentProgress(0);
}

void LoadProgressUI::EndBegin(const Ref<SceneObject>& parent) {
  if (!m_begin || endBegin) return;
  m_begin = false;
  endBegin = true;
  if (!progressHandlesList.empty()) progressHandlesList[0]->SetCustomProgress(hold);
  if (parent) object().setParent(parent);
}

void LoadProgressUI::SetCurrentProgress(float progress) {
  setPart(ImgProgress, std::clamp(progress, 0.f, 1.f));
  setText(txtPro, decimals(progress * 100, 0) + "%");
  // Any change counts as movement. More than two seconds without one bring up the wait text,
  // unless download amounts are shown instead.
  if (std::exchange(shownProgress, progress) != progress) lastMove = loop.realTime;
  constexpr int worthTelling = 1 << 16;  // bytes: less than 0.06M isn't worth showing
  const bool fetches = fetching && fetching->isInNetDoloading && fetching->totalNetDownloadSize > worthTelling && ProgressTime() > 2;
  const bool stands = loop.realTime - lastMove > 2;
  setText(txtFetched, fetches ? Language::GetCover(118) + " " + fetching->netAmounts() : stands ? term("Cover/wait") : "");
}

void LoadProgressUI::SetActive(bool on, float progress) {
  object().setActive(on);
  if (progress != -1) SetCurrentProgress(progress);
}

void LoadProgressUI::UnActive() {
  object().setActive(false);
  timeForClosingUI = 0;
}

// --- picture and tip

void LoadProgressUI::SetIconImg(const std::string& url) {
  if (url.empty() || !showIcon) return;
  imgUrl = url;
  setPicture(showIcon, "Textures/Loading/" + url);
}

void LoadProgressUI::SetLoadInfo(const std::string& info) {
  if (info.empty() || !txtContent) return;
  loadInfo = info;
  setText(txtContent, info);
}

void LoadProgressUI::onEnable() {
  ++shown;
  enabledAt = loop.realTime;
  if (showIcon && !defaultImgUrl.empty() && imgUrl.empty()) {
    // The comparison counts as 1 or 0: with 5 pictures and lastLvShow at 9, level 9 picks from
    // indices 0 to 3 and level 10 from 0 to 4.
    const int index = randomBelow(int(defaultImgUrl.size()) - (RoleLv <= lastLvShow));
    SetRawImageBundleTexture(showIcon, "icon/loading", defaultImgUrl[size_t(index)], acSetIconText);
  }
  // The text for the first fight is used once and beats one from SetLoadInfo, which in turn beats
  // a random tip.
  if (std::exchange(isFirstLoadFight, false)) setText(txtContent, Language::GetCover(167));
  else if (loadInfo.empty()) setText(txtContent, loadTip.empty() ? "" : loadTip[size_t(randomBelow(int(loadTip.size())))]);
  ProcessHideObject();
}

// The display keeps the last frame until this screen's picture has loaded, for at most a second.
void LoadProgressUI::onLate() {
  if (isSeen()) return;
  constexpr double patience = 1;
  const bool isComing = (showIcon && showIcon->picture.empty()) || (display && display->pictures.busy());
  // Each waiting frame moves stillUntil to 0.1 seconds ahead, so if the pictures are in 0.4
  // seconds after enabling, the screen counts as seen at about 0.5.
  if (isComing && loop.realTime - enabledAt < patience) stillUntil = std::max(stillUntil, loop.realTime + moment);
  if (loop.realTime >= stillUntil) seenSince = loop.realTime;
}

// The display keeps the last frame a moment longer, as a battle's wagon and bars appear a little after its field.
void LoadProgressUI::onDisable() {
  --shown;
  if (isSeen()) stillUntil = std::max(stillUntil, loop.realTime + moment);
  seenSince = -1;
  // Cleared so that the next showing chooses a picture and a tip again.
  imgUrl = loadInfo = "";
}
void LoadProgressUI::onDestroy() {
  // The loop must not call a screen that is gone.
  loop.onMotion.remove(this, &LoadProgressUI::IEHandleProgress);
  AssetBundleMBController::onDestroy();
}

void LoadProgressUI::ProcessHideObject() {
  show(hideLoadEffect, !showLoad);
  for (const auto& one : hideLoadObjs) show(one, showLoad);
}

void LoadProgressUI::LoaderEndLoginOut() {
  if (endBegin) LoadManager::LoadLevelAsync(0, {});
}

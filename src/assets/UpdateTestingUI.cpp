/*
 * Draws the update screen and the offer of a new package. The screen's coroutines move no data
 * themselves: once a frame they read counters and flags of an AssetBundleUpdate and write them
 * into the widgets. WaitClick leaves the player's answer in downloadNetworkYes, which the button
 * handlers reach through the stored owner. Copying and downloading share the same labels and bar,
 * so both coroutines set the headings and tips anew. The package offer keeps the server's reply
 * and, when closed, hands its address to the update.
 */
#include "assets/UpdateTestingUI.h"

#include <cmath>

#include "assets/LoadManager.h"
#include "assets/package.h"
#include "assets/packageOffer.h"
#include "engine/core/log.h"
#include "engine/draw/window.h"
#include "engine/io/device.h"
#include "engine/io/localisation.h"
#include "framework/GlobalData.h"
#include "framework/Util.h"
#include "services/Language.h"

DESCRIBE("UpdateTestingUI", UpdateTestingUI, void, showIcon, downloadTip1, downloadTip2, tip1, downloadTipInfo, tip2, txtContent, tip0,
         downloadProgress, tip0Text, downloadInfo, cacheDownTip, txtVersion, txtYes, txtNo, updateRoot, hideLoadEffect, hideLoadObjs,
         isShowTip2, ClickYes, ClickCancel);
DESCRIBE("UpdataPackageUI", UpdataPackageUI, void, update, txtTitle, txtCont, btnClose, OnClickUpdata, OnClickClose);

constexpr float mega = 1024 * 1024;

// --- creation

static Ref<ITestingUI> createTesting(const std::string& name) {
  const Ref<LoadedAssetBundle> package = packaged();
  // Null if there is no package or it lacks this prefab, so callers have to check the result, as
  // CreateYesUI does.
  const auto original =
      package ? cast<SceneObject>(package->GetAsset("Prefabs/UpdateTesting/" + name, Described<SceneObject>::type)) : nullptr;
  return original ? instantiate(original)->get<UpdateTestingUI>() : nullptr;
}
Ref<ITestingUI> UpdateTestingUI::CreateTestingStreamingAssetUI() { return createTesting("UpdateTestingStreamingAssetUI"); }
Ref<ITestingUI> UpdateTestingUI::CreateTestingNetAssetUI() { return createTesting("UpdateTestingNetAssetUI"); }

static Routine CreateYesUI(Ref<AssetBundleUpdate> update) {
  if (!update->testingNetAssetUI) {
    // Set before WaitClick runs, so that it finds the answer given and skips the question. If the
    // update already has a screen, the flag stays as it is and WaitClick may still ask.
    update->downloadNetworkYes = true;
    update->testingNetAssetUI = UpdateTestingUI::CreateTestingNetAssetUI();
  }
  if (!update->testingNetAssetUI) co_return;
  Routine question = update->testingNetAssetUI->WaitClick(update);
  co_await std::move(question);
}
DownloadQuestion UpdateTestingUI::CreateYesDownloadRequestUI(bool downloadYes) {
  return downloadYes ? DownloadQuestion(CreateYesUI) : nullptr;
}

void UpdateTestingUI::onCreate() {
  instance = this;
  if (!imgUrl.empty()) setPicture(showIcon, "Textures/Loading/" + imgUrl[size_t(randomBelow(int(imgUrl.size())))]);
  every(1, &UpdateTestingUI::showIconTime, 0, Clock::real);
  setText(txtYes, term("Cover/fetch"));
  setText(txtNo, Language::GetCover(95));
  setText(txtVersion, format("{0}{1}({2})", Language::GetCover(47), device().version(), GlobalData::I()->channelID()));
}

void UpdateTestingUI::onEnable() {
  show(cacheDownTip, false);
  ProcessHideObject();
}

void UpdateTestingUI::onDestroy() {
  // A newer screen may have taken this place in onCreate, and its entry has to stay.
  if (instance == this) instance = nullptr;
}

// Called every second. Changes the picture after ten seconds, then every five.
void UpdateTestingUI::showIconTime() {
  // The counter starts at 10: nine calls return here and the tenth changes the picture. An empty
  // list returns first, so the modulo below never divides by zero.
  if (!showIcon || imgUrl.empty() || --curShowTime > 0) return;
  curShowTime = 5;
  curShowIconIndex = (curShowIconIndex + 1) % int(imgUrl.size());
  setPicture(showIcon, "Textures/Loading/" + imgUrl[size_t(curShowIconIndex)]);
}

// With hideLoad both are hidden; otherwise showLoad decides between hideLoadObjs and
// hideLoadEffect. The values used are kept, so that the download loops notice when the static
// flags change.
void UpdateTestingUI::ProcessHideObject() {
  seenHide = hideLoad;
  seenShow = showLoad;
  show(hideLoadEffect, !hideLoad && !showLoad);
  for (const auto& one : hideLoadObjs) show(one, !hideLoad && showLoad);
}

void UpdateTestingUI::open(const Ref<SceneObject>& tip) {
  if (!tip || tip->activeSelf()) return;
  tip->setActive(true);
  onShowHideChanged();
}

// --- asking before a large download

static float megabytesToFetch(const AssetBundleUpdate& update) { return float(update.newDownloadFromNetworkSize) / mega; }
// Exactly 10 MB passes without a question: 10485760 bytes give 10, which isn't above 10, while
// 15728640 give 15.
bool UpdateTestingUI::IsToBeAsked(const AssetBundleUpdate& update) {
  const std::string network = device().network();
  return network != "wifi" && network != "none" && megabytesToFetch(update) > 10;
}

// Doesn't wait if the answer is already yes or the download needs no question. Otherwise it looks
// at isClick at the end of each frame until a button handler has set it.
Routine UpdateTestingUI::WaitClick(Ref<AssetBundleUpdate> asking) {
  show(updateRoot, true);
  owner = asking;
  object().setActive(true);
  show(tip0, false);
  show(tip2, false);
  if (!owner->downloadNetworkYes) {
    if (IsToBeAsked(*owner)) {
      open(tip1);
      const std::string values[] = {decimals(megabytesToFetch(*owner), 2)};
      setText(downloadTipInfo, Language::GetCover(144, values));
      while (!isClick) co_await frame(Phase::end);
    } else owner->downloadNetworkYes = true;
  }
  show(tip1, false);
  if (isShowTip2) open(tip2);
  if (owner->downloadNetworkYes) showPart(0);
  else {
    // Cleared before the screen goes, so that the update doesn't keep a destroyed one and
    // CreateYesUI makes a new one next time.
    owner->testingNetAssetUI = nullptr;
    destroy(Ref<SceneObject>(&object()));
  }
}

void UpdateTestingUI::ClickYes() {
  if (owner) owner->downloadNetworkYes = true;
  isClick = true;
  OnClickYes();
}

void UpdateTestingUI::ClickCancel() {
  if (owner) owner->downloadNetworkYes = false;
  isClick = true;
  quitGame();
}

// --- progress

void UpdateTestingUI::showPart(float part) { setPart(downloadProgress, part); }
static std::string percent(float part) { return decimals(part * 100, 2, 2) + "%"; }
static float cutPercent(float part) { return std::trunc(part * 10000) / 100; }  // rounded down: only a finished download shows 100 %

Routine UpdateTestingUI::DownloadStreamingAsset(Ref<AssetBundleUpdate> of) {
  show(updateRoot, true);
  setText(downloadTip1, Language::GetCover(173));
  setText(downloadTip2, Language::GetCover(174));
  show(tip1, false);
  show(tip2, false);
  object().setActive(true);
  of->isInStreamingDoloading ? open(tip0) : show(tip0, false);
  ProcessHideObject();
  while (of && (of->isInStreamingDoloading || !of->streaming.waiting.empty())) {
    if (seenHide != hideLoad || seenShow != showLoad) ProcessHideObject();
    // Uses bytes if totalDownloadSize is set: 1024 of 4096 give 0.25. That total also covers the
    // download, so the bar isn't full after copying if one follows. At the default of -1 it counts
    // files: 3 of 12 give 0.25, and an empty list gives 0.
    const float part = totalDownloadSize >= 1 ? float(of->streamingCurrentDownloadSize) / float(totalDownloadSize)
                       : of->streaming.sizes.empty()
                           ? 0
                           : std::clamp(float(of->streaming.completed.size()) / float(of->streaming.sizes.size()), 0.f, 1.f);
    setText(tip0Text, percent(part));
    setText(downloadInfo, decimals(cutPercent(part), 2, 2) + "%");
    ViewLoadTxt(*of);
    showPart(part);
    co_await frame(Phase::end);
  }
}

Routine UpdateTestingUI::DownloadNetAsset(Ref<AssetBundleUpdate> of) {
  show(updateRoot, true);
  object().setActive(true);
  setText(downloadTip1, Language::GetCover(175));
  setText(downloadTip2, "");
  show(tip1, false);
  show(tip0, true);
  ProcessHideObject();
  co_await frame(Phase::end);  // by then the caller has set isInNetDoloading
  if (of && of->isInNetDoloading && isShowTip2) open(tip2);
  while (of && (of->isInNetDoloading || !of->net.waiting.empty())) {
    if (seenHide != hideLoad || seenShow != showLoad) ProcessHideObject();
    // With one bar for both, the bytes copied earlier are added: 2048 copied and 1024 downloaded
    // out of 8192 give 0.375, shown as 37.5 % and 3K/8K. A total of 0 gives 0 instead of a
    // division by zero.
    const bool both = totalDownloadSize >= 1;
    const int done = of->currentNetDownloadSize + (both ? currentDownloadSize : 0),
              total = both ? totalDownloadSize : of->totalNetDownloadSize;
    const float part = total > 0 ? float(done) / float(total) : 0;
    setText(downloadInfo,
            format("{0}：{1}% ({2}K/{3}K)", Language::GetCover(153), decimals(cutPercent(part), 2, 2), done / 1024, total / 1024));
    if (of->netProgress < lastNetProgress) logInfo(format("进度异常>>>>>> 当前:::{0}   上一次:::{1}", of->netProgress, lastNetProgress));
    lastNetProgress = of->netProgress;
    setText(tip0Text, percent(of->netProgress));
    ViewLoadTxt(*of);
    showPart(of->netProgress);
    co_await frame(Phase::end);
  }
}

void UpdateTestingUI::ViewLoadTxt(const AssetBundleUpdate& of) {
  // Copying goes first: its text stays until its byte count reaches the total. Two zeros count as
  // finished.
  if (of.streamingTotalDownloadSize != of.streamingCurrentDownloadSize) setText(txtContent, Language::GetCover(121));
  else if (of.totalNetDownloadSize) setText(txtContent, Language::GetCover(118) + "\n" + of.netAmounts());
  else setText(txtContent, "");
}

// Shows moving dots while bundles are opened from the cache.
void UpdateTestingUI::ViewCacheDownloadInfo(Ref<AssetBundleUpdate> of) {
  show(updateRoot, false);
  if (!cacheDownTip) return;
  of->OnDownloadCompleted.add(this, [this] { cancel(&UpdateTestingUI::cacheDots); });
  // The object has to be active by now, as onEnable would hide this text again.
  show(cacheDownTip, true);
  dots = 0;
  every(.5, &UpdateTestingUI::cacheDots, 0, Clock::real);
}
void UpdateTestingUI::cacheDots() { setText(cacheDownTip, Language::GetCover(183) + std::string(size_t(dots++ % 3 + 1), '.')); }

void UpdateTestingUI::HideUI() {
  object().setActive(false);
  // The tips are switched off themselves, too. Otherwise open() would find them active next time
  // and raise no event.
  for (const auto& tip : {tip0, tip1, tip2}) show(tip, false);
}

// --- a new package

Question<void(const std::string&)> downloadPackage;

void UpdataPackageUI::onCreate() {
  setText(txtTitle, "");
  setText(txtCont, "");
}

void UpdataPackageUI::onStart() {
  // Until now SetData only stored the reply; from here on it draws at once.
  isAwake = false;
  UpdateUI();
}

void UpdataPackageUI::SetData(const Ref<DownloadURLResponse>& reply) {
  vo = reply;
  if (!isAwake) UpdateUI();
}

void UpdataPackageUI::UpdateUI() {
  if (!vo) return;
  // Kept only once: after the first move the parent is the front canvas, and a second reply would
  // store that instead.
  if (!oldParent) oldParent = object().parent();
  if (const Ref<SceneObject> front = loop.findTagged("CanvasFront")) object().setParent(front);
  show(btnClose, vo->ignoreBtn == 1);
  setText(txtTitle, vo->title);
  setText(txtCont, vo->content);
}

void UpdataPackageUI::OnClickUpdata() {
  logInfo(format("vo.tipUp{0}  {1}", vo->tipUp, vo->urlUp));
  if (vo->tipUp != 1) return;
  if (vo->urlUp.ends_with(".apk")) downloadPackage(vo->urlUp);
  else device().open(vo->urlUp);  // a page of the app store
}

void UpdataPackageUI::OnClickClose() {
  if (update) update->ResetInit(AssetBundleManager::ActiveVariants, vo->url);
  object().setParent(oldParent);
  object().setActive(false);
}

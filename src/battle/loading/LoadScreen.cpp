/*
 * Raises the battle's loading screen and unloads the town behind it. SetLoadUI may choose a screen
 * beforehand; otherwise RaiseLoadUI takes the load manager's own.
 */
#include "battle/loading/LoadScreen.h"

#include "assets/AssetBundleUpdate.h"
#include "assets/LoadProgressUI.h"
#include "ui/views/UISceneLoader.h"

Routine LoadScreen::RaiseLoadUI() {
  if (!loadProgressUI) loadProgressUI = LoadManager::CreateInstance(true)->LoadSceneUI;
  // A screen that has begun and has its progress entry isn't started twice.
  if (!loadProgressUI || (loadProgressUI->begin() && loadProgressInfo)) co_return;
  loadProgressUI->Begin();
  loadProgressInfo = loadProgressUI->AddHandle(LoadingProgressInfo::Custom, {}, {}, 100);
  loadProgressUI->StartProgress();
  co_await frame();
}

static void letTheTownGo() {
  UISceneLoader::UnloadAssetBundleGroup();
  LoadManager::UnloadAllEmptyGroupAssetBundle({.resourcesUnload = true});
}

Routine LoadScreen::StartAsyncLoadUI() {
  co_await RaiseLoadUI();
  // The town goes when the progress entry completes, or at once if there is no screen to wait for.
  if (loadProgressInfo) loadProgressInfo->onCompleted = {forever(), [] { letTheTownGo(); }};
  else letTheTownGo();
}

void LoadScreen::SetLoadUI(const std::string& url) {
  if (url.empty()) return;
  // A reference into the dictionary, so a screen created here is found there next time. If
  // creation fails, the screen chosen before stays.
  Ref<LoadProgressUI>& screen = LoadManager::CreateInstance(true)->LoadUiDic[url];
  if (!screen) screen = LoadProgressUI::Create(url);
  if (screen) loadProgressUI = screen;
}

void LoadScreen::CheckNetWorkDownload(const Ref<AssetBundleUpdate>& update) { networkDownload |= update && update->networkDownload; }

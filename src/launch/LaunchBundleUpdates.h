// Decides what to download at launch, asks before a large download over mobile data, reports errors, and loads what the login needs.
#pragma once
#include "assets/UpdateTestingUI.h"

class Launch;
class LaunchAnimation;

class LaunchBundleUpdates : public BaseISingleton<LaunchBundleUpdates> {
 public:
  static inline Event<> OnDownloadCompleted;  // everything is downloaded

  Ref<LaunchAnimation> launchAnimation;
  Ref<AssetBundleUpdate> updateTesting;
  Ref<UpdataPackageUI> updatePackageUI;  // the offer of a new package
  std::string Error;                     // the last error that the player has read
  BundleNames reques;

  bool IsOK() const { return isInitAssetOk && isLoginAssetOk; }
  void StartCheckUpdate();
  void DoUpdate(bool showError);
  void StartLoadAssets();
  void Fail();  // reports that the new files can't be used

  void onStart() override { Attach(); }
  void onLate() override;
  void onDestroy() override;

 private:
  void Attach();
  void EndAssetUpdateCheck();
  void ShowProgress();
  void OnCompleted(AssetBundleUpdate& update, const BundleNames& names, const std::string& key);
  void OnCancelled(AssetBundleUpdate& update, const BundleNames& names, const std::string& key);
  void OnNetError(AssetBundleUpdate& update);
  void HandOver();
  void Reconnect();
  void askForMakers();
  Routine CheckAgain();
  void Tip(bool on);
  std::string updateTestingKey;
  bool isInitAssetOk = false, isLoginAssetOk = false, isShowUpdataView = false, showConnectionTip = false;
  int checks = 0, renewals = 0;
};

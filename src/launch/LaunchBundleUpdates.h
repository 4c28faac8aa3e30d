// Decides what the launch fetches, asks before it is much over mobile data, tells what went wrong, and makes the game ready with what came.
#pragma once
#include "assets/UpdateTestingUI.h"

class Launch;
class LaunchAnimation;

class LaunchBundleUpdates : public BaseISingleton<LaunchBundleUpdates> {
 public:
  static inline Event<> OnDownloadCompleted;  // after everything that the update brought

  Ref<LaunchAnimation> launchAnimation;
  Ref<AssetBundleUpdate> updateTesting;
  Ref<UpdataPackageUI> updatePackageUI;  // the offer of a new package
  std::string Error;                     // what the player was told last
  BundleNames reques;

  bool IsOK() const { return isInitAssetOk && isLoginAssetOk; }
  void StartCheckUpdate();
  void DoUpdate(bool showError);
  void StartLoadAssets();
  void Fail();  // what it brought can't be used: it begins anew, twice by itself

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

// The screen that the player sees during an update, and the offer of a new package.
#pragma once
#include "assets/AssetBundleUpdate.h"
#include "engine/interface/widgets.h"

class UpdateTestingUI : public ITestingUI {
 public:
  static Ref<ITestingUI> CreateTestingStreamingAssetUI();
  static Ref<ITestingUI> CreateTestingNetAssetUI();
  static DownloadQuestion CreateYesDownloadRequestUI(bool downloadYes);  // shows the download screen without asking
  static bool IsToBeAsked(const AssetBundleUpdate& update);              // true for a large download that doesn't go over Wi-Fi
  // hideLoad: shows only the bar. showLoad: shows hideLoadObjs instead of hideLoadEffect.
  static inline bool hideLoad = false, showLoad = true;
  static inline Ref<UpdateTestingUI> instance;  // the latest screen
  static inline Event<> onShowHideChanged;
  static inline Callback<> OnClickYes;

  Routine WaitClick(Ref<AssetBundleUpdate> owner) override;
  Routine DownloadNetAsset(Ref<AssetBundleUpdate> owner) override;
  Routine DownloadStreamingAsset(Ref<AssetBundleUpdate> owner) override;
  void ViewCacheDownloadInfo(Ref<AssetBundleUpdate> owner) override;
  void HideUI() override;
  void ClickYes();
  void ClickCancel();

  bool isShowTip2 = true;
  // For one bar over copying and downloading: the bytes of both, and those that were copied before the download.
  int totalDownloadSize = -1, currentDownloadSize = 0;
  std::vector<std::string> imgUrl{"update1", "update2", "update3", "update4"};

  Ref<Image> showIcon;
  Ref<SceneObject> updateRoot, tip0, tip1, tip2;  // tip0: progress, tip1: question, tip2: notice
  Ref<Text> downloadTip1, downloadTip2, downloadInfo, tip0Text, txtContent, downloadTipInfo, cacheDownTip, txtVersion, txtYes, txtNo;
  Ref<Slider> downloadProgress;
  Ref<SceneObject> hideLoadEffect;
  std::vector<Ref<SceneObject>> hideLoadObjs;

  void onCreate() override;
  void onEnable() override;
  void onDestroy() override;

 private:
  void ProcessHideObject();
  void showIconTime();
  void ViewLoadTxt(const AssetBundleUpdate& owner);
  void showPart(float part);
  void open(const Ref<SceneObject>& tip);
  void cacheDots();
  Ref<AssetBundleUpdate> owner;
  bool isClick = false, seenHide = false, seenShow = true;
  int curShowIconIndex = 0, curShowTime = 10, dots = 0;
  float lastNetProgress = 0;
};

// The offer of a new package of the game. The server can send it when the update asks where the bundles are.
class UpdataPackageUI : public Component {
 public:
  void SetData(const Ref<DownloadURLResponse>& reply);
  void OnClickUpdata();
  void OnClickClose();  // continues with the installed version

  Ref<AssetBundleUpdate> update;
  Ref<Text> txtTitle, txtCont;
  Ref<SceneObject> btnClose;
  void onCreate() override;
  void onStart() override;

 private:
  void UpdateUI();
  Ref<DownloadURLResponse> vo;
  Ref<SceneObject> oldParent;
  bool isAwake = true;
};

// The loading screen for scenes, battles and views. Its bar shows the progress of everything that is loading.
#pragma once
#include "assets/AssetBundleMBController.h"

class LoadProgressUI;

// One of the things that are loading.
class LoadingProgressInfo : public Object {
 public:
  enum ProgressType { None = -1, Level, Resources, Custom };
  using Told = Callback<LoadProgressUI&, LoadingProgressInfo&>;
  ProgressType Type = None;
  float maxProgress = 1;  // for Custom: its highest progress, and its weight in the bar
  Ref<SceneLoading> levelAsync;
  Ref<ResourceRequest> resourcesRequest;
  Told onUpdate, onCompleted;
  bool isDone = false;

  float CurrentProcress() const;
  float CustomProgress() const { return customProgress; }
  // Never lowers the progress. to: it then rises to this value within `time` seconds.
  void SetCustomProgress(float value, float to = -1, float time = -1);
  void Update(LoadProgressUI& screen);

 private:
  float customProgress = 0, fromProgress = -1, targetProgress = -1, time = -1;
};

class LoadProgressUI : public AssetBundleMBController {
 public:
  static Ref<LoadProgressUI> Create(const std::string& name);  // hidden at first; survives changes of scene
  static inline bool showLoad = true, isFirstLoadFight = false;
  static inline int RoleLv = 1;
  static inline std::vector<std::string> loadTip;

  Ref<LoadingProgressInfo> AddHandle(LoadingProgressInfo::ProgressType type, LoadingProgressInfo::Told onUpdate = {},
                                     LoadingProgressInfo::Told onCompleted = {}, float maxProgress = 1);
  // Returns false if there is nothing to wait for, or if it is already running.
  bool StartProgress(float uiDelay = -1) { return StartProgress({}, {}, uiDelay); }
  bool StartProgress(Callback<LoadProgressUI&, float> onUpdate, Callback<LoadProgressUI&> onCompleted, float uiDelay);
  void Begin();  // the bar can't finish before EndBegin
  void EndBegin(const Ref<SceneObject>& parent = nullptr);
  void Cancel() { cancelled = isInIEHandleProgress; }
  virtual void SetCurrentProgress(float progress);
  void SetActive(bool on, float progress = -1);
  void UnActive();
  void SetIconImg(const std::string& url);
  void SetLoadInfo(const std::string& info);
  void LoaderEndLoginOut();

  static bool isShown() { return shown > 0; }  // any loading screen
  bool begin() const { return m_begin; }
  bool IsEnd() const { return endBegin; }
  double ProgressTime() const { return isInIEHandleProgress ? loop.realTime - startProgressTime : 0; }
  bool isInIEHandleProgress = false, TimeEnd = false;
  float uiDelay = .5f, timeForClosingUI = 0;
  Callback<> acSetIconText;
  Ref<AssetBundleUpdate> fetching;  // downloads the files that the bar waits for; the bar itself only counts opened ones
  int lastLvShow = 9;               // players up to this level don't see the last picture
  std::vector<std::string> defaultImgUrl;

  Ref<RawImage> showIcon;
  Ref<Text> txtContent, txtPro, txtFetched;
  Ref<Slider> ImgProgress;
  Ref<SceneObject> hideLoadEffect;
  std::vector<Ref<SceneObject>> hideLoadObjs;

  double seenSince = -1;  // since when the player has seen it, in real time. At first the display may still hold the previous picture
  bool isSeen() const { return seenSince >= 0; }

  void onEnable() override;
  void onLate() override;
  void onDisable() override;
  void onDestroy() override;

 protected:
  void IEHandleProgress();  // each frame, even while the screen is hidden
  void finish();
  void ProcessHideObject();

 private:
  static inline int shown = 0;
  bool m_begin = false, endBegin = false, cancelled = false;
  double startProgressTime = 0, enabledAt = 0, lastMove = 0;  // lastMove: when the bar last moved
  float shownProgress = -1;
  std::string imgUrl, loadInfo;
  Callback<LoadProgressUI&, float> onUpdated;
  Callback<LoadProgressUI&> onCompleted;
  std::vector<Ref<LoadingProgressInfo>> progressHandlesList;
};

// The screen over everything that takes a while: scenes, battles, views. Its bar folds all that is under way into one part.
#pragma once
#include "assets/AssetBundleMBController.h"

class LoadProgressUI;

// One thing that is under way.
class LoadingProgressInfo : public Object {
 public:
  enum ProgressType { None = -1, Level, Resources, Custom };
  using Told = Callback<LoadProgressUI&, LoadingProgressInfo&>;
  ProgressType Type = None;
  float maxProgress = 1;  // its weight in the bar, and the most that a custom one reaches
  Ref<SceneLoading> levelAsync;
  Ref<ResourceRequest> resourcesRequest;
  Told onUpdate, onCompleted;
  bool isDone = false;

  float CurrentProcress() const;
  float CustomProgress() const { return customProgress; }
  void SetCustomProgress(float value, float to = -1, float time = -1);  // never goes down; glides on to another value
  void Update(LoadProgressUI& screen);

 private:
  float customProgress = 0, fromProgress = -1, targetProgress = -1, time = -1;
};

class LoadProgressUI : public AssetBundleMBController {
 public:
  static Ref<LoadProgressUI> Create(const std::string& name);  // hidden; lasts through all scenes
  static inline bool showLoad = true, isFirstLoadFight = false;
  static inline int RoleLv = 1;
  static inline std::vector<std::string> loadTip;

  Ref<LoadingProgressInfo> AddHandle(LoadingProgressInfo::ProgressType type, LoadingProgressInfo::Told onUpdate = {},
                                     LoadingProgressInfo::Told onCompleted = {}, float maxProgress = 1);
  // False: there is nothing to wait for, or it runs already.
  bool StartProgress(float uiDelay = -1) { return StartProgress({}, {}, uiDelay); }
  bool StartProgress(Callback<LoadProgressUI&, float> onUpdate, Callback<LoadProgressUI&> onCompleted, float uiDelay);
  void Begin();  // until EndBegin the bar can't finish, whatever else does
  void EndBegin(const Ref<SceneObject>& parent = nullptr);
  void Cancel() { cancelled = isInIEHandleProgress; }
  virtual void SetCurrentProgress(float progress);
  void SetActive(bool on, float progress = -1);
  void UnActive();
  void SetIconImg(const std::string& url);
  void SetLoadInfo(const std::string& info);
  void LoaderEndLoginOut();

  static bool isShown() { return shown > 0; }  // any of them
  bool begin() const { return m_begin; }
  bool IsEnd() const { return endBegin; }
  double ProgressTime() const { return isInIEHandleProgress ? loop.realTime - startProgressTime : 0; }
  bool isInIEHandleProgress = false, TimeEnd = false;
  float uiDelay = .5f, timeForClosingUI = 0;
  Callback<> acSetIconText;
  Ref<AssetBundleUpdate> fetching;  // brings the files that it waits for, of which the bar tells only once they are opened
  int lastLvShow = 9;               // up to this level the last picture isn't shown
  std::vector<std::string> defaultImgUrl;

  Ref<RawImage> showIcon;
  Ref<Text> txtContent, txtPro, txtFetched;
  Ref<Slider> ImgProgress;
  Ref<SceneObject> hideLoadEffect;
  std::vector<Ref<SceneObject>> hideLoadObjs;

  double seenSince = -1;  // real time; it may stand there while the last picture stays
  bool isSeen() const { return seenSince >= 0; }

  void onEnable() override;
  void onLate() override;
  void onDisable() override;
  void onDestroy() override;

 protected:
  void IEHandleProgress();  // each frame, also while the screen is hidden
  void finish();
  void ProcessHideObject();

 private:
  static inline int shown = 0;
  bool m_begin = false, endBegin = false, cancelled = false;
  double startProgressTime = 0, enabledAt = 0, lastMove = 0;  // of the bar
  float shownProgress = -1;
  std::string imgUrl, loadInfo;
  Callback<LoadProgressUI&, float> onUpdated;
  Callback<LoadProgressUI&> onCompleted;
  std::vector<Ref<LoadingProgressInfo>> progressHandlesList;
};

// Updates the game's bundles at every launch, and afterwards downloads and opens bundles on request.
// The launch scene has an updater for the launch update. LoadManager takes others from a pool, one for each request.
#pragma once
#include <atomic>
#include <functional>

#include "assets/AssetBundleManager.h"
#include "framework/AsyncUploadTimeSlice.h"

enum class AssetBundleUpdateState {
  None,
  RequestDownloadURL,
  RequestBundleVersion,
  RequestDownloadBundleManifest,
  LoadAssetBundleInfo,
  RequestAssetBundleManagerInitialize,
  LoadBundleList,
  LoadVersionInfoList,
  InitAssetCaching,
  LoadStreamingAssetInfo,
  StartLoad,
  StreamingDownload,
  NetWorkDownload,
  DownloadCaching,
  Finsh
};

// The screen that shows a download, and asks the player before a large one.
class ITestingUI : public Component {
 public:
  virtual Routine WaitClick(Ref<AssetBundleUpdate> owner) = 0;
  virtual Routine DownloadNetAsset(Ref<AssetBundleUpdate> owner) = 0;
  virtual Routine DownloadStreamingAsset(Ref<AssetBundleUpdate> owner) = 0;
  virtual void ViewCacheDownloadInfo(Ref<AssetBundleUpdate> owner) = 0;
  virtual void HideUI() = 0;
};

// One bundle being downloaded, shared by all requests for it.
struct WWWRefInfo : Object {
  std::string bundleName;
  bool isStreamingWWW = false;  // copied from the package, not downloaded
  Ref<Download> www;
  int refCount = 0, seenDone = 0;
};

// The bundles that one pass has to download, and its progress.
struct Transfers {
  BundleNames waiting, completed;
  Names<Ref<WWWRefInfo>> running;
  Names<std::string> errors;
  Names<int> sizes;  // bytes received so far
  Names<int> tries;
  Names<double> notBefore;  // when each bundle may be tried again, in real time
  int vain = 0;             // how often in a row all downloads failed and nothing had arrived
  int most = 0;             // the most bytes received at any failure so far
};

// The player's account, as the publisher's SDK reports it.
struct SdkAccount {
  std::string openid, channel = "main", subChannel;
};
extern Question<SdkAccount()> sdkAccount;

class AssetBundleUpdate : public Component {
 public:
  // --- shared by all updaters
  static inline std::string currentPlatformName, assetBundleManifestMD5, DownLoadURL;
  static inline bool IsInitialize = false, IsInInitialize = false, IsServerMode = false, useStreamingAssets = true;
  static inline bool doCachingMakeUsed = false;  // the first bundles are loaded: now the cache may be tidied
  static inline Ref<DownloadURLResponse> downloadURLURLResponse;
  static inline Ref<NewVersionInofList> versionInfoList;
  static inline std::vector<Ref<BundleRequestListAsset>> BundleRequestList;
  static inline Names<StreamingAssetBundle> streamingAssets;
  static inline Names<Ref<WWWRefInfo>> wwwRefInfoDict;
  static inline std::set<std::string> checkAssetDict;
  static inline int firstNetSize = 0, firstStreamingSize = 0;

  // --- the launch update
  void ResetInit(BundleNames activeVariants, const std::string& url);  // url: of the bundle store; "" asks the server for it
  void Init();
  void CancelAsyncInit();
  void GiveUp();  // ends all requests with OnLoadError, and destroys this updater
  std::function<void(int point)> toApiPointLog;
  bool useServerMode = false;  // loads bundles from a local folder

  // --- the pool of updaters
  static Ref<SceneObject> assetBundleUpdatePoolParent();
  static Ref<AssetBundleUpdate> CreateNewUpdate();
  static Ref<AssetBundleUpdate> CreateUpdate(bool lasting);
  static void DestroyAssetBundleUpdate(const Ref<AssetBundleUpdate>& update);
  static void PreloadedShaders();

  // --- versions and dependencies
  static void CancelAsyncInitCheckAsset();
  static BundleNames CheckAssetBundleVersion(const BundleNames& names);  // returns the bundles that must be downloaded
  static BundleNames CheckAssetDependencies(const BundleNames& names);   // adds all that they need, dependencies first
  static BundleNames CheckAssetBestVariant(BundleNames names);
  static BundleNames RemoveSameRequest(const BundleNames& names);
  static void GetSizeForDown(const BundleNames& names, bool checkCaching, bool loadDependencies, int& netSize, int& streamingSize);
  static BundleNames GetBundleList(std::string_view key);

  // --- load requests
  struct How {
    bool checkCaching = true, loadDependencies = true, isCheckAsset = false, async = true;
  };
  std::string LoadAssets(const BundleNames& names, std::string key, How how);  // returns the request's key; an empty key gets a new one
  std::string LoadAssets(const BundleNames& names, std::string key = "") { return LoadAssets(names, std::move(key), How()); }
  static std::string GetNewRequestGuid();
  BundleNames GetRequest(const std::string& key) const;
  void RemoveRequestDict(const std::string& key);
  void FinshLoad();
  bool IsDone() const { return State == AssetBundleUpdateState::Finsh; }
  void DownloadErrorNetWWWs(bool waits = false);  // retries failed downloads. waits: after a pause that grows while nothing arrives
  bool isRefusedAgain() const;                    // downloads have failed so often that the player is asked

  AssetBundleUpdateState State = AssetBundleUpdateState::None;
  std::string Error;  // message for the player
  bool ignoreInitialize = false, autoDestroy = false, runInBackground = false;
  Names<BundleNames> requestDict;
  using Told = Event<AssetBundleUpdate&, const BundleNames&, const std::string&>;  // the request's names and key
  Told OnDownloadStart, OnDownloadUpdate, OnAutoLoad, OnDownloadCompleted, OnCompleted, OnNetDownloadCancel;
  Told OnLoadError;                                  // the request ended without its bundles
  Event<AssetBundleUpdate&> OnDownloadNetWWWsError;  // a listener sets downloadNetErrorWWWs to go on
  Event<AssetBundleUpdate&> OnStremaingCompletedDownload;
  Names<DownloadQuestion> OnNetRequestDownloadwork;
  Names<std::function<BundleNames(AssetBundleUpdate&, const BundleNames&, const BundleNames&)>> OnNetCompletedNewRequest;

  // --- progress of opening
  int cacheTotalDownloadSize = 0, cacheCurrentDownloadSize = 0;
  float cacheProgress() const { return cacheTotalDownloadSize < 1 ? float(IsDone()) : m_cacheProgress; }

  // --- downloads
  Transfers streaming, net;
  int streamingTotalDownloadSize = 0, streamingCurrentDownloadSize = 0, currentNetDownloadSize = 0, totalNetDownloadSize = 0,
      newDownloadFromNetworkSize = 0;
  float streamingProgress = 0, netProgress = 0;
  std::string netAmounts() const;      // received and total, such as "5.16M/85.52M"
  int netDownloadSpeed = 0;            // bytes a second
  bool netDownloadSpeedError = false;  // nothing has arrived for ten seconds
  bool isInStreamingDoloading = false, isInNetDoloading = false, networkDownload = false, downloadNetErrorWWWs = false;
  bool downloadNetworkYes = false, alreadyDownloadNetworkYesOrNo = false;  // downloads may begin; the player was asked already
  bool useTestingStreamingAssetUI = false, useSameUI = false, autoDestroyStreamingAssetUI = true, autoDestroyNetAssetUI = true;
  TestingUIFactory CreateStreamingAssetUI;
  Ref<ITestingUI> testingStreamingAssetUI, testingNetAssetUI;

  void onCreate() override;
  void onEnable() override;
  void onUpdate() override;
  void onDisable() override;

 private:
  Routine AsyncInit(int run);
  Routine Update(int run);
  Routine RequestURL(int run);
  Routine RequestVersion(int run);
  Routine FetchSmall(int run, std::string name, int item, int failure);
  Routine LoadManifest(int run, std::string name);
  Routine LoadBundleLists(int run);
  Routine HandleLocalAssetMd5(int run, BundleNames names);
  Routine LoadPackageInfo(int run);
  void StartCheck(const BundleNames& names);
  void fail(int cover, const std::string& first, const std::string& second, const std::string& more = "");
  bool over(int run) const { return run != initRun || ended; }

  Routine IELoadAssets(std::string key, BundleNames names, How how);
  struct LoadRequest;
  Routine Fetch(Ref<LoadRequest> request);
  Routine Load(Ref<LoadRequest> request);
  Routine Watch(Ref<LoadRequest> request);
  Routine WaitInitialize();
  Routine IEDownloadStreamingAssetBundle(std::string key);
  Routine IEDownloadNetworkAssetBundle(std::string key, bool checkCaching);
  Routine AskPlayer(std::string key);
  void showNetScreen();
  void sort(const BundleNames& names, bool checkCaching);
  void fill(Transfers& all, bool shipped);
  void check(Transfers& all, bool shipped);
  void release(Transfers& all, const std::string& name);
  void measure();
  void count();
  enum class Opening { underWay, done, failed };
  Opening measureLoad();
  void hold(const std::string& key, bool on);
  void reset(Transfers& all);

  Ref<Bundle> small;  // the list that FetchSmall has loaded
  std::vector<std::string> version;
  int initRun = 0;
  bool ended = false;  // this update can't go on
  AsyncUploadTimeSlice slice{0.08};
  Names<int> RequestDownloadAssetSizeDict;
  float m_cacheProgress = 0, fromProgress = 0;
  int fromBytes = 0;
  size_t tracked = 0;
  bool isInDownloadUpdate = false;  // one request tracks the bundles of all requests
  bool watched = false;
  BundleNames newNetDownloadRequest;
  int lastNetDownloadSize = 0, netFromBytes = 0;
  double lastNetDownloadSizeTime = 0, lastNetDownloadSpeedTime = 0;
  float netFromProgress = 0;
  size_t netTracked = 0;
};

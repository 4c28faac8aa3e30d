// Brings the game's bundles up to date at every launch, and afterwards fetches and opens what is asked for.
// One on the launch scene does the update; others come from a pool, one for each request of the loading facade.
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

// The screen that tells the player of a download, and asks him before a large one.
class ITestingUI : public Component {
 public:
  virtual Routine WaitClick(Ref<AssetBundleUpdate> owner) = 0;
  virtual Routine DownloadNetAsset(Ref<AssetBundleUpdate> owner) = 0;
  virtual Routine DownloadStreamingAsset(Ref<AssetBundleUpdate> owner) = 0;
  virtual void ViewCacheDownloadInfo(Ref<AssetBundleUpdate> owner) = 0;
  virtual void HideUI() = 0;
};

// One bundle on its way, shared by all who want it.
struct WWWRefInfo : Object {
  std::string bundleName;
  bool isStreamingWWW = false;  // a copy that ships inside the package
  Ref<Download> www;
  int refCount = 0, seenDone = 0;
};

// What one pass has to fetch, and how far it is.
struct Transfers {
  BundleNames waiting, completed;
  Names<Ref<WWWRefInfo>> running;
  Names<std::string> errors;
  Names<int> sizes;  // bytes that are here
  Names<int> tries;
  Names<double> notBefore;  // real time
  int vain = 0;             // so often in a row all failed, and nothing had come
  int most = 0;             // bytes that were here before
};

// How the player is logged in, as far as the publisher's kit tells.
struct SdkAccount {
  std::string openid, channel = "main", subChannel;
};
extern Question<SdkAccount()> sdkAccount;

class AssetBundleUpdate : public Component {
 public:
  // --- of all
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
  void ResetInit(BundleNames activeVariants, const std::string& url);  // url: of the bundle store; "" asks the service for it
  void Init();
  void CancelAsyncInit();
  void GiveUp();  // whoever waits for its bundles is told that they don't come
  std::function<void(int point)> toApiPointLog;
  bool useServerMode = false;  // bundles from a local folder

  // --- the pool
  static Ref<SceneObject> assetBundleUpdatePoolParent();
  static Ref<AssetBundleUpdate> CreateNewUpdate();
  static Ref<AssetBundleUpdate> CreateUpdate(bool lasting);
  static void DestroyAssetBundleUpdate(const Ref<AssetBundleUpdate>& update);
  static void PreloadedShaders();

  // --- what is current, what is needed
  static void CancelAsyncInitCheckAsset();
  static BundleNames CheckAssetBundleVersion(const BundleNames& names);  // those that must be fetched
  static BundleNames CheckAssetDependencies(const BundleNames& names);   // with all they need, which comes first
  static BundleNames CheckAssetBestVariant(BundleNames names);
  static BundleNames RemoveSameRequest(const BundleNames& names);
  static void GetSizeForDown(const BundleNames& names, bool checkCaching, bool loadDependencies, int& netSize, int& streamingSize);
  static BundleNames GetBundleList(std::string_view key);

  // --- load requests
  struct How {
    bool checkCaching = true, loadDependencies = true, isCheckAsset = false, async = true;
  };
  std::string LoadAssets(const BundleNames& names, std::string key, How how);  // answers the request's key; no key: a new one
  std::string LoadAssets(const BundleNames& names, std::string key = "") { return LoadAssets(names, std::move(key), How()); }
  static std::string GetNewRequestGuid();
  BundleNames GetRequest(const std::string& key) const;
  void RemoveRequestDict(const std::string& key);
  void FinshLoad();
  bool IsDone() const { return State == AssetBundleUpdateState::Finsh; }
  void DownloadErrorNetWWWs(bool waits = false);  // tries again what failed; waits: for longer each time that nothing came
  bool isRefusedAgain() const;                    // so often by now that he is asked

  AssetBundleUpdateState State = AssetBundleUpdateState::None;
  std::string Error;  // what the player is told
  bool ignoreInitialize = false, autoDestroy = false, runInBackground = false;
  Names<BundleNames> requestDict;
  using Told = Event<AssetBundleUpdate&, const BundleNames&, const std::string&>;  // the request's names and key
  Told OnDownloadStart, OnDownloadUpdate, OnAutoLoad, OnDownloadCompleted, OnCompleted, OnNetDownloadCancel;
  Told OnLoadError;                                  // it ended without its bundles
  Event<AssetBundleUpdate&> OnDownloadNetWWWsError;  // whoever listens sets downloadNetErrorWWWs when it shall go on
  Event<AssetBundleUpdate&> OnStremaingCompletedDownload;
  Names<DownloadQuestion> OnNetRequestDownloadwork;
  Names<std::function<BundleNames(AssetBundleUpdate&, const BundleNames&, const BundleNames&)>> OnNetCompletedNewRequest;

  // --- opening
  int cacheTotalDownloadSize = 0, cacheCurrentDownloadSize = 0;
  float cacheProgress() const { return cacheTotalDownloadSize < 1 ? float(IsDone()) : m_cacheProgress; }

  // --- downloads
  Transfers streaming, net;
  int streamingTotalDownloadSize = 0, streamingCurrentDownloadSize = 0, currentNetDownloadSize = 0, totalNetDownloadSize = 0,
      newDownloadFromNetworkSize = 0;
  float streamingProgress = 0, netProgress = 0;
  std::string netAmounts() const;      // "5.16M/85.52M"
  int netDownloadSpeed = 0;            // bytes a second
  bool netDownloadSpeedError = false;  // nothing came for ten seconds
  bool isInStreamingDoloading = false, isInNetDoloading = false, networkDownload = false, downloadNetErrorWWWs = false;
  bool downloadNetworkYes = false, alreadyDownloadNetworkYesOrNo = false;  // the player agreed; he was asked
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

  Ref<Bundle> small;  // the list that was fetched last
  std::vector<std::string> version;
  int initRun = 0;
  bool ended = false;  // this update can't go on
  AsyncUploadTimeSlice slice{0.08};
  Names<int> RequestDownloadAssetSizeDict;
  float m_cacheProgress = 0, fromProgress = 0;
  int fromBytes = 0;
  size_t tracked = 0;
  bool isInDownloadUpdate = false;  // one request watches what all of them open
  bool watched = false;
  BundleNames newNetDownloadRequest;
  int lastNetDownloadSize = 0, netFromBytes = 0;
  double lastNetDownloadSizeTime = 0, lastNetDownloadSpeedTime = 0;
  float netFromProgress = 0;
  size_t netTracked = 0;
};

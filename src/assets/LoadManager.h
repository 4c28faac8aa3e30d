// Loads bundles, assets, scenes and assets built into the package.
//   LoadManager::LoadAssetBundle("icon/item", {.group = key, .onCompleted = {this, &View::show}});
//   LoadManager::GetBundleAsset<Base_settings>("data/settings", "speed")
// A bundle stays open as long as a group holds it.
#pragma once
#include <set>

#include "assets/requests.h"
#include "engine/scene/scenes.h"
#include "framework/BaseISingleton.h"

class LoadProgressUI;
class LoadManager;
using BundleRecord = AssetBundleLoadAssetOperationLoadManager;
using BundlesLoaded = Callback<const Ref<AssetBundleUpdate>&, const BundleNames&>;  // the updater is null if nothing had to be loaded

struct BundleLoad {
  std::string group = {};
  BundlesLoaded onCompleted = {}, onUpdate = {}, onDownloadCancle = {};
  BundlesLoaded onFailed = {};   // called instead of onCompleted if a bundle isn't available
  bool runInBackground = false;  // loads without questions and screens
  bool loadDependencies = true, autoDestroy = true, async = true;
  bool useStreamingUI = false;
  TestingUIFactory createStreamingAssetUI = {};
  DownloadQuestion onNetRequestDownload = {};
};
struct AssetLoad {
  std::string group = {};
  bool loadDependencies = true, async = true;
};

// A request for an asset that is built into the package.
struct ResourceRequest : Object {
  std::string path;
  const Type* type = nullptr;
  bool isDone = false;
  float progress = 0;
  Ref<Object> asset;
};

class LoadManager : public BaseISingleton<LoadManager> {
 public:
  // --- start and end
  static bool IsLoadLoadManagerAsset();
  static void IsLoadLoadManagerAsset(bool on);  // true: its own bundles are loaded, so it loads the texts now
  static void Destroy();                        // also closes all bundles, before the update runs again
  void Reset();
  Ref<LoadProgressUI> LoadSceneUI, LoadResourcesUI;
  Names<Ref<LoadProgressUI>> LoadUiDic;  // other loading screens, by their template's name
  void onCreate() override;
  void onDestroy() override;
  void onFixed() override { onUpdate(); }
  void onUpdate() override;

  // --- bundles
  static Ref<AssetBundleUpdate> LoadAssetBundle(BundleNames names, BundleLoad how = {});
  static Ref<AssetBundleUpdate> LoadAssetBundle(const std::string& name, BundleLoad how = {}) {
    return LoadAssetBundle(BundleNames{name}, std::move(how));
  }
  static Ref<BundleRecord> LoadAssetBundleAsync(const std::string& name, bool loadDependencies, bool async);
  static Ref<BundleRecord> LoadAssetBundleAsync(const std::string& name, const AssetLoad& how);  // already finished if the bundle is open
  static bool TryAddBundleGroup(const Ref<BundleRecord>& record, const std::string& group);
  static bool IsInGroup(std::string_view name, const std::string& group);

  // --- assets: null while the bundle isn't open
  template <class T> static Ref<T> GetBundleAsset(const std::string& bundle, const std::string& asset, const std::string& group = "") {
    return cast<T>(assetIn(bundle, asset, Described<T>::type, group));
  }
  template <class T> static std::vector<Ref<T>> GetBundleAllAsset(const std::string& bundle, const std::string& group = "") {
    return casted<T>(all(bundle, Described<T>::type, group));
  }
  // These load the bundle if necessary, and call back once. If it isn't available, they call back with null or an empty list.
  template <class T> static Ref<BundleRecord> GetBundleAsset(const std::string& bundle, const std::string& asset,
                                                             Callback<const Ref<T>&> then, const AssetLoad& how = {}) {
    const auto give = [asset, then](const Ref<BundleRecord>& record) { then(cast<T>(record->GetAsset(asset, Described<T>::type))); };
    return WhenOpen(bundle, {owner(then), give}, how);
  }
  template <class T> static Ref<BundleRecord> GetBundleAllAsset(const std::string& bundle, Callback<const std::vector<Ref<T>>&> then,
                                                                const AssetLoad& how = {}) {
    const auto give = [then](const Ref<BundleRecord>& record) { then(casted<T>(record->GetAllAssets(Described<T>::type))); };
    return WhenOpen(bundle, {owner(then), give}, how);
  }
  static Ref<BundleRecord> WhenOpen(const std::string& bundle, Callback<const Ref<BundleRecord>&> then, const AssetLoad& how = {});

  // --- cache of recently used assets
  static void UnloadCacheAsset();

  // --- releasing bundles
  struct Release {
    bool unloadAllLoadedObjects = true, resourcesUnload = false, loadDependencies = true;
  };
  static void UnloadAssetBundle(const std::string& name, const std::string& group, Release how);
  static void UnloadAssetBundleGroup(const BundleNames& groups, Release how);
  static void UnloadAssetBundleGroup(const std::string& group) { UnloadAssetBundleGroup(BundleNames{group}, Release()); }
  static void UnloadAllAssetBundle(Release how);
  static void UnloadAllEmptyGroupAssetBundle(Release how);

  // --- scenes, built in or from a bundle
  struct Level {
    Callback<> action = {};
    bool isShowUI = true, additive = false;
    float timeForClosingUI = 0;
  };
  static Ref<SceneLoading> LoadLevelAsync(const std::string& levelName, const Level& how);
  static Ref<SceneLoading> LoadLevelAsync(int index, const Level& how) { return LoadLevelAsync(levelName(index), how); }
  static bool LoadBuiltInLevel(const std::string& levelName);  // immediately and without a loading screen: for the program's first scene
  static void SetLoadUISetActive(bool on, float progress);
  static Ref<SceneLoading> LoadBundleLevelAsync(const std::string& bundle, const std::string& levelName, bool additive = false);
  static bool LoadBundleLevel(const std::string& bundle, const std::string& levelName, bool additive = false);
  // Unloads the old scene before the new one is loaded.
  static Routine LoadBundleLevelAsync(std::string bundle, std::string levelName, Callback<float> onUpdate);
  static Routine UnloadCurrentSceneAsync(BundleNames keepScenes);

  // --- assets built into the package
  template <class T> static Ref<T> LoadResources(const std::string& path, const std::string& key = "") {
    return cast<T>(loadResource(path, Described<T>::type, key));
  }
  struct Resources {
    std::string key = {};
    Callback<const Ref<Object>&> action = {};  // called for each asset
    Callback<> allCompletedAction = {};
    bool isShowUI = true;
  };
  static void UnloadUnusedAssets(const BundleNames& keys = {""}, bool safe = false, bool resourcesUnload = true);

  // --- not used by the game yet
  template <class T>
  static Ref<AssetBundleRequest> GetBundleAssetAsync(const std::string& bundle, const std::string& asset, const std::string& group = "") {
    return request(bundle, asset, Described<T>::type, group);
  }
  static void AddLoadRef(const BundleNames& bundles, const std::string& key);
  static void UnloadLoadRef(const std::string& bundle, const std::string& key);
  static void UnloadLoadRef(const std::string& key);
  template <class T> static std::vector<Ref<T>> AddRefAndLoadAll(const BundleNames& bundles, const std::string& key) {
    AddLoadRef(bundles, key);
    std::vector<Ref<T>> all;
    for (const std::string& name : bundles)
      for (const Ref<T>& asset : GetBundleAllAsset<T>(name)) all.push_back(asset);
    return all;
  }
  static void LoadLevelAdditiveAsync(const BundleNames& levelNames, Callback<> action, bool isShowUI = true);
  static void SetProgress(Callback<float> progress);
  template <class T> static Ref<T> GetResources(const std::string& path, const std::string& key = "") {
    return cast<T>(getResource(path, Described<T>::type, key));
  }
  template <class T> static bool IsExit(const std::string& path) { return bool(getResource(path, Described<T>::type, "")); }
  template <class T> static std::vector<Ref<ResourceRequest>> LoadResourcesAsync(const BundleNames& paths, const Resources& how) {
    return loadResources(paths, Described<T>::type, how);
  }
  static void UnloadAsset(const Ref<Object>& asset, const std::string& key = "", bool safe = false, bool resourcesUnload = false);
  static void ResourcesUnloadUnusedAssets(float seconds);  // a new call replaces one that is still waiting

 private:
  static Ref<Object> assetIn(const std::string& bundle, const std::string& asset, const Type* type, const std::string& group);
  static std::vector<Ref<Object>> all(const std::string& bundle, const Type* type, const std::string& group);
  static Ref<AssetBundleRequest> request(const std::string& bundle, const std::string& asset, const Type* type, const std::string& group);
  static Ref<BundleRecord> record(std::string_view bundle);
  static void addGroup(const Ref<BundleRecord>& record, const std::string& group, bool always);
  static Object* owner(const Action& action) { return action ? action.owner.get() : forever(); }
  template <class T> static std::vector<Ref<T>> casted(const std::vector<Ref<Object>>& from) {
    std::vector<Ref<T>> all;
    for (const auto& one : from) all.push_back(cast<T>(one));
    return all;
  }
  static std::string levelName(int index);
  static Json levelDocument(const std::string& name);
  static Ref<Object> loadResource(const std::string& path, const Type* type, const std::string& key);
  static Ref<Object> getResource(const std::string& path, const Type* type, const std::string& key);
  static std::vector<Ref<ResourceRequest>> loadResources(const BundleNames& paths, const Type* type, const Resources& how);
  void watchLevels();
  void watchResources();
  void sweep();
  static void forgetBundles();

  static inline bool m_isLoadLoadManagerAsset = false;
  struct Loading {
    Ref<ResourceRequest> request;
    std::string key, tag;
    Callback<const Ref<Object>&> action;
    bool handled = false;
  };
  struct Loaded {
    std::string path;
    Ref<Object> object;
    std::set<std::string> holders;
  };
  std::vector<Ref<SceneLoading>> levels;
  Callback<> loadLevelAction;
  Callback<float> progressAction;
  std::vector<Loading> loading;
  std::vector<Loaded> loaded;
  Names<Callback<>> groupCompletedAction;
};

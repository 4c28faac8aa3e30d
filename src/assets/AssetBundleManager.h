// Owns all open bundles. It counts their references, knows their dependencies and sources, and runs their downloads.
#pragma once
#include <optional>
#include <set>

#include "assets/operations.h"
#include "engine/core/question.h"
#include "framework/BaseISingleton.h"

// An open bundle and its reference count.
class LoadedAssetBundle : public Object {
 public:
  LoadedAssetBundle(std::string name, Ref<Bundle> bundle);
  std::string m_AssetBundleName;
  Ref<Bundle> m_AssetBundle;
  Event<> unload;  // raised once, when the bundle is closed

  static inline Names<int> ReferencedDict;  // references that m_ReferencedCount() will add, as the bundle may still be loading
  static void AddAssetBundleReferenced(const std::string& name) { ++ReferencedDict[name]; }
  static void RemoveAssetBundleReferenced(const std::string& name) { --ReferencedDict[name]; }
  int& m_ReferencedCount();
  void OnUnload(bool unloadAllLoadedObjects);

  Ref<Object> GetAsset(std::string_view name, const Type* type = nullptr);  // null: it has no such asset of this type
  std::vector<Ref<Object>> GetAllAssets(const Type* type = nullptr);

 private:
  Ref<Object> make(const BundleAsset& asset, const Type* type);
  int m_referencedCount = 0;
  std::map<const BundleAsset*, Ref<Object>> made;  // templates and records, which are built only once
  std::vector<Ref<Object>> entangled;              // records that may refer to each other in a circle: emptied when the bundle closes
};

extern Question<AssetPackInfo(const std::string& asset)> storePack;  // where an asset is in the app store's pack; by default there is none

class AssetBundleManager : public BaseISingleton<AssetBundleManager> {
 public:
  enum class LogMode { All, JustErrors };
  enum class LogType { Info, Warning, Error };
  static inline LogMode logMode = LogMode::All;
  static void Log(LogType type, const std::string& text);

  static inline std::vector<std::string> ActiveVariants;
  static inline Ref<AssetBundleManifest> AssetBundleManifestObject[2];  // the main one, and the one for bundles kept as plain files
  static inline Names<Ref<LoadedAssetBundle>> LoadedAssetBundles;
  static inline Names<std::string> DownloadingErrors;
  static inline std::set<std::string, std::less<>> DownloadingBundles;
  static inline std::vector<Ref<AssetBundleLoadOperation>> InProgressOperations;
  static inline Names<std::vector<std::string>> Dependencies;
  static inline Names<AssetInfo> assetInfos;

  static Ref<AssetBundleLoadManifestOperation> Initialize(const std::string& manifest = Utility::GetPlatformName());
  struct How {
    bool loadDependencies = true, loadFromeFile = true, isLoadingAssetBundleManifest = false, async = true;
  };
  static void LoadAssetBundle(const std::string& name, How how);
  static void LoadAssetBundle(const std::string& name) { LoadAssetBundle(name, How()); }
  static Ref<LoadedAssetBundle> GetLoadedAssetBundle(std::string_view name, bool loadDependencies, std::string* error = nullptr);
  static bool IsAssetBundleDownloaded(std::string_view name) { return LoadedAssetBundles.contains(name); }
  static bool UnloadAssetBundle(const std::string& name, bool loadDependencies, bool unloadAllLoadedObjects);
  static Ref<AssetBundleLoadAssetOperationFull> LoadAssetAsync(const std::string& bundle, const std::string& asset, const Type* type,
                                                               How how);
  void ImmediatelyUpdate(const Ref<AssetBundleLoadOperation>& operation);

  static void SetAssetVariants(const std::string& fullName);
  static std::string RemapVariantName(const std::string& name);
  static bool HashAssetBundle(const std::string& name, bool remapVariantName) {
    return !GetAssetHash128(remapVariantName ? RemapVariantName(name) : name).empty();
  }
  static void ResetAssetBundleManagerInfo();
  static void UnloadUnusedAssets();  // destroys templates whose bundles are closed and that nothing refers to any more

  // --- sources and versions of bundles
  static inline std::string BaseDownloadingURL, assetPackURL, streamingAssetBundlePath;
  static inline std::vector<std::string (*)(const std::string& name)> overrideBaseDownloadingURL;  // the first answer other than "" is used
  static inline std::optional<bool> useGoogleAssetPackage;
  static inline std::set<std::string, std::less<>> packageAssetHash;  // bundles whose current version ships inside the package
  static std::string GetAssetBundleBaseDownloadingURL(const std::string& name);
  static void SetSourceAssetBundleURL(const std::string& absolute) { BaseDownloadingURL = absolute + Utility::GetPlatformName() + "/"; }
  static std::string GetStreamingAssetsPath();  // the folder that ships with the game
  static std::string GetPersistentDataPath();
  static std::string GetAssetDownloadURL(const std::string& name) { return BaseDownloadingURL + name; }
  static std::string GetAssetDownloadFilePath(const std::string& name) { return DownloadCache::file(name, GetAssetHash128(name)); }
  static std::string GetAssetHash128(const std::string& name);  // "": the bundle isn't listed
  static bool GetAssetCaching(const std::string& name);
  static void SetAssetCaching(const std::string& name, bool caching = true) { assetCachingDict[name] = caching; }
  static const std::vector<std::string>& GetAssetDependencies(const std::string& name);
  // Finds a bundle that ships with the game. True: its place is new, so record it with SetAssetPackDownloadURL.
  static bool GetAssetPackLoacation(const std::string& name, AssetPackInfo& place);
  static void SetAssetPackDownloadURL(const std::string& name, const AssetPackInfo& place) { assetPackDownloadDict[name] = place; }
  static AssetPackInfo GetPackAssetDownloadFilePath(const std::string& name);
  static inline Names<std::string> localAssetMd5Dict, localAssetMd5Path;  // checksums and paths of bundles kept as plain files

  // --- cache of recently used assets
  static void AddCacheAsset(const std::string& bundle, const std::string& asset, const Ref<Object>& object);
  static bool TryGetCacheAsset(std::string_view bundle, std::string_view asset, const Type* type, Ref<Object>& value);
  static void UnloadCacheAsset(const std::string& bundle, bool bundleUnloadAll);
  static void UnloadCacheAsset(const Ref<Object>& asset);
  static void UnloadCacheAsset();  // unloads the assets of all bundles that cacheLoadRef doesn't hold
  void ForgetCachedAssets();       // called when a scene is unloaded
  struct RefCountController {
    void AddRefCount(const std::string& value, const std::string& key) { holders[value].insert(key); }
    bool RemoveRefCount(const std::string& value, const std::string& key);  // true: nothing holds it any more
    void RemoveRefCount(const std::string& key);
    bool IsRefCount(const std::string& value) const { return holders.contains(value); }
    Names<std::set<std::string>> holders;
  };
  static inline RefCountController cacheLoadRef;

  void onEnable() override;
  void onDisable() override;
  void onDestroy() override;

 private:
  static bool LoadAssetBundleInternal(const std::string& name, const How& how);
  static Ref<AssetBundleDownloadOperation> open(const std::string& name, const How& how);
  static void LoadDependencies(const std::string& name, const How& how);
  static bool UnloadAssetBundleInternal(const std::string& name, bool loadDependencies, bool unloadAllLoadedObjects);
  static bool step(const Ref<AssetBundleLoadOperation>& operation);
  static void take(const Ref<AssetBundleLoadOperation>& operation);  // removes a finished operation and keeps its result
  static void expire();
  void AsyncLastPreUpdate();

  static inline Names<Names<std::string>> assetVariantsDict;  // base name -> variant -> full name
  static inline Names<std::string> remapVariantNameDict, assetHash128Dict;
  static inline Names<bool> assetCachingDict;
  static inline Names<std::vector<std::string>> assetDependenciesDict;
  static inline Names<AssetPackInfo> assetPackDownloadDict;
  static inline size_t next = 0;  // index of the operation that runs next
  int steps = 1;
  bool waited = false;
};

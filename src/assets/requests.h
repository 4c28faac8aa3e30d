// Requests for bundles and assets. The launch update and the downloads have their own headers.
#pragma once
#include <functional>

#include "assets/records.h"
#include "engine/scene/routine.h"

class AssetBundleUpdate;
class ITestingUI;
class LoadedAssetBundle;
using BundleNames = std::vector<std::string>;
using TestingUIFactory = std::function<Ref<ITestingUI>()>;
using DownloadQuestion = std::function<Routine(Ref<AssetBundleUpdate>)>;

class AssetBundleLoadOperation : public Object {
 public:
  virtual bool Update() = 0;  // false: it needs no more steps
  virtual bool IsDone() = 0;  // true: its result or error is there
};

// The result of an asset request to LoadManager.
struct AssetBundleRequest : Object {
  std::string assetBundle, assetName;
  Ref<Object> asset;
  std::vector<Ref<Object>> allAssets;
  bool isDone = true;
  float progress = 1;
};

class AssetBundleLoadAssetOperationLoadManager : public AssetBundleLoadOperation {
 public:
  std::string assetBundleName, DownloadingError;
  bool loadDependencies = true;
  float progress = 0;
  Ref<LoadedAssetBundle> m_AssetBundle;
  std::vector<Callback<const Ref<AssetBundleLoadAssetOperationLoadManager>&>> onCompleted;  // on failure, too: then there are no assets
  bool Update() override;
  bool IsDone() override;
  Ref<Object> GetAsset(std::string_view name, const Type* type = nullptr) const;  // null or empty while the bundle isn't open
  std::vector<Ref<Object>> GetAllAssets(const Type* type = nullptr) const;
  float GetProgress(const std::string& name) const;  // 0 to 1, -1: not known
};

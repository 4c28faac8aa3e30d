// What the game asks for bundles with, and waits for. The launch update and what fetches a bundle stand in headers of their own.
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
  virtual bool IsDone() = 0;  // whoever waits may go on
};

// What a caller of the loading facade waits for and reads assets from.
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
  std::vector<Callback<const Ref<AssetBundleLoadAssetOperationLoadManager>&>> onCompleted;  // also when it failed: then there are no assets
  bool Update() override;
  bool IsDone() override;
  Ref<Object> GetAsset(std::string_view name, const Type* type = nullptr) const;  // these give nothing while the bundle isn't open
  std::vector<Ref<Object>> GetAllAssets(const Type* type = nullptr) const;
  float GetProgress(const std::string& name) const;  // 0 to 1, -1: not known
};

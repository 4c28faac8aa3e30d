// Running operations: bundles being downloaded or opened, and requests that wait for one. AssetBundleManager updates them.
#pragma once
#include "assets/Download.h"
#include "assets/requests.h"

// Loads a bundle. It ends with `assetBundle` or `error`.
class AssetBundleDownloadOperation : public AssetBundleLoadOperation {
 public:
  bool done = false, thrownAway = false;  // thrownAway: the copy on this device was damaged
  std::string assetBundleName, error;
  Ref<LoadedAssetBundle> assetBundle;
  bool Update() override;
  bool IsDone() override { return done; }
  virtual std::string GetSourceURL() const = 0;

 protected:
  virtual bool downloadIsDone() = 0;
  virtual void FinishDownload() = 0;
  void take(const std::string& path, const std::string& md5 = "", uint64_t offset = 0, uint64_t size = 0);
  void spoiled(const std::string& path);
};

// Downloads a bundle from the store, into the download cache or as a plain file.
class AssetBundleDownloadFromWebOperation : public AssetBundleDownloadOperation {
 public:
  AssetBundleDownloadFromWebOperation(const std::string& name, Ref<Download> www);
  std::string GetSourceURL() const override { return www->url; }
  Ref<Download> www;

 protected:
  bool downloadIsDone() override { return www->isDone(); }
  void FinishDownload() override;
};

class AssetBundleDownloadFromFileOperation : public AssetBundleDownloadOperation {
 public:
  AssetBundleDownloadFromFileOperation(const std::string& name, const AssetPackInfo& place, const std::string& md5, bool async);
  std::string GetSourceURL() const override { return path; }

 protected:
  bool downloadIsDone() override { return !checking.valid() || isReady(checking); }
  void FinishDownload() override;
  std::string path, md5;
  uint64_t offset, size;
  Beside<void> checking;  // computes the checksum of a large file
};

// Copies a bundle out of the app store's pack in another thread, then opens the copy.
class AssetBundleGoogleAssetPackageDownloadOperation : public AssetBundleDownloadOperation {
 public:
  AssetBundleGoogleAssetPackageDownloadOperation(const std::string& name, const AssetPackInfo& from, const std::string& md5,
                                                 const std::string& fileName);
  std::string GetSourceURL() const override { return url; }

 protected:
  bool downloadIsDone() override { return isReady(copying); }
  void FinishDownload() override;
  std::string url, fileName, md5;
  Beside<void> copying;
};

// Waits for a bundle and takes one asset out of it.
class AssetBundleLoadAssetOperationFull : public AssetBundleLoadOperation {
 public:
  std::string m_AssetBundleName, m_AssetName, DownloadingError;
  bool loadDependencies = true;
  const Type* m_Type = nullptr;
  Ref<Object> asset;
  bool Update() override;
  bool IsDone() override;

 protected:
  bool asked = false;
};

class AssetBundleLoadManifestOperation : public AssetBundleLoadAssetOperationFull {
 public:
  bool Update() override;
};

// Base classes for views and cells that show assets from bundles. They release their bundles when they are destroyed.
#pragma once
#include "assets/LoadManager.h"
#include "engine/interface/widgets.h"

// A group of bundles that is released with its owner.
class BundleGroup {
 public:
  virtual ~BundleGroup() = default;
  const std::string& assetID();  // the group's name; it changes after UnloadBundle
  // Calls back once the bundle is open or has failed to load. A later request with the same key replaces this one.
  void LoadAssetBundle(const std::string& bundle, const std::string& assetKey, Callback<> callBack);
  void SetImageBundleSprite(const Ref<Image>& image, const std::string& bundle, const std::string& asset, Callback<> callBack = {});
  void SetRawImageBundleTexture(const Ref<Image>& image, const std::string& bundle, const std::string& asset, Callback<> callBack = {}) {
    SetImageBundleSprite(image, bundle, asset, std::move(callBack));
  }
  template <class T>
  Ref<T> GetSetBundleObject(const std::string& key, const std::string& bundle, const std::string& asset, Callback<const Ref<T>&> callBack) {
    Ref<T> now;
    const auto take = [=] { callBack(LoadManager::GetBundleAsset<T>(bundle, asset)); };
    if (isLoaded(bundle)) now = LoadManager::GetBundleAsset<T>(bundle, asset);
    LoadAssetBundle(bundle, key, {self(), take});
    return now;
  }
  void UnloadBundle();

 protected:
  virtual Object* self() = 0;

 private:
  bool isLoaded(const std::string& bundle) const { return loadedBundle.contains(bundle); }
  void finish(const std::string& bundle, bool open);
  struct Waiting {
    std::string bundle;
    Callback<> callBack;
  };
  std::string m_assetID;
  std::set<std::string> loadingBundle, loadedBundle;
  Names<Waiting> waiting;  // by asset key
};

class AssetBundleMBController : public Component, public BundleGroup {
 public:
  ~AssetBundleMBController() override { UnloadBundle(); }  // a subclass may override onDestroy without calling this class's
  void onDestroy() override { UnloadBundle(); }

 protected:
  Object* self() override { return this; }
};

class AssetBundleSelectableController : public Button, public BundleGroup {
 public:
  void onDestroy() override { UnloadBundle(); }

 protected:
  Object* self() override { return this; }
};

// Holds bundles for an object of any kind. It is added to the object when needed, and releases its groups when the object is destroyed.
class AssetBundleTrack : public Component {
 public:
  static Ref<AssetBundleTrack> GetOrAddTrack(const Ref<SceneObject>& object, const std::vector<std::string>& keys,
                                             bool autoUnloadIfNull = false);
  static Ref<AssetBundleTrack> GetOrAddBundleTrack(const Ref<SceneObject>& object, const std::string& key, bool autoUnloadIfNull = false) {
    return GetOrAddTrack(object, key.empty() ? std::vector<std::string>() : std::vector<std::string>{key}, autoUnloadIfNull);
  }
  static void GetSetImageSprite(const Ref<Image>& image, const std::string& bundle, const std::string& asset, Callback<> callBack = {});
  static void GetSetRawImageSprite(const Ref<Image>& image, const std::string& bundle, const std::string& asset, Callback<> callBack = {}) {
    GetSetImageSprite(image, bundle, asset, std::move(callBack));
  }
  template <class T> static Ref<T> GetBundleObject(const Ref<SceneObject>& owner, const std::string& bundle, const std::string& asset,
                                                   std::string key, Callback<const Ref<T>&> callBack) {
    if (const Ref<T> now = LoadManager::GetBundleAsset<T>(bundle, asset, key)) {
      GetOrAddBundleTrack(owner, key);
      callBack(now);
      return now;
    }
    whenLoaded(owner, bundle, key, {forever(), [=](const Ref<AssetBundleTrack>& track) {
                                      if (track) callBack(LoadManager::GetBundleAsset<T>(bundle, asset));
                                    }});
    return nullptr;
  }
  template <class T> static Ref<T> GetBundleObject(const Ref<SceneObject>& owner, const std::string& bundle, const std::string& asset,
                                                   Callback<const Ref<T>&> callBack) {
    return GetBundleObject<T>(owner, bundle, asset, owner ? text(owner->id()) : "", std::move(callBack));
  }
  void onDestroy() override;
  std::vector<std::string> keys;

 private:
  static void whenLoaded(const Ref<SceneObject>& owner, const std::string& bundle, const std::string& key,
                         Callback<const Ref<AssetBundleTrack>&> then);
  std::string wanted;  // the picture requested last
};

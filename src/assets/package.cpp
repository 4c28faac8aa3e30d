#include "assets/package.h"

#include "assets/AssetBundleUpdate.h"
#include "assets/LoadManager.h"
#include "engine/core/answer.h"
#include "engine/core/asset_reference.h"
#include "engine/core/log.h"
#include "engine/draw/arriving.h"
#include "engine/draw/display.h"
#include "engine/io/files.h"
#include "engine/io/localisation.h"
#include "engine/sound/sound.h"
#include "framework/VersionInit.h"

void readTexts(LoadedAssetBundle& from) {
  for (const BundleAsset& asset : from.m_AssetBundle->assets())
    if (asset.about.has("language"))
      guarded("texts", [&] { addTerms(asset.about["language"].text(), from.m_AssetBundle->document(asset)); });
}

Ref<LoadedAssetBundle> packaged() {
  static Ref<LoadedAssetBundle> package;
  static std::string from;
  const std::string path = AssetBundleManager::GetStreamingAssetsPath() + "/resources";
  if (from == path) return package;
  from = path;
  package = nullptr;
  guarded("package", [&] {
    package = make<LoadedAssetBundle>("", make<Bundle>(path));
    readTexts(*package);
  });
  return package;
}

// --- answers to lower floors: pictures, sounds and documents by name

// Bundles that are open for their pictures and sounds, and when each was last used. From 100 on, those unused for a minute are closed.
static Names<double> shownBundles;
static void closeUnseen() {
  if (shownBundles.size() < 100) return;
  for (auto one = shownBundles.begin(); one != shownBundles.end();) {
    if (loop.realTime - one->second < 60) ++one;
    else {
      LoadManager::UnloadAssetBundle(one->first, "BundleKey_Shown", {});
      one = shownBundles.erase(one);
    }
  }
}

// Bundles that are loading or can't be opened. Without this list, each frame would request them again.
static std::set<std::string> asked;
void retryMedia() { asked.clear(); }
static bool isOnItsWay(std::string_view name) {
  const auto isAsked = [](std::string_view bundle) { return asked.contains(AssetBundleManager::RemapVariantName(std::string(bundle))); };
  return isAsked(name.substr(0, name.rfind('/'))) || isAsked(name);
}

// Finds a picture or sound: "icon/item/5" is asset 5 of the bundle icon/item, "units/knight" has its own bundle. If the bundle isn't open,
// this starts loading it, and a later call finds the asset.
static std::pair<Ref<Bundle>, const BundleAsset*> findMedia(std::string_view name, std::string_view type) {
  if (const Ref<LoadedAssetBundle> package = packaged())
    if (const BundleAsset* asset = package->m_AssetBundle->find(name, type)) return {package->m_AssetBundle, asset};
  const size_t slash = name.rfind('/');
  if (slash == std::string_view::npos) return {};
  for (const std::string_view bundle : {name.substr(0, slash), name}) {
    const std::string home = AssetBundleManager::RemapVariantName(std::string(bundle));
    if (const Ref<LoadedAssetBundle> loaded = AssetBundleManager::GetLoadedAssetBundle(home, false)) {
      const BundleAsset* asset = loaded->m_AssetBundle ? loaded->m_AssetBundle->find(name.substr(slash + 1), type) : nullptr;
      if (const auto shown = shownBundles.find(home); shown != shownBundles.end()) shown->second = loop.realTime;
      if (asset) return {loaded->m_AssetBundle, asset};
    } else if (AssetBundleUpdate::IsInitialize && AssetBundleManager::HashAssetBundle(home, false) && asked.insert(home).second) {
      const BundlesLoaded again{forever(), [home](const Ref<AssetBundleUpdate>& update) {
                                  if (!update || update->Error.empty()) asked.erase(home);
                                }};
      closeUnseen();
      const BundlesLoaded shown{forever(), [home] {
                                  LoadManager::WhenOpen(home, {forever(), [home] {
                                                                 asked.erase(home);
                                                                 shownBundles[home] = loop.realTime;
                                                                 if (display) display->pictures.changed();
                                                               }});
                                }};
      LoadManager::LoadAssetBundle(home, {.group = "BundleKey_Shown", .onCompleted = shown, .onFailed = again, .runInBackground = true});
    }
  }
  return {};
}

static const Json* aboutMedia(std::string_view name, const char* type) {
  const auto [bundle, asset] = findMedia(name, type);
  return asset ? &asset->about : nullptr;
}
// Remembers pictures until the frame ends, as a fight asks for the same few hundreds of times a frame.
static const Json* aboutPicture(std::string_view name) {
  static Names<std::pair<Ref<Bundle>, const BundleAsset*>> found;
  static int frame = 0;
  if (std::exchange(frame, loop.frame) != loop.frame) found.clear();
  if (const auto known = found.find(name); known != found.end()) return &known->second.second->about;
  const auto media = findMedia(name, "picture");
  if (!media.second) return nullptr;
  return &found.emplace(name, media).first->second.second->about;
}
static std::string bytesOfMedia(std::string_view name, const char* type) {
  const auto [bundle, asset] = findMedia(name, type);
  std::string bytes;
  if (asset) guarded("bundle", [&, asset = asset, bundle = bundle] { bytes = bundle->bytes(*asset); });
  return bytes;
}

static Json documentIn(const Ref<LoadedAssetBundle>& bundle, std::string_view name) {
  const auto data = bundle ? cast<DataAsset>(bundle->GetAsset(name, Described<DataAsset>::type)) : nullptr;
  return data ? data->json : Json();
}

// Returns the asset to which a template or record refers. Its bundle is open already, as a dependency.
// A component is taken from its template.
static Ref<Object> referredAsset(const std::string& path, const Type& type) {
  const Type* stored = type.component ? Described<SceneObject>::type : &type;
  const size_t slash = path.rfind('/');
  Ref<Object> found;
  for (const std::string& bundle : {path.substr(0, slash), path})
    if (const auto loaded = AssetBundleManager::GetLoadedAssetBundle(AssetBundleManager::RemapVariantName(lower(bundle)), false);
        loaded && !found)
      found = loaded->GetAsset(path.substr(slash + 1), stored);
  if (!found && packaged()) found = packaged()->GetAsset(path, stored);
  if (found && type.component) found = cast<SceneObject>(found)->get(type);
  if (!found) logError(format("no open bundle has the {0} {1}", type.name, path));
  return found;
}

static const Answer answers[]{
    {assetNamed, referredAsset},
    {chooseVariants, [](const std::vector<std::string>& variants) { AssetBundleManager::ActiveVariants = variants; }},
    {pictureAbout, aboutPicture},
    {pictureArrives, isOnItsWay},
    {pictureBytes, [](std::string_view name) { return bytesOfMedia(name, "picture"); }},
    {soundAbout, [](std::string_view name) { return aboutMedia(name, "sound"); }},
    {soundBytes, [](std::string_view name) { return bytesOfMedia(name, "sound"); }},
    {packagedData, [](std::string_view path) { return documentIn(packaged(), path); }},
    {bundledData,
     [](std::string_view bundle, std::string_view name) {
       return documentIn(AssetBundleManager::GetLoadedAssetBundle(AssetBundleManager::RemapVariantName(std::string(bundle)), false), name);
     }},
};

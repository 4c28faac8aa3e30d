/*
 * Turns the entries of one bundle into engine objects and gives them up when the bundle closes.
 * GetAsset and GetAllAssets choose entries by isKind and pass them to make, which reuses templates
 * and records through made but creates pictures, sounds, videos and texts anew at each call.
 * OnUnload either destroys the templates or moves them to leftTemplates, where UnloadUnusedAssets
 * destroys them once nothing else holds them. After that m_AssetBundle is null and lookups find
 * nothing.
 */
#include "assets/AssetBundleManager.h"
#include "engine/core/asset_reference.h"
#include "engine/core/copies.h"
#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "engine/scene/template.h"
#include "engine/video/clip.h"

// Templates that outlive their closed bundle, until nothing refers to them any more.
static std::vector<Ref<Object>> leftTemplates;

static Ref<SceneObject> templates() {  // the parent of all templates is inactive, so they never run
  static Ref<SceneObject> all;
  if (!all) keep(all = create("Templates", nullptr, false));
  return all;
}

LoadedAssetBundle::LoadedAssetBundle(std::string name, Ref<Bundle> bundle)
    : m_AssetBundleName(std::move(name)), m_AssetBundle(std::move(bundle)) {
  m_referencedCount = m_ReferencedCount() + 1;
}

// Reading the count also takes over references that were counted under this name in
// ReferencedDict. The entry is erased once added, so it can't count twice. With 2 pending, the
// constructor's own reference makes 3.
int& LoadedAssetBundle::m_ReferencedCount() {
  if (const auto pending = ReferencedDict.find(m_AssetBundleName); pending != ReferencedDict.end()) {
    m_referencedCount += pending->second;
    ReferencedDict.erase(pending);
  }
  return m_referencedCount;
}

static bool refersToAssets(const Json& json) {
  return isAssetReference(json) || std::ranges::any_of(json.items(), refersToAssets) ||
         std::ranges::any_of(json.members(), [](const Json::Pair& member) { return refersToAssets(member.second); });
}

// Sets the fields back to those of a new record, which drops the references it held. Records that
// refer to each other would otherwise keep each other alive.
static void empty(Object& record) {
  const Type& type = *Type::of(record);
  const Ref<Object> fresh = makeRecord(type);
  copyAll(type, type.from(&record), type.from(fresh.get()), {});
}

void LoadedAssetBundle::OnUnload(bool unloadAllLoadedObjects) {
  // made is keyed by pointers to the bundle's assets, so it is walked and cleared before
  // m_AssetBundle is released.
  for (auto& [asset, object] : made)
    if (asset->type == "template") unloadAllLoadedObjects ? destroy(cast<SceneObject>(object)) : leftTemplates.push_back(object);
  made.clear();
  for (const Ref<Object>& record : std::exchange(entangled, {}))
    if (unloadAllLoadedObjects) empty(*record);
  m_AssetBundle = nullptr;
  AssetBundleManager::UnloadCacheAsset(m_AssetBundleName, unloadAllLoadedObjects);
  const Event<> told = std::move(unload);
  told();
}

void AssetBundleManager::UnloadUnusedAssets() {
  std::erase_if(leftTemplates, [](const Ref<Object>& object) {
    // One reference is the list's own, so a count of 1 means that nothing else uses the template.
    const bool unused = !object || lifeOf(object.get())->refs == 1;
    if (unused) destroy(cast<SceneObject>(object));
    return unused;
  });
}

// --- assets

static bool isKind(const BundleAsset& asset, const Type* type) {
  if (!type) return true;
  if (type == Described<SceneObject>::type) return asset.type == "template";
  if (type == Described<TextAsset>::type) return asset.type == "text" || asset.type == "database";
  if (type == Described<PictureAsset>::type) return asset.type == "picture";
  if (type == Described<SoundAsset>::type) return asset.type == "sound";
  if (type == Described<VideoClip>::type) return asset.type == "video";
  if (type == Described<DataAsset>::type) return asset.type == "data" || asset.type == "view" || asset.type == "manifest";
  const Type* own = Type::find(asset.about["class"].text());
  // An entry that names an unknown class fits no type here. One that names no class fits a
  // requested type that can be made and isn't owned.
  return asset.type == "data" && (own ? own->is(type) : !asset.about.has("class") && type->make && !type->owned);
}

Ref<Object> LoadedAssetBundle::make(const BundleAsset& asset, const Type* type) {
  const auto named = [&]<class T>(const Ref<T>& object, std::string name) {
    object->name = std::move(name);
    return object;
  };
  const std::string path = m_AssetBundleName + "/" + asset.name;
  if (asset.type == "picture") return named(::make<PictureAsset>(), path);
  if (asset.type == "sound") return named(::make<SoundAsset>(), path);
  if (asset.type == "video") {
    const Ref<VideoClip> clip = makeFrom<VideoClip>(asset.about);
    clip->bytes = m_AssetBundle->bytes(asset);
    return clip;
  }
  if (asset.type == "text" || asset.type == "database") {
    const auto text = named(::make<TextAsset>(), asset.name);
    text->text = m_AssetBundle->bytes(asset);
    return text;
  }
  const bool plain = type == Described<DataAsset>::type;
  Ref<Object>& object = made[&asset];
  // A request for DataAsset wants the raw document, so it passes by a record made earlier.
  if (object && !plain) return object;
  const Json document = m_AssetBundle->document(asset);
  if (asset.type == "template") return build(document, templates(), nullptr, &object);
  // If the entry names no class, the requested type decides. When that gives no type that can be
  // made, the document comes back as a DataAsset.
  const Type* own = asset.about.has("class") ? Type::find(asset.about["class"].text()) : type;
  if (plain || !own || !own->make) {
    const auto data = named(::make<DataAsset>(), asset.name);
    data->json = document;
    return data;
  }
  // The record is stored in made before its fields are read, so a reference that leads back to
  // this asset finds it instead of making another.
  object = makeRecord(*own);
  if (refersToAssets(document)) entangled.push_back(object);
  readAll(*own, own->from(object.get()), document);
  return object;
}

Ref<Object> LoadedAssetBundle::GetAsset(std::string_view name, const Type* type) {
  if (!m_AssetBundle) return nullptr;
  // Entries of different kinds may share a name: the type picks among them, and a null type takes
  // the first.
  for (const BundleAsset& asset : m_AssetBundle->assets())
    if (sameWord(asset.name, name) && isKind(asset, type)) {
      Ref<Object> object;
      guarded(m_AssetBundleName.c_str(), [&] { object = make(asset, type); });
      return object;
    }
  return nullptr;
}

std::vector<Ref<Object>> LoadedAssetBundle::GetAllAssets(const Type* type) {
  std::vector<Ref<Object>> all;
  if (!m_AssetBundle) return all;
  for (const BundleAsset& asset : m_AssetBundle->assets())
    if (isKind(asset, type)) guarded(m_AssetBundleName.c_str(), [&] { all.push_back(make(asset, type)); });
  return all;
}

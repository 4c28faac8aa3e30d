/*
 * Creates the managers and connects each to what drives it. HotfixManager, JsonLibraryManager and
 * NetworkManager register for messages in Init, PhysicsManager for loaded scenes and CacheManager
 * for the start of a frame. The work happens later in these handlers: patches are exchanged,
 * server settings go into GlobalData, navigation data is forgotten and the battle is asked to
 * clear its lookups.
 */
#include "launch/managers.h"

#include "assets/AssetBundleManager.h"
#include "assets/LoadManager.h"
#include "assets/makers.h"
#include "engine/core/log.h"
#include "engine/navigation/navigation.h"
#include "engine/patch/patch.h"
#include "engine/scene/messages.h"
#include "framework/GlobalData.h"
#include "services/ConstUtility.h"
#include "stage/sound/SoundManager.h"

DESCRIBE("M.P.Managers.HotfixManager", HotfixManager, void, patchAssemblys);
DESCRIBE("M.P.Managers.JsonLibraryManager", JsonLibraryManager, void, OnLaunchUpdateCompleted);
DESCRIBE("M.P.Managers.CacheManager", CacheManager, void);
DESCRIBE("M.Common.PhysicsManager", PhysicsManager, void);
DESCRIBE("M.Common.NetworkManager", NetworkManager, void);

Question<void()> ClearBattleCacheData;

void startLaunchManagers() {
  HotfixManager::CreateInstance(true);
  JsonLibraryManager::CreateInstance(true);
  CacheManager::CreateInstance(true);
  PhysicsManager::CreateInstance(true);
  NetworkManager::CreateInstance(true);
  SoundManager::CreateSoundManager();
}

// --- patches

void HotfixManager::Init() {
  // Removing before adding keeps a single registration if Init runs again; otherwise one message
  // would reload the patches twice.
  messages.remove(ConstUtility::MESSAGERELOADPATCHES, this, &HotfixManager::OnReload);
  messages.add(ConstUtility::MESSAGERELOADPATCHES, this, &HotfixManager::OnReload);
}

void HotfixManager::OnReload() {
  // The list is emptied before the unloading starts, so it holds no old names while the new bundle
  // loads. Each patch has its own guarded call, so a failure in one does not take the others with
  // it.
  for (const std::string& name : std::exchange(patchAssemblys, {})) guarded("patch", [&] { unloadPatch(name); });
  if (!AssetBundleManager::HashAssetBundle("hotfix", true)) return;  // this version has no patches
  const BundlesLoaded loaded{this, [this] {
                               for (const Ref<TextAsset>& patch : LoadManager::GetBundleAllAsset<TextAsset>("hotfix"))
                                 if (patch)
                                   guarded("patch", [&] {
                                     // The name ends before the first dot, so "Fight.dll.bytes"
                                     // becomes "Fight". Without a dot, find returns npos and
                                     // substr keeps the whole name.
                                     const std::string name = patch->name.substr(0, patch->name.find('.'));
                                     loadPatch(name, patch->text, trustedKey);
                                     // Recorded after loadPatch, so a patch that throws there is
                                     // not listed, and the next reload does not try to unload it.
                                     patchAssemblys.push_back(name);
                                   });
                             }};
  // The names arrive with onCompleted, so patchAssemblys may still be empty when OnReload returns.
  LoadManager::LoadAssetBundle("hotfix", {.onCompleted = loaded, .runInBackground = true});
}

void JsonLibraryManager::Init() {
  messages.remove(ConstUtility::MESSAGELAUNCHUPDATED, this, &JsonLibraryManager::OnLaunchUpdateCompleted);
  messages.add(ConstUtility::MESSAGELAUNCHUPDATED, this, &JsonLibraryManager::OnLaunchUpdateCompleted);
}
void JsonLibraryManager::OnLaunchUpdateCompleted() {}

// --- settings of the realm

void NetworkManager::Init() {
  messages.remove("m_26", this, &NetworkManager::OnNetWorkSetting);
  messages.add("m_26", this, &NetworkManager::OnNetWorkSetting);
}

void NetworkManager::OnNetWorkSetting(const Message& message) {
  const Json& all = message.data.json;
  GlobalData& settings = *GlobalData::I();
  // Pairs of a key in the message and the setting it replaces. Keys that the message lacks leave
  // their settings as they are: a message with just "appPort" changes that port and no address. A
  // new text setting needs one more row here; numbers belong in the table of ports, whose values
  // are converted to int.
  const std::pair<const char*, Override<std::string>*> texts[] = {{"appIp", &settings.appIp},
                                                                  {"appLocalIp", &settings.appLocalIp},
                                                                  {"punCodeV", &settings.punCodeVersion},
                                                                  {"photonAppId", &settings.photonAppId},
                                                                  {"punLobby", &settings.lobby},
                                                                  {"punMLobby", &settings.matchingLobby},
                                                                  {"punPVELobby", &settings.pveLobby},
                                                                  {"photonIP", &settings.photonIP},
                                                                  {"photonLocalIP", &settings.photonLocalIP},
                                                                  {"masterIP", &settings.masterIP},
                                                                  {"masterLocalIP", &settings.masterLocalIP}};
  const std::pair<const char*, Override<int>*> ports[] = {
      {"appPort", &settings.appPort}, {"photonPort", &settings.photonPort}, {"masterPort", &settings.masterPort}};
  for (const auto& [key, setting] : texts)
    if (all.has(key)) (*setting)(all[key].text());
  for (const auto& [key, setting] : ports)
    if (all.has(key)) (*setting)(as<int>(all[key]));
}

// --- navigation

void PhysicsManager::Init() {
  object().name = "FixedManager";
  // The object outlives the scenes, so one registration serves the whole run.
  scenes.onLoaded.addOnce(this, &PhysicsManager::OnSceneLoaded);
}
void PhysicsManager::OnSceneLoaded() { navigation::forget(); }

// --- the battle's lookups

void CacheManager::Init() { loop.onBegin.addOnce(this, &CacheManager::OnFrame); }
void CacheManager::OnFrame() { ClearBattleCacheData(); }

// Loads the manager itself, and lists the bundles that its battle needs.
#include "assets/AssetBundleUpdate.h"
#include "battle/loading/LoadScreen.h"
#include "battle/loading/PreLoadAssetManager.h"
#include "battle/loading/loading.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/session/GameInfo.h"
#include "battle/session/fighters.h"
#include "battle/session/neighbours.h"
#include "data/fights/Base_enemy.h"
#include "services/ConstUtility.h"

// Brings a battle manager into being and collects the bundle names for its battle. LoadBattleScene
// starts the routine, which removes the old manager, waits for the preloader, opens the load
// screen, loads the manager's own bundle and initializes a copy of the template in it.
// GetBundleRequestAsset then answers which further bundles the fight needs, from the descriptor
// and both sides' fighters in GameInfo.
static Routine LoadInGameManager(std::string name) {
  // Destroyed at once, so that the old manager is gone before the new one is created below.
  if (InGameManager_Base::IsValid()) destroyNow(&InGameManager_Base::I()->object());
  co_await PreLoadAssetManager::CreateInstance(true)->WhenReady();
  BattleUtility::InitDialogueManager();
  if (GameInfo::descriptor().policy().loadPlot && name != "InGameManager_CopyArena") InGameManager_Base::PlayPlotBeforeLoading();
  co_await LoadScreen::StartAsyncLoadUI();

  // Bundle names are in lower case, while the template keeps its own spelling:
  // InGameManager_CopyArena is looked up in battle/ingamemanager_copyarena.
  const BundleNames bundle(1, "battle/" + lower(name));
  co_await BattleUtility::LoadBattleAssetBundle(bundle, 0, 10);
  const Ref<SceneObject> original = BattleUtility::GetTemplate(bundle[0], name);
  if (!original) throw std::runtime_error("there is no battle manager " + name);
  instantiate(original)->get<InGameManager_Base>()->Initialize();
}

void InGameManager_Base::LoadBattleScene(std::string manager) {
  LoadScreen::networkDownload = false;
  // GameInfo runs the routine, not a manager, because the routine destroys the current manager and
  // would otherwise lose its owner.
  GameInfo::run(LoadInGameManager(std::move(manager)));
}

// --- bundles

void InGameManager_Base::GetBundleRequestAsset(BundleNames& list) {
  const auto addNamed = [&](const char* folder, const std::string& name) {
    // An empty name means that the fight has no such part, and a bare folder must not be
    // requested.
    if (!name.empty()) list.push_back(folder + lower(name));
  };
  const auto addRoles = [&](const Fighters& fighters) {
    for (const Ref<FightDataVo>& fighter : fighters) BattleUtility::AddRolePath(fighter, list);
  };
  for (const std::string& shared : AssetBundleUpdate::GetBundleList("battleasset")) list.push_back(shared);
  addNamed("battle/", GameInfo::descriptor().ui_Battle);
  addNamed("battle/", GameInfo::descriptor().ui_Pause);
  list.emplace_back(ConstUtility::BUNDLEUISTART);
  addNamed("battle/sounds/bg/", GameInfo::descriptor().Music());
  addNamed("battle/chapters/", GameInfo::descriptor().battleData);
  addNamed("battle/scenes/", GameInfo::descriptor().battleScene);
  // Each side has a single car, so the two are wrapped in a list to go the same way as the groups
  // below.
  addRoles({GameInfo::mine().car, GameInfo::theirs().car});
  for (const Fighters& fighters : {GameInfo::mine().idols, GameInfo::mine().crew, GameInfo::mine().towers, GameInfo::mine().beasts,
                                   GameInfo::theirs().crew, GameInfo::theirs().idols})
    addRoles(fighters);
  for (const std::string_view name :
       {ConstUtility::BUNDLEBUFFOBJECT, ConstUtility::BUNDLE_AUDIOS_BARKDIALOGUE, ConstUtility::BUNDLEUIEND, ConstUtility::BUNDLEBUFF})
    list.emplace_back(name);
  for (const char* icons : {"icon/head", "icon/skill"}) list.emplace_back(icons);
  drops().RequestList(list);
}

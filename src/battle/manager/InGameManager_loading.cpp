// The manager itself is loaded, and tells which bundles its battle needs.
#include "assets/LoadProgressUI.h"
#include "battle/loading/PreLoadAssetManager.h"
#include "battle/loading/loading.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/session/GameInfo.h"
#include "battle/session/fighters.h"
#include "battle/session/neighbours.h"
#include "data/fights/Base_enemy.h"
#include "services/ConstUtility.h"
#include "ui/views/UISceneLoader.h"

// --- the loading screen

Routine InGameManager_Base::RaiseLoadUI() {
  if (!loadProgressUI) loadProgressUI = LoadManager::CreateInstance(true)->LoadSceneUI;
  if (!loadProgressUI || (loadProgressUI->begin() && loadProgressInfo)) co_return;
  loadProgressUI->Begin();
  loadProgressInfo = loadProgressUI->AddHandle(LoadingProgressInfo::Custom, {}, {}, 100);
  loadProgressUI->StartProgress();
  co_await frame();
}

static void letTheTownGo() {
  UISceneLoader::UnloadAssetBundleGroup();
  LoadManager::UnloadAllEmptyGroupAssetBundle({.resourcesUnload = true});
}

Routine InGameManager_Base::StartAsyncLoadUI() {
  co_await RaiseLoadUI();
  if (loadProgressInfo) loadProgressInfo->onCompleted = {forever(), [] { letTheTownGo(); }};
  else letTheTownGo();
}

void InGameManager_Base::SetLoadUI(const std::string& url) {
  if (url.empty()) return;
  Ref<LoadProgressUI>& screen = LoadManager::CreateInstance(true)->LoadUiDic[url];
  if (!screen) screen = LoadProgressUI::Create(url);
  if (screen) loadProgressUI = screen;
}

void InGameManager_Base::CheckNetWorkDownload(const Ref<AssetBundleUpdate>& update) {
  networkDownload |= update && update->networkDownload;
}

// --- the manager

static Routine LoadInGameManager(std::string name) {
  if (InGameManager_Base::IsValid()) destroyNow(&InGameManager_Base::I()->object());
  co_await PreLoadAssetManager::CreateInstance(true)->WhenReady();
  BattleUtility::InitDialogueManager();
  if (GameInfo::descriptor().policy().loadPlot && name != "InGameManager_CopyArena") InGameManager_Base::PlayPlotBeforeLoading();
  co_await InGameManager_Base::StartAsyncLoadUI();

  const BundleNames bundle(1, "battle/" + lower(name));
  co_await BattleUtility::LoadBattleAssetBundle(bundle, 0, 10);
  const Ref<SceneObject> original = BattleUtility::GetTemplate(bundle[0], name);
  if (!original) throw std::runtime_error("there is no battle manager " + name);
  instantiate(original)->get<InGameManager_Base>()->Initialize();
}

void InGameManager_Base::LoadBattleScene(std::string manager) {
  networkDownload = false;
  GameInfo::run(LoadInGameManager(std::move(manager)));
}

// --- bundles

static void addOnce(BundleNames& list, const std::string& name) {
  if (!name.empty() && !std::ranges::count(list, name)) list.push_back(name);
}

void InGameManager_Base::GetBundleRequestAsset(BundleNames& list) {
  const auto addNamed = [&](const char* folder, const std::string& name) {
    if (!name.empty()) list.push_back(folder + lower(name));
  };
  const auto addRoles = [&](const Fighters& fighters) {
    for (const Ref<FightDataVo>& fighter : fighters) BattleUtility::AddRolePath(fighter, list);
  };
  for (const std::string& shared : AssetBundleUpdate::GetBundleList("battleasset")) list.push_back(shared);
  addNamed("battle/", GameInfo::descriptor().ui_Battle);
  addNamed("battle/", GameInfo::descriptor().ui_Pause);
  list.emplace_back(ConstUtility::BUNDLEUISTART);
  addNamed("battle/sounds/bg/", GameInfo::descriptor().battleBgm);
  addNamed("battle/chapters/", GameInfo::descriptor().battleData);
  addNamed("battle/scenes/", GameInfo::descriptor().battleScene);
  addRoles({GameInfo::mine().car, GameInfo::theirs().car});
  for (const Fighters& fighters :
       {GameInfo::mine().idols, GameInfo::mine().crew, GameInfo::mine().towers, GameInfo::theirs().crew, GameInfo::theirs().idols})
    addRoles(fighters);
  for (const std::string_view name :
       {ConstUtility::BUNDLEBUFFOBJECT, ConstUtility::BUNDLE_AUDIOS_BARKDIALOGUE, ConstUtility::BUNDLEUIEND, ConstUtility::BUNDLEBUFF})
    list.emplace_back(name);
  for (const char* icons : {"icon/head", "icon/skill"}) list.emplace_back(icons);
  drops().RequestList(list);
}

void InGameManager_Base::AddRolePath(const Ref<FightDataVo>& frv, BundleNames& list) {
  if (!frv) return;
  addOnce(list, lower(frv->assetBundle));
  for (const std::string& summoned : frv->summonBundleNames) addOnce(list, summoned);
  addOnce(list, BattleUtility::GetAudioPath(frv->name));
}

static void RoleSummon(const User_skill_buff& buff, BundleNames& list) {
  for (const auto& [key, unit] : buff.Values().members()) {
    if (!unit.isObject()) continue;
    const int id = as<int>(unit.has("eid") ? unit["eid"] : unit["pid"]);
    const bool isRole = !unit.has("eid") || !Base_enemy::table.find(id);
    const FighterOrder order{.id = id, .roleType = isRole ? "Role" : "Enemy", .isFriend = isRole, .summon = true};
    InGameManager_Base::AddRolePath(GetFightData(order), list);
  }
}

static void RoleBuffChange(const User_skill_buff& buff, const FightDataVo& frv, BundleNames& list) {
  if (buff.Values().has("Stance"))
    addOnce(list, format("battle/datas/players/{0}_data/movesetdata_{1}", lower(frv.name), buff.Values()["Movedata"].text()));
}

static void BuffDataEff(const Base_skill_buff& row, BundleNames& list) {
  for (const std::string& effect : {row.eff1, row.eff2, row.eff3, row.eff4, row.eff5, row.eff6})
    if (const size_t bar = effect.find('|'); bar != std::string::npos) list.push_back(effect.substr(0, bar));
}

void InGameManager_Base::ResolveBuffData(const Ref<FightDataVo>& frv, BundleNames& list, bool passiveBuffs) {
  constexpr int summons = 2201, changesStance = 9041;
  const auto resolve = [&](const User_skill_buff& buff, const std::string& skill) {
    const Ref<Base_skill_buff> row = buff.BaseSkillBuff();
    if (!row) return logError(format("技能:{0}:base_skill_buff::ID::{1}没有这条数据", skill, buff.bid));
    if (row->type == summons) RoleSummon(buff, list);
    if (row->type == changesStance) RoleBuffChange(buff, *frv, list);
    BuffDataEff(*row, list);
  };
  for (const auto& [id, skill] : frv->skills)
    if (skill->us)
      for (const Ref<User_skill_buff> buff : skill->us->UserSkillBuffs()) resolve(*buff, id);
  if (passiveBuffs)
    for (const Ref<User_skill_buff> buff : frv->passiveBuffs) resolve(*buff, "");
}

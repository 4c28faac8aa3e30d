// Right after the login, loads what all battles share, and keeps it: bundles, FightHub, pools, hit effects and tables.
#pragma once
#include <deque>
#include <map>
#include <set>

#include "framework/BaseISingleton.h"

class SpawnPool;

// The last few keys that were used, the latest at the end.
struct RecentKeys : std::deque<std::string> {
  void touch(const std::string& key);
  bool has(const std::string& key) const { return std::ranges::count(*this, key); }
};

class PreLoadAssetManager : public BaseISingleton<PreLoadAssetManager> {
 public:
  void PreloadAssets();
  bool isPreladReady() const { return state == Preload::ready; }
  bool isPreloading() const { return state == Preload::running; }
  Routine WhenReady();  // tries again if loading has failed; throws if that fails, too
  static Ref<SpawnPool> GetPoolUI();
  Routine KeepEffect(Ref<SceneObject> effect, int count, int limit);  // keeps copies of an effect that all battles use

  // --- assets that stay loaded between battles
  void AddEffect(const std::string& key, const Ref<SceneObject>& effect);
  void CleanInvalidPreloadEffect();
  void AddPreloadBundle(const std::string& name, const std::vector<std::string>& assetBundles);
  void PreLoadBattleAsset(Callback<> onCompleted);
  RecentKeys preloadRoleKey;  // models whose units stay in their pool. None do yet
  void ClearPreloadRoleAndEffect();

  void onCreate() override;

 private:
  enum class Preload { idle, running, ready };
  Routine Prepare();
  Routine KeepSharedEffects();
  void OnApplicationReset();

  Preload state = Preload::idle;
  RecentKeys preloadEffectKey, preloadBundleKey;
  std::map<std::string, std::set<std::string>> preloadBundles;
  std::string currentBundleKey;
};

// A real battle that doesn't end by itself, for units that a test sends in. The crew doesn't fight, the wagon can't be destroyed, and the
// foes of the first wave are parked behind it.
#pragma once
#include "battle/ai/AiController.h"
#include "battle/manager/SpawnManager.h"
#include "battle/objects/FightDataVo.h"
#include "battle/session/fighters.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "data/fights/Base_ai.h"
#include "tests/battle/battle.h"

class Battlefield : public BattleGame {
 public:
  explicit Battlefield(const BattleOptions& options = {}) : BattleGame(options) {
    for (const Ref<SmartSpawnScript>& wave : SpawnManager::I()->spawners()) wave->openNextOnComplete = wave->openNextOnEnd = false;
    for (int second = 0; second < 5; ++second) {
      run(1);
      for (const Ref<Character>& unit : manager().units.all) {
        unit->StopAI();
        if (unit->stageObjectTag() == StageObjectTag::Opponent) park(*unit);
      }
    }
    toughen(car());
  }

  static Ref<Character> car() { return manager().units.mine.cars.front(); }
  static Ref<Character> toughen(const Ref<Character>& unit) {
    unit->LifePoints(1e7f);
    unit->currentLifePoints(1e7f);
    return unit;
  }

  Ref<SceneObject> templateOf(const FightDataVo& record) {
    if (!AssetBundleManager::LoadedAssetBundles.contains(record.assetBundle)) {
      const Ref<Object> loader = make<Object>();
      bool loaded = false;
      LoadManager::LoadAssetBundle({record.assetBundle}, {.onCompleted = {loader.get(), [&] { loaded = true; }}, .runInBackground = true});
      REQUIRE(drive.until([&] { return loaded; }, 30));
    }
    return LoadManager::GetBundleAsset<SceneObject>(record.assetBundle, record.name);
  }

  // Adds the unit of a row in base_enemy. ai: the name of its AI; without one it stands still. overrides: as "data" in base_ai.
  Ref<Character> enter(int id, const std::string& ai, Vec3 at, bool isFriend, const std::string& overrides = "") {
    const Ref<FightDataVo> record = GetFightData({.id = id, .ignoreSuppress = true});
    record->aiData = makeFrom<Base_ai>({{"name", ai}, {"data", overrides}});
    const Ref<Character> unit = instantiate(templateOf(*record))->get<Character>();
    const Ref<SceneObject> mind = ai.empty() ? nullptr : LoadManager::GetBundleAsset<SceneObject>("battle/ai", ai);
    unit->SetComponent();
    unit->SetPositionAndRotation(at, Quat::euler({0, isFriend ? 90.f : 270.f, 0}));
    if (isFriend) manager().InitFriend(unit, record, {mind}, false);
    else manager().InitOpponent(unit, record, mind, false, false);
    unit->ResetAI();
    return unit;
  }
  Ref<Character> foe(int id, const std::string& ai, Vec3 at, const std::string& overrides = "") {
    return enter(id, ai, at, false, overrides);
  }
  Ref<Character> ally(int id, const std::string& ai, Vec3 at) { return enter(id, ai, at, true); }

 private:
  static void park(Character& unit) {
    unit.IsInvincable(true);
    unit.SetPosition({-8, 0, unit.position().z});
    unit.isFixed(true);
  }
};

// The game's own fighters on an empty lane, without a manager or AI: the test presses their buttons.
#pragma once
#include <doctest/doctest.h>

#include "assets/LoadManager.h"
#include "battle/buffs/BuffController.h"
#include "battle/buffs/BuffManager.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/moves.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/dice.h"
#include "battle/objects/messages.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/Hit.h"
#include "battle/units/Character.h"
#include "data/fights/Base_enemy.h"
#include "engine/io/authored.h"
#include "framework/DelayActionManager.h"
#include "framework/TimeManager.h"
#include "stage/effects/EffectManager.h"
#include "tests/figures.h"

struct Duel : Figures {
  std::string heard;  // the ids of the messages about deaths, in their order
  // The listener for the messages that a test subscribes to. Derived fixtures and their tests use
  // it as well.
  const Ref<Object> ear = make<Object>();
  // Read before the constructor's body replaces the variable, and put back by the destructor. It
  // must be set already, since a std::string can't be made from a null pointer.
  const std::string packageBefore = getenv("WALLMARCH_PACKAGE");

  Duel() {
    setenv("WALLMARCH_PACKAGE", "build/content/package", 1);
    LoadManager::CreateInstance(true);
    takeErrors();  // forgets the errors about missing screens
    build(Json::parse(R"({"components": {"M.Common.TimeManagerCore": {}}})"));
    // The box is centred at -0.5 and 1 high, so its top lies at 0, the height at which ally and
    // foe place their fighters. It reaches 50 to either side.
    build(Json::parse(R"({"layer": "Ground", "position": [0, -0.5, 0], "components": {"BoxCollider": {"size": [100, 1, 10]}}})"));
    EffectManager::CreateInstance(false);
    DelayActionManager::CreateInstance(false);
    BuffManager::CreateInstance(false);
    // Fixes the length of a step; tests count 30 of them as a second.
    TimeManager::targetFixedFrameRate(30);
    // The same seed for each test, so chances turn out the same from run to run.
    Dice::seed(7);
    // Bundles have to be open before an asset is taken from them, as the line after this one does.
    for (const char* bundle : {"battle/fighthubconfig", "battle/role/common", "fighthub/ht", "battle/buff", "battle/trees"}) open(bundle);
    instantiate(asset<SceneObject>("battle/fighthubconfig/FightHubConfig"));
    FightHub::StartFight(GameType::PVE);
    for (const char* id : {"m_8", "m_9", "m_1", "m_12"})
      messages.add(id, ear.get(), [this](const Message& told) { heard += told.id + " "; });
  }
  ~Duel() {
    loop.clear();
    AssetBundleManager::LoadedAssetBundles.clear();  // loop.clear() has destroyed the missiles that their moves need
    setenv("WALLMARCH_PACKAGE", packageBefore.c_str(), 1);
    // Comes last so that errors from the teardown count too. A test that provokes an error on
    // purpose has to take it out with takeErrors before it ends.
    CHECK(join(takeErrors(), "\n") == "");
  }

  static void open(const std::string& bundle) {
    // A reference into the map, so the assignment fills the entry itself. A bundle that is already
    // open stays as it is, and callers may name it again.
    Ref<LoadedAssetBundle>& loaded = AssetBundleManager::LoadedAssetBundles[bundle];
    if (!loaded) loaded = make<LoadedAssetBundle>(bundle, PackedContent::bundle(bundle));
  }

  // A friend faces right, an opponent left. Each has 1000 life, 100 attack and no poise.
  static Ref<Character> enter(const std::string& model, Vec3 at, StageObjectTag side, const std::vector<int>& skills = {}) {
    const auto record = make<FightDataVo>();
    // The row has to come first, since the round numbers below replace some of its values.
    record->base_property(Base_enemy::table.find(20001));
    record->hp = record->maxHp = 1000;
    record->property.pAtk = 100;
    record->RunForwardSpeed = 2;
    for (const int id : skills) record->skills.set(text(id), make<SkillData>(make<User_skill>(1, 0, id, 1)));

    // The folder is in lower case while the asset keeps its spelling: Male becomes
    // battle/role/male/Male.
    const std::string bundle = (model.starts_with("SiegeCar") ? "battle/siegecar/" : "battle/role/") + lower(model);
    open(bundle);
    if (PackedContent::bundle("moves/" + lower(model))) open("moves/" + lower(model));
    const Ref<Character> fighter = instantiate(asset<SceneObject>(bundle + "/" + model))->get<Character>();
    fighter->SetComponent();
    fighter->mainObjTag = side;
    fighter->isActivated = true;
    fighter->Initialize();
    fighter->InitCharacterProperty(record);
    BattleUtility::SetInValidMove(*fighter->moveSetScript(), record);
    fighter->SetPositionAndRotation(at, Quat::euler({0, side == StageObjectTag::Friend ? 90.f : 270.f, 0}));
    return fighter;
  }
  static Ref<Character> ally(const std::string& model, float x, const std::vector<int>& skills = {}) {
    return enter(model, {x, 0, 0}, StageObjectTag::Friend, skills);
  }
  static Ref<Character> foe(const std::string& model, float x, const std::vector<int>& skills = {}) {
    return enter(model, {x, 0, 0}, StageObjectTag::Opponent, skills);
  }
};

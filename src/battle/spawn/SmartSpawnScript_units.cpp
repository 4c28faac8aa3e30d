// Brings single units into the battle, and passes on orders to all of a spawner's units.
#include "assets/LoadManager.h"
#include "battle/ai/AiController.h"
#include "battle/hits/effects.h"
#include "battle/hits/moves.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/moves/FightHub.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/messages.h"
#include "battle/records/CharacterInfo.h"
#include "battle/session/neighbours.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/SiegeCar.h"
#include "data/fights/Base_ai.h"
#include "engine/scene/pool.h"
#include "framework/GameSetting.h"
#include "stage/effects/EffectController.h"

namespace {

// The wagon itself has the pick -1, and its stations count from 0. The other two are values of
// enemyType.
constexpr int carCode = -1, plainEnemy = 0, bossEnemy = 3;

// Takes the unit from the enemy pool if that is switched on and exists, else makes a new one. The
// prefab's own scale is kept either way.
Ref<SceneObject> makeUnit(const Ref<SceneObject>& original, Vec3 position, Quat rotation) {
  const Pose at{position, rotation, original->local.scale};
  const Ref<SpawnPool> pool = GlobalData::I()->EnemyPool() ? SpawnPool::named(ConstUtility::POOLENEMYPOOL, false) : nullptr;
  const Ref<SceneObject> made = pool ? pool->Spawn(original, at) : instantiate(original);
  if (!made) return nullptr;
  // The pool was given the pose in Spawn, but a plain copy still has to be moved there.
  if (!pool) made->setWorld(at);
  made->setActive(true);
  return made;
}

void tagUnlessTagged(SceneObject& unit, std::string_view tag) {
  if (unit.tag.empty() || unit.tag == ConstUtility::TagUntagged) unit.tag = tag;
}

// Sets an opponent's tag and type. `called`, the tag in the formation, overrides the type in the unit's row.
void tagOpponent(SceneObject& unit, const std::string& called, FightDataVo& record) {
  // Must come before the type is overwritten below. A row of type 3 called TagEnemy gets team 3
  // and then type 0. The record belongs to the entry, so for its next unit the type is already 0,
  // but the team is still 3.
  if (called == ConstUtility::TagEnemy && record.enemyType == bossEnemy) record.team = 3;
  if (!called.empty()) record.enemyType = called == ConstUtility::TagBoss ? bossEnemy : plainEnemy;
  if (record.enemyType == bossEnemy) unit.tag = ConstUtility::TagBoss;
  else if (record.enemyType == plainEnemy) unit.tag = ConstUtility::TagEnemy;
  else tagUnlessTagged(unit, ConstUtility::TagEnemy);
}

// Hangs the effect from the unit's row of base_ai on the unit, switched off, under its name in
// effectDic. An effect that is already there is not made twice.
void addAiEffect(Character& unit, const FightDataVo& record) {
  const Ref<AiController> ai = unit.AiContrl();
  const std::string name = record.aiData ? record.aiData->effect : "";
  if (!ai || name.empty() || ai->effectDic[name]) return;
  const Ref<SceneObject> original = LoadManager::GetBundleAsset<SceneObject>("battle/ai", name);
  if (!original) return;
  ai->effectDic[name] = instantiate(original, &unit.object());  // not from a pool, which would take it back when it is switched off
  ai->effectDic[name]->setActive(false);
}

void guideFrom(SceneObject& point, Character& unit) {
  const Ref<AiController> ai = unit.AiContrl();
  if (!ai) return;
  // The component is added if it is missing, so the place can be any object. A new one has no
  // guidePoints and yields no positions.
  ai->SetGuidePos(point.getOrAdd<SmartSpawnPointCheck>()->GetGuidePos());
  ai->ResetEffectDic();
}

}  // namespace

// In a siege, stations exist only once enlist has noted the wagon, so the wagon must enter before
// its crew. Elsewhere pick is a position in spawnChecks, and a negative pick becomes a huge size_t
// that fails the range check.
Ref<SceneObject> SmartSpawnScript::placeOf(int pick) const {
  if (isSiege) return pick < 0 ? startPos : currentSiegeCar ? currentSiegeCar->station(pick) : nullptr;
  return size_t(pick) < spawnChecks.size() && spawnChecks[size_t(pick)] ? &spawnChecks[size_t(pick)]->object() : nullptr;
}

// Brings in one unit of entry `index` at place `pick`, using up preloaded units before making new
// ones. If no unit results, giveUp undoes the booking. The messages go out last, so listeners find
// the unit already in the spawner's lists.
void SmartSpawnScript::SpawnItem(int pick, int index) {
  const Ref<FormationData> entry = entries()[size_t(index)];
  const Ref<SceneObject> place = placeOf(pick);
  // Read now, because enterPreloaded takes the unit out of the list and the steps after it still
  // need the answer.
  const bool preloaded = !entry->preLoadInfos.empty();
  Ref<Character> unit;
  if (!place) logError(format("{0} has no point {1} for unit {2}", object().name, pick, entry->mId));
  else guarded("spawn", [&] { unit = preloaded ? enterPreloaded(*entry, pick, *place) : enterFresh(*entry, pick, *place); });
  if (!unit) return giveUp(pick);
  // The formation can lower the life but not raise it above the maximum: hp 500 on a unit with 300
  // gives 300. With 0 or less the unit keeps what it has.
  if (entry->hp > 0) unit->currentLifePoints(std::min(float(entry->hp), unit->LifePoints()));

  // These tags are set last, because a unit loses all tags but its own as it enters.
  if (entry->finalTarget) unit->SetTag(StageObjectTag::FinalTarget, true);
  if (entry->firstHurtMessage) unit->SetTag(StageObjectTag::FirstHurtMessage, true);
  switchAI(*unit, *entry, pick, isAutoResetAi && (preloaded || !isManualOpenAI));
  enlist(unit, pick, index, *place);
  plots().message("OnItemSpawn:" + unit->characterInfo->militaryRank + "_" + plots().actorName(&unit->object()));
  const Ref<SpawnItemMessage> spawned = make<SpawnItemMessage>();
  spawned->gameObject = &unit->object();
  if (preloaded) {
    spawned->spawnIndex = index;
    spawned->waveIndex = waveIndex;
    spawned->spawnName = object().name;
  }
  messages.send(ConstUtility::MESSAGESPAWNITEM, spawned);
}

// Frees the point of a unit that couldn't be created. Otherwise the wave would never end.
void SmartSpawnScript::giveUp(int pick) {
  --tmpSpawnCount;
  // A result from placeOf also proves that pick is a valid index with a point behind it. Siege
  // stations are not in spawnChecks, so there is no point to free.
  if (!isSiege && placeOf(pick)) spawnChecks[size_t(pick)]->SetCanWeSpawn(true);
}

// Puts a unit in its place. The crew rides on the wagon, and faces the same way.
void SmartSpawnScript::put(Character& unit, int pick, SceneObject& place) const {
  const bool crew = isSiege && pick >= 0;
  unit.SetPosition(place.position());
  unit.SetRotation((crew ? *startPos : place).world().rotation);
  if (crew) unit.object().setParent(&place, true);
  if (!isSiege) guideFrom(place, unit);
}

Ref<Character> SmartSpawnScript::enterPreloaded(FormationData& entry, int pick, SceneObject& place) {
  // Copied and not referenced, because the next line destroys the list's element. Taking it out
  // first also means that a unit that fails here isn't tried again.
  const auto [record, unitObject, unit] = entry.preLoadInfos.front();
  entry.preLoadInfos.erase(entry.preLoadInfos.begin());
  unitObject->setWorld({place.position(), place.world().rotation, unitObject->world().scale});
  unitObject->setActive(true);
  if (!unit) return nullptr;
  put(*unit, pick, place);
  // The station was unknown when the unit was preloaded, so it is set now, before the record is
  // used.
  if (isSiege) record->pos = pick;
  if (isFriend) InGameManager_Base::I()->InitFriendData(unit, record, isSiege);
  else InGameManager_Base::I()->InitOpponentData(unit, record, isSiege, isInvincible);
  return unit;
}

Ref<Character> SmartSpawnScript::enterFresh(FormationData& entry, int pick, SceneObject& place) {
  const Ref<SceneObject> made = entry.mPrefab ? makeUnit(entry.mPrefab, place.position(), place.world().rotation) : nullptr;
  if (!made) logError("The object you are trying to spawn has not been set.");
  const Ref<Character> unit = made ? made->get<Character>() : nullptr;
  if (!unit) return nullptr;
  // The object is already in the scene here. If the set-up throws, it is destroyed before the
  // exception goes on to SpawnItem, so no half-finished unit stays behind.
  try {
    unit->SetComponent();
    put(*unit, pick, place);
    setUp(unit, entry, isSiege ? std::optional(pick) : std::nullopt, false);
  } catch (...) {
    destroy(made);
    throw;
  }
  return unit;
}

// Shared by fresh and preloaded units. Preloading passes no station, since the place is not known
// until the unit enters.
Ref<FightDataVo> SmartSpawnScript::setUp(const Ref<Character>& unit, FormationData& entry, std::optional<int> station, bool preload) {
  const Ref<SceneObject> ai = entry.sqlAiPrefab ? entry.sqlAiPrefab : runningFormationData->FormationAiPrefab;
  if (ai) addAiEffect(*unit, *entry.mData);
  if (unit->AiContrl()) unit->AiContrl()->aiMessage = entry.message;
  if (isFriend) tagUnlessTagged(unit->object(), ConstUtility::TagFriend);
  else tagOpponent(unit->object(), entry.mTag, *entry.mData);

  // Each unit gets its own record. The clone must come after tagOpponent, which writes team and
  // type into the entry's record.
  const Ref<FightDataVo> record = entry.mData->Clone();
  record->skillBgUrl = entry.mData->skillBgUrl;
  if (station) record->pos = *station;
  if (isFriend) InGameManager_Base::I()->InitFriend(unit, record, ai ? SceneObjects{ai} : SceneObjects(), isSiege, preload);
  else InGameManager_Base::I()->InitOpponent(unit, record, ai, isSiege, isInvincible, preload);

  // Set after the unit is initialized, so that a name or rank in the formation has the last word.
  if (!entry.mName.empty()) unit->characterInfo->characterName = entry.mName;
  if (!entry.mRank.empty()) unit->characterInfo->militaryRank = entry.mRank;
  unit->InitializeBaseDialogue(entry.mName);
  return record;
}

// Makes all units of each entry ahead of time, far below the field, with their AI stopped and
// switched off. SpawnItem later takes them from preLoadInfos in the order they were made. Entries
// without a model are passed over.
void SmartSpawnScript::PreloadSpawnItem() {
  if (!runningFormationData) return logError("PreloadSpawnItem:::runningFormationData is Null " + object().name);
  const Vec3 outOfSight{0, -999, 0};
  for (const Ref<FormationData>& entry : entries())
    for (int i = 0; entry->mPrefab && i < entry->mAmount; ++i) {
      const Ref<SceneObject> made = makeUnit(entry->mPrefab, outOfSight, {});
      const Ref<Character> unit = made->get<Character>();
      const Ref<FightDataVo> record = unit ? setUp(unit, *entry, {}, true) : nullptr;
      if (unit) unit->StopAI();
      made->setActive(false);
      // Stored even without a Character. enterPreloaded then returns null, and SpawnItem gives the
      // place up.
      entry->preLoadInfos.push_back({record, made, unit});
    }
}

// Decides whether the AI of a unit that has just entered runs. The wagon itself, with its negative
// pick, is left alone.
void SmartSpawnScript::switchAI(Character& unit, const FormationData& entry, int pick, bool starts) const {
  if (isSiege && pick < 0) return;
  // Stations whose number ends in 0 or 9 belong to the wagon, such as 0, 9, 10 and 19. Those
  // between, such as 1 to 8, are crew.
  const bool partOfCar = isSiege && (pick % 10 == 0 || pick % 10 == 9);
  // Parts of the wagon follow isAutoResetAi alone, while other units follow what SpawnItem worked
  // out.
  if (partOfCar ? !isAutoResetAi : !starts) {
    unit.manualOpenAI |= isManualOpenAI;
    return unit.StopAI();
  }
  if (!partOfCar && isFriend && entry.useAutoAI) unit.currentAiName = GameSetting::AutoAiModeName();
  unit.manualOpenAI = false;
  // Before the fight runs, the AI stays stopped even for units that are allowed to start.
  if (FightHub::gameRunning) unit.ResetAI();
  else unit.StopAI();
}

void SmartSpawnScript::enlist(const Ref<Character>& unit, int pick, int index, SceneObject& place) {
  // Noted first, as placeOf needs the wagon to find a station for each of the crew.
  if (isSiege && pick == carCode) currentSiegeCar = cast<SiegeCar>(unit);
  if (!isFriend) {
    EnemyList.push_back(unit);
    // Corrects the opponents' total by the difference between the unit's real life and the planned
    // one: planned 1000 and real 1200 adds 200.
    if (SpawnManager::IsValid()) SpawnManager::I()->addOpHp(unit->LifePoints() - entries()[size_t(index)]->mData->maxHp);
  }
  SpawnItemList.push_back(unit);
  if (!std::ranges::count(spawnedInfo[index], unit)) spawnedInfo[index].push_back(unit);
  unit->InitBloodInfo();
  // The tracker frees the point and reports back when the unit leaves. Siege places may lack a
  // point component, so one is added.
  if (trackSpawnedObjects)
    unit->object().getOrAdd<SmartSpawnEnemyTracker>()->SetCharacter(this, place.getOrAdd<SmartSpawnPointCheck>(), index, unit);
}

// Takes the effect from the prefab, so the unit itself need not exist yet. Sieges show none.
void SmartSpawnScript::CreateStartEffect(const SpawnInfo& spawn) const {
  const Ref<Character> original = entries()[size_t(spawn.dataIndex)]->mPrefab->get<Character>();
  const Ref<SceneObject> place = isSiege ? nullptr : placeOf(spawn.point);
  if (place && original && original->createEffect)
    BattleUtility::showEffect(original->createEffect, {.pose = place->world(), .scale = original->scale(), .limited = false});
}

void SmartSpawnScript::KillEnemy() {
  // Loops over a copy, so a death that takes a unit out of EnemyList can't upset the loop.
  for (const Ref<Character>& unit : Units(EnemyList))
    if (unit && !unit->IsDied) BattleUtility::ToKillCharacter(unit);
}

// Adds the two counts instead of using ||, which would skip the second list once the first had the
// unit.
bool SmartSpawnScript::ClearItem(const Ref<Character>& unit) { return std::erase(EnemyList, unit) + std::erase(SpawnItemList, unit) > 0; }

void SmartSpawnScript::RemoveSpawnedInfo(int key, const Ref<Character>& unit) {
  // Checked first, because [] would create an empty list for an unknown key.
  if (spawnedInfo.contains(key)) std::erase(spawnedInfo[key], unit);
}

void SmartSpawnScript::CallEnemysAI(const std::string& eventStr, const std::string& key, const std::string& value) {
  for (const Ref<Character>& unit : living())
    if (unit->AiContrl()) unit->AiContrl()->CallOwnAI(eventStr, key, value);
}

// Changes the flags as well as the units present, so that units entering later start their AI too.
void SmartSpawnScript::OpenAutoResetAI() {
  isManualOpenAI = false;
  isAutoResetAi = true;
  OpenSpawnItemAI(true);
}

void SmartSpawnScript::OpenSpawnItemAI(bool openAI) {
  for (const Ref<Character>& unit : living()) {
    // Acts only on units in the other state, so an AI that is already running isn't started over.
    if (openAI && unit->isStopAi()) unit->ResetAI();
    else if (!openAI && !unit->isStopAi()) unit->StopAI();
  }
}

void SmartSpawnScript::OpenAutoResetSpawnItemAI() {
  if (isAutoResetAi) OpenSpawnItemAI(true);
}

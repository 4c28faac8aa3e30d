/*
 * Keeps the list of the battle's spawners and answers questions about waves, enemy counts and life
 * by going through it. Bulk commands work on the copy from spawners(), while lookups go through
 * firstSpawner() on the list itself. Some answers rest on stored state: `ended` remembers waves
 * whose spawners may be gone, TotalEnemyTypeDic holds the last count by type, and the two life
 * totals stay until CleanTempHp().
 */
#include "battle/manager/SpawnManager.h"

#include "battle/objects/FightDataVo.h"
#include "battle/session/neighbours.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/SiegeCar.h"

DESCRIBE("M.Battle.SpawnManager", SpawnManager, void, OpenSpawnActive, OpenAllSpawn, CloseAllSpawn);

using Spawner = Ref<SmartSpawnScript>;

// Returns the first match in order of registration, or null. It walks the list itself, so `match`
// must not add or remove spawners, which would invalidate the loop.
template <class Match> static Spawner firstSpawner(const Spawners& all, Match match) {
  for (const Spawner& spawn : all)
    if (spawn && match(*spawn)) return spawn;
  return nullptr;
}

// --- the registry

Spawners SpawnManager::spawners() const {
  Spawners all = allSmartSpawnScript;
  std::erase(all, nullptr);
  return all;
}

void SpawnManager::AddAllSmartSpawnScript(const Spawners& spawns) {
  for (const Spawner& spawn : spawns) AddSmartSpawnScript(spawn);
}

void SpawnManager::AddSmartSpawnScript(const Spawner& s) {
  // A spawner is listed once at most, or the sums of enemies and life would count it twice.
  if (!s || std::ranges::count(allSmartSpawnScript, s)) return;
  allSmartSpawnScript.push_back(s);
}

void SpawnManager::RemoveSmartSpawnScript(const Spawner& s) { std::erase(allSmartSpawnScript, s); }

Spawner SpawnManager::GetSmartSpawnScript(int index) const {
  return firstSpawner(allSmartSpawnScript, [&](const SmartSpawnScript& spawn) { return spawn.spawnIndex == index; });
}

Spawner SpawnManager::GetSideSpawn(bool isFriend) const {
  return firstSpawner(allSmartSpawnScript, [&](const SmartSpawnScript& spawn) { return spawn.object().name == (isFriend ? "My" : "Op"); });
}

// Returns the spawners' root, directly below the scene.
Ref<SceneObject> SpawnManager::GetSpawnRootTrans() const {
  // Climbs from the first spawner until the parent has no parent itself. For Scene > Level > Wave
  // > Spawner that is Level. The other spawners aren't looked at, and without spawners the result
  // is null.
  const Spawners all = spawners();
  Ref<SceneObject> root = all.empty() ? nullptr : &all[0]->object();
  while (root && root->parent() && root->parent()->parent()) root = root->parent();
  return root;
}

void SpawnManager::CleanItemFromSpawnScript(const Ref<Character>& character) {
  // Used for its side effect: the spawners are asked in turn, and the search stops at the first
  // whose ClearItem() returns true.
  firstSpawner(allSmartSpawnScript, [&](SmartSpawnScript& spawn) { return spawn.ClearItem(character); });
}

void SpawnManager::SetSpawnFllowTarget(const Ref<SceneObject>& tr) {
  fllowTarget = tr;
  // Moves at once instead of waiting for the next late update. A null target leaves the manager
  // where it is.
  onLate();
}

void SpawnManager::onLate() {
  if (fllowTarget) object().setPosition(fllowTarget->position());
}

// --- opening and closing

void SpawnManager::OpenFirstSpawn() {
  // The |= opens first spawners without closing others that are already open.
  for (const Spawner& spawn : spawners()) spawn->isOpen |= spawn->isTheFirstSpawn;
}

void SpawnManager::OpenAllSpawn() {
  for (const Spawner& spawn : spawners()) spawn->isOpen = true;
}

void SpawnManager::CloseAllSpawn() {
  for (const Spawner& spawn : spawners()) spawn->isOpen = false;
}

void SpawnManager::CloseAllSpawnImmediate() {
  const Spawners all = spawners();
  // Goes from the last registered spawner to the first. The null test is repeated although
  // spawners() drops empty entries, so one that becomes empty during the loop is skipped.
  for (auto spawn = all.rbegin(); spawn != all.rend(); ++spawn)
    if (*spawn) (*spawn)->CloseImmediate();
}

void SpawnManager::OpenSpawnActive(int index) {
  // Several spawners can share an index, and all of them are activated. The others keep their
  // state.
  for (const Spawner& spawn : spawners()) spawn->isActive |= spawn->spawnIndex == index;
}

void SpawnManager::IsLastWaveUse(bool use) {
  for (const Spawner& spawn : spawners()) spawn->isTheLastWave = use;
}

void SpawnManager::KillAllEnemy() {
  for (const Spawner& spawn : spawners()) spawn->KillEnemy();
}

// --- progress

int SpawnManager::GetSpawnStatus(int index) const {
  const Spawner spawn = GetSmartSpawnScript(index);
  // Asked before the null test, so that a noted wave whose spawner is gone is Ended, not Missing.
  // A spawner that isn't active is Waiting, whatever isEndSpawn() says.
  if (ended.contains(index)) return Ended;
  if (!spawn) return Missing;
  return !spawn->isActive ? Waiting : spawn->isEndSpawn() ? Ended : Active;
}

std::set<int> SpawnManager::beatenWaves() const {
  // Joins the noted waves with those whose spawners are still listed and have ended. Being a set,
  // it holds a wave found both ways once.
  std::set<int> beaten = ended;
  for (const Spawner& spawn : spawners())
    if (GetSpawnStatus(spawn->spawnIndex) == Ended) beaten.insert(spawn->spawnIndex);
  return beaten;
}

bool SpawnManager::IsSpawnEnd(bool isFriend) const {
  const auto isLast = [&](const SmartSpawnScript& spawn) { return spawn.isFriend == isFriend && spawn.isRealLastWave(); };
  const auto goesOn = [&](const SmartSpawnScript& spawn) { return spawn.isFriend == isFriend && (spawn.HasItem() || !spawn.isEndSpawn()); };
  const Spawner last = firstSpawner(allSmartSpawnScript, isLast);
  // If the side has a last wave, its first such spawner decides alone. Otherwise all spawners of
  // the side must have ended and hold no items, so a side without spawners counts as ended.
  return last ? last->isEndSpawn() : !firstSpawner(allSmartSpawnScript, goesOn);
}

Spawner SpawnManager::GetLastSpawn() const {
  return firstSpawner(allSmartSpawnScript, [](const SmartSpawnScript& spawn) { return spawn.isRealLastWave(); });
}

// Returns whether a spawner of the last wave has started or, with `started` false, hasn't. If there is no last wave, any spawner counts.
bool SpawnManager::lastWaveHas(bool started) const {
  // Without a last wave, the question goes to all spawners. With an empty list, the answer is
  // false for both values of `started`.
  const bool anyCounts = !GetLastSpawn();
  return bool(firstSpawner(allSmartSpawnScript, [&](const SmartSpawnScript& spawn) {
    return (anyCounts || spawn.isRealLastWave()) && spawn.isStartSpawn == started;
  }));
}

static bool isRunningLastWave(const SmartSpawnScript& spawn) { return spawn.isRealLastWave() && spawn.isActive && spawn.isOpen; }

bool SpawnManager::HashLastWaveAndActive() const { return bool(firstSpawner(allSmartSpawnScript, isRunningLastWave)); }

bool SpawnManager::HashLastWaveAndActive(const Ref<SmartSpawnEnemyTracker>& tracker) const {
  const auto isItsSpawner = [&](const SmartSpawnScript& spawn) {
    return spawn.object().id() == tracker->spawnHashCode && isRunningLastWave(spawn);
  };
  // `tracker` is tested first because the lambda dereferences it.
  return tracker && firstSpawner(allSmartSpawnScript, isItsSpawner);
}

bool SpawnManager::HasPlayableDirector() const { return GetSpawnRootTrans() && plots().hasDirector(GetSpawnRootTrans()); }

// --- counts

int SpawnManager::GetLastTotalAmount() const {
  int amount = 0;
  for (const Spawner& spawn : spawners()) amount += spawn->GetLastTotalAmount();
  return amount;
}

int SpawnManager::GetLastTotalAmountStric() const {
  int amount = 0;
  for (const Spawner& spawn : spawners()) amount += spawn->GetLastTotalAmountStrict();
  return amount;
}

const std::map<int, int>& SpawnManager::GetEnemyTypeData(const Spawners& sss) {
  // Starts afresh, so the counts cover just the spawners passed in. The result refers to the
  // member, and the next call changes what an earlier caller still holds.
  TotalEnemyTypeDic.clear();
  for (const Spawner& spawn : sss)
    if (spawn && spawn->GetEnemyTypeData()) SetEnemyTypeData(*spawn->GetEnemyTypeData());
  return TotalEnemyTypeDic;
}

void SpawnManager::SetEnemyTypeData(const std::map<int, int>& etd) {
  // Adds to what is there: {1: 3} and then {1: 2, 4: 1} make {1: 5, 4: 1}, for which
  // GetTotalEnemyNum() returns 6.
  for (const auto& [type, count] : etd) TotalEnemyTypeDic[type] += count;
}

int SpawnManager::GetTotalEnemyNum() const {
  int all = 0;
  for (const auto& [type, count] : TotalEnemyTypeDic) all += count;
  return all;
}

// --- life

float SpawnManager::GetCurrentTotalHp(bool isOp) const {
  float life = 0;
  for (const Spawner& spawn : allSmartSpawnScript)
    if (spawn && spawn->isFriend != isOp) life += spawn->GetCurrentTotalHp();
  return life;
}

float SpawnManager::GetTotalOpHp() {
  // The total is the life at the first call that finds any, so damage dealt before that call is
  // missing from it. A result of 0 isn't kept but calculated again. After a first result of 500,
  // addOpHp(50) makes it 550; before one, addOpHp() does nothing.
  if (totalMaxOpHp <= 0) totalMaxOpHp = GetCurrentTotalHp(true);
  return totalMaxOpHp;
}

float SpawnManager::GetTotalMyHp() {
  if (totalMaxMyHp > 0) return totalMaxMyHp;
  for (const Spawner& spawn : spawners())
    if (spawn->isFriend) totalMaxMyHp = spawn->GetCurrentTotalHp();
  return totalMaxMyHp;
}

Ref<Character> SpawnManager::opCar() const {
  Ref<Character> car;
  for (const Spawner& spawn : allSmartSpawnScript)
    if (spawn && !spawn->isFriend && spawn->currentSiegeCar) car = spawn->currentSiegeCar;
  return car;
}

float SpawnManager::GetCurrentTotalHp_OpCar() const { return opCar() ? opCar()->currentLifePoints() : 0; }
float SpawnManager::GetTotalHp_OpCar() const { return opCar() ? opCar()->LifePoints() : 0; }

// Returns the life of a spawner's units. Of those that haven't entered yet, it counts only cars.
float SpawnManager::GetSpawnSiegeCurrentTotalHp(const Spawner& x) {
  // Starts with the spawner's whole life and takes off the entries that aren't cars. With 1000 in
  // all and an entry of 3 soldiers with 100 each, 700 remain.
  float life = x->GetCurrentTotalHp();
  if (!x->runningFormationData) return life;
  for (const Ref<FormationData>& entry : x->runningFormationData->DataList)
    if (entry->mData && !entry->mData->isSiege) life -= entry->mData->maxHp * float(entry->mAmount);
  return life;
}

// --- for the server

std::string SpawnManager::GetJsonStrSpawn() const {
  Json all;
  for (const Spawner& spawn : spawners()) {
    // Each spawner fills two keys, its index and the index after an "s", such as "2" and "s2".
    // Without spawners, the result is an empty string.
    all.set(text(spawn->spawnIndex), spawn->GetJsonEnemyData());
    all.set("s" + text(spawn->spawnIndex), spawn->GetJsonSpawnData());
  }
  return all.isNull() ? "" : all.dump();
}

std::string SpawnManager::GetJsonStrLastSpawn() const {
  Json all;
  for (const Spawner& spawn : spawners()) {
    const Json left = spawn->isSiege || spawn->isFriend ? Json() : spawn->GetJsonLastEnemyData();
    // Keys count up from 1 without gaps and are not spawn indices. If spawner 1 has nothing left
    // but 2 and 3 do, their data is under "1" and "2".
    if (left.size()) all.set(text(all.size() + 1), left);
  }
  return all.isNull() ? "" : all.dump();
}

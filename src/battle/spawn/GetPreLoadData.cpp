/*
 * Merges the needs of all spawners into two preload lists. GetPreData plans each distinct
 * waveIndex once, planWave sums the counts of that wave's spawners, and keepLargest folds the sums
 * into the totals, which end up in EnemyList and AiList. GetPreData appends to the lists, and
 * ClearPreData empties them and the totals but leaves totalEnemy.
 */
#include "battle/spawn/GetPreLoadData.h"

#include <ranges>

#include "battle/spawn/SmartSpawnScript.h"

DESCRIBE("SmartSpawn.GetPreLoadData", GetPreLoadData, Component, limitAiMax);

static void addCounts(const Counts<SceneObject>& counts, Counts<SceneObject>& wave) {
  for (const auto& [prefab, count] : counts) wave[prefab] += count;
}

static void keepLargest(const Counts<SceneObject>& wave, Counts<SceneObject>& total, int limit) {
  // With limit 5, waves that need 3, 7 and 4 copies take the total to 3, then 5, then 5.
  for (const auto& [prefab, count] : wave) total[prefab] = std::min(std::max(total[prefab], count), limit);
}

void GetPreLoadData::GetPreData(const std::vector<Ref<SmartSpawnScript>>& spawners) {
  if (!GlobalData::I()->UsePreLoad()) return;
  // Written as i + 1 < size() because size() - 1 would wrap around for an empty list. A spawner
  // whose EnemyTypeDic isn't counted yet adds nothing.
  for (size_t i = 0; i + 1 < spawners.size(); ++i)  // no gold is planned for the last spawner's units
    if (const auto& types = spawners[i]->EnemyTypeDic; types && types->contains(0)) totalEnemy += types->at(0);

  std::vector<int> planned;
  for (const Ref<SmartSpawnScript>& spawner : spawners | std::views::reverse) {
    if (std::ranges::count(planned, spawner->waveIndex)) continue;
    planned.push_back(spawner->waveIndex);
    planWave(spawners, spawner->waveIndex);
  }
  for (const auto& [prefab, count] : TotalEnemyDic) EnemyList.push_back({prefab, count});
  for (const auto& [prefab, count] : TotalAiDic) AiList.push_back({prefab, count});
}

void GetPreLoadData::planWave(const std::vector<Ref<SmartSpawnScript>>& spawners, int waveIndex) {
  Counts<SceneObject> WaveEnemyDic, WaveAiDic;
  for (const Ref<SmartSpawnScript>& spawner : spawners | std::views::reverse) {
    if (spawner->waveIndex != waveIndex) continue;
    spawner->GetPreData();
    addCounts(spawner->PreEnemyDic, WaveEnemyDic);
    addCounts(spawner->PreAiDic, WaveAiDic);
  }
  keepLargest(WaveEnemyDic, TotalEnemyDic, GlobalData::I()->MaxEnemyPreload());
  keepLargest(WaveAiDic, TotalAiDic, limitAiMax);
}

void GetPreLoadData::ClearPreData() {
  TotalEnemyDic.clear();
  TotalAiDic.clear();
  EnemyList.clear();
  AiList.clear();
}

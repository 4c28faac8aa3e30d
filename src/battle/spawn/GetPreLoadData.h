// Plans how many copies of each unit and AI a battle needs at one time. Spawners of one wave add up; of all waves the largest counts.
#pragma once
#include "battle/objects/dataPools.h"
#include "engine/scene/scene.h"

class SmartSpawnScript;

class GetPreLoadData : public Component {
 public:
  struct PrefabItem {
    Ref<SceneObject> m_Prefab;
    int m_Amount = 0;
  };
  std::vector<PrefabItem> EnemyList, AiList;
  int limitAiMax = 5;
  int totalEnemy = 0;  // ordinary enemies except the last spawner's: their deaths share the stage's gold

  void GetPreData(const std::vector<Ref<SmartSpawnScript>>& spawners);
  int TotalEnemyAmount() const { return TotalEnemyDic.sum(); }
  int TotalAiAmount() const { return TotalAiDic.sum(); }
  void ClearPreData();

 private:
  void planWave(const std::vector<Ref<SmartSpawnScript>>& spawners, int waveIndex);
  Counts<SceneObject> TotalEnemyDic, TotalAiDic;
};

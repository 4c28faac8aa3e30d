// Knows all spawners of the battle. It opens and closes them, and says what is still to come.
#pragma once
#include <map>
#include <set>

#include "framework/BaseISingleton.h"

class Character;
class SmartSpawnEnemyTracker;
class SmartSpawnScript;

using Spawners = std::vector<Ref<SmartSpawnScript>>;

class SpawnManager : public BaseISingleton<SpawnManager> {
 public:
  Spawners allSmartSpawnScript;
  Spawners spawners() const;  // a copy of the list, for loops during which spawners come and go
  void AddAllSmartSpawnScript(const Spawners& spawns);
  void AddSmartSpawnScript(const Ref<SmartSpawnScript>& s);
  void RemoveSmartSpawnScript(const Ref<SmartSpawnScript>& s);
  Ref<SmartSpawnScript> GetSmartSpawnScript(int index) const;
  Ref<SmartSpawnScript> GetSideSpawn(bool isFriend) const;  // the spawner named "My" or "Op"
  Ref<SceneObject> GetSpawnRootTrans() const;
  void CleanItemFromSpawnScript(const Ref<Character>& character);

  Ref<SceneObject> fllowTarget;
  void onLate() override;

  void OpenFirstSpawn();
  void OpenAllSpawn();
  void CloseAllSpawn();
  void CloseAllSpawnImmediate();
  void OpenSpawnActive(int index);
  void IsLastWaveUse(bool use);
  void KillAllEnemy();

  enum Status { Missing = -1, Waiting, Active, Ended };
  int GetSpawnStatus(int index) const;
  std::set<int> beatenWaves() const;
  void NoteEnd(int index) { ended.insert(index); }  // notes a beaten wave, as its spawner may be gone soon
  bool IsSpawnEnd(bool isFriend = false) const;
  bool IsSpawnEndAny() const { return IsSpawnEnd(true) || IsSpawnEnd(false); }
  bool HasPlayableDirector() const;

  int GetLastTotalAmount() const;
  int GetTotalEnemyNum() const;
  std::map<int, int> TotalEnemyTypeDic;  // how many of each type of enemy
  const std::map<int, int>& GetEnemyTypeData(const Spawners& sss);
  const std::map<int, int>& GetEnemyTypeData() { return GetEnemyTypeData(spawners()); }
  void SetEnemyTypeData(const std::map<int, int>& etd);

  void CleanTempHp() { totalMaxOpHp = totalMaxMyHp = 0; }
  float GetTotalOpHp();                                                      // calculated at the first call, then kept
  void addOpHp(float more) { totalMaxOpHp += totalMaxOpHp > 0 ? more : 0; }  // life that an enemy has gained from buffs
  float GetCurrentTotalHp(bool isOp) const;
  float GetCurrentTotalHp_OpCar() const;
  float GetTotalHp_OpCar() const;
  static float GetSpawnSiegeCurrentTotalHp(const Ref<SmartSpawnScript>& x);

  std::string GetJsonStrLastSpawn() const;  // the enemies that are left, wave by wave. On the Endless Stair, the next try begins with them

  // --- not used by the game yet
  void SetSpawnFllowTarget(const Ref<SceneObject>& tr);
  Ref<SmartSpawnScript> GetLastSpawn() const;
  bool HashLastWaveAndNotSpawn() const { return lastWaveHas(false); }
  bool HashLastWaveAndSpawn() const { return lastWaveHas(true); }
  bool HashLastWaveAndActive() const;
  bool HashLastWaveAndActive(const Ref<SmartSpawnEnemyTracker>& tracker) const;
  bool IsTheLastEnemy(const Ref<SceneObject>&) const { return false; }
  int GetLastTotalAmountStric() const;
  float GetTotalMyHp();
  std::string GetJsonStrSpawn() const;

 private:
  std::set<int> ended;
  bool lastWaveHas(bool started) const;
  Ref<Character> opCar() const;
  float totalMaxOpHp = 0, totalMaxMyHp = 0;
};

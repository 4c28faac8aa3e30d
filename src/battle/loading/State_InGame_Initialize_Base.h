// The battle manager's first state: it loads the battle and starts the fight. Modes derive from it and replace single steps.
#pragma once
#include "battle/loading/loading.h"
#include "battle/manager/InGameManager_Base.h"

class State_InGame_Initialize_Base : public State<InGameManager_Base> {
 public:
  void OnEnter() override;
  Ref<SceneObject> battleDataObj, battleDataObjPrefab;

 protected:
  virtual Routine LoadAsset();
  virtual Routine LoadStage();
  virtual void SetUpStage();
  virtual Routine ProcessBattleData();
  virtual Routine LoadBattleJsonDataAndBundle();
  virtual void PrecessSpawnsData(SmartSpawnScript& spawn);  // puts the line-ups into the free entries of the spawners "My" and "Op"
  virtual Ref<GetPreLoadData> GetPreloadData();
  virtual Routine PreloadBattleEenemy(Ref<GetPreLoadData> plan);
  virtual Routine MakeUnits();
  virtual Routine PlaceFirstUnits();
  virtual Routine Open();

  // Gives the spawner's free entries to the wagon, its crew and the idols, in this order. Fighters without an entry stay away, and unused
  // entries are dropped. If the spawner brings no wagon, the heroes walk.
  using Records = std::vector<Ref<FightDataVo>>;
  static void ProcessSiegeCarSpawn(SmartSpawnScript& spawn, const Ref<FightDataVo>& car, const Records& crew, const Records& idols);
  virtual Records IdolsOf(bool ownSide) const;
  void PlayMusic() const;

  BattleUtility::Spawners spawns;
  BundleNames requestList;
  AsyncUploadTimeSlice slice{0.1};

 private:
  void ShowBackground() const;
  void StartMusicAndBattle() const;
};

// A run of waves in one scene. Each wave is a row of base_endless, loaded while the fight goes on. The run always ends as a victory.
#pragma once
#include "battle/manager/InGameManager_Base.h"

class InGameManager_Endless : public InGameManager_Base {
 public:
  Reactive<int> currentSpawnIndex{0};
  Reactive<std::string> currentWaveName{"1"};
  int maxWave = 50;
  double waitsSince = 0;               // when the next wave began to load; 0: no wave is loading
  Ref<SceneObject> currentNexWaveObj;  // the battle data of a wave after the first

  void Initialize(State startState) override;
  Routine StartBattle() override;
  bool CheckFixedMirror(const Ref<BattleStageObject>& deadObj) override;
  void OnCharacterDiedCheckGameEnd(const Message& m) override;
  Routine FightEndImmediate(Win win, bool doClean) override;
  void ReStartBattle(Callback<> onStartLoad) override;
  void RestartTheFight(int cid, Callback<> onStartLoad) override;
  void onDestroy() override;

 private:
  bool isLastWave() const { return currentSpawnIndex() >= maxWave - 1; }
};

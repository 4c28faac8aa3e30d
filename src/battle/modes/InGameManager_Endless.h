// A run of waves in one scene, each a row of base_endless that is loaded while the fight goes on. However it ends, it is a victory.
#pragma once
#include "battle/manager/InGameManager_Base.h"

class InGameManager_Endless : public InGameManager_Base {
 public:
  Reactive<int> currentSpawnIndex{0};
  Reactive<std::string> currentWaveName{"1"};
  int maxWave = 50;
  double waitsSince = 0;               // when the next wave was asked for; 0: it is there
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

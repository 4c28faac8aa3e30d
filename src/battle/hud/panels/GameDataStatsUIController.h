// The battle's statistics: a row for each unit of one side.
#pragma once
#include "engine/interface/blocks.h"

class InGameDataStatsManager;

class GameDataStatsUIController : public Box {
 public:
  int currentGroup = 0;  // 0 the player's side, 1 the opponent's
  Ref<Button> buttonMyStats, buttonEnemyStats;
  Ref<Text> textGroupStatsTip;

  void Open(const Ref<InGameDataStatsManager>& stats, int group, bool showOther);
  void OnClickSwitchButton(int group);
  void ShowGroupUI(int group);  // -1: without buttons to switch sides
  void Close() { show(root, false); }
  void onCreate() override;

 private:
  void LoadData();
  Ref<InGameDataStatsManager> currentBattleStatsInfo;
  Ref<Box> root;
  Ref<Flow> rows;
};

// An invisible object, one for each side, that only holds the buffs of that side's idols.
#pragma once
#include "battle/objects/BattleStageObject.h"

class BuffObject : public BattleStageObject {
 public:
  void InitializeData();
  using BattleStageObject::IsInvincable;
  bool IsInvincable() const override { return true; }
  void CleanData() override;
  void onCreate() override;
};

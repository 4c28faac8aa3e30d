// Steps the buffs of everybody in the battle, before any fighter takes his step.
#pragma once
#include "framework/BaseISingleton.h"

class BattleStageObject;
class BuffController;

class BuffManager : public BaseISingleton<BuffManager> {
 public:
  Ref<BuffController> AddBuffController(const Ref<BattleStageObject>& owner);    // a new one
  Ref<BuffController> AddBuffController(const Ref<BuffController>& controller);  // listed once, however often it is added
  void RemoveBuffController(const Ref<BuffController>& controller);              // emptied, without exits
  void RemoveBuffController(const Ref<BattleStageObject>& owner);                // his buffs stay as they are
  void OnBattleStageObjCreate(const Ref<BattleStageObject>& unit);
  void OnBattleStageObjDestroy(const Ref<BattleStageObject>& unit);

  void onEnable() override { loop.onFixed.addOnce(this, &BuffManager::step); }
  void onDisable() override { loop.onFixed.remove(this, &BuffManager::step); }
  void step();

  std::vector<Ref<BuffController>> buffControllers;
};

// Updates the buffs of all units in the battle, before the fighters take their step.
#pragma once
#include "framework/BaseISingleton.h"

class BattleStageObject;
class BuffController;

class BuffManager : public BaseISingleton<BuffManager> {
 public:
  Ref<BuffController> AddBuffController(const Ref<BattleStageObject>& owner);    // makes a new controller
  Ref<BuffController> AddBuffController(const Ref<BuffController>& controller);  // listed once, however often it is added
  void RemoveBuffController(const Ref<BuffController>& controller);              // also removes its buffs, without calling Exit()
  void RemoveBuffController(const Ref<BattleStageObject>& owner);                // its buffs stay as they are
  void OnBattleStageObjCreate(const Ref<BattleStageObject>& unit);
  void OnBattleStageObjDestroy(const Ref<BattleStageObject>& unit);

  void onEnable() override { loop.onFixed.addOnce(this, &BuffManager::step); }
  void onDisable() override { loop.onFixed.remove(this, &BuffManager::step); }
  void step();

  std::vector<Ref<BuffController>> buffControllers;
};

/*
 * Keeps the list of buff controllers and steps them together while the game runs and isn't paused.
 * Each step drops the controllers whose owner is gone, then runs three passes over the rest. The
 * creation and destruction of units are passed on to the listed controllers.
 */
#include "battle/buffs/BuffManager.h"

#include "battle/buffs/BuffController.h"
#include "battle/moves/FightHub.h"
#include "battle/objects/BattleStageObject.h"
#include "framework/TimeManager.h"

DESCRIBE("BuffManager", BuffManager, void);

Ref<BuffController> BuffManager::AddBuffController(const Ref<BattleStageObject>& owner) {
  return AddBuffController(make<BuffController>(owner));
}

Ref<BuffController> BuffManager::AddBuffController(const Ref<BuffController>& controller) {
  if (controller && !std::ranges::count(buffControllers, controller)) buffControllers.push_back(controller);
  return controller;
}

void BuffManager::RemoveBuffController(const Ref<BuffController>& controller) {
  // The argument may be a reference into the list itself, so this copy keeps the controller alive
  // after the erase.
  const Ref<BuffController> leaving = controller;
  if (leaving && std::erase(buffControllers, leaving)) leaving->RemoveBuff(false);
}

void BuffManager::RemoveBuffController(const Ref<BattleStageObject>& owner) {
  std::erase_if(buffControllers, [&](const Ref<BuffController>& holder) { return holder->owner == owner; });
}

void BuffManager::OnBattleStageObjCreate(const Ref<BattleStageObject>& unit) {
  // Walks a copy, because a controller's reaction may add or remove controllers.
  for (const Ref<BuffController>& holder : std::vector(buffControllers)) holder->OnBattleStageObjCreate(unit);
}

void BuffManager::OnBattleStageObjDestroy(const Ref<BattleStageObject>& unit) {
  for (const Ref<BuffController>& holder : std::vector(buffControllers)) holder->OnBattleStageObjDestroy(unit);
}

// Clears the modifiers of all units before any buff writes them. So an aura reaches all units, whatever their order.
void BuffManager::step() {
  if (!FightHub::gameRunning || TimeManager::GamePause()) return;
  std::erase_if(buffControllers, [](const Ref<BuffController>& holder) { return !holder->owner; });
  // The three passes share one copy: a controller added meanwhile waits for the next step, and one
  // removed still finishes this one.
  const std::vector<Ref<BuffController>> holders = buffControllers;
  for (const auto pass : {&BuffController::BeforeUpdate, &BuffController::Update, &BuffController::AfterUpdate})
    for (const Ref<BuffController>& holder : holders) guarded("buffs", [&] { (*holder.*pass)(); });
}

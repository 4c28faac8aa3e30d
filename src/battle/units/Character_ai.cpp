// Switches a fighter's AI, and sets the place in a formation.
#include "battle/ai/AIBase.h"
#include "battle/ai/AiController.h"
#include "battle/movement/NavMeshDriver.h"
#include "battle/units/Character.h"
#include "engine/core/space.h"

// Looks the controller up at first use and keeps it. While none is found, each call looks again,
// so one that is added later is still picked up.
Ref<AiController> Character::AiContrl() {
  if (!aiContrl) aiContrl = object().get<AiController>();
  return aiContrl;
}

void Character::InitAI(const Ref<SceneObject>& obj) {
  if (AiContrl()) aiContrl->Init(this, obj);
}

void Character::ChangeAI(const std::string& aiName) {
  // The name is kept even if there is no controller to switch.
  currentAiName = aiName;
  if (AiContrl()) aiContrl->ChangeAI(aiName);
}

void Character::ResetAI() {
  if (AiContrl()) aiContrl->ResetAI();
}

void Character::StopAI() {
  if (AiContrl()) aiContrl->StopAI();
}

void Character::DespawnAI() {
  if (AiContrl()) aiContrl->DespawnAI();
}

// Reads the kept pointer without looking the controller up, so a fighter whose AiContrl() has not
// run yet counts as stopped. Initialize calls it for that reason among others.
bool Character::isStopAi() const { return !aiContrl || !aiContrl->CurBehaviorTree || !aiContrl->CurBehaviorTree->isEnable; }

void Character::isStopAi(bool stop) {
  if (!aiContrl || !aiContrl->CurBehaviorTree) return;
  if (stop) aiContrl->StopAI();
  else aiContrl->ResetAI();
}

void Character::stopNavigation() {
  if (navMeshDriver) navMeshDriver->IsEnabled(false);
}

void Character::SetFormationOrder(int order, Vec3 target) {
  formationOrder = order;
  formationTargetPos = target;
  // A formation place is either a point or an object. Each overload blanks the other kind, with
  // null here and space::nowhere below, so an old target cannot linger beside the new one.
  formationTarget = nullptr;
  tellFormation();
}

void Character::SetFormationOrder(int order, const Ref<SceneObject>& target) {
  formationOrder = order;
  formationTargetPos = space::nowhere;
  formationTarget = target;
  tellFormation();
}

void Character::tellFormation() {
  // Without a behaviour tree the place stays in the fields only. A tree that comes later does not
  // get it from here until the order is set again.
  if (!aiContrl || !aiContrl->CurBehaviorTree) return;
  aiContrl->CurBehaviorTree->SetVariableValue("FormationTargetPos", formationTargetPos);
  aiContrl->CurBehaviorTree->SetVariableValue("FormationTarget", formationTarget);
  aiContrl->CurBehaviorTree->SetVariableValue("FormationPos", formationTargetPos);
}

/*
 * Keeps the AIs of one unit and passes control to the current one. Init makes an AI from a
 * template, or finds it again by its BehaviorName, and leaves it stopped; ResetAI starts it, and
 * DoUpdate then drives it. ChangeAI switches between AIs that are already in PlayerAiList. Removal
 * returns their objects to a shared pool if there is one, and DespawnAI finally sends the calls
 * that were stored for the wave.
 */
#include "battle/ai/AiController.h"

#include "battle/ai/AIBase.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "engine/core/log.h"
#include "engine/scene/pool.h"

DESCRIBE("AiController", AiController, void);

static Ref<SpawnPool> aiPool() { return SpawnPool::named("AI_Pool", false); }

Ref<AIBase> AiController::named(const std::string& name) const {
  for (const Ref<AIBase>& ai : PlayerAiList)
    if (ai && ai->BehaviorName == name) return ai;
  return nullptr;
}

// Pooled or new, the object becomes a child of this one. Its local transform is cleared because it
// should sit exactly at its parent.
Ref<AIBase> AiController::makeAI(const Ref<SceneObject>& obj) {
  const Ref<SpawnPool> pool = aiPool();
  const Ref<SceneObject> made = pool ? pool->Spawn(obj, {}, &object()) : instantiate(obj, &object());
  if (!made) return nullptr;
  made->local = {};
  made->setActive(true);
  return made->getOrAdd<AIBase>();
}

void AiController::Init(const Ref<Character>& character, const Ref<SceneObject>& obj) {
  if (!obj) return;
  // If the template has an AIBase, its name alone decides: an AI in the list with that name is
  // reused without a second Init, otherwise the current one becomes null and a new one is made.
  if (const Ref<AIBase> model = obj->get<AIBase>()) CurBehaviorTree = named(model->BehaviorName);
  if (!CurBehaviorTree && (CurBehaviorTree = makeAI(obj))) {
    CurBehaviorTree->Init(character);
    PlayerAiList.push_back(CurBehaviorTree);
  }
  StopAI();
}

void AiController::DoUpdate() {
  if (CurBehaviorTree) CurBehaviorTree->DoUpdate();
}

void AiController::NoteDamage(float dealt) {
  // Damage is kept only while the current AI has storesDamage set.
  if (dealt > 0 && CurBehaviorTree && CurBehaviorTree->aiData && CurBehaviorTree->aiData->storesDamage)
    CurBehaviorTree->aiData->damageDic.emplace(float(loop.fixedTime), dealt);
}

void AiController::StopAI() {
  if (CurBehaviorTree) CurBehaviorTree->DisableBehavior();
}

void AiController::ResetAI() {
  if (!CurBehaviorTree) return;
  CurBehaviorTree->ResetAI();
  CurBehaviorTree->EnableBehavior();
}

void AiController::ChangeAI(const std::string& aiName) {
  if (aiName.empty() || (CurBehaviorTree && CurBehaviorTree->BehaviorName == aiName)) return;
  StopAI();
  // If no AI in the list has this name, the old one stays current and is restarted by ResetAI.
  if (const Ref<AIBase> other = named(aiName)) CurBehaviorTree = other;
  ResetAI();
}

void AiController::giveBack(const Ref<AIBase>& ai) {
  if (!ai) return;
  if (const Ref<SpawnPool> pool = aiPool()) pool->Despawn(&ai->object());
  else destroy(Ref<SceneObject>(&ai->object()));
}

// Each list is emptied before its entries are handled, so a nested call finds nothing to release
// twice. The wave is called last, when this unit has no AI left.
void AiController::DespawnAI() {
  StopAI();
  CurBehaviorTree = nullptr;
  for (const Ref<AIBase>& ai : std::exchange(PlayerAiList, {})) giveBack(ai);
  for (const auto& [name, effect] : std::exchange(effectDic, {})) destroy(effect);
  for (const callData& call : std::exchange(despawnCallDatas, {})) CallWaveAI(call.aiEvent, call.aiKey, call.aiValue);
}

void AiController::DespawnAi(float delaySecond) {
  // The delayed call removes whichever AI is current when the time is up, not the one that was
  // current when the delay began.
  if (delaySecond > 0) return after(delaySecond, [this] { DespawnAi(0); });
  StopAI();
  // The entry must leave the list before the AI is given back, or named could still find it.
  std::erase(PlayerAiList, CurBehaviorTree);
  giveBack(std::exchange(CurBehaviorTree, nullptr));
}

// Only hides the effects; their entries stay until DespawnAI destroys them.
void AiController::ResetEffectDic() {
  for (const auto& [name, effect] : effectDic)
    if (effect) effect->setActive(false);
    else logInfo(object().name + " ai effect key:" + name + " is nll");
}

void AiController::SetDespawnCallData(std::string event, std::string key, std::string value) {
  despawnCallDatas.push_back({std::move(event), std::move(key), std::move(value)});
}

// Does nothing for a unit without a tracker or whose tracker has no spawner.
void AiController::CallWaveAI(const std::string& eventStr, const std::string& key, const std::string& value) {
  const Ref<SmartSpawnEnemyTracker> tracker = object().get<SmartSpawnEnemyTracker>();
  if (tracker && tracker->spawner) tracker->spawner->CallEnemysAI(eventStr, key, value);
}

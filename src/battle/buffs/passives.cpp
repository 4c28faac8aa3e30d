/*
 * Runs buffs that react to events and buffs that hand children to other units. For the first kind,
 * every event method asks whether the buff may fire and then goes through fire(), which stamps
 * lastTriggerTime, runs the subclass's action and updates the buff. That time stamp drives both
 * the cooldown and the end of the trigger's effect. For the second kind, OnPassiveUpdate binds one
 * target to the tick, and the tick builds, equips and adds the child.
 */
#include "battle/buffs/passives.h"

#include "battle/records/MoveInfo.h"
#include "battle/units/Character.h"
#include "data/heroes/User_skill_buff.h"
#include "framework/TimeManager.h"

// --- Buff_PassiveToOwner

bool Buff_PassiveToOwner::HasEnoughCD() const {
  // A time of 0 or less means that the buff has not fired yet, so the first trigger never waits.
  // With cd 5 and a trigger at 12, the next one is possible from 17 on.
  return cd <= 0 || lastTriggerTime <= 0 || TimeManager::fixedTimeUnPause() - lastTriggerTime >= cd;
}

// With a "duration" of 3 and a trigger at 10, the effect ends in the first step after 13.
// lastTriggerTime stays as it is, because the cooldown still needs it, so this branch runs again
// in each step until the next trigger.
bool Buff_PassiveToOwner::Update() {
  if (lastTriggerTime > 0 && TimeManager::fixedTimeUnPause() - lastTriggerTime > number("duration")) {
    onUpdateBuffAction = {};
    endEffect(currentTriggerLoopEffect);
    passiveExit(*this);
  }
  return BaseBuff::Update();
}

// The roll comes last, so an event that is unsuited, excluded or still on cooldown doesn't use one
// up.
bool Buff_PassiveToOwner::firesOn(UpdateType event, const Hit& hitInfo) const {
  return answers(event) && HasEnoughCD() && !IsInExcludeTypes(hitInfo) && roll();
}

// The time is stamped before the action runs, so with a cooldown above 0 an event raised by the
// action itself can't fire the buff again. The qualified call to BaseBuff::Update skips this
// class's own check for the end of the duration.
template <class Act> bool Buff_PassiveToOwner::fire(Act action) {
  randomResult = true;
  lastTriggerTime = TimeManager::fixedTimeUnPause();
  action();
  BeforeActionUpdate();
  BaseBuff::Update();
  CreateTriggerEff();
  CreateTriggerLoopEffect();
  AfterActionUpdate();
  return true;
}

bool Buff_PassiveToOwner::BeforeHitUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo) {
  return firesOn(UpdateType::BeforeHitUpdate, hitInfo) && fire([&] { OnBeforeHitAction(hit, hurt, hitInfo); });
}
bool Buff_PassiveToOwner::AfterHitUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo, bool isDied, float damage) {
  return firesOn(UpdateType::AfterHitUpdate, hitInfo) && fire([&] { OnAfterHitAction(hit, hurt, hitInfo, isDied, damage); });
}
bool Buff_PassiveToOwner::HurtUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo, bool& isDied, float damage) {
  return firesOn(UpdateType::HurtUpdate, hitInfo) && fire([&] { OnHurtAction(hit, hurt, hitInfo, isDied, damage); });
}
bool Buff_PassiveToOwner::CritUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo, bool isDied, float damage) {
  return firesOn(UpdateType::CritUpdate, hitInfo) && fire([&] { OnCritAction(hit, hurt, hitInfo, isDied, damage); });
}
// There is no hit here to compare with the excluded types, so this can't use firesOn and repeats
// its other checks.
bool Buff_PassiveToOwner::HPChangeUpdate(const Unit& unit) {
  return answers(UpdateType::HPChange) && HasEnoughCD() && GetRandomResult() && fire([&] { OnHPChangeAction(unit); });
}

// --- Buff_PassiveToOther

BuffDataInfo childOf(const BaseBuff& buff) {
  // Parameters are read as whole numbers, so a fraction is lost; the buff's own value is used
  // unchanged if the key is absent.
  const auto setting = [&](std::string_view key, float own) { return buff.has(key) ? float(buff.GetValue<int>(key)) : own; };
  const auto effect = [&](std::string_view key) { return buff.GetValue<std::string>(key); };
  // Without a "buffId" the child's id is derived from the buff's: 1203 gives 12031. A negative
  // "duration" makes the child last forever.
  return {.id = buff.TryGetValue<int>("buffId").value_or(buff.id * 10 + 1),
          .sId = buff.sId,
          .duration = buff.GetValue<int>("duration") < 0 ? BuffDataInfo::forever : setting("duration", buff.duration),
          .spacing = setting("spacing", buff.spacing),
          .cd = setting("cd", buff.cd),
          .type2 = buff.type2,
          .probability = setting("probability", buff.probability),
          .value = buff.valueDict,
          .lv = buff.lv,
          .eff1 = effect("eff1"),
          .eff2 = effect("eff2"),
          .eff3 = effect("eff3"),
          .eff4 = effect("eff4"),
          .eff5 = effect("eff5"),
          .eff6 = {}};
}

// The lambda holds its own copy of the target, and the action is cleared after the update, so a
// later update can't serve the target of an earlier call.
bool Buff_PassiveToOther::OnPassiveUpdate(SourceType type, UpdateType events, int childType2, const Unit& target) {
  onTick([=, this] { OnUpdateBuffAction(type, events, childType2, target); });
  const bool goesOn = BaseBuff::Update();
  onUpdateBuffAction = {};
  return goesOn;
}

// Runs from the tick set in OnPassiveUpdate. A "buffSkillId" builds the child from that row at
// this buff's level; only the other way applies childType2 and the events.
void Buff_PassiveToOther::OnUpdateBuffAction(SourceType type, UpdateType events, int childType2, const Unit& target) {
  BuffController& holder = *target->buff;
  Ref<BaseBuff> child;
  if (const std::optional<int> row = TryGetValue<int>("buffSkillId")) {
    child = holder.CreateBuff(releaser, type | SourceType::Passive, make<User_skill_buff>(lv, *row));
  } else {
    BuffDataInfo data = childOf(*this);
    data.type2 = childType2;
    // A "data" entry replaces all the parameters copied from this buff, rather than adding to
    // them.
    if (has("data")) data.value = valueDict["data"];
    child = holder.CreateBuff(releaser, type | SourceType::Passive, data, nullptr);
    if (child && events != UpdateType::None) child->updateType = events;
  }
  // CreateBuff can return nothing; then the target gets no child.
  if (!child) return;
  // Callbacks, parent and initiator are set before AddBuff, so they are in place when the holder
  // takes the child over.
  handOverCallbacks(*child);
  child->attackType = attackType;
  child->parent(this);
  child->initiator = initiator;
  holder.AddBuff(child, child->id, child->sId);
}

void Buff_PassiveToOther::handOverCallbacks(BaseBuff& child) const {
  const auto handOver = [](const auto& mine, auto& its) {
    if (mine) its = mine;
  };
  handOver(onEnterPassiveBuffAction, child.onEnterBuffAction);
  handOver(onUpdatePassiveBuffAction, child.onUpdateBuffAction);
  handOver(onExitPassiveBuffAction, child.onExitBuffAction);
  handOver(onEnterPassiveEffectCreate, child.onEnterEffectCreate);
  handOver(onUpdatePassiveEffectCreate, child.onUpdateEffectCreate);
  handOver(onExitPassiveEffectCreate, child.onExitEffectCreate);
  handOver(onHitPassiveEffectCreate, child.onHitEffectCreate);
  handOver(onTriggerPassiveEffectCreate, child.onTriggerEffectCreate);
  handOver(onTriggerLoopPassiveEffectCreate, child.onTriggerLoopEffectCreate);
}

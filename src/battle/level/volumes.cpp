/*
 * Turns raw collider contacts into orderly calls on trigger actions, and holds the actions and
 * simpler triggers that use such contacts. BaseInGameTrigger's contact callbacks only fill lists,
 * and onFixed empties them and calls each action, so actions run at one known point of the step. A
 * unit moves from enterList to stayList and leaves through exitList, while the contacts map tells
 * when its last collider has gone. SetActivatedTrigger and WarpPointTrigger skip these lists and
 * act directly in the contact callback.
 */
#include "battle/level/volumes.h"

#include "battle/level/BaseTrap.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/movement/CharacterController.h"
#include "battle/objects/messages.h"
#include "battle/units/kinds.h"
#include "engine/physics/body.h"
#include "engine/scene/layers.h"
#include "services/ConstUtility.h"

DESCRIBE("M.Battle.BaseTriggerAction", BaseTriggerAction, void, onEachEnterEvent, onEachStayEvent, onEachExitEvent, onEnterEvent,
         onStayEvent, onExitEvent);
DESCRIBE("M.Battle.BaseInGameTrigger", BaseInGameTrigger, void, tags, names, triggerActions);

void BaseInGameTrigger::onCreate() {
  // Actions assigned in the data are kept; the search below the object is only for an empty list.
  if (triggerActions.empty()) triggerActions = object().allBelow<BaseTriggerAction>();
}

bool BaseInGameTrigger::ConditionTag(const BattleStageObject& target) const {
  return tags.empty() || std::ranges::any_of(tags, [&](StageObjectTag tag) { return target.IsTag(tag); });
}

bool BaseInGameTrigger::ConditionName(const BattleStageObject& target) const {
  return names.empty() || std::ranges::count(names, target.StageObjectName());
}

void BaseInGameTrigger::onTriggerEnter(const Contact& contact) {
  const Ref<BattleStageObject> target = contact.other->object().get<BattleStageObject>();
  if (!target || !ConditionTag(*target) || !ConditionName(*target)) return;
  // Contacts are kept per collider, so a unit with several colliders has several entries but
  // enters once.
  contacts[contact.otherId] = target;
  // A unit that returns before the next step loses its pending exit. If it is still in stayList,
  // its actions notice neither the exit nor the return.
  std::erase(exitList, target);
  if (!std::ranges::count(stayList, target) && !std::ranges::count(enterList, target)) enterList.push_back(target);
}

void BaseInGameTrigger::onTriggerExit(const Contact& contact) {
  // Nothing is found for a collider whose unit was filtered out on entry, or after onDisable has
  // cleared the map.
  const auto ended = contacts.extract(contact.otherId);
  if (!ended) return;
  const auto isSame = [&](const auto& other) { return other.second == ended.mapped(); };
  // With two colliders inside, the first to leave finds the other's entry and changes nothing; the
  // second finds none, and the unit leaves.
  if (std::ranges::none_of(contacts, isSame)) exitList.push_back(ended.mapped());
}

// type_identity_t keeps the arguments out of deduction, so A comes from the member pointer alone.
// Otherwise a parameter of type const Ref& and a plain Ref argument would give conflicting types.
template <class... A> void BaseInGameTrigger::Tell(void (BaseTriggerAction::*action)(A...), std::type_identity_t<A>... arguments) const {
  for (const Ref<BaseTriggerAction>& each : triggerActions)
    if (each) (*each.*action)(arguments...);
}

void BaseInGameTrigger::ProcessExits() {
  // The list is taken out first, so an action that changes exitList can't disturb this loop.
  for (const Ref<BattleStageObject>& target : std::exchange(exitList, {})) {
    if (!target) continue;
    std::erase(stayList, target);
    std::erase(enterList, target);
    Tell(&BaseTriggerAction::OnEachExitAction, target);
  }
}

void BaseInGameTrigger::SetOccupied(bool occupied) {
  // exchange returns the former state, so the actions for the whole volume run only on a change:
  // when the first unit comes in or the last one goes.
  if (std::exchange(isTrigger, occupied) != occupied) Tell(occupied ? &BaseTriggerAction::OnEnterAction : &BaseTriggerAction::OnExitAction);
}

// Calls the actions. An action may disable the volume meanwhile, which empties its lists.
void BaseInGameTrigger::onFixed() {
  ProcessExits();
  for (const Ref<BattleStageObject>& target : std::exchange(enterList, {})) {
    // Once an action has disabled the volume, the units left in this loop are dropped; they were
    // never told to enter, so they need no exit.
    if (!target || !running()) continue;
    // The unit joins stayList before the actions run. If one of them disables the volume,
    // onDisable finds the unit there and tells its exit.
    stayList.push_back(target);
    Tell(&BaseTriggerAction::OnEachEnterAction, target);
  }
  // Units that were destroyed inside vanish without an exit action of their own, but still let the
  // volume become empty below.
  std::erase_if(stayList, [](const Ref<BattleStageObject>& target) { return !target; });
  // Loops over a copy, because onDisable may empty stayList during a call.
  for (const Ref<BattleStageObject>& target : Objects(stayList))
    if (target && running()) Tell(&BaseTriggerAction::OnEachStayAction, target);
  SetOccupied(!stayList.empty());
  if (isTrigger) Tell(&BaseTriggerAction::OnStayAction);
}

// Every unit inside is told to leave at once, since no fixed step will do it later. A unit already
// waiting for its exit is still in enterList or stayList, so overwriting exitList doesn't lose it.
void BaseInGameTrigger::onDisable() {
  exitList = std::exchange(enterList, {});
  std::ranges::copy(std::exchange(stayList, {}), std::back_inserter(exitList));
  contacts.clear();
  ProcessExits();
  SetOccupied(false);
}

namespace {
// Lets a trap attack while a unit is in the volume.
class TrapAction : public BaseTriggerAction {
 public:
  Ref<BaseTrap> trap;
  bool killAttack = false, ignoreInterval = true;  // if both are true, the trap attacks without waiting for its interval
  float delayAttackTime = 0;
  // The values that the trap's canAttack takes on entry and on exit; onEnter_Attack = false makes
  // a unit's presence stop the trap.
  bool onEnter_Attack = true, onExit_Attack = false;

  void OnEnterAction() override {
    BaseTriggerAction::OnEnterAction();
    // A delay of a millisecond or less counts as none, and the trap is set at once instead of in a
    // later fixed step.
    if (delayAttackTime > .001f) currentDelayTime = 0;
    else Arm();
  }
  void OnExitAction() override {
    BaseTriggerAction::OnExitAction();
    // If the volume empties before the delay is over, the wait is dropped and Arm isn't called.
    currentDelayTime.reset();
    if (trap) trap->canAttack = onExit_Attack;
  }
  void onFixed() override {
    // The time has to exceed the delay: with a delay of .05 and a step of .02, the sums are .02,
    // .04 and .06, so the third step arms the trap.
    if (currentDelayTime && (*currentDelayTime += loop.fixedStep) > delayAttackTime) Arm();
  }

 private:
  void Arm() {
    currentDelayTime.reset();
    if (!trap) return;
    trap->canAttack = onEnter_Attack;
    if (ignoreInterval && killAttack) trap->nextAttackTime = -1;
  }
  std::optional<float> currentDelayTime;  // seconds waited so far; empty: it isn't waiting
};

// Holds the units in the volume at one point, with their AI stopped.
class TrapCageAction : public BaseTriggerAction {
 public:
  std::vector<Ref<Collider>> ignoreColliders;  // the cage's bars
  Ref<SceneObject> position;

  void OnEachEnterAction(Target target) override {
    BaseTriggerAction::OnEachEnterAction(target);
    target->StopAI();
    LetThroughBars(target, true);
  }
  void OnEachStayAction(Target target) override {
    BaseTriggerAction::OnEachStayAction(target);
    Hold(target);
    // Repeated in each step, so an AI that was started again meanwhile doesn't keep running in the
    // cage.
    target->StopAI();
  }
  void OnEachExitAction(Target target) override {
    BaseTriggerAction::OnEachExitAction(target);
    // The AI of a dead or inactive unit isn't started again, but the bars become solid for it all
    // the same.
    if (!target->IsDied && target->object().active()) target->ResetAI();
    LetThroughBars(target, false);
  }

 private:
  void Hold(Target target) const {
    if (const Ref<CharacterController> legs = target->object().get<CharacterController>()) legs->SetPosition(position->position());
  }
  // Changes the collisions first and then moves the unit to the point, on leaving as well as on
  // entering. Without bars it does neither, and the stay action alone holds the unit.
  void LetThroughBars(Target target, bool through) const {
    const Ref<CharacterController> legs = target->object().get<CharacterController>();
    if (!legs || ignoreColliders.empty()) return;
    for (const Ref<Collider>& bar : ignoreColliders) legs->IgnoreCollision(bar, through);
    Hold(target);
  }
};

// Activates or deactivates fighters whose object has the same tag as this one.
class SetActivatedTrigger : public Component, public ContactListener {
 public:
  bool useEnter = false, activatedEnter = false, useExit = false, activatedExit = false;
  void onTriggerEnter(const Contact& contact) override {
    if (useEnter) SetActivated(contact.other, activatedEnter);
  }
  void onTriggerExit(const Contact& contact) override {
    if (useExit) SetActivated(contact.other, activatedExit);
  }

 private:
  void SetActivated(const Ref<Collider>& other, bool isActivated) const {
    if (!other || other->object().tag != object().tag) return;
    // The tag compared is that of the collider's own object, while the fighter is looked for from
    // there upwards.
    if (const Ref<Character> fighter = other->object().getAbove<Character>(); fighter && !fighter->IsDied)
      fighter->isActivated = isActivated;
  }
};

// A door. It takes the player's hero to another warp point, each time that the hero enters or every second time.
class WarpPointTrigger : public Component, public ContactListener {
 public:
  bool warpEach = false, warpOdd = false;
  int warpTriggerIndex = -1, nextWarpPointIndex = -1;
  int enterCount = 0, warpCount = 0;

  void onEnable() override {
    if (!InGameManager_Base::IsValid()) return;
    // There is one way for the whole battle, so the door enabled last replaces an earlier one.
    InGameManager_Base::I()->rooms.way = &object();
    messages.send(ConstUtility::MESSAGEEXTERMINATE, make<BannerMessage>());  // the door opens when its last guard has fallen
  }
  void onTriggerEnter(const Contact& contact) override {
    const Ref<Player> entered = contact.other->object().get<Player>();
    if (nextWarpPointIndex < 0 || !entered || (InGameManager_Base::IsValid() && entered != InGameManager_Base::I()->player)) return;
    // Entries count from 1: with warpOdd the hero is taken away on entries 1, 3 and 5, without it
    // on 2, 4 and 6. warpEach overrides both.
    const bool isOdd = ++enterCount % 2;
    if ((warpEach || isOdd == warpOdd) && InGameManager_Base::IsValid())
      warpCount += InGameManager_Base::I()->SetWarpPoint(nextWarpPointIndex);
  }
};

}  // namespace

DESCRIBE("M.Battle.TrapAction", TrapAction, BaseTriggerAction, trap, killAttack, ignoreInterval, delayAttackTime, onEnter_Attack,
         onExit_Attack);
DESCRIBE("M.Battle.TrapCageAction", TrapCageAction, BaseTriggerAction, ignoreColliders, position);
DESCRIBE("M.Battle.SetActivatedTrigger", SetActivatedTrigger, void, useEnter, activatedEnter, useExit, activatedExit);
DESCRIBE("M.Battle.WarpPointTrigger", WarpPointTrigger, void, warpEach, warpOdd, warpTriggerIndex, nextWarpPointIndex, enterCount,
         warpCount);

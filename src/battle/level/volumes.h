// A volume that knows which units are in it, and the actions that it calls.
#pragma once
#include <map>

#include "battle/objects/BattleStageObject.h"
#include "engine/physics/collider.h"

class BaseTriggerAction : public Component {
 public:
  using Target = const Ref<BattleStageObject>&;
  Event<> onEachEnterEvent, onEachStayEvent, onEachExitEvent;
  Event<> onEnterEvent, onStayEvent, onExitEvent;  // for the volume as a whole: the first unit enters, the last one leaves

  virtual void OnEachEnterAction(Target) { onEachEnterEvent(); }
  virtual void OnEachStayAction(Target) { onEachStayEvent(); }
  virtual void OnEachExitAction(Target) { onEachExitEvent(); }
  virtual void OnEnterAction() { onEnterEvent(); }
  virtual void OnStayAction() { onStayEvent(); }
  virtual void OnExitAction() { onExitEvent(); }
};

// Notes contacts, and calls its actions in the next fixed step: first exits, then entries, then stays.
class BaseInGameTrigger : public Component, public ContactListener {
 public:
  StageObjectTags tags;            // units that count; empty: all
  std::vector<std::string> names;  // names of units that count; empty: all
  std::vector<Ref<BaseTriggerAction>> triggerActions;
  bool isTrigger = false;  // a unit is in it

  void onCreate() override;
  void onFixed() override;
  void onDisable() override;
  void onTriggerEnter(const Contact& contact) override;
  void onTriggerExit(const Contact& contact) override;

 private:
  using Objects = std::vector<Ref<BattleStageObject>>;
  bool ConditionTag(const BattleStageObject& target) const;
  bool ConditionName(const BattleStageObject& target) const;
  void ProcessExits();
  void SetOccupied(bool occupied);
  template <class... A> void Tell(void (BaseTriggerAction::*action)(A...), std::type_identity_t<A>... arguments) const;

  std::map<int, Ref<BattleStageObject>> contacts;  // by the collider's id
  Objects enterList, stayList, exitList;
};

// A volume that knows who stands in it, and the actions that it feeds.
#pragma once
#include <map>

#include "battle/objects/BattleStageObject.h"
#include "engine/physics/collider.h"

class BaseTriggerAction : public Component {
 public:
  using Target = const Ref<BattleStageObject>&;
  Event<> onEachEnterEvent, onEachStayEvent, onEachExitEvent;
  Event<> onEnterEvent, onStayEvent, onExitEvent;  // of the volume as a whole: the first comes, the last goes

  virtual void OnEachEnterAction(Target) { onEachEnterEvent(); }
  virtual void OnEachStayAction(Target) { onEachStayEvent(); }
  virtual void OnEachExitAction(Target) { onEachExitEvent(); }
  virtual void OnEnterAction() { onEnterEvent(); }
  virtual void OnStayAction() { onStayEvent(); }
  virtual void OnExitAction() { onExitEvent(); }
};

// Contacts are only noted; its actions hear of them in the next fixed step: exits, entries, stays.
class BaseInGameTrigger : public Component, public ContactListener {
 public:
  StageObjectTags tags;            // who counts; none: everybody
  std::vector<std::string> names;  // the same by name
  std::vector<Ref<BaseTriggerAction>> triggerActions;
  bool isTrigger = false;  // somebody is in it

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

  std::map<int, Ref<BattleStageObject>> contacts;  // by collider
  Objects enterList, stayList, exitList;
};

// Buffs that act when something happens to their owner, or that hand buffs to others.
#pragma once
#include "battle/buffs/BaseBuff.h"

// Acts on the events in its updateType, as often as its cooldown and chance allow.
class Buff_PassiveToOwner : public BaseBuff {
 public:
  BuffAction passiveExit;  // called in each step once a trigger's "duration" is over

  bool HasEnoughCD() const;
  bool Update() override;
  bool BeforeHitUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo) override;
  bool AfterHitUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo, bool isDied, float damage) override;
  bool HurtUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo, bool& isDied, float damage) override;
  bool CritUpdate(const Unit& hit, const Unit& hurt, const Hit& hitInfo, bool isDied, float damage) override;
  bool HPChangeUpdate(const Unit& unit) override;

 protected:
  virtual void OnBeforeHitAction(const Unit&, const Unit&, const Hit&) {}
  virtual void OnAfterHitAction(const Unit&, const Unit&, const Hit&, bool, float) {}
  virtual void OnHurtAction(const Unit&, const Unit&, const Hit&, bool&, float) {}
  virtual void OnCritAction(const Unit&, const Unit&, const Hit&, bool, float) {}
  virtual void OnHPChangeAction(const Unit&) {}
  virtual void BeforeActionUpdate() {}
  virtual void AfterActionUpdate() {}

 private:
  bool firesOn(UpdateType event, const Hit& hitInfo) const;
  template <class Act> bool fire(Act action);
  float lastTriggerTime = -9999;
};

// Gives other units buffs that are made from its own parameters: its children.
class Buff_PassiveToOther : public BaseBuff {
 public:
  // Callbacks for the children. If one is empty, the child keeps its own.
  BuffAction onEnterPassiveBuffAction, onUpdatePassiveBuffAction, onExitPassiveBuffAction;
  EffectCreated onEnterPassiveEffectCreate, onUpdatePassiveEffectCreate, onExitPassiveEffectCreate, onHitPassiveEffectCreate,
      onTriggerPassiveEffectCreate, onTriggerLoopPassiveEffectCreate;

  bool Update() override { return answers(UpdateType::Update) ? BaseBuff::Update() : currentTime() < duration; }
  // Gives the target a child buff, if a trigger is due.
  bool OnPassiveUpdate(SourceType type, UpdateType events, int childType2, const Unit& target);

 protected:
  virtual void OnUpdateBuffAction(SourceType type, UpdateType events, int childType2, const Unit& target);

 private:
  void handOverCallbacks(BaseBuff& child) const;
};

BuffDataInfo childOf(const BaseBuff& buff);  // settings of a child: the buff's own, unless its parameters say otherwise

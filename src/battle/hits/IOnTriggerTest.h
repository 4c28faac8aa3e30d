// Whose bodies touch the volumes of an attack.
#pragma once
#include "engine/scene/scene.h"

class Collider;
class HurtBox;
class HurtTrigger;
class OnTriggerTest;
class StageObject;

// The body colliders in contact, in the order of arrival.
class Contacts {
 public:
  struct Touch {
    Ref<StageObject> owner;
    Ref<HurtTrigger> part;
  };
  void add(const Ref<HurtTrigger>& part);
  void remove(const Ref<HurtTrigger>& part);
  void clear() { touches.clear(); }
  bool has(const Ref<StageObject>& owner) const;
  std::vector<Ref<StageObject>> owners() const;  // each once
  const std::vector<Touch>& all() const { return touches; }

 private:
  std::vector<Touch> touches;
};

// Collects what the contact testers below it report: a body's hit boxes, a hit trigger, a projectile, or by itself a buff's zone.
class IOnTriggerTest : public Component {
 public:
  std::vector<Ref<HurtBox>> hurtBoxes;  // whose triggers report here
  Contacts hurtTriggerDir;
  std::vector<Ref<StageObject>> hitTargets() const { return hurtTriggerDir.owners(); }

  virtual void OnTriggerTestEnter(OnTriggerTest& tester, const Ref<Collider>& other);
  virtual void OnTriggerTestStay(OnTriggerTest&, const Ref<Collider>&) {}
  virtual void OnTriggerTestExit(OnTriggerTest& tester, const Ref<Collider>& other);
  void onDisable() override { hurtTriggerDir.clear(); }

 protected:
  void dropHurtBoxes();  // ends the triggers that were made to go with it
};

// Keeps track of the bodies that touch the volumes of an attack.
#pragma once
#include "engine/scene/scene.h"

class Collider;
class HurtBox;
class HurtTrigger;
class OnTriggerTest;
class StageObject;

// The body colliders in contact, in the order in which they touched.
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
  std::vector<Ref<StageObject>> owners() const;  // each owner once
  const std::vector<Touch>& all() const { return touches; }

 private:
  std::vector<Touch> touches;
};

// Collects the contacts of the volumes below it. Bodies, hit triggers and projectiles derive from it; a buff's zone uses it as it is.
class IOnTriggerTest : public Component {
 public:
  std::vector<Ref<HurtBox>> hurtBoxes;  // boxes whose triggers report to this object
  Contacts hurtTriggerDir;
  std::vector<Ref<StageObject>> hitTargets() const { return hurtTriggerDir.owners(); }

  virtual void OnTriggerTestEnter(OnTriggerTest& tester, const Ref<Collider>& other);
  virtual void OnTriggerTestStay(OnTriggerTest&, const Ref<Collider>&) {}
  virtual void OnTriggerTestExit(OnTriggerTest& tester, const Ref<Collider>& other);
  void onDisable() override { hurtTriggerDir.clear(); }

 protected:
  void dropHurtBoxes();  // destroys the triggers that were made for it
};

#pragma once
#include "battle/hits/OnTriggerTest.h"

// Whoever bears its tag passes through a collider while he touches this.
class ThroughWallTrigger : public Component, public ContactListener {
 public:
  Ref<Collider> ignoreCollider;

  void SetIgnore(const Ref<SceneObject>& other, bool isIgnore);
  void onTriggerEnter(const Contact& contact) override { letPass(contact.other, true); }
  void onTriggerExit(const Contact& contact) override { letPass(contact.other, false); }

 private:
  void letPass(const Ref<Collider>& other, bool pass);
};

// Lets an enemy hurt units by touch: while a unit of the player's side stays in contact, the enemy casts "Attack_Trigger" again and again.
#pragma once
#include "engine/physics/collider.h"

class Character;

class HitBoxAttackTrigger : public Component, public ContactListener {
 public:
  float responseTime = 1;  // seconds of contact before the first cast
  float frequency = 0.4f, frequencyRatio = 1;
  bool IsAid = false;  // not listed in its owner's hitBoxAttackTriggers

  void SetData(const Ref<Character>& character, const Ref<SceneObject>& hurtTrigger);
  float realFrequency() const { return frequencyRatio * frequency; }

  void onEnable() override;
  void onDisable() override { onTriggerList.clear(); }
  void onFixed() override { UpdateHit(); }
  void onTriggerEnter(const Contact& contact) override;
  void onTriggerExit(const Contact& contact) override { std::erase(onTriggerList, contact.other); }

 private:
  void UpdateHit();
  void attack();

  Ref<Character> characterSob;
  Ref<SceneObject> hurtTrans;  // the owner's own body, which doesn't count
  std::vector<Ref<Collider>> onTriggerList;
  float currentTime = 0;
  bool isInResponse = true;
};

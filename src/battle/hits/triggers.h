// Colliders of attacks and bodies. Mind the names: a HurtBox attacks, a HurtTrigger is struck.
#pragma once
#include "battle/hits/HitBox.h"
#include "battle/hits/OnTriggerTest.h"
#include "battle/records/HurtBox.h"

class HitBoxesScript;

// The collider of a hurt box. The box is valid while the collider is active.
class HurtBoxTriggerController : public OnTriggerTest {
 public:
  HurtBox original_hurtBox;  // the box that it serves until it gets another
  bool autoInitData = false;
  bool autoDestory = false;  // destroyed when iOnTriggerTest returns to its pool
  bool isSpawned = false;    // taken from the pool
  Contacts hitTargetDict;

  Ref<HurtBox> hurtBox() { return m_hurtBox ? m_hurtBox : Ref<HurtBox>(&original_hurtBox); }
  void hurtBox(const Ref<HurtBox>& box);
  void ClearHurtBoxInfo();
  virtual void DestroyTrigger();

  void InitData() override;
  void onEnable() override;
  void onDisable() override;
  void onDestroy() override { ClearHurtBoxInfo(); }
  void onTaken() override { isSpawned = true; }
  void onReturned() override;

 private:
  void setValid(bool valid);
  Ref<HurtBox> m_hurtBox;
};

// The collider of a model's weapon. It serves all hurt boxes with the shape "weapon" and this body part.
class WeaponTriggerController : public HurtBoxTriggerController {
 public:
  BodyPart bodyPart = BodyPart::weapon1;
  Ref<HitBoxesScript> hitBoxesScript;
  Ref<SceneObject> center;

  void SetActive(bool on) { object().setActive(on); }
  void DestroyTrigger() override {}  // it exists as long as its model
  void InitData() override;
  void onCreate() override;
  void onDisable() override;
};

// The collider of a hit box.
class HurtTrigger : public Component {
 public:
  Ref<StageObject> owner;
  Ref<HitBox> hitBox;

  void onEnable() override;
  void onStart() override { onEnable(); }
};

// Gives an object the sphere or box of a hit box or hurt box.
template <class Box> void shapeTrigger(SceneObject& object, const Box& box) {
  object.local = {{}, box.rotation};
  Ref<Collider> collider;
  if (box.shape == HitBoxShape::sphere) {
    collider = object.getOrAdd<SphereCollider>();
    object.get<SphereCollider>()->radius = box.radius;
  } else if (box.shape == HitBoxShape::box) {
    collider = object.getOrAdd<BoxCollider>();
    object.get<BoxCollider>()->size = box.size;
  }
  if (!collider) return;
  collider->center = box.offSet;
  collider->isTrigger = true;
}

namespace BattleUtility {
// Makes an inactive trigger, below the parent or the part that the box names. Null: the box is neither a sphere nor a box.
Ref<HurtBoxTriggerController> CreateHurtBoxTrigger(const Ref<StageObject>& owner, const Ref<IOnTriggerTest>& source,
                                                   const Ref<HurtBox>& hurtBox, Ref<SceneObject> parent);
}  // namespace BattleUtility

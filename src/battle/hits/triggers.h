// The colliders of attacks and bodies. The names are crossed: a hurt box attacks, a hurt trigger is struck.
#pragma once
#include "battle/hits/HitBox.h"
#include "battle/hits/OnTriggerTest.h"
#include "battle/records/HurtBox.h"

class HitBoxesScript;

// The collider of a hurt box. That box is valid while this is switched on.
class HurtBoxTriggerController : public OnTriggerTest {
 public:
  HurtBox original_hurtBox;  // what it serves until it is given another
  bool autoInitData = false;
  bool autoDestory = false;  // it ends when its source goes back to its pool
  bool isSpawned = false;    // from the pool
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

// Fixed on a model's weapon: it serves every hurt box of that shape and body part.
class WeaponTriggerController : public HurtBoxTriggerController {
 public:
  BodyPart bodyPart = BodyPart::weapon1;
  Ref<HitBoxesScript> hitBoxesScript;
  Ref<SceneObject> center;

  void SetActive(bool on) { object().setActive(on); }
  void DestroyTrigger() override {}  // it lives with its model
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
// Switched off, below the parent or the source's mark that the box names. Null unless the box is a sphere or a box.
Ref<HurtBoxTriggerController> CreateHurtBoxTrigger(const Ref<StageObject>& owner, const Ref<IOnTriggerTest>& source,
                                                   const Ref<HurtBox>& hurtBox, Ref<SceneObject> parent);
}  // namespace BattleUtility

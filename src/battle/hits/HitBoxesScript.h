// A body in battle: its parts, the boxes on them that can be struck, and the volumes of its own attacks.
#pragma once
#include <map>

#include "battle/hits/HitBox.h"
#include "battle/hits/IOnTriggerTest.h"

class WeaponTriggerController;

class HitBoxesScript : public IOnTriggerTest {
 public:
  std::vector<HitBox> hitBoxes;
  std::vector<Ref<HitBox>> triggerBoxes;  // the hit boxes with a collider
  std::vector<Ref<HurtBox>> activeHurtBoxes;
  HitConfirmType hitConfirmType = HitConfirmType::Hit;
  Ref<BlockArea> blockableArea;
  Ref<StageObject> stageObject;
  bool previewInvertRotation = false;
  std::map<BodyPart, Ref<WeaponTriggerController>> weaponsDict;

  void CreateHitBox(const Ref<StageObject>& owner);                                // replaces the colliders of an earlier call
  void CreateHurtBox(const Ref<HurtBox>& hurtBox, const Ref<StageObject>& owner);  // makes its trigger, switched off, unless it has one
  void CreateWeaponHurt(BodyPart part, const Ref<WeaponTriggerController>& weapon);

  Ref<SceneObject> GetTransform(BodyPart part) const;
  void SetTransform(BodyPart part, const Ref<SceneObject>& transform);
  Vec3 GetPosition(BodyPart part) const;  // space::nowhere: there is no such part
  bool GetDefaultVisibility(BodyPart part) const;
  std::vector<Ref<HitBox>> GetHitBoxes(const std::vector<BodyPart>& parts);
  Ref<SceneObject> FindTransform(std::string_view name) const;

  void ResetHit();
  Ref<HitBox> GetStrokeHitBox() const;  // the box that was struck last
  void HideHitBoxes(bool hide) { HideHitBoxes(triggerBoxes, hide); }
  static void HideHitBoxes(const std::vector<Ref<HitBox>>& boxes, bool hide);

  void onStart() override;
  void onReturned() override { dropHurtBoxes(); }

 private:
  void CreateHitBox(HitBox& box, const Ref<StageObject>& owner);
  std::vector<Ref<SceneObject>> bodyTriggers;
};

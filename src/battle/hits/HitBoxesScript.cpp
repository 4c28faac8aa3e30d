/*
 * Builds the trigger colliders of a body from its hit boxes, gives attack volumes their place on
 * that body, and finds parts by id or name. The lists of struck and hidden boxes hold references
 * to the elements of hitBoxes, not copies, so a change through either side is seen by both. For
 * the same reason hitBoxes must not be resized after CreateHitBox has run, unless it is run again.
 */
#include "battle/hits/HitBoxesScript.h"

#include "battle/hits/triggers.h"
#include "battle/objects/StageObject.h"
#include "engine/core/space.h"

DESCRIBE_ENUM("CollisionType", CollisionType, bodyCollider, hitCollider, noCollider, throwCollider, weapon);
DESCRIBE("HitBox", HitBox, void, defaultVisibility, customPart, bodyPart, type, shape, radius, size, offSet, rotation, collisionType,
         position, state, hide, visibility);
DESCRIBE("BlockArea", BlockArea, void, activeFramesBegin, activeFramesEnds, customPart, bodyPart, shape, size, radius, offSet, rotation,
         delayTime, position);
DESCRIBE("HitBoxesScript", HitBoxesScript, IOnTriggerTest, hitBoxes, hitConfirmType, stageObject, previewInvertRotation);

void HitBoxesScript::onStart() {
  if (!stageObject) stageObject = object().get<StageObject>();
}

void HitBoxesScript::CreateHitBox(const Ref<StageObject>& owner) {
  for (const Ref<SceneObject>& old : std::exchange(bodyTriggers, {})) destroy(old);
  triggerBoxes.clear();
  for (HitBox& box : hitBoxes) {
    // Boxes of these two types get no collider here, but the lookups by body part still find them.
    const bool solid = box.collisionType != CollisionType::noCollider && box.collisionType != CollisionType::weapon;
    if (solid && box.shape != HitBoxShape::none) CreateHitBox(box, owner);
  }
}

void HitBoxesScript::CreateHitBox(HitBox& box, const Ref<StageObject>& owner) {
  // GetTransform returns the transform of the first box with this part, so boxes that share a part
  // all end up on the first one's transform.
  box.position = GetTransform(box.bodyPart);
  // Listed before the check below, so ResetHit and HideHitBoxes also reach a box without a
  // transform.
  triggerBoxes.push_back(&box);
  if (!box.position) return;  // without its body part it is never struck
  const Ref<SceneObject> part = create("bT", box.position, false);
  const Ref<HurtTrigger> trigger = part->add<HurtTrigger>();
  trigger->owner = owner;
  trigger->hitBox = &box;
  shapeTrigger(*part, box);
  // Comes last, so that the owner, the box and the shape are in place when the part becomes
  // active.
  part->setActive(true);
  bodyTriggers.push_back(part);
}

void HitBoxesScript::CreateHurtBox(const Ref<HurtBox>& hurtBox, const Ref<StageObject>& owner) {
  if (hurtBox->hurtBoxTriggerController) return;
  if (hurtBox->shape != HitBoxShape::weapon) {
    const Ref<SceneObject> part = GetTransform(hurtBox->bodyPart);
    // A hurt box whose part has no transform is attached to the body's own object instead.
    BattleUtility::CreateHurtBoxTrigger(owner, this, hurtBox, part ? part : Ref<SceneObject>(&object()));
    return;
  }
  // A weapon brings its own volume, which CreateWeaponHurt must have registered under the same
  // body part. Otherwise the hurt box stays without a trigger, and a later call can try again.
  const auto found = weaponsDict.find(hurtBox->bodyPart);
  if (found == weaponsDict.end() || !found->second) return;
  const Ref<WeaponTriggerController> weapon = found->second;
  weapon->owner = owner;
  weapon->iOnTriggerTest = this;
  hurtBox->position = weapon->center;
  hurtBox->hurtBoxTriggerController = weapon;
  weapon->hurtBox(hurtBox);
}

void HitBoxesScript::CreateWeaponHurt(BodyPart part, const Ref<WeaponTriggerController>& weapon) { weaponsDict[part] = weapon; }

Ref<SceneObject> HitBoxesScript::GetTransform(BodyPart part) const {
  // The first box with the part decides, even if its transform is null. GetPosition instead goes
  // on to the next box of that part that has one.
  const auto box = std::ranges::find(hitBoxes, part, &HitBox::bodyPart);
  return box == hitBoxes.end() ? nullptr : box->position;
}

void HitBoxesScript::SetTransform(BodyPart part, const Ref<SceneObject>& transform) {
  if (const auto box = std::ranges::find(hitBoxes, part, &HitBox::bodyPart); box != hitBoxes.end()) box->position = transform;
}

Vec3 HitBoxesScript::GetPosition(BodyPart part) const {
  for (const HitBox& box : hitBoxes)
    if (box.bodyPart == part && box.position) return box.position->position();
  return space::nowhere;
}

bool HitBoxesScript::GetDefaultVisibility(BodyPart part) const {
  return std::ranges::any_of(hitBoxes, [part](const HitBox& box) { return box.bodyPart == part && box.defaultVisibility; });
}

std::vector<Ref<HitBox>> HitBoxesScript::GetHitBoxes(const std::vector<BodyPart>& parts) {
  std::vector<Ref<HitBox>> found;
  // The result follows the order of hitBoxes, and a part that is listed twice adds its boxes once.
  for (HitBox& box : hitBoxes)
    if (std::ranges::count(parts, box.bodyPart)) found.push_back(&box);
  return found;
}

// Tries all the names on one parent before it goes deeper, so a near match on a later name beats a
// deeper match on an earlier one. Each child's subtree is searched to its end before the next
// child's.
static Ref<SceneObject> firstChildNamed(const SceneObject& parent, const std::vector<std::string>& names) {
  for (const std::string& name : names)
    if (const Ref<SceneObject> found = parent.child(name)) return found;
  for (const SceneObject* child : parent.children())
    if (const Ref<SceneObject> found = firstChildNamed(*child, names)) return found;
  return nullptr;
}

Ref<SceneObject> HitBoxesScript::FindTransform(std::string_view name) const {
  // For an object named Rig and the name Head, the second candidate is Rig:Head and the last is
  // plain Head.
  return firstChildNamed(object(), {format("mixamorig:{0}", name), format("{0}:{1}", object().name, name), std::string(name)});
}

void HitBoxesScript::ResetHit() {
  for (const Ref<HitBox>& box : triggerBoxes)
    if (box) box->state = 0;
}

Ref<HitBox> HitBoxesScript::GetStrokeHitBox() const {
  // If several boxes have state 1, the first in triggerBoxes wins.
  const auto struck = std::ranges::find_if(triggerBoxes, [](const Ref<HitBox>& box) { return box && box->state == 1; });
  return struck == triggerBoxes.end() ? nullptr : *struck;
}

void HitBoxesScript::HideHitBoxes(const std::vector<Ref<HitBox>>& boxes, bool hide) {
  for (const Ref<HitBox>& box : boxes)
    if (box) box->hide = hide;
}

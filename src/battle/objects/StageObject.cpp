/*
 * Sets up a stage object for battle and answers questions about its tags, areas, targets and size.
 * Creation gives it an id, a layer and its scale, then gets the TargetController, and applies the
 * tags last, because tags, areas and locked targets are held in that controller. The functions
 * that pass a question on to it therefore need onCreate() to have run. Those that return moves or
 * a pull give null unless a derived class overrides them.
 */
#include "battle/objects/StageObject.h"

#include "battle/objects/TagManager.h"
#include "engine/io/hash.h"
#include "engine/scene/layers.h"
#include "services/ConstUtility.h"

DESCRIBE("M.BaseClass.StageObject", StageObject, Component, mainObjTag, secondaryObjTags, (isStatic, "m_isStatic"), m_isFixed, m_scale,
         m_bodyRadius, SetActivateTrue, SetHide, NetRPC_SetNetOwnerID, NetRPC_SetNetControl, NetRPC_AddForce, NetRPC_ResetForces);

void StageObject::onCreate() {
  // The :: is needed, as the field guid hides the function of that name inside the class.
  guid = ::guid();
  layers::read(ConstUtility::LayerStageObject, object().layer);
  SetScale(m_scale);
  m_targetController = object().getOrAdd<TargetController>();
  m_targetController->prepare();
  SetTags();
}

void StageObject::SetTags() {
  const auto given = [](StageObjectTag tag) { return tag != StageObjectTag::None; };
  // With no real tag at all, the controller keeps whatever tags it already has.
  if (!given(mainObjTag) && std::ranges::none_of(secondaryObjTags, given)) return;
  stageObjectTag(mainObjTag);
  ClearSecondaryTag(secondaryObjTags);
  // With a main tag the list is passed on whole, None included; without one, its None entries are
  // skipped.
  for (const StageObjectTag tag : secondaryObjTags)
    if (given(mainObjTag) || given(tag)) SetTag(tag, true);
}

StageObjectTag StageObject::stageObjectTag() const {
  const Ref<TagMark> main = m_targetController ? m_targetController->CurrentTag() : nullptr;
  return main ? main->Tag() : StageObjectTag::None;
}

void StageObject::SetTag(StageObjectTag tag, bool addNew) { m_targetController->SetTarget(tag, addNew); }
bool StageObject::IsTag(StageObjectTag tag) const { return m_targetController && m_targetController->IsTarget(tag); }

void StageObject::ClearSecondaryTag(const StageObjectTags& keep) {
  if (m_targetController) m_targetController->ClearSecondaryTag(keep);
}

const TagMarks& StageObject::m_tags() const { return m_targetController->tags; }
const Areas& StageObject::area() const { return m_targetController->area; }
StageObjects StageObject::GetLockTarget() const { return m_targetController->GetLockTarget(); }
StageObjects StageObject::GetAttackTarget() const { return m_targetController->GetAttackLockTarget(); }
StageObjects StageObject::GetCurrentLockTarget() const { return m_targetController->GetCurrentLockTarget(); }
// Stores the mark that the target has at this moment, not the object. Nothing looks for
// duplicates, so locking a target twice lists it twice.
void StageObject::AddlockTarget(const Ref<StageObject>& obj) {
  m_targetController->lockTargets.push_back(obj->m_targetController->CurrentTag());
}
void StageObject::ClearLockTarget() { m_targetController->lockTargets.clear(); }
TagMarks& StageObject::SortByDistance(TagMarks& targets) const { return TagManager::SortByDistance(m_transform, targets); }
TagMarks& StageObject::RandomTargets(TagMarks& targets) const { return TagManager::RandomTargets(targets); }

void StageObject::SetScale(float scale) {
  // Taken once, at the first call, so that factors don't build up: SetScale(2) called twice gives
  // double size, not fourfold.
  if (!originalScale) originalScale = object().world().scale;
  const Vec3 above = object().parent() ? object().parent()->world().scale : Vec3(1, 1, 1);
  // Divides by the parent's scale, which will be multiplied in again. Original 2, parent 4, factor
  // 3: 2 / 4 * 3 = 1.5 locally, so 6 in the world. A parent's scale of 0 can't be divided by, so
  // the part becomes 0; a zero y does this to all three axes.
  const auto part = [&](float own, float parents) { return above.y == 0 || parents == 0 ? 0 : own / parents * scale; };
  object().local.scale = {part(originalScale->x, above.x), part(originalScale->y, above.y), part(originalScale->z, above.z)};
  const Any told[] = {double(scale)};
  object().send("OnUpdateScale", told);
}

void StageObject::SetPositionAndRotation(Vec3 position, Quat rotation) { object().setWorld({position, rotation, object().world().scale}); }

Ref<MoveInfo> StageObject::currentMove() const { return nullptr; }
Ref<MoveInfo> StageObject::currentDiedMove() const { return nullptr; }
Ref<MoveInfo> StageObject::GetMove(const std::string&) const { return nullptr; }
Ref<MoveInfo> StageObject::GetMove(int) const { return nullptr; }
Ref<PullIn> StageObject::activePullIn() const { return nullptr; }

// Returns whether another hit has locked the target: it was locked in this step and in the last one, and not both times by the asker.
static bool heldByAnother(const LockSlots& slots, const Ref<Object>& asker) {
  // Slots A and A: false for A, true for B. Slots A and B: true for both of them. One empty slot
  // gives false for whoever asks.
  return slots[0] && slots[1] && (slots[0] != asker || slots[1] != asker);
}

bool StageObject::IsLockHitOwner(const Ref<Object>& owner) const { return heldByAnother(LockHitOwner, owner); }
bool StageObject::IsLockPullInOwner(const Ref<Object>& owner) const { return heldByAnother(LockPullInOwner, owner); }

/*
 * Keeps three records of an object's tags in step: the marks in `tags`, the set behind IsTarget(),
 * and TagManager's lists. A mark enters through adopt() and leaves through dropMark() or
 * OnTagDestroy(); disabling it updates the set and TagManager but leaves it in `tags`. Searches
 * for targets go to TagManager, and their answers stay in `cacheTag` until OnTagChange() clears
 * it.
 */
#include "battle/objects/TargetController.h"

#include "battle/objects/StageObject.h"
#include "battle/objects/TagManager.h"
#include "engine/physics/collider.h"
#include "engine/scene/layers.h"
#include "services/ConstUtility.h"

DESCRIBE("M.BaseClass.TagMark", TagMark, Component, m_Tag);
DESCRIBE("M.BaseClass.TargetController", TargetController, Component, targetObject);

void TagMark::Tag(StageObjectTag value) {
  if (value == m_Tag) return;
  // Must run while m_Tag still holds the old tag, because that is the tag it takes off the lists.
  onDisable();
  m_Tag = value;
  SetTag();
}

// An inactive mark can get a tag, but TagManager lists it only when it is active again.
void TagMark::SetTag() {
  if (running()) TagManager::I()->SetTag(this, m_Tag);
  if (targetController) targetController->AddStageObjectTag(m_Tag);
}

void TagMark::onDisable() {
  if (TagManager::IsValid()) TagManager::I()->RemoveTarget(this, m_Tag);
  if (targetController) targetController->RemoveStageObjectTag(*this, m_Tag);
}

void TagMark::onDestroy() {
  if (targetController) targetController->OnTagDestroy(*this);
}

void TargetController::prepare() {
  // The owner and this component's own onCreate() may both call this. The flag lets the first call
  // through, so OnTagChange is registered once.
  if (std::exchange(prepared, true)) return;
  if (!owner) owner = object().get<StageObject>();
  if (!targetObject) targetObject = object().child("TargetMark");
  if (targetObject)
    for (const Ref<TagMark>& preset : targetObject->allBelow<TagMark>()) adopt(preset);
  // Guarantees a main mark. Without presets this adds one with None; otherwise the first preset
  // changes to None, unless some mark has that tag already.
  SetTarget(StageObjectTag::None, false);
  TagManager::I()->OnTagChangeAction.add(this, &TargetController::OnTagChange);
}

void TargetController::adopt(const Ref<TagMark>& mark) {
  // The set already holds this tag, so the newcomer is destroyed. The tag itself stays, as another
  // mark carries it.
  if (IsTarget(mark->Tag())) return dropMark(mark);
  mark->owner = owner;
  mark->targetController = this;
  tags.push_back(mark);
  // Needs targetController from above, since SetTag() reaches the set through it.
  mark->SetTag();
}

Ref<TagMark> TargetController::CurrentTag() const {
  for (const Ref<TagMark>& mark : tags)
    if (mark) return mark;
  return nullptr;
}

// With marks Friend and Fly, SetTarget(Opponent, false) turns Friend into Opponent, while addNew
// appends Opponent as a third mark. A tag that is already there keeps its place and is just
// enabled.
void TargetController::SetTarget(StageObjectTag tag, bool addNew) {
  std::erase(tags, nullptr);
  const auto known = std::ranges::find(tags, tag, [](const Ref<TagMark>& mark) { return mark->Tag(); });
  if (known != tags.end()) (*known)->enable(true);
  else if (!addNew && !tags.empty()) tags.front()->Tag(tag);
  else addMark(tag);
}

static Ref<SceneObject> makeMarkObject(SceneObject& below) {
  const Ref<SceneObject> made = create("TargetMark", &below);
  const Ref<CapsuleCollider> shape = made->add<CapsuleCollider>();
  shape->isTrigger = true;
  // Half the height, so the capsule reaches from the object's origin, 0.8 - 1.6 / 2 = 0, up to
  // 1.6.
  shape->center = {0, 0.8f, 0};
  shape->radius = 0.4f;
  shape->height = 1.6f;
  return made;
}

void TargetController::addMark(StageObjectTag tag) {
  if (!targetObject) targetObject = makeMarkObject(object());
  layers::read(ConstUtility::LayerTargetTrigger, targetObject->layer);
  const Ref<TagMark> mark = targetObject->add<TagMark>();
  // Set before adopt(), which tests this tag for a duplicate and then registers it.
  mark->m_Tag = tag;
  adopt(mark);
}

// Disables a mark before removing it: a search in the same step must not find it.
void TargetController::dropMark(Ref<TagMark> mark) {
  if (mark) mark->enable(false);
  // `mark` is a copy because ClearTarget() passes an element of `tags`, which this erase
  // overwrites. A null mark clears the null entries, so that loop still ends.
  std::erase(tags, mark);
  if (!mark) return;
  // SetTag() adds the tag to the set even for an inactive mark, so this does not rely on
  // onDisable().
  RemoveStageObjectTag(*mark, mark->Tag());
  destroy(Ref<Component>(mark));
}

bool TargetController::RemoveTag(StageObjectTag tag) {
  bool any = false;
  // Walks a copy, since dropMark() erases from `tags`.
  for (const Ref<TagMark>& mark : TagMarks(tags)) {
    const bool carries = mark && mark->Tag() == tag;
    if (carries || !mark) dropMark(mark);
    any |= carries;
  }
  return any;
}

void TargetController::ClearSecondaryTag(const StageObjectTags& keep) {
  const TagMarks all = tags;
  // Starts at 1 to spare the main mark, whatever `keep` says.
  for (size_t i = 1; i < all.size(); ++i)
    if (!all[i] || !FindTag(keep, all[i]->Tag())) dropMark(all[i]);
}

void TargetController::ClearTarget() {
  while (!tags.empty()) dropMark(tags.front());
}

void TargetController::RemoveStageObjectTag(const TagMark& mark, StageObjectTag removeTag) {
  // Leaves out the departing mark, which may still be in `tags`.
  const auto carriesToo = [&](const Ref<TagMark>& other) { return other && other.get() != &mark && other->Tag() == removeTag; };
  if (std::ranges::none_of(tags, carriesToo)) stageObjectTags.erase(removeTag);
}

void TargetController::OnTagDestroy(const TagMark& target) {
  std::erase_if(tags, [&](const Ref<TagMark>& mark) { return mark.get() == &target; });
}

static StageObjects ownersOf(const TagMarks& marks) {
  StageObjects owners;
  for (const Ref<TagMark>& mark : marks)
    if (mark && mark->owner) owners.push_back(mark->owner);
  return owners;
}

StageObjects TargetController::GetAttackLockTarget() const { return ownersOf(currentAttackLockTargets); }

StageObjects TargetController::GetLockTarget() {
  std::erase_if(lockTargets, [](const Ref<TagMark>& mark) { return !mark || !mark->owner; });
  return ownersOf(lockTargets);
}

StageObjects TargetController::GetCurrentLockTarget() {
  const StageObjects attacked = GetAttackLockTarget();
  return attacked.empty() ? GetLockTarget() : attacked;
}

const TagMarks& TargetController::GetCacheTargets(StageObjectTag tag, GetTargetType type, int key) {
  static const TagMarks nobody;
  if (tag == StageObjectTag::None) return nobody;
  // `key` is not part of the search; it just gives a caller a separate answer. The returned
  // reference ends when the cache is cleared, so do not hold it across a tag change.
  const auto [answer, isNew] = cacheTag.try_emplace({tag, type, key});
  if (isNew) answer->second = TagManager::I()->GetTargets(tag, type, owner);
  else std::erase(answer->second, nullptr);
  return answer->second;
}

const TagMarks& TargetController::GetCacheTargets(GetTargetType type, int key) {
  return GetCacheTargets(TagManager::GetNewTag(tags), type, key);
}

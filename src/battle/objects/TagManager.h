// Lists all tag marks by side and group, and finds the targets that an object may aim at or strike.
#pragma once
#include <cfloat>
#include <map>

#include "battle/objects/TargetController.h"
#include "framework/BaseISingleton.h"

class TagManager : public BaseISingleton<TagManager> {
 public:
  static Ref<TagManager> I() { return CreateInstance(true); }
  Event<int> OnTagChangeAction;  // the tag whose list changed; -1 as each frame begins

  void SetTag(const Ref<TagMark>& owner, StageObjectTag tag);
  void RemoveTarget(const Ref<TagMark>& owner, StageObjectTag tag);
  const TagMarks& GetTargets(StageObjectTag tag) const;

  // area, dis and the flags against invalid and static targets only count with useCondition. Null area: anywhere.
  TagMarks GetTargets(StageObjectTag tag, GetTargetType type, const Ref<StageObject>& owner, const Areas* area = nullptr,
                      float dis = FLT_MAX, bool useCondition = false) const;
  TagMarks GetTargets(const TagMarks& owner, GetTargetType type) const;
  TagMarks GetTargets(const Ref<TagMark>& owner, GetTargetType type) const;
  TagMarks GetTargets(const StageObjectTags& tags, GetTargetType type) const;

  // Both return first the candidates that pass the test, then all candidates again. So take the first usable one.
  TagMarks GetSpawnTargets(const Ref<TargetController>& targetController, GetTargetType type) const;
  // touched: the objects that the trigger touches; null: there is no trigger. With the flag Trigger, it returns only those that pass.
  TagMarks GetHitTargets(const Ref<TargetController>& targetController, const StageObjects* touched, GetTargetType type,
                         const TagMarks* targets = nullptr) const;

  static StageObjectTag GetNewTag(const TagMarks& owner);  // the side of these marks; All: they are on both sides
  static bool IsInArea(const Areas* area, const Areas* target);
  static bool IsRemoveInvalidTarget(const StageObject& owner, GetTargetType type);
  static bool IsRemoveStaticTarget(const StageObject& owner, GetTargetType type);
  static bool IsRemoveStaticAndInvincable(const StageObject& owner);
  static TagMarks& SortByDistance(const Ref<SceneObject>& tr, TagMarks& targets);  // nearest first, in the x-y plane
  static TagMarks& RandomTargets(TagMarks& targets);
  static bool ContinesSelf(const TagMarks& tagMarks, const Ref<TagMark>& owner);
  static bool ContinesSelf(const TagMarks& tagMarks, StageObjectTag tag1, StageObjectTag tag2);

  void onEnable() override;
  void onDisable() override;

 private:
  void beginFrame() { OnTagChangeAction(-1); }
  std::map<StageObjectTag, TagMarks> Tags;
};

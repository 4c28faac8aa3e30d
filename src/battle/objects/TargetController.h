// The tags of a stage object, and the targets that it has locked on.
#pragma once
#include <map>
#include <tuple>

#include "battle/objects/tags.h"
#include "engine/scene/scene.h"

class TargetController;
enum class GetTargetType : int;

// One tag of an object. TagManager lists it while it is enabled.
class TagMark : public Component {
 public:
  Ref<StageObject> owner;
  Ref<TargetController> targetController;
  StageObjectTag m_Tag = StageObjectTag::None;

  StageObjectTag Tag() const { return m_Tag; }
  void Tag(StageObjectTag value);
  void SetTag();

  void onEnable() override { SetTag(); }
  void onDisable() override;
  void onDestroy() override;
};

class TargetController : public Component {
 public:
  Ref<StageObject> owner;
  Ref<SceneObject> targetObject;  // the child that carries the marks
  TagMarks tags;                  // the first is the main one
  Areas area;
  Ref<TagMark> searchTarget;
  TagMarks lockTargets, currentAttackLockTargets, lastAttackLockTargets;

  void prepare();  // must run before the owner applies its tags, so the owner's onCreate() calls it, too
  Ref<TagMark> CurrentTag() const;
  bool IsTarget(StageObjectTag tag) const { return stageObjectTags.contains(tag); }
  void SetTarget(StageObjectTag tag, bool addNew);  // addNew false: changes the main tag instead
  bool RemoveTag(StageObjectTag tag);
  void ClearSecondaryTag(const StageObjectTags& keep);
  void ClearTarget();
  static bool FindTag(const StageObjectTags& tags, StageObjectTag tag) { return BattleUtility::ExistStageObjectTag(tags, tag); }

  StageObjects GetAttackLockTarget() const;
  StageObjects GetLockTarget();
  StageObjects GetCurrentLockTarget();  // the targets of the current attack; without any, the locked ones

  // Results are kept until the next frame, or until a mark is added or removed.
  const TagMarks& GetCacheTargets(StageObjectTag tag, GetTargetType type, int key = 0);
  const TagMarks& GetCacheTargets(GetTargetType type, int key = 0);

  // Called by the marks and by TagManager.
  void AddStageObjectTag(StageObjectTag newTag) { stageObjectTags.insert(newTag); }
  void RemoveStageObjectTag(const TagMark& mark, StageObjectTag removeTag);
  void OnTagDestroy(const TagMark& target);
  void OnTagChange() { cacheTag.clear(); }

  void onCreate() override { prepare(); }
  void onDisable() override { OnTagChange(); }

 private:
  void addMark(StageObjectTag tag);
  void adopt(const Ref<TagMark>& mark);
  void dropMark(Ref<TagMark> mark);
  std::set<StageObjectTag> stageObjectTags;
  std::map<std::tuple<StageObjectTag, GetTargetType, int>, TagMarks> cacheTag;
  bool prepared = false;
};

/*
 * Keeps marks in lists by tag and picks targets from them. SetTag() and RemoveTarget() maintain
 * the lists and announce changes. The GetTargets() searches turn the asker's tag and the search
 * type into one list, then filter it. GetSpawnTargets() and GetHitTargets() start from a
 * controller instead, with its locked targets, its cached ones or a given list, and sort by
 * distance before testing the candidates. Marks without an owner are skipped in these searches,
 * since the tests read the owner.
 */
#include "battle/objects/TagManager.h"

#include <span>

#include "battle/objects/StageObject.h"
#include "battle/objects/dice.h"
#include "battle/objects/nearest.h"

DESCRIBE("M.BaseClass.TagManager", TagManager, Component);

namespace {

// Returns the lists that contain marks of this tag, its own list first. Only marks of the four side tags are listed.
std::span<const StageObjectTag> listsOf(StageObjectTag tag) {
  using enum StageObjectTag;
  // These must be static: the caller gets a span that points into them, which would dangle if they
  // were ordinary locals.
  static constexpr StageObjectTag ofOpponent[] = {Opponent, OpponentAll, All, AllNoObstacles},
                                  ofFriend[] = {Friend, FriendAll, All, AllNoObstacles};
  // An obstacle goes into its side's full list but not into that of the units alone, so a search
  // of Friend misses it while one of FriendAll finds it.
  static constexpr StageObjectTag ofOurObstacle[] = {FriendlyObstacles, FriendAll, FriendObstacleAll, All, AllObstacles};
  static constexpr StageObjectTag ofTheirObstacle[] = {OpponentObstacles, OpponentAll, OpponentObstacleAll, All, AllObstacles};
  switch (tag) {
    case Opponent: return ofOpponent;
    case Friend: return ofFriend;
    case FriendlyObstacles: return ofOurObstacle;
    case OpponentObstacles: return ofTheirObstacle;
    default: return {};
  }
}

bool asks(GetTargetType type, GetTargetType flag) { return int(type) & int(flag); }

// Returns the list in which a search of this type looks for targets. Null: the type names no side.
StageObjectTag candidateList(StageObjectTag asker, GetTargetType type) {
  using enum StageObjectTag;
  // An asker of both sides has no opposite, so the side named in the type is not looked at.
  if (asker == All) return asks(type, GetTargetType::Obstacles) ? AllObstacles : All;
  const bool ownSide = asks(type, GetTargetType::Friend);
  if (!ownSide && !asks(type, GetTargetType::Opponent)) return Null;
  // Turns "own" and "other" into a fixed side. Friend seeking opponents: true == false, so the
  // opponents' list. Opponent seeking opponents: false == false, so the friends' list. Any asker
  // here other than Friend counts as the opponents' side.
  const bool friends = (asker == Friend) == ownSide;
  if (asks(type, GetTargetType::Member)) return friends ? FriendMemberAll : OpponentMemberAll;
  if (asks(type, GetTargetType::Leader)) return friends ? FriendLeaderAll : OpponentLeaderAll;
  if (!ownSide && asks(type, GetTargetType::Obstacles)) return friends ? FriendAll : OpponentAll;  // blows also strike obstacles
  return friends ? Friend : Opponent;
}

// Leaves out z: from (0, 0, 0) to (3, 4, 10) is 5.
float sideDistance(Vec3 from, const StageObject& to) { return (to.position() - from).xy().length(); }

bool isCandidate(const Ref<TagMark>& mark, const TargetController& asker, GetTargetType type) {
  const StageObject& owner = *mark->owner;
  return !TagManager::IsRemoveStaticAndInvincable(owner) && !TagManager::IsRemoveInvalidTarget(owner, type) &&
         TagManager::IsInArea(&owner.area(), &asker.area) && BattleUtility::IsAttackTarget(asker.owner, mark->owner);
}

// Returns the locked targets if the type asks for them, otherwise the given ones or those of a side, the nearest
// first. With `among`, it returns only targets in that list.
TagMarks candidatesOf(TargetController& asker, GetTargetType type, const TagMarks* given, const StageObjects* among = nullptr) {
  using enum GetTargetType;
  // Locks take precedence over a given list, and attack locks over ordinary ones. The side's
  // cached targets are the last choice.
  const bool locked = asks(type, AttackLockTarget) || asks(type, LockTarget);
  const GetTargetType ofSide = asks(type, Opponent) ? type | Obstacles : type;
  const TagMarks& all = asks(type, AttackLockTarget) ? asker.currentAttackLockTargets
                        : locked                     ? asker.lockTargets
                        : given                      ? *given
                                                     : asker.GetCacheTargets(ofSide);
  // A copy, so that sorting and shuffling leave the controller's own lists in their order.
  TagMarks marks;
  for (const Ref<TagMark>& mark : all)
    if (mark && mark->owner && (!among || std::ranges::count(*among, mark->owner))) marks.push_back(mark);
  // Locked targets keep the order in which they are stored.
  if (!locked && !asks(type, RandomTarget) && !asks(type, NoSortDistance)) TagManager::SortByDistance(&asker.object(), marks);
  return marks;
}

// Puts the marks that pass first and then appends all candidates again, as a fallback if none
// passes. With A, B, C where only B passes, the answer is B, A, B, C. Callers must expect
// duplicates and marks that failed the test.
TagMarks passingThenAll(const TagMarks& candidates, const TargetController& asker, GetTargetType type) {
  TagMarks answer;
  answer.reserve(2 * candidates.size());
  for (const Ref<TagMark>& mark : candidates)
    if (isCandidate(mark, asker, type)) answer.push_back(mark);
  answer.insert(answer.end(), candidates.begin(), candidates.end());
  return answer;
}

}  // namespace

void TagManager::onEnable() { loop.onBegin.add(this, &TagManager::beginFrame); }
// Must name the same object and function as onEnable(), or the callback would stay registered.
void TagManager::onDisable() { loop.onBegin.remove(this, &TagManager::beginFrame); }

void TagManager::SetTag(const Ref<TagMark>& owner, StageObjectTag tag) {
  const std::span<const StageObjectTag> lists = listsOf(tag);
  // A mark enters all lists of its tag together, so looking in the tag's own list is enough to
  // prevent duplicates. Tags without lists are ignored, with no announcement.
  if (lists.empty() || std::ranges::count(Tags[tag], owner)) return;
  // Lists of an earlier tag are not touched; that takes a RemoveTarget() with the earlier tag.
  for (const StageObjectTag list : lists) Tags[list].push_back(owner);
  OnTagChangeAction(int(tag));
}

void TagManager::RemoveTarget(const Ref<TagMark>& owner, StageObjectTag tag) {
  bool changed = false;
  // |= evaluates the erase for each list, whereas || would stop after the first success and leave
  // the mark in the rest.
  for (const StageObjectTag list : listsOf(tag)) changed |= std::erase(Tags[list], owner) > 0;
  if (changed) OnTagChangeAction(int(tag));
}

const TagMarks& TagManager::GetTargets(StageObjectTag tag) const {
  // Shared empty list for unknown tags, as this const function can't create an entry and returns a
  // reference.
  static const TagMarks nullTag;
  const auto found = Tags.find(tag);
  return found == Tags.end() ? nullTag : found->second;
}

TagMarks TagManager::GetTargets(StageObjectTag tag, GetTargetType type, const Ref<StageObject>& owner, const Areas* area, float dis,
                                bool useCondition) const {
  const auto meetsConditions = [&](const StageObject& other) {
    if (!IsInArea(area, &other.area()) || IsRemoveInvalidTarget(other, type) || IsRemoveStaticTarget(other, type)) return false;
    // FLT_MAX stands for no limit, and without an owner there is no point to measure from. A
    // target exactly at the limit still counts.
    return dis == FLT_MAX || !owner || sideDistance(owner->position(), other) <= dis;
  };
  TagMarks answer;
  bool selfFound = false;
  for (const Ref<TagMark>& mark : GetTargets(candidateList(tag, type))) {
    if (!mark || !mark->owner) continue;
    if (mark->owner == owner) {
      if (asks(type, GetTargetType::NoSelf)) continue;
      // Noted before the conditions are tested, so an owner that they reject is not added again
      // below.
      selfFound = true;
    }
    if (!useCondition || meetsConditions(*mark->owner)) answer.push_back(mark);
  }
  // Runs even when NoSelf skipped the owner above, so with both flags set the owner is in the
  // answer, at its end.
  if (asks(type, GetTargetType::Self) && !selfFound && owner) answer.push_back(owner->m_targetController->CurrentTag());
  return answer;
}

TagMarks TagManager::GetTargets(const TagMarks& owner, GetTargetType type) const {
  if (owner.empty()) return {};
  // A group searches under one common tag, and its first mark stands in as the owner for distance
  // and self tests.
  return GetTargets(owner.size() > 1 ? GetNewTag(owner) : owner.front()->Tag(), type, owner.front()->owner);
}

TagMarks TagManager::GetTargets(const Ref<TagMark>& owner, GetTargetType type) const {
  return owner ? GetTargets(owner->Tag(), type, owner->owner) : TagMarks();
}

// Merges the answers for several tags without repeats. No owner is passed, so Self and NoSelf have
// no effect.
TagMarks TagManager::GetTargets(const StageObjectTags& tags, GetTargetType type) const {
  TagMarks answer;
  for (const StageObjectTag tag : tags)
    for (const Ref<TagMark>& mark : GetTargets(tag, type, nullptr))
      if (!ContinesSelf(answer, mark)) answer.push_back(mark);
  return answer;
}

TagMarks TagManager::GetSpawnTargets(const Ref<TargetController>& targetController, GetTargetType type) const {
  if (!asks(type, GetTargetType::AttackLockTarget) && !asks(type, GetTargetType::LockTarget) && !asks(type, GetTargetType::Target))
    return {};
  TagMarks answer = passingThenAll(candidatesOf(*targetController, type, nullptr), *targetController, type);
  if (asks(type, GetTargetType::RandomTarget)) RandomTargets(answer);
  return answer;
}

TagMarks TagManager::GetHitTargets(const Ref<TargetController>& targetController, const StageObjects* touched, GetTargetType type,
                                   const TagMarks* targets) const {
  // For touch searches, only touched targets that pass are returned, without the fallback. In
  // other searches the touched list is ignored and the type must contain Target.
  const bool onlyTouched = touched && asks(type, GetTargetType::Trigger);
  if (!targetController || (onlyTouched ? touched->empty() : !asks(type, GetTargetType::Target))) return {};
  TagMarks answer = candidatesOf(*targetController, type, targets, onlyTouched ? touched : nullptr);
  if (onlyTouched) std::erase_if(answer, [&](const Ref<TagMark>& mark) { return !isCandidate(mark, *targetController, type); });
  else answer = passingThenAll(answer, *targetController, type);
  if (asks(type, GetTargetType::RandomTarget)) RandomTargets(answer);
  return answer;
}

StageObjectTag TagManager::GetNewTag(const TagMarks& owner) {
  using enum StageObjectTag;
  // Also the answer for an empty group, or for one with neither side in it.
  if (!ContinesSelf(owner, Friend, FriendlyObstacles)) return Opponent;
  return ContinesSelf(owner, Opponent, OpponentObstacles) ? All : Friend;
}

bool TagManager::IsInArea(const Areas* area, const Areas* target) {
  // No area set means no restriction, so null as the first argument gives true, while null as the
  // second alone gives false.
  if (!area || !target) return !area;
  // One shared area is enough: {1, 2} and {2, 3} match. Two objects outside all areas match as
  // well, but {} and {1} don't.
  return (area->empty() && target->empty()) || std::ranges::any_of(*target, [&](int id) { return area->contains(id); });
}

bool TagManager::IsRemoveInvalidTarget(const StageObject& owner, GetTargetType type) {
  return (asks(type, GetTargetType::RemoveInvalidTarget) && (!owner.isActivated || owner.IsDied)) ||
         (asks(type, GetTargetType::NoStatic) && owner.isStatic) || (asks(type, GetTargetType::NoCar) && owner.isSiege());
}

bool TagManager::IsRemoveStaticTarget(const StageObject& owner, GetTargetType type) {
  // Works the other way round from NoStatic: static objects are dropped unless the type asks for
  // them.
  return !asks(type, GetTargetType::Static) && owner.isStatic;
}

// Both are required: a static object that can be hurt remains a target.
bool TagManager::IsRemoveStaticAndInvincable(const StageObject& owner) { return owner.isStatic && owner.IsInvincable(); }

TagMarks& TagManager::SortByDistance(const Ref<SceneObject>& tr, TagMarks& targets) {
  if (!tr) return targets;
  // Must come before the sort, which reads the owner's position. The caller's list may thus become
  // shorter.
  std::erase_if(targets, [](const Ref<TagMark>& mark) { return !mark || !mark->owner; });
  const Vec3 from = tr->position();
  // Asks for as many as there are, so nothing is cut off and the call serves as a sort.
  keepNearest(targets, targets.size(), [&](const Ref<TagMark>& mark) { return sideDistance(from, *mark->owner); });
  return targets;
}

TagMarks& TagManager::RandomTargets(TagMarks& targets) {
  if (targets.size() < 2) return targets;
  // Only swaps within the list, so it still holds the same marks afterwards, repeats included.
  for (Ref<TagMark>& mark : targets) std::swap(mark, targets[size_t(Dice::below(int(targets.size())))]);
  return targets;
}

bool TagManager::ContinesSelf(const TagMarks& tagMarks, const Ref<TagMark>& owner) { return std::ranges::count(tagMarks, owner); }

bool TagManager::ContinesSelf(const TagMarks& tagMarks, StageObjectTag tag1, StageObjectTag tag2) {
  return std::ranges::any_of(tagMarks, [&](const Ref<TagMark>& mark) { return mark && (mark->Tag() == tag1 || mark->Tag() == tag2); });
}

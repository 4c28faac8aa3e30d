/*
 * Translates the number codes of fighters' records into tags, and tests whether a target's tags
 * suit an attacker or a move. Attack codes and type codes have separate tables, so one number can
 * give different tags: 3 is SiegeCar as an attack code but AttackSiegeCar as a type.
 * SetSecondaryObjTagsByMonsterType() adds the type tags to a character and settles its flying
 * height.
 */
#include "battle/objects/tags.h"

#include "battle/objects/FightDataVo.h"
#include "battle/records/MoveInfo.h"
#include "battle/units/Character.h"
#include "engine/motion/animator.h"

DESCRIBE_ENUM("M.BaseClass.StageObjectTag", StageObjectTag, Null, None, Player, All, AllNoObstacles, AllObstacles, AllLeader, AllMember,
              Opponent, OpponentAll, OpponentLeader, OpponentLeaderAll, OpponentMember, OpponentMemberAll, OpponentObstacleAll, Friend,
              FriendAll, FriendLeader, FriendLeaderAll, FriendMember, FriendMemberAll, FriendObstacleAll, FriendlyObstacles,
              OpponentObstacles, FinalTarget, IgnoreAISearch, Leader, Member, PlayerController, SiegeCarItem, FirstHurtMessage, Fly,
              FlyToFloor, Floor, AttackSiegeCar, Summon, SiegeCar, FlyAndFloor);

bool BattleUtility::IsAttackTarget(const Ref<StageObject>& attack, const Ref<StageObject>& target) {
  const Ref<BattleStageObject> attacker = cast<BattleStageObject>(attack);
  const Ref<FightDataVo> record = attacker ? attacker->FightRoleVo() : nullptr;
  // An attacker without a record has no restriction.
  if (!record) return true;
  // An empty list accepts the target. If Floor and Summon are asked for, a FlyAndFloor target
  // meets Floor but still fails without the tag Summon.
  return std::ranges::all_of(record->atkTargetTag(), [&](StageObjectTag tag) {
    if (tag == StageObjectTag::All || target->IsTag(tag)) return true;
    return (tag == StageObjectTag::Fly || tag == StageObjectTag::Floor) && target->IsTag(StageObjectTag::FlyAndFloor);
  });
}

bool BattleUtility::IsAttackTarget(const Ref<MoveInfo>& move, const Ref<StageObject>& stage) {
  if (!move) return true;
  switch (move->attackTargetType) {
    case AttackTargetType::Leader: return stage->IsTag(StageObjectTag::Leader);
    case AttackTargetType::Member: return stage->IsTag(StageObjectTag::Member);
    default: return true;
  }
}

bool BattleUtility::ExistStageObjectTag(const StageObjectTags& tags, StageObjectTag tag) { return std::ranges::count(tags, tag); }

StageObjectTags BattleUtility::GetStageObjectTagByAttackType(const std::vector<int>& atkTargets) {
  StageObjectTags tags;
  for (const int code : atkTargets) switch (code) {
      case 1: tags.push_back(StageObjectTag::Floor); break;
      case 2: tags.push_back(StageObjectTag::Fly); break;
      case 3: tags.push_back(StageObjectTag::SiegeCar); break;
      case 5: tags.push_back(StageObjectTag::Summon); break;
      // One unlisted code discards what was collected: 1 and 2 give Floor and Fly, but 1 and 4
      // give just All. An empty list gives no tags.
      default: return {StageObjectTag::All};
    }
  return tags;
}

static StageObjectTag tagOfMonsterType(int code) {
  switch (code) {
    case 0: return StageObjectTag::FlyAndFloor;
    case 2: return StageObjectTag::Fly;
    case 3: return StageObjectTag::AttackSiegeCar;
    default: return StageObjectTag::Floor;
  }
}

StageObjectTags BattleUtility::GetStageObjectTagByMonsterType(const std::vector<int>& monsterTypes) {
  StageObjectTags tags;
  // Different codes can lead to the same tag, so the check is on tags, not codes: 1, 4 and 2 give
  // Floor and Fly.
  for (const int code : monsterTypes)
    if (!ExistStageObjectTag(tags, tagOfMonsterType(code))) tags.push_back(tagOfMonsterType(code));
  return tags;
}

void BattleUtility::SetSecondaryObjTagsByMonsterType(const Ref<Character>& character, const Ref<FightDataVo>& property) {
  const StageObjectTags monsterTags = GetStageObjectTagByMonsterType(property->roleTypes());
  StageObjectTags& tags = character->secondaryObjTags;
  // No type code yields SiegeCar, so it comes from this flag.
  if (property->isSiege) tags.push_back(StageObjectTag::SiegeCar);
  tags.insert(tags.end(), monsterTags.begin(), monsterTags.end());

  // Looks for Fly itself; a unit with FlyAndFloor alone stops here and keeps its FlyHight.
  if (!ExistStageObjectTag(monsterTags, StageObjectTag::Fly)) return;
  // A FlyHight above 1 leads straight to UpdateSubduction(). Otherwise the model's local y
  // replaces it, or it stays unchanged if there is no model.
  if (character->FlyHight > 1) character->UpdateSubduction(StageObjectTag::Fly, 0);
  else if (const Ref<Animator> model = character->object().getBelow<Animator>()) character->FlyHight = model->object().local.position.y;
}

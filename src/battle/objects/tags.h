// Tags of the objects on a stage: the side that an object is on, and its kind.
#pragma once
#include <set>
#include <vector>

#include "engine/core/ref.h"

// Four tags name a side: Opponent, Friend, OpponentObstacles and FriendlyObstacles. The …All… tags name groups of
// them; the rest are secondary.
enum class StageObjectTag : int {
  Null = -1,
  None,
  Player,
  All,
  AllNoObstacles,
  AllObstacles,
  AllLeader,
  AllMember,
  Opponent = 100,
  OpponentAll,
  OpponentLeader,
  OpponentLeaderAll,
  OpponentMember,
  OpponentMemberAll,
  OpponentObstacleAll,
  Friend = 200,
  FriendAll,
  FriendLeader,
  FriendLeaderAll,
  FriendMember,
  FriendMemberAll,
  FriendObstacleAll,
  FriendlyObstacles = 300,
  OpponentObstacles = 400,
  FinalTarget = 500,  // the battle ends when it falls
  IgnoreAISearch = 600,
  Leader = 1000,
  Member,
  PlayerController,
  SiegeCarItem,
  FirstHurtMessage = 10000,
  Fly = 1010,
  FlyToFloor,
  Floor = 1020,
  AttackSiegeCar = 1030,
  Summon = 1040,
  SiegeCar = 1050,
  FlyAndFloor = 1060
};

class TagMark;
class StageObject;
class Character;
class FightDataVo;
class MoveInfo;
using StageObjectTags = std::vector<StageObjectTag>;
using TagMarks = std::vector<Ref<TagMark>>;
using StageObjects = std::vector<Ref<StageObject>>;
using Areas = std::set<int>;  // ids of the tag areas that an object is in

namespace BattleUtility {
// True: the target has every tag that the attacker asks for.
bool IsAttackTarget(const Ref<StageObject>& attack, const Ref<StageObject>& target);
bool IsAttackTarget(const Ref<MoveInfo>& move, const Ref<StageObject>& stage);
bool ExistStageObjectTag(const StageObjectTags& tags, StageObjectTag tag);
StageObjectTags GetStageObjectTagByAttackType(const std::vector<int>& atkTargets);
StageObjectTags GetStageObjectTagByMonsterType(const std::vector<int>& monsterTypes);
void SetSecondaryObjTagsByMonsterType(const Ref<Character>& character, const Ref<FightDataVo>& property);
}  // namespace BattleUtility

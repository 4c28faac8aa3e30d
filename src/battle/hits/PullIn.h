// Settings for dragging one body to another. They belong to a hit; the body that is pulled gets a running copy.
#pragma once
#include "battle/hits/IHit.h"
#include "battle/records/enums.h"

class PullIn : public Object {
 public:
  float delay = -1, duration = -1;  // seconds
  int speed = 50;
  float targetDistance = 0.5f;  // close enough: the pull ends
  Vec3 targetPosOffset;         // from the meeting point, in the space of the body that stays
  bool toNearest = false;       // targets are pulled to the attacker's nearest foe instead of the attacker
  std::string characterCustomPart, enemyCustomPart;
  BodyPart characterBodyPart = BodyPart::none, enemyBodyPart = BodyPart::none;  // the attacker's part and the target's part that meet
  bool forceStand = true;
  bool ignoreStun = true;      // false: the pull ends with the stun
  bool directionMove = false;  // along a fixed direction instead of homing
  bool lockMove = false;       // it ends with the move whose hash is moveHash
  int moveHash = 0;

  float delayTemp = 0, durationTemp = 0;  // time left
  Vec3 directionTemp, startPosition, position;
};

// Sets activePullIn to a pull that moves myHit, or leaves it alone if no pull is possible.
namespace BattleUtility {
void ProcessPullSelfIn(Ref<PullIn>& activePullIn, const PullIn& pull, IHit& myHit, bool lockMove, int moveHashCode, IHit& target);
void ProcessPullEnemyIn(Ref<PullIn>& activePullIn, const PullIn& pull, IHit& myHit, bool lockMove, int moveHashCode, IHit& target);
}  // namespace BattleUtility

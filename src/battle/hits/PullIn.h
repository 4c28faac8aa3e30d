// A hit can drag two bodies together. It carries the recipe; the body that is pulled gets a running copy.
#pragma once
#include "battle/hits/IHit.h"
#include "battle/records/enums.h"

class PullIn : public Object {
 public:
  float delay = -1, duration = -1;  // seconds
  int speed = 50;
  float targetDistance = 0.5f;  // near enough
  Vec3 targetPosOffset;         // from the meeting point, in the frame of the one who stays
  bool toNearest = false;       // the targets meet where the attacker's nearest foe stands, not at himself
  std::string characterCustomPart, enemyCustomPart;
  BodyPart characterBodyPart = BodyPart::none, enemyBodyPart = BodyPart::none;  // the attacker's and the target's: these two meet
  bool forceStand = true;
  bool ignoreStun = true;      // false: it ends with the stun
  bool directionMove = false;  // along a fixed direction instead of homing
  bool lockMove = false;       // it ends with the move of this hash
  int moveHash = 0;

  float delayTemp = 0, durationTemp = 0;  // what is left
  Vec3 directionTemp, startPosition, position;
};

// myHit is the one who moves. Where no pull comes about, activePullIn stays as it is.
namespace BattleUtility {
void ProcessPullSelfIn(Ref<PullIn>& activePullIn, const PullIn& pull, IHit& myHit, bool lockMove, int moveHashCode, IHit& target);
void ProcessPullEnemyIn(Ref<PullIn>& activePullIn, const PullIn& pull, IHit& myHit, bool lockMove, int moveHashCode, IHit& target);
}  // namespace BattleUtility

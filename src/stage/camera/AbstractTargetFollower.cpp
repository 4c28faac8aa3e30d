/*
 * Moves a follower in the one phase of the frame that m_UpdateType selects, through the subclass's
 * FollowTarget.
 */
#include "stage/camera/AbstractTargetFollower.h"

#include "engine/scene/loop.h"

DESCRIBE_ENUM("AbstractTargetFollower.UpdateType", AbstractTargetFollower::UpdateType, FixedUpdate, LateUpdate, ManualUpdate);
DESCRIBE("AbstractTargetFollower", AbstractTargetFollower, void, m_Target, m_AutoTargetPlayer, m_UpdateType, SetTarget, ManualUpdate);

void AbstractTargetFollower::onStart() {
  if (m_AutoTargetPlayer) FindAndTargetPlayer();
}

void AbstractTargetFollower::FindAndTargetPlayer() {
  if (const Ref<SceneObject> player = loop.findTagged("Player")) SetTarget(player);
}

void AbstractTargetFollower::step(UpdateType now) {
  // Runs in each phase, even one that doesn't move the follower, so a target that is gone or
  // inactive is replaced before the next move.
  if (m_AutoTargetPlayer && (!m_Target || !m_Target->activeSelf())) FindAndTargetPlayer();
  if (now == m_UpdateType) FollowTarget(now == UpdateType::FixedUpdate ? loop.fixedStep : loop.delta);
}

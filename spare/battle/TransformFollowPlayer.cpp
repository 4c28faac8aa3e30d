/*
 * Looks up the target on the battle's player and keeps it until the player's object changes.
 */
#include "spare/battle/TransformFollowPlayer.h"

#include "battle/camera/InGameCameraManager.h"
#include "framework/Extensions.h"

DESCRIBE("M.Battle.Scene.TransformFollowPlayer", TransformFollowPlayer, TransformFollow);

Ref<SceneObject> TransformFollowPlayer::GetFollowTransform() {
  const Ref<SceneObject> player = rigs::battlePlayer();
  // Without a player the last target stays. The deep search is repeated only for a new player.
  if (!player || (followTransform && player == lastFollowTransfom)) return followTransform;
  const Ref<SceneObject> part = followName.empty() ? nullptr : FindDeepChild(player, followName);
  lastFollowTransfom = player;
  return followTransform = part ? part : player;
}

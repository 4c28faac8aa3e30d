/*
 * Follows the battle's player, or a named part of him.
 */
#pragma once
#include "battle/scenery/followers.h"

class TransformFollowPlayer : public TransformFollow {
 public:
  Ref<SceneObject> GetFollowTransform() override;

 private:
  /* The player for whom followTransform was found. */
  Ref<SceneObject> lastFollowTransfom;
};

/*
 * Places an object relative to the battle's camera, or to a named child of it, on each onLate.
 * GetFollowTransform searches until there is a camera and then keeps what it found, so
 * UpdateTransform simply does nothing before that. The fog variant also scales the object when a
 * game event arrives.
 */
#include "battle/scenery/followers.h"

#include "battle/camera/InGameCameraManager.h"
#include "engine/motion/tween.h"
#include "framework/Extensions.h"
#include "services/ConstUtility.h"

DESCRIBE("M.Battle.Scene.TransformFollow", TransformFollow, void, m_transform, followName, lockY, offset, isLocal, eulerAngles);
DESCRIBE("M.Battle.Scene.TransformFollowCamera", TransformFollowCamera, TransformFollow);
DESCRIBE("M.Battle.Scene.FogFollowCamera", FogFollowCamera, TransformFollowCamera, localScaleSmoothTime, useMultiply);

void TransformFollow::onCreate() {
  if (!m_transform) m_transform = &object();
}

Ref<SceneObject> TransformFollow::GetFollowTransform() {
  if (followTransform || !InGameCameraManager::IsValid() || !InGameCameraManager::I()->mainCamera()) return followTransform;
  const Ref<SceneObject> camera = &InGameCameraManager::I()->mainCamera()->object();
  return followTransform = followName.empty() ? camera : FindDeepChild(camera, followName);
}

void TransformFollow::UpdateTransform() {
  const Ref<SceneObject> followed = GetFollowTransform();
  if (!followed || !m_transform) return;
  const Pose lead = followed->world();
  Pose pose = m_transform->world();
  const float height = pose.position.y;
  pose.rotation = Quat::euler(isLocal ? lead.rotation * eulerAngles : eulerAngles);
  // With isLocal the offset turns with the followed object; otherwise it runs along the world's
  // axes, so a lead at (1, 2, 3) and an offset of (0, 1, 0) give (1, 3, 3).
  pose.position = isLocal ? lead * offset : lead.position + offset;
  if (lockY) pose.position.y = height;
  m_transform->setWorld(pose);
}

void FogFollowCamera::onCreate() {
  // The base fills in a null m_transform, which the next line reads.
  TransformFollowCamera::onCreate();
  localScale = m_transform->local.scale;
  messages.add(ConstUtility::MESSAGEGAMEEVENT, this, &FogFollowCamera::OnSetScale, "r_1");
}

void FogFollowCamera::OnSetScale(const Message& message) {
  // Without a readable scale the whole message is dropped, so the time and useMultiply keep their
  // values, too.
  if (!running() || !read(message.data.json[0], localScale)) return;
  read(message.data.json[1], localScaleSmoothTime);
  read(message.data.json[2], useMultiply);
  // The earlier tween has to stop first, because the product below reads the object's present
  // scale.
  killTweens(m_transform.get(), {}, true);
  // Factors build on each other: from a scale of 1, an event with 2 and, after its tween, one with
  // 3 lead to 6.
  if (useMultiply) localScale = localScale.times(m_transform->local.scale);
  scale(m_transform, localScale, localScaleSmoothTime);
}

void FogFollowCamera::onDestroy() {
  if (m_transform) killTweens(m_transform.get(), {}, true);
}

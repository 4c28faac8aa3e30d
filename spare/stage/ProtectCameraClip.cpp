/*
 * Pulls the camera in along its line of sight when something solid stands between it and the look
 * point, and lets it glide back afterwards. placeCamera answers the rig's request: it fills in the
 * look point, the home position and the distances, then calls DoUpdate. That asks freeDistance how
 * far the way is clear, moves the camera, and passes the scenery still in between to
 * CheckEnvironment.
 */
#include "spare/stage/ProtectCameraClip.h"

#include "engine/core/answer.h"
#include "engine/core/space.h"
#include "engine/motion/smooth.h"
#include "engine/scene/loop.h"
#include "spare/stage/EnvironmentTransparentEffect.h"
#include "stage/camera/OrbitRig.h"

DESCRIBE("M.Battle.Cameras.ProtectCameraClip", ProtectCameraClip, void, clipMoveTime, returnTime, sphereCastRadius, closestDistance, layer);

static bool isEnvironment(const RayHit& hit) { return hit.collider->object().tag == "Environment"; }

static void placeCamera(OrbitRig& rig) {
  constexpr float tenDegrees = .9848f;
  const Ref<ProtectCameraClip> clip = rig.object().get<ProtectCameraClip>();
  if (!clip || !rig.camera || &rig.camera->object() == &rig.object()) return;
  const Pose eye = rig.camera->object().world();
  const Vec3 home = rig.camera->object().parent()->position(), forward = eye.rotation * space::forward,
             toAnchor = rig.anchorPosition - home;
  // .9848 is the cosine of ten degrees: the view counts as facing the anchor if it is off by no
  // more than that.
  const bool cinematic = bool(rig.cinematicGameObject.gameobject), facesAnchor = cinematic || toAnchor.unit().dot(forward) >= tenDegrees;
  if (facesAnchor) clip->anchorPosition = home + space::along(toAnchor, forward);
  clip->m_CurrentDist = space::distance(clip->anchorPosition, eye.position);
  // The look point is put straight ahead instead, farther off than the sphere's radius: with .1 at
  // least .11, so the distance can't be 0.
  if (!facesAnchor) clip->anchorPosition = home + forward * std::max(space::distance(eye.position, home), clip->sphereCastRadius + .01f);
  clip->m_OriginalDist = space::distance(clip->anchorPosition, home);
  clip->doProtectCameraClip = !cinematic;
  clip->m_Cam = &rig.camera->object();
  clip->cameraPosition = home;
  // -1 stands for the component's own closestDistance; 0 lets the camera come all the way in.
  clip->DoUpdate(cinematic ? Vec3() : -rig.currentSetting.targetOffset, facesAnchor ? -1 : 0);
}
static const Answer keepsClear{rigs::keepClearOfWalls, placeCamera};

void ProtectCameraClip::DoUpdate(Vec3 offset, float closest) {
  if (!isStart || !m_Cam || m_OriginalDist <= 0) return;
  if (closest < 0) closest = closestDistance;
  // The lower bound of the clamp must not exceed the upper one: at a distance of .3 a closest of
  // .5 becomes .29.
  if (m_OriginalDist < closest) closest = m_OriginalDist - .01f;
  // The offset grows as the camera comes in: none at full distance, half of it at half the
  // distance.
  const Vec3 look = anchorPosition + offset * (1 - std::clamp(m_CurrentDist / m_OriginalDist, 0.f, 1.f));
  const Vec3 forward = (look - cameraPosition).unit();

  const float goal = doProtectCameraClip ? freeDistance(look, forward) : m_OriginalDist;
  // freeDistance has just set protecting. lastProtecting outlasts it until the goal is reached, so
  // the way back is smoothed as well.
  if (doProtectCameraClip && (lastProtecting |= protecting)) {
    const float time = m_CurrentDist > goal ? clipMoveTime : returnTime;
    m_CurrentDist =
        std::clamp(smooth::damp(m_CurrentDist, goal, m_MoveVelocity, time, smooth::unlimited, loop.delta), closest, m_OriginalDist);
    if (std::abs(m_CurrentDist - goal) < 1e-4f) lastProtecting = protecting;
  } else {
    m_CurrentDist = goal;
  }
  m_Cam->setPosition(look - forward * m_CurrentDist);
  CheckEnvironment(physics::sweepAll(Volume::sphere(m_Cam->position(), sphereCastRadius), forward, m_CurrentDist, {layer, false}));
}

// From behind the look point towards the camera. A sphere that begins inside something would meet it at once, so then a ray goes.
float ProtectCameraClip::freeDistance(Vec3 look, Vec3 forward) {
  const physics::Filter solid{layer, false};
  // The ball starts one radius ahead of the look point, and behind takes that off again: with
  // radius .1, a hit after 2.1 leaves the camera 2 from the look point.
  const Volume ball = Volume::sphere(look + forward * sphereCastRadius, sphereCastRadius);
  const bool inside = !physics::overlap(ball, solid).empty();
  const float behind = sphereCastRadius * (inside ? 2 : 1);
  std::vector<RayHit> hits = inside ? physics::raycastAll(look + forward * behind, -forward, m_OriginalDist - sphereCastRadius, solid)
                                    : physics::sweepAll(ball, -forward, m_OriginalDist + sphereCastRadius, solid);
  std::erase_if(hits, isEnvironment);
  protecting = !hits.empty();
  // front() is taken as the nearest hit. One met before the look point would give a negative
  // distance, hence the 0.
  return protecting ? std::max(0.f, hits.front().distance - behind) : m_OriginalDist;
}

void ProtectCameraClip::CheckEnvironment(const std::vector<RayHit>& hits) {
  auto before = std::exchange(EnvironmentDic, {});
  for (const RayHit& hit : hits) {
    if (!isEnvironment(hit)) continue;
    // Extracting leaves in before just the colliders that are no longer hit.
    const auto known = before.extract(hit.collider->id());
    const auto effect = known ? known.mapped() : hit.collider->object().getAbove<EnvironmentTransparentEffect>();
    if (effect) EnvironmentDic[hit.collider->id()] = effect;
  }
  // Restoring comes before fading: an effect shared by two colliders, one of them still hit, ends
  // up transparent.
  for (const auto& [collider, effect] : before)
    if (effect) effect->SetOriginal();
  for (const auto& [collider, effect] : EnvironmentDic) effect->SetTransparent();
}

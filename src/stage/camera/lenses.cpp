/*
 * Derives a field of view from a target's size and distance, and blends one camera's pose and lens
 * into another. The clone mixes towards its source while there is one. It keeps a snapshot of its
 * own result in `last`, which stands in for the source once that is gone.
 */
#include "stage/camera/lenses.h"

DESCRIBE("M.Battle.Cameras.TargetFieldOfView", TargetFieldOfView, AbstractTargetFollower, m_ZoomAmountMultiplier);
DESCRIBE("AutoCameraAttributeClone", AutoCameraAttributeClone, void, F_Camera, M_Camera, autoDoLateUpdate, clonePosition, cloneRotation,
         cloneFieldOfView, cloneClippingPlanes, cloneViewportRect, cloneProjection, cloneCullingMask, cloneDepth, cloneHDR, fadeInTime,
         fadeDeltaTime);

// Half the longest side of the box around all parts. Two parts of half size 1 at x 0 and 4 span -1
// to 5, which gives 3. If no part has a size, the box stays inside out and the 0 in the maximum
// wins.
float TargetFieldOfView::MaxBoundsExtent(const SceneObject& object) {
  Vec3 least(1e9f, 1e9f, 1e9f), most = -least;
  for (const Ref<Visible>& each : object.allBelow<Visible>(false)) {
    const Vec3 half = each->extent(), middle = each->object().position();
    if (half == Vec3()) continue;  // particles and trails have no size
    for (float Vec3::*axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
      least.*axis = std::min(least.*axis, middle.*axis - half.*axis);
      most.*axis = std::max(most.*axis, middle.*axis + half.*axis);
    }
  }
  const Vec3 size = most - least;
  return std::max({size.x, size.y, size.z, 0.f}) / 2;
}

void TargetFieldOfView::SetTarget(const Ref<SceneObject>& target) {
  m_Target = target;
  // Measured only here, so a target that grows later needs another SetTarget.
  m_BoundSize = target ? MaxBoundsExtent(*target) : 0;
}

void TargetFieldOfView::FollowTarget(float) {
  // The arc tangent gives half the angle, which the default multiplier 2 makes whole: extent 1 at
  // distance 2 gives 26.6, then 53.1 degrees. Without a target the last angle stays.
  if (m_Target)
    fieldOfView = std::atan2(m_BoundSize, (m_Target->position() - object().position()).length()) * 57.29578f * m_ZoomAmountMultiplier;
}

AutoCameraAttributeClone::View::View(const Camera& camera)
    : pose(camera.object().world()),
      size(camera.size),
      fieldOfView(camera.fieldOfView),
      nearest(camera.nearest),
      farthest(camera.farthest) {}

void AutoCameraAttributeClone::onCreate() {
  if (!M_Camera) M_Camera = object().get<Camera>();
}

void AutoCameraAttributeClone::onLate() {
  if (autoDoLateUpdate) DoLateUpdate();
}

// Mixes from what the camera holds on entry, not from a stored start, so repeated calls add up
// unless something sets the camera in between.
void AutoCameraAttributeClone::blendTo(const View& view, float weight) {
  Camera& own = *M_Camera;
  Pose pose = own.object().world();
  if (clonePosition) pose.position = mix(pose.position, view.pose.position, weight);
  if (cloneRotation) pose.rotation = slerp(pose.rotation, view.pose.rotation, weight);
  own.object().setWorld(pose);
  if (cloneProjection) own.size = mix(own.size, view.size, weight);
  if (cloneFieldOfView) own.fieldOfView = mix(own.fieldOfView, view.fieldOfView, weight);
  if (cloneClippingPlanes) {
    own.nearest = mix(own.nearest, view.nearest, weight);
    own.farthest = mix(own.farthest, view.farthest, weight);
  }
  last = View(own);
}

void AutoCameraAttributeClone::DoLateUpdate() {
  if (!M_Camera) return;
  // Without a source there is something to blend out only if fading is on and a snapshot exists.
  if (!F_Camera && (fadeInTime <= 0 || !last)) return last.reset();
  // Only the upper end is limited here; a negative fadeDeltaTime counts down, and the clamp below
  // keeps the weight at 0 or more. With fadeInTime .5, a count of .25 gives weight .5.
  if (fadeInTime > 0) currentFadeInTime = std::min(currentFadeInTime + fadeDeltaTime, fadeInTime);
  blendTo(F_Camera ? View(*F_Camera) : View(*last), fadeInTime > 0 ? std::clamp(currentFadeInTime / fadeInTime, 0.f, 1.f) : 1);
  // The values below cannot be mixed, so they switch over whole, and only while there is a source.
  if (!F_Camera) return;
  if (cloneProjection) M_Camera->orthographic = F_Camera->orthographic;
  if (cloneCullingMask) M_Camera->cullingMask = F_Camera->cullingMask;
  if (cloneViewportRect) M_Camera->viewport = F_Camera->viewport;
  if (cloneDepth) M_Camera->depth = F_Camera->depth;
  if (cloneHDR) M_Camera->allowHDR = F_Camera->allowHDR;
}

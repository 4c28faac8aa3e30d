// What a unit hears. No behaviour of content/battle listens yet.
#pragma once
#include "engine/physics/physics.h"

namespace AIUtility {
// How loud the first sound below the object is that is louder than the threshold; 0 without one.
float Audibility(const Ref<SceneObject>& transform, float audibilityThreshold, const Ref<SceneObject>& targetObject);
Ref<SceneObject> WithinHearingRange(const Ref<SceneObject>& transform, Vec3 positionOffset, float audibilityThreshold, float hearingRadius,
                                    LayerMask objectLayerMask);  // the loudest
}  // namespace AIUtility

/*
 * Rates sounds by volume and distance, and picks the object heard loudest within a sphere.
 */
#include "spare/battle/hearing.h"

#include <algorithm>

#include "engine/core/space.h"
#include "engine/sound/sound.h"
#include "stage/sound/tracks.h"

float AIUtility::Audibility(const Ref<SceneObject>& transform, float audibilityThreshold, const Ref<SceneObject>& targetObject) {
  const float distance = space::distance(transform->position(), targetObject->position());
  for (const Ref<DynamicSoundGroupTrack>& source : targetObject->allBelow<DynamicSoundGroupTrack>(false)) {
    // With volume 1 and minDistance 2, a sound 10 away gives 1/8. Up to a distance of 4 the
    // divisor stays 2, so coming closer makes it no louder.
    const float loudness = source->volume / std::max(source->minDistance, distance - source->minDistance);
    if (source->sound && source->sound->playing() && loudness > audibilityThreshold) return loudness;
  }
  return 0;
}

// The offset turns with the unit and moves only the sphere; loudness is still measured from the
// unit itself. Silent objects rate 0 and can't win, so the result may be null, and of two equally
// loud ones the first found stays.
Ref<SceneObject> AIUtility::WithinHearingRange(const Ref<SceneObject>& transform, Vec3 positionOffset, float audibilityThreshold,
                                               float hearingRadius, LayerMask objectLayerMask) {
  Ref<SceneObject> loudest;
  float best = 0;
  for (const Ref<Collider>& collider :
       physics::overlap(Volume::sphere(transform->world() * positionOffset, hearingRadius), {objectLayerMask}))
    if (const float heard = Audibility(transform, audibilityThreshold, &collider->object()); heard > best) {
      loudest = &collider->object();
      best = heard;
    }
  return loudest;
}

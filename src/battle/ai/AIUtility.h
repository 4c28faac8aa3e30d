// Which objects a unit sees, and which it may attack.
#pragma once
#include "battle/ai/AIData.h"
#include "battle/objects/tags.h"
#include "battle/records/enums.h"
#include "engine/scene/layers.h"

class TargetController;

namespace AIUtility {
bool TargetCanAttack(const TagMark& mark);
bool TargetCanAttack(const TargetController& controller);          // checks its first locked target
bool Privacy(const TagMark& mark);                                 // a buff hides the unit
bool IsFellow(const StageObject& unit, const StageObject& other);  // on the same side at the moment: charms change a unit's side
AIData::Seen GetTargetType(const TagMark& viewer, ::GetTargetType targetType, bool seeCanAttack, bool livingOnly = true);

// How a unit sees. The angles of view are those of the whole cone, in degrees.
struct Sight {
  Ref<SceneObject> transform;
  Vec3 positionOffset = {}, targetOffset = {};
  float fieldOfViewAngle = 90, viewDistance = 1000;
  float bestFieldOfViewAngle = 0;  // a narrower cone that is searched first
  float bestViewDistance = 0;      // if distances differ by this or less, they count as equal
  bool usePhysics2D = false;
  float angleOffset2D = 0;
  LayerMask ignoreLayerMask = 0;  // the layers that a line of sight hits; it must hit the target first
  bool noSight = false;
};
struct Sighting {
  Ref<SceneObject> object;  // null: the target isn't seen
  float distance = 0, angle = 0;
};

Sighting WithinSight(const Sight& sight, const Ref<SceneObject>& targetObject);
Ref<SceneObject> WithinSight(const Sight& sight, const Ref<TagMark>& viewer, ::GetTargetType targetType, bool seeCanAttack);
Ref<SceneObject> WithinSight(const Sight& sight, LayerMask objectLayerMask);
Ref<SceneObject> LineOfSight(const Sight& sight, const Ref<SceneObject>& targetObject);
}  // namespace AIUtility

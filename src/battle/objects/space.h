// Calculations in the battle's space: facing, body parts, reach and walls.
#pragma once
#include "battle/objects/tags.h"
#include "engine/scene/scene.h"

class BattleStageObject;
class CharacterController;
enum class BodyPart : int;

namespace BattleUtility {
Quat GetMoveCameraRotation();  // the direction in which the battle camera looks, kept level
Quat GetMoveCameraRotation(Vec3 forward);
// Returns the turn for this fixed step, towards a direction relative to the camera. `speed` counts only with isLastMove.
Quat CalculateMoveRotate(const Ref<SceneObject>& tr, Vec3 moveDir, Quat cameraRotation, float speed, bool isLastMove);
// Returns the rotation that faces left or right, as targetDir points. If it points to neither side, returns targetRotation.
Quat GetRotation2D(Quat cameraRotation, Quat targetRotation, Vec3 targetDir);

// Both return the object's centre if it has no such part.
Vec3 GetBodyPartPosition(const Ref<StageObject>& obj, BodyPart bodyPart);
Pose GetBodyPartPositionAndRotation(const Ref<StageObject>& obj, BodyPart bodyPart);

// Returns a reach that is enough for the other car, and for units that shoot at the rider's own car.
float ReachFromCar(const BattleStageObject& rider);
Ref<SceneObject> GetCurrentBattleCenterTransform();
bool IsInCurrentBattleSceneArea(const Areas& area);

// Lets a unit that was spawned outside pass the walls between itself and the centre. Once it is through, they block it again.
void IgnoreCollideUntilThrough(const Ref<CharacterController>& target, Vec3 battleSceneCenterPos, uint32_t layer);
}  // namespace BattleUtility

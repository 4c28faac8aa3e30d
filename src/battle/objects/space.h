// Facing, body parts and walls: what is worked out in the battle's space.
#pragma once
#include "battle/objects/tags.h"
#include "engine/scene/scene.h"

class BattleStageObject;
class CharacterController;
enum class BodyPart : int;

namespace BattleUtility {
Quat GetMoveCameraRotation();  // the battle camera's facing, kept level
Quat GetMoveCameraRotation(Vec3 forward);
// By how much to turn in this fixed step, towards a direction as the camera sees it. Only the last move is held to the speed.
Quat CalculateMoveRotate(const Ref<SceneObject>& tr, Vec3 moveDir, Quat cameraRotation, float speed, bool isLastMove);
Quat GetRotation2D(Quat cameraRotation, Quat targetRotation, Vec3 targetDir);  // left or right; neither: targetRotation

// Of its centre when it has no such part.
Vec3 GetBodyPartPosition(const Ref<StageObject>& obj, BodyPart bodyPart);
Pose GetBodyPartPositionAndRotation(const Ref<StageObject>& obj, BodyPart bodyPart);

float ReachFromCar(const BattleStageObject& rider);  // from any place on it he reaches the other car, and whoever shoots at his own
Ref<SceneObject> GetCurrentBattleCenterTransform();
bool IsInCurrentBattleSceneArea(const Areas& area);

// A unit that is spawned outside passes the walls between itself and the centre. Once it is through they hold it again.
void IgnoreCollideUntilThrough(const Ref<CharacterController>& target, Vec3 battleSceneCenterPos, uint32_t layer);
}  // namespace BattleUtility

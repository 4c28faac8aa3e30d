/*
 * Rebuilds the model's local rotation, and with flipIfBack its scale, from the pose stored at
 * creation, so repeated calls don't add up. The tilt is applied in world space and then brought
 * back under the parent's rotation.
 */
#include "stage/models/ModelController.h"

#include "framework/GameSetting.h"

DESCRIBE("M.ModelView.ModelController", ModelController, void, useCustomAngle, modelAngle, flipIfBack, flipScale, forwardDir);

Question<Vec3()> battleCameraForward{[] { return Vec3(0, 0, 1); }};

static Vec3 rightOfCamera() {
  // Forward (0, 0, 1) gives right (1, 0, 0); a zero result is replaced by the x axis.
  const Vec3 forward = battleCameraForward(), right = Vec3(forward.z, 0, -forward.x).unit();
  return right == Vec3() ? Vec3(1, 0, 0) : right;
}

void ModelController::onCreate() {
  if (!original) original = object().local;
}

void ModelController::UpdateModelView(std::optional<Vec3> cameraRight) {
  onCreate();
  const Vec3 right = cameraRight ? *cameraRight : rightOfCamera();
  const Ref<SceneObject> parent = object().parent();
  const Quat above = parent ? parent->world().rotation : Quat();
  const Quat turned = Quat::around(right, useCustomAngle ? modelAngle : GameSetting::ModelAngle()) * above * original->rotation;
  object().local.rotation = above.inverse() * turned;
  // A parent turned by 180 degrees gives a dot product near -1, which mirrors; values around zero
  // keep the original scale.
  if (flipIfBack) object().local.scale = right.dot(turned * forwardDir) < -1e-6f ? original->scale.times(flipScale) : original->scale;
}

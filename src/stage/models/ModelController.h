// Keeps a unit's model turned towards the camera: tilted by the view's angle, and mirrored when it faces left.
#pragma once
#include <optional>

#include "engine/core/question.h"
#include "engine/scene/scene.h"

extern Question<Vec3()> battleCameraForward;  // (0, 0, 1) without such a camera

class ModelController : public Component {
 public:
  bool useCustomAngle = true;  // false: uses the player's setting
  float modelAngle = 30;
  bool flipIfBack = true;
  Vec3 flipScale{1, 1, -1};
  Vec3 forwardDir{1, 0, 0};

  void UpdateModelView(std::optional<Vec3> cameraRight = {});
  void onCreate() override;
  void onEnable() override { UpdateModelView(); }
  void onLate() override { UpdateModelView(); }

 private:
  std::optional<Pose> original;
};

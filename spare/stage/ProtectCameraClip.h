// Keeps a rig's camera in front of obstacles; scenery tagged "Environment" is seen through instead.
#pragma once
#include <map>

#include "engine/physics/physics.h"

class EnvironmentTransparentEffect;

class ProtectCameraClip : public Component {
 public:
  float clipMoveTime = .05f, returnTime = .4f;  // in, and out again
  float sphereCastRadius = .1f, closestDistance = .5f;
  LayerMask layer;
  bool protecting = false, lastProtecting = false;  // something is in the way; the camera isn't back yet

  // --- set by the rig before each update
  Ref<SceneObject> m_Cam;
  Vec3 anchorPosition, cameraPosition;  // what it looks at, and where it would stand
  float m_OriginalDist = 0, m_CurrentDist = 0;
  bool doProtectCameraClip = false;

  void DoUpdate(Vec3 offset, float closest);  // offset: of the look point, when it is all the way in. closest below 0: its own
  void onStart() override { isStart = true; }

 private:
  float freeDistance(Vec3 look, Vec3 forward);
  void CheckEnvironment(const std::vector<RayHit>& hits);
  std::map<int, Ref<EnvironmentTransparentEffect>> EnvironmentDic;  // by collider
  float m_MoveVelocity = 0;
  bool isStart = false;
};

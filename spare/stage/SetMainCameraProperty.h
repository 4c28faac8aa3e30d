// Moves a camera's clipping planes on an animation's word.
#pragma once
#include "engine/world/camera.h"

class SetMainCameraProperty : public Component {
 public:
  Ref<Camera> m_camera;
  Ref<Camera> GetCamera() const;                     // its own, else the battle's, else the main one
  void SetClippingPlanes(const std::string& value);  // "near,far,seconds,1 if they are factors"; 0 leaves a plane as it is

 private:
  void movePlane(const Ref<Camera>& camera, float Camera::*plane, const char* name, float to, float seconds);
};

/*
 * Sets the camera's clipping planes from a text of four values: near, far, seconds and whether the
 * first two are factors. Each plane is moved by its own tween, or at once if seconds is not above
 * 0.
 */
#include "spare/stage/SetMainCameraProperty.h"

#include <stdexcept>

#include "engine/motion/tween.h"
#include "stage/camera/OrbitRig.h"

DESCRIBE("SetMainCameraProperty", SetMainCameraProperty, void, m_camera, SetClippingPlanes);

Ref<Camera> SetMainCameraProperty::GetCamera() const {
  if (m_camera) return m_camera;
  return rigs::ofBattle() ? rigs::ofBattle()->camera : Camera::main();
}

void SetMainCameraProperty::SetClippingPlanes(const std::string& value) {
  constexpr float least = .01f;
  const Ref<Camera> camera = GetCamera();
  const std::vector<std::string> parts = splitAll(value, ",");
  if (!camera || parts.size() != 4) return;
  float near = 0, far = 0, seconds = 0;
  int relative = 0;
  if (!read(Json(parts[0]), near) || !read(Json(parts[1]), far) || !read(Json(parts[2]), seconds) || !read(Json(parts[3]), relative))
    throw std::invalid_argument("clipping planes are four numbers, not " + value);
  // A value of 0 or less leaves its plane alone: "2,0,1,1" takes a near plane of .3 to .6 in one
  // second and doesn't touch the far one.
  if (near > 0) movePlane(camera, &Camera::nearest, "nearClip", std::max(least, relative ? near * camera->nearest : near), seconds);
  if (far <= 0) return;
  if (relative) far *= camera->farthest;
  // The far plane must stay beyond the near one, so a smaller value becomes nearest + .01.
  movePlane(camera, &Camera::farthest, "farClip", far > camera->nearest ? far : camera->nearest + least, seconds);
}

void SetMainCameraProperty::movePlane(const Ref<Camera>& camera, float Camera::*plane, const char* name, float to, float seconds) {
  const std::string id = text(camera->object().id()) + name;
  const auto set = [camera, plane](float now) {
    if (camera) (*camera).*plane = now;
  };
  // The id joins camera and plane, so a new move replaces the running one of the same plane but
  // not the other's.
  killTweens(nullptr, id);
  if (seconds <= 0) set(to);
  else tween((*camera).*plane, to, seconds, {this, set}, {.id = id});
}

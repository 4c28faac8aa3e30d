/*
 * Turns a point of the world into a place on the screen and moves the object there at each late
 * update. Both forms of SetPosition go through enter, which stores the camera, hangs the box by
 * its middle and places it at once. Reset stops the updates until the next SetPosition.
 */
#include "ui/effects/WorldPointToRectangleController.h"

#include "engine/interface/screen.h"
#include "engine/world/camera.h"

DESCRIBE("WorldPointToRectangleController", WorldPointToRectangleController, void, worldTransform, positionOffset);

void WorldPointToRectangleController::enter(const Ref<Camera>& camera, const Ref<SceneObject>& parent) {
  m_camera = camera;
  if (parent) object().setParent(parent);
  if (Box* box = object().box) {
    box->wish.hung = true;
    box->wish.hang = {.from = {}, .to = {}, .pivot = {.5f, .5f}};
  }
  UpdatePosition();
}

void WorldPointToRectangleController::SetPosition(const Ref<Camera>& camera, const Ref<SceneObject>& parent, Vec3 point) {
  worldPosition = point;
  enter(camera, parent);
}

void WorldPointToRectangleController::SetPosition(const Ref<Camera>& camera, const Ref<SceneObject>& parent,
                                                  const Ref<SceneObject>& followed) {
  worldTransform = followed;
  enter(camera, parent);
}

Vec2 WorldPointToRectangleController::spot() const { return m_camera->toScreen(worldPosition + positionOffset); }

void WorldPointToRectangleController::UpdatePosition() {
  // A followed object overwrites the fixed point each time, so a point given to SetPosition lasts
  // only while worldTransform is empty.
  if (worldTransform) worldPosition = worldTransform->position();
  if (!followsDepth) worldPosition.z = 0;
  if (!m_camera || worldPosition == space::nowhere) return;
  const Box* around = object().box ? object().box->parentBox() : nullptr;
  const Rect area = around ? seenAt(*around) : Rect();
  const Vec2 point = spot();
  // The local y grows upwards, the screen's downwards: with area.y 100 and point.y 130 it becomes
  // -30.
  object().local.position = {point.x + aside - area.x, area.y - point.y};
}

void WorldPointToRectangleController::Reset() {
  m_camera = nullptr;
  worldTransform = nullptr;
  worldPosition = space::nowhere;
}

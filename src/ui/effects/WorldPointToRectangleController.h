// Keeps its box over a point of the world, or over something that moves there. Nothing is laid out anew for it.
#pragma once
#include "engine/core/space.h"
#include "engine/scene/scene.h"

class Camera;

class WorldPointToRectangleController : public Component {
 public:
  Ref<Camera> m_camera;
  Ref<SceneObject> worldTransform;
  Vec3 worldPosition = space::nowhere;
  Vec3 positionOffset{0, .3f, 0};
  bool followsDepth = true;  // else it stays at the height of the lane's middle
  float aside = 0;           // on the screen, from there

  // parent: a box that the object is put into; without one it stays where it is.
  void SetPosition(const Ref<Camera>& camera, const Ref<SceneObject>& parent, Vec3 point);
  void SetPosition(const Ref<Camera>& camera, const Ref<SceneObject>& parent, const Ref<SceneObject>& followed);
  virtual void UpdatePosition();
  Vec2 spot() const;  // on the screen, where it would stand with nothing beside it
  void Reset();
  void onLate() override { UpdatePosition(); }

 private:
  void enter(const Ref<Camera>& camera, const Ref<SceneObject>& parent);
};

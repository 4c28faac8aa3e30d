// Keeps its box over a point of the world, or over an object that moves there, without a new layout.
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
  bool followsDepth = true;  // false: it stays at the height of the lane's middle
  float aside = 0;           // how far it is to the right of its place, on the screen

  // parent: a box to put the object into. null: it keeps its parent
  void SetPosition(const Ref<Camera>& camera, const Ref<SceneObject>& parent, Vec3 point);
  void SetPosition(const Ref<Camera>& camera, const Ref<SceneObject>& parent, const Ref<SceneObject>& followed);
  virtual void UpdatePosition();
  Vec2 spot() const;  // its place on the screen, without `aside`
  void Reset();
  void onLate() override { UpdatePosition(); }

 private:
  void enter(const Ref<Camera>& camera, const Ref<SceneObject>& parent);
};

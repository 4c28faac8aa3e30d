// What stands in the world, and the cameras that see it.
#pragma once
#include "engine/scene/scene.h"

class Material;

class Camera : public Component {  // looks along its object's z
 public:
  bool orthographic = true;
  float size = 3.6f;       // half of the height it sees, when orthographic; on a tablet it sees more above and below that
  float fieldOfView = 60;  // from top to bottom, in degrees, when not
  float nearest = 0.3f, farthest = 1000;
  float depth = 0;            // one of more depth draws over one of less
  int cullingMask = -1;       // a bit for each layer that it sees
  Rect viewport{0, 0, 1, 1};  // the part of the screen that it fills, from the upper left
  bool allowHDR = true;       // light is laid over what it falls on; without it covers, which costs less
  Pose shaken;                // lies on its view, and leaves its object where it is
  Ref<Material> filter;       // what it and those before it have drawn is drawn once more, through this

  static Ref<Camera> main();  // the one that is tagged so, else the first that runs
  bool sees(const SceneObject& object) const { return cullingMask >> object.layer & 1; }
  float scaleAt(Vec3 world) const;  // units of the screen in a unit of the world; 0 behind it or too far off
  Vec2 toScreen(Vec3 world) const;  // in units of the screen, from its top left
  Vec3 toWorld(Vec2 screen, float distance) const;
  Vec3 toCamera(Vec3 world) const;  // z: how far in front

  static const std::vector<Ref<Camera>>& all();  // that run
  Rect area() const;                             // its viewport, in units of the screen
  Vec2 shape() const;                            // half of the width and height that it sees with a size of 1
  void onEnable() override;
  void onDisable() override;
};

// Whatever a camera draws. Higher order lies on top; within one, what is nearer.
// Below a box it is drawn by the interface instead, around that box's middle, a unit of its own to a unit of the screen.
class Visible : public Component {
 public:
  Visible();
  int order = 0;
  std::vector<Ref<Material>> materials;  // all count, one after the other
  void onEnable() override;
  void onDisable() override;
  virtual void draw(const Camera& camera) = 0;
  virtual float frontBy() const { return 0; }  // it has a front that lies so much nearer: what stands between is drawn between
  virtual void drawFront(const Camera&) {}
  virtual Vec3 extent() const { return {}; }  // half of its size
};

void drawWorld();  // through all cameras; the screen does it below the interface

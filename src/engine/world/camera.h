// Cameras, and everything that they can see.
#pragma once
#include "engine/scene/scene.h"

class Material;

class Camera : public Component {  // looks along its object's z
 public:
  bool orthographic = true;
  float size = 3.6f;       // orthographic: half of the height that it sees; tablets show more above and below
  float fieldOfView = 60;  // not orthographic: the angle from top to bottom, in degrees
  float nearest = 0.3f, farthest = 1000;
  float depth = 0;            // cameras with a higher depth draw on top
  int cullingMask = -1;       // a bit for each layer that it sees
  Rect viewport{0, 0, 1, 1};  // the part of the screen that it fills, as fractions from the upper left
  bool allowHDR = true;       // additive effects add their light; false: they cover what is behind them, which takes less time
  Pose shaken;                // shakes the view, but not the camera's object
  Ref<Material> filter;       // everything drawn by this camera and those before it is drawn again, with this material

  static Ref<Camera> main();  // the camera tagged "MainCamera", else the first one
  bool sees(const SceneObject& object) const { return cullingMask >> object.layer & 1; }
  float scaleAt(Vec3 world) const;  // screen units per world unit; 0: nearer than `nearest` or beyond `farthest`
  Vec2 toScreen(Vec3 world) const;  // in screen units, from the top left
  Vec3 toWorld(Vec2 screen, float distance) const;
  Vec3 toCamera(Vec3 world) const;  // z: distance in front of the camera

  static const std::vector<Ref<Camera>>& all();  // all running cameras
  Rect area() const;                             // its viewport, in screen units
  Vec2 shape() const;                            // half of the width and height that it sees at a size of 1
  void onEnable() override;
  void onDisable() override;
};

// Anything that a camera draws. Higher orders are on top; within one order, whatever is nearer.
// If it is below a box, the interface draws it instead, around the middle of the box. One unit of the world is then one of the screen.
class Visible : public Component {
 public:
  Visible();
  int order = 0;
  std::vector<Ref<Material>> materials;  // all are applied, one after the other
  void onEnable() override;
  void onDisable() override;
  virtual void draw(const Camera& camera) = 0;
  // Above 0: it has a separate front, this much nearer to the camera. Whatever is in between is drawn between both parts.
  virtual float frontBy() const { return 0; }
  virtual void drawFront(const Camera&) {}
  virtual Vec3 extent() const { return {}; }  // half of its size
};

void drawWorld();  // everything that the cameras see; the screen calls this before it draws the interface

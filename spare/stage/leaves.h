// Small pieces that effects and scenes carry for one job each.
#pragma once
#include "engine/motion/curve.h"
#include "engine/world/camera.h"

class DestroyScript : public Component {
 public:
  float destroyTime = .5f;
  void onStart() override;
};

class LookAt : public Component {
 public:
  Ref<SceneObject> target;  // none: the camera
  bool lockY = false;       // it stays upright
  void onUpdate() override;
};

// Beside particles: they are born turned like their object.
class FixRotation : public Component {
 public:
  Vec3 rotation, randomize;  // degrees more, and up to so many more or fewer; flat particles turn only around z
  void onLate() override;
};

// Beside particles: they whirl around an axis through their object.
class Vortex : public Component {
 public:
  Vec3 direction{0, 0, 1};
  float strength = 1;
  bool useCurve = false;
  AnimationCurve vortexOverLifetime;
  void onLate() override;
};

// Particles that are born all over parts of a figure, found by pieces of their names.
class DynamicParticleShapeSet : public Component {
 public:
  std::vector<std::string> renderNames;
  std::vector<Ref<class Particles>> particleSystems;  // one for each name
  void ParticleShapeSet(const Ref<SceneObject>& parent);
};

// A shadow that is there only while a camera sees what casts it.
class ProjectorShadowLOD : public Component {
 public:
  Ref<SceneObject> shadow;
  std::vector<Ref<Visible>> linkRenders;
  void onLate() override;
};

// Beside a camera: on any screen it sees as wide as on one of 16:9.
class CameraResolution : public Component {
 public:
  static float SizeForLandscape(float size);
  void onCreate() override;
};

// The same for a camera whose lens others move: each new value is fitted, once.
class CameraResolutionUpdate : public Component {
 public:
  void onLate() override;

 private:
  float fittedFieldOfView = 0, fittedSize = 0;
};

// The black cover on a scene's object "edge".
class Edge : public Component {
 public:
  Ref<SceneObject> blackImg;
  static Ref<Edge> Instance();
  void setActiveObj(bool on) { show(blackImg, on); }
  void startDelay() { after(.1, &Edge::endDelay); }
  void endDelay() { setActiveObj(false); }
};

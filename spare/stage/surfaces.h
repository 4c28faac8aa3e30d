// Components that drive the material of the renderer beside them.
#pragma once
#include "engine/motion/curve.h"
#include "engine/world/material.h"
#include "engine/world/mesh.h"

class Image;

// Tints, fades and scrolls an effect, and ends it.
class BaseMaterial : public Component {
 public:
  float life = 0;  // 0: it stays
  Colour _TintColor{0x808080, .5f};
  AnimationCurve alphaCurve = AnimationCurve::Linear(0, 1, 2, 1);  // over the game's time
  Vec2 UVTile{1, 1}, UVSpeed;

  void JasonDelete() { destroy(Ref<SceneObject>(&object())); }
  void onStart() override;
  void onUpdate() override;

 private:
  Ref<Visible> myRender;
};

// Its picture passes by once in so many seconds, again and again.
class LoopUV : public Component {
 public:
  float loopTime = 4;
  void onStart() override;
  void onDisable() override;
};

// A card that dissolves as far as something else is scaled along x.
class CardDissol : public Component {
 public:
  Ref<Image> _image;
  Ref<Material> _material;
  Ref<SceneObject> trans;
  void onStart() override;
  void onUpdate() override;
};

// Fits a surface's pattern to its size, and tells its material where the player is.
class MainRoleToShader : public Component {
 public:
  void onStart() override;
  void onLate() override;

 private:
  Ref<Material> mat;
};

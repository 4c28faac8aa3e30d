/*
 * Writes values into materials at the start, per frame or by a tween. BaseMaterial and
 * MainRoleToShader fetch their renderer in onStart and skip their per-frame work without one;
 * CardDissol takes its progress from the scale of another object. Materials come through
 * ownMaterial, apart from the one CardDissol is given.
 */
#include "spare/stage/surfaces.h"

#include "engine/interface/widgets.h"
#include "engine/motion/tween.h"
#include "engine/scene/loop.h"
#include "stage/camera/OrbitRig.h"

DESCRIBE("BaseMaterial", BaseMaterial, void, life, _TintColor, alphaCurve, UVTile, UVSpeed, JasonDelete);
DESCRIBE("LoopUV", LoopUV, void, loopTime);
DESCRIBE("CardDissol", CardDissol, void, _image, _material, trans);
DESCRIBE("MainRoleToShader", MainRoleToShader, void);

void BaseMaterial::onStart() {
  if (life > 0) after(life, &BaseMaterial::JasonDelete);
  myRender = object().get<Visible>();
}

void BaseMaterial::onUpdate() {
  if (!myRender) return;
  Material& material = *ownMaterial(*myRender);
  // The curve runs on the game's time, not on the effect's age, so effects with the same curve
  // fade together.
  material.SetColor("_TintColor", _TintColor.at(std::clamp(alphaCurve.Evaluate(float(loop.time)), 0.f, 1.f)));
  if (UVTile != Vec2{1, 1}) material.mainTextureScale = UVTile;
  material.mainTextureOffset = material.mainTextureOffset + UVSpeed * loop.delta;
}

void LoopUV::onStart() {
  const Ref<MeshRenderer> surface = object().get<MeshRenderer>();
  if (!surface) return;
  // An offset of 1 is one whole picture width, so on a repeating texture the jump back to 0 does
  // not show.
  tween(loopTime, {this, [material = ownMaterial(*surface)](float part) { material->mainTextureOffset.x = part; }}, {.loops = 0});
}

void LoopUV::onDisable() { killTweens(this); }

void CardDissol::onStart() {
  if (!_image) _image = object().get<Image>();
}

void CardDissol::onUpdate() {
  if (!trans) return;
  if (_material) _material->SetFloat("_Dissolution", trans->local.scale.x);
  // Scaled to 0.3, the other object gives a _Dissolution of 0.3 and an alpha of 0.7.
  if (_image) _image->alpha = 1 - std::clamp(trans->local.scale.x, 0.f, 1.f);
}

// A vector of a material is a number for each of its parts: "_Speed.x".
void MainRoleToShader::onStart() {
  const Ref<Visible> renderer = object().get<Visible>();
  if (!renderer) return;
  mat = ownMaterial(*renderer);
  const auto [x, y] = object().local.scale.xy();
  mat->mainTextureScale = {mat->mainTextureScale.x * x, mat->mainTextureScale.y * y};
  if (x <= 0 || y <= 0) return;
  const std::pair<const char*, float> divisors[] = {
      {"_Speed.x", x}, {"_Speed.y", y}, {"_Speed.z", x}, {"_Speed.w", y}, {"_DistortInt", std::max(x, y)}};
  // A surface twice as wide repeats its pattern twice as often, so an x speed of 1 becomes 0.5 to
  // look the same.
  for (const auto& [property, by] : divisors)
    if (mat->HasProperty(property)) mat->SetFloat(property, mat->GetFloat(property) / by);
}

void MainRoleToShader::onLate() {
  const Ref<SceneObject> player = mat ? rigs::battlePlayer() : nullptr;
  if (!player) return;
  const Vec3 at = player->position();
  mat->SetFloat("mainPos.x", at.x);
  mat->SetFloat("mainPos.y", at.y);
  mat->SetFloat("mainPos.z", at.z);
}

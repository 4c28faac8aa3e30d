/*
 * Makes a struck character flash by swapping the materials of its renderers and putting the
 * recorded ones back when the time is up. OwnMaterials holds that record, and each swap starts
 * from it, so flashes never stack. The skeleton variant records once its skeleton is ready, shows
 * tinted copies and recolours them in each fixed step. The other variant lays one extra material
 * over the recorded ones and drives its intensity, or tweens a sprite's tint. In both, Release()
 * ends a flash early, and disabling the component calls it.
 */
#include "stage/models/HitShine.h"

#include "engine/draw/painter.h"
#include "engine/motion/tween.h"
#include "engine/scene/loop.h"
#include "engine/world/label.h"
#include "engine/world/material.h"
#include "engine/world/particles.h"
#include "engine/world/sprite_view.h"
#include "stage/models/SkeletonExtension.h"

DESCRIBE("HitShine", HitShine, void, ShowRedShineEffect, ShowWhiteShineEffect, Release);
DESCRIBE("HitShineTint", HitShineTint, void, property, whiteColor, redColor, useCurve, useAlphCurve, isAdd);
DESCRIBE("HitShineSettings", HitShineSettings, void, shader, tints, propertyCurve, curveTime);
DESCRIBE("CharacterHitShineSkeletonEffect", CharacterHitShineSkeletonEffect, HitShine, useFightHubConfig, settings);
DESCRIBE("CharacterHitShineEffect", CharacterHitShineEffect, HitShine, useMaterial, whiteShineMaterial, redShineMaterial,
         _instensityProperty, _intensityCurve1, _instensityTime, spRer, InitHitShineMaterial);

Question<std::optional<HitShineSettings>()> battleHitShine;

using Materials = std::vector<Ref<Material>>;

void OwnMaterials::record(const SceneObject& object) {
  std::vector<Ref<Visible>> renderers = object.allBelow<Visible>();
  std::erase_if(renderers, [](const Ref<Visible>& one) { return cast<Particles>(one) || cast<Label>(one); });
  record(renderers);
}

void OwnMaterials::record(const std::vector<Ref<Visible>>& renderers) {
  // A second call replaces the table. Record only while the renderers wear their own materials:
  // during a flash, the flashing ones would be stored as the ones to restore.
  all.clear();
  for (const Ref<Visible>& renderer : renderers) all.emplace_back(renderer, renderer->materials);
}

void OwnMaterials::restore() const {
  swap([](const Materials& own) { return own; });
}

void HitShine::CopyMaterialProterties(const Material& from, Material& to, const std::string& property, std::string_view propertyType) {
  // The texture is copied whatever the property is called. The other types need the property in
  // the source, and an unknown type copies nothing.
  if (propertyType == "Texture") to.texture = from.texture;
  if (!from.HasProperty(property)) return;
  if (propertyType == "Color") to.SetColor(property, from.GetColor(property));
  if (propertyType == "Int" || propertyType == "Float" || propertyType == "FloatArray") to.SetFloat(property, from.GetFloat(property));
}

// --- skeletons

void CharacterHitShineSkeletonEffect::onEnable() {
  // An empty answer keeps the settings of this component.
  if (const auto ofBattle = useFightHubConfig ? battleHitShine() : std::nullopt) settings = *ofBattle;
  // Ends an initialisation still waiting from an earlier enable, so that two never run side by
  // side.
  stopRoutines();
  if (!isInitHitShineMaterial) run(InitHitShineMaterial());
}

Routine CharacterHitShineSkeletonEffect::InitHitShineMaterial() {
  // Without a shader the flag stays false, so the next enable tries again.
  if (settings.shader.empty()) co_return;
  OwnMaterials own;
  own.record(object());  // before the wait, as the wagon's crew is below the object afterwards
  co_await SkeletonExtension::AwaitSkeletonInit(Ref<SceneObject>(&object()));
  renderMaterialDict = own;
  isInitHitShineMaterial = true;
}

Ref<Material> CharacterHitShineSkeletonEffect::copyOf(const Ref<Material>& source) {
  if (!source) return nullptr;
  // Renderers that share a material also share its copy, and later flashes reuse it. So the table
  // grows with the number of different materials, not with the number of hits.
  for (const auto& [known, copy] : copyMaterialDict)
    if (known == source) return copy;
  const Ref<Material> copy = source->copy();
  copy->shader = settings.shader;
  copyMaterialDict.emplace_back(source, copy);
  return copy;
}

void CharacterHitShineSkeletonEffect::ShowEffect(Colour HitShineTint::*colour) {
  if (settings.shader.empty()) return;
  // A hit during a flash finds the copies already in place. It only changes the colour and starts
  // the time again.
  if (!std::exchange(isInEffect, true))
    renderMaterialDict.swap([this](Materials materials) {
      for (Ref<Material>& material : materials) material = copyOf(material);
      return materials;
    });
  currentColor = colour;
  currentDuration = 0;
  // Colours the copies now, as they may still hold the tint of an earlier flash until the next
  // fixed step.
  ProcessMaterialColor();
}

static Colour added(Colour a, Colour b) {
  // Adds as int and caps before the cast: 200 + 100 gives 255, where a plain uint8_t would wrap to
  // 44.
  const auto sum = [](int x, int y) { return uint8_t(std::min(255, x + y)); };
  a.r = sum(a.r, b.r);
  a.g = sum(a.g, b.g);
  a.b = sum(a.b, b.b);
  a.a = sum(a.a, b.a);
  return a;
}

void CharacterHitShineSkeletonEffect::ProcessMaterialColor() {
  // A curveTime of 0 reads the end of the curve instead of dividing by zero. The clamp keeps a
  // curve that overshoots from leaving the range of the mix.
  const float strength =
      std::clamp(settings.propertyCurve.Evaluate(settings.curveTime > 0 ? currentDuration / settings.curveTime : 1), 0.f, 1.f);
  for (const HitShineTint& each : settings.tints) {
    const Colour full = each.*currentColor;
    Colour tint = each.useCurve ? mix(Colour(0, 0), full, strength) : full;
    // Without useAlphCurve only the colour fades, and alpha keeps its full value.
    if (!each.useAlphCurve) tint.a = full.a;
    for (const auto& [source, copy] : copyMaterialDict) {
      // Reads the source, not the copy. Otherwise each step would add its tint on top of the last
      // one.
      const Colour own = source->GetColor(each.property);
      copy->SetColor(each.property, !source->HasProperty(each.property) ? tint : each.isAdd ? added(own, tint) : times(own, tint));
    }
  }
}

void CharacterHitShineSkeletonEffect::onFixed() {
  if (!isInEffect) return;
  currentDuration += loop.fixedStep;
  ProcessMaterialColor();
  if (currentDuration >= settings.curveTime) Release();
}

void CharacterHitShineSkeletonEffect::Release() {
  // Restores only after a swap, so disabling outside a flash leaves the renderers alone. The
  // copies stay in copyMaterialDict for the next hit.
  if (std::exchange(isInEffect, false)) renderMaterialDict.restore();
}

// --- everything else

void CharacterHitShineEffect::InitHitShineMaterial() {
  // Works on copies because onFixed() writes the intensity into the material. A repeated call
  // keeps the copies but records the renderers again.
  if (whiteShineMaterial && !tempWhiteShineMaterial) tempWhiteShineMaterial = whiteShineMaterial->copy();
  if (redShineMaterial && !tempRedShineMaterial) tempRedShineMaterial = redShineMaterial->copy();
  renderMaterialDict.record(object());
}

void CharacterHitShineEffect::ShowRedShineEffect() {
  if (useMaterial) return ShowEffect(tempRedShineMaterial);
  // Turns red in .2 seconds and, once that is complete, back to white in another .2.
  if (spRer) tween(spRer, "tint", "#FF0000", .2)->onComplete.add(spRer.get(), [picture = spRer] { tween(picture, "tint", "#FFFFFF", .2); });
}

void CharacterHitShineEffect::ShowWhiteShineEffect() {
  if (useMaterial) ShowEffect(tempWhiteShineMaterial);
}

void CharacterHitShineEffect::ShowEffect(const Ref<Material>& material) {
  // The copies are null until InitHitShineMaterial() has run, and also if no source was set.
  if (!material) return;
  renderMaterialDict.swap([&](Materials materials) {
    // The list is the recorded one plus this material, so red during white replaces the white.
    materials.push_back(material);
    return materials;
  });
  shining = material;
  duration = 0;
}

void CharacterHitShineEffect::onFixed() {
  if (!shining) return;
  duration += loop.fixedStep;
  // With a time of .35, a duration of .07 reads the curve at .2.
  shining->SetFloat(_instensityProperty, _intensityCurve1.Evaluate(duration / _instensityTime));
  if (duration >= _instensityTime) Release();
}

void CharacterHitShineEffect::Release() {
  shining = nullptr;
  renderMaterialDict.restore();
}

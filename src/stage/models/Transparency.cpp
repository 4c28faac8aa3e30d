/*
 * Swaps a character's materials for tinted copies and drives their alpha, at once or as a timed
 * fade. Init records the renderers and must come first, since the other steps do nothing while
 * isInit is false. SetAlpha then starts a fade, onUpdate advances it, and SetOriginal puts the
 * recorded materials back.
 */
#include "stage/models/Transparency.h"

#include "engine/scene/loop.h"
#include "engine/world/material.h"

DESCRIBE("CharacterSkeletonTransparentEffect", CharacterSkeletonTransparentEffect, Component, Init, SetAlpha);

Ref<Material> SeeThrough::GetMaterial(const Ref<Material>& own) {
  if (!own) return nullptr;
  // Copies are kept per original, so turning transparent again reuses them, and SetMaterial can
  // reach them all through this list.
  for (const auto& [known, copy] : OrigToTrans)
    if (known == own) return copy;
  const Ref<Material> copy = own->copy();
  copy->shader = "Tint";
  return OrigToTrans.emplace_back(own, copy).second;
}

bool SeeThrough::turnTransparent(float alpha) {
  // isInit is tested first, so a call before Init doesn't set isTransparent.
  if (!isInit || std::exchange(isTransparent, true)) return false;
  OriginalRenderer.swap([this](std::vector<Ref<Material>> materials) {
    if (materials.empty()) materials.push_back(Material::plain());
    for (Ref<Material>& material : materials) material = GetMaterial(material);
    return materials;
  });
  // Must follow the swap, which fills OrigToTrans.
  SetMaterial(alpha);
  return true;
}

void SeeThrough::SetMaterial(float alpha) {
  if (!isInit) return;
  CurrentAlphaValue = alpha;
  for (const auto& [own, copy] : OrigToTrans) copy->SetColor("_Color", Colour().at(std::clamp(alpha, 0.f, 1.f)));
}

void SeeThrough::SetOriginal() {
  if (std::exchange(isTransparent, false)) OriginalRenderer.restore();
}

void CharacterSkeletonTransparentEffect::Init() {
  if (std::exchange(isInit, true)) SetOriginal();
  else OriginalRenderer.record(object());
}

bool CharacterSkeletonTransparentEffect::SetTransparent(float cAlpha, float alpha) {
  if (!turnTransparent(cAlpha)) return false;
  startAlphaValue = cAlpha;
  targetAlphaValue = alpha;
  return true;
}

void CharacterSkeletonTransparentEffect::SetAlpha(float current, float target, float time) {
  // While already transparent, the earlier start, target and time stay in force.
  if (SetTransparent(current, target)) {
    currentAlphaTime = 0;
    alphaTime = time;
  }
  isRun = true;
}

void CharacterSkeletonTransparentEffect::onUpdate() {
  if (!isEnableUpdate) return SetOriginal();
  if (!isRun) return;
  currentAlphaTime = std::min(currentAlphaTime + loop.delta, alphaTime);
  isRun = currentAlphaTime < alphaTime;
  // Fading from 1 to 0 in 2 seconds gives .75 after half a second. With a time of 0, isRun is
  // already false, so nothing is divided by zero.
  SetMaterial(isRun ? mix(startAlphaValue, targetAlphaValue, currentAlphaTime / alphaTime) : targetAlphaValue);
}

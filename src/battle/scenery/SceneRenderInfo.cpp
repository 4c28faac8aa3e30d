/*
 * Fades the colours of a battle's scenery, which are the skybox and the materials below
 * SceneRoots, towards a tint and back to the recorded originals. A move's alteration arrives in
 * tintForMove, which starts the fade in and books the return with DelayActionManager. A fade first
 * records colours that are still unknown, then a tween drives step until its value reaches 1. The
 * owner gates the requests: while one object holds the scenery, calls by another are ignored.
 */
#include "battle/scenery/SceneRenderInfo.h"

#include "battle/moves/MoveReader.h"
#include "battle/records/casts.h"
#include "engine/core/answer.h"
#include "engine/draw/painter.h"
#include "engine/motion/tween.h"
#include "engine/world/material.h"
#include "framework/DelayActionManager.h"
#include "stage/scenery/lighting.h"

DESCRIBE("M.Battle.Scene.SceneRenderInfo", SceneRenderInfo, void, SceneRoots);

static void tintForMove(const Ref<SceneObject>& owner, const MoveAlterSceneBackGround& move) {
  if (!SceneRenderInfo::IsValid()) return;
  const SceneTint in{move.fadeInToColor, move.fadeInTransition, move.fadeInUnScaleTime, move.fadeInUseFromColor, move.fadeInFromColor};
  // The target colour stays empty, because the way back takes its targets from the recorded
  // originals.
  const SceneTint out{{}, move.fadeOutTransition, move.fadeOutUnScaleTime, move.fadeOutUseFromColor, move.fadeOutFromColor};
  SceneRenderInfo::I()->SetBackGroundColorTo(owner, in, move.fadeInDuration, out);
}
static const Answer scenesCanBeTinted{alterSceneBackGround, tintForMove};

// --- original colours. They are recorded before each tint, because a battle loads its background after its scene.

void SceneRenderInfo::record(const Ref<Material>& material, const std::string& property) {
  // A material is stored once, with the first property it is found to have: a skybox with both
  // "_Color" and "_Tint" is recorded, and so tinted, by "_Color" alone. Later calls find it in the
  // list, so a tinted colour can't replace the original.
  if (material && material->HasProperty(property) && std::ranges::find(originals, material, &OriginalData::material) == originals.end())
    originals.push_back({material, property, material->GetColor(property)});
}

Ref<Material> SceneRenderInfo::GetCurrentSkyBoxMaterial() {
  for (const char* property : {"_Color", "_Tint"}) record(lighting().skybox, property);
  return lighting().skybox;
}

void SceneRenderInfo::record() {
  GetCurrentSkyBoxMaterial();
  for (const Ref<SceneObject>& root : SceneRoots)
    for (const Ref<Visible>& renderer : root ? root->allBelow<Visible>() : std::vector<Ref<Visible>>())
      for (Ref<Material>& material : renderer->materials) {
        if (material == Material::plain()) material = material->copy();  // the fighters use the plain material, too
        record(material, "_Color");
      }
}

// --- tints

void SceneRenderInfo::SetBackGroundColorTo(const Ref<Object>& by, const SceneTint& tint) {
  if (!mayTint(by)) return;
  owner = by;
  start(true, tint);
}

void SceneRenderInfo::SetBackGroundColorToOriginal(const Ref<Object>& by, const SceneTint& tint) {
  if (!mayTint(by)) return;
  owner = nullptr;
  start(false, tint);
}

void SceneRenderInfo::SetBackGroundColorTo(const Ref<Object>& by, const SceneTint& fadeIn, float duration, const SceneTint& fadeOut) {
  if (!mayTint(by)) return;
  // Must run before the fade in replaces `now`, because the pending return was booked under the
  // old unScaleTime. Left pending, it would end the new tint too early.
  cancelReturn();
  SetBackGroundColorTo(by, fadeIn);
  const Callback<> back{this, [this, by, fadeOut] { SetBackGroundColorToOriginal(by, fadeOut); }};
  DelayActionManager::CreateInstance(true)->DelayAction(DelayedActionType::ChangeSceneColor, back, duration, fadeIn.unScaleTime);
}

void SceneRenderInfo::cancelReturn() const {
  if (DelayActionManager::IsValid()) DelayActionManager::I()->RemoveDelayAction(DelayedActionType::ChangeSceneColor, now.unScaleTime);
}

void SceneRenderInfo::start(bool isShow, const SceneTint& tint) {
  killTweens(this);
  record();
  now = tint;
  tween(tint.transition, {this, [this, isShow](float value) { step(isShow, value); }},
        {.ease = EaseType::linear, .unscaled = tint.unScaleTime});
}

void SceneRenderInfo::step(bool isShow, float value) {
  for (const auto& [material, property, original] : originals) {
    const Colour present = material->GetColor(property), target = isShow ? now.toColor : original;
    // At 1 the exact target is set. Before that, each mix starts from what the previous step left,
    // so the colour runs ahead of the value: from 0 towards 1, the values .5 and .75 give .5 and
    // then .875.
    material->SetColor(property, value >= 1 ? target : mix(now.useFromColor ? times(present, now.fromColor) : present, target, value));
  }
}

void SceneRenderInfo::onDisable() {
  cancelReturn();
  killTweens(this);
  // A value of 1 puts the originals back at once, without a tween.
  step(false, 1);
}

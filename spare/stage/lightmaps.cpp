/*
 * Swaps the world's lighting for that of a piece of content and puts the former back.
 * LoadSceneLightMapInfo first takes a snapshot of lighting() into lastSceneInfo, then has
 * sceneInfo write the chosen parts; on destruction, or at an earlier ResetLastInfo, the snapshot
 * writes the same parts back. SceneLightMapInfo thus serves both as the content and as the
 * snapshot.
 */
#include "spare/stage/lightmaps.h"

#include "engine/world/material.h"

DESCRIBE("LightmapInfo", LightmapInfo, void, render, lightmapIndex, lightmapScaleOffset, realtimeLightmapIndex,
         realtimeLightmapScaleOffset);
DESCRIBE("SceneLightMapInfo", SceneLightMapInfo, void, lightmapInfos, sceneLightMaps, lightmapsMode, lightProbes, ambientEquatorColor,
         ambientGroundColor, ambientIntensity, ambientLight, ambientMode, ambientProbe, ambientSkyColor, customReflection,
         defaultReflectionMode, defaultReflectionResolution, flareFadeSpeed, flareStrength, fog, fogColor, fogDensity, fogEndDistance,
         fogMode, fogStartDistance, haloStrength, reflectionBounces, reflectionIntensity, skybox);
DESCRIBE("LoadSceneLightMapInfo", LoadSceneLightMapInfo, void, overrideLightmapsMode, overrideLightMaps, addToLightMaps, overrideProbes,
         overrideRenders, sceneInfo, ResetLastInfo);

void SceneLightMapInfo::Reset(LightingParts parts) const {
  if (parts.overrideLightMaps) lighting().lightmaps = lightmaps;
  if (parts.overrideLightmapsMode) lighting().lightmapsMode = lightmapsMode;
  if (parts.overrideProbes) lighting().lightProbes = lightProbes;
  // Assigned through the base, so only the RenderSettings part of this object is copied.
  if (parts.overrideRenders) static_cast<RenderSettings&>(lighting()) = *this;
}

void SceneLightMapInfo::LoadSettings(LightingParts parts) {
  Reset(parts);
  std::vector<SceneLightMapData>& all = lighting().lightmaps;
  if (parts.overrideLightMaps) {
    // Must follow Reset, which has just put the inherited lightmaps into the same list.
    all = sceneLightMaps;
    if (!all.empty()) pointRenderers(0);
  } else if (parts.addToLightMaps && !sceneLightMaps.empty()) {
    // Taken before the insert: with 3 maps in the world, an info whose lightmapIndex is 1 ends up
    // at 4.
    lightmapStartIndex = int(all.size());
    all.insert(all.end(), sceneLightMaps.begin(), sceneLightMaps.end());
    pointRenderers(lightmapStartIndex);
  }
}

void SceneLightMapInfo::pointRenderers(int first) const {
  for (const LightmapInfo& info : lightmapInfos) {
    if (!info.render) continue;
    info.render->lightmapIndex = first + info.lightmapIndex;
    info.render->lightmapScaleOffset = info.lightmapScaleOffset;
    // -1 means no realtime map, and the renderer keeps what it has.
    if (info.realtimeLightmapIndex == -1) continue;
    info.render->realtimeLightmapIndex = first + info.realtimeLightmapIndex;
    info.render->realtimeLightmapScaleOffset = info.realtimeLightmapScaleOffset;
  }
}

// Nothing is shifted: what others appended later keeps its place.
void SceneLightMapInfo::RemoveAddLightmaps() const {
  if (lightmapStartIndex == -1) return;
  std::vector<SceneLightMapData>& all = lighting().lightmaps;
  all.resize(all.size() - std::min(all.size(), sceneLightMaps.size()));
  for (size_t i = size_t(lightmapStartIndex); i < std::min(all.size(), size_t(lightmapStartIndex) + sceneLightMaps.size()); ++i)
    all[i] = {};
}

void LoadSceneLightMapInfo::onCreate() {
  lastSceneInfo = make<SceneLightMapInfo>();
  lastSceneInfo->Initialize();
  if (!sceneInfo) return;
  // A copy of the flags as they are now, so changing them later does not alter what is given back.
  applied = *this;
  sceneInfo->LoadSettings(applied);
}

void LoadSceneLightMapInfo::ResetLastInfo() {
  // Emptying lastSceneInfo makes a second call do nothing. If there was no sceneInfo, applied is
  // all false and Reset changes nothing.
  const Ref<SceneLightMapInfo> before = std::exchange(lastSceneInfo, nullptr);
  if (!before) return;
  before->Reset(applied);
  if (!applied.overrideLightMaps && applied.addToLightMaps) sceneInfo->RemoveAddLightmaps();
}

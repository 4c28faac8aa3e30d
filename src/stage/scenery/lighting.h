// The light that content brings along, and gives back when it goes. Painted art is lit already, so it is only kept.
#pragma once
#include "engine/world/mesh.h"

struct SceneLightMapData {
  std::string lightmapFar, lightmapNear;  // colour and direction
};

struct RenderSettings {
  Colour ambientEquatorColor, ambientGroundColor, ambientLight, ambientSkyColor, fogColor;
  float ambientIntensity = 1, flareFadeSpeed = 3, flareStrength = 1, haloStrength = .5f, reflectionIntensity = 1;
  int ambientMode = 0, defaultReflectionMode = 0, defaultReflectionResolution = 128, reflectionBounces = 1, fogMode = 0;
  bool fog = false;
  float fogDensity = 0, fogStartDistance = 0, fogEndDistance = 0;
  std::vector<float> ambientProbe;
  std::string customReflection;
  Ref<Material> skybox;
};

struct Lighting : RenderSettings {
  std::vector<SceneLightMapData> lightmaps;
  int lightmapsMode = 0;
  std::string lightProbes;
};
Lighting& lighting();  // of the world, now

struct LightmapInfo {
  Ref<MeshRenderer> render;
  int lightmapIndex = 0, realtimeLightmapIndex = -1;
  Rect lightmapScaleOffset, realtimeLightmapScaleOffset;
};

struct LightingParts {
  bool overrideLightmapsMode = false, overrideLightMaps = false, addToLightMaps = false, overrideProbes = false, overrideRenders = false;
};

struct SceneLightMapInfo : Object, Lighting {
  std::vector<LightmapInfo> lightmapInfos;
  std::vector<SceneLightMapData> sceneLightMaps;
  int lightmapStartIndex = -1;  // of its own in the world's list, while they are appended

  void Initialize() { static_cast<Lighting&>(*this) = lighting(); }
  void LoadSettings(LightingParts parts);
  void Reset(LightingParts parts = {true, true, false, true, true}) const;
  void RemoveAddLightmaps() const;

 private:
  void pointRenderers(int first) const;
};

class LoadSceneLightMapInfo : public Component, public LightingParts {
 public:
  Ref<SceneLightMapInfo> sceneInfo;
  void ResetLastInfo();
  void onCreate() override;
  void onDestroy() override { ResetLastInfo(); }

 private:
  LightingParts applied;
  Ref<SceneLightMapInfo> lastSceneInfo;
};

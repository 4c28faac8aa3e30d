// The light of the world. Painted art is lit already, so these settings are only stored.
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
Lighting& lighting();  // the present settings

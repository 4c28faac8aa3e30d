// The light that content brings along, and gives back when it goes.
#pragma once
#include "stage/scenery/lighting.h"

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

// Tints a battle's scenery for a move, and restores its colours. Only one owner at a time can tint it.
#pragma once
#include "framework/BaseISingleton.h"

class Material;
class Visible;

struct SceneTint {
  Colour toColor = {};
  float transition = 0;
  bool unScaleTime = false, useFromColor = false;
  Colour fromColor = {};  // with useFromColor, each step begins from the current colour times this
};

class SceneRenderInfo : public BaseISingleton<SceneRenderInfo> {
 public:
  std::vector<Ref<SceneObject>> SceneRoots;
  Ref<Object> owner;

  void SetBackGroundColorTo(const Ref<Object>& by, const SceneTint& tint);
  void SetBackGroundColorToOriginal(const Ref<Object>& by, const SceneTint& tint);
  // Tints the scenery, and restores it `duration` seconds after the call.
  void SetBackGroundColorTo(const Ref<Object>& by, const SceneTint& fadeIn, float duration, const SceneTint& fadeOut);
  Ref<Material> GetCurrentSkyBoxMaterial();

  void onCreate() override { SetInstance(this); }
  void onDisable() override;

 private:
  struct OriginalData {
    Ref<Material> material;
    std::string mainColorStr;
    Colour mainColor;
  };
  bool mayTint(const Ref<Object>& by) const { return !owner || owner == by; }
  void record();
  void record(const Ref<Material>& material, const std::string& property);
  void start(bool isShow, const SceneTint& tint);
  void step(bool isShow, float value);
  void cancelReturn() const;

  std::vector<OriginalData> originals;
  SceneTint now;
};

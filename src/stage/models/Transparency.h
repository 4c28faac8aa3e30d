// Makes characters blink, fade or become see-through: copies replace their materials.
#pragma once
#include "stage/models/HitShine.h"

class SeeThrough : public Component {
 public:
  bool isInit = false, isTransparent = false;  // isInit false: no effect yet
  float CurrentAlphaValue = 1;

  void SetMaterial(float alpha);
  void SetOriginal();

 protected:
  bool turnTransparent(float alpha);  // false: already transparent, or isInit is false
  OwnMaterials OriginalRenderer;

 private:
  Ref<Material> GetMaterial(const Ref<Material>& own);
  std::vector<std::pair<Ref<Material>, Ref<Material>>> OrigToTrans;
};

class CharacterSkeletonTransparentEffect : public SeeThrough {
 public:
  bool isRun = false;  // a fade is running
  bool isEnableUpdate = true;

  void Init();  // further calls make the character opaque again
  void SetAlpha(float current, float target, float time);
  bool SetTransparent(float cAlpha, float alpha);  // false: already transparent, or isInit is false
  void onUpdate() override;

 private:
  float alphaTime = 1, currentAlphaTime = 0, startAlphaValue = 0, targetAlphaValue = 0;
};

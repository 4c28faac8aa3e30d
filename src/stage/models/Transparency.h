// What blinks, fades or is seen through: copies stand in for its materials.
#pragma once
#include "stage/models/HitShine.h"

class SeeThrough : public Component {
 public:
  bool isInit = false, isTransparent = false;  // until it is set up nothing shows
  float CurrentAlphaValue = 1;

  void SetMaterial(float alpha);
  void SetOriginal();

 protected:
  bool turnTransparent(float alpha);  // false: it is already
  OwnMaterials OriginalRenderer;

 private:
  Ref<Material> GetMaterial(const Ref<Material>& own);
  std::vector<std::pair<Ref<Material>, Ref<Material>>> OrigToTrans;
};

class CharacterSkeletonTransparentEffect : public SeeThrough {
 public:
  bool isRun = false;  // a fade is under way
  bool isEnableUpdate = true;

  void Init();  // a second time he is opaque again
  void SetAlpha(float current, float target, float time);
  bool SetTransparent(float cAlpha, float alpha);  // false: he is already
  void onUpdate() override;

 private:
  float alphaTime = 1, currentAlphaTime = 0, startAlphaValue = 0, targetAlphaValue = 0;
};

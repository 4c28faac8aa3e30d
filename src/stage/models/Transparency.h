// A character that blinks or fades: see-through copies stand in for his materials.
#pragma once
#include "stage/models/HitShine.h"

class CharacterSkeletonTransparentEffect : public Component {
 public:
  bool isInit = false, isTransparent = false;
  bool isRun = false;  // a fade is under way
  bool isEnableUpdate = true;
  float CurrentAlphaValue = 1;

  void Init();  // until then nothing shows; a second time he is opaque again
  void SetAlpha(float current, float target, float time);
  bool SetTransparent(float cAlpha, float alpha);  // false: he is already
  void SetMaterial(float alpha);
  void SetOriginal();
  void onUpdate() override;

 private:
  Ref<Material> GetMaterial(const Ref<Material>& own);
  OwnMaterials OriginalRenderer;
  std::vector<std::pair<Ref<Material>, Ref<Material>>> OrigToTrans;
  float alphaTime = 1, currentAlphaTime = 0, startAlphaValue = 0, targetAlphaValue = 0;
};

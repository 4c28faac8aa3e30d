// A fighter who fades in, fades away far from the camera, and is seen through close before it while a skill is shown.
#pragma once
#include "stage/models/Transparency.h"

class CharacterTransparentEffect : public SeeThrough {
 public:
  static inline bool useNearDistance = false;
  float nearDistance = 0, nearValue = 0;
  float distance = 34, offset = 2;  // gone from there on, and fading so much before
  float duration = 1;
  std::string curBossIntro;  // while it doesn't run: it does once this move is over
  bool isRun = true, isEnableUpdate = true, isInitShow = false;
  Ref<SceneObject> cameraTrans;

  void Init();
  void InitShow();
  void SetTransparent(float alpha) { turnTransparent(alpha); }
  float AlphaRatio() const;   // above 1 opaque, below 0 gone
  void TestDistance() const;  // both write to the log
  void TestVisible() const;
  void onUpdate() override;
  void onDisable() override { isInitShow = false; }

 private:
  void UpdateShow();
  void CheckDistance();
  void CheckNearDistance();
  bool introIsOver();
  void showAt(float alpha);
  float showTime = 0, currentDistance = 0;
  bool startShow = false, checkBoss = false;
};

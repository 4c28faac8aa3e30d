// Guidance in the world for a hero who walks: an arrow along the way to what comes next, a ring under his target, arrows to far
// enemies, and the HUD's compass. It stands where he stands; whoever wants one of these calls its check.
#pragma once
#include "battle/objects/tags.h"
#include "framework/BaseISingleton.h"

class SmartSpawnScript;

class ArrowController : public BaseISingleton<ArrowController> {
 public:
  Ref<SceneObject> GuideObj, LockObj, ArrowBaseObj, ArrowHeadPerfab;
  Ref<Character> mainCharacter;
  float GuideRadius = 5;  // nearer enemies need no arrow
  int MaxArrow = 5;
  Ref<SceneObject> GuideTarget;
  Vec3 GuideTargetPos;  // the next corner of the way there

  void CheckTarget();   // the ring and the guide
  void CheckTarget2();  // arrows to far enemies
  void CheckTarget3();  // the compass
  void CheckLockTarget();
  void UpdateArrow();
  void AddArrow(const Ref<StageObject>& target);
  void RemoveAll();
  static Vec3 GetLocalIntersectPoint(Vec3 point, float halfHeight, float aspect);  // of the view, -1 to 1; what is outside, on its edge
  void onDestroy() override;

 private:
  struct ArrowItem {
    Ref<SceneObject> arrow;
    Ref<StageObject> target;
  };
  StageObjects enemiesByDistance() const;
  bool isNear(const Ref<StageObject>& target) const;
  bool GetGuideTarget(const StageObjects& enemies);  // false: there is nowhere to lead
  void CheckSpawn(bool checkStart);
  void CheckLock(const Ref<SceneObject>& target);
  void showGuide(bool on);
  std::vector<ArrowItem> UseList;
  Ref<StageObject> LockTarget;
};

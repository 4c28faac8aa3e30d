// Runs a hit trigger: a volume that strikes away from the attacker's body, and can last longer than the hit.
#pragma once
#include "battle/hits/IOnTriggerTest.h"
#include "battle/hits/Striker.h"

class HitTriggerInfo;

class HitTriggerController : public IOnTriggerTest, Striker {
 public:
  Ref<SceneObject> centerTr;
  TagMarks lockTarget;

  void serve(const Ref<Hit>& of, const Ref<HitTriggerInfo>& info, const Ref<StageObject>& attacker);
  void SetTarget(const Ref<SceneObject>& target, Vec3 offset);  // its centre follows the target
  void CheckHit();                                              // strikes the targets that it touches

  void onCreate() override;
  void onEnable() override;
  void onFixed() override;
  void onUpdate() override { UpdateTargetPosition(); }
  void onLate() override { CheckActive(); }
  void onDisable() override;

 private:
  std::optional<ContactPoints> contactWith(const Ref<StageObject>& target) override;
  Ref<SceneObject> forceFrame() const override;
  void UpdateTargetPosition();
  void CheckActive();

  Ref<HitTriggerInfo> hitTriggerInfo;
  Ref<SceneObject> m_Target;
  Vec3 m_TargetPositionOffset;
  float activeTime = 0;  // seconds since its delay ended
};

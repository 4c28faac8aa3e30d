// Runs a hit trigger: a volume of a hit that stands on its own, and may outlast the hit's window.
#pragma once
#include "battle/hits/IOnTriggerTest.h"
#include "battle/hits/Striker.h"

class HitTriggerInfo;

class HitTriggerController : public IOnTriggerTest, Striker {
 public:
  Ref<SceneObject> centerTr;
  TagMarks lockTarget;

  void serve(const Ref<Hit>& of, const Ref<HitTriggerInfo>& info, const Ref<StageObject>& attacker);
  void SetTarget(const Ref<SceneObject>& target, Vec3 offset);  // its centre follows
  void CheckHit();                                              // one pass over whom it touches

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
  float activeTime = 0;  // since its delay ran out
};

// A stage object that takes part in the fight. It has combat values (characterInfo), buffs, a master and anchors for the HUD.
#pragma once
#include "battle/objects/MovePosition.h"
#include "battle/objects/StageObject.h"

class BuffController;

// A unit's life bar. The HUD makes it.
class IBloodInfo : public Component {
 public:
  Ref<Character> Owner;
  virtual void Despawn() = 0;
};

class BattleStageObject : public StageObject {
 public:
  Ref<CharacterInfo> characterInfo;  // its own copy; null: it has no combat values
  Ref<BuffController> buff;
  Ref<BattleStageObject> leader;
  std::vector<Ref<Character>> teammateList;
  int formationPos = 0;
  std::optional<MovePosition> currentMovePosition;
  float FlyHight = -1;
  bool keepStateOnDisable = false;
  bool isDataValid = false;
  AttackHurtType m_attackHurtType = AttackHurtType::Pure;  // used if there is no characterInfo

  Ref<BattleStageObject> master() { return m_master ? m_master : this; }
  void master(const Ref<BattleStageObject>& served) { m_master = served; }
  bool hasMaster() const { return m_master && m_master.get() != this; }
  virtual int comboAttack() const { return m_comboAttack; }
  virtual void comboAttack(int hits) { m_comboAttack = hits; }
  bool isSiege() const override { return IsTag(StageObjectTag::SiegeCar); }
  bool armored() const override;
  void armored(bool on) override;
  bool ignoreForce() const override;
  void ignoreForce(bool ignore) override;
  float GetCurrentAttackDistance(const Ref<MoveInfo>& move) const;
  float GetCurrentAttackDisWidth(const Ref<MoveInfo>& move) const;

  // --- the HUD
  float bloodScale = 1;
  Ref<IBloodInfo> bloodInfo;
  Ref<Component> cdLiseInfo;
  Ref<SceneObject> boodTr() { return anchor(m_bloodTr, "bloodTr"); }

  // --- calls from the AI, spawners and areas
  virtual void InitAI(const Ref<SceneObject>&) {}
  virtual void ChangeAI(const std::string&) {}
  virtual void ResetAI() {}
  virtual void StopAI() {}
  virtual void DespawnAI() {}
  virtual void OnSpawnBegin() {}
  virtual void OnSpawnEnd() {}
  virtual void OnAreaOpen() {}
  virtual void OnAreaClose() {}

  // --- growing and blinking
  void ShowScaleEffect(float scale, float time, float fadeIn, float fadeOut, int orderLayer, bool unScaleTime);
  void NetRPC_ShowScaleEffect(float scale, float time, float fadeIn, float fadeOut, int orderLayer);
  virtual void DoScaleEffect(int orderLayer, float size);
  virtual void ClearSizeEffect();
  void ShowFlashingEffect(float time, int times);
  void NetRPC_ShowFlashingEffect(float time, int times) { ShowFlashingEffect(time, times); }
  virtual void DoFlashingEffect(float /*alpha*/) {}
  virtual void ClearFlashingEffect() {}

  // --- combat values from characterInfo, or neutral ones without it
  Ref<FightDataVo> FightRoleVo() const;
  void FightRoleVo(const Ref<FightDataVo>& record);
  std::string currentCharacterName() const;
  AttackHurtType attackHurtType() const;
  virtual float LifePoints() const;
  virtual void LifePoints(float most);
  virtual float currentLifePoints() const;
  virtual void currentLifePoints(float life);
  float currentLiftTime() const;  // seconds that a summon lives; 0 or less: for ever

  float currentRunForwardSpeed() const;
  float movementScale() const;
  void movementScale(float to);
  float currentRotateSpeed() const;
  float rotateScale() const;
  void rotateScale(float to);

  float weakProperty() const;
  float attack() const, currentAttack() const;
  float resistancePhy() const, currentResistancePhy() const, resistanceMag() const, currentResistanceMag() const;
  float block() const, currentBlock() const, currentPuncture() const;
  void block(float to);
  float currentHitRate() const, currentDodgeRate() const;

  float critRate() const, buffCritRate() const, buffCritRateMultiple() const, currentCritRate() const, currentCritRateSkill() const;
  float currentCritHurt() const, currentCritHurtMultiply() const, currentBearCritHurt() const, currentBearCritHurtMultiply() const;
  float currentCritHurtSkill() const, currentCritHurtSkillMultiply() const;
  float currentBearCritHurtSkill() const, currentBearCritHurtSkillMultiply() const;

  // Hurt: damage that it deals. BearHurt: damage that it takes.
  float currentHurt() const, currentHurtMultiply() const, currentHurtFinal() const, currentHurtFinalMultiply() const;
  float currentBearHurt() const, currentBearHurtMultiply() const, currentBearHurtFinal() const, currentBearHurtFinalMultiply() const;
  float currentHurtSkill() const, currentHurtSkillMultiply() const, currentHurtFinalSkill() const, currentHurtFinalSkillMultiply() const;
  float currentBearHurtSkill() const, currentBearHurtSkillMultiply() const;
  float currentBearHurtFinalSkill() const, currentBearHurtFinalSkillMultiply() const;

  // The gauge that a move uses, which its side may share. Without a move: the object's own gauge.
  float GetGaugePointsPublic(const Ref<MoveInfo>& move) const;
  float GetCurrentGaugePointsPublic(const Ref<MoveInfo>& move) const;
  void SetCurrentGaugePointsPublic(const Ref<MoveInfo>& move, float value);
  float gaugePointsMax() const, currentGaugePoints() const;
  void gaugePointsMax(float most);
  void currentGaugePoints(float points);
  int ragePoint() const;
  void ragePoint(int most);
  float currentRagePoint() const;
  void currentRagePoint(float points);

  int HitRecover() const, HitRecoverAttack() const;
  void HitRecover(int most);
  void HitRecoverAttack(int to);
  float currentHitRecover() const, currentHitRecoverAttack() const, HitRecoverTime() const;
  void currentHitRecover(float to);
  void currentHitRecoverAttack(float to);
  void HitRecoverTime(float seconds);

  // --- pooling
  virtual void CleanData();
  void SetHide(bool value) override;  // a hidden object keeps its data
  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onDestroy() override { CleanData(); }
  void onReturned() override { CleanData(); }

  // --- not used by the game yet
  Ref<SceneObject> headTr() { return anchor(m_headTr, "Head"); }
  Ref<SceneObject> cdTr() { return anchor(m_cdTr, "cdTr"); }
  float WeakProperty() const { return weakProperty(); }
  float Puncture() const;

 protected:
  void beginLife();  // makes it alive, without buffs, and known to the buff manager

 private:
  Ref<SceneObject> anchor(Ref<SceneObject>& known, std::string_view name);
  void setDrawingOrder(int order);
  Routine ageLocks(int round);
  Routine blink(float time, int times);
  Ref<BattleStageObject> m_master;
  Ref<SceneObject> m_bloodTr, m_headTr, m_cdTr;
  int m_comboAttack = 0;
  int enabledTimes = 0;
};

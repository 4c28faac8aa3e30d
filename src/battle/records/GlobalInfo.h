// The options of all fights, and the gauge and cool-down that each side shares. FightHub::config holds them.
#pragma once
#include "battle/records/InputReferences.h"
#include "battle/records/options.h"

class GlobalInfo : public Object {
 public:
  int fps = 60;         // frames drawn in a second, and the unit of executionBufferTime and of stuns
  int fixedFrame = 60;  // steps in a second
  float gameSpeed = 1;
  int executionBufferTime = 10;  // frames for which a requested move waits until it can start
  ExecutionBufferType executionBufferType = ExecutionBufferType::OnlyMoveLinks;
  float airDensity = 1.293f;
  Vec3 gravity{0, -9.81f, 0};
  int groundingLayers = 8, wallLayers = 0;
  CharacterRotationOptions characterRotationOptions;
  RoundOptions roundOptions;
  BounceOptions groundBounceOptions, wallBounceOptions;
  CounterHitOptions counterHitOptions;
  ComboOptions comboOptions;
  BlockOptions blockOptions;
  KnockDownOptions knockDownOptions;
  HitOptions hitOptions;
  bool pveEnemyDownHit = false, pveEnemyStandUpHit = true, downArmored = true, standUpArmored = true;
  std::vector<Own<InputReferences>> player1_Inputs, player2_Inputs;  // each fighter starts with the first three of player1_Inputs
  AIOptions aiOptions;
  float rollInvincableTime = 1;
  bool showRollInvincableEffect = true;
  float publicSkillCD = 20, publicGaugeAdd = 0.5f;
  int maxPublicGauge = 8;
  // During a fight:
  float lastMyPublicSkillCD = -99999, lastOpPublicSkillCD = -99999, myPublicGauge = 0, opPublicGauge = 0;
  int currentRound = 0;
  bool lockInputs = false, lockMovements = false;

  float bufferTime() const { return float(executionBufferTime) / float(fps); }
  float GetMovePublicSkillCD() const { return publicSkillCD; }
  void UseMyPublicSkill();
  void UseOpPublicSkill();
  float GetMyPublicSkillUse() const { return lastMyPublicSkillCD; }
  float GetOpPublicSkillUse() const { return lastOpPublicSkillCD; }
  float GetMaxPublicGauge() const { return float(maxPublicGauge); }
  float GetMyPublicGauge() const { return myPublicGauge; }
  float GetOpPublicGauge() const { return opPublicGauge; }
  void SetMyPublicGauge(float value) { myPublicGauge = std::max(0.f, std::min(value, GetMaxPublicGauge())); }
  void SetOpPublicGauge(float value) { opPublicGauge = std::max(0.f, std::min(value, GetMaxPublicGauge())); }
};

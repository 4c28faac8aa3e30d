/*
 * Prepares, resets and clears a fighter's copy of its kind, and lists the described fields.
 * Initialize() ties the copy to its Character, while InitCharacterData() takes the record and ends
 * in ResetData(), which fills life, poise, gauge and rage. From then on characterData() sends
 * reads and writes to the record; without one, the copy's own values serve. Release() takes the
 * values of the source again and drops what belonged to the fight.
 */
#include "battle/records/CharacterInfo.h"

#include "battle/objects/FightDataVo.h"
#include "battle/records/CharacterBattleData.h"
#include "battle/units/Character.h"

DESCRIBE("PhysicsData", PhysicsData, void, runForwardSpeed, runToDashTime, dashForwardSpeed, autoRotateToMoveDirection, stopRotate,
         rotateSpeed, useHorizontalAxisFB, useHorizontalAxisLR, canCrouch, canJump, crouchDelay, standingDelay, jumpDelay, multiJumps,
         jumpForce, jumpDistance, landingDelay, ignoreForce, ignoreGravity, cumulativeForce, fixJuggleWeight, friction_C, weight,
         simulatedMass, airResistance_S, airResistance_C, groundingStartOffset, groundingDistance, minSlopeAngle, maxSlopeAngle,
         stepUpSpeed, stepDownSpeed, maxStepHeight, allowPushBack, allowOtherPushBack, pushBackWeights);
DESCRIBE("CharacterValues", CharacterValues, HurtEffects, portraitName, lifePoints, m_lifeTime, hpNumber, m_attack, m_attackHurtType,
         m_resistancePhy, m_resistanceMag, m_block, m_critRate, m_critHurt, m_hitRate, m_dodgeRate, m_hitRecoverMax, hitRecoverTime,
         maxGaugePoints, maxRagePoint, _lv, _upGrade, physics, m_currentLifePoints, m_currentGaugePoints, m_currentHitRecover);
DESCRIBE("AIInstructionsSet", AIInstructionsSet, void, aiInfo, behavior);
DESCRIBE("CharacterInfo", CharacterInfo, CharacterValues, name, dataId, characterName, characterDescription, militaryRank, bloodType,
         quality, star, age, job, gender, height, aBreak, armored, hitRecoverAttack, gaugeRecover, rageRecover, rageOnHurt, executionTiming,
         blendingTime, landingMinDistanceFromAir, possibleAirMoves, avatar, originalDialogueDatabase, dialogueDatabase, applyRootMotion,
         animationFlow, combatStance, currentCombatStance, moves, aiInstructionsSet, overrideaCameraSetting, canUseSlowMotionEffect,
         canUseAlterSceneBackGround, canUseCinematicOptions, currentRagePoint, currentHitRecoverAttack, lastHitRecoverTime, lastDamageValue,
         movementScale, rotateScale);

// Answered by the code that knows the dialogue manager, so the records needn't include it.
Question<Ref<Object>(const Ref<Object>& source, const std::string& name)> registerDialogueCopy;
Question<void(const Ref<Object>& copy)> removeDialogueCopy;

// Getters and setters share this reference, which is why a const method gives out a writable one.
ICharacterInfoData& CharacterInfo::characterData() const {
  if (fightRoleVo) return *fightRoleVo;
  return const_cast<CharacterInfo&>(*this);
}

int CharacterInfo::pos() const { return fightRoleVo ? fightRoleVo->pos : -1; }

void CharacterInfo::pos(int value) {
  if (fightRoleVo) fightRoleVo->pos = value;
}

std::string CharacterInfo::currentCharacterName() const { return fightRoleVo ? fightRoleVo->nameInfo : characterName; }

void CharacterInfo::Initialize(const Ref<Character>& fighter) {
  character = fighter;
  buffValue = fighter->buff;
}

void CharacterInfo::InitCharacterData(const Ref<FightDataVo>& record) {
  fightRoleVo = record;
  characterBattleData = make<CharacterBattleData>(record);
  // Without a record the values of the kind stay, but the battle data is still made, with Id 0.
  if (record) {
    if (const Ref<Base_Property> row = record->base_property()) {
      dataId = text(row->id);
      quality = row->quality;
    }
    portraitName = record->urlPic;
    hpNumber = record->hpNum;
    job = Job(record->career);
  }
  // Has to come last: the maximum life and the carried life are read through the record.
  ResetData();
}

void CharacterInfo::ResetData() {
  // carriedLife is a share of the full life: 0.4 of 2000 starts the fighter at 800. Without a
  // value it starts full.
  currentLifePoints(LifePoints() * (fightRoleVo ? fightRoleVo->carriedLife.value_or(1) : 1));
  currentHitRecover(float(hitRecoverMax()));
  currentHitRecoverAttack = float(hitRecoverAttack);
  currentGaugePoints(currentGaugePointsMax() * 0.5f);
  // Whole-number division: a maximum of 101 gives 50.
  currentRagePoint = float(RagePoint() / 2);
  lastHitRecoverTime = never;  // the poise isn't broken, even if the clock has just started
}

void CharacterInfo::InitializeDialogueDatabase(const Ref<Object>& source, const std::string& actorName) {
  // The old copy leaves the manager's list before a new one is made, so a fighter has at most one
  // there. A null source just removes it.
  if (dialogueDatabase) removeDialogueCopy(dialogueDatabase);
  dialogueDatabase = source ? registerDialogueCopy(source, actorName) : nullptr;
}

void CharacterInfo::CollectSkillData(const Ref<MoveInfo>& move) {
  if (characterBattleData) characterBattleData->SetSkill(move);
}

void CharacterInfo::DestroyInfo() {
  InitializeDialogueDatabase(nullptr, "");
  for (MoveSetData& stance : moves) stance.safeRuntimeMoveSetData(nullptr);
  TryDestroy(1, true);
}

void CharacterInfo::Release(const CharacterInfo& source) {
  for (MoveSetData& stance : moves) stance.safeRuntimeMoveSetData(nullptr);
  // The base's Release overwrites these with the source's values, so they are saved first.
  const bool ignoredForce = physics.ignoreForce;
  const int bars = hpNumber;
  PoolObjectData::Release(source);
  // Still set only if the copy served a fighter, so this test must come before the pointer is
  // cleared.
  if (character) {  // the next fighter keeps ignoreForce and hpNumber
    physics.ignoreForce = ignoredForce;
    hpNumber = bars;
    portraitName.clear();
  }
  character = nullptr;
  buffValue = nullptr;
  fightRoleVo = nullptr;
  characterBattleData = nullptr;
  // Clocks hold cool-downs read from this fighter's moves. Left in place, they would be taken as
  // known for the next fighter.
  clocks.clear();
}

// Taking a hit: whether it touches him, what it costs, and whom that is told.
#include "battle/buffs/BuffController.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/hits/HitStageObjectInfo.h"
#include "battle/hits/PullIn.h"
#include "battle/hits/damage.h"
#include "battle/hits/effects.h"
#include "battle/hits/moves.h"
#include "battle/movement/PhysicsScript.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveReader.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/messages.h"
#include "battle/records/CharacterBattleData.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/Hit.h"
#include "battle/session/FightStartType.h"
#include "battle/session/GameInfo.h"
#include "battle/units/Character.h"
#include "framework/DelayActionManager.h"

// Works out what one hit does to this fighter. GetHit gathers it in a Blow that the later stages
// fill in and read, so their order matters: armour and damage type come first, then buffs, the
// rolls for hit and crit, and at last miss or land. Landing wears down poise, breaks off his move,
// shows the effect and takes life before he reacts or dies. Helping hits leave early and bring
// only effects and buffs. ValidateHit is a separate question, which GetHit doesn't ask itself.
static MoveType kindOfMove(const Ref<MoveInfo>& move) { return move ? move->moveType : MoveType::Default; }
static Ref<User_skill> skillOfMove(const Ref<MoveInfo>& move) { return move && move->skillData ? move->skillData->us : nullptr; }

// --- may it touch him

bool ControlsScript::ValidateHit(const Ref<Hit>& hit) const {
  const Ref<GlobalInfo>& options = FightHub::config;
  // With a maxCombo of 10, the tenth hit still passes, as comboHits is 9 then; the eleventh is
  // refused.
  if (!options || character->IsInvincable() || comboHits >= options->comboOptions.maxCombo) return false;
  if (!(grounded() ? hit->groundHit : hit->airHit)) return false;
  if (currentSubState == SubStates::Stunned && !hit->stunHit) return false;
  // For fighters who aren't players, the pve options allow hits on the lying and the rising even
  // if the hit itself doesn't.
  const bool foe = !character->isPlayer();
  if (currentState == PossibleStates::Crouch && !hit->crouchingHit) return false;
  if (currentState == PossibleStates::Down && !hit->downHit && !(foe && options->pveEnemyDownHit)) return false;
  if (currentState == PossibleStates::StandUp && !hit->standUpHit && !(foe && options->pveEnemyStandUpHit)) return false;
  return MoveSetScript::ValidadeBasicMove(hit->opponentConditions, character) &&
         MoveSetScript::ValidateMoveStances(hit->opponentConditions, character);
}

bool ControlsScript::allowsGuard(HitType hitType, bool inAir) const {
  using enum HitType;
  const bool crouching = currentState == PossibleStates::Crouch;
  // Overhead and HighKnockdown can be guarded only while not crouching, Low and Sweep only while
  // crouching, the other types in either posture. A Sweep against a standing fighter fails on the
  // next line.
  if ((hitType == Overhead || hitType == HighKnockdown) && crouching) return false;
  if ((hitType == Low || hitType == Sweep) && !crouching) return false;
  return grounded() || inAir;
}

bool ControlsScript::TestBlockStances(HitType hitType) const {
  const BlockOptions& options = FightHub::config->blockOptions;
  return options.blockType != BlockType::None && allowsGuard(hitType, options.allowAirBlock);
}

bool ControlsScript::TestParryStances(HitType hitType) const {
  const BlockOptions& options = FightHub::config->blockOptions;
  return options.parryType != ParryType::None && allowsGuard(hitType, options.allowAirParry);
}

// --- what protects him

// Cars and their like have no poise to lose.
bool ControlsScript::isUnbreakable() const {
  const Ref<FightDataVo> record = character->FightRoleVo();
  if (!record) return false;
  // Without a base property the type is 0, outside 5 to 7, so he counts as breakable unless he is
  // a siege unit.
  const int cardType = record->base_property() ? record->base_property()->card_type : 0;
  return record->isSiege || (cardType >= 5 && cardType <= 7);
}

static bool breaksArmorOf(const Character& fighter, DownUpArmorBreakCondition condition) {
  using When = DownUpArmorBreakCondition;
  if (condition == When::None) return true;
  // Apart from None, a condition must name the game type as well as the kind of fighter. PVE with
  // Boss breaks the armour of an enemy tagged Boss in PVE, but nobody's in another game type.
  if (!has(condition, FightHub::gameType == GameType::PVE ? When::PVE : When::PVP)) return false;
  if (fighter.isPlayer() && has(condition, When::Player)) return true;
  return fighter.isEnemy() && (has(condition, When::Enemy) || (has(condition, When::Boss) && fighter.object().tag == "Boss"));
}

bool ControlsScript::isArmoredAgainst(const Hit& hit) const {
  if (character->armored()) return true;
  const bool down = currentState == PossibleStates::Down && FightHub::config->downArmored;
  const bool rising = currentState == PossibleStates::StandUp && FightHub::config->standUpArmored;
  if (!down && !rising) return false;
  // The armour holds unless the hit has the breaker for this very state and its condition fits. A
  // lying fighter hit with downArmorBreaker and the condition None is therefore not armoured.
  return !(down ? hit.downArmorBreaker : hit.standUpArmordBreaker) || !breaksArmorOf(*character, hit.downUpArmorBreakCondition);
}

// Pure damage matches neither kind, so no buff armour stops it.
bool ControlsScript::hasBuffArmor(const Hit& hit) const {
  const auto kind = AttackHurtType(hit.damageValue.atkType);
  return (kind == AttackHurtType::Physical && character->buff->physicalArmor) ||
         (kind == AttackHurtType::Magic && character->buff->magicArmor);
}

bool ControlsScript::isImmuneTo(const Hit& hit) const {
  switch (AttackHurtType(hit.damageValue.atkType)) {
    case AttackHurtType::Physical: return character->buff->physicalImmunity;
    case AttackHurtType::Magic: return character->buff->magicImmunity;
    case AttackHurtType::Pure: return character->buff->purelyImmunity;
    default: return false;
  }
}

// --- it arrives

void ControlsScript::GetHit(const Ref<StageObject>& fromAttack, const HitPayload& data) {
  Blow blow = blowOf(fromAttack, data);
  if (!blow.attacker || !blow.hit) return;
  if (!character->isActivated || character->IsInvincable() || character->buff->isInvincible || isDead()) return;
  const MoveHold hold(blow.move);
  Hit& hit = *blow.hit;
  hitStunDeceleration = noDeceleration;
  currentHit = blow.hit;
  blow.armored = isArmoredAgainst(hit);
  // Sets the attack type that hasBuffArmor and isImmuneTo compare with, so it has to come before
  // both.
  bindDamage(blow);
  beginPullIn(blow);
  blow.effect = hit.overrideHitEffects ? hit.currentHitEffect() : FightHub::config->hitOptions.weakHit;
  if (hit.hitConfirmType == HitConfirmType::HelpOrBuff) return takeHelp(blow);

  // Read before the buffs are told, so that life which they change on account of this hit counts
  // in lifeLost too.
  const float lifeBefore = character->currentLifePoints(), poiseBefore = character->currentHitRecover();
  tellBuffsBefore(blow);
  const bool lands = BattleUtility::CalculateHit(hit, *character);
  const bool critical = lands && BattleUtility::CalculateCrit(hit, *character);
  // Asked only now, because the buffs have just been told and may have changed his armour. Armour
  // found earlier stays.
  blow.armored |= !isUnbreakable() && hasBuffArmor(hit);
  blow.immune = isImmuneTo(hit);
  // Immunity comes before both rolls: an immune fighter is neither missed nor hit critically. Even
  // a failed roll goes on from here, so that immunity can be shown instead of a miss.
  hit.buffCrit = blow.crit = critical && !blow.immune;
  hit.buffMiss = !lands && !blow.immune;
  if (hit.buffMiss) return miss(blow);
  if (blow.crit && blow.attacker->buff) blow.attacker->buff->CritUpdate(blow.attacker, character, hit, false, 0);
  const DamageResult result = BattleUtility::CalculateTheDamage(hit, *character, blow.crit);
  blow.damage = result.damage;
  blow.typeHurtAdd = result.typeHurtAdd;
  // The damage calculation can still turn a hit that passed its roll into a miss.
  if (result.miss) miss(blow);
  else land(blow, result, lifeBefore, poiseBefore);
}

ControlsScript::Blow ControlsScript::blowOf(const Ref<StageObject>& fromAttack, const HitPayload& data) {
  Blow blow;
  // Null if the source isn't a BattleStageObject; GetHit then drops the hit before anything has
  // changed.
  blow.attacker = cast<BattleStageObject>(fromAttack);
  blow.hit = data.hit;
  if (data.hit) blow.move = data.hit->currentMoveInfo;
  blow.framesLeft = data.framesLeft;
  blow.positions = data.positions;
  return blow;
}

void ControlsScript::bindDamage(const Blow& blow) {
  DamageValue& value = blow.hit->damageValue;
  const Ref<User_skill> skill = skillOfMove(blow.move);
  // Without a skill the damage counts as Pure, which passes physical and magic armour.
  value.atkType = int(skill ? blow.attacker->attackHurtType() : AttackHurtType::Pure);
  const Ref<User_skill_damage> row = skill ? skill->Damage(value.damageId) : nullptr;
  // Without a row for the damage, the hit keeps the values it came with.
  if (!row) return;
  value.user_Skill_Damage = row;
  value.UpdateData();
}

void ControlsScript::beginPullIn(const Blow& blow) {
  // Any new hit ends the earlier pull, even if it brings none of its own.
  activePullIn = nullptr;
  const Ref<PullIn>& pull = blow.hit->pullEnemyIn;
  if (!pull || pull->enemyBodyPart == BodyPart::none || pull->characterBodyPart == BodyPart::none) return;
  const Ref<SceneObject> part = m_hitBoxesScript ? m_hitBoxesScript->GetTransform(pull->enemyBodyPart) : nullptr;
  if (!part) return;
  // The whole body moves by the gap between the two parts. With the attacker's part at x 5, the
  // victim's part at 8 and his body at 8.5, the way is -3 and the body goes to 5.5, which brings
  // his part to 5.
  const Vec3 way = blow.attacker->GetPosition(pull->characterBodyPart) - part->position();
  // A copy, so that the running times and positions of this pull aren't written into the hit's
  // own.
  activePullIn = make<PullIn>(*pull);
  activePullIn->delayTemp = pull->delay;
  activePullIn->durationTemp = pull->duration;
  activePullIn->directionTemp = {};
  activePullIn->startPosition = character->position();
  activePullIn->position = character->position() + way;
  if (!pull->forceStand) return;
  character->ForceGrounded();
  // Both ends take the height he has once grounded, so that the pull runs level.
  activePullIn->position.y = activePullIn->startPosition.y = character->position().y;
}

// No roll, damage or combo: the target gets the effect and the buffs, and the camera doesn't
// shake.
void ControlsScript::takeHelp(const Blow& blow) {
  showHit(blow, false);
  addSkillBuffs(blow);
  for (const int id : blow.hit->damageValue.BuffIds())
    addBuff(blow, skillOfMove(blow.move) ? buffOfSkill(blow.move, id) : make<User_skill_buff>(1, id), SourceType::Hit);
  BattleUtility::AddGrowChangeBuff(blow.attacker, character, blow.move, SourceType::Hit, BuffType::Hit);
  spare(blow);
}

void ControlsScript::tellBuffsBefore(const Blow& blow) {
  if (const Ref<User_skill> skill = skillOfMove(blow.move)) blow.hit->buffSkillType = skill->Type();
  const Ref<BuffController> his = blow.attacker->buff, own = character->buff;
  // Both sides refresh their data before either is asked about the hit, so that neither answers
  // with the other's old values.
  if (his) his->BeforeHitDataUpdate();
  own->BeforeHitDataUpdate();
  if (his) his->BeforeHitUpdate(blow.attacker, character, *blow.hit);
  own->BeforeHurtUpdate(blow.attacker, character, *blow.hit);
}

void ControlsScript::tellBuffsAfter(Blow& blow, float amount) {
  if (blow.attacker->buff) blow.attacker->buff->AfterHitUpdate(blow.attacker, character, *blow.hit, blow.dead, amount);
  if (character->buff) character->buff->HurtUpdate(blow.attacker, character, *blow.hit, blow.dead, amount);
  // Marked only after both sides' buffs have heard of it, so that during those calls this hit
  // hasn't yet set the mark itself.
  if (blow.dead) isDead(true);
}

void ControlsScript::miss(Blow& blow) {
  tellBuffsAfter(blow, blow.damage);
  postHitInfo(blow, true);
}

// --- it lands

void ControlsScript::land(Blow& blow, const DamageResult& result, float lifeBefore, float poiseBefore) {
  Hit& hit = *blow.hit;
  const Ref<CharacterInfo> info = characterInfo(), attackers = blow.attacker->characterInfo;
  hit.currentDamageOnHit = blow.immune ? 0 : result.damage;
  const bool poiseLeft = wearPoise(blow, result, poiseBefore);
  interrupt(blow, poiseLeft);
  // Follows wearPoise and interrupt, because both can replace the effect.
  showHit(blow);
  takeDamage(blow, lifeBefore);

  const bool killedMeanwhile = isDead();  // by whatever this hit has set off: he is dying already
  tellBuffsAfter(blow, blow.lifeLost);
  hit.reduceHp += blow.lifeLost;
  info->lastDamageValue = blow.damage;
  if (attackers) OnHurt(attackers, info);
  if (const auto fighter = cast<Character>(blow.attacker); fighter && fighter->controlsScript())
    fighter->controlsScript()->OnHit(attackers, info);
  spare(blow);
  // Ends here if another cause has killed him, if the death mark no longer agrees with this hit,
  // or if he has left the battle.
  if (killedMeanwhile || isDead() != blow.dead || !characterInfo()) return;

  const bool keepsClip = !MoveInfo::IsInCancelableFrame(currentMove) && currentMove->hitAnimationOverride;
  // A move that keeps its clip skips react, so the death has to be started here.
  if (keepsClip && blow.dead) beginDying(blow.attacker, false);
  // A hit that doesn't kill makes him react only when neither armour nor poise holds.
  if (!keepsClip && (blow.dead || (!blow.armored && !poiseLeft)) && !react(blow)) return;
  stopHit(blow);
}

bool ControlsScript::wearPoise(Blow& blow, const DamageResult& result, float poiseBefore) {
  CharacterInfo& info = *characterInfo();
  Hit& hit = *blow.hit;
  if (!isUnbreakable()) {
    // Written into the hit itself, since interrupt reads it afterwards. Buff armour prevents it.
    if (!hasBuffArmor(hit) && blow.attacker->buff && blow.attacker->buff->breakArmor) hit.armorBreaker = true;
    // A negative hitRecover means that the attacker's own value is used. With a poise of 30 and a
    // wear of 12, 18 is left; an armour breaker leaves 0.
    const int wear = result.hitRecover < 0 ? blow.attacker->hitRecoverAttack() : result.hitRecover;
    info.currentHitRecover(hit.armorBreaker ? 0 : info.currentHitRecover() - float(wear));
  }
  character->RedShine();
  const bool poiseLeft = info.currentHitRecover() > 0;
  // Shown only by the hit that takes the last poise: going from 5 to 0 shows it, another hit at 0
  // doesn't.
  if (poiseBefore > 0 && !poiseLeft && info.useHitRecoverBreakerEffect) {
    blow.effect = info.hitRecoverBreakerEffect;
    blow.overridesEffect = false;
  } else if (info.userHitEffect) blow.effect = info.hitEffect;
  return poiseLeft;
}

void ControlsScript::interrupt(Blow& blow, bool poiseLeft) {
  // Past this line currentMove is used without a null test, so a missing move has to count as
  // cancelable.
  if (MoveInfo::IsInCancelableFrame(currentMove)) return;
  if (!blow.hit->armorBreaker) {
    ArmorOptions& armor = currentMove->armorOptions;
    const bool byBuff = !isUnbreakable() && hasBuffArmor(*blow.hit);
    // If buff armour already stops the hit, the move's own absorption isn't spent. With a
    // hitAbsorption of 2, two hits within its frames are absorbed and the third goes through.
    const bool absorbs = !byBuff && armor.hitAbsorption >= 1 && armor.holds(currentMove->currentFrame);
    if (absorbs) --armor.hitAbsorption;
    if (armor.overrideHitEffects && (byBuff || (absorbs && !poiseLeft))) blow.effect = armor.hitEffects;
    blow.armored |= absorbs;
  }
  if (poiseLeft || blow.armored || currentMove->hitAnimationOverride) return;
  const CounterHitOptions& counter = FightHub::config->counterHitOptions;
  // Has to be read while the move still exists. A hitStunIncrease of 50 gives a factor of 1.5.
  if (counter.counts(currentMove->currentFrameData)) blow.stunFactor = 1 + counter.hitStunIncrease * 0.01f;
  // The stored move goes too, or it could start right after the hit has broken off the current
  // one.
  SetStoredMove(nullptr);
  KillCurrentMove();
}

void ControlsScript::showHit(const Blow& blow, bool mayShake) {
  if (!blow.effect) return;
  BattleUtility::CreateHitEffect(blow.attacker, character, *blow.hit, blow.positions, *blow.effect, blow.overridesEffect);
  BattleUtility::PlayHitEffectSound(*blow.effect, &object());
  if (mayShake && blow.effect->shakeCameraOnHit) BattleUtility::HitEffectShakeCamera(blow.attacker, character, *blow.effect, object());
}

void ControlsScript::takeDamage(Blow& blow, float lifeBefore) {
  const Hit& hit = *blow.hit;
  const bool resisted = blow.typeHurtAdd < 0;
  // A hit that lands costs at least minDamage, even if its own damage is 0, unless he is resistant
  // or immune.
  blow.damage = std::max(hit.currentDamageOnHit, resisted || blow.immune ? 0 : FightHub::config->comboOptions.minDamage);
  // Resistance that leaves no damage at all is reported as immunity.
  blow.immune |= resisted && hit.currentDamageOnHit == 0;
  float applied = blow.damage;
  // Works on a separate value: what he loses comes from applied, while combos and messages keep
  // blow.damage.
  OnChangeBuffHp(character, applied);
  countCombos(blow, blow.move && blow.move->isSkill());
  blow.dead = DamageMe(applied, hit.doesntKill);
  // Measured, not taken from applied: with 30 life left, a blow of 50 costs 30.
  blow.lifeLost = lifeBefore - character->currentLifePoints();
  if (blow.dead) rewardKill(blow, blow.attacker->currentMove());
  addPassiveBuffs(blow);
  FightHub::FireOnCharacterHit(blow.attacker, character, blow.immune, kindOfMove(blow.move), blow.damage);
  // Zero damage without immunity is nothing to report. Immunity is still told, but brings no rage,
  // score or buffs.
  if (blow.damage <= 0 && !blow.immune) return;

  if (blow.damage > 0) {
    const Ref<CharacterInfo> info = characterInfo();
    if (info && info->characterBattleData && blow.attacker->characterInfo)
      info->characterBattleData->SetHurt(blow.dead, blow.attacker->FightRoleVo());
    if (info) AddRage(info->rageOnHurt);
    postHitScore(blow);
    addHitBuffs(blow);
  }
  postHitInfo(blow, false);
  if (!GameInfo::kind().isTeam()) return;
  // In team games the damage of a fighter with a leader is credited to that leader.
  const Unit& credited = blow.attacker->leader ? blow.attacker->leader : blow.attacker;
  if (const Ref<FightDataVo> record = credited->FightRoleVo()) record->maxHurt += toInt(blow.damage);
}

bool ControlsScript::DamageMe(float damage, bool doesntKill) {
  const float life = character->currentLifePoints();
  if (life <= 0) return true;
  // Leaves one point of life: 30 life and a damage of 50 make it 29. With less than one point left
  // the damage becomes 0, so he survives that too.
  if (doesntKill && damage >= life) damage = std::max(0.f, life - 1);
  character->currentLifePoints(std::max(0.f, life - damage));
  return character->currentLifePoints() <= 0;
}

void ControlsScript::countCombos(const Blow& blow, bool ofSkill) {
  comboDamage += blow.damage;
  comboHitDamage = blow.damage;
  ++comboHits;
  lastComboHitTime = resetComboHitTime;
  // Outside skills, a hit raises the attacker's combo only while isSetCombo is still unset,
  // however often it lands. Skills count each time, and so do the victim's own counts above.
  if (std::exchange(blow.hit->isSetCombo, true) && !ofSkill) return;
  blow.attacker->comboAttack(blow.attacker->comboAttack() + 1);
  if (blow.attacker->buff) blow.attacker->buff->ComboUpdate(blow.attacker, character);
  FightHub::FireCombo(blow.attacker, blow.attacker->comboAttack());
}

// The reward comes from the move the attacker is in now, which need not be the one that dealt the
// blow. Without a current move there is none.
void ControlsScript::rewardKill(const Blow& blow, const Ref<MoveInfo>& move) {
  if (!move) return;
  blow.attacker->AddGauge(nullptr, blow.attacker->GetMoveGaugeKill(float(move->gaugeGainOnKill)));
  blow.attacker->AddRage(float(move->rageOnKill));
}

// --- the buffs that it leaves

void ControlsScript::addBuff(const Blow& blow, const Ref<User_skill_buff>& buff, SourceType source, bool isCheckUpGrade) {
  if (!buff || !character->buff) return;
  character->buff->AddBuff(blow.attacker, int(kindOfMove(blow.move)), source, buff, blow.attacker->FightRoleVo(), isCheckUpGrade);
}

// These are the victim's own passive buffs, set off on himself by being hurt, with the attacker
// passed on as their source.
void ControlsScript::addPassiveBuffs(const Blow& blow) {
  constexpr int whenHurt = 4;
  const Ref<FightDataVo> record = character->FightRoleVo();
  if (!record) return;
  for (const Ref<User_skill_buff>& buff : record->passiveBuffs)
    if (buff->BaseSkillBuff() && buff->BaseSkillBuff()->trigger == whenHurt) addBuff(blow, buff, SourceType::Passive);
}

void ControlsScript::addSkillBuffs(const Blow& blow) {
  const Ref<FightDataVo> record = blow.attacker->FightRoleVo();
  if (!record || !blow.move) return;
  for (const Ref<User_skill_buff>& buff : record->GetSkillBuffs(blow.move->CurrentDataID1())) addBuff(blow, buff, SourceType::Hit);
}

void ControlsScript::addHitBuffs(const Blow& blow) {
  const DamageValue& value = blow.hit->damageValue;
  // With a damage row the id is looked up among the skill's buffs; without one, a buff is made
  // from the id alone.
  for (const int id : value.BuffIds())
    if (value.user_Skill_Damage) addBuff(blow, buffOfSkill(blow.move, id), SourceType::Hit, true);
    else addBuff(blow, make<User_skill_buff>(1, id), SourceType::Skill);
  addSkillBuffs(blow);
  BattleUtility::AddGrowChangeBuff(blow.attacker, character, blow.move, SourceType::Hit, BuffType::Hit);
}

// --- what the battle hears

void ControlsScript::postHitScore(const Blow& blow) {
  // The hit carries the mark itself, so striking several fighters scores once as long as it stays
  // set.
  if (std::exchange(blow.hit->isSetHitScore, true)) return;
  const Ref<User_skill> skill = skillOfMove(blow.move);
  const auto told = make<HitScoreMessage>();
  told->attacker = blow.attacker;
  told->skillType = skill ? skill->Type() : 0;
  messages.send(ConstUtility::MESSAGEHITSCORE, told);
}

void ControlsScript::postHitInfo(const Blow& blow, bool missed) {
  const Ref<SceneObject> numberPlace = m_hitBoxesScript ? m_hitBoxesScript->GetTransform(blow.numberPart) : nullptr;
  const auto told = make<HitInfoMessage>();
  told->obj = blow.attacker;
  told->hurtObj = character;
  told->hurt = missed ? 0 : toInt(blow.damage);
  told->lost = blow.lifeLost;
  told->typeHurtAdd = blow.typeHurtAdd;
  told->miss = missed;
  // Immunity is checked again because takeDamage can still set it after the crit was decided.
  told->crit = blow.crit && !blow.immune;
  told->isImmunity = blow.immune;
  // Without hit boxes or the wanted part, the number appears at the second position of the blow,
  // so there must be at least two.
  told->position = numberPlace ? numberPlace->position() : blow.positions[1];
  told->numberType = HitInfoMessage::typeOfAttack(blow.hit->damageValue.atkType);
  messages.send(ConstUtility::MESSAGEHITINFO, told);
}

// --- until the next

static float spacingOf(const Hit& hit) { return BattleUtility::GetSpaceBetweenHits(hit.spaceBetweenHits, hit.customSpaceBetweenHits); }

void ControlsScript::spare(const Blow& blow) {
  if (blow.hit->hitGameObjectInfo) blow.hit->hitGameObjectInfo->spare(*blow.hit, character, spacingOf(*blow.hit));
}

void ControlsScript::stopHit(const Blow& blow) {
  if (!m_hitBoxesScript || !DelayActionManager::IsValid()) return;
  // A spacing of 0.2 seconds and a base of 2 delay the reset by 0.4 seconds. Without an effect,
  // the length of one step is enough.
  const float seconds = blow.effect ? spacingOf(*blow.hit) * blow.effect->spacingBase() : deltaTime;
  DelayActionManager::I()->DelayAction({m_hitBoxesScript.get(), &HitBoxesScript::ResetHit}, seconds);
}

static Ref<HitTypeOptions> pauseOf(HitStrengh strength) {
  // Strengths beyond Crumple have no options, and both getters below then answer 0.
  return strength <= HitStrengh::Crumple ? FightHub::config->hitOptions.of(strength) : nullptr;
}
float ControlsScript::GetHitAnimationSpeed(HitStrengh strength) const { return pauseOf(strength) ? pauseOf(strength)->animationSpeed : 0; }
float ControlsScript::GetHitFreezingTime(HitStrengh strength) const { return pauseOf(strength) ? pauseOf(strength)->freezingTime : 0; }

/*
 * Decides what a hit does to the fighter it strikes and carries that out. GetHit gathers the facts
 * in a Blow, sends helpful hits to takeHelp, and rolls for a miss, a critical hit and damage
 * before calling miss or land. A landed hit wears down poise, may break the current move, shows
 * its effect and takes life, in that order, and then starts a reaction or a death. The Blow
 * carries results from step to step, while marks on the Hit itself outlast the call and are shared
 * by the targets it strikes. Buffs on both sides are told before the rolls and again after the
 * outcome.
 */
#include "battle/fighter/HitTaker.h"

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
#include "data/heroes/Base_pet.h"
#include "framework/DelayActionManager.h"

// A hit may come without a move, so both helpers accept null: the kind falls back to Default and
// the skill to null, which callers treat as a hit without a skill.
static MoveType kindOfMove(const Ref<MoveInfo>& move) { return move ? move->moveType : MoveType::Default; }
static Ref<User_skill> skillOfMove(const Ref<MoveInfo>& move) { return move && move->skillData ? move->skillData->us : nullptr; }

// --- checks before a hit

bool HitTaker::ValidateHit(const Ref<Hit>& hit) const {
  // GetHit repeats only the IsInvincable test from here, so the other refusals work only if the
  // caller asks here first. With a maxCombo of 10, the tenth counted hit is allowed and the
  // eleventh is refused.
  const Ref<GlobalInfo>& options = FightHub::config;
  if (!options || me.character->IsInvincable() || comboHits >= options->comboOptions.maxCombo) return false;
  if (!(me.grounded() ? hit->groundHit : hit->airHit)) return false;
  if (me.currentSubState == SubStates::Stunned && !hit->stunHit) return false;
  const bool foe = !me.character->isPlayer();
  if (me.currentState == PossibleStates::Crouch && !hit->crouchingHit) return false;
  // The two config switches let hits reach enemies that are down or getting up even if the hit
  // itself does not allow it. Player units always need the hit's own flag.
  if (me.currentState == PossibleStates::Down && !hit->downHit && !(foe && options->pveEnemyDownHit)) return false;
  if (me.currentState == PossibleStates::StandUp && !hit->standUpHit && !(foe && options->pveEnemyStandUpHit)) return false;
  return MoveSetScript::ValidadeBasicMove(hit->opponentConditions, me.character) &&
         MoveSetScript::ValidateMoveStances(hit->opponentConditions, me.character);
}

// Overhead and HighKnockdown hits must be met standing, Low and Sweep hits crouching; other types
// allow both. The stance test comes first, so a Low hit on an airborne fighter that is not
// crouching is refused even when inAir is true.
bool HitTaker::allowsGuard(HitType hitType, bool inAir) const {
  using enum HitType;
  const bool crouching = me.currentState == PossibleStates::Crouch;
  if ((hitType == Overhead || hitType == HighKnockdown) && crouching) return false;
  if ((hitType == Low || hitType == Sweep) && !crouching) return false;
  return me.grounded() || inAir;
}

bool HitTaker::TestBlockStances(HitType hitType) const {
  const BlockOptions& options = FightHub::config->blockOptions;
  return options.blockType != BlockType::None && allowsGuard(hitType, options.allowAirBlock);
}

bool HitTaker::TestParryStances(HitType hitType) const {
  const BlockOptions& options = FightHub::config->blockOptions;
  return options.parryType != ParryType::None && allowsGuard(hitType, options.allowAirParry);
}

// --- protection

// Returns whether hits leave the unit's poise as it is. That is so for wagons, castles, towers and bosses.
bool HitTaker::isUnbreakable() const {
  // Without a record the unit counts as breakable, and without a base property its card type is 0,
  // which is outside the range of 5 to 7.
  const Ref<FightDataVo> record = me.character->FightRoleVo();
  if (!record) return false;
  const int cardType = record->base_property() ? record->base_property()->card_type : 0;
  return record->isSiege || (cardType >= 5 && cardType <= 7);
}

// None breaks the armor of every fighter. Any other condition needs a mode flag and a side flag
// together: PVE with Boss works on an enemy tagged "Boss" in a PVE game, but not on an ordinary
// enemy, and PVE alone works on nobody. Every game type except PVE is matched against the PVP
// flag.
static bool breaksArmorOf(const Character& fighter, DownUpArmorBreakCondition condition) {
  using When = DownUpArmorBreakCondition;
  if (condition == When::None) return true;
  if (!has(condition, FightHub::gameType == GameType::PVE ? When::PVE : When::PVP)) return false;
  if (fighter.isPlayer() && has(condition, When::Player)) return true;
  return fighter.isEnemy() && (has(condition, When::Enemy) || (has(condition, When::Boss) && fighter.object().tag == "Boss"));
}

// The unit's own armor cannot be broken here. Armor from lying down or getting up exists only if
// the config grants it, and gives way when the hit has the breaker for that very state and its
// condition fits the fighter.
bool HitTaker::isArmoredAgainst(const Hit& hit) const {
  if (me.character->armored()) return true;
  const bool down = me.currentState == PossibleStates::Down && FightHub::config->downArmored;
  const bool rising = me.currentState == PossibleStates::StandUp && FightHub::config->standUpArmored;
  if (!down && !rising) return false;
  return !(down ? hit.downArmorBreaker : hit.standUpArmordBreaker) || !breaksArmorOf(*me.character, hit.downUpArmorBreakCondition);
}

// Reads the attack type that bindDamage writes, so it must run after it. Pure damage has no
// matching buff armor, only an immunity.
bool HitTaker::hasBuffArmor(const Hit& hit) const {
  const auto kind = AttackHurtType(hit.damageValue.atkType);
  return (kind == AttackHurtType::Physical && me.character->buff->physicalArmor) ||
         (kind == AttackHurtType::Magic && me.character->buff->magicArmor);
}

bool HitTaker::isImmuneTo(const Hit& hit) const {
  switch (AttackHurtType(hit.damageValue.atkType)) {
    case AttackHurtType::Physical: return me.character->buff->physicalImmunity;
    case AttackHurtType::Magic: return me.character->buff->magicImmunity;
    case AttackHurtType::Pure: return me.character->buff->purelyImmunity;
    default: return false;
  }
}

// --- taking a hit

void HitTaker::GetHit(const Ref<StageObject>& fromAttack, const HitPayload& data) {
  Blow blow(fromAttack, data);
  if (!blow.attacker || !blow.hit) return;
  if (!me.character->isActivated || me.character->IsInvincable() || me.character->buff->isInvincible || me.isDead()) return;
  const MoveHold hold(blow.move);
  Hit& hit = *blow.hit;
  hitStunDeceleration = noDeceleration;
  // Set before the outcome is known, so a hit that misses is stored too. Dying reads it to tell
  // whether a fighter in the air was put there by a hit.
  currentHit = blow.hit;
  blow.armored = isArmoredAgainst(hit);
  bindDamage(blow);
  beginPullIn(blow);
  blow.effect = hit.overrideHitEffects ? hit.currentHitEffect() : FightHub::config->hitOptions.weakHit;
  // Helpful hits leave before the rolls, so they can neither miss nor take life.
  if (hit.hitConfirmType == HitConfirmType::HelpOrBuff) return takeHelp(blow);

  // Taken before the buffs are told, because they may change both values. land needs the old life
  // for the loss and the old poise to see whether this hit broke it.
  const float lifeBefore = me.character->currentLifePoints(), poiseBefore = me.character->currentHitRecover();
  tellBuffsBefore(blow);
  const bool lands = BattleUtility::CalculateHit(hit, *me.character);
  const bool critical = lands && BattleUtility::CalculateCrit(hit, *me.character);
  // Asked only after the buffs have been told, since they may have changed the armor and immunity
  // flags.
  blow.armored |= !isUnbreakable() && hasBuffArmor(hit);
  blow.immune = isImmuneTo(hit);
  // Immunity outranks both rolls: the hit is neither critical nor a miss, and goes on to be
  // reported as immune.
  hit.buffCrit = blow.crit = critical && !blow.immune;
  hit.buffMiss = !lands && !blow.immune;
  if (hit.buffMiss) return miss(blow);
  if (blow.crit && blow.attacker->buff) blow.attacker->buff->CritUpdate(blow.attacker, me.character, hit, false, 0);
  const DamageResult result = BattleUtility::CalculateTheDamage(hit, *me.character, blow.crit);
  blow.damage = result.damage;
  blow.typeHurtAdd = result.typeHurtAdd;
  // The damage calculation can still call a miss. The buffs then receive the calculated amount,
  // but the message shows 0.
  if (result.miss) miss(blow);
  else land(blow, result, lifeBefore, poiseBefore);
}

// An attacker of another type becomes null here, and GetHit drops the hit. The move is read
// through the member hit, so hit must stay declared before move in Blow.
Blow::Blow(const Ref<StageObject>& fromAttack, const HitPayload& data)
    : attacker(cast<BattleStageObject>(fromAttack)),
      hit(data.hit),
      move(hit ? hit->currentMoveInfo : nullptr),
      framesLeft(data.framesLeft),
      positions(data.positions) {}

void HitTaker::bindDamage(const Blow& blow) {
  DamageValue& value = blow.hit->damageValue;
  const Ref<User_skill> skill = skillOfMove(blow.move);
  // A hit without a skill deals Pure damage, whatever type was stored before.
  value.atkType = int(skill ? blow.attacker->attackHurtType() : AttackHurtType::Pure);
  const Ref<User_skill_damage> row = skill ? skill->Damage(value.damageId) : nullptr;
  // Without a row for this damageId, the values already in the hit stay in force.
  if (!row) return;
  value.user_Skill_Damage = row;
  value.UpdateData();
}

void HitTaker::beginPullIn(const Blow& blow) {
  // Cleared first, so that a new hit ends an earlier pull even when it has none of its own.
  me.activePullIn = nullptr;
  const Ref<PullIn>& pull = blow.hit->pullEnemyIn;
  if (!pull || pull->enemyBodyPart == BodyPart::none || pull->characterBodyPart == BodyPart::none) return;
  const Ref<SceneObject> part = me.m_hitBoxesScript ? me.m_hitBoxesScript->GetTransform(pull->enemyBodyPart) : nullptr;
  if (!part) return;
  // The distance is measured between body parts but added to the unit's position, so that the part
  // meets the attacker's, not the unit's origin. With the attacker's part at x = 5, the own part
  // at 3 and the unit at 2.5, the target is 4.5.
  const Vec3 way = blow.attacker->GetPosition(pull->characterBodyPart) - part->position();
  // A copy, because the running values belong to this pull alone and the hit's settings serve
  // other targets too.
  me.activePullIn = make<PullIn>(*pull);
  me.activePullIn->delayTemp = pull->delay;
  me.activePullIn->durationTemp = pull->duration;
  me.activePullIn->directionTemp = {};
  me.activePullIn->startPosition = me.character->position();
  me.activePullIn->position = me.character->position() + way;
  if (!pull->forceStand) return;
  me.character->ForceGrounded();
  // Both ends take the grounded height, which keeps the pull level.
  me.activePullIn->position.y = me.activePullIn->startPosition.y = me.character->position().y;
}

// Gives the buffs of the skill and of the hit without touching life, poise or combos, and without
// shaking the camera.
void HitTaker::takeHelp(const Blow& blow) {
  showHit(blow, false);
  addSkillBuffs(blow);
  for (const int id : blow.hit->damageValue.BuffIds())
    addBuff(blow, skillOfMove(blow.move) ? buffOfSkill(blow.move, id) : make<User_skill_buff>(1, id), SourceType::Hit);
  BattleUtility::AddGrowChangeBuff(blow.attacker, me.character, blow.move, SourceType::Hit, BuffType::Hit);
  spare(blow);
}

void HitTaker::tellBuffsBefore(const Blow& blow) {
  // Written before any buff is told, so that buffs can read the skill type from the hit.
  if (const Ref<User_skill> skill = skillOfMove(blow.move)) blow.hit->buffSkillType = skill->Type();
  const Ref<BuffController> his = blow.attacker->buff, own = me.character->buff;
  if (his) his->BeforeHitDataUpdate();
  own->BeforeHitDataUpdate();
  if (his) his->BeforeHitUpdate(blow.attacker, me.character, *blow.hit);
  own->BeforeHurtUpdate(blow.attacker, me.character, *blow.hit);
}

void HitTaker::tellBuffsAfter(Blow& blow, float amount) {
  if (blow.attacker->buff) blow.attacker->buff->AfterHitUpdate(blow.attacker, me.character, *blow.hit, blow.dead, amount);
  if (me.character->buff) me.character->buff->HurtUpdate(blow.attacker, me.character, *blow.hit, blow.dead, amount);
  // Only the flag is set here. land starts the death afterwards, once both sides have been told.
  if (blow.dead) me.dying.isDead(true);
}

void HitTaker::miss(Blow& blow) {
  tellBuffsAfter(blow, blow.damage);
  postHitInfo(blow, true);
}

// --- a hit that lands

void HitTaker::land(Blow& blow, const DamageResult& result, float lifeBefore, float poiseBefore) {
  Hit& hit = *blow.hit;
  const Ref<CharacterInfo> info = me.characterInfo(), attackers = blow.attacker->characterInfo;
  hit.currentDamageOnHit = blow.immune ? 0 : result.damage;
  // wearPoise must run before interrupt, which needs both its result and the armorBreaker mark it
  // may set. showHit follows them because either may replace the effect.
  const bool poiseLeft = wearPoise(blow, result, poiseBefore);
  interrupt(blow, poiseLeft);
  showHit(blow);
  takeDamage(blow, lifeBefore);

  // Read before tellBuffsAfter, which sets the same flag for an ordinary kill.
  const bool killedMeanwhile = me.isDead();  // something that this hit has triggered killed the fighter: the death has begun already
  tellBuffsAfter(blow, blow.lifeLost);
  hit.reduceHp += blow.lifeLost;
  info->lastDamageValue = blow.damage;
  if (attackers) OnHurt(attackers, info);
  if (const auto fighter = cast<Character>(blow.attacker); fighter && fighter->controlsScript())
    fighter->controlsScript()->hits.OnHit(attackers, info);
  spare(blow);
  // Also stops if a step above has changed the dead flag, so that the flag and blow.dead no longer
  // agree: the fighter was killed or saved in between.
  if (killedMeanwhile || me.isDead() != blow.dead || !me.characterInfo()) return;

  // A move with hitAnimationOverride keeps playing through the hit. If the hit kills, the death
  // begins directly, without a hit reaction.
  const bool keepsClip = !MoveInfo::IsInCancelableFrame(me.moves.currentMove) && me.moves.currentMove->hitAnimationOverride;
  if (keepsClip && blow.dead) me.dying.begin(blow.attacker, false);
  // A living fighter reacts only when it has neither armor nor poise left. If react returns false,
  // the hit pause is skipped too.
  if (!keepsClip && (blow.dead || (!blow.armored && !poiseLeft)) && !react(blow)) return;
  stopHit(blow);
}

bool HitTaker::wearPoise(Blow& blow, const DamageResult& result, float poiseBefore) {
  CharacterInfo& info = *me.characterInfo();
  Hit& hit = *blow.hit;
  if (!isUnbreakable()) {
    if (!hasBuffArmor(hit) && blow.attacker->buff && blow.attacker->buff->breakArmor) hit.armorBreaker = true;
    // A negative hitRecover means that the result names no wear, so the attacker's own value is
    // used. With 30 poise, a wear of 12 leaves 18, while a wear of 30 leaves 0 and counts as
    // broken.
    const int wear = result.hitRecover < 0 ? blow.attacker->hitRecoverAttack() : result.hitRecover;
    info.currentHitRecover(hit.armorBreaker ? 0 : info.currentHitRecover() - float(wear));
  }
  me.character->RedShine();
  const bool poiseLeft = info.currentHitRecover() > 0;
  // Only the hit that takes poise from above zero to zero or below shows the breaker effect. Later
  // hits fall back to the unit's own hit effect, if it uses one.
  if (poiseBefore > 0 && !poiseLeft && info.useHitRecoverBreakerEffect) {
    blow.effect = info.hitRecoverBreakerEffect;
    blow.overridesEffect = false;
  } else if (info.userHitEffect) blow.effect = info.hitEffect;
  return poiseLeft;
}

void HitTaker::interrupt(Blow& blow, bool poiseLeft) {
  // Past this line the current move is used unchecked, so IsInCancelableFrame has to return true
  // when there is no move.
  if (MoveInfo::IsInCancelableFrame(me.moves.currentMove)) return;
  if (!blow.hit->armorBreaker) {
    ArmorOptions& armor = me.moves.currentMove->armorOptions;
    const bool byBuff = !isUnbreakable() && hasBuffArmor(*blow.hit);
    // Buff armor comes first and uses up no charge of the move. With hitAbsorption at 2, two hits
    // within the armored frames are absorbed and the third is not.
    const bool absorbs = !byBuff && armor.hitAbsorption >= 1 && armor.holds(me.moves.currentMove->currentFrame);
    if (absorbs) --armor.hitAbsorption;
    if (armor.overrideHitEffects && (byBuff || (absorbs && !poiseLeft))) blow.effect = armor.hitEffects;
    blow.armored |= absorbs;
  }
  if (poiseLeft || blow.armored || me.moves.currentMove->hitAnimationOverride) return;
  const CounterHitOptions& counter = FightHub::config->counterHitOptions;
  // A counter hit lengthens the stun: a hitStunIncrease of 50 gives a factor of 1.5.
  if (counter.counts(me.moves.currentMove->currentFrameData)) blow.stunFactor = 1 + counter.hitStunIncrease * 0.01f;
  // The stored move is dropped as well, so that it cannot follow the one being killed.
  me.moves.SetStoredMove(nullptr);
  me.moves.KillCurrentMove();
}

void HitTaker::showHit(const Blow& blow, bool mayShake) {
  if (!blow.effect) return;
  BattleUtility::CreateHitEffect(blow.attacker, me.character, *blow.hit, blow.positions, *blow.effect, blow.overridesEffect);
  BattleUtility::PlayHitEffectSound(*blow.effect, &me.object());
  if (mayShake && blow.effect->shakeCameraOnHit)
    BattleUtility::HitEffectShakeCamera(blow.attacker, me.character, *blow.effect, me.object());
}

void HitTaker::takeDamage(Blow& blow, float lifeBefore) {
  const Hit& hit = *blow.hit;
  const bool resisted = blow.typeHurtAdd < 0;
  // The minimum applies only if the target neither resists nor is immune. With a minDamage of 1, a
  // calculated 0 becomes 1, but stays 0 for a resisting target, which is then reported as immune.
  blow.damage = std::max(hit.currentDamageOnHit, resisted || blow.immune ? 0 : FightHub::config->comboOptions.minDamage);
  blow.immune |= resisted && hit.currentDamageOnHit == 0;
  // OnChangeBuffHp gets this copy, so combos, score and messages keep the damage as calculated.
  // lifeLost is measured from the life itself instead.
  float applied = blow.damage;
  OnChangeBuffHp(me.character, applied);
  countCombos(blow, blow.move && blow.move->isSkill());
  blow.dead = DamageMe(applied, hit.doesntKill);
  blow.lifeLost = lifeBefore - me.character->currentLifePoints();
  if (blow.dead) rewardKill(blow, blow.attacker->currentMove());
  addPassiveBuffs(blow);
  FightHub::FireOnCharacterHit(blow.attacker, me.character, blow.immune, kindOfMove(blow.move), blow.damage);
  // A hit of zero damage is reported only if the target was immune.
  if (blow.damage <= 0 && !blow.immune) return;

  if (blow.damage > 0) {
    const Ref<CharacterInfo> info = me.characterInfo();
    if (info && info->characterBattleData && blow.attacker->characterInfo)
      info->characterBattleData->SetHurt(blow.dead, blow.attacker->FightRoleVo());
    if (info) me.AddRage(info->rageOnHurt);
    postHitScore(blow);
    addHitBuffs(blow);
  }
  postHitInfo(blow, false);
  if (!GameInfo::kind().isTeam()) return;
  // In team games the damage is credited to the attacker's leader, if there is one.
  const Ref<BattleStageObject>& credited = blow.attacker->leader ? blow.attacker->leader : blow.attacker;
  if (const Ref<FightDataVo> record = credited->FightRoleVo()) record->maxHurt += toInt(blow.damage);
}

// Returns whether no life is left, which is also true for a unit that had none before. With
// doesntKill, 80 damage against 50 life is cut to 49 and leaves 1; a unit with less than 1 life
// loses nothing.
bool HitTaker::DamageMe(float damage, bool doesntKill) {
  const float life = me.character->currentLifePoints();
  if (life <= 0) return true;
  if (doesntKill && damage >= life) damage = std::max(0.f, life - 1);
  me.character->currentLifePoints(std::max(0.f, life - damage));
  return me.character->currentLifePoints() <= 0;
}

void HitTaker::countCombos(const Blow& blow, bool ofSkill) {
  comboDamage += blow.damage;
  comboHitDamage = blow.damage;
  ++comboHits;
  lastComboHitTime = resetComboHitTime;
  // The mark on the hit lets a plain attack raise the attacker's combo once, however many units it
  // strikes, while a skill counts each of them. Striking three units adds 1 or 3. The target's own
  // counters above rise either way.
  if (std::exchange(blow.hit->isSetCombo, true) && !ofSkill) return;
  blow.attacker->comboAttack(blow.attacker->comboAttack() + 1);
  if (blow.attacker->buff) blow.attacker->buff->ComboUpdate(blow.attacker, me.character);
  FightHub::FireCombo(blow.attacker, blow.attacker->comboAttack());
}

// Takes the attacker's move at the moment of the kill, which need not be the one that made the
// hit. Without a move there is no reward.
void HitTaker::rewardKill(const Blow& blow, const Ref<MoveInfo>& move) {
  if (!move) return;
  blow.attacker->AddGauge(nullptr, blow.attacker->GetMoveGaugeKill(float(move->gaugeGainOnKill)));
  blow.attacker->AddRage(float(move->rageOnKill));
}

// --- buffs from a hit

void HitTaker::addBuff(const Blow& blow, const Ref<User_skill_buff>& buff, SourceType source, bool isCheckUpGrade) {
  // Accepts a null buff, so callers can pass on a lookup result unchecked.
  if (!buff || !me.character->buff) return;
  me.character->buff->AddBuff(blow.attacker, int(kindOfMove(blow.move)), source, buff, blow.attacker->FightRoleVo(), isCheckUpGrade);
}

// These buffs come from the struck unit's own record, though the attacker is passed as their
// source. They are added even when the hit does no damage, unlike those in addHitBuffs.
void HitTaker::addPassiveBuffs(const Blow& blow) {
  constexpr int whenHurt = 4;
  const Ref<FightDataVo> record = me.character->FightRoleVo();
  if (!record) return;
  for (const Ref<User_skill_buff>& buff : record->passiveBuffs)
    if (buff->BaseSkillBuff() && buff->BaseSkillBuff()->trigger == whenHurt) addBuff(blow, buff, SourceType::Passive);
}

void HitTaker::addSkillBuffs(const Blow& blow) {
  const Ref<FightDataVo> record = blow.attacker->FightRoleVo();
  if (!record || !blow.move) return;
  for (const Ref<User_skill_buff>& buff : record->GetSkillBuffs(blow.move->CurrentDataID1())) addBuff(blow, buff, SourceType::Hit);
}

void HitTaker::addHitBuffs(const Blow& blow) {
  const DamageValue& value = blow.hit->damageValue;
  // With a damage row the buffs come from the move's skill and are checked for an upgrade. Without
  // one they are built from the bare id and marked as SourceType::Skill.
  for (const int id : value.BuffIds())
    if (value.user_Skill_Damage) addBuff(blow, buffOfSkill(blow.move, id), SourceType::Hit, true);
    else addBuff(blow, make<User_skill_buff>(1, id), SourceType::Skill);
  addSkillBuffs(blow);
  BattleUtility::AddGrowChangeBuff(blow.attacker, me.character, blow.move, SourceType::Hit, BuffType::Hit);
}

// --- messages about a hit

void HitTaker::postHitScore(const Blow& blow) {
  // One hit scores once, even if it strikes several units.
  if (std::exchange(blow.hit->isSetHitScore, true)) return;
  const Ref<User_skill> skill = skillOfMove(blow.move);
  const auto told = make<HitScoreMessage>();
  told->attacker = blow.attacker;
  told->skillType = skill ? skill->Type() : 0;
  messages.send(ConstUtility::MESSAGEHITSCORE, told);
}

void HitTaker::postHitInfo(const Blow& blow, bool missed) {
  const Ref<SceneObject> numberPlace = me.m_hitBoxesScript ? me.m_hitBoxesScript->GetTransform(blow.numberPart) : nullptr;
  const auto told = make<HitInfoMessage>();
  told->obj = blow.attacker;
  told->hurtObj = me.character;
  told->hurt = missed ? 0 : toInt(blow.damage);
  told->lost = blow.lifeLost;
  told->typeHurtAdd = blow.typeHurtAdd;
  told->miss = missed;
  told->crit = blow.crit && !blow.immune;
  told->isImmunity = blow.immune;
  // Without a body part to show the number at, the second hit position is used, so the payload
  // must carry at least two.
  told->position = numberPlace ? numberPlace->position() : blow.positions[1];
  told->numberType = HitInfoMessage::typeOfAttack(blow.hit->damageValue.atkType);
  messages.send(ConstUtility::MESSAGEHITINFO, told);
}

// --- pause until the next hit

static float spacingOf(const Hit& hit) { return BattleUtility::GetSpaceBetweenHits(hit.spaceBetweenHits, hit.customSpaceBetweenHits); }

// Called for helpful and landed hits but not for misses, and does nothing when the hit has no
// hitGameObjectInfo.
void HitTaker::spare(const Blow& blow) {
  if (blow.hit->hitGameObjectInfo) blow.hit->hitGameObjectInfo->spare(*blow.hit, me.character, spacingOf(*blow.hit));
}

void HitTaker::stopHit(const Blow& blow) {
  if (!me.m_hitBoxesScript || !DelayActionManager::IsValid()) return;
  // A spacing of 0.2 with a spacingBase of 1.5 resets the hit after 0.3 seconds. Without an effect
  // the wait is a single deltaTime.
  const float seconds = blow.effect ? spacingOf(*blow.hit) * blow.effect->spacingBase() : me.deltaTime;
  DelayActionManager::I()->DelayAction({me.m_hitBoxesScript.get(), &HitBoxesScript::ResetHit}, seconds);
}

// Relies on the order of HitStrengh: values after Crumple have no options here, and both getters
// below then return 0.
static Ref<HitTypeOptions> pauseOf(HitStrengh strength) {
  return strength <= HitStrengh::Crumple ? FightHub::config->hitOptions.of(strength) : nullptr;
}
float HitTaker::GetHitAnimationSpeed(HitStrengh strength) const { return pauseOf(strength) ? pauseOf(strength)->animationSpeed : 0; }
float HitTaker::GetHitFreezingTime(HitStrengh strength) const { return pauseOf(strength) ? pauseOf(strength)->freezingTime : 0; }

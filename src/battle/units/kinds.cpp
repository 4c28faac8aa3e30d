/*
 * Sets up each kind of fighter by replacing single steps of Character. Initialize runs the base
 * first and then a virtual data step, which derived kinds replace. An enemy can also get a sensor
 * around its torso for hits on contact.
 */
#include "battle/units/kinds.h"

#include "battle/fighter/ControlsScript.h"
#include "battle/hits/HitBoxAttackTrigger.h"
#include "battle/hits/triggers.h"
#include "battle/records/CharacterInfo.h"
#include "engine/scene/layers.h"
#include "services/ConstUtility.h"

DESCRIBE("M.Battle.Player", Player, Character);
DESCRIBE("M.Battle.Enemy", Enemy, Character, showBloodInfo);
DESCRIBE("M.Battle.LieutenantGeneral", LieutenantGeneral, Enemy);
DESCRIBE("M.Battle.Boss", Boss, Enemy);
DESCRIBE("M.Battle.Summoner", Summoner, Character);

static void allowCinematics(CharacterInfo& info, bool allowed) {
  info.canUseAlterSceneBackGround = info.canUseSlowMotionEffect = info.canUseCinematicOptions = allowed;
}

static void tagAsEnemy(SceneObject& unit) {
  if (unit.tag.empty() || unit.tag == ConstUtility::TagUntagged) unit.tag = ConstUtility::TagEnemy;
}

void Player::Initialize() {
  Character::Initialize();
  InitPlayerData();
}

// A value set earlier is kept; true is only the default.
void Player::InitPlayerData() { m_isPlayer = m_isPlayer.value_or(true); }

void Player::WhiteShine() {
  Character::WhiteShine();
  if (stageObjectTag() == StageObjectTag::Player) flashMesh(false);
}

void Player::RedShine() {
  // Unlike WhiteShine, the base's flash is for opponents only, so a unit tagged Player gets just
  // the mesh flash.
  if (stageObjectTag() == StageObjectTag::Opponent) Character::RedShine();
  if (stageObjectTag() == StageObjectTag::Player) flashMesh(true);
}

void Player::StopAI() {
  Character::StopAI();
  stopNavigation();
}

void Enemy::Initialize() {
  Character::Initialize();
  InitEnemyData();
  controlsScript()->ResetData(false);
}

void Enemy::InitEnemyData() {
  m_isEnemy = m_isEnemy.value_or(true);
  const bool hostile = object().tag == ConstUtility::TagBoss || object().tag == ConstUtility::TagEnemy;
  // A unit that already has triggers gets no second one when it is set up again.
  if (!hostile || !hitBoxAttackTriggers.empty()) return;
  if (const Ref<SceneObject> torso = GetTransform(BodyPart::upperTorso)) CreateHitBoxAttackTrigger(torso->getBelow<HurtTrigger>());
}

void Enemy::CreateHitBoxAttackTrigger(const Ref<HurtTrigger>& hurtTrigger) {
  if (!hurtTrigger) return;
  SceneObject& body = hurtTrigger->object();
  // Made inactive and switched on last, so that it has its layer, shape and data before it can
  // touch anything. It shares the body's parent, which is why copying `local` below puts it
  // exactly over the body.
  const Ref<SceneObject> sensor = create("HitBoxAttackTrigger", body.parent(), false);
  const Ref<HitBoxAttackTrigger> trigger = sensor->add<HitBoxAttackTrigger>();
  layers::read(ConstUtility::LayerHit, sensor->layer);
  shapeTrigger(*sensor, *hurtTrigger->hitBox);
  sensor->local = body.local;
  trigger->SetData(this, &body);
  sensor->setActive(true);
}

void Enemy::InitCharacterInfo() {
  Character::InitCharacterInfo();
  allowCinematics(*characterInfo, false);
}

void Enemy::InitBloodInfo() {
  if (showBloodInfo) Character::InitBloodInfo();
}

// Replaces the step of Enemy without calling it, so no contact trigger is made here. A tag that
// was already given stays.
void LieutenantGeneral::InitEnemyData() { tagAsEnemy(object()); }

void Boss::InitEnemyData() { tagAsEnemy(object()); }

void Boss::InitCharacterInfo() {
  // The order matters: Enemy forbids the cinematics, and the next line allows them again.
  Enemy::InitCharacterInfo();
  allowCinematics(*characterInfo, true);
}

void Boss::WhiteShine() {
  Character::WhiteShine();
  flashMesh(false);
}

void Boss::RedShine() {
  Character::RedShine();
  flashMesh(true);
}

void Summoner::InitCharacterInfo() {
  Character::InitCharacterInfo();
  allowCinematics(*characterInfo, false);
}

/*
 * Rolls an orb along `force`, turns it at contacts and ends it by a hit or by time. InitEnemyData
 * sets the first push and starts KillOrb; from then on onFixed moves the orb while contacts
 * reverse or reset its force. IsTrigger is the latch that the paths share: the first GetHit sets
 * it, after which heroes no longer kick the orb, KillOrb gives up, and BallBoom leads to vanish().
 */
#include "battle/units/BallZhu.h"

#include "battle/fighter/ControlsScript.h"
#include "battle/hits/moves.h"
#include "battle/movement/PhysicsScript.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/space.h"
#include "engine/core/space.h"
#include "engine/scene/layers.h"
#include "engine/world/camera.h"
#include "engine/world/material.h"
#include "framework/TimeManager.h"
#include "services/ConstUtility.h"

DESCRIBE("M.Battle.BallZhu", BallZhu, Enemy, meshRender, _force, skillMove, attackMove);

void BallZhu::InitEnemyData() {
  Enemy::InitEnemyData();
  isActivated = true;
  stageObjectTag(StageObjectTag::OpponentObstacles);
  IsTrigger = false;
  force = space::forward * _force;
  wait = TimeManager::fixedTimeUnPause();
  run(KillOrb());
}

void BallZhu::onFixed() {
  Enemy::onFixed();
  // A kick clears isMove, and the orb rests until 0.5 s have passed since `wait`. The step that
  // ends the rest does not move it yet: after a kick at 12.0, the step at 12.5 only sets isMove,
  // and the next one pushes.
  if (!isMove) isMove = TimeManager::fixedTimeUnPause() - wait >= 0.5f;
  else if (physicsScript()) physicsScript()->Move(force, false, false);
}

// Compares names, not pointers, because play() starts what InstantiateMove returns and not the
// move it was given. A missing move on either side counts as not playing.
bool BallZhu::plays(const Ref<MoveInfo>& move) const { return move && currentMove() && currentMove()->moveName == move->moveName; }

void BallZhu::play(const Ref<MoveInfo>& move) {
  if (!move) return;
  const Ref<MoveInfo> playing = MoveSetScript::InstantiateMove(currentMove(), move);
  // Without role data or a matching skill the move still plays, only without skill data and damage
  // values from here.
  if (const Ref<SkillData> skill = FightRoleVo() ? FightRoleVo()->skills.find(move->CurrentDataID1()) : nullptr) {
    playing->skillData = skill;
    BattleUtility::ProcessMoveInfoDamageValue(*playing, skill);  // done in advance only for the moves of a move set
  }
  controlsScript()->moves.SetMoveToMove(playing);
  UpdateImmediate(loop.fixedStep);
}

void BallZhu::onTriggerEnter(const Contact& contact) {
  const SceneObject& other = contact.other->object();
  // While the kick or the explosion plays, further touches by a hero are ignored, so one contact
  // cannot restart the kick. The wall test below stands apart from this and also works after a
  // hit.
  if (other.tag == ConstUtility::TagPlayer && !IsTrigger && !plays(skillMove) && !plays(attackMove)) kickedBy(other);
  if (other.layer == layers::index(ConstUtility::LayerWall)) force = -force;
}

void BallZhu::kickedBy(const SceneObject& hero) {
  physicsScript()->Move({}, true, false);
  // Turns a quarter from the camera's view by comparing x: orb at 2 and hero at 5 gives -90; orb
  // at 5 and hero at 2, or both at the same x, gives 90.
  SetRotation(BattleUtility::GetMoveCameraRotation() * Quat::around(space::up, position().x < hero.position().x ? -90 : 90));
  // Drops the minus sign that an earlier wall may have left in `force`.
  force = space::forward * _force;
  play(attackMove);
  isMove = false;
  wait = TimeManager::fixedTimeUnPause();
}

void BallZhu::GetHit(const Ref<StageObject>&, const HitPayload&) {
  // exchange() returns the old value, so only the first hit gets past this line and one explosion
  // is scheduled.
  if (std::exchange(IsTrigger, true)) return;
  stageObjectTag(StageObjectTag::Friend);  // so that it hurts the enemies around it
  after(0.1, &BallZhu::BallBoom);
}

void BallZhu::BallBoom() {
  if (plays(skillMove)) return;
  play(skillMove);
  // Added after play(), so an exit raised while the explosion is being set cannot make the orb
  // vanish early.
  controlsScript()->moves.OnCurrentMoveExit.add(this, [this] { after(0.01, &BallZhu::vanish); });
}

Routine BallZhu::KillOrb() {
  co_await seconds(17);
  // Blinks on a copy of the material, so that the tint changes stay with this orb.
  const Ref<Material> material = meshRender && !meshRender->materials.empty() ? meshRender->materials.front()->copy() : nullptr;
  if (material) meshRender->materials.front() = material;
  const Colour tint = material ? material->GetColor("_TintColor") : Colour();
  // 20 steps of 0.15 s make 3 s, which with the 17 s above gives 20 s. Even steps show the changed
  // tint and odd ones the original, so the last step, 19, ends on the original.
  for (int half = 0; half < 20; ++half) {
    co_await seconds(0.15);
    // Also catches a hit from the first 17 s, as IsTrigger stays set. The end is then left to
    // BallBoom.
    if (IsTrigger) co_return;
    if (material) material->SetColor("_TintColor", half % 2 ? tint : tint.at(0.5f));
  }
  after(0.1, &BallZhu::vanish);
}

/*
 * Carries out a hit against units on the stage, from the choice of targets to the push on the
 * attacker. strikeAll takes the candidates, drops those that mayStrike refuses and passes the rest
 * to strike, which tests contact, turns the forces, delivers the blow and then moves the owner.
 * The shared state is in the hit: its lock list, its turned forces, its disabled flag and its book
 * of strikes per target. A blow can end the battle and clear the hit, so code that runs after
 * GetHit has to test it again before using it.
 */
#include "battle/hits/Striker.h"

#include "battle/buffs/BuffController.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/hits/HitStageObjectInfo.h"
#include "battle/hits/PullIn.h"
#include "battle/hits/placement.h"
#include "battle/hits/strike.h"
#include "battle/hits/triggers.h"
#include "battle/movement/PhysicsScript.h"
#include "battle/objects/BattleStageObject.h"
#include "battle/objects/TagManager.h"
#include "battle/objects/dice.h"
#include "battle/records/Hit.h"
#include "battle/records/MoveInfo.h"

// The new move gains its reference before the old one gives its own up, so holding the same move
// again doesn't let go of it in between. An empty argument just releases the move, which is how
// the destructor uses it.
void HeldMove::hold(const Ref<MoveInfo>& next) {
  if (next) next->AddReferenceCount(1);
  if (const Ref<MoveInfo> before = std::exchange(move, next)) before->TryDestroy(1, false);
}

// --- contact

static bool canStrike(HitConfirmType type, const HitBox& box) {
  if (box.hide || !box.position || box.collisionType == CollisionType::noCollider) return false;
  if (type == HitConfirmType::HelpOrBuff) return true;
  // Throws and throw colliders go only with each other: a Throw needs a throwCollider, and a
  // strike of another type is refused by one. Help and buffs have already passed above with either
  // kind.
  return (box.collisionType == CollisionType::throwCollider) == (type == HitConfirmType::Throw);
}

std::optional<ContactPoints> BattleUtility::TestCollision(const Ref<SceneObject>& center, const Ref<StageObject>& target,
                                                          const Contacts& contacts, HitConfirmType type) {
  if (!contacts.has(target) || !target->isActivated) return {};
  if (!center) {
    logError("TestCollision m_transform is Null");
    return std::nullopt;
  }
  // The contacts can include boxes of several units, so each is matched against the target. The
  // first box that can be struck decides the contact points, and the rest are not looked at.
  for (const auto& [owner, part] : contacts.all()) {
    if (owner != target || !part || !part->hitBox || !canStrike(type, *part->hitBox)) continue;
    if (const Ref<HitBoxesScript> body = target->hitBoxesScript()) body->ResetHit();
    part->hitBox->state = 1;
    const Vec3 from = center->position(), to = part->hitBox->position->position();
    // The order matters, because effects read the points by index: the striking centre, the struck
    // box, then the middle. A centre at x = 0 and a box at x = 2 give a middle at x = 1.
    return ContactPoints{from, to, (from + to) * 0.5f};
  }
  return {};
}

std::optional<ContactPoints> BattleUtility::TestCollision(const Ref<StageObject>& target, const std::vector<Ref<HurtBox>>& hurtBoxes,
                                                          HitConfirmType type) {
  for (const Ref<HurtBox>& box : hurtBoxes) {
    if (!box || !box->isValid || !box->hurtBoxTriggerController) continue;
    if (const auto points = TestCollision(box->position, target, box->hurtBoxTriggerController->hitTargetDict, type)) return points;
  }
  return {};
}

// --- targets

bool Striker::isSpent() {
  // A continuous hit is not used up by counting. For others, a totalAllHits of 3 disables the hit
  // once the book shows 3 strikes. A hit disabled elsewhere also counts as spent.
  if (!hit->continuousHit && hit->hitGameObjectInfo->GetAllHitTimesInfo_Times(*hit) >= hit->totalAllHits) hit->disabled = true;
  return hit->disabled;
}

static bool isConfused(const StageObject& unit) {
  const auto* fighter = dynamic_cast<const BattleStageObject*>(&unit);
  return fighter && fighter->buff && fighter->buff->isChaos;
}

// A locked hit skips the query altogether, so it stays on the same targets even when it touches
// others. A query of the Trigger kind ends early if nothing is touched.
TagMarks Striker::candidates(const IOnTriggerTest& source, const TagMarks* lockedAtLaunch) const {
  if (hit->hitLockTarget) return *hit->hitLockTarget;
  if (lockedAtLaunch && asksLockedTargets(hit->getTargetType)) return *lockedAtLaunch;
  const StageObjects touched = source.hitTargets();
  if (!owner || (touched.empty() && has(hit->getTargetType, GetTargetType::Trigger))) return {};
  const Ref<TagManager> tags = TagManager::I();
  if (!hit->isChaos) return tags->GetHitTargets(owner->m_targetController, &touched, hit->getTargetType);

  // A confused attacker strikes both sides.
  TagMarks anybody = tags->GetHitTargets(owner->m_targetController, &touched, hit->getTargetType);
  const GetTargetType own = hit->getTargetType | GetTargetType::Friend | GetTargetType::NoSelf;
  // The second query can find marks that the first already gave. They are added once, so that a
  // unit isn't in the list for RandomTargets twice.
  for (const Ref<TagMark>& mark : tags->GetHitTargets(owner->m_targetController, &touched, own))
    if (!std::ranges::count(anybody, mark)) anybody.push_back(mark);
  return TagManager::RandomTargets(anybody);
}

// With lockFirstTarget alone, the first struck target ends the round. With lockHitTargets the
// round goes on, and each target struck in it joins the lock list.
bool Striker::stopsAtFirstLock() const { return !hit->lockHitTargets; }

void Striker::strikeAll(const IOnTriggerTest& source, const TagMarks* lockedAtLaunch) {
  if (owner && isConfused(*owner)) hit->isChaos = true;  // for the whole hit, even if the confusion ends before
  // This is a copy, so adding to the hit's lock list inside the loop doesn't disturb the
  // iteration. The confusion flag must be set before this call, which reads it.
  const TagMarks targets = candidates(source, lockedAtLaunch);
  // Decided before the loop, because the first strike creates the list. Tested inside the loop,
  // the condition would turn false after one target and lockHitTargets could not collect the
  // others.
  const bool locks = !hit->hitLockTarget && (hit->lockFirstTarget || hit->lockHitTargets);
  for (const Ref<TagMark>& mark : targets) {
    const Ref<StageObject> target = mark ? mark->owner : nullptr;
    if (!mayStrike(target) || !strike(target)) continue;
    if (!hit) return;  // the blow ended the battle, and the striker with it
    if (locks) (hit->hitLockTarget ? *hit->hitLockTarget : hit->hitLockTarget.emplace()).push_back(mark);
    if (hit->lockHitOwner || std::ranges::count(target->LockHitOwner, Ref<Object>(hit))) target->LockHitOwner[0] = hit;
    if (isSpent() || (locks && stopsAtFirstLock())) return;
  }
}

bool Striker::mayStrike(const Ref<StageObject>& target) const {
  if (!owner || !owner->object().active()) return false;  // the attacker left the field while the projectile flew
  if (!target || target->IsLockHitOwner(hit)) return false;
  const HitStageObjectInfo& book = *hit->hitGameObjectInfo;
  // Unless the hit is continuous, the target needs a currentHits of at least 1 in the book. The
  // line after it also refuses a target that already has a hit entry there.
  if (!hit->continuousHit && book.GetHitTimesInfo(*hit, target).currentHits < 1) return false;
  return !book.GetHitInfo(*hit, target) && target->ValidateHit(hit);
}

// --- the blow

int Striker::framesLeft() const { return move->totalFrames - move->currentFrame; }
Striker::Gains Striker::gains() const { return {float(move->gaugeGainOnHit), float(move->opGaugeGainOnHit), float(move->rageOnHit)}; }

// Returns true on contact, even if the blow ended the battle. The forces are turned first because
// the blow and moveOwner use the results, and the strike is entered in the book only after
// contact.
bool Striker::strike(const Ref<StageObject>& target) {
  const std::optional<ContactPoints> points = contactWith(target);
  if (points) {
    turnForces(*target);
    if (hit->useRandomHitStrength)
      if (const std::vector<int> all = listOf<int>(hit->randomStrength); !all.empty())
        hit->hitStrength = HitStrengh(all[size_t(Dice::below(int(all.size())))]);
    beforeBlow();
    deliver(target, *points);
    if (!hit) return true;
    moveOwner(*target);
    afterBlow(target);
    hit->hitGameObjectInfo->SetHitTimesInfo(*hit, target);
  }
  afterTest(target);
  return points.has_value();
}

// Without a frame the turn is the identity and the forces are taken as world forces. With a frame
// turned 180 degrees about the vertical axis, an applied force of (2, 0, 0) becomes (-2, 0, 0).
void Striker::turnForces(const StageObject& target) {
  const Ref<SceneObject> frame = forceFrame();
  const Quat turn = frame ? frame->world().rotation : Quat();
  hit->realAppliedForce = turn * hit->appliedForce;
  hit->realGroundBouncePushForce = turn * hit->groundBouncePushForce;
  hit->realPushForce = !frame
                           ? hit->pushForce
                           : PhysicsScript::TransformForceDirection(frame, target.m_transform, hit->pushForce, hit->pushForceDirPosOffset,
                                                                    hit->usePushForceDirection, hit->keepPushForceDirY);
}

void Striker::deliver(const Ref<StageObject>& target, const ContactPoints& points) {
  // A test trigger brings no GetHit, gauge or rage from here. Back in strike, it still moves the
  // owner and is counted in the book like any blow.
  if (hit->hitConfirmType == HitConfirmType::TestTrigger) {
    BattleUtility::ProcessTestTrigger(hit, points, owner, target);
    move->hitConfirmOnTestTrigger = true;
    return;
  }
  target->GetHit(Ref(owner), {hit, framesLeft(), points});
  if (!hit) return;
  move->hitConfirmOnStrike = true;
  // A target that dies from the blow yields no gauge or rage to either side, though the strike is
  // already confirmed in the move.
  if (target->IsDied) return;
  const Gains gained = gains();
  owner->AddGauge(nullptr, owner->GetMoveGaugeHit(gained.gauge));
  target->AddGauge(nullptr, target->GetMoveGaugeHurt(gained.targetGauge));
  owner->AddRage(gained.rage);
}

void Striker::moveOwner(StageObject& target) {
  if (const Ref<MoveInfo> playing = hit->pullSelfIn ? owner->currentMove() : nullptr) {
    Ref<PullIn> pull;
    BattleUtility::ProcessPullSelfIn(pull, *hit->pullSelfIn, *owner, true, playing->hashCode, target);
    // The pull stays null if none is possible, and a pull already running on the owner is then
    // left alone. The new one is tied to the hash of the move now playing.
    if (pull) owner->activePullIn(pull);
  }
  // The flag is set on the first pass whatever the settings are. With appliedForceOnce, a hit that
  // strikes three targets resets and pushes its owner for the first one only.
  if (std::exchange(hit->setAppliedForceOnce, true) && hit->appliedForceOnce) return;
  owner->ResetForces(hit->resetPreviousHorizontal, hit->resetPreviousVertical);
  owner->AddForce(hit->realAppliedForce);
}

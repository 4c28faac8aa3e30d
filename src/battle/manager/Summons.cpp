/*
 * Places summoned units near their master and runs the routines that summon them. SetSummonPos()
 * chooses a spot no wall cuts off, then corrects it to the ground and to the navigation area. The
 * routines hang on two owner objects, and StopSummonSoroutie() ends them by dropping both.
 */
#include "battle/manager/Summons.h"

#include "battle/objects/BattleStageObject.h"
#include "engine/core/space.h"
#include "engine/navigation/navigation.h"
#include "engine/physics/physics.h"
#include "engine/scene/loop.h"

// Returns whether the summon could walk this way without meeting a wall.
static bool isWayFree(const BattleStageObject& summon, Vec3 from, Vec3 direction, float distance) {
  const Ref<CapsuleCollider> capsule = summon.object().get<CapsuleCollider>();
  Volume body = capsule ? capsule->volumeAt({from, {}, summon.object().world().scale}) : Volume::sphere(from + space::up, 0);
  // The radius comes from BodyRadius() with or without a capsule, to agree with the spacing in
  // freePlaceBeside().
  body.radius = summon.BodyRadius();
  return !physics::sweep(body, direction, distance, {layers::mask("Wall"), false});
}

static Vec3 freePlaceBeside(const BattleStageObject& master, const BattleStageObject& summon) {
  const float apart = summon.BodyRadius() + master.BodyRadius();
  // Tries twelve directions, beginning with the master's front. With radii 0.5 and 0.7, the sweep
  // starts 0.1 behind the master and is 1.31 long, so it ends 0.01 beyond the spot at 1.2.
  for (int degrees = 0; degrees < 360; degrees += 30) {
    const Vec3 direction = Quat::around(space::up, float(degrees)) * (master.rotation() * space::forward);
    if (isWayFree(summon, master.position() - direction * 0.1f, direction, apart + 0.11f)) return master.position() + direction * apart;
  }
  return master.position();
}

void Summons::SetSummonPos(const Ref<BattleStageObject>& master, const Ref<BattleStageObject>& summon, Vec3& sPos, Quat& sRot,
                           Vec3 wantPos) {
  sPos = {};
  sRot = {};
  if (!master || !summon) return;
  const Vec3 from = master->position();
  // A zero wantPos means no wish, so the world's origin can't be asked for.
  if (space::zero(wantPos)) sPos = freePlaceBeside(*master, *summon);
  else sPos = isWayFree(*summon, from, wantPos - from, space::distance(wantPos, from)) ? wantPos : from;
  // The ray starts 10 above the spot and ends at it, so it can lift the unit onto higher ground
  // but finds none below.
  if (const RayHit ground = physics::raycast(sPos + space::up * 10, space::down, 10, {layers::mask("Ground"), false}))
    sPos.y = ground.point.y + 0.01f;
  sPos = navigation::nearest(sPos, 1).value_or(sPos);
  // Copies just the master's turn about the vertical axis, so a tilted master still gets an
  // upright unit.
  sRot = Quat::euler({0, master->rotation().euler().y, 0});
}

// Starts a routine. Routines of several buffs can run at the same time.
static void runUntilStopped(Ref<Object>& owner, Routine routine) {
  // An owner is made when first needed, and again after a stop, so new routines can start then.
  if (!owner) owner = make<Object>();
  loop.routines.start(owner.get(), std::move(routine));
}
void Summons::InitSummon(Routine routine) { runUntilStopped(IsummonRoutine, std::move(routine)); }
void Summons::Summon(Routine routine) { runUntilStopped(summonsRoutine, std::move(routine)); }
void Summons::StopSummonSoroutie() { IsummonRoutine = summonsRoutine = nullptr; }

/*
 * Moves figures over walkable ground, steered by HorizontaDirection or along the path that the
 * driver holds. AutoMoveToPos fills the driver, and onUpdate takes one step per frame, where
 * steering goes before the path. Both ways end in stepTo, which turns and places the figure and
 * resets stillFor. That timer decides between running and idling, so a figure moved by other code
 * through stepTo is shown running too.
 */
#include "features/town/walk/Town_MoveControl.h"

#include "engine/core/log.h"
#include "engine/core/space.h"
#include "engine/navigation/navigation.h"
#include "engine/scene/loop.h"
#include "engine/world/particles.h"
#include "stage/persons/PersonModel.h"

DESCRIBE("Town_MoveControl", town::Town_MoveControl, void, moveSpeed, StopMove);

namespace town {

constexpr float widestMiss = 12;  // a point further from walkable ground can't be reached

bool Town_NavMeshDriver::SetDestination(Vec3 from, Vec3 to) {
  const std::optional<Vec3> goal = navigation::nearest(to, widestMiss);
  const std::vector<Vec3> way = goal ? navigation::path(from, *goal).corners : std::vector<Vec3>();
  // Stored in reverse, so that the next corner is at the back and pop_back removes it cheaply.
  corners.assign(way.rbegin(), way.rend());
  if (corners.empty()) logInfo("目标点不能到达： " + write(to).dump());
  return IsTargetSet();
}

Vec3 Town_NavMeshDriver::advance(Vec3 from, float distance) {
  while (!corners.empty()) {
    const Vec3 ahead = corners.back() - from;
    // StopDistance shortens only the last leg. With corners 1 and then 2 further on, StopDistance
    // .1 and distance 3, the first leg uses 1 and the last 1.9; both corners are removed, and the
    // .1 that remains is unused.
    const float left = std::max(0.f, ahead.length() - (corners.size() == 1 ? StopDistance : 0));
    from += ahead.unit() * std::min(left, distance);
    if ((distance -= left) < 0) break;
    corners.pop_back();
  }
  return from;
}

Ref<Town_MoveControl> Town_MoveControl::of(const Ref<PersonModel>& model, float speed) {
  const Ref<Town_MoveControl> legs = model->object().getOrAdd<Town_MoveControl>();
  legs->model = model;
  legs->moveSpeed = speed;
  model->object().local.rotation = Quat::euler({pitch, 0, 0});
  return legs;
}

void Town_MoveControl::place(Vec3 at) { object().setPosition(navigation::nearest(at, widestMiss).value_or(at)); }

bool Town_MoveControl::AutoMoveToPos(Vec3 pos, float stopDistance, Callback<> onCompleted) {
  // Also drops the callback of an earlier walk, which then won't run. If no path is found, the
  // figure simply stays where it is.
  StopMove();
  if (!currentAgent.SetDestination(object().position(), pos)) return false;
  currentAgent.StopDistance = stopDistance;
  currentAgent.OnArrivedTarget = std::move(onCompleted);
  return true;
}

void Town_MoveControl::StopMove() {
  currentAgent.ClearTarget();
  HorizontaDirection = {};
}

void Town_MoveControl::face(float towardsX) {
  const float aside = towardsX - object().position().x;
  if (std::abs(aside) < .002f) return;
  // Changes only the sign, which mirrors the figure: -1.5 becomes 1.5 when it turns right. The
  // small dead zone above prevents flips when the target is straight ahead.
  object().local.scale.x = std::copysign(object().local.scale.x, aside);
  model->SetTopProDir();
}

void Town_MoveControl::stepTo(Vec3 at) {
  if (space::distance(at, object().position()) < 1e-4f) return;
  face(at.x);
  object().setPosition(at);
  stillFor = 0;
}

void Town_MoveControl::followWay() {
  stepTo(currentAgent.advance(object().position(), moveSpeed * loop.delta));
  // The callback is taken out before it runs, so it can start another walk with a callback of its
  // own.
  if (!currentAgent.IsTargetSet()) std::exchange(currentAgent.OnArrivedTarget, {})();
}

void Town_MoveControl::showRun(bool on) {
  if (std::exchange(runs, on) == on) return;
  model->SetAction(on ? PersonModel::RUN : PersonModel::IDLE, false, {}, model->career());
  raiseDust(on && !model->isUpRide);
  if (!on) onStopped();
}

void Town_MoveControl::raiseDust(bool on) {
  if (on && !dust) {
    dust = create("Dust", &object())->add<Particles>();
    dust->rate = 14;
    dust->life = .6f;
    dust->speed = .4f;
    dust->spread = 70;
    dust->area = .15f;
    dust->size = .2f;
    dust->endSize = .5f;
    dust->colour = Colour(0xE6D8B4, .6f);
    dust->endColour = Colour(0xE6D8B4, 0);
  }
  if (dust) dust->emitting = on;
}

void Town_MoveControl::onUpdate() {
  constexpr float breath = .08f;  // a shorter halt doesn't show
  if (!model) return;
  if (HorizontaDirection.dot(HorizontaDirection) > 1e-4f) {
    const Vec3 wished = object().position() + HorizontaDirection * (moveSpeed * loop.delta);
    stepTo(navigation::nearest(wished, 1).value_or(object().position()));  // slides along obstacles
  } else if (currentAgent.IsTargetSet()) {
    followWay();
  }
  // Comes after the step, which sets stillFor to 0, and before the time is added. With frames of
  // .03, a halted figure is tested at .03, .06 and .09, so it goes idle in the third frame.
  showRun(stillFor < breath);
  stillFor += loop.delta;
}

}  // namespace town

/*
 * Opens and closes groups of traps and moves them along a path. Enter opens the traps of a
 * controller and starts its TweenPath, which calls CallComplete at its end, to loop or to close
 * the traps. Something that blocks the way pauses the path through onTriggerStay, and onUpdate
 * resumes it later. Controllers that find a TrapManager at their start register with it, so that
 * CloseAllTrap can reach them.
 */
#include "battle/level/TrapController.h"

#include "battle/level/BaseTrap.h"
#include "engine/core/space.h"
#include "engine/physics/physics.h"

DESCRIBE("TweenPath", TweenPath, void, waypoints, duration, onComplete, Play, Pause, Restart, Kill);
DESCRIBE("M.Battle.TrapController", TrapController, void, trapIndex, tweenPath, AutoPlay, CloseOnExit, LoopPath, OverrideUpdate,
         stopPathInterval, limitedObjs, ignoreObjs, Enter, Exit, Close, TrapsOpen, TrapsClose, PathPlay, PathPause, PathRestart, PathKill,
         StickGround);
DESCRIBE("M.Battle.TrapManager", TrapManager, void);

std::optional<Vec3> GetGroundPos(const SceneObject& upright, Vec3 pos) {
  constexpr float reach = 1000;
  const Vec3 up = upright.world().rotation * space::up;
  const RayHit ground = physics::raycast(pos + up * reach, -up, 2 * reach, {layers::mask("Ground"), false});
  return ground ? std::optional(ground.point) : std::nullopt;
}

// --- the path

Vec3 TweenPath::PlaceAt(float part) const {
  // left becomes the distance to cover. With legs of 2 and 6 and a part of .5 it is 4: the first
  // leg uses up 2, and the object stands a third of the way along the second. A leg of length 0 is
  // passed over, so nothing is divided by it.
  float left = 0;
  Vec3 from = *start;
  for (const Vec3 to : waypoints) left += part * space::distance(std::exchange(from, to), to);
  from = *start;
  for (const Vec3 to : waypoints) {
    const float leg = space::distance(from, to);
    if (left < leg) return mix(from, to, left / leg);
    left -= leg;
    from = to;
  }
  return from;
}

void TweenPath::onFixed() {
  if (!playing) return;
  // The first place is fixed at the first step played, so restarts begin there again.
  if (!start) start = object().local.position;
  gone = std::min(duration, gone + loop.fixedStep);
  object().local.position = PlaceAt(gone / duration);
  if (gone < duration) return;
  // Cleared before the event, because a handler may call Restart, which sets it again.
  playing = false;
  onComplete();
}

// --- a group of traps

void TrapController::onStart() {
  if (TrapManager::IsValid()) TrapManager::I()->AddTrapController(this);
  Init();
  if (AutoPlay) Enter();
}

void TrapController::Init() {
  // Enter can come before onStart; the flag keeps CallComplete from being added twice.
  if (std::exchange(isInit, true)) return;
  if (!tweenPath) tweenPath = object().getBelow<TweenPath>();
  if (tweenPath) tweenPath->onComplete.add(this, &TrapController::CallComplete);
  trapList = object().allBelow<BaseTrap>(false);
  for (const Ref<BaseTrap>& trap : trapList) trap->overrideUpdate = OverrideUpdate;
}

void TrapController::onUpdate() {
  std::erase(trapList, nullptr);
  if (OverrideUpdate)
    for (const Ref<BaseTrap>& trap : std::vector(trapList)) trap->DoUpdate(loop.delta);
  // onTriggerStay renews stopPathLastTime while something blocks the path, so the wait counts from
  // the last contact.
  if (!isStopPath || loop.time <= stopPathLastTime + stopPathInterval) return;
  isStopPath = false;
  PathPlay();
}

static bool isPartOf(const SceneObject& part, const std::vector<Ref<SceneObject>>& objects) {
  return std::ranges::any_of(objects, [&](const Ref<SceneObject>& whole) { return whole && part.below(*whole); });
}

void TrapController::onTriggerStay(const Contact& contact) {
  const SceneObject& other = contact.other->object();
  const bool blocks = ignoreObjs.empty() ? limitedObjs.empty() || isPartOf(other, limitedObjs) : !isPartOf(other, ignoreObjs);
  if (!blocks) return;
  stopPathLastTime = loop.time;
  if (!std::exchange(isStopPath, true)) PathPause();
}

void TrapController::Enter() {
  Init();
  TrapsOpen();
  PathPlay();
}

void TrapController::Exit() {
  if (CloseOnExit) TrapsClose();
}

// Killing the path is final: Play has no effect on it afterwards, so a later Enter opens the traps
// but doesn't move them along.
void TrapController::Close() {
  TrapsClose();
  PathKill();
}

void TrapController::TrapsOpen() {
  for (const Ref<BaseTrap>& trap : trapList)
    if (trap) trap->Open();
}

void TrapController::TrapsClose() {
  for (const Ref<BaseTrap>& trap : trapList)
    if (trap) trap->Close();
}

void TrapController::PathPlay() {
  if (tweenPath) tweenPath->Play();
}
void TrapController::PathPause() {
  if (tweenPath) tweenPath->Pause();
}
void TrapController::PathRestart() {
  if (tweenPath) tweenPath->Restart();
}
void TrapController::PathKill() {
  if (tweenPath) tweenPath->Kill();
}

void TrapController::CallComplete() {
  if (!LoopPath) return TrapsClose();
  for (const Ref<BaseTrap>& trap : trapList)
    if (trap) trap->ResetLocalPos();
  PathRestart();
}

// Puts the group and its path on the ground. A point without any ground stays where it is.
void TrapController::StickGround() {
  const auto onGround = [&](Vec3 place) { return GetGroundPos(object(), place).value_or(place); };
  object().setPosition(onGround(object().position()));
  const Ref<TweenPath> path = object().get<TweenPath>();
  if (!path) return;
  // Waypoints are relative to the parent, so its position is added for the search and taken off
  // again. With the parent at (10, 0, 0), the waypoint (2, 5, 0) and ground at height 1, the
  // result is (2, 1, 0).
  const Vec3 origin = object().parent() ? object().parent()->position() : Vec3();
  for (Vec3& waypoint : path->waypoints) waypoint = onGround(origin + waypoint) - origin;
}

// --- all groups of traps

void TrapManager::AddTrapController(const Ref<TrapController>& trap) {
  if (!std::ranges::count(allTrapController, trap)) allTrapController.push_back(trap);
}

void TrapManager::CloseAllTrap() {
  // The copy keeps the loop valid if a group is removed from the list while it closes.
  for (const Ref<TrapController>& trap : std::vector(allTrapController))
    if (trap) trap->Close();
}

/*
 * Steers the battle camera by telling the orbit rig what to follow and by moving the objects it
 * follows. Each late step, onLate places the move target: at rest, along a path to another area,
 * or after the player's drag. Cinematics take the rig over for one owner until that owner, or a
 * call for the current one, resets it. Shakes and the blur run beside this. The answers at the end
 * let code in stage/ ask about the battle.
 */
#include "battle/camera/InGameCameraManager.h"

#include "battle/manager/InGameManager_Base.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/GlobalInfo.h"
#include "battle/records/MoveSetData.h"
#include "battle/records/casts.h"
#include "battle/units/kinds.h"
#include "engine/core/answer.h"
#include "engine/core/space.h"
#include "engine/motion/smooth.h"
#include "engine/motion/tween.h"
#include "engine/scene/messages.h"
#include "framework/DelayActionManager.h"
#include "framework/Extensions.h"
#include "stage/models/HitShine.h"
#include "stage/models/ModelController.h"
#include "stage/sound/SoundManager.h"

DESCRIBE("M.Battle.InGameCameraManager", InGameCameraManager, void, orbitRig, ui_Camera, cinemaTarget, moveArea_left, moveArea_right,
         moveSpeedFinger, moveTargetSpeed, ShakeCamera, NetRPC_ShakeCamera);

// Each source of camera settings has its own order on the rig, so one can be replaced or removed
// without touching the others.
enum CameraOrder { ofMoveSet = 9998, ofFighter = 9999, ofTarget = 10000 };

// --- set-up

void InGameCameraManager::onCreate() {
  if (!CheckInstance()) return;
  show(ui_Camera, false);
  // The limit is applied after the rig's own late update, since that would otherwise move the view
  // out of the room again.
  orbitRig->OnPostLateUpdate.add(this, [this](float, const Ref<BaseCameraRig>&) { stayInRoom(); });
}

// Only the distance along x decides. A null painting counts as unlimited distance, so it is chosen
// only if there is nothing better, and then there is no room.
std::optional<InGameCameraManager::Room> InGameCameraManager::room() const {
  const float here = orbitRig->object().position().x;
  const auto off = [here](const Ref<Visible>& each) { return each ? std::abs(each->object().position().x - here) : smooth::unlimited; };
  const auto nearest = std::ranges::min_element(paintings, {}, off);
  if (nearest == paintings.end() || !*nearest) return {};
  const Vec3 half = (*nearest)->extent();
  // laneEdge can widen the room but not narrow it: a painting with half width 6 and a laneEdge of
  // 8 gives 8. The height comes from the painting alone.
  return Room{(*nearest)->object().position(), {std::max(half.x, laneEdge), half.y}};
}

// Keeps the view within the room, and the lane above the HUD's lower bar, whatever the player's camera options.
void InGameCameraManager::stayInRoom() {
  constexpr float nearestLane = -1.1f, lowerBar = .12f;
  if (const std::optional<Room> seen = room()) orbitRig->StayBefore(seen->middle, seen->half, Vec3{0, 0, nearestLane}, lowerBar);
}

void InGameCameraManager::onEnable() { messages.add("m_37", this, &InGameCameraManager::ShowScaleEffect); }

void InGameCameraManager::onDisable() { messages.remove("m_37", this, &InGameCameraManager::ShowScaleEffect); }

void InGameCameraManager::onStart() {
  cameraFXParent = FindDeepChild(&object(), "FX");
  scaleFxTr = cameraFXParent ? cameraFXParent->child("scaleEffect") : nullptr;
}

// Drops all movement and ownership. The callback for an unfinished area move is discarded without
// being called.
void InGameCameraManager::onReturned() {
  fixedOwner = cinematicOwner = nullptr;
  doCameraTargetMoveTo(false);
  moveFromTargetPos.reset();
  onMoveTargetToAreaCompleted = {};
}

// Without a main camera the plain forward axis is returned, so callers get a usable direction.
Vec3 InGameCameraManager::mainCameraForward() const {
  return mainCamera() ? mainCamera()->object().world().rotation * space::forward : space::forward;
}
Vec3 InGameCameraManager::mainCameraRight() const {
  return mainCamera() ? mainCamera()->object().world().rotation * space::right : space::right;
}

static bool isOnFoot() { return InGameManager_Base::IsValid() && InGameManager_Base::I()->isOnFoot(); }

// Returns where the camera rests: in front of the wagons or, in a fight on foot, at the player's hero.
Vec3 InGameCameraManager::restingPlace() const {
  Vec3 place = original_moveToTargetPos;
  if (isOnFoot()) place.x = InGameManager_Base::I()->player->position().x;
  return place;
}

// During the last blow nothing here moves the target. Otherwise a move to another area goes before
// a drag, and with neither the target is put back at its resting place, provided the rig is in
// User mode. So once a drag has ended, the next late step sends the target home.
void InGameCameraManager::onLate() {
  if (cameraTarget) cameraTarget->cameraForward = mainCameraForward();
  const bool lastBlow = orbitRig->cameraType & OrbitRig::EndKill;
  const bool atRest = !lastBlow && !doMoveTargetToArea() && !dragging && orbitRig->cameraType == OrbitRig::User;
  orbitRig->useAnchorSafeArea = atRest && orbitRig->Anchor != moveTarget;  // wagons stay in view without it
  if (atRest && moveTarget) moveTarget->setPosition(restingPlace());
  if (!lastBlow && doMoveTargetToArea()) moveToArea();
  else if (!lastBlow && dragging) moveDragged();

  if (!orbitRig->Anchor) return SoundManager::SetFollowTarget(nullptr, {}, {}, -1);
  SoundManager::SetFollowTarget(orbitRig->Anchor, space::looking(space::flat(mainCameraForward())), {0, 0, -.5f}, 5);
}

// --- following a target

void InGameCameraManager::SetCameraTarget(const Ref<SceneObject>& target) {
  // cameraTarget is left alone here, so ResetCameraTarget can later return to the fighter. The two
  // overrides are removed because they belong to that fighter.
  orbitRig->SetTarget(target, ofTarget);
  orbitRig->RemoveOverrideSetting(ofFighter);
  orbitRig->RemoveOverrideSetting(ofMoveSet);
}

void InGameCameraManager::SetCameraTarget(const Ref<Character>& target) {
  // Stored before the null check, so that ResetCameraTarget also remembers that there is no
  // fighter.
  cameraTarget = target;
  if (!target) return SetCameraTarget(Ref<SceneObject>());
  orbitRig->SetTarget(&target->object(), ofTarget);
  if (!target->characterInfo) return;
  const auto push = [this](const OrbitRig::Override& setting, int order) {
    // A missing setting removes the entry, or the previous fighter's setting would stay in force
    // for this one.
    setting ? orbitRig->AddOverrideSetting(setting, nullptr, order) : orbitRig->RemoveOverrideSetting(order);
  };
  const Ref<MoveSetScript> moves = target->moveSetScript();
  push(target->characterInfo->overrideaCameraSetting, ofFighter);
  push(moves && moves->moveSetData ? OrbitRig::Override(moves->moveSetData->overrideaCameraSetting) : nullptr, ofMoveSet);
}

void InGameCameraManager::FrameForceToCameraAnchor() {
  orbitRig->FrameForceToCameraAnchor(true);
  // Runs the rig's update at once with a short step, instead of waiting for the next late update.
  orbitRig->RigLateUpdate(.02f);
}

// --- dragged by the player

void InGameCameraManager::SetCameraMoveTarget(const Ref<SceneObject>& target) {
  moveTarget = target;
  moveToTargetPos = original_moveToTargetPos = target->position();
  // Notes where the resting place lies across the view, from 0 at the left to 1 at the right.
  // moveLimit relies on it, so the camera should already frame that place when this is called.
  homeInView = orbitRig->toViewport(moveToTargetPos).x;
  dragging = false;
}

// width is the width of the view in world units.
InGameCameraManager::Reach InGameCameraManager::moveLimit() const {
  const float width = orbitRig->fromViewport({1, 0, 0}).x - orbitRig->fromViewport({}).x, home = original_moveToTargetPos.x;
  if (const std::optional<Room> seen = isOnFoot() ? room() : std::nullopt) {
    // Half the view must fit on either side. With a half room of 10 and a view 12 wide, the middle
    // can move 4 each way; if the view is wider than the room, it can't move at all.
    const float free = std::max(0.f, seen->half.x - width / 2);
    return {seen->middle.x - free, seen->middle.x + free};
  }
  // With home at 0, a view 20 wide and the default percentages of 0 and 50, the reach is 0 to 10.
  Reach reach{home - width * moveArea_left / 100, home + width * moveArea_right / 100};
  if (const Ref<SceneObject> marker = loop.find("rootBg/Plane/Scene_PointRight")) {
    // Expresses the marker's place in widths of the view as seen from home. With home 0 at .25 of
    // the view, a width of 20 and the marker at 30, end is 1.75: the marker is out of view, and
    // the middle may go to 20, where the view's right edge meets it.
    const float end = homeInView + (marker->position().x - home) / width;
    reach.xMax = end > 1 ? marker->position().x - width / 2 : 0;
  }
  return reach;
}

void InGameCameraManager::doCameraTargetMoveTo(bool on) {
  // Stopping makes the current place the goal, so the rest of an unfinished drag is dropped.
  if (!on && moveTarget) moveToTargetPos = moveTarget->position();
  dragging = on;
}

// Ignored while the rig follows something else or an area move is running. It moves only the goal;
// moveDragged brings the target there in the following steps.
void InGameCameraManager::MoveCameraTargetTo(float deltaX) {
  if (orbitRig->currentSetting.target != moveTarget || doMoveTargetToArea()) return;
  dragging = true;
  const Camera& camera = *mainCamera();
  // The goal is shifted on the screen and projected back at its old depth, so it keeps pace with
  // the finger however far away the camera is.
  moveToTargetPos =
      camera.toWorld(camera.toScreen(moveToTargetPos) + Vec2{moveSpeedFinger * deltaX, 0}, camera.toCamera(moveToTargetPos).z);
  const Reach reach = moveLimit();
  float& x = moveToTargetPos.x;
  // Unlike std::clamp, this form stays defined even if xMin is greater than xMax.
  x = x < reach.xMin ? reach.xMin : std::min(x, reach.xMax);
}

void InGameCameraManager::moveDragged() {
  if (!moveTarget || orbitRig->currentSetting.target != moveTarget) return;
  moveTarget->setPosition(smooth::towards(moveTarget->position(), moveToTargetPos, moveTargetSpeed));
  // The easing only approaches the goal, so a tiny remaining distance counts as arrival and ends
  // the drag.
  if (space::distance(moveTarget->position(), moveToTargetPos) <= .0001f) doCameraTargetMoveTo(false);
}

// --- moving to another area

void InGameCameraManager::MoveCameraTargetToArea(Vec3 startPos, Vec3 endPos, float time, Arrived onCompleted) {
  if (!cameraAreaTarget) return;
  // Must come before the new goal is set, because ending a drag overwrites moveToTargetPos.
  doCameraTargetMoveTo(false);
  moveFromTargetPos = startPos;
  moveToTargetPos = endPos;
  moveTargetToAreaTime = time;
  moveTargetToAreaTime_current = 0;
  onMoveTargetToAreaCompleted = std::move(onCompleted);
}

void InGameCameraManager::moveToArea() {
  if (!cameraAreaTarget) return;
  moveTargetToAreaTime_current += loop.delta;
  // After .5 of 2 seconds the part is .25. A time of 0 or less arrives in the first step, which
  // also avoids a division by zero.
  const float part = moveTargetToAreaTime > 0 ? std::min(moveTargetToAreaTime_current / moveTargetToAreaTime, 1.f) : 1;
  cameraAreaTarget->setPosition(mix(*moveFromTargetPos, moveToTargetPos, part));
  if (part < 1) return;
  // The move is marked as over, and the callback taken out, before the callback runs, so it can
  // start the next move itself.
  moveFromTargetPos.reset();
  std::exchange(onMoveTargetToAreaCompleted, {})(this, cameraAreaTarget);
}

// --- cinematics

// If the player has a hero in the battle, only this hero and bosses may move the camera.
static bool mayMoveCamera(const Ref<StageObject>& who) {
  // Needs a valid battle manager; MoveCameraToLocation checks that first.
  return !InGameManager_Base::I()->player || (who && (who->stageObjectTag() == StageObjectTag::Player || who->object().tag == "Boss"));
}

// Takes a copy of the setting and points it at the target, but always with the player's own camera
// angles, whatever angles the setting holds.
CameraSettingProperty InGameCameraManager::aimed(CameraSettingProperty setting, const Ref<SceneObject>& target) const {
  setting.target = target;
  setting.cameraEulerAngles = orbitRig->userSetting.cameraEulerAngles;
  return setting;
}

// Returns false and changes nothing if there is no battle, the sender may not move the camera, or
// another owner holds it. The current owner may call again to replace its own movement.
bool InGameCameraManager::MoveCameraToLocation(const Ref<Object>& send, const Ref<SceneObject>& owner, int movementOwner,
                                               const Ref<SceneObject>& target, const CameraMovement& movement) {
  if (!InGameManager_Base::IsValid() || !mayMoveCamera(cast<StageObject>(send)) || (cinematicOwner && cinematicOwner != owner))
    return false;
  cinematicMovement = movementOwner;
  cinematicOwner = owner;
  overrideUserSetting = movement.overrideUserSetting;
  // Cleared first, so the fade-out of an earlier movement can't carry over. Without a smooth
  // fade-out it stays empty, and the reset snaps back.
  fadeOutTransitionInfo.reset();
  if (movement.useSmoothFadeOut)
    fadeOutTransitionInfo = movement.fadeOutTransitionInfo ? *movement.fadeOutTransitionInfo : TransitionInfo();

  OrbitRig& rig = *orbitRig;
  if (movement.useInitialSetting && movement.initialSetting) {
    // Starts from the current view and takes only the flagged fields, so the initial setting can
    // change part of it. The smoothing values then come from the player's settings again.
    CameraSettingProperty first = rig.currentSetting;
    first.takeFlagged(*movement.initialSetting);
    rig.CinematicFadeInUpdate(aimed(first, target));
    static_cast<CameraSmoothing&>(rig.targetSetting) = rig.userSetting;
    rig.targetSetting.useITweenPosition = rig.userSetting.useITweenPosition;
    rig.targetSetting.useITweenEulerAngles = rig.userSetting.useITweenEulerAngles;
  }
  const CameraSettingProperty goal = aimed(movement.targetSetting ? *movement.targetSetting : rig.userSetting, target);
  // A tween is used as soon as one of the four smoothings is both overridden and set to tween. It
  // runs from the current setting to the goal and needs a target to compute its positions.
  const bool tweened = (goal.overrideFieldOfViewSmooth && goal.useFieldOfViewITween) || (goal.overrideMoveSmooth && goal.useMoveITween) ||
                       (goal.overrideTurnSmooth && goal.useTurnITween) || (goal.overrideAnchorFollowSmooth && goal.useAnchorFollowITween);
  if (tweened && target) {
    rig.iTweenSetting.ResetTime();
    rig.iTweenSetting.fromeSetting = rig.currentSetting;
    rig.iTweenSetting.toSetting = goal;
    rig.iTweenSetting.CalculateCameraPosition(target->position());
    rig.iTweenSetting.CalculateanchorFollowPosition(target->position());
  }
  rig.cinematicSetting = goal;
  rig.ResetRefVelocity();
  rig.cameraType = OrbitRig::Cinematic;
  return true;
}

bool InGameCameraManager::ResetCameraCinematic(const Ref<SceneObject>& owner) {
  // An owner that has been destroyed reads as null but is gone(), so its cinematic can still be
  // ended. With no owner at all there is nothing to reset.
  if (!InGameManager_Base::IsValid() || (!cinematicOwner && !cinematicOwner.gone()) || owner != cinematicOwner) return false;
  cinematicMovement = fixedMovement = 0;
  // The overload without arguments passes cinematicOwner itself by reference, so owner is null
  // from here on and must not be read.
  cinematicOwner = fixedOwner = nullptr;
  OrbitRig& rig = *orbitRig;
  rig.cameraType = OrbitRig::User;
  // Only a movement that asked to override the player's settings changes the angles, and the
  // exchange makes this happen once.
  if (std::exchange(overrideUserSetting, false)) rig.userSetting.cameraEulerAngles = rig.OverrideUserSettingEulerAngles();
  if (!fadeOutTransitionInfo) {
    rig.FrameForceToCameraAnchor(true);
    return true;
  }
  rig.transitionInfo = *fadeOutTransitionInfo;
  if (rig.transitionInfo.tweened()) rig.iTweenSetting.ResetTime();
  return true;
}

// --- shakes, and the blur for skills

void InGameCameraManager::ShakeCamera(ShakeType shakeType, float shakeDensity, float time) {
  // A density of 0 or less stops every type of shake, even the presets, which don't use its value
  // otherwise.
  if (shakeType == ShakeType::None || shakeDensity <= 0 || m_CameraShaking || !mainCamera()) return;
  struct Shake {
    float seconds, strength;
  };
  static constexpr Shake presets[] = {{.1f, .1f}, {.15f, .4f}, {.1f, .1f}, {.15f, .4f}, {.05f, .06f}, {.1f, .2f}};
  // Other takes the caller's time and twice the density: .3 gives a strength of .6. The remaining
  // types use their own number as index into the presets, and a number beyond the table gives a
  // shake of no length.
  const Shake chosen = shakeType == ShakeType::Other            ? Shake{time, 2 * shakeDensity}
                       : size_t(shakeType) < std::size(presets) ? presets[size_t(shakeType)]
                                                                : Shake{0, 2};
  // The camera's parent is shaken, not the camera. Its local position is set to zero at the end,
  // so it must not hold an offset of its own.
  const Ref<SceneObject> holder = mainCamera()->object().parent();
  m_CameraShaking = true;
  shake(holder, {chosen.strength, chosen.strength, 0}, chosen.seconds, {.id = "itweenShakeCamera"})->onComplete.add(this, [this, holder] {
    m_CameraShaking = false;
    holder->local.position = {};
  });
}

void InGameCameraManager::NetRPC_ShakeCamera(Vec3 position, float distance, ShakeType shakeType, float shakeDensity, float time) {
  // The distance is measured from the rig, and a shake exactly at the limit is left out.
  if (space::distance(position, orbitRig->object().position()) < distance) ShakeCamera(shakeType, shakeDensity, time);
}

void InGameCameraManager::ShowScaleEffect(const Message& message) { Blur(as<float>(message.data.json[0])); }

void InGameCameraManager::Blur(float seconds) {
  // Without the manager nothing could hide the blur again, so it isn't shown.
  if (!DelayActionManager::IsValid()) return;
  show(scaleFxTr, true);
  // Drops the pending end of an earlier blur, which would cut this one short: 2 seconds, followed
  // one second later by 3, end at second 4.
  DelayActionManager::I()->RemoveDelayAction(DelayedActionType::ScaleFx, true);
  DelayActionManager::I()->DelayAction(DelayedActionType::ScaleFx, {this, &InGameCameraManager::DealyCloseScaleEffect}, seconds, true);
}

// --- answers to questions of stage/

static Ref<InGameCameraManager> shownCamera() {
  // A disabled camera counts as none, so the answers below fall back to their defaults.
  return InGameCameraManager::IsValid() && InGameCameraManager::I()->running() ? InGameCameraManager::I() : nullptr;
}
static Ref<Player> fightingPlayer() { return InGameManager_Base::IsValid() ? InGameManager_Base::I()->player : nullptr; }

static rigs::WallTest testCameraWalls(Vec3 from, Vec3& to, Vec3& anchor) {
  rigs::WallTest test;
  // The wall is examined only if the first check on the camera's place succeeds; otherwise the
  // result keeps its initial values. to and anchor are references, passed on so that the caller
  // sees changes to them.
  if (InGameManager_Base::IsValid() && InGameManager_Base::I()->rooms.CheckCameraOutWall(from))
    test.entered = InGameManager_Base::I()->rooms.CheckCameraByWall(from, to, test.changeWall, test.lockActorPos, anchor);
  return test;
}

static std::optional<HitShineSettings> shineOfBattle() {
  // Without a fight configuration there are no settings to give.
  if (!FightHub::config) return {};
  const HitOptions& options = FightHub::config->hitOptions;
  HitShineSettings settings{options.hitShineShader, {}, options.hitShinePropertyCurve, options.hitShineCurveTime};
  for (const HitShineEffectSettings& each : options.hitShineEffSettings)
    settings.tints.push_back(
        {each.hitShineProperty, each.hitShineWhiteColor, each.hitShineRedColor, each.useCurve, each.useAlphCurve, each.isAdd});
  return settings;
}

// Each answer looks up the battle when it is asked, not when this table is built, so it also works
// before and after a battle. Outside one, every position counts as inside the area.
static const Answer stageIsAnswered[]{
    {battleCameraForward, [] { return shownCamera() ? shownCamera()->mainCameraForward() : space::forward; }},
    {battleHitShine, shineOfBattle},
    {rigs::ofBattle, [] { return shownCamera() ? shownCamera()->orbitRig : nullptr; }},
    {rigs::battlePlayer, []() -> Ref<SceneObject> { return fightingPlayer() ? &fightingPlayer()->object() : nullptr; }},
    {rigs::lockTarget,
     []() -> Ref<SceneObject> {
       // Only the first locked target is reported; an empty list or a null first entry gives null.
       const auto locked = fightingPlayer() ? fightingPlayer()->GetCurrentLockTarget() : std::vector<Ref<StageObject>>();
       return !locked.empty() && locked[0] ? &locked[0]->object() : nullptr;
     }},
    {rigs::inArea,
     [](Vec3& position) { return !InGameManager_Base::IsValid() || InGameManager_Base::I()->rooms.IsInAreaLimitPosition(position); }},
    {rigs::byWall, testCameraWalls},
};

/*
 * Drives an Animator from a table of named clips and keeps the playing entry in step with it.
 * Play() picks a state, cross-fades to it, resets the entry that leaves and makes the new one
 * current. After that, UpdateAnimatorData() reads the animator's position, either when the
 * animator reports a move or from DoFixedUpdate(), and turns it into seconds, frames and finished
 * passes. Speeds are stored in the entries, and only the current one's reaches the animator.
 * DoAwake() has to come first, as it gives this driver its own default entry, so the methods that
 * depend on it call it themselves.
 */
#include "stage/models/MecanimControl.h"

#include "assets/LoadManager.h"
#include "engine/core/log.h"
#include "engine/world/skeleton.h"
#include "stage/models/ModelController.h"

DESCRIBE("M.AnimationData", AnimationData, void, clip, clipName, speed, transitionDuration, wrapMode, applyRootMotion, length,
         originalSpeed, stateName);
DESCRIBE("M.MecanimControl", MecanimControl, void, defaultAnimation, alwaysPlay, applyRootMotion, overrideAnimatorUpdate,
         defaultTransitionDuration, defaultWrapMode, animator, useSpine, skeletonMecanim, useMC_Controller, SetSpineSkin, SetFreezeSpeed);

// The controller's states are State0 to State4.
static constexpr int slotCount = 5;
static constexpr float lengthWithoutClip = .1f;

void AnimationData::setSeconds(float seconds) {
  secondsPlayed = seconds;
  // Half a second at a frame rate of 30 is tick 15. Without a clip there is no rate, so tick and
  // frame are 0.
  currentTick = clip ? seconds * clip->frameRate : 0;
  currentFrame = toInt(currentTick);
}

// --- life cycle

void MecanimControl::DoAwake() {
  // The flag is set before the work, because SetDefaultClip() and SetDefaultState() below come
  // back here through setDefault().
  if (std::exchange(isDoAwake, true)) return;
  defaultAnimation = make<AnimationData>(*defaultAnimation);  // otherwise all copies of the template would share it
  currentAnimationData = defaultAnimation;
  if (!animator) animator = object().get<Animator>();
  if (useSpine && !skeletonMecanim) skeletonMecanim = object().get<Skeleton>();
  if (skeletonMecanim) skeletonMecanim->applyRootMotion = applyRootMotion;
  if (!animator) return;
  animator->onMoved.add(this, &MecanimControl::animatorMoved);
  // State0 stands for the whole set of slots: if the animator lacks it, the shared controller is
  // loaded.
  if (useMC_Controller && !animator->HasState("State0")) animator->animation = LoadManager::LoadResources<Animation>("MC_Controller");
  if (!animator->animation) logError(object().name + " has no animation to drive");
  if (!modelController) modelController = animator->object().getOrAdd<ModelController>();

  // A copy, because the calls below write into defaultAnimation while they still read these
  // arguments.
  const AnimationData first = *defaultAnimation;
  if (useMC_Controller && first.clip) SetDefaultClip(first.clip, DEFAULTSTATE, first.speed, first.wrapMode);
  if (!useMC_Controller && !first.stateName.empty()) SetDefaultState(first.stateName, first.speed, first.wrapMode);
}

void MecanimControl::DoStart() {
  // The first clip of the table becomes the default only if none was set up. Its values are
  // copied, so the two entries stay separate.
  if (animations.empty()) return;
  const AnimationData& first = *animations[0];
  if (useMC_Controller && !defaultAnimation->clip) SetDefaultClip(first.clip, DEFAULTSTATE, first.speed, first.wrapMode);
  if (!useMC_Controller && defaultAnimation->stateName.empty()) SetDefaultState(first.stateName, first.speed, first.wrapMode);
}

void MecanimControl::DoFixedUpdate(bool sendUpdateEvent) {
  // Catches up if the update arrives before the component's own create and start.
  if (!isDoAwake) {
    DoAwake();
    DoStart();
  }
  if (!animator) return;
  const AnimatorUpdateMode mode = animator->updateMode;
  deltaTime = mode == AnimatorUpdateMode::AnimatePhysics ? loop.fixedStep
              : mode == AnimatorUpdateMode::Normal       ? loop.delta
                                                         : loop.realDelta;
  if (overrideAnimatorUpdate) {
    // Switched off so that it doesn't also advance by itself, which would play everything at
    // double speed.
    animator->enable(false);
    animator->advance(deltaTime);
  }
  UpdateAnimatorData(sendUpdateEvent);
}

void MecanimControl::SetSpineSkin(Name skin) {
  if (skin.empty() || !skeletonMecanim) return;
  skeletonMecanim->SetSkin(skin);
  skeletonMecanim->SetSlotsToSetupPose();
}

void MecanimControl::ClearData() {
  freezeSpeed = 1;
  animations.clear();
  animationNameDict.clear();
  // Before DoAwake(), defaultAnimation is still the one shared with the template, so it must not
  // become current.
  if (isDoAwake) currentAnimationData = defaultAnimation;
}

// --- the table of clips

Ref<AnimationClip> MecanimControl::clipOfState(Name name) const {
  // An unknown state falls back to the clip of the animation's first state. The result is null
  // only if that is missing too, and this is logged.
  Ref<AnimationClip> clip = animator ? animator->clipOf(name) : nullptr;
  if (!clip && animator && animator->animation && !animator->animation->states.empty()) clip = animator->animation->states[0].clip;
  if (!clip) logError(format("{0}  State {1} is Null! ERROR!!!!!", object().name, name));
  return clip;
}

void MecanimControl::AddClip(Clip clip, Name newName, float speed, WrapMode wrapMode, float length) {
  // The first entry for a name counts, and the name of the default clip is taken as well.
  if (GetAnimationData(newName)) return;
  const Ref<AnimationData> data = make<AnimationData>();
  // With the unit's own states, the given clip and length are ignored, and both come from the
  // state called newName.
  data->clip = useMC_Controller ? clip : clipOfState(newName);
  data->length = useMC_Controller ? length : data->clip ? data->clip->length : lengthWithoutClip;
  if (!useMC_Controller) data->stateName = newName;
  data->clipName = newName;
  data->speed = data->originalSpeed = speed;
  data->wrapMode = wrapMode == WrapMode::Default ? defaultWrapMode : wrapMode;
  animations.push_back(data);
  animationNameDict[newName] = data;
}

void MecanimControl::RemoveClip(Name name) {
  const auto found = animationNameDict.find(name);
  if (found == animationNameDict.end()) return;
  // If the clip is playing, currentAnimationData still holds its entry, so it plays on.
  std::erase(animations, found->second);
  animationNameDict.erase(found);
}

Ref<AnimationData> MecanimControl::GetAnimationData(Name clipName) const {
  if (clipName.empty()) return nullptr;
  if (const auto found = animationNameDict.find(clipName); found != animationNameDict.end()) return found->second;
  // The default clip isn't in the table, so it is found by its name here. Stop() relies on this.
  return defaultAnimation->clipName == clipName ? defaultAnimation : nullptr;
}

void MecanimControl::setDefault(Clip clip, Name name, float speed, WrapMode wrapMode) {
  // Must come first, or the values would be written into the entry shared with the template.
  DoAwake();
  AnimationData& data = *defaultAnimation;
  data.clip = clip;
  data.clipName = name;
  data.length = clip ? clip->length : lengthWithoutClip;
  data.speed = data.originalSpeed = speed;
  data.transitionDuration = -1;
  data.wrapMode = wrapMode;
}

void MecanimControl::SetDefaultClip(Clip clip, Name name, float speed, WrapMode wrapMode, bool) {
  setDefault(clip, name, speed, wrapMode);
  // Puts the clip into the controller's default state. It doesn't start it.
  if (animator) animator->SetOverride(DEFAULTSTATE, clip);
}

void MecanimControl::SetDefaultState(Name name, float speed, WrapMode wrapMode, bool) {
  setDefault(clipOfState(name), name, speed, wrapMode);
  defaultAnimation->stateName = name;
}

// --- playing

std::string MecanimControl::stateFor(Data data) {
  if (!useMC_Controller) return data->stateName;
  const std::string slot = "State" + text(statePollIndex);
  // Slots run 0, 1, 2, 3, 4, 0. The clip that fades out keeps its slot while the next one fills
  // another; with a single slot, the override would replace the clip still on screen.
  statePollIndex = (statePollIndex + 1) % slotCount;
  animator->SetOverride(slot, data->clip);
  return slot;
}

// Converts a time at normal speed to the real one: .15 seconds at speed 2 take .075. Speed 0
// leaves the value as it is.
static float perSpeed(float value, float speed) { return speed == 0 ? value : value / speed; }

void MecanimControl::Play(Data given, float blendingTime, float normalizedTime, bool mirror) {
  // Holds its own references, as `given` may be currentAnimationData itself, which is reassigned
  // below.
  const Ref<AnimationData> target = given, before = currentAnimationData;
  // An unknown name or an entry without a clip leaves the current clip running.
  if (!target || !target->clip || !animator) return;
  const bool wasMirror = std::exchange(currentMirror, mirror);
  const std::string state = stateFor(target);
  // -1 asks for the duration of the clip that leaves, and if that is -1 too, for the driver's
  // default.
  if (blendingTime == -1)
    blendingTime = before && before->transitionDuration != -1 ? before->transitionDuration : defaultTransitionDuration;
  const float pace = std::abs(target->originalSpeed);
  animator->applyRootMotion = applyRootMotion;
  SetSpeed(pace);
  if (useMC_Controller && tempStateInfo.IsName(DEFAULTSTATE)) animator->SetBool(MIRROR, wasMirror);
  animator->CrossFade(state, before ? perSpeed(blendingTime, pace) : 0, normalizedTime);
  tempStateInfo = animator->GetCurrentAnimatorStateInfo();

  // Resets the old entry before filling the new one, because they can be the same, as in
  // SetMirror(). The other order would wipe the new start position.
  if (before) {
    before->speed = before->originalSpeed;
    before->normalizedSpeed = 1;
    before->timesPlayed = 0;
    before->setSeconds(0);
    before->stateHash = -1;
  }
  currentStateName = target->stateName = state;
  target->stateHash = tempStateInfo.fullPathHash;
  target->timesPlayed = 0;
  // A clip of 2 seconds started at .5 with speed 2 has played for .5 seconds.
  target->setSeconds(perSpeed(target->length * normalizedTime, pace));
  target->normalizedTime = normalizedTime;
  target->speed = target->originalSpeed;
  // Set before the event, so that listeners already see the new clip as current.
  currentAnimationData = target;
  OnAnimationBegin(target);
}

void MecanimControl::SetMirror(bool toggle, float blendingTime, bool forceMirror) {
  if (toggle == currentMirror && !forceMirror) return;
  // Starts the current clip again from where it is, with the other mirroring. A blendingTime of 0
  // means the default here, not a hard cut.
  Play(currentAnimationData, blendingTime == 0 ? defaultTransitionDuration : blendingTime, GetCurrentClipPosition(), toggle);
}

void MecanimControl::UpdateAnimatorData(bool sendUpdateEvent) {
  const Ref<AnimationData> data = currentAnimationData;
  if (!data || !data->clip || !animator) return;
  tempStateInfo = animator->GetCurrentAnimatorStateInfo();
  if (data->stateHash == -1) data->stateHash = tempStateInfo.fullPathHash;
  const float played = tempStateInfo.normalizedTime;
  // With another hash, the animator is in a different state, and its position says nothing about
  // this clip.
  if (data->stateHash != tempStateInfo.fullPathHash || data->lastNormalizedTime == played) return;

  if (data->speed != 0) {  // at speed 0, the counters stay
    const bool repeats = data->wrapMode == WrapMode::Loop || data->wrapMode == WrapMode::PingPong;
    // The animator's position keeps growing while a clip loops: 2.25 after two passes is .25 of
    // the third.
    const float part = data->wrapMode == WrapMode::Loop ? played - float(data->timesPlayed) : played;
    data->setSeconds(part * data->length / data->speed);
    data->normalizedTime = data->lastNormalizedTime = part;
    // A clip that doesn't repeat ends once. Its count of 1 then blocks further calls, though its
    // position stays at 1 or above.
    if (part >= 1 && (repeats || data->timesPlayed == 0)) passEnded(data, played);
  }
  if (sendUpdateEvent) OnAnimationDataUpdate(data);
}

void MecanimControl::passEnded(Data data, float played) {
  const WrapMode mode = data->wrapMode;
  if (mode == WrapMode::Loop || mode == WrapMode::PingPong) {
    OnAnimationLoop(data);
    if (data != currentAnimationData) return;  // a listener has started another clip
    ++data->timesPlayed;
    // The count must already be raised: at 1.03 after the first pass, the new position is .03. The
    // animator loops by itself and isn't touched.
    if (mode == WrapMode::Loop) return SetCurrentLoopClipLoopPosition(played);
    SetSpeed(data, -data->speed);
    return SetCurrentClipPosition(0);
  }
  // Listeners still see timesPlayed at 0, so the clip counts as playing until they return.
  OnAnimationEnd(data);
  if (data != currentAnimationData) return;
  data->timesPlayed = 1;
  // Holds the last pose by stopping the animator only. The entry keeps its speed for
  // RestoreSpeed().
  if (!alwaysPlay) SetSpeed(0.f);
  else if (mode == WrapMode::Once) Play(defaultAnimation, currentMirror);
}

bool MecanimControl::IsPlaying(Data data, float weight) const {
  if (!data || !currentAnimationData) return false;
  // For the current clip the weight is ignored, and one that plays once counts as playing until it
  // has ended.
  if (data == currentAnimationData) return data->wrapMode != WrapMode::Once || data->timesPlayed == 0;
  if (tempStateInfo.fullPathHash != data->stateHash) return false;
  return weight == 0 || (animator->shown().clip == data->clip && animator->weight() >= weight);
}

// --- speed

void MecanimControl::SetSpeed(float speed) {
  // The animator gets no sign: -2 with a freezeSpeed of .5 becomes 1. The entry isn't changed, so
  // RestoreSpeed() can undo this.
  if (animator) animator->SetFloat(SPEED, std::abs(speed) * freezeSpeed);
}

void MecanimControl::SetSpeed(Data data, float speed) {
  if (!data) return;
  data->speed = speed;
  data->normalizedSpeed = perSpeed(speed, data->originalSpeed);
  // The speed of another clip is only stored. Its next Play() goes back to originalSpeed.
  if (IsPlaying(data)) SetSpeed(speed);
}

void MecanimControl::SetNormalizedSpeed(Data data, float normalizedSpeed) {
  if (!data) return;
  SetSpeed(data, data->originalSpeed * normalizedSpeed);
  // Set again because with an originalSpeed of 0 the line above would leave 0 instead of the
  // requested factor.
  data->normalizedSpeed = normalizedSpeed;
}

void MecanimControl::SetFreezeSpeed(float speed) {
  freezeSpeed = speed;
  // Sends the stored speed again so that the factor counts at once. This also ends a Pause().
  RestoreSpeed();
}

void MecanimControl::SetAnimatorSpeed(float speed) {
  if (animator) animator->speed = speed;
}

void MecanimControl::SetWrapMode(Data data, WrapMode wrapMode) {
  if (!data) return;
  data->wrapMode = wrapMode;
  // Writes into the clip itself, so other entries that hold the same clip share the change.
  if (data->clip) data->clip->wrapMode = wrapMode;
}

// --- position

void MecanimControl::place(float normalizedTime) {
  // Moves only the entry, not the animator. Callers have checked that there is a current one.
  currentAnimationData->normalizedTime = normalizedTime;
  currentAnimationData->setSeconds(normalizedTime * currentAnimationData->length);
}

void MecanimControl::SetCurrentClipPosition(float normalizedTime, bool pause) {
  if (!currentAnimationData || !animator) return;
  // Positions outside the clip go to its nearest end: 1.4 becomes 1.
  place(std::clamp(normalizedTime, 0.f, 1.f));
  animator->Play(currentAnimationData->stateName, currentAnimationData->normalizedTime);
  if (pause) Pause();
}

void MecanimControl::SetCurrentLoopClipLoopPosition(float normalizedTime) {
  if (currentAnimationData) place(normalizedTime - float(currentAnimationData->timesPlayed));
}

// Drops whole passes, so 2.25 becomes .25, and moves the animator as well.
void MecanimControl::SetCurrentUnLoopClipLoopPosition(float normalizedTime) { SetCurrentClipPosition(std::fmod(normalizedTime, 1.f)); }

float MecanimControl::GetCurrentClipPosition() const {
  // Without an entry or a length, the position is 0.
  return currentAnimationData && currentAnimationData->length != 0 ? currentAnimationData->secondsPlayed / currentAnimationData->length : 0;
}

// The animation driver: plays a unit's named clips, and keeps for each its speed, its position and how often it has played.
// With useMC_Controller, clips take turns in five states. Without, each clip names one of the unit's own states.
#pragma once
#include "engine/motion/animator.h"

class ModelController;
class Skeleton;

// One clip in the driver's table: its settings, and how far it has played. The table, the name
// index and the current clip refer to the same object, so a change through one shows in all.
// Play() resets the running values.
class AnimationData : public Object {
 public:
  Ref<AnimationClip> clip;  // null: never played
  std::string clipName;
  // The speed now, with its sign. Play() sets it back to originalSpeed.
  float speed = 1;
  float transitionDuration = -1;  // -1: the driver's default
  WrapMode wrapMode = WrapMode::Default;
  bool applyRootMotion = false;
  float currentTick = 0;
  // timesPlayed counts finished passes of a repeating clip. For others it goes from 0 to 1 at the
  // end, and stays there until the next Play().
  int currentFrame = 0, timesPlayed = 0;
  float secondsPlayed = 0, length = 1;
  // normalizedSpeed is the factor on originalSpeed: 3 on an original of 1.5 is 2.
  float originalSpeed = 1, normalizedSpeed = 1, normalizedTime = 1;
  // -1: not known yet, the next update takes it from the animator.
  int stateHash = -1;
  // With useMC_Controller, each Play() writes the slot here. Otherwise it is the unit's own state
  // and stays the same.
  std::string stateName;
  // Starts at -1, so that position 0 counts as new in the first update.
  float lastNormalizedTime = -1;

  void setSeconds(float seconds);  // also sets tick and frame
};

using AnimEvent = Event<const Ref<AnimationData>&>;

// Add clips after DoAwake() and before DoStart() if the first of them shall serve as the default.
// From then on, play them by name or by entry.
class MecanimControl : public Component {
 public:
  using Data = const Ref<AnimationData>&;
  using Clip = const Ref<AnimationClip>&;
  using Name = const std::string&;
  // A parameter, a state and a parameter that the animator is addressed with.
  static constexpr const char *SPEED = "Speed", *DEFAULTSTATE = "Default", *MIRROR = "Mirror";

  // Replaced by a copy in DoAwake(), so a reference taken earlier points to the template's entry.
  Ref<AnimationData> defaultAnimation = make<AnimationData>();
  // Holds the same entries as animationNameDict, in the order of adding. Change it through
  // AddClip(), RemoveClip() and ClearData(), which keep the two in step.
  std::vector<Ref<AnimationData>> animations;
  bool alwaysPlay = false;  // plays the default clip after each clip that plays once
  bool applyRootMotion = false;
  bool overrideAnimatorUpdate = false;  // the driver advances the animator itself
  float defaultTransitionDuration = .15f;
  // Stands in for WrapMode::Default when a clip is added. Entries that exist already keep their
  // mode.
  WrapMode defaultWrapMode = WrapMode::Loop;
  Ref<Animator> animator;
  // A factor on the speed sent to the animator. Change it with SetFreezeSpeed(), or it counts only
  // from the next speed that is sent.
  float freezeSpeed = 1;
  bool useSpine = false;
  Ref<Skeleton> skeletonMecanim;
  bool useMC_Controller = false;
  // The default entry from DoAwake() until the first Play().
  Ref<AnimationData> currentAnimationData;
  std::string currentStateName;
  // The step of the last DoFixedUpdate(), by the animator's update mode.
  float deltaTime = 0;
  Ref<ModelController> modelController;
  // Begin comes after the switch to the new clip, End and Loop before the pass is counted.
  // Listeners of End and Loop may start another clip: the driver notices and leaves the old one
  // alone.
  AnimEvent OnAnimationBegin, OnAnimationEnd, OnAnimationLoop, OnAnimationDataUpdate;

  // --- life cycle
  void DoAwake();
  void DoStart();
  void DoFixedUpdate(bool sendUpdateEvent);
  void UpdateAnimatorData(bool sendUpdateEvent);
  void SetSpineSkin(Name skin);
  void ClearData();
  void onCreate() override { DoAwake(); }
  void onStart() override { DoStart(); }

  // --- the table of clips
  void AddClip(Clip clip, Name newName, float speed, WrapMode wrapMode, float length);
  void AddClip(Clip clip, Name newName, float speed, WrapMode wrapMode) {
    AddClip(clip, newName, speed, wrapMode, clip ? clip->length : -1);
  }
  void AddClip(Clip clip, Name newName) { AddClip(clip, newName, 1, defaultWrapMode); }
  Ref<AnimationData> GetAnimationData(Name clipName) const;
  void SetDefaultClip(Clip clip, Name name, float speed, WrapMode wrapMode, bool mirror = false);
  void SetDefaultState(Name name, float speed, WrapMode wrapMode, bool mirror = false);

  // --- playing
  void Play(Data data, float blendingTime, float normalizedTime, bool mirror);
  void Play(Name name, float blendingTime, float normalizedTime, bool mirror) {
    Play(GetAnimationData(name), blendingTime, normalizedTime, mirror);
  }
  // By name, the clip starts with a hard cut, as the blending time is 0. By entry, the overload
  // below uses the entry's transitionDuration.
  void Play(Name name, bool mirror) { Play(name, 0, 0, mirror); }
  void Play(Name name) { Play(name, currentMirror); }
  void Play(Data data, bool mirror) { Play(data, data ? data->transitionDuration : 0, 0, mirror); }
  void Play(Data data) { Play(data, currentMirror); }
  // Starts no clip, only resumes the current one at its stored speed.
  void Play() { RestoreSpeed(); }
  void CrossFade(Data data, float blendingTime, float normalizedTime, bool mirror) { Play(data, blendingTime, normalizedTime, mirror); }
  void CrossFade(Name name, float blendingTime, float normalizedTime, bool mirror) { Play(name, blendingTime, normalizedTime, mirror); }
  void CrossFade(Name name, float blendingTime) { Play(name, blendingTime, 0, currentMirror); }
  // Blends to the default clip rather than halting. Nothing happens while that clip has no name.
  void Stop() { CrossFade(defaultAnimation->clipName, defaultTransitionDuration); }

  // --- speed
  void SetSpeed(float speed);
  void SetSpeed(Data data, float speed);
  void SetSpeed(Name name, float speed) { SetSpeed(GetAnimationData(name), speed); }
  void SetNormalizedSpeed(Data data, float normalizedSpeed);
  void SetNormalizedSpeed(Name name, float normalizedSpeed) { SetNormalizedSpeed(GetAnimationData(name), normalizedSpeed); }
  void SetFreezeSpeed(float speed);
  // Stops the animator but keeps the speed in the entry, which UnPause() sends again.
  void Pause() { SetSpeed(0.f); }
  void UnPause() { RestoreSpeed(); }
  void RestoreSpeed() { SetSpeed(GetSpeed(currentAnimationData)); }
  void SetAnimatorSpeed(float speed);
  // What the animator really runs at, with freezeSpeed and without a sign. The overloads below
  // give the stored speed instead.
  float GetSpeed() const { return animator ? animator->speed * animator->GetFloat(SPEED) : 0; }
  float GetSpeed(Data data) const { return data ? data->speed : 1; }
  float GetSpeed(Name name) const { return GetSpeed(GetAnimationData(name)); }

  // --- position
  void SetCurrentClipPosition(float normalizedTime, bool pause = false);
  void SetCurrentLoopClipLoopPosition(float normalizedTime);
  float GetCurrentClipPosition() const;

  // --- the current clip
  Ref<AnimationData> GetCurrentAnimationData() const { return currentAnimationData; }
  // Asks only whether the entry is current, so it stays true after a clip has ended. With a
  // weight, an ended clip that plays once gives false.
  bool IsPlaying(Data data) const { return data && data == currentAnimationData; }
  bool IsPlaying(Name name) const { return IsPlaying(GetAnimationData(name)); }
  // Compares clips, not entries, so it is true for each entry that uses this clip.
  bool IsPlaying(Clip clip) const { return currentAnimationData && currentAnimationData->clip == clip; }
  bool IsPlaying(Data data, float weight) const;
  bool IsPlaying(Name name, float weight) const { return IsPlaying(GetAnimationData(name), weight); }
  bool IsPlaying(Clip clip, float weight) const { return IsPlaying(clip) && IsPlaying(currentAnimationData, weight); }
  Vec3 GetDeltaPosition() const { return animator ? animator->deltaPosition : Vec3(); }
  Quat GetDeltaRotation() const { return animator ? animator->deltaRotation : Quat(); }
  void SetMirror(bool toggle, float blendingTime = 0, bool forceMirror = false);

  // --- not used by the game yet
  void RemoveClip(Name name);
  void Rewind() { SetSpeed(-GetSpeed(currentAnimationData)); }
  float GetNormalizedSpeed(Data data) const { return data ? data->normalizedSpeed : 1; }
  float GetNormalizedSpeed(Name name) const { return GetNormalizedSpeed(GetAnimationData(name)); }
  void SetWrapMode(WrapMode wrapMode) { defaultWrapMode = wrapMode; }
  void SetWrapMode(Data data, WrapMode wrapMode);
  void SetWrapMode(Name name, WrapMode wrapMode) { SetWrapMode(GetAnimationData(name), wrapMode); }
  void SetCurrentUnLoopClipLoopPosition(float normalizedTime);
  // This and the next three getters need a current entry, so call them after DoAwake().
  std::string GetCurrentClipName() const { return currentAnimationData->clipName; }
  int GetCurrentClipPlayCount() const { return currentAnimationData->timesPlayed; }
  float GetCurrentClipTime() const { return currentAnimationData->secondsPlayed; }
  float GetCurrentClipLength() const { return currentAnimationData->length; }
  bool GetMirror() const { return currentMirror; }

 private:
  // Called by the animator through onMoved. Here the update event is always sent.
  void animatorMoved() { UpdateAnimatorData(true); }
  void setDefault(Clip clip, Name name, float speed, WrapMode wrapMode);
  Ref<AnimationClip> clipOfState(Name name) const;
  std::string stateFor(Data data);
  void place(float normalizedTime);
  void passEnded(Data data, float normalizedTime);

  std::map<std::string, Ref<AnimationData>> animationNameDict;
  // The animator's state as last read by Play() or UpdateAnimatorData(). IsPlaying() with a weight
  // compares against it, so its answer is as old as that read.
  AnimatorStateInfo tempStateInfo;
  // The slot for the next clip, 0 to 4.
  int statePollIndex = 0;
  bool currentMirror = false, isDoAwake = false;
};

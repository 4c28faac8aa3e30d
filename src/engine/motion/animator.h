// States that an object plays: opening, idle, struck. A state has a clip, or tells itself how long it lasts and what happens in it.
//   {name: Open, seconds: 0.4, next: Idle, moves: [{part: panel, field: alpha, from: 0, to: 1}], events: [{at: 0.3, call: OnShown}]}
// What content doesn't have is logged once and ends at once, so that nothing ever waits for artwork.
#pragma once
#include <map>

#include "engine/motion/clip.h"
#include "engine/motion/tween.h"

struct AnimationStep {       // to another state, by a trigger or when a number passes a limit
  std::string from, on, to;  // from nothing: from any
  float above = 0, below = 0;
};
struct AnimationState : Motion {
  std::string name, next;
  Ref<AnimationClip> clip;
};
class Animation : public Object {
 public:
  std::string start;
  std::string speedParameter;  // a number that all states' pace is multiplied by
  int layers = 1;              // all show the same state, each with a weight
  std::vector<AnimationState> states;
  std::vector<AnimationStep> steps;
};

enum class AnimatorUpdateMode : int { Normal, AnimatePhysics, UnscaledTime };

struct AnimatorStateInfo {
  int fullPathHash = 0, shortNameHash = 0;
  float normalizedTime = 0, length = 0;
  bool loop = false;
  bool IsName(std::string_view name) const;
};

class Animator : public Component {
 public:
  Ref<Animation> animation;
  float speed = 1;
  AnimatorUpdateMode updateMode = AnimatorUpdateMode::Normal;
  bool applyRootMotion = false;

  static int StringToHash(std::string_view name);

  // --- playing
  void Play(const std::string& state, float normalizedTime = 0) { play(state, normalizedTime, {}); }
  void Play(const std::string& state, Callback<> then) { play(state, 0, std::move(then)); }  // then: once it has played through
  // The new state counts from now on; only the picture takes so many seconds to get there.
  void CrossFade(const std::string& state, float seconds, float normalizedTime = 0);
  void CrossFadeInFixedTime(const std::string& state, float seconds, float from = 0) { CrossFade(state, seconds, partOf(state, from)); }
  void advance(float seconds);  // by hand; also while it is switched off, and also by 0
  Event<> onMoved;              // each time that it has advanced
  Event<const std::string&> onStateEnter, onStateEnd;

  // --- parameters, layers, and clips that stand in for a state's own
  void SetTrigger(const std::string& name);
  void SetFloat(const std::string& name, float value);
  float GetFloat(std::string_view name) const;
  void SetBool(const std::string& name, bool on) { SetFloat(name, on); }
  int layerCount() const { return animation ? animation->layers : 0; }
  void SetLayerWeight(int layer, float weight);
  float GetLayerWeight(int layer) const;
  void SetOverride(const std::string& state, const Ref<AnimationClip>& clip) { overrides[state] = clip; }
  Ref<AnimationClip> clipOf(std::string_view state) const;

  // --- where it is
  bool HasState(std::string_view name) const { return find(name); }
  std::string stateNamed(int hash) const;  // by its name's hash or its full path's; empty when there is none
  const std::string& state() const { return now; }
  bool is(std::string_view state) const { return now == state; }
  float normalizedTime() const;  // 1: played through; 2.5: in the middle of the third time
  AnimatorStateInfo GetCurrentAnimatorStateInfo(int layer = 0) const;
  bool IsInTransition(int = 0) const { return fade.left > 0; }
  float weight() const { return IsInTransition() ? 1 - fade.left / fade.length : 1; }  // of the present state in the picture
  Vec3 deltaPosition;                                                                  // root motion of the last advance, in the world
  Quat deltaRotation;

  // --- for whoever draws it
  struct Moment {
    Ref<AnimationClip> clip;
    double seconds = 0;
  };
  Moment shown() const;  // between two fixed steps it has gone on a little
  const Moment& fading() const { return fade.from; }

  void onEnable() override;
  void onDisable() override;
  void onUpdate() override;

 private:
  const AnimationState* find(std::string_view name) const;
  const AnimationStep* step(std::string_view on, float value) const;
  const Motion* motion() const;
  float partOf(std::string_view state, float seconds) const;
  float pace() const;
  void missing(const std::string& what) const;
  void play(std::string state, float normalizedTime, Callback<> then);
  void bindMoves(const Motion& motion);
  void show(const Motion& motion);
  void callEvents(const Motion& motion);
  void carry(float from, float to);
  void over();
  static void advanceAllFixed();

  std::string now;
  int nameHash = 0, pathHash = 0;
  Ref<Animation> playing;  // keeps the state, whatever becomes of the animation
  const AnimationState* current = nullptr;
  Ref<AnimationClip> clip;
  std::map<std::string, float, std::less<>> floats;
  std::map<std::string, Ref<AnimationClip>, std::less<>> overrides;
  std::map<int, float> weights;
  std::vector<FieldMix> mixes;
  Callback<> then;
  struct {
    Moment from;
    float length = 0, left = 0;
  } fade;
  double time = 0;
  bool ended = true;
  int played = 0;  // events of the state that were called, in all its rounds
  int plays = 0, depth = 0;
};

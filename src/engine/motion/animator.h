// Plays the states of an object, such as opening, idle and struck. A state has a clip, or defines its own length, moves and events.
//   {name: Open, seconds: 0.4, next: Idle, moves: [{part: panel, field: alpha, from: 0, to: 1}], events: [{at: 0.3, call: OnShown}]}
// A state that content lacks is logged once and ends immediately, so that nothing waits for missing artwork.
#pragma once
#include <map>

#include "engine/motion/clip.h"
#include "engine/motion/tween.h"

struct AnimationStep {       // a change to another state, by a trigger or when a number passes a limit
  std::string from, on, to;  // from "": from any state
  float above = 0, below = 0;
};
struct AnimationState : Motion {
  std::string name, next;
  Ref<AnimationClip> clip;
};
class Animation : public Object {
 public:
  std::string start;
  std::string speedParameter;  // names the parameter that multiplies the speed of all states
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
  void Play(const std::string& state, Callback<> then) { play(state, 0, std::move(then)); }  // then: called when the state has ended
  // The new state begins immediately. Only the picture takes `seconds` to change.
  void CrossFade(const std::string& state, float seconds, float normalizedTime = 0);
  void CrossFadeInFixedTime(const std::string& state, float seconds, float from = 0) { CrossFade(state, seconds, partOf(state, from)); }
  void advance(float seconds);  // advances the animation by hand; works even if it is disabled, and with 0
  Event<> onMoved;              // raised after each advance
  Event<const std::string&> onStateEnter, onStateEnd;

  // --- parameters, layers, and clips that replace a state's own
  void SetTrigger(const std::string& name);
  void SetFloat(const std::string& name, float value);
  float GetFloat(std::string_view name) const;
  void SetBool(const std::string& name, bool on) { SetFloat(name, on); }
  int layerCount() const { return animation ? animation->layers : 0; }
  void SetLayerWeight(int layer, float weight);
  float GetLayerWeight(int layer) const;
  void SetOverride(const std::string& state, const Ref<AnimationClip>& clip) { overrides[state] = clip; }
  Ref<AnimationClip> clipOf(std::string_view state) const;

  // --- current state
  bool HasState(std::string_view name) const { return find(name); }
  std::string stateNamed(int hash) const;  // hash: of the state's name or full path. "": there is none
  const std::string& state() const { return now; }
  bool is(std::string_view state) const { return now == state; }
  float normalizedTime() const;  // 1: played once; 2.5: halfway through the third round
  AnimatorStateInfo GetCurrentAnimatorStateInfo(int layer = 0) const;
  bool IsInTransition(int = 0) const { return fade.left > 0; }
  float weight() const { return IsInTransition() ? 1 - fade.left / fade.length : 1; }  // share of the current state in the picture
  Vec3 deltaPosition;                                                                  // root motion of the last advance, in the world
  Quat deltaRotation;

  // --- for drawing
  struct Moment {
    Ref<AnimationClip> clip;
    double seconds = 0;
  };
  Moment shown() const;  // includes the time since the last fixed step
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
  Ref<Animation> playing;  // keeps `current` valid when `animation` changes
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
  int played = 0;  // events called so far, in all rounds of the state
  int plays = 0, depth = 0;
};

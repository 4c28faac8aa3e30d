// States that an object plays: opening, idle, struck. Content says how long each lasts, what moves in it and what it calls.
//   Open: {seconds: 0.4, next: Idle, moves: [{part: panel, field: alpha, from: 0, to: 1}], events: [{at: 0.3, call: OnShown}]}
// What content doesn't have is logged once and ends at once, so that nothing ever waits for artwork.
#pragma once
#include <map>

#include "engine/motion/tween.h"

struct AnimationEvent {
  float at = 0;      // seconds
  std::string call;  // an operation of the object's components
  Json with;
};
struct AnimationMove {
  std::string part, field;  // a path below the object, else itself; a described field of one of its components
  Json from, to;
  float at = 0, seconds = 0;  // 0: all of the state
  EaseType ease = EaseType::easeOutQuad;
};
struct AnimationStep {       // to another state, by a trigger or when a number passes a limit
  std::string from, on, to;  // from nothing: from any
  float above = 0, below = 0;
};
struct AnimationState {
  std::string name, next;
  float seconds = 0;
  bool loop = false;
  std::vector<AnimationMove> moves;
  std::vector<AnimationEvent> events;
};
class Animation : public Object {
 public:
  std::string start;
  std::vector<AnimationState> states;
  std::vector<AnimationStep> steps;
};

class Animator : public Component {
 public:
  Ref<Animation> animation;
  float speed = 1;
  bool unscaled = false;

  void Play(const std::string& state, float normalizedTime = 0) { play(state, normalizedTime, {}); }
  void Play(const std::string& state, Callback<> then) { play(state, 0, std::move(then)); }  // then: once it has played through
  void SetTrigger(const std::string& name);
  void SetFloat(const std::string& name, float value);
  float GetFloat(std::string_view name) const;
  const std::string& state() const { return now; }
  bool is(std::string_view state) const { return now == state; }
  float normalizedTime() const;  // 1: played through; 2.5: in the middle of the third time
  Event<const std::string&> onStateEnd;

  void onEnable() override;
  void onUpdate() override;

 private:
  const AnimationState* find(std::string_view name) const;
  const AnimationStep* step(std::string_view on, float value) const;
  void missing(const std::string& what) const;
  void play(std::string state, float normalizedTime, Callback<> then);
  void show(float time);
  void over();
  std::string now;
  std::map<std::string, float, std::less<>> floats;
  std::vector<FieldMix> mixes;
  Callback<> then;
  float time = 0;
  bool ended = true;
  int played = 0;  // events of the state that were called, in all its rounds
  int depth = 0;
};

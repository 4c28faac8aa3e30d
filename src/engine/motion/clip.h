// What an animator plays: how long it lasts, what moves in it and what it calls.
// One clip serves all figures: it names a film by its purpose, and a skeleton fits whatever was painted for it to the clip's blows.
#pragma once
#include "engine/core/describe.h"
#include "engine/core/math.h"
#include "engine/motion/ease.h"

enum class WrapMode : int { Default = 0, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8 };

struct AnimationEvent {
  float at = 0;      // seconds
  std::string call;  // an operation of the object's components
  Json with;
};

struct AnimationMove {
  std::string part, field;  // a path below the object, else itself; a described field of one of its components
  Json from, to;
  float at = 0, seconds = 0;  // 0: all of the clip
  EaseType ease = EaseType::easeOutQuad;
};

// How a figure holds itself at one moment. Nothing but its picture follows it.
struct Posture {
  float at = 0;  // seconds
  Vec2 shift;    // forwards and upwards
  Vec2 stretch{1, 1};
  float lean = 0;  // forwards, in degrees, around its feet
  float alpha = 1;
  float glow = 0;  // a halo behind it
};
Posture mix(const Posture& from, const Posture& to, float part);
Posture postureAt(const std::vector<Posture>& postures, float seconds);

struct Motion {
  float length = 0;  // seconds
  bool loop = false;
  std::vector<AnimationMove> moves;
  std::vector<AnimationEvent> events;
};

class AnimationClip : public Object, public Motion {
 public:
  std::string name;
  float frameRate = 60;
  WrapMode wrapMode = WrapMode::Default;
  Vec3 rootMotion;  // how far one pass carries its object, as that one faces
  float rootTurn = 0;

  std::vector<std::string> film;  // the first that is painted: a state of the picture, or "melee", "ranged", "other" for one of its attacks
  std::vector<float> blows;       // seconds at which the film's blow falls; without any it runs at its own pace
  std::vector<Posture> postures;
  std::vector<Posture> unpainted;  // in their place, for a figure without such a film
};

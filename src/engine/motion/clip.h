// What an animator plays: a length, moves and events.
// One clip serves all figures. It names a film by its purpose, such as "melee". Each figure plays its own painted frames for that purpose,
// timed so that its blows hit when the clip says.
#pragma once
#include "engine/core/describe.h"
#include "engine/core/math.h"
#include "engine/motion/ease.h"

enum class WrapMode : int { Default = 0, Once = 1, Loop = 2, PingPong = 4, ClampForever = 8 };

struct AnimationEvent {
  float at = 0;      // seconds
  std::string call;  // an operation of one of the object's components
  Json with;
};

struct AnimationMove {
  std::string part, field;  // path of a child, "" for the object itself; described field of one of its components
  Json from, to;
  float at = 0, seconds = 0;  // seconds 0: until the clip ends
  EaseType ease = EaseType::easeOutQuad;
};

// A figure's pose at one moment. It changes only the picture.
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
  Vec3 rootMotion;  // how far one round moves the object, relative to its facing
  float rootTurn = 0;

  // The figure plays the first of these that it has: a state of its picture, or "melee", "ranged" or "other" for an attack.
  std::vector<std::string> film;
  std::vector<float> blows;  // when the film's blows hit, in seconds. None: the film runs at its own speed
  std::vector<Posture> postures;
  std::vector<Posture> unpainted;  // used instead if the figure has no such film
};

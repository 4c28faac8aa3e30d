// What the games of the fair share.
#pragma once
#include "features/activities/Port_ActivityYY.h"
#include "features/events/pieces.h"

namespace events {

inline Ref<activities::Port_ActivityYY> planPorts() { return port<activities::Port_ActivityYY>(); }

std::string wonText(const std::string& content);            // a record's prize: an award text gets its names, other words stay
std::string winnerText(const std::string& name);            // another player's name, fit to stand between markup
void setWinners(const Ref<Text>& label, std::string text);  // with such names in it, which may be of any language
std::string rubiesText(int64_t amount, int size = 30);
void showGameEnd(const Ref<Text>& label, const Base_plan& plan);  // counts down; empty for a plan without an end

// Nothing can be touched while a game plays out its result, or until the game is gone.
void holdTouches(const Component& game, bool held);

// A smooth shape to be tinted, by its distance from a point of the square from -1 to 1: below 0 is inside.
class DrawnShape {
 public:
  DrawnShape(int side, float (*distance)(Vec2 point, int variant), int variant = 0) : side(side), variant(variant), distance(distance) {}
  const Sprite& in(Painter& painter);

 private:
  int side, variant, age = -1;
  float (*distance)(Vec2, int);
  const Painter* made = nullptr;
  Sprite mask;
};

DrawnShape& roundShape(int side);  // in the pixels that it is mostly drawn with

void paintGlow(Painter& to, Vec2 middle, float radius, Colour colour);
void paintLamp(Painter& to, Vec2 middle, bool lit);

}  // namespace events

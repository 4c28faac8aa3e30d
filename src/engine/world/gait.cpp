/*
 * Cuts a standing picture into pieces and works out how far their corners move in a step. With
 * legs, each foot swings by itself, and the strips between the legs stretch along with them;
 * without legs, the part above the wings' line beats up and down. The caller lifts the whole
 * figure by rise(), and pieces() takes the same amount off the feet again.
 */
#include "engine/world/gait.h"

static constexpr float wholeStep = 2 * 3.14159265f;

Gait::Gait(const Json& about) : wings(as<float>(about["wings"])), hips(as<float>(about["hips"])), swing(as<float>(about["swing"])) {
  for (const Json& leg : about["legs"].items()) legs.push_back({as<float>(leg[0]), as<float>(leg[1]), as<float>(leg[2])});
}

float Gait::steps(float way, float seconds) {
  constexpr float perHeight = 1.5f, slowest = 1.1f, fastest = 2.6f;  // slowest, fastest: steps per second
  // The lower limit keeps the legs moving even if way is 0.
  return std::clamp(way * perHeight, slowest * seconds, fastest * seconds);
}

// Legs lift the body twice per step, as the cosine peaks at 0 and π without its sign. Wings do it
// once, between .05 and .15.
float Gait::rise(float step) const { return wings > 0 ? .1f + .05f * std::cos(step) : .025f * std::abs(std::cos(step)); }

std::vector<GaitPiece> Gait::pieces(Rect painted, float step, float walk, float rise) const {
  const float left = painted.x, right = painted.right(), top = painted.y, bottom = top - painted.h;
  std::vector<GaitPiece> all;
  const auto add = [&](GaitPiece piece) {
    piece.left = std::clamp(piece.left, left, right), piece.right = std::clamp(piece.right, left, right);
    piece.upper = std::clamp(piece.upper, bottom, top), piece.lower = std::clamp(piece.lower, bottom, top);
    if (piece.right > piece.left && piece.upper > piece.lower) all.push_back(piece);
  };
  if (legs.empty()) {
    add({left, right, wings, bottom});
    add({left, right, top, wings, {0, (top - wings) * .12f * walk * std::sin(step)}});
    return all;
  }
  std::vector<Vec2> feet;
  for (const Leg& leg : legs) {
    const float at = step + leg.when * wholeStep;
    // A foot is lifted only while its cosine is positive, which is while it swings forwards; it
    // goes back flat. Taking off rise keeps it on the ground while the body bobs.
    feet.push_back({swing * walk * std::sin(at), swing * walk * .6f * std::max(0.f, std::cos(at)) - rise});
  }
  add({left, legs.front().left, hips, bottom});
  add({legs.back().right, right, hips, bottom});
  for (size_t n = 0; n < legs.size(); ++n) {
    const bool isLast = n + 1 == legs.size();
    const float cloth = isLast ? 0 : legs[n + 1].left - legs[n].right;
    // Example: with 10 pixels of cloth and feet at 6 and -6, over is 12 - 8 = 4. Each foot gives
    // way by 2, and a fifth of the cloth stays open. This needs legs listed from left to right.
    if (const float over = cloth > 0 ? feet[n].x - feet[n + 1].x - cloth * .8f : 0; over > 0) {  // legs in a robe never cross
      feet[n].x -= over / 2;
      feet[n + 1].x += over / 2;
    }
    add({legs[n].left, legs[n].right, hips, bottom, {}, feet[n], feet[n]});
    if (cloth > 0) add({legs[n].right, legs[n + 1].left, hips, bottom, {}, feet[n], feet[n + 1]});
  }
  add({left, right, top, hips});
  return all;
}

/*
 * Moves, ages, emits and draws particles. onUpdate passes a limited time step to Simulate, which
 * moves the living particles, removes the old ones and then lets burst add new ones; draw only
 * reads them. Fractions of particles that are not due yet are carried over in `due`, and `time`
 * decides when emitting begins and ends.
 */
#include "engine/world/particles.h"

#include <random>

#include "engine/draw/display.h"
#include "engine/scene/loop.h"

DESCRIBE("Particles", Particles, Visible, picture, rate, most, life, speed, spread, gravity, area, size, endSize, colour, endColour, spin,
         additive, emitting, loop, duration, startDelay, first, drag, scaled, puffs, follows, useUnscaledTime, onFigure, shape, burst, Play,
         Stop, Clear);

static float chance(float from, float to) {  // only for the looks: no rule of the game depends on it
  static std::minstd_rand dice;
  return std::uniform_real_distribution<float>(from, to)(dice);
}

void Particles::burst(int count) {
  const Pose pose = object().world();
  // Only as many as `most` still allows. If there are too many already, count is negative and the
  // loop doesn't run.
  count = std::min(count, most - int(all.size()));
  for (int i = 0; i < count; ++i) {
    // Tilts the direction away from y by up to `spread`, then turns it around y by any angle,
    // which gives a cone.
    const Quat off = Quat::around({0, 1, 0}, chance(0, 360)) * Quat::around({1, 0, 0}, chance(0, spread));
    const Vec3 way(chance(-1, 1), chance(-1, 1), chance(-1, 1));
    // On a figure, the height runs from 0 to 2 times its half size, so its position is taken as
    // its lowest point.
    const Vec3 from = onFigure && shape ? shape->object().position() - pose.position + shape->extent().times(way + Vec3(0, 1, 0))
                                        : way.unit() * chance(0, area);
    const float pace = drag > 0 ? speed * chance(.4f, 1) : speed;  // with one speed, a burst would be a ring
    // Particles that follow are stored relative to their object, others in the world; draw adds
    // the object's position in the first case only.
    all.push_back({(follows ? Vec3() : pose.position) + from * growth(), pose.rotation * (off * Vec3(0, pace, 0)), 0,
                   startTurn.value_or(chance(0, 360))});
  }
}

float Particles::growth() const {
  const float scale = scaled ? std::abs(object().world().scale.y) : 1;
  // A scale of 4 makes particles 2 times as large, a scale of .5 half as large.
  return scale > 1 ? std::sqrt(scale) : scale;
}

void Particles::Restart() {
  Clear();
  time = due = 0;
  begun = false;
  Play();
}

void Particles::onUpdate() {
  if (!paused)
    Simulate(std::min(useUnscaledTime ? ::loop.realDelta : ::loop.delta, ::loop.longestParticles * std::max(1.f, float(::loop.scale))));
}

void Particles::Simulate(float delta) {
  const float grown = growth();
  for (Particle& each : all) {
    // Without the limit, a long step would turn particles around: a drag of 3 in .5 s would give a
    // factor of -.5.
    each.speed = (each.speed + gravity * delta) * std::max(0.f, 1 - drag * delta);
    each.at += each.speed * (delta * grown);
    each.age += delta;
    each.turn += spin * delta;
  }
  // Removing comes before emitting, so that the freed places count towards `most` at once.
  std::erase_if(all, [this](const Particle& each) { return each.age >= life; });
  time += delta;
  if (time < startDelay) return;
  // `begun` is set only while it emits, so a stopped effect still has its first particles when
  // Play is called.
  if (emitting && !std::exchange(begun, true)) burst(first);
  // At a rate of 10, a step of .25 s adds 2.5: two particles appear now, and .5 is kept for the
  // next step. While nothing is emitted it stays 0, so nothing has piled up when it starts again.
  due = emitting && !over() ? due + rate * delta : 0;
  if (due < 1) return;
  burst(int(due));
  due -= std::floor(due);
}

static void drawPuff(Painter& painter, const Sprite& glow, Vec2 middle, float wide, Colour colour) {
  const auto disc = [&](Vec2 at, float size, Colour look) {
    painter.draw(glow, {at.x - size / 2, at.y - size / 2, size, size}, look, look);
  };
  const auto towards = [colour](uint32_t other, float part) {
    Colour mixed = mix(colour, Colour(other), part);
    mixed.a = colour.a;
    return mixed;
  };
  // Three discs make a lit puff: a dark one, a smaller one in its own colour slightly higher, and
  // a pale one to the upper left.
  disc(middle, wide, towards(0x202830, .45f));
  disc(middle - Vec2{0, wide * .08f}, wide * .8f, colour);
  disc(middle - Vec2{wide * .06f, wide * .16f}, wide * .5f, towards(0xFFFFFF, .35f));
}

void Particles::draw(const Camera& camera) {
  Painter& painter = display->painter;
  painter.now.add |= additive && camera.allowHDR;
  const Vec3 origin = follows ? object().position() : Vec3();
  const float grown = growth();
  for (const Particle& each : all) {
    const float part = each.age / life, wide = mix(size, endSize, part) * grown * camera.scaleAt(origin + each.at);
    if (wide <= 0) continue;
    // The next power of two: a width of 50 asks for 64.
    const float kept = std::exp2(std::ceil(std::log2(wide)));  // pictures are kept in a few sizes, and stretched to fit
    const Sprite sprite = picture.empty() ? display->pictures.kit("glow").sprite : display->pictures.picture(picture, kept, kept);
    const Vec2 middle = camera.toScreen(origin + each.at);
    const Colour now = mix(colour, endColour, part);
    if (puffs) {
      // For puffs, the turn sets the size instead of the angle: turns from 0 upwards give factors
      // from .6 to just below 1.4.
      drawPuff(painter, sprite, middle, wide * (.6f + std::fmod(each.turn, 40.f) / 50), now);
      continue;
    }
    painter.draw(sprite, {middle.x - wide / 2, middle.y - wide / 2, wide, wide}, now, now, each.turn * 3.14159265f / 180);
  }
}

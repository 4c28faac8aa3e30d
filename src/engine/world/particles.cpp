#include "engine/world/particles.h"

#include <random>

#include "engine/draw/display.h"
#include "engine/scene/loop.h"

DESCRIBE("Particles", Particles, Visible, picture, rate, most, life, speed, spread, gravity, area, size, endSize, colour, endColour, spin,
         additive, emitting, burst);

static float chance(float from, float to) {  // only for the looks: no rule of the game depends on it
  static std::minstd_rand dice;
  return std::uniform_real_distribution<float>(from, to)(dice);
}

void Particles::burst(int count) {
  const Pose pose = object().world();
  count = std::min(count, most - int(all.size()));
  for (int i = 0; i < count; ++i) {
    const Quat off = Quat::around({0, 1, 0}, chance(0, 360)) * Quat::around({1, 0, 0}, chance(0, spread));
    const Vec3 from = Vec3(chance(-1, 1), chance(-1, 1), chance(-1, 1)).unit() * chance(0, area);
    all.push_back({pose.position + from, pose.rotation * (off * Vec3(0, speed, 0)), 0, chance(0, 360)});
  }
}

void Particles::onUpdate() {
  const float delta = std::min(loop.delta, loop.longestParticles);
  for (Particle& each : all) {
    each.speed += gravity * delta;
    each.at += each.speed * delta;
    each.age += delta;
    each.turn += spin * delta;
  }
  std::erase_if(all, [this](const Particle& each) { return each.age >= life; });
  due = emitting ? due + rate * delta : 0;
  if (due < 1) return;
  burst(int(due));
  due -= std::floor(due);
}

void Particles::draw(const Camera& camera) {
  Painter& painter = display->painter;
  painter.now.add |= additive && camera.allowHDR;
  for (const Particle& each : all) {
    const float part = each.age / life, wide = mix(size, endSize, part) * camera.scaleAt(each.at);
    if (wide <= 0) continue;
    const float kept = std::exp2(std::ceil(std::log2(wide)));  // few sizes, stretched
    const Sprite sprite = picture.empty() ? display->pictures.kit("glow").sprite : display->pictures.picture(picture, kept, kept);
    const Vec2 middle = camera.toScreen(each.at);
    const Colour now = mix(colour, endColour, part);
    painter.draw(sprite, {middle.x - wide / 2, middle.y - wide / 2, wide, wide}, now, now, each.turn * 3.14159265f / 180);
  }
}

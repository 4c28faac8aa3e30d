#include "engine/interface/sparks.h"

#include "engine/interface/blocks.h"
#include "engine/scene/loop.h"

namespace {
// Returns a number from 0 to 1 that looks random, but is always the same for a star.
float scatter(int star, int salt) {
  const float wave = std::sin(float(star * 37 + salt * 101) * 12.9898f) * 43758.5f;
  return wave - std::floor(wave);
}

void paintSpark(Painter& to, Vec2 at, float side, float light, float turn) {
  const Rect place{at.x - side / 2, at.y - side / 2, side, side};
  to.draw(pictures().kit("glow").sprite, place.in(-side * .6f), Colour(theme::brass, light * .6f));
  to.draw(pictures().symbol("round-star", 28), place, Colour(theme::brassPale, light), Colour(theme::brassLight, light), turn);
}

// Returns a star's place. onRim: only above and below the widget, so that no star covers its text.
Vec2 sparkAt(Rect on, bool onRim, int life, float part) {
  const float x = on.x + on.w * scatter(life, 1), down = scatter(life, 2), flies = 10 * part;
  if (!onRim) return {x, on.y + on.h * down - flies};
  return {x, down < .5f ? on.y - flies : on.bottom() + flies};
}

class Burst : public Box {
 public:
  static constexpr float lasts = .8f;
  void onUpdate() override {
    if ((age += loop.realDelta) >= lasts) destroy(Ref<SceneObject>(&object()));
  }
  void onDisable() override { age = lasts; }
  void paint(Painter& to) override {
    const float part = std::min(age / lasts, 1.f), out = 1 - std::pow(1 - part, 3.f), fade = 1 - part * part;
    const float reach = std::clamp(std::max(at.w, at.h) * .8f, 110.f, 280.f), flash = reach * (.6f + out);
    const Vec2 middle = at.middle();
    const bool before = std::exchange(to.now.add, true);
    to.draw(pictures().kit("glow").sprite, {middle.x - flash, middle.y - flash, 2 * flash, 2 * flash}, Colour(theme::brassLight, 1 - part));
    for (int star = 0; star < 22; ++star) {
      const float angle = float(star) * 2.4f, far = reach * out * (.45f + .55f * scatter(star, 1));
      const Vec2 place = middle + Vec2{std::cos(angle), std::sin(angle)} * far + Vec2{0, 40 * part * part};
      paintSpark(to, place, 12 + 16 * scatter(star, 2), fade, angle + part * 3);
    }
    to.now.add = before;
  }

 private:
  float age = 0;
};

class Sparkle : public Box {
 public:
  bool onRim = false;
  void paint(Painter& to) override {
    if (to.now.grey) return;  // a button that can't be pressed mustn't attract attention
    const bool before = std::exchange(to.now.add, true);
    for (int star = 0; star < 7; ++star) {
      const double time = loop.realTime * .8 + star / 7.;
      const int life = star + 7 * int(std::fmod(time, 1000));  // so that the star appears in another place each time
      const float part = float(std::fmod(time, 1)), light = std::sin(part * 3.14159f);
      paintSpark(to, sparkAt(at, onRim, life, part), 6 + 14 * light, light, part);
    }
    to.now.add = before;
  }
};
}  // namespace
DESCRIBE("SparkBurst", Burst, Box);
DESCRIBE("SparkTwinkle", Sparkle, Box);

void burst(const Ref<Component>& on) {
  if (on) hang(put<Burst>(*on, "burst"), hangFull());
}

// Returns the height of the text at the bottom of a card or cell. Stars mustn't cover a name, a count or a price.
static float ownWords(const SceneObject& on) {
  const Ref<HeroCard> card = on.get<HeroCard>();
  return card ? 50 + card->foot : on.get<Cell>() ? 26 : 0;
}

void sparkle(const Ref<Component>& on, bool lit) {
  if (!on) return;
  if (const Ref<SceneObject> there = on->object().child("sparkle")) return show(there, lit);
  if (!lit) return;
  const bool isWritten = bool(on->object().getBelow<Text>());
  hang(put<Sparkle>(*on, "sparkle"), hangFull(0, 0, 0, ownWords(on->object())))->onRim = isWritten;
}

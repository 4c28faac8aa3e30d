#include "features/town/people/creatures.h"

#include "engine/core/space.h"
#include "engine/navigation/navigation.h"
#include "engine/scene/loop.h"
#include "engine/world/sprite_view.h"
#include "framework/Util.h"

DESCRIBE("Ruvek2.Walk.AirStay", town::AirStay, void, scale);

namespace town {

float between(Vec2 range) { return mix(range.x, range.y, float(randomBelow(1001)) / 1000); }

// Draws the two random numbers in separate statements, as a single one would leave their order to the compiler.
Vec3 withinDisc(float radius) {
  const float far = radius * std::sqrt(between({0, 1}));
  return Quat::around(space::up, between({0, 360})) * Vec3(far, 0, 0);
}

void AirStay::onUpdate() { object().local.position.y = height + scale * float(std::sin(sumtime += 2 * loop.delta)); }

namespace {

// An animal that stands, feeds and walks around its starting place. Its object also needs a SpriteView.
class RandomMove : public Component {
 public:
  float area = 1.2f;  // how far it goes
  float speed = .6f;
  Vec2 idleTimeRange{2, 4};
  void onStart() override {
    home = target = object().position();
    figure = object().get<SpriteView>();
  }
  void onUpdate() override {
    const Vec3 ahead = target - object().position();
    if (ahead.length() > .01f)
      return object().setPosition(object().position() + ahead.unit() * std::min(ahead.length(), speed * loop.delta));
    if (figure->state == "move") figure->play("stand");
    if ((rest -= loop.delta) <= 0) decide();
  }

 private:
  void decide() {
    rest = between(idleTimeRange);
    const std::optional<Vec3> spot = randomBelow(3) ? navigation::nearest(home + withinDisc(area), .3f) : std::nullopt;
    if (spot) {
      target = *spot;
      figure->flip = target.x < object().position().x;
    }
    figure->play(spot ? "move" : "idle");
  }
  Ref<SpriteView> figure;
  Vec3 home, target;
  float rest = 1;
};

// Its children are hidden animals. Now and then some of them show up.
class RandomOutRabbit : public Component {
 public:
  int maxRabbitNumber = 1;
  float minAppearTime = 4, maxAppearTime = 10, seenFor = 2.5f;
  void onStart() override { hide(); }

 private:
  void hide() {
    for (SceneObject* rabbit : object().children()) rabbit->setActive(false);
    after(between({minAppearTime, maxAppearTime}), &RandomOutRabbit::Appear);
  }
  void Appear() {
    std::vector<SceneObject*> hidden = object().children();
    for (int left = maxRabbitNumber < 1 ? 0 : 1 + randomBelow(maxRabbitNumber); left > 0 && !hidden.empty(); --left) {
      SceneObject* rabbit = Util::Random::GetRandom(hidden);
      std::erase(hidden, rabbit);
      rabbit->local.scale.x = randomBelow(2) ? 1 : -1;
      rabbit->setActive(true);
    }
    after(seenFor, &RandomOutRabbit::hide);
  }
};

DESCRIBE("Ruvek2.Walk.RandomMove", RandomMove, void, area, speed, idleTimeRange);
DESCRIBE("Ruvek2.Walk.RandomOutRabbit", RandomOutRabbit, void, maxRabbitNumber, minAppearTime, maxAppearTime, seenFor);

}  // namespace
}  // namespace town

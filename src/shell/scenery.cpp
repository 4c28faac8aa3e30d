/*
 * Draws a map's painting and moves what lives in it. While TownStage is active it sets the shared
 * worldLight by the hour; Daylight gives the same colour to single objects as a tint. Clouds and
 * banners keep no parts between frames but work out each shape from time and seeds. Walkers do
 * have a state: onUpdate() takes a step along the path, and arrive() picks the next point.
 */
#include "shell/scenery.h"

#include <cmath>

#include "engine/core/clock.h"
#include "engine/draw/display.h"
#include "engine/interface/arrangements.h"
#include "engine/interface/blocks.h"
#include "engine/scene/loop.h"
#include "engine/world/light.h"
#include "engine/world/skeleton.h"
#include "ui/func/Func.h"

DESCRIBE("TownStage", TownStage, Visible, picture, land, landTop, music);
DESCRIBE("Daylight", Daylight, void);
DESCRIBE("TownLand", TownLand, Visible, stage);
DESCRIBE("Clouds", Clouds, Visible, count, wide, high, size, flat, speed, colour);
DESCRIBE("Banner", Banner, Visible, wide, high, colour, hem);
DESCRIBE("Walker", Walker, void, path, speed, rest, shrink, hop, round, wait);

// Writes y to the depth as well. Walker reads its place on the path back from z, which a hop
// doesn't change.
static void stand(SceneObject& object, Vec2 at) { object.local.position = {at.x, at.y, at.y}; }

// --- the ground

void TownStage::rest(bool covered) {
  // Drops a sleep that is still pending, so a page that closes again within .3 seconds doesn't
  // switch the town off afterwards.
  cancel(&TownStage::sleep);
  if (covered) after(.3, &TownStage::sleep);
  else object().setActive(true);
}

// Zero for a picture that isn't known, and paint() then draws nothing.
static Vec2 pixelsOf(const std::string& picture) {
  const Json* about = pictureAbout(picture);
  return about ? Vec2{as<float>((*about)["size"][0]), as<float>((*about)["size"][1])} : Vec2();
}

Vec2 TownStage::size() const { return pixelsOf(picture) * pixel; }

// Draws a picture that begins `top` pixels below the upper edge of the stage's whole picture.
void TownStage::paint(const Camera& camera, const std::string& name, float top) const {
  const Vec2 own = pixelsOf(name);
  if (own.x <= 0) return;
  const float scale = pixel * camera.scaleAt(object().position());
  // The corner is that of the whole picture, whichever part is drawn, so the land lies exactly on
  // its place in the painting.
  const Vec2 corner = camera.toScreen(object().position()) - pixelsOf(picture) * (scale / 2);
  display->painter.draw(display->pictures.whole(name).sprite, {corner.x, corner.y + top * scale, own.x * scale, own.y * scale});
}

// --- the light

Colour lightOfHour() {
  // Has to be ascending and run from 0 to 24: then any hour has an entry before and one after it,
  // and next[-1] is valid. At 7:30 the light is halfway between those of 6.5 and 8.5.
  static constexpr std::pair<float, int> hours[]{{0, 0x8090C4},     {5, 0x8C98C4},  {6.5f, 0xF4CABC},  {8.5f, 0xFFFFFF}, {16.5f, 0xFFFFFF},
                                                 {18.5f, 0xFFDDB4}, {20, 0xE4AEA0}, {21.5f, 0x989EC8}, {24, 0x8090C4}};
  const DateTime now = Func::StampToDateTime(int64_t(wallTime()));
  const float hour = float(now.hour) + float(now.minute) / 60;
  const auto* next = std::ranges::find_if(hours, [hour](const auto& each) { return each.first > hour; });
  return mix(Colour(next[-1].second), Colour(next->second), (hour - next[-1].first) / (next->first - next[-1].first));
}

void TownStage::onUpdate() { worldLight = lightOfHour(); }

void TownStage::onDisable() {
  Visible::onDisable();
  // onUpdate() no longer runs, so the last hour's light would otherwise stay for whatever is shown
  // next.
  worldLight = Colour();
}

// Tints just one kind: the object's own image, else the ground of its child, else all figures
// below it.
void Daylight::onUpdate() {
  const Colour light = lightOfHour();
  const Ref<SceneObject> ground = object().child("ground");
  if (const Ref<Image> house = object().get<Image>()) house->tint = light;
  else if (const Ref<Ground> land = ground ? ground->get<Ground>() : nullptr) land->tint = land->tint2 = light;
  else
    for (const Ref<Skeleton>& person : object().allBelow<Skeleton>()) person->tint = light;
}

// --- the air

static float chance(int seed) {  // always the same for the same seed
  // Gives 0 to 1, also for negative values: -2.3 becomes .7. Real chance would make the clouds
  // jump at each frame.
  const float wild = std::sin(float(seed) * 127.1f + 11.7f) * 43758.547f;
  return wild - std::floor(wild);
}

void Clouds::onUpdate() { time += loop.delta; }
void Clouds::draw(const Camera& camera) {
  Painter& painter = display->painter;
  const Sprite soft = display->pictures.kit("glow").sprite;
  const Pose pose = object().world();
  for (int i = 0; i < count; ++i) {
    const float large = size * (.6f + .8f * chance(i * 7 + 1));
    // Wraps around the width: with 18, a cloud at 17.5 that drifts on by 1 comes to .5, so x is
    // -8.5. The speed mustn't be negative, as fmod keeps the sign.
    const float x = float(std::fmod(chance(i * 7 + 2) * wide + time * speed * (.6f + .8f * chance(i * 7 + 3)), wide)) - wide / 2,
                y = (chance(i * 7 + 4) - .5f) * high;
    // Seven soft spots make one cloud. Their size factor falls from .95 in the middle to .45 at
    // both ends, before chance varies it.
    for (int heap = 0; heap < 7; ++heap) {
      const int seed = i * 31 + heap * 3;
      const float along = (float(heap) - 3) / 3, r = large * (.95f - .5f * std::abs(along)) * (.8f + .5f * chance(seed));
      const Vec3 at = pose * Vec3(x + along * large * 1.5f, y + (chance(seed + 1) - .2f) * r * flat * .6f);
      const Vec2 middle = camera.toScreen(at);
      const float w = 2 * r * camera.scaleAt(at), h = w * flat;
      painter.draw(soft, {middle.x - w / 2, middle.y - h / 2, w, h}, colour);
    }
  }
}

void Banner::draw(const Camera& camera) {
  Painter& painter = display->painter;
  const Pose pose = object().world();
  const Vec2 from = camera.toScreen(pose.position);
  const float k = camera.scaleAt(pose.position) * std::abs(pose.scale.y), w = wide * k, h = high * k;
  constexpr int strips = 14;
  painter.fill({from.x - 1.5f, from.y - 3, 2.5f, h + 10}, Colour(0x2A1C12));
  for (int i = 0; i < strips; ++i) {
    const float part = float(i) / strips;
    // The position is part of the phase, so banners at different places don't wave in step.
    const double phase = loop.time * 4.2 - part * 5 + pose.position.x;
    // The wave grows with the distance from the pole and is zero at it, where the cloth is fixed.
    const float y = from.y + float(std::sin(phase)) * h * .13f * part, light = .82f + .18f * float(std::cos(phase)),
                tail = h * (1 - part * .35f);
    // Strips overlap by .6 pixels, so that no gaps show between them.
    const Rect strip{from.x + part * w, y + (h - tail) * .35f, w / strips + .6f, tail};
    painter.fill(strip, mix(0x000000, colour, light), mix(0x000000, colour, light * .8f));
    painter.fill({strip.x, strip.bottom() - h * .14f, strip.w, h * .14f}, mix(0x000000, hem, light));
  }
}

// --- people

void Walker::onStart() {
  figure = object().get<SpriteView>();
  if (!path.empty()) stand(object(), path[0]);
}

// Stands for 2 seconds, plays "idle" once, then stands again.
void Walker::idle() {
  if (figure->state == "move" || (figure->state == "idle" && figure->over())) figure->play("stand");
  else if (figure->state == "stand" && figure->time > 2) figure->play("idle");
}

void Walker::onUpdate() {
  if (!figure) return;
  // A path of fewer than two points ends here, which also keeps path[next] valid, as next starts
  // at 1.
  if ((wait -= loop.delta) > 0 || path.size() < 2) return idle();
  // Without a walking animation, the figure hops.
  if (figure->state != "move") {
    figure->play("move");
    hops = figure->over();
  }
  Vec3& at = object().local.position;
  // Gets smaller with the height above the first point: with shrink .25, a point 2 higher gives
  // half the size. The speed shrinks along with it.
  const float size = 1 - shrink * (at.z - path[0].y);
  object().local.scale = {size, size, 1};
  const Vec2 here{at.x, at.z}, way = path[next] - here;
  const float left = way.length(), step = speed * size * loop.delta;
  if (std::abs(way.x) > .01f) figure->flip = way.x < 0;
  // Also true at a distance of zero, so the division below is never by zero.
  const bool there = left <= step;
  stand(object(), there ? path[next] : here + way * (step / left));
  if (hops && !there) at.y += hop * size * float(std::abs(std::sin(figure->time * 7)));
  if (there) arrive();
}

// With three points, next runs 1, 2, 1, 0, 1. The direction turns before next changes, so it
// doesn't fall below 0. A round path jumps to its first point and rests there.
void Walker::arrive() {
  const bool end = forth ? next + 1 == path.size() : next == 0;
  if (end) wait = rest;
  if (end && round) {
    stand(object(), path[0]);
    return void(next = 1);
  }
  if (end) forth = !forth;
  next += forth ? 1 : -1;
}

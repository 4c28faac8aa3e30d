#include "engine/world/sprite_view.h"

#include "engine/draw/display.h"
#include "engine/scene/loop.h"

DESCRIBE_ENUM("SpriteView.Aim", SpriteView::Aim, upright, facing, flight);
DESCRIBE("SpriteView", SpriteView, Visible, picture, state, pixel, speed, tint, flip, grey, additive, shadow, time, progress, aim, spin,
         squash, play);

void SpriteView::play(std::string_view name) {
  state = name;
  time = 0;
}
void SpriteView::onUpdate() { time += loop.delta * speed; }

bool SpriteView::over() const {
  bool over = true;
  if (display) display->pictures.frameAt(picture, state, time, &over);
  return over;
}

Vec3 SpriteView::extent() const {
  const Json* about = pictureAbout(picture);
  if (!about) return {};
  const Json& first = (*about)["frames"][0];
  const Vec2 whole = as<Vec2>((*about)["size"]);
  return Vec3(as<float>(first[2], whole.x), as<float>(first[3], whole.y) * squash) * (pixel * std::abs(object().world().scale.y) / 2);
}

// Returns the next larger size in which pictures are kept: there are four for each doubling. The pictures are stretched a little to fit.
// Otherwise a moving camera would need new ones in every frame.
static float keptScale(float wanted) {
  constexpr float natural = .45f;  // screen units per pixel of a figure, seen by a camera of size 3.6
  return natural * std::exp2(std::ceil(std::log2(wanted / natural) * 4 - .02f) / 4);
}

void SpriteView::onDisable() {
  Visible::onDisable();
  last = heading = {};
}

int SpriteView::frameDue() const {
  const Json* about = progress >= 0 ? pictureAbout(picture) : nullptr;
  return about ? toInt(progress * float((*about)["frames"].size())) : display->pictures.frameAt(picture, state, time);
}

float SpriteView::turnOnScreen(const Camera& camera, const Pose& pose) {
  Vec3 top = aim == Aim::facing ? Vec3(0, 1, 0) : pose.rotation * Vec3(0, 1, 0);
  if (aim == Aim::flight) {
    if (last && (pose.position - *last).length() > .001f) heading = pose.position - *last;
    last = pose.position;
    top = heading.value_or(pose.rotation * Vec3(0, 0, 1));
  }
  const Vec3 seen = camera.object().world().rotation.inverse() * top;
  return std::atan2(seen.x, seen.y) + float(std::fmod(spin * time, 360)) * 3.14159265f / 180;
}

void SpriteView::draw(const Camera& camera) {
  if (progress >= 1) return;
  const Pose pose = object().world();
  const float wanted = pixel * std::abs(pose.scale.y) * camera.scaleAt(pose.position);
  if (wanted < .01f) return;
  Painter& painter = display->painter;
  const bool film = progress >= 0 || aim != Aim::upright;  // effects have many sizes, so they are kept in one and stretched
  const bool ground = picture.starts_with("backdrops/") || picture.starts_with("fights/");  // read once, then stretched with the view
  const float kept = ground ? 1 / painter.unit : film ? 1 : keptScale(wanted);
  const Pictures::Frame frame = ground ? display->pictures.whole(picture) : display->pictures.frame(picture, frameDue(), kept);
  if (!frame.sprite) return;

  const bool facesLeft = aim == Aim::facing && (camera.object().world().rotation.inverse() * (pose.rotation * Vec3(0, 0, 1))).x < -.01f;
  const bool mirrored = (flip != (pose.scale.x < 0)) != facesLeft;
  const float turn = turnOnScreen(camera, pose), c = std::cos(turn), s = std::sin(turn);
  const float k = wanted / kept * painter.now.scale, w = std::round(frame.size.x * painter.unit) * k,
              h = std::round(frame.size.y * painter.unit) * k * squash;
  const Vec2 toMiddle{(frame.size.x / 2 - frame.anchor.x) * (mirrored ? -1.f : 1.f) * k * painter.unit,
                      (frame.size.y / 2 - frame.anchor.y) * k * painter.unit * squash};
  const Vec2 foot = camera.toScreen(pose.position);
  if (shadow)  // as wide as a painted figure
    painter.draw(display->pictures.kit("shade").sprite, {foot.x - 68 * wanted, foot.y - 27 * wanted, 136 * wanted, 44 * wanted}, tint);
  const Rect place = painter.toPixels({foot.x, foot.y, 0, 0});
  const float x = place.x + c * toMiddle.x - s * toMiddle.y - w / 2, y = place.y + s * toMiddle.x + c * toMiddle.y - h / 2;
  painter.now.grey |= grey;
  painter.now.add |= additive && camera.allowHDR;
  const bool upright = std::abs(turn) < .001f;
  const float left = upright ? std::round(x) : x,
              wide = upright && ground ? std::round(x + w) - left : w;  // so that the next piece of land begins where this one ends
  painter.stretch(frame.sprite, {left, upright ? std::round(y) : y, wide, h}, tint, upright ? 0 : turn, mirrored);
}

/*
 * Bends a flat grid of points and paints a disc picture over it, so that the disc looks soft and
 * follows a pull. onStart copies the grid twice: m_FirstVectors keeps the rest form, and
 * m_NowVectors is what gets bent and painted. TargetVector sets the pull, and onUpdate then bends
 * the points step by step, in the way m_FilterType picks. The animations drive scale, colour and
 * position with tweens, while ripple writes straight into m_NowVectors. Until onStart has run
 * there are no points, and onUpdate and paint do nothing.
 */
#include "ui/touch/SlimeController.h"

#include <numbers>
#include <optional>

#include "engine/interface/widgets.h"
#include "framework/Util.h"

DESCRIBE("ParametricPlane.Shape", ParametricPlane::Shape, void, subdivisionsWidth, subdivisionsHeight, align, invert, invertNormal, width,
         height);
DESCRIBE("ParametricPlane", ParametricPlane, void, shape);
DESCRIBE("SlimeController", SlimeController, Box, m_FilterType, m_OrgColor, moveV, randVR, FadeInAnim, FadeOutAnim, CrushAnim, ButtonAnim,
         ScaleUpDownAnim, ScaleUpAim);

static constexpr float halfTurn = std::numbers::pi_v<float>;
// x comes before y, so the angle counts clockwise from up, and the minus makes it a turn around z:
// (1, 0) gives -90 degrees.
Quat turnTowards(Vec2 direction) { return Quat::around({0, 0, 1}, -std::atan2(direction.x, direction.y) * 180 / halfTurn); }

// --- the grid

void ParametricPlane::CreateMesh() {
  if (shape != built) ShowMesh();
}

void ParametricPlane::ShowMesh() {
  built = shape;
  // At least one cell each way avoids a division by zero below. onStart counts columns and rows
  // with the same limit, so change both together.
  const int across = std::max(shape.subdivisionsWidth, 1), down = std::max(shape.subdivisionsHeight, 1);
  const Vec3 rights[] = {{0, 0, 1}, {1, 0, 0}, {-1, 0, 0}};
  const Vec3 right = rights[std::clamp(shape.align, 0, 2)] * (shape.invert ? -1 : 1);
  const Vec3 up = shape.align == alignY ? Vec3(0, 0, 1) : Vec3(0, 1, 0);
  normal = up.cross(right) * (shape.invertNormal ? -1 : 1);
  vertices.clear();
  uv.clear();
  triangles.clear();
  for (int row = 0; row <= down; ++row)
    for (int column = 0; column <= across; ++column) {
      const Vec2 share{float(column) / float(across), 1 - float(row) / float(down)};
      uv.push_back(share);
      vertices.push_back(right * (std::max(shape.width, 0.f) * (share.x - .5f)) + up * (std::max(shape.height, 0.f) * (share.y - .5f)));
      // Each remaining point closes the cell to its lower left. With 2 cells across, point 1 has
      // bottom = 1 + 2 + 1 = 4, and its triangles are 3, 0, 1 and 3, 1, 4.
      if (row == down || column == 0) continue;
      const int top = row * (across + 1) + column, bottom = top + across + 1;
      if (shape.invertNormal) triangles.insert(triangles.end(), {bottom - 1, top, top - 1, bottom - 1, bottom, top});
      else triangles.insert(triangles.end(), {bottom - 1, top - 1, top, bottom - 1, top, bottom});
    }
}

// --- the pad's shape

void SlimeController::onStart() {
  const Ref<ParametricPlane> plane = object().get<ParametricPlane>();
  plane->CreateMesh();
  columns = std::max(plane->shape.subdivisionsWidth, 1) + 1;
  rows = std::max(plane->shape.subdivisionsHeight, 1) + 1;
  for (const Vec3& vertex : plane->vertices) m_FirstVectors.push_back(vertex.xy());
  m_NowVectors = m_FirstVectors;
}

void SlimeController::TargetVector(Vec2 pull) {
  // The rotation holds the direction, so the target lies on the y axis. A pull of 260 at scale 130
  // becomes 2. The scale must not be 0.
  m_TargetVector = {0, pull.length() / object().local.scale.y};
  object().local.rotation = turnTowards(pull);
}

void SlimeController::onUpdate() {
  if (tint.a == 0 || m_NowVectors.empty()) return;
  // Shorter pulls become exactly zero, because stretch and dragLegacy compare with zero to tell
  // whether the pad is pulled.
  if (m_TargetVector.y < .5f) m_TargetVector = {};
  if (m_FilterType == Legacy) dragLegacy();
  else if (m_FilterType != New2) stretch();
}

static Vec2 between(Vec2 from, Vec2 to, float part) { return from + (to - from) * part; }

// Returns a grid point of the pad when it has shrunk to a tenth and is at the target. Its lower half still reaches back.
Vec2 SlimeController::shrunk(int row, Vec2 rest) const {
  const float pull = m_TargetVector.y, half = float(rows) / 2;
  if (float(row) < half) return {.1f * rest.x, .1f * rest.y + pull};
  // Falls from 1 at the middle to nearly 0 at the bottom, so the lower rows trail behind. With 10
  // rows, row 5 gets 1 and row 9 gets .2 cubed, .008.
  const float held = std::pow(1 - (float(row) - half) / half, 3.f);
  return {.1f * rest.x * (2 * (pull - rest.y) * (1 - held) + 1), .1f * rest.y * (pull - rest.y + 1) + pull * held};
}

void SlimeController::stretch() {
  const float pull = m_TargetVector.y;
  const bool pulled = m_TargetVector != Vec2();
  if (m_FilterType == New) dtm = std::clamp(dtm + (pull > 1 ? .05f : -.05f), 0.f, 1.f);
  // Goes from 0 to 1 with a wobble: it is already 1 at dtm 1/3, drops to 2/3 at dtm 2/3, and ends
  // at 1.
  const float blend = 1 - .5f * (1 - dtm) * (1 + std::cos(3 * halfTurn * dtm));
  for (int row = 0; row < rows; ++row)
    for (int column = 0; column < columns; ++column) {
      const Vec2 rest = m_FirstVectors[size_t(GetIndex(row, column))];
      Vec2& now = m_NowVectors[size_t(GetIndex(row, column))];
      // Grid steps from the middle of the top edge. A point 4 steps away goes a quarter of the way
      // to the target. The limit of 1 avoids a division by zero at the middle itself.
      const float distance = std::max(std::hypot(float(row), float(columns / 2 - column)), 1.f);
      const Vec2 drawnOut{rest.x * (pull / 50 + 1), rest.y + (pull - rest.y) / distance};
      now = pulled ? between(shrunk(row, rest), drawnOut, blend) : between(now, rest, dt) * blend;
    }
  dt = pulled ? 0 : std::min(dt + .05f, 1.f);
}

void SlimeController::dragLegacy() {
  const bool pulled = m_TargetVector != Vec2();
  // The middle of the top edge goes the whole way and lands on the target. This reads a point, so
  // the grid must not be empty.
  const Vec2 way = m_TargetVector - m_FirstVectors[size_t(columns / 2)];
  for (size_t i = 0; i < m_NowVectors.size(); ++i) {
    const float distance = std::max(std::hypot(float(int(i) / columns), float(int(i) % columns - columns / 2)), 1.f);
    m_NowVectors[i] = pulled ? m_FirstVectors[i] + way * (1 / distance) : between(m_NowVectors[i], m_FirstVectors[i], dt);
  }
  // A pull holds dt at .075, so the return starts slowly. On the 14th frame after release dt is 1,
  // and the points are exactly at rest.
  dt = std::min((pulled ? 0 : dt) + .075f, 1.f);
}

// heightAt returns the ripple's height at an angle around the middle. If it returns nothing, the points there stay where they are.
template <class Height> void SlimeController::ripple(Height heightAt) {
  // A dt left at 1 would let the next step without a pull wipe out the ripple at once.
  dt = 0;
  for (size_t i = 0; i < m_NowVectors.size(); ++i) {
    const float angle = std::atan2(m_NowVectors[i].y, m_NowVectors[i].x);
    if (const std::optional<float> height = heightAt(angle))
      m_NowVectors[i] = m_FirstVectors[i] + Vec2{std::cos(angle), std::sin(angle)} * *height;
  }
}

void SlimeController::paint(Painter& to) {
  if (tint.a == 0 || m_NowVectors.empty()) return;
  const Sprite disc = pictures().symbol("plain-circle", DEFAULT_SCALE);
  const Quat turn = object().world().rotation;
  const auto point = [&](int row, int column) {
    // The points are stored unturned, so the rotation is applied here. y changes sign because it
    // grows downwards on the screen.
    const Vec3 turned = turn * Vec3(m_NowVectors[size_t(GetIndex(row, column))]);
    return at.middle() + Vec2{turned.x, -turned.y};
  };
  const float w = disc.w / float(columns - 1), h = disc.h / float(rows - 1);
  for (int row = 0; row + 1 < rows; ++row)
    for (int column = 0; column + 1 < columns; ++column)
      to.corners({disc.page, disc.x + w * float(column), disc.y + h * float(row), w, h},
                 {point(row, column), point(row, column + 1), point(row + 1, column), point(row + 1, column + 1)}, tint, tint);
}

// --- animations

void SlimeController::SetVisible(bool isVisible) {
  if (isVisible) killTweens(this, "colorAnim");
  opacity(isVisible || m_FilterType == New2);
}

Ref<Tween> SlimeController::play(const char* channel, double seconds, Callback<float> change, TweenOptions options) {
  // Two tweens on one channel would both write the same value each frame, so the new one replaces
  // the old.
  killTweens(this, channel);
  options.id = channel;
  return tween(seconds, std::move(change), options);
}

Ref<Tween> SlimeController::grow(float from, float to, double seconds, EaseType ease, bool unscaled) {
  return play("controllerScale", seconds, {this, [=, this](float part) { resize(mix(from, to, part)); }},
              {.ease = ease, .unscaled = unscaled});
}

void SlimeController::FadeInAnim() {
  isPlayingAnim = false;
  SetVisible(true);
  object().local.position = {};
  // The spring back waits for onComplete. It shares the channel with the first tween and would
  // replace it if started now.
  grow(DEFAULT_SCALE, MIN_SCALE, .1, EaseType::easeOutQuad)->onComplete.add(this, [this] {
    grow(MIN_SCALE, DEFAULT_SCALE, .425, EaseType::easeOutElastic);
  });
}

void SlimeController::FadeOutAnim(bool isMove) {
  isPlayingAnim = false;
  object().local.position = {};
  // New2 doesn't fade. For the others each step starts from the colour already faded, so the fade
  // runs faster than its linear ease.
  if (m_FilterType == New2) SetVisible(true);
  else
    play("colorAnim", .3, {this, [this](float part) { tint = mix(tint, m_OrgColor.at(0), part); }},
         {.ease = EaseType::linear, .delay = .2, .unscaled = true});
  if (!isMove) return;
  grow(DEFAULT_SCALE, MIN_SCALE, .5, EaseType::easeOutElastic);
  const auto dip = [this](float part) {
    // y first drops to -30, passing -15 at part .1. From part .2 on, this factor springs from 1 to
    // 0 and brings the pad back.
    const float back = easing(EaseType::easeOutElastic)(1, 0, std::max(part - .2f, 0.f) / .8f);
    object().local.position.y = -30 * std::min(part / .2f, 1.f) * back;
  };
  play("controllerMove", .5, {this, dip}, {.ease = EaseType::linear, .unscaled = true});
}

void SlimeController::CrushAnim(float scale) {
  isPlayingAnim = false;
  object().local.position = {};
  const float waves = 5 + randVR * float(randomBelow(1001)) / 1000, phase = float(randomBelow(1001)) / 10;
  if (m_FilterType != New2) ripple([&](float angle) { return std::optional(moveV * (std::sin(phase + waves * angle) + 1) / 2); });
  // A scale of 1.3 at size 130 starts at 169 and settles at 130. If another scaling is under way,
  // the size of this moment becomes the final one.
  grow(object().local.scale.x * scale, object().local.scale.x, .5, EaseType::easeOutElastic, false);
}

void SlimeController::ButtonAnim(float rate) {
  killTweens(this, "controllerScale");
  killTweens(this, "colorAnim");
  object().local.position = {};
  object().local.rotation = {};
  // This stays set, so a later CrushAnim uses the new ripple height, too.
  moveV = rate / 2;
  ripple([this](float angle) {
    // From -45 to 135 degrees, which is the upper right half.
    const bool facing = angle >= -halfTurn / 4 && angle <= halfTurn * 3 / 4;
    return facing ? std::optional((std::sin(4 * angle + 45) + 1) * moveV / 2) : std::nullopt;
  });
  // Runs for every filter type, and needs the check because dragLegacy reads a point of the top
  // row.
  if (!m_NowVectors.empty()) dragLegacy();
}

void SlimeController::ScaleUpDownAnim() {
  isPlayingAnim = false;
  SetVisible(true);
  grow(300, 800, .2, EaseType::easeInQuad, false)->onComplete.add(this, [this] {
    grow(800, 300, .6, EaseType::easeOutElastic, false);
    play("controllerColor", .3, {this, [this](float part) { alpha = 150 * (1 - part) / 255; }}, {.ease = EaseType::linear, .delay = .1});
  });
}

void SlimeController::ScaleUpAim() {
  // Repeated calls would restart the growth each time. The flag is cleared by the fades, CrushAnim
  // and ScaleUpDownAnim, but not by ButtonAnim.
  if (std::exchange(isPlayingAnim, true)) return;
  alpha = 150.f / 255;
  grow(object().local.scale.x, MAX_SCALE, .2, EaseType::linear, false);
}

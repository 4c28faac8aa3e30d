/*
 * Draws the stage on which two leading roles stand and puts their figures in place. Nearly
 * everything follows from turn: nearness, footOf and sideOf make size, fading and position of it,
 * by a different formula for each kind. paint goes from back to front: backdrop, the farther
 * portrait, the nearer one, ground and frame. The figures are boxes of their own, so onLate moves
 * them, to the same spots that paintGround lights.
 */
#include "features/account/roles/RoleStage.h"

#include <cmath>
#include <numbers>

#include "engine/interface/blocks.h"

namespace account {

DESCRIBE_ENUM("RoleStageKind", RoleStage::Kind, turntable, camera, places);
DESCRIBE("RoleStage", RoleStage, Box, kind, backdrop);

static constexpr float pi = std::numbers::pi_v<float>, apart = .62f * pi;  // apart: angle between the roles on the disc
static constexpr float discFromRight = 230, discFromBottom = 92;
static constexpr Vec2 discRadius{205, 62};

// Angle 0 is the point nearest to the viewer, as y grows downwards, and a quarter turn is the
// right end.
static Vec2 onEllipse(Vec2 middle, Vec2 radius, float angle) {
  return middle + Vec2{std::sin(angle) * radius.x, std::cos(angle) * radius.y};
}

// Paints a disc of planks that meet in the middle, in two alternating colours.
static void paintDisc(Painter& to, Vec2 middle, Vec2 radius, float angle, Colour one, Colour other) {
  // 48 wedges make 16 planks. The number of planks has to be even, or two of the same colour would
  // meet where the circle closes.
  constexpr int wedges = 48, wedgesInPlank = 3;
  for (int i = 0; i < wedges; ++i) {
    const Vec2 from = onEllipse(middle, radius, angle + 2 * pi * float(i) / wedges);
    const Vec2 until = onEllipse(middle, radius, angle + 2 * pi * float(i + 1) / wedges);
    const Colour shade = i / wedgesInPlank % 2 ? one : other;
    to.corners(to.white, {from, until, middle, middle}, shade, shade);
  }
}

float RoleStage::nearness(int role) const { return std::clamp(1 - std::abs(float(role) - turn), 0.f, 1.f); }

Vec2 RoleStage::footOf(int role) const {
  const Vec2 disc{at.right() - discFromRight, at.bottom() - discFromBottom};
  switch (kind) {
    case Kind::turntable: return onEllipse(disc, discRadius * .68f, (float(role) - turn) * apart);
    case Kind::camera: return {disc.x + sideOf(role), at.bottom() - 56};
    default: return {at.middle().x + (role ? 96.f : -96.f), at.bottom() - 40};
  }
}

// Places the figures, which are boxes beside this one. The nearer one is drawn last.
void RoleStage::onLate() {
  // The feet are nine tenths down the figure, so its middle goes .4 of its scaled height above the
  // foot: 200 for a height of 500 at size 1.
  constexpr float footInFigure = .9f;
  for (int role = 0; role < int(roles.size()); ++role) {
    Box& figure = *roles[size_t(role)].figure;
    const float size = kind == Kind::camera ? 1 : kind == Kind::places ? .55f + .15f * nearness(role) : .62f + .38f * nearness(role);
    const Vec2 shift = footOf(role) - Vec2{0, figure.at.h * (footInFigure - .5f) * size} - figure.at.middle();
    figure.object().local.position = {shift.x, -shift.y, 0};
    figure.object().local.scale = {size, size, 1};
    // The camera shows a figure only close to the front: nearness .9 gives alpha .4, and from 5/6
    // down it is invisible.
    figure.alpha = kind == Kind::camera ? std::clamp(nearness(role) * 6 - 5, 0.f, 1.f) : 1;
    figure.grey = kind != Kind::camera && nearness(role) < .5f;
    figure.blocksTouches = false;
    const SceneObject& other = roles[size_t(1 - role)].figure->object();
    // Moves only the nearer figure, and only while it is still behind. The use of 1 - role needs
    // exactly two roles.
    if (nearness(role) > .5f && figure.object().index() < other.index()) figure.object().setIndex(other.index());
  }
}

void RoleStage::paintPortrait(Painter& to, int role) const {
  const float side = at.h - 16, near = nearness(role);
  const float outside = role ? 112 : 56;  // hides the picture's cut edge outside the frame
  Rect place{at.x - outside, at.bottom() - side, side, side};
  PictureStyle style{.tint = Colour(), .shown = 1, .head = .2f};
  if (kind == Kind::turntable) {
    place.x -= 120 * (1 - near);
    style.tint = Colour(0xFFFFFF, std::max(0.f, near * 2 - 1));
  }
  if (kind == Kind::camera) place.x += sideOf(role);
  if (kind == Kind::places) {
    const uint32_t light = uint32_t(90 + 165 * near);
    place.x = role ? at.right() - side + outside : at.x - outside;
    style.flip = role == 1;
    style.tint = Colour(light * 0x010101);
  }
  paintPicture(to, roles[size_t(role)].portrait, place, style);
}

void RoleStage::paintGround(Painter& to) const {
  to.fill({at.x, at.bottom() - 150, at.w, 150}, Colour(theme::night, 0), Colour(theme::night, .7f));
  if (kind == Kind::turntable) {
    const Vec2 disc{at.right() - discFromRight, at.bottom() - discFromBottom};
    paintDisc(to, disc + Vec2{0, 18}, discRadius + Vec2{6, 3}, 0, Colour(0x2B1C10), Colour(0x2B1C10));
    paintDisc(to, disc, discRadius + Vec2{6, 3}, 0, Colour(theme::brass), Colour(theme::brass));
    // The planks turn by the same angle as the roles in footOf, so the figures seem fixed to the
    // disc.
    paintDisc(to, disc, discRadius, -turn * apart, Colour(0x7A5633), Colour(0x664527));
  }
  if (marked < 0) return;
  const Vec2 foot = footOf(marked);
  to.draw(pictures().kit("glow").sprite, {foot.x - 170, foot.y - 56, 340, 112}, Colour(theme::brassPale));
}

void RoleStage::paint(Painter& to) {
  const Painter::State whole = to.now;
  // The backdrop is wider than the stage by pan and slides left by that much as turn goes to 1, so
  // it covers the stage throughout.
  const float pan = kind == Kind::camera ? 320 : kind == Kind::turntable ? 60 : 0;
  to.clip(at);
  to.draw(pictures().backdrop("backdrops/" + backdrop, at.w + pan, at.h),
          {at.x - pan * std::clamp(turn, 0.f, 1.f), at.y, at.w + pan, at.h});
  to.fill(at, Colour(theme::night, .35f), Colour(theme::night, .1f));
  const int front = turn > .5f;
  if (roles.size() == 2) {
    paintPortrait(to, 1 - front);
    paintPortrait(to, front);
  }
  paintGround(to);
  // Lifts the clip first, as the frame reaches 2 beyond the stage.
  to.now = whole;
  paintKit(to, "cell-line", at.in(-2), Colour(theme::brass));
}

}  // namespace account

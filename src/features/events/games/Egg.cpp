/*
 * Draws an egg from computed shapes and plays its breaking from one clock, age. crack() sets it to
 * 0, onUpdate() moves it on in real time until lasts, and paint() derives the phase from it: a
 * shaking egg, two parting halves, then a new egg fading in. At rest age stays at lasts, where the
 * new egg is fully opaque.
 */
#include "features/events/games/Egg.h"

#include "engine/interface/sparks.h"
#include "engine/scene/loop.h"
#include "features/events/games/common.h"
#include "ui/popups/pieces.h"

namespace events {

DESCRIBE("Egg", Egg, Box, kind);

enum ShellPiece { wholeShell, upperShell, lowerShell, shellScales };

static float fromShell(Vec2 point, int piece) {
  const float outline = (Vec2{point.x / (.72f + .13f * point.y), point.y}.length() - .97f) * .8f;
  // Teeth repeat every .36, and the crack runs between y = -.22 and y = .014. Adding 2 keeps the
  // argument of fmod positive, since its result takes the sign of the dividend.
  const float crack = (point.y + .22f - std::abs(std::fmod(point.x + 2, .36f) - .18f) * 1.3f) * .6f;
  if (piece == upperShell) return std::max(outline, crack);
  if (piece == lowerShell) return std::max(outline, -crack);
  if (piece == wholeShell) return outline;
  // Each row of scales is shifted by .16, half a scale's width, against the row above.
  const float row = std::floor((point.y + 1) / .2f);
  const Vec2 inScale{std::fmod(point.x + 2 + row * .16f, .32f) - .16f, std::fmod(point.y + 1, .2f) - .02f};
  return std::max(outline, std::abs(inScale.length() - .165f) - .01f);
}

// Indexed by ShellPiece, so the order must match that enum.
static DrawnShape eggShapes[] = {
    {192, fromShell, wholeShell}, {192, fromShell, upperShell}, {192, fromShell, lowerShell}, {192, fromShell, shellScales}};
constexpr std::pair<uint32_t, uint32_t> eggColours[] = {{0xB9DC9C, 0x2F5A2C}, {0xB5D9F7, 0x24497A}, {0xFFF0B8, 0xA5661A}};

void Egg::onUpdate() {
  // Comparing the old age with the new one catches the moment of opening once per hit, even if a
  // long frame jumps past it.
  const float before = std::exchange(age, std::min(lasts, age + loop.realDelta));
  if (before < opens && age >= opens) {
    burst(this);
    playKeySound("EggCrack");
  }
}

void Egg::paintShell(Painter& to, Rect place, int piece, float turn, float alpha) const {
  const auto [light, dark] = eggColours[std::clamp(kind, 0, 2)];
  const Colour edge(theme::night, alpha), scales(dark, .55f * alpha);
  to.draw(eggShapes[piece].in(to), place.in(-3), edge, edge, turn);
  to.draw(eggShapes[piece].in(to), place, Colour(light, alpha), Colour(dark, alpha), turn);
  if (piece != wholeShell) return;
  to.draw(eggShapes[shellScales].in(to), place, scales, scales, turn);
  paintGlow(to, place.middle() - Vec2{place.w * .1f, place.h * .22f}, place.w * .24f, Colour(0xFFFFFF, .6f * alpha));
}

void Egg::paint(Painter& to) {
  const float side = at.h - 26;
  const Rect place{at.middle().x - side / 2, at.y + 2, side, side};
  paintGlow(to, at.middle(), side * .95f, Colour(eggColours[std::clamp(kind, 0, 2)].first, .25f));
  paintPicture(to, "icon/activityyy/nest", {at.middle().x - side * .6f, at.bottom() - side * .72f, side * 1.2f, side * .8f});
  if (age < opens) {
    // The hammer's angle goes from 50 to -70, slowly at first: halfway it is still at 35.
    const float part = age / opens;
    paintShell(to, place, wholeShell, std::sin(age * 40) * .14f * part, 1);
    paintSymbol(to, "flat-hammer", {place.right() - 56, place.y - 24, 84, 84}, theme::brassPale, theme::brass, true,
                50 - 120 * part * part * part);
  } else if (age < shown + .3f) {
    // From shown on, part stays at 1: the upper half has faded out and the lower one waits another
    // .3 seconds. out starts fast and slows down, with .75 at half time.
    const float part = std::min(1.f, (age - opens) / (shown - opens)), out = 1 - (1 - part) * (1 - part);
    paintGlow(to, place.middle() - Vec2{0, 24}, side * (.4f + .6f * out), theme::brassLight);
    paintShell(to, place, lowerShell, 0, 1);
    paintShell(to, {place.x - 60 * out, place.y - 46 * out, side, side}, upperShell, -.9f * out, 1 - part * part * part);
  } else paintShell(to, place, wholeShell, 0, std::min(1.f, (age - shown - .3f) / .35f));
  paintChildren(to);
}

}  // namespace events

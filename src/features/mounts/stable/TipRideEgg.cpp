/*
 * Shows an egg in the middle of the screen and, after a tap, lets it shrink and fly away before
 * the popup closes. OnBeforeShow undoes what the last flight changed, so the same popup can be
 * shown again. The tap plays a burst, and half a second later tweenTo starts the flight and sets
 * the time for closing. The static instance is held from showing to hiding and keeps Show from
 * opening a second popup.
 */
#include "features/mounts/stable/TipRideEgg.h"

#include "engine/interface/sparks.h"
#include "engine/motion/tween.h"
#include "features/town/hud/entries.h"
#include "ui/screens.h"
#include "ui/tips/TipDialog.h"

namespace mounts {

DESCRIBE("zelq.ui.tip.TipRideEgg", TipRideEgg, ViewController, eggTweenCont, eggFX, onClickClose);

void TipRideEgg::Show() {
  if (!instance) OpenUI("TipRideEgg", {.parent = container(Layer::FrontTop), .isAdd = true});
}

void TipRideEgg::OnBeforeShow() {
  instance = this;
  flies = false;
  eggTweenCont->wish.hang = hangAt(.5f, .5f);
  eggTweenCont->object().local.scale = {1, 1, 1};
  show(eggFX, true);
  sparkle(eggTweenCont, true);
  teachFinger(false);
}

void TipRideEgg::OnAfterHide() {
  instance = nullptr;
  teachFinger(true);
}

void TipRideEgg::onClickClose() {
  // The flag stays set until the next showing, so further taps can't start a second flight.
  if (std::exchange(flies, true)) return;
  sparkle(eggTweenCont, false);
  burst(eggTweenCont);
  after(.5, &TipRideEgg::tweenTo);
}

// The egg flies to the heroes' button or, if there is none, to the bottom right corner.
Vec2 TipRideEgg::pointTo() const {
  if (const Vec2 entry = town::MainPoints::getPoint("toHeroes"); entry.x > 0) return entry;
  const Rect screen = object().box->at;
  return {screen.x + screen.w - 80, screen.y + screen.h - 60};
}

void TipRideEgg::tweenTo() {
  constexpr double flight = 1.5, rest = .2;
  show(eggFX, false);
  // The way is measured from the egg's middle, as an offset from its place at the centre. At a
  // part of .5 the egg has covered half of it and has a scale of .725.
  const Vec2 way = pointTo() - eggTweenCont->at.middle();
  const auto fly = [this, way](float part) {
    const float scale = mix(1.f, .45f, part);
    eggTweenCont->wish.hang = hangAt(.5f, .5f, way.x * part, way.y * part);
    eggTweenCont->object().local.scale = {scale, scale, 1};
  };
  tween(flight, {this, fly}, {.ease = EaseType::easeOutCubic});
  after(flight + rest, [] { CloseUI("TipRideEgg"); });
}

}  // namespace mounts

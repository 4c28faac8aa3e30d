/*
 * Draws the battle screen's special boxes and builds the composite ones out of plain engine
 * widgets. The paint methods share the Painter that is handed to them: one that changes its state
 * keeps a copy first and puts it back at the end, so that whatever is painted next isn't affected.
 * The put functions create a widget inside a parent and return the piece that callers go on to
 * change. Copies of templates go through one shared pool, out by takeFromBattlePool and back by
 * returnToBattlePool.
 */
#include "battle/hud/widgets.h"

#include "assets/LoadManager.h"
#include "battle/camera/InGameCameraManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "engine/motion/animator.h"
#include "engine/scene/pool.h"
#include "engine/world/camera.h"
#include "services/ConstUtility.h"

DESCRIBE("Cue", Cue, Box, enter, leave, zoom, from, away);
DESCRIBE("LifeBar", LifeBar, Slider);
DESCRIBE("Pennant", Pennant, Box);
DESCRIBE("CoolingImage", CoolingImage, Image);
DESCRIBE("TurningImage", TurningImage, Image, turn);
DESCRIBE("ReadyMark", ReadyMark, Box);
DESCRIBE("Vignette", Vignette, Box, colour);

// --- drawing

void Cue::paint(Painter& to) {
  const Painter::State before = to.now;
  // The two factors are multiplied, so the cue is invisible while enter is 0 and again once leave
  // is 1. Only the opacity is clamped. The movement below takes both values as they are, so a
  // motion that overshoots 1 carries the box past its place.
  to.now.tint = to.now.tint.at(std::clamp(enter, 0.f, 1.f) * std::clamp(1 - leave, 0.f, 1.f));
  // With from.y at 40 and enter at .25, the offset is 30. It is multiplied by the current scale to
  // match a parent that is drawn larger or smaller.
  to.now.move = to.now.move + (from * (1 - enter) + away * leave) * to.now.scale;
  if (zoom != 1) to.zoom(mix(zoom, 1, enter), at.middle());
  if (to.now.tint.a) paintChildren(to);
  to.now = before;
}

// The trail sinks towards the filled part by three times the gap plus .04 per second: fast at
// first, while the constant makes sure that it arrives. With the trail at .8 and the part at .5,
// the speed is .94. It can't sink below the part, and when life rises past it, it jumps along at
// once.
void LifeBar::onUpdate() {
  const float behind = trail - part();
  trail = behind <= 0 ? part() : trail - std::min(behind, (behind * 3 + .04f) * loop.realDelta);
}

void LifeBar::paint(Painter& to) {
  Slider::paint(to);
  if (trail <= part()) return;
  const Rect in = at.in(3);
  // Covers just the lost stretch: with the part at .5 and the trail at .8, it starts halfway along
  // and is .3 of the inner width.
  to.fill({in.x + in.w * part(), in.y, in.w * (trail - part()), in.h}, Colour(theme::brassPale, .85f));
  // The trail was filled over what Slider::paint drew, so the children are painted after it to
  // stay on top.
  paintChildren(to);
}

void Pennant::paint(Painter& to) {
  // Two halves meet in the middle, where the lower edge runs down to a point. Without an inset the
  // hem is 15 above the tip. With an inset of 9 the hem is 22.2 above the box's bottom and the tip
  // 9, so the point gets slightly flatter inwards.
  const auto cloth = [&](float inset, Colour top, Colour bottom) {
    const float left = at.x + inset, right = at.right() - inset, middle = at.middle().x;
    const float hem = at.bottom() - 15 - inset * .8f, tip = at.bottom() - inset;
    to.corners(to.white, {{{left, at.y}, {middle, at.y}, {left, hem}, {middle, tip}}}, top, bottom);
    to.corners(to.white, {{{middle, at.y}, {right, at.y}, {middle, tip}, {right, hem}}}, top, bottom);
  };
  // Each cloth covers the inside of the one before. What stays visible is a dark edge 3 wide and,
  // between the insets 9 and 11, a thin line of brass.
  cloth(0, theme::night, theme::night);
  cloth(3, 0xC64E3E, 0x8A2823);
  cloth(9, theme::brass, theme::brass);
  cloth(11, 0xC64E3E, 0x8A2823);
  paintChildren(to);
}

// The whole picture is dimmed a little, even at fill 1, and the curtain darkens its upper part
// further. At fill .25 the curtain covers the upper three quarters.
void CoolingImage::paint(Painter& to) {
  paintPicture(to, picture, at);
  to.fill(at, Colour(theme::night, .15f));
  to.fill({at.x, at.y, at.w, at.h * (1 - std::clamp(fill, 0.f, 1.f))}, Colour(theme::night, .4f));  // the picture stays visible
}

void TurningImage::paint(Painter& to) {
  const Painter::State before = to.now;
  // The colours are added to what lies behind, so black adds nothing. The flag belongs to the
  // painter's state and would stay on for later widgets if the state weren't restored.
  to.now.add = true;
  // The factor turns degrees into radians: 90 becomes about 1.5708.
  to.draw(pictures().picture(picture, at.w, at.h), at, tint, tint, turn * .0174533f);
  to.now = before;
}

// The sine completes a pulse every 1.2 seconds, and the opacity swings between .7 and 1.
void ReadyMark::paint(Painter& to) { paintKit(to, "sel", at, Colour(0xFFFFFF, .85f + .15f * float(std::sin(loop.realTime * 5.236)))); }

void Vignette::paint(Painter& to) {
  const Rect in = at.in(110);
  const std::array<Vec2, 4> outer{{{at.x, at.y}, {at.right(), at.y}, {at.right(), at.bottom()}, {at.x, at.bottom()}}};
  const std::array<Vec2, 4> inner{{{in.x, in.y}, {in.right(), in.y}, {in.right(), in.bottom()}, {in.x, in.bottom()}}};
  // Each pass fills one side of the ring, from the full colour at the outer edge to none at the
  // inner one. The remainder joins the last corner to the first again.
  for (size_t i = 0; i < 4; ++i) to.corners(to.white, {outer[i], outer[(i + 1) % 4], inner[i], inner[(i + 1) % 4]}, colour, colour.at(0));
}

// --- templates, pools and managers

Ref<SceneObject> hudTemplate(const std::string& name) { return LoadManager::GetBundleAsset<SceneObject>(hudBundle, name); }

// Remembers the pool once it is found. Until then, each call looks for it again.
static Ref<SpawnPool> battlePool() {
  static Ref<SpawnPool> pool;
  if (!pool) pool = SpawnPool::named(ConstUtility::POOLINGAMEPOOL);
  return pool;
}

Ref<SceneObject> takeFromBattlePool(const Ref<SceneObject>& original, const Ref<SceneObject>& parent) {
  const Ref<SceneObject> copy = battlePool()->Spawn(original, {}, parent);
  // A copy that was used before may still have its old placement, so it is reset to its parent's
  // origin.
  if (copy) copy->local = {};
  return copy;
}

void returnToBattlePool(const Ref<SceneObject>& copy) {
  if (copy) battlePool()->Despawn(copy);
}

Ref<Camera> battleCamera() { return InGameCameraManager::IsValid() ? InGameCameraManager::I()->mainCamera() : nullptr; }
Ref<InGameManager_Base> battleManager() { return InGameManager_Base::IsValid() ? InGameManager_Base::I() : nullptr; }

// --- building widgets

Ref<Box> putLayer(const Component& in, std::string name) { return hang(put<Box>(in, std::move(name)), hangFull()); }

Ref<Ground> putGround(const Component& in, std::string name, std::string kit, Colour tint) {
  const Ref<Ground> ground = hang(put<Ground>(in, std::move(name)), hangFull());
  ground->kit = std::move(kit);
  // Equal tints give an even surface. putBand changes one of them afterwards to get a fade.
  ground->tint = ground->tint2 = tint;
  return ground;
}

Ref<Symbol> putSymbol(const Component& in, std::string symbol, float size) {
  const Ref<Symbol> sign = hang(put<Symbol>(in, "symbol"), hangAt(.5f, .5f), size, size);
  sign->symbol = std::move(symbol);
  return sign;
}

Ref<Button> putBareButton(const Component& in, std::string name) {
  const Ref<Button> button = put<Button>(in, std::move(name));
  button->bare = true;
  return button;
}

// The name goes to the picture, which is also what is returned. The cell around it is called
// "head" whatever the caller passes.
Ref<Image> putHead(const Component& in, std::string name, const Hang& where, float size, Colour line, std::string emptySymbol) {
  const Ref<Ground> cell = hang(putGround(in, "head", "field"), where, size, size);
  putSymbol(*cell, std::move(emptySymbol), size * .6f);
  const Ref<Ground> ground = hang(putGround(*cell, "ground", "", mix(line, theme::night, .6f)), hangFull(3, 3, 3, 3));
  const Ref<Image> head = hang(put<Image>(*cell, std::move(name)), hangFull(4, 4, 4, 4));
  ground->leader = head;
  putGround(*cell, "line", "cell-line", line);
  return head;
}

Ref<Text> putLabel(const Component& in, std::string name, const Look& look, const Hang& where, std::string text) {
  // A label that hangs on a single x takes its pivot as alignment, so the text grows away from the
  // side it is pinned by. One stretched between two positions is centred.
  return hang(putText(in, std::move(name), look, 1, where.from.x == where.to.x ? where.pivot.x : .5f, std::move(text)), where);
}

Ref<Animator> animate(const Component& part, const std::string& motion) {
  const Ref<Animator> animator = part.object().add<Animator>();
  animator->animation = LoadManager::GetBundleAsset<Animation>(hudBundle, motion);
  animator->updateMode = AnimatorUpdateMode::UnscaledTime;
  return animator;
}

Ref<Cue> putCue(const Component& in, std::string name, const std::string& motion) {
  const Ref<Cue> cue = hang(put<Cue>(in, std::move(name)), hangFull());
  // A cue covers its whole parent, so it has to let touches through to the buttons beneath.
  cue->blocksTouches = false;
  show(cue, false);
  animate(*cue, motion);
  return cue;
}

// Puts a band across the box that fades out at both ends.
static void putBand(const Box& in, float top, float bottom, Colour tint) {
  // Three pieces cover 0 to .3, .3 to .7 and .7 to 1 of the width. The left one starts
  // transparent, the right one ends transparent, and the middle one keeps its full tint.
  constexpr float stops[] = {0, .3f, .7f, 1};
  for (size_t i = 0; i < 3; ++i) {
    const Ref<Ground> piece = hang(putGround(in, "band", "", tint), {{stops[i], 0}, {stops[i + 1], 1}, {}, 0, top, 0, bottom});
    piece->sideways = true;
    if (i != 1) (i == 0 ? piece->tint : piece->tint2) = tint.at(0);
  }
}

Ref<Cue> putBanner(const Component& in, std::string name, std::string words, uint32_t colour) {
  const Ref<Cue> banner = hang(putCue(in, std::move(name), "banner"), hangWide(0, 0, 156), 0, 84);
  banner->zoom = 1.4f;
  banner->away = {0, -24};
  putBand(*banner, 0, 0, Colour(theme::night, .88f));
  putBand(*banner, 0, 82, colour);
  putBand(*banner, 82, 0, colour);
  putLabel(*banner, "text", overScene(theme::title(44, 52, colour)), hangAt(.5f, .5f), std::move(words));
  return banner;
}

// The parameters are values because a coroutine can outlive its caller's arguments. The state must
// already be playing when the first check runs, or the wait ends at once.
Routine playedThrough(Ref<Animator> animator, std::string state) {
  while (animator && animator->object().active() && animator->is(state) && animator->normalizedTime() < 1) co_await frame(Phase::late);
}

Modal putModal(const Component& in, std::string name, std::string title, float width) {
  const Ref<Ground> dim = putGround(in, std::move(name), "", Colour(0x070B0E, .66f));
  dim->stops = true;
  const Ref<Flow> body = hang(putColumn(*dim, "frame", 16), hangAt(.5f, .5f, 0, 10), width);
  body->ground = "frame";
  body->pad(48, 60, 48, 32);
  // The ribbon leaves 200 of the width free but is at most 520 wide: a modal of 600 gets 400, one
  // of 900 gets 520.
  const Ref<Ground> ribbon = hang(putGround(*body, "ribbon", "ribbon"), hangAt(.5f, 0, 0, -22), std::min(width - 200, 520.f), 60);
  const Ref<Text> label =
      putLabel(*ribbon, "title", theme::title(32, 40, theme::vellum, 0x4A1010), hangWide(0, 44, 5, 44), std::move(title));
  return {dim, body, label};
}

void showLettering(const Ref<Image>& picture, const Ref<Text>& words, const std::string& characterName) {
  const std::string lettering = "textures/names/" + characterName;
  const bool drawn = bool(pictureAbout(lettering));
  // The path is emptied when there is no lettering, so the hidden picture doesn't keep an earlier
  // character's name.
  setPicture(picture, drawn ? lettering : "");
  show(picture, drawn);
  show(words, !drawn);
}

// Rounding up keeps a fighter with .3 life at "1", so "0" appears only when nothing is left.
std::string lifeText(float left, float full) { return shortNumber(std::ceil(std::max(left, 0.f))) + "/" + shortNumber(std::ceil(full)); }

std::string clockText(float seconds) { return text(toInt(seconds) / 60) + ":" + padded(toInt(seconds) % 60, 2); }

void fade(const Ref<Box>& box, float to, float seconds, bool unscaled) {
  if (!box) return;
  // Ends a fade that is still running, as two of them would pull at alpha together. Tweens of the
  // box with another id go on.
  killTweens(box.get(), "fade");
  tween(box, "alpha", to, seconds, {.ease = EaseType::linear, .unscaled = unscaled, .id = "fade"});
}

Ref<Toggle> putToggle(const Component& in, std::string name, std::string caption, bool on) {
  const Ref<Toggle> toggle = put<Toggle>(in, std::move(name));
  toggle->on = on;
  toggle->side = .5f;
  toggle->label = putText(*toggle, "label", theme::text(), 1, 0, std::move(caption));
  return toggle;
}

/*
 * Shows numbers as small blocks: a stat with its change, a stepper, a rank and a bar with chests.
 * The setters store values, and paint() works out the picture from them each time it runs. Beyond
 * that, Stepper raises onChanged, and ChestBar adjusts its buttons to the number of steps. Presses
 * on those buttons end in Stepper::set() or ChestBar::onClick.
 */
#include "engine/interface/meters.h"

#include "engine/scene/loop.h"

using namespace theme;

DESCRIBE("StatLine", StatLine, Box, symbol, caption, now, next);
DESCRIBE("Stepper", Stepper, Box, least, most, value, leap, snaps, onChanged, set);
DESCRIBE("Medal", Medal, Box, rank);
DESCRIBE("ChestBar", ChestBar, Box, onClick);

void StatLine::set(std::string name, std::string present, std::string coming) {
  caption = std::move(name);
  now = std::move(present);
  next = std::move(coming);
}
// Equal values leave next empty, so paint() draws neither a second number nor an arrow.
void StatLine::set(double present, double coming) {
  now = shortNumber(present);
  next = coming == present ? "" : shortNumber(coming);
}

static constexpr double litFor = .8;
void StatLine::lightUp() {
  // A call while the number is still lit is ignored, because a restart would make its size jump.
  if (loop.realTime >= litUntil) litUntil = loop.realTime + litFor;
}

void StatLine::paint(Painter& to) {
  // Falls from 1 to 0 while lit and is negative afterwards. The sine is 0 at both ends, so the
  // size grows from 26 to 30 at half time and returns without a jump.
  const float lit = float((litUntil - loop.realTime) / litFor);
  Look figure = number(lit > 0 ? 26 + 4 * std::sin(lit * 3.14159f) : 26, 32);
  if (lit > 0) figure.colour = nameOf(Quality::orange);
  const Look coming = number(26, 32, next.starts_with('-') ? bad : good);
  Rect rest = at;
  if (!symbol.empty()) {
    paintSymbol(to, symbol, {at.x, at.middle().y - 15, 30, 30});
    rest = rest.in(40, 0, 0, 0);
  }
  if (!next.empty()) {
    const bool gain = next.starts_with('+') || next.starts_with('-');
    const float wide = std::max(gain ? 72.f : 88.f, next_.size(next, coming, at.w).x);
    next_.draw(next, coming, at, 1, .5f);
    // Without a sign, 46 makes room for the arrow: 14 before it, 22 for itself and 10 after it.
    rest.w -= wide + (gain ? 14 : 46);
    if (!gain) paintSymbol(to, "plain-arrow", {rest.right() + 14, at.middle().y - 10, 22, 22}, good, good, true, -90);
  }
  now_.draw(now, figure, rest, 1, .5f);
  caption_.draw(caption, text(24, 32, ash), rest.in(0, 0, now_.size(now, figure, rest.w).x + 12, 0), 0, .5f);
  paintChildren(to);
}

// --- steppers

void Stepper::set(int to) {
  // std::clamp needs ordered limits. If most is below least, least wins: a range of 5 to 3 gives
  // 5.
  to = std::clamp(to, least, std::max(least, most));
  if (std::exchange(value, to) != to) onChanged(to);
}
void Stepper::setRange(int from, int to) {
  least = from;
  most = to;
  set(value);
}

void Stepper::putStep(std::string name, int by, float x) {
  const bool one = std::abs(by) == 1;
  const Ref<Button> step = putButton(*this, std::move(name), (by < 0 ? "–" : "+") + (one ? "" : ::text(std::abs(by))), "plain", true);
  hang(step, hangAt(by < 0 ? 0 : 1, .5f, by < 0 ? x : -x), one ? 64 : 80);
  step->pad(0, 0, 0, one ? 7 : 3);
  if (one) step->label->look.size = 40;
  step->onClick.add(this, [this, by, one] {
    // With snaps and a leap of 10, 13 goes up to 13 - 3 + 10 = 20 and down to 13 - 3 = 10. From
    // 20, nothing is beyond, so it goes down a whole leap.
    const int beyond = snaps && !one ? value % leap : 0;
    set(by < 0 && beyond ? value - beyond : value - beyond + by);
  });
  steps.emplace_back(step, by);
}

void Stepper::onCreate() {
  const float inner = leap > 1 ? 88 : 0;
  putStep("less", -1, inner);
  putStep("more", 1, inner);
  // Set leap before this runs, because the outer buttons are made only here.
  if (leap > 1) {
    putStep("muchLess", -leap, 0);
    putStep("muchMore", leap, 0);
  }
}

void Stepper::paint(Painter& to) {
  const Rect field = at.in(leap > 1 ? 160 : 72, 0, leap > 1 ? 160 : 72, 0);
  paintKit(to, "field", field);
  figure.draw(::text(value), number(26, 32), field, .5f, .5f);
  for (const auto& [step, by] : steps) step->interactable = by < 0 ? value > least : value < most;
  paintChildren(to);
}

void Medal::paint(Painter& to) {
  static constexpr std::pair<uint32_t, uint32_t> metals[] = {{0xFFE9A0, 0xD9A030}, {0xF2F6F8, 0x9AA8B0}, {0xF2BE8C, 0xB06A34}};
  if (rank < 1 || rank > 3) return figure.draw(rank < 1 ? "–" : ::text(rank), number(28, 32, ash), at, .5f, .5f);
  const auto [top, bottom] = metals[rank - 1];
  paintSymbol(to, "laurels", at, top, bottom);
  const Rect coin{at.middle().x - 19, at.middle().y - 22, 38, 38};
  paintSymbol(to, "plain-circle", coin, top, bottom);
  figure.draw(::text(rank), number(24, 28, onGold), coin, .5f, .5f);
}

// --- chests along a bar

static constexpr float chestSide = 72;

void ChestBar::set(double now, std::vector<Step> all) {
  value = now;
  steps = std::move(all);
  needs.resize(steps.size());
  // Buttons are reused and never removed: the loop below hides those without a step. So chests can
  // be longer than steps.
  while (chests.size() < steps.size()) {
    const int index = int(chests.size());
    const Ref<Button> chest = chests.emplace_back(put<Button>(*this, ::text(index)));
    chest->bare = true;
    chest->onClick.add(this, [this, index] { onClick(index); });
    putBadge(*chest, 2, -2);
  }
  for (size_t i = 0; i < chests.size(); ++i) {
    show(chests[i], i < steps.size());
    if (i >= steps.size()) continue;
    const float share = float(i + 1) / float(steps.size());
    // The offset follows the bar, which paint() makes 36 shorter than the box: at a width of 600,
    // the second of four chests is centred at 300 - 18 = 282, half of 564.
    hang(chests[i], {{share, 0}, {share, 0}, {.5f, 0}, -share * chestSide / 2}, chestSide, chestSide);
    dotOn(*chests[i])->news = ready(int(i));
  }
}

bool ChestBar::ready(int index) const {
  return index >= 0 && index < std::ssize(steps) && !steps[size_t(index)].taken && value >= steps[size_t(index)].need;
}

float ChestBar::part() const {
  double before = 0, passed = 0;
  for (const Step& step : steps) {
    // With needs of 10 and 50, a value of 30 gives (1 + .5) / 2 = .75. Needs have to ascend. max()
    // keeps steps that are further ahead at 0, and the tiny divisor avoids a division by zero
    // between equal needs.
    passed += value >= step.need ? 1 : std::max(0., (value - before) / std::max(step.need - before, 1e-9));
    before = step.need;
  }
  return steps.empty() ? 0 : float(passed) / float(steps.size());
}

void ChestBar::paint(Painter& to) {
  const Rect bar{at.x, at.y + 30, at.w - chestSide / 2, 20};
  paintKit(to, "bar", bar);
  if (part() > 0) to.fill({bar.x + 3, bar.y + 3, (bar.w - 6) * part(), bar.h - 6}, brassLight, mix(Colour(brass), night, .2f));
  for (size_t i = 0; i < steps.size(); ++i) {
    const Rect place = chests[i]->at;
    const bool reached = value >= steps[i].need, taken = steps[i].taken;
    if (ready(int(i)))
      to.draw(pictures().kit("glow").sprite, place.in(-36), Colour(brassLight, .7f + .3f * float(std::sin(loop.realTime * 5))));
    paintKit(to, "seal", place);
    const std::string picture = !steps[i].picture.empty() ? steps[i].picture : taken ? "items/chest-open" : "items/chest";
    paintPicture(to, picture, place.in(11), {reached && !taken ? Colour() : Colour(0x8C8C8C)});
    if (taken) paintSymbol(to, "check-mark", place.in(18), 0xDDF7C8, good);
    needs[i].draw(shortNumber(steps[i].need), number(22, 28, reached ? brassLight : ash), {place.x - 20, at.y + 76, place.w + 40, 28}, .5f,
                  .5f);
  }
  paintChildren(to);
}

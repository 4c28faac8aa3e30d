/*
 * Keeps a value, the bar it falls in and the trails of recent changes, and paints them. SetValue
 * works out the bar and records the trails; paint only reads them and takes their age from
 * loop.time. Init has to come first, since SetValue does nothing while valueMax is 0.
 */
#include "battle/hud/bars/SliderValues.h"

#include "engine/scene/loop.h"
#include "framework/Util.h"

DESCRIBE("M.UI.SliderValues", SliderValues, Box, colors);

static constexpr double trailTime = .8;

void SliderValues::Init(float most, int bars) {
  valueCur = valueMax = most;
  numBarCur = numBarMax = std::max(1, bars);
  trails.clear();
  InitLast2Id();
}

// Chooses a colour for the second to last bar. Neither neighbour has this colour.
void SliderValues::InitLast2Id() {
  const int count = int(colors.size());
  last2Id = (numBarMax - 2) % count;
  // Only this remainder would repeat the last bar's colour. With 5 bars and 4 colours it is 3; bar
  // 3 has colour 2, so 0 or 1 is drawn.
  if (last2Id != count - 1) return;
  std::vector<int> candidates;
  for (int id = 0; id < count - 1; ++id)
    if (id != std::max(last2Id - 1, 0)) candidates.push_back(id);
  if (!candidates.empty()) last2Id = Util::Random::GetRandom(candidates);
}

int SliderValues::colourOf(int bar) const {
  if (bar < 1) return -1;
  return bar == 1 ? int(colors.size()) - 1 : bar == 2 ? last2Id : (numBarMax - bar) % int(colors.size());
}

float SliderValues::fill() const { return valueMax > 0 ? std::clamp(valueCur / valueEach() - float(numBarCur - 1), 0.f, 1.f) : 0; }

void SliderValues::SetValue(float value, bool useColor) {
  value = std::max(value, 0.f);
  if (value == valueCur || valueMax <= 0) return;
  const int barsBefore = numBarCur;
  // Taken before the change, as fill() depends on valueCur and numBarCur.
  const float fillBefore = fill();
  valueCur = value;
  // With 1000 in 4 bars, 600 gives bar 3, filled to .4. Exactly 500 gives a full bar 2, and 0 an
  // empty bar 1.
  numBarCur = std::clamp(toInt(std::ceil(value / valueEach())), 1, numBarMax);
  std::erase_if(trails, [](const WhiteVo& trail) { return loop.time - trail.since > trailTime; });
  if (!useColor) return;
  // From 600 to 450, the trails run from 1 to .8 on the new bar and from .4 to 0 for the old one.
  trails.push_back({numBarCur == barsBefore ? fillBefore : 1, fill(), loop.time});
  if (numBarCur != barsBefore) trails.push_back({fillBefore, 0, loop.time});
}

void SliderValues::paint(Painter& to) {
  paintKit(to, "bar", at);
  const Rect in = at.in(3);
  const auto bar = [&](int number, float part, float shade) {
    if (colourOf(number) < 0) return;
    const Colour colour = mix(colors[size_t(colourOf(number))], theme::night, shade);
    to.fill({in.x, in.y, in.w * part, in.h}, mix(colour, 0xFFFFFF, .25f), mix(colour, theme::night, .28f));
  };
  bar(numBarCur - 1, 1, .35f);
  bar(numBarCur, fill(), 0);
  for (const WhiteVo& trail : trails) {
    const float gone = float(std::min((loop.time - trail.since) / trailTime, 1.));
    const float wide = (trail.widthStart - trail.widthEnd) * (1 - gone);
    if (wide > 0) to.fill({in.x + in.w * trail.widthEnd, in.y, in.w * wide, in.h}, Colour(theme::brassPale, 1 - gone));
  }
  txtNum.draw(numBarCur > 1 ? "X" + text(numBarCur) : "", theme::outlined(theme::number(20, 24), 2), at.in(10, 0, 10, 0), 1, .5f);
  paintChildren(to);
}

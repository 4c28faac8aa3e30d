/*
 * Shared helpers for the games' labels and lamps. Amounts of rubies become "spar:" awards, so that
 * the general award functions can format them.
 */
#include "features/events/games/common.h"

#include "services/listed.h"
#include "ui/blocks/CostLine.h"
#include "ui/screens.h"

namespace events {

std::string wonText(const std::string& content) {
  // Only awards have a colon. Other words are returned unchanged before cellsOf could try to parse
  // them.
  if (content.find(':') == std::string::npos) return content;
  std::vector<std::string> names;
  for (const Ref<CommonCellData>& award : cellsOf(content)) names.push_back(Func::GetAwardName(*award) + " ×" + shortNumber(award->num));
  return listed(names);
}

std::string rubiesText(int64_t amount, int size) { return Func::MoneyItemToIcon("spar:" + text(amount), size); }

void sayRubies(const Ref<Text>& label, int64_t price) { sayPrice(label, "spar:" + text(price)); }

void setWinners(const Ref<Text>& label, std::string text) {
  label->object().tag = "said";
  setText(label, std::move(text));
}

void showGameEnd(const Ref<Text>& label, const Base_plan& plan) {
  if (plan.noTime() == 1) {
    // A label may still count down for an earlier plan, and that countdown would write over the
    // empty text.
    stopCountdown(label);
    return setText(label, "");
  }
  countdown(label, plan.TimeEnd(), renewsPage, [](int64_t left) { return Func::FormatTimeLeast(left, say("Time/endsIn")); });
}

// The bulb lies on a dark disc that is 2 wider on each side. The glow is painted last, over both.
void paintLamp(Painter& to, Vec2 middle, bool lit) {
  const Rect bulb{middle.x - 7, middle.y - 7, 14, 14};
  to.draw(roundShape(24).in(to), bulb.in(-2), Colour(theme::night, .7f));
  to.draw(roundShape(24).in(to), bulb, lit ? 0xFFFDF0 : theme::brassLight, lit ? theme::brassPale : 0x8A6428);
  if (lit) paintGlow(to, middle, 34, theme::brassLight);
}

}  // namespace events

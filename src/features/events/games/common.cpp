#include "features/events/games/common.h"

#include <map>

#include "ui/screens.h"

namespace events {

std::string wonText(const std::string& content) {
  if (content.find(':') == std::string::npos) return content;
  std::vector<std::string> names;
  for (const Ref<CommonCellData>& award : cellsOf(content))
    names.push_back(award->name + (award->strType == "pf" ? say(22016) : "") + " ×" + shortNumber(award->num));
  return join(names, ", ");
}

std::string winnerText(const std::string& name) { return replaced(name, "<", "‹"); }
std::string rubiesText(int64_t amount, int size) { return Func::MoneyItemToIcon("spar:" + text(amount), size); }

void setWinners(const Ref<Text>& label, std::string text) {
  label->object().tag = "said";
  setText(label, std::move(text));
}

void showGameEnd(const Ref<Text>& label, const Base_plan& plan) {
  if (plan.noTime() == 1) return countdown(label, 0), setText(label, "");
  countdown(label, plan.TimeEnd(), [](int64_t left) { return Func::FormatTimeLeast(left, say(905)); });
}

namespace {
class HeldTouches : public Component {
 public:
  void set(bool to) {
    if (std::exchange(held, to) != to) to ? TipPort::ViewBlock() : TipPort::ViewUnblock();
  }
  void onDestroy() override { set(false); }

 private:
  bool held = false;
};
}  // namespace
DESCRIBE("HeldTouches", HeldTouches, void);

void holdTouches(const Component& game, bool held) { game.object().getOrAdd<HeldTouches>()->set(held); }

const Sprite& DrawnShape::in(Painter& painter) {
  if (mask && made == &painter && age == painter.age) return mask;
  const float half = float(side) / 2;
  std::vector<uint8_t> cover;
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x) {
      const float outside = distance({(float(x) + .5f) / half - 1, (float(y) + .5f) / half - 1}, variant) * half;
      cover.push_back(uint8_t(255 * std::clamp(.5f - outside, 0.f, 1.f)));
    }
  made = &painter, age = painter.age;
  return mask = painter.addMask(side, side, cover.data());
}

static float fromCircle(Vec2 point, int) { return point.length() - .995f; }

DrawnShape& roundShape(int side) {
  static std::map<int, DrawnShape> shapes;
  return shapes.try_emplace(side, side, fromCircle).first->second;
}

void paintGlow(Painter& to, Vec2 middle, float radius, Colour colour) {
  const bool before = std::exchange(to.now.add, true);
  to.draw(pictures().kit("glow").sprite, {middle.x - radius, middle.y - radius, 2 * radius, 2 * radius}, colour);
  to.now.add = before;
}

void paintLamp(Painter& to, Vec2 middle, bool lit) {
  const Rect bulb{middle.x - 7, middle.y - 7, 14, 14};
  to.draw(roundShape(24).in(to), bulb.in(-2), Colour(theme::night, .7f));
  to.draw(roundShape(24).in(to), bulb, lit ? 0xFFFDF0 : theme::brassLight, lit ? theme::brassPale : 0x8A6428);
  if (lit) paintGlow(to, middle, 34, theme::brassLight);
}

}  // namespace events

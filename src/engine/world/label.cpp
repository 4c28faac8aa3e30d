/*
 * Lays out a text once, then draws it centred above its object's place; room() measures the same
 * layout.
 */
#include "engine/world/label.h"

#include "engine/draw/display.h"

DESCRIBE("Label", Label, Visible, text, size, colour);

void Label::draw(const Camera& camera) {
  if (text.empty() || camera.scaleAt(object().position()) <= 0) return;
  const Look look{.face = Face::heavy, .size = size, .line = size * 1.2f, .colour = colour, .outline = 2};
  // The words are kept until the text, its look or the painter's age changes, so all three have to
  // be stored along with them.
  if (laidText != text || laidLook != look || laidAge != display->painter.age) {
    words = display->texts.lay(text, look, 400, 1, true);
    laidText = text;
    laidLook = look;
    laidAge = display->painter.age;
  }
  const Vec2 foot = camera.toScreen(object().position());
  display->texts.draw(words, {foot.x + aside - 200, foot.y - look.line, 400, look.line}, .5f, 1);
}

Rect Label::room(const Camera& camera) const {
  // After a change of text, the words are still the old ones until the next draw.
  if (text.empty() || laidText != text) return {};
  const Vec2 foot = camera.toScreen(object().position());
  return {foot.x + aside - words.size.x / 2, foot.y - words.size.y, words.size.x, words.size.y};
}

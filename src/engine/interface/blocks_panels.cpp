// Values with captions, the wall, panels and backgrounds, and the functions that create blocks.
#include "engine/interface/blocks.h"

#include <map>

#include "engine/io/localisation.h"

using namespace theme;

// Lays out and paints captioned values, the button wall of a page, portraits and backgrounds, and
// offers functions that put ready-made blocks into a box. Layout and painting have to agree:
// Captioned splits its text anew in both want and paint, while Wall works out in place what its
// paint draws later. After the wall's list is toggled, its buttons follow once place runs again.
// The put functions create a box, fill in its fields and return it for further changes.
DESCRIBE("Captioned", Captioned, Text, caption, over, spread);
DESCRIBE("Wall", Wall, Box, right, totals, small, more, toggleMore);
DESCRIBE("Figure", Figure, Box, who, sinks);
DESCRIBE("Beams", Beams, Box, turn);
DESCRIBE("Ground", Ground, Box, kit, backdrop, tint, tint2, sideways, stops);

// --- values with captions

std::string Captioned::parted(std::string& figure) const {
  // K, M, d and h belong to values, so that 128.4K stays whole. The units take several bytes in
  // UTF-8, so they are matched as strings.
  constexpr std::string_view numeric = "0123456789,.:/%+- KMdh", units[] = {"天", "小时", "分钟", "分", "秒", "万", "亿"};
  const auto digit = [](char c) { return c >= '0' && c <= '9'; };
  const std::string_view all = text;
  size_t from = all.size();  // where the value at the end of the text begins
  // Walks back from the end until a pass removes nothing. In "Gold 500" this also takes the space
  // and the d of Gold, since d can be part of a value. The loop below then moves forward to the 5,
  // so the caption keeps its last letter.
  for (size_t was = from + 1; from && from < was;) {
    was = from;
    if (numeric.find(all[from - 1]) != std::string_view::npos) --from;
    for (const std::string_view unit : units)
      if (all.substr(0, from).ends_with(unit)) from -= unit.size();
  }
  while (from < all.size() && !digit(all[from]) && all[from] != '+' && all[from] != '-') ++from;
  size_t end = from;  // where the words before the value end
  while (end && (all[end - 1] == ' ' || all[end - 1] == ':')) --end;
  // This full-width colon is three bytes long in UTF-8.
  if (all.substr(0, end).ends_with("：")) end -= 3;
  // Counts bytes from 'A' upwards, so one Chinese character counts as three and is enough for a
  // caption. "Lv 12" has only two letters and stays whole.
  int letters = 0;
  for (const char c : all.substr(0, from)) letters += uint8_t(c) >= 'A';
  if (all.find('<') == std::string_view::npos && letters > 2 && from < all.size() && from < 40) {
    figure = all.substr(from);
    return text.substr(0, end);
  }
  // Without a split, the whole text is the value. The caption field is left out if the text
  // already has more than nine letters before its number, or says the same.
  figure = text;
  return letters > 9 || sameWord(text, caption) ? "" : caption;
}

// The gap of 12 and the caption heights of 28 and 32 must match those in paint.
Vec2 Captioned::want(float width) {
  std::string figure;
  const std::string before = parted(figure);
  const Vec2 words = before.empty() ? Vec2() : caption_.size(before, theme::text(24, over ? 28 : 32, ash), width);
  const Vec2 value = figure_.size(figure, look, width);
  if (over) return {std::max(words.x, value.x), words.y + value.y};
  return {std::ceil(words.x + value.x) + (before.empty() ? 0.f : 12.f), std::max(words.y, look.line)};
}

void Captioned::paint(Painter& to) {
  std::string figure;
  const std::string before = parted(figure);
  const Look pale = theme::text(24, over ? 28 : 32, ash);
  if (over) {
    caption_.draw(before, pale, {at.x, at.y, at.w, 28}, 1, 0);
    figure_.draw(figure, look, {at.x, at.y + (before.empty() ? 0 : 28), at.w, look.line}, 1, 0);
  } else {
    caption_.draw(before, pale, at, 0, .5f);
    // With `spread` the value gets the full width and is aligned to the right end. Otherwise it
    // starts 12 after the caption.
    const float from = before.empty() && !spread ? 0 : spread ? 0 : caption_.size(before, pale, at.w).x + 12;
    figure_.draw(figure, look, {at.x + from, at.y, at.w - from, at.h}, spread ? 1 : 0, .5f);
  }
  paintChildren(to);
}

// --- the wall

void Wall::place(Rect rect) {
  // Null entries in the three lists are skipped, but `more` must be set, as it is used even when
  // everything fits.
  at = rect;
  float end = rect.right(), x = rect.x;
  const auto put = [&](const Ref<Box>& box, float from) {
    const Vec2 size = box->size(600);
    box->place({from, rect.y + (rect.h - size.y) / 2, size.x, size.y});
    return size.x;
  };
  // Goes backwards, so the last button ends up at the right edge. `end` becomes the limit for the
  // small buttons.
  for (size_t i = right.size(); i--;)
    if (right[i] && right[i]->shown()) end -= put(right[i], end - right[i]->size(600).x) + 16;
  for (const Ref<Box>& box : totals)
    if (box && box->shown()) x += put(box, x) + 24;
  float sum = x;
  for (const Ref<Box>& box : small) {
    if (!box) continue;
    // Undoes the hiding from an earlier layout, when this button may have been in the closed list.
    box->alpha = 1;
    box->blocksTouches = true;
    if (box->shown()) sum += box->size(600).x + 16;
  }
  // Room for "More" is kept only if the small buttons don't all fit. With 600 free, three buttons
  // of 200 need 632. If "More" is 120 wide, 136 is kept, two buttons stay and the third goes to
  // the list. After the first that doesn't fit, all later ones follow it, which keeps their order.
  const float keep = sum - 16 <= end ? 0 : more->size(600).x + 16;
  std::vector<Ref<Box>> rest;
  for (const Ref<Box>& box : small)
    if (box && box->shown()) {
      if (rest.empty() && x + box->size(600).x <= end - keep) x += put(box, x) + 16;
      else rest.push_back(box);
    }
  more->alpha = rest.empty() ? 0 : 1;
  more->blocksTouches = !rest.empty();
  if (!rest.empty()) put(more, x);
  else open = false;
  // Each entry takes 52 and a gap of 8. Two entries make 136, with 12 free above and below them.
  const float high = float(rest.size()) * 60 + 16;
  float y = rect.y - 44 - high;
  shelf = {x, y, 260, high};
  for (const Ref<Box>& box : rest) {
    // In the closed list the buttons are still placed, but are transparent and let touches
    // through.
    box->alpha = open ? 1 : 0;
    box->blocksTouches = open;
    box->place({x + 12, y + 12, 236, 52});
    y += 60;
  }
}

void Wall::paint(Painter& to) {
  if (open) paintKit(to, "tip", shelf);
  paintChildren(to);
}

void Figure::paint(Painter& to) {
  const Painter::State before = to.now;
  to.now.add = true;
  to.draw(pictures().kit("glow").sprite, {at.x + at.w / 2 - 320, at.y - 32, 640, 640}, Colour(0xEE9030, .28f));
  to.now.add = false;
  // The negative inset extends the area downwards by `sinks`.
  const Rect whole = at.in(0, 0, 0, -sinks);
  to.clip(whole);
  const Json* about = pictureAbout(who);
  const std::string kind = about ? (*about)["kind"].str() : "";
  const bool isThing = kind == "items" || kind == "goods" || kind == "scenery";  // these pictures are small, and would be blurred
  constexpr float side = 320;
  const Rect place = isThing ? Rect{at.x + (at.w - side) / 2, at.y + 56, side, side} : whole;
  if (!who.empty()) paintPicture(to, who, place, {{}, false, .99f, .2f, 48});
  // Ends the clipping to the portrait, as the shade below spans the whole screen.
  to.now = before;
  if (whole.bottom() >= to.screen.y - theme::wall)
    to.fill({0, whole.bottom() - 222, to.screen.x, 230}, Colour(0x0D1318, 0), Colour(0x0D1318, .94f));
  paintChildren(to);
}

// --- backgrounds

// Returns a texture in the player's language. Textures with words can have a version for each language: "logo" and "logo-zh-CN".
static const Patch& drawingOf(const std::string& name) {
  static std::map<std::string, std::string> drawings;
  // The key includes the language, so a change of language leads to a new search. Each pair is
  // looked up once, and the plain name stays if there is no version for the language.
  const auto [own, isNew] = drawings.try_emplace(name + "-" + termLanguage(), name);
  if (isNew && pictures().has("kit/" + own->first)) own->second = own->first;
  return pictures().kit(own->second);
}

Vec2 Ground::want(float) { return kit.empty() ? Vec2() : drawingOf(kit).size; }
void Ground::paint(Painter& to) {
  if (!backdrop.empty()) {
    // At 1000 wide and 600 high, this leaves out 140. From a height of 740 on, nothing is left
    // out.
    const float above = std::max(std::floor(at.w * .74f - at.h), 0.f);  // leaves out the upper part, the sky
    const Sprite sprite = pictures().backdrop("backdrops/" + backdrop, at.w, at.h, above);
    to.draw(sprite, at, tint, tint2);
  } else if (!kit.empty()) to.nine(drawingOf(kit), at, tint, tint2);
  else if (sideways) to.draw(to.white, {at.x + (at.w - at.h) / 2, at.y + (at.h - at.w) / 2, at.h, at.w}, tint, tint2, -1.5707963f);
  else to.fill(at, tint, tint2);
  paintChildren(to);
}

void Beams::paint(Painter& to) {
  constexpr int rays = 18;
  const Sprite& ray = pictures().kit("beam").sprite;
  const float high = at.h / 2, wide = high * .2f;
  for (int i = 0; i < rays; ++i) {
    const float angle = (turn + 360.f / rays * (float(i) + .5f)) * .0174533f;
    // A ray's centre lies half its length from the middle, so its inner end touches the middle. At
    // `turn` 0 the first ray points 10 degrees away from straight down.
    const Vec2 middle = at.middle() + Vec2{-std::sin(angle), std::cos(angle)} * (high / 2);
    const Colour light(0xFFFFFF, i % 2 ? .42f : .24f);
    to.draw(ray, {middle.x - wide / 2, middle.y - high / 2, wide, high}, light, light, angle);
  }
}

// --- creating blocks

Ref<Text> putText(const Component& in, std::string name, const Look& look, int lines, float align, std::string text) {
  const Ref<Text> made = put<Text>(in, std::move(name));
  made->look = look;
  made->lines = lines;
  made->align = align;
  made->text = std::move(text);
  return made;
}

Ref<Button> putButton(const Component& in, std::string name, std::string text, std::string kind, bool small, const Type* type) {
  // A given type must be a kind of Button, as the result is used without a check.
  const Ref<Button> button = type ? cast<Button>(create(std::move(name), &in.object())->add(*type)) : put<Button>(in, std::move(name));
  button->kind = std::move(kind);
  // Must be set before shapeButton, which reads it to choose the sizes.
  button->small = small;
  button->side = .5f;
  button->along = .5f;
  button->gap = 10;
  shapeButton(*button, std::move(text));
  return button;
}

void shapeButton(Button& button, std::string text) {
  const bool small = button.small;
  // A height set earlier is kept, and a larger minimum width too.
  if (!button.wish.h) button.wish.h = small ? 52 : 64;
  button.wish.minW = std::max(button.wish.minW, small ? 132.f : 168.f);
  button.pad(small ? 22 : 28, 0, small ? 22 : 28, small ? 3 : 4);
  button.label = putText(button, "text", title(small ? 24 : 28, 32), 1, .5f, std::move(text));
}

Ref<Flow> putRow(const Component& in, std::string name, float gap, float side) {
  const Ref<Flow> row = put<Flow>(in, std::move(name));
  row->gap = gap;
  row->side = side;
  return row;
}
Ref<Flow> putNothing(const Component& in, std::string symbol, std::string text) {
  const Ref<Flow> column = hang(putColumn(in, "nothing", 12, .5f), hangAt(.5f, .45f));
  const Ref<Symbol> sign = put<Symbol>(*column, "sign");
  sign->symbol = std::move(symbol);
  // Equal colours at top and bottom give the symbol one flat colour.
  sign->top = sign->bottom = edge;
  sign->shade = false;
  sign->wish.w = sign->wish.h = 96;
  putText(*column, "text", theme::text(24, 32, ash), 1, .5f, std::move(text));
  return column;
}
Ref<Flow> putColumn(const Component& in, std::string name, float gap, float side) {
  const Ref<Flow> column = putRow(in, std::move(name), gap, side);
  column->down = true;
  return column;
}

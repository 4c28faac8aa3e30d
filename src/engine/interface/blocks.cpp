#include "engine/interface/blocks.h"

#include "engine/interface/screen.h"

using namespace theme;

DESCRIBE_ENUM("Quality", Quality, white, green, blue, purple, orange, red, none);
DESCRIBE_ENUM("CellState", Cell::State, normal, empty, locked, taken, chosen, missing);
DESCRIBE("Badge", Badge, Box, news, count);
DESCRIBE("Cell", Cell, Box, picture, count, level, symbol, corner, quality, stars, state, side, plain, flip, onClick);
DESCRIBE("HeroCard", HeroCard, Button, portrait, name, level, role, quality, stars, state);
DESCRIBE("Stars", Stars, Box, have, most, side);
DESCRIBE("Row", Row, Button, chosen, done, locked, title, face, tile, plain);
DESCRIBE("Pill", Pill, Button, picture, amount);
DESCRIBE("Tabs", Tabs, Flow, names, chosen, onChosen, set);
DESCRIBE("Shield", Shield, Button, symbol, name, colour, scale);
DESCRIBE("Seal", Seal, Button, symbol, name, time);
DESCRIBE("LevelBadge", LevelBadge, Text);
DESCRIBE("Captioned", Captioned, Text, caption, over, spread);
DESCRIBE("Wall", Wall, Box, right, totals, small, more, toggleMore);
DESCRIBE("Figure", Figure, Box, who);
DESCRIBE("Sheet", Sheet, Scroll, alone, ground, left, top, right, bottom);
DESCRIBE("Inset", Inset, Box);
DESCRIBE("Beams", Beams, Box, turn);
DESCRIBE("Ground", Ground, Box, kit, backdrop, tint, tint2, sideways, stops);

static Pictures& art() { return display->pictures; }
static void kit(Painter& to, std::string_view name, Rect at, Colour tint = {}) { to.nine(art().kit(name), at, tint, tint); }

static void stars(Painter& to, int have, int most, float side, Vec2 from, theme::Quality colour = theme::Quality::none) {
  for (int i = 0; i < std::max(have, most); ++i) {
    const Rect place{from.x + float(i) * side * .84f, from.y, side, side};
    const bool plain = i >= have || colour == theme::Quality::none;
    kit(to, i < have && plain ? "star" : "star-off", place);
    if (!plain) paintSymbol(to, "round-star", place.in(side * .08f), nameOf(colour), lineOf(colour), false);
  }
}
static float starsWide(int count, float side) { return side * .84f * float(count) + side * .16f; }

// How it is drawn follows from what it shows, whatever its name.
enum class PictureKind { thing, portrait, symbol, skill, landscape };
static PictureKind pictureKind(std::string_view name) {
  const Json* about = pictureAbout(name);
  const std::string_view kind = about ? std::string_view((*about)["kind"].str()) : std::string_view();
  return kind == "portraits" ? PictureKind::portrait : kind == "symbols" ? PictureKind::symbol : kind == "skills" ? PictureKind::skill
         : kind == "backdrops" ? PictureKind::landscape : PictureKind::thing;
}

void paintPicture(Painter& to, std::string_view name, Rect at, const PictureStyle& style) {
  const PictureKind kind = pictureKind(name);
  if (kind == PictureKind::symbol) {
    const float side = std::min(at.w, at.h);
    const Rect place{at.x + (at.w - side) / 2, at.y + (at.h - side) / 2, side, side};
    return style.tint == Colour() ? paintSymbol(to, name, place) : paintSymbol(to, name, place, style.tint, style.tint);
  }
  const Sprite sprite = kind == PictureKind::portrait ? art().bust(name, at.w, at.h, style.shown, style.head)
                        : kind == PictureKind::landscape && at.w > at.h * 1.34f ? art().backdrop(name, at.w, at.h)  // fills its place
                        : art().picture(name, at.w, at.h);
  if (sprite) {
    const float w = sprite.w / to.unit, h = sprite.h / to.unit;
    return to.draw(sprite, {at.x + (at.w - w) / 2, at.y + (at.h - h) / 2, w, h}, style.tint, style.tint, 0, style.flip);
  }
  if (name.empty()) return;
  kit(to, "field", at);
  if (at.w < 40) return;
  const size_t slash = name.find('/');
  const Words words = display->texts.fit(slash == std::string_view::npos ? name : name.substr(slash + 1), text(20, 22, ash), at.w - 8, 3);
  display->texts.draw(words, at.in(4), .5f, .5f);
}

// Cut, never rounded up: nobody is told that he has more than he has.
std::string shortNumber(double value) {
  const auto cut = [](double value, const char* unit) { return decimals(std::floor(value * 100 + 1e-6) / 100, value < 10 ? 2 : value < 1000 ? 1 : 0) + unit; };
  const double size = std::abs(value);
  if (size >= 1e9) return cut(value / 1e9, "B");
  if (size >= 1e6) return cut(value / 1e6, "M");
  if (size >= 1e5) return cut(value / 1e3, "K");
  std::string digits = decimals(value, 0);
  for (int i = int(digits.size()) - 3; i > (value < 0); i -= 3) digits.insert(size_t(i), ",");
  return digits;
}

// --- news

Vec2 Badge::want(float) { return count.empty() ? Vec2{24, 24} : Vec2{std::max(30.f, writing.size(count, number(20, 28, 0xFFFFFF)).x + 18), 28}; }
void Badge::paint(Painter& to) {
  kit(to, count.empty() ? "dot" : "pill", at);
  writing.draw(count, number(20, 28, 0xFFFFFF), {at.x, at.y - 1, at.w, at.h}, .5f, .5f);
}
Ref<Badge> putBadge(const Box& on, float dx, float dy, std::string name) { return hang(put<Badge>(on, std::move(name)), {{1, 0}, {1, 0}, {1, 0}, dx, dy}); }

// --- cells

static void cellGround(Painter& to, Rect at, Quality quality) {
  to.nine(art().kit("cell-fill"), at.in(2), mix(lineOf(quality), night, .74f), mix(lineOf(quality), night, .42f));
}

void Cell::paint(Painter& to) {
  const float s = at.w;
  const Rect r{at.x, at.y, s, s};
  const auto in = [&](float x, float y, float part) { return Rect{r.x + s * x, r.y + s * y, s * part, s * part}; };
  const bool bare = state == empty || state == locked || picture.empty();
  if (bare && !plain) kit(to, "field", r);
  else if (!plain) cellGround(to, r, quality);
  const Painter::State before = to.now;
  if (state == missing) to.now.tint.a = uint8_t(to.now.tint.a * 2 / 5);
  if (!bare) {
    const PictureStyle style{{}, flip};
    const PictureKind kind = pictureKind(picture);
    paintPicture(to, picture, kind == PictureKind::skill ? r.in(5) : kind == PictureKind::portrait ? r.in(4)
        : kind == PictureKind::symbol ? in(.17f, .15f, .66f) : in(.13f, .11f, .74f), style);
  }
  to.now = before;
  if (state == locked) paintSymbol(to, "padlock", in(.29f, .27f, .42f), 0x7E8C93, 0x5B6971);
  if (state == empty) paintSymbol(to, symbol, in(.27f, .27f, .46f), 0x4A5A64, 0x3A4852, false);
  if (state == taken) to.fill(r.in(3), Colour(night, .66f)), paintSymbol(to, "check-mark", in(.25f, .25f, .5f), 0xDDF7C8, good);
  if (!bare && !plain) kit(to, "cell-line", r, lineOf(quality));
  if (const int most = std::max(stars, places)) ::stars(to, stars, places, 18, {r.x + (s - starsWide(most, 18)) / 2, r.bottom() - 22});
  const Look small = outlined(theme::number(20, 24), 2);
  if (!corner.empty()) paintSymbol(to, corner, in(.68f, .05f, .27f));
  else if (rank != theme::Quality::none) paintSymbol(to, "crown", in(.68f, .05f, .27f), nameOf(rank), lineOf(rank));
  if (count != "1") number.draw(count, small, r.in(4, 0, 9, 5), 1, 1);
  level_.draw(level, small, r.in(9, 5, 4, 0), 0, 0);
  if (state == chosen) kit(to, "sel", r);
  paintChildren(to);
}

void HeroCard::paint(Painter& to) {
  cellGround(to, at, quality);
  const Rect picture{at.x + 4, at.y + 4, at.w - 8, at.h - 52};
  const Painter::State before = to.now;
  if (pressed) to.now.tint = Colour(0xD1D1D1, float(to.now.tint.a) / 255);
  if (state == Cell::locked || state == Cell::missing) to.now.tint = Colour(0x4D4D4D, float(to.now.tint.a) / 255);
  paintPicture(to, portrait, picture, {{}, false, .6f, .34f});
  to.now = before;
  to.fill({at.x + 4, at.bottom() - 50, at.w - 8, 46}, Colour(night, .86f));
  ::stars(to, stars, 0, 24, {at.x + (at.w - starsWide(stars, 24)) / 2, at.bottom() - 60});
  name_.draw(name, flat(theme::title(22, 28, theme::qualityName[int(quality)])), {at.x + 4, at.bottom() - 35, at.w - 8, 28}, .5f, .5f);
  kit(to, "cell-line", at, lineOf(quality));
  kit(to, "badge", {at.x - 4, at.y - 6, 40, 44});
  level_.draw(level, number(20, 24, onCloth), {at.x - 4, at.y + 1, 40, 24}, .5f, .5f);
  if (!role.empty()) paintSymbol(to, role, {at.right() - 38, at.y + 8, 30, 30});
  if (state == Cell::locked) paintSymbol(to, "padlock", {at.x + 60, at.y + 60, 56, 56}, 0xE3E8E6, ash);
  if (state == Cell::chosen) kit(to, "sel", at);
  paintChildren(to);
}

void Stars::paint(Painter& to) {
  ::stars(to, have, most, side, {at.x, at.y}, colour);
  paintChildren(to);
}

// --- rows

void Row::paint(Painter& to) {
  const auto any = [](const std::vector<Ref<Box>>& marks) { return std::ranges::any_of(marks, [](const Ref<Box>& mark) { return mark && mark->on(); }); };
  const bool isChosen = any(chosen), isDone = any(done), isLocked = any(locked);
  const Painter::State before = to.now;
  if (pressed) to.now.tint = Colour(0xD1D1D1, float(to.now.tint.a) / 255);
  if (!plain) kit(to, isChosen && !tile ? "row-on" : "row", at);
  if (title && !tile) title->look.colour = isDone ? ash : vellum, title->look.face = isDone ? Face::text : Face::strong;
  if (face) face->alpha = isDone && !tile ? .55f : isLocked ? .3f : 1;
  paintChildren(to);
  if (isDone && tile) to.fill(at.in(2), Colour(night, .66f)), paintSymbol(to, "check-mark", {at.x + at.w / 2 - 32, at.y + 40, 64, 64}, 0xDDF7C8, good);
  if (isLocked && tile) paintSymbol(to, "padlock", {at.x + at.w / 2 - 24, at.y + 40, 48, 48}, 0xE3E8E6, ash);
  if (isChosen && tile) kit(to, "sel", at);
  to.now = before;
}

Vec2 Pill::want(float) { return {std::max(132.f, 6 + 34 + 12 + writing.size(amount, strong(24, 32)).x + (plus ? 42 : 12)), 44}; }
void Pill::paint(Painter& to) {
  kit(to, "chip", at);
  paintPicture(to, picture, {at.x + 6, at.y + 5, 34, 34});
  writing.draw(amount, strong(24, 32), {at.x + 44, at.y, at.w - (plus ? 86 : 58), at.h - 3}, 1, .5f);
  const Rect sign{at.right() - 32, at.y + 13, 18, 18};
  if (plus)
    for (const auto& [drop, colour] : {std::pair{2.f, Colour(night)}, {0.f, Colour(brassLight)}})
      to.fill({sign.x, sign.y + 7.5f + drop, 18, 3}, colour), to.fill({sign.x + 7.5f, sign.y + drop, 3, 18}, colour);
  paintChildren(to);
}
void Pill::touched(const Touch& touch) {
  const bool more = touch.kind == Touch::click && plus && interactable && onPlus.count() && touch.at.x > at.right() - 46;
  if (!more) return Button::touched(touch);
  pressed = false;
  onAnyClick(this);
  onPlus();
}

// --- tabs

void Tabs::setNames(std::vector<std::string> all) {
  names = std::move(all);
  const bool side = names.size() > 3;
  down = side, gap = 8, this->side = -1;
  const std::vector<SceneObject*> old = object().children();
  for (size_t i = old.size(); i-- > names.size();) destroy(Ref<SceneObject>(old[i]));
  for (size_t i = 0; i < names.size(); ++i) {
    Ref<Button> tab = this->tab(int(i));
    if (!tab) {
      tab = put<Button>(*this, ::text(i));
      tab->bare = true;
      tab->label = putText(*tab, "text", flat(title(side ? 26 : 24, 32, ash)));
      putBadge(*tab, side ? -30 : -2, side ? 18 : 0);
      tab->onClick.add(this, [this, i] { set(int(i)); });
    }
    tab->label->text = names[i];
    tab->down = false, tab->side = .5f, tab->wish.h = side ? 64 : 60, tab->wish.minW = side ? 184 + screen.side : 144, tab->along = side ? 0 : .5f;
    if (side) tab->pad(screen.side, 0, 8, 0);
    else tab->pad(20, 0, 20, 8);
  }
}

Ref<Button> Tabs::tab(int index) const {
  const auto& all = object().children();
  return index >= 0 && size_t(index) < all.size() ? all[size_t(index)]->get<Button>() : nullptr;
}

void Tabs::set(int index) {
  chosen = index;
  onChosen(index);
}

bool Tabs::blank() const {
  int open = 0;
  eachInFlow([&](Box&) { ++open; });
  return open < 2;
}

void Tabs::paint(Painter& to) {
  const bool atSide = down;
  for (int i = 0; i < int(names.size()); ++i) {
    const Ref<Button> tab = this->tab(i);
    if (!tab || !tab->shown()) continue;
    if (i == chosen) kit(to, atSide ? "tab-side" : "tab-top", tab->at);
    const Look look = title(atSide ? 26 : 24, 32, i == chosen ? onCloth : ash, 0x4A1010);
    tab->label->look = i == chosen ? look : flat(look);
  }
  paintChildren(to);
}

// --- the town's signs

// The symbol of a place; of one that isn't open yet it is faint, under a padlock.
static void paintSign(Painter& to, std::string_view symbol, Rect at, bool locked, Colour top = brassPale, Colour bottom = brass) {
  paintSymbol(to, symbol, at, locked ? top.at(.3f) : top, locked ? bottom.at(.3f) : bottom, !locked);
  if (locked) paintSymbol(to, "padlock", {at.middle().x - at.w * .3f, at.middle().y - at.h * .3f, at.w * .6f, at.h * .6f}, top, bottom);
}

void Shield::paint(Painter& to) {
  const float k = scale;
  const Rect r{at.x + 4 * k, at.y, 88 * k, 96 * k};
  const Painter::State before = to.now;
  if (pressed) to.now.move.y += 2, to.now.tint = Colour(0xD1D1D1, float(to.now.tint.a) / 255);
  to.draw(art().kit("shield").sprite, r, colour);
  paintSign(to, symbol, {r.x + 19 * k, r.y + 17 * k, 50 * k, 50 * k}, locked, 0xFFF6DF, 0xF0D49A);
  to.draw(art().kit("shield-rim").sprite, r);
  writing.draw(name, outlined(strong(22, 26), 3), {at.x - 40, at.bottom() - 26, at.w + 80, 26}, .5f, 1);
  to.now = before;
  paintChildren(to);
}

void Seal::paint(Painter& to) {
  const Painter::State before = to.now;
  if (pressed) to.now.move.y += 2, to.now.tint = Colour(0xD1D1D1, float(to.now.tint.a) / 255);
  kit(to, "seal", {at.x + 8, at.y, 72, 72});
  paintSign(to, symbol, {at.x + 23, at.y + 15, 42, 42}, locked);
  name_.draw(name, outlined(strong(20, 24), 3), {at.x - 30, at.y + 66, at.w + 60, 24}, .5f, 0);
  time_.draw(time, outlined(strong(20, 22, brassLight), 3), {at.x - 30, at.y + 90, at.w + 60, 22}, .5f, 0);
  to.now = before;
  paintChildren(to);
}

void Inset::place(Rect rect) { Box::place(rect.in(screen.side, 0, screen.side, 0)); }

void LevelBadge::paint(Painter& to) {
  kit(to, "badge", at);
  look = number(20, 24, onCloth), align = .5f;
  const Rect whole = at;
  at = {at.x, at.y + 7, at.w, 24};
  Text::paint(to);
  at = whole;
}

// --- figures with captions

std::string Captioned::parted(std::string& figure) const {
  constexpr std::string_view numeric = "0123456789,.:/%+- KMdh", units[] = {"天", "小时", "分钟", "分", "秒", "万", "亿"};
  const auto digit = [](char c) { return c >= '0' && c <= '9'; };
  const std::string& s = text;
  size_t n = s.size();
  for (size_t was = n + 1; n && n < was;) {  // the figure at the end
    was = n;
    if (numeric.find(s[n - 1]) != std::string_view::npos) --n;
    for (const std::string_view unit : units)
      if (std::string_view(s).substr(0, n).ends_with(unit)) n -= unit.size();
  }
  while (n < s.size() && !digit(s[n]) && s[n] != '+' && s[n] != '-') ++n;
  size_t end = n;
  while (end && (s[end - 1] == ' ' || s[end - 1] == ':')) --end;
  if (std::string_view(s).substr(0, end).ends_with("：")) end -= 3;
  int letters = 0;
  for (const char c : std::string_view(s).substr(0, n)) letters += uint8_t(c) >= 'A';
  if (s.find('<') == std::string::npos && letters > 2 && n < s.size() && n < 40) {
    figure = s.substr(n);
    return s.substr(0, end);
  }
  figure = s;
  return letters > 9 || sameWord(s, caption) ? "" : caption;
}

Vec2 Captioned::want(float width) {
  std::string figure;
  const std::string before = parted(figure);
  const Vec2 a = before.empty() ? Vec2() : caption_.size(before, theme::text(over ? 22 : 24, over ? 28 : 32, ash), width), b = figure_.size(figure, look, width);
  return over ? Vec2{std::max(a.x, b.x), a.y + b.y} : Vec2{std::ceil(a.x + b.x) + (before.empty() ? 0.f : 12.f), std::max(a.y, look.line)};
}

void Captioned::paint(Painter& to) {
  std::string figure;
  const std::string before = parted(figure);
  const Look pale = theme::text(over ? 22 : 24, over ? 28 : 32, ash);
  if (over) {
    caption_.draw(before, pale, {at.x, at.y, at.w, 28}, 1, 0);
    figure_.draw(figure, look, {at.x, at.y + (before.empty() ? 0 : 28), at.w, look.line}, 1, 0);
  } else {
    caption_.draw(before, pale, at, 0, .5f);
    const float from = before.empty() && !spread ? 0 : spread ? 0 : caption_.size(before, pale, at.w).x + 12;
    figure_.draw(figure, look, {at.x + from, at.y, at.w - from, at.h}, spread ? 1 : 0, .5f);
  }
  paintChildren(to);
}

// --- the wall

void Wall::place(Rect rect) {
  at = rect;
  float end = rect.right(), x = rect.x;
  const auto put = [&](const Ref<Box>& box, float from) {
    const Vec2 size = box->size(600);
    box->place({from, rect.y + (rect.h - size.y) / 2, size.x, size.y});
    return size.x;
  };
  for (size_t i = right.size(); i--;)
    if (right[i] && right[i]->shown()) end -= put(right[i], end - right[i]->size(600).x) + 16;
  for (const Ref<Box>& box : totals)
    if (box && box->shown()) x += put(box, x) + 24;
  float sum = x;
  for (const Ref<Box>& box : small)
    if (box) if (box->alpha = 1, box->blocksTouches = true; box->shown()) sum += box->size(600).x + 16;
  const float keep = sum - 16 <= end ? 0 : more->size(600).x + 16;
  std::vector<Ref<Box>> rest;
  for (const Ref<Box>& box : small)
    if (box && box->shown()) {
      if (rest.empty() && x + box->size(600).x <= end - keep) x += put(box, x) + 16;
      else rest.push_back(box);
    }
  more->alpha = rest.empty() ? 0 : 1, more->blocksTouches = !rest.empty();
  if (!rest.empty()) put(more, x);
  else open = false;
  const float high = float(rest.size()) * 60 + 16;
  float y = rect.y - 44 - high;
  shelf = {x, y, 260, high};
  for (const Ref<Box>& box : rest) {
    box->alpha = open ? 1 : 0, box->blocksTouches = open;
    box->place({x + 12, y + 12, 236, 52});
    y += 60;
  }
}

void Wall::paint(Painter& to) {
  if (open) kit(to, "tip", shelf);
  paintChildren(to);
}

void Figure::paint(Painter& to) {
  const Painter::State before = to.now;
  to.now.add = true;
  to.draw(art().kit("glow").sprite, {at.x + at.w / 2 - 320, at.y - 32, 640, 640}, Colour(0xEE9030, .28f));
  to.now.add = false;
  to.clip(at);
  if (!who.empty()) paintPicture(to, who, at, {{}, false, .99f, .2f});
  to.now = before;
  to.fill({0, at.bottom() - 222, to.screen.x, 230}, Colour(0x0D1318, 0), Colour(0x0D1318, .94f));
  paintChildren(to);
}

// --- panels

bool Sheet::blank() const {
  bool empty = true;
  eachInFlow([&](Box&) { empty = false; });
  return empty;
}

float Sheet::height(float width) const {
  float high = 0;
  eachInFlow([&](Box& child) { high += child.size(width).y + child.wish.before; });
  return high;
}
Vec2 Sheet::want(float width) { return {width, height(std::min(width, alone ? 640.f : width) - left - right) + top + bottom}; }

void Sheet::place(Rect rect) {
  constexpr float gap = 48;
  const float one = (alone ? std::min(rect.w, 640.f) : rect.w) - left - right, single = height(one);
  const int columns = alone && single > rect.h - top - bottom && rect.w > 1000 ? 2 : 1;
  const float w = columns == 1 ? one + left + right : rect.w, each = (w - left - right - float(columns - 1) * gap) / float(columns);
  at = {rect.x + (rect.w - w) / 2, rect.y, w, rect.h};
  const float whole = height(each);
  all = columns == 1 ? whole + top + bottom : 0;
  if (columns == 1 && alone) at.h = std::min(rect.h, all);
  float x = at.x + left, y = 0, lowest = 0;
  int column = 0;
  eachInFlow([&](Box& child) {
    const Vec2 size = child.size(each);
    if (column + 1 < columns && y > 0 && y + size.y / 2 > whole / 2) ++column, x += each + gap, y = 0;
    const float wide = child.wish.across >= 0 ? std::min(size.x, each) : each;
    if (y > 0) y += child.wish.before;
    child.place({x + (each - wide) * std::max(0.f, child.wish.across), at.y + top + y - scroll, wide, size.y});
    y += size.y, lowest = std::max(lowest, y);
  });
  if (columns > 1) at.h = std::min(rect.h, lowest + top + bottom), all = lowest + top + bottom;
  placeHung();
}

void Sheet::paint(Painter& to) {
  const Painter::State before = to.now;
  if (!ground.empty()) kit(to, ground, at);
  to.clip(at.in(-9, 4, -9, 2));
  paintChildren(to);
  to.now = before;
}

// --- surfaces

Vec2 Ground::want(float) { return kit.empty() ? Vec2() : art().kit(kit).size; }
void Ground::paint(Painter& to) {
  if (!backdrop.empty()) {
    const Sprite sprite = art().backdrop("backdrops/" + backdrop, at.w, at.h);
    to.draw(sprite, at);
  } else if (!kit.empty()) to.nine(art().kit(kit), at, tint, tint2);
  else if (sideways) to.draw(to.white, {at.x + (at.w - at.h) / 2, at.y + (at.h - at.w) / 2, at.h, at.w}, tint, tint2, -1.5707963f);
  else to.fill(at, tint, tint2);
  paintChildren(to);
}

void Beams::paint(Painter& to) {
  constexpr int rays = 18;
  const Sprite& ray = art().kit("beam").sprite;
  const float high = at.h / 2, wide = high * .2f;
  for (int i = 0; i < rays; ++i) {
    const float angle = (turn + 360.f / rays * (float(i) + .5f)) * .0174533f;
    const Vec2 middle = at.middle() + Vec2{-std::sin(angle), std::cos(angle)} * (high / 2);
    const Colour light(0xFFFFFF, i % 2 ? .42f : .24f);
    to.draw(ray, {middle.x - wide / 2, middle.y - high / 2, wide, high}, light, light, angle);
  }
}

// --- building

Ref<Text> putText(const Component& in, std::string name, const Look& look, int lines, float align, std::string text) {
  const Ref<Text> made = put<Text>(in, std::move(name));
  made->look = look, made->lines = lines, made->align = align, made->text = std::move(text);
  return made;
}

Ref<Button> putButton(const Component& in, std::string name, std::string text, std::string kind, bool small, const Type* type) {
  const Ref<Button> button = type ? cast<Button>(create(std::move(name), &in.object())->add(*type)) : put<Button>(in, std::move(name));
  button->kind = std::move(kind), button->small = small;
  button->side = .5f, button->along = .5f, button->gap = 10;
  button->wish.h = small ? 52 : 64, button->wish.minW = small ? 132 : 168;
  button->pad(small ? 22 : 28, 0, small ? 22 : 28, small ? 3 : 4);
  button->label = putText(*button, "text", title(small ? 24 : 28, 32), 1, .5f, std::move(text));
  return button;
}

Ref<Flow> putRow(const Component& in, std::string name, float gap, float side) {
  const Ref<Flow> row = put<Flow>(in, std::move(name));
  row->gap = gap, row->side = side;
  return row;
}
Ref<Flow> putNothing(const Component& in, std::string symbol, std::string text) {
  const Ref<Flow> column = hang(putColumn(in, "nothing", 12, .5f), hangAt(.5f, .45f));
  const Ref<Symbol> sign = put<Symbol>(*column, "sign");
  sign->symbol = std::move(symbol), sign->top = sign->bottom = edge, sign->shade = false, sign->wish.w = sign->wish.h = 96;
  putText(*column, "text", theme::text(24, 32, ash), 1, .5f, std::move(text));
  return column;
}
Ref<Flow> putColumn(const Component& in, std::string name, float gap, float side) {
  const Ref<Flow> column = putRow(in, std::move(name), gap, side);
  column->down = true;
  return column;
}

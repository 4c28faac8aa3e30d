/*
 * Paints the building blocks of the interface: pictures, badges, cells, cards, rows, tabs and the
 * buttons in the town. Most widgets paint back to front in the same manner: ground, picture,
 * frame, marks, then the children. Effects such as darkening or grey are set in the painter's
 * state, to.now, so a method that uses them saves this state and restores it before it paints what
 * must stay clear. paintPicture() picks the way of drawing from the kind that is noted for the
 * picture's name. Tabs and rows also write the look of their labels while painting, which
 * overrides a look set elsewhere.
 */
#include "engine/interface/blocks.h"

#include "engine/interface/tabs.h"
#include "engine/interface/taller.h"

#include "engine/draw/arriving.h"
#include "engine/interface/reading.h"
#include "engine/interface/screen.h"

using namespace theme;

DESCRIBE_ENUM("Quality", Quality, white, green, blue, purple, orange, red, none);
DESCRIBE_ENUM("CellState", Cell::State, normal, empty, locked, taken, chosen, missing);
DESCRIBE("Badge", Badge, Box, news, count);
DESCRIBE("Cell", Cell, Box, picture, count, level, symbol, corner, quality, stars, state, side, plain, flip, onClick);
DESCRIBE("HeroCard", HeroCard, Button, portrait, name, level, role, quality, stars, starColour, state, foot);
DESCRIBE("Stars", Stars, Box, have, most, side);
DESCRIBE("Row", Row, Button, chosen, done, locked, title, face, tile, plain);
DESCRIBE("Pill", Pill, Button, picture, amount);
DESCRIBE("Tabs", Tabs, Flow, names, panels, style, chosen, onChosen, set);
DESCRIBE("Shield", Shield, Button, symbol, name, colour, scale);
DESCRIBE("Seal", Seal, Button, symbol, name, time);
DESCRIBE("LevelBadge", LevelBadge, Text);
DESCRIBE("Inset", Inset, Box);

// Stars overlap: each is .84 of a side further right. The loop runs to the larger number, so with
// most at 0 only the stars owned appear, and with most at 5 the rest are shown as empty. A
// coloured star lies slightly smaller on an empty one, which becomes its edge.
static void stars(Painter& to, int have, int most, float side, Vec2 from, theme::Quality colour = theme::Quality::none) {
  for (int i = 0; i < std::max(have, most); ++i) {
    const Rect place{from.x + float(i) * side * .84f, from.y, side, side};
    const bool plain = i >= have || colour == theme::Quality::none;
    paintKit(to, i < have && plain ? "star" : "star-off", place);
    if (!plain) paintSymbol(to, "round-star", place.in(side * .08f), nameOf(colour), lineOf(colour), false);
  }
}
// The last star counts in full, so .16 of a side is added: five stars of 18 are 78.48 wide.
static float starsWide(int count, float side) { return side * .84f * float(count) + side * .16f; }

// What a picture shows. This decides how it is drawn.
enum class PictureKind { thing, portrait, symbol, skill, landscape };
// A picture without a description, or with another kind, counts as a thing.
static PictureKind pictureKind(std::string_view name) {
  const Json* about = pictureAbout(name);
  const std::string_view kind = about ? std::string_view((*about)["kind"].str()) : std::string_view();
  return kind == "portraits"   ? PictureKind::portrait
         : kind == "symbols"   ? PictureKind::symbol
         : kind == "skills"    ? PictureKind::skill
         : kind == "backdrops" ? PictureKind::landscape
                               : PictureKind::thing;
}

void paintPicture(Painter& to, std::string_view name, Rect at, const PictureStyle& style) {
  const PictureKind kind = pictureKind(name);
  if (kind == PictureKind::symbol) {
    const float side = std::min(at.w, at.h);
    const Rect place{at.x + (at.w - side) / 2, at.y + (at.h - side) / 2, side, side};
    // A default Colour means that no tint was asked for, so the symbol keeps its usual colours.
    return style.tint == Colour() ? paintSymbol(to, name, place) : paintSymbol(to, name, place, style.tint, style.tint);
  }
  if (screenReader) screenReader->picture(name, style.tint, at);
  // A place of 960 x 200 is a banner: a 16:9 picture would be 540 high there, and 55% of the
  // surplus, 187, is left out at the top.
  const float sky = at.w > at.h * 2.4f ? std::floor((at.w * 9 / 16 - at.h) * .55f) : 0;  // how much sky a banner leaves out
  const Sprite sprite = kind == PictureKind::portrait ? pictures().bust(name, at.w, at.h, style.shown, style.head, style.fading)
                        : kind == PictureKind::landscape && (at.w >= at.h * 4 / 3 || at.h >= mostOfAPage)
                            ? pictures().backdrop(name, at.w, at.h, sky)  // fills its place
                            : pictures().picture(name, at.w, at.h);
  if (sprite) {
    // A sprite's size is in pixels, so it is divided by the pixels of a unit. It is centred and
    // not stretched, since it may be smaller than its place.
    const float w = sprite.w / to.unit, h = sprite.h / to.unit;
    return to.draw(sprite, {at.x + (at.w - w) / 2, at.y + (at.h - h) / 2, w, h}, style.tint, style.tint, 0, style.flip);
  }
  // A picture that is still on its way leaves its place empty for now. Otherwise a field with the
  // picture's name takes its place, without the part up to the first slash; below 40 units there
  // is no room for the name.
  if (name.empty() || pictureArrives(name) || pictures().busy()) return;
  paintKit(to, "field", at);
  if (at.w < 40) return;
  const size_t slash = name.find('/');
  const Words words = display->texts.fit(slash == std::string_view::npos ? name : name.substr(slash + 1), text(20, 22, ash), at.w - 8, 3);
  display->texts.draw(words, at.in(4), .5f, .5f);
}

// Shortens 2.369M to 2.36M, so that players don't read that they have more than they do.
std::string shortNumber(double value) {
  const auto cut = [](double value, const char* unit) {
    // Keeps two decimals below 10, one below 1000 and none above, so 123456 becomes 123.4K. The
    // tiny addition makes up for binary fractions: 2.3 * 100 is slightly less than 230 and would
    // be cut to 2.29.
    const double parts = value < 10 ? 100 : value < 1000 ? 10 : 1;
    return decimals(std::floor(value * parts + 1e-6) / parts, 2) + unit;
  };
  const double size = std::abs(value);
  if (size >= 1e9) return cut(value / 1e9, "B");
  if (size >= 1e6) return cut(value / 1e6, "M");
  if (size >= 1e5) return cut(value / 1e3, "K");
  std::string digits = decimals(value, 0);
  // Goes from the right, so that earlier insertions don't move the places still to come: 12345
  // gets its comma at 2. For negative numbers it stops at 1, otherwise -123 would become "-,123".
  for (int i = int(digits.size()) - 3; i > (value < 0); i -= 3) digits.insert(size_t(i), ",");
  return digits;
}

// --- red dots

Vec2 Badge::want(float) {
  // Without a count it is a plain dot. With one it is a pill that grows with the text, but is
  // never narrower than 30.
  return count.empty() ? Vec2{24, 24} : Vec2{std::max(30.f, writing.size(count, number(20, 28, 0xFFFFFF)).x + 18), 28};
}
void Badge::paint(Painter& to) {
  paintKit(to, count.empty() ? "dot" : "pill", at);
  writing.draw(count, number(20, 28, 0xFFFFFF), {at.x, at.y - 1, at.w, at.h}, .5f, .5f);
}
// dx and dy are counted from the upper right corner of the box: positive dx goes out to the right,
// negative dy up.
Ref<Badge> putBadge(const Box& on, float dx, float dy, std::string name) {
  return hang(put<Badge>(on, std::move(name)), {{1, 0}, {1, 0}, {1, 0}, dx, dy});
}

Ref<Badge> dotOn(const Box& on, std::string name) {
  // A badge that the box already has under the name "news" is used where it is, and the given name
  // is ignored.
  if (const Ref<SceneObject> own = on.object().child("news"); own && own->get<Badge>()) return own->get<Badge>();
  const Ref<Row> row = on.object().get<Row>();
  // On a row in a list the dot lies inside the corner; on tiles and other boxes it sticks out.
  if (row && !row->tile) return putBadge(on, -14, 14, std::move(name));
  return on.object().get<Seal>() ? putBadge(on, -2, -4, std::move(name)) : putBadge(on, 8, -10, std::move(name));
}

// --- cells

static void cellGround(Painter& to, Rect at, Quality quality) {
  to.nine(pictures().kit("cell-fill"), at.in(2), mix(lineOf(quality), night, .74f), mix(lineOf(quality), night, .42f));
}

// Shortens an amount that is too wide: "3.60K" becomes "3.6K", "2.00K" becomes "2K", and "13.6K" becomes "13K". "1.8K" never becomes "1K".
static std::string amountWithin(std::string amount, float width) {
  // The width is estimated, with the same room for each character.
  constexpr float signWide = 11.5f;
  const size_t point = amount.find('.');
  if (point == amount.npos || float(amount.size()) * signWide <= width) return amount;
  const size_t end = std::min(amount.size(), amount.find_first_not_of("0123456789", point + 1));
  const std::string unit = amount.substr(end);
  amount.resize(end);
  // Counts the characters that must stay. With one digit before the point, the first decimal is
  // among them, because dropping it would change the amount too much. In a width of 40, "1.85K"
  // becomes "1.8K" and stays so, even though that is still estimated at 46.
  const size_t kept = point == 1 ? point + 2 : point + 1;
  while (amount.back() == '0' || (amount.size() > kept && float(amount.size() + unit.size()) * signWide > width)) amount.pop_back();
  if (amount.back() == '.') amount.pop_back();
  return amount + unit;
}

// Draws a symbol with a dark edge, because the picture behind it can be just as bright.
static void paintSign(Painter& to, std::string_view name, Rect at) {
  const Sprite sprite = pictures().symbol(name, at.w);
  for (const Vec2 by : {Vec2{-2, 0}, Vec2{2, 0}, Vec2{0, -2}}) to.draw(sprite, {at.x + by.x, at.y + by.y, at.w, at.h}, night, night);
  paintSymbol(to, name, at);
}

// Draws what the player doesn't own: in grey, but still easy to see.
static void greyOut(Painter& to) {
  // Changes the painter's state and leaves it changed, so the caller has to save and restore it.
  to.now.grey = true;
  to.now.tint.a = uint8_t(to.now.tint.a * 4 / 5);
}

void Cell::paint(Painter& to) {
  const float wide = at.w;
  // The cell's contents are placed by fractions of its width, so they scale with it and keep to a
  // square even if the box is higher.
  const Rect whole{at.x, at.y, wide, wide};
  const auto in = [&](float x, float y, float part) { return Rect{whole.x + wide * x, whole.y + wide * y, wide * part, wide * part}; };
  const bool bare = state == empty || state == locked || picture.empty();
  if (bare && !plain) paintKit(to, "field", whole);
  else if (!plain) cellGround(to, whole, quality);
  const Painter::State before = to.now;
  if (state == missing) greyOut(to);
  if (!bare) {
    const PictureStyle style{{}, flip};
    const PictureKind kind = pictureKind(picture);
    paintPicture(to, picture,
                 kind == PictureKind::skill      ? whole.in(5)
                 : kind == PictureKind::portrait ? whole.in(4)
                 : kind == PictureKind::symbol   ? in(.17f, .15f, .66f)
                                                 : in(.13f, .11f, .74f),
                 style);
  }
  // Only the picture is greyed; the frame, stars and numbers stay clear.
  to.now = before;
  if (state == locked) paintSymbol(to, "padlock", in(.29f, .27f, .42f), 0x7E8C93, 0x5B6971);
  if (state == empty) paintSymbol(to, symbol, in(.27f, .27f, .46f), 0x4A5A64, 0x3A4852, false);
  if (state == taken) {
    // The shade covers the picture, but what follows is painted over it, so the count of a taken
    // thing can still be read.
    to.fill(whole.in(3), Colour(night, .66f));
    paintSymbol(to, "check-mark", in(.25f, .25f, .5f), 0xDDF7C8, good);
  }
  if (!bare && !plain) paintKit(to, "cell-line", whole, lineOf(quality));
  if (const int most = std::max(stars, places)) {
    // Space is planned for at least five stars, which are 4.36 sides wide. A cell of 70 gets 62 /
    // 4.36 = 14.2 for a side, one of 100 reaches the limit of 18. Six or more stars get smaller.
    const float side = std::min(18.f, (wide - 8) / starsWide(std::max(most, 5), 1));  // 1 to 5 stars have the same size
    ::stars(to, stars, places, side, {whole.x + (wide - starsWide(most, side)) / 2, whole.bottom() - 4 - side});
  }
  const Look small = outlined(theme::number(20, 24), 2);
  if (!corner.empty()) paintSign(to, corner, in(.68f, .05f, .27f));
  else if (rank != theme::Quality::none) paintSymbol(to, "crown", in(.68f, .05f, .27f), nameOf(rank), lineOf(rank));
  const Rect room = whole.in(4, 0, 9, 5);
  // A single thing needs no number. The amount is shortened to the room that its margins leave.
  if (count != "1") number.draw(amountWithin(count, room.w), small, room, 1, 1);
  level_.draw(level, small, whole.in(9, 5, 4, 0), 0, 0);
  if (state == chosen) paintKit(to, "sel", whole);
  paintChildren(to);
}

void HeroCard::paint(Painter& to) {
  cellGround(to, at, quality);
  // The foot raises the dark strip with the name and shortens the picture by as much. The picture
  // ends two units below the strip's top, so no gap shows between them.
  const float strip = at.bottom() - 50 - foot;
  const Rect picture{at.x + 4, at.y + 4, at.w - 8, at.h - 52 - foot};
  const Painter::State before = to.now;
  if (pressed) darken(to);
  if (state == Cell::locked) darken(to, 0x4D4D4D);
  if (state == Cell::missing) greyOut(to);
  // The third value shrinks with the picture, so that the height divided by it is the same for any
  // foot: 200 with a foot of 50 gives .48, and 200 / .48 is 250 / .6, as on a card without a foot.
  paintPicture(to, portrait, picture, {{}, false, .6f * picture.h / (picture.h + foot), .34f});
  to.now = before;
  to.fill({at.x + 4, strip, at.w - 8, 46 + foot}, Colour(night, .86f));
  ::stars(to, stars, 0, 24, {at.x + (at.w - starsWide(stars, 24)) / 2, strip - 10}, starColour);
  name_.draw(name, flat(theme::title(22, 28, theme::qualityName[int(quality)])), {at.x + 4, strip + 15, at.w - 8, 28}, .5f, .5f);
  paintKit(to, "cell-line", at, lineOf(quality));
  if (!level.empty()) paintKit(to, "badge", {at.x - 4, at.y - 6, 40, 44});
  level_.draw(level, number(20, 24, onCloth), {at.x - 4, at.y + 1, 40, 24}, .5f, .5f);
  if (!role.empty()) paintSymbol(to, role, {at.right() - 38, at.y + 8, 30, 30});
  if (state == Cell::locked) paintSymbol(to, "padlock", {at.x + 60, at.y + 60, 56, 56}, 0xE3E8E6, ash);
  if (state == Cell::chosen) paintKit(to, "sel", at);
  paintChildren(to);
}

void Stars::paint(Painter& to) {
  ::stars(to, have, most, side, {at.x, at.y}, colour);
  paintChildren(to);
}

// --- rows

void Row::paint(Painter& to) {
  // The row's state comes from other boxes and is read anew at each painting. One mark that is on
  // is enough, and empty references are skipped.
  const auto any = [](const std::vector<Ref<Box>>& marks) {
    return std::ranges::any_of(marks, [](const Ref<Box>& mark) { return mark && mark->on(); });
  };
  const bool isChosen = any(chosen), isDone = any(done), isLocked = any(locked);
  const Painter::State before = to.now;
  if (pressed) darken(to);
  if (!plain) paintKit(to, isChosen && !tile ? "row-on" : "row", at);
  // In a list the state shows in the row's ground and title. On a tile it is painted over the
  // children further down, as a check mark, padlock or frame.
  if (title && !tile) {
    title->look.colour = isDone ? ash : vellum;
    title->look.face = isDone ? Face::text : Face::strong;
  }
  // Written every time, so that the face gets back its full strength when the state ends. In a
  // list, done wins over locked.
  if (face) face->alpha = isDone && !tile ? .55f : isLocked ? .3f : 1;
  paintChildren(to);
  if (isDone && tile) {
    to.fill(at.in(2), Colour(night, .66f));
    paintSymbol(to, "check-mark", {at.x + at.w / 2 - 32, at.y + 40, 64, 64}, 0xDDF7C8, good);
  }
  if (isLocked && tile) paintSymbol(to, "padlock", {at.x + at.w / 2 - 24, at.y + 40, 48, 48}, 0xE3E8E6, ash);
  if (isChosen && tile) paintKit(to, "sel", at);
  // Restored only after the children, so a pressed row darkens as a whole.
  to.now = before;
}

// Adds up the margin, the picture, a gap, the text and the room for the plus sign. A text 100 wide
// with a plus gives 194, and paint() then has 108 for the text.
Vec2 Pill::want(float) { return {std::max(132.f, 6 + 34 + 12 + writing.size(amount, strong(24, 32)).x + (plus ? 42 : 12)), 44}; }
void Pill::paint(Painter& to) {
  paintKit(to, "chip", at);
  paintPicture(to, picture, {at.x + 6, at.y + 5, 34, 34});
  writing.draw(amount, strong(24, 32), {at.x + 44, at.y, at.w - (plus ? 86 : 58), at.h - 3}, 1, .5f);
  const Rect sign{at.right() - 32, at.y + 13, 18, 18};
  if (plus)
    for (const auto& [drop, colour] : {std::pair{2.f, Colour(night)}, {0.f, Colour(brassLight)}}) {
      to.fill({sign.x, sign.y + 7.5f + drop, 18, 3}, colour);
      to.fill({sign.x + 7.5f, sign.y + drop, 3, 18}, colour);
    }
  paintChildren(to);
}
void Pill::touched(const Touch& touch) {
  // The last 46 units are the plus sign's, which is more than its drawn size and thus easier to
  // hit. Without a handler for it, the whole pill acts as one button.
  const bool more = touch.kind == Touch::click && plus && interactable && onPlus.count() && touch.at.x > at.right() - 46;
  if (!more) return Button::touched(touch);
  // The button doesn't get this click, so its pressed look has to be ended here.
  pressed = false;
  onAnyClick(this);
  onPlus();
}

// --- tabs

void Tabs::setNames(std::vector<std::string> all) {
  names = std::move(all);
  constexpr float sideWidth = 184, notch = 30;
  // Without a style, more than three names stand at the side. The local side hides the member of
  // the same name, which is therefore set through this.
  const bool side = style.empty() ? names.size() > 3 : style == "side", chips = style == "chips";
  down = side;
  gap = 8;
  this->side = -1;
  if (side) along = 0;
  const std::vector<SceneObject*> old = object().children();
  // Tabs are matched to names by their order among the children, so surplus ones are taken from
  // the end. The others are kept and get new names.
  for (size_t i = old.size(); i-- > names.size();) destroy(Ref<SceneObject>(old[i]));
  for (size_t i = 0; i < names.size(); ++i) {
    Ref<Button> tab = this->tab(int(i));
    if (!tab) {
      tab = put<Button>(*this, ::text(i));
      tab->bare = true;
      tab->label = putText(*tab, "text", flat(title(side ? 26 : 24, side ? 28 : 32, ash)));
      putBadge(*tab, side ? -4 : chips ? 6 : -2, side ? 4 : chips ? -6 : 0);  // placed so that it doesn't cover a long name
    }
    if (!tab->onClick.templateCount()) {
      // setNames() can be called again on the same tabs. Without removing the old handler first,
      // one click would then call set() several times.
      tab->onClick.removeAll(this);
      tab->onClick.add(this, [this, i] { set(int(i)); });
    }
    tab->label->text = names[i];
    // A name at the side has 184 - 30 = 154 units. fit() tries a smaller size first, so a name
    // gets a second line only if it is still cut then.
    const bool fits = !side || (display && !display->texts.fit(names[i], tab->label->look, sideWidth - notch, 1).cut);
    tab->label->lines = fits ? 1 : 2;
    tab->down = false;
    tab->side = .5f;
    tab->along = side ? 0 : .5f;
    tab->wish.h = side ? 64 : chips ? 48 : 60;
    tab->wish.minW = side ? sideWidth + screen.side : chips ? 96 : names.size() > 4 ? 108 : 144;
    if (side) tab->pad(screen.side, 0, notch, 0);
    else tab->pad(20, 0, 20, chips ? 2 : 8);
  }
}

Ref<Button> Tabs::tab(int index) const {
  // This relies on the children being the tabs, in order. An index outside gives an empty
  // reference.
  const auto& all = object().children();
  return index >= 0 && size_t(index) < all.size() ? all[size_t(index)]->get<Button>() : nullptr;
}

Question<void(Tabs&, int)> tellChosen([](Tabs& tabs, int index) { tabs.onChosen(index); });
void Tabs::set(int index) {
  // Set before onChosen is raised, so that handlers already see the new tab. Choosing the same tab
  // again raises it too.
  chosen = index;
  tellChosen(*this, index);
  showPanel(chosen);  // onChosen may have chosen another tab instead
}

void Tabs::showPanel(int index) {
  // An index without a panel hides them all.
  const Ref<SceneObject> wanted = index >= 0 && index < std::ssize(panels) ? panels[size_t(index)] : nullptr;
  for (const Ref<SceneObject>& panel : panels) show(panel, panel == wanted);
}

bool Tabs::blank() const {
  // With fewer than two tabs there is nothing to choose, so the bar disappears.
  int open = 0;
  eachInFlow([&](Box&) { ++open; });
  return open < 2;
}

void Tabs::paint(Painter& to) {
  const bool atSide = down;
  for (int i = 0; i < int(names.size()); ++i) {
    const Ref<Button> tab = this->tab(i);
    if (!tab || !tab->shown()) continue;
    if (style == "chips") paintKit(to, i == chosen ? "row-on" : "row", tab->at);
    else if (i == chosen) paintKit(to, atSide ? "tab-side" : "tab-top", tab->at);
    const Look look = title(atSide ? 26 : 24, atSide ? 28 : 32, i == chosen ? onCloth : tab->locked || tab->grey ? off : ash, 0x4A1010);
    // Grounds and looks are set before paintChildren(), because the labels are drawn there. A tab
    // that isn't chosen gets a flat label.
    tab->label->look = i == chosen ? look : flat(look);
    const Rect lock = atSide ? Rect{tab->at.right() - 50, tab->at.y + 20, 24, 24}
                             : Rect{tab->at.right() - 18, tab->at.y + (style == "chips" ? -6 : 2), 22, 22};
    if (tab->locked) paintSymbol(to, "padlock", lock, ash, off);
  }
  paintChildren(to);
}

// --- buttons in the town

// Draws the symbol of a place. While the place is locked, the symbol is faint, under a padlock.
static void paintSign(Painter& to, std::string_view symbol, Rect at, bool locked, Colour top = brassPale, Colour bottom = brass) {
  paintSymbol(to, symbol, at, locked ? top.at(.3f) : top, locked ? bottom.at(.3f) : bottom, !locked);
  if (locked) paintSymbol(to, "padlock", {at.middle().x - at.w * .3f, at.middle().y - at.h * .3f, at.w * .6f, at.h * .6f}, top, bottom);
}

void Shield::paint(Painter& to) {
  const Rect plate{at.x + 4 * scale, at.y, 88 * scale, 96 * scale};
  const Painter::State before = to.now;
  // A pressed shield moves down and darkens together with its symbol and name. The children, such
  // as a badge, are painted after the state is restored and stay where they are.
  if (pressed) {
    to.now.move.y += 2;
    darken(to);
  }
  to.draw(pictures().kit("shield").sprite, plate, colour);
  paintSign(to, symbol, {plate.x + 19 * scale, plate.y + 17 * scale, 50 * scale, 50 * scale}, locked, 0xFFF6DF, 0xF0D49A);
  // The rim comes after the symbol, so that it covers the symbol's edges.
  to.draw(pictures().kit("shield-rim").sprite, plate);
  writing.draw(name, outlined(strong(22, 26), 3), {at.x - 40, at.bottom() - 26, at.w + 80, 26}, .5f, 1);
  to.now = before;
  paintChildren(to);
}

void Seal::paint(Painter& to) {
  const Painter::State before = to.now;
  if (pressed) {
    to.now.move.y += 2;
    darken(to);
  }
  paintKit(to, "seal", {at.x + 8, at.y, 72, 72});
  paintSign(to, symbol, {at.x + 23, at.y + 15, 42, 42}, locked);
  // The name may be 30 units wider than the seal on both sides; the time follows directly below
  // it, at 66 + 24 = 90.
  name_.draw(name, outlined(strong(20, 24), 3), {at.x - 30, at.y + 66, at.w + 60, 24}, .5f, 0);
  time_.draw(time, outlined(strong(20, 22, brassLight), 3), {at.x - 30, at.y + 90, at.w + 60, 22}, .5f, 0);
  to.now = before;
  paintChildren(to);
}

// With a side of 20, a place 400 wide leaves 360.
void Inset::place(Rect rect) { Box::place(rect.in(screen.side, 0, screen.side, 0)); }

void LevelBadge::paint(Painter& to) {
  paintKit(to, "badge", at);
  look = number(20, 24, onCloth);
  align = .5f;
  const Rect whole = at;
  // Text::paint() writes into the box's own rectangle, so this is narrowed to the line of the
  // number for a moment. If it weren't put back, the badge would slip 7 units down with each
  // painting.
  at = {at.x, at.y + 7, at.w, 24};
  Text::paint(to);
  at = whole;
}

/*
 * Implements the basic widgets: texts, pictures, buttons, toggles, sliders, input fields and
 * dropdowns. Texts lay out their words when measured and keep the result until the text, look,
 * width or painter's age calls for a new one; painting uses the same layout. Touches arrive in
 * touched(), which passes them on to click() or set() or moves the caret. The setters store the
 * new value before they raise their event, so that a handler already sees it, and they return
 * early if nothing has changed. A handler may destroy or change widgets, so what a method does
 * after raising an event needs care.
 */
#include "engine/interface/widgets.h"

#include "engine/core/letters.h"
#include "engine/core/log.h"
#include "engine/draw/fonts.h"
#include "engine/interface/ByHand.h"
#include "engine/interface/amounts.h"
#include "engine/interface/blocks.h"
#include "engine/interface/needs.h"
#include "engine/interface/reading.h"
#include "engine/interface/screen.h"
#include "engine/interface/thumb.h"
#include "engine/io/device.h"
#include "engine/scene/loop.h"

DESCRIBE_ENUM("Face", Face, text, strong, heavy, title);
DESCRIBE("Look", Look, void, face, size, line, colour, outline, drop, edge, even);
DESCRIBE("Text", Text, Box, text, look, lines, align, plain, keep, onLink);
DESCRIBE("Image", Image, Box, picture, symbol, tint, fill, flip, stops, shownPart, head);
DESCRIBE("Symbol", Symbol, Box, symbol, top, bottom, shade, turn);
DESCRIBE("Button", Button, Flow, kind, small, bare, locked, label, onClick, onLocked, click);
DESCRIBE("Toggle", Toggle, Flow, on, slide, label, group, onChanged, set);
DESCRIBE("ToggleGroup", ToggleGroup, void, mayBeNone);
DESCRIBE("Slider", Slider, Box, least, most, value, control, whole, kind, text, onChanged, set);
DESCRIBE("InputField", InputField, Box, text, hint, limit, wide, secret, digits, lines, onChange, onEnd, set);
DESCRIBE("Dropdown", Dropdown, Flow, options, value, arrowOnly, onChanged, onRemove, set);
DESCRIBE("Needs", Needs, void);
DESCRIBE("ByHand", ByHand, void);
DESCRIBE("TouchEvents", TouchEvents, void, onDown, onUp, onClick, onExit, onDragStart, onDrag, onDragEnd);

Event<Ref<Box>> onAnyClick;

// --- texts

Vec2 Writing::size(std::string_view text, const Look& look, float width, int lines) {
  // The painter's age belongs to the key: once it has changed, the words are laid out again even
  // if text, look and width are the same.
  if (age != display->painter.age || seen != text || !(laidLook == look) || laidWidth != width) {
    words = display->texts.fit(text, look, width, lines);
    seen = text;
    laidLook = look;
    laidWidth = width;
    age = display->painter.age;
  }
  return words.size;
}

void Writing::draw(std::string_view text, const Look& look, Rect at, float across, float down, int lines) {
  if (text.empty()) return;
  // Called for its effect: it brings `words` up to date for this width.
  size(text, look, at.w, lines);
  display->texts.draw(words, at, across, down);
  if (screenReader) screenReader->text(text, look, false, at);
}

// Does nothing while the present layout still serves, as both measuring and painting call it.
void Text::lay(float width) {
  const int now = display->painter.age;
  const bool same = age == now && laidLook == look && seen == text;
  // A text on one line that wasn't cut looks the same at any width that holds it. Words 80 wide,
  // laid out for 100, still serve at 90, but not at 70.
  const bool fits =
      width == laidWidth || (!words.cut && words.lines.size() <= 1 && words.size.x <= width + .5f && laidWidth >= words.size.x);
  if (same && fits) return;
  words = display->texts.fit(text, look, width + .5f, room && lines ? std::min(room, lines) : room ? room : lines, plain);
  seen = text;
  laidLook = look;
  laidWidth = width;
  age = now;
}

// Reports a change once: it takes over the new text and look, so the next call returns false until
// one of them differs again.
bool Text::changed() {
  if (seen == text && laidLook == look) return false;
  seen = text;
  laidLook = look;
  age = -1;  // a new layout is due, even though `seen` is up to date
  return true;
}

Vec2 Text::want(float width) {
  // The text is measured without the limit from the last place(). Otherwise, a text that once had
  // little room could not ask for more.
  if (std::exchange(room, 0)) age = -1;
  lay(width);
  return {std::ceil(words.size.x), words.size.y};
}

void Text::place(Rect rect) {
  // A height that lacks up to a tenth of a line still counts as full. With lines of 32, a height
  // of 62 gives 1.94 + .1 and so 2 lines, but 60 gives 1. There is at least one line, even in an
  // empty rectangle.
  const int fitting = std::max(1, int(rect.h / look.line + .1f));
  // With less room, the text gets fewer lines.
  if (lines != 1 && fitting != room) {
    room = fitting;
    age = -1;
  }
  Box::place(rect);
}

void Text::paint(Painter& to) {
  const Look placed = laidLook;
  lay(at.w);
  if (placed.size != look.size || placed.face != look.face) laidLook = placed;  // the font has changed: changed() asks for a new layout
  display->texts.draw(words, at, align, .5f);
  if (screenReader) screenReader->text(text, look, plain, at);
  paintChildren(to);
}

void Text::touched(const Touch& touch) {
  // The alignment and the .5 must be the same as in paint(), or the links would be found beside
  // their words.
  const Words::Link* link = touch.kind == Touch::click ? display->texts.linkAt(words, at, align, .5f, touch.at) : nullptr;
  if (link) onLink(std::string(link->name));
}

// --- pictures

void paintSymbol(Painter& to, std::string_view name, Rect at, Colour top, Colour bottom, bool shade, float turn) {
  if (screenReader) screenReader->picture(name, top, at);
  const Sprite sprite = pictures().symbol(name, at.w);
  const float radians = turn * 3.14159265f / 180;
  const Colour below(theme::night, .75f);
  // The shadow is the same sprite, 2 lower. It is drawn first, so that it lies under the symbol.
  if (shade) to.draw(sprite, {at.x, at.y + 2, at.w, at.h}, below, below, radians);
  to.draw(sprite, at, top, bottom, radians);
}

void Symbol::paint(Painter& to) {
  paintSymbol(to, symbol, at, top, bottom, shade, turn);
  paintChildren(to);
}

void Image::paint(Painter& to) {
  const Painter::State before = to.now;
  // Shows the picture from the left: with a fill of .25, a box 200 wide shows the first 50. A
  // negative fill counts as 0. The clip ends before the children are painted, so they stay whole.
  if (fill < 1) to.clip({at.x, at.y, at.w * std::max(fill, 0.f), at.h});
  paintPicture(to, picture.empty() ? "symbols/" + symbol : picture, at, {tint, flip, shownPart, head});
  to.now = before;
  paintChildren(to);
}

// --- buttons and switches

// Gives all other texts in a button, such as its price, the look of its label.
static void writeAlike(const SceneObject& in, const Look& look) {
  for (const SceneObject* child : in.children()) {
    if (Text* more = dynamic_cast<Text*>(child->box)) more->look = look;
    writeAlike(*child, look);
  }
}

void Button::paint(Painter& to) {
  const Painter::State before = to.now;
  if (pressed || held) {
    // The painter's scale is included, so that the button sinks by the same share of its size when
    // it is drawn larger or smaller.
    to.now.move.y += 2 * to.now.scale;
    darken(to);
  }
  if (bare && !ground.empty()) to.nine(pictures().kit(ground), at, tint, tint2);
  if (!bare) {
    const bool off = !interactable || locked || grey;
    // A small golden button that is locked gives "btn-off-s": the off state replaces the kind, but
    // the size stays.
    paintKit(to, "btn-" + (off ? "off" : kind) + (small ? "-s" : ""), at);
    if (label) {
      const bool gold = kind == "gold", red = kind == "red";
      // Size and line are the label's own. Colours and drop follow from the state of the button,
      // which can change between two frames, so they are set in each paint, and other values given
      // to this label don't last.
      label->look = theme::title(label->look.size, label->look.line,
                                 off    ? theme::off
                                 : gold ? theme::onGold
                                 : red  ? theme::onRed
                                        : theme::vellum,
                                 gold  ? 0xFCE9B8
                                 : red ? 0x3A0D0D
                                       : theme::night);
      label->look.drop = off ? 0.f : gold ? 1.f : 2.f;
      writeAlike(object(), label->look);
    }
  }
  if (bare) Flow::paint(to);
  else paintChildren(to);
  // Comes after the children, so that it covers them, and before the state is restored, so that it
  // sinks with a pressed button.
  if (locked && !bare) paintSymbol(to, "padlock", {at.right() - 30, at.y - 8, 26, 26});
  to.now = before;
}

void Button::touched(const Touch& touch) {
  // Each touch other than a down ends the pressed look, also one that leaves the button.
  pressed = touch.kind == Touch::down && interactable;
  if (touch.kind == Touch::click) click();
}

// Other code calls this directly, as confirm() does, so it tests `interactable` itself. A locked
// button raises onLocked, and its Needs aren't asked; otherwise, onClick follows only if the Needs
// are met.
void Button::click() {
  if (!interactable || held) return;
  const Ref<Button> self = this;
  onAnyClick(self);
  // A handler of onAnyClick may have destroyed the button. Then none of its members may be used
  // any more.
  if (!self) return;
  if (locked) return onLocked();
  const Ref<Needs> needs = object().get<Needs>();
  if (!needs || needs->met(true)) onClick();
}

// Finds the button that has the name of an operation. The view's own buttons come first, then
// those on the walls of the view and of the objects above it, the nearest first. If there is none,
// it logs an error and returns null, so callers have to expect that.
Ref<Button> buttonOf(const Component& view, std::string_view operation) {
  const auto below = [operation](const SceneObject& in) -> Ref<Button> {
    for (const Ref<Button>& button : in.allBelow<Button>())
      if (button->object().name == operation) return button;
    return nullptr;
  };
  if (const Ref<Button> own = below(view.object())) return own;
  for (const SceneObject* in = &view.object(); in; in = in->parent().get())  // the page may show it on its wall, the bar at the bottom
    if (const Ref<SceneObject> wall = in->child("on the wall"))
      if (const Ref<Button> lifted = below(*wall)) return lifted;
  logError(format("{0} has no button {1}", view.object().name, operation));
  return nullptr;
}

bool Needs::met(bool tell) const {
  // The handlers get this variable and can make it false. Without handlers, the needs are met.
  bool isMet = true;
  asked(tell, isMet);
  return isMet;
}

void Needs::onLate() {
  const Ref<Button> button = object().get<Button>();
  // Asks with `tell` off, because nobody has pressed the button. It has to be on the same object
  // as the Needs. Hidden buttons are left out, so their grey can be out of date until they are
  // shown.
  if (button->reallyShown()) button->grey = !met(false);
}

void Toggle::set(bool to) {
  if (on == to) return;
  // Must come before the group is told, since chosen() ignores a toggle that is off. The group
  // then switches off the others before this toggle raises onChanged.
  on = to;
  if (group) group->chosen(*this);
  onChanged(on);
}

void Toggle::touched(const Touch& touch) {
  // In a group that needs a choice, a tap on the chosen toggle does nothing and doesn't raise
  // onAnyClick either.
  if (touch.kind != Touch::click || (group && on && !group->mayBeNone)) return;
  onAnyClick(this);
  set(!on);
}

Vec2 Toggle::want(float width) {
  // Keeps space on the left for the switch or box that paint() draws with the same widths, 76 and
  // 40; change both together. A box with a label takes 40 + 14 = 54.
  left = (slide ? 76.f : 40.f) + (label && label->shown() ? 14 : 0);
  const Vec2 size = Flow::want(width);
  return {size.x, std::max(48.f, size.y)};
}

void Toggle::paint(Painter& to) {
  paintKit(to, std::string(slide ? "switch" : "check") + (on ? "-on" : ""), {at.x, at.y + (at.h - 40) / 2, slide ? 76.f : 40.f, 40});
  paintChildren(to);
}

// Each set(false) leads back here, but returns at once, as that toggle is off by then. Toggles
// below this object that belong to another group stay as they are.
void ToggleGroup::chosen(Toggle& toggle) {
  if (!toggle.on) return;
  for (const Ref<Toggle>& other : object().allBelow<Toggle>())
    if (other.get() != &toggle && other->group.get() == this) other->set(false);
}

// --- bars

void Slider::set(float to) {
  // `least` may be the larger one, for a bar that runs backwards, but std::clamp needs its bounds
  // in order. Rounding comes first, so that the result can't leave the range.
  to = std::clamp(whole ? std::round(to) : to, std::min(least, most), std::max(least, most));
  if (value == to) return;
  value = to;
  onChanged(value);
}

// From 0 to 10, a touch at a quarter of the width gives 2.5, or 3 if only whole numbers are
// allowed. Touches beyond the ends are clamped by set(). The 1 prevents a division by zero while
// the bar has no width.
void Slider::touched(const Touch& touch) { set(least + (most - least) * (touch.at.x - at.x) / std::max(at.w, 1.f)); }

static void paintHeart(Painter& to, const Rect& at, float part) {
  paintSymbol(to, "hearts", at, theme::off, theme::off);
  const Painter::State before = to.now;
  // The red heart is cut to its lower part over the grey one: with a height of 40 and a part of
  // .25, the clip starts 30 down and is 10 high.
  to.clip({at.x, at.y + at.h * (1 - part), at.w, at.h * part});
  paintSymbol(to, "hearts", at, theme::bad, theme::cloth);
  to.now = before;
}

void Slider::paint(Painter& to) {
  if (kind == "heart") return paintHeart(to, at, part());
  paintKit(to, "bar", at);
  // A full progress bar turns green, unless the player can move it.
  const Colour colour = kind == "enemy"                                                    ? theme::enemy
                        : kind == "own" || (kind == "progress" && part() >= 1 && !control) ? theme::good
                                                                                           : theme::brass;
  // The filling keeps 3 away from the frame on each side: a bar 206 wide that is half full gets
  // 100. Less than 1 isn't drawn.
  if (const float wide = (at.w - 6) * part(); wide >= 1) {
    const Rect in{at.x + 3, at.y + 3, wide, at.h - 6};
    const float middle = in.h * .45f;
    // Lighter at the top and darker at the bottom, as if lit from above.
    to.fill({in.x, in.y, in.w, middle}, mix(colour, 0xFFFFFF, .32f), colour);
    to.fill({in.x, in.y + middle, in.w, in.h - middle}, colour, mix(colour, theme::night, .28f));
  }
  // The dot is 28 wide and moves along the rest of the width, so it stays inside the bar at both
  // ends.
  if (control) paintKit(to, "dot", {at.x + (at.w - 28) * part(), at.y + at.h / 2 - 14, 28, 28});
  if (at.h >= 18) writing.draw(text, theme::outlined(theme::number(20, 24), 2), at, .5f, .5f);
  paintChildren(to);
}

// --- typing

void InputField::set(std::string to) {
  if (to == text) return;
  text = std::move(to);
  // Stands for the end of the text; type() and key() reduce it to the real length before they use
  // it.
  caret = std::string::npos;
  onChange(text);
}

// The measure for `limit`. type() and the count that laid() shows both use it, so that the player
// sees the limit that applies.
int InputField::length(std::string_view of) const { return wide ? widthOf(of) : len16(of); }

void InputField::type(std::string_view more) {
  caret = std::min(caret, text.size());
  const std::string before = text;
  // Adds one character at the caret. One that isn't allowed is left out, and those after it are
  // still tried, so a pasted "1a2" becomes "12" in a field for digits.
  const auto put = [this](uint32_t character) {
    std::string one;
    addCharacter(one, character);
    bool may = (!digits || (character >= '0' && character <= '9')) && (!limit || length(text) + length(one) <= limit);
    if (!may) return;
    may = secret || character == '\n' || Fonts::draw(character);  // a password may contain characters that the game can't draw
    // Has the last word, after the field's own rules.
    check(character, may);
    if (!may) return;
    text.insert(caret, one);
    caret += one.size();
  };
  int breaks = 0;  // line breaks since the last word
  for (size_t i = 0; i < more.size();) {
    const uint32_t character = nextCharacter(more, i);
    breaks += character == '\n';
    if (character < 32) continue;
    if (!caret) breaks = 0;
    // Breaks are written only when another character follows, so those at the end of a pasted text
    // are dropped, as are those at the very beginning of the field. In a single line, "a", two
    // breaks and "b" become "a b"; with `lines`, both breaks stay.
    for (breaks = lines ? breaks : std::min(breaks, 1); breaks; --breaks) put(lines ? '\n' : ' ');
    put(character);
  }
  // Raised once for the whole input, not for each character.
  if (text != before) onChange(text);
}

// Returns the frame or panel that contains the field.
static Ref<Box> formOf(const Box& field) {
  for (Box* above = field.parentBox(); above; above = above->parentBox())
    if (dynamic_cast<Flow*>(above) && above->solid()) return above;
  return nullptr;
}

// Returns the next field of the form; after the last comes the first.
static Ref<Box> nextField(InputField& field) {
  // Without a form, the fields below the direct parent take its place.
  const Ref<Box> form = formOf(field);
  std::vector<Ref<InputField>> all = (form ? form : field.parentBox())->object().allBelow<InputField>(false);
  std::erase_if(all, [](const Ref<InputField>& each) { return !each->reallyShown() || !each->interactable; });
  const auto here = std::ranges::find(all, Ref<InputField>(&field));
  // The field itself may be hidden or disabled and so missing from the list. Then the focus stays
  // where it is.
  if (here == all.end()) return &field;
  return here + 1 == all.end() ? all.front() : here[1];
}

static bool isByHand(const Button& button) {
  const Ref<ByHand> mark = button.object().get<ByHand>();
  return mark && mark->enabled();
}

// Ends the typing and presses the form's golden button. It presses none that costs rubies or is marked ByHand, and none if the view file
// binds an operation to onEnd.
static void confirm(InputField& field) {
  const Ref<Box> form = field.onEnd.templateCount() ? nullptr : formOf(field);
  screen.setFocus(nullptr);
  if (!form) return;
  // The first golden button that is shown and isn't in a Row decides. If it may not be pressed,
  // the search ends there and no other button is pressed in its place.
  for (const Ref<Button>& button : form->object().allBelow<Button>(false))
    if (button->kind == "gold" && button->reallyShown() && !button->object().getAbove<Row>())
      return rubiesOn(*button).empty() && !isByHand(*button) ? button->click() : void();
}

void InputField::key(std::string_view name) {
  caret = std::min(caret, text.size());
  // Steps back by one whole character. In UTF-8, the bytes after the first of a character have the
  // form 10xxxxxx: for "é", two bytes, it goes from 2 past 1 to 0. `from` must be above 0.
  const auto back = [&](size_t from) {
    do --from;
    while (from > 0 && (text[from] & 0xC0) == 0x80);
    return from;
  };
  const auto forth = [&](size_t from) {
    nextCharacter(text, from);
    return from;
  };
  const std::string before = text;
  // The branches that return need no onChange here: type() raises it, and tab and a confirming
  // enter don't change the text. With `lines`, enter is caught earlier as a line break and doesn't
  // reach confirm().
  if (name == "backspace" && caret > 0) {
    const size_t from = back(caret);
    text.erase(from, caret - from);
    caret = from;
  } else if (name == "delete" && caret < text.size()) text.erase(caret, forth(caret) - caret);
  else if (name == "left" && caret > 0) caret = back(caret);
  else if (name == "right" && caret < text.size()) caret = forth(caret);
  else if (name == "home") caret = 0;
  else if (name == "end") caret = text.size();
  else if (name == "enter" && lines) text.insert(caret++, 1, '\n');
  else if (name == "ctrl+v") return type(device().clipboard());
  else if ((name == "ctrl+c" || name == "ctrl+x") && !secret && !text.empty()) {
    // There is no selection, so both keys take the whole text.
    device().setClipboard(text);
    if (name == "ctrl+x") text.clear();
  } else if (name == "tab") return screen.setFocus(nextField(*this));
  else if (name == "enter") return confirm(*this);
  else if (name == "escape") screen.setFocus(nullptr);
  if (text != before) onChange(text);
}

static Look countLook() { return theme::text(20, 24, theme::ash); }

// Returns the text as the player sees it: a secret as dots.
std::string InputField::shown(std::string_view part) const {
  std::string dots;
  for (int i = secret ? len16(part) : 0; i > 0; --i) dots += "•";
  return secret ? dots : std::string(part);
}

// Returns how far to move a text. The caret and a third of the field beyond it stay visible, so that taps near an edge can go further.
static float slidTo(float slid, float caret, float high, float room, float whole) {
  const float beyond = room / 3;
  // With a text 800 long in a room of 300 and a caret 4 wide at 500, a slide of 0 becomes 500 + 4
  // + 100 - 300 = 304: the caret is then at 196, with 100 free beyond it. The next line keeps the
  // text from sliding past its own ends.
  slid = std::min(std::max(slid, caret + high + beyond - room), caret - beyond);
  return std::clamp(slid, 0.f, std::max(0.f, whole - room));
}

// Works out where everything in the field lies, for painting as well as for taps, so that both
// agree. The result depends on the focus, and `slid` carries over from call to call, so that the
// text doesn't jump while the caret moves within view.
InputField::Laid InputField::laid() {
  constexpr float width = 4;  // of the caret, with a small margin
  const bool typing = screen.focus == Ref<Box>(this);
  Laid made;
  if (limit && typing) made.count = ::text(length(text)) + "/" + ::text(limit);
  const float above = lines ? 10 : 0;  // a single line is in the middle
  // The count is shown at the right, so the text gets less width while there is one.
  const Rect in = made.in = field().in(16, above, made.count.empty() ? 16 : display->texts.width(made.count, countLook()) + 26, above);
  const bool hints = text.empty() && !typing;
  // A single line gets a width that it won't fill, so it doesn't wrap; paint() cuts off what is
  // outside. The hint goes as soon as the field has the focus.
  made.words =
      display->texts.lay(hints ? hint : shown(text), theme::text(24, 32, hints ? theme::off : theme::vellum), lines ? in.w : 1e6f, 0, true);
  if (!typing) slid = {};
  else {
    // Measured in a box at 0, 0 that isn't slid, because slidTo() needs the caret's place within
    // the text.
    const Rect mark = markIn(made.words, {0, 0, in.w, in.h});
    slid.x = lines ? 0 : slidTo(slid.x, mark.x, width, in.w, made.words.size.x + width);
    slid.y = lines ? slidTo(slid.y, mark.y, mark.h, in.h, made.words.size.y) : 0;
  }
  made.text = {in.x - slid.x, in.y - slid.y, in.w, in.h};
  return made;
}

Rect InputField::markIn(const Words& words, const Rect& box) const {
  // The place is counted in bytes of the text as shown. In a secret "ab" with the caret at 1, the
  // dot before it takes 3 bytes.
  return display->texts.caret(words, box, 0, lines ? 0 : .5f, uint32_t(shown(std::string_view(text).substr(0, caret)).size()));
}

// Puts the caret at the tapped letter, by the layout before the tap. On the first tap on a line that is too long, the caret goes to the
// end: only the beginning was visible, and most players add something at the end.
void InputField::touched(const Touch& touch) {
  if (touch.kind != Touch::click || !interactable) return;
  // Must come before setFocus(), which changes the result: the count then takes some of the width,
  // and the hint disappears.
  const Laid before = laid();
  const bool isNew = screen.focus != Ref<Box>(this), isLong = !lines && before.words.size.x > before.in.w;
  screen.setFocus(this);
  caret = text.size();
  if (isNew && isLong) return;
  const auto away = [&](const Words::Place& place) {  // distance from the tap: first by lines, then along the line
    const Rect letter = display->texts.caret(before.words, before.text, 0, lines ? 0 : .5f, place.byte);
    const float above = letter.y - touch.at.y, below = touch.at.y - letter.bottom();
    // Pairs are compared by their first number, then by the second. A letter on the tapped line
    // has 0 as its first, so it wins over a nearer one on another line.
    return std::pair(lines ? std::max({above, below, 0.f}) : 0.f, std::abs(letter.x - touch.at.x));
  };
  const auto nearest = std::ranges::min_element(before.words.places, {}, away);
  // With an empty text, the places belong to the hint and mean nothing for the caret.
  if (text.empty() || nearest == before.words.places.end()) return;
  // Translates a place in the shown text into one in the real text, character by character. In a
  // secret "äb", a tap behind the first dot is at byte 3; one step brings the caret to 2 and the
  // shown part to 3 bytes, which ends the loop.
  for (caret = 0; caret < text.size() && shown(std::string_view(text).substr(0, caret)).size() < nearest->byte;) nextCharacter(text, caret);
}

void InputField::paint(Painter& to) {
  paintKit(to, "field", field());
  const Laid now = laid();
  const Painter::State before = to.now;
  to.clip(now.in);
  display->texts.draw(now.words, now.text, 0, lines ? 0 : .5f);
  // The caret blinks: it is visible for the first .6 of each second.
  if (screen.focus == Ref<Box>(this) && std::fmod(loop.realTime, 1) < .6) {
    const Rect mark = markIn(now.words, now.text);
    to.fill({mark.x, mark.middle().y - 15, 2, 30}, theme::brassLight);
  }
  // The count lies outside the clipped area, so the clip has to end before it is drawn.
  to.now = before;
  if (!now.count.empty())
    display->texts.draw(display->texts.lay(now.count, countLook()), field().in(16, 0, 14, lines ? 6 : 0), 1, lines ? 1 : .5f);
  paintChildren(to);
}

// --- choices

void Dropdown::set(int to) {
  // Without options, the value becomes 0, which is no valid index then; paint() therefore tests
  // the range.
  to = std::clamp(to, 0, std::max(0, int(options.size()) - 1));
  if (value == to && !arrowOnly) return;  // the field beside an arrow may have other text by now
  value = to;
  onChanged(value);
}

void Dropdown::paint(Painter& to) {
  paintKit(to, "field", at);
  if (!arrowOnly && value >= 0 && value < int(options.size()))
    display->texts.draw(display->texts.fit(options[size_t(value)], theme::text(), at.w - 72, 1), at.in(16, 0, 56, 0), 0, .5f);
  paintSymbol(to, "plain-arrow", {at.right() - (arrowOnly ? 40 : 44), at.y + (at.h - 28) / 2, 28, 28});
  paintChildren(to);
}

void Dropdown::close() {
  if (over) destroy(Ref<SceneObject>(&over->object()));
}

namespace {
// The open list of a Dropdown. It closes when the Dropdown disappears, for example with its screen.
class Choices : public Component {
 public:
  Ref<Dropdown> of;
  // Lets closeChoices() find the open list without knowing its Dropdown.
  static inline Ref<Choices> open;
  void onLate() override {
    if (!of || !of->reallyShown()) destroy(&object());
  }
};
}  // namespace
DESCRIBE("Choices", Choices, void);

// Returns whether there was a list to close.
bool closeChoices() {
  if (!Choices::open) return false;
  destroy(&Choices::open->object());
  return true;
}

// Opens the list of choices on top of all pages and popups.
void Dropdown::touched(const Touch& touch) {
  if (touch.kind != Touch::click || !interactable) return;
  onAnyClick(this);
  // Created inactive; the last line of this method activates it when all its parts are in place.
  over = create("choices", nullptr, false)->add<Canvas>();
  over->order = 1000;
  Choices::open = over->object().add<Choices>();
  Choices::open->of = this;
  // Fills the screen behind the list, so that a tap beside the list closes it. It has to be put
  // before the list, which would otherwise lie beneath it.
  const Ref<Button> ground = put<Button>(*over, "ground");
  ground->bare = true;
  ground->wish.hung = true;
  ground->wish.hang = hangFull();
  ground->onClick.add(this, &Dropdown::close);
  // An arrow alone would be too narrow for a list, so the list reaches from the left edge of its
  // parent to the right edge of the arrow.
  const Rect from = arrowOnly && parentBox() ? Rect{parentBox()->at.x, at.y, at.right() - parentBox()->at.x, at.h} : at;
  // Each row takes 52 and a gap of 4, and the list has 8 above and below: 3 options give 184. From
  // 8 options on, the height stays at 448 and the rows scroll.
  const float high = std::min(float(options.size()) * 56 + 16, 448.f);
  const Ref<Flow> list = put<Flow>(*over, "list");
  list->down = true;
  list->ground = "row";
  list->pad(8, 8, 8, 8);
  list->wish.hung = true;
  list->wish.w = from.w;
  list->wish.h = high;
  // Opens below the field, or above it if the list would end below 700. For a field from 500 to
  // 548 and a list 184 high, 732 is too low, so the list starts at 316. It stays at least 8 from
  // the top.
  list->wish.hang = hangAt(0, 0, from.x, from.bottom() + high > 700 ? std::max(8.f, from.y - high) : from.bottom());
  const Ref<Scroll> scroll = put<Scroll>(*list, "scroll");
  scroll->wish.grow = 1;
  const Ref<Flow> rows = put<Flow>(*scroll, "rows");
  rows->down = true;
  rows->gap = 4;
  for (size_t i = 0; i < options.size(); ++i) {
    const Ref<Button> row = put<Button>(*rows, ::text(i));
    row->bare = true;
    row->wish.h = 52;
    row->pad(12, 0, 12, 0);
    row->side = .5f;
    row->ground = int(i) == value ? "row-on" : "";
    const Ref<Text> name = put<Text>(*row, "name");
    name->text = options[i];
    name->look = theme::text();
    name->plain = true;
    name->wish.grow = 1;
    row->onClick.add(this, [this, i] {
      close();
      set(int(i));
    });
    // There may be fewer notes than options.
    if (i < notes.size() && !notes[i].empty()) {
      const Ref<Text> note = put<Text>(*row, "note");
      note->text = notes[i];
      note->look = theme::text(20, 24, theme::ash);
      note->plain = true;
      note->wish.before = 12;
      note->wish.w = std::ceil(display->texts.width(note->text, note->look));  // fixed, so that a long name is shortened instead
    }
    // The cross appears only if something handles the removal.
    if (!onRemove.count()) continue;
    const Ref<Button> away = put<Button>(*row, "remove");
    away->bare = true;
    away->wish.w = away->wish.h = 44;
    const Ref<Symbol> cross = put<Symbol>(*away, "cross");
    cross->symbol = "cancel";
    cross->wish.w = cross->wish.h = 24;
    away->along = away->side = .5f;
    // Keeps the label itself, not its index, because onRemove is told which text to remove.
    away->onClick.add(this, [this, label = options[i]] {
      close();
      onRemove(label);
    });
  }
  over->object().setActive(true);
}

// --- touch events

Event<const Touch&>* TouchEvents::of(Touch::Kind kind) {
  // Touches without an event of their own give null, which listens() takes as not listening.
  switch (kind) {
    case Touch::down: return &onDown;
    case Touch::up: return &onUp;
    case Touch::click: return &onClick;
    case Touch::exit: return &onExit;
    case Touch::dragStart: return &onDragStart;
    case Touch::drag: return &onDrag;
    case Touch::dragEnd: return &onDragEnd;
    default: return nullptr;
  }
}
bool TouchEvents::listens(Touch::Kind kind) const {
  // The cast only allows the use of of(), which isn't const; nothing is changed.
  const auto* event = const_cast<TouchEvents*>(this)->of(kind);
  return event && event->count() > 0;
}

// --- changes to widgets that a view may leave out

void setText(const Ref<Text>& label, std::string text) {
  if (label) label->text = std::move(text);
}
void setName(const Ref<Text>& label, std::string name) {
  if (label) {
    // `plain` is passed to the layout in lay(); setText() leaves it as it was.
    label->plain = true;
    label->text = std::move(name);
  }
}
void setPicture(const Ref<Image>& image, std::string picture) {
  if (image) image->picture = std::move(picture);
}
void setGrey(const Ref<Box>& box, bool grey) {
  if (box) box->grey = grey;
}
void setInteractable(const Ref<Box>& box, bool on) {
  if (box) box->interactable = on;
}
void setPart(const Ref<Slider>& bar, float part, std::string text) {
  if (!bar) return;
  // Turns a part into a value: from 10 to 30, .25 gives 15. It goes through set(), so a part above
  // 1 ends at `most`, and onChanged is raised if the value differs.
  bar->set(bar->least + (bar->most - bar->least) * part);
  bar->text = withSeparators(text);
}

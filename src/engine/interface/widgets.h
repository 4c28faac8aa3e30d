// The basic widgets: texts, pictures, buttons, bars and input fields. Set their members at any time.
#pragma once
#include "engine/interface/box.h"
#include "engine/interface/theme.h"

// A short text that a widget draws on itself. It is laid out only when it changes.
class Writing {
 public:
  void draw(std::string_view text, const Look& look, Rect at, float across, float down, int lines = 1);
  Vec2 size(std::string_view text, const Look& look, float width = 1e6, int lines = 1);

 private:
  std::string seen;
  Look laidLook;
  float laidWidth = 0;
  int age = -1;
  Words words;
};

class Text : public Box {
 public:
  std::string text;
  Look look;
  int lines = 1;       // at most; 0: any number
  float align = 0;     // 0 start, .5 middle, 1 end
  bool plain = false;  // text of players: markup has no effect
  bool keep = false;   // keeps its room while it is empty
  Event<std::string> onLink;

  Vec2 want(float width) override;
  void place(Rect rect) override;
  void paint(Painter& to) override;
  bool blank() const override { return text.empty() && !keep; }
  bool changed() override;
  bool takes(Touch::Kind kind) const override { return kind == Touch::click && !words.links.empty(); }
  void touched(const Touch& touch) override;
  bool cut() const { return words.cut; }  // true: it didn't fit
  const Words& laid() const { return words; }

 private:
  void lay(float width);
  Words words;
  std::string seen;
  Look laidLook;
  float laidWidth = -1;
  int age = -1, room = 0;
};
using RichText = Text;

class Image : public Box {
 public:
  std::string picture;  // "items/chest", "symbols/envelope", "portraits/humans/marshal"
  std::string symbol;   // shown if `picture` is empty
  Colour tint;
  float fill = 1;  // the visible part, from the left
  bool flip = false;
  bool stops = false;  // touches don't go through it
  // For portraits, as parts of a height. shownPart: how much of the picture is visible; head: where the head is in the box, from the top.
  float shownPart = .46f, head = .42f;

  Vec2 want(float) override { return {}; }
  void paint(Painter& to) override;
  bool blank() const override { return picture.empty() && symbol.empty(); }
  bool solid() const override { return stops; }
};
using RawImage = Image;

// A symbol in brass, with a dark shadow.
class Symbol : public Box {
 public:
  std::string symbol;
  Colour top{theme::brassPale}, bottom{theme::brass};
  bool shade = true;
  float turn = 0;  // degrees
  void paint(Painter& to) override;
  bool blank() const override { return symbol.empty(); }
};
inline Pictures& pictures() { return display->pictures; }
inline void paintKit(Painter& to, std::string_view name, Rect at, Colour tint = {}) { to.nine(pictures().kit(name), at, tint, tint); }
// Darkens everything that is drawn from now on.
inline void darken(Painter& to, uint32_t light = 0xD1D1D1) { to.now.tint = Colour(light, float(to.now.tint.a) / 255); }
void paintSymbol(Painter& to, std::string_view name, Rect at, Colour top = theme::brassPale, Colour bottom = theme::brass,
                 bool shade = true, float turn = 0);

class Button : public Flow {
 public:
  std::string kind = "plain";  // gold: the main action; red: the player loses something; plain: all others
  bool small = false;
  bool bare = false;    // without the usual background
  bool locked = false;  // shows a padlock, unless it is bare; a press raises onLocked instead of onClick
  bool held = false;    // its request isn't answered yet: presses don't count
  Ref<Text> label;
  Event<> onClick, onLocked;

  void click();  // does the same as a press
  void paint(Painter& to) override;
  bool blank() const override { return false; }
  bool solid() const override { return true; }
  bool takes(Touch::Kind kind) const override { return kind <= Touch::exit; }
  void touched(const Touch& touch) override;
  bool pressed = false;
};
extern Event<Ref<Box>> onAnyClick;  // the player pressed a button or anything else that plays a sound

class ToggleGroup;
class Toggle : public Flow {
 public:
  bool slide = false;  // a switch instead of a box with a tick
  Ref<Text> label;
  Ref<ToggleGroup> group;
  Event<bool> onChanged;  // also raised by set()

  bool isOn() const { return on; }
  void set(bool to);
  Vec2 want(float width) override;
  void paint(Painter& to) override;
  bool blank() const override { return false; }
  bool solid() const override { return true; }
  bool takes(Touch::Kind kind) const override { return kind == Touch::click; }
  void touched(const Touch& touch) override;
  bool on = false;  // set by templates; code calls set()
};

// At most one of its toggles is on.
class ToggleGroup : public Component {
 public:
  bool mayBeNone = false;
  void chosen(Toggle& toggle);
};

// A progress bar or, with `control`, a slider that the player moves.
class Slider : public Box {
 public:
  float least = 0, most = 1, value = 0;  // code calls set()
  bool control = false, whole = false;
  std::string kind = "progress";  // own: green, enemy: red, progress: brass, and green when full; heart: a heart that fills
  std::string text;               // written on the bar
  Event<float> onChanged;         // also raised by set()

  void set(float to);
  float part() const { return most > least ? std::clamp((value - least) / (most - least), 0.f, 1.f) : 0; }
  Vec2 want(float width) override { return {std::min(width, 300.f), 24}; }
  void paint(Painter& to) override;
  bool solid() const override { return control; }
  bool takes(Touch::Kind kind) const override {
    return control && (kind == Touch::down || kind == Touch::drag || kind == Touch::dragStart || kind == Touch::dragEnd);
  }
  void touched(const Touch& touch) override;

 private:
  Writing writing;
};

class InputField : public Box {
 public:
  std::string text, hint;
  int limit = 0;        // the longest text, in UTF-16 units; 0: no limit
  bool wide = false;    // `limit` is a width as returned by widthOf()
  bool secret = false;  // shown as dots
  bool digits = false;  // takes only digits
  bool lines = false;   // Enter makes a new line instead of ending
  Event<std::string> onChange, onEnd;
  Callback<uint32_t, bool&> check;  // for each character: may it be typed?

  void set(std::string to);  // raises onChange, like typing
  void type(std::string_view more);
  // "backspace", "delete", "left", "right", "home", "end", "enter", "tab", "escape", "ctrl+c", "ctrl+x" or "ctrl+v"
  void key(std::string_view name);
  Vec2 want(float width) override { return {width, 52}; }
  void paint(Painter& to) override;
  bool blank() const override { return false; }
  bool solid() const override { return true; }
  bool takes(Touch::Kind kind) const override { return kind == Touch::click; }
  void touched(const Touch& touch) override;

 protected:
  virtual Rect field() const { return at; }  // the frame around the text

 private:
  struct Laid {
    Words words;
    Rect in, text;      // the visible area, and the place of the whole text
    std::string count;  // length and limit, such as "12/40"; empty: no limit, or nobody is typing
  };
  Laid laid();
  Rect markIn(const Words& words, const Rect& box) const;
  std::string shown(std::string_view part) const;
  int length(std::string_view of) const;
  size_t caret = std::string::npos;  // in bytes; beyond the end: at the end
  Vec2 slid;                         // how far the text is moved to keep the caret visible
};

class Dropdown : public Flow {
 public:
  std::vector<std::string> options;
  std::vector<std::string> notes;  // shown beside the options in the list
  int value = 0;                   // code calls set()
  Event<int> onChanged;
  bool arrowOnly = false;       // only an arrow, beside a field with the choice; the list is as wide as both
  Event<std::string> onRemove;  // with a handler, each choice has a button that removes it
  void set(int to);
  void close();  // closes the list of choices
  Vec2 want(float width) override { return {arrowOnly ? 52 : width, 52}; }
  void paint(Painter& to) override;
  bool blank() const override { return false; }
  bool solid() const override { return true; }
  bool takes(Touch::Kind kind) const override { return kind == Touch::click; }
  void touched(const Touch& touch) override;

 private:
  Ref<Canvas> over;
};

// Raises events for touches on any box: add it to the box's object.
class TouchEvents : public Component {
 public:
  Event<const Touch&> onDown, onUp, onClick, onExit, onDragStart, onDrag, onDragEnd;
  Event<const Touch&>* of(Touch::Kind kind);
  bool listens(Touch::Kind kind) const;
};

// These do nothing if the Ref is null, because a view may leave a widget out.
void setText(const Ref<Text>& label, std::string text);
void setName(const Ref<Text>& label, std::string name);  // for another player's name: markup has no effect
void setPicture(const Ref<Image>& image, std::string picture);
void setGrey(const Ref<Box>& box, bool grey);
void setInteractable(const Ref<Box>& box, bool on);
void setPart(const Ref<Slider>& bar, float part, std::string text = {});

// The blocks from which the game's screens are built.
#pragma once
#include "engine/interface/widgets.h"

struct PictureStyle {
  Colour tint;
  bool flip = false;
  float shown = .46f, head = .42f, fading = 0;  // only for portraits
};
// Draws a picture by its name, in the way that suits its kind. If it is missing, draws an empty field with the name.
void paintPicture(Painter& to, std::string_view name, Rect at, const PictureStyle& style = {});
std::string shortNumber(double value);  // 1,284 · 12,400 · 128.4K · 2.36M

// A red dot, or a red pill with the number of news.
class Badge : public Box {
 public:
  bool news = false;
  std::string count;
  Vec2 want(float width) override;
  void paint(Painter& to) override;
  bool blank() const override { return !news; }
  bool changed() override { return std::exchange(was, count) != count; }

 private:
  std::string was;
  Writing writing;
};
Ref<Badge> putBadge(const Box& on, float dx = 8, float dy = -10, std::string name = "news");
Ref<Badge> dotOn(const Box& on, std::string name = "news");  // the box's own red dot, or a new one in the usual place

// An item, a skill, a hero's head, or an empty place for one.
class Cell : public Box {
 public:
  enum State : uint8_t { normal, empty, locked, taken, chosen, missing };  // missing: the player doesn't own it
  std::string picture, count, level, symbol = "plain-circle";              // symbol: shows what belongs in an empty place
  std::string corner;  // a symbol in the upper right, such as "jigsaw-piece" for a shard
  theme::Quality quality = theme::Quality::white;
  theme::Quality rank = theme::Quality::none;  // a hero's rank, shown as a crown in its colour
  int stars = 0, places = 0;                   // places: how many stars the hero can have
  State state = normal;
  float side = 96;                   // 72 in rows, 120 in the details of one item
  bool plain = false, flip = false;  // plain: only the picture, without a frame
  Event<> onClick;

  Vec2 want(float) override { return {side, side}; }
  void paint(Painter& to) override;
  bool blank() const override { return picture.empty() && state == normal; }
  bool solid() const override { return true; }
  bool takes(Touch::Kind kind) const override { return kind == Touch::click && onClick.count() > 0; }
  void touched(const Touch& touch) override {
    if (touch.kind == Touch::click) onClick();
  }

 private:
  Writing number, level_, name;
};

class HeroCard : public Button {
 public:
  std::string portrait, name, level, role;  // role: a symbol
  theme::Quality quality = theme::Quality::white;
  int stars = 0;
  theme::Quality starColour = theme::Quality::none;  // none: brass
  Cell::State state = Cell::normal;
  float foot = 0;  // room below the name, for boxes on top of the card
  Vec2 want(float) override { return {176, 224}; }
  void paint(Painter& to) override;

 private:
  Writing name_, level_;
};

class Stars : public Box {
 public:
  int have = 0, most = 0;
  theme::Quality colour = theme::Quality::none;  // none: brass
  float side = 28;
  Vec2 want(float) override { return {side * .84f * float(std::max(have, most)) + side * .16f, side}; }
  void paint(Painter& to) override;
  bool blank() const override { return std::max(have, most) <= 0; }
};

// A row or tile of a list. While one of the boxes in `chosen`, `done` or `locked` is on, it looks chosen, done or locked.
class Row : public Button {
 public:
  std::vector<Ref<Box>> chosen, done, locked;
  Ref<Text> title;
  Ref<Box> face;                     // its picture, which is pale while the row is done or locked
  bool tile = false, plain = false;  // plain: without a background
  void paint(Painter& to) override;
};

// Shows how much the player has of a currency or item that is spent here, with a way to get more.
class Pill : public Button {
 public:
  std::string picture, amount;
  bool plus = true;
  Event<> onPlus;  // a press on the plus; without a handler it counts as a press on the pill
  Vec2 want(float width) override;
  void paint(Painter& to) override;
  void touched(const Touch& touch) override;

 private:
  Writing writing;
};

class Tabs : public Flow {
 public:
  std::vector<std::string> names;
  std::vector<Ref<SceneObject>> panels;  // one for each tab; only the chosen tab's is shown
  std::string style;                     // side, top or chips. In views, the tabs' place decides. Empty: side for more than 3 tabs
  int chosen = 0;
  Event<int> onChosen;
  void set(int index);  // raises onChosen, like a press
  void showPanel(int index);
  void setNames(std::vector<std::string> names);
  Ref<Button> tab(int index) const;
  void paint(Painter& to) override;
  bool blank() const override;  // true with fewer than 2 visible tabs
  void onCreate() override { setNames(names); }
};

// A value with its caption. Code often writes both into `text`, "Refreshes left 3/5". This class then separates them again.
class Captioned : public Text {
 public:
  std::string caption;
  bool over = false;    // the caption is above the value, not before it
  bool spread = false;  // caption and value are at the two ends of the line
  Vec2 want(float width) override;
  void paint(Painter& to) override;

 private:
  std::string parted(std::string& figure) const;  // returns the caption, and sets `figure` to the value
  Writing caption_, figure_;
};

// The content of the wall at the bottom of a page. On the right are large buttons, the main one last. On the left are totals, then
// small buttons. Small buttons that don't fit are in a list that "More" opens.
class Wall : public Box {
 public:
  std::vector<Ref<Box>> right, totals, small;
  Ref<Button> more;
  void toggleMore() { open = !open; }
  Vec2 want(float width) override { return {width, 64}; }
  void place(Rect rect) override;
  void paint(Painter& to) override;
  bool changed() override { return std::exchange(was, open) != open; }

 private:
  bool open = false, was = false;
  Rect shelf;
};

// A large portrait, with a glow behind it.
class Figure : public Box {
 public:
  std::string who;
  float sinks = 0;  // how far it reaches below its place, behind the wall
  void paint(Painter& to) override;
  bool blank() const override { return false; }
};

// Buttons in the town: a Shield leads to a place, a Seal to an event, and shows its time.
class Shield : public Button {
 public:
  std::string symbol, name;
  Colour colour{0x4B5A64};
  float scale = 1;
  Vec2 want(float) override { return {96 * scale, 96 * scale + 22}; }
  void paint(Painter& to) override;

 private:
  Writing writing;
};
class Seal : public Button {
 public:
  std::string symbol, name, time;
  Vec2 want(float) override { return {88, 98}; }
  void paint(Painter& to) override;

 private:
  Writing name_, time_;
};
class LevelBadge : public Text {
 public:
  Vec2 want(float) override { return {40, 44}; }
  void paint(Painter& to) override;
};

// A box that keeps a margin at its left and right, where a phone can have a notch.
class Inset : public Box {
 public:
  void place(Rect rect) override;
};

// A background: a texture, a painting, a colour or a gradient.
class Ground : public Box {
 public:
  std::string kit, backdrop;
  Colour tint, tint2;
  bool sideways = false;  // the gradient goes from left to right
  bool stops = false;
  Vec2 want(float) override;
  void paint(Painter& to) override;
  bool solid() const override { return stops; }
};

// Rays of light from its middle, behind something to celebrate.
class Beams : public Box {
 public:
  float turn = 0;  // degrees
  void paint(Painter& to) override;
};

// Functions that add a block to a box.
Ref<Text> putText(const Component& in, std::string name, const Look& look, int lines = 1, float align = 0, std::string text = {});
Ref<Button> putButton(const Component& in, std::string name, std::string text, std::string kind, bool small = false,
                      const Type* type = nullptr);
void shapeButton(Button& button, std::string text);  // gives it its usual size and a label
Ref<Flow> putRow(const Component& in, std::string name, float gap = 0, float side = .5f);
Ref<Flow> putColumn(const Component& in, std::string name, float gap = 0, float side = -1);
Ref<Flow> putNothing(const Component& in, std::string symbol,
                     std::string text);  // for an empty list: a pale symbol and a line of text, in the middle
template <class T> Ref<T> hang(const Ref<T>& box, const Hang& by, float w = 0, float h = 0) {
  box->wish.hung = true;
  box->wish.hang = by;
  if (w) box->wish.w = w;
  if (h) box->wish.h = h;
  return box;
}

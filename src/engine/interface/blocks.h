// The kit's blocks: what screens of this game are put together from.
#pragma once
#include "engine/interface/widgets.h"

struct PictureStyle {
  Colour tint;
  bool flip = false;
  float shown = .46f, head = .42f, fading = 0;  // of a portrait
};
// Any picture by its name, in the way its kind is drawn; a missing one is a tinted cell with its name.
void paintPicture(Painter& to, std::string_view name, Rect at, const PictureStyle& style = {});
std::string shortNumber(double value);  // 1,284 · 12,400 · 128.4K · 2.36M

// News: a red dot, or a pill with their number.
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
Ref<Badge> dotOn(const Box& on, std::string name = "news");  // the one that it has, else a new one where such a block bears it

// An item, a skill, a hero's head, or an empty place for one.
class Cell : public Box {
 public:
  enum State : uint8_t { normal, empty, locked, taken, chosen, missing };  // missing: not owned
  std::string picture, count, level, symbol = "plain-circle";              // symbol: what belongs into the empty place
  std::string corner;                                                      // a symbol in the upper right: it is only a piece of it
  theme::Quality quality = theme::Quality::white;
  theme::Quality rank = theme::Quality::none;  // a hero's own: a crown in its colour
  int stars = 0, places = 0;                   // places: how many he could have
  State state = normal;
  float side = 96;                   // 72 in rows, 120 in a detail
  bool plain = false, flip = false;  // plain: the picture alone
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
  float foot = 0;  // room below the name, for what lies over the card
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

// A row or tile of a list. Its marks are turned into how it looks.
class Row : public Button {
 public:
  std::vector<Ref<Box>> chosen, done, locked;
  Ref<Text> title;
  Ref<Box> face;                     // its picture, pale when it is done
  bool tile = false, plain = false;  // plain: no ground of its own
  void paint(Painter& to) override;
};

// What the player has of something he spends here, with a way to more of it.
class Pill : public Button {
 public:
  std::string picture, amount;
  bool plus = true;  // there is a way to more
  Event<> onPlus;    // pressed there; if nobody listens it is a press on the pill
  Vec2 want(float width) override;
  void paint(Painter& to) override;
  void touched(const Touch& touch) override;

 private:
  Writing writing;
};

// 2 or 3 on top, more at the side.
class Tabs : public Flow {
 public:
  std::vector<std::string> names;
  std::vector<Ref<SceneObject>> panels;  // the chosen tab's is shown
  std::string style;                     // side, top or chips; empty: by their number
  int chosen = 0;
  Event<int> onChosen;
  void set(int index);  // told like a press
  void showPanel(int index);
  void setNames(std::vector<std::string> names);
  Ref<Button> tab(int index) const;
  void paint(Painter& to) override;
  bool blank() const override;  // there is nothing to choose
  void onCreate() override { setNames(names); }
};

// A figure with its caption. Code often writes both into one text, "Refreshes left 3/5": that is taken apart again.
class Captioned : public Text {
 public:
  std::string caption;
  bool over = false;    // the caption above the figure, not before it
  bool spread = false;  // at the two ends of the line
  Vec2 want(float width) override;
  void paint(Painter& to) override;

 private:
  std::string parted(std::string& figure) const;  // the caption, and the figure for itself
  Writing caption_, figure_;
};

// What stands on the wall at the bottom of a page. Right: up to three buttons, the main one last. Left: totals, then the
// small ones; what finds no room waits behind More. That is settled when the texts are known.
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

// The picture of a hero himself, with a glow behind him.
class Figure : public Box {
 public:
  std::string who;
  float sinks = 0;  // how far he reaches below his place, behind the wall
  void paint(Painter& to) override;
  bool blank() const override { return false; }
};

// A panel that reads from top to bottom. Alone on a page it is at most 640 wide, in the middle; when its content is too
// tall for that it spreads over two columns, and when that isn't enough, it scrolls.
class Sheet : public Scroll {
 public:
  bool alone = false;
  std::string ground = "panel";
  float left = 24, top = 22, right = 24, bottom = 22;
  Vec2 want(float width) override;
  void place(Rect rect) override;
  void paint(Painter& to) override;
  float length() const override { return all; }
  bool blank() const override { return noneInFlow(); }

 private:
  float height(float width) const;
  float all = 0;
};

// The town's signs: a shield is a place to go to, a seal an event with its time.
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

// The part of its place that no notch covers.
class Inset : public Box {
 public:
  void place(Rect rect) override;
};

// A texture of the kit, or a plain or graded surface.
class Ground : public Box {
 public:
  std::string kit, backdrop;
  Colour tint, tint2;
  bool sideways = false;  // graded from left to right
  bool stops = false;
  Vec2 want(float) override;
  void paint(Painter& to) override;
  bool solid() const override { return stops; }
};

// Rays of light from its middle, behind what is worth a celebration.
class Beams : public Box {
 public:
  float turn = 0;  // degrees
  void paint(Painter& to) override;
};

// What the blocks are built of.
Ref<Text> putText(const Component& in, std::string name, const Look& look, int lines = 1, float align = 0, std::string text = {});
Ref<Button> putButton(const Component& in, std::string name, std::string text, std::string kind, bool small = false,
                      const Type* type = nullptr);
void shapeButton(Button& button, std::string text);  // as large as its kind, with its label
Ref<Flow> putRow(const Component& in, std::string name, float gap = 0, float side = .5f);
Ref<Flow> putColumn(const Component& in, std::string name, float gap = 0, float side = -1);
Ref<Flow> putNothing(const Component& in, std::string symbol,
                     std::string text);  // where there is nothing: a pale sign and a line, in the middle
template <class T> Ref<T> hang(const Ref<T>& box, const Hang& by, float w = 0, float h = 0) {
  box->wish.hung = true;
  box->wish.hang = by;
  if (w) box->wish.w = w;
  if (h) box->wish.h = h;
  return box;
}

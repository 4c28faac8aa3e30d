// Lays out text and draws it. A text is shaped and measured once, then copied to the screen letter by letter.
#pragma once
#include "engine/draw/painter.h"

enum class Face : uint8_t { text, strong, heavy, title };  // Lato Regular, Bold, Heavy; Vollkorn Bold

struct Look {  // how a text is drawn; sizes in units
  Face face = Face::text;
  float size = 24, line = 32;
  Colour colour{0xF3E9D2};
  float outline = 0, drop = 0;  // outline: 3 on pictures, 2 on bars and cells. drop: the shadow's distance, usually 2. Never use both
  Colour edge{0x0B1116};
  bool even = false;  // makes all lines similarly long, for centred sentences
  bool operator==(const Look&) const = default;
};

struct Words {  // a text laid out for one width
  struct Letter {
    Sprite sprite;
    float x, y;
    Colour colour;
    bool picture;
    float w, h;
  };
  struct Line {
    size_t edge, letter, place;  // the line's first edge, letter and place
    float width, top, high;
  };
  struct Link {
    std::string name;
    Rect box;
  };
  // Where each character is, and its byte in the given text. The last place is the text's end.
  struct Place {
    uint32_t byte;
    float x, y;
  };
  std::vector<Letter> edges, letters;
  std::vector<Line> lines;
  std::vector<Link> links;
  std::vector<Place> places;
  Vec2 size;
  bool cut = false;  // it didn't fit and ends in "…"
};

class Pictures;
class Texts {
 public:
  explicit Texts(Painter& painter);
  ~Texts();
  Texts(const Texts&) = delete;
  Pictures* pictures = nullptr;  // for <sprite name=x>
  std::string language = "en";   // decides the shape of characters that Chinese, Japanese and Korean share

  // Lays out a text with markup: <b> <i> <u> <br> <size=> <color=#RRGGBB[AA]|name|"quoted"> <sprite name=x> <link=x>. Blanks inside tags
  // and closing tags are allowed; unknown tags are shown as they are. plain: for text from outside, whose markup is shown, not applied.
  Words lay(std::string_view text, const Look& look, float width = 1e6, int mostLines = 0, bool plain = false);
  // Like lay(), but a text that is too long gets smaller first: 85%, never below 20. Only then it ends in "…".
  Words fit(std::string_view text, const Look& look, float width, int mostLines, bool plain = false);
  float width(std::string_view text, const Look& look) { return lay(text, look).size.x; }
  void draw(const Words& words, Rect box, float across, float down);  // across, down: 0 start, .5 middle, 1 end
  const Words::Link* linkAt(const Words& words, Rect box, float across, float down, Vec2 point) const;
  Rect caret(const Words& words, Rect box, float across, float down, uint32_t byte) const;  // the cursor before this character; width 0

 private:
  struct Deep;
  Deep* deep;
  Painter& painter;
};

// Text: shaped once, measured before it is drawn, then copied to the screen letter by letter.
#pragma once
#include "engine/draw/painter.h"

enum class Face : uint8_t { text, strong, heavy, title };  // Lato Regular, Bold, Heavy; Vollkorn Bold

struct Look {  // of a text; sizes in units
  Face face = Face::text;
  float size = 24, line = 32;
  Colour colour{0xF3E9D2};
  float outline = 0, drop = 0;  // on a picture an outline of 3, on bars and cells 2; on slate a drop of 2. Never both.
  Colour edge{0x0B1116};
  bool even = false;  // lines of like length: for centred sentences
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
    size_t edge, letter, place;
    float width, top, high;
  };  // its first edge, letter and place
  struct Link {
    std::string name;
    Rect box;
  };
  struct Place {
    uint32_t byte;
    float x, y;
  };  // of each character, its byte counted in the text as given; the last is the text's end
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
  std::string language = "en";   // decides how signs look that Chinese, Japanese and Korean share

  // Markup: <b> <i> <u> <br> <size=> <color=#RRGGBB[AA]|name|"quoted"> <sprite name=x> <link=x>, blanks inside tags and
  // closing tags allowed; what is no such tag is shown as it stands. plain: text from outside, all of it is shown as it stands.
  Words lay(std::string_view text, const Look& look, float width = 1e6, int mostLines = 0, bool plain = false);
  // Wraps, then shrinks to 85% (never under 20), then ends in "…".
  Words fit(std::string_view text, const Look& look, float width, int mostLines, bool plain = false);
  float width(std::string_view text, const Look& look) { return lay(text, look).size.x; }
  void draw(const Words& words, Rect box, float across, float down);  // 0 start, .5 middle, 1 end
  const Words::Link* linkAt(const Words& words, Rect box, float across, float down, Vec2 point) const;
  Rect caret(const Words& words, Rect box, float across, float down, uint32_t byte) const;  // before that character; no width

 private:
  struct Deep;
  Deep* deep;
  Painter& painter;
};

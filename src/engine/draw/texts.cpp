/*
 * Turns marked-up text into positioned letters, draws them, and finds links and cursor places in
 * them. Laying out runs in steps: markup becomes runs, runs become pieces with widths, pieces are
 * cut into lines, and lines become letters, links and places. Letters are stored in pixels for the
 * painter's unit at that moment, so text must be laid out again when that unit changes, whereas
 * lines, links and places are in units. Alignment isn't stored: drawing, link search and cursor
 * must be given the same box, across and down to agree. The break iterator is shared by all calls
 * on one object, so two threads can't lay out with it at once.
 */
#include "engine/draw/texts.h"

#include <unicode/ubrk.h>
#include <unicode/utext.h>
#include <algorithm>

#include "engine/draw/fonts.h"
#include "engine/draw/markup.h"
#include "engine/draw/pictures.h"

static constexpr size_t longestText = 60000;  // bytes; the rest isn't shown

struct Piece {  // a letter, or a picture in the text
  // The byte counts in the text without markup. Pieces with the same byte are parts of one letter
  // or of several joined ones, and are never separated by a line end.
  uint32_t id, byte;
  int font;             // -1: a picture
  float advance, x, y;  // in units
  // Points into the vector of runs given to shape(), which must therefore outlive the pieces and
  // stay unchanged.
  const Run* run;
};

// Both ends are indices into the pieces, and "to" is exclusive. Blanks at the end stay inside the
// line though its width leaves them out; a line break belongs to no line.
struct Cut {  // a line: its pieces and its width without the blanks at its end
  size_t from, to;
  float width;
  bool dots = false;
};

struct Texts::Deep {
  explicit Deep(Painter& painter) : fonts(painter) {}
  Fonts fonts;
  UBreakIterator* breaks = nullptr;

  void shape(std::string_view text, const std::vector<Run>& runs, const std::string& language, std::vector<Piece>& pieces);
  std::vector<bool> breaksOf(std::string_view text);
};

Texts::Texts(Painter& painter) : deep(new Deep(painter)), painter(painter) {
  UErrorCode error = U_ZERO_ERROR;
  // Opened without a text, as breaksOf() sets a new one in each call.
  deep->breaks = ubrk_open(UBRK_LINE, "zh", nullptr, 0, &error);
}
Texts::~Texts() {
  ubrk_close(deep->breaks);
  delete deep;
}

// A hyphen before a number is drawn as a minus ("-10"), but not one between numbers ("1-5").
static bool isMinus(std::string_view text, size_t at) {
  const auto isDigit = [&](size_t i) { return i < text.size() && text[i] >= '0' && text[i] <= '9'; };
  if (text[at] != '-' || !isDigit(at + 1)) return false;
  // The byte before decides: "1-5" and "a-5" keep their hyphen, while "(-5" and "+5/-5" get a
  // minus. Bytes from 0x80 belong to characters beyond ASCII, so a number right after a Chinese
  // character can be negative, too.
  return at == 0 || uint8_t(text[at - 1]) >= 0x80 || std::string_view(" \n(/:").find(text[at - 1]) != std::string_view::npos;
}

// Shapes each stretch of one look and one font as a whole. Blanks and accents keep the font of the letter before them.
void Texts::Deep::shape(std::string_view text, const std::vector<Run>& runs, const std::string& language, std::vector<Piece>& pieces) {
  // Besides blanks and accents, these are invisible joiners and variation selectors. If they asked
  // for a font of their own, they could split a stretch, and an accent would be shaped without its
  // letter.
  const auto joins = [](uint32_t c) {
    return c <= ' ' || (c >= 0x300 && c < 0x370) || (c >= 0x200B && c < 0x2010) || c == 0x2060 || (c >= 0xFE00 && c < 0xFE10);
  };
  for (const Run& run : runs) {
    if (!run.sprite.empty()) {
      pieces.push_back({0, uint32_t(run.from), -1, run.size * 1.3f, 0, 0, &run});
      continue;
    }
    for (size_t at = run.from; at < run.to;) {
      const size_t from = at;
      // The minus is a stretch of its own with the glyph of another character, but it keeps the
      // byte of the hyphen, so that breaks and cursor places still fit the text.
      if (isMinus(text, at)) {
        const int font = fonts.of(run.face, 0x2212);
        const Fonts::Glyph& g = fonts.shape(font, "\u2212", language).at(0);
        pieces.push_back({g.id, uint32_t(at++), font, g.advance * run.size, g.x * run.size, g.y * run.size, &run});
        continue;
      }
      const int font = fonts.of(run.face, nextCharacter(text, at));
      // "at" stays at the start of the character being tested while "next" is already behind it.
      // On leaving, "at" is thus the first byte that doesn't belong to the stretch.
      for (size_t next = at; at < run.to; at = next)
        if (const uint32_t c = nextCharacter(text, next); (!joins(c) && fonts.of(run.face, c) != font) || isMinus(text, at)) break;
      at = std::min(at, run.to);
      // Control characters get no piece, except for the line break, which cutLines() needs to see.
      for (const Fonts::Glyph& g : fonts.shape(font, text.substr(from, at - from), language))
        if (const char c = text[from + g.byte]; uint8_t(c) >= ' ' || c == '\n')
          pieces.push_back({g.id, uint32_t(from + g.byte), font, g.advance * run.size, g.x * run.size, g.y * run.size, &run});
    }
  }
}

// Returns where a line may end: between most Chinese characters but not before a comma, in Thai between words, in Korean only at blanks,
// and never between a picture and its amount.
std::vector<bool> Texts::Deep::breaksOf(std::string_view text) {
  // One entry for each byte and one for the end of the text, as ICU reports that as a boundary,
  // too. For UTF-8 its positions are bytes, so they can be used as indices.
  std::vector<bool> may(text.size() + 1);
  UErrorCode error = U_ZERO_ERROR;
  UText* opened = utext_openUTF8(nullptr, text.data(), int64_t(text.size()), &error);
  ubrk_setUText(breaks, opened, &error);
  // If ICU fails, no place is allowed, and cutLines() then cuts between letters wherever the width
  // runs out.
  if (U_SUCCESS(error))
    for (int32_t at = ubrk_first(breaks); at != UBRK_DONE; at = ubrk_next(breaks)) may[size_t(at)] = true;
  utext_close(opened);
  const auto korean = [](uint32_t c) { return c >= 0xAC00 && c <= 0xD7A3; };
  const auto digit = [](uint32_t c) { return c >= '0' && c <= '9'; };
  uint32_t before = 0;
  for (size_t at = 0; at < text.size();) {
    const size_t here = at;
    const uint32_t now = nextCharacter(text, at);
    if ((korean(before) && korean(now)) || (before == 0xFFFC && digit(now))) may[here] = false;
    before = now;
  }
  return may;
}

// Fills lines greedily. With width 100, letters of 20 and a blank of 10, "aaa bbb" reaches 70
// before the first b, which is noted as a good place with width 60. The second b would make 110,
// so the line ends at the good place and measuring starts again at the first b.
static std::vector<Cut> cutLines(std::string_view text, const std::vector<Piece>& pieces, const std::vector<bool>& may, float width) {
  std::vector<Cut> lines;
  size_t start = 0, good = 0;                 // good: the last place where the line may end
  float wide = 0, goodWidth = 0, blanks = 0;  // blanks: width of those at the end so far
  const auto end = [&](size_t to, float width, size_t next) {
    lines.push_back({start, to, width});
    start = good = next;
    wide = blanks = 0;
  };
  for (size_t i = 0; i < pieces.size(); ++i) {
    const Piece& piece = pieces[i];
    const char c = text[piece.byte];
    if (c == '\n') {
      end(i, wide - blanks, i + 1);
      continue;
    }
    // False for the first piece of a line, too. So a line takes at least one letter, even one
    // wider than the line, and the loop can't stall.
    const bool whole = i > start && piece.byte != pieces[i - 1].byte;  // not between the parts of one letter
    if (whole && may[piece.byte]) {
      good = i;
      goodWidth = wide - blanks;
    }
    // Blanks may stick out at the end, as they don't count in the line's width. The small
    // allowance keeps rounding errors from breaking a text that fits exactly.
    if (c != ' ' && whole && wide + piece.advance > width + .01f) {
      const size_t next = good > start ? good : i;
      end(next, good > start ? goodWidth : wide, next);
      // The loop's increment leads to "next", so pieces behind the good place are measured again
      // for the new line.
      i = next - 1;
      continue;
    }
    blanks = c == ' ' ? blanks + piece.advance : 0;
    wide += piece.advance;
  }
  // After a final line break this adds an empty line without pieces, where the cursor can stand.
  // Its "from" is then pieces.size(), so it mustn't be used as an index unchecked.
  if (start < pieces.size() || text.ends_with('\n')) end(pieces.size(), wide - blanks, pieces.size());
  return lines;
}

Words Texts::lay(std::string_view given, const Look& look, float width, int mostLines, bool plain) {
  Words words;
  std::string text;
  const std::vector<Run> runs = readMarkup(given.substr(0, longestText), look, plain, text);
  // Must come before shaping, which drops control characters. One byte replaces another, so the
  // runs still fit.
  std::replace(text.begin(), text.end(), '\t', ' ');
  Fonts& fonts = deep->fonts;
  std::vector<Piece> pieces;
  deep->shape(text, runs, language, pieces);

  float all = 0;
  for (const Piece& piece : pieces) all += piece.advance;
  std::vector<Cut> lines;
  // An empty text also gets one line. The code below relies on there being a last line, and the
  // cursor gets its height from it.
  if (pieces.empty() || (all <= width && text.find('\n') == std::string::npos)) {
    for (size_t i = pieces.size(); i-- && text[pieces[i].byte] == ' ';) all -= pieces[i].advance;
    lines.push_back({0, pieces.size(), all});
  } else {
    const std::vector<bool> may = deep->breaksOf(text);
    lines = cutLines(text, pieces, may, width);
    if (look.even && lines.size() > 1 && lines.back().width < width / 3) {  // finds the narrowest width that needs no further line
      // Counts lines that begin where none may. A narrower width could cut a long word without
      // needing a further line, and the search must refuse that.
      const auto amidWords = [&](const std::vector<Cut>& cut) {
        return std::ranges::count_if(
            cut, [&](const Cut& line) { return line.from < pieces.size() && line.from && !may[pieces[line.from].byte]; });
      };
      // "high" is a width known to be good, and "low" is the limit below. For a width of 400 the
      // gap shrinks from 200 to 3.125 in six steps, and the last good width is used.
      float low = width / 2, high = width;
      while (high - low > 4) {
        const float middle = (low + high) / 2;
        const std::vector<Cut> narrower = cutLines(text, pieces, may, middle);
        (narrower.size() > lines.size() || amidWords(narrower) > amidWords(lines) ? low : high) = middle;
      }
      lines = cutLines(text, pieces, may, high);
    }
  }

  Piece dots{};
  if (mostLines > 0 && lines.size() > size_t(mostLines)) {
    words.cut = true;
    lines.resize(size_t(mostLines));
    Cut& last = lines.back();
    const Fonts::Glyph& mark = fonts.shape(fonts.of(look.face), "…", language).at(0);
    dots = {mark.id, 0, fonts.of(look.face), mark.advance * look.size, 0, 0, nullptr};
    float wide = 0;
    // Added up anew, as the width of the line leaves out the blanks at its end, which now may
    // stand between words.
    for (size_t i = last.from; i < last.to; ++i) wide += pieces[i].advance;
    while (last.to < pieces.size() && wide <= width && text[pieces[last.to].byte] != '\n')
      wide += pieces[last.to++].advance;  // fills the line, even with part of a word
    while (last.to > last.from && (wide + dots.advance > width || text[pieces[last.to - 1].byte] == ' ')) wide -= pieces[--last.to].advance;
    last.width = wide + dots.advance;
    last.dots = true;
  }

  words.letters.reserve(pieces.size());
  words.places.reserve(pieces.size() + 1);
  if (look.outline > 0 || look.drop > 0) words.edges.reserve(pieces.size());
  const float k = painter.unit;
  const int main = fonts.of(look.face);
  // Taken from the main font for all lines, so a letter from another font doesn't move the
  // baseline.
  const float up = std::round(fonts.up(main) * look.size * k), down = std::round(fonts.down(main) * look.size * k);
  // In UTF-8, these values begin the characters from U+3000 to U+DFFF and never occur inside a
  // character, so looking at single bytes is enough.
  const bool signs = std::ranges::any_of(text, [](char c) { return uint8_t(c) >= 0xE3 && uint8_t(c) <= 0xED; });  // CJK characters
  float top = 0, base = 0, at = 0;

  const auto put = [&](const Piece& piece, const Run& run) {
    // A letter is placed at a whole pixel, and the rest goes into its drawing in quarters: x =
    // 12.6 gives pixel 12 and step 2.
    const float x = (at + piece.x) * k, whole = std::floor(x), y = base - std::round(piece.y * k);
    const auto letter = [&](std::vector<Words::Letter>& to, float edge, Colour colour, float lower) {
      const Fonts::Letter& drawn = fonts.letter(piece.font, piece.id, {run.size * k, int((x - whole) * 4), edge * k, run.slanted});
      if (drawn.sprite) to.push_back({drawn.sprite, whole + float(drawn.x), y + float(drawn.y) + lower, colour, false, 0, 0});
    };
    if (look.outline > 0) letter(words.edges, look.outline, look.edge, 0);
    if (look.drop > 0) letter(words.edges, 0, look.edge, std::round(look.drop * k));
    letter(words.letters, 0, run.colour, 0);
    // One pixel longer than the letter, so that the lines under neighbouring letters leave no gap.
    if (run.underlined)
      words.letters.push_back(
          {painter.white, x, base + std::round(run.size * .1f * k), run.colour, true, piece.advance * k + 1, std::max(1.f, std::round(k))});
  };
  const auto putPicture = [&](const Run& run) {
    const float size = run.size * 1.2f;
    Sprite sprite;
    for (const char* kind : {"", "items/", "skills/"})
      if (pictures && !sprite) sprite = pictures->picture(kind + run.sprite, size, size);
    if (const std::string whole = sprite ? "" : pictureInText(run.sprite); pictures && !whole.empty())
      sprite = pictures->picture(whole, size, size);
    if (!sprite && pictures) sprite = pictures->symbol(run.sprite, size);
    // The picture's field is 1.2 times the text size with a margin of .05 on both sides, which
    // makes up the 1.3 reserved in shape(). Narrower pictures are centred in it; their width is in
    // pixels, hence the division.
    const float x = std::round((at + run.size * .05f + (size - sprite.w / k) / 2) * k);
    const Colour tint = sprite.page < 0 || run.sprite.starts_with("symbols/") ? run.colour : Colour();
    if (sprite) words.letters.push_back({sprite, x, base - std::round(size * k * .8f), tint, true, sprite.w, sprite.h});
  };

  for (size_t n = 0; n < lines.size(); ++n) {
    const Cut& line = lines[n];
    float high = look.line;
    // A larger run makes its line higher in proportion: with lines of 30 for size 20, a run of
    // size 30 needs 45. Smaller runs don't make it lower.
    for (size_t i = line.from; i < line.to; ++i) high = std::max(high, look.line * pieces[i].run->size / look.size);
    base = std::round(top * k) + std::floor((high * k - up - down) / 2) + up;
    if (signs && look.face == Face::title) base += std::round(look.size * k * .1f);  // CJK characters sit higher than letters of this face
    at = 0;
    // Must come before the line's letters are added, as it notes where they begin in the three
    // lists. A line's letters end where those of the next line begin.
    words.lines.push_back({words.edges.size(), words.letters.size(), words.places.size(), line.width, top, high});
    for (size_t i = line.from; i < line.to;) {
      const Run& run = *pieces[i].run;
      const float start = at;
      const uint32_t byte = pieces[i].byte;
      for (; i < line.to && pieces[i].byte == byte; at += pieces[i++].advance)  // all parts of one letter, or of several joined ones
        pieces[i].font < 0 ? putPicture(run) : put(pieces[i], run);
      // A joined glyph may stand for several characters. They share its width evenly: three
      // characters in a width of 18 get cursor places at 0, 6 and 12.
      const size_t end = i < pieces.size() ? std::min<size_t>(pieces[i].byte, run.to) : run.to;
      int count = 0;
      for (size_t next = byte; next < end; ++count) nextCharacter(text, next);
      size_t next = byte;
      for (int number = 0; number < count; ++number) {
        // Converted back to a byte of the given text with its markup, which is what caret() is
        // asked for.
        words.places.push_back({uint32_t(run.source + next - run.from), start + (at - start) * float(number) / float(count), top});
        nextCharacter(text, next);
      }
      if (run.link.empty()) continue;
      // A link that goes on in the next line gets another box there with the same name. Within a
      // line, its box grows with each letter.
      if (words.links.empty() || words.links.back().name != run.link || words.links.back().box.y != top)
        words.links.push_back({run.link, {start, top, 0, high}});
      words.links.back().box.w = at - words.links.back().box.x;
    }
    if (line.to < pieces.size() && text[pieces[line.to].byte] == '\n') {  // the cursor can be before a line break, too
      const Piece& last = pieces[line.to];
      words.places.push_back({uint32_t(last.run->source + last.byte - last.run->from), at, top});
    }
    if (line.dots) put(dots, line.to > line.from ? *pieces[line.to - 1].run : runs.front());
    words.size.x = std::max(words.size.x, line.width);
    top += high;
  }
  // The end of the whole given text, even if lines were cut off, so a cursor behind everything
  // shown still finds a place.
  words.places.push_back({uint32_t(given.size()), at, words.lines.back().top});
  words.size.y = top;
  return words;
}

Words Texts::fit(std::string_view text, const Look& look, float width, int mostLines, bool plain) {
  Words words = lay(text, look, width, mostLines, plain);
  Look small = look;
  // Size 30 becomes 25.5, and 22 becomes 20 rather than 18.7. Sizes up to 20 stay as they are, and
  // the cut text is returned. The line height isn't reduced.
  small.size = std::min(look.size, std::max(20.f, look.size * .85f));
  return words.cut && small.size < look.size ? lay(text, small, width, mostLines, plain) : words;
}

// --- drawing, links and the cursor

static float lineStart(const Words::Line& line, Rect box, float across) { return (box.w - line.width) * across; }
static float textTop(const Words& words, Rect box, float down) { return box.y + (box.h - words.size.y) * down; }

void Texts::draw(const Words& words, Rect box, float across, float down) {
  const float scale = painter.now.scale;
  const Rect corner = painter.toPixels({box.x, textTop(words, box, down), 0, 0});
  // "first" chooses which of a line's two start indices is meant, so that edges and letters share
  // this loop.
  const auto lines = [&](const std::vector<Words::Letter>& letters, size_t Words::Line::*first) {
    for (size_t n = 0; n < words.lines.size(); ++n) {
      const float left = corner.x + std::round(lineStart(words.lines[n], box, across) * painter.unit * scale);
      const size_t end = n + 1 < words.lines.size() ? words.lines[n + 1].*first : letters.size();
      for (size_t i = words.lines[n].*first; i < end; ++i) {
        const Words::Letter& letter = letters[i];
        const float x = left + letter.x * scale, y = corner.y + letter.y * scale;
        if (letter.picture) painter.stretch(letter.sprite, {x, y, letter.w * scale, letter.h * scale}, letter.colour);
        else painter.letter(letter.sprite, x, y, letter.colour);
      }
    }
  };
  lines(words.edges, &Words::Line::edge);  // all edges first, so that none covers a letter
  lines(words.letters, &Words::Line::letter);
}

// Needs at least one line. Heights above the text give the first line and those below it the last;
// a height on the border of two lines belongs to the lower one.
static const Words::Line& lineAt(const Words& words, float y) {
  for (const Words::Line& line : words.lines)
    if (y < line.top + line.high) return line;
  return words.lines.back();
}

// The boxes of links are stored as if lines began at 0, so the line's alignment is taken off the
// point first. The result points into "words" and lasts no longer than its links.
const Words::Link* Texts::linkAt(const Words& words, Rect box, float across, float down, Vec2 point) const {
  if (words.lines.empty()) return nullptr;
  const float y = point.y - textTop(words, box, down);
  const float x = point.x - box.x - lineStart(lineAt(words, y), box, across);
  for (const Words::Link& link : words.links)
    if (link.box.has({x, y})) return &link;
  return nullptr;
}

// Places are in the order of their bytes, and the first one not before the given byte is taken. A
// byte inside hidden markup therefore leads to the next visible letter, and one at a wrapped
// line's start to that line rather than to the end of the line above.
Rect Texts::caret(const Words& words, Rect box, float across, float down, uint32_t byte) const {
  if (words.places.empty()) return {box.x, box.y, 0, box.h};
  const Words::Place* place = &words.places.back();
  for (const Words::Place& each : words.places)
    if (each.byte >= byte) {
      place = &each;
      break;
    }
  const Words::Line& line = lineAt(words, place->y);
  return {box.x + lineStart(line, box, across) + place->x, textTop(words, box, down) + line.top, 0, line.high};
}

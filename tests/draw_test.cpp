/*
 * Checks how texts are laid out and how pictures are drawn. The layout tests run without a target
 * and look at the Words that come back, in which lines point to places and places to bytes of the
 * text. The drawing tests use an offscreen target: they begin a frame, draw, end it, and only then
 * read the pixels of a shot or the counts in painter.last. At 1280 by 720 a unit is one pixel, so
 * the same numbers serve for drawing and for reading pixels.
 */
#include <doctest/doctest.h>

#include <functional>

#include "engine/core/log.h"
#include "engine/draw/display.h"
#include "engine/draw/margins.h"
#include "tests/kept.h"

static constexpr float wide = 1e6f;

// The text of each line, taken from the places of its characters.
static std::string linesOf(std::string_view text, const Words& words) {
  // A line ends where the next begins, and the last one ends at the last place, which is behind
  // the last character. In "two\nlines\n" the third line begins there too, so it adds only its
  // bar.
  std::string out;
  for (size_t n = 0; n < words.lines.size(); ++n) {
    const size_t next = n + 1 < words.lines.size() ? words.lines[n + 1].place : words.places.size() - 1;
    const uint32_t from = words.places.at(words.lines[n].place).byte, to = words.places.at(next).byte;
    out += std::string(text.substr(from, to - from)) + "|";
  }
  return out;
}

// Spaces and line breaks stay at the end of the line before the break. A Latin word is split only
// if it is too long for a line of its own.
TEST_CASE("lines end where a reader of the language expects it") {
  Display display(1280, 720, Painter::Target::none);
  struct {
    const char* text;
    float width;
    const char* lines;
  } cases[] = {{"The wall must hold until dawn", 150, "The wall must |hold until |dawn|"},
               {"Unbreakablewordlongerthanitsline", 150, "Unbreakable|wordlongerth|anitsline|"},
               {"two\nlines\n", 500, "two\n|lines\n||"},
               {"two\r\nlines", 500, "two\r\n|lines|"},
               {"Spend \uFFFC570 now", 100, "Spend |\uFFFC570 |now|"},
               {"a  blank   at the end    ", 65, "a  |blank   |at the |end    |"},
               {"守望者守住了城墙，边境安全了。", 195, "守望者守住了城|墙，边境安全了。|"},  // no line begins with a comma or a full stop
               {"城壁の守り人、夜明けに出発します。", 150, "城壁の守り|人、夜明けに|出発します。|"},
               {"성벽의 수호자가 새벽에 출발합니다", 150, "성벽의 |수호자가 |새벽에 |출발합니다|"},
               {"ผู้พิทักษ์กำแพงออกเดินทาง", 150, "ผู้พิทักษ์กำแพง|ออกเดินทาง|"}};
  for (const auto& each : cases) {
    INFO(each.text);
    const Words words = display.texts.lay(each.text, {}, each.width);
    CHECK(linesOf(each.text, words) == each.lines);
    for (const Words::Line& line : words.lines) CHECK(line.width <= each.width);
    CHECK(words.size.y == 32 * float(words.lines.size()));
  }
  // The lines get similar lengths, but no word is split.
  const std::string crate = "Quartermaster's crate", chest = "The old marshal's chest";
  CHECK(linesOf(crate, display.texts.lay(crate, {.even = true}, display.texts.width("Quartermaster's", {}) + 20)) ==
        "Quartermaster's |crate|");
  // The first line has room for "The old marshal's ", but that would leave "chest" alone. With
  // even the break comes earlier, and the lines differ less.
  CHECK(linesOf(chest, display.texts.lay(chest, {.even = true}, display.texts.width("The old marshal's ", {}) + 20)) ==
        "The old |marshal's chest|");
  CHECK(takeErrors().empty());  // no font is missing
}

TEST_CASE("markup sets colours, sizes, links and lines, and unknown tags are shown as text") {
  Display display(1280, 720, Painter::Target::none);
  Texts& texts = display.texts;
  // A tag that is read as markup adds no width, so the text must be as wide as the same words laid
  // out plain, where tags are ordinary characters.
  const auto width = [&](const char* text, bool plain = false) { return texts.lay(text, {}, wide, 0, plain).size.x; };

  // Known tags aren't shown, even without an end tag. Unknown and incomplete ones are, and so is every tag in a player's name.
  struct {
    const char *text, *same;
  } cases[] = {{"<b></b>wall", "wall"},
               {"< color = red >wall</ color >", "wall"},
               {"<color=\"#FF0000\">wall", "wall"},
               {"wall</b></size>", "wall"},
               {"<size=24>wall</size>", "wall"},
               {"<size=0>wall", "wall"},
               {"<size=x>wall", "wall"},
               {"<link=a></link>wall", "wall"},
               {"lost (-10)", "lost (\u221210)"}};  // a hyphen before a number is drawn as a minus, but not one between numbers
  for (const auto& each : cases) {
    INFO(each.text);
    CHECK(width(each.text) == width(each.same, true));
  }
  for (const char* text : {"<unknown>wall", "3 < 4 > 2", "<b", "<", "<>", "<color>", "<<<<<", "</", "<sprite>", "<bold>"}) {
    INFO(text);
    CHECK(width(text) == width(text, true));
  }
  CHECK(width("1-5") < width("1\u22125"));
  // Without a tag the size is 24, so 48 doubles the width.
  CHECK(width("<size=48>wall</size>") == doctest::Approx(2 * width("wall")));
  CHECK(width("<size=50%>wall</size>") == doctest::Approx(width("wall") / 2));
  CHECK(texts.lay("a<br>b<br/>c", {}).lines.size() == 3);
  // The text has 4 characters, and one more place stands for its end.
  CHECK(texts.lay("<b>a", {}, wide, 0, true).places.size() == 5);

  // Each end tag goes back to the colour around it. The last two digits of the red are its alpha,
  // 0x80, which stays when the theme replaces the red, so b and d are half transparent.
  const Words red = texts.lay("a<color=#FF000080>b<color=blue>c</color>d</color>e", {});
  Colour half(0xFF7F6C);
  half.a = 0x80;
  const Colour expected[] = {0xF3E9D2, half, 0x7CBEF5, half, 0xF3E9D2};
  REQUIRE(red.letters.size() == 5);
  for (size_t i = 0; i < 5; ++i) CHECK(red.letters[i].colour == expected[i]);
  // Pure colours become those of the theme. The theme's own colours stay, and so does dark ink.
  for (const auto& [code, drawn] : {std::pair("#00F3FF", 0x7CBEF5),
                                    {"#F65CF0", 0xC79BFA},
                                    {"#FFFF00", 0xF6DA94},
                                    {"#00D201", 0x83C463},
                                    {"#EC6A52", 0xEC6A52},
                                    {"#A5332B", 0xA5332B}})
    CHECK(texts.lay(format("<color={0}>a</color>", code), {}).letters[0].colour == Colour(uint32_t(drawn)));
  // With dark ink bright colours get darker instead: 0x00FF00 becomes 0x007E00.
  for (const auto& [code, onPaper] : {std::pair("#5261D1", 0x5261D1), {"#00FF00", 0x007E00}, {"#FFFF00", 0x6E6E00}})
    CHECK(texts.lay(format("<color={0}>a</color>", code), {.colour = 0x3A2A18}).letters[0].colour == Colour(uint32_t(onPaper)));
}

TEST_CASE("a text is in the middle of its line with any release of its font") {
  Display display(1280, 720, Painter::Target::none);
  // The letter is 72 high. The 19 below it are for letters such as g.
  CHECK(display.texts.lay("H", {.size = 100, .line = 100}).letters[0].y == doctest::Approx(9).epsilon(.2));
}

TEST_CASE("broken and endless texts are laid out without a crash") {
  Display display(1280, 720, Painter::Target::none);
  std::string every;
  for (int i = 0; i < 256; ++i) every += char(i);
  std::string tags;
  for (int i = 0; i < 50000; ++i) tags += "<b>";
  // Among these are characters cut off in the middle and tags that never end. The length 3 keeps
  // the zero byte, at which a plain literal would stop.
  for (const std::string& text :
       {every, std::string("\xE5\xAE"), std::string("\xF0\x9F"), std::string("a\0b", 3), std::string(200000, '<'), std::string(200000, ' '),
        tags, std::string("<size=9999999999999>\xFF</size>"), std::string("שלום العربية \u202E abc 😀👩‍👩‍👧")})
    for (const float width : {-1.f, 0.f, 30.f, 1e6f})
      for (const bool plain : {false, true}) {
        const Words words = display.texts.lay(text, {.outline = 2}, width, 3, plain);
        CHECK(words.lines.size() <= 3);
        // The last place is the end of the text even if the limit of 3 lines cut some off; linesOf
        // relies on that.
        CHECK(words.places.back().byte == text.size());
      }
}

TEST_CASE("a text that doesn't fit first shrinks, then ends in dots") {
  Display display(1280, 720, Painter::Target::none);
  const char* text = "Wardens of Hollow Ford";
  // The widths below are shares of the text's own width on one line. At .9 a smaller size is
  // enough, at .5 it isn't.
  const float whole = display.texts.width(text, {});
  CHECK_FALSE(display.texts.fit(text, {}, whole, 1).cut);
  const Words smaller = display.texts.fit(text, {}, whole * .9f, 1);
  CHECK_FALSE(smaller.cut);
  CHECK(smaller.size.x < whole * .9f);
  const Words cut = display.texts.fit(text, {}, whole * .5f, 1);
  CHECK(cut.cut);
  CHECK(cut.size.x <= whole * .5f);
  // Without a lower bound, a text cut much too early would pass as well.
  CHECK(cut.size.x > whole * .4f);
}

TEST_CASE("links are found under the finger, the caret before its character") {
  Display display(1280, 720, Painter::Target::none);
  const Texts& texts = display.texts;
  const Rect box{100, 50, 400, 100};
  const std::string text = "See <link=guild/7>the guild</link> now\nsoon";
  const Words words = display.texts.lay(text, {}, box.w);
  // Searches the source, tags included. That's why the word is given as "guild<": "guild" alone
  // would be found inside the tag first.
  const auto at = [&](const char* word) { return texts.caret(words, box, .5f, .5f, uint32_t(text.find(word))); };
  const Rect guild = at("guild<");
  REQUIRE(texts.linkAt(words, box, .5f, .5f, {guild.x + 3, guild.y + 5}));
  CHECK(texts.linkAt(words, box, .5f, .5f, {guild.x + 3, guild.y + 5})->name == "guild/7");
  CHECK_FALSE(texts.linkAt(words, box, .5f, .5f, {at("now").x + 3, guild.y + 5}));
  CHECK_FALSE(texts.linkAt(words, box, .5f, .5f, {guild.x + 3, guild.y + 40}));
  CHECK(at("\n").y == guild.y);
  CHECK(at("soon").y == guild.y + 32);
  const Words empty = display.texts.lay("", {});
  // An empty text still has a caret, one line high. Centred from top to bottom, it is at 50 + (100
  // - 32) / 2 = 84.
  CHECK(texts.caret(empty, box, 0, .5f, 0) == Rect{100, 84, 0, 32});
}

TEST_CASE("a full atlas is filled again, and all shown pictures come back") {
  Display display(1280, 720, Painter::Target::offscreen);
  Painter& painter = display.painter;
  // A sprite is used only while painter.age is still the age it was added at. After that its
  // picture has to be added again.
  struct Shown {
    Sprite sprite;
    int age;
  };
  std::vector<Shown> all(70, Shown{{}, 0});  // 70 × 0.7 MB: more than the first atlas holds
  const auto shade = [](size_t i) {          // a different one for each picture
    Bitmap out{500, 350, std::vector<uint8_t>(500 * 350 * 4, 255)};
    // Red goes up to 10 + 69 × 3 = 217, so all 70 values differ and fit in a byte.
    for (size_t k = 0; k < out.pixels.size(); k += 4) out.pixels[k] = uint8_t(10 + i * 3);
    return out;
  };
  const auto draw = [&] {
    painter.begin();
    for (size_t i = 0; i < all.size(); ++i) {
      if (all[i].age != painter.age) all[i] = {painter.add(shade(i)), painter.age};
      painter.draw(all[i].sprite, {float(i) * 18, 10, 18, 700});
    }
    return painter.end();
  };
  int frames = 1;
  while (!draw() && frames < 10) ++frames;
  // At least one frame had to be drawn again, which shows that the atlas did run full.
  CHECK(frames > 1);
  CHECK(frames < 5);
  CHECK(painter.last.calls == 1);
  const Bitmap shot = painter.shot();
  // Strip i begins at i × 18. The pixel is 5 inside it, and the first of its 4 bytes is red.
  for (size_t i = 0; i < all.size(); ++i) CHECK(int(shot.pixels[(300 * 1280 + i * 18 + 5) * 4]) == int(10 + i * 3));
  const int age = painter.age;
  CHECK(draw());
  CHECK(painter.age == age);
}

TEST_CASE("fills, clips, zooms and tints show the right colours in the right places") {
  Display display(1280, 720, Painter::Target::offscreen);
  Painter& painter = display.painter;
  painter.begin();
  // Clip, zoom and the other settings hold for all that is drawn later, so this state is put back
  // between the parts.
  const Painter::State before = painter.now;
  painter.fill({0, 0, 100, 100}, 0xFF0000);
  painter.clip({200, 0, 50, 100});
  painter.fill({150, 0, 200, 100}, 0x00FF00);
  // Turned about its centre, it would reach from y 110 to 310. The black pixel at 250,150 shows
  // that the clip holds for turned pictures too.
  painter.draw(painter.white, {150, 200, 200, 20}, 0x0000FF, 0x0000FF, 1.5707963f);  // turned upright, below the clip: invisible
  painter.now = before;
  painter.zoom(.5f, {640, 360});
  // Shrinks to x 320 to 960 and y 180 to 540. The parts that follow are drawn on this blue.
  painter.fill({0, 0, 1280, 720}, 0x0000FF);
  painter.now = before;
  painter.now.tint = Colour(0xFFFFFF, .5f);
  painter.fill({600, 300, 50, 50}, 0xFFFFFF);
  painter.now = before;
  painter.now.add = true;
  painter.fill({700, 300, 50, 50}, 0x404000);
  painter.now = before;
  painter.now.grey = true;
  // Red has a weight of .3 in the grey: .3 × 255 is about 77, or 0x4D.
  painter.fill({800, 300, 50, 50}, 0xFF0000);
  painter.now.add = true;
  // Green has a weight of .59, which gives 150. Where it overlaps the grey, 77 + 150 = 227, or
  // 0xE3; beyond x 850 it is added to the blue.
  painter.fill({820, 300, 50, 50}, 0x00FF00);
  painter.now = before;
  painter.now.light = 0x808080;
  painter.fill({900, 300, 50, 50}, 0x000000);
  CHECK(painter.end());
  CHECK(painter.last.calls == 2);  // grey and lit parts need a call of their own
  const Bitmap shot = painter.shot();
  const auto at = [&](int x, int y) {
    const uint8_t* pixel = &shot.pixels[size_t(y * shot.w + x) * 4];
    return write(Colour(uint32_t(pixel[0] << 16 | pixel[1] << 8 | pixel[2]))).str();
  };
  struct {
    int x, y;
    const char* colour;
  } cases[] = {{0, 0, "#FF0000"},     {99, 99, "#FF0000"},   {100, 50, "#000000"},  {199, 50, "#000000"},  {200, 50, "#00FF00"},
               {249, 50, "#00FF00"},  {250, 50, "#000000"},  {250, 150, "#000000"}, {319, 360, "#000000"}, {320, 360, "#0000FF"},
               {959, 539, "#0000FF"}, {610, 310, "#8080FF"}, {710, 310, "#4040FF"}, {810, 310, "#4D4D4D"}, {840, 310, "#E3E3E3"},
               {860, 310, "#9696FF"}, {910, 310, "#808080"}};
  for (const auto& each : cases) {
    INFO(each.x << "," << each.y);
    CHECK(at(each.x, each.y) == each.colour);
  }
}

TEST_CASE("whatever a picture covers completely isn't drawn") {
  Painter painter(1280, 720, Painter::Target::offscreen);
  const Sprite picture = painter.add({2, 1, {10, 20, 30, 255, 10, 20, 30, 255}});
  const Sprite hole = painter.add({2, 1, {10, 20, 30, 255, 0, 0, 0, 0}});
  const Rect all{0, 0, 1280, 720};
  // The number counts the quads drawn: 1 if the picture made both fills needless, 3 if they stay.
  // Grey changes the colours of a picture but hides as much, while anything see-through, added,
  // turned or clipped keeps the fills.
  const std::pair<std::function<void()>, int> cases[] = {{[&] { painter.draw(picture, all); }, 1},
                                                         {[&] { painter.now.grey = true, painter.draw(picture, all); }, 1},
                                                         {[&] {
                                                            painter.clip({0, 100, 1280, 620});
                                                            painter.draw(picture, all);
                                                          },
                                                          3},
                                                         {[&] {
                                                            // The free column isn't over a fill, but only a
                                                            // picture that covers the whole screen counts.
                                                            painter.draw(picture, {0, 0, 1279, 720});
                                                          },
                                                          3},
                                                         {[&] { painter.draw(picture, all, Colour(0xFFFFFF, .9f)); }, 3},
                                                         {[&] { painter.draw(picture, all, 0xFFFFFF, Colour(0xFFFFFF, .9f)); }, 3},
                                                         {[&] { painter.now.tint = Colour(0xFFFFFF, .9f), painter.draw(picture, all); }, 3},
                                                         {[&] { painter.now.add = true, painter.draw(picture, all); }, 3},
                                                         {[&] { painter.draw(picture, all, {}, {}, .1f); }, 3},
                                                         {[&] { painter.draw(hole, all); }, 3}};
  for (size_t i = 0; i < std::size(cases); ++i) {
    INFO("case ", i);
    // No case puts painter.now back, so each starts from what begin() leaves.
    painter.begin();
    painter.fill({0, 0, 100, 100}, 0xFF0000);
    painter.fill({50, 0, 100, 100}, 0x00FF00);
    cases[i].first();
    CHECK(painter.end());
    CHECK(painter.last.quads == cases[i].second);
  }
}

TEST_CASE("the screen has the right size in units in any window") {
  Painter painter(1280, 720, Painter::Target::none);
  // A unit is the smaller of w / 1280 and h / 720 pixels. The longer side then gets more units, up
  // to 1560 by 720 or 1280 by 960, and the rest is split evenly. A window of 4000 by 1440 has 2000
  // units across, 440 too many, so the screen starts 220 from its left.
  struct {
    int w, h;
    Vec2 units;
    float unit;
    Vec2 corner;
  } cases[] = {{1280, 720, {1280, 720}, 1, {0, 0}},     {2560, 1440, {1280, 720}, 2, {0, 0}}, {3120, 1440, {1560, 720}, 2, {0, 0}},
               {4000, 1440, {1560, 720}, 2, {-220, 0}}, {1280, 900, {1280, 900}, 1, {0, 0}},  {2560, 1920, {1280, 960}, 2, {0, 0}},
               {1280, 1200, {1280, 960}, 1, {0, -120}}};
  for (const auto& each : cases) {
    painter.resize(each.w, each.h);
    CHECK(painter.screen == each.units);
    CHECK(painter.unit == each.unit);
    CHECK(painter.fromWindow({0, 0}) == each.corner);
  }
  painter.detail(.5f);  // fewer pixels, but the same places for touches
  CHECK(painter.screen == Vec2{1280, 960});
  CHECK(painter.unit == .5f);
  CHECK(painter.fromWindow({0, 0}) == Vec2{0, -120});
  const Kept kept{windowMargins};
  // Of 1200 rows, 40 and 200 are taken and 960 are left. The screen now starts right below the
  // upper bar, not 120 down as before.
  windowMargins = {40, 200, 0};  // the system's own bars
  painter.adapt(0);
  CHECK(painter.screen == Vec2{1280, 960});
  CHECK(painter.fromWindow({0, 0}) == Vec2{0, -40});
  painter.detail(1);
  painter.resize(1280, 720);
  windowMargins = {0, 0, 90};  // a notch: the screen gets more units, so that pages have room beside it
  painter.adapt(0);
  CHECK(painter.screen.x == doctest::Approx(1400));
  CHECK(painter.fromWindow({0, 0}) == Vec2());
}

TEST_CASE("pictures are read and written, and broken files give none") {
  Bitmap half{2, 1, {100, 50, 0, 128, 255, 255, 255, 255}};
  const std::string png = encodePng(half);
  CHECK(decode(png).pixels == half.pixels);
  CHECK_FALSE(decode(png.substr(0, png.size() / 2)));
  for (const char* text : {"", "GIF89a", "\x89PNG\r\n\x1a\n", "\xFF\xD8\xFF\xE0"}) CHECK_FALSE(decode(text));
  // Ten times as large, the ends of the first row must still have the reds of their own pixels,
  // 100 and 255.
  const Bitmap large = resample(half, {0, 0, 2, 1}, 20, 10);
  CHECK(int(large.pixels[0]) == doctest::Approx(100).epsilon(.1));
  CHECK(int(large.pixels[19 * 4]) == 255);
}

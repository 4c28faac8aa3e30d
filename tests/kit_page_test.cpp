// The kit on one page, to be held against the look: KIT_PAGE=kit.png ./test -tc='*kit page*'

#include <doctest/doctest.h>

#include <cstdlib>

#include "engine/draw/display.h"
#include "engine/io/files.h"

static constexpr uint32_t night = 0x0B1116, ground = 0x141C23, vellum = 0xF3E9D2, ash = 0xAEB8B8, brass = 0xD9AC55;

// Draws the page straight through the display's painter and keeps nothing of its own, so it can be
// made anew for each round. Both references point into the display, which must outlive it. Later
// drawing covers earlier drawing, so the order of calls inside the helpers is the order of layers.
struct KitPage {
  Display& on;
  Painter& painter = on.painter;

  // across places the words in the rectangle: 0 at the left edge, .5 in the middle, 1 at the right
  // edge. Vertically they are centred.
  void text(const char* words, Rect at, Look look, float across = 0) { on.texts.draw(on.texts.fit(words, look, at.w, 1), at, across, .5f); }
  void caption(const char* words, float x, float y) { text(words, {x, y, 600, 26}, {.size = 20, .line = 26, .colour = ash}); }
  void kit(const char* name, Rect at, Colour colour = {}) { painter.nine(on.pictures.kit(name), at, colour, colour); }
  void symbol(const char* name, Rect at, Colour top = 0xFFF0CC, Colour bottom = brass) {
    const Sprite sprite = on.pictures.symbol(name, at.w);
    // The same picture in dark, 2 lower, serves as a shadow and so has to come first.
    painter.draw(sprite, {at.x, at.y + 2, at.w, at.h}, Colour(night, .75f));
    painter.draw(sprite, at, top, bottom);
  }
  // right and top name the corner of the thing being marked. The plain dot reaches 6 beyond the
  // right edge, the wider pill with a count 8; both start 8 above the top.
  void dot(float right, float top, const char* count = "") {
    const bool plain = !*count;
    const Rect at{right - (plain ? 18.f : 22.f), top - 8, plain ? 24.f : 30.f, plain ? 24.f : 28.f};
    kit(plain ? "dot" : "pill", at);
    text(count, {at.x, at.y - 1, at.w, at.h}, {.face = Face::heavy, .size = 20, .line = 28, .colour = 0xFFFFFF}, .5f);
  }
  void stars(int count, float middle, float y, float size) {
    // Neighbouring stars overlap by .16 of their size. Three stars of size 18 are 15.12 apart and
    // 48.24 wide together, so the first starts 24.12 left of the middle. A count of 0 draws
    // nothing.
    const float step = size * .84f, left = middle - (step * float(count) + size * .16f) / 2;
    for (int i = 0; i < count; ++i) kit("star", {left + step * float(i), y, size, size});
  }

  void button(const char* words, const char* kind, Rect at, bool pressed = false) {
    // Shift and tint apply to whatever is drawn until the state is put back at the end; without
    // that, one pressed button would move and darken the rest of the page.
    const Painter::State before = painter.now;
    if (pressed) painter.now.move.y += 2, painter.now.tint = 0xD1D1D1;
    // As a std::string the kind is compared by its letters; == on two char pointers would compare
    // addresses.
    const std::string texture = kind;
    kit(kind, at);
    Look look{.face = Face::title, .size = at.h < 60 ? 24.f : 28.f, .drop = 2, .edge = night};
    if (texture == "btn-gold") look.colour = 0x3A2408, look.edge = 0xFCE9B8, look.drop = 1;
    if (texture == "btn-red") look.colour = 0xFFEBDC, look.edge = 0x3A0D0D;
    if (texture == "btn-off") look.colour = 0x7C8A91, look.drop = 0;
    // The box is 5 less high than the button, which lifts the centred words by 2.5.
    text(words, {at.x, at.y, at.w, at.h - 5}, look, .5f);
    painter.now = before;
  }

  void base(Rect at, Colour line) { painter.nine(on.pictures.kit("cell-fill"), at.in(2), mix(line, night, .74f), mix(line, night, .42f)); }
  void cell(const char* item, Colour line, float x, const char* count, int starred = 0, const char* state = "") {
    const Rect at{x, 146, 88, 88};
    const std::string now = state;
    const Painter::State before = painter.now;
    // Bare cells have no item: they get the plain field instead of a coloured base, no frame, and
    // a symbol in place of the picture.
    const bool bare = now == "locked" || now == "empty";
    if (bare) kit("field", at);
    else base(at, line);
    // 102 of 255 is .4. The tint fades just the picture and is put back before the frame is drawn,
    // which gets its own .4 below; otherwise the frame would be faded twice.
    if (now == "none") painter.now.tint.a = 102;
    const Sprite picture = bare ? Sprite() : on.pictures.picture(item, at.w * .74f, at.h * .74f);
    // .13 + .74 + .13 fill the width, so the picture is centred across. At the top .11 is left and
    // at the bottom .15, so it sits a little high, towards the side away from the count.
    painter.draw(picture, {at.x + at.w * .13f, at.y + at.h * .11f, at.w * .74f, at.h * .74f});
    painter.now = before;
    if (now == "taken") painter.fill(at.in(3), Colour(night, .66f)), symbol("check-mark", at.in(21), 0xDDF7C8, 0x83C463);
    if (now == "locked") symbol("padlock", at.in(26), 0x7E8C93, 0x5B6971);
    if (now == "empty") symbol("boots", at.in(24), 0x4A5A64, 0x3A4852);
    if (!bare) kit("cell-line", at, now == "none" ? line.at(.4f) : line);
    stars(starred, at.middle().x, at.bottom() - 24, 18);
    text(count, {at.x, at.bottom() - 30, at.w - 9, 24}, {.face = Face::heavy, .size = 20, .line = 24, .outline = 2}, 1);
    if (now == "chosen") kit("sel", at);
    if (now == "new") dot(at.right(), at.y);
  }

  void card(const char* portrait, const char* name, const char* level, const char* role, Colour line, Colour nameColour, int starred,
            float x, const char* state) {
    const Rect at{x, 280, 144, 184};
    const std::string now = state;
    base(at, line);
    // Only the portrait is darkened: the tint is cleared right after it, so name, stars and frame
    // of a locked hero stay bright.
    if (now == "locked") painter.now.tint = 0x4D4D4D;
    // Portrait and name strip meet exactly: 4 above plus 138 of portrait make 142, and the strip
    // starts 42 above the bottom of 184.
    painter.draw(on.pictures.bust(portrait, at.w - 8, at.h - 46, .6f, .34f), {at.x + 4, at.y + 4, at.w - 8, at.h - 46});
    painter.now.tint = {};
    painter.fill({at.x + 4, at.bottom() - 42, at.w - 8, 38}, Colour(night, .86f));
    stars(starred, at.middle().x, at.bottom() - 51, 22);
    kit("cell-line", at, line);
    kit("badge", {at.x - 4, at.y - 6, 34, 37});
    text(level, {at.x - 4, at.y - 4, 34, 26}, {.face = Face::heavy, .size = 20, .line = 24, .colour = 0xFFF3D6}, .5f);
    symbol(role, {at.right() - 32, at.y + 6, 26, 26});
    text(name, {at.x, at.bottom() - 38, at.w, 28}, {.face = Face::title, .size = 20, .line = 28, .colour = nameColour}, .5f);
    if (now == "locked") symbol("padlock", {at.x + 48, at.y + 48, 48, 48}, 0xFFFFFF, 0xE3E8E6);
    if (now == "chosen") kit("sel", at);
    if (now == "new") dot(at.right(), at.y);
  }

  void row(const char* texture, const char* title, const char* second, float y) {
    kit(texture, {510, y, 320, 80});
    text(title, {526, y + 8, 290, 32}, {.face = Face::strong, .size = 26, .line = 32});
    text(second, {526, y + 44, 290, 28}, {.size = 22, .line = 28, .colour = ash});
  }
  void bar(const char* words, Colour colour, float part, float y) {
    // part runs from 0 to 1 and applies to the inside of the frame, 3 in from each side: .74 of
    // 314 is about 232.
    const Rect at{510, y, 320, 24}, full{at.x + 3, at.y + 3, (at.w - 6) * part, at.h - 6};
    kit("bar", at);
    // Two fills make the bar look round: the upper .45 runs from a lighter tone to the colour, the
    // lower .55 from the colour to a darker one. They share the colour where they meet, so no seam
    // shows.
    painter.fill({full.x, full.y, full.w, full.h * .45f}, mix(colour, 0xFFFFFF, .32f), colour);
    painter.fill({full.x, full.y + full.h * .45f, full.w, full.h * .55f}, colour, mix(colour, night, .28f));
    text(words, at, {.face = Face::heavy, .size = 20, .line = 24, .outline = 2}, .5f);
  }
  void shield(const char* name, const char* sign, Colour colour, float x) {
    kit("shield", {x, 508, 78, 85}, colour);
    kit("shield-rim", {x, 508, 78, 85});
    symbol(sign, {x + 19, 524, 40, 40});
    // The box for the name is 20 wider than the shield on both sides (78 + 40 = 118), so longer
    // names stay centred under it.
    text(name, {x - 20, 588, 118, 28}, {.face = Face::heavy, .size = 20, .line = 28, .outline = 3}, .5f);
  }

  // The places are fixed for a page of 1280 by 720. The ground is filled first because it would
  // cover anything drawn before it.
  void draw() {
    painter.fill({0, 0, painter.screen.x, 720}, ground);
    caption("Buttons: main, plain, danger, off, pressed, with count, small", 24, 8);
    button("Collect", "btn-gold", {24, 40, 168, 64});
    button("Cancel", "btn-plain", {204, 40, 168, 64});
    button("Leave", "btn-red", {384, 40, 168, 64});
    button("Promote", "btn-off", {564, 40, 168, 64});
    button("Collect", "btn-gold", {744, 40, 168, 64}, true);
    button("Summon", "btn-gold", {924, 40, 172, 64});
    dot(1096, 38, "3");
    button("Sort", "btn-plain-s", {1108, 40, 132, 52});

    caption("Cells: six qualities", 24, 114);
    // Cells are 88 wide and start 102 apart in this group, which leaves gaps of 14.
    cell("items/sword", 0xC3CCCE, 24, "12");
    cell("items/bow-crystal", 0x5CB35A, 126, "5");
    cell("items/potion-blue", 0x4597DF, 228, "40");
    cell("items/staff-magic", 0xA368E6, 330, "");
    cell("items/armor-golden", 0xEE9030, 432, "", 3);
    cell("items/flame-sword", 0xE3463A, 534, "", 4);
    caption("Chosen, new, taken, locked, empty, not owned", 654, 114);
    cell("items/sword-2", 0x4597DF, 654, "", 0, "chosen");
    cell("items/sword-2", 0x4597DF, 757, "", 0, "new");
    cell("items/chest", 0xEE9030, 860, "", 0, "taken");
    cell("", {}, 963, "", 0, "locked");
    cell("", {}, 1065, "", 0, "empty");
    cell("items/key", 0x5CB35A, 1168, "", 0, "none");

    caption("Hero card: new, chosen, locked", 24, 244);
    card("portraits/humans/ranger", "Rowena", "40", "wizard-staff", 0xA368E6, 0xC79BFA, 3, 24, "new");
    card("portraits/humans/knight", "Perrin", "22", "shield", 0x4597DF, 0x7CBEF5, 2, 183, "chosen");
    card("portraits/humans/heavy-infantry", "Wat", "1", "crossed-swords", 0x5CB35A, 0x86D077, 1, 342, "locked");
    caption("Row: normal, chosen", 510, 244);
    row("row", "Daily muster pay", "Quartermaster", 276);
    row("row-on", "Hollow Ford", "War Council", 366);
    caption("Bars", 510, 456);
    bar("Own health", 0x83C463, .74f, 486);
    bar("Enemy health", 0xE3463A, .42f, 518);
    bar("Progress", brass, .6f, 550);

    caption("Shield: a place. Seal: an event", 24, 478);
    shield("Heroes", "visored-helm", 0x3D6F9E, 18);
    shield("Forge", "anvil", 0xB67932, 117);
    shield("March", "catapult", 0xB23A30, 216);
    dot(94, 512, "2");
    kit("seal", {340, 526, 64, 64});
    symbol("siege-tower", {354, 540, 36, 36});
    text("Siege", {312, 580, 120, 26}, {.face = Face::heavy, .size = 18, .line = 26, .outline = 3}, .5f);
    text("02:14:09", {312, 602, 120, 26}, {.face = Face::heavy, .size = 20, .line = 26, .colour = 0xF6DA94, .outline = 3}, .5f);
    dot(404, 532);

    caption("Tabs: side, top", 862, 244);
    kit("tab-side", {862, 278, 200, 60});
    text("Knights", {882, 290, 160, 32}, {.face = Face::title, .size = 26, .line = 32, .drop = 2, .edge = 0x4A1010});
    // A tab that isn't chosen has no picture behind it, just words in ash; the same goes for
    // Skills below.
    text("Archers", {882, 362, 160, 32}, {.face = Face::title, .size = 26, .line = 32, .colour = ash, .drop = 2});
    dot(1030, 374, "2");
    kit("tab-top", {1096, 276, 144, 60});
    text("Stats", {1096, 284, 144, 32}, {.face = Face::title, .size = 24, .line = 32, .drop = 2, .edge = 0x4A1010}, .5f);
    text("Skills", {1096, 354, 144, 32}, {.face = Face::title, .size = 24, .line = 32, .colour = ash, .drop = 2}, .5f);
    kit("chip", {862, 418, 170, 44});
    painter.draw(on.pictures.picture("items/gold-coins-large", 32, 32), {870, 424, 32, 32});
    text("128.4K", {910, 422, 90, 32}, {.face = Face::heavy, .size = 24, .line = 32});
    text("+", {994, 420, 30, 32}, {.face = Face::heavy, .size = 30, .line = 32, .colour = 0xF6DA94}, .5f);
    kit("check", {1043, 420, 40, 40});
    kit("check-on", {1095, 420, 40, 40});
    kit("switch", {1147, 420, 76, 40});
    kit("field", {862, 476, 394, 52});
    text("Wardens", {878, 486, 300, 32}, {});
    text("7 / 24", {1040, 486, 200, 32}, {.size = 20, .line = 28, .colour = ash}, 1);
    kit("tip", {862, 540, 394, 52});
    text("Not enough gold", {862, 548, 394, 32}, {}, .5f);

    const uint32_t colours[] = {ground,   0x1E2930, 0x2A3841, 0x3D4D58, vellum,   ash,      brass,    0xA5332B,
                                0x83C463, 0xEC6A52, 0xC3CCCE, 0x5CB35A, 0x4597DF, 0xA368E6, 0xEE9030, 0xE3463A};
    // 16 colours at steps of 77.4 put the last field at 1185, so it ends at 1253, still on the
    // page.
    for (float x = 24; const uint32_t colour : colours) {
      painter.nine(on.pictures.kit("cell-fill"), {x, 656, 68, 30}, colour, colour);
      // The text of the colour is shown without its first character. The temporary string behind
      // c_str() lives until the end of this statement, so the call may read it.
      text(write(Colour(colour)).str().substr(1).c_str(), {x - 4, 684, 76, 26}, {.size = 20, .line = 26, .colour = ash}, .5f);
      x += 77.4f;
    }
  }
};

TEST_CASE("the kit page is drawn in one call") {
  usePictureFolder();
  Display display(1280, 720, Painter::Target::offscreen);
  // The page is drawn at least once and again from the start for as long as end() returns false;
  // the checks below look at the state after the last round.
  do {
    display.painter.begin();
    KitPage{display}.draw();
  } while (!display.painter.end());
  // A helper that makes the painter split its work into a second call breaks this check, even if
  // the page looks right.
  CHECK(display.painter.last.calls == 1);
  CHECK(display.painter.last.quads > 500);
  const Bitmap shot = display.painter.shot();
  REQUIRE(shot.w == 1280);
  // Without KIT_PAGE in the environment no picture is written, and the case consists of its checks
  // alone.
  if (const char* file = std::getenv("KIT_PAGE")) writeFile(file, encodePng(shot));
}

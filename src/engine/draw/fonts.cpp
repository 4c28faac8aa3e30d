/*
 * Chooses a font for a character, turns text into placed glyphs with HarfBuzz, and draws glyphs
 * with FreeType as masks in the painter's atlas. Fonts are opened when they are first needed, and
 * another one stands in for a missing file. A caller asks of() for the font, shape() for the
 * glyphs and letter() for each sprite. Both results are cached: shaped texts until they take too
 * much memory, letters until the painter's age changes.
 */
#include "engine/draw/fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H
#include <hb-ft.h>
#include <hb.h>

#include <cstring>
#include <stdexcept>
#include <unordered_map>

#include "engine/core/log.h"

// The files of Debian's packages. The first four are the faces, in the order of `Face`.
static constexpr const char* fontFiles[] = {"/usr/share/fonts/truetype/lato/Lato-Regular.ttf",
                                            "/usr/share/fonts/truetype/lato/Lato-Bold.ttf",
                                            "/usr/share/fonts/truetype/lato/Lato-Heavy.ttf",
                                            "/usr/share/fonts/truetype/vollkorn/Vollkorn-Bold.ttf",
                                            "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc",
                                            "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc",
                                            "/usr/share/fonts/truetype/tlwg/Loma.ttf",
                                            "/usr/share/fonts/truetype/tlwg/Loma-Bold.ttf"};
// Indices into fontFiles. The bold file follows the regular one, so adding 1 gives the bold font.
static constexpr int eastern = 4, thai = 6, fontCount = 8;
static constexpr const char* easternFamily = "Noto Sans CJK SC";  // the file holds several families

static constexpr size_t mostShapedBytes = 4 << 20;

struct Font {
  FT_Face face = nullptr;
  hb_font_t* shape = nullptr;  // in the font's own units, so one serves all sizes
  float em = 1, up = 0, down = 0;
  // Set before the file is opened, so that a missing font is searched for and logged once.
  bool tried = false;
};

struct Fonts::Deep {
  FT_Library library = nullptr;
  FT_Stroker stroker = nullptr;
  hb_buffer_t* buffer = hb_buffer_create();
  Font fonts[fontCount];
  std::unordered_map<uint64_t, Letter> letters;
  std::unordered_map<std::string, std::vector<Glyph>> shaped;
  size_t shapedBytes = 0;
  int age = 0;

  bool open(Font& font, int which);
  Font& get(int which);
  bool has(int which, uint32_t character) { return get(which).face && FT_Get_Char_Index(get(which).face, character); }
};

bool Fonts::Deep::open(Font& font, int which) {
  font.tried = true;
  const bool several = std::string_view(fontFiles[which]).ends_with(".ttc");
  // A collection is searched for the family by number. FT_New_Face fails after the last face,
  // which ends the loop. Other files give their first face.
  for (FT_Long number = 0; !font.face; ++number) {
    FT_Face face = nullptr;
    if (FT_New_Face(library, fontFiles[which], number, &face)) break;
    if (!several || !std::strcmp(face->family_name, easternFamily)) font.face = face;
    else FT_Done_Face(face);
  }
  if (!font.face) {
    logError(format("the font {0} is missing", fontFiles[which]));
    return false;
  }
  font.em = float(font.face->units_per_EM);
  // FreeType's own ascender differs between releases of Lato, and text would move up or down with it.
  const auto* measures = static_cast<const TT_OS2*>(FT_Get_Sfnt_Table(font.face, FT_SFNT_OS2));
  // Both become fractions of the font size. Descenders are negative in font files, so the sign is
  // turned: -200 of 1000 units gives a depth of 0.2.
  font.up = float(measures ? measures->sTypoAscender : font.face->ascender) / font.em;
  font.down = -float(measures ? measures->sTypoDescender : font.face->descender) / font.em;
  // HarfBuzz takes its own reference to the FreeType face, and hb_font_create one to the
  // hb_face_t. So ours to the latter can be given up at once.
  hb_face_t* face = hb_ft_face_create_referenced(font.face);
  font.shape = hb_font_create(face);
  hb_face_destroy(face);
  return true;
}

// Returns a font, and opens it when it is first needed. If it is missing, another one takes its place.
Font& Fonts::Deep::get(int which) {
  if (Font& font = fonts[which]; font.face || (!font.tried && open(font, which))) return font;
  // Takes the first font in the order of fontFiles that is open or can be opened. Callers
  // therefore get a font with a face, or an exception.
  for (int other = 0; other < fontCount; ++other)
    if (Font& font = fonts[other]; font.face || (!font.tried && open(font, other))) return font;
  throw std::runtime_error("no fonts: install the packages fonts-lato and fonts-vollkorn");
}

// Lets the static draw() find the fonts without an object. Without one, draw() answers true.
static Fonts* opened = nullptr;

Fonts::Fonts(Painter& painter) : deep(new Deep), painter(painter) {
  opened = this;
  FT_Init_FreeType(&deep->library);
  FT_Stroker_New(deep->library, &deep->stroker);
}

Fonts::~Fonts() {
  if (opened == this) opened = nullptr;
  // The order matters: the HarfBuzz font holds a reference to the face, and FT_Done_FreeType
  // destroys whatever still belongs to the library, so it comes last.
  for (const Font& font : deep->fonts) {
    if (font.shape) hb_font_destroy(font.shape);
    if (font.face) FT_Done_Face(font.face);
  }
  hb_buffer_destroy(deep->buffer);
  FT_Stroker_Done(deep->stroker);
  FT_Done_FreeType(deep->library);
  delete deep;
}

int Fonts::of(Face face) { return int(face); }

int Fonts::of(Face face, uint32_t c) {
  // Vollkorn's digits differ in height. So digits, and the signs that go with them, are drawn in Lato.
  if (face == Face::title && ((c >= '/' && c <= ':') || c == '%' || c == '+' || c == 0xD7 || c == 0x2212)) return int(Face::heavy);
  // Characters below 0x250 stay in the face's own font without a lookup. Others go to a substitute
  // if the own font lacks them: 0xE01 gives font 6 for Face::text and 7 for the other faces,
  // 0x4E00 gives 4 or 5.
  const int own = of(face);
  if (c < 0x250 || deep->has(own, c)) return own;
  return (c >= 0xE00 && c < 0xE80 ? thai : eastern) + (face != Face::text);
}

bool Fonts::draw(uint32_t character) { return !opened || opened->deep->has(opened->of(Face::text, character), character); }

float Fonts::up(int font) { return deep->get(font).up; }
float Fonts::down(int font) { return deep->get(font).down; }

// Keeps its results, because most texts are shaped again: for another width, in the next row, or when a screen opens again.
const std::vector<Fonts::Glyph>& Fonts::shape(int which, std::string_view text, const std::string& language) {
  // Asks for digits of equal width and equal height over the whole text, so that a changing number
  // keeps its width.
  static constexpr hb_feature_t digits[] = {{HB_TAG('t', 'n', 'u', 'm'), 1, 0, ~0u}, {HB_TAG('l', 'n', 'u', 'm'), 1, 0, ~0u}};
  // Emptied before the lookup, because the caller holds a reference into this map until the next
  // call.
  if (deep->shapedBytes > mostShapedBytes) {
    deep->shaped.clear();
    deep->shapedBytes = 0;
  }
  // The language is part of the key, since the same characters can have other glyphs in another
  // language. The font's index fits one character.
  const auto [found, fresh] = deep->shaped.try_emplace(std::string(1, char('0' + which)).append(language).append(1, ' ').append(text));
  std::vector<Glyph>& out = found->second;
  if (!fresh) return out;
  const Font& font = deep->get(which);
  hb_buffer_t* buffer = deep->buffer;
  hb_buffer_clear_contents(buffer);
  hb_buffer_add_utf8(buffer, text.data(), int(text.size()), 0, int(text.size()));
  hb_buffer_set_language(buffer, hb_language_from_string(language.data(), int(language.size())));
  hb_buffer_guess_segment_properties(buffer);
  // Comes after the guess, which would choose right to left for some scripts.
  hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
  hb_shape(font.shape, buffer, digits, 2);
  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
  const float em = 1 / font.em;
  out.reserve(count);
  // Converts font units to fractions of the font size: an advance of 500 in a font of 1000 units
  // becomes 0.5. As the buffer was filled with UTF-8, the cluster is a byte position in the text.
  for (unsigned i = 0; i < count; ++i)
    out.push_back({infos[i].codepoint, infos[i].cluster, float(places[i].x_advance) * em, float(places[i].x_offset) * em,
                   float(places[i].y_offset) * em});
  deep->shapedBytes += text.size() + count * sizeof(Glyph);
  return out;
}

const Fonts::Letter& Fonts::letter(int which, uint32_t glyph, const Form& form) {
  // The cached sprites lie in the atlas, and a new age means that it was emptied.
  if (deep->age != painter.age) {
    deep->letters.clear();
    deep->age = painter.age;
  }
  // Packs the glyph into bits 0 to 15, the font into 16 to 19, the shift into 20 and 21, the slant
  // into 22, the size from 24 and the outline from 44. `part` must be 0 to 3. Sizes are told apart
  // in quarters of a pixel: 24.1 and 24.2 both give 96 and share one letter.
  const uint64_t key = uint64_t(glyph & 0xFFFF) | uint64_t(which) << 16 | uint64_t(form.part) << 20 | uint64_t(form.slanted) << 22 |
                       uint64_t(form.pixels * 4) << 24 | uint64_t(form.edge * 8) << 44;
  const auto [found, fresh] = deep->letters.try_emplace(key);
  Letter& letter = found->second;
  // A glyph that failed stays in the cache as an empty letter, so it isn't tried again until the
  // age changes.
  if (!fresh) return letter;
  const FT_Face face = deep->get(which).face;
  FT_Glyph shape = nullptr;
  // Sizes are in 64ths of a point, and at 72 dpi a point is a pixel. The face serves all sizes, so
  // the size is set before each load.
  if (FT_Set_Char_Size(face, 0, FT_F26Dot6(form.pixels * 64), 72, 72) || FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP))
    return letter;
  if (form.slanted) {
    // In 16.16 numbers, 0x3333 is 0.2: a point 10 pixels above the base line moves 2 to the right.
    const FT_Matrix slant{0x10000, 0x3333, 0, 0x10000};
    FT_Outline_Transform(&face->glyph->outline, &slant);
  }
  if (FT_Get_Glyph(face->glyph, &shape)) return letter;
  if (form.edge > 0) {
    // The radius is in 64ths of a pixel. The outer border replaces the glyph, and is later filled,
    // so the result is a letter that has grown by `edge`.
    FT_Stroker_Set(deep->stroker, FT_Fixed(form.edge * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_StrokeBorder(&shape, deep->stroker, false, true);
  }
  // A quarter of a pixel is 16 of 64 units, so part 3 shifts by 48.
  FT_Vector shift{form.part * 16, 0};
  if (!FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, &shift, true)) {
    const auto drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
    const FT_Bitmap& bitmap = drawn->bitmap;
    std::vector<uint8_t> cover(size_t(bitmap.width) * bitmap.rows);
    // Copied row by row, because FreeType's rows can be longer than the picture is wide.
    for (size_t row = 0; row < bitmap.rows; ++row)
      std::memcpy(&cover[row * bitmap.width], bitmap.buffer + ptrdiff_t(row) * bitmap.pitch, bitmap.width);
    // FreeType measures `top` upwards from the base line, sprites are placed downwards, hence the
    // minus.
    letter = {painter.addMask(int(bitmap.width), int(bitmap.rows), cover.data()), int16_t(drawn->left), int16_t(-drawn->top)};
  }
  FT_Done_Glyph(shape);
  return letter;
}

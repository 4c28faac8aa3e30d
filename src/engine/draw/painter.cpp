/*
 * Collects textured rectangles for a frame, and draws them with OpenGL ES when they differ from
 * the last picture. Between begin() and end(), drawing methods append quads to `next`, grouped
 * into calls that share a texture, a program and a clip. end() sends them to the stage, an
 * off-screen texture, and present() copies the stage to the window. Sprites lie in the shared
 * atlas or in textures of their own. When the atlas is emptied, `age` rises and older sprites are
 * void.
 */
#include "engine/draw/painter.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>
#include <unordered_set>

#include "engine/core/text.h"
#include "engine/draw/atlas.h"
#include "engine/draw/margins.h"
#include "engine/draw/showing.h"

// One quad is one instance. Its four corners come from gl_VertexID: 0 to 3 give upper left, upper
// right, lower left and lower right. `turn` is in 1/10000 of a radian. OpenGL's y points upwards,
// so it is turned over at the end.
static const char* const vertexShader = R"(#version 300 es
layout(location=0) in vec4 rect;
layout(location=1) in vec4 texels;
layout(location=2) in vec4 top;
layout(location=3) in vec4 bottom;
layout(location=4) in vec4 more;  // page, turn, grey, add
layout(location=5) in vec4 lower;
layout(location=6) in vec4 light;  // alpha above 0: rect and lower hold the corners, two each
uniform vec2 screen;
out vec2 at;
out vec4 colour;
flat out vec3 kind, lit;
void main() {
  vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1), p = (corner - .5) * rect.zw;
  float turn = more.y / 10000., c = cos(turn), s = sin(turn);
  p = rect.xy + rect.zw * .5 + vec2(c * p.x - s * p.y, s * p.x + c * p.y);
  if (light.a > 0.) p = mix(mix(rect.xy, rect.zw, corner.x), mix(lower.xy, lower.zw, corner.x), corner.y);
  lit = light.rgb;
  gl_Position = vec4(p.x / screen.x * 2. - 1., 1. - p.y / screen.y * 2., 0, 1);
  at = mix(texels.xy, texels.zw, corner);
  colour = mix(top, bottom, corner.y);
  kind = more.xzw;
})";

// Three shader programs: `plain` draws nearly everything. `wide` reads all textures of an atlas that has grown. `rich` can also do `light`
// and `grey`. With `add`, a quad has colour but an alpha of 0: push() sets this alpha for `plain` and `wide`, and `rich` computes it.
static const char* const fragmentHead = R"(#version 300 es
precision mediump float;
precision mediump sampler2DArray;
in highp vec2 at;
in vec4 colour;
flat in vec3 kind, lit;
uniform sampler2DArray pages0, pages1, pages2, pages3;
out vec4 result;
)";

static const char* const plainShader = "void main() { result = texture(pages0, vec3(at, kind.x)) * colour; }";

// The shader below has these numbers written out: 8 pages in the first texture and 4 in each of
// the other three make 20. If the constants change, the limits in texel() have to follow.
static_assert(firstPages == 8 && morePages == 4 && mostAtlasPages == 20);
static const char* const texelOfAny = R"(
vec4 texel() {
  if (kind.x < 8.) return texture(pages0, vec3(at, kind.x));
  if (kind.x < 12.) return texture(pages1, vec3(at, kind.x - 8.));
  if (kind.x < 16.) return texture(pages2, vec3(at, kind.x - 12.));
  return texture(pages3, vec3(at, kind.x - 16.));
}
)";

static const char* const wideShader = "void main() { result = texel() * colour; }";

// `light` moves a colour towards its own alpha, which is white when colours are multiplied by
// alpha: with alpha 0.5 and full light, red 0.2 becomes 0.5. An alpha of 0 in the result makes the
// blending add the colour.
static const char* const richShader = R"(
void main() {
  vec4 c = texel() * colour;
  c.rgb += lit * (c.a - c.rgb);
  if (kind.y > 0.) c.rgb = vec3(dot(c.rgb, vec3(.3, .59, .11)));
  result = vec4(c.rgb, c.a * (1. - kind.z));
})";

// The driver reads this memory as it is, by the offsets in prepare(), and Frame compares it byte
// by byte. So a new field must leave no padding, and needs an entry there and an input in the
// vertex shader. For a quad by corners, x, y is the upper left corner and w, h the upper right
// one.
struct Quad {
  float x, y, w, h, u0, v0, u1, v1;
  Colour top, bottom;
  int16_t page = 0, turn = 0, grey = 0, add = 0;
  Vec2 lowerLeft = {}, lowerRight = {};
  Colour light = {};
};

struct Program {
  unsigned name = 0;
  int screenAt = 0;
};

struct Painter::Deep {
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  Program plain, wide, rich;
  unsigned vertices = 0, buffer = 0, stage = 0, stageTexture = 0, stageCopy = 0;
  int width = 0, height = 0;                                 // size of the stage, the texture that frames are drawn on
  int left = 0, top = 0, windowWidth = 0, windowHeight = 0;  // the stage's place in the window, and the window's size
  WindowMargins margins;
  float detail = 1, match = 0;
  Atlas atlas;
  struct Large {
    unsigned texture;
    int w, h;
    bool opaque = false;
  };
  std::vector<Large> large;
  std::unordered_set<uint64_t> opaque;  // opaque pictures in the atlas, by spotOf(): they hide everything behind them
  int frame = 0, emptied = 0;           // emptied: the frame in which the atlas was last emptied

  // Quads that the driver gets in one call: up to `end`, by one program, from the atlas or from one large picture. They are clipped to
  // `within`, if it is set.
  struct Call {
    size_t end = 0;
    // Index into Deep::large; -1 stands for the atlas.
    int large = -1;
    bool rich = false;
    Rect within = {};
    bool ofStage = false;  // its picture is everything drawn so far
    bool operator==(const Call&) const = default;
  };
  struct Frame {
    std::vector<Quad> quads;
    std::vector<Call> calls;
    bool operator==(const Frame& other) const {
      return calls == other.calls && quads.size() == other.quads.size() &&
             (quads.empty() || !std::memcmp(quads.data(), other.quads.data(), quads.size() * sizeof(Quad)));
    }
  };
  Frame next, drawn;  // if both are equal, nothing is drawn
  Call call;          // the call that is being filled
  bool stale = true;  // the stage doesn't show "drawn" any more
  bool isDue = true;  // the window doesn't show the stage's picture yet

  void open(int width, int height, Target target, const std::string& title);
  void prepare();
  void renew();
  void makeStage(int hadWidth, int hadHeight);
  bool refills() const;
  void close(Rect within = {});
  void send();
  void copyStage();
  void putStage(Rect pixels, Colour colour, const State& state);
  bool aim(const Sprite& sprite, const State& now, Vec2& texels);
  void push(const State& now, Quad quad, bool byCorners = false);
  void put(const State& now, const Sprite& sprite, Rect pixels, Colour top, Colour bottom, float turn = 0, bool flip = false);
};

// --- the graphics driver

static unsigned compile(unsigned program, unsigned kind, const std::vector<const char*>& parts) {
  const unsigned shader = glCreateShader(kind);
  glShaderSource(shader, int(parts.size()), parts.data(), nullptr);
  glCompileShader(shader);
  glAttachShader(program, shader);
  return shader;
}

// Links the shared vertex shader with the given fragment shader. A failed compilation shows up
// here as a failed link, and the message is the first log that isn't empty.
static Program link(const std::vector<const char*>& fragmentShader) {
  const unsigned program = glCreateProgram();
  const unsigned shaders[] = {compile(program, GL_VERTEX_SHADER, {vertexShader}), compile(program, GL_FRAGMENT_SHADER, fragmentShader)};
  glLinkProgram(program);
  int linked = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &linked);
  if (!linked) {
    char why[2000] = "";
    for (const unsigned shader : shaders)
      if (!*why) glGetShaderInfoLog(shader, sizeof why, nullptr, why);
    throw std::runtime_error(format("the graphics driver refuses the shader: {0}", why));
  }
  // They are attached to the program, so the driver keeps them as long as the program needs them.
  for (const unsigned shader : shaders) glDeleteShader(shader);
  // glUniform1i acts on the program in use. The texture units 0 to 3 are set once here and stay
  // with the program. `plain` lacks three of the names, and OpenGL ignores the location -1 that
  // they give.
  glUseProgram(program);
  for (int i = 0; const char* const pages : {"pages0", "pages1", "pages2", "pages3"})
    glUniform1i(glGetUniformLocation(program, pages), i++);
  return {program, glGetUniformLocation(program, "screen")};
}

void Painter::Deep::open(int width, int height, Target target, const std::string& title) {
  if (target == Target::offscreen) {
    // The override beats the environment variable for this start. After the start the hint is
    // reset, as it has been read by then.
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // Ctrl+C ends the program, as there is no window to close
  }
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());  // the desktop shows this as the name of the program that keeps the screen awake
  const int failed = SDL_InitSubSystem(SDL_INIT_VIDEO);
  SDL_ResetHint(SDL_HINT_VIDEODRIVER);
  const std::string_view driver = failed ? "" : SDL_GetCurrentVideoDriver();
  // SDL can fall back to its offscreen driver when no display exists. For a window that counts as
  // a failure, unless the environment names a driver.
  if (failed || (target == Target::window && driver == "offscreen" && !SDL_getenv("SDL_VIDEODRIVER")))  // this driver has no window
    throw std::runtime_error(format("there is no display to open a window on ({0})", failed ? SDL_GetError() : "no X11 or Wayland"));
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  // Keeps the window within the part of the first display that the desktop leaves free.
  if (SDL_Rect screen; driver != "offscreen" && SDL_GetDisplayUsableBounds(0, &screen) == 0) {
    width = std::min(width, screen.w);
    height = std::min(height, screen.h);
  }
  window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                            SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  context = window ? SDL_GL_CreateContext(window) : nullptr;
  if (!context) throw std::runtime_error(format("the graphics driver can't draw with OpenGL ES 3 ({0})", SDL_GetError()));
  // Makes SDL_GL_SwapWindow wait for the display's refresh where the driver supports it.
  SDL_GL_SetSwapInterval(1);

  prepare();
}

// Gives the driver the shaders and the layout of the quads.
void Painter::Deep::prepare() {
  plain = link({fragmentHead, plainShader});
  wide = link({fragmentHead, texelOfAny, wideShader});
  rich = link({fragmentHead, texelOfAny, richShader});
  glGenVertexArrays(1, &vertices);
  glBindVertexArray(vertices);
  glGenBuffers(1, &buffer);
  glBindBuffer(GL_ARRAY_BUFFER, buffer);
  struct Field {
    int count;
    unsigned type;
    bool share;
    size_t offset;
  };
  // In the order of the locations in the vertex shader. `share` turns bytes from 0 to 255 into 0
  // to 1. The four numbers from lowerLeft on include lowerRight, so the two must stay neighbours.
  const Field fields[] = {{4, GL_FLOAT, false, offsetof(Quad, x)},           {4, GL_FLOAT, false, offsetof(Quad, u0)},
                          {4, GL_UNSIGNED_BYTE, true, offsetof(Quad, top)},  {4, GL_UNSIGNED_BYTE, true, offsetof(Quad, bottom)},
                          {4, GL_SHORT, false, offsetof(Quad, page)},        {4, GL_FLOAT, false, offsetof(Quad, lowerLeft)},
                          {4, GL_UNSIGNED_BYTE, true, offsetof(Quad, light)}};
  for (unsigned at = 0; const Field& field : fields) {
    glEnableVertexAttribArray(at);
    // The data advances once per quad and not per vertex, so all four corners see the same quad.
    glVertexAttribDivisor(at, 1);
    glVertexAttribPointer(at++, field.count, field.type, field.share, sizeof(Quad), reinterpret_cast<void*>(field.offset));
  }
  glEnable(GL_BLEND);
  // Fits colours that are already multiplied by alpha. With an alpha of 0, a colour is added to
  // what is behind it.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
}

// Creates the stage in its new size, and copies the last picture to it, because the next one may take a while.
void Painter::Deep::makeStage(int hadWidth, int hadHeight) {
  const unsigned before = stage, textureBefore = stageTexture;
  // The copy has the old size. copyStage() makes a new one when it is next needed.
  glDeleteTextures(1, &stageCopy);
  stageCopy = 0;
  glGenFramebuffers(1, &stage);
  glGenTextures(1, &stageTexture);
  glBindTexture(GL_TEXTURE_2D, stageTexture);
  // This storage can't change its size later, so a new size needs a new texture.
  glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
  glBindFramebuffer(GL_FRAMEBUFFER, stage);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, stageTexture, 0);
  glBindTexture(GL_TEXTURE_2D, 0);
  stale = true;
  if (!before) return;
  // Binds the old stage for reading only. The new one stays bound for drawing, and receives the
  // old picture scaled to its size.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, before);
  glBlitFramebuffer(0, 0, hadWidth, hadHeight, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
  glDeleteFramebuffers(1, &before);
  glDeleteTextures(1, &textureBefore);
}

// --- window and atlas

Painter::Painter(int width, int height, Target target, const std::string& title) : target(target), deep(new Deep) {
  // The destructor doesn't run when a constructor throws, so what was opened so far has to be
  // closed here.
  try {
    if (target != Target::none) {
      deep->open(width, height, target, title);
      // The window may have more pixels than were asked for on a dense display, or fewer on a
      // small one.
      SDL_GL_GetDrawableSize(deep->window, &width, &height);
    }
    resize(width, height);
  } catch (...) {
    close();
    throw;
  }
}

Painter::~Painter() { close(); }

// Also called by the constructor after a failure, so context and window may be null. The textures
// go with the context.
void Painter::close() {
  if (deep->context) SDL_GL_DeleteContext(deep->context);
  if (deep->window) SDL_DestroyWindow(deep->window);
  if (target != Target::none) SDL_QuitSubSystem(SDL_INIT_VIDEO);
  delete deep;
}

// Packs page, x and y into one key. Masks have negative pages, which become large 16-bit numbers,
// so they don't meet the pictures of the same page.
static uint64_t spotOf(const Sprite& sprite) {
  return uint64_t(uint16_t(sprite.page)) << 32 | uint64_t(sprite.x) << 16 | uint64_t(sprite.y);
}

// Also called with the same size, if the window may have lost its picture, or the driver all its textures.
void Painter::resize(int width, int height) {
  // Keeps a tiny or minimised window from leading to sizes of 0 and divisions by them.
  width = std::max(width, 16);
  height = std::max(height, 9);
  const int room = std::max(height - deep->margins.above - deep->margins.below, 9);
  // The stage is at most 1560:720 wide and at most 960:1280 high; the rest of the window stays
  // empty around it. A window of 3000 x 1000 gives 2166 x 1000 with 417 pixels to the left, one of
  // 1000 x 2000 gives 1000 x 750.
  const int w = std::min(width, room * 1560 / 720), h = std::min(room, width * 960 / 1280);
  deep->left = (width - w) / 2;
  deep->top = deep->margins.above + (room - h) / 2;
  deep->windowWidth = width;
  deep->windowHeight = height;
  window = {float(w), float(h)};
  const int hadWidth = deep->width, hadHeight = deep->height;
  deep->width = toInt(std::round(window.x * deep->detail));
  deep->height = toInt(std::round(window.y * deep->detail));
  // A new context doesn't know the old framebuffer. renew() then sets the stage to 0, so the next
  // condition makes a new one even if the size is the same.
  const bool isLost = deep->stage && !glIsFramebuffer(deep->stage);
  if (isLost) deep->renew();
  if (deep->context && (!deep->stage || deep->width != hadWidth || deep->height != hadHeight)) deep->makeStage(hadWidth, hadHeight);
  deep->isDue = true;
  const float before = unit;
  // How much taller the picture is than 16:9. With 1280 x 960 pixels it is 1.33: match 0 gives a
  // screen of 1280 x 960 units, and match 1 one of 960 x 720. Wider pictures keep a height of 720.
  const float taller = float(deep->height) / 720 / (float(deep->width) / 1280);
  screen.y = 720 * std::pow(std::max(taller, 1.f), 1 - deep->match);
  // The part of the notch that reaches into the stage. The margin counts on both sides, as the
  // page stays in the middle.
  if (const int covered = deep->margins.beside - deep->left; covered > 0) {
    constexpr float page = 1232, mostMargin = 84;  // a page's width, and its largest distance from either side
    const float wide = std::min(page * window.x / std::max(window.x - 2 * float(covered), 1.f), page + 2 * mostMargin);
    // This height makes the screen `wide` units across. With 1280 x 720 pixels and 80 covered,
    // `wide` is 1232 * 1280 / 1120 = 1408, limited to 1400, and the height becomes 787.5.
    screen.y = std::min(960.f, std::max(screen.y, 720 * taller * wide / 1280));
  }
  unit = float(deep->height) / screen.y;
  screen.x = float(deep->width) / unit;
  if (age && unit == before && !isLost) return;  // all pictures still have the right size
  // Pictures take more room when a unit covers more pixels, by the square of it: 14 pages at unit
  // 1 or below, and the most, 20, at 1.2.
  deep->atlas.room = std::min(mostAtlasPages, int(std::ceil(14 * std::max(1.f, unit * unit))));
  deep->atlas.pages = 1;
  if (deep->context) deep->atlas.makePages();
  empty();
}

WindowMargins windowMargins;

void Painter::adapt(float match) {
  // The new margins are stored before resize() reads them. Both values are exchanged whatever the
  // other does, and without a change nothing else happens.
  const bool hasRoom = std::exchange(deep->margins, windowMargins) == windowMargins;
  if (std::exchange(deep->match, match) != match || !hasRoom) resize(deep->windowWidth, deep->windowHeight);
}

void Painter::detail(float part) {
  // The share of the window's resolution at which the stage is drawn. present() scales it up
  // again.
  part = std::clamp(part, .1f, 1.f);
  if (std::exchange(deep->detail, part) != part) resize(deep->windowWidth, deep->windowHeight);
}

// Sets the driver up again after it has lost everything. The old textures no longer exist, so nothing is deleted.
void Painter::Deep::renew() {
  context = SDL_GL_GetCurrentContext();
  // Zeros keep makeStage() from copying or deleting what belonged to the lost context.
  stage = stageTexture = stageCopy = 0;
  large.clear();
  atlas.forget();
  prepare();
}

// Empties the atlas. `age` changes, so everything that is still shown asks for its pictures and letters again.
void Painter::empty() {
  ++age;
  deep->atlas.empty();
  deep->opaque.clear();
  deep->emptied = deep->frame;
  for (const Deep::Large& each : deep->large)
    if (each.texture) glDeleteTextures(1, &each.texture);
  // Sprites with textures of their own are void from here on. aim() refuses their pages until new
  // pictures take the same numbers, so their owners have to watch `age`.
  deep->large.clear();
  deep->stale = true;
  const uint8_t solid[16] = {255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255, 255};
  white = addMask(4, 4, solid);
  // The inner 2 x 2 of the 4 x 4 pixels, so that smoothing at the edge reads white, too. Plain
  // areas are drawn from this sprite.
  white = {white.page, white.x + 1, white.y + 1, 2, 2};
  deep->opaque.insert(spotOf(white));
}

// The stage's place is subtracted first, then pixels become units: with a screen of 720 units on
// 1080 pixels, 300 pixels are 200 units. Points beside the stage give values outside the screen.
Vec2 Painter::fromWindow(Vec2 pixels) const { return (pixels - Vec2{float(deep->left), float(deep->top)}) * (screen.y / window.y); }

static bool isOpaque(const Bitmap& picture) {
  for (size_t i = 3; i < picture.pixels.size(); i += 4)
    if (picture.pixels[i] != 255) return false;
  return !picture.pixels.empty();
}

Sprite Painter::add(const Bitmap& picture) {
  const int w = picture.w, h = picture.h;
  if (w <= 0 || h <= 0) return {};
  const bool opaque = isOpaque(picture);
  if (w <= pageSize * 3 / 4 && h <= pageSize * 3 / 5) {
    // Two more pixels in each direction leave a border of one around the picture, and the sprite
    // begins inside it. A negative page means that no place was found.
    if (const Atlas::Spot spot = deep->atlas.place(w + 2, h + 2, deep->context); spot.page >= 0) {
      if (deep->context) deep->atlas.upload(spot, w, h, picture.pixels.data());
      const Sprite sprite{int16_t(spot.page), float(spot.x + 1), float(spot.y + 1), float(w), float(h)};
      if (opaque) deep->opaque.insert(spotOf(sprite));
      return sprite;
    }
  }
  // It is too large for the atlas, or the atlas is full: it gets a texture of its own.
  const Sprite own = addChanging(picture);
  // Without this check, a refused picture would change the entry of another one.
  if (own) deep->large.back().opaque = opaque;
  return own;
}

Sprite Painter::addChanging(const Bitmap& picture) {
  const int w = picture.w, h = picture.h;
  // Too many textures count like a full atlas: begin() then empties both, and the pictures that
  // are still in use are added again.
  if (deep->large.size() > 1000) {
    deep->atlas.full = true;
    return Sprite();
  }
  Deep::Large own{0, w, h};
  if (deep->context) {
    own.texture = makeTexture(GL_RGBA8, w, h);
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, 0, w, h, 1, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
  }
  deep->large.push_back(own);
  // The index in `large` is part of the sprite, so entries must not move while sprites refer to
  // them.
  return {int16_t(firstLarge + deep->large.size() - 1), 0, 0, float(w), float(h)};
}

void Painter::change(const Sprite& own, const Bitmap& picture) {
  // For sprites in the atlas the difference is negative, becomes a huge index and fails the check
  // below.
  const size_t index = size_t(own.page - firstLarge);
  if (!deep->context || index >= deep->large.size()) return;
  glBindTexture(GL_TEXTURE_2D_ARRAY, deep->large[index].texture);
  // Writes into the existing texture, so the new picture must not be larger than the one that the
  // sprite was added with.
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, 0, picture.w, picture.h, 1, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
  // The quads stay equal although the picture has changed, so comparing frames wouldn't notice it.
  deep->stale = true;
}

void Painter::forget(const Sprite& own) {
  const size_t index = size_t(own.page - firstLarge);
  if (!deep->context || index >= deep->large.size()) return;
  glDeleteTextures(1, &deep->large[index].texture);
  // The entry stays, because removing it would shift the pages of later sprites. The 0 tells
  // empty() that the texture is gone.
  deep->large[index].texture = 0;
}

Sprite Painter::addMask(int w, int h, const uint8_t* cover) {
  if (w <= 0 || h <= 0 || w > pageSize - 2 || h > pageSize - 2) return {};
  const Atlas::Spot spot = deep->atlas.place(w + 2, h + 2, deep->context);
  if (spot.page < 0) return {};
  if (deep->context) {  // white, multiplied by alpha
    std::vector<uint8_t> pixels(size_t(w) * size_t(h) * 4);
    // One value of `cover` fills four bytes, so an alpha of 128 becomes 128, 128, 128, 128. The
    // tint of a quad later gives the mask its colour.
    for (size_t i = 0; i < pixels.size(); ++i) pixels[i] = cover[i / 4];
    deep->atlas.upload(spot, w, h, pixels.data());
  }
  // A negative page marks a mask: page 0 becomes -1, page 3 becomes -4. push() turns it back.
  return {int16_t(-1 - spot.page), float(spot.x + 1), float(spot.y + 1), float(w), float(h)};
}

// --- a frame

// Returns whether the atlas is full and will be emptied before the next frame. If it was emptied within the last 30 frames, it also
// grows. At its largest size, it isn't emptied again until they are over.
bool Painter::Deep::refills() const { return atlas.full && (atlas.pages < mostAtlasPages || frame - emptied > 30); }

// Starts a frame with an empty list and a fresh state. The atlas is emptied here and not during a
// frame, because quads already collected would then point to the wrong pictures.
void Painter::begin() {
  if (deep->refills()) {
    Atlas& atlas = deep->atlas;
    if (deep->frame - deep->emptied <= 30 && atlas.pages < mostAtlasPages) {
      // The pages double up to the limit: 8, 16, 20.
      atlas.pages = atlas.room = std::min(mostAtlasPages, atlas.pages * 2);
      if (deep->context) atlas.makePages();
    }
    empty();
  }
  ++deep->frame;
  deep->next.quads.clear();
  deep->next.calls.clear();
  deep->call = {};
  now = {};
  now.clip = {0, 0, float(deep->width), float(deep->height)};
}

// Ends the current call at the last quad, clipped to `within`. A call without new quads isn't
// recorded. Its texture and program stay set for the quads that follow.
void Painter::Deep::close(Rect within) {
  call.end = next.quads.size();
  call.within = within;
  if (call.end > (next.calls.empty() ? 0 : next.calls.back().end)) next.calls.push_back(call);
}

// A texture can't be read while it is drawn on, so effects on the whole picture need this copy. It
// reads from the stage, which send() has bound. It has no alpha, which then reads as 1.
void Painter::Deep::copyStage() {
  if (stageCopy) glBindTexture(GL_TEXTURE_2D_ARRAY, stageCopy);
  else stageCopy = makeTexture(GL_RGB8, width, height);
  glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, 0, 0, 0, width, height);
}

void Painter::Deep::send() {
  glBindFramebuffer(GL_FRAMEBUFFER, stage);
  glViewport(0, 0, width, height);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  size_t from = 0;
  const Program* program = nullptr;
  for (const Call& call : next.calls) {
    // A large picture has one layer, on the first unit, so `plain` is enough for it even when the
    // atlas is wide.
    if (const Program* const now = call.rich ? &rich : call.large < 0 && atlas.isWide() ? &wide : &plain; now != program) {
      program = now;
      glUseProgram(now->name);
      // Set at each change of program, because every program has its own copy and the stage may
      // have a new size.
      glUniform2f(now->screenAt, float(width), float(height));
    }
    if (call.ofStage) copyStage();
    else if (call.large < 0) atlas.bind();
    else glBindTexture(GL_TEXTURE_2D_ARRAY, large[size_t(call.large)].texture);
    if (call.within.w > 0) {
      glEnable(GL_SCISSOR_TEST);
      // OpenGL counts from the bottom: on a stage of 720 pixels, a clip that ends at 100 begins at
      // 620.
      glScissor(int(call.within.x), height - int(call.within.bottom()), int(call.within.w), int(call.within.h));
    }
    // Uploads the quads of this call alone, as instanced drawing in OpenGL ES 3.0 begins at the
    // start of the buffer.
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr((call.end - from) * sizeof(Quad)), &next.quads[from], GL_STREAM_DRAW);
    glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, GLsizei(call.end - from));
    if (call.within.w > 0) glDisable(GL_SCISSOR_TEST);
    from = call.end;
  }
  glFlush();
}

bool Painter::end() {
  deep->close();
  last = {int(deep->next.calls.size()), int(deep->next.quads.size())};
  const bool stays = isStill || deep->next.quads.empty();  // nothing is drawn between two scenes, so the last picture stays
  // `stale` comes after the other conditions, so it stays set while the window is unseen and the
  // picture is drawn later. The frames are compared only if it wasn't set.
  if (deep->context && !unseen && !stays && (std::exchange(deep->stale, false) || !(deep->next == deep->drawn))) {
    deep->send();
    deep->isDue = true;
    // What was sent becomes the picture to compare with. The old lists are reused, and begin()
    // clears them.
    std::swap(deep->next, deep->drawn);
  }
  // False tells the caller that the atlas will be emptied, and that pictures may be absent from
  // this frame.
  return !deep->refills();
}

void Painter::present() {
  // `isDue` is taken back only when the picture is really shown. An unseen window gets it later.
  isFrameShown = target == Target::window && !unseen && std::exchange(deep->isDue, false);
  if (!isFrameShown) return;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, deep->stage);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  // Clears the parts of the window beside the stage, which the copy doesn't reach.
  glClear(GL_COLOR_BUFFER_BIT);
  // The distance from the window's lower edge, where OpenGL begins to count: with a height of
  // 1000, top 100 and a stage of 800, it is 100.
  const int w = int(window.x), h = int(window.y), bottom = deep->windowHeight - deep->top - h;
  glBlitFramebuffer(0, 0, deep->width, deep->height, deep->left, bottom, deep->left + w, bottom + h, GL_COLOR_BUFFER_BIT,
                    deep->width == w ? GL_NEAREST : GL_LINEAR);
  SDL_GL_SwapWindow(deep->window);
}

Bitmap Painter::shot() {
  if (!deep->context) return {};
  const size_t line = size_t(deep->width) * 4, high = size_t(deep->height);
  Bitmap out{deep->width, deep->height, std::vector<uint8_t>(line * high)};
  glFinish();  // some drivers would return an unfinished picture
  glBindFramebuffer(GL_READ_FRAMEBUFFER, deep->stage);
  glReadPixels(0, 0, deep->width, deep->height, GL_RGBA, GL_UNSIGNED_BYTE, out.pixels.data());
  // OpenGL returns the lowest row first, so rows are swapped from the outside to the middle. An
  // odd middle row stays.
  for (size_t y = 0; y < high / 2; ++y)
    std::swap_ranges(&out.pixels[y * line], &out.pixels[y * line] + line, &out.pixels[(high - 1 - y) * line]);
  // The stage's alpha is a by-product of blending, and the picture is meant to be opaque.
  for (size_t i = 3; i < out.pixels.size(); i += 4) out.pixels[i] = 255;
  return out;
}

// --- drawing

void Painter::zoom(float by, Vec2 around) {
  now.move = now.move + around * ((1 - by) * now.scale);
  now.scale *= by;
}

Rect Painter::toPixels(Rect units) const {  // rounds edges to whole pixels, so that neighbours meet
  const float k = unit * now.scale;
  const Vec2 move = now.move * unit;
  // Width and height are differences of rounded edges, not rounded themselves: from 0.4 to 1.6
  // pixels gives 0 to 2, and a neighbour that begins at 1.6 begins at 2, too.
  const float left = std::round(units.x * k + move.x), top = std::round(units.y * k + move.y);
  return {left, top, std::round(units.right() * k + move.x) - left, std::round(units.bottom() * k + move.y) - top};
}

bool Painter::seen(Rect units) const {
  const Rect left = toPixels(units).meet(now.clip);
  return left.w > 0 && left.h > 0;
}

Colour times(Colour colour, Colour tint) {
  // Treats 255 as 1 and rounds to the nearest, so a tint of 255 leaves a channel as it is.
  const auto by = [](int a, int b) { return uint8_t((a * b + 127) / 255); };
  colour.r = by(colour.r, tint.r);
  colour.g = by(colour.g, tint.g);
  colour.b = by(colour.b, tint.b);
  colour.a = by(colour.a, tint.a);
  return colour;
}

// The blending expects this form. With a white, opaque tint, red 200 at alpha 128 becomes 100.
static Colour ready(Colour colour, Colour tint) {  // tinted, and multiplied by alpha
  const Colour tinted = times(colour, tint);
  Colour cover;
  cover.r = cover.g = cover.b = tinted.a;
  return times(tinted, cover);
}

static bool isRich(const Painter::State& now) { return now.grey || now.light.r || now.light.g || now.light.b; }

// Prepares to draw the next quad from this sprite's texture. texels: receives the size of that texture. False: the sprite is gone.
bool Painter::Deep::aim(const Sprite& sprite, const State& now, Vec2& texels) {
  const int own = sprite.page - firstLarge;                   // below 0: the atlas
  if (own >= 0 && size_t(own) >= large.size()) return false;  // the sprite is from before the atlas was emptied
  texels = own < 0 ? Vec2{pageSize, pageSize} : Vec2{float(large[size_t(own)].w), float(large[size_t(own)].h)};
  const bool rich = isRich(now);
  // Another texture or program needs another call. All pages of the atlas count as -1 here, so
  // letters and pictures from it share a call.
  if (call.large != std::max(own, -1) || call.rich != rich) {
    close();
    call.large = std::max(own, -1);
    call.rich = rich;
  }
  return true;
}

// Completes a quad with the state's effects and appends it to the frame. aim() has to come first,
// as it sets the call that the quad belongs to.
void Painter::Deep::push(const State& now, Quad quad, bool byCorners) {
  quad.grey = now.grey;
  quad.add = now.add;
  quad.light = now.light;
  quad.light.a = byCorners ? 255 : 0;
  // `rich` still needs the alpha for its light, and removes it itself.
  if (now.add && !call.rich) quad.top.a = quad.bottom.a = 0;
  // A large picture's texture has a single layer, 0. Masks get back the page that addMask()
  // encoded.
  if (quad.page >= firstLarge) quad.page = 0;
  if (quad.page < 0) quad.page = int16_t(-1 - quad.page);
  next.quads.push_back(quad);
}

void Painter::Deep::put(const State& now, const Sprite& sprite, Rect at, Colour top, Colour bottom, float turn, bool flip) {
  const Rect& clip = now.clip;
  // Half the diagonal: a circle of this size around the middle contains the rectangle at every
  // angle.
  const float reach = turn == 0 ? 0 : std::hypot(at.w, at.h) / 2;
  const Rect bounds = turn == 0 ? at : Rect{at.middle().x - reach, at.middle().y - reach, reach * 2, reach * 2};
  if (!sprite || at.w <= 0 || at.h <= 0 || bounds.x >= clip.right() || bounds.y >= clip.bottom() || bounds.right() <= clip.x ||
      bounds.bottom() <= clip.y)
    return;

  Vec2 texels;
  // Also checks the page, so that the index into `large` below is valid.
  if (!aim(sprite, now, texels)) return;
  const auto [wide, high] = texels;
  top = ready(top, now.tint);
  bottom = ready(bottom, now.tint);
  const Rect screen{0, 0, float(width), float(height)};
  const bool hides = sprite.page < firstLarge ? opaque.contains(spotOf(sprite)) : large[size_t(sprite.page - firstLarge)].opaque;
  // If an opaque sprite covers the whole screen, what is behind it needn't be drawn.
  if (hides && !now.add && turn == 0 && top.a == 255 && bottom.a == 255 && at.meet(clip).meet(screen) == screen) {
    next.quads.clear();
    next.calls.clear();
  }
  float u0 = sprite.x, v0 = sprite.y, u1 = sprite.x + sprite.w, v1 = sprite.y + sprite.h;
  if (flip) std::swap(u0, u1);
  const bool crosses = bounds.x < clip.x || bounds.y < clip.y || bounds.right() > clip.right() || bounds.bottom() > clip.bottom();
  // Cuts an upright quad to the clip by hand, so that it needn't have a call of its own. With x 0,
  // width 100 and a clip from 25, `left` is 0.25, and a quarter of the texels goes, too. A flipped
  // sprite has a negative u, which works the same way.
  if (crosses && turn == 0) {
    const float left = std::max(0.f, clip.x - at.x) / at.w, right = std::max(0.f, at.right() - clip.right()) / at.w;
    const float above = std::max(0.f, clip.y - at.y) / at.h, below = std::max(0.f, at.bottom() - clip.bottom()) / at.h;
    const float u = u1 - u0, v = v1 - v0;
    u0 += u * left;
    u1 -= u * right;
    v0 += v * above;
    v1 -= v * below;
    // Both ends of the gradient are mixed from the old colours, and `top` is overwritten first.
    const Colour first = top;
    top = mix(first, bottom, above);
    bottom = mix(first, bottom, 1 - below);
    at = at.in(at.w * left, at.h * above, at.w * right, at.h * below);
  }
  // A turned quad can't be cut this way, so the driver clips it. At the edge of the stage nothing
  // is needed, as drawing ends there anyway.
  const bool scissors = crosses && turn != 0 && !(clip == screen);
  // Ends the call before, so that the clip doesn't reach the earlier quads. The second close()
  // applies it to this quad alone.
  if (scissors) close();
  // Brings the angle between -pi and pi, so at most 31416, which fits 16 bits. An angle of 7
  // becomes 0.7168 and is stored as 7168.
  const auto turned = int16_t(std::remainder(turn, 6.2831853f) * 10000);
  push(now, {at.x, at.y, at.w, at.h, u0 / wide, v0 / high, u1 / wide, v1 / high, top, bottom, sprite.page, turned});
  if (scissors) close(clip);
}

void Painter::draw(const Sprite& sprite, Rect at, Colour top, Colour bottom, float turn, bool flip) {
  deep->put(now, sprite, toPixels(at), top, bottom, turn, flip);
}
void Painter::letter(const Sprite& sprite, float x, float y, Colour colour) {
  // x and y are pixels on the stage and aren't rounded. The sprite already has the size of the
  // letter in pixels, so `unit` isn't applied.
  deep->put(now, sprite, {x, y, sprite.w * now.scale, sprite.h * now.scale}, colour, colour);
}
void Painter::stretch(const Sprite& sprite, Rect pixels, Colour colour, float turn, bool flip) {
  deep->put(now, sprite, pixels, colour, colour, turn, flip);
}

// The points are in the order upper left, upper right, lower left, lower right. They aren't
// rounded, and are clipped by the box around them.
void Painter::corners(const Sprite& sprite, const std::array<Vec2, 4>& at, Colour top, Colour bottom) {
  std::array<Vec2, 4> pixels;
  Vec2 least{1e9f, 1e9f}, most{-1e9f, -1e9f}, texels;
  for (size_t i = 0; i < 4; ++i) {
    const Vec2 one = pixels[i] = (at[i] * now.scale + now.move) * unit;
    least = {std::min(least.x, one.x), std::min(least.y, one.y)};
    most = {std::max(most.x, one.x), std::max(most.y, one.y)};
  }
  const Rect bounds{least.x, least.y, most.x - least.x, most.y - least.y}, left = bounds.meet(now.clip);
  if (!sprite || left.w <= 0 || left.h <= 0 || !deep->aim(sprite, now, texels)) return;
  // Less than half a pixel outside isn't worth a call of its own.
  const bool cut = left.w < bounds.w - .5f || left.h < bounds.h - .5f;
  const bool scissors = cut && !(now.clip == Rect{0, 0, float(deep->width), float(deep->height)});
  if (scissors) deep->close();
  const Rect part{sprite.x / texels.x, sprite.y / texels.y, sprite.w / texels.x, sprite.h / texels.y};
  deep->push(now,
             {pixels[0].x, pixels[0].y, pixels[1].x, pixels[1].y, part.x, part.y, part.right(), part.bottom(), ready(top, now.tint),
              ready(bottom, now.tint), sprite.page, 0, 0, 0, pixels[2], pixels[3]},
             true);
  if (scissors) deep->close(now.clip);
}

void Painter::Deep::putStage(Rect pixels, Colour colour, const State& state) {
  // v runs from 1 to 0, because row 0 of the stage's texture is at the bottom. The quad skips
  // put(), so clip and tint don't apply here.
  push(state, {pixels.x, pixels.y, pixels.w, pixels.h, 0, 1, 1, 0, colour, colour});
}

// Draws copies of the picture, each a little larger and fainter than the last, so that all are equally visible in the end.
void Painter::rush(Vec2 from, float part) {
  constexpr int copies = 6;
  // Ends the call so far, so that the copy contains what was drawn before. The copies share one
  // call and read the same unchanged picture.
  deep->close();
  deep->call.ofStage = true;
  deep->call.rich = false;
  for (int i = 1; i <= copies; ++i) {
    const float more = part * float(i) / copies;
    // Keeps the point `from` in place while the copy grows.
    const Vec2 corner = from * (-more * unit);
    // Copy i gets an alpha of 1 / (i + 1): after the first, both have 1/2; the second takes 1/3
    // and leaves 1/2 * 2/3 = 1/3 to each of the others. After six, all seven have 1/7.
    const Colour faint = ready(Colour().at(1.f / float(i + 1)), {});
    deep->putStage({corner.x, corner.y, float(deep->width) * (1 + more), float(deep->height) * (1 + more)}, faint, {});
  }
  deep->close();
  // aim() doesn't look at `ofStage`, so later quads would otherwise read the stage, too.
  deep->call = {};
}

// Draws the picture so far over itself with the current tint, light and grey, which changes
// everything behind at once.
void Painter::again() {
  deep->close();
  deep->call.ofStage = true;
  deep->call.rich = isRich(now);
  deep->putStage({0, 0, float(deep->width), float(deep->height)}, ready({}, now.tint), now);
  deep->close();
  deep->call = {};
}

void Painter::nine(const Patch& patch, Rect at, Colour top, Colour bottom) {
  const Sprite& whole = patch.sprite;
  if (!whole) return;
  // The negative insets enlarge the rectangle by what the picture has outside its frame, such as a
  // shadow.
  const Rect to = toPixels(at.in(-patch.outLeft, -patch.outTop, -patch.outRight, -patch.outBottom));
  if (to.w <= 0 || to.h <= 0) return;
  if (patch.tile) {
    const State before = now;
    // Cuts off the last tile where it goes beyond the rectangle. The state is restored afterwards.
    now.clip = now.clip.meet(to);
    // At least one pixel, or the loop might not end.
    const float step = std::max(1.f, whole.w * now.scale);
    for (float x = to.x; x < to.right(); x += step) deep->put(now, whole, {x, to.y, step, whole.h * now.scale}, top, bottom);
    now = before;
    return;
  }

  // The insets keep their size, unless the rectangle is smaller than both together.
  const float k = unit * now.scale, across = (patch.left + patch.right) * k, down = (patch.top + patch.bottom) * k;
  // With insets of 40 pixels together in a width of 30, both shrink to 0.75. The smaller factor
  // counts in both directions, so corners keep their shape.
  const float fit = k * std::min({1.f, across > 0 ? to.w / across : 1, down > 0 ? to.h / down : 1});
  const float x[] = {to.x, to.x + std::round(patch.left * fit), to.right() - std::round(patch.right * fit), to.right()};
  const float y[] = {to.y, to.y + std::round(patch.top * fit), to.bottom() - std::round(patch.bottom * fit), to.bottom()};
  // Texels per unit, as the sprite may have another resolution than the patch's measures.
  const float texelsX = whole.w / patch.size.x, texelsY = whole.h / patch.size.y;
  const float u[] = {0, patch.left * texelsX, whole.w - patch.right * texelsX, whole.w};
  const float v[] = {0, patch.top * texelsY, whole.h - patch.bottom * texelsY, whole.h};
  for (int row = 0; row < 3; ++row) {
    // Each row takes its share of the gradient, so the colours meet where the rows do.
    const Colour upper = mix(top, bottom, (y[row] - to.y) / to.h), lower = mix(top, bottom, (y[row + 1] - to.y) / to.h);
    for (int column = 0; column < 3; ++column) {
      Sprite part{whole.page, whole.x + u[column], whole.y + v[row], u[column + 1] - u[column], v[row + 1] - v[row]};
      // Stretched parts leave out half a texel at each cut, or they would mix in their neighbour's colour.
      if (column == 1 && part.w > 2) {
        part.x += .5f;
        part.w -= 1;
      }
      if (row == 1 && part.h > 2) {
        part.y += .5f;
        part.h -= 1;
      }
      // Neighbours use the same rounded edges, so no gap opens between them. put() skips parts
      // without width or height, such as those of an inset of 0.
      deep->put(now, part, {x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]}, upper, lower);
    }
  }
}

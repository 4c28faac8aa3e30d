#include "engine/draw/atlas.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cstring>
#include <utility>

unsigned makeTexture(unsigned format, int w, int h, int pages) {
  unsigned texture = 0;
  glGenTextures(1, &texture);
  glBindTexture(GL_TEXTURE_2D_ARRAY, texture);
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, format, w, h, pages);
  for (const unsigned size : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D_ARRAY, size, GL_LINEAR);
  for (const unsigned side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D_ARRAY, side, GL_CLAMP_TO_EDGE);
  return texture;
}

Atlas::Spot Atlas::place(int w, int h, bool drawn) {
  Spot spot = find(w, h);
  while (spot.page < 0 && pages < room) {
    grow(drawn);
    spot = find(w, h);
  }
  return spot;
}

// Finds a place on a shelf that is just high enough. If there is none, it begins a new shelf. If there is no room for one, it takes any
// shelf that is high enough.
Atlas::Spot Atlas::find(int w, int h) {
  Shelf* best = nullptr;
  const auto look = [&](int most) {
    for (Shelf& shelf : shelves)
      if (shelf.high >= h && shelf.high <= most && shelf.used + w <= pageSize && (!best || shelf.high < best->high)) best = &shelf;
  };
  look(h + h / 4 + 4);
  if (!best) {
    const int high = (h + 3) / 4 * 4;
    if (next + high > pageSize && page + 1 < pages) {
      ++page;
      next = 0;
    }
    if (next + high <= pageSize) {
      best = &shelves.emplace_back(Shelf{page, next, high, 0});
      next += high;
    } else look(pageSize);
  }
  if (!best) {
    full = true;
    return Spot();
  }
  best->used += w;
  return {best->page, best->used - w, best->y};
}

void Atlas::makePages() {
  glDeleteTextures(int(textures.size()), textures.data());
  textures = {makeTexture(GL_RGBA8, pageSize, pageSize, std::min(pages, firstPages))};
  for (int made = firstPages; made < pages; made += morePages) textures.push_back(makeTexture(GL_RGBA8, pageSize, pageSize, morePages));
}

void Atlas::bind() const {
  for (size_t i = textures.size(); i-- > 0;) {
    glActiveTexture(unsigned(GL_TEXTURE0 + i));
    glBindTexture(GL_TEXTURE_2D_ARRAY, textures[i]);
  }
}

// Adds pages. Everything in the atlas keeps its place. Drivers are slow at this, so the first call, early in the game, adds many together.
void Atlas::grow(bool drawn) {
  full = false;
  const int had = std::exchange(pages, pages < firstPages ? firstPages : pages + morePages);
  if (!drawn) return;
  if (had >= firstPages) return textures.push_back(makeTexture(GL_RGBA8, pageSize, pageSize, morePages));
  const std::vector<unsigned> before = std::exchange(textures, {});
  makePages();
  unsigned from = 0;
  glGenFramebuffers(1, &from);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
  for (int each = 0; each < had; ++each) {
    glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, before[0], 0, each);
    glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, each, 0, 0, pageSize, pageSize);
  }
  glDeleteFramebuffers(1, &from);
  glDeleteTextures(1, before.data());
}

// Copies a picture into the atlas, with its edge repeated as a border of one texel. If a picture is stretched or turned, its edge is mixed
// with the texels beside it. Without the border, these would belong to another picture.
void Atlas::upload(const Spot& spot, int w, int h, const uint8_t* from) {
  const size_t line = size_t(w) * 4;
  std::vector<uint8_t> all((line + 8) * size_t(h + 2));
  for (int y = 0; y < h + 2; ++y) {
    const uint8_t* row = from + size_t(std::clamp(y - 1, 0, h - 1)) * line;
    uint8_t* to = &all[(line + 8) * size_t(y)];
    std::memcpy(to, row, 4);
    std::memcpy(to + 4, row, line);
    std::memcpy(to + 4 + line, row + line - 4, 4);
  }
  const int which = spot.page < firstPages ? 0 : 1 + (spot.page - firstPages) / morePages;
  glBindTexture(GL_TEXTURE_2D_ARRAY, textures[size_t(which)]);
  glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, spot.x, spot.y, which ? (spot.page - firstPages) % morePages : spot.page, w + 2, h + 2, 1,
                  GL_RGBA, GL_UNSIGNED_BYTE, all.data());
}

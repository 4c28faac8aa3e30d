// The look of the game: all its colours, fonts and sizes.
#pragma once
#include "engine/draw/texts.h"

namespace theme {

inline constexpr uint32_t night = 0x0B1116, ground = 0x141C23, panel = 0x1E2930, row = 0x2A3841, edge = 0x3D4D58;
inline constexpr uint32_t vellum = 0xF3E9D2, ash = 0xAEB8B8, brass = 0xD9AC55, brassLight = 0xF6DA94, brassPale = 0xFFF0CC;
inline constexpr uint32_t cloth = 0xA5332B, good = 0x83C463, bad = 0xEC6A52, enemy = 0xE3463A;
inline constexpr uint32_t ink = 0x3A2A18, inkPale = 0x7A6240, off = 0x7C8A91, onGold = 0x3A2408, onRed = 0xFFEBDC, onCloth = 0xFFF3D6;

// Use these colours for quality only.
enum class Quality : uint8_t { white, green, blue, purple, orange, red, none };
// Both tables are indexed with the number of a Quality, so their order has to follow the enum; the
// seventh entry belongs to none.
inline constexpr uint32_t qualityLine[] = {0xC3CCCE, 0x5CB35A, 0x4597DF, 0xA368E6, 0xEE9030, 0xE3463A, 0x5E717D};
inline constexpr uint32_t qualityName[] = {0xE3E8E6, 0x86D077, 0x7CBEF5, 0xC79BFA, 0xFFB35C, 0xFF7F6C, 0xF3E9D2};
inline Colour lineOf(Quality quality) { return qualityLine[int(quality)]; }
inline Colour nameOf(Quality quality) { return qualityName[int(quality)]; }

constexpr Look text(float size = 24, float line = 32, uint32_t colour = vellum) { return {Face::text, size, line, colour}; }
constexpr Look strong(float size = 26, float line = 32, uint32_t colour = vellum) { return {Face::strong, size, line, colour}; }
constexpr Look number(float size = 26, float line = 32, uint32_t colour = vellum) { return {Face::heavy, size, line, colour}; }
// The parameter drop is a colour and ends up in the look's edge, while the look's own drop is the
// fixed 2. Setting that to 0 later, as flat() does, leaves the colour in place.
constexpr Look title(float size = 28, float line = 32, uint32_t colour = vellum, uint32_t drop = night) {
  return {Face::title, size, line, colour, 0, 2, drop};
}
// Replaces the edge colour by night, so a title's own drop colour is lost. The look comes by
// value, so the caller's stays as it was, and the calls can be nested, as in outlined(number(20,
// 24), 2).
constexpr Look outlined(Look look, float width) {  // width: 3 on pictures, 2 on bars and cells
  look.outline = width;
  look.drop = 0;
  look.edge = night;
  return look;
}
// Keeps an outline, if there is one, together with its colour.
constexpr Look flat(Look look) {
  look.drop = 0;
  return look;
}

inline constexpr float bar = 72, wall = 100, contentTop = 92, underTabs = 148, rowsEnd = 620, cellsEnd = 634;  // for a page height of 720
inline constexpr float panelsEnd = 608;

inline constexpr float pageTime = .18f, popupTime = .2f, closeTime = .12f;  // seconds

}  // namespace theme

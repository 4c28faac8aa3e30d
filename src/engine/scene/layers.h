// The 32 layers of objects: their names, and which layers' colliders touch each other. Both come from content/layers.yaml.
#pragma once
#include "engine/core/json.h"

// A bit for each layer. In documents a number, a name or a list of names.
struct LayerMask {
  int bits = 0;
  constexpr LayerMask(int bits = 0) : bits(bits) {}
  constexpr operator int() const { return bits; }
  constexpr bool has(int layer) const { return bits >> layer & 1; }
};
bool read(const Json& from, LayerMask& to);
inline Json write(const LayerMask& mask) { return mask.bits; }

namespace layers {
constexpr LayerMask all = -1;

void use(const Json& table);
int index(std::string_view name);                 // -1: there is none
bool read(const Json& nameOrNumber, int& layer);  // false: there is none, and `layer` stays as it was
LayerMask mask(std::string_view names);           // "Ground" or "Ground,Wall"
LayerMask touchedBy(int layer);
}  // namespace layers

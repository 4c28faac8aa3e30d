/*
 * Holds the names of the 32 layers and, for each, a bit mask of the layers that it touches. use()
 * fills both tables from JSON, names first because the touches refer to them.
 */
#include "engine/scene/layers.h"

#include <array>

#include "engine/core/log.h"

static std::array<std::string, 32> layerNames;
static std::array<int, 32> layerTouches;

void layers::use(const Json& table) {
  layerNames = {};
  layerTouches = {};
  // A number outside 0 to 31 makes at() throw; a negative one turns into a huge index.
  for (const auto& [name, number] : table["layers"].members()) layerNames.at(size_t(as<int>(number))) = name;
  for (const auto& [name, others] : table["touches"].members()) {
    const int one = index(name);
    LayerMask touched;
    if (one < 0 || !::read(others, touched)) {
      logError("what " + name + " touches names a layer that there isn't");
      continue;
    }
    layerTouches[size_t(one)] |= touched;
    // Touching is mutual: if layer 3 names 5, entry 5 also gets bit 3.
    for (int other = 0; other < 32; ++other)
      if (touched.has(other)) layerTouches[size_t(other)] |= 1 << one;
  }
}

int layers::index(std::string_view name) {
  // Unused numbers have empty names, so an empty name would find one of them.
  for (size_t i = 0; i < layerNames.size() && !name.empty(); ++i)
    if (layerNames[i] == name) return int(i);
  return -1;
}

bool layers::read(const Json& nameOrNumber, int& layer) {
  const int found = as<int>(nameOrNumber, index(nameOrNumber.str()));
  if (found < 0 || found > 31) return false;
  layer = found;
  return true;
}

LayerMask layers::mask(std::string_view names) {
  LayerMask found;
  if (!::read(Json(names), found)) logError("there is no layer " + std::string(names));
  return found;
}

LayerMask layers::touchedBy(int layer) { return layerTouches[size_t(layer & 31)]; }

bool read(const Json& from, LayerMask& to) {
  // A plain number is the mask itself: 8 means layer 3. Within a list, 8 means layer 8.
  if (from.plain() && read(from, to.bits)) return true;
  int bits = 0;
  for (const Json& name : pieces(from)) {
    int layer = 0;
    if (!layers::read(name, layer)) return false;
    bits |= 1 << layer;
  }
  to = bits;
  return true;
}

/*
 * Looks up an entry of a named list by number and turns it into a picture path or a colour.
 */
#include "ui/func/GameConstData.h"

#include <algorithm>

#include "engine/core/log.h"
#include "framework/GlobalData.h"

static Json gameConstant(std::string_view list, int index) {
  const Json names = packagedData("gameconstdata")[list];
  // A number outside the list takes the nearest end: with three names, 7 gives entry 2 and -1
  // gives entry 0.
  if (names.size()) return names[std::clamp(index, 0, int(names.size()) - 1)];
  logError("there is no list of pictures " + std::string(list));
  return {};
}

std::string GameConstData::picture(std::string_view list, int index) {
  const Json name = gameConstant(list, index);
  return name.isNull() ? "" : "symbols/" + name.text();
}

Colour GameConstData::colour(std::string_view list, int index) { return as<Colour>(gameConstant(list, index)); }

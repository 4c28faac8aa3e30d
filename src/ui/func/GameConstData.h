// Pictures for numbers, such as a career or a kind of attack. The lists are in content/gameconstdata.yaml.
//   setPicture(imgCareer, GameConstData::picture("cardCareer", row->career - 1));
#pragma once
#include <string>
#include <string_view>

#include "engine/core/math.h"

struct GameConstData {
  static std::string picture(std::string_view list, int index);  // beyond the end: the last one
  static Colour colour(std::string_view list, int index);
  static std::string GetPropertyIcon() { return picture("propertyImage", 0); }  // the same for all stats
};

// Pictures that stand for a number: a career, a kind of attack. The lists are in content/gameconstdata.yaml.
//   setPicture(imgCareer, GameConstData::picture("cardCareer", row->career - 1));
#pragma once
#include <string>
#include <string_view>

#include "engine/core/math.h"

struct GameConstData {
  static std::string picture(std::string_view list, int index);  // past the end the last one
  static Colour colour(std::string_view list, int index);
  static std::string GetPropertyIcon() { return picture("propertyImage", 0); }  // all stats share one
};

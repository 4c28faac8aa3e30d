// More small things of the kind of framework/Util.h.
#pragma once
#include "engine/core/describe.h"
#include "engine/core/log.h"
#include "engine/core/math.h"

namespace Util {
std::string DecodeUTF32(std::string_view text);  // \U0001F600 becomes its character
std::string CompressString(std::string_view text);
std::string DecompressString(std::string_view packed);
}  // namespace Util

Vec2 IntersectionRange(Vec2 range, Vec2 other);  // x: first index, y: the one after the last; returns the first common index and how many

// Records that are kept as JSON files.
Json jsonFile(const std::string& path);  // null when it can't be read
template <class T> Ref<T> LoadObjectFromJsonFile(const std::string& path) {
  const Json json = jsonFile(path);
  if (json.isObject()) return makeFrom<T>(json);
  logError("Cannot read data from " + path);
  return nullptr;
}
void saveJsonFile(const Json& json, const std::string& path);
template <class T> void SaveObjectToJsonFile(const Ref<T>& data, const std::string& path) {
  saveJsonFile(writeAll(*Described<T>::type, data.get()), path);
}

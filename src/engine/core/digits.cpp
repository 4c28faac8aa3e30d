/*
 * Parses text into a local value and assigns the caller's variable only once the whole text has
 * passed.
 */
#include "engine/core/digits.h"

#include <charconv>
#include <cmath>
#include <cstdlib>
#include <string>

template <class N> static bool readAll(std::string_view text, N& to) {
  N value{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  // For "12a" from_chars reports no error but stops at the a.
  if (error != std::errc() || end != text.data() + text.size()) return false;
  to = value;
  return true;
}
bool readNumber(std::string_view text, int64_t& to) { return readAll(text, to); }

bool readNumber(std::string_view text, double& to) {
  if (text.starts_with('+') || text.find_first_not_of("0123456789.eE+-") != text.npos) return false;  // refuses "inf" and "0x1F", too
#ifdef __cpp_lib_to_chars
  return readAll(text, to);
#else  // phones' standard library has from_chars only for whole numbers
  const std::string all(text);
  char* end;
  const double value = std::strtod(all.c_str(), &end);
  // Empty text also leaves end at the terminator, and 1e999 overflows to infinity, so *end catches
  // neither.
  if (all.empty() || *end || std::isinf(value)) return false;
  to = value;
  return true;
#endif
}

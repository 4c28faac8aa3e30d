// std::from_chars, also where the standard library reads no real numbers by it, as phones' does.
#pragma once
#include <charconv>
#include <cstdint>

std::from_chars_result fromChars(const char* from, const char* end, double& to);
inline std::from_chars_result fromChars(const char* from, const char* end, int64_t& to) { return std::from_chars(from, end, to); }

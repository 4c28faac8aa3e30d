// A number out of a text. False where not all of it is one: then `to` is as it was.
#pragma once
#include <cstdint>
#include <string_view>

bool readNumber(std::string_view text, int64_t& to);
bool readNumber(std::string_view text, double& to);

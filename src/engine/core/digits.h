// Reads a number from a text. False: the text isn't entirely a number, and `to` stays unchanged.
#pragma once
#include <cstdint>
#include <string_view>

bool readNumber(std::string_view text, int64_t& to);
bool readNumber(std::string_view text, double& to);

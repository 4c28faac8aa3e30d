// Rules for accounts. The forms check them, and the account service refuses anything else.
#pragma once
#include <string>

bool isEmail(const std::string& text);
inline constexpr int codeLength = 4, leastAccount = 4, leastPassword = 6;

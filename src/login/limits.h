// What an account may be called and how it is reached: the forms ask for it, and the account service refuses anything else.
#pragma once
#include <string>

bool isEmail(const std::string& text);
inline constexpr int codeLength = 4, leastAccount = 4, leastPassword = 6;

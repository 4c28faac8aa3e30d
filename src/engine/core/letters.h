// What readers see of a text that somebody has typed.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

bool isBlankLetter(uint32_t letter);        // a blank of any width, or a letter of none
std::string tidied(std::string_view text);  // in one line, without blanks around it and letters of no width
std::string readAs(std::string_view name);  // whom it means: blanks around it and capitals don't count
// Nobody tells them apart: nor do more blanks between words, or letters that look alike.
bool sameName(std::string_view a, std::string_view b);
bool namesLike(std::string_view name, std::string_view word);  // it holds the word so; a single sign, such as "|", only as itself
int widthOf(std::string_view text);                            // what isn't ASCII counts twice

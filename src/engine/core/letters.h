// Cleans and compares texts that players type, by what a reader sees.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

bool isBlankLetter(uint32_t letter);             // a space of any width, or a character without width
std::string tidied(std::string_view text);       // on one line, without invisible characters, and without spaces at its ends
std::string tidiedLower(std::string_view name);  // to find players by name
// True if readers would take the two names for the same. Capitals, extra spaces and letters that look alike make no difference.
bool sameName(std::string_view a, std::string_view b);
// True if the name contains the word, compared as in sameName(). But if the word is a single character, ASCII characters that look alike
// differ: "Bill" doesn't contain "|".
bool namesLike(std::string_view name, std::string_view word);
int widthOf(std::string_view text);  // ASCII characters except ? count 1, those above U+FFFF (most emoji) 4, all others 2

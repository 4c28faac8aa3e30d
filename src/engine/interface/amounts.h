// Whole amounts in a text, written as everywhere: "1180/12000" is "1,180/12,000". Dates, names with digits and markup stay.
#pragma once
#include <string>
#include <string_view>

std::string withSeparators(std::string_view text);

// Returns the text with separators in its numbers: "1180/12000" becomes "1,180/12,000". Dates, names with digits and markup don't change.
#pragma once
#include <string>
#include <string_view>

std::string withSeparators(std::string_view text);

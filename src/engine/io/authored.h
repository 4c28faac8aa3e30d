// Reads files that people write: CSV tables and YAML. Errors name the line.
#pragma once
#include <map>

#include "engine/core/json.h"

// Returns the files in a folder with this ending, then those in its subfolders, sorted by name. A missing folder has none.
std::vector<std::string> authoredFiles(const std::string& folder, std::string_view ending);
std::string stemOf(std::string_view file);  // "shops/base_item.csv" is "base_item"

struct CsvLine {
  int line;  // where it begins, counted from 1
  std::vector<std::string> cells;
};
std::vector<CsvLine> parseCsv(std::string_view text);  // empty lines left out; throws std::invalid_argument if a quote isn't closed

// Unquoted words become what they look like (12, 1.5, true, ~), quoted ones stay text. Throws std::invalid_argument, with the line. lines:
// receives the line of each value, such as "views.0.title" -> 12.
Json parseYaml(std::string_view text, std::map<std::string, int>* lines = nullptr);

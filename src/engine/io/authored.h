// Files that people write: tables for a spreadsheet, and YAML. What is wrong in them is told with its line.
#pragma once
#include <map>

#include "engine/core/json.h"

// The files with that ending in a folder, then those in its folders, each by name. None where there is no such folder.
std::vector<std::string> authoredFiles(const std::string& folder, std::string_view ending);
std::string stemOf(std::string_view file);  // "shops/base_item.csv" is "base_item"

struct CsvLine {
  int line;  // where it begins, counted from 1
  std::vector<std::string> cells;
};
std::vector<CsvLine> parseCsv(std::string_view text);  // empty lines left out; throws std::invalid_argument for an open quote

// Plain words are read as what they look like (12, 1.5, true, ~), quoted ones as text. Throws std::invalid_argument, with the line.
// lines: where everything stands, "views.0.title" -> 12.
Json parseYaml(std::string_view text, std::map<std::string, int>* lines = nullptr);

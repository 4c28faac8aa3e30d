// Reads the authors' files and keeps the lines, as every complaint names one.
#include <algorithm>
#include <filesystem>

#include "engine/io/files.h"
#include "tools/pack/pack.h"

int Csv::column(std::string_view name) const {
  const auto found = std::ranges::find(columns, name);
  return found == columns.end() ? -1 : int(found - columns.begin());
}

// Both readers say "line 12: what is wrong".
template <class Read> static void tellingLine(Content& content, const std::string& file, Read read) {
  try {
    read(readFile(content.options.content + "/" + file));
  } catch (const std::invalid_argument& problem) {
    const std::string all = problem.what();
    const size_t colon = all.find(": ");
    content.wrong(file, as<int>(Json(all.substr(5, colon - 5)), 1), all.substr(colon + 2));
  }
}

Csv Content::csv(const std::string& file) {
  Csv csv{file, {}, {}};
  tellingLine(*this, file, [&](const std::string& bytes) {
    for (CsvLine& row : parseCsv(bytes)) {
      if (csv.columns.empty()) csv.columns = row.cells;
      else if (row.cells.size() != csv.columns.size())
        wrong(file, row.line, format("{0} cells for {1} columns", row.cells.size(), csv.columns.size()));
      else csv.rows.push_back(std::move(row));
    }
  });
  return csv;
}

Yaml Content::yaml(const std::string& file) {
  Yaml yaml{file, {}, {}};
  tellingLine(*this, file, [&](const std::string& bytes) { yaml.json = parseYaml(bytes, &yaml.lines); });
  return yaml;
}

int Yaml::line(std::string place) const {
  for (;; place.resize(place.rfind('.') == std::string::npos ? 0 : place.rfind('.'))) {
    if (const auto found = lines.find(place); found != lines.end()) return found->second;
    if (place.empty()) return 1;
  }
}

std::vector<std::string> Content::files(const std::string& folder, const std::string& ending) {
  std::vector<std::string> all;
  if (!std::filesystem::is_directory(options.content + "/" + folder)) return all;
  for (const std::string& file : listFiles(options.content + "/" + folder, true))
    if (file.ends_with(ending)) all.push_back(folder.empty() ? file : folder + "/" + file);
  std::ranges::sort(all);
  return all;
}

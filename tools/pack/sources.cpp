// Reads tables and YAML files with their line numbers, for error messages.
#include <algorithm>

#include "engine/io/files.h"
#include "tools/pack/pack.h"

int Csv::column(std::string_view name) const {
  const auto found = std::ranges::find(columns, name);
  return found == columns.end() ? -1 : int(found - columns.begin());
}

std::string Csv::cell(const Row& row, std::string_view column) const {
  const int at = this->column(column);
  return at < 0 ? "" : row.cells[size_t(at)];
}

void Csv::append(const Csv& more) {
  if (file.empty()) return void(*this = more);
  for (const std::string& name : more.columns)
    if (column(name) < 0) columns.push_back(name);
  for (Row& row : rows) row.cells.resize(columns.size());
  for (const Row& row : more.rows) {
    Row& added = rows.emplace_back(CsvLine{row.line, std::vector<std::string>(columns.size())}, row.file);
    for (size_t i = 0; i < more.columns.size(); ++i) added.cells[size_t(column(more.columns[i]))] = row.cells[i];
  }
}

// Reports the errors of parseCsv() and parseYaml() with their line. Their messages have the form "line 12: what is wrong".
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
      else csv.rows.push_back({std::move(row), file});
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
  for (const std::string& file : authoredFiles(options.content + "/" + folder, ending))
    all.push_back(folder.empty() ? file : folder + "/" + file);
  return all;
}

/*
 * Turns text that people wrote into data in memory; both parsers take the text itself, so the
 * caller loads the file. parseCsv makes one pass over the characters and keeps its state in a few
 * locals. parseYaml lets yaml-cpp build a tree, which fromYaml walks recursively while plainWord
 * picks the type of unquoted scalars. Bad input ends in std::invalid_argument.
 */
#include "engine/io/authored.h"

#include <yaml-cpp/yaml.h>

#include <algorithm>
#include <filesystem>
#include <stdexcept>

#include "engine/core/digits.h"
#include "engine/io/files.h"

std::vector<CsvLine> parseCsv(std::string_view text) {
  if (text.starts_with("\xef\xbb\xbf")) text.remove_prefix(3);  // a byte order mark, which some spreadsheets write
  std::vector<CsvLine> all;
  // quotedFrom is both a flag and the line of the opening quote: 0 can mean "outside quotes"
  // because lines count from 1.
  int line = 1, quotedFrom = 0;
  bool begun = false;
  // Starts a row only once something needs a cell. An empty line therefore adds nothing, while a
  // lone comma gives two empty cells.
  const auto cell = [&]() -> std::string& {
    if (!begun) all.push_back({line, {""}});
    begun = true;
    return all.back().cells.back();
  };
  for (size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (c == '\n') ++line;
    if (quotedFrom) {
      if (c != '"') cell() += c;
      else if (i + 1 < text.size() && text[i + 1] == '"') cell() += text[++i];
      else quotedFrom = 0;
    } else if (c == '"') {
      cell();
      quotedFrom = line;
    } else if (c == ',') {
      cell();
      all.back().cells.emplace_back();
    } else if (c == '\n') begun = false;
    else if (c != '\r') cell() += c;
  }
  if (quotedFrom) throw std::invalid_argument("line " + ::text(quotedFrom) + ": a quote that never ends");
  return all;
}

static Json plainWord(const std::string& word) {
  if (word.empty() || word == "~" || word == "null") return {};
  if (word == "true" || word == "false") return word == "true";
  int64_t whole = 0;
  double real = 0;
  if (readNumber(word, whole)) return whole;
  if (readNumber(word, real)) return real;
  return word;
}

static Json fromYaml(const YAML::Node& node, const std::string& path, std::map<std::string, int>* lines) {
  if (lines) lines->emplace(path, node.Mark().line + 1);
  const auto below = [&](const std::string& name) { return path.empty() ? name : path + "." + name; };
  if (node.IsSequence()) {
    Json list = Json::list();
    for (size_t i = 0; i < node.size(); ++i) list.add(fromYaml(node[i], below(text(i)), lines));
    return list;
  }
  if (node.IsMap()) {
    std::vector<Json::Pair> members;
    for (const auto& pair : node) {
      const std::string key = pair.first.Scalar();
      for (const auto& [other, value] : members)
        if (other == key) throw std::invalid_argument("line " + text(pair.first.Mark().line + 1) + ": " + key + " stands here twice");
      members.emplace_back(key, fromYaml(pair.second, below(key), lines));
      if (lines) (*lines)[below(key)] = pair.first.Mark().line + 1;
    }
    return Json::members(std::move(members));
  }
  if (!node.IsScalar()) return {};
  // yaml-cpp tags a quoted scalar with "!", so "12" in quotes skips plainWord and stays text.
  return node.Tag() == "!" ? Json(node.Scalar()) : plainWord(node.Scalar());
}

Json parseYaml(std::string_view text, std::map<std::string, int>* lines) {
  try {
    return fromYaml(YAML::Load(std::string(text)), "", lines);
  } catch (const YAML::Exception& error) {
    throw std::invalid_argument("line " + ::text(error.mark.line + 1) + ": " + error.msg);
  }
}

std::vector<std::string> authoredFiles(const std::string& folder, std::string_view ending) {
  if (!std::filesystem::is_directory(folder)) return {};
  std::vector<std::string> all = listFiles(folder, true);
  std::erase_if(all, [&](const std::string& file) { return !file.ends_with(ending); });
  // false sorts before true, so "z.csv" comes before "a/b.csv".
  std::ranges::sort(all, {},
                    [](const std::string& file) { return std::pair(file.find('/') != std::string::npos, std::string_view(file)); });
  return all;
}

std::string stemOf(std::string_view file) { return std::filesystem::path(file).stem(); }

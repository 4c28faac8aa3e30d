// Finds columns that nothing reads, as filling them would do nothing. tables/unread.yaml lists those that may stay.
#include <algorithm>

#include "engine/core/describe.h"
#include "engine/core/text.h"
#include "engine/io/files.h"
#include "tools/pack/pack.h"

namespace {
using Words = std::set<std::string, std::less<>>;
bool isOfWord(char c) { return isalnum(uint8_t(c)) || c == '_'; }

template <class Visit> void eachWord(std::string_view text, Visit visit) {
  for (size_t at = 0, end; at < text.size(); at = end + 1) {
    for (end = at; end < text.size() && isOfWord(text[end]);) ++end;
    if (end > at) visit(text.substr(at, end - at), at);
  }
}

// Whether a line declares variables. "int id = 0, lv = first;" declares id and lv, and reads first. "return lv;" declares nothing.
bool isDeclaration(std::string_view line) {
  const size_t blank = line.find(' ');
  return line.ends_with(';') && line.find('(') == line.npos && blank != line.npos && isalpha(uint8_t(line[blank + 1])) &&
         !line.starts_with("return ") && !line.starts_with("else ");
}
bool isDeclared(std::string_view line, std::string_view word, size_t at) {
  const size_t before = line.find_last_not_of(' ', at - 1), after = line.find_first_not_of(' ', at + word.size());
  return at && (isOfWord(line[before]) || line[before] == '>' || line[before] == ',') &&
         std::string_view("=,;{").find(line[after]) != line.npos;
}

void addWords(const std::string& yaml, Words& words) {
  for (const std::string& line : splitAll(yaml, "\n"))
    eachWord(withoutComment(line, "#"), [&](std::string_view word, size_t) { words.emplace(word); });
}

// Collects the words of a source file. read: words that the code uses; named: those that it only declares or describes.
void addReadBy(const std::string& source, Words& read, Words& named) {
  bool describing = false;
  std::string line;
  for (const std::string& each : splitAll(source, "\n")) {
    line += trimmed(withoutComment(each, "//"));
    if (line.ends_with(',') && line.find('(') == line.npos) {  // the declaration continues
      line += ' ';
      continue;
    }
    describing |= line.starts_with("DESCRIBE");
    const bool declares = isDeclaration(line);
    eachWord(line, [&](std::string_view word, size_t at) {
      (describing || (declares && isDeclared(line, word, at)) ? named : read).emplace(word);
    });
    if (line.ends_with(");")) describing = false;
    line.clear();
  }
}

// Visits the keys of plain values: hp_10 in {"hp_10":5}, id and amount in {"1":[{"id":20001,"amount":3}]}.
template <class Visit> void eachKey(const Json& document, Visit visit) {
  for (const auto& [key, value] : document.members()) {
    if (value.plain() && !isWhole(key)) visit(key);
    for (const Json& item : value.items()) eachKey(item, visit);
  }
}

void checkDocuments(Content& content, const Csv& csv, const std::string& column, const Words& known) {
  for (const Csv::Row& row : csv.rows)
    for (const std::string& document : documentsIn(csv.cell(row, column)))
      eachKey(Json::parse(document), [&](const std::string& key) {
        if (!known.contains(key.substr(0, key.find_first_of("%_"))))
          content.wrong(row.file, row.line, column + ": nobody reads \"" + key + "\"");
      });
}
}  // namespace

std::string_view withoutComment(std::string_view line, std::string_view mark) {
  bool isQuoted = false;
  for (size_t i = 0; i < line.size(); ++i) {
    if (line[i] == '\\') ++i;
    else if (line[i] == '"' && line.substr(i ? i - 1 : 0, 3) != "'\"'") isQuoted = !isQuoted;
    else if (!isQuoted && line.substr(i).starts_with(mark) && (mark != "#" || !i || isspace(uint8_t(line[i - 1]))))
      return line.substr(0, i);
  }
  return line;
}

void Content::checkReaders() {
  if (options.sources.empty()) return;
  Words byCode, byRules, named;
  for (const std::string& folder : split(options.sources, ','))
    for (const std::string& file : listFiles(folder, true)) addReadBy(readFile(folder + "/" + file), byCode, named);
  for (const char* folder : {"world", "battle", "scenes", "data"})
    for (const std::string& file : files(folder, ".yaml")) addWords(readFile(options.content + "/" + file), byRules);
  named.insert(byCode.begin(), byCode.end());
  named.insert(byRules.begin(), byRules.end());

  const Yaml listed = files("tables", "unread.yaml").empty() ? Yaml() : yaml("tables/unread.yaml");
  for (const auto& [name, csv] : tables) {
    const Type* type = Type::find(name);
    const std::vector<Member> fields = type ? type->members() : std::vector<Member>();
    const Json stays = listed.json[name];
    for (const std::string& column : csv.columns) {
      const std::string key = column.substr(0, column.find("_lang_"));
      const auto field = std::ranges::find_if(fields, [&](const Member& member) { return member.kind && member.key == key; });
      const bool isRead =
          key == "id" || byRules.contains(key) || byCode.contains(field == fields.end() ? std::string_view(key) : field->name);
      const bool isListed = std::ranges::count(stays.items(), key, &Json::text);
      if (!isRead && !isListed) wrong(csv.file, 1, "nobody reads the column " + key);
      if (isRead && isListed) wrong(listed.file, listed.line(name), "the column " + key + " of " + name + " is read");
      if (key == column) checkDocuments(*this, csv, column, named);  // columns with _lang_ are texts for players
    }
  }
}

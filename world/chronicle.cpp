/*
 * Reads the content's tables, constants and texts into memory and answers lookups in them. read()
 * has to come first: it turns cells into numbers or texts, notes each row's place by its id and
 * runs a checksum over the rows. Afterwards only the indexes change, which rowsWith() builds when
 * a column is first asked for. text() picks a language and sends the words through filled(), which
 * puts in numbers from the tables and leaves shares of prizes to chances().
 */
#include "world/chronicle.h"

#include <algorithm>
#include <span>
#include <stdexcept>

#include "engine/io/authored.h"
#include "engine/io/files.h"
#include "engine/io/hash.h"

namespace world {

// Returns a number if the cell reads as one, as the database does.
static Json cellValue(const std::string& cell) {
  const Json word = cell;
  // A cell is a number only if that number, written out, gives the same text: "12" does, while
  // "012" stays a text and keeps its zero.
  if (const int64_t whole = as<int64_t>(word); text(whole) == cell) return whole;
  if (const double real = as<double>(word); text(real) == cell) return real;
  return word;
}

static std::vector<Json> readRows(const std::string& path, std::set<std::string, std::less<>>* columns = nullptr) {
  try {
    std::vector<Json> rows;
    const std::vector<CsvLine> lines = parseCsv(readFile(path));
    // Rows leave out empty cells, so only the heading tells all columns.
    if (columns && !lines.empty()) columns->insert(lines[0].cells.begin(), lines[0].cells.end());
    for (const CsvLine& line : lines) {
      if (&line == &lines[0] || line.cells[0].starts_with('#')) continue;
      std::vector<Json::Pair> row;
      // Cells beyond the heading are dropped. An empty cell gets no key, which rowsWith() takes as
      // fitting any value.
      for (size_t i = 0; i < line.cells.size() && i < lines[0].cells.size(); ++i)
        if (!line.cells[i].empty()) row.emplace_back(lines[0].cells[i], cellValue(line.cells[i]));
      rows.push_back(Json::members(std::move(row)));
    }
    return rows;
  } catch (const std::exception& error) {
    throw std::runtime_error(path + ", " + error.what());
  }
}

void Chronicle::read(const std::string& folder) {
  for (const char* part : {"/tables/", "/world/"})
    for (const std::string& file : authoredFiles(folder + part, ".csv")) {
      // A file name in both folders makes one table. The rows of /tables/ come first, so theirs
      // count where ids are equal.
      Table& table = tables[stemOf(file)];
      for (const Json& row : readRows(folder + part + file, &table.columns)) {
        table.places.emplace(row["id"].text(), int(table.rows.size()));  // if two rows have the same id, the first one counts
        table.rows.add(row);
        // Each step continues from the sum before, so the order of rows matters too. The table's
        // name tells apart equal rows of two tables.
        sumOfRows = crc32(stemOf(file) + row.dump(), sumOfRows);
      }
      columns.insert(table.columns.begin(), table.columns.end());
    }
  const Json constants = readMerged(folder + "/world/constants");
  tables["constants"].rows.add(constants);  // texts can contain them, such as {constants.renewActionTime}
  sumOfRows = crc32(constants.dump(), sumOfRows);
  // A text can be found by its name or its number. A later row with the same key replaces only the
  // languages it has. Texts don't enter the checksum.
  for (const std::string& file : authoredFiles(folder + "/texts", ".csv"))
    for (const Json& row : readRows(folder + "/texts/" + file))
      for (const char* key : {"name", "number"})
        if (row.has(key))
          for (const auto& [language, value] : row.members()) texts[row[key].text()][language] = value.text();
}

static bool isOfHole(char c) { return isalnum(uint8_t(c)) || std::string_view("_./+%").find(c) != std::string_view::npos; }

using Chance = std::pair<std::string, double>;  // an award and its weight

static std::string shareOf(double part, double all) {
  if (all <= 0) throw std::invalid_argument("prizes have no weight");
  return decimals(100 * part / all, 1) + "%";
}

// Returns "1% #code|number#" for each prize; pages show the name instead of the code. Empty prizes are left out: the text around them says
// what else can happen.
static std::string chancesOf(const std::vector<Chance>& chances) {
  // Empty prizes count in the sum: with weights 1 and 3 where the second is empty, the first shows
  // 25%.
  double all = 0;
  for (const auto& [award, weight] : chances) all += weight;
  std::vector<std::string> told;
  for (const auto& [award, weight] : chances) {
    std::vector<std::string> things;
    for (const std::string& thing : split(award)) {
      if (split(thing, ':').size() != 2) throw std::invalid_argument("a prize is code:number, not " + thing);
      things.push_back("#" + replaced(thing, ":", "|") + "#");
    }
    if (!things.empty()) told.push_back(shareOf(weight, all) + "\u00A0" + join(things, "\u00A0+\u00A0"));
  }
  return join(told, "\u00A0\u00A0 ");
}

// Returns the chances for {TABLE.COLUMN%} or {TABLE.ID.COLUMN%} in a text. hole: the words in the braces, such as "eggs", "1", "award2".
std::string Chronicle::chances(const std::vector<std::string>& hole) const {
  const std::string& column = hole.back();
  // Without an id this is a text, not null, so the next line only asks for the column. With an id,
  // a missing row or an empty cell throws.
  const Json cell = hole.size() > 2 ? row(hole[0], hole[1])[column] : "";
  if (!isColumnOf(hole[0], column) || cell.isNull()) throw std::invalid_argument("there are no chances {" + join(hole, ".") + "%}");
  std::vector<Chance> prizes;
  double number, all = 0;
  if (hole.size() < 3) {
    for (const Json& each : table(hole[0])->items()) prizes.emplace_back(each[column].text(), as<double>(each["weight"]));
  } else if (::read(cell, number)) {
    // A cell of 2 in a column that adds up to 8 gives 25%.
    for (const Json& each : table(hole[0])->items()) all += as<double>(each[column]);
    return shareOf(number, all);
  } else {
    for (const std::string& prize : split(cell.text())) {
      // The last colon divides award and weight: "gold:5:10" is gold:5 with the weight 10.
      const size_t end = prize.rfind(':');
      prizes.emplace_back(prize.substr(0, end), as<double>(Json(prize.substr(end + 1))));
    }
  }
  return chancesOf(prizes);
}

std::string Chronicle::filled(std::string text) const {
  for (size_t at = text.find('{'); at != std::string::npos; at = text.find('{', at + 1)) {
    const size_t end = std::find_if_not(text.begin() + long(at) + 1, text.end(), isOfHole) - text.begin();
    const std::string hole = text.substr(at + 1, end - at - 1);
    // The end is tested first, so that text[end] exists. Braces without a letter at the start or
    // without a dot stay as they are.
    if (end == text.size() || text[end] != '}' || !isalpha(uint8_t(hole[0])) || hole.find('.') == std::string::npos) continue;
    // Without a sign this is the hole's length, and hole[sign] below reads the closing zero, which
    // equals no sign.
    const size_t sign = std::min(hole.find_first_of("/+%"), hole.size());
    const std::vector<std::string> words = split(hole.substr(0, sign), '.');
    if (hole[sign] == '%') {
      text.replace(at, end + 1 - at, chances(words));
      continue;
    }
    const Json* rows = table(words[0]);
    const Json cell = !rows ? Json() : words.size() > 2 ? row(words[0], words[1])[words[2]] : (*rows)[0][words.back()];
    double number;
    if (!::read(cell, number)) throw std::invalid_argument("there is no number {" + hole + "}");
    // {constants.renewActionTime/60} gives 5 if the constant is 300. Without a sign, 0 is added.
    const double by = sign < hole.size() ? as<double>(Json(hole.substr(sign + 1)), 1) : 0;
    text.replace(at, end + 1 - at, ::text(hole[sign] == '/' ? number / by : number + by));
  }
  return text;
}

const Json* Chronicle::table(std::string_view name) const {
  const auto found = tables.find(name);
  return found == tables.end() ? nullptr : &found->second.rows;
}

// Ids are compared as texts, so 12 and "12" find the same row.
Json Chronicle::row(std::string_view name, const Json& id) const {
  const auto table = tables.find(name);
  if (table == tables.end()) return {};
  const auto place = table->second.places.find(id.text());
  return place == table->second.places.end() ? Json() : table->second.rows[place->second];
}

bool Chronicle::isColumnOf(std::string_view name, const std::string& column) const {
  const auto table = tables.find(name);
  return table != tables.end() && table->second.columns.contains(column);
}

// Equal values have one key, as rules compare them: 12, 12.0 and "12".
static std::string keyOf(const Json& value) {
  double number;
  return ::read(value, number) ? ::text(number) : value.text();
}

// The table must exist. The first call for a column builds its index, so rows mustn't change
// afterwards.
std::vector<Json> Chronicle::rowsWith(std::string_view name, const std::string& column, const Json& value) const {
  const Table& table = tables.find(name)->second;
  // Other keys begin with "=", so a cell with the text "none" isn't taken for an empty one.
  const std::string noCell = "none";
  const auto [found, isNew] = table.indexes.try_emplace(column);
  auto& index = found->second;
  for (int i = 0; isNew && i < int(table.rows.size()); ++i) {
    const Json* cell = table.rows[i].find(column);
    index[cell ? "=" + keyOf(*cell) : noCell].push_back(i);
  }
  const auto placesOf = [&](const std::string& key) {
    return index.contains(key) ? std::span<const int>(index.at(key)) : std::span<const int>();
  };
  std::vector<int> places;
  // Both lists are in rising order, and merging keeps it: 0, 4 and 2 give 0, 2, 4. No place is in
  // both, as a row has one key per column.
  std::ranges::merge(placesOf("=" + keyOf(value)), placesOf(noCell), std::back_inserter(places));
  std::vector<Json> rows;
  for (const int place : places) rows.push_back(table.rows[place]);
  return rows;
}

// Falls back to English, and throws if that is missing too. An id without a text comes back
// unfilled.
std::string Chronicle::text(const Json& id, const std::string& language) const {
  const auto found = texts.find(id.text());
  if (found == texts.end()) return id.text();
  const auto in = found->second.find(language);
  return replaced(filled(in == found->second.end() ? found->second.at("en") : in->second), "\\n", "\n");
}

static void mergeInto(Json& all, const Json& more) {
  // Only objects on both sides are merged; a list or a single value replaces the earlier one.
  // Merged fields aren't set back, so this relies on `known` sharing its members with `all`.
  for (const auto& [key, value] : more.members())
    if (Json known = all[key]; known.isObject() && value.isObject()) mergeInto(known, value);
    else all.set(key, value);
}

Json readMerged(const std::string& folder) {
  Json all = Json::members({});
  for (const std::string& file : authoredFiles(folder, ".yaml")) try {
      mergeInto(all, parseYaml(readFile(folder + "/" + file)));
    } catch (const std::invalid_argument& error) {
      throw std::runtime_error(folder + "/" + file + ", " + error.what());
    }
  return all;
}

}  // namespace world

// Packs tables into the configuration database, and texts into one bundle for each language.
#include <sqlite3.h>

#include <algorithm>
#include <stdexcept>

#include "engine/core/describe.h"
#include "engine/core/text.h"
#include "services/readingTime.h"
#include "tools/pack/pack.h"
#include "world/realm.h"

// --- texts

void Content::fillHoles(const std::string& file, int line, std::string& text) try {
  // Without a realm the text keeps its holes. If filled throws, the assignment never happens, so
  // the text stays as it was and packing goes on with the error noted.
  if (realm) text = realm->chronicle.filled(text);
} catch (const std::invalid_argument& problem) {
  wrong(file, line, problem.what());
}

static bool ends(const std::string& text, std::initializer_list<const char*> signs) {
  return std::ranges::any_of(signs, [&](const char* sign) { return text.ends_with(sign); });
}
// Whether a text is a sentence. A single word isn't, as it may be an abbreviation, nor is a text that begins with a blank and so continues
// another one.
static bool isSentence(const std::string& text) {
  // "Train more troops." counts, while "Loading data..." doesn't, because two dots at the end mark
  // an unfinished phrase.
  const size_t blank = text.find(' ');
  return blank != 0 && blank != text.npos && ends(text, {".", "?"}) && !text.ends_with("..");
}

// Fills texts and lengths as well as the bundles. readTables looks up its terms in texts, so this
// has to run before it.
void Content::readTexts() {
  if (!files("texts", "wording.yaml").empty()) wording = yaml("texts/wording.yaml").json;
  std::map<std::string, std::pair<Json, Json>> languages;  // all texts, and those needed before any bundle is there
  // Key -> the whole row that first had it, to compare later rows with the same key.
  std::map<std::string, std::vector<std::string>> wordings;
  for (const std::string& file : files("texts", ".csv")) {
    Csv csv = this->csv(file);
    if (csv.columns.size() < 3 || csv.columns[0] != "name" || csv.columns[1] != "number") {
      wrong(file, 1, "a table of texts has the columns name and number, and one for each language");
      continue;
    }
    constexpr size_t main = 2;  // the first language: replaces missing translations
    for (Csv::Row& row : csv.rows) {
      // Holes are filled first, so that everything below compares, measures and packs the final
      // wording.
      for (std::string& cell : row.cells) fillHoles(file, row.line, cell);
      // The keys that this row is the first to have. Only these are packed, so a repeated caption
      // goes into a bundle once.
      std::vector<std::string> fresh;
      for (const std::string& key : {row.cells[0], row.cells[1]}) {
        if (key.empty()) continue;
        const auto [first, isFresh] = texts.emplace(key, file + ":" + text(row.line));
        // emplace leaves an earlier row in place and returns it. Whole rows are compared, so a
        // second "Caption/..." passes only if its number and all its translations are the same
        // too.
        const bool agrees = wordings.emplace(key, row.cells).first->second == row.cells;  // two features may have the same caption
        if (isFresh) fresh.push_back(key);
        else if (!agrees || !key.starts_with("Caption/")) wrong(file, row.line, "the text " + key + " stands also in " + first->second);
      }
      // A row with neither is caught as well, because isWhole refuses an empty word.
      if (row.cells[0].empty() && !isWhole(row.cells[1])) wrong(file, row.line, "a text has a name, a number or both");
      // The message picks its key with a bool as index: cell 0, the name, or cell 1, the number,
      // if the name is empty.
      if (std::ranges::all_of(row.cells.begin() + main, row.cells.end(), &std::string::empty))
        wrong(file, row.line, "the text " + row.cells[row.cells[0].empty()] + " is empty");
      for (size_t i = main; i < csv.columns.size(); ++i) {
        // Keeps the size of the longest translation, in bytes and not in characters. secondsToRead
        // so allows enough time for whichever language is shown.
        lengths[row.cells[0]] = std::max(lengths[row.cells[0]], row.cells[i].size());
        checkWording(file, row.line, csv.columns[i], row.cells[i]);
        // Closing quotes and brackets count too, as the full stop may stand inside them.
        const bool isClosed = ends(row.cells[i], {"。", "？", "！", "…", "～", "”", "’", "）", "》", "」", "』", "】", ".", "?", ">"});
        if (i > main && !row.cells[i].empty() && isSentence(row.cells[main]) && !isClosed)
          wrong(file, row.line, "\"" + row.cells[i] + "\" is no whole sentence, as it is in " + csv.columns[main]);
        auto& [all, early] = languages[csv.columns[i]];
        // A missing translation shows the first language instead, so each bundle has the same
        // keys.
        const Json shown = row.cells[i].empty() ? row.cells[main] : row.cells[i];
        for (const std::string& key : fresh) {
          all.add(Json::list({key, shown}));
          if (key.starts_with("Cover/")) early.set(key, shown);
        }
      }
    }
  }
  for (auto& [language, all] : languages) {
    std::vector<Json::Pair> pairs;
    for (const Json& pair : all.first.items()) pairs.emplace_back(pair[0].str(), pair[1]);
    const Json about{{"language", replaced(language, "_", "-")}};
    // For "zh_CN" the bundle is "texts.zh_cn", while the language it states is "zh-CN".
    add("texts." + lower(language), {{{"texts", "text", about}, Json::members(std::move(pairs)).dump()}, ""});
    // The second Json stays null until a "Cover/" key is set, so a language without such texts
    // adds nothing to the package.
    if (!all.second.isNull()) add(packageBundle, {{{"texts." + lower(language), "text", about}, all.second.dump()}, ""});
  }
}

// The longest translation's bytes divided by the pace. A text that readTexts hasn't seen takes 0
// seconds.
float Content::secondsToRead(const std::string& text) const {
  const auto found = lengths.find(text);
  return found == lengths.end() ? 0 : float(found->second) / readingPace;
}

// --- tables

bool isWhole(std::string_view word) {
  int64_t value;
  // The bool skips one leading minus: "-12" leaves "12", and a lone "-" leaves nothing and is
  // refused.
  const std::string_view digits = word.substr(word.starts_with('-'));
  if (digits.empty() || digits.find_first_not_of("0123456789") != std::string_view::npos) return false;
  // "0" is whole but "007" isn't, since its zeros would be lost in a number. The digits alone
  // don't suffice: the word must also be readable as a 64-bit value.
  return (digits.size() == 1 || digits[0] != '0') && read(Json(word), value);
}
static bool isNumber(std::string_view word) {
  double value;
  // The set of characters keeps out words such as "inf" and "nan", which some readers of numbers
  // accept. The read then judges the form, as "1-2" has only allowed characters.
  return word.find_first_not_of("0123456789.-+eE") == std::string_view::npos && read(Json(word), value);
}

namespace {
struct Column {
  std::string name, type;  // type: int, real, text, or term (the id of a text)
  // The member that this column fills, or null if the table has no type or the type no such
  // member. It points into the type's own members.
  const Member* field = nullptr;
};

constexpr std::string_view columnTypes[] = {"int", "real", "text", "term"};

// The database. Rows keep their order. Empty cells are null.
class NewDatabase {
 public:
  NewDatabase() {
    sqlite3_open(":memory:", &handle);
    // One transaction spans all tables, which spares a commit for each row. It stays open until
    // bytes() is called.
    run("BEGIN");
  }
  ~NewDatabase() { sqlite3_close(handle); }

  // Expects each row to have at most as many cells as there are columns. Terms are stored as TEXT,
  // since they are ids.
  void add(const std::string& table, const std::vector<Column>& columns, const std::vector<Csv::Row>& rows) {
    std::vector<std::string> fields;
    for (const Column& column : columns)
      fields.push_back(quoted(column.name) + (column.type == "int" ? " INTEGER" : column.type == "real" ? " REAL" : " TEXT"));
    run("CREATE TABLE " + quoted(table) + " (" + join(fields, ", ") + ")");
    const std::string marks = join(std::vector<std::string>(columns.size(), "?"), ", ");
    sqlite3_stmt* insert = nullptr;
    sqlite3_prepare_v2(handle, ("INSERT INTO " + quoted(table) + " VALUES (" + marks + ")").c_str(), -1, &insert, nullptr);
    for (const Csv::Row& row : rows) {
      // Parameters count from 1. Cells are bound as text, and SQLite converts them by the column's
      // type: "12" becomes a number in an INTEGER column. An empty cell stays unbound and so
      // becomes null. SQLITE_STATIC makes no copy, so the rows must stay unchanged until the step.
      for (size_t i = 0; i < row.cells.size(); ++i)
        if (!row.cells[i].empty()) sqlite3_bind_text(insert, int(i) + 1, row.cells[i].data(), int(row.cells[i].size()), SQLITE_STATIC);
      sqlite3_step(insert);
      sqlite3_reset(insert);
      // A reset keeps the bindings. Without this line, an empty cell would repeat the value of the
      // row before.
      sqlite3_clear_bindings(insert);
    }
    sqlite3_finalize(insert);
  }

  // Call it once, after the last add: it ends the transaction begun in the constructor, and a
  // second COMMIT would throw.
  std::string bytes(int sum) {
    run("COMMIT");
    run("PRAGMA user_version=" + text(sum));
    sqlite3_int64 size = 0;
    unsigned char* all = sqlite3_serialize(handle, "main", &size, 0);
    std::string bytes(reinterpret_cast<char*>(all), size_t(size));
    // The serialized bytes belong to the caller and come from SQLite's allocator, so they are
    // copied and then given back to it.
    sqlite3_free(all);
    return bytes;
  }

 private:
  // Doubles the quotes inside a name, as SQL demands: a"b becomes "a""b". Table and column names
  // come from files and may hold blanks or keywords.
  static std::string quoted(const std::string& name) { return "\"" + replaced(name, "\"", "\"\"") + "\""; }
  void run(const std::string& sql) {
    if (sqlite3_exec(handle, sql.c_str(), nullptr, nullptr, nullptr))
      throw std::runtime_error(std::string(sqlite3_errmsg(handle)) + ": " + sql);
  }
  sqlite3* handle = nullptr;
};
}  // namespace

// Returns the narrowest type that fits every cell of a column.
static std::string narrowestType(const Csv& csv, size_t column) {
  const auto all = [&](bool (*is)(std::string_view)) {
    return std::ranges::all_of(csv.rows, [&](const Csv::Row& row) { return row.cells[column].empty() || is(row.cells[column]); });
  };
  // Cells of "1", "" and "2.5" make a real column. Empty cells fit every type, so a column with
  // nothing in it is int.
  return all(isWhole) ? "int" : all(isNumber) ? "real" : "text";
}

// Also takes the row of types out of the table, so it must run before the rows are checked or
// stored.
static std::vector<Column> columnsOf(Content& content, Csv& csv, const Type* type) {
  CsvLine types{0, std::vector<std::string>(csv.columns.size())};
  // The first cell alone decides whether this is a row of types. Left in the table, it would be
  // stored as data and turn every derived type into text.
  if (!csv.rows.empty() && csv.rows[0].cells[0].starts_with('#')) {  // "#int,#text"
    types = csv.rows[0];
    csv.rows.erase(csv.rows.begin());
  }
  std::vector<Column> columns;
  for (size_t i = 0; i < csv.columns.size(); ++i) {
    Column column{csv.columns[i], replaced(types.cells[i], "#", "")};
    if (column.name.empty()) content.wrong(csv.file, 1, "a column without a name");
    const auto isNamesake = [&](const std::string& other) { return sameWord(other, column.name); };
    // The count includes the column itself, so more than one means a namesake.
    if (std::ranges::count_if(csv.columns, isNamesake) > 1) content.wrong(csv.file, 1, "two columns are named " + column.name);
    if (column.type.empty()) column.type = narrowestType(csv, i);
    else if (!std::ranges::count(columnTypes, column.type))
      content.wrong(csv.file, types.line, "a column is int, real, text or term, not " + column.type);
    // "name_lang_en" belongs to the member "name". Without "_lang_", find returns npos and substr
    // keeps the whole name.
    if (type)
      for (const Member& member : type->members())
        if (member.kind && member.key == column.name.substr(0, column.name.find("_lang_"))) column.field = &member;
    columns.push_back(column);
  }
  return columns;
}

// Whether the field has a value in another language: "name_lang_en" and "name_lang_hans" are one field.
static bool isSaidElsewhere(const Csv& csv, const Csv::Row& row, const std::string& column) {
  const size_t end = column.find("_lang_");
  // The 6 is the length of "_lang_": for "name_lang_en" the search is for filled columns that
  // begin with "name_lang_".
  const auto says = [&](const std::string& other) { return other.starts_with(column.substr(0, end + 6)) && !csv.cell(row, other).empty(); };
  return end != std::string::npos && std::ranges::any_of(csv.columns, says);
}

std::vector<std::string> documentsIn(const std::string& cell) {
  if (!cell.starts_with('{') || cell.find("#uid#") != std::string::npos) return {};
  // {"a":1}|{"a":2} gives two documents, a cell without the separator gives one.
  return splitAll(replaced(cell, "}|{", "}\n{"), "\n");
}

// Reports broken documents once. From then on they count as empty.
static void checkWhole(Content& content, Csv& csv) {
  // The try is inside the loop, so a broken cell doesn't keep the others from being checked. Its
  // replacement "{}" parses, which is why later steps don't complain again.
  for (Csv::Row& row : csv.rows)
    for (size_t i = 0; i < row.cells.size(); ++i) try {
        if (csv.columns[i].find("_lang_") == std::string::npos)
          for (const std::string& document : documentsIn(row.cells[i])) Json::parse(document);
      } catch (const std::invalid_argument& problem) {
        content.wrong(row.file, row.line, csv.columns[i] + ": " + problem.what());
        row.cells[i] = "{}";
      }
}

// Works in two passes: the first settles the columns and ids of all tables, the second checks each
// cell and stores the rows. Errors are collected with wrong, so one run shows many of them.
void Content::readTables() {
  std::map<std::string, std::vector<Column>> columns;
  // The rows of a joined table come from several files, so errors use the file of the row and not
  // that of the table.
  for (const std::string& file : files("tables", ".csv")) tables[stemOf(file)].append(csv(file));  // files of the same name are one table
  for (auto& [name, csv] : tables) checkWhole(*this, csv);
  keepLedger();
  checkChests();
  for (auto& [name, csv] : tables) {
    columns[name] = columnsOf(*this, csv, Type::find(name));
    for (Csv::Row& row : csv.rows)
      for (size_t i = 0; i < row.cells.size(); ++i)
        if (csv.columns[i].find("_lang_") != std::string::npos) fillHoles(row.file, row.line, row.cells[i]);
    const int id = name == "base_wskill_lvup" ? -1 : csv.column("id");  // in this table, "id" is the skill's, and each level has a row
    for (const Csv::Row& row : csv.rows)
      if (id >= 0 && !ids[name].insert(row.cells[size_t(id)]).second)
        wrong(row.file, row.line, "the id " + row.cells[size_t(id)] + " stands here twice");
  }

  if (const auto items = tables.find("base_item"); items != tables.end()) {
    // Some kinds of money have two words: provisions are "food" and "action".
    for (const Csv::Row& row : items->second.rows)
      for (const char* word : {"code", "codeType"}) moneys.insert(items->second.cell(row, word));
  }

  NewDatabase database;
  for (auto& [name, csv] : tables) {
    const Type* type = Type::find(name);
    // One record serves the whole table. Each cell is read into it just to see whether the game
    // could, and the next row overwrites it.
    const Ref<Object> scratch = type && type->make && !type->owned ? makeRecord(*type) : nullptr;
    for (const Csv::Row& row : csv.rows)
      for (size_t i = 0; i < row.cells.size(); ++i) {
        const std::string& cell = row.cells[i];
        const Column& column = columns[name][i];
        // This has to come before empty cells are skipped, since it is about a gap: a filled
        // "name_lang_hans" beside an empty "name_lang_en" is reported.
        if (cell.empty() && isSaidElsewhere(csv, row, column.name))
          wrong(row.file, row.line, column.name + ": only another language has it");
        if (cell.empty()) continue;
        const auto bad = [&](const std::string& why) { wrong(row.file, row.line, column.name + ": " + why); };
        if (column.type == "int" && !isWhole(cell)) bad("\"" + cell + "\" is no whole number");
        if (column.type == "real" && !isNumber(cell)) bad("\"" + cell + "\" is no number");
        if (column.type == "term" && !texts.contains(cell)) bad("there is no text " + cell);
        if (scratch && column.field && !readMember(*column.field, type->from(scratch.get()), cell))
          bad("the game can't read \"" + cell + "\" there");
        if (column.name.ends_with("_lang_en")) checkWording(row.file, row.line, "en", cell);
        if (column.name.ends_with("_lang_hans")) checkWording(row.file, row.line, "zh_CN", cell);
        // Only plain text adds to words. Numbers and terms have been checked by their type
        // already.
        if (column.type != "text") continue;
        for (const std::string& piece : split(cell)) words.insert(piece);
      }
    database.add(name, columns[name], csv.rows);
  }
  checkFirstLevels();
  checkGoals();
  checkMaps();
  // The realm's sum, or 0 without a realm, travels as the database's user_version, so it can be
  // read without knowing any table.
  if (!tables.empty()) add("db", {{{"_db", "database", {}}, database.bytes(realm ? realm->chronicle.sum() : 0)}, ""});
}

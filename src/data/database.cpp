/*
 * Holds the one open configuration database and works out which columns a query should select, so
 * that callers can use plain names in any language. InitDB opens new bytes, and columnsOf reads a
 * table's layout on first use and keeps it per table and language; GetField, hasTable and
 * GetFieldLocalization all answer from that. Changes made through UpdateDB and the opening of
 * another database both drop the rows read earlier, which would otherwise show old values.
 */
#include "data/database.h"

#include <map>
#include <stdexcept>

#include "data/table.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/io/hash.h"
#include "engine/scene/messages.h"
#include "framework/GlobalData.h"
#include "services/Singleton.h"

struct Columns {
  std::string selected;
  std::map<std::string, std::string> localized;  // "name": "name_lang_en"
};
// With the language in the key, a change of language needs no clearing; only a new database does.
static std::map<std::pair<std::string, std::string>, Columns>& readColumns() {  // by table and language
  static std::map<std::pair<std::string, std::string>, Columns> columns;
  return columns;
}

Database& configuration() {
  static Database database;
  return database;
}

static int notedSum = 0;  // the checksum of the tables, which the game sends with its requests

void openConfiguration(std::string_view bytes) {
  forgetTables();
  readColumns().clear();
  configuration().open(bytes);
  // The checksum travels in SQLite's user_version, a number in the database header that is free
  // for applications to use.
  notedSum = as<int>(configuration().rows("PRAGMA user_version")[0]["user_version"]);
}

int sumOfTables() { return notedSum; }

void InitDB(std::string_view bytes) {
  static std::string opened;
  std::string digest = md5(bytes);
  // The digest alone is not enough: after closeDatabase the same bytes must be opened again.
  if (configuration().isOpen() && digest == opened) return;
  openConfiguration(bytes);
  // Noted only after opening has succeeded, so that a failed attempt does not pass for an opened
  // database.
  opened = std::move(digest);
  messages.send("db_init");
}
static const Answer closesDatabase{closeDatabase, [] { configuration().close(); }};

std::string GetLanguageStr() {
  switch (GlobalData::I()->currentLanguage()) {
    case LanguageType::zh_CN: return "_lang_hans";
    case LanguageType::zh_TW: return "_lang_hant";
    case LanguageType::en: return "_lang_en";
    case LanguageType::ko: return "_lang_kr";
    case LanguageType::ja: return "_lang_jp";
    case LanguageType::th: return "_lang_th";
    default: break;
  }
  logError("缺少_lang_None");
  return "_lang_None";
}

static const Columns& columnsOf(const std::string& table) {
  const std::string language = GetLanguageStr();
  // The new entry is still empty here and has to be filled below, or removed if that fails.
  const auto [place, fresh] = readColumns().try_emplace({table, language});
  Columns& columns = place->second;
  if (!fresh) return columns;
  // A name that starts with a parenthesis is a subquery, which has no layout to ask for.
  if (table == "base_language" || table.starts_with('(')) {
    columns.selected = "*";
    return columns;
  }
  try {
    const std::vector<Json> all = configuration().rows("pragma table_info(" + table + ")");
    // This pass must finish before the next one, because a plain column may come before its
    // localized twin.
    for (const Json& column : all)
      if (const std::string name = column["name"].text(); name.find(language) != std::string::npos)
        columns.localized[replaced(name, language, "")] = name;
    std::vector<std::string> entries;
    for (const Json& column : all) {
      const std::string name = column["name"].text(), plain = replaced(name, language, "");
      // In English, the columns id, name, name_lang_en and name_lang_hans give `id`,
      // `name_lang_en` as `name`, and `name_lang_hans`. The plain name is left out, as two results
      // would otherwise share that name.
      if (plain != name) entries.push_back("`" + name + "` as `" + plain + "`");
      else if (!columns.localized.contains(name)) entries.push_back("`" + name + "`");
    }
    // SQLite lists no columns for a table that does not exist, so an empty text here is what marks
    // a missing table.
    columns.selected = join(entries);
  } catch (...) {
    // Without this, the next call would find the empty entry and take the table for a missing one.
    readColumns().erase(place);
    throw;
  }
  return columns;
}

// The reference points into the cache and is valid until openConfiguration clears it.
const std::string& GetField(const std::string& table) {
  const std::string& selected = columnsOf(table).selected;
  if (selected.empty()) throw std::runtime_error("no such table: " + table);
  return selected;
}

bool hasTable(const std::string& table) {
  // Must be asked before columnsOf, which adds the entry.
  const bool fresh = !readColumns().contains({table, GetLanguageStr()});
  const bool has = !columnsOf(table).selected.empty();
  if (fresh && !has) logError("the configuration has no table " + table);
  return has;
}

std::string GetFieldLocalization(const std::string& table, const std::string& column) {
  const Columns& columns = columnsOf(table);
  const auto found = columns.localized.find(column);
  return found == columns.localized.end() ? column : found->second;
}

void UpdateDB(const std::string& table, const Json& values, const std::string& condition, std::initializer_list<Json> more) {
  std::vector<std::string> entries;
  std::vector<Json> bound;
  for (const auto& [column, value] : values.members()) {
    entries.push_back(GetFieldLocalization(table, column) + " = ?");
    bound.push_back(value);
  }
  // Values for the condition go last, because its question marks follow those of SET. In English,
  // {"name": "A"} with "id = ?" and 7 becomes SET name_lang_en = ? WHERE id = ?, bound to A and 7.
  bound.insert(bound.end(), more.begin(), more.end());
  configuration().rows("UPDATE " + table + " SET " + join(entries, ", ") + " WHERE " + condition, bound);
  forgetTables();
}

void UpdateDB(const std::string& table, const std::string& column, const std::string& keyColumn, const Json& values) {
  // A CASE without any WHEN is not valid SQL.
  if (!values.size()) throw std::invalid_argument("no rows to change in " + table);
  std::string cases;
  std::vector<std::string> places;
  std::vector<Json> bound;
  for (const auto& [key, value] : values.members()) {
    cases += " WHEN ? THEN ?";
    places.push_back("?");
    bound.push_back(key);
    bound.push_back(value);
  }
  // The keys are bound a second time for the IN list: {"1": 10, "2": 20} binds 1, 10, 2, 20, 1, 2.
  // Without that list, CASE would set the column to NULL in all other rows.
  for (const auto& pair : values.members()) bound.push_back(pair.first);
  configuration().rows(
      "UPDATE " + table + " SET " + column + " = CASE " + keyColumn + cases + " END WHERE " + keyColumn + " IN (" + join(places) + ")",
      bound);
  forgetTables();
}

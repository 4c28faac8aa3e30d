/*
 * Reads rows of the configuration database into described records and keeps them for each table.
 * The first use of a table loads it whole, and a change of language makes the next use load it
 * again. Conditions given as SQL go to the database each time instead. forgetTables empties every
 * table that has been read.
 */
#include "data/table.h"

#include <unordered_map>

#include "data/database.h"
#include "framework/GlobalData.h"

// `byId` points into the records that `all` owns, so both must be replaced together.
struct Rows {
  LanguageType language;
  std::vector<Ref<Object>> all;
  std::unordered_map<int, Object*> byId;
};
static std::vector<Rows**>& readTables() {
  static std::vector<Rows**> tables;
  return tables;
}

List<Object> selectRows(const Type& type, std::string_view table, std::string_view condition, std::string_view order,
                        std::initializer_list<Json> values) {
  std::string sql = "SELECT " + GetField(std::string(table)) + " FROM " + std::string(table) + " db";
  if (!condition.empty()) (sql += " WHERE ") += condition;
  if (!order.empty()) (sql += " ORDER BY ") += order;
  List<Object> rows;
  for (const Json& row : configuration().rows(sql, {values.begin(), values.size()})) {
    rows.add(makeRecord(type));
    readAll(type, type.from(rows.all.back().get()), row);
  }
  return rows;
}

std::vector<Ref<Object>> AnyTable::select(std::string_view condition, std::initializer_list<Json> values, std::string_view order) const {
  // A table that the database lacks counts as empty.
  if (!hasTable(name)) return {};
  return selectRows(**type, name, condition, order, values).all;
}

const std::vector<Ref<Object>>& AnyTable::rows() const {
  const LanguageType language = GlobalData::I()->currentLanguage();
  if (read && read->language == language) return read->all;
  // Registers the table once for each life of its cache: a reread finds `read` set, while
  // forgetTables clears both the pointer and the list. References returned earlier end with the
  // delete below.
  if (!read) readTables().push_back(&read);
  delete std::exchange(read, nullptr);
  read = new Rows{language, select("", {}, order), {}};
  if (const Member* id = (*type)->member("id"); id && id->kind)
    for (const Ref<Object>& row : read->all)
      read->byId.emplace(as<int>(id->kind->write(*id->kind, id->in((*type)->from(row.get())))), row.get());
  return read->all;
}

Object* AnyTable::row(int id) const {
  rows();
  const auto found = read->byId.find(id);
  return found == read->byId.end() ? nullptr : found->second;
}

Json columnDocument(const std::string& column) { return column.empty() ? Json() : Json::parse(column); }

void forgetTables() {
  for (Rows** table : std::exchange(readTables(), {})) delete std::exchange(*table, nullptr);
}

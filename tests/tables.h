// Opens a small configuration database for a test:   openTables(R"({"base_pet": [{"id": 1, "name": "Ann"}]})");
#pragma once
#include <algorithm>

#include "data/database.h"

// Turns a JSON document into database tables, one per top-level key. The columns are the union of
// the keys in that table's rows, in order of first appearance, so rows may leave keys out.
inline void openTables(std::string_view document) {
  openConfiguration("");
  for (const auto& [table, rows] : Json::parse(document).members()) {
    std::vector<std::string> columns;
    for (const Json& row : rows.items())
      for (const auto& [column, value] : row.members())
        if (std::ranges::find(columns, column) == columns.end()) columns.push_back(column);
    configuration().rows("CREATE TABLE " + table + " (`" + join(columns, "`,`") + "`)");
    for (const Json& row : rows.items()) {
      std::vector<Json> values;
      // A nested object is stored as its JSON text; other values are bound as they are.
      for (const std::string& column : columns) values.push_back(row[column].isObject() ? Json(row[column].dump()) : row[column]);
      configuration().rows("INSERT INTO " + table + " VALUES (" + join(std::vector<std::string>(columns.size(), "?")) + ")", values);
    }
  }
}

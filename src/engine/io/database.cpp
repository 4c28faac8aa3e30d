#include "engine/io/database.h"

#include <sqlite3.h>

#include <cstring>
#include <memory>
#include <stdexcept>

void Database::open(std::string_view bytes) {
  close();
  if (sqlite3_open(":memory:", &handle) != SQLITE_OK) throw std::runtime_error("no memory for a database");
  if (bytes.empty()) return;
  auto* copy = static_cast<unsigned char*>(sqlite3_malloc64(bytes.size()));
  std::memcpy(copy, bytes.data(), bytes.size());
  const auto size = sqlite3_int64(bytes.size());
  sqlite3_deserialize(handle, "main", copy, size, size, SQLITE_DESERIALIZE_FREEONCLOSE | SQLITE_DESERIALIZE_RESIZEABLE);
  if (sqlite3_exec(handle, "SELECT count(*) FROM sqlite_master", nullptr, nullptr, nullptr) == SQLITE_OK) return;
  const std::string why = sqlite3_errmsg(handle);
  close();
  throw std::runtime_error("the database can't be read: " + why);
}

void Database::close() { sqlite3_close(std::exchange(handle, nullptr)); }

static void bind(sqlite3_stmt* statement, int place, const Json& value) {
  if (value.kind() == Json::string) sqlite3_bind_text(statement, place, value.str().c_str(), int(value.str().size()), SQLITE_TRANSIENT);
  else if (value.kind() == Json::real) sqlite3_bind_double(statement, place, as<double>(value));
  else if (value.plain()) sqlite3_bind_int64(statement, place, value.kind() == Json::boolean ? as<bool>(value) : as<int64_t>(value));
}

static Json column(sqlite3_stmt* statement, int at) {
  switch (sqlite3_column_type(statement, at)) {
    case SQLITE_NULL: return {};
    case SQLITE_INTEGER: return int64_t(sqlite3_column_int64(statement, at));
    case SQLITE_FLOAT: return sqlite3_column_double(statement, at);
    default: return std::string(reinterpret_cast<const char*>(sqlite3_column_text(statement, at)), size_t(sqlite3_column_bytes(statement, at)));
  }
}

std::vector<Json> Database::rows(const std::string& sql, std::span<const Json> values) const {
  sqlite3_stmt* made = nullptr;
  if (!handle || sqlite3_prepare_v2(handle, sql.c_str(), -1, &made, nullptr) != SQLITE_OK)
    throw std::runtime_error((handle ? sqlite3_errmsg(handle) : "no database is open") + (": " + sql));
  const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> statement(made, &sqlite3_finalize);
  for (size_t i = 0; i < values.size(); ++i) bind(made, int(i) + 1, values[i]);
  std::vector<Json> rows;
  int state;
  while ((state = sqlite3_step(made)) == SQLITE_ROW) {
    std::vector<Json::Pair> row;
    for (int i = 0; i < sqlite3_column_count(made); ++i)
      if (Json value = column(made, i); !value.isNull()) row.emplace_back(sqlite3_column_name(made, i), std::move(value));
    rows.push_back(Json::members(std::move(row)));
  }
  if (state != SQLITE_DONE) throw std::runtime_error(sqlite3_errmsg(handle) + (": " + sql));
  return rows;
}

// An SQLite database opened from bytes, as a copy in memory: nothing is written to disk.
#pragma once
#include <span>

#include "engine/core/json.h"

class Database {
 public:
  Database() = default;
  Database(const Database&) = delete;
  ~Database() { close(); }
  void open(std::string_view bytes);  // throws when they are no database; no bytes: an empty one
  void close();
  bool isOpen() const { return handle; }
  // Values are bound to the "?" of the text in order. A column without a value is left out of its row.
  std::vector<Json> rows(const std::string& sql, std::span<const Json> values = {}) const;

 private:
  struct sqlite3* handle = nullptr;
};

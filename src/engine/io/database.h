// An SQLite database. Opened from bytes, it is a copy in memory, and nothing is written to disk.
//   for (auto rows = database.select("SELECT id, name FROM base_pet WHERE type=?", {2}); rows.next();) use(rows[0], rows[1]);
#pragma once
#include <memory>
#include <span>
#include <stdexcept>

#include "engine/core/json.h"

struct DamagedDatabase : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class Database {
 public:
  class Rows {
   public:
    ~Rows();
    Rows(Rows&&) = default;
    bool next();  // call it before the first row, too
    int columns() const { return count; }
    std::string_view name(int column) const;
    Json operator[](int column) const;  // null: the row has no value there
    Json row() const;                   // values by column name; columns without a value are left out

   private:
    friend class Database;
    struct Statement;
    Rows(std::unique_ptr<Statement> statement, int count);
    std::unique_ptr<Statement> statement;
    int count;
  };

  void open(std::string_view bytes);       // throws if the bytes are no database; no bytes: an empty database
  void openFile(const std::string& path);  // reads and writes the file directly
  void close() { connection = nullptr; }
  bool isOpen() const { return bool(connection); }
  // Each "?" in the SQL gets a value, in order.
  Rows select(const std::string& sql, std::span<const Json> values = {}) const;
  Rows select(const std::string& sql, std::initializer_list<Json> values) const {
    return select(sql, std::span(values.begin(), values.size()));
  }
  // Returns all rows in one list. Also runs SQL that changes data.
  std::vector<Json> rows(const std::string& sql, std::span<const Json> values = {}) const;
  std::vector<Json> rows(const std::string& sql, std::initializer_list<Json> values) const {
    return rows(sql, std::span(values.begin(), values.size()));
  }
  std::string bytes() const;  // the whole database, as open() takes it

 private:
  struct Connection;
  std::shared_ptr<Connection> connection;
};

/*
 * Runs SQL on an SQLite database that lives in memory or in a file. A select takes a prepared
 * statement out of the connection's pool, or compiles a new one, binds the values and hands the
 * statement to a Rows, which steps it and reads the current row. When the Rows ends, the statement
 * returns to the pool under its SQL text. Each statement shares ownership of its connection, so
 * rows still being read outlive a close() or another open(). Errors in preparing or stepping go
 * through fail(), which tells damage from other failures.
 */
#include "engine/io/database.h"

#include <sqlite3.h>

#include <cstring>
#include <stdexcept>
#include <unordered_map>

struct Database::Connection {
  const std::string path;
  sqlite3* handle = nullptr;
  // The key is the SQL text. A statement is here only while no Rows uses it, so two Rows with the
  // same SQL never step the same handle.
  std::unordered_map<std::string, sqlite3_stmt*> idle;  // prepared statements, to be used again

  explicit Connection(const std::string& path = ":memory:") : path(path) {
    if (const int code = sqlite3_open(path.c_str(), &handle); code != SQLITE_OK) {
      // A failed open usually still leaves a handle, which holds the message and must be closed.
      // The message is copied first, because closing frees it.
      const std::string why = path + " can't be opened: " + (handle ? sqlite3_errmsg(handle) : "no memory");
      sqlite3_close(handle);
      // The low byte of an extended code is its basic code: SQLITE_IOERR_READ is 266, and 266 &
      // 0xff is 10, SQLITE_IOERR.
      if ((code & 0xff) == SQLITE_IOERR) throw DamagedDatabase(why);  // the disk can't read its first page
      throw std::runtime_error(why);
    }
    // If another process has locked the file, a statement waits up to five seconds before it
    // fails.
    sqlite3_busy_timeout(handle, 5000);
    // The bytes may come from outside. SQL in them must do nothing but read and write these tables.
    sqlite3_db_config(handle, SQLITE_DBCONFIG_DEFENSIVE, 1, nullptr);
    sqlite3_db_config(handle, SQLITE_DBCONFIG_TRUSTED_SCHEMA, 0, nullptr);
    sqlite3_limit(handle, SQLITE_LIMIT_ATTACHED, 0);
  }
  ~Connection() {
    // SQLite refuses to close a connection that still has statements, so they go first.
    forget();
    sqlite3_close(handle);
  }
  void forget() {
    for (const auto& [sql, statement] : idle) sqlite3_finalize(statement);
    idle.clear();
  }
  // Call this right after the call that failed: the next SQLite call on this connection may
  // replace the code and the message.
  [[noreturn]] void fail(const std::string& sql) const {
    const std::string what = sqlite3_errmsg(handle) + (": " + sql);
    const int code = sqlite3_errcode(handle);
    if (code == SQLITE_FULL) throw std::runtime_error("there is no room left for " + path);
    if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw DamagedDatabase(what);
    if (code == SQLITE_NOMEM || code == SQLITE_TOOBIG) throw DamagedDatabase(what);  // a damaged length makes a row look endless
    throw std::runtime_error(what);
  }
};

struct Database::Rows::Statement {
  std::shared_ptr<Database::Connection> connection;
  std::string sql;
  sqlite3_stmt* handle = nullptr;
  ~Statement() {
    if (!handle) return;
    sqlite3_reset(handle);
    // select() doesn't bind null values, so a value left from the last use would take their place.
    sqlite3_clear_bindings(handle);
    if (connection->idle.size() >= 100) connection->forget();  // SQL that contains numbers differs each time, so there can be many
    // If another Rows with the same SQL came back earlier, its statement keeps the place and this
    // one is freed.
    if (!connection->idle.emplace(std::move(sql), handle).second) sqlite3_finalize(handle);
  }
};

void Database::open(std::string_view bytes) {
  // Only a database that has passed the check below replaces the current one. If anything throws,
  // the old one stays open.
  const auto fresh = std::make_shared<Connection>();
  if (!bytes.empty()) {
    // SQLite will own this memory, and resize and free it itself, so it must come from SQLite's
    // own allocator.
    auto* copy = static_cast<unsigned char*>(sqlite3_malloc64(bytes.size()));
    if (!copy) throw std::runtime_error("no memory for a database");
    std::memcpy(copy, bytes.data(), bytes.size());
    const auto size = sqlite3_int64(bytes.size());
    sqlite3_deserialize(fresh->handle, "main", copy, size, size, SQLITE_DESERIALIZE_FREEONCLOSE | SQLITE_DESERIALIZE_RESIZEABLE);
    // Deserializing doesn't look at the bytes. Reading the schema does, so bytes that are no
    // database fail here and not at the first real query.
    if (sqlite3_exec(fresh->handle, "SELECT count(*) FROM sqlite_master", nullptr, nullptr, nullptr) != SQLITE_OK)
      throw std::runtime_error(std::string("the database can't be read: ") + sqlite3_errmsg(fresh->handle));
  }
  connection = fresh;
}

void Database::openFile(const std::string& path) { connection = std::make_shared<Connection>(path); }

Database::Rows Database::select(const std::string& sql, std::span<const Json> values) const {
  if (!connection) throw std::runtime_error("no database is open: " + sql);
  auto statement = std::make_unique<Rows::Statement>();
  statement->connection = connection;
  statement->sql = sql;
  // Empty SQL, or a mere comment, prepares without an error but gives no statement. That counts as
  // a failure, too.
  if (const auto ready = connection->idle.find(sql); ready != connection->idle.end()) {
    statement->handle = ready->second;
    connection->idle.erase(ready);
  } else if (sqlite3_prepare_v2(connection->handle, sql.c_str(), -1, &statement->handle, nullptr) != SQLITE_OK || !statement->handle)
    connection->fail(sql);
  sqlite3_stmt* const at = statement->handle;
  if (sqlite3_bind_parameter_count(at) != int(values.size()))
    throw std::runtime_error("there are " + text(values.size()) + " values for the ? in: " + sql);
  // SQLite counts places from 1. A value that matches no branch stays unbound, which SQL sees as
  // NULL.
  for (int place = 1; const Json& value : values) {
    // SQLITE_TRANSIENT makes SQLite copy the text, as the rows are often read after the caller's
    // values are gone.
    if (value.kind() == Json::string) sqlite3_bind_text(at, place, value.str().c_str(), int(value.str().size()), SQLITE_TRANSIENT);
    else if (value.kind() == Json::real) sqlite3_bind_double(at, place, as<double>(value));
    else if (value.plain()) sqlite3_bind_int64(at, place, value.kind() == Json::boolean ? as<bool>(value) : as<int64_t>(value));
    ++place;
  }
  const int count = sqlite3_column_count(at);
  return Rows(std::move(statement), count);
}

std::vector<Json> Database::rows(const std::string& sql, std::span<const Json> values) const {
  std::vector<Json> all;
  // A statement does its work only when it is stepped, so SQL that changes data runs in the first
  // next(), even though it gives no row.
  for (Rows rows = select(sql, values); rows.next();) all.push_back(rows.row());
  return all;
}

std::string Database::bytes() const {
  sqlite3_int64 size = 0;
  unsigned char* const copy = connection ? sqlite3_serialize(connection->handle, "main", &size, 0) : nullptr;
  // Without an open database the copy is null and the result is empty, which open() takes as an
  // empty database.
  std::string bytes(reinterpret_cast<const char*>(copy), copy ? size_t(size) : 0);
  sqlite3_free(copy);
  return bytes;
}

Database::Rows::Rows(std::unique_ptr<Statement> statement, int count) : statement(std::move(statement)), count(count) {}
// This stands here because Statement is an incomplete type in the header, where its unique_ptr
// couldn't delete it.
Database::Rows::~Rows() = default;

// Stop calling this once it has returned false: SQLite would start the statement again, and an
// INSERT would insert twice.
bool Database::Rows::next() {
  const int state = sqlite3_step(statement->handle);
  if (state != SQLITE_ROW && state != SQLITE_DONE) statement->connection->fail(statement->sql);
  return state == SQLITE_ROW;
}

std::string_view Database::Rows::name(int column) const { return sqlite3_column_name(statement->handle, column); }

Json Database::Rows::operator[](int column) const {
  sqlite3_stmt* const at = statement->handle;
  switch (sqlite3_column_type(at, column)) {
    case SQLITE_NULL: return {};
    case SQLITE_INTEGER: return int64_t(sqlite3_column_int64(at, column));
    case SQLITE_FLOAT: return sqlite3_column_double(at, column);
    // Text and blobs both become strings. The length comes from SQLite, so zero bytes inside them
    // are kept.
    default: {
      const auto* text = static_cast<const char*>(sqlite3_column_blob(at, column));  // null when it is empty
      return std::string(text ? text : "", size_t(sqlite3_column_bytes(at, column)));
    }
  }
}

Json Database::Rows::row() const {
  std::vector<Json::Pair> values;
  values.reserve(size_t(count));
  for (int i = 0; i < count; ++i)
    if (Json value = (*this)[i]; !value.isNull()) values.emplace_back(name(i), std::move(value));
  return Json::members(std::move(values));
}

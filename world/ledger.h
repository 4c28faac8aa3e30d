// Knows to which record each list and object in memory belongs. So only what has changed is compared and saved.
#pragma once
#include <map>
#include <set>
#include <span>
#include <unordered_map>

#include "engine/core/journal.h"

namespace world {

class Ledger {
 public:
  using Names = std::set<std::string, std::less<>>;
  struct Owner;
  struct Table {
    Owner* owner;
    std::string name;
    int64_t id = 0;                        // of the file's row for the table itself (see Row). 0: there is none
    Json kept = {};                        // that row's value, if it can be compared
    std::map<int64_t, Json> records = {};  // by the ids of their rows in the file. Later records have higher ids
  };
  struct Owner {
    std::string name;  // "players/7", "accounts/1003", "shared"
    Json all;
    std::map<std::string, Table, std::less<>> tables = {};
    Names news = {};  // tables that have changed since this was last cleared
  };
  // A row of the file: a record, or a table without its records. If a table is a list of records, its own row holds an empty list.
  struct Row {
    int64_t id;
    Table* table;
    bool isRecord;
    Json* value;  // null: deleted
  };

  void open(const std::string& owner, const Json& all);  // adds a new owner with all tables
  void close(const std::string& owner);                  // forgets an owner that was never saved
  // Adds a row of the file, and returns all that its owner has so far.
  Json read(const std::string& owner, const std::string& table, bool isRecord, int64_t id, Json value);

  Names& newsOf(const std::string& owner, std::span<const Journal::Change> changes);
  const std::vector<Row>& changed(std::span<const Journal::Change> changes);  // the rows to write
  std::vector<Row> all();                                                     // all rows written so far
  void accept(std::span<const Journal::Change> changes);                      // the changed rows have been written

 private:
  struct Spot {
    Owner* owner;
    Table* table;  // null: the owner's whole document
    int64_t id;    // of the record's row. 0: it isn't in a record
    auto operator<=>(const Spot&) const = default;
  };
  Table& tableOf(Owner& owner, const std::string& name);
  Spot spotOf(const Journal::Change& change);
  void compare(Table& table);
  void learn(Json& value, const Spot& spot);
  void forget(const Json& value, const Spot& spot);

  std::map<std::string, Owner> owners;
  std::unordered_map<const void*, Spot> spots;  // by the address of the list or object
  std::set<Spot> touched;                       // to be saved, although no journal names them
  std::vector<Table*> compared;
  std::vector<Row> rows;
  int64_t last = 0;  // the highest id of a row
};

}  // namespace world

// Where in the realm each list and object stands. So whatever has changed is known by its place, and nothing else need be looked at.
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
    int64_t id = 0;                        // of the row that keeps the table itself; 0: there is none
    Json kept = {};                        // what that row says, where it can be compared
    std::map<int64_t, Json> records = {};  // by the ids of their rows, which rise as they follow each other
  };
  struct Owner {
    std::string name;  // "players/7", "accounts/1003", "shared"
    Json all;
    std::map<std::string, Table, std::less<>> tables = {};
    Names news = {};  // tables that have changed since somebody cleared this
  };
  // What is kept by itself: a record, or the table: its value, or an empty list that its records follow.
  struct Row {
    int64_t id;
    Table* table;
    bool isRecord;
    Json* value;  // none: it is gone
  };

  void open(const std::string& owner, const Json& all);                                                  // all that is in it is new
  void close(const std::string& owner);                                                                  // who was opened, but never kept
  Json read(const std::string& owner, const std::string& table, bool isRecord, int64_t id, Json value);  // a row; the owner's document

  Names& newsOf(const std::string& owner, std::span<const Journal::Change> changes);
  const std::vector<Row>& changed(std::span<const Journal::Change> changes);  // the rows to be written
  std::vector<Row> all();                                                     // those that have been
  void accept(std::span<const Journal::Change> changes);                      // they are

 private:
  struct Spot {
    Owner* owner;
    Table* table;  // none: it is the owner's whole document
    int64_t id;    // of the record; 0: of none
    auto operator<=>(const Spot&) const = default;
  };
  Table& tableOf(Owner& owner, const std::string& name);
  Spot spotOf(const Journal::Change& change);
  void compare(Table& table);
  void learn(Json& value, const Spot& spot);
  void forget(const Json& value, const Spot& spot);

  std::map<std::string, Owner> owners;
  std::unordered_map<const void*, Spot> spots;  // by where it lies in memory
  std::set<Spot> touched;                       // and not yet kept
  std::vector<Table*> compared;
  std::vector<Row> rows;
  int64_t last = 0;  // the latest id of a row
};

}  // namespace world

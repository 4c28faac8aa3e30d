// A player as the server keeps them: one document of tables, with the names that replies use.
#pragma once
#include <map>
#include <set>

#include "world/rules.h"

namespace world {

// What content/world/records/ says about a table.
struct RecordKind {
  std::string key;      // the field that finds a record. "": the table is a single record
  Json made;            // a new record, with all its fields
  Json gone;            // what the game receives for a deleted record; a record with these values counts as deleted
  Json moments;         // fields that hold a time, and how many seconds ahead of now each can be
  std::string changes;  // the reply key for changed fields alone
  bool silent = false;  // never sent to the game
  bool shared = false;  // one table for all players, and silent
  int keeps = 0;        // only so many records stay, the latest. 0: all
  Term each = {};       // with `keeps`: that many records stay for each value of this expression
};
using RecordKinds = std::map<std::string, RecordKind, std::less<>>;
RecordKinds readRecordKinds(const Json& document);

// Returns which part of a value its example lacks, or has in another type: "num is 12.5". "": none. An example of null allows any value.
std::string misfit(const Json& value, const Json& example, const std::string& name);
bool alike(const Json& a, const Json& b);

class Player {
 public:
  explicit Player(int uid = 0, Json all = Json::members({})) : uid(uid), all(std::move(all)) {}
  int uid;
  Json all;  // table -> records
  struct Asked {
    int64_t at = 0, age = -1;
  } asked;  // when the red dots were last calculated, and Realm::age then

  Json record(const RecordKinds& kinds, std::string_view table, const Json& key) const;  // null when there is none
  Json add(const RecordKinds& kinds, const std::string& table, int id);                  // returns the new record
  void remove(const std::string& table, const Json& record);

  // Adds to a reply what has changed since the last one. news: the tables that may have changed. login: adds everything.
  using Names = std::set<std::string, std::less<>>;
  void tell(const RecordKinds& kinds, const Names& news, Json& reply, bool login);
  // Notes that the game has the values of this older reply again, as it was sent once more.
  void toldAgain(const RecordKinds& kinds, Names& news, const Json& reply);

 private:
  Json told = Json::members({});
};

}  // namespace world

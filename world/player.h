// A player as the server knows him: one document, whose tables bear the names under which replies carry them.
#pragma once
#include <map>
#include <set>

#include "world/rules.h"

namespace world {

// What content/world/records/ tells of a table.
struct RecordKind {
  std::string key;      // by which the game merges its records; a table without one is a single record
  Json made;            // a new record, with all its fields
  Json gone;            // the fields by which the game is told that a record is gone; a record that has them is
  Json moments;         // fields that hold a time, with the seconds by which it can lie ahead
  std::string changes;  // the reply key that takes changed fields alone
  bool silent = false;  // the game isn't told of it
  bool shared = false;  // there is one for all players; it is silent too
  int keeps = 0;        // so many, the latest; 0: all
  Term each = {};       // … for each value of this
};
using RecordKinds = std::map<std::string, RecordKind, std::less<>>;
RecordKinds readRecordKinds(const Json& document);

// Where a value hasn't the kind of its example (a whole number, a text, a list of such): "num is 12.5". An example of null takes all.
std::string misfit(const Json& value, const Json& example, const std::string& name);
bool alike(const Json& a, const Json& b);

class Player {
 public:
  explicit Player(int uid = 0, Json all = Json::members({})) : uid(uid), all(std::move(all)) {}
  int uid;
  Json all;  // table -> records
  struct Asked {
    int64_t at = 0, age = -1;
  } asked;  // for his red dots: when, and how old the realm was

  Json record(const RecordKinds& kinds, std::string_view table, const Json& key) const;  // null when there is none
  Json add(const RecordKinds& kinds, const std::string& table, int id);                  // a new one
  void remove(const std::string& table, const Json& record);

  // Puts what changed since the game was last told into a reply; only the tables named as news can have. The game is taken to know it then.
  using Names = std::set<std::string, std::less<>>;
  void tell(const RecordKinds& kinds, const Names& news, Json& reply, bool login);
  void toldAgain(const RecordKinds& kinds, Names& news, const Json& reply);  // an older reply went out again: the game now has what it says

 private:
  Json told = Json::members({});
};

}  // namespace world

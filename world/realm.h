// What all players share, and the rule that whatever happens in it happens whole or not at all.
#pragma once
#include <functional>
#include <random>

#include "engine/core/clock.h"
#include "world/calendar.h"
#include "world/chronicle.h"
#include "world/player.h"
#include "world/rules.h"

namespace world {

class Realm {
 public:
  void read(const std::string& content);  // its tables, texts, rules and kinds of records; throws with file and line

  // Runs the change. Should it throw, players, shared things, the account and the pushes are as they were, and it throws on.
  void transact(const Json& account, const std::function<void()>& change);
  Player& touch(int uid);                               // the way to a player within a transaction; he is made when there is none
  Player commons() const { return Player(0, shared); }  // holds the tables that belong to nobody

  std::string say(const Json& text, const Json& language) const { return chronicle.text(text, as<int>(language, 2) == 0 ? "zh_CN" : "en"); }
  int64_t now() const;
  int64_t midnight(int days) const { return dayBegins(dayOf(now()) + days); }  // so many after the one that began this day
  int64_t today() const { return midnight(0); }
  int64_t monday(int weeks = 0) const { return midnight(7 * weeks - int((dayOf(now()) + 3) % 7)); }
  int nextId();
  void note(std::string what);

  Chronicle chronicle;
  Rules rules;
  RecordKinds records;
  std::map<int, Player> players;
  std::map<std::string, Json> accounts;                 // by open id: name, password and session as digests, the player in each zone
  std::map<std::string, std::string> codes;             // that were sent to a name or number, never written down
  Json shared{{"last", 1000}, {"chat", Json::list()}};  // what belongs to nobody; "last": the last number given to anything
  Json given;                                           // further names that rules know: the constants, the zone's address and port
  int64_t ahead = 0;                                    // seconds by which the clock was moved
  mutable SteadyClock clock;
  std::mt19937 chance{seedOfDice()};
  std::vector<std::pair<int, Json>> pushes;  // to whom, and what; 0: to everybody, -5: but player 5
  std::vector<std::string> notes;            // what happened, for the lever that asks

 private:
  std::map<int, Json> untouched;  // players as the transaction found them; null: he wasn't there
};

}  // namespace world

// What happens because time passes: timers, new days and new weeks.
#pragma once
#include "world/turn.h"

namespace world {

// The timers of the player for whom a rule runs. If it runs without a player, they are the realm's.
class Timers {
 public:
  explicit Timers(Turn& turn);
  void start(const std::string& rule, const std::string& name, int64_t seconds, const Json& with);  // replaces a timer of the same name
  void hasten(const std::string& name, int64_t seconds);  // shortens the wait, and runs the timer if it is due then
  void cancel(const std::string& name);
  int64_t left(const std::string& name) const;  // seconds. 0: there is no such timer

 private:
  int placeOf(const std::string& name) const;
  Turn& turn;
  Json all;
};

// Runs a rule without a request, as one transaction. Player 0 is the realm itself. Errors are logged.
void happen(Realm& realm, int uid, std::string_view rule, const Json& with = Json::members({}));
// Runs all due timers, and days and weeks that have begun, in their order. Each has its own time as "now". Returns after each midnight, so
// that a missed year isn't one transaction. True: there may be more.
bool catchUp(Realm& realm);
void catchUpPlayer(Realm& realm, int uid);  // begins the player's new day and week, at their next request

}  // namespace world

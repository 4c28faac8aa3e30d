// What happens because time passes: timers, new days and new weeks.
#pragma once
#include "world/turn.h"

namespace world {

// The rules that wait for their time, of the player whose turn it is; in a rule of the realm, the realm's.
class Timers {
 public:
  explicit Timers(Turn& turn);
  void start(const std::string& rule, const std::string& name, int64_t seconds, const Json& with);  // takes the place of one of that name
  void hasten(const std::string& name, int64_t seconds);                                            // runs it, if its time has come by that
  void cancel(const std::string& name);
  int64_t left(const std::string& name) const;  // seconds; 0 where there is none

 private:
  int placeOf(const std::string& name) const;
  Turn& turn;
  Json all;
};

// Runs a rule that nobody has asked for, as one transaction; player 0 is the realm itself. What goes wrong is logged.
void happen(Realm& realm, int uid, std::string_view rule, const Json& with = Json::members({}));
// Lives through what is due in the realm, in the order of its moments and each with that moment as "now": timers, and days and weeks as
// they begin. It stops at each midnight, so that a year is no single transaction. True: there may be more.
bool catchUp(Realm& realm);
void catchUpPlayer(Realm& realm, int uid);  // his new day and week, which begin when he is next heard of

}  // namespace world

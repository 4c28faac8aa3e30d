// The server's days in different time zones, and its clock.
#include "world/calendar.h"

#include <doctest/doctest.h>

#include "tests/guest.h"
#include "tests/zone.h"

using namespace world;

namespace {

constexpr int64_t hour = 3600, wednesday = 1781654400;  // 2026-06-17 0:00 UTC

}  // namespace

// In these zone names the sign is that of hours west of Greenwich, so CST-8 is eight hours ahead
// of UTC: 17:00 UTC on Wednesday is already 1:00 on Thursday there, and that day began at 16:00
// UTC. The rows with a change of clocks have days of 23 and 25 hours.
TEST_CASE("a day begins at midnight in the server's time zone, and a week on Monday") {
  struct Case {
    const char* zone;
    int64_t moment, midnight, next;
  };
  constexpr int64_t spring = 1774738800, autumn = 1792879200;  // Berlin's 29 March and 25 October 2026, 0:00
  constexpr int64_t santiago = 1788667200;                     // 6 September: the clock jumps from midnight to one o'clock
  for (const Case& each : {Case{"UTC0", wednesday, wednesday, 24 * hour},
                           {"UTC0", wednesday - 1, wednesday - 24 * hour, 24 * hour},
                           {"CST-8", wednesday + 17 * hour, wednesday + 16 * hour, 24 * hour},
                           {"PST8", wednesday + 2 * hour, wednesday - 16 * hour, 24 * hour},
                           {"IST-5:30", wednesday, wednesday - 5 * hour, 24 * hour},
                           {"CET-1CEST,M3.5.0,M10.5.0/3", spring + 9 * hour, spring, 23 * hour},
                           {"CLT4CLST,M9.1.0/0,M4.1.0/0", santiago + 9 * hour, santiago, 23 * hour},
                           {"CET-1CEST,M3.5.0,M10.5.0/3", autumn + 24 * hour, autumn, 25 * hour}}) {
    const Zone zone(each.zone);
    const int64_t day = dayOf(each.moment);
    // The day's beginning, the beginning of the next and the second before midnight pin down both
    // ends. For the autumn row, 24 hours after midnight is still the same day, which fails if days
    // are counted as 24 hours.
    CHECK_MESSAGE(dayBegins(day) == each.midnight, std::string(each.zone));
    CHECK_MESSAGE(dayBegins(day + 1) == each.midnight + each.next, std::string(each.zone));
    CHECK_MESSAGE(dayOf(each.midnight - 1) == day - 1, std::string(each.zone));
  }
}

TEST_CASE("each date comes once, even if the saved game moves to another time zone") {
  const char *const berlin = "CET-1CEST,M3.5.0,M10.5.0/3", *const london = "GMT0BST,M3.5.0/1,M10.5.0", *const tokyo = "JST-9";
  const char *const california = "PST8PDT,M3.2.0,M11.1.0", *const auckland = "NZST-12NZDT,M9.5.0,M4.1.0/3", *const honolulu = "HST10";
  struct Case {
    const char *from, *to;
    int64_t leaves, next;  // leaves: when the server moves; next: when the next day begins. In hours after Wednesday 0:00 UTC
  };
  // In the fourth row Thursday has begun in Berlin before the move. London reaches Thursday an
  // hour later, but that date has been used, so the next day is Friday, 47 hours after the start.
  for (const Case& each : {Case{berlin, berlin, 14, 22},
                           {berlin, london, 14, 23},
                           {london, berlin, 14, 22},
                           {berlin, london, 22, 47},  // it is Thursday in Berlin, and still Wednesday in London
                           {california, tokyo, 14, 15},
                           {tokyo, california, 14, 31},
                           {tokyo, california, 16, 55},
                           {auckland, auckland, 11, 12},
                           {honolulu, tokyo, 14, 15},  // they are nearly a day apart
                           {auckland, california, 14, 55},
                           {auckland, california, 110, 151}}) {  // it is Monday in Auckland, and still Sunday in California
    CAPTURE(std::string(each.from));
    CAPTURE(std::string(each.to));
    // Set before the player is made, so that the game begins in the first zone.
    const Zone zone(each.from);
    Guest player;
    const auto get = [&](const std::string& what) { return player.world.command("get " + what); };
    // Moves the game's clock to a given moment by adding the difference from now, then sends a
    // request so that the server notices a new day.
    const auto at = [&](int64_t moment) {
      player.world.command(format("time +{0}", wednesday + moment - as<int64_t>(Json(get("now")))));
      player.ask("Main.turn");
      return get("user.numAddAction");
    };
    at(each.leaves * hour);
    // A new day sets this counter back to 0, so the 2 shows that none has begun.
    player.world.command("set user.numAddAction = 2");
    const std::string began = get("list(today, monday)");
    Zone::use(each.to);
    CHECK(at(each.leaves * hour + 600) == "2");
    // The move itself must change neither the day nor the week, even where the new zone is still
    // in the week before.
    CHECK(get("list(today, monday)") == began);
    CHECK(at(each.next * hour - 60) == "2");
    CHECK(at(each.next * hour + 60) == "0");
  }
}

TEST_CASE("on days when the clocks change, each hour is where the clocks show it") {
  const Zone zone("CET-1CEST,M3.5.0,M10.5.0/3");
  constexpr int64_t spring = 1774738800, autumn = 1792879200;  // 0:00
  for (const auto& [midnight, change] : {std::pair(spring, -hour), std::pair(autumn, hour), std::pair(wednesday - 2 * hour, int64_t(0))})
    for (const int64_t clock : {int64_t(0), hour, 14 * hour + 900, 24 * hour}) {
      // After three o'clock the clocks have changed, so 14:15 on the spring day is only 13 hours
      // and 15 minutes after midnight.
      const int64_t moment = midnight + clock + (clock > 3 * hour ? change : 0);
      CHECK(atTime(dayOf(midnight), clock) == moment);
      // 24:00 is the next day's midnight, which the clock shows as 0:00.
      CHECK(timeOfDay(moment) == clock % (24 * hour));
    }
}

TEST_CASE("the server's clock never runs backwards, unless it was days ahead") {
  SteadyClock clock;
  clock.begin(wednesday);
  struct Case {
    const char* what;
    int64_t machine, shown;
  };
  // The rows build on each other, as they share one clock. While it is ahead of the machine it
  // runs at half speed: half an hour adds a quarter, until both agree. A lead of 797 hours is too
  // long to wait out, so there it jumps back.
  for (const Case& each : {Case{"begun an hour too early", wednesday - hour, wednesday},
                           {"half an hour passes", wednesday - hour / 2, wednesday + hour / 4},
                           {"both agree again", wednesday + 2 * hour, wednesday + 2 * hour},
                           {"set ahead", wednesday + 800 * hour, wednesday + 800 * hour},
                           {"and back", wednesday + 3 * hour, wednesday + 3 * hour}})
    CHECK_MESSAGE(clock.at(double(each.machine)) == each.shown, std::string(each.what));
}

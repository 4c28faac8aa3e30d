#include "world/calendar.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

#include "world/turn.h"

namespace world {

constexpr int64_t day = 86400;

static int64_t floored(int64_t number, int64_t by) { return number / by - (number % by < 0); }

int zoneHours(int64_t moment) {
  const std::time_t at = std::time_t(moment);
  std::tm parts{};
  localtime_r(&at, &parts);
  return int(floored(parts.tm_gmtoff, 3600));
}

int64_t dayOf(int64_t moment) { return floored(moment + zoneHours(moment) * 3600, day); }

int64_t dayBegins(int64_t number) { return atTime(number, 0); }
int64_t likelyDateOf(int64_t midnight) {
  // ahead: how many seconds the time zone would be ahead of UTC. Real ones are at most 14 hours ahead and 12 behind.
  const int64_t about = dayOf(midnight + day / 2), ahead = about * day - midnight;
  return about - (ahead > 14 * 3600) + (ahead < -12 * 3600);
}
int64_t timeOfDay(int64_t moment) { return moment + zoneHours(moment) * 3600 - dayOf(moment) * day; }
int64_t atTime(int64_t number, int64_t time) {
  const int64_t shown = number * day + time, about = shown - zoneHours(shown) * 3600, moment = shown - zoneHours(about) * 3600;
  return dayOf(moment) < number ? about : moment;  // if summer time begins at midnight, the day begins at 1 o'clock
}

int64_t SteadyClock::at(double machineTime) {
  const double passed = machine ? std::max(0., machineTime - machine) : 0;
  machine = machineTime;
  shown = shown - machineTime > most ? machineTime : std::max(machineTime, shown + passed / 2);
  return int64_t(shown);
}

// --- functions for rules

static int64_t momentIn(Given given) { return int64_t(numberIn(given[0])); }

static const Function dates[] = {
    {"dayOf", 1, [](Turn&, Given given) { return Json(dayOf(momentIn(given))); }},
    {"dayBegins", 1, [](Turn&, Given given) { return Json(dayBegins(momentIn(given))); }},
    {"dateOf", 1, [](Turn& turn, Given given) { return Json(turn.realm.dateOf(momentIn(given))); }},
    {"timeOfDay", 1, [](Turn&, Given given) { return Json(timeOfDay(momentIn(given))); }},
    {"atTime", 2, [](Turn&, Given given) { return Json(atTime(momentIn(given), int64_t(numberIn(given[1])))); }},
    {"weekday", 1, [](Turn&, Given given) { return Json((dayOf(momentIn(given)) + 3) % 7 + 1); }},  // Monday is 1
    {"dateNumber", 1,
     [](Turn&, Given given) {  // dateNumber(now) is 20240501
       using namespace std::chrono;
       const year_month_day date{sys_days(days(dayOf(momentIn(given))))};
       return Json(int(date.year()) * 10000 + int(unsigned(date.month()) * 100 + unsigned(date.day())));
     }},
    {"dayOn", 1, [](Turn&, Given given) {  // the reverse of dateNumber: dayBegins(dayOn(20240501)) is the midnight of that day
       using namespace std::chrono;
       const int date = int(momentIn(given));
       return Json(int(sys_days(year(date / 10000) / (date / 100 % 100) / (date % 100)).time_since_epoch().count()));
     }}};

// A list as a text with one item in each line.
static const Function inLines{"inLines", 1, [](Turn&, Given given) {
                                std::vector<std::string> lines;
                                for (const Json& line : pieces(given[0])) lines.push_back(line.text());
                                return Json(join(lines, "\n"));
                              }};

}  // namespace world

/*
 * Writes durations as text and converts between stamps in seconds and calendar dates. Two clocks
 * are kept apart: GetTime() and the functions built on it shift a stamp by the server's time zone
 * and calculate in UTC, while StampToDateTime() and DateTimeToStamp() leave the device's zone to
 * the C library. A DateTime doesn't record its zone, so it has to go back through the conversion
 * that matches the one it came from.
 */
#include <chrono>
#include <ctime>

#include "data/GameConfig.h"
#include "engine/core/clock.h"
#include "engine/core/letters.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/func/Func.h"

// --- durations

std::string Func::dateFormat(std::string_view format, int64_t time, bool onlyShowDay, bool showBefor) {
  if (format == "about") {
    if (time < 60) return say("Time/justNow");
    // Only the largest unit is shown and the rest is cut off, so 7199 seconds are one hour.
    const std::string much = time >= 86400  ? text(time / 86400) + say("Time/dayMark")
                             : time >= 3600 ? text(time / 3600) + say("Time/hours")
                                            : text(time / 60) + say("Time/minutes");
    return std::string(trimmed(much)) + (showBefor ? say("Time/ago") : "");
  }
  struct Shown {
    std::string_view format;
    bool hours, minutes, seconds;
  };
  static constexpr Shown all[] = {{"h:m", true, true, false},
                                  {"h:m:s", true, true, true},
                                  {"xx:xx:xx", true, true, true},
                                  {"xx:xx", false, true, true},
                                  {"xx", false, false, true}};
  // A format that isn't in the table shows the days and then the full time.
  Shown shown{format, true, true, true};
  bool days = true;
  for (const Shown& each : all)
    if (each.format == format) {
      shown = each;
      days = false;
    }
  int64_t hours = time / 3600, minutes = time % 3600 / 60, seconds = time % 60;
  std::string result;
  if (days || onlyShowDay) {
    // Less than a day is shown as a time, even if only days were asked for.
    if (time < 86400) return dateFormat("h:m:s", time);
    result = text(time / 86400) + say("Time/dayMark");
    // Hours wrap only when the days are shown. In the format "h:m:s", 90000 seconds are 25:00:00.
    hours %= 24;
  }
  if (onlyShowDay) return result;
  // A unit that isn't shown is added to the next smaller one, so nothing is lost: 3700 seconds are
  // 61:40 as "xx:xx" and 3700 as "xx".
  if (shown.hours) result += padded(hours, 2) + ":";
  else minutes += hours * 60;
  if (shown.minutes) result += padded(minutes, 2) + (shown.seconds ? ":" : "");
  else seconds += minutes * 60;
  if (shown.seconds) result += padded(seconds, 2);
  return result;
}

std::string Func::dateFormatDay(int64_t time) {
  struct Step {
    int64_t size;
    TextId unit, next;
    int64_t nextSize;
  };
  // The first unit that fits is used together with the one below it: 3725 seconds give 1 hour and
  // 125 / 60 = 2 minutes.
  for (const Step& step : {Step{86400, "Time/dayMark", "Time/hourMark", 3600},
                           {3600, "Time/hourMark", "Time/minuteMark", 60},
                           {60, "Time/minuteMark", "Time/seconds", 1}})
    if (time >= step.size) return tidied(text(time / step.size) + say(step.unit) + text(time % step.size / step.nextSize) + say(step.next));
  return text(time) + say("Time/seconds");
}

std::string Func::FormatTimeLeast(int64_t timeleast, std::string_view ext) {
  const std::string left = timeleast < 86400
                               ? say("Time/clock", padded(timeleast / 3600, 2), padded(timeleast / 60 % 60, 2), padded(timeleast % 60, 2))
                               : say("Time/daysAndHours", timeleast / 86400, timeleast % 86400 / 3600);
  return ext.empty() ? left : replaced(std::string(ext), "{0}", left);
}

// Monday is 1. Both 0 and 7 give Sunday, as does any other number outside 1 to 6.
std::string Func::WeekDayToString(int day) { return day >= 1 && day <= 6 ? say(TextId(9029 + day)) : say("Time/sunday"); }

std::string Func::formationLastDay(int64_t time) {
  const auto dayBegan = [](int64_t stamp) {
    DateTime date = StampToDateTime(stamp);
    date.hour = date.minute = date.second = 0;
    return DateTimeToStamp(date);
  };
  // Half a day is added before dividing. After a day of 23 hours the difference is 82800, which
  // alone would give 0; with 43200 more it gives 1.
  const int64_t days = (dayBegan(Singleton::curServerTime()) - dayBegan(time) + 43200) / 86400;  // some days have 23 or 25 hours
  return days < 1 ? say("Time/today") : say("Time/daysAgo", days);
}

std::string Func::LeaveTip(int64_t timeLogin) {
  const int64_t elapsed = Singleton::curServerTime() - timeLogin;
  // A login stamp that lies ahead of the server's time also counts as online.
  if (elapsed < 120) return say("Time/online");
  // Up to 365 days the time away is shown, after that the date of the last login.
  if (elapsed < 31536000) return say("Time/awayFor") + dateFormat("about", elapsed);
  const DateTime date = GetTime(timeLogin);
  return text(date.year) + "-" + text(date.month) + "-" + text(date.day);
}

// --- dates

static int64_t utcOf(const DateTime& date) {
  using namespace std::chrono;
  // The day is added to the first of the month, so a day past the month's end runs on into the
  // next month.
  const sys_days day = sys_days(year(date.year) / month(unsigned(date.month)) / std::chrono::day(1)) + days(date.day - 1);
  return int64_t(day.time_since_epoch().count()) * 86400 + date.hour * 3600 + date.minute * 60 + date.second;
}
static DateTime dateOf(int64_t seconds) {
  using namespace std::chrono;
  // Rounds down, also before 1970: -1 belongs to day -1 and leaves a rest of 86399, which is
  // 23:59:59. Plain integer division would give day 0 and a negative rest.
  const sys_days day(days(int(std::floor(double(seconds) / 86400))));
  const year_month_day date(day);
  const int rest = int(seconds - int64_t(day.time_since_epoch().count()) * 86400);
  return {int(date.year()), int(unsigned(date.month())), int(unsigned(date.day())), rest / 3600, rest / 60 % 60, rest % 60};
}
int DateTime::weekday() const {
  const int64_t day = int64_t(std::floor(double(utcOf(*this)) / 86400));
  // Day 0, the first of January 1970, was a Thursday, hence the 4. Adding 7 after the first
  // remainder keeps earlier days from giving a negative result.
  return int(((day + 4) % 7 + 7) % 7);
}

// The stamp is shifted first and then read as UTC, so the fields show the server's local time.
DateTime Func::GetTime(int64_t stamp) { return dateOf(stamp + GameConfig::TIMEZONE * 3600); }
int64_t Func::GetServerUnixTimestamp() {
  const DateTime now = GetTime(Singleton::curServerTime());
  return Singleton::curServerTime() - now.hour * 3600 - now.minute * 60 - now.second;
}
int64_t Func::GetCurDateMonday() {
  const int weekday = GetTime(Singleton::curServerTime()).weekday();
  // On a Wednesday this adds 8 - 3 = 5 days and on a Sunday 1. On a Monday it adds 7, so the
  // result is never today.
  return GetServerUnixTimestamp() + (weekday ? 8 - weekday : 1) * 86400;
}

bool Func::dayEndsSoon() {
  constexpr int day = 86400;
  // True from second 85500 of the day, which is 23:45:00.
  return secondOfDay() >= day - worthwhile;
}

DateTime Func::StampToDateTime(int64_t stamp) {
  const time_t at = time_t(stamp);
  tm parts{};
  localtime_r(&at, &parts);
  return {parts.tm_year + 1900, parts.tm_mon + 1, parts.tm_mday, parts.tm_hour, parts.tm_min, parts.tm_sec};
}
int64_t Func::DateTimeToStamp(const DateTime& time) {
  tm parts{};
  parts.tm_year = time.year - 1900;
  parts.tm_mon = time.month - 1;
  parts.tm_mday = time.day;
  parts.tm_hour = time.hour;
  parts.tm_min = time.minute;
  parts.tm_sec = time.second;
  // A negative value lets mktime find out whether daylight saving time applies on that date.
  parts.tm_isdst = -1;
  return mktime(&parts);
}
int64_t Func::GetCurDateZero() {
  // Goes through the calendar instead of subtracting the time of day, which would miss midnight on
  // a day when the clocks change.
  DateTime now = StampToDateTime(getLocalTimeStamp());
  now.hour = now.minute = now.second = 0;
  return DateTimeToStamp(now);
}
int64_t Func::getLocalTimeStamp() { return GetUnixTimestamp() / 1000; }
int64_t Func::GetUnixTimestamp() { return int64_t(wallTime() * 1000); }

bool tooFast(double& last, double seconds) {
  // A last of 0 means no tap so far. A refused tap leaves last unchanged, so fast tapping doesn't
  // extend the wait: with 2 seconds, taps at 10, 11 and 12 are accepted, refused and accepted.
  if (last && loop.realTime - last < seconds) return true;
  last = loop.realTime;
  return false;
}

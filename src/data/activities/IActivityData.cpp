/*
 * Gives plans and activities their shared parsing: the two parts of a property, and date texts
 * turned into Unix time. Dates are first read in the device's time zone; realmTimer then moves the
 * result to the realm's.
 */
#include "data/activities/IActivityData.h"

#include <ctime>

#include "data/GameConfig.h"
#include "data/columns.h"
#include "engine/core/log.h"
#include "services/Singleton.h"

DESCRIBE("IActivityData", IActivityData, void, id, name, property);
DESCRIBE("EventGood", EventGood, void, id, content, type, step, cur, max, awards, originalPrice, curPrice, vip);
DESCRIBE("SnatchGood", SnatchGood, void, id, award, price, max, vip);
DESCRIBE("SnatchLog", SnatchLog, void, id, uid, name, period, snid, num, content, isOpen, isGet);
DESCRIBE("TreasureDraw", TreasureDraw, void, num, cost, obtain);
DESCRIBE("TreasureState", TreasureState, void, id, uid, num, ET);
DESCRIBE("TreasureLog", TreasureLog, void, id, uid, name, time, content);

// If the event has no property, the part that is requested first is an empty object, and the other one is null.
const Json& PropertyParts::part(const std::string& property, const char* key) const {
  return document([&] { return property.empty() || property == "NULL" ? Json{{key, Json::members({})}} : documentIn(property); })[key];
}

int64_t IActivityData::changeTimer(const std::string& timer) {
  tm parts{};
  // Lets mktime find out whether daylight saving applies on that date.
  parts.tm_isdst = -1;
  const char* rest = strptime(timer.c_str(), " %Y-%m-%d %H:%M:%S ", &parts);
  // The whole text must match, apart from spaces around it; a date without a time is logged and
  // gives 0.
  if (rest && !*rest) return mktime(&parts);
  logError("no date: " + timer);
  return 0;
}
int64_t IActivityData::realmTimer(const std::string& timer) {
  const time_t here = changeTimer(timer);
  tm parts{};
  localtime_r(&here, &parts);
  // "18:00:00" on a device at UTC+2 is first 16:00 UTC. With TIMEZONE 8, adding 2 hours and taking
  // off 8 gives 10:00 UTC, which is 18:00 in the realm.
  return here + parts.tm_gmtoff - GameConfig::TIMEZONE * 3600;
}

// Subtracting as double keeps the difference from overflowing an int.
void TreasureState::afterRead(const Json&) { ETNow = toInt(double(ET) - Singleton::curServerTime()); }

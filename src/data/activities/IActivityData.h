// What plans and activities have in common, for the panels of the activity centre.
#pragma once
#include "data/memo.h"
#include "data/table.h"
#include "engine/core/question.h"

// The two parts of an event's "property". The text is parsed at the first call and not again until drop().
class PropertyParts {
 public:
  const Json& seven(const std::string& property) const { return part(property, "1"); }
  const Json& once(const std::string& property) const { return part(property, "0"); }
  void drop() { document.drop(); }

 private:
  const Json& part(const std::string& property, const char* key) const;
  Memo<Json> document;
};

struct IActivityData : Object {
  int id = 0;
  std::string name, property;
  int PID() const { return id; }
  virtual bool IsEnd() const = 0;
  virtual int HowDay() const = 0;  // whole days left
  const Json& propertyDataSeven() const { return parts.seven(property); }
  const Json& propertyDataOnce() const { return parts.once(property); }
  static int64_t changeTimer(const std::string& timer);  // "2024-05-01 18:00:00" in the device's time zone, as Unix time
  static int64_t realmTimer(const std::string& timer);   // like changeTimer, in the realm's time zone, by which events open and close

 protected:
  PropertyParts parts;
};

// A good of an event's shop.
struct EventGood : Object {
  int id = 0, type = 0, step = 0, cur = 0, max = 0, originalPrice = 0, curPrice = 0, vip = 0;
  std::string content, awards;
};

// A prize that many players buy shares in.
struct SnatchGood : Object {
  int id = 0, price = 0, max = 0, vip = 0;
  std::string award;
};

struct SnatchLog : Object {
  int id = 0, uid = 0, period = 0, snid = 0, num = 0;
  bool isOpen = false, isGet = false;
  std::string name, content;
};

// Price and yield of the num-th draw of a treasure.
struct TreasureDraw : Object {
  int num = 0, cost = 0, obtain = 0;
};

struct TreasureState : Object {
  int id = 0, uid = 0;
  int num = 0;    // draws made
  int ET = 0;     // when it ends
  int ETNow = 0;  // seconds left when the record arrived
  void afterRead(const Json&);
};

struct TreasureLog : Object {
  int id = 0, uid = 0, time = 0;
  std::string name, content;
};

// Sets another time zone while this object exists: Zone zone("PST8").
#pragma once
#include <cstdlib>
#include <ctime>
#include <string>

struct Zone {
  explicit Zone(const char* name) : before(std::getenv("TZ") ? std::getenv("TZ") : "") { use(name); }
  ~Zone() { use(before.c_str()); }
  static void use(const char* name) {
    setenv("TZ", name, 1);
    tzset();
  }
  std::string before;
};

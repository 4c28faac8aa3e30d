// The player's preferences on this device. What he changed is written within a second, and when the game ends.
#pragma once
#include <string>

#include "engine/core/json.h"

class Preferences {
 public:
  explicit Preferences(std::string path);  // where the file is broken, the one before it counts, else the defaults
  ~Preferences();
  Preferences(const Preferences&) = delete;

  // prefs().get("playerprefs_9", 0.7f). What can't be read as the default's type is the default.
  template <class T> T get(std::string_view key, T otherwise) const { return as<T>(all[key], std::move(otherwise)); }
  std::string get(std::string_view key, const char* otherwise = "") const { return get(key, std::string(otherwise)); }
  void set(std::string_view key, Json value);  // a number, text or bool
  bool has(std::string_view key) const { return all.has(key); }
  void remove(std::string_view key);
  void clear();
  const Json& everything() const { return all; }
  bool save();  // now, if anything changed. False: it failed, which is logged, and is still to be done
  const std::string path;

 private:
  Json all;
  bool changed = false;
};

Preferences& devicePrefs();  // of the device, whoever plays on it and wherever

// Of those who play in the realm in use. Another realm calls its players by the same numbers, and may have the same address. So each that
// tells who it is has a file of its own; "": it doesn't, or it is the player's own, and theirs lie among the device's.
Preferences& prefs();
void usePrefsOf(const std::string& realm);

// The player's preferences on this device. Changes are saved within a second, and when the game ends.
#pragma once
#include <string>

#include "engine/core/json.h"

class Preferences {
 public:
  explicit Preferences(std::string path);  // if the file is damaged, the previous version is used, else the defaults
  ~Preferences();
  Preferences(const Preferences&) = delete;

  // prefs().get("playerprefs_9", 0.7f). A value that doesn't fit the default's type counts as missing.
  template <class T> T get(std::string_view key, T otherwise) const { return as<T>(all[key], std::move(otherwise)); }
  std::string get(std::string_view key, const char* otherwise = "") const { return get(key, std::string(otherwise)); }
  void set(std::string_view key, Json value);  // a number, text or bool
  bool has(std::string_view key) const { return all.has(key); }
  void remove(std::string_view key);
  void clear();
  const Json& everything() const { return all; }
  bool save();  // saves changes now. False: that failed and was logged; the next call tries again
  const std::string path;

 private:
  Json all;
  bool changed = false;
};

Preferences& devicePrefs();  // of the device, for all players and all realms

// Preferences of the players of the current realm. Another realm can have the same player numbers, and even the same address. So each realm
// that names itself has a file of its own. For all others and the game's own realm, usePrefsOf("") selects devicePrefs().
Preferences& prefs();
void usePrefsOf(const std::string& realm);

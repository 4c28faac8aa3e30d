/*
 * Holds preferences as one JSON object in memory and writes it to disk only after a change. Edits
 * set a flag, and a callback at the end of frames saves the device's file and the current realm's,
 * if there is one.
 */
#include "engine/io/prefs.h"

#include <optional>

#include "engine/core/log.h"
#include "engine/io/files.h"
#include "engine/scene/loop.h"

Preferences::Preferences(std::string place) : path(std::move(place)), all(Json::members({})) {
  readKept(path, [this](const std::string& file) {
    Json kept = Json::parse(readFile(file));
    // Thrown before `all` is replaced, so the defaults survive a file that is valid JSON but no
    // object.
    if (!kept.isObject()) throw std::invalid_argument("it holds no names");
    all = std::move(kept);
  });
}

Preferences::~Preferences() { save(); }

void Preferences::set(std::string_view key, Json value) {
  if (const Json* old = all.find(key); old && old->kind() == value.kind() && old->text() == value.text()) return;
  all.set(key, std::move(value));
  changed = true;
}

void Preferences::remove(std::string_view key) {
  changed |= has(key);
  all.remove(key);
}

void Preferences::clear() {
  changed |= all.size() > 0;
  all = Json::members({});
}

bool Preferences::save() {
  // If writeKept throws, `changed` stays true.
  if (changed) guarded("preferences", [this] { writeKept(path, all.dump()), changed = false; });
  return !changed;
}

// Created after the temporary folder of --fresh, so it is saved before that folder is deleted.
static std::optional<Preferences>& ofRealm() {
  static std::optional<Preferences> now;
  return now;
}

Preferences& devicePrefs() {
  static Preferences* const now = [] {
    static Preferences prefs(dataFile("preferences.json"));
    loop.onEnd.add(forever(), [last = -1.0, pause = 1.0]() mutable {  // not each frame: a slider that is dragged changes them all the time
      // After a save at 10.0 the next is due at 11.0, after a failed one at 40.0. A clock that has
      // gone back doesn't block saving.
      if (loop.realTime - last < pause && loop.realTime >= last) return;
      last = loop.realTime;
      const bool isKept = !ofRealm() || ofRealm()->save();
      pause = prefs.save() && isKept ? 1 : 30;
    });
    return &prefs;
  }();
  return *now;
}
Preferences& prefs() { return ofRealm() ? *ofRealm() : devicePrefs(); }
void usePrefsOf(const std::string& realm) {
  // The old realm's destructor saves its changes before the next file is read. References from
  // prefs() to it end here.
  ofRealm().reset();
  if (!realm.empty()) ofRealm().emplace(dataFile("preferences." + realm + ".json"));
}

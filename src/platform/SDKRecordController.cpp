/*
 * Stores small texts for each player as one JSON object in prefs and sends steps to the game
 * server. Reading and writing both go through recordOf, so a value is changed by loading the whole
 * object, setting one entry and storing it again.
 */
#include "platform/SDKRecordController.h"

#include "engine/io/prefs.h"

static std::string recordKey(int uid) { return "SDKRecord_" + text(uid); }

static Json recordOf(int uid) {
  Json all;
  guarded("a player's record", [&] { all = Json::parse(prefs().get(recordKey(uid), "{}")); });
  // A record that is missing or isn't an object counts as empty, so the next Save2Local replaces
  // it with a proper one.
  return all.isObject() ? all : Json::members({});
}

void SDKRecordController::InitData(int uid) {
  // Runs once for each player: an existing record is left alone, or its saved texts would be
  // reset.
  if (!prefs().get(recordKey(uid)).empty()) return;
  for (const int id : {10100, 10120, 10150, 10190, 10290, 10340}) Save2Local(uid, id, "");
}

void SDKRecordController::Save2Local(int uid, int id, const std::string& data) {
  Json all = recordOf(uid);
  // The id 10100 is stored under "p10100"; GetFromLocal builds the same key.
  all.set("p" + text(id), data);
  prefs().set(recordKey(uid), all.dump());
}

std::string SDKRecordController::GetFromLocal(int uid, int id) { return recordOf(uid)["p" + text(id)].text(); }

void SDKRecordController::Send2Server(int id, int type) {
  Json step{{"id", id}, {"no_callback", 1}};
  // Without a type the field is left out instead of being sent as -1.
  if (type != -1) step.set("type", type);
  api("PointLog.log", step, {});
}

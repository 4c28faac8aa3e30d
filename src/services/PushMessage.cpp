/*
 * Stores the reminders that the server sends and gives them to the device when the player leaves.
 * A new "push" reply replaces the whole list, and OnPause reads whatever the last one left there.
 * When the player returns, the notifications are cancelled, but the list stays for the next pause.
 */
#include "services/PushMessage.h"

#include <stdexcept>

#include "engine/io/device.h"
#include "framework/PortLine.h"

DESCRIBE("PushMessage", PushMessage, void, LoadPashInitMessage, LoadPushMessage, OnPause);
PORT(PushMessage, {0.1, "pushType", "LoadPashInitMessage"}, {0.2, "push", "LoadPushMessage"});

Question<bool()> isPaying;

void PushMessage::LoadPashInitMessage(const Json& channels) {
  for (const Json& channel : pieces(channels)) device().nameNotifications(as<int>(channel["id"]), channel["name"].text());
}

// Reads an entry's values by their order: id, type, seconds, title, text.
static PushMessageVo reminderFrom(const Json& entry) {
  std::vector<Json> values = entry.items();
  // Items and members end in one list, so an entry can be an array or an object. Names of members
  // are ignored, which makes their order matter.
  for (const auto& [key, value] : entry.members()) values.push_back(value);
  PushMessageVo reminder;
  // The size is tested first, because the reads and the two texts below use fixed positions.
  if (values.size() < 5 || !read(values[0], reminder.id) || !read(values[1], reminder.ptype) || !read(values[2], reminder.time))
    throw std::invalid_argument("no reminder: " + entry.dump());
  reminder.title = values[3].text();
  reminder.info = values[4].text();
  return reminder;
}

void PushMessage::LoadPushMessage(const Json& reminders) {
  listPushMessageBack.clear();
  for (const Json& entry : pieces(reminders)) listPushMessageBack.push_back(reminderFrom(entry));
}

void PushMessage::OnPause(bool away) {
  // While the payment screen covers the game, a pause neither schedules nor cancels anything.
  if (isPaying()) return;
  if (!away) return device().cancelNotifications();
  for (const PushMessageVo& each : listPushMessageBack) device().notify(each.id, each.time, each.title, each.info);
}

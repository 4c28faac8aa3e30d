/*
 * Starts the game's own server on the port it had last time, and stores the port it gets for the
 * next start.
 */
#include "login/ownWorld.h"

#include "engine/core/text.h"
#include "engine/io/prefs.h"

void openOwnWorld(const std::function<int(int port)>& open) {
  constexpr const char *ownPort = "OwnWorldPort", *port = "WorldPort";
  const int last = devicePrefs().get(ownPort, devicePrefs().get(port, 0));
  int now = 0;
  try {
    now = open(last);
  } catch (const std::exception&) {
    now = open(0);
  }
  // If port 5000 gives way to 5001, a remembered local server on 5000 moves along, while one on
  // another port stays.
  if (devicePrefs().get("WorldIP") == "127.0.0.1" && devicePrefs().get(port, 0) == last) devicePrefs().set(port, text(now));
  devicePrefs().set(ownPort, now);
}

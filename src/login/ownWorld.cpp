#include "login/ownWorld.h"

#include "engine/core/text.h"
#include "engine/io/prefs.h"

void openOwnWorld(const std::function<int(int port)>& open) {
  constexpr const char *ownPort = "OwnWorldPort", *port = "WorldPort";
  const int last = prefs().get(ownPort, prefs().get(port, 0));
  int now = 0;
  try {
    now = open(last);
  } catch (const std::exception&) {
    now = open(0);
  }
  if (prefs().get("WorldIP") == "127.0.0.1" && prefs().get(port, 0) == last) prefs().set(port, text(now));
  prefs().set(ownPort, now);
}

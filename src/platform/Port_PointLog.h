// Reports how far players get: numbered steps from the launch to the first fights.
#pragma once

struct Port_PointLog {
  static void ToApiPointLog(int id);                       // reports a step before the login, once for each installation
  static void ToApiPointLogSocket(int id, int type = -1);  // reports a step to the game server, which doesn't reply
};

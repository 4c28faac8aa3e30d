// Reports how far players get: numbered steps from the launch to the first fights.
#pragma once

struct Port_PointLog {
  static void ToApiPointLog(int id);                       // before the login; each step once for an installation
  static void ToApiPointLogSocket(int id, int type = -1);  // to the game server, without a reply
};

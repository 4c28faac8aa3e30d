// How far players come: numbered steps from the launch to the first fights.
#pragma once

struct Port_PointLog {
  static void ToApiPointLog(int id);                       // before the login: each once for an installation
  static void ToApiPointLogSocket(int id, int type = -1);  // over the line to the game server; nobody waits for it
};

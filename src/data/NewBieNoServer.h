// A new player's tutorial runs without the server. The configuration has a reply for each step, which is applied like a real one. At the
// end the server takes over.
#pragma once
#include "data/table.h"
#include "engine/core/callback.h"

struct Base_newbie : Object {
  int id = 0, step = 0, stepForLogin = 0;  // stepForLogin: where the tutorial continues after a login at this step
  std::string api, reJson;                 // request, and its reply with placeholders such as #uid# and #name#
};

struct NewBieNoServer {
  static bool OnStartApiBefore(const Json& reply);  // true: the tutorial's replies replace this login's reply
  // True: the tutorial has answered the request.
  static bool OnApi(const std::string& api, const Json& parms, const Callback<const Json&>& callback, bool wait);
  static bool newbieEnd();
  static std::string ReplaceJson(std::string json);
  static int newbieID();
  static void newbieID(int step);  // saves the player's step on the device
  static int career();
  static void career(int id);

  static inline int newBieUnusedInit = -1;    // the server's switch, sent at the first login; 1: this tutorial is off
  static inline bool isServerMode = false;    // true: every request goes to the server
  static inline bool firstTrueLogin = false;  // the first login's reply has been checked
};

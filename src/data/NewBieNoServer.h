// A new player's first steps need no server: the replies are in the configuration, step by step, and are applied like real ones.
// When they have led him past the tutorial, the server hears of it and takes over.
#pragma once
#include "data/table.h"
#include "engine/core/callback.h"

struct Base_newbie : Object {
  int id = 0, step = 0, stepForLogin = 0;  // stepForLogin: where he goes on who logs in at this step
  std::string api, reJson;                 // the request, and its reply with #uid#, #name# and the like
};

struct NewBieNoServer {
  static bool OnStartApiBefore(const Json& reply);  // true: this login's reply isn't applied, the tutorial's stand in its place
  static bool OnApi(const std::string& api, const Json& parms, const Callback<const Json&>& callback, bool wait);  // true: it is answered
  static bool newbieEnd();
  static std::string ReplaceJson(std::string json);
  static int newbieID();
  static void newbieID(int step);  // kept for each player
  static int career();
  static void career(int id);

  static inline int newBieUnusedInit = -1;    // the server's switch, as this run saw it first; 1: there is no such tutorial
  static inline bool isServerMode = false;    // every request goes to the server
  static inline bool firstTrueLogin = false;  // the first login's reply was looked at
};

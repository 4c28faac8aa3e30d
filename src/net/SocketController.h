// Requests as features make them, and what every reply changes before anybody hears of it.
#pragma once
#include "net/SocketServer.h"
#include "net/api.h"
#include "net/ports.h"

// The same with an end for what the server refuses: orElse instead of then.
void api(const char* name, const Json& parameters, Reply then, ErrorReply orElse, bool wait);

struct SocketController {
  static void connectWorld(Reply onConnect);
  static void connectGame(Reply onConnect);
  static void Close();  // no held reply, and the next is applied again; the line stays

  // The tables whose rows the next request asks for.
  static void AddGetDbData(const std::vector<std::string>& tables);

  // Who hears of a key of a reply, before its records are applied and even beside an error. One for each key, for the whole run.
  static void SetHandler(const std::string& code, Callback<const Json&> handler);
  static void RemoveHandler(const std::string& code);

  struct Result {
    std::string error;
    bool success;
  };
  // Applies a reply. What goes wrong with one of its keys is logged, added to the problems, and stops no other.
  static Result before(const Json& reply, std::string* problems = nullptr);

  static inline bool isUpdateBlock = false;  // the next reply is held back, unless it brings a new player
  static inline Json updateData;             // that reply
  static inline bool isServerMode = false;   // errors aren't shown
  static inline Event<> onSystemError;       // the server ended it: the cover begins anew
};

// A new player's first steps need no server: data/ answers them.
extern Question<bool(const std::string& api, const Json& parameters, const Reply& then, bool wait)> answeredOffline;
extern Question<bool(const Json& reply)> beginsOffline;  // true: the reply isn't applied, others were in its place

// What the server says to the player. Answered by the interface.
extern Question<void(const std::string& text)> showDialog, showTip, showSystemError;  // the last one logs him out
extern Question<void(const std::string& text)> tellNoRubies;                          // a price was refused for want of them
extern Question<int()> tablesRead;  // the sum of the tables from which he reads prices; 0: what he asks now holds whatever they say
extern Question<std::string()> channelAccount;  // of the publisher's kit, "acid"

// Sends the features' requests, and applies each reply before its callback runs.
#pragma once
#include "net/SocketServer.h"
#include "net/api.h"
#include "net/ports.h"

// api() with a second callback: if the server refuses, orElse runs instead of then.
void api(const char* name, const Json& parameters, Reply then, ErrorReply orElse, bool wait);

struct SocketController {
  static void connectWorld(Reply onConnect);
  static void connectGame(Reply onConnect);
  static void Close();  // forgets the held reply, and stops holding replies back; the connection stays

  // Adds tables whose rows the next request asks for.
  static void AddGetDbData(const std::vector<std::string>& tables);

  // The handler gets this key's value from each reply, even if the request was refused. It runs before the records are applied. A
  // new handler replaces the key's last one.
  static void SetHandler(const std::string& code, Callback<const Json&> handler);
  static void RemoveHandler(const std::string& code);

  struct Result {
    std::string error;
    bool success;
  };
  // Applies a reply. If a key fails, that is logged and added to the problems, and the others are still applied.
  static Result before(const Json& reply, std::string* problems = nullptr);

  static inline bool isUpdateBlock = false;  // the next reply is held back, unless it brings a new player
  static inline Json updateData;             // the reply that is held back
  static inline bool isServerMode = false;   // the server's messages aren't shown
  static inline Event<> onSystemError;       // the server has ended the session: the login screen accepts "Enter" again
};

// A new player's first steps need no server: data/ answers these requests.
extern Question<bool(const std::string& api, const Json& parameters, const Reply& then, bool wait)> answeredOffline;
extern Question<bool(const Json& reply)> replacedByTutorial;

// Show the server's messages to the player. Answered by the interface.
extern Question<void(const std::string& text)> showDialog, showTip, showSystemError;  // the last one logs the player out
extern Question<void(const std::string& text)> tellNoRubies;                          // a purchase was refused for lack of rubies
extern Question<int()> tablesChecksum;          // the server refuses requests based on other tables. 0: no check
extern Question<std::string()> channelAccount;  // an id that the publisher's SDK reports at its start, sent as "acid"

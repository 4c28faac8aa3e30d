// Answers requests: checks the session, runs the rule, and adds the changed records to the reply.
#pragma once
#include <set>

#include "net/codec.h"
#include "world/turn.h"

namespace world {

// Returns why a game of this version can't play here. "": it can.
std::string whyShutOut(const Realm& realm, const std::string& version, const Json& language);

class Answers {
 public:
  Answers(Realm& realm, Json examples, std::string signingKey);
  // Answers a request and saves what it has changed. zone: a player asks, not just an account. Null: the game expects no reply.
  Json answer(const Request& request, bool zone);
  // Refuses the next request. forPlayer: skips requests that the game sends by itself.
  void failNext(std::string why, bool forPlayer) {
    failure = std::move(why);
    failsPlayer = forPlayer;
  }
  // Refuses each kind of request the first time that the player makes it. "" ends that, and cancels failNext(), too.
  void failFirst(std::string why) {
    if (why.empty()) failure.clear();
    firstFailure = std::move(why);
    failed.clear();
  }

  // Returns what this player's requests have changed in purse and bag since the last call. The first call for a player begins the notes;
  // uid 0 ends them for all players.
  std::vector<std::string> takeDeeds(int uid);

 private:
  Json answerTo(const Request& request, bool zone);
  Json play(int uid, const Json& account, const Request& request);
  void check(const std::string& request, const Json& reply) const;

  Realm& realm;
  const Json examples;  // example values of reply keys that aren't records
  const std::string signingKey;
  int told = 0;  // the player whose changes are in the current reply
  std::string failure;
  bool failsPlayer = false;
  std::string firstFailure;
  std::set<std::string> failed;                   // requests that firstFailure has refused
  std::map<int, std::vector<std::string>> deeds;  // by player, if takeDeeds() was called for them
  Json outside = Json::members({});               // by open id: the last request outside a zone, and its reply
};

}  // namespace world

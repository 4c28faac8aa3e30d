// Requests and their answers: who asks is checked, the rule runs, and whatever it changed is told.
#pragma once
#include <set>

#include "net/codec.h"
#include "world/turn.h"

namespace world {

// Why a game of this version can't play here. "": it can.
std::string whyShutOut(const Realm& realm, const std::string& version, const Json& language);

class Answers {
 public:
  Answers(Realm& realm, Json examples, std::string signingKey);
  // In a zone it is a player who asks, in the world only his account. Null: nobody waits for an answer. What it has changed is kept.
  Json answer(const Request& request, bool zone);
  // A refusal for the player to read waits for a request that he has made.
  void failNext(std::string why, bool forPlayer) {
    failure = std::move(why);
    failsPlayer = forPlayer;
  }
  // Whatever a player asks is refused the first time. Nothing: that is over, and what was still to be refused isn't.
  void failFirst(std::string why) {
    if (why.empty()) failure.clear();
    firstFailure = std::move(why);
    failed.clear();
  }

  // What this player's requests have done to his purse and bag since this was last asked. From then on they are noted, until 0 is asked.
  std::vector<std::string> takeDeeds(int uid);

 private:
  Json answerTo(const Request& request, bool zone);
  Json play(int uid, const Json& account, const Request& request);
  void check(const std::string& request, const Json& reply) const;

  Realm& realm;
  const Json examples;  // of what replies carry beside records
  const std::string signingKey;
  int told = 0;  // who has just been told what changed
  std::string failure;
  bool failsPlayer = false;
  std::string firstFailure;
  std::set<std::string> failed;                   // the requests that it has refused
  std::map<int, std::vector<std::string>> deeds;  // of those who are asked for
  Json outside = Json::members({});               // by open id: the last request before a zone, and its reply
};

}  // namespace world

// One request at work: its rule's lines run for one player, and what they say becomes the reply.
#pragma once
#include <functional>
#include <random>
#include <span>

#include "world/chronicle.h"
#include "world/player.h"
#include "world/rules.h"

// What all players share.
struct Realm {
  Chronicle chronicle;
  Rules rules;
  RecordKinds records;
  std::map<int, Player> players;
  std::map<std::string, Json> accounts;                 // by open id: name, password and session as digests, the player in each zone
  std::map<std::string, std::string> codes;             // that were sent to a name or number, never written down
  Json shared{{"last", 1000}, {"chat", Json::list()}};  // what belongs to nobody; "last": the last number given to anything
  Json given;                                           // further names that rules know: the zone's address and port
  int64_t ahead = 0;                                    // seconds by which the clock was moved
  std::mt19937 chance{std::random_device()()};
  std::vector<std::pair<int, Json>> pushes;  // to whom, and what; 0: to everybody, -5: but player 5
  std::vector<std::string> notes;            // what happened, for the lever that asks

  std::string say(const Json& text, const Json& language) const { return chronicle.text(text, as<int>(language, 2) == 0 ? "zh_CN" : "en"); }
  int64_t now() const;
  int nextId();
  void note(std::string what);
  int64_t today() const { return now() / 86400 * 86400; }  // the server's day begins at midnight, world time
};

// The rule can't go on: nothing has changed, and the reply says why.
struct Refusal {
  Json reply;
};

class Turn {
 public:
  Turn(Realm& realm, Player& player, Json account, Json ask);
  bool run(std::string_view rule);  // false: there is none
  void run(const std::vector<Step>& steps);
  void run(const Step& step);
  Json value(const Term& term);
  std::string say(const Json& text) const { return realm.say(text, ask["lang"]); }
  [[noreturn]] void refuse(const Json& text) const;

  // Everything that can be owned, by the codes of costs and awards: "gold", "i_5", "p_1003".
  int64_t owned(std::string_view code);
  void pay(std::string_view costs);  // all of it or nothing
  void grant(std::string_view awards);

  Realm& realm;
  Player& player;
  Json account, ask, reply = Json::members({});
  Json names = Json::members({});  // what the rule has named
  std::string gained;              // all that was granted, as one award text
  bool login = false;              // the reply takes everything that the player has

 private:
  friend struct Verbs;
  Json named(const std::string& name);
  Json item(const Term& term);
  Json call(const Term& term);
  std::vector<Json> chosen(const Step& step);
  void assign(const std::string& path, const Json& value);
  void change(std::string_view code, int64_t by);
  void addExperience(int64_t amount);

  std::vector<Json> rows;  // whose fields a "where" or "by" means
  int depth = 0;
};

// What rules reach with "call" and no other rule does; arguments stand in turn.names.
using Native = void (*)(Turn& turn);
Native findNative(std::string_view name);

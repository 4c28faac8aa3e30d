// One request at work: its rule's lines run for one player, and what they say becomes the reply.
#pragma once
#include <functional>
#include <optional>
#include <span>
#include <stdexcept>

#include "world/realm.h"

namespace world {

// The rule can't go on: nothing has changed, and the reply says why.
struct Refusal {
  Json reply;
  std::string why;  // a text's name, or the reply's own keys
};

// A line that can't be run, and where it stands: "world/rules/mail.yaml, line 31, called by shops.yaml, line 12: ".
struct Fault : std::runtime_error {
  Fault(std::string place, const std::string& why) : std::runtime_error(why), place(std::move(place)) {}
  std::string place;
};
std::string withPlace(const std::exception& error);  // what is wrong, after its place where it has one

bool canOwn(const Chronicle& content, std::string_view code);  // any player: "gold", "i_5"

class Turn {
 public:
  Turn(Realm& realm, Player& player, Json account, Json ask);
  // The rule and all that were written to run after it: what they give back. Nothing: there is no such rule. It knows what is given, and
  // may be given another "ask".
  std::optional<Json> run(std::string_view rule, const Json& given = {});
  void run(const std::vector<Step>& steps);
  void run(const Step& step);
  void runLine(Step line);  // that somebody has typed
  Json value(const Term& term);
  std::string say(const Json& text) const;          // in the language of the player whose turn it is
  [[noreturn]] void refuse(const Json& why) const;  // a text's name, or the reply's own keys

  // Everything that can be owned, by the codes of costs and awards: "gold", "i_5", "p_1003".
  int64_t owned(std::string_view code);
  bool canPay(std::string_view costs);
  void pay(std::string_view costs);
  void grant(std::string_view awards);

  // A table's records, the player's own or those that all share.
  Json records(const std::string& table);
  Json record(const std::string& table, const Json& key);  // null when there is none
  Json add(const std::string& table);
  void forgetOldest(const std::string& table, const Json& latest);  // of those alike, where the table keeps but so many

  // In a moment the part is a transaction of its own: should it fail, the log tells why and whose it was, and the next one goes on as if it
  // had never begun.
  void runPart(const std::function<void()>& part, const Json& whose = {});
  static bool hasParts(std::string_view rule);  // each "after" it is one; so is each "as" in it, and what the realm does for each of many
  static bool comesOrGoes(std::string_view rule);  // such a rule runs in parts also where his own request has begun it

  static bool isBuiltIn(std::string_view name);

  Realm& realm;
  Player& player;
  Json account, ask, reply = Json::members({});
  std::string gained;  // all that was granted, as one award text
  // The rule that a midnight, the realm's start or somebody's arrival has begun; none: somebody has asked. What everybody is owed then
  // happens in parts.
  std::string_view moment;
  bool login = false;  // the reply takes everything that the player has

 private:
  friend struct Verbs;
  Json own(const std::string& name) const;
  Json named(const std::string& name);
  Json item(const Term& term);
  Json call(const Term& term);
  Json object(const Term& term);
  Json valueFor(const Json& row, const Term& term);
  void know(const std::string& name, const Json& value);  // from a line of the rule at work
  void assign(const std::string& path, const Json& value);
  std::string change(std::string_view code, int64_t by);  // what came instead of it, if anything did
  void addExperience(int64_t amount);

  void take(const Part& part, const Json& given);
  std::string place() const;
  void tellFault(const std::string& why, const Json& whose) const;

  Json names = Json::members({});                  // what the rule has taken and named
  std::vector<std::pair<const Step*, int>> lines;  // at work, and how deep its rule is called: the last is within those before it
  Json row;                                        // whose fields a "where", "by" or "into" means
  int depth = 0;
  bool stopped = false;  // the rule at work has said "stop"
};

// What rules can't say for themselves. Each registers from its own file:
//   static const Native shuffle{"Dig.shuffle(times)", [](Turn& turn, const Json& given) { return Json(…); }};    for "call"
//   static const Function twice{"twice", 1, [](Turn&, Given given) { return Json(…); }};                         in expressions
using Given = std::span<const Json>;
struct Native {
  Native(const char* head, Json (*run)(Turn& turn, const Json& given));
  static const Native* find(std::string_view name);
  std::vector<std::string> takes;
  Json (*run)(Turn& turn, const Json& given);
};
struct Function {
  static constexpr size_t any = 1000;
  Function(const char* name, size_t least, Json (*run)(Turn& turn, Given given), size_t most = 0);  // most: 0 is as many as least
  static const Function* find(std::string_view name);
  std::string misgiven(size_t count) const;  // "pow() takes 2 values, not 1"; empty: it takes so many
  const char* name;
  size_t least, most;  // of values
  Json (*run)(Turn& turn, Given given);
};

std::string addedUp(std::string_view awards);  // "gold:5,i_5:1,gold:2" is "gold:7,i_5:1"

// How rules read values.
Json numberFrom(double value);
double numberIn(const Json& value);
bool isTrue(const Json& value);
int compared(const Json& a, const Json& b);                                     // lists item by item
void setPath(Json root, std::span<const std::string> path, const Json& value);  // "awards.ok": what isn't there yet is made

}  // namespace world

// Runs the lines of a rule for one player, and collects the reply.
#pragma once
#include <functional>
#include <optional>
#include <span>
#include <stdexcept>

#include "world/realm.h"

namespace world {

// Thrown to refuse a request: nothing has changed, and the reply says why.
struct Refusal {
  Json reply;
  std::string why;  // a text's name, or the reply in JSON
};

// An error in a line, and its place: "world/rules/mail.yaml, line 31, called by shops.yaml, line 12: ".
struct Fault : std::runtime_error {
  Fault(std::string place, const std::string& why) : std::runtime_error(why), place(std::move(place)) {}
  std::string place;
};
std::string withPlace(const std::exception& error);  // the error's text, after its place if it has one

bool canOwn(const Chronicle& content, std::string_view code);  // whether such goods exist: "gold", "i_5"

class Turn {
 public:
  Turn(Realm& realm, Player& player, Json account, Json ask);
  // Runs a rule and all that comes "after" it. Returns its result, or nothing if there is no such rule.
  // given: its parameters. It can also contain another "ask".
  std::optional<Json> run(std::string_view rule, const Json& given = {});
  void run(const std::vector<Step>& steps);
  void run(const Step& step);
  void runLine(Step line);  // a typed lever
  Json value(const Term& term);
  std::string say(const Json& text) const;          // in the player's language
  [[noreturn]] void refuse(const Json& why) const;  // a text's name, or keys for the reply

  // What the player owns, by the codes of costs and awards: "gold", "i_5", "p_1003".
  int64_t owned(std::string_view code);
  bool canPay(std::string_view costs);
  void pay(std::string_view costs);
  void grant(std::string_view awards);

  // A table's records: the player's, or shared ones.
  Json records(const std::string& table);
  Json record(const std::string& table, const Json& key);  // null when there is none
  Json add(const std::string& table);
  // Deletes the oldest records beyond RecordKind::keeps. If RecordKind::each divides the table into groups, only in that of `latest`.
  void forgetOldest(const std::string& table, const Json& latest);

  // Runs a part of a rule. While `moment` is set, the part is its own transaction: if it fails, it is undone, the log says why and for
  // which player, and the rule continues.
  void runPart(const std::function<void()>& part, const Json& whose = {});
  static bool hasParts(std::string_view rule);     // its parts are each "after", each "as", and each row of an "each" without a player
  static bool comesOrGoes(std::string_view rule);  // it runs when a player comes or goes: in parts, even if their request began it

  static bool isBuiltIn(std::string_view name);

  Realm& realm;
  Player& player;
  Json account, ask, reply = Json::members({});
  std::string gained;  // all that was granted, as one award text
  // The rule that runs in parts, such as at midnight or when a player comes or goes. "": a request, which runs as a whole.
  std::string_view moment;
  bool login = false;  // the reply contains all that the player has

 private:
  friend struct Verbs;
  Json own(const std::string& name) const;
  Json named(const std::string& name);
  Json item(const Term& term);
  Json call(const Term& term);
  Json object(const Term& term);
  Json valueFor(const Json& row, const Term& term);
  void know(const std::string& name, const Json& value);  // sets a name of the running rule
  void assign(const std::string& path, const Json& value);
  std::string change(std::string_view code, int64_t by);  // returns what the player got instead, or ""
  void addExperience(int64_t amount);

  void take(const Part& part, const Json& given);
  std::string place() const;
  void tellFault(const std::string& why, const Json& whose) const;

  Json names = Json::members({});                  // the rule's parameters, and the names that its lines have defined
  std::vector<std::pair<const Step*, int>> lines;  // the running lines, the innermost last, and how deep each one's rule is called
  Json row;                                        // the current row of a "where", "by" or "into"
  int depth = 0;
  bool stopped = false;  // a "stop" has ended the rule
};

// What rules can't express. Each registers itself in its own file:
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
  Function(const char* name, size_t least, Json (*run)(Turn& turn, Given given), size_t most = 0);  // most: 0 means the same as least
  static const Function* find(std::string_view name);
  std::string misgiven(size_t count) const;  // "pow() takes 2 values, not 1". "": the number is right
  const char* name;
  size_t least, most;  // how many values it takes
  Json (*run)(Turn& turn, Given given);
};

std::string addedUp(std::string_view awards);  // "gold:5,i_5:1,gold:2" is "gold:7,i_5:1"

// How rules read values.
Json numberFrom(double value);
double numberIn(const Json& value);
bool isTrue(const Json& value);
int compared(const Json& a, const Json& b);                                     // lists item by item
void setPath(Json root, std::span<const std::string> path, const Json& value);  // "awards.ok" creates "awards", too, if it is missing

}  // namespace world

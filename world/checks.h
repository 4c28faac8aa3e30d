// Finds mistakes in the rules without running them, such as unknown names.
#pragma once
#include "world/realm.h"

namespace world {

struct RuleProblem {
  std::string file;
  int line;
  std::string text;
  bool operator==(const RuleProblem&) const = default;
};
std::vector<RuleProblem> checkRules(const Realm& realm);
std::vector<RuleProblem> checkLine(const Realm& realm, const Step& line);       // a single line, such as a lever
bool calls(const Realm& realm, std::string_view rule, std::string_view other);  // directly, not through another rule
// Visits all lines of a rule and of the rules that it calls. ofOneAsk: skips rules that get another "ask".
void eachLineOf(const Realm& realm, std::string_view rule, const std::function<void(const Step&)>& visit, bool ofOneAsk = false);

// Returns the parameters that a request's rules read and the keys that they reply: "(id) → awards, reason".
std::string wordsOf(const Realm& realm, std::string_view request);

// A text in a rule that may be a cost (`taken`) or an award, such as "i_1046:1". "set user.soul = user.soul + 5" counts as "soul:". Rules
// called "Start.…" are left out, as they are for tests.
struct RuleGoods {
  std::string file;
  int line;
  bool taken;
  std::string words;
};
std::vector<RuleGoods> goodsInRules(const Realm& realm);

}  // namespace world

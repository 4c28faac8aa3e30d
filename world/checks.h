// What is wrong in the rules and can be seen without running them: names that nothing bears.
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
std::vector<RuleProblem> checkLine(const Realm& realm, const Step& line);       // that stands alone, as a lever does
bool calls(const Realm& realm, std::string_view rule, std::string_view other);  // by a line of its own
// With those that it calls. ofOneAsk: but for those that it gives another "ask".
void eachLineOf(const Realm& realm, std::string_view rule, const std::function<void(const Step&)>& visit, bool ofOneAsk = false);

// What such a request takes and what its reply carries, but for what every one does and for changed records: "(id) → awards, reason".
std::string wordsOf(const Realm& realm, std::string_view request);

// What the rules themselves take and give, beside the tables: words such as "i_1046:1", or a currency's as "spar:". What a rule of "Start"
// gives is for trying things out, and left out.
struct RuleGoods {
  std::string file;
  int line;
  bool taken;
  std::string words;
};
std::vector<RuleGoods> goodsInRules(const Realm& realm);

}  // namespace world

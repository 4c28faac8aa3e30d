// What is wrong in the rules and can be seen without running them: names that nothing bears.
#pragma once
#include "world/realm.h"

namespace world {

struct RuleProblem {
  std::string file;
  int line;
  std::string text;
};
std::vector<RuleProblem> checkRules(const Realm& realm);

}  // namespace world

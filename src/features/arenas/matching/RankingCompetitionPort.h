// Ranked matches: levels by score, runs of wins, and two boxes a season.
#pragma once
#include "data/contests/matching.h"
#include "framework/DataBind.h"

namespace arenas {

class RankingCompetitionPort : public ClassDataBind {
 public:
  Ref<User_matching> user_Matching;  // null until the server has sent it
  Event<Ref<User_matching>> OnChangeValue;

  void Reset() override { user_Matching = nullptr; }
  void Load(const Json& json);
  Ref<Base_matching> GetBaseMatching() const { return user_Matching ? levelOf(user_Matching->matchLv) : nullptr; }
  Ref<Base_matching_add> GetBaseMatchIngAdd() const;
  std::vector<Ref<Base_matching_consVitory>> GetBaseMatchingConsVitory() const;  // bonuses for more wins in a row, the nearest first
  static Ref<Base_matching> levelOf(int lvId) { return Base_matching::table.first("lvId=?", {lvId}); }
};

inline Ref<RankingCompetitionPort> matching() { return port<RankingCompetitionPort>(); }

}  // namespace arenas

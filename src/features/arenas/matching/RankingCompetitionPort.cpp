/*
 * Keeps the player's record of ranked matches and works out which table rows go with it. Load
 * fills the record and raises OnChangeValue; until then, and again after Reset, the getters answer
 * null or an empty list.
 */
#include "features/arenas/matching/RankingCompetitionPort.h"

#include "framework/PortLine.h"

#include <algorithm>

namespace arenas {

DESCRIBE("zelq.ui.port.rankingcompetition.RankingCompetitionPort", RankingCompetitionPort, void, Load);
PORT(RankingCompetitionPort, {118, "Match", "Load"}).stays();

void RankingCompetitionPort::Load(const Json& json) {
  if (!user_Matching) user_Matching = make<User_matching>();
  fill(*user_Matching, json);
  OnChangeValue(user_Matching);
}

Ref<Base_matching_add> RankingCompetitionPort::GetBaseMatchIngAdd() const {
  const List<Base_matching_add> rows = Base_matching_add::table.all();
  return user_Matching && !rows.empty() ? rows[0] : nullptr;
}

std::vector<Ref<Base_matching_consVitory>> RankingCompetitionPort::GetBaseMatchingConsVitory() const {
  std::vector<Ref<Base_matching_consVitory>> ahead;
  // The comparison is strict: after 3 wins in a row, a row with cons 3 is left out and one with
  // cons 5 stays.
  for (const Ref<Base_matching_consVitory> bonus : Base_matching_consVitory::table.all())
    if (user_Matching && bonus->cons > user_Matching->consVictory) ahead.push_back(bonus);
  std::ranges::stable_sort(ahead, {}, [](const auto& bonus) { return bonus->cons; });
  return ahead;
}

}  // namespace arenas

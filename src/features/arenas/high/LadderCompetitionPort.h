// The high ladder: a season of points, with rewards for matches, for each day's wins, and at its end.
#pragma once
#include "data/contests/ladder.h"
#include "framework/port.h"

namespace arenas {

class LadderCompetitionPort : public Port {
 public:
  Ref<User_ladder_high> UserLadderHigh;  // null until the server has sent it
  Ref<Base_ladder_high> BaseLadderHigh;  // the row of the player's level
  Ref<Base_ladder_high_add> BaseLadderHighAdd = make<Base_ladder_high_add>();
  Ref<User_ladder_high_rank> MyUserLadderHighRank = make<User_ladder_high_rank>(), MyOldUserLadderHighRank = make<User_ladder_high_rank>();
  List<User_ladder_high_rank> UserLadderHighRankArray, OldUserLadderHighRankArray;  // the rankings of this season and the last

  Event<Ref<User_ladder_high>> onValueChanged;  // raised before the rankings arrive
  Event<Ref<User_ladder_high>> OnUserLadderHighChanged;
  Event<Ref<Base_ladder_high_add>> OnBaseLadderHighAddChanged;

  void Load(const Json& reply);
  void AddUserAchieve(const Json&) { onValueChanged(nullptr); }
  static List<Base_ladder_high> listActive() { return Base_ladder_high::table.all(); }
  bool GetDayAward() const { return UserLadderHigh && UserLadderHigh->dayAwardWaits(); }
  bool GetSeasonReward() const { return UserLadderHigh && UserLadderHigh->seasonAwardWaits(); }

 private:
  void loadRankings(const Json& reply);
};

inline Ref<LadderCompetitionPort> highLadder() { return port<LadderCompetitionPort>(); }

}  // namespace arenas

/*
 * Keeps the high ladder's data and tells its listeners about changes. Load() takes in the player's
 * record and the season, finds the row of the player's level, and then requests the rankings.
 * Their reply goes to loadRankings(), which fills the lists of both seasons without raising an
 * event.
 */
#include "features/arenas/high/LadderCompetitionPort.h"

#include "framework/PortLine.h"
#include "net/api.h"

namespace arenas {

DESCRIBE("zelq.ui.port.laddercompetition.LadderCompetitionPort", LadderCompetitionPort, void, Load, AddUserAchieve, GetDayAward,
         GetSeasonReward);
PORT(LadderCompetitionPort, {46, "highladder", "Load(reply)", "", "ladderCompetition"});

void LadderCompetitionPort::Load(const Json& reply) {
  // Later replies fill the same object, so references to the record stay current.
  if (!UserLadderHigh) UserLadderHigh = make<User_ladder_high>();
  fill(*UserLadderHigh, reply["highladder"]);
  OnUserLadderHighChanged(UserLadderHigh);
  fill(*BaseLadderHighAdd, reply);
  OnBaseLadderHighAddChanged(BaseLadderHighAdd);
  // Must come before onValueChanged, whose listeners read the level from here.
  BaseLadderHigh = Base_ladder_high::table.first("level=?", {UserLadderHigh->highLv});
  api(this, "LadderHigh.openRank", Json::members({}), &LadderCompetitionPort::loadRankings);
  onValueChanged(UserLadderHigh);
}

void LadderCompetitionPort::loadRankings(const Json& reply) {
  const auto take = [](User_ladder_high_rank& own, const Json& told, List<User_ladder_high_rank>& all, const Json& rows) {
    // Without a row for the player, the earlier one is kept, whereas the list is replaced in any
    // case.
    if (!told.isNull()) fill(own, told);
    all.clear();
    for (const Json& row : rows.items()) all.add(makeFrom<User_ladder_high_rank>(row));
  };
  take(*MyUserLadderHighRank, reply["myRank"], UserLadderHighRankArray, reply["list"]);
  take(*MyOldUserLadderHighRank, reply["myOldRank"], OldUserLadderHighRankArray, reply["oldlist"]);
}

}  // namespace arenas

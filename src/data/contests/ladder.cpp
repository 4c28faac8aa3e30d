/*
 * Connects the ladders' tables and server records to their structs, and finds the division or
 * award band of a rank. The two rank searches differ when nothing fits: divisions fall back on the
 * last one, awards give null. What the server sends for User_ladder is tidied in afterRead, which
 * relies on the listed fields being filled by then.
 */
#include "data/contests/ladder.h"

#include <utility>

#include "data/player/UserPort.h"

DESCRIBE("base_ladder", Base_ladder, void, id, passTime, battleData, countMax, cost);
DESCRIBE("base_ladder_rank", Base_ladder_rank, void, id, name, urlpic, limitRank);
DESCRIBE("base_ladder_awards", Base_ladder_awards, void, limitUp, limitDown, pk, count, day, phase);
// The column two_matches goes into two_matches2, which keeps the raw value: a 2 stays 2 there,
// while afterRead sets two_matches to 1.
DESCRIBE("User_ladder", User_ladder, void, rank, count, addCount, buyCount, addCountPrice, oldMaxRank, (two_matches2, "two_matches"));
DESCRIBE("base_ladder_high", Base_ladder_high, void, level, messagetime, title, CRange, WinRewardTerm, WinReward, GameRewardTerm,
         GameReward, SeasonReward, battleData, ScenePic, WinRewardPic, GameRewardPic);
DESCRIBE("Base_ladder_high_add", Base_ladder_high_add, void, MaxChallengesNumber, BubbleTxt, SeasonReset, SeasonRewardTerm);
DESCRIBE("User_ladder_high", User_ladder_high, void, zoneid, zoneid2, challengesNumber, uid, lv, vip, name, highCount, gametimes, winReward,
         battlelog, gameReward, highLv, wintimes, allWins, battleBreak, seasonReward);
DESCRIBE("User_ladder_high_rank", User_ladder_high_rank, void, ranking, uid, name, lv, fight, highLv, highCount);
DESCRIBE("base_supersport_lv", Base_LadderSuper_Lv, void, id, name, point, awardsLv, awardsDaily, awardsSeason);
DESCRIBE("base_supersport_awards", Base_LadderSuper_Awards, void, id, lv, rankMin, rankMax, awards);
DESCRIBE("base_supersport_mission", Base_LadderSuper_Mission, void, id, type, num, awards);
DESCRIBE("User_LadderSuper_LevelAward", User_LadderSuper_LevelAward, void, lv, lvAw);
DESCRIBE("User_LadderSuper_Mission", User_LadderSuper_Mission, void, max, status, name, cur, mid);

Ref<Base_ladder_rank> Base_ladder_rank::ofRank(int rank) {
  const List<Base_ladder_rank> divisions = table.all();
  if (divisions.empty()) return nullptr;
  const Ref<Base_ladder_rank> last = divisions[divisions.size() - 1];
  // Ranks beyond the last division's lower limit still belong to it, so only its best rank is
  // checked.
  if (rank >= last->HighNum()) return last;
  // Runs from the last row to the first, so where two divisions share a rank, the later row wins.
  for (size_t i = divisions.size(); i--;)
    if (divisions[i]->HighNum() <= rank && rank <= divisions[i]->LowNum()) return divisions[i];
  return last;
}

Ref<Base_ladder_awards> Base_ladder_awards::ofRank(int rank) {
  // Both limits are inclusive, and the first band that fits is taken; callers must expect null for
  // a rank outside all bands.
  return table.first([&](const Base_ladder_awards& band) { return band.limitUp <= rank && rank <= band.limitDown; });
}

void User_ladder::afterRead(const Json& from) {
  two_matches = std::min(two_matches2, 1);
  // An answer without players leaves the opponents of the previous one in place.
  if (!from.has("players")) return;
  players = from["players"].items();
  std::erase_if(players, [](const Json& player) { return player.isNull(); });
}

// Only the last of the four places, index 3, can qualify, and only for a player with a vip level.
bool User_ladder::isLowPowerPlayer(int index) { return index == MAX_PLAYER - 1 && loadedPlayer()->vip > 0; }

bool User_ladder::hasEnteranceLadder() {
  static bool entered = false;
  return std::exchange(entered, true);
}

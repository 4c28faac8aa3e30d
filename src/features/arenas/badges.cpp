// The red dots of the high ladder and of ranked matches: there is a reward to collect.
#include "data/contests/Base_exercise.h"
#include "features/arenas/high/LadderCompetitionPort.h"
#include "features/arenas/matching/RankingCompetitionPort.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace arenas {
namespace {

struct Node_RankingCompetitionGetPrize : Node_Of<BtnFuncCellType::l活动副本> {
  using Node_Of::Node_Of;
  // Without a table row, the server's flag alone decides. With one, a reward in the player's
  // record or the flag lights the dot, but just while the mode is running.
  bool GetSelfRed() override {
    const Ref<Base_exercise> mode = Base_exercise::withDot(Base_exercise::rankedMatches);
    if (!mode) return serverRed;
    const Ref<User_matching> own = matching()->user_Matching;
    const bool waits = own && !(own->seasonReward.empty() && own->seasonWinReward.empty());
    return (waits || serverRed) && mode->isRunning();
  }
};

struct Node_LadderCompetitionPrizeGet : Node_Of<BtnFuncCellType::l历练天梯赛> {
  using Node_Of::Node_Of;
  bool GetSelfRed() override {
    // Any one of the three signs is enough. They are checked first, so the table is searched just
    // when there is something to show.
    if (!redV2()->GetServerIDStatus(RedNodeType::Strength_Ladder) && !highLadder()->GetDayAward() && !highLadder()->GetSeasonReward())
      return false;
    const Ref<Base_exercise> mode = Base_exercise::withDot(Base_exercise::highLadder);
    // Unlike the dot of ranked matches, a missing row means no dot here, even if the server's flag
    // is set.
    return mode && mode->isRunning();
  }
};

const RedBranch competitionDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  const Ref<Node_Red> modes = root.add("strengthen");
  modes->add("rankingCompetition")->add<Node_RankingCompetitionGetPrize>("getPrize");
  modes->add("ladderCompetition")->add<Node_LadderCompetitionPrizeGet>("getPrize");
  // New data for ranked matches makes the dot be worked out again. For the high ladder, new data
  // also makes the server's flag out of date, so the next line drops it and the player's own
  // record decides.
  matching()->OnChangeValue.add(&reds, [] { redV2()->AddCacheUpdate("rankingCompetition"); });
  highLadder()->onValueChanged.add(&reds, [] { redV2()->RemoveServerData(RedNodeType::Strength_Ladder); });
}};

}  // namespace
}  // namespace arenas

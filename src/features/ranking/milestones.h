// Milestones of the story and of the endless fight. Once one player has reached one, all players can collect its prize.
#pragma once
#include "data/contests/rankings.h"

namespace ranking {

struct RankingAwards_Cell_VO {
  enum Status { unreached, collectable, collected };
  int type = 0;
  int mark = 0;                    // the stage, or the endless mode
  Ref<User_ranking_arm> dataUser;  // null: nobody has reached it
  Status status() const { return !dataUser ? unreached : dataUser->got == 1 ? collected : collectable; }
  std::string goal() const;
};

using Milestones = std::vector<RankingAwards_Cell_VO>;
Milestones storyMilestones(const List<User_ranking_arm>& reached, int eachCid, int maxCopyId);  // the reached ones first
Milestones endlessMilestones(const List<User_ranking_arm>& reached, int mode);                  // the reached ones, then the next

}  // namespace ranking

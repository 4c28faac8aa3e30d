// Which prizes of the daily rankings the player has taken.
#pragma once
#include "data/contests/rankings.h"
#include "framework/port.h"

namespace ranking {

enum class ActivityRankListType { Fight, GuildBoss, Flower };

class Port_newRank : public Port {
 public:
  Ref<User_newRank> userNewRank;  // null until the server has sent it
  Event<Ref<User_newRank>> OnValueChange;

  void Load(const Json& json);
  bool IsRankTypeCanGetPrize(ActivityRankListType type) const { return userNewRank && userNewRank->GetStatus(int(type)) == 0; }
  void Destroy() override {
    userNewRank = nullptr;
    OnValueChange.clear();
  }
};

}  // namespace ranking

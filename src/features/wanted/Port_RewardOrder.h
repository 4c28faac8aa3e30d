// The wanted orders: the board that the server has sent, and the battle against the chosen enemies.
#pragma once
#include "data/stages/wanted.h"
#include "framework/port.h"

class User_pet;

namespace wanted {

// One poster of the board.
struct RewardOrder_type_cellVo : Object {
  enum Status { atLarge, caught, fled };
  Ref<Base_rewardorder_enemy> base_;
  int Index = 0;  // row × 5 + place
  int status = atLarge;
  int fight = 0;  // the advised power
  std::string award;
};
using Posters = std::vector<Ref<RewardOrder_type_cellVo>>;

class Port_RewardOrder : public Port {
 public:
  Ref<User_rewardorder> user_Rewardorder;  // null until the first reply
  void Load(const Json& json) { user_Rewardorder = makeFrom<User_rewardorder>(json); }

  static List<Base_rewardorder_enemy> BaseRewardorderEnemies() { return Base_rewardorder_enemy::table.all(); }
  static List<Base_rewardorder_fight> BaseRewardorderFights() { return Base_rewardorder_fight::table.all(); }

  Posters board() const;  // without enemies that the table doesn't have
  int freeResetsLeft() const;
  static Ref<User_copyactivity_reward> battleAgainst(const Posters& chosen, const List<User_pet>& lineup);
};

}  // namespace wanted

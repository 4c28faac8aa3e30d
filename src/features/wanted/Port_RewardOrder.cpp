/*
 * Turns the stored record of wanted orders into posters, the number of free resets left, and a
 * battle against chosen posters. Load replaces the record as a whole, and board and freeResetsLeft
 * work from it anew at each call.
 */
#include "features/wanted/Port_RewardOrder.h"

#include "data/columns.h"
#include "data/heroes/User_pet.h"
#include "data/player/vip.h"
#include "framework/PortLine.h"

using namespace wanted;

DESCRIBE("zelq.ui.port.rewardorder.Port_RewardOrder", Port_RewardOrder, void, Load);
PORT(Port_RewardOrder, {28, "user_rewardorder", "Load"});

Posters Port_RewardOrder::board() const {
  constexpr int rows = 3, places = 5;
  Posters posters;
  for (int index = 0; user_Rewardorder && index < rows * places; ++index) {
    // Each text holds the whole board, with rows split by '|': index 7 is row 1, place 2.
    const auto entryOf = [&](const std::string& all) { return pieceOf(pieceOf(all, index / places, '|'), index % places); };
    const auto poster = make<RewardOrder_type_cellVo>();
    poster->Index = index;
    poster->base_ = Base_rewardorder_enemy::table.find(as<int>(entryOf(user_Rewardorder->fightData)));
    poster->status = as<int>(entryOf(user_Rewardorder->statusData));
    poster->fight = as<int>(entryOf(user_Rewardorder->comdatData));
    poster->award = entryOf(user_Rewardorder->awardData);
    // Posters that are dropped leave gaps in Index, so it can differ from the position in the
    // result.
    if (poster->base_) posters.push_back(poster);
  }
  return posters;
}

int Port_RewardOrder::freeResetsLeft() const {
  // Gives 0 before the first reply or without a VIP row, and stays at 0 when more resets are used
  // than the VIP level grants.
  return user_Rewardorder && Base_vip::ofPlayer() ? std::max(0, Base_vip::ofPlayer()->wanted_num - user_Rewardorder->resetNum) : 0;
}

// The enemies have the level of the line-up's highest hero.
Ref<User_copyactivity_reward> Port_RewardOrder::battleAgainst(const Posters& chosen, const List<User_pet>& lineup) {
  int level = 0;
  for (const Ref<User_pet> hero : lineup) level = std::max(level, hero->lv);
  const auto battle = make<User_copyactivity_reward>();
  for (const Ref<RewardOrder_type_cellVo>& poster : chosen) {
    // Level and quality must both match exactly; a poster without such a row still adds its enemy.
    const auto fits = [&](const Base_rewardorder_fight& row) { return row.lv == level && row.quality == poster->base_->quality; };
    if (const Ref<Base_rewardorder_fight> row = Base_rewardorder_fight::table.first(fits)) battle->baseFightList.add(row);
    battle->baseEnemyList.add(poster->base_);
    battle->indexList.push_back(poster->Index);
    battle->enemyFight += poster->fight;
  }
  return battle;
}

// The climbing tower: the player's records, its times, and the way into its battles.
#pragma once
#include "data/towers/climbing.h"
#include "framework/port.h"

class FightStartTower;

class Port_Tower : public Port {
 public:
  void Load(const Json& json);
  void LoadTower(const Json& json);
  void LoadTime(const Json& reply);
  int refreshTime = -1, awardTime = -1, dayreset = -1;  // server times; -1: not known yet

  Ref<User_tower> GetMainTower() const;
  Ref<User_copyActTower> getCurrLayer() const;
  static Ref<Base_copyActivityTower> layerRow(int layer);
  static Ref<Base_copyActivityTower> BaseMaxTower();
  static std::vector<Ref<Base_towerRanking>> ListBaseTowerRanking();  // the best ranks first
  static Ref<Base_towerRanking> tierOf(int rank);                     // null: no tier covers it
  static int sweepTarget(int cleared);                                // the top floor of the last finished part; 0: none

  bool HasNextLayer() const { return bool(nextRow()); }
  void OnFight();
  void OnNextFight();

 private:
  Ref<Base_copyActivityTower> nextRow() const;
  Ref<FightStartTower> nextFight(const Json& reply) const;
  Records<User_copyActTower, &User_copyActTower::id> queue;
  Records<User_tower, &User_tower::id> queueTower;
};

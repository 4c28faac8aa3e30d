// Starts and closes battles, and gives access to the one that is loading or running.
#pragma once
#include "battle/session/Battle.h"
#include "engine/scene/routine.h"

struct GameInfo {
  // Starts a battle. False: another one is loading or running, or this one is refused. showFirst: seconds before loading begins, so that
  // the player can look at the loading screen. launch.h has the functions that features use.
  static bool LoadBattleScene(const Ref<FightStartTypeBase>& data, double showFirst = 0);
  static void CloseBattleScene(bool isReFight = false);  // returns to town, except with isReFight
  static void LoadFailed();                              // closes the battle, and tells the player
  static void run(Routine routine);                      // runs until the battle closes; if it throws, loading has failed
  static inline std::optional<uint32_t> nextSeed;        // for the dice of the next battle; without one they are random
  static inline bool hasSeed = false;                    // the present battle has a seed: it always goes the same way

  // The present battle. Between battles there is an empty one, whose descriptor has the defaults.
  static bool isLoadFight();
  static Battle& battle();
  static FightStartTypeBase& descriptor() { return battle().descriptor(); }
  static const FightStartType& kind() { return *battle().kind; }
  static Side& mine() { return battle().mine; }
  static Side& theirs() { return battle().theirs; }
  static Loot& loot() { return battle().loot; }
  static Outcome& outcome() { return battle().outcome; }
  static bool isFightEnd() { return outcome().isWin.has_value(); }
  static bool hasWon() { return outcome().isWin == true; }

  static int AutoFightCid();  // the stage that opens auto battle, or -1
  static bool IsOpenAutoFight(bool hasEqual);
};

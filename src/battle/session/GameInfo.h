// The way into a battle and out of it, and to the one that is loading or running.
#pragma once
#include "battle/session/Battle.h"
#include "engine/scene/routine.h"

struct GameInfo {
  // False: another battle loads or runs, or this one is refused. showFirst: seconds for which its screen only stands there.
  // launch.h has the ways in of single features.
  static bool LoadBattleScene(const Ref<FightStartTypeBase>& data, double showFirst = 0);
  static void CloseBattleScene(bool isReFight = false);  // not for a re-fight: back to town
  static void LoadFailed();                              // closes it, and tells the player
  static void run(Routine routine);                      // until the battle closes; one that throws fails the loading
  static inline std::optional<uint32_t> nextSeed;        // of the next battle's dice; without one they are left to chance
  static inline bool hasSeed = false;                    // the present one's have: it goes the same way each time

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

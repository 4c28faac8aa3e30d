// The fixed settings of each kind of fight, one row each. A mode adds its row in its own file:
//   static const AddMode mining{{.descriptor = "FightStartMining", .ui_Battle = "InGameUI_Mining", .manager = "InGameManager_Mining"}};
#pragma once
#include <optional>
#include <string_view>

#include "data/FightStartTypeEnum.h"
#include "data/heroes/FormationType.h"

class FightStartTypeBase;

// Selects the panels of the result, and what is read from the reply to the fight's report.
enum class FightResultWinType : int {
  Common,
  Arena,
  ArenaSuper,
  Pets,
  Hunt,
  Escort,
  Gold,
  BossWorld,
  BossWorldHelp,
  TimeLimitBoss,
  BossGuild,
  WuLin,
  Reward,
  Tower,
  EquipTower,
  Homeland,
  Team,
  Maze,
  Ladder,
  Rank,
  TeamBoss,
  Guild,
  Gaiden,
  Famous,
  Campaign,
  DailyCopy,
  Santa,
  Siege,
  Endless
};

// The values of a descriptor's fightEndType.
struct FightEndRule {
  enum : int { BeatAll, Survive, AlwaysWon, ClearAWave, PassMissions };
};

// An empty text or value leaves the descriptor's field unchanged.
struct ModePolicy {
  enum class Auto { never, always, fromItsStage, afterItsStage };  // when auto battle is offered. ItsStage: the one that unlocks it

  std::string_view descriptor;  // the name of its class
  FightStartTypeEnum type = FightStartTypeEnum::None, type2 = FightStartTypeEnum::None;
  FightResultWinType result = FightResultWinType::Common;
  std::optional<FormationType> formation = {};
  std::string_view ui_Battle = {}, ui_Pause = {};
  std::string_view battleScene = {}, battleData = {}, battleBg = {};
  Auto autoAi = Auto::never;
  std::optional<int> fightEndType = {};
  bool showMission = false, threeMissions = false;
  bool sceneFromData = false;                  // no default scene: the battle data names one
  bool keepsCarLife = false;                   // enemy data can't change the life of the opponent's wagon
  bool hasDuelArmour = false;                  // both wagons get their life for duels, as in fights between players
  std::string_view manager = "InGameManager";  // name of the template; its bundle is "battle/" with the name in lower case
  bool loadPlot = true;                        // a conversation may play over the loading screen

  static const ModePolicy& of(const FightStartTypeBase& descriptor);  // the defaults for a class without a row
  void applyTo(FightStartTypeBase& descriptor) const;
};

struct AddMode {
  AddMode(const ModePolicy& row);
};

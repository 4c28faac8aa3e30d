// What tells one kind of fight from another, wherever a row can say it. A mode adds its row from its own file:
//   static const AddMode mining{{.descriptor = "FightStartMining", .ui_Battle = "InGameUI_Mining", .manager = "InGameManager_Mining"}};
#pragma once
#include <optional>
#include <string_view>

#include "data/FightStartTypeEnum.h"
#include "data/heroes/FormationType.h"

class FightStartTypeBase;

// Which report is sent and which panels show the result.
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

// An empty text or value leaves the descriptor's own.
struct ModePolicy {
  enum class Auto { never, always, fromItsStage, afterItsStage };  // when the player may let his heroes fight by themselves

  std::string_view descriptor;  // the exact class
  FightStartTypeEnum type = FightStartTypeEnum::None, type2 = FightStartTypeEnum::None;
  FightResultWinType result = FightResultWinType::Common;
  std::optional<FormationType> formation = {};
  std::string_view ui_Battle = {}, ui_Pause = {};
  std::string_view battleScene = {}, battleData = {}, battleBg = {};
  Auto autoAi = Auto::never;
  std::optional<int> fightEndType = {};
  bool showMission = false, threeMissions = false;
  bool sceneFromData = false;                  // without a scene of its own the battle data names one
  bool keepsCarLife = false;                   // the opponent's car is a player's: no coefficient changes it
  bool hasDuelArmour = false;                  // a player's car, though against enemies: both have a duel's armour
  std::string_view manager = "InGameManager";  // the template, and in lower case below "battle/" its bundle
  bool loadPlot = true;                        // a conversation may play over the loading screen

  static const ModePolicy& of(const FightStartTypeBase& descriptor);  // the plain one for a class without a row
  void applyTo(FightStartTypeBase& descriptor) const;
};

struct AddMode {
  AddMode(const ModePolicy& row);
};

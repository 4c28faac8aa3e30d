// The hub of all fights: their options, whether one is running, and messages from fighters.
#pragma once
#include <optional>

#include "battle/records/GlobalInfo.h"
#include "engine/core/question.h"
#include "framework/BaseISingleton.h"

class BattleStageObject;
class Character;

// How often the player may still use automatic fighting and triple speed.
struct FightAllowance {
  bool isInType3 = false, isFree4Auto = false, isAutoFight = false;
  int currentAutoTimes = 0, currentSpeed3Times = 0;
  Callback<Callback<>, Callback<>> FightStartUseAuto;  // (blink, complete): runs the seconds in which the player can still decline
};
extern Question<std::optional<FightAllowance>()> fightAllowance;

class FightHub : public BaseISingleton<FightHub> {
 public:
  Ref<GlobalInfo> FightHub_Config;
  static inline Ref<GlobalInfo> config;  // null without a hub
  static inline GameType gameType = GameType::PVE;
  static inline bool gameRunning = false;

  static void StartFight(GameType type);
  static void EndGame() { gameRunning = false; }
  static AIDifficultySettings GetAIDifficulty() { return config->aiOptions.selectedDifficulty; }
  static const Type* SearchClass(std::string_view theClass) { return Type::find(theClass); }

  using Fighter = const Ref<BattleStageObject>&;
  static void FireInGameEvent(const Ref<Character>& sender, InGameEvent inGameEvent);
  static void FireInGameAction(const Ref<Character>& sender, InGameAction& action);
  static void FireCombo(Fighter character, int combo);
  static void FireResetCombo(Fighter character, int combo);
  static void FireOnCharacterDestroy(Fighter character, float delay);
  static void FireOnCharacterDied(Fighter die, Fighter killer, bool sceneDestroy);
  static void FireOnCharacterHit(Fighter hit, Fighter hurt, bool isImmunity, MoveType moveType, float hurtValue);
  static void ShakeCam(Vec3 position, float distance, ShakeType shakeType, float shakeDensity, float time);

  void onCreate() override;
  void onDestroy() override;
};

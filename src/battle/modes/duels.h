// The managers of fights against another player's stored line-up: wagon against wagon, until one of them falls.
#pragma once
#include "battle/manager/InGameManager_Base.h"

// Events that can make the opponent show an emoji. The numbers are those of an EmojiMessage.
enum class EmojiCause : int { start = 1, ownCarFell, enemyCarFell, ownHalf, ownLow, enemyHalf, enemyLow, picked };

class DuelManager : public InGameManager_Base {
 public:
  static void ShowEmoji(EmojiCause cause);

  Routine StartBattle() override;
  void InitOpponent_2(const Ref<Character>& unit, const Ref<FightDataVo>& property, bool isSiege, bool isInvincible) override;
  void SpawnCharacter(const SpawnOrder& order) override;
  void OnCharacterDiedCheckGameEnd(const Message& m) override;
  Win JudgeFightEnd(const EndCheck& check) override;

 protected:
  bool IsTeachingFight() const override;
  virtual bool WinsAtTimeOut() const = 0;
  virtual bool CallsAsOneTroop() const { return false; }  // units that are called together share a record, and have no bars
};

// The ladder. If the time runs out, the side with the greater share of its life left wins.
class InGameManager_Arena : public DuelManager {
 protected:
  bool WinsAtTimeOut() const override;
};

// The tournament. Each side's wagons come one after the other, and the last one decides.
class InGameManager_ArenaSuper : public InGameManager_Arena {
 public:
  void GetBundleRequestAsset(std::vector<std::string>& requestList) override;
  void OnSpawnItem(const Message& m) override;
  bool CheckFixedMirror(const Ref<BattleStageObject>& deadObj) override;
  void OnCharacterDiedCheckGameEnd(const Message& m) override;
  Win JudgeFightEnd(const EndCheck& check) override;
  static int CarsToCome(bool ownSide);

 protected:
  void AddLoadingState() override;
  bool HasOvertime() const override { return true; }
  bool WinsAtTimeOut() const override;

 private:
  Routine NextSiegeCarAppear(Ref<SiegeCar> car);
  void HoldTheFightFor(const Ref<SiegeCar>& car);
};

// Duels for the token of a mount or beast, without idols and without a time limit.
class InGameManager_Pets : public DuelManager {
 public:
  void OnCharacterDestroy(const Message& m) override;

 protected:
  void AddLoadingState() override;
  bool LeavesRemains(const BattleStageObject& dead) const override;
  bool WinsAtTimeOut() const override { return false; }
  bool CallsAsOneTroop() const override { return true; }
};

// The life of one or more units together.
struct LifeSum {
  float current = 0, full = 0;
  static LifeSum of(const Characters& units);
  float share() const { return full > 0 ? current / full : 0; }
};

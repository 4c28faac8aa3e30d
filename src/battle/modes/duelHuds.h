// The HUDs of duels: both players in the upper corners, the skills of both sides, and emojis.
#pragma once
#include <array>

#include "battle/hud/InGameUIManager.h"
#include "battle/modes/duels.h"

class EmojiContrl;

class DuelHud : public InGameUIManager {
 public:
  Buttons enemyAttackInfos;  // they show the cool-down, and can't be pressed
  Ref<Image> myCountryIcon, enemyCountryIcon;
  Ref<EmojiContrl> emoji;
  int emojihp = 0;  // how many of the two emojis for low life were triggered, by either side

  using InGameUIManager::SetAttackInfo, InGameUIManager::SetHeadImage, InGameUIManager::UpdateSkillButton;
  void InitData() override;
  void Refresh() override;
  void SetAttackInfo() override;
  void UpdateSkillButton() override;
  void CleanAttackInfo() override;
  void UpdateLevelInfo() override {}  // the opponent's panel is in that corner

 protected:
  void Furnish() override;
  Ref<InGameUI_SkillSelectController> putSkillSelector(const Box& in) override;
  virtual void SetHeadImage();
  virtual void UpdateHp();
  virtual LifeSum LifeOf(bool ownSide) const;  // the life of the side's wagon
  virtual int OpponentLevel() const = 0;
  void ShowBothLives();

 private:
  void RemarkOn(const LifeSum& life, EmojiCause atHalf, EmojiCause whenLow);
  bool isUpdateHp = false;
  std::array<float, 2> fullLife{};  // the last known full life: [0] the opponent's, [1] the player's
};

class InGameUIManager_Arena : public DuelHud {
 public:
  using DuelHud::SetHeadImage;
  void ShowGameDataStatsUI(bool value) override;

 protected:
  void SetHeadImage() override;
  int OpponentLevel() const override;
};

class InGameUIManager_ArenaSuper : public InGameUIManager_Arena {
 public:
  Ref<Text> myCarsToCome, enemyCarsToCome;

 protected:
  void Furnish() override;
  void UpdateHp() override;
  int OpponentLevel() const override;
};

class InGameUIManager_Pets : public DuelHud {
 public:
  void Refresh() override;
  void SetEnemyRoleInfoProcess(Panels& panels);

 protected:
  LifeSum LifeOf(bool ownSide) const override;  // the life of the side's whole line-up
  int OpponentLevel() const override;
};

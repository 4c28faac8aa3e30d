// The screens of duels: both players in the upper corners, the opponent's skills beside one's own, and faces to pull at him.
#pragma once
#include <array>

#include "battle/hud/InGameUIManager.h"
#include "battle/modes/duels.h"

class EmojiContrl;

class DuelHud : public InGameUIManager {
 public:
  Buttons enemyAttackInfos;  // they cool down, and can't be pressed
  Ref<Image> myCountryIcon, enemyCountryIcon;
  Ref<EmojiContrl> emoji;
  int emojihp = 0;  // how many of the two faces for low life have been asked for, whichever side it was

  using InGameUIManager::SetAttackInfo, InGameUIManager::SetHeadImage, InGameUIManager::UpdateSkillButton;
  void InitData() override;
  void Refresh() override;
  void SetAttackInfo() override;
  void UpdateSkillButton() override;
  void CleanAttackInfo() override;
  void UpdateLevelInfo() override {}  // that corner is the opponent's panel

 protected:
  void Furnish() override;
  Ref<InGameUI_SkillSelectController> putSkillSelector(const Box& in) override;
  virtual void SetHeadImage();
  virtual void UpdateHp();
  virtual LifeSum LifeOf(bool ownSide) const;  // of its car
  virtual int OpponentLevel() const = 0;
  void ShowBothLives();

 private:
  void RemarkOn(const LifeSum& life, EmojiCause atHalf, EmojiCause whenLow);
  bool isUpdateHp = false;
  std::array<float, 2> fullLife{};  // of their side and of his own, as last seen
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
  LifeSum LifeOf(bool ownSide) const override;  // of its whole line-up
  int OpponentLevel() const override;
};

// The experience that a battle has brought: a row for each fighter, and one for the player.
#pragma once
#include "engine/interface/widgets.h"

class CommonCell;
class FightDataVo;
class HeroModel;
class User_pet;

class FEExpItem : public Component {
 public:
  Ref<SceneObject> goHasState, goNoHasState, expObj, lvEff;
  Ref<CommonCell> headIcon;
  Ref<Image> playerIcon;
  Ref<HeroModel> m_hero;
  Ref<Slider> expBar;
  Ref<Text> txtName, lvText, txtExp;
  Ref<Text> expText;  // the gain, which rises, stays and fades
  float txtMoveHeight = 90, txtMoveTime = 1, txtStayTime = 1, txtAlpTime = .5f;
  float expTime = .5f;  // seconds for the bar to fill once
  std::string clipExp, clipLvUp;
  bool IsExp = false;  // there is experience to show

  void Init(const Ref<FightDataVo>& vo, int exp, bool isexp);
  void SetNobody(bool isHas);
  void UpdateUI(float deltaTime);
  void HideExpLv() { show(expObj, false); }
  void SetShadow(bool isShow, bool isPerson);
  bool HasHero() const { return hasHero; }
  bool IsEnd() const { return !IsExp || (isTxtEnd && isExpEnd); }

 protected:
  struct Level {
    int lv, exp, max;
  };
  void Prepare(Level before, Level now);
  float currentExp = 0, currentExpMax = 0, nextExp = 0, nextExpMax = 0;
  int nextLv = 0;
  bool IsMaxLv = false, isTxtEnd = false, isExpEnd = false;

 private:
  void MoveText();
  void FillBar();
  void PassLevel();
  float txtDeltaTime = 0, expDeltaTime = 0;
  bool hasHero = true, updateLv = false;
};

class FEMainExp : public FEExpItem {
 public:
  Ref<Text> pExpText, addExpText, addCoinText;
  void SetExp(int exp, int lastExp, int lv, int coin);  // lastExp: the total before the battle
  void StartRun() { isRunning = !IsMaxLv; }
  void onUpdate() override;

 private:
  bool isRunning = false;
};

class FEExp : public Component {
 public:
  std::vector<Ref<FEExpItem>> itemlist;
  bool IsEnd = false;

  void SetData(const std::vector<Ref<FightDataVo>>& roles, int expRole, int expPet, bool isExp);  // a null role: an empty place
  void StartRun() { isRunning = true; }
  void HideAllExp(bool isClean);
  void SetAllShadow(bool isShow, bool isPerson);
  void onUpdate() override;

 private:
  bool isRunning = false;
};

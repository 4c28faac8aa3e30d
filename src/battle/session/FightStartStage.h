// FightStartPve is the base of all fights against enemies from enemy data. The stages follow it here, other kinds are in FightStartPve.h.
// ModePolicy holds the fixed settings of each kind.
#pragma once
#include "battle/session/FightStartTypeBase.h"

struct Base_biography;
struct Base_endless;
struct User_copy;

class FightStartPve : public FightStartTypeBase {
 public:
  // Reads a wagon, its line-up and the waves: {"tower_building": …, "user_formation": …, "pets": […], "enmeydata": …}, or the waves alone.
  virtual void LoadEnemyJsonData(const std::string& jsonData);
  void InitGold(const std::map<int, int>& enemyCountByType) override;

  int goldTotal = 0;    // if each kill pays: the gold for all kills together
  float goldRatio = 2;  // an elite pays this many times the gold of a plain enemy

 protected:
  void ForgetCoefficients();
  void LoadEnemyCar(const Json& building);
  void LoadEnemyLineup(const Json& formation, const Json& units, bool heroesToo);
};

// A story stage or, with isAct, a stage of an activity.
class FightStartCommon : public FightStartPve {
 public:
  FightStartCommon() { Init(); }
  FightStartCommon(const Ref<User_copy>& copy, int fightId) { FightStartInit(copy, fightId); }
  void FightStartInit(const Ref<User_copy>& copy, int fightId);
  void StartLoadBattleScene() override;

  bool isAct = false;
  int id = 0, nextPass = 0;

 protected:
  struct Unset {};  // for a derived class that calls Init itself
  explicit FightStartCommon(Unset) {}
};

// A side story.
class FightStartGaiden : public FightStartCommon {
 public:
  FightStartGaiden() : FightStartCommon(Unset()) { Init(); }
  std::vector<std::string> fightEndTips;
};

class FightStartCampaign : public FightStartPve {
 public:
  explicit FightStartCampaign(int chapter = 0) : chapter(chapter) { Init(); }
  void InitGameData() override;
  int id = 0, chapter;
};

class FightStartDailyCopy : public FightStartPve {
 public:
  FightStartDailyCopy() { Init(); }
  bool isAct = false;
  int id = 0, nextPass = 0, fightMode = -1;
};

// A stage of a biography.
class FightStartSanta : public FightStartPve {
 public:
  FightStartSanta() = default;
  FightStartSanta(Any entry, const Ref<Base_biography>& row);
  void InitGameData() override;

  int santaBId = 0;
  Ref<Base_biography> baseData;
};

class FightStartEndless : public FightStartPve {
 public:
  FightStartEndless() = default;
  FightStartEndless(int type, List<Base_endless> rows);
  void InitGameData() override;

  int id = 0, type = 0;
  Ref<Base_endless> baseData;
  List<Base_endless> base_endless;
};

class FightStartTeam : public FightStartPve {
 public:
  FightStartTeam() { Init(); }
  bool isAct = false;
  int id = 0, nextPass = 0;
  std::string otherAward;
};

class FightStartFamous : public FightStartPve {
 public:
  FightStartFamous() { policy().applyTo(*this); }
  int cid = 0, pid = 0, pLv = 0;
};

class FightStartTower : public FightStartPve {
 public:
  FightStartTower() { Init(); }
  void LoadBattleScene() override;
  void SetSiegeCarHP() override;
  bool isBoss = false, followsLast = false;  // followsLast: started from the previous floor's result, not from the tower's page
};

class FightStartEquipTower : public FightStartPve {
 public:
  explicit FightStartEquipTower(FormationType formation = FormationType::TOWER_EQUIP_1);
  int etid = 0;
};

class FightStartReward : public FightStartPve {
 public:
  FightStartReward() { Init(); }
  void InitUserPetFormation() override;
  std::string iconUrl;
  std::string indexStr;  // a comma list with one entry for each wave
};

class FightStartChest : public FightStartPve {
 public:
  FightStartChest() { Init(); }
  std::vector<int> ids;
};

class FightStartTentCamp : public FightStartPve {
 public:
  FightStartTentCamp() { Init(); }
};

class FightStartProtectionCarriage : public FightStartPve {
 public:
  FightStartProtectionCarriage() { Init(); }
};

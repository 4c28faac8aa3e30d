// The whole order for one battle. A feature makes the one of its kind, fills it, and hands it to GameInfo::LoadBattleScene.
#pragma once
#include <map>

#include "battle/session/ModePolicy.h"
#include "data/heroes/lineup.h"
#include "engine/core/records.h"

class FightDataVo;
struct CopyMission_Vo;
struct FighterOrder;
struct User_skill_buff;

// A factor on the damage between one unit and a profession.
struct CareerRestraint {
  int myId = 0, targetCareer = 0;
  float _percen = 0;
};

// Where the main screen goes after a battle.
struct FightReturnVo : Object {
  explicit FightReturnVo(std::string viewName = "", Any data = {}) : viewName(std::move(viewName)), data(std::move(data)) {}
  std::string viewName;
  Any data;
};

class FightStartTypeBase : public Object {
 public:
  enum class CopyFightType { copy, arena, city };
  FightStartTypeBase();

  // --- what is fought
  std::string name, describeInfo, conditionInfo, pauseTitle;
  FormationType formationType = FormationType::NORMAL;
  FightStartTypeEnum _fightStartType = FightStartTypeEnum::None;  // its broad class
  int ft = 0, fightId = 0, isPass = 0, oldLv = 0, copyType = 0;
  Any data;      // the launching feature's record, which the result screens read back
  int time = 0;  // seconds; 0: no limit
  int fightEndType = FightEndRule::BeatAll;
  bool isWonByTime() const { return fightEndType == FightEndRule::Survive; }
  List<CopyMission_Vo> listStarMission;
  std::vector<bool> lastPassMission;

  // --- where, and how it looks
  std::string ui_Battle = "InGameUI_New", ui_Pause = "GameSetting_Common";
  std::string scene, battleScene, battleData = "Base_Data", battleBg, battleBgm;
  std::string Music() const;  // where the stage has none of its own, a boss among the foes has; empty: a skirmish's
  std::string loadPlot;       // "title?|picture"; "?": only until it has been seen
  std::string warnTip, newEnemysTip, newEnemyTipModel, killTip;
  bool showPlot = false, showMission = false, autoAi = false;

  // --- the player's side
  Ref<User_pet> myUserTowerBuilding;  // his siege car
  std::vector<PetPosTower> petpostower, defensiveTowers, turrets;
  List<User_pet> pets, myIdol, lieutenants, myhousepet, beasts;
  std::vector<int> phalanx;
  std::string frontData;  // one unit in place of the line-up: "p_1003,once_1"
  std::string restrain, Buffs_self, Buffs_technology;
  std::vector<Ref<User_skill_buff>> userSkillBuff_self, myIdolEquipBuffs;

  // --- the other side
  std::string jsonData;  // the waves
  int battleLv = 0;
  std::string battleDataSetting, battleDataSetting2, strikeBack_interval;
  Ref<User_pet> enemyUserTowerBuilding;  // without a car there is no line-up either
  std::vector<PetPosTower> enemypetpostower, enemytower2;
  std::vector<PetPosSoldier> enemyPetpossoldier;
  List<User_pet> opIdol, youhousepet;
  std::string OpponentName, OpponentIcon;  // of another player
  int OpponentLv = 0;
  std::string enemyRestrain, Buffs_enemy, Buffs_boss, bossBuffs, opBuffs_technology;
  std::vector<Ref<User_skill_buff>> opIdolEquipBuffs;
  int enemyCountryId = 0;
  float opSiegeCarHpCoefficient = 1;
  std::map<int, std::string> dicOpPetCoefficient;  // by row: "attack_life"
  void ApplyCoefficient(FighterOrder& order) const;
  std::vector<CareerRestraint> listCareerRestraint;
  float GetHeroTypeValue(int attCarrer, int tarCarrer, int selfId, int tarId) const;

  // --- what it brings
  FightResultWinType winResultVo = FightResultWinType::Common;
  Ref<Object> fightEndBase;             // the newer modes end by an object of their own
  bool halfAward = false;               // each kill pays
  std::vector<std::string> listAwards;  // on the way
  int dropMode = 0, gold = 0;
  std::string mobsdrop;
  std::map<int, int> goldTypeDic;  // by enemy type

  const ModePolicy& policy() const { return ModePolicy::of(*this); }
  void SetLastPassMission(const std::vector<std::string>& starMissionStatus);

  // --- making it: most kinds end their constructor with Init
  virtual void Init();
  virtual void InitUserPetFormation() { restrain = GetRestrain(); }
  virtual void InitPetPartTower();
  virtual void InitUserPetData();
  virtual void InitPetFormation();
  virtual void InitUserFightPower() {}
  virtual void InitGameData();  // what its policy says
  virtual std::string GetRestrain() { return ""; }
  virtual std::vector<PetPosSoldier> GetPetStateSoldierFormation() { return {}; }

  // --- fighting it
  virtual std::string refusal() const;  // why it can't be fought, for the player
  virtual void LoadBattleScene();
  virtual void SetUserFightPower() {}
  virtual void SetSiegeCarHP();
  virtual void StartLoadBattleScene();
  virtual void InitGold(const std::map<int, int>& /*enemyCountByType*/) {}
  virtual void FightEndAppearResult(std::optional<bool> win);
  virtual void ReFight() {}
  virtual void RestartTheFight() {}
  virtual void Destroy() {}

 protected:
  void InitFollowers();
  void BeginStatistics() const;
  void StartManager(std::string_view manager) const;

 private:
  void BuildOwnSide();
  void SetFrontData(std::vector<Ref<FightDataVo>>& crew) const;
  void BuildOpponent();
};

// The descriptor: everything that a battle needs to start. A feature creates the class of its kind of fight, fills it in, and passes it to
// GameInfo::LoadBattleScene.
#pragma once
#include <map>

#include "battle/session/ModePolicy.h"
#include "data/heroes/lineup.h"
#include "engine/core/records.h"

class FightDataVo;
struct CopyMission_Vo;
struct FighterOrder;
struct User_skill_buff;

// A factor on the damage between one unit and a class of heroes.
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

  // --- the fight and its rules
  std::string name, describeInfo, conditionInfo, pauseTitle;
  FormationType formationType = FormationType::NORMAL;
  FightStartTypeEnum _fightStartType = FightStartTypeEnum::None;  // PVE, PVP or None
  int ft = 0, fightId = 0, isPass = 0, oldLv = 0, copyType = 0;
  Any data;      // the record of the feature that started the fight; the result screens read it
  int time = 0;  // seconds; 0: no limit
  int fightEndType = FightEndRule::BeatAll;
  bool isWonByTime() const { return fightEndType == FightEndRule::Survive; }
  List<CopyMission_Vo> listStarMission;
  std::vector<bool> lastPassMission;

  // --- scene, music and texts
  std::string ui_Battle = "InGameUI_New", ui_Pause = "GameSetting_Common";
  std::string scene, battleScene, battleData = "Base_Data", battleBg, battleBgm;
  std::string Music() const;  // the stage's music, or else the boss music if there is a boss; empty: the usual music
  std::string loadPlot;       // a conversation over the loading screen: "title|picture"; "title?|picture" is shown once
  std::string warnTip, newEnemysTip, newEnemyTipModel, killTip;
  bool showPlot = false, showMission = false, autoAi = false;

  // --- the player's side
  Ref<User_pet> myUserTowerBuilding;  // the siege wagon
  std::vector<PetPosTower> petpostower, defensiveTowers, turrets;
  List<User_pet> pets, myIdol, lieutenants, myhousepet, beasts;
  std::vector<int> phalanx;
  std::string frontData;  // a single unit instead of the line-up: "p_1003,once_1"; "once": until the stage is won
  std::string restrain, Buffs_self, Buffs_technology;
  std::vector<Ref<User_skill_buff>> userSkillBuff_self, myIdolEquipBuffs;

  // --- the other side
  std::string jsonData;  // the waves
  int battleLv = 0;
  std::string battleDataSetting, battleDataSetting2, strikeBack_interval;
  Ref<User_pet> enemyUserTowerBuilding;  // the siege wagon; null: there is no line-up, either
  std::vector<PetPosTower> enemypetpostower, enemytower2;
  std::vector<PetPosSoldier> enemyPetpossoldier;
  List<User_pet> opIdol, youhousepet;
  std::string OpponentName, OpponentIcon;  // set if the opponent is another player
  int OpponentLv = 0;
  std::string enemyRestrain, Buffs_enemy, Buffs_boss, bossBuffs, opBuffs_technology;
  std::vector<Ref<User_skill_buff>> opIdolEquipBuffs;
  int enemyCountryId = 0;
  float opSiegeCarHpCoefficient = 1;
  std::map<int, std::string> dicOpPetCoefficient;  // a unit's factors, by the id of its row: "attack_life"
  void ApplyCoefficient(FighterOrder& order) const;
  std::vector<CareerRestraint> listCareerRestraint;
  float GetHeroTypeValue(int attCarrer, int tarCarrer, int selfId, int tarId) const;

  // --- rewards
  FightResultWinType winResultVo = FightResultWinType::Common;
  Ref<Object> fightEndBase;             // newer modes: a FightEndBase, which reports the end and shows the result
  bool halfAward = false;               // each kill pays gold
  std::vector<std::string> listAwards;  // given during a campaign's fight, as the gold comes in
  int dropMode = 0, gold = 0;
  std::string mobsdrop;
  std::map<int, int> goldTypeDic;  // gold for a kill, by enemy type

  const ModePolicy& policy() const { return ModePolicy::of(*this); }
  void SetLastPassMission(const std::vector<std::string>& starMissionStatus);

  // --- preparation. Most constructors end with Init.
  virtual void Init();
  virtual void InitUserPetFormation() { restrain = GetRestrain(); }
  virtual void InitPetPartTower();
  virtual void InitUserPetData();
  virtual void InitPetFormation();
  virtual void InitUserFightPower() {}
  virtual void InitGameData();  // applies the ModePolicy
  virtual std::string GetRestrain() { return ""; }
  virtual std::vector<PetPosSoldier> GetPetStateSoldierFormation() { return {}; }

  // --- the fight
  virtual std::string refusal() const;  // why it can't start, as a text for the player; empty: it can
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

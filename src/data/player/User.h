// The player's account, as last sent by the server.
#pragma once
#include "data/memo.h"
#include "engine/core/describe.h"
#include "engine/core/question.h"

// The progress of a guide that points at a function without forcing the player.
struct WeakTip_VoSave {
  explicit WeakTip_VoSave(int id = 0, int count = 0);  // count -1: all steps are left
  bool CandStep(int step) const;
  int id = 0, numCur = 0, numMax = 0;
};
extern Question<int(int id)> weakSteps;  // number of steps; 0: no such guide
extern Question<bool(int id, int step)> weakCanRun;

// Line-ups are hero ids by slot: "1101,0,0,0". The field with "phid_" in front is the line-up's phalanx.
struct User : Object {
  User() = default;
  explicit User(const Json& json) { SetData(json); }
  void SetData(const Json& json);  // applies the keys in a fixed order: when one raises an event, only those before it are up to date

  int uid = 0, lv = 0, exp = 0, avatar = 0, roleId = 0, town_roleID = 0, action = 0, teachID = 0, fight = 0, fightlv = 0, shovel = 0,
      goldenNum = 0, vip = 0, spartotal = 0, totalCharge = 0, numAddAction = 0, killDragonNum = 0, waveNum = 0, shareCity = 0, honor = 0,
      forgeSk = 0, gift = 0, lively = 0, consCoin = 0, teamCoin = 0, equipcoin = 0, consDis = 0, cristal = 0, jade = 0, stone = 0, wood = 0,
      ironore = 0, iron = 0, idolbadge = 0, town = 0, oldLv = 0, tid = 0, skillCount = 0, skillCountET = 0, buySkillTime = 0, maidNum = 0,
      touchNum = 0, headoffNum = 0, highNum = 0, conNum = 0, buyHeadoff = 0, food = 0, flower = 0, social = 0, flowerRank = 0, strength = 0,
      strength2 = 0, gid = 0, hitBoss = 0, factor = 0, soul = 0, soulTime = 0, overSoul = 0, saveSoul = 0, love = 0, lostTips = 0,
      godOriginLv = 0, godOriginExp = 0, reiki = 0, actGetTime = 0, exitTime = 0, flock = 0, point = 0, setmid = 0, wishLv = 0,
      wishTimes = 0, wishFreeTime = 0, pumpScore = 0, dramaNum = 0, ticket = 0, chip = 0, rankingIcon = 0, country = 0, ChoFurnNum = 0,
      tower_hpnum = 0, tower_revivalnum = 0, technology = 0, technologyScrap = 0, thumbs = 0, stagenum = 0, winNum = 0, comNum = 0,
      creditScore = 0;
  int64_t actionTime = 0, timeLogin = 0, createtime = 0, spar = 0, gold = 0, actionDay = 0, badge = 0;
  bool isRelicsMsg = false, getFirst = false, firstCall = false;
  std::string name, first_charge_statue, skillNum2, reds, plv, pos, actGet, haverole;
  std::vector<std::string> chargenum, shareNum, formation, mid, plotid, sevenGet;  // mid: main missions as "done|id", the current one first

  std::string adventureFormation, adventureFormation_AID, nanManFormation, teamWarFormation, challengeFormation, rankingFormation,
      rewardFormation, tiantiFormation, towerFormation, equipTowerFormation1, equipTowerFormation2, equipTowerFormation3,
      heavenboxformation, heavenboxFormation_AID, dartformation, mazeFormation, oreFormation, huntFormation;
  std::string phid_adventureFormation, phid_nanManFormation, phid_teamWarFormation, phid_challengeFormation, phid_rankingFormation,
      phid_rewardFormation, phid_tiantiFormation, phid_towerFormation, phid_equipTowerFormation1, phid_equipTowerFormation2,
      phid_equipTowerFormation3, phid_oreFormation, phid_huntFormation, phid_heavenboxformation, phid_dartformation, phid_mazeFormation;

  // Not filled by SetData(). The first four are the leader's looks: model, mount, models of dresses and weapon, and the weapon's id.
  std::string pet, ride, dress, equip, awardMailDaily, pkid;
  int validityFund = 0, skillNum = 0, allwin1 = 0, allwin3 = 0;
  int64_t coinLeaveTime = 0;
  Json free4wave;  // null: not known yet
  bool firstLoginDay = false;

  std::string weakIDString;
  std::vector<WeakTip_VoSave> WeakArr;

  bool IsFirstCharg() const { return first_charge_statue.find_first_of("12") != std::string::npos; }
  const std::vector<int>& ListReds() const {
    return listReds([&] { return listOf<int>(reds); });
  }
  int CreateDay() const;                           // 1 on the day the account was made
  int64_t Count(std::string_view codeType) const;  // amount of a currency, by its name; 0: not a currency

  Event<> OnSparChange, OnLvChange, OnMissionDailyNew, OnRMBNew;
  Event<const std::vector<std::string>&> OnDataChange;  // keys of changed money, VIP level and line-ups; at most once for each SetData()
  Event<const std::vector<int>&> OnRedNew;
  Event<const std::string&> onPlvNew;
  Event<const std::string&, int> OnActionGetNew;

 private:
  friend struct UserKey;
  Memo<std::vector<int>> listReds;
};

extern Question<void()> initLoadTip;  // chooses the loading screen's tips for the player's level

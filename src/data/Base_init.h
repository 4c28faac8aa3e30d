// Constants that the server sends at login: prices, limits, switches.
#pragma once
#include "engine/core/question.h"
#include "framework/DataBind.h"

class Base_init : public ClassDataBind {
 public:
  Base_init();
  void Reset() override { reactiveData({}); }  // keeps the fields: the next login replaces them
  void Init(const Json& data);
  bool Ample(std::string_view coin) const;  // whether the player can pay "spar:100"
  float GetSkillAwakeBack(int index) const;
  std::optional<int> GetBindIntValue(std::string_view key) override;
  std::optional<std::string> GetBindStringValue(std::string_view key) override;

  std::string awards;
  int actionMax = 0;
  int renewActionTime = 0;  // seconds in which the player regains a provision or a skill point
  int skillVip = 0;
  std::string guildCreate, cardOneHero, cardOneEquip, cardTenHero, cardTenEquip, pokeLove, pokeSpar, pokeSparTen;
  int gainSoulSpeed = 0, refreshMonster = 0;
  std::string monsterRefPrice, actionPro;
  int maxHeroSkill = 0;
  std::string sevenAct;
  int puzzle = 0, rainCost = 0;
  std::string ladderPosAdd;
  int activCode = 1;
  std::string addthum;
  int blackNum = 0, nameFreeLv = 0;
  std::string name_reset_cost, heart_send_award, teamPosAdd, pumpcost;
  std::vector<std::string> npcheart;
  int cacheUINum = 0, cacheUIDestroy = 0, showDebug = 3, IsHeroModelQueue = 0;
  std::string troops_skill_reduction, phalanx_reduction;
  int technology_composite = 0;
  int recallTime = 4;  // days of absence after which a guild can replace its leader
  int wh_max = 0;
  std::string openRoleLv, growthlock, growthcost, guild_change;
  std::vector<float> skill_awake_back;
  int cmpntime = 0, box_recoverytime = 0, box_maxlimit = 0, bskOpenLv = 0, furnace_num = 0, cardShareBtn = 0;
  std::string flour_refresh, experience_shovel;
  int maxUserLv = 0;
  bool isShowVip0 = false;
  int gold_pointing = 0;
  float gold_pow = 0, gold_equip_coe = 0;
  int thread_red = 0, time_ad_time = 5;
  std::vector<std::string> first_box;
  int maxCopyId = 40;
};

extern Question<void(int views)> keepViews;  // sets how many closed views are kept for reuse

// The outcome of one battle, as its result screen shows it. An early record opens the screen; the server's reply makes the final one.
#pragma once
#include "battle/session/ModePolicy.h"
#include "engine/core/records.h"

class FightDataVo;
class User_pet;
struct User_copy;

struct FightEndVo : Object {
  FightResultWinType fightWinType = FightResultWinType::Common;  // only in the early record
  std::vector<Ref<FightDataVo>> listRoleVo;
  int star = -1;
  std::vector<std::string> starStr;  // "1" for each star mission that is passed
  bool win = false;
  std::string failureCause;
  std::string award, mvp_award;
  int awardStartIndex = -1, mvpStartIndex = -1, extraStartIndex = -1;
  std::vector<Ref<User_pet>> oldListPet;
  std::string awards;
  std::string firstKillAwards, extraAwards;  // the parts of `awards` that get a tag
};

struct FightEndCommonVo : FightEndVo {
  int expRole = 0, expPet = 0;
  int gold = 0, goldextra = 0;  // gold: the stage's own; goldextra: what came on top
  Ref<User_copy> ucp;
  int lv = 0, lastExp = 0;  // the player's, before the reply
  int currentCopyLv = -1;

  // showUpgradeTip: a defeat suggests how to grow stronger. useCopyLvToUpgradeTip: only from a certain stage on.
  virtual bool useCopyLvToUpgradeTip() const { return m_useCopyLvToUpgradeTip; }
  virtual bool showUpgradeTip() const { return m_showUpgradeTip; }
  bool m_useCopyLvToUpgradeTip = true, m_showUpgradeTip = true;
};

struct FightEndArenaVo : FightEndCommonVo {
  int honor = 0, spar = 0, curRank = -1, bestRank = 0;
};
struct FightEndArenaSuperVo : FightEndCommonVo {
  int point = 0, pointC = 0;  // total points, and their change
};
struct FightEndHuntVo : FightEndCommonVo {
  std::vector<std::string> icons;
  std::vector<float> values;  // for each icon, the share of life that is left
};
struct FightEndTowerVo : FightEndCommonVo {
  std::vector<std::string> icons;
  std::vector<float> values;
  bool isBoss = false, allDead = false;
  int food = 0;
};
struct FightEndSiegeVo : FightEndCommonVo {
  bool useCopyLvToUpgradeTip() const override { return false; }
};
struct FightEndPets : FightEndCommonVo {
  int spar = 0;
};
struct FightEndEndlessVo : FightEndCommonVo {
  int time = 0, wave = 0, maxWave = 0;
  bool useCopyLvToUpgradeTip() const override { return false; }
};
struct FightEndBossWorldVo : FightEndCommonVo {
  int rank = 0, damage = 0;
  bool useCopyLvToUpgradeTip() const override { return false; }
};
struct FightEndBossWorldHelpVo : FightEndBossWorldVo {};
struct FightEndBossGuildVo : FightEndBossWorldVo {
  int integral = 0;
  std::vector<std::string> names;
  std::vector<int> damages;
  bool showUpgradeTip() const override { return false; }
};
struct FightEndRewardVo : FightEndCommonVo {
  std::string iconUrl;
};
struct FightEndTeamVo : FightEndCommonVo {
  int honor = 0, spar = 0, curRank = -1, bestRank = 0;
};
struct FightEndLadderVo : FightEndCommonVo {
  int deltaScore = 0, totalscore = 0;
};
struct FightEndGaidenVo : FightEndCommonVo {
  std::vector<std::string> tips;
};
struct FightEndCampaignVo : FightEndCommonVo {
  int chapter = 0;
};
struct FightEndMazeVo : FightEndCommonVo {};
struct FightEndGoldVo : FightEndCommonVo {};
struct FightEndWulinVo : FightEndCommonVo {};
struct FightEndEquipTowerVo : FightEndCommonVo {};
struct FightEndHomelandVo : FightEndCommonVo {};
struct FightEndFamousVo : FightEndCommonVo {};
struct FightEndSantaVo : FightEndCommonVo {};
struct FightEndEscortVo : FightEndCommonVo {};

struct FightEndDailyCopyVo : FightEndVo {
  float awardPercen = 0;  // the share of the award that is earned
  int fightMode = 0;
};

// --- fights with several players

struct FightEndVo_Rank : FightEndVo {
  int score = 0, currentScore = 0, data = 0, scoreMax = 0;
  std::vector<std::string> oldExp;
};
struct FightEndVo_Boss : FightEndVo {
  struct PlayerInfo {
    std::string name, icon, value;
    bool isMPV = false;
  };
  std::vector<PlayerInfo> playerList;
  int gold = -1, gold2 = -1, score = -1;
  std::string funIcon, valueNazme;  // valueNazme: the caption of the players' values
};
struct FightEndVo_Guild : FightEndVo_Boss {};

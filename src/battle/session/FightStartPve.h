// The kinds of fight whose enemies come from enemy data. What a kind sets beyond its fields stands in its row of ModePolicy.
#pragma once
#include "battle/session/FightStartTypeBase.h"

struct User_copy;
struct Base_biography;
struct Base_endless;
struct Base_guild_boss;
struct Base_siege_boss;
struct Base_homeland_lv;
struct Base_homeland_defense_lv;
struct User_homeland_defense;

class FightStartPve : public FightStartTypeBase {
 public:
  // A car, its line-up and the waves: {"tower_building": …, "user_formation": …, "pets": […], "enmeydata": …}, or the waves alone.
  virtual void LoadEnemyJsonData(const std::string& jsonData);
  void InitGold(const std::map<int, int>& enemyCountByType) override;

  int goldTotal = 0;    // where each kill pays: all of them together
  float goldRatio = 2;  // what an elite is worth, in plain enemies

 protected:
  void ForgetCoefficients();
  void LoadEnemyCar(const Json& building);
  void LoadEnemyLineup(const Json& formation, const Json& units, bool heroesToo);
};

// A story stage.
class FightStartCommon : public FightStartPve {
 public:
  FightStartCommon() { Init(); }
  FightStartCommon(const Ref<User_copy>& copy, int fightId) { FightStartInit(copy, fightId); }
  void FightStartInit(const Ref<User_copy>& copy, int fightId);
  void StartLoadBattleScene() override;

  bool isAct = false;
  int id = 0, nextPass = 0;

 protected:
  struct Unset {};  // for a kind that sets itself up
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
  bool isBoss = false;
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
  std::string indexStr;  // as many waves count as it has entries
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

class FightStartBossWorld : public FightStartPve {
 public:
  FightStartBossWorld() { Init(); }
  int64_t point = 0;
  int uid = 0, fid = 0, difId = 0;  // fid: whose boss it is
  std::string emenyPicUrl;

 protected:
  struct Unset {};
  explicit FightStartBossWorld(Unset) {}
};

class FightStartBossWorldHelp : public FightStartBossWorld {
 public:
  FightStartBossWorldHelp() : FightStartBossWorld(Unset()) { Init(); }
};

class FightStartBossGuild : public FightStartPve {
 public:
  FightStartBossGuild() = default;
  FightStartBossGuild(int id, int hp);
  std::string refusal() const override;

  int currentRank = 0, bossLifePoint = 0;
  std::string emenyPicUrl;
  Ref<Base_guild_boss> baseGuildBoss;
};

class FightStartTimeLimitBoss : public FightStartPve {
 public:
  FightStartTimeLimitBoss(int type, const Ref<Base_siege_boss>& row);
  std::string emenyPicUrl;
  int type;
  Ref<Base_siege_boss> base_Siege_Boss;
};

class FightStartCityFight : public FightStartPve {
 public:
  FightStartCityFight() { Init(); }
  void LoadBattleScene() override;
  int cfId = 0;
  int cityType = 0;  // 0 to occupy, 1 to challenge
};

// Against another player's heroes, for a mount.
class FightStartPets : public FightStartPve {
 public:
  FightStartPets() { Init(); }
  void LoadBattleScene() override;
  std::string puid;
  int opLv = 0;
};

// For a manor.
class FightStartHomeland : public FightStartPve {
 public:
  FightStartHomeland();
  int otherUid = 0, otherHostUid = 0, battleType = 1, barrackLv = 0, physicalTowerLv = 0, magicTowerLv = 0;
  float interval = 0;
  std::string barrackUrl, physicalUrl, magicUrl;
  Ref<Base_homeland_lv> dataBarrack, dataPhysicalTower, dataMagicTower;
  List<Base_homeland_defense_lv> dataManorDefList;
  List<User_homeland_defense> listUserDef;
};

class FightStartHunt : public FightStartPve {
 public:
  FightStartHunt() { Init(); }
  void InitUserPetData() override {}  // wounds are carried from fight to fight
  int hId = 0;
};

class FightStartEscort : public FightStartPve {
 public:
  FightStartEscort() { Init(); }
  void InitUserPetData() override {}
  int ouid = 0, hId = 0;
  int E_type = 0;  // 1 an encounter, 2 a robbery
};

class FightStartRobGold : public FightStartPve {
 public:
  FightStartRobGold() { Init(); }
  void InitUserPetFormation() override;
  int ouid = 0, eoid = 0;
};

class FightStartWulin : public FightStartPve {
 public:
  FightStartWulin() { Init(); }
  int enterIndex = 0;
};

class FightStartMaze : public FightStartPve {
 public:
  FightStartMaze() { Init(); }
  int enterIndex = 0;
};

class FightStartBay : public FightStartPve {
 public:
  int chestID = 0;
};

class FightStartMine : public FightStartPve {
 public:
  int copyID = 0, index = 0;
};

class FightStartMonster : public FightStartPve {
 public:
  FightStartMonster();
  int part = 0, cid = 0;
  Json ratio;
};

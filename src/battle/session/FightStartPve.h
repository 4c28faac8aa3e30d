// More kinds of fight against enemies from enemy data: bosses, manors and expeditions. The stages are in FightStartStage.h.
#pragma once
#include "battle/session/FightStartStage.h"

struct Base_guild_boss;
struct Base_siege_boss;
struct Base_homeland_lv;
struct Base_homeland_defense_lv;
struct User_homeland_defense;

class FightStartBossWorld : public FightStartPve {
 public:
  FightStartBossWorld() { Init(); }
  int64_t point = 0;
  int uid = 0, fid = 0, difId = 0;  // fid: the player whose boss it is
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
  int cityType = 0;  // 0: a house to occupy, 1: a place that can be challenged again and again
};

// A fight against another player's heroes, for the token of a mount or a beast.
class FightStartPets : public FightStartPve {
 public:
  FightStartPets() { Init(); }
  void LoadBattleScene() override;
  std::string puid;
  int opLv = 0;
  bool isForMount = false;
};

// A raid on a manor, or a fight for a prisoner's freedom.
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
  void InitUserPetData() override {}  // heroes keep their wounds from fight to fight
  int hId = 0;
};

class FightStartEscort : public FightStartPve {
 public:
  FightStartEscort() { Init(); }
  void InitUserPetData() override {}
  int ouid = 0, hId = 0;
  int E_type = 0;  // 1: the player's escort is waylaid, 2: the player robs another's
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

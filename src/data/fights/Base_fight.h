// The fights of a stage, each with its waves of enemies, read from a row's "enemyData".
#pragma once
#include "data/memo.h"
#include "data/table.h"
#include "engine/core/math.h"

// How an enemy's attack changes during the fight.
struct ChangePro : Object {
  float interval = 0, atkR = 0;
  Ref<ChangePro> Clone() const { return make<ChangePro>(*this); }
};

struct FightEnemy : Object {
  int phase = 1, ai = 0, lv = 1, pos = 2, skillLv = 1, hpNum = 1, awards = -1, num = 1;
  int eid = 0;       // id in base_enemy
  int part = 0;      // index of its delay in the wave's `parts`
  int partWave = 0;  // index in the wave's listEnemy
  float delay = 0, size = 1, hpR = 1, atkR = 1, defWR = 1, defMR = 1, recR = 1, massUpperLimit = 0.1f, massLowerlimit = -0.1f,
        disForWild = 46;
  bool isEnemy = true, keepPro = false, boss = false, isForwardInSrart = true, isInitBeforeWarning = false, cameraAnimator = false,
       dieDisappear = true;
  std::string urlSwf, buffChange, cameraLimit;
  std::vector<int> unUseSkills;
  Vec3 posOffsets;
  Vec3 RP = Vec3(INFINITY, 0, 0);  // x infinite: not given
  Ref<ChangePro> changePro;
};

struct FightWave : Object {
  int waveId = -1, numEnemy = 0;
  bool isFirst = false;
  std::string bgm;
  std::vector<Ref<FightEnemy>> listEnemy, listFriendEnemy, listSelfBuildings;
  std::vector<Json> listEnemyJson;
  std::vector<float> parts;  // the enemies' different delays, sorted
  int bossId() const;        // 0: no boss
  bool haveBoss() const { return bossId() > 0; }
  void afterRead(const Json& wave);
};

struct FightTrap : Object {
  int trapId = -1;
  std::vector<Ref<FightEnemy>> listEnemy;
  void afterRead(const Json&);
};

struct FightThing : Object {
  int pos = 8;
  float x = INFINITY, z = 0, size = 1;
  std::string key;
};

// What the camera shows before a fight.
struct SceneAppearVo : Object {
  std::string sceneAppear, cameraAnimator;
  Vec3 pos;
};

struct FightData : Object {
  int enemyFight = 0;
  float enemyFightRatio = 0;
  bool changePlay = false, siege = false, startZoom = true, isCameraLockEnemy = true, isWildBoar = false;
  std::string scene;
  std::vector<std::string> resources;
  Ref<SceneAppearVo> sceneAppearVo;
  std::vector<Ref<FightWave>> listWave;
  std::vector<Ref<FightTrap>> listTrap;
  std::vector<Ref<FightThing>> listThing;
  std::vector<Json> ListWaveJson, ListThingJson;
  bool isTowerDefense() const;  // whether the player has buildings in this fight
  int bossId() const;           // the first boss; 0: none
  bool haveBoss() const { return bossId() > 0; }
  std::vector<Ref<FightEnemy>> enemiesToShow() const;  // each kind once, bosses last
  void afterRead(const Json& fight);
};

// Reads {"fights": [...]} or a single fight.
struct FightsData : Object {
  std::vector<Ref<FightData>> listFights;
  std::vector<Json> listFightsJons;  // empty for a single fight
  void afterRead(const Json& document);
};

struct Base_fight : Object {
  static inline const Table<Base_fight> table{"base_fight"};
  int id = 0, passTime = 0;
  std::string enemyData, battleData, backgroundPic, battleDataSetting;
  const Ref<FightsData>& jData() const;

 private:
  Memo<Ref<FightsData>> fights;
};

// A stage's row that also has the stage's fight.
struct Base_FightData : Object {
  int id = 0;
  std::string name, battleData, enemyData, battleDataSetting, battleScene, backgroundPic;
};

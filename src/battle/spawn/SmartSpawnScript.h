// Brings the units of a formation into the battle, step by step and wave by wave. The spawner named "My" brings the player's side.
#pragma once
#include <deque>
#include <map>
#include <optional>

#include "battle/objects/dataPools.h"
#include "battle/spawn/FormationData.h"
#include "battle/spawn/points.h"

class AiController;
class SiegeCar;

class SmartSpawnScript : public Component {
 public:
  using Spawners = std::vector<Ref<SmartSpawnScript>>;
  using Formation = Ref<SmartSpawnScriptableFormation>;
  using Units = std::vector<Ref<Character>>;

  // --- settings
  int spawnIndex = 0, waveIndex = 0;
  bool isTheFirstSpawn = false, isTheLastWave = false;
  bool isFriend = false, isInvincible = false;
  bool ignoreArrow = false;   // the AI task FindSpawn leads no unit to it
  bool isSiege = false;       // its units are a wagon and the crew, who enter at the wagon's stations
  Ref<SceneObject> startPos;  // where the wagon starts
  Formation spawnFormation;
  bool isManualOpenAI = false, isAutoResetAi = true;
  std::optional<bool> m_isPlayer;
  bool isPlayer() const { return m_isPlayer.value_or(object().name == "My"); }

  // --- conditions for the start
  bool autoActive = false;
  std::string sequencerActiveCondition;  // the spawner becomes active when this sequence ends
  bool useCameraPos = false, waitCameraMoveEnd = false;
  Ref<SceneObject> cameraPos;
  float delayCamerMoveTime = -1, cameraMoveTime = 1;
  bool useConditions = true;
  float waitStartTime = 1;
  std::string sequencerCondition, plot, sceneName;  // the spawner waits for each, in this order
  float delayLoadTime = 0.5f;
  bool requireExterminateEffect = false, autoLoadScene = true;

  // --- spawning
  float waitFirstSpawnerTime = 1, spawnCountdown = 0, spawnCountdownMax = 0;
  int spawnCount = 1;         // units that enter at a time
  float effectWaitTime = -1;  // above 0: each unit appears with its createEffect
  bool trackSpawnedObjects = true;
  float resetSpawnPointTime = 5;  // seconds before a point can be used again
  bool useRandomPoint = false, useRandomSpawn = false, useOpenSpawnPoints = false;
  bool useWaveSpawning = false, resetWaveValuesAfterTime = false;
  int maxWaveCount = 1;  // below 1: no limit
  float waveResetTime = 30;
  bool useMaxSpawns = false;  // pauses at maxSpawnerSpawns living units, until minSpawnerSpawns are left; 0: until one is gone
  int maxSpawnerSpawns = 0, minSpawnerSpawns = 0;

  // --- the end, and messages to others
  bool isEndIfAllPointOpen = true, isEndIfAllItemDisable = false, isDestroyOnWaveEnd = true;
  Spawners beforeSpawnEndCanEnd, nextSpawnList;
  bool openNextOnStart = false, openNextOnComplete = false, openNextOnEnd = false;
  float openNextOnStartWaitTime = 0;
  std::vector<Ref<SceneObject>> EventList;
  bool UseEventOnStart = true, UseEventOnEnd = true;
  bool UseWarning = false, WarningOnce = false;
  int WarningAmount = 0;
  float WarningPercent = 0, WarningInterval = 0;
  Ref<SceneObject> GuidePoint;
  Ref<SmartSpawnGuide> GuideScript;

  // --- current state
  bool isOpen = false, isActive = false, isStartSpawn = false, sceneIsLoad = false, isWarningNextSpawn = false;
  bool isInitFormation = false, isInitFormationJson = false;
  Formation runningFormationData;  // the formation of this wave; its amounts count down
  int currentWave = 0;
  int tmpSpawnCount = 0;  // units spawned and not yet gone
  Units SpawnItemList, EnemyList;
  std::map<int, Units> spawnedInfo;  // by the index of their entry in the formation
  Ref<SiegeCar> currentSiegeCar;
  std::vector<Ref<SmartSpawnPointCheck>> spawnChecks;

  // --- set-up
  void InitSpawnJson(const Json& settings);
  void InitFormationJson(const Json& units);
  static void GetFormationDataBundle(const Formation& formation, std::vector<std::string>& requestList);
  void InitFormation(bool initData);
  void InitFormationData();  // begins a wave: gives its entries their records and templates
  virtual void PreloadSpawnItem();
  Counts<SceneObject> PreEnemyDic, PreAiDic;
  std::optional<std::map<int, int>> EnemyTypeDic;
  void GetPreData();
  const std::optional<std::map<int, int>>& GetEnemyTypeData();  // counted at the first call only

  // --- what is known about the spawner
  bool plotIsPlayed() const { return plotSequence == Step::done; }
  void plotIsPlayed(bool played) { plotSequence = played ? Step::done : Step::waiting; }
  bool isRealLastWave() const;
  bool isEndSpawn() const;
  bool isReadyEnd() const;
  bool HasItem() const;
  bool IsAllSpawnPointOpen() const;
  bool IsBeforeSpawnEnd() const;
  int GetLastKeepAmount() const;  // units still to come in this wave
  int GetLastTotalAmount() const { return tmpSpawnCount + GetLastKeepAmount(); }
  float GetCurrentTotalHp() const;
  Ref<SceneObject> GetSpawnPoint(int index) const;
  Json GetJsonLastEnemyData() const { return exportUnits(true); }  // the units left; each wounded one has its own entry

  // --- commands
  virtual void SpawnItem(int pick, int index);  // brings a unit of entry `index` to a point or station
  void OpenNextWave();
  void Close();
  void CloseImmediate();
  void KillEnemy();
  bool ClearItem(const Ref<Character>& unit);
  void IncreaseSpawnerSpawns() { --tmpSpawnCount; }  // a unit is gone, so another can come
  void RemoveSpawnedInfo(int key, const Ref<Character>& unit);
  void CallEnemysAI(const std::string& eventStr, const std::string& key, const std::string& value);
  void OpenAutoResetAI();
  void OpenSpawnItemAI(bool openAI);
  void OpenAutoResetSpawnItemAI();
  void NetRPC_SetState(int type, bool value);

  void onEnable() override { m_isPlayer.reset(); }
  void onStart() override;
  void onUpdate() override;
  void onDestroy() override;

  // --- not used by the game yet
  void CreateGuidePoint();
  bool GetSpawnResult() const;  // true: the spawner has ended and all its units are gone
  int GetLastAliveAmount() const { return int(living().size()); }
  int GetLastTotalAmountStrict() const { return GetLastAliveAmount() + GetLastKeepAmount(); }
  int GetLastTotalAmountAndBefore() const;
  float GetTotalHp();
  Ref<SceneObject> GetSimplePoint(bool random) const;
  Json GetJsonEnemyData() const { return exportUnits(false); }
  Json GetJsonSpawnData() const;

 private:
  struct SpawnInfo {
    int point, dataIndex;
  };
  enum class Step { waiting, running, done };

  // Steps before the first unit.
  void play(const std::string& sequence, Step& step);
  Callback<> finishing(Step& step);
  bool activates();
  void moveCamera();
  bool cameraLetsPass(float delta);
  bool tipLetsPass();
  bool conditionsHold(float delta);
  bool plotIsOver();
  bool sceneIsThere(float delta);

  // The spawning cycle.
  void cycle(float delta);
  bool hasMoreWaves() const { return useWaveSpawning && (maxWaveCount < 1 || currentWave < maxWaveCount); }
  void refill(float delta);
  void spawnWhenDue();
  void Spawn();
  void SpawnFormation();
  bool hasRoom();
  std::optional<SpawnInfo> chooseEntry() const;
  std::optional<int> GetSpawnData(const FormationData& entry) const;
  int GetRandomPoint() const;
  void GetSpawnPoints();
  void WarningNextWave(float delta);
  void announce(std::string_view messageId, const std::string& event);
  void tellListeners(std::string_view event) const;
  void forgetUnits();
  void retire();

  // Bringing one unit.
  void findTemplates(FormationData& entry) const;
  Ref<SceneObject> placeOf(int pick) const;
  Ref<FightDataVo> setUp(const Ref<Character>& unit, FormationData& entry, std::optional<int> station, bool preload);
  Ref<Character> enterPreloaded(FormationData& entry, int pick, SceneObject& place);
  Ref<Character> enterFresh(FormationData& entry, int pick, SceneObject& place);
  void put(Character& unit, int pick, SceneObject& place) const;
  void switchAI(Character& unit, const FormationData& entry, int pick, bool starts) const;
  void enlist(const Ref<Character>& unit, int pick, int index, SceneObject& place);
  void CreateStartEffect(const SpawnInfo& spawn) const;
  void giveUp(int pick);

  const std::vector<Ref<FormationData>>& entries() const;
  Units living() const;
  float hpToCome() const;
  Json exportUnits(bool woundedApart) const;

  std::deque<SpawnInfo> spawnInfoList;
  Formation tempSpawnFormation;
  Step activeSequence{}, conditionSequence{}, plotSequence{}, sceneSequence{}, cameraMove{}, warningTip{};
  float timer = 0, waveTimer = 0, openNextTimer = 0, currentDelayTime = 0, currentDelayCamerMoveTime = 0;
  float WarningNextTimer = 0, spawnCountdownTemp = -1, totalMaxHp = 0;
  bool m_isEndSpawn = false, isSpawnFirstItem = false, checkMaxSpawns = false;
  bool isOpenNextSpawn = false, isOpenEventOnStart = false, isOpenEventOnEnd = false;
};

// Runs one battle: its states, its clock, its units and its end. The modes' managers derive from it.
#pragma once
#include <map>
#include <set>

#include "engine/scene/messages.h"
#include "framework/BaseISingleton.h"
#include "framework/StateManager.h"

class AssetBundleUpdate;
class AsyncUploadTimeSlice;
class BattleStageObject;
class Character;
class CharacterBattleData;
class CharacterInfo;
class FightDataVo;
class LoadProgressUI;
class LoadingProgressInfo;
class MoveInfo;
class OverrideCameraSetting;
class Player;
class SiegeCar;
class StageObject;
class TagArea;
struct FighterOrder;
class FormationData;
struct User_skill_buff;
enum class StageObjectTag : int;

using Characters = std::vector<Ref<Character>>;
using SceneObjects = std::vector<Ref<SceneObject>>;

// Units that a skill calls.
struct SpawnOrder {
  Ref<Character> master;
  Ref<SceneObject> obj;  // their template
  Vec3 position;
  Quat rotation;
  int petId = 0, lv = 1, sIndex = 0, fIndex = -1;
  std::string roleType = {};
  bool ignoreSuppress = true, isFriend = false, summon = false;
  int num = 1, upgrade = 1;
};

class InGameManager_Base : public BaseISingleton<InGameManager_Base> {
 public:
  enum class State {
    NONE,
    INITIALIZE,
    STARTGAMECOUNTDOWN,
    LOADNEWSCENE,
    INBATTLE,
    PlayerMoveToIntro,
    NextWave,
    START,
    WaitingResurrection,
    GAME_OVER,
    SHOWSKILLUIEFFECT
  };
  using Win = std::optional<bool>;  // no value: no result

  // The markers of the scene, one of each kind for each stage of the battle.
  struct InitializeInfo {
    int currentIndex = 0;
    SceneObjects processPTrs, processCTrs;  // all that the last search found
    SceneObjects PlayerInitializeTrs, CameraInitializeTrs, battleSceneCenterTrs;
    Ref<SceneObject> PlayerInitializeTr, CameraInitializeTr, battleSceneCenterTr;
    std::vector<Ref<TagArea>> battleSceneArea;
    Ref<SceneObject> cameraTarget();  // a copy of the player's marker, which spawners may move
    Ref<SceneObject> m_cameraTarget;
  };
  struct LastKillSetting {
    float lastKillFixedMirror = .2f;  // the speed at its slowest
    float lastKillInToFixedMirrorTime = .2f, lastKillFixedMirrorDuration = .5f, lastKillOutToFixedMirrorTime = .3f;  // real seconds
    float fieldOfView = 60, fieldOfViewSmoothSpeed = 1, fieldOfViewSmoothTime = .2f;
  };
  struct KillBarkSetting {
    int killNumber = 0;
  };
  struct WaitFightEndCheckStruct {
    WaitFightEndCheckStruct(Ref<BattleStageObject> bSObj, bool isPlayer, bool timeEnd, bool sceneDestroy)
        : bSObj(std::move(bSObj)), isPlayer(isPlayer), timeEnd(timeEnd), sceneDestroy(sceneDestroy) {}
    Ref<BattleStageObject> bSObj;  // whose death it is about
    bool isPlayer, timeEnd, sceneDestroy;
  };
  using EndCheck = WaitFightEndCheckStruct;

  // --- loading
  static void LoadBattleScene(std::string manager = "InGameManager");
  static Routine StartAsyncLoadUI();
  static Routine RaiseLoadUI();
  static void SetLoadUI(const std::string& url);
  static void CheckNetWorkDownload(const Ref<AssetBundleUpdate>& update);
  static inline Ref<LoadProgressUI> loadProgressUI;
  static inline Ref<LoadingProgressInfo> loadProgressInfo;  // 0 to 100
  static inline bool networkDownload = false;               // the player has agreed to one for this battle
  virtual void GetBundleRequestAsset(std::vector<std::string>& requestList);
  static void ResolveBuffData(const Ref<FightDataVo>& frv, std::vector<std::string>& list, bool passiveBuffs);
  static void AddRolePath(const Ref<FightDataVo>& frv, std::vector<std::string>& list);

  // --- states
  virtual void Initialize(State startState = State::INITIALIZE);
  virtual void InitBattle();
  virtual void SetApplicationTimeInfo();
  virtual void OnStartBattle() { run(StartBattle()); }
  virtual Routine StartBattle();
  StateManager<State, InGameManager_Base> m_StateManager;
  std::string currentSceneName;
  std::string defaultBgAudioClip;
  bool isReadyStart = false, isGameEnd = false, isTimeEnd = false;
  bool disabledButton = false, playSkill = false, isInSubstitution = false, hasSummonPlayer = false;
  bool isAutoUsed = false, isSpeed2Used = true, isSpeed3Used = false;
  bool isReadyStartShowUI() const { return m_isReadyStartShowUI && !m_bossAppearHideUI; }
  void isReadyStartShowUI(bool show) { m_isReadyStartShowUI = show; }

  void onCreate() override;
  void onUpdate() override;
  void onFixed() override;
  void onDestroy() override;

  // --- plots
  static void PlayPlotBeforeLoading();
  static inline bool isInLoadPlot_00 = false;
  virtual Routine StartWaitPlayPlot(Callback<> onStart, Callback<> onEnd, bool endShowUI);
  bool isInPlotStart_0 = false, isInPlotEnd_0 = false;  // set by the plots themselves
  virtual void SetDialoguePlayer(const Ref<Object>& database, bool isPlayer);
  virtual void UpdatePlayerDialogue(const Ref<Player>& player);

  // --- the clock
  bool isPlacingUnits = false;  // until then the fighters' time stands at 0
  void SetGameTime(int countDown);
  virtual void GameTimeProcess();
  float GameRunTime = 0, GameShowTime = 0, GameCountDown = 0;
  float GameTimeRemaining() const;  // -1 without a limit
  bool isGamePause() const;
  void isGamePause(bool on);
  virtual void ReactiveDatas();
  virtual void ReactiveAutoAiMode(int aiMode);
  virtual void ReactiveGameSpeed(float speed);

  // In a siege's last seconds the cars close in, and everybody strikes harder.
  bool isCrazyTime = false;
  float crazyTime = 60, moveOffX = 2, moveSpeed = 3;  // moveSpeed: seconds
  float my_crazySiegeCarPosX = 0, op_crazySiegeCarPosX = 0;
  void MoveToCar();
  void Invoke_SetMoving_MyCar();
  void Invoke_SetMoving_OpCar();

  // --- the scene
  InitializeInfo initializeInfo;
  Ref<SceneObject> rooBg;
  bool isDoInitCameraPosition = false;
  virtual void GetSceneInfo(bool nextScene);
  virtual std::string GetOPITrName();
  virtual SceneObjects GetInitializeTr(SceneObjects temp, std::string_view type);
  static void SortInitializeTr(SceneObjects& markers);
  static int CarSizeLv(int lv) { return lv <= 1 ? 1 : lv <= 10 ? 2 : 3; }
  virtual void SetMainCameraSize(const Ref<SceneObject>& father);
  virtual void InitCameraPosition();
  bool SetPlayerAndCameraPosRot(const Ref<SceneObject>& playerTr, const Ref<SceneObject>& cameraTr);
  void PlacePlayer(const SceneObject& marker);
  static void SnapCamera();
  virtual bool IsInBattleArea(const std::set<int>& area);

  // --- warp points and the walls of the camera's rooms
  void InitWarpPoint();
  static int CheckTransNumber(std::string_view name, std::string_view str, int index, char sign);
  bool SetWarpPoint(int index);
  bool CheckCameraOutWall(Vec3 pos) const;
  bool CheckCameraByWall(Vec3 oldPos, Vec3& newPos, bool& changeWall, bool& lockActorPos, Vec3 anchor);
  bool IsInAreaLimitPosition(Vec3& position) const;

  // --- units
  Characters allList;
  Characters myCharacterList, opCharacterList;  // cars and their crews
  Characters myCall, opCall;                    // called by skills
  Characters summonerMyList, summonerOpList;    // summoned by buffs
  Characters myTowers;
  std::vector<Ref<SiegeCar>> mySiegeCar, opSiegeCar;
  Ref<Player> player, lastPlayer, mainPlayer;
  Ref<SiegeCar> currentMySiegeCar() const;
  Ref<SiegeCar> currentOpSiegeCar() const;
  Ref<SiegeCar> GetSiegeCar(const Ref<BattleStageObject>& unit) const;
  int GetPlayerIndex(const Ref<Character>& c = {}) const;
  Ref<Character> GetEnemyById(int id) const;
  Ref<Character> GetEnemyByType(int enemyType) const;

  // A unit made beforehand gets InitFriend or InitOpponent then, and the …Data half when it enters.
  virtual Ref<Character> InitFriend(const Ref<Character>& character, const Ref<FightDataVo>& property, const SceneObjects& friendAi,
                                    bool isSiege, bool isPreload = false);
  virtual void InitFriendData(const Ref<Character>& character, const Ref<FightDataVo>& property, bool isSiege);
  virtual void InitFriendData_2(const Ref<Character>& character, const Ref<FightDataVo>& property, bool isSiege);
  virtual Ref<Character> InitOpponent(const Ref<Character>& character, const Ref<FightDataVo>& property, const Ref<SceneObject>& enemyAi,
                                      bool isSiege, bool isInvincible, bool preLoad = false);
  virtual void InitOpponentData(const Ref<Character>& character, const Ref<FightDataVo>& property, bool isSiege, bool isInvincible);
  virtual void InitOpponent_2(const Ref<Character>& character, const Ref<FightDataVo>& property, bool isSiege, bool isInvincible);
  virtual void InitStation(const Ref<Character>& character, const Ref<FightDataVo>& property, bool isSiege);  // of either side
  virtual void SpawnCharacter(const SpawnOrder& order);
  virtual Ref<FightDataVo> GetFightData(const FighterOrder& order);
  Ref<FightDataVo> GetFightData(const FormationData& entry, int fIndex, const std::string& roleType, bool ignoreSuppress, bool isFriend);

  virtual void InitSummoner(const Ref<SceneObject>& master, const Ref<SceneObject>& summoned, const Ref<FightDataVo>& property,
                            const Ref<SceneObject>& summonerAi, StageObjectTag tag, int keep = 0);
  virtual void SetSummonPos(const Ref<BattleStageObject>& master, const Ref<BattleStageObject>& summon, Vec3& sPos, Quat& sRot,
                            Vec3 wantPos = {});
  void InitSummon(Routine routine);
  void Summon(Routine routine);
  void StopSummonSoroutie();
  Routine SpawnTower(AsyncUploadTimeSlice* timeSlice);
  virtual Ref<Character> InitTower(const Ref<Character>& character, const Ref<FightDataVo>& property, const SceneObjects& friendAi);
  virtual void InitMyAndOpBuffObject();
  virtual void InitBuffObject(StageObjectTag tag, const std::vector<Ref<User_skill_buff>>& buffs);

  void SetAllAI(bool value);
  void SetEnemyAI(bool value);
  virtual void ResetAllAI();
  virtual void ResetAI(Characters characters);
  virtual void UpdatePlayerUI();
  virtual void SkillSkillMoveSlot(const Ref<FightDataVo>& property, const Ref<Player>& curPlayer, int curStances);
  virtual void OnSkillMoveEnter(const Ref<CharacterInfo>& info, const Ref<MoveInfo>& move);
  virtual void ShowSkillScaleEffect(const Ref<Character>& /*unit*/, const Ref<MoveInfo>& /*move*/, bool /*member*/) {}
  virtual void OnRollMoveEnter(const Ref<CharacterInfo>& info, const Ref<MoveInfo>& move);

  // --- the shield over a side's cars
  struct Shield {
    float buffHp = 0, curBuffHp = 0;  // laid so far, and left
    bool laid = false;
    std::vector<Callback<>> onUsedUp;
  };
  Shield myShield, opShield;
  void InitBuffHp(bool isMyCar, float totalHp, Callback<> action);
  float UpdateBuffHp(const Ref<Character>& car, float huntHp);  // what gets through
  void CleanClean() { myShield = opShield = {}; }

  // --- what happens in the fight
  virtual void InitFightHubEvent();
  virtual void RemoveFightHubEvent();
  virtual void OnSpawnItem(const Message& m);
  virtual void OnCharacterHit(const Message& m);
  virtual void OnHitInfo(const Message& m);
  virtual void Combo(const Message& m);
  virtual void ResetCombo(const Message& m);
  virtual void OnCharacterDied(const Message& m);
  virtual void OnCharacterDiedCheckGameEnd(const Message& m);
  virtual void OnCharacterStartDied(const Message& m);
  virtual void OnCharacterDestroy(const Message& m);
  virtual void OnFightEnd(const Message& m);

  // --- what is counted
  int totalDamage = 0, totalEnemyCount = 0, killEnemyCount = 0;
  float totalEnemyHp = 0, killEmenyHp = 0;
  KillBarkSetting killBarkSetting;
  std::vector<Ref<CharacterBattleData>> AllBattleData;
  Ref<CharacterBattleData> GetBattleData(int id) const;
  int GetBattleDataSameIdAmount(int id) const;
  int GetBattleDataSameIdDiedAmount(int id) const;
  virtual void AddCountBattleGameInfo();
  virtual void CheckGameRunBaseInfo();
  virtual void CheckGameRunInfo(bool atEnd);

  // --- the last kill, slowly
  bool doEndFixedMirror = false;
  LastKillSetting lastKillSetting;
  Ref<OverrideCameraSetting> lastKillCameraSetting;
  Ref<SceneObject> lastKillCameraEffect, killCameraEffect;  // the template, and what was made of it
  float waitKillTime = 0;
  virtual bool CheckFixedMirror(const Ref<BattleStageObject>& deadObj);
  virtual void DoFixedMirror(const Ref<BattleStageObject>& deadObj);
  virtual void DoDiedFixedMirror(const Ref<SceneObject>& owner);
  virtual Routine ShowKillEffect();

  // --- the end
  std::vector<Ref<BattleStageObject>> waitDestroyObject;  // dead, and not yet taken away
  void WaitFightEndCheck(EndCheck check);                 // one at a time
  virtual Win JudgeFightEnd(const EndCheck& check);       // the end rule
  virtual Routine FightEndCheck(EndCheck check);
  virtual Routine FightEndImmediate(Win win, bool doClean);
  virtual void ProcessFightEndData();
  virtual Routine FighteEndWhiteEffect(float from, float to, float time);
  void FightFailureImmediate();  // the player gives up
  virtual void ReStartBattle(Callback<> onStartLoad);
  virtual void RestartTheFight(int cid, Callback<> onStartLoad);

  void CleanBattle();
  void CleanPlayer();
  virtual void CleanCharacter(const Ref<Character>& character);
  static void CleanOtherStageObject(const Ref<StageObject>& ignoreStageObj, bool cleanMyTeam);

 protected:
  // Steps that the modes take as they are, or in another order.
  virtual void AddLoadingState();
  void PrepareStart();
  Routine BringInCars();
  Routine OpenFight();
  virtual bool IsTeachingFight() const;
  void AnnounceStart();
  static void AddSceneBuff(const Ref<Character>& unit, int id, int lv = 1);
  static void AddOvertimeBuffs(const Ref<Character>& unit);
  void ApplyTechnology(const Ref<Character>& unit, const std::string& buffs, bool isCar);
  void LimitLifeTime(const Ref<Character>& unit, const Ref<FightDataVo>& property);
  static FighterOrder FighterOf(const SpawnOrder& order);
  Ref<Character> TakeFromPool(const Ref<SceneObject>& original, Pose at);
  void EnterCalled(const Ref<Character>& unit, const Ref<FightDataVo>& property, bool isFriend);
  Ref<Character> NoteDeath(const Ref<BattleStageObject>& died);  // the fighter, when he is his own master
  void DropFor(const Ref<Character>& dead);
  virtual bool AreAllEnemiesDead() const;
  virtual bool LeavesRemains(const BattleStageObject& dead) const;  // he isn't taken from the field
  virtual bool HasOvertime() const;
  void ReportAidsUsed(Callback<> then) const;  // before a fight is begun anew
  Routine WaitForTheDead();
  Routine WaitForConversations();
  Routine WaitForPlayersMove();

 private:
  void StartOvertime();
  void DriveCar(bool isFriend);
  Routine BossAppear(Ref<Character> boss);
  Routine RunEndChecks();
  Routine SetWarpPointProcess(int index);
  Routine PlayStartPlot(Callback<> onStart);
  Routine PlayFirstWavePlot(Callback<> onStart, bool endShowUI);
  void AppendNewMarkers();
  void ReadCameraWalls(const SceneObjects& cameraMarkers);
  void DressUp(const Ref<Character>& unit, const Ref<FightDataVo>& property);
  void ListenToMoves(const Ref<Character>& unit);
  void AddOwnSceneBuffs(const Ref<Character>& unit);
  void EnterLane(const Ref<Character>& unit);
  void AddSiegeCar(const Ref<Character>& unit, bool isFriend);
  void ShieldCar(const Ref<SiegeCar>& car);
  void RemoveUnit(const Ref<BattleStageObject>& unit);
  void FrameLastKill(const Ref<SceneObject>& focus);
  void SlowDown();
  void EndLastKill();

  bool m_isReadyStartShowUI = false, m_bossAppearHideUI = false;
  std::map<int, int> killerDict;  // by the killer's object
  std::set<int> countedEnemies;   // the objects behind totalEnemyCount
  std::vector<EndCheck> waitFightEndList;
  bool isInWaitFightEndCheck = false;
  Ref<Object> IsummonRoutine, summonsRoutine;

  struct Warp {
    Ref<SceneObject> player, camera;
  };
  struct Room {
    int index;
    Ref<SceneObject> outWall;
    SceneObjects inWalls;
  };
  std::map<int, Warp> warpDic;
  std::vector<Room> cameraRooms;
  int outWallIndex = -1, inWallIndex = -1;
};

// Runs one battle: its states, its clock, its units and its end. The modes' managers derive from it.
#pragma once
#include "battle/manager/BattleClock.h"
#include "battle/manager/BattleTally.h"
#include "battle/manager/BattleUnits.h"
#include "battle/manager/CameraRooms.h"
#include "battle/manager/CarShields.h"
#include "battle/manager/EndJudge.h"
#include "battle/manager/LastKill.h"
#include "battle/manager/SceneMarkers.h"
#include "battle/manager/Summons.h"
#include "engine/scene/messages.h"
#include "framework/BaseISingleton.h"
#include "framework/StateManager.h"

class AsyncUploadTimeSlice;
class CharacterInfo;
class FightDataVo;
class FormationData;
class MoveInfo;
class Player;
class StageObject;
// A declaration is enough here although Survey returns a FieldState by value. Code that calls
// Survey needs the full type.
struct FieldState;
struct FighterOrder;
struct SpawnOrder;
struct User_skill_buff;
// The fixed underlying type makes the enum complete, so the methods below can take it by value
// without its header.
enum class StageObjectTag : int;

// Two orders have to hold. InitBattle runs before StartBattle, because PrepareStart uses the sound
// manager that InitBattle creates. Initialize runs before OpenFight, because OpenFight changes to
// INBATTLE and that state must be registered by then.
class InGameManager_Base : public BaseISingleton<InGameManager_Base> {
 public:
  // The base Initialize registers INITIALIZE, INBATTLE and PlayerMoveToIntro. The remaining values
  // have no state object from it, so a mode that wants to enter one has to add it first.
  enum class State { NONE, INITIALIZE, LOADNEWSCENE, INBATTLE, PlayerMoveToIntro, NextWave };
  using Win = EndJudge::Win;
  using EndCheck = ::EndCheck;

  // --- loading
  static void LoadBattleScene(std::string manager = "InGameManager");
  virtual void GetBundleRequestAsset(std::vector<std::string>& requestList);

  // --- states
  virtual void Initialize(State startState = State::INITIALIZE);
  // Reads the time and the drop settings from GameInfo's descriptor, which must therefore describe
  // this fight already.
  void InitBattle();
  // Takes both rates from FightHub::config, so the config has to be loaded before this call.
  void SetApplicationTimeInfo();
  // Starts a routine that goes on over many frames, so the fight isn't open yet when this returns.
  // isReadyStart tells when it is, or when an opening cut-scene has taken over.
  void OnStartBattle() { run(StartBattle()); }
  virtual Routine StartBattle();
  StateManager<State, InGameManager_Base> m_StateManager;
  std::string currentSceneName;
  std::string defaultBgAudioClip;
  // isReadyStart is false from PrepareStart until OpenFight sets it. Once isGameEnd is true, the
  // judge accepts no new checks and leaves those still in its queue unasked.
  bool isReadyStart = false, isGameEnd = false;
  bool disabledButton = false, playSkill = false, isInSubstitution = false, hasSummonPlayer = false;
  // PrepareStart clears isAutoUsed and isSpeed3Used, so that they speak only of the present fight.
  // It leaves isSpeed2Used alone.
  bool isAutoUsed = false, isSpeed2Used = true, isSpeed3Used = false;
  // The HUD shows only if both flags allow it. Since a boss's entry has a flag of its own, its end
  // can't bring back a HUD that a cut-scene has hidden.
  bool isReadyStartShowUI() const { return m_isReadyStartShowUI && !m_bossAppearHideUI; }
  void isReadyStartShowUI(bool show) { m_isReadyStartShowUI = show; }

  void onCreate() override;
  void onUpdate() override;
  void onFixed() override;
  void onQuit() override;
  void onDestroy() override;

  // --- plots
  static void PlayPlotBeforeLoading();
  // Belongs to the class, like the method above, so it can be used before a manager exists, and a
  // new manager doesn't reset it.
  static inline bool isInLoadPlot_00 = false;
  Routine StartWaitPlayPlot(Callback<> onStart, Callback<> onEnd, bool endShowUI);
  bool isInPlotStart_0 = false, isInPlotEnd_0 = false;  // set by the plots themselves
  void SetDialoguePlayer(const Ref<Object>& database, bool isPlayer);
  void UpdatePlayerDialogue(const Ref<Player>& player);

  // --- the clock
  BattleClock clock;
  // Called from onFixed, so the fight's time advances by fixed steps and not by drawn frames.
  void GameTimeProcess();
  void ReactiveDatas();

  // --- the scene
  SceneMarkers initializeInfo;
  CameraRooms rooms;
  // PrepareStart places the camera only while this is false. Code that has placed it earlier must
  // leave this true, or the start moves the camera again.
  bool isDoInitCameraPosition = false;
  void InitCameraPosition();
  bool SetPlayerAndCameraPosRot(const Ref<SceneObject>& playerTr, const Ref<SceneObject>& cameraTr);
  // Takes a reference, so the caller has to make sure that the marker exists.
  void PlacePlayer(const SceneObject& marker);
  static void SnapCamera();
  bool SetWarpPoint(int index);

  // --- units
  BattleUnits units;
  Summons summons;
  // The manager is still being built when it hands itself over here. CarShields may only store the
  // reference in its constructor and must not call the manager there.
  CarShields shields{*this};
  Ref<Player> player, lastPlayer, mainPlayer;

  // A preloaded unit gets InitFriend or InitOpponent while the battle loads, and InitFriendData or InitOpponentData when it enters.
  Ref<Character> InitFriend(const Ref<Character>& character, const Ref<FightDataVo>& property, const SceneObjects& friendAi, bool isSiege,
                            bool isPreload = false);
  void InitFriendData(const Ref<Character>& character, const Ref<FightDataVo>& property, bool isSiege);
  void InitFriendData_2(const Ref<Character>& character, const Ref<FightDataVo>& property, bool isSiege);
  Ref<Character> InitOpponent(const Ref<Character>& character, const Ref<FightDataVo>& property, const Ref<SceneObject>& enemyAi,
                              bool isSiege, bool isInvincible, bool preLoad = false);
  void InitOpponentData(const Ref<Character>& character, const Ref<FightDataVo>& property, bool isSiege, bool isInvincible);
  virtual void InitOpponent_2(const Ref<Character>& character, const Ref<FightDataVo>& property, bool isSiege, bool isInvincible);
  void InitStation(const Ref<Character>& character, const Ref<FightDataVo>& property, bool isSiege);  // called for the units of both sides
  virtual void SpawnCharacter(const SpawnOrder& order);
  virtual Ref<FightDataVo> GetFightData(const FighterOrder& order);
  Ref<FightDataVo> GetFightData(const FormationData& entry, int fIndex, const std::string& roleType, bool ignoreSuppress, bool isFriend);

  void InitSummoner(const Ref<SceneObject>& master, const Ref<SceneObject>& summoned, const Ref<FightDataVo>& property,
                    const Ref<SceneObject>& summonerAi, StageObjectTag tag, int keep = 0);
  // The routine gets a plain pointer, which doesn't keep the slice alive. The caller has to do
  // that until the routine is done with it.
  Routine SpawnTower(AsyncUploadTimeSlice* timeSlice);
  Ref<Character> InitTower(const Ref<Character>& character, const Ref<FightDataVo>& property, const SceneObjects& friendAi);
  void InitMyAndOpBuffObject();
  void InitBuffObject(StageObjectTag tag, const std::vector<Ref<User_skill_buff>>& buffs);

  bool isOnFoot() const;            // the player's hero fights without a car
  Ref<Character> mainstay() const;  // its fall loses the fight: the player's car or, on foot, the player's hero
  int GetPlayerIndex(const Ref<Character>& c = {}) const;
  void UpdatePlayerUI();
  void SkillSkillMoveSlot(const Ref<FightDataVo>& property, const Ref<Player>& curPlayer, int curStances);
  void OnRollMoveEnter(const Ref<CharacterInfo>& info, const Ref<MoveInfo>& move);

  // --- events
  void InitFightHubEvent();
  // Also called from onDestroy, before the base class takes the instance down, so that no fight
  // event reaches a manager that is gone.
  void RemoveFightHubEvent();
  virtual void OnSpawnItem(const Message& m);
  virtual void OnCharacterHit(const Message& m);
  void OnHitInfo(const Message& m);
  void Combo(const Message& m);
  void ResetCombo(const Message& m);
  void OnCharacterDied(const Message& m);
  virtual void OnCharacterDiedCheckGameEnd(const Message& m);
  void OnCharacterStartDied(const Message& m);
  virtual void OnCharacterDestroy(const Message& m);
  void OnFightEnd(const Message& m);

  // --- statistics
  BattleTally tally;
  KillBarkSetting killBarkSetting;
  virtual void AddCountBattleGameInfo();
  void CheckGameRunBaseInfo();
  // AnnounceStart passes false for the start of the fight.
  void CheckGameRunInfo(bool atEnd);

  // --- the last kill in slow motion
  LastKill lastKill;
  virtual bool CheckFixedMirror(const Ref<BattleStageObject>& deadObj);

  // --- the end
  std::vector<Ref<BattleStageObject>> waitDestroyObject;  // dead units that haven't been removed yet
  // Only queues the check, so the verdict may come frames later, after the checks that were asked
  // earlier. Callers must not expect isGameEnd to have changed on return.
  void WaitFightEndCheck(EndCheck check) { judge.ask(*this, std::move(check)); }
  // An empty Win means that the fight goes on, and a Win that holds false means that it is lost.
  // Such a loss still tests as true in a plain if, so check for a value first and then read it.
  virtual Win JudgeFightEnd(const EndCheck& check);  // applies the end rule
  FieldState Survey() const;
  // Takes the check by value, because a routine goes on after its first wait, when a reference to
  // a caller's temporary could already be dead.
  Routine FightEndCheck(EndCheck check);
  virtual Routine FightEndImmediate(Win win, bool doClean);
  Routine FighteEndWhiteEffect(float from, float to, float time);
  void FightFailureImmediate();  // the player gives up
  virtual void ReStartBattle(Callback<> onStartLoad);
  virtual void RestartTheFight(int cid, Callback<> onStartLoad);

  void CleanBattle();
  void CleanPlayer();
  void CleanCharacter(const Ref<Character>& character);
  static void CleanOtherStageObject(const Ref<StageObject>& ignoreStageObj, bool cleanMyTeam);

 protected:
  // Steps of a battle. The modes use them as they are, or in another order.
  virtual void AddLoadingState();
  // Has to come before the other steps. It resets the tallies and flags, so calling it after
  // OpenFight would turn isReadyStart back to false in a running fight.
  void PrepareStart();
  // Returns when both cars have finished their entry or the patience has run out, so a car may
  // still be in its entry move afterwards.
  Routine BringInCars();
  // Waits several times, and changes to INBATTLE before its last wait. The battle state can
  // therefore already run while this routine hasn't finished.
  Routine OpenFight();
  virtual bool IsTeachingFight() const;
  void AnnounceStart();
  static void AddSceneBuff(const Ref<Character>& unit, int id, int lv = 1);
  static void AddOvertimeBuffs(const Ref<Character>& unit);
  void ApplyTechnology(const Ref<Character>& unit, const std::string& buffs, bool isCar);
  void LimitLifeTime(const Ref<Character>& unit, const Ref<FightDataVo>& property);
  Ref<Character> TakeFromPool(const Ref<SceneObject>& original, Pose at);
  void SendBeasts();
  void EnterCalled(const Ref<Character>& unit, const Ref<FightDataVo>& property, bool isFriend);
  Ref<Character> NoteDeath(const Ref<BattleStageObject>& died);  // returns the dead fighter, unless it had a master
  void DropFor(const Ref<Character>& dead);
  bool AreAllEnemiesDead() const;
  virtual bool LeavesRemains(const BattleStageObject& dead) const;  // true: the dead unit stays on the field
  virtual bool HasOvertime() const;
  void ReportAidsUsed(Callback<> then) const;  // before a restart: reports whether auto battle and the highest speed were used
  Routine WaitForTheDead();
  Routine WaitForConversations();
  Routine WaitForPlayersMove();

 private:
  void StartOvertime();
  Routine BossAppear(Ref<Character> boss);
  Routine SetWarpPointProcess(int index);
  void EnterRoom(const CameraRooms::Warp& to);
  Routine PlayStartPlot(Callback<> onStart);
  Routine PlayFirstWavePlot(Callback<> onStart, bool endShowUI);
  void DressUp(const Ref<Character>& unit, const Ref<FightDataVo>& property);
  void AddOwnSceneBuffs(const Ref<Character>& unit);
  void EnterLane(const Ref<Character>& unit);
  void AddSiegeCar(const Ref<Character>& unit, bool isFriend);
  void RemoveUnit(const Ref<BattleStageObject>& unit);

  bool m_isReadyStartShowUI = false, m_bossAppearHideUI = false;
  EndJudge judge;
};

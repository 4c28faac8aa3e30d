// Runs a fighter's moves. A move is stored, becomes current, starts at its first reading, is read in each step, and ends.
#pragma once
#include "battle/records/enums.h"
#include "engine/scene/scene.h"

class AnimationData;
class CharacterInfo;
class ControlsScript;
class MoveInfo;
class StageObject;

class MoveRunner {
 public:
  using MoveEvent = Event<const Ref<CharacterInfo>&, const Ref<MoveInfo>&>;

  explicit MoveRunner(ControlsScript& fighter) : me(fighter) {}
  MoveRunner(const MoveRunner&) = delete;

  Ref<MoveInfo> currentMove, storedMove;
  float storedMoveTime = 0, lastMoveCD = 0;
  std::string currentMoveName, previousvMoveName;
  MoveEvent OnMoveBeforeEnter, OnMoveEnter, OnMoveUpdate, OnMoveExit;
  MoveEvent OnNextStateEnter, OnNextMoveEnter, OnCurrentMoveUpdate, OnCurrentMoveExit;  // their listeners stay for one move only

  void ResolveMove();
  void ResolveMoveSetMove();
  void SetStoredMove(Ref<MoveInfo> move);
  void SetMove(Ref<MoveInfo> move);
  void SetMoveToMove(Ref<MoveInfo> move);
  void SetMoveToAppear(), SetMoveToIntro(), SetMoveToOutro(), SetMoveToSubstitution();
  void SetMoveToVictory(), SetMoveToFailure(), SetMoveToMoing(), SetMoveToMoveEnd();
  void CastMove(Ref<MoveInfo> move, bool overrideCurrentMove = false, bool forceGrounded = false,
                bool castWarning = false);                  // casts a copy of the move
  void KillCurrentMove(const Ref<StageObject>& from = {});  // if the move is stored again (a loop), only its effects end
  void KillCurrentRunMove(const Ref<StageObject>& from = {});
  void KillStoredRunMove() { SetStoredMove(nullptr); }
  void drop();  // ends the current and the stored move without raising events
  void dropListeners();
  void showBodyParts(const Ref<MoveInfo>& move);  // sets their default visibility, with the changes of the move's first frame
  void ReleaseAllowPushBack();

  // --- reading a move. An idol counts the frames by itself, and reads them with followsClip off.
  void ReadMove(Ref<MoveInfo> move);
  void ReadMoveAfterAnimatorDataUpdate(Ref<MoveInfo> move, const Ref<AnimationData>& data);
  bool startMove(const Ref<MoveInfo>& move);  // false: the move has ended, for example because of its cool-down
  void noticeNextState();
  void readFrame(const Ref<MoveInfo>& move, bool followsClip);

 private:
  void startAtLink();
  void ReadMoveInitState();
  void takeStance(CombatStances stance);
  void enterMove(const Ref<MoveInfo>& move);
  void announceTargets();
  void readSpeedKeys(const Ref<MoveInfo>& move);
  void restoreBody(MoveInfo& move);
  void ReleaseCam();

  ControlsScript& me;
  int lastStateHash = 0;
  Ref<MoveInfo> leavingMove;  // set while its exit events run
};

// A fighter's moves: one is stored, becomes current, starts at its first reading, is read in each step, and is ended.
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
  MoveEvent OnNextStateEnter, OnNextMoveEnter, OnCurrentMoveUpdate, OnCurrentMoveExit;  // their listeners go with that move

  void ResolveMove();
  void ResolveMoveSetMove();
  void SetStoredMove(Ref<MoveInfo> move);
  void SetMove(Ref<MoveInfo> move);
  void SetMoveToMove(Ref<MoveInfo> move);
  void SetMoveToAppear(), SetMoveToIntro(), SetMoveToOutro(), SetMoveToSubstitution();
  void SetMoveToVictory(), SetMoveToFailure(), SetMoveToMoing(), SetMoveToMoveEnd();
  void CastMove(Ref<MoveInfo> move, bool overrideCurrentMove = false, bool forceGrounded = false,
                bool castWarning = false);                  // a copy of it
  void KillCurrentMove(const Ref<StageObject>& from = {});  // a loop that starts again only loses its effects
  void KillCurrentRunMove(const Ref<StageObject>& from = {});
  void KillStoredRunMove() { SetStoredMove(nullptr); }
  void drop();  // without a word
  void dropListeners();
  void showBodyParts(const Ref<MoveInfo>& move);  // as they are by default, and as this move begins
  void ReleaseAllowPushBack();

  // --- the parts of a reading. An idol moves its frames on by the step, and reads them with followsClip off.
  void ReadMove(Ref<MoveInfo> move);
  void ReadMoveAfterAnimatorDataUpdate(Ref<MoveInfo> move, const Ref<AnimationData>& data);
  bool startMove(const Ref<MoveInfo>& move);  // false: he can't afford it, and it is ended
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
  Ref<MoveInfo> leavingMove;  // while its end is being told
};

// A fighter's step and input, and moves that code starts.
#include "battle/ai/AiController.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/movement/PhysicsScript.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/moves/P_Utility.h"
#include "battle/moves/inputs.h"
#include "battle/units/Character.h"
#include "engine/core/space.h"
#include "engine/motion/animator.h"
#include "framework/DelayActionManager.h"
#include "framework/FixedMirrorManager.h"
#include "framework/TimeManager.h"
#include "stage/models/MecanimControl.h"

// While a hit pause slows everything down, the fighters that own it keep their speed.
void Character::onFixed() {
  // Dividing by the slowed speed cancels the slowdown for an owner: with a step of 0.02, an
  // animation speed of 1 and a slowed speed of 0.5, the owner gets 0.04. The test for above 0 also
  // keeps the division valid.
  const float slowed = TimeManager::FixedMirrorSpeed();
  const bool ownsPause = TimeManager::IsFixedMirror() && slowed > 0 && slowed < 1 && FixedMirrorManager::IsValid() &&
                         FixedMirrorManager::I()->isOwner(&object());
  DoUpdate(ownsPause ? loop.fixedStep * TimeManager::FixedAnimationSpeed() / slowed : loop.fixedStep, true, true, false);
}

// Runs one step in a fixed order: AI, input, animation, controls, physics, then a pending kill.
// forceUpdate gets past the pause and the stopped game, but not past a missing initialization or
// characterInfo.
void Character::DoUpdate(float deltaTime, bool isFixedUpdate, bool updateInput, bool forceUpdate) {
  if (!forceUpdate && (TimeManager::GamePause() || !FightHub::gameRunning)) return;
  if (!IsInitialize || !characterInfo) return;
  // The AI goes before the input is read, so a key it presses can count in this same step.
  if (aiContrl) aiContrl->DoUpdate();
  if (fightHubController->isReady()) {
    fightHubController->DoUpdate();
    if (updateInput) {
      fightHubController->DoFixedUpdate();
      fightHubController->DoInputInfoUpdate(deltaTime);
    }
  }
  mecanimControl()->DoFixedUpdate(false);
  if (characterInfo && m_ctroScript) m_ctroScript->DoFixedUpdate(deltaTime);
  if (!characterInfo || !m_ctroScript) return;  // an effect of the move has removed the fighter from the battle
  // Physics follows the controls, so it works with forces and states that this step's move has
  // just set.
  physicsScript()->DoCCtroUpdate(deltaTime, isFixedUpdate);
  // The request is emptied before it is carried out, so one request kills once, and a new one made
  // during DoKill is kept for the next step.
  if (const std::optional<DoKillInfo> kill = std::exchange(doKillInfo, {})) DoKill(kill->killer, kill->immediately);
  OnCharacterUpdate(this);
}

// Brings move, pose and physics up to date outside the regular step, with no AI, input or pending
// kill. The move is read first, so that the animator advances what the move has set.
void Character::UpdateImmediate(float deltaTime) {
  m_ctroScript->ReadMove(currentMove());
  animator()->advance(deltaTime);
  mecanimControl()->DoFixedUpdate(false);
  physicsScript()->DoCCtroUpdate(deltaTime, false);
}

// Touches button inputs only; the axes are cleared by ResetAxis.
void Character::SetAllKeyState(bool value) {
  if (!fightHubController) return;
  for (const Ref<InputReferences>& input : fightHubController->inputReferences)
    if (input && input->inputType == InputType::Button) SetKeyState(input->inputCode, value);
}

// Only 1, 2 and 7 are mapped; any other number reads as 0.
float Character::GetAxis(int name) const {
  switch (name) {
    case 1: return HorizontaDirection.z;
    case 2: return HorizontaDirection.x;
    case 7: return RotateDirection;
    default: return 0;
  }
}

void Character::ResetAxis() {
  HorizontaDirection = {};
  VerticalDirection = RotateDirection = 0;
}

// Clears the fighter's own axes and keys first, then the input controller's state.
void Character::ResetInput() {
  ResetAxis();
  SetAllKeyState(false);
  if (fightHubController) fightHubController->ResetInput();
}

// Leaves the key down for a delay of 0.1, so that an input update gets the chance to see the press
// before it is let go.
void Character::releaseSoon(int inputCode) {
  DelayActionManager::I()->DelayAction({this, [this, inputCode] { SetKeyState(inputCode, false); }}, 0.1f);
}

// The empty list is deliberate: the call then only checks that the fighter lives and clears axes
// and keys, so the one key pressed next stands alone.
bool Character::InvokeAttack(int inputCode) {
  if (!InvokeAttackMultiple({}, true, true)) return false;
  SetKeyState(inputCode, true);
  releaseSoon(inputCode);
  return true;
}

// Everything is released before the named keys are set, so keys from an earlier call don't mix
// with these. The result says only that the fighter wasn't dead: an empty list also returns true.
bool Character::InvokeAttackMultiple(const std::vector<std::string>& attackStrs, bool isDown, bool isDelay) {
  if (IsDied) return false;
  ResetAxis();
  SetAllKeyState(false);
  for (const std::string& name : attackStrs) {
    const int code = P_Utility::GetInputKeyCode(name);
    SetKeyState(code, isDown);
    if (isDelay) releaseSoon(code);
  }
  return true;
}

// The first match wins, so a move that starts both on press and on hold is tested as a press. A
// move with none of the three flags accepts any state.
static InputState inputThatStarts(const MoveInfo& move) {
  if (move.onButtonDownExecution) return InputState::Press;
  if (move.onButtonExecution) return InputState::Hold;
  return move.onButtonUpExecution ? InputState::Release : InputState::Any;
}

// Tests the move with its own buttons, as if the player had entered them, so the move set's other
// conditions still decide. Gives null for an unknown name as well as for a refused move.
Ref<MoveInfo> Character::executableMove(const std::string& moveName) {
  const Ref<MoveInfo> move = GetMove(moveName);
  return move ? moveSetScript()->TestMoveExecution(move, currentMove(), move->buttonExecution, inputThatStarts(*move)) : nullptr;
}

// Storing alone would leave the move waiting; resolving it at once lets the caller start it within
// this call.
void Character::startMove(const Ref<MoveInfo>& move) {
  m_ctroScript->moves.SetStoredMove(move);
  m_ctroScript->moves.ResolveMoveSetMove();
}

bool Character::SetMove(const std::string& moveName) {
  const Ref<MoveInfo> move = executableMove(moveName);
  if (move) startMove(move);
  return bool(move);
}

// dir is relative to the fighter's facing. Turning comes after the test, so a refused move leaves
// the facing alone.
void Character::SetMoveTo(const std::string& moveName, Vec3 dir) {
  const Ref<MoveInfo> move = executableMove(moveName);
  if (!move) return;
  const Vec3 way = space::flat(rotation() * dir);
  // Forward means the present facing and needs no turn. A dir straight up on an upright fighter
  // flattens to zero and gives no direction to look in.
  if (!space::same(dir, space::forward) && !space::zero(way)) SetRotation(space::looking(way));
  startMove(move);
}

void Character::SetMoveAppearOrIntro() {
  // Each call gets a new number. A routine from an earlier call sees that its own number is out of
  // date and doesn't start the intro.
  ++appearRound;
  if (moveSetScript()->appear) run(IEAppearMove(appearRound));
  else SetMoveToIntro();
}

Routine Character::IEAppearMove(int round) {
  SetMoveToAppear();
  do co_await frame();
  while (round == appearRound && !currentMove());
  if (round == appearRound) SetMoveToIntro();
}

// The move is only tested for being there; the runner's setter picks it by itself. The update that
// follows shows the first pose without waiting for the next step.
void Character::setScriptedMove(const Ref<MoveInfo>& move, void (MoveRunner::*set)()) {
  if (!move) return;
  (m_ctroScript->moves.*set)();
  UpdateImmediate(loop.fixedStep);
}

void Character::SetMoveToIntro() { setScriptedMove(moveSetScript()->intro, &MoveRunner::SetMoveToIntro); }
void Character::SetMoveToAppear() { setScriptedMove(moveSetScript()->appear, &MoveRunner::SetMoveToAppear); }
void Character::SetMoveToMoveEnd() { setScriptedMove(moveSetScript()->moveEnd, &MoveRunner::SetMoveToMoveEnd); }
void Character::SetMoveToOutro() { setScriptedMove(moveSetScript()->outro, &MoveRunner::SetMoveToOutro); }
void Character::SetMoveToSubstitution() { setScriptedMove(moveSetScript()->substitution, &MoveRunner::SetMoveToSubstitution); }
void Character::SetMoveToVictory() { setScriptedMove(moveSetScript()->victory, &MoveRunner::SetMoveToVictory); }
void Character::SetMoveToFailure() { setScriptedMove(moveSetScript()->failure, &MoveRunner::SetMoveToFailure); }

void Character::SetMoveToMoing() {
  // Set ahead of the move, because setScriptedMove already runs an update before it returns.
  if (moveSetScript()->moving) m_ctroScript->isMoving = true;
  setScriptedMove(moveSetScript()->moving, &MoveRunner::SetMoveToMoing);
}

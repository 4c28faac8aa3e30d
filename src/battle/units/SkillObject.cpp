/*
 * Casts moves on command and advances them by elapsed time. InvokeAttack makes the move to be
 * played, gives it the stored aim and starts it at once; from then on DoUpdate drives it through
 * DoFixedUpdate and ReadMove. Two private components replace the usual controls and move set, so
 * that animator states are played by name. Initialize must have run before DoUpdate does anything.
 */
#include "battle/units/SkillObject.h"

#include "battle/ai/AiController.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/movement/PhysicsScript.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/records/CharacterInfo.h"
#include "engine/motion/animator.h"
#include "engine/world/skeleton.h"
#include "framework/TimeManager.h"
#include "stage/models/MecanimControl.h"
#include "stage/models/ModelController.h"

namespace {

// Plays the animator's own states directly, without a MecanimControl.
class MoveSetScriptSkillObject : public MoveSetScript {
 public:
  void SetComponent() override {
    // Only what is missing is looked up, so a repeated Initialize keeps the parts already found.
    if (!m_ctroScript) m_ctroScript = object().get<ControlsScript>();
    if (!hitBoxesScript) hitBoxesScript = object().get<HitBoxesScript>();
    if (!animator) animator = object().getBelow<Animator>();
  }
  void PlayAnimation(const std::string& name, float blendingTime, float) override {
    if (animator) animator->CrossFadeInFixedTime(name, blendingTime);
  }
  void SetAnimationSpeed(const std::string&, float speed) override {
    if (animator) animator->speed = speed;
  }

 private:
  void fillMoves() override {}
};
DESCRIBE("M.Battle.MoveSetScriptSkillObject", MoveSetScriptSkillObject, MoveSetScript);

// An idol's controls: no input, forces or stun. They count a move's frames by steps, not by its clip.
class ControlsScriptSkillObject : public ControlsScript {
 public:
  void SetComponent() override {
    if (!character) character = object().get<Character>();
    m_moveSetScript = object().getOrAdd<MoveSetScriptSkillObject>();
    m_hitBoxesScript = object().get<HitBoxesScript>();
    m_physicsScript = object().get<PhysicsScript>();
  }

  void DoFixedUpdate(float seconds) override {
    if (!FightHub::config) return;
    // ReadMove takes its time from this field. UpdateImmediate calls ReadMove directly, which then
    // still uses the seconds of the last step.
    deltaTime = seconds;
    moves.ResolveMove();
    // Read after ResolveMove, so that a move which has just become current is handled in the same
    // step.
    ReadMove(moves.currentMove);
  }

  void ReadMove(Ref<MoveInfo> move) override {
    movementScale(1);
    rotateScale(1);
    if (!move) return moves.noticeNextState();
    if (!move->isInit) {
      // The first read only starts the move, and counting begins with the next one. A startup
      // frame of 6 at 30 frames per second sets the clock to .2 seconds, so the earlier frames are
      // skipped.
      if (moves.startMove(move)) move->currentTick = float(move->overrideStartupFrame) / float(move->fps);
      return;
    }
    move->currentTick += deltaTime;
    // The frame depends on the time and `fps` alone: .5 seconds at 60 is frame 30, whatever the
    // animation speed.
    move->currentFrame = toInt(move->currentTick * float(move->fps));
    moves.readFrame(move, false);
  }

 private:
  void listenToClips() override {}
  void playClipOf(const Ref<MoveInfo>& move, float blendingTime) override {
    const std::string& state = move->animationClip ? move->animationClip->name : move->moveName;
    if (const Ref<Animator> animator = m_moveSetScript->animator) animator->applyRootMotion = GetRealApplyRootMotion(move);
    m_moveSetScript->PlayAnimation(state, blendingTime);
    m_moveSetScript->SetAnimationSpeed(state, move->animationSpeed);
  }
};
DESCRIBE("M.Battle.ControlsScriptSkillObject", ControlsScriptSkillObject, ControlsScript);

}  // namespace

DESCRIBE("M.Battle.SkillObject", SkillObject, Character);

void SkillObject::onCreate() {
  secondaryObjTags = {StageObjectTag::IgnoreAISearch};
  // Added before the base's onCreate, so that the unit already has these controls when that runs.
  object().getOrAdd<ControlsScriptSkillObject>();
  Character::onCreate();
}

void SkillObject::Initialize() {
  SetTags();
  SetComponent();
  InitOriginalCharacterInfo();
  // The exchange returns the old value: the first call initializes the controls, later calls only
  // the move set.
  if (std::exchange(IsInitialize, true)) moveSetScript()->Initialize();
  else controlsScript()->Initialize();
  // Needs the tags that SetTags has set above.
  if (const Ref<Skeleton> figure = object().getBelow<Skeleton>()) figure->foe = stageObjectTag() == StageObjectTag::Opponent;
  movePosValue.reset();
  ResetData();
}

void SkillObject::DoUpdate(float deltaTime, bool, bool, bool forceUpdate) {
  // `forceUpdate` overrides only the pause. A game that isn't running, or a unit without its data,
  // still stops the update.
  if (!FightHub::gameRunning || (!forceUpdate && TimeManager::GamePause()) || !IsInitialize || !characterInfo) return;
  if (AiContrl()) AiContrl()->DoUpdate();
  controlsScript()->DoFixedUpdate(deltaTime);
  // Taken after the controls have run, so a kill requested during this step happens in it. The
  // request is emptied before DoKill, so it isn't carried out twice.
  if (const std::optional<DoKillInfo> kill = std::exchange(doKillInfo, {})) DoKill(kill->killer, kill->immediately);
  OnCharacterUpdate(this);
}

void SkillObject::UpdateImmediate(float deltaTime) {
  controlsScript()->ReadMove(currentMove());
  if (animator()) animator()->advance(deltaTime);
}

bool SkillObject::InvokeAttack(int inputCode) {
  // Codes of 0 and below name no move and make the call return false.
  const Ref<MoveInfo> move = inputCode > 0 ? moveSetScript()->GetMoveByInputRef(inputCode) : nullptr;
  if (!move) return false;
  if (currentMovePosition) movePosValue = currentMovePosition;  // without a new aim, the last one stays
  const Ref<MoveInfo> playing = MoveSetScript::InstantiateMove(currentMove(), move);
  playing->movePosition = movePosValue;
  controlsScript()->moves.SetMoveToMove(playing);
  // Starts the move now instead of at the next DoUpdate. As the first read only starts a move,
  // none of its frames is used up.
  UpdateImmediate(loop.fixedStep);
  return true;
}

void SkillObject::SetHide(bool value) {
  // Must be set before the object is turned off to have an effect on that.
  keepStateOnDisable = true;
  object().setActive(!value);
}

void SkillObject::SetPositionAndRotation(Vec3 position, Quat rotation) {
  StageObject::SetPositionAndRotation(position, rotation);
  // The model's view has to follow the new place. SetRotation comes through here too, but
  // SetPosition doesn't.
  if (const Ref<ModelController> model = object().getBelow<ModelController>()) model->UpdateModelView();
}

/*
 * Turns the stick, gestures and buttons into key states and directions of the player's hero, moves
 * the camera, and counts combos. onLate() takes the hero from the battle, and the stick, strikes
 * and rolls have no effect unless steers() holds. A strike or roll becomes a short key press:
 * tap() sets the key and a delayed action releases it. The stick switches the hero's AI off when
 * it is first moved, and OnMoveEnd() schedules its return.
 */
#include "battle/hud/touch/InGameCharacterControlManager.h"

#include "battle/ai/AIBase.h"
#include "battle/ai/AiController.h"
#include "battle/camera/InGameCameraManager.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hud/InGameUIManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/movement/CharacterController.h"
#include "battle/movement/PhysicsScript.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/moves/P_Utility.h"
#include "battle/objects/TargetController.h"
#include "battle/objects/messages.h"
#include "battle/units/kinds.h"
#include "engine/core/space.h"
#include "engine/motion/animator.h"
#include "framework/DelayActionManager.h"
#include "framework/GameSetting.h"
#include "ui/touch/TouchControl.h"

using ControlManager = InGameCharacterControlManager;
DESCRIBE("M.Battle.InGameCharacterControlManager", InGameCharacterControlManager, void, cameraRotateSpeed, cameraRotateSpeedMax,
         OnMoveStart, OnMoveSpeed, OnMoveEnd, SkillLauncher_OnControlTap, SkillLauncher_OnControlSwiftMove, ResetCamera, LockTargetMode);
DESCRIBE("M.Battle.InGameComboManager", InGameComboManager, void, animator, text, comboTimes, maxCombo);

static Ref<OrbitRig> battleRig() { return InGameCameraManager::IsValid() ? InGameCameraManager::I()->orbitRig : nullptr; }

// The first object to ask becomes the instance; another one gets false as long as that one is
// registered.
bool ControlManager::CheckInstance() {
  if (!instance) SetInstance(this);
  return isInstance();
}

void ControlManager::onTaken() {
  CheckInstance();
  controller = nullptr;
}

void ControlManager::onReturned() {
  // Only the registered object clears the instance, or a second one going back would unregister
  // the first.
  if (isInstance()) SetInstance(nullptr);
}

// The hero can't be steered while the camera has a cinemaTarget, nor before onLate() has found a
// hero.
bool ControlManager::steers() const { return controller && InGameCameraManager::IsValid() && !InGameCameraManager::I()->cinemaTarget; }
bool ControlManager::takesGestures() const { return isInstance() && steers() && battleManager() && !battleManager()->disabledButton; }

bool ControlManager::isHeroOnFoot() {
  const Ref<InGameManager_Base> battle = battleManager();
  return battle && battle->isOnFoot();
}

// --- the stick

void ControlManager::OnMoveStart() {
  if (!steers()) return;
  // Cancels the return of the AI left from the last release, which would otherwise take the hero
  // over in the middle of this move.
  DelayActionManager::I()->RemoveDelayAction(autoDelayType(), false);
  controller->currentAiName = GameSetting::AutoNornalAI();
  controller->OpenAutoAI(false);
  moveEnd = false;
}

void ControlManager::OnMove(Vec2 value, bool) {
  if (!steers()) return;
  controller->HorizontaDirection = {};
  controller->RotateDirection = 0;
  // The stick's y becomes x and its x becomes z. Only the direction counts, not how far the stick
  // is pushed: (.3, .4) gives (.8, 0, .6).
  if (canUseInput && controller->CanControlMovement()) controller->HorizontaDirection = Vec3(value.y, 0, value.x).unit();
}

void ControlManager::OnMoveEnd() {
  // Set before the check, so that IsMoveEnd() is also right when the stick is let go while the
  // hero can't be steered.
  moveEnd = true;
  if (!steers()) return;
  controller->HorizontaDirection = {0, controller->HorizontaDirection.y, 0};
  controller->RotateDirection = 0;
  // Keeps the hero of this moment, because onLate() may have put another one in controller by the
  // time the action runs.
  const auto handBack = [role = controller] {
    role->currentAiName = GameSetting::AutoAiModeName();
    role->OpenAutoAI(true);
  };
  DelayActionManager::I()->RemoveDelayAction(autoDelayType(), false);
  DelayActionManager::I()->DelayAction(autoDelayType(), {controller.get(), handBack}, 2);
}

void ControlManager::ReleaseInput() {
  // Asks for a hero only, not for steers(), so that keys can also be released while the camera has
  // a cinemaTarget.
  if (!controller) return;
  controller->ResetAxis();
  controller->SetAllKeyState(false);
}

// --- gestures and buttons

void ControlManager::listenTo(TouchEvents& field) {
  field.onClick.add(this, [this] {
    if (isHeroOnFoot()) SkillLauncher_OnControlTap();
  });
  field.onDragStart.add(this, [this] { dragBegan = loop.realTime; });
  // Keeps the field itself, so that a tap that slipped goes to every listener of its onClick, like
  // a real one.
  field.onDragEnd.add(this, [this, taps = Ref<TouchEvents>(&field)](const Touch& touch) { dragEnded(touch, taps->onClick); });
}

// Sorts a drag by time and length: 20 long in .1 is a tap, 60 long in .1 is a roll, and one that
// lasts .3 or more does nothing. Screen y grows downwards, so it is negated: a flick from (100,
// 300) to (100, 220) gives the direction (0, 80, 0).
void ControlManager::dragEnded(const Touch& touch, const Event<const Touch&>& onTap) {
  constexpr float flickTime = .3f, flickDistance = 35;
  const Vec2 way = touch.at - touch.start;
  if (loop.realTime - dragBegan >= flickTime) return;
  if (way.length() <= flickDistance) onTap(touch);  // a quick tap that slipped a little
  else if (isHeroOnFoot()) SkillLauncher_OnControlSwiftMove({way.x, -way.y, 0});
}

void ControlManager::tap(const std::string& attack) {
  // One and a half steps are sure to contain a step that sees the key down. With a step of .02 the
  // release is due after .03.
  const float untilNextStepIsOver = loop.fixedStep * 1.5f;  // the hero's controls are read in each step
  InvokeAttack(attack, "", true);
  DelayActionManager::I()->DelayAction({this, [this, attack] { InvokeAttack(attack, "", false); }}, untilNextStepIsOver);
}

// Turns the hero's next hit to the nearest enemy, unless the player has switched that off.
void ControlManager::lockNearest() {
  // Comes before the checks, so that the target of an earlier strike doesn't stay when the setting
  // is off or no enemy is found.
  controller->ClearLockTarget();
  const Ref<AIBase> mind = controller->AiContrl() ? controller->AiContrl()->CurBehaviorTree : nullptr;
  if (!GameSetting::AttackAutoRotateToTarget() || !mind || !mind->aiData) return;
  const Ref<BattleStageObject> foe =
      AIBase::CanSeeAttack(*mind->aiData, controller->position(), *controller->m_targetController, controller->GetMove("Attack1"));
  if (foe) controller->AddlockTarget(foe);
}

void ControlManager::SkillLauncher_OnControlTap() {
  if (!takesGestures()) return;
  lockNearest();
  if (const Ref<Player> player = battleManager()->player) {
    const Ref<MoveInfo> move = player->currentMove();
    // A later hit of a chain is a move whose name begins with "at" and that has previous moves. It
    // leaves attackLock as it is; other strikes set it.
    const bool chained = move && lower(move->moveName).starts_with("at") && !move->previousMoves.empty();
    if (!chained) battleRig()->attackLock = true;
  }
  tap("attack1");
}

void ControlManager::StrikeOn() {
  const Ref<InGameUIManager> hud = InGameUIManager::present();
  // Strikes again only when the hero has no current move, so holding the button doesn't press the
  // key anew during a move.
  if (hud && controller && !controller->currentMove() && hud->CanUseMove(controller, "Attack1")) SkillLauncher_OnControlTap();
}

void ControlManager::SkillLauncher_OnControlSwiftMove(Vec3 direction) {
  if (!takesGestures()) return;
  rollDir = direction.unit();
  // Removed first, so that repeated flicks don't register the listener twice. It must be there
  // before tap() presses the key, or it could miss the start of the roll.
  controller->controlsScript()->moves.OnNextMoveEnter.remove(this, &ControlManager::RollRotate);
  controller->controlsScript()->moves.OnNextMoveEnter.add(this, &ControlManager::RollRotate);
  tap("roll");
  const Ref<InGameUIManager> hud = InGameUIManager::present();
  if (hud && hud->CanUseMove(controller, "Roll")) hud->InvokeAttack(controller, -1, "Roll");  // rolling has no key
}

void ControlManager::InvokeAttack(const std::string& attack, const std::string& moveName, bool value) {
  if (!steers()) return;
  // Without a moveName the gauge and the roll are skipped and only the key changes, as in tap().
  if (const Ref<MoveInfo> move = moveName.empty() ? nullptr : controller->GetMove(moveName)) {
    if (!controller->moveSetScript()->HasEnoughGauge(move)) messages.send(ConstUtility::MESSAGEGAUGETIPTIP);
    if (move->moveName == "Roll" && FightHub::config->rollInvincableTime > 0 && battleManager()) {
      controller->controlsScript()->moves.OnNextMoveEnter.remove(battleManager().get(), &InGameManager_Base::OnRollMoveEnter);
      controller->controlsScript()->moves.OnNextMoveEnter.add(battleManager().get(), &InGameManager_Base::OnRollMoveEnter);
    }
  }
  if (attack != "AoYi") controller->SetKeyState(P_Utility::GetInputKeyCode(attack), value);
}

void ControlManager::RollRotate(const Ref<CharacterInfo>& info, const Ref<MoveInfo>& move) {
  if (!move || move->moveName != "Roll" || !steers() || info != controller->characterInfo) return;
  // Flattening the camera's view leaves its heading only, so a flick up means away from the camera
  // however far it is tilted.
  const Quat view = space::looking(space::flat(InGameCameraManager::I()->mainCameraForward()).unit());
  // The speed is high enough for the whole turn in one call: with a step of .02 the limit is 360.
  controller->physicsScript()->actorController->Rotate(CalculateRotate(rollDir.xy(), view, 18000));
}

// Returns the turn for one step, not the final rotation. At a speed of 400 and a step of .02 it
// goes at most 8 towards the wanted direction. The cross product, measured along up, tells which
// way is shorter.
Quat ControlManager::CalculateRotate(Vec2 value, Quat cameraRotation, float speed) const {
  const Vec3 forward = space::flat(controller->rotation() * space::forward), up = controller->rotation() * space::up;
  const Vec3 wanted = space::across(cameraRotation * Vec3(value.x, 0, value.y), up);
  const float angle = std::min(space::angle(forward, wanted), loop.fixedStep * speed);
  return Quat::around(object().world().rotation * space::up, forward.cross(wanted).dot(up) < 0 ? -angle : angle);
}

Quat ControlManager::CalculateRotate(Vec2 value, Quat cameraRotation) const {
  return CalculateRotate(value, cameraRotation, controller->currentRotateSpeed());
}

// --- the camera

void ControlManager::RotateCamera(float x, float) {
  const float turn = std::max(cameraRotateSpeedMax, std::abs(x) * cameraRotateSpeed);
  // An x between -1 and 1 stops the camera; beyond that the turn takes the sign of x.
  if (battleRig()) battleRig()->ViewX = std::abs(x) <= 1 ? 0 : std::copysign(turn, x);
}

void ControlManager::ResetCamera() {
  const Ref<Player> player = battleManager() ? battleManager()->player : nullptr;
  // The camera is reset only while the hero stands without a move; the next check also rules out
  // blocking and being stunned.
  if (!player || !battleRig() || player->currentMove() || player->currentState() != PossibleStates::Stand) return;
  if (player->currentSubState() != SubStates::Blocking && player->currentSubState() != SubStates::Stunned)
    battleRig()->cameraResetImmediate = true;
}

void ControlManager::LockTargetMode(bool value) {
  if (battleRig()) battleRig()->lockPlayerTarget = value;
}

void ControlManager::onLate() {
  controller = battleManager() ? battleManager()->player : nullptr;
  const bool held = heldInputOf("CameraReset") != 0;
  // Resets once per press. The exchange stands first so that it also runs when the key is up;
  // otherwise resetHeld would stay true after the first press.
  if (!std::exchange(resetHeld, held) && held) ResetCamera();
}

// --- combos

bool InGameComboManager::CheckInstance() {
  if (!instance) SetInstance(this);
  return isInstance();
}

int InGameComboManager::SetCombo() {
  show(animator, true);
  // A hit during the "begin" animation is counted but doesn't cut it short; later hits play
  // "combo".
  const bool beginning = animator->is("begin") && animator->normalizedTime() < 1;
  if (comboTimes == 0) animator->Play("begin");
  else if (!beginning) animator->Play("combo");
  lastTime = loop.time;
  setText(text, ::text(++comboTimes));
  maxCombo = std::max(maxCombo, comboTimes);
  return comboTimes;
}

void InGameComboManager::onUpdate() {
  // A hit counted at this very loop.time keeps the counter visible. Later it stays while the
  // owner's comboAttack is at least 1; then the count returns to 0, so the next hit plays "begin"
  // again. maxCombo is kept.
  if (lastTime == loop.time || (owner && owner->comboAttack() >= 1)) return;
  show(animator, false);
  if (owner) comboTimes = 0;
}

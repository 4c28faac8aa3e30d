// Sets up a fighter, and cleans it up for the pool.
#include "battle/units/Character.h"

#include "battle/ai/AiController.h"
#include "battle/buffs/BuffController.h"
#include "battle/buffs/BuffManager.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/HitBoxAttackTrigger.h"
#include "battle/movement/CharacterController.h"
#include "battle/movement/NavMeshDriver.h"
#include "battle/movement/PhysicsScript.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/moves/inputs.h"
#include "battle/objects/TargetController.h"
#include "battle/records/CharacterInfo.h"
#include "engine/motion/animator.h"
#include "engine/world/skeleton.h"
#include "stage/models/MecanimControl.h"
#include "stage/models/Transparency.h"

DESCRIBE("M.Battle.Character", Character, BattleStageObject, originalCharacterInfo, createEffect, destroyEffect, createEffPos,
         centerTransform, transparentEffect, hitShineSkeletonEffect, hitShineEffect, combineBlood, isInvincable, SetMove, SetMoveToVictory,
         SetMoveToFailure, StopAI, ResetAI, NetRPC_Initialize, NetRPC_InitCharacterProperty, NetRPC_InitializeBaseDialogue, NetRPC_InitAI,
         NetRPC_ResetAI, NetRPC_ChangeAI, NetRPC_OpenAutoAI);

void Character::onCreate() {
  BattleStageObject::onCreate();
  // Kept because onReturned puts these tags back, so that tags gained in one battle do not follow
  // the fighter into the next.
  presetTags = secondaryObjTags;
  if (!centerTransform) centerTransform = create("centerTr", &object());
}

void Character::onStart() {
  BattleStageObject::onStart();
  // Does nothing if the battle has already called Initialize. A second call would reset the
  // fighter.
  if (!IsInitialize) Initialize();
}

// moveSetScript() must exist once the control script has set its components, while a fighter may
// do without a physics script.
void Character::SetComponent() {
  m_ctroScript = object().getOrAdd<ControlsScript>();
  m_ctroScript->SetComponent();
  moveSetScript()->SetComponent();
  if (physicsScript()) physicsScript()->SetComponent();
}

// Can run again for a fighter from the pool: IsInitialize stays true after onReturned, so
// components are joined only once, while inputs, character info, physics and state are set up each
// time.
void Character::Initialize() {
  SetTags();
  const bool first = !std::exchange(IsInitialize, true);
  if (first) joinComponents();
  InitFightHubController();
  // From here on characterInfo is needed: ResetData uses it without a check. It comes either from
  // an earlier SetCharacterInfo or from originalCharacterInfo, so one of the two must be set
  // before Initialize.
  InitOriginalCharacterInfo();
  // The first run sets up the whole control script. Later runs set up just the move set here,
  // which ClearCharacterData emptied, and leave the rest to ResetData.
  if (first) m_ctroScript->Initialize();
  else moveSetScript()->Initialize();
  InitializePhysicsData();
  AiContrl();
  if (const Ref<Skeleton> figure = object().getBelow<Skeleton>()) figure->foe = stageObjectTag() == StageObjectTag::Opponent;
  InitMecanimControl();
  ResetData();
  if (transparentEffect) transparentEffect->Init();
}

void Character::joinComponents() {
  fightHubController = object().getOrAdd<FightHubController>();
  if (!fightHubController->humanController()) fightHubController->humanController(object().getOrAdd<InputController>());
  m_ctroScript = object().getOrAdd<ControlsScript>();
  navMeshDriver = object().get<NavMeshDriver>();
  if (!hitShineSkeletonEffect) hitShineSkeletonEffect = object().get<CharacterHitShineSkeletonEffect>();
  if (!hitShineEffect) hitShineEffect = object().get<CharacterHitShineEffect>();
}

// Starts with the first three inputs of the fight's options. The fighter's move set adds its buttons.
void Character::InitFightHubController() {
  // Inputs are cloned so that the fighter does not share input objects with the options. If the
  // options hold five, the last two are passed over; without options the list stays empty.
  std::vector<Ref<InputReferences>> inputs;
  if (FightHub::config)
    for (const Ref<InputReferences>& input : FightHub::config->player1_Inputs)
      if (inputs.size() < 3) inputs.push_back(Clone(input));
  fightHubController->Initialize(inputs);
}

void Character::InitOriginalCharacterInfo() {
  // Info that the battle set beforehand wins over the template's.
  if (!characterInfo && originalCharacterInfo) SetCharacterInfo(originalCharacterInfo);
}

// The fighter works on its own copy, and the source is remembered to tell a repeat from a change.
// Setting A, A, then B allocates a copy of A, calls Release on that same copy with A's data, then
// destroys it and allocates one of B. `info` must not be null.
void Character::SetCharacterInfo(const Ref<CharacterInfo>& info) {
  if (characterInfo && last_sourcesCharacterInfo != info) std::exchange(characterInfo, nullptr)->DestroyInfo();
  if (characterInfo) characterInfo->Release(*info);
  else {
    characterInfo = info->Allocate(1);
    characterInfo->AddReferenceCount(1);
  }
  last_sourcesCharacterInfo = info;
  InitCharacterInfo();
}

void Character::InitCharacterInfo() { characterInfo->Initialize(this); }

void Character::InitializePhysicsData() {
  const Ref<CharacterController> controller = characterController();
  if (!controller) return;
  Motor& motor = controller->motor();
  if (FightHub::config) {
    motor.groundLayers = FightHub::config->groundingLayers;
    controller->Gravity = FightHub::config->gravity;
  }
  const PhysicsData& physics = characterInfo->physics;
  controller->GroundingStartOffset = physics.groundingStartOffset;
  controller->GroundingDistance = physics.groundingDistance;
  motor.maxSlopeAngle = physics.maxSlopeAngle;
  motor.maxStepHeight = physics.maxStepHeight;
  motor.simulatedMass = simulatedMass();
  // Scaled from the weight, so a weight of 70 gives a Mass of 2. The motor's simulatedMass above
  // is a separate value.
  controller->Mass = weight() / 35;
  controller->friction_C = friction_C();
  controller->airResistance_S = airResistance_S();
  controller->airResistance_C = airResistance_C();
  controller->AllowPushback = physics.allowPushBack;
  controller->AllowOtherPushBack = physics.allowOtherPushBack;
  controller->PushBackWeights = physics.pushBackWeights;
}

void Character::InitMecanimControl() {
  mecanimControl()->Play(mecanimControl()->defaultAnimation, 0, 0, false);
  animator()->advance(0);
}

void Character::InitSkin(const std::string& skinName) {
  // A skin may be set before Initialize has run, so the components are fetched here if they are
  // not there yet.
  if (!m_ctroScript) SetComponent();
  if (mecanimControl()) mecanimControl()->SetSpineSkin(skinName);
}

// Needs both the control script and characterInfo, which is why Initialize calls it near its end.
// Any other caller must come after Initialize.
void Character::ResetData() {
  InitializeData();
  m_ctroScript->ResetData();
  characterInfo->ResetData();
  ResetInput();
}

void Character::InitializeData() {
  beginLife();
  ResetAxis();
  SetAllKeyState(false);
  // Looks like a plain self-assignment, but the setter also passes the flag to the character
  // controller and switches it on or off.
  isFixed(m_isFixed);
}

void Character::CleanData() {
  if (!isDataValid) return;
  // The fighter lets go of its life bar in either case, but despawns it only if the bar still
  // names this fighter as its owner. A bar that has passed to another one stays on screen.
  if (const Ref<IBloodInfo> bar = std::exchange(bloodInfo, nullptr); bar && bar->Owner.get() == this) bar->Despawn();
  SetAllKeyState(false);
  HorizontaDirection.z = VerticalDirection = 0;
  BattleStageObject::CleanData();
}

// Serves both the return to the pool and the final destruction, and may run for a fighter that was
// never set up or was already cleared. Hence the null check before each part. destroyPool matters
// only to the move set.
void Character::ClearCharacterData(bool destroyPool) {
  if (buff && BuffManager::IsValid()) BuffManager::I()->RemoveBuffController(buff);
  // The list is emptied before its triggers are destroyed, so code that reaches
  // hitBoxAttackTriggers meanwhile finds an empty list and does not disturb this loop.
  for (const Ref<HitBoxAttackTrigger>& trigger : std::exchange(hitBoxAttackTriggers, {}))
    if (trigger) destroy(Ref<SceneObject>(&trigger->object()));
  OnCharacterUpdate.clear();
  if (m_ctroScript) m_ctroScript->ClearControlsScriptData();
  if (moveSetScript()) moveSetScript()->ClearMoveSetScriptData(destroyPool);
  if (mecanimControl()) mecanimControl()->ClearData();
  if (physicsScript()) physicsScript()->ClearPhysicsData();
  if (fightHubController) fightHubController->ClearInput();
  if (characterInfo) std::exchange(characterInfo, nullptr)->DestroyInfo();
  last_sourcesCharacterInfo = nullptr;
  isActivated = false;
  m_isPlayer.reset();
  m_isEnemy.reset();
}

// Clears everything, as the pool will use this fighter again.
void Character::onReturned() {
  ClearFlashingEffect();
  // Lifts a flyer's model back to its own height, as UpdateSubduction may have left it lower.
  if (animator() && FlyHight > 0) animator()->object().local.position.y = FlyHight;
  ClearCharacterData(false);
  DespawnAI();
  secondaryObjTags = presetTags;
  // Drops the targets, so that a fighter waiting in the pool does not hold on to objects of the
  // last battle.
  m_targetController->searchTarget = nullptr;
  m_targetController->lockTargets = m_targetController->currentAttackLockTargets = m_targetController->lastAttackLockTargets = {};
  BattleStageObject::onReturned();
}

void Character::onDestroy() {
  ClearCharacterData(true);
  BattleStageObject::onDestroy();
}

// Both arguments are optional: data[0] is the skin and data[1] the net control flag. The skin goes
// first, which also fetches the components, and the flag is set on a fighter that is already
// initialized.
void Character::NetRPC_Initialize(const Json& data) {
  if (data.size() > 0) InitSkin(data[0].text());
  Initialize();
  if (data.size() > 1) NetRPC_SetNetControl(as<bool>(data[1]));
}

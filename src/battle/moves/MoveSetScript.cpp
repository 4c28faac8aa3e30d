// Set-up, and the moves of a stance.
#include "battle/moves/MoveSetScript.h"

#include "battle/fighter/ControlsScript.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/moves/P_Utility.h"
#include "battle/moves/inputs.h"
#include "battle/records/CharacterInfo.h"
#include "battle/units/Character.h"
#include "engine/motion/animator.h"
#include "stage/models/MecanimControl.h"

// Sets up a fighter's move set and rebuilds it when the stance changes. Initialize finds the
// components and calls ChangeMoveStances, which gives back the old copies of moves, makes held
// copies of the new stance's authored ones and links them to each other. It then passes clips to
// mecanimControl and buttons to the fight hub's controller, and sorts the moves for the button
// search. SetComponent has to run before a stance is built, since the building uses the control
// script, the animator and mecanimControl unchecked. Each copy carries one reference for this
// script, which ClearMoveInfoData gives back.
DESCRIBE("MoveSetScript", MoveSetScript, void, (NetRPC_PlayAnimation, overload<void(int, float)>),
         (NetRPC_PlayAnimation, overload<void(int, float, float, float)>), (NetRPC_SetAnimationSpeed, overload<void(float)>),
         (NetRPC_SetAnimationSpeed, overload<void(int, float)>), NetRPC_SetAnimationNormalizedSpeed, NetRPC_PlayBasicMove);

Question<std::string(int id)> roomNetString;

namespace {

// Ties a move in the stance's data to the field for its copy. Copying, attaching clips and giving
// back all walk this one table, so a move added here takes part in all three.
struct SpecialMove {
  Ref<MoveInfo> MoveSetDataScriptableObj::*authored;
  Ref<MoveInfo> MoveSetScript::*copy;
  const char* name;
};
constexpr SpecialMove specialMoves[] = {
    {&MoveSetDataScriptableObj::appearMoveInfo, &MoveSetScript::appear, "Appear"},
    {&MoveSetDataScriptableObj::cinematicIntro, &MoveSetScript::intro, "Intro"},
    {&MoveSetDataScriptableObj::cinematicOutro, &MoveSetScript::outro, "Outro"},
    {&MoveSetDataScriptableObj::diedMoveInfo, &MoveSetScript::diedMove, "DiedMove"},
    {&MoveSetDataScriptableObj::substitution, &MoveSetScript::substitution, "Substitution"},
    {&MoveSetDataScriptableObj::victory, &MoveSetScript::victory, "Victory"},
    {&MoveSetDataScriptableObj::failure, &MoveSetScript::failure, "Failure"},
    {&MoveSetDataScriptableObj::moveingMoveInfo, &MoveSetScript::moving, "Moving"},
    {&MoveSetDataScriptableObj::moveEndMoveInfo, &MoveSetScript::moveEnd, "MoveEnd"},
};

// fillMoves writes the name and reference into the basic move itself and files its clip under that
// name. It uses the moves without a null test, so a stance's data must have each one listed below.
struct NamedBasicMove {
  Own<BasicMoveInfo> BasicMoves::*move;
  const char* name;
  BasicMoveReference reference;
};
constexpr NamedBasicMove namedBasicMoves[] = {
    {&BasicMoves::idle, BasicMoves::IDLE, BasicMoveReference::Idle},
    {&BasicMoves::moveForward, BasicMoves::MOVEFORWARD, BasicMoveReference::MoveForward},
    {&BasicMoves::getHitHigh, BasicMoves::GETHITHIGH, BasicMoveReference::HitStandingHigh},
    {&BasicMoves::diedFromStanding, BasicMoves::DIEDFROMSTANDING, BasicMoveReference::DiedFromStanding},
    {&BasicMoves::moveing, BasicMoves::MOVING, BasicMoveReference::Moving},
    {&BasicMoves::moveEnd, BasicMoves::MOVEEND, BasicMoveReference::MoveEnd},
};

// Sorts the moves in the order in which a button tries them: first those with more conditions, and among equals the later ones.
void orderForButtons(std::vector<Ref<MoveInfo>>& moves) {
  // The counts are compared from the first on, so a longer buttonSequence wins whatever follows
  // it. The sort ascends and is then reversed: sequences of 1, 2 and 1 buttons in A, B and C sort
  // to A, C, B and end as B, C, A.
  std::ranges::stable_sort(moves, {}, [](const Ref<MoveInfo>& move) {
    return std::array{move->buttonSequence.size(),
                      move->previousMoves.size(),
                      move->opponentConditions.possibleMoveStates.size(),
                      move->opponentConditions.basicMoveLimitation.size(),
                      move->selfConditions.basicMoveLimitation.size(),
                      move->buttonExecution.size()};
  });
  std::ranges::reverse(moves);
}

// The added reference belongs to the stance and keeps the copy out of the pool between uses. It
// must be given back once, with TryDestroy.
Ref<MoveInfo> heldCopyOf(const Ref<MoveInfo>& authored) {
  const Ref<MoveInfo> copy = authored->Allocate(*authored, 1);
  copy->AddReferenceCount(1);
  return copy;
}

}  // namespace

Ref<Character> MoveSetScript::character() const { return m_ctroScript ? m_ctroScript->character : nullptr; }
Ref<CharacterInfo> MoveSetScript::characterInfo() const { return m_ctroScript ? m_ctroScript->characterInfo() : nullptr; }

void MoveSetScript::SetComponent() {
  if (!m_ctroScript) m_ctroScript = object().get<ControlsScript>();
  // Components that are already set, for instance by SetMoveAnimator, are kept. Otherwise the
  // object is searched first, and a new one is added only if none is found.
  if (!hitBoxesScript) hitBoxesScript = object().get<HitBoxesScript>();
  if (!mecanimControl) mecanimControl = object().getBelow<MecanimControl>();
  if (!animator) animator = object().getBelow<Animator>();
  if (!animator) animator = object().add<Animator>();
  if (!mecanimControl) mecanimControl = object().add<MecanimControl>();
  mecanimControl->DoAwake();
  // The driver's own animator wins, so that both work on the same one. DoAwake comes first to give
  // it the chance to set it.
  if (mecanimControl->animator) animator = mecanimControl->animator;
}

void MoveSetScript::Initialize() {
  SetComponent();
  const Ref<CharacterInfo> info = characterInfo();
  // ChangeMoveStances does nothing for the stance already noted as current, so a value left in the
  // info would otherwise stop the moves from being built.
  info->currentCombatStance = CombatStances::None;
  ChangeMoveStances(info->combatStance);
  if (mecanimControl) mecanimControl->SetMirror(false);
}

void MoveSetScript::ClearMoveInfoData(bool destroyPool) {
  // The exchange empties each field before its copy is given back, so a second call finds nothing
  // to give back twice.
  for (const SpecialMove& special : specialMoves)
    if (const Move copy = std::exchange(this->*special.copy, nullptr)) copy->TryDestroy(1, destroyPool);
  // moveDict holds the same copies as moves under a single counted reference, so it is only
  // cleared.
  for (const Move& copy : std::exchange(moves, {})) copy->TryDestroy(1, destroyPool);
  moveDict.clear();
}

void MoveSetScript::ClearMoveSetScriptData(bool destroyPool) {
  followCopyOf(nullptr);
  ClearMoveInfoData(destroyPool);
  basicMoveList.clear();
  invalidMoveHashSet.clear();
  slotDict.clear();
  // These are the authored moves, on which no reference was counted here, so they are just
  // forgotten.
  attackMoves.clear();
  basicMoves = nullptr;
  moveSetData = nullptr;
}

// --- a stance

static Ref<MoveSetDataScriptableObj> dataOfStance(CharacterInfo& info, CombatStances stance) {
  // An entry of the right stance but without basic moves is passed over, and a later entry of that
  // stance may still serve.
  for (MoveSetData& entry : info.moves)
    if (entry.combatStance == stance)
      if (const auto data = entry.runtimeMoveSetData(); data && data->basicMoves) return data;
  return nullptr;
}

void MoveSetScript::ChangeMoveStances(CombatStances newStance) {
  CharacterInfo& info = *characterInfo();
  if (newStance == info.currentCombatStance) return;
  const Ref<MoveSetDataScriptableObj> data = dataOfStance(info, newStance);
  // Without data the present stance and its moves stay in use, and currentCombatStance is
  // unchanged, so a later call tries again. The empty BasicMoves only keeps the pointer from being
  // null.
  if (!data) {
    if (!basicMoves) basicMoves = make<BasicMoves>();
    return;
  }
  moveSetData = data;
  basicMoves = data->basicMoves;
  attackMoves = data->attackMoves;
  // Copies just the HurtEffects part of the data, and leaves the rest of the info as it is.
  static_cast<HurtEffects&>(info) = *data;
  info.physics.autoRotateToMoveDirection = basicMoves->autoRotateToMoveDirection;
  // MoveReader asks for these three permissions before it casts slow motion, backgrounds or
  // cinematics.
  info.canUseSlowMotionEffect = basicMoves->canUseSlowMotionEffect;
  info.canUseAlterSceneBackGround = basicMoves->canUseAlterSceneBackGround;
  info.canUseCinematicOptions = basicMoves->canUseCinematicOptions;
  info.currentCombatStance = newStance;

  // The old copies have to go first: copyAttackMoves takes a name still in moveDict for a
  // duplicate and would skip the new move.
  ClearMoveInfoData(true);
  copyAttackMoves();
  copySpecialMoves();
  fillMoves();
  orderForButtons(moves);
}

void MoveSetScript::copyAttackMoves() {
  for (const Move& authored : attackMoves) {
    if (!authored) continue;
    // The first move of a name wins, and later ones are logged and left out.
    if (HasMove(authored->moveName)) {
      logError(object().name + " has two moves named " + authored->moveName);
      continue;
    }
    const Move copy = heldCopyOf(authored);
    moves.push_back(moveDict[copy->moveNameHasCode()] = copy);
    if (!hitBoxesScript) continue;
    // The move names only body parts, so the boxes are looked up on this fighter for its own copy.
    for (InvincibleBodyParts& window : copy->invincibleBodyParts) window.hitBoxes = hitBoxesScript->GetHitBoxes(window.bodyParts);
  }
  // Linking waits until all copies exist, because a move may name one that comes later in the
  // list.
  for (const Move& copy : moves) linkWithinStance(*copy);
}

// Makes the move refer to the stance's copies of other moves. Moves of another stance stay as authored.
void MoveSetScript::linkWithinStance(MoveInfo& move) const {
  const auto link = [this](Move& named) {
    if (const Move copy = named ? GetMove(named->moveName) : nullptr) named = copy;
  };
  for (FrameLink& frameLink : move.frameLinks) std::ranges::for_each(frameLink.linkableMoves, link);
  std::ranges::for_each(move.previousMoves, link);
  for (PlayerConditionsRequiredMoveInfo& required : move.selfConditions.requiredMoveInfo) link(required.moveInfo);
}

void MoveSetScript::copySpecialMoves() {
  for (const SpecialMove& special : specialMoves) {
    const Move& authored = (*moveSetData).*special.authored;
    // The field stays null for a move the stance doesn't have, as ClearMoveInfoData emptied it
    // before.
    if (!authored) continue;
    this->*special.copy = heldCopyOf(authored);
    (this->*special.copy)->moveName = special.name;
  }
}

void MoveSetScript::fillMoves() {
  animator->updateMode = AnimatorUpdateMode::AnimatePhysics;
  // Removes the previous stance's clips before the new default and the clips below are added.
  mecanimControl->ClearData();
  mecanimControl->defaultTransitionDuration = characterInfo()->blendingTime;
  const BasicMoveInfo& idle = *basicMoves->idle;
  // The driver takes its default either as a clip or, without its own controller, as the name of a
  // state.
  if (mecanimControl->useMC_Controller) mecanimControl->SetDefaultClip(idle.clip1, "Default", idle.animationSpeed, WrapMode::Loop, false);
  else mecanimControl->SetDefaultState(BasicMoves::IDLE, idle.animationSpeed, WrapMode::Loop, false);
  mecanimControl->defaultWrapMode = WrapMode::Once;
  mecanimControl->overrideAnimatorUpdate = false;

  for (const Move& move : moves) {
    // With this controller a move can't play without a clip, so it is left out along with its
    // buttons. Otherwise it is still added under its name.
    if (!move->animationClip && mecanimControl->useMC_Controller) continue;
    attachAnimation(move->animationClip, move->moveName, move->animationSpeed, move->wrapMode);
    attachButtons(*move);
  }
  basicMoveList.clear();
  for (const NamedBasicMove& named : namedBasicMoves) {
    const Basic basic = (*basicMoves).*named.move;
    // The name is set before attachAnimation uses it, since IsBasicMovePlaying later looks for the
    // clip by it.
    basic->name = named.name;
    basic->reference = named.reference;
    basicMoveList.push_back(basic);
    attachAnimation(basic->clip1, basic->name, basic->animationSpeed, basic->wrapMode);
  }
  // Special moves get clips but no buttons, as they are not among the moves a button tries.
  for (const SpecialMove& special : specialMoves)
    if (const Move& move = this->*special.copy) attachAnimation(move->animationClip, move->moveName, move->animationSpeed, move->wrapMode);
}

void MoveSetScript::attachAnimation(const Ref<AnimationClip>& clip, const std::string& name, float speed, WrapMode wrapMode) {
  // A length of -1 marks an entry without a clip.
  mecanimControl->AddClip(clip, name, speed, wrapMode, clip ? clip->length : -1);
}

void MoveSetScript::attachButtons(const MoveInfo& move) {
  using enum ButtonPress;
  for (const auto* buttons : {&move.buttonSequence, &move.buttonExecution})
    for (const ButtonPress button : *buttons) {
      // Directions and rotations get no input of their own. The test relies on the order of
      // ButtonPress: a value placed before Down would be skipped too.
      if (button <= Down || button == RotateLeft || button == RotateRight) continue;
      // The controller receives a clone, so the shared reference isn't handed out. A button used
      // by several moves is passed on once for each use.
      if (const Ref<InputReferences> input = P_Utility::GetInputReference(button))
        m_ctroScript->fightHubController->AddNewInput(Clone(input));
      else logError(format("{0}: button {1} of {2} is missing from the hub's inputs", object().name, int(button), move.moveName));
    }
}

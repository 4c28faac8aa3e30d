// Which move a button starts, and whether it may start now.
#include "battle/buffs/BuffController.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/moves/P_Utility.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/CharacterInfo.h"
#include "battle/units/Character.h"

// --- lookups

Ref<MoveInfo> MoveSetScript::GetMove(int moveNameHashCode) const {
  const auto found = moveDict.find(moveNameHashCode);
  return found == moveDict.end() ? nullptr : found->second;
}

// Only moves started by exactly one button count, and the first in the list wins.
Ref<MoveInfo> MoveSetScript::moveOn(ButtonPress button) const {
  for (const Move& move : moves)
    if (move->buttonExecution.size() == 1 && move->buttonExecution[0] == button) return move;
  return nullptr;
}
// An unknown code or key name becomes ButtonPress::None, so moveOn then finds nothing but a move
// whose single button is None.
Ref<MoveInfo> MoveSetScript::GetMoveByInputRef(int inputCode) const { return moveOn(P_Utility::GetInputButtonPress(inputCode)); }
Ref<MoveInfo> MoveSetScript::GetMoveByInputRef(std::string_view keyName) const { return moveOn(P_Utility::GetInputButtonPress(keyName)); }

// Gives -1 for a null move as well as for one that has no slot.
int MoveSetScript::GetSlot(const Move& move) const {
  const auto found = move ? slotDict.find(move->moveName) : slotDict.end();
  return found == slotDict.end() ? -1 : found->second;
}

bool MoveSetScript::SearchMove(const std::string& moveName, const std::vector<Move>& among) const {
  // IsValidMove goes first because the name can't be read from a null entry.
  return std::ranges::any_of(among, [&](const Move& move) { return IsValidMove(move) && move->moveName == moveName; });
}

// Needs a cancelable link. With ignoreConditions set, the link must also waive the player's
// conditions, which is how TestMoveExecution learns that it may skip them.
bool MoveSetScript::SearchMove(const std::string& moveName, const std::vector<FrameLink>& links, bool ignoreConditions) const {
  return std::ranges::any_of(links, [&](const FrameLink& link) {
    return link.cancelable && (!ignoreConditions || link.ignorePlayerConditions) && SearchMove(moveName, link.linkableMoves);
  });
}

// Asks whether a link is open on this frame, both ends included. A link that allows buffering
// opens early: with frames 20 to 30 and a buffer time of 5 it accepts 15 to 30. The cancelable
// flag is not looked at here.
bool MoveSetScript::SearchMove(const std::string& moveName, const std::vector<FrameLink>& links, int currentFrame) const {
  return std::ranges::any_of(links, [&](const FrameLink& link) {
    const int from = link.activeFramesBegin - (link.allowBuffer ? FightHub::config->executionBufferTime : 0);
    return currentFrame >= from && currentFrame <= link.activeFramesEnd && SearchMove(moveName, link.linkableMoves);
  });
}

bool MoveSetScript::SearchMoveSimple(const std::string& moveName, const std::vector<FrameLink>& links) const {
  return std::ranges::any_of(links, [&](const FrameLink& link) { return SearchMove(moveName, link.linkableMoves); });
}

// Counts from Button1 as 0, so the twelve button values must stay consecutive in ButtonPress.
static bool isNthOfTwelve(ButtonPress button, int n) { return n >= 0 && n < 12 && int(button) == int(ButtonPress::Button1) + n; }

bool MoveSetScript::CompareBlockButtons(ButtonPress button) {
  // The block types from HoldButton1 on must keep the order of the buttons. A type before
  // HoldButton1 gives a negative number and so matches no button. CompareParryButtons works the
  // same way from TapButton1.
  return isNthOfTwelve(button, int(FightHub::config->blockOptions.blockType) - int(BlockType::HoldButton1));
}

bool MoveSetScript::CompareParryButtons(ButtonPress button) {
  return isNthOfTwelve(button, int(FightHub::config->blockOptions.parryType) - int(ParryType::TapButton1));
}

// --- what a move costs

bool MoveSetScript::HasEnoughGauge(const Move& move) const {
  if (!move) return false;
  const Ref<CharacterInfo> info = characterInfo();
  // A fighter without a record or role has no gauge to run short of, so the move passes, as does
  // one that costs nothing.
  if (!info || !info->fightRoleVo || info->fightRoleVo->IgnoreGauge || move->gaugeUsage <= 0) return true;
  // The price is what GetMoveGaugeUsage makes of gaugeUsage, and having exactly that much is
  // enough.
  return character()->GetCurrentGaugePointsPublic(move) >= character()->GetMoveGaugeUsage(float(move->gaugeUsage));
}

bool MoveSetScript::HasEnoughCD(const std::string& moveName) const {
  const Ref<CharacterInfo> info = characterInfo();
  // Here, and in HasEnoughTimes, a missing record means no, unlike for the gauge.
  return info && info->GetLaveCD(moveName) <= 0;
}

bool MoveSetScript::HasEnoughTimes(const std::string& moveName) const {
  const Ref<CharacterInfo> info = characterInfo();
  return info && info->GetCurrentMoveTimes(moveName) > 0;
}

// Returns whether the fighter has the move and can pay for it, and no buff forbids it.
bool MoveSetScript::isReady(const Move& move) const {
  if (!IsValidMove(move)) return false;
  // A buff can forbid normal attacks, or skills together with dodges. A move that is none of these
  // passes both tests.
  if (const Ref<BuffController>& buff = character()->buff) {
    if (!buff->canNormalAttack && move->isAttack()) return false;
    if (!buff->canUseSkill && (move->isSkill() || move->isDodge())) return false;
  }
  if (move->cdOnUsage > 0 && !HasEnoughCD(move->moveName)) return false;
  // A negative times means no limit; from 0 up, the fighter's record must still have uses left.
  return HasEnoughGauge(move) && (move->times < 0 || HasEnoughTimes(move->moveName));
}

// --- a move's conditions

bool MoveSetScript::ValidadeConditionRequiredMoveInfo(const PlayerConditions& conditions, const Ref<CharacterInfo>& characterInfo) {
  // An empty list passes, because all_of holds when there is nothing to test.
  return std::ranges::all_of(conditions.requiredMoveInfo, [&](const auto& required) { return required.IsValidade(characterInfo); });
}

// The limits are whole percents and belong to the range: 20 and 30 accept values from 0.2 to 0.3.
static bool withinPercent(float value, int from, int to) { return value >= float(from) / 100 && value <= float(to) / 100; }

// Tests one allowed stance against a fighter; each test can only refuse. With bypassCrouchStance a
// standing fighter also passes an entry that names another state, but still has to meet the
// distance and the rest.
static bool standsAs(const PossibleMoveStates& entry, const StageObject& who, bool bypassCrouchStance) {
  const PossibleStates state = who.currentState();
  const SubStates subState = who.currentSubState();
  const bool standing = state == PossibleStates::Stand;
  if (entry.possibleState != state && !(bypassCrouchStance && standing)) return false;
  if (!withinPercent(who.NormalizedDistance(), entry.proximityRangeBegins, entry.proximityRangeEnds)) return false;
  // The jump arc matters only while the fighter is in the air, so a standing one is not held to
  // it.
  if (isJump(state) && !withinPercent(who.NormalizedJumpArc(), entry.jumpArcBegins, entry.jumpArcEnds)) return false;
  if (!entry.blocking && (subState == SubStates::Blocking || who.isBlocking())) return false;
  // Resting and walking flags limit only a standing fighter; a jumper moving back passes without
  // movingBack. A stunned one needs the stunned flag, unless the entry is for a floored state.
  switch (subState) {
    case SubStates::Resting: return !standing || entry.standBy;
    case SubStates::MovingBack: return !standing || entry.movingBack;
    case SubStates::MovingForward: return !standing || entry.movingForward;
    case SubStates::Stunned: return entry.stunned || isFloored(entry.possibleState);
    default: return true;
  }
}

bool MoveSetScript::ValidateMoveStances(const PlayerConditions& conditions, const Ref<StageObject>& who, bool bypassCrouchStance) {
  // One fitting entry is enough, and an empty list allows every stance.
  return conditions.possibleMoveStates.empty() ||
         std::ranges::any_of(conditions.possibleMoveStates, [&](const auto& entry) { return standsAs(entry, *who, bypassCrouchStance); });
}

bool MoveSetScript::ValidadeBasicMove(const PlayerConditions& conditions, const Ref<StageObject>& who) {
  return conditions.basicMoveLimitation.empty() || std::ranges::count(conditions.basicMoveLimitation, who->CurrentBasicMove());
}

bool MoveSetScript::meetsConditions(const MoveInfo& move, const Ref<StageObject>& target, bool bypassCrouchStance) const {
  const PlayerConditions &own = move.selfConditions, &his = move.opponentConditions;
  if (!ValidadeConditionRequiredMoveInfo(own, characterInfo())) return false;
  if (!ValidateMoveStances(own, character(), bypassCrouchStance) || !ValidadeBasicMove(own, character())) return false;
  // Without a target the opponent's conditions can't be tested, so the move passes unless it
  // demands a target. The crouch bypass applies to the fighter's own stance.
  return target ? ValidateMoveStances(his, target) && ValidadeBasicMove(his, target) : !own.requiredTarget;
}

bool MoveSetScript::follows(const MoveInfo& move, const Move& currentMove) const {
  // A move with no listed predecessors can open a series. Any other needs a current move that is
  // on its list.
  return move.previousMoves.empty() || (currentMove && SearchMove(currentMove->moveName, move.previousMoves));
}

// --- starting a move

static bool startsOn(const MoveInfo& move, const std::vector<ButtonPress>& pressed, InputState inputState) {
  // Comparing the sizes first makes sure that buttonExecution has a first entry when pressed has
  // one.
  if (pressed.size() != move.buttonExecution.size() || (!pressed.empty() && pressed[0] != move.buttonExecution[0])) return false;
  switch (inputState) {
    case InputState::Press: return move.onButtonDownExecution;
    case InputState::Hold: return move.onButtonExecution;
    case InputState::Release: return move.onButtonUpExecution;
    default: return true;
  }
}

// Tries the moves in list order and returns the first that may start, so their order is their
// priority.
Ref<MoveInfo> MoveSetScript::GetMove(const std::vector<ButtonPress>& buttonPress, const Move& currentMove, InputState inputState,
                                     bool forceExecution) {
  if (buttonPress.empty()) return nullptr;
  for (const Move& move : moves)
    if (const Move playing = TestMoveExecution(move, currentMove, buttonPress, inputState, forceExecution)) return playing;
  return nullptr;
}

// Returns the move ready to play, or null. Button, cost and predecessor are tested first, then
// conditions, then timing; a copy is made only when all of them allow it.
Ref<MoveInfo> MoveSetScript::TestMoveExecution(const Move& move, const Move& currentMove, const std::vector<ButtonPress>& buttonPress,
                                               InputState inputState, bool forceExecution) {
  if (!move || !startsOn(*move, buttonPress, inputState) || !isReady(move) || !follows(*move, currentMove)) return nullptr;
  const ControlsScript& controls = *m_ctroScript;
  if (controls.hits.isAirRecovering && controls.hits.airRecoveryType == AirRecoveryType::CantMove) return nullptr;

  // The lines below read currentMove's links whenever busy is true, so they rely on
  // IsInCancelableFrame giving true when there is no current move.
  const bool busy = !MoveInfo::IsInCancelableFrame(currentMove);
  // Conditions are waived only in the middle of a move that has a cancelable link which says so.
  // Otherwise they are tested against the first locked target, if there is one.
  if (!busy || !SearchMove(move->moveName, currentMove->frameLinks, true)) {
    const StageObjects targets = character()->GetCurrentLockTarget();
    if (!meetsConditions(*move, targets.empty() ? nullptr : targets[0], false)) return nullptr;
  }
  // A move already stored is handed back as it is, instead of making a second copy. This comes
  // before the link and air tests, so they don't apply to it.
  if (controls.moves.storedMove && controls.moves.storedMove->moveName == move->moveName) return controls.moves.storedMove;

  // Mid-move, the link must be open on the current frame, unless the call is forced or the options
  // buffer any move.
  const bool needsLink = busy && !forceExecution && FightHub::config->executionBufferType != ExecutionBufferType::AnyMove;
  if (needsLink && !SearchMove(move->moveName, currentMove->frameLinks, currentMove->currentFrame)) return nullptr;
  // With possibleAirMoves at 1, a jumper whose totalAirMoves has reached 1 gets no further move.
  if (isJump(controls.currentState) && totalAirMoves >= characterInfo()->possibleAirMoves) return nullptr;
  return InstantiateMove(currentMove, move);
}

// Answers the same question without a button press, against a target the caller picks, and makes
// no copy. It bypasses the crouch stance, which TestMoveExecution does not.
bool MoveSetScript::ValidateMoveExecution(const Move& move, const Ref<StageObject>& opStageObject) const {
  const Move& currentMove = m_ctroScript->moves.currentMove;
  if (!isReady(move) || !meetsConditions(*move, opStageObject, true) || !follows(*move, currentMove)) return false;
  return MoveInfo::IsInCancelableFrame(currentMove) || SearchMove(move->moveName, currentMove->frameLinks);
}

Ref<MoveInfo> MoveSetScript::InstantiateMove(const Move& currentMove, const Move& move) {
  if (!move) return nullptr;
  // A move that can loop carries on as the running copy, so its state is kept and no reference
  // count is added.
  if (currentMove && currentMove->canLoopMove && currentMove->moveName == move->moveName) return currentMove;
  const Move playing = move->Allocate(*move, 1);
  // The new copy starts with a count of its own, as followCopyOf does for basic moves.
  playing->AddReferenceCount(1);
  return playing;
}

// Finds the follow-up that needs no button: the first valid linked move with no buttons, or any
// valid one behind a link that ignores inputs. currentMove must not be null. If GetMove doesn't
// know the chosen name the result is null, and later links are not tried.
Ref<MoveInfo> MoveSetScript::GetNextMove(const Move& currentMove) const {
  for (const FrameLink& link : currentMove->frameLinks) {
    if (!link.cancelable && !link.counterCancelable) continue;
    for (const Move& next : link.linkableMoves)
      if (IsValidMove(next) && (next->buttonExecution.empty() || link.ignoreInputs))
        return InstantiateMove(currentMove, GetMove(next->moveName));
  }
  return nullptr;
}

/*
 * Turns the animator's changes of state into enter, update and exit calls for stateName.
 * onStateEnter merely raises a flag; moved reads it on the next advance and compares the state
 * with the one before. The enter and update calls refresh the layer's picture through readLayer
 * and decide whether Initialize starts the count afresh.
 */
#include "spare/stage/CustomSMB.h"

DESCRIBE("CustomSMB", CustomSMB, void, stateName, loopData);

void CustomSMB::onCreate() {
  animator = object().get<Animator>();
  animator->onStateEnter.add(this, [this] { changed = true; });
  animator->onMoved.add(this, &CustomSMB::moved);
}

// A change of state is told with the next advance: only then is it known whether it fades.
void CustomSMB::moved() {
  // The state seen at the advance before is the one being left, so it is taken out as lastSeen is
  // overwritten. A state that starts again gets its exit and its enter in one call.
  const AnimatorStateInfo before = std::exchange(lastSeen, animator->GetCurrentAnimatorStateInfo());
  const bool entering = std::exchange(changed, false);
  if (entering) left = before;
  if (entering && left.IsName(stateName)) OnStateExit(left);
  if (animator->is(stateName)) entering ? OnStateEnter(lastSeen) : OnStateUpdate(lastSeen);
}

void CustomSMB::readLayer() {
  const bool fading = animator->IsInTransition();
  currentAnimatorStateInfo = fading ? left : lastSeen;
  nextAnimatorStateInfo = fading ? lastSeen : AnimatorStateInfo();
}

void CustomSMB::Initialize(State state) {
  stateInfo = state;
  isInitData = doUpdate = true;
  doLoop = false;
  lastLength = 0;
  stateEnterNormalizedTime = std::trunc(state.normalizedTime);
}

bool CustomSMB::IsStateEnter(State state) const {
  return nextAnimatorStateInfo.fullPathHash == state.fullPathHash && currentAnimatorStateInfo.fullPathHash != state.fullPathHash;
}

void CustomSMB::OnStateEnter(State state) {
  readLayer();
  stateInfo = state;
  if (IsStateEnter(state) || !fadesIntoItself()) return Initialize(state);
  // While it fades into itself, Initialize waits: isInitData stays false until OnStateUpdate finds
  // the fade over.
  stateEnterNormalizedTime = currentAnimatorStateInfo.normalizedTime;
  isInitData = false;
}

void CustomSMB::OnStateUpdate(State state) {
  readLayer();
  if (isInitData) stateInfo = state;
  else if (!fadesIntoItself()) Initialize(state);
}

void CustomSMB::CheckNextLoop(State state) {
  if (IsNextLoop(state)) {
    Initialize(state);
    // Set after Initialize, which clears it. Entered at .3 the round is 0; at 1.02 it is 1, and
    // StateInfoNormalizedTime then gives .02.
    doLoop = true;
  } else if (state.normalizedTime >= 1) {
    doUpdate = false;
  }
}

float CustomSMB::StateInfoNormalizedTime(State state) const {
  if (!loopData) return std::min(state.normalizedTime, 1.f);
  return state.normalizedTime - (doLoop ? stateEnterNormalizedTime : 0);
}

float CustomSMB::StateInfoLength(State state) {
  const float seconds = StateInfoNormalizedTime(state) * state.length * animator->speed;
  // With the animator halted the product falls to 0, so the last length is kept: half of a 2
  // second state at speed 1 gives 1, and it stays 1.
  return std::abs(animator->speed) < 1e-6f ? std::max(seconds, lastLength) : lastLength = seconds;
}

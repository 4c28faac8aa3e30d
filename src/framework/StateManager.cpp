#include "framework/StateManager.h"

std::string stateName(const Type* type, int64_t value) {
  if (type)
    for (const Member& member : type->members())
      if (int64_t(member.offset) == value) return std::string(member.name);
  return text(value);
}

Ref<AnyState> AnyState::AddParallelState(const Ref<AnyState>& state) {
  if (ExistParallelState(state)) return nullptr;
  parallelState.push_back(state);
  if (enabled()) state->enterAlong();
  else state->enable(false);
  return state;
}

bool AnyState::RemoveParallelState(const Ref<AnyState>& state) {
  if (!std::erase(parallelState, state)) return false;
  if (enabled()) state->exitAlong();
  return true;
}

// Calls each parallel state once. States removed meanwhile are skipped, added ones wait for the next call.
void AnyState::forward(void (AnyState::*call)()) {
  for (const auto& state : std::vector(parallelState))
    if (ExistParallelState(state)) (state.get()->*call)();
}

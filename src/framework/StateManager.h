// A state machine with one state for each key: manager.Change(BattleState::NextWave).
#pragma once
#include <algorithm>
#include <map>
#include <optional>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/scene/scene.h"

// A state is a component on its owner's object, enabled while it is current. Its parallel states are entered, updated and left with it.
class AnyState : public Component {
 public:
  // The four base versions pass the call on to the parallel states, so an override must call its
  // base version or they are left out.
  virtual void OnEnter() { forward(&AnyState::enterAlong); }
  virtual void OnUpdate() { forward(&AnyState::OnUpdate); }
  virtual void OnFixedUpdate() { forward(&AnyState::OnFixedUpdate); }
  virtual void OnExit() { forward(&AnyState::exitAlong); }

  bool ExistParallelState(const Ref<AnyState>& state) const { return std::ranges::count(parallelState, state); }
  Ref<AnyState> AddParallelState(const Ref<AnyState>& state);  // null: it is there already
  bool RemoveParallelState(const Ref<AnyState>& state);

  // Enables first, so that AddParallelState, which checks enabled(), sees this state as running
  // when OnEnter calls it. exitAlong mirrors this: OnExit still runs enabled.
  void enterAlong() {
    enable(true);
    OnEnter();
  }
  void exitAlong() {
    OnExit();
    enable(false);
  }

 private:
  void forward(void (AnyState::*call)());
  std::vector<Ref<AnyState>> parallelState;
};

template <class Owner_> class State : public AnyState {
 public:
  Ref<Owner_> Owner;
};

std::string stateName(const Type* type, int64_t value);

template <class Key, class Owner> class StateManager {
 public:
  // All three are Key{} until the first Change, so CurrentStateNo alone does not prove that a
  // state was entered.
  Key CurrentStateNo{}, NextStateNo{}, BeforeStateNo{};

  template <class S> Ref<S> AddState(Key key, const Ref<Owner>& owner) { return put(key, owner->object().template add<S>(), owner); }
  // Uses a state that is on the object already.
  template <class S> Ref<S> SetState(Key key, const Ref<Owner>& owner) { return put(key, owner->object().template get<S>(), owner); }

  // From A to B, the OnExit of A sees CurrentStateNo A and NextStateNo B, and the OnEnter of B
  // sees BeforeStateNo A and CurrentStateNo B. Changing to the current key leaves its state and
  // enters it again.
  void Change(Key key) {
    NextStateNo = key;
    // The first call has no state to leave: without this check, a state registered for Key{} would
    // be left without having been entered.
    if (!std::exchange(first, false)) {
      BeforeStateNo = CurrentStateNo;
      if (const auto state = GetState(CurrentStateNo)) state->exitAlong();
    }
    if (!states.contains(key)) return logError("Illegal State : " + name(key));
    CurrentStateNo = key;
    // Comes last, so that an OnEnter that calls Change itself finds the fields up to date.
    if (const auto state = GetState(key)) state->enterAlong();
  }
  Ref<State<Owner>> GetState(Key key) const {
    const auto found = states.find(key);
    return found == states.end() ? nullptr : found->second;
  }
  // Searches all entries; a state that is not registered gives Key{}.
  Key GetState(const Ref<State<Owner>>& state) const {
    for (const auto& [key, each] : states)
      if (each == state) return key;
    return {};
  }

 private:
  template <class S> Ref<S> put(Key key, Ref<S> state, const Ref<Owner>& owner) {
    if (!state) {
      logError("State is Null!!!");
      return nullptr;
    }
    state->Owner = owner;
    // States wait disabled until Change enters them.
    state->enable(false);
    if (!states.emplace(key, state).second) throw std::invalid_argument("there is a state for " + name(key) + " already");
    return state;
  }
  static std::string name(const Key& key) {
    if constexpr (std::is_enum_v<Key>) return stateName(Described<Key>::type, int64_t(key));
    else return "an object";
  }
  std::map<Key, Ref<State<Owner>>> states;
  bool first = true;
};

// The base of what belongs to one state of the animator beside it. It tells a real entry from a state that only begins anew.
#pragma once
#include "engine/motion/animator.h"

class CustomSMB : public Component {
 public:
  using State = const AnimatorStateInfo&;
  std::string stateName;
  bool loopData = false;  // time is counted round by round
  bool isInitData = false, doUpdate = true, doLoop = false;
  AnimatorStateInfo currentAnimatorStateInfo, nextAnimatorStateInfo, stateInfo;  // next: while it fades to one
  float stateEnterNormalizedTime = 0;
  Ref<Animator> animator;

  virtual void OnStateEnter(State state);
  virtual void OnStateUpdate(State state);
  virtual void OnStateExit(State) { isInitData = false; }
  virtual void Initialize(State state);
  virtual bool IsStateEnter(State state) const;
  virtual bool IsNextLoop(State state) const { return loopData && std::trunc(state.normalizedTime) != stateEnterNormalizedTime; }
  virtual void CheckNextLoop(State state);
  virtual float StateInfoNormalizedTime(State state) const;
  virtual float StateInfoLength(State state);  // seconds in the state
  void onCreate() override;

 private:
  void moved();
  void readLayer();
  bool fadesIntoItself() const { return currentAnimatorStateInfo.fullPathHash == nextAnimatorStateInfo.fullPathHash; }
  AnimatorStateInfo lastSeen, left;
  float lastLength = 0;
  bool changed = true;
};

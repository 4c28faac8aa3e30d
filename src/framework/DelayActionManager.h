// Runs actions after a delay, in game time or real time. Actions with the same tag and kind of time are cancelled together.
#pragma once
#include "framework/BaseISingleton.h"

struct DelayedActionType {  // the tags with names; any other number is a tag, too
  enum : int { None, SlowMo, Cinematic, CameraOwner, FixedMirror, BlackEffect, HitFixedMirror, ChangeSceneColor, GameEndCheck, ScaleFx };
};

class DelayActionManager : public BaseISingleton<DelayActionManager> {
 public:
  // Runs an action, such as {this, &Hud::hide}, after this delay. 0: immediately. unscaledTime: counts real time instead of game time.
  // The delay stops while the game is paused, unless both unscaledTime and withoutGamePause are set.
  void DelayAction(int type, Callback<> action, float seconds, bool unscaledTime = false, bool withoutGamePause = false);
  void DelayAction(Callback<> action, float seconds, bool unscaledTime = false, bool withoutGamePause = false) {
    DelayAction(0, std::move(action), seconds, unscaledTime, withoutGamePause);
  }
  void RemoveDelayAction(int type, bool unscaledTime);
  template <class C, class F> void RemoveDelayAction(C* owner, F action) { remove(owner, operation(action)); }

  void onFixed() override;
  void onUpdate() override;

 private:
  struct Delayed;
  using Actions = std::vector<Ref<Delayed>>;
  static void pass(Actions& actions, float seconds);
  void remove(const Object* owner, Operation action);
  Actions delayedActions, delayedUnscaledActions, delayedUnscaledActionsInGamePause;
};

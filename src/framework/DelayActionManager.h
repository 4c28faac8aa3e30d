// Actions that run after a while, on game time or on real time. A family of them shares a tag and is cancelled by it.
#pragma once
#include "framework/BaseISingleton.h"

struct DelayedActionType {  // the tags that have a name; any other number is one too
  enum : int { None, SlowMo, Cinematic, CameraOwner, FixedMirror, BlackEffect, HitFixedMirror, ChangeSceneColor, GameEndCheck, ScaleFx };
};

class DelayActionManager : public BaseISingleton<DelayActionManager> {
 public:
  // {this, &Hud::hide}. What is due already runs at once.
  // Game time is counted in fixed steps. Both stand still while the game is paused, unless withoutGamePause asks real time to go on.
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

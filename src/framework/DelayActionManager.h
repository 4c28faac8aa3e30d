// Runs actions after a delay, in game time or real time. Actions with the same tag are cancelled together.
#pragma once
#include "framework/BaseISingleton.h"

struct DelayedActionType {  // the tags with names; any other number is a tag, too
  enum : int { None, SlowMo, Cinematic, CameraOwner, FixedMirror, BlackEffect, HitFixedMirror, ChangeSceneColor, GameEndCheck, ScaleFx };
};

class DelayActionManager : public BaseISingleton<DelayActionManager> {
 public:
  // action: {this, &Hud::hide}. Without a delay it runs at once.
  // Game time is counted in fixed steps. Both times stop while the game is paused; withoutGamePause lets real time go on.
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

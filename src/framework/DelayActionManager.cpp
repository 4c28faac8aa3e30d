/*
 * Runs actions after a delay from three lists: game time, real time, and real time that goes on
 * through a pause. The fixed step drives the first and the frame update the other two. Cancelling
 * only switches an entry off; the next pass over its list erases it.
 */
#include "framework/DelayActionManager.h"

#include "framework/TimeManager.h"

DESCRIBE("M.Common.DelayActionManager", DelayActionManager, void);

struct DelayActionManager::Delayed : Object {
  int type;
  Callback<> action;
  float delayedTime;
  bool on = true;
};

void DelayActionManager::DelayAction(int type, Callback<> action, float seconds, bool unscaledTime, bool withoutGamePause) {
  // Runs before the call returns and is never listed, so it can't be cancelled.
  if (seconds <= 0) return action();
  const Ref<Delayed> entry = make<Delayed>();
  entry->type = type;
  entry->action = std::move(action);
  entry->delayedTime = seconds;
  (!unscaledTime ? delayedActions : withoutGamePause ? delayedUnscaledActionsInGamePause : delayedUnscaledActions).push_back(entry);
}

// Runs the actions that are due, the latest added first. Actions that they add wait for the next pass.
void DelayActionManager::pass(Actions& actions, float seconds) {
  if (actions.empty()) return;
  // Works on a copy, because an action may add to the list, which would move its elements during
  // the loop.
  const Actions all = actions;
  for (size_t i = all.size(); i--;) {
    Delayed& entry = *all[i];
    // With steps of 0.02 s, a delay of 0.05 s runs in the third pass.
    if (!entry.on || (entry.delayedTime -= seconds) > 0) continue;
    // Switched off first, so that the entry is erased below even if its action fails.
    entry.on = false;
    guarded("delayed action", [&] { entry.action(); });
  }
  std::erase_if(actions, [](const auto& entry) { return !entry->on; });
}

void DelayActionManager::onFixed() {
  if (!TimeManager::GamePause()) pass(delayedActions, loop.fixedStep);
}
void DelayActionManager::onUpdate() {
  pass(delayedUnscaledActionsInGamePause, loop.realDelta);
  if (!TimeManager::GamePause()) pass(delayedUnscaledActions, loop.realDelta);
}

// Tag 0 also cancels the actions that were added without a tag.
void DelayActionManager::RemoveDelayAction(int type, bool unscaledTime) {
  for (const auto& entry : unscaledTime ? delayedUnscaledActions : delayedActions)
    if (entry->type == type) entry->on = false;
}

void DelayActionManager::remove(const Object* owner, Operation action) {
  for (Actions* actions : {&delayedActions, &delayedUnscaledActions, &delayedUnscaledActionsInGamePause})
    for (const auto& entry : *actions)
      if (entry->action.is(owner, action)) entry->on = false;
}

// Popups that wait for one another: awards, then the new level, what it unlocks, the new power, and the rest of the queue.
//   in a popup that nothing may disturb:          holdBack(*this);
//   where the player may have gained a level:     if (!CheckOldLvUp(goOn)) goOn();
#pragma once
#include "data/OpenFunc.h"
#include "engine/scene/scene.h"

// While one of these is shown, the tutorial, its hints, other announcements and taps on other players wait.
class PopupHold : public Component {
 public:
  static inline Event<bool> onChanged;  // true: the first was shown; false: the last was hidden
  static bool any() { return count > 0; }
  void onEnable() override;
  void onDisable() override;

 private:
  static inline int count = 0;
};
inline void holdBack(const Component& popup) { popup.object().getOrAdd<PopupHold>(); }

void afterAwards();  // call it as a popup of awards closes: announces a new level, or else runs the next in the queue

// Announces a new level, whose last popup runs the callback. False: there is none, and the callback doesn't run.
bool CheckOldLvUp(Callback<> lvUpCallBack = {}, bool isShowEff = true);
bool isLevelUpShown();

// Announces unlocked functions, a page each. False: there are none, and the callback doesn't run.
bool announceFunctions(const List<Base_openFunc>& rows, Callback<> then = {}, bool isShowPower = true);
List<Base_openFunc> functionsOpened(int oldLv, int mid = -1);  // by levels above oldLv, by this mission, and by stages since the last call
List<Base_openFunc> functionsOpenedQuietly(int oldLv);         // announced in advance, but without a page when they open
List<Base_openFunc> functionsToCome(size_t most);              // functions that are still locked, the lowest level first
extern Question<List<Base_openFunc>(int atLeast)> functionsNext;  // the next to be unlocked, as the town's trailer shows them

// For the popups of the chain.
struct LevelUpChain {
  static void finish(const std::string& lastView);  // runs the callback, and continues with the login's popups
  static inline Callback<> lvUpCallBack;
  static inline bool isShowPower = true;  // false: the popup about more power has to wait
  static inline Event<> onFinished;
  static inline Event<> onReported;  // the server knows that the level was announced
};

extern Question<int(int oldLv, int lv)> weakGuideOfRise;  // the hint for what these levels unlock; -1: none

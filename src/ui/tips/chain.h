// Popups that wait for one another: awards, then the new level, what it opens, the new power, and whoever else stands in the queue.
//   a popup that wants the player to itself:  holdBack(*this);
//   where his level may have risen:           if (!CheckOldLvUp(goOn)) goOn();
#pragma once
#include "data/OpenFunc.h"
#include "engine/scene/scene.h"

// As long as one of these is shown, the tutorial, its hints, the stick and taps on other players wait. They listen to onChanged.
class PopupHold : public Component {
 public:
  static inline Event<bool> onChanged;  // the first has come; the last has gone
  static bool any() { return count > 0; }
  void onEnable() override;
  void onDisable() override;

 private:
  static inline int count = 0;
};
inline void holdBack(const Component& popup) { popup.object().getOrAdd<PopupHold>(); }

void afterAwards();  // a popup of awards has gone: a new level comes first, else the next in the queue

// True: his level rose and its popups come; the last of them runs the callback. False: the caller goes on by himself.
bool CheckOldLvUp(Callback<> lvUpCallBack = {}, bool isShowEff = true);
bool isLevelUpShown();

// Pages of what has opened. False: there is nothing to tell, and the caller goes on by himself.
bool announceFunctions(const List<Base_openFunc>& rows, Callback<> then = {}, bool isShowPower = true);
List<Base_openFunc> functionsOpened(int oldLv, int mid = -1);     // by the levels since, by that mission, and by stages: those only once
List<Base_openFunc> functionsOpenedQuietly(int oldLv);            // foretold, but without a page that announces them
List<Base_openFunc> functionsToCome(size_t most);                 // whatever is still locked, the lowest level first
extern Question<List<Base_openFunc>(int atLeast)> functionsNext;  // by the next stages, levels and missions, as the trailer has them

// For the popups of the chain.
struct LevelUpChain {
  static void finish(const std::string& lastView);  // the login's greetings go on, and whoever waits
  static inline Callback<> lvUpCallBack;
  static inline bool isShowPower = true;  // a power popup that waits plays at the end
  static inline Event<> onFinished;
  static inline Event<> onReported;  // the server knows that the level was announced
};

extern Question<int(int oldLv, int lv)> weakGuideOfRise;  // prepares the hint for what opened between them; -1: none

// Ends a battle: immediately opens the result screen, reports to the server, and completes the screen with the reply.
#pragma once
#include "battle/results/FightEndVo.h"
#include "battle/results/reporting.h"
#include "battle/results/screen/FRBase.h"
#include "framework/BaseISingleton.h"

class FightEndManager : public BaseISingleton<FightEndManager> {
 public:
  using Win = std::optional<bool>;  // no value: the player gave up

  // Created when it is first needed, and destroyed with the battle, so that a late reply never reaches the next one.
  static Ref<FightEndManager> I() { return CreateInstance(false); }

  void FightEnd(Win win, bool passNextFight = false);  // does nothing once the fight is won or lost
  void AppearResult(Win win);
  void ViewResult(Win win);
  static void ViewResult(const Ref<FightEndVo>& vo, const Ref<SceneObject>& parent, bool isInit);
  static std::optional<ResultViews> GetViewResultUIName(FightResultWinType kind, const Ref<FightEndVo>& vo);
  static Ref<SceneObject> centerTrans();
  Routine FightNext();

  static bool LeavingIsRetreat();  // leaving counts as a defeat; not in the tutorial, nor in story stages, which keep a paid frenzy
  static void GiveUp();            // at logout, or when the game closes: sends the report without a result screen

  static FightReport Report(Win win);  // for the running fight
  void FightEndApi(Win win);
  void FightEndApiCommonCallback(const Json& reply);

  PlayerBefore before;
  static inline Ref<FRBase> frBase;  // the screen that waits for the final record
};

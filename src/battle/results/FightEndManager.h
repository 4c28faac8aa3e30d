// How a battle ends: its result screen opens at once, the server is told, and the reply completes the screen.
#pragma once
#include "battle/results/FightEndVo.h"
#include "battle/results/reporting.h"
#include "battle/results/screen/FRBase.h"
#include "framework/BaseISingleton.h"

class FightEndManager : public BaseISingleton<FightEndManager> {
 public:
  using Win = std::optional<bool>;  // no value: the player gave up

  // Made when it is first needed. It goes with the battle, so that a late reply never reaches the next one.
  static Ref<FightEndManager> I() { return CreateInstance(false); }

  void FightEnd(Win win, bool passNextFight = false);  // once
  void AppearResult(Win win);
  void ViewResult(Win win);
  static void ViewResult(const Ref<FightEndVo>& vo, const Ref<SceneObject>& parent, bool isInit);
  static std::optional<ResultViews> GetViewResultUIName(FightResultWinType kind, const Ref<FightEndVo>& vo);
  static Ref<SceneObject> centerTrans();
  Routine FightNext();

  static bool LeavingIsRetreat();  // in stages a defeat costs nothing, and a frenzy that he has paid for waits for the next try
  static void GiveUp();            // he logs out, or closes the game: the server hears at once what the result's page would tell it

  static FightReport Report(Win win);  // of the running kind of fight
  void FightEndApi(Win win);
  void FightEndApiCommonCallback(const Json& reply);

  PlayerBefore before;
  static inline Ref<FRBase> frBase;  // while it waits for the final record
};

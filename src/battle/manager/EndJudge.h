// Decides whether the fight is over. Each decisive death and the end of the time add a check. The checks run one by one, until one decides.
#pragma once
#include <optional>

#include "engine/core/ref.h"
#include "engine/scene/routine.h"

class BattleStageObject;
class InGameManager_Base;

struct EndCheck {
  EndCheck(Ref<BattleStageObject> bSObj, bool isPlayer, bool timeEnd, bool sceneDestroy)
      : bSObj(std::move(bSObj)), isPlayer(isPlayer), timeEnd(timeEnd), sceneDestroy(sceneDestroy) {}
  Ref<BattleStageObject> bSObj;  // the unit that has died; when the time is over, the player's hero
  bool isPlayer, timeEnd, sceneDestroy;
};

class EndJudge : public Object {
 public:
  using Win = std::optional<bool>;  // no value: the fight goes on
  void ask(InGameManager_Base& battle, EndCheck check);
  static Win byRule(const EndCheck& check, bool isTimeEnd);  // judges by the descriptor's fightEndType

 private:
  Routine askInTurn(Ref<InGameManager_Base> battle);
  std::vector<EndCheck> waitFightEndList;
  bool isInWaitFightEndCheck = false;
};

// Whether the fight is over is asked at deaths and when the time is up: one question after the other, until one decides it.
#pragma once
#include <optional>

#include "engine/core/ref.h"
#include "engine/scene/routine.h"

class BattleStageObject;
class InGameManager_Base;

struct EndCheck {
  EndCheck(Ref<BattleStageObject> bSObj, bool isPlayer, bool timeEnd, bool sceneDestroy)
      : bSObj(std::move(bSObj)), isPlayer(isPlayer), timeEnd(timeEnd), sceneDestroy(sceneDestroy) {}
  Ref<BattleStageObject> bSObj;  // whose death it is about
  bool isPlayer, timeEnd, sceneDestroy;
};

class EndJudge : public Object {
 public:
  using Win = std::optional<bool>;  // no value: it goes on
  void ask(InGameManager_Base& battle, EndCheck check);
  static Win byRule(const EndCheck& check, bool isTimeEnd);  // the descriptor's fightEndType

 private:
  Routine askInTurn(Ref<InGameManager_Base> battle);
  std::vector<EndCheck> waitFightEndList;
  bool isInWaitFightEndCheck = false;
};

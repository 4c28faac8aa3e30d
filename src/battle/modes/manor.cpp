// A component of the battle data for raids on a manor. It wakes the defenders once the fight runs.
#include "battle/hud/widgets.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/moves/FightHub.h"
#include "battle/objects/FightDataVo.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "battle/units/Character.h"
#include "data/fights/Base_ai.h"

namespace {
class BattleHomelandController : public Component {
 public:
  bool isRun = true, isInit = false, initResult = false;
  float interval = 0;  // `timeOut` in the row of the barracks. Nothing uses it yet

  void onUpdate() override {
    if (!isRun || !battleManager() || !FightHub::gameRunning || std::exchange(isInit, true)) return;
    initResult = initData();
    initEnemy();
    UpdateEnemy();
  }

 private:
  bool initData() {
    const Ref<FightStartHomeland> raid = GameInfo::kind().as<FightStartHomeland>();
    if (raid) interval = raid->interval;
    return bool(raid);
  }

  static void initEnemy() {
    for (const Ref<FightDataVo>& defender : GameInfo::theirs().crew) {
      if (!defender->aiData) defender->aiData = Base_ai::table.find(defender->base_property()->ai);
      if (!defender->aiData) (defender->aiData = make<Base_ai>())->name = "900";
    }
  }

  static void UpdateEnemy() {
    for (const Ref<Character>& defender : Characters(battleManager()->units.theirs.fighters)) {
      if (!defender || defender->IsDied) continue;
      defender->object().setActive(true);
      defender->ResetAI();
    }
  }
};
}  // namespace

DESCRIBE("M.Battle.BattleHomelandController", BattleHomelandController, void, isRun, isInit, initResult, interval);

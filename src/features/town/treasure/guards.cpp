/*
 * Turns a guarded chest into a battle. fightGuards finds the stage by the chest's fightid, takes
 * level, time and enemies from it, and adds the gulf's own texts and scenery. The chest's id goes
 * into both the fight and its FightEndBay, so that the end of the fight can name the chest.
 */
#include "features/town/treasure/guards.h"

#include "battle/results/FightEndBase.h"
#include "battle/results/panels/FEVictoryCommon.h"
#include "battle/results/screen/FRBtnCommon.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "data/activities/chests.h"
#include "data/stages/Port_copy.h"
#include "engine/core/log.h"
#include "features/town/map/ControllerScene.h"
#include "features/town/map/LocalRoleCreater.h"
#include "services/Language.h"
#include "shell/maps.h"

namespace town {
namespace {

class FightEndBay : public FightEndBase {
 public:
  // The names with "Bay" are those that the DESCRIBE lines below register, so change them
  // together.
  explicit FightEndBay(int chestID) : FightEndBase("Chest.endFight", {"FEVictoryBay", "FEFailureCommon", "FRBtnBay"}), chestID(chestID) {}

 private:
  // For chest 12 this gives {"id": 12}.
  Json ownKeys() const override { return {{"id", chestID}}; }
  int chestID;
};

class FEVictoryBay : public FEVictoryCommon {};

class FRBtnBay : public FRBtnCommon {
  Buttons ConfigBtn() override {
    return {{btnRight, GameInfo::outcome().hasAddWards ? ResultBtnState::GetDownNoAD : ResultBtnState::ToTown}};
  }
};

DESCRIBE("FEVictoryBay", FEVictoryBay, FEVictoryCommon);
DESCRIBE("FRBtnBay", FRBtnBay, FRBtnCommon);

}  // namespace

// The guards are the waves of the story stage that the chest names.
void fightGuards(const User_chest_common& chest) {
  const Ref<Base_copy> stage = Base_copy::table.find(chest.fightid);
  // Returns before anything has changed: no place is saved, and mapAfterFight stays as it was.
  if (!stage) return logError("no stage " + text(chest.fightid) + " guards a chest");
  const Ref<FightStartBay> fight = make<FightStartBay>();
  fight->chestID = chest.id;
  fight->name = say("Gulf/guards");
  fight->conditionInfo = fight->pauseTitle = say("Gulf/beatGuards");
  fight->battleBg = "war-coast";
  fight->battleScene = "battle_scene_foot";
  fight->battleData = "Data_Foot";  // in the gulf the player has no wagon
  fight->battleLv = stage->battleLv;
  fight->time = stage->passTime;
  fight->fightEndBase = make<FightEndBay>(chest.id);
  fight->LoadEnemyJsonData(stage->enemyData);
  fight->Init();
  LocalRoleCreater::SavePos(false);
  // The place and the map to return to are set before the battle scene is loaded.
  mapAfterFight = ControllerScene::gulf;
  GameInfo::LoadBattleScene(fight);
}

}  // namespace town

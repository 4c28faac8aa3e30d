// A plan of fights against the wagons of one enemy.
#include "battle/modes/ventures.h"
#include "battle/session/GameInfo.h"
#include "data/activities/Port_Activity.h"
#include "data/columns.h"
#include "data/fights/Base_fight.h"
#include "data/heroes/Port_Formation.h"
#include "data/heroes/User_pet.h"
#include "features/events/pieces.h"
#include "features/events/plans/ActivityPlanFight_VO.h"
#include "features/heroes/lineup/CarWithCrew.h"
#include "ui/blocks/needs.h"
#include "ui/views/openings.h"

namespace events {

using FightStage = ActivityPlanFight_CellVO;

// Builds the stages in three steps whose order matters: first the list itself, then the status of
// each from "gets", then markNext, which reads those statuses.
ActivityPlanFight_VO::ActivityPlanFight_VO(const Json& reply)
    : info(reply["basePlan4open"]["info"].text()), pic(reply["basePlan4open"]["pic"].text()) {
  const Json& open = reply["planFightOpen"];
  te = as<int64_t>(open["te"]);
  playerInfo = open["playerInfo"];
  int index = 0;
  for (const Json& stage : pieces(open["basePro"]["fight"])) AddCellVO(stage, index++);
  const std::string gets = open["gets"].text();
  // "gets" has no stage ids: its numbers belong to the stages by their place in listCellVo.
  for (size_t i = 0; i < listCellVo.size(); ++i) listCellVo[i]->status = numberOf(gets, int(i));
  markNext();
}

void ActivityPlanFight_VO::AddCellVO(const Json& stage, int index) {
  // A stage with the same fid and lv as a known one is filled into it and keeps its index, so that
  // it isn't listed twice.
  for (const Ref<FightStage>& known : listCellVo)
    if (known->fid == as<int>(stage["fid"]) && known->lv == as<int>(stage["lv"])) return void(fill(*known, stage));
  listCellVo.push_back(makeFrom<FightStage>(stage));
  listCellVo.back()->index = index;
}

// Turns the server's numbers into what can be fought now. Statuses 2, 2, 0, 0 become cleared,
// cleared, next, locked, and 0, 0, 0 become next, locked, locked. The loop stops at the first
// locked stage that follows a cleared one, so it opens at most one.
void ActivityPlanFight_VO::markNext() {
  if (listCellVo.empty()) return;
  // The first stage has none before it, so it can't be locked: any status but 0 counts as cleared.
  listCellVo[0]->status = listCellVo[0]->status ? FightStage::cleared : FightStage::next;
  for (size_t i = 1; i < listCellVo.size(); ++i)
    if (listCellVo[i - 1]->status == FightStage::cleared && listCellVo[i]->status == FightStage::locked)
      return void(listCellVo[i]->status = FightStage::next);
}

namespace {

// Builds the wagon to show from the enemy's data. The formation and heroes come from the first of
// "cars" if there are any, else from playerInfo itself. Level, skin and rides are read from
// playerInfo in both cases.
heroes::OpponentCar carOfFoe(const Json& playerInfo) {
  const Json& crew = playerInfo.has("cars") ? playerInfo["cars"][0] : playerInfo;
  heroes::OpponentCar car;
  car.user_formation = makeFrom<User_formation>(crew["user_formation"]);
  // A level or skin of 0 is raised to 1.
  car.lv = std::max(1, as<int>(playerInfo["lv"]));
  car.skin = std::max(1, as<int>(playerInfo["skin"]["sid"]));
  for (const Json& hero : crew["pets"].items()) {
    const auto pet = make<User_pet>();
    pet->pid = as<int>(hero["pid"]);
    pet->lv = as<int>(hero["lv"]);
    pet->pet_upgrade = as<int>(hero["pet_upgrade"]);
    car.listPets.add(pet);
  }
  for (const Json& ride : playerInfo["rides"].items()) {
    // Rides go into the same list as the heroes. Their data type tells them apart, and their id is
    // read from "rid".
    const auto idol = make<User_pet>(User_pet::DataType::Idol);
    idol->pid = as<int>(ride["rid"]);
    idol->lv = as<int>(ride["lv"]);
    car.listPets.add(idol);
  }
  return car;
}

class ActivityPlanFight_Cell : public Component {
 public:
  Ref<Text> txtNum, txtLV;
  Ref<CellItemList> cellitem;
  Ref<Button> btnFight;
  Ref<SceneObject> objComplete;
  Callback<> CB_Fight;

  void SetData(const FightStage& stage) {
    setText(txtNum, text(stage.index + 1));
    setText(txtLV, say("Events/level", stage.lv));
    cellitem->setData(stage.awards);
    cellitem->setGrey(stage.status == FightStage::cleared);
    show(objComplete, stage.status == FightStage::cleared);
    show(btnFight, stage.status != FightStage::cleared);
    // isNext is copied into the check, so the check doesn't hold on to the stage. The crew is
    // looked at only for the next stage: a locked one keeps its button, but says that the stage
    // before it must be won.
    needs(btnFight, this,
          [isNext = stage.status == FightStage::next](bool tell) { return (isNext || unmet(tell, "Stage/trialBefore")) && hasCrew(tell); });
  }
  void OnClickFight() { CB_Fight(); }
};

// The panel of the fights. Each SetData asks for the plan again, so the stages, the scroll
// position and the enemy's wagon are rebuilt from the new reply.
class ActivityPlanFight : public Component {
 public:
  Ref<PlanBanner> banner;
  Ref<SceneObject> tfomParent;
  Ref<TableView> tbView;

  void SetData(const Ref<Base_plan>& plan) {
    basePlan = plan;
    port<activities::Port_Activity>()->ToApiOpenTab(plan->id, {this, &ActivityPlanFight::UpDataUI});
  }

 private:
  void UpDataUI(const Json& reply) {
    // data ends with this method, but the callbacks of the rows hold their stages by Ref and keep
    // them alive.
    const ActivityPlanFight_VO data(reply);
    banner->set(basePlan->name, data.info, data.pic);
    banner->setEnd(data.te);
    showList<ActivityPlanFight_Cell>(tbView, data.listCellVo, [this](ActivityPlanFight_Cell& cell, const Ref<FightStage>& stage, int) {
      cell.SetData(*stage);
      cell.CB_Fight = {this, [this, stage] { ClickFight(*stage); }};
    });
    // Scrolls to the stage that can be fought. Once all are cleared there is none, and the list
    // stays where it is.
    const auto next = std::ranges::find(data.listCellVo, FightStage::next, [](const Ref<FightStage>& stage) { return stage->status; });
    if (next != data.listCellVo.end()) tbView->showItem(int(next - data.listCellVo.begin()));
    if (data.playerInfo.isObject()) heroes::CarWithCrew::in(tfomParent)->CreateEnemyTowerHaveHero(carOfFoe(data.playerInfo));
  }

  void ClickFight(const FightStage& stage) {
    const Ref<Base_fight> row = Base_fight::table.find(stage.fid);
    // Only the next stage can start a battle, and only if the fight table has a row for its fid.
    if (stage.status != FightStage::next || !row) return;
    // Goes with the battle as the way back: with the plan's id and mode, the hub opens in the same
    // mode and at the same plan.
    const auto back = make<ActivitYYOpenData>();
    back->OpenID = basePlan->id;
    back->activityOpenType = basePlan->mainBtnType;
    const auto fight = make<FightStartSiegeCarChallenge>(basePlan->id, stage.index, row, "ActivityYY", Any(back));
    fight->name = basePlan->name;
    GameInfo::LoadBattleScene(fight);
  }

  Ref<Base_plan> basePlan;
};

}  // namespace

// status and index aren't read from the stage's own data: ActivityPlanFight_VO sets them.
DESCRIBE("ActivityPlanFight_CellVO", ActivityPlanFight_CellVO, void, fid, lv, awards);
DESCRIBE("ActivityPlanFight_Cell", ActivityPlanFight_Cell, void, txtNum, txtLV, cellitem, btnFight, objComplete, OnClickFight);
DESCRIBE("zelq.ui.activityplan.pfight.ActivityPlanFight", ActivityPlanFight, void, banner, tfomParent, tbView, SetData);

}  // namespace events

// The player's wagon with its crew: its level, its life, and the upgrade to the next level.
#include "data/items/ItemPort.h"
#include "data/missions/Port_MissionTypeInfo.h"
#include "data/towers/Port_TowerBuild.h"
#include "features/car/gate.h"
#include "features/heroes/lineup/CarWithCrew.h"
#include "platform/KestruneSDK.h"
#include "platform/events.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/views/openings.h"

namespace {

// renew sets the button's conditions, draws the model at once and asks the server for the wagon;
// UpdateUI fills in the numbers when the answer arrives. A level-up repeats the drawing after a
// short delay.
class TowerPanelController : public UIViewController<> {
 public:
  Ref<SceneObject> parent, cont_hide, stxtlvMax;
  Ref<Text> txt_toplv, txt_nextLv, txt_nextopen, txt_nextopen3, txtNoLvUp, txtNoLvUpMission;
  Ref<StatLine> life, defence;
  Ref<CostLine> materials, txt_costmoney;
  Ref<Button> btnLvUp, btnformation;

  void onStart() override { port<Port_TowerBuild>()->onValueChangedSkin.add(this, &TowerPanelController::SetModel); }
  void renew() override;
  void OnClickLvUp();
  void OnClickOpenSelectT() { OpenUI("TowerDressPanel"); }
  void OnClickOpenExchange() { OpenUI("Exchange"); }
  void ClickFormationNew();

 private:
  void SetModel() { heroes::CarWithCrew::in(parent)->CreateTowerHaveHero(); }
  void UpdateUI();
  void showNextLevel(const User_tower_building& car, const Base_tower_building& next);
  void CB_ToApiLvUp();
  void DelayChangeValue() {
    SetModel();
    UpdateUI();
  }

  // Set by showNextLevel and read by the condition in renew. It starts as false, so the upgrade is
  // refused until the next level has been drawn once.
  bool isCandLvUp_Mission = false;
  double lvupTime = 0;
};

}  // namespace

DESCRIBE("zelq.ui.tower.TowerPanelController", TowerPanelController, ViewController, parent, txt_toplv, life, defence, cont_hide,
         txt_nextLv, txt_nextopen, txt_nextopen3, materials, txt_costmoney, txtNoLvUp, txtNoLvUpMission, stxtlvMax, btnLvUp, btnformation,
         OnClickLvUp, OnClickOpenSelectT, OnClickOpenExchange, ClickFormationNew);

void TowerPanelController::renew() {
  // The checks stop at the first failure: missions, then materials, then gold. A refused tap
  // therefore gives one reason, not three.
  needs(btnLvUp, this, [this](bool tell) {
    return (isCandLvUp_Mission || unmet(tell, txtNoLvUpMission->text)) && materials->canPay(tell) && txt_costmoney->canPay(tell);
  });
  api(this, "TowerBuilding.open", Json::members({}), [this] {
    teachNext("");
    UpdateUI();
  });
  SetModel();
}

void TowerPanelController::UpdateUI() {
  const Ref<User_tower_building> car = port<Port_TowerBuild>()->user_Tower_Building;
  const Ref<Base_tower_building> now = car ? car->BaseData() : nullptr;
  // Without a record, or a row for its level, the panel keeps what it shows.
  if (!now) return;
  const Ref<Base_tower_building> next = car->isMaxLv ? nullptr : Base_tower_building::ofLevel(car->lv + 1);
  setText(txt_toplv, say("Car/wagon") + " Lv" + text(car->lv));
  // With no next level, the current row stands in for it: a wagon going from 100 to 120 passes
  // both numbers, one that ends at 120 passes 120 twice.
  life->set(now->hp, (next ? next : now)->hp);
  defence->set(now->pDef, (next ? next : now)->pDef);
  show(cont_hide, bool(next));
  show(stxtlvMax, !next);
  // The stage limit is in the row of the current level. If the last story stage has cid 54 and
  // isn't passed yet, hasPassedStage compares with 53, so a limit of 54 keeps the button hidden.
  show(btnLvUp, next && hasPassedStage(now->upgrade_limit));
  if (next) showNextLevel(*car, *next);
  updateRed("root/towerbuild");
}

void TowerPanelController::showNextLevel(const User_tower_building& car, const Base_tower_building& next) {
  const Ref<Base_tower_building> now = car.BaseData();
  // Only the first two pieces have a text to go in; a third would not be shown.
  const std::vector<std::string> opens = splitAll(now->info, "<br>");
  setText(txt_nextLv, car.open_lv ? say("Car/atLevel", car.open_lv) : "");
  setText(txt_nextopen, opens.empty() ? "" : opens[0]);
  setText(txt_nextopen3, opens.size() > 1 ? opens[1] : "");
  setText(txtNoLvUp, hasPassedStage(now->upgrade_limit) ? "" : say("Car/passFirst", nameOfStage(now->upgrade_limit)));

  // Missions and materials are read from the next level's row, unlike the stage limit above, which
  // is in the current one.
  isCandLvUp_Mission = Port_MissionTypeInfo::IsCompleteAll_Str(next.lvUpLimit);
  setText(txtNoLvUpMission, isCandLvUp_Mission ? "" : Port_MissionTypeInfo::GetInfo_Str(next.lvUpLimit, "\n"));

  std::vector<std::string> costs = split(next.cost);
  // Gold has its own line, filled from car.cost_gold. Left in here, it would be shown and checked
  // twice.
  std::erase_if(costs, [](const std::string& entry) { return entry.starts_with("gold"); });
  materials->set(join(costs));
  txt_costmoney->set(car.cost_gold);
}

void TowerPanelController::OnClickLvUp() {
  // tooFast applies only during the teaching. Otherwise it is holdUntilAnswered that keeps a
  // second request from being sent.
  if (isTeach() && tooFast(lvupTime, 10)) return;
  api(this, "TowerBuilding.lvup", Json::members({}), &TowerPanelController::CB_ToApiLvUp);
  holdUntilAnswered(btnLvUp);
}

void TowerPanelController::CB_ToApiLvUp() {
  playKeySound("AwardCell");
  burst(parent->box);
  teachNext("");
  // The burst starts over the old wagon; the new model and numbers follow after the delay.
  after(0.3, &TowerPanelController::DelayChangeValue);
  if (const Ref<KestruneSDK> kit = KestruneSDK::Instance()) kit->adjust(AdjustLvup());
}

void TowerPanelController::ClickFormationNew() {
  const auto opening = make<FormationNewOpenVO>();
  opening->isShowBtn2Tower = true;
  OpenUI("FormationNew", {.data = Any(opening)});
  teachNext("");
}

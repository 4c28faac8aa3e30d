// The climbing tower's page: the five floors around the player, and the crew with its wounds.
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "features/stages/trials/hub.h"
#include "features/towers/climb/Port_Tower.h"
#include "features/towers/climb/tips.h"
#include "features/towers/climb/widgets.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/blocks.h"
#include "ui/blocks/needs.h"
#include "ui/blocks/ranks.h"
#include "ui/popups/RankingCompetitionTip.h"
#include "ui/screens.h"

namespace {

// Needs the player's record. TowerController::UpdateUI returns early without one, so no cell is
// filled before it is there.
int layersCleared() { return port<Port_Tower>()->GetMainTower()->layer; }

class TowerCell : public UIDataController<Base_copyActivityTower> {
 public:
  Ref<Text> txt_layer, txt_rfight;
  Ref<CellItemList> cellItemList;
  Ref<SceneObject> obj_award, obj_nextSelect, obj_nonpass, obj_pass;

  void UpdateUI() override;
  // Shows the prize of intervalAward without giving it. UpdateUI leaves the button for this on
  // guardian floors only.
  void OnClickBtnAward() {
    const auto box = make<RankingCompetitionTipVo>();
    box->name = say("Tower/floorPrize");
    box->award = Data()->intervalAward;
    tip()->ShowPreviewLook(Any(box));
  }
};

class TowerPetHPCell : public UIDataController<User_pet> {
 public:
  Ref<CommonCell> cell;
  Ref<Slider> slider;

  void UpdateUI() override {
    cell->Data(make<CommonCellData>(Any(Data())));
    cell->setGrey(Data()->blood <= 0);
    SetBlood(slider, Data()->blood);
  }
};

// Each time the page is shown it sends "Tower.Open"; the reply brings the times and the
// neighbours, redraws everything and starts a clock of one second. When the day's reset has
// passed, that clock sends "Tower.Reset", whose reply takes the same path. Floors and crew are
// read from the ports at each redraw, and the page itself keeps only the neighbours and the
// refresh.
class TowerController : public UIViewController<> {
 public:
  Ref<Text> txt_layer, txt_time, txt_fight, txt_ranking, txt_sweep;
  Ref<TableView> listCells;
  Ref<TowerPetHPCell> formationConts;
  Ref<TowerLayerView> strip;
  Ref<TowerProgress> progress;
  Ref<Button> btn_sweep, btnFight;

  void onStart() override;
  void renew() override { ask("Tower.Open"); }
  // Stops the clock, so that a hidden page sends no more requests. The reply to the next
  // "Tower.Open" starts it again.
  void OnBeforeHide() override { cancel(&TowerController::UpdateTime); }
  void OnClickOpenRank() { OpenUI("TowerRankList"); }
  void OnClickCamp() { OpenUI("TowerFormation"); }
  void OnClickOneKeySweep();
  void OnClickFight();
  void OnClickHelp();

 private:
  void ask(const char* request);
  void UpdateUI();
  void SetLayer();
  void UpdateFormation();
  void UpdateTime();
  void ToApiSweep();
  Ref<TowerCellLayerVO> plateOf(int layer) const;
  Json neighbours;  // other climbers on the shown floors
  TimedRefresh refresh;
};

}  // namespace

DESCRIBE("zelq.ui.tower.TowerCell", TowerCell, UIDataController<Base_copyActivityTower>, txt_layer, txt_rfight, cellItemList, obj_award,
         obj_nextSelect, obj_nonpass, obj_pass, OnClickBtnAward);
DESCRIBE("zelq.ui.tower.TowerPetHPCell", TowerPetHPCell, UIDataController<User_pet>, cell, slider);
DESCRIBE("zelq.ui.tower.TowerController", TowerController, ViewController, txt_layer, txt_time, txt_fight, txt_ranking, txt_sweep,
         listCells, strip, progress, formationConts, btn_sweep, btnFight, OnClickOpenRank, OnClickCamp, OnClickOneKeySweep, OnClickFight,
         OnClickHelp);

void TowerCell::UpdateUI() {
  // With 7 floors cleared, next is 8: floors up to 7 show as passed, 8 is selected, and those from
  // 9 on are not passed yet.
  const int layer = Data()->layer, next = layersCleared() + 1;
  setText(txt_layer, say("Tower/floor", layer));
  setText(txt_rfight, layer == next ? say("Tower/advisedPower", shortNumber(Data()->fightAdvice)) : Data()->bossName);
  cellItemList->isShowNum = false;
  cellItemList->setData(Data()->awardShow);
  show(obj_award, Data()->isBoss);
  show(obj_pass, layer < next);
  show(obj_nonpass, layer > next);
  // Once the top floor is cleared, next lies above the table. The limit then leaves the selection
  // on the top floor, which is marked as passed as well.
  show(obj_nextSelect, layer == std::min(next, Port_Tower::BaseMaxTower()->layer));
}

// True without a crew, too: the fight button then opens the camp.
static bool isCrewStanding(bool tell) {
  const List<User_pet> crew = port<PetPort>()->GetUserPetsInPosition(FormationType::TOWER);
  for (const Ref<User_pet> hero : crew)
    if (hero->blood > 0) return true;
  return crew.empty() || unmet(tell, "Tower/allFallen");
}

void TowerController::onStart() {
  needs(btnFight, this, isCrewStanding);
  story::backLeadsToHub(*this);
  // Heroes can change while the page is open, and then only the crew and its power are drawn
  // again, without a request.
  port<PetPort>()->onValueChanged.add(this, &TowerController::UpdateFormation);
}

void TowerController::ask(const char* request) {
  api(this, request, Json::members({}), [this](const Json& reply) {
    // The times go into the port before UpdateUI, which reads awardTime from there for the
    // countdown.
    port<Port_Tower>()->LoadTime(reply);
    neighbours = reply["neighbours"];
    UpdateUI();
    // The reply to "Tower.Reset" comes while the clock is running. Without this, each reset would
    // add another clock.
    cancel(&TowerController::UpdateTime);
    every(1, &TowerController::UpdateTime, 1, Clock::real);
  });
}

void TowerController::UpdateTime() {
  // Waits until 5 seconds after the reset. If the reply brings no later time, TimedRefresh lets
  // the next request through after a minute.
  if (refresh.isDue(port<Port_Tower>()->dayreset, 5)) ask("Tower.Reset");
}

void TowerController::UpdateUI() {
  constexpr int sweepTimes = 1;
  const Ref<User_tower> mine = port<Port_Tower>()->GetMainTower();
  if (!mine) return;
  const int target = Port_Tower::sweepTarget(mine->layer);
  SetLayer();
  UpdateFormation();
  // An unknown time is -1 and counts as 0 here.
  countdown(txt_time, std::max(port<Port_Tower>()->awardTime, 0), renewsPage, prizesIn);
  setText(txt_ranking, rankInWords(mine->rank));
  setText(txt_sweep, target ? say("Tower/sweepUpTo", target, mine->num, sweepTimes) : say("Tower/guardianFirst"));
  // OnClickOneKeySweep tests the same two conditions and tells the player which one fails, so keep
  // them alike.
  setGrey(btn_sweep, !target || mine->num < 1);
  show(btnFight, port<Port_Tower>()->HasNextLayer());
}

void TowerController::SetLayer() {
  constexpr int block = 5;
  // Finds the block of five that holds the current floor. With 7 cleared, current is 8 and below
  // is 7 / 5 * 5 = 5, so floors 10 down to 6 are shown. Floor 10 is still in that block, as 9 / 5
  // * 5 is 5 too; floor 11 begins the next.
  const int current = std::min(layersCleared() + 1, Port_Tower::BaseMaxTower()->layer), below = (current - 1) / block * block;
  std::vector<Ref<Base_copyActivityTower>> rows;
  // The highest floor comes first, as in a tower. Floors without a row are left out, so a last
  // block can be shorter.
  for (int layer = below + block; layer > below; --layer)
    if (const Ref<Base_copyActivityTower> row = Port_Tower::layerRow(layer)) rows.push_back(row);
  showList<TowerCell>(listCells, rows);
  std::vector<Ref<TowerCellLayerVO>> plates;
  // Made from the rows and not from the neighbours, so that the strip has one plate for each floor
  // in the list, in the same order.
  for (const Ref<Base_copyActivityTower>& row : rows) plates.push_back(plateOf(row->layer));
  strip->setData(plates);
  progress->layerMax = Port_Tower::BaseMaxTower()->layer;
  progress->CurLayer(current);
  setText(txt_layer, say("Tower/floor", current));
}

// Takes the first climber who is on this floor. An empty floor gets a plate with nothing but its
// number.
Ref<TowerCellLayerVO> TowerController::plateOf(int layer) const {
  for (const Json& climber : pieces(neighbours))
    if (climber["layer"] == layer) return makeFrom<TowerCellLayerVO>(climber);
  return makeFrom<TowerCellLayerVO>(Json{{"layer", layer}});
}

void TowerController::UpdateFormation() {
  showCopies(formationConts, port<PetPort>()->GetUserPetsInPosition(FormationType::TOWER));
  setText(txt_fight, say("Tower/power", shortNumber(User_pet::UserFightPowerTower())));
}

void TowerController::OnClickFight() {
  // isCrewStanding lets the button through without a crew, so this case has to be caught before a
  // battle is asked for.
  if (port<PetPort>()->GetUserPetsInPosition(FormationType::TOWER).empty()) return OnClickCamp();
  port<Port_Tower>()->OnFight();
}

void TowerController::OnClickOneKeySweep() {
  const Ref<User_tower> mine = port<Port_Tower>()->GetMainTower();
  // Without a record the target is 0, which ends in the same message as having no finished part.
  // The test of mine->num below can therefore rely on a record.
  const int target = mine ? Port_Tower::sweepTarget(mine->layer) : 0;
  if (!target) return tip()->ViewSys(say("Tower/nothingToSweep"));
  if (mine->num < 1) return tip()->ViewSys(say("Tower/noSweeps"));
  tip()->ViewAnswer(say("Tower/askSpoils", target), {this, &TowerController::ToApiSweep});
}

// Runs only after the player has agreed. The page is redrawn even if the reply has no "boxaward";
// the spoils are then just not shown.
void TowerController::ToApiSweep() {
  api(this, "Tower.Raids", Json::members({}), [this](const Json& reply) {
    UpdateUI();
    if (reply.has("boxaward")) tip()->ViewAwardList(reply["boxaward"].text());
  });
}

void TowerController::OnClickHelp() {
  const auto info = make<TipTowerInfoVo>();
  // Lists only the floors that have a prize of their own, in the order of the table.
  for (const Ref<Base_copyActivityTower> row : Base_copyActivityTower::table.all())
    if (!row->intervalAward.empty()) info->listAward.push_back(make<AwardListCellVo>(*row));
  openTowerInfo(37, info);
}

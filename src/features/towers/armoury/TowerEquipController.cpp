// The armoury's page: first the choice of a tower, then its areas and floors.
#include "data/fights/Base_enemy.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "data/player/VipPort.h"
#include "features/heroes/lineup/CarWithCrew.h"
#include "features/stages/trials/attempts.h"
#include "features/stages/trials/hub.h"
#include "features/towers/armoury/Port_towerEquip.h"
#include "features/towers/armoury/UICenterOnChild.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/blocks.h"
#include "ui/cells/holders.h"
#include "ui/func/GameConstData.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/views/openings.h"

namespace {

Ref<Port_towerEquip> armoury() { return port<Port_towerEquip>(); }
// While a tower isn't finished, layers is the floor still to be fought: 8 means that 7 are won,
// and 1 means none. Once ispass is set, layers is itself won, so 8 means 8.
int layersWon(const User_equip_tower& tower) { return tower.ispass ? tower.layers : tower.layers - 1; }

std::string areaName(int area) {
  const Ref<Base_equiptower_area> row = Base_equiptower_area::table.first("area=?", {area});
  return row ? row->name : "";
}

// A floor's number, in the narrow list.
class TowerEquipLayerCell : public UIDataController<Base_equip_tower> {
 public:
  Ref<Text> txt_layer;
  Ref<SceneObject> objMilestone;

  void UpdateUI() override {
    setText(txt_layer, text(Data()->layers));
    show(objMilestone, !Data()->extra_award.empty());
  }
};

// A floor in the wide list: won, current, or locked.
class TowerEquipLayerBigCell : public UIDataController<Base_equip_tower> {
 public:
  Ref<Text> txt_layer;
  Ref<Image> storey;
  Ref<CommonCell> commonCell;
  Ref<SceneObject> objWon, goLock, objShown;
  Callback<> pressed;

  void UpdateUI() override;
  void OnClick() { pressed(); }
};

// What one place of the line-up shows. pos counts from 1, as IsCurFormationPosition expects.
struct TowerEquipFormationCellVo {
  Ref<User_pet> hero;  // null: the place is empty
  int pos = -1;
};

// A place of the line-up.
class TowerEquipFormationCell : public UIDataController<TowerEquipFormationCellVo> {
 public:
  Ref<CommonCell> cell;

  void UpdateUI() override {
    // A hero is shown without asking whether the place is open; the lock is only for empty places.
    if (Data().hero) return cell->Data(make<CommonCellData>(Any(Data().hero)));
    cell->setNormal();
    if (!armoury()->IsCurFormationPosition(Data().pos)) cell->object().get<Cell>()->state = Cell::locked;
  }
};

// The page has two states, and GetSelectedTower decides between them: without a tower it shows the
// choice, with one the floors. Entering and leaving go through switchTower, whose reply redraws
// the page with UpdateUI. Inside a tower, dataList holds its floors from the top down, and
// "chosen" is a row in it. Tabs, presses on a floor and scrolling all end in choose, and OnChosen
// then fills in the details, so that the two lists, the tabs and the texts agree.
class TowerEquipController : public DataListController<TowerEquipLayerCell> {
 public:
  Ref<SceneObject> towerSelect, obj_info, obj_heroModel, obj_equipTowerShop;
  std::vector<Ref<Text>> txtReached;
  Ref<Text> txt_leastTime, txt_area, txt_info, txtEnemyFight, txt_equiptowerShopTime, txtLockToFight;
  Ref<Text> txt_careerhurt;
  Ref<Image> img_career, otherCareer;
  Ref<UICenterOnChild> tableViewBig;
  Ref<TowerEquipFormationCell> places;
  Ref<Tabs> towerArea;
  Ref<CellItemList> cellList;
  Ref<CellEmenyList> enemies;
  std::vector<Ref<Button>> enter;
  Ref<Button> btnAddNum, btnExit, btnSweep, btnLockToFight, btnFight;

  void onStart() override;
  void renew() override;
  void OnChosen(const Ref<Base_equip_tower>& layer) override;
  void OnClickSelectEnter(int career);
  void OnClickAddNum();
  void OnClickArea(int index);
  void OnClick_LockToFight() { showLayer(armoury()->currentRow()); }
  bool hasEntry(bool tell);
  bool ready(bool tell) const;
  bool maySweep(bool tell) const;
  void OnClickFight();
  void OnClickExit();
  void OnClickSweep();
  void OnClickOpenShop() { OpenUI("TowerEquipShop", {.parent = container(Layer::Top), .isAdd = true}); }
  void OnOpenShop() { OpenUI("ExchangeTab", {.data = Any(make<ExchangeOpenVO>("equiptower", true))}); }
  void OnClickSetFormation() { OpenUI("FormationNew", {.data = Any(make<FormationNewOpenVO>())}); }

 private:
  void UpdateUI();
  void showChoice();
  void showTower(const User_equip_tower& tower);
  void showLayer(const Ref<Base_equip_tower>& layer);
  void showCareers(int career);
  void showLineUp(const User_equip_tower& tower);
  void UpdateUIBigTowerList();
  // Starts the narrow list three rows above the given one, so that some higher floors stay in
  // view. Row 18 starts it at 15; rows 0 to 3 start it at 0.
  void MoveToTableView(int row) { Reload(std::max(row - 3, 0)); }
  void UpdateUIShop();
  void switchTower(int career, bool open);
  Ref<Base_equip_tower> sweptFrom() const;
  void sweep();
  // The large_layer of the shown floor, counted from 1, whereas the tabs count from 0. The sweep
  // uses it too.
  int _curSelectArea = 1;
};

}  // namespace

DESCRIBE("zelq.ui.towerequip.TowerEquipLayerCell", TowerEquipLayerCell, UIDataController<Base_equip_tower>, txt_layer, objMilestone);
DESCRIBE("zelq.ui.towerequip.TowerEquipLayerBigCell", TowerEquipLayerBigCell, UIDataController<Base_equip_tower>, txt_layer, storey,
         commonCell, objWon, goLock, objShown, OnClick);
DESCRIBE("zelq.ui.towerequip.TowerEquipFormationCell", TowerEquipFormationCell, UIDataController<TowerEquipFormationCellVo>, cell);
DESCRIBE("zelq.ui.towerequip.TowerEquipController", TowerEquipController, DataListController<TowerEquipLayerCell>, towerSelect, obj_info,
         obj_heroModel, obj_equipTowerShop, txtReached, enter, txt_leastTime, txt_area, txt_info, txtEnemyFight, txt_equiptowerShopTime,
         txtLockToFight, txt_careerhurt, img_career, otherCareer, tableViewBig, places, towerArea, cellList, enemies, btnAddNum, btnExit,
         btnSweep, btnLockToFight, btnFight, OnClickSelectEnter, OnClickAddNum, OnClickArea, OnClick_LockToFight, OnClickFight, OnClickExit,
         OnClickSweep, OnClickOpenShop, OnOpenShop, OnClickSetFormation);

void TowerEquipLayerBigCell::UpdateUI() {
  const Ref<User_equip_tower> tower = armoury()->GetSelectedTower();
  if (!tower) return;
  const bool isOwn = Data()->layers == tower->layers, isLocked = Data()->layers > tower->layers;
  setText(txt_layer, say("Tower/floor", Data()->layers));
  setPicture(storey, "icon/armoury/" + text(tower->type));
  setGrey(storey, isLocked);
  // Uses layersWon rather than isLocked or isOwn, because the last floor of a finished tower is
  // both the player's own and won.
  show(objWon, Data()->layers <= layersWon(*tower));
  show(goLock, isLocked);
  show(commonCell, isOwn);
  if (isOwn) commonCell->Data(make<CommonCellData>(Any(port<PetPort>()->GetRoleMain())));
  commonCell->onPointerClick = {this, &TowerEquipLayerBigCell::OnClick};
}

void TowerEquipController::onStart() {
  // Both callbacks make the narrow list follow the wide one, but only this one chooses the row.
  // Floors that are merely passed don't refill the details.
  tableViewBig->cbMoveVo = {this, [this](int row) { MoveToTableView(row), choose(row); }};
  tableViewBig->onPassing = {this, &TowerEquipController::MoveToTableView};
}

void TowerEquipController::renew() {
  // These conditions guard the buttons. Each takes "tell", which says whether to give the player
  // the reason for a refusal or only to answer.
  needs(btnFight, this, &TowerEquipController::ready);
  needs(btnSweep, this, &TowerEquipController::maySweep);
  for (const Ref<Button>& button : enter) needs(button, this, &TowerEquipController::hasEntry);
  Ref<TowerEquipOpenVo> opening;
  // Without opening data, or with another openType, the page counts as opened by hand and the
  // offer doesn't open by itself.
  const bool afterBattle = take(GetPinelineData(), opening) && opening && opening->openType == 1;
  story::backLeadsToHub(*this);
  // The page is drawn in the reply, when the server has had its chance to renew the records. The
  // offer is tested there too: needOpen alone isn't enough, as the offer may have run out or been
  // bought up during the battle.
  api(this, "EquipTower.init", Json::members({}), [this, afterBattle] {
    UpdateUI();
    if (afterBattle && armoury()->needOpen && armoury()->IsTowerEquipShopOpen()) OnClickOpenShop();
  });
  // renew can run again on the same page, so the old timer is cancelled before a new one is set.
  cancel(&TowerEquipController::UpdateUIShop);
  every(1, &TowerEquipController::UpdateUIShop, 0, Clock::real);
}

void TowerEquipController::UpdateUIShop() {
  show(obj_equipTowerShop, armoury()->IsTowerEquipShopOpen());
  countdown(txt_equiptowerShopTime, armoury()->shopCloses(), renewsPage);
}

void TowerEquipController::UpdateUI() {
  const Ref<User_equip_tower> tower = armoury()->GetSelectedTower();
  show(towerSelect, !tower);
  show(obj_info, bool(tower));
  show(txt_leastTime, !tower);
  show(btnAddNum, !tower);
  for (const Ref<Button>& button : {btnExit, btnSweep, btnLockToFight, btnFight}) show(button, bool(tower));
  if (tower) showTower(*tower);
  else showChoice();
}

// --- the choice of a tower

void TowerEquipController::showChoice() {
  setText(txt_leastTime, say("Tower/entries", armoury()->userEquipTowerNum->num, VipPort::GetCurrLvBase()->equip_tower));
  // Text i belongs to tower type i + 1. A tower without a record keeps the text it has.
  for (size_t i = 0; i < txtReached.size(); ++i)
    if (const Ref<User_equip_tower> tower = armoury()->GetUserEquipTowerData(int(i) + 1))
      setText(txtReached[i], say("Tower/floor", tower->layers));
}

// Without an entry, a press offers to buy more.
bool TowerEquipController::hasEntry(bool tell) {
  const bool has = armoury()->userEquipTowerNum->num > 0;
  // The answer stays false after the offer opens, so this press doesn't go on to enter a tower.
  if (!has && tell) OnClickAddNum();
  return has;
}

void TowerEquipController::OnClickSelectEnter(int career) { switchTower(career, true); }

void TowerEquipController::OnClickAddNum() {
  const User_equip_tower_num& entries = *armoury()->userEquipTowerNum;
  story::offerAttempts({.costType = 12,
                        .bought = [] { return armoury()->userEquipTowerNum->buy_num; },
                        .hasAttempts = entries.num > 0,
                        .onSuccess = {this, &TowerEquipController::UpdateUI},
                        .title = "Purse/moreEntries"});
}

// Serves both ways: open is sent as 1 to enter the tower and as 0 to leave it. Only entering moves
// on the "EnterCareer" step.
void TowerEquipController::switchTower(int career, bool open) {
  api(this, "EquipTower.switchTower", {{"type", career}, {"open", int(open)}}, [this, open] {
    UpdateUI();
    if (open) weakNext("EnterCareer");
  });
}

void TowerEquipController::OnClickExit() {
  const Ref<User_equip_tower> tower = armoury()->GetSelectedTower();
  if (tower)
    tip()->ViewAnswer(say(tower->dare_num > 0 && layersWon(*tower) ? "Tower/askLeaveUnswept" : "Tower/askLeave"),
                      {this, [this, tower] { switchTower(tower->type, false); }});
}

// --- inside a tower

void TowerEquipController::showTower(const User_equip_tower& tower) {
  SetList(Base_equip_tower::table.all(), [&](const Base_equip_tower& row) { return row.type == tower.type; });
  if (dataList.empty()) return;
  // The highest floor comes first. The loop below relies on this: the front row has the last area,
  // so a large_layer of 4 there gives tabs for areas 1 to 4. The sort must also come before any
  // choice of a row, because "chosen" is an index into this order.
  std::ranges::sort(dataList, std::greater(), [](const Ref<Base_equip_tower>& row) { return row->layers; });
  std::vector<std::string> areas;
  for (int area = 1; area <= dataList.front()->large_layer; ++area) areas.push_back(areaName(area));
  if (areas != towerArea->names) towerArea->setNames(areas);
  setText(txt_info, say(TextId(40519 + tower.type)));
  showCareers(tower.type);
  showLineUp(tower);
  Reload();
  if (Asking::isUnseen() && chosen >= 0) choose(chosen);  // the floor that the player looks at stays
  else OnClick_LockToFight();
}

void TowerEquipController::showCareers(int career) {
  // Leaves the two careers that aren't the tower's own. For career 2 these are 1 and 3, with
  // pictures 0 and 2, because pictures count from 0.
  std::vector<int> others{1, 2, 3};
  std::erase(others, career);
  setText(txt_careerhurt, say("Tower/noBonusFor"));
  showCopies(otherCareer, others,
             [](Image& sign, int other, int) { setPicture(Ref<Image>(&sign), GameConstData::picture("cardCareer", other - 1)); });
  setPicture(img_career, GameConstData::picture("cardCareer", career - 1));
}

void TowerEquipController::showLineUp(const User_equip_tower& tower) {
  const std::vector<int> crew = listOf<int>(PetPort::GetFormationValue(tower.GetFormationType()));
  std::vector<TowerEquipFormationCellVo> lineUp;
  // There are three places whatever the length of the saved line-up; missing entries become empty
  // places with positions up to 3.
  for (size_t i = 0; i < 3; ++i) lineUp.push_back({i < crew.size() ? port<PetPort>()->GetUserPetPID(crew[i]) : nullptr, int(i) + 1});
  for (const Ref<TowerEquipFormationCell>& place : showCopies(places, lineUp))
    place->cell->onPointerClick = {this, &TowerEquipController::OnClickSetFormation};
  heroes::CarWithCrew::in(obj_heroModel)->CreateTowerHaveHero();
}

void TowerEquipController::UpdateUIBigTowerList() {
  showList<TowerEquipLayerBigCell>(tableViewBig, dataList,
                                   [this](TowerEquipLayerBigCell& cell, const Ref<Base_equip_tower>& layer, int row) {
                                     // Set before the data, and bound to the floor rather than to
                                     // its row, so that showLayer looks up the row when the cell
                                     // is pressed.
                                     cell.pressed = {this, [this, layer] { showLayer(layer); }};
                                     cell.Data(layer);
                                     show(cell.objShown, row == chosen);
                                   });
  // Centring waits until the list is at rest, so it doesn't pull against a movement that is still
  // going on.
  if (tableViewBig->IsMoveOver()) tableViewBig->centre(chosen);
}

// Turns a floor into its row. In a tower of 30 floors, floor 30 is row 0 and floor 12 is row 18;
// the narrow list then starts at row 15.
void TowerEquipController::showLayer(const Ref<Base_equip_tower>& layer) {
  const int index = int(std::ranges::find(dataList, layer) - dataList.begin());
  MoveToTableView(index);
  choose(index);
}

// Shows the player's current floor if it is in this area, else the area's lowest.
void TowerEquipController::OnClickArea(int index) {
  const Ref<Base_equip_tower> current = armoury()->currentRow();
  // Tab index 0 is area 1. A press on the area already shown does nothing, so the chosen floor
  // isn't lost.
  if (!current || index + 1 == _curSelectArea) return;
  if (index + 1 == current->large_layer) return showLayer(current);
  showLayer(Base_equip_tower::table.first(
      [&](const Base_equip_tower& row) { return row.type == current->type && row.large_layer == index + 1; }));
}

void TowerEquipController::OnChosen(const Ref<Base_equip_tower>& layer) {
  const Ref<User_equip_tower> tower = armoury()->GetSelectedTower();
  if (!layer || !tower) return;
  const bool isCurrent = layer->layers == tower->layers;
  // Set before the tab is moved: if the tabs report that change, OnClickArea finds the area
  // already current and stops.
  _curSelectArea = layer->large_layer;
  towerArea->set(_curSelectArea - 1);
  setText(txt_area, areaName(_curSelectArea) + "-" + text(layer->layers));
  cellList->setData(layer->awards_show);
  UpdateUIBigTowerList();

  std::vector<Ref<Base_enemy>> guards;
  // Guards are listed for the current floor only; for other floors the list is cleared.
  for (const int id : listOf<int>(isCurrent ? layer->eid : "")) guards.push_back(Base_enemy::table.find(id));
  enemies->SetData(guards);
  // Won is tested before current, because the top floor of a finished tower is both. With layers 8
  // and ispass set, floor 8 reads as won; without ispass it shows the advised power, and floor 9
  // asks for the floors below.
  if (layer->layers <= layersWon(*tower)) setText(txtEnemyFight, say("Tower/won"));
  else setText(txtEnemyFight, isCurrent ? say("Tower/advisedPower", shortNumber(layer->fight_advice)) : say("Tower/winBelow"));
  setText(txtLockToFight, say("Tower/toFloor", tower->layers));
  show(btnLockToFight, !isCurrent);
  show(btnFight, isCurrent);
}

// The checks run in order and stop at the first failure, so the player gets one reason at a time:
// tower finished, no hero in the line-up, level too low.
bool TowerEquipController::ready(bool tell) const {
  const Ref<Base_equip_tower> layer = armoury()->currentRow();
  if (!layer || !armoury()->HasNextLayer()) return unmet(tell, "Tower/cleared");
  if (port<PetPort>()->GetUserPetsInPosition(layer->GetFormationType()).empty()) return unmet(tell, "Lineup/heroFirst");
  return loadedPlayer()->lv >= layer->open_lv || unmet(tell, say("Open/atLevel", layer->open_lv));
}

void TowerEquipController::OnClickFight() {
  // The fight is for the player's current floor, not the chosen one. OnChosen shows the button
  // only where the two are the same.
  const Ref<Base_equip_tower> layer = armoury()->currentRow();
  if (!layer) return;
  armoury()->OnEnterFight(layer);
}

// The first floor of the shown area; null: it isn't won yet.
Ref<Base_equip_tower> TowerEquipController::sweptFrom() const {
  // A tower must be selected before this is called, as the search reads its type. It is enough to
  // look for the area's row with passIndex 1: floors are won from below, so if that one isn't won,
  // none in the area is.
  const Ref<User_equip_tower> tower = armoury()->GetSelectedTower();
  return Base_equip_tower::table.first([&](const Base_equip_tower& row) {
    return row.type == tower->type && row.large_layer == _curSelectArea && row.passIndex == 1 && row.layers <= layersWon(*tower);
  });
}

// Each entry allows one sweep.
bool TowerEquipController::maySweep(bool tell) const {
  const Ref<User_equip_tower> tower = armoury()->GetSelectedTower();
  // The order matters: without a tower the answer is a silent false, and sweptFrom is reached only
  // when there is one.
  return tower && (tower->dare_num > 0 || unmet(tell, "Tower/swept")) && (sweptFrom() || unmet(tell, "Tower/noFloorWon"));
}

void TowerEquipController::OnClickSweep() {
  const Ref<User_equip_tower> tower = armoury()->GetSelectedTower();
  // Relies on maySweep having passed, which ensures both a tower and a first floor.
  const int first = sweptFrom()->layers;
  int last = first;
  // Finds the highest won floor of the area. If the area has floors 11 to 20 and the player stands
  // on 15, the question names 11 to 14; on 12 it names floor 11 alone, with the other text.
  for (const Ref<Base_equip_tower> row : Base_equip_tower::table.all())
    if (row->type == tower->type && row->large_layer == _curSelectArea && row->layers <= layersWon(*tower))
      last = std::max(last, row->layers);
  const std::string area = areaName(_curSelectArea);
  tip()->ViewAnswer(first == last ? say("Tower/askSweepFloor", area, first) : say("Tower/askSweepFloors", area, first, last),
                    {this, &TowerEquipController::sweep});
}

void TowerEquipController::sweep() {
  // Only the tower and the area are sent; the floors named in the question are for the player to
  // read.
  api(this, "EquipTower.dare", {{"type", armoury()->GetSelectedTower()->type}, {"large_layer", _curSelectArea}},
      [this](const Json& reply) { showGained(reply); });
}

// The hall of all holy towers, their four places, and the picker that fills one.
#include "features/towers/holy/cards.h"

#include "data/player/UserPort.h"
#include "features/towers/holy/Port_TowerWar.h"
#include "services/Language.h"
#include "ui/FuncPort.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/badges/RedNodeController.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace {

// Fills the same list from two triggers: each change that holyTowers() reports, and the callback
// of ToApiOpen that renew sends. fill rebuilds the list from scratch each time, so it doesn't
// matter which comes first.
class TowerWarController : public UIViewController<> {
 public:
  Ref<TableView> tbView;

  void onStart() override { holyTowers()->onChanged.add(this, &TowerWarController::fill); }
  void renew() override {
    // The press needs at least one tower in GetSortListVO(false), the same list the picker draws
    // from. Without one, the four places would open with nothing to put in them.
    needs("OnClickFormation", this, [](bool tell) { return !holyTowers()->GetSortListVO(false).empty() || unmet(tell, "Tower/noneYet"); });
    // fill comes before weakNext, so the list has been refilled by the time that call is made.
    Port_TowerWar::ToApiOpen({this, [this] { fill(), weakNext("OpenTowerWarCard"); }});
  }
  void OnClickFormation() { OpenUI("TowerWarFormation", {.data = 0}); }
  void OnClickStair() { OpenUI("Tower"); }

 private:
  void fill();
  void OnClickCard(const Ref<User_wartower>& tower);
};

// One place of the formation. It has three states: locked, empty or filled, and SetData shows just
// one of objLock, objAdd and objBtns for them.
class TowerWarFormation_Cell : public Component {
 public:
  Ref<TowerWarCard> objCard;
  Ref<Text> txtLock;
  Ref<SceneObject> objLock, objAdd, objBtns;

  void SetData(int index);
  void OnClickLocked() { tip()->ViewSys(txtLock->text); }
  void OnClickChange();
  void OnClickDown();

 private:
  // The towers and the requests count places from 1 and use 0 for a tower that isn't placed, so
  // pos + 1 is what goes out of this class.
  int pos = 0;  // from 0
};

class TowerWarFormation : public UIViewController<> {
 public:
  std::vector<Ref<TowerWarFormation_Cell>> cells;

  void onStart() override {
    // renew also handles changes of the towers, so the places are redrawn while the view stays
    // open.
    holyTowers()->onChanged.add(this, &TowerWarFormation::renew);
    weakNext("OpenTowerWarFormation");
  }
  void renew() override {
    // The order of `cells` decides the place: the cell at index 2 shows the tower whose place is
    // 3.
    for (size_t i = 0; i < cells.size(); ++i) cells[i]->SetData(int(i));
  }
  void OnBeforeHide() override { weakNext("CloseTowerWarFormation"); }
};

// The picker for one place. The place comes in as pipeline data from OnClickChange, and a press on
// a card sends the tower there.
class TowerWarFormationCard : public UIViewController<> {
 public:
  Ref<TableView> tbView;
  void renew() override;

 private:
  void place(const Ref<User_wartower>& tower);
  int pos = 0;  // from 0
};

// Shared by the hall and the picker, which differ in their towers, in whether cards show red dots
// and in what a press does. The lambda copies its captures, so it doesn't depend on these
// arguments staying alive.
void showTowerList(const Ref<TableView>& list, const std::vector<Ref<User_wartower>>& towers, bool calls,
                   Callback<const Ref<User_wartower>&> pressed) {
  showList<TowerWarCard>(list, towers, [=](TowerWarCard& card, const Ref<User_wartower>& tower, int) {
    card.onClickCard = pressed;
    // UpdateUI reads `calls`, so it is set before the card gets its tower.
    card.calls = calls;
    card.Data(tower);
  });
}

}  // namespace

DESCRIBE("zelq.ui.towerwar.TowerWarCard", TowerWarCard, UIDataController<User_wartower>, cardIcon, imgStar, progress, txtName, txtLv,
         txtFightOut_Get, text_NotUsed, objNew, OnClickCard);
DESCRIBE("zelq.ui.towerwar.TowerWarController", TowerWarController, ViewController, tbView, OnClickStair, OnClickFormation);
DESCRIBE("zelq.ui.towerwar.TowerWarFormation_Cell", TowerWarFormation_Cell, void, objCard, objLock, txtLock, objAdd, objBtns, OnClickChange,
         OnClickDown, OnClickLocked);
DESCRIBE("zelq.ui.towerwar.TowerWarFormation", TowerWarFormation, ViewController, cells);
DESCRIBE("zelq.ui.towerwar.TowerWarFormationCard", TowerWarFormationCard, ViewController, tbView);

// --- a card

void showTowerStars(Stars& stars, const User_wartower& tower) {
  // The star table has one row per star within a group, and the number of rows in the tower's
  // group is the most stars it can have. A group of 6 rows gives most = 6.
  const auto isItsOwn = [&](const Base_wartower_star& row) { return row.groups == tower.BaseData()->starGroups; };
  stars.have = tower.star;
  stars.most = int(Base_wartower_star::table.where(isItsOwn).size());
}

void showTowerCards(const Ref<Slider>& bar, const User_wartower& tower) {
  const int need = Port_TowerWar::cardsNeeded(tower);
  // A need of 0 means that no step is left, which also keeps the division from running with 0. The
  // bar stops at full while the text shows the true count: 30 cards for a need of 20 give 1 and
  // "30/20".
  if (need) setPart(bar, std::min(float(tower.card) / float(need), 1.f), format("{0}/{1}", tower.card, need));
  else setPart(bar, 1, say("Tower/allStars"));
}

std::vector<heroes::Fact> giftFacts(const std::vector<PropertyJsonOV>& gifts) {
  std::vector<heroes::Fact> facts;
  for (const PropertyJsonOV& gift : gifts) {
    // Zero and negative gifts are left out, so the result can be shorter than the input, or empty.
    if (gift.value <= 0) continue;
    // The owner's name goes in front only if it differs from the property's name; otherwise the
    // same word would appear twice.
    const std::string whose = gift.NameUI() == gift.nameProperty() ? "" : gift.NameUI() + " · ";
    // Shares are stored as fractions: with isPerShowUI a value of 0.05 becomes 5 with a percent
    // sign.
    facts.push_back(
        {whose + gift.nameProperty(), "+" + (gift.isPerShowUI ? shortNumber(gift.value * 100) + "%" : shortNumber(gift.value))});
  }
  return facts;
}

void TowerWarCard::UpdateUI() {
  const User_wartower& tower = *Data();
  const Base_wartower& row = *tower.BaseData();
  // Level 0 marks a tower the player doesn't own yet; the grey picture, the level text and both
  // hints below depend on it.
  const bool isOwned = tower.lv > 0;
  setPicture(cardIcon, "icon/head/" + row.urlPic);
  setGrey(cardIcon, !isOwned);
  showName(txtName, row.name, row.quality - 1);
  redDot(this, calls ? holyTowerDot(row.id) : "");
  show(objNew, calls && isRed(holyTowerDot(row.id) + "/oneclick"));
  setText(txtLv, isOwned ? say("Number/level", tower.lv) : "");
  showTowerStars(*imgStar, tower);
  showTowerCards(progress, tower);
  // Being deployed wins over being ready. An unowned tower is ready once its cards reach row.need:
  // with a need of 10, 9 cards show nothing and 10 show the hint.
  setText(txtFightOut_Get, tower.pos > 0 ? say("Lineup/deployed") : !isOwned && tower.card >= row.need ? say("Tower/ready") : "");
  setText(text_NotUsed, !isOwned && loadedPlayer()->lv < row.sourceNum ? row.source : "");
}

// --- the hall

void TowerWarController::fill() {
  showTowerList(tbView, holyTowers()->GetSortListVO(true), true, {this, &TowerWarController::OnClickCard});
}

void TowerWarController::OnClickCard(const Ref<User_wartower>& tower) {
  weakNext("Hero1102Click1");
  // While teaching is on, a tower that isn't owned doesn't open. The check comes before
  // holyTowerLooked, so such a press doesn't count as a look either.
  if (isTeach() && tower->lv < 1) return;
  holyTowerLooked(tower->tid);
  teachNext("ClickTowerCard" + text(tower->tid));
  OpenUI("TowerWarProperty", {.data = Any(tower)});
}

// --- the four places

void TowerWarFormation_Cell::SetData(int index) {
  pos = index;
  // Above 0, this is the level at which the place opens; otherwise the place is open already.
  const int level = Port_TowerWar::placeOpensAt(pos);
  const bool isLocked = level > 0;
  // A locked place isn't looked up at all, so `tower` is null for both locked and empty places,
  // and isLocked tells them apart.
  const Ref<User_wartower> tower = isLocked ? nullptr : holyTowers()->towerAt(pos + 1);
  show(objLock, isLocked);
  if (isLocked) setText(txtLock, say("Open/atLevel", level));
  show(objAdd, !isLocked && !tower);
  show(objBtns, bool(tower));
  objCard->onClickCard = {this, [](const Ref<User_wartower>& placed) { OpenUI("TowerWarProperty", {.data = Any(placed)}); }};
  showData(objCard, tower);
}

void TowerWarFormation_Cell::OnClickChange() {
  if (!port<FuncPort>()->NoTimeToNext("WarTowerChangeF", 1))
    OpenUI("TowerWarFormationCard", {.parent = container(Layer::FrontTop), .data = pos});
}

void TowerWarFormation_Cell::OnClickDown() {
  // Place 0 takes the tower out of the formation. The tower is looked up at the press, so nothing
  // is sent if the place is empty by then.
  if (const Ref<User_wartower> tower = holyTowers()->towerAt(pos + 1)) Port_TowerWar::ToApiFormation(tower->tid, 0, {});
}

void TowerWarFormationCard::renew() {
  take(GetPinelineData(), pos);
  std::vector<Ref<User_wartower>> towers = holyTowers()->GetSortListVO(false);
  // The tower already in this place is no choice. Towers in other places stay in the list.
  std::erase(towers, holyTowers()->towerAt(pos + 1));
  showTowerList(tbView, towers, false, {this, &TowerWarFormationCard::place});
  weakNext("OpenTowerWarFormationCard");
}

void TowerWarFormationCard::place(const Ref<User_wartower>& tower) {
  if (port<FuncPort>()->NoTimeToNext("WarTowerFCard", 1)) return;
  // The picker closes in the callback, not at the press, so it stays open until the request is
  // answered.
  Port_TowerWar::ToApiFormation(tower->tid, pos + 1, {this, [] { weakNext("FormationPutTowerWar"), CloseUI("TowerWarFormationCard"); }});
}

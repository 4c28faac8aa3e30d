// The ranking of climbers, and the box that a rank earns.
#include "data/player/UserPort.h"
#include "features/towers/climb/Port_Tower.h"
#include "features/towers/climb/tips.h"
#include "features/towers/climb/widgets.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/blocks.h"
#include "ui/screens.h"

namespace {

// The rows of a ranking by rank, filled up to fifty.
struct TowerRankVO : Object {
  std::vector<Standing> list;
  // Adds to the list without clearing it, so it is meant for a new object, as UpdateUIFromJson
  // makes for each ranking.
  void setData(const Json& towerlist);
};

// Asks for the ranking when shown and again when refreshTime has passed. The last ranking is kept
// in data and handed to the box popup, which therefore shows the same rows without a request of
// its own.
class TowerRankListController : public UIViewController<> {
 public:
  Ref<Standings> ranks;
  Ref<Text> txt_time;

  void renew() override;
  void OnBeforeHide() override { cancel(&TowerRankListController::UpdateTime); }
  void OnClickHelp();
  void OnClickBox() { OpenUI("TipTowerRanking", {.parent = container(Layer::Front), .data = Any(data)}); }

 private:
  void ask() { api(this, "Tower.RefreshRank", Json::members({}), &TowerRankListController::UpdateUIFromJson); }
  void UpdateUIFromJson(const Json& reply);
  void UpdateTime();
  Ref<TowerRankVO> data;
  TimedRefresh refresh;
};

class TipTowerRanking : public UIViewController<TowerRankVO> {
 public:
  Ref<Standings> ranks;
  Ref<CellItemList> cellItemList;
  Ref<Text> txt_boxNum, txt_getBox;
  Ref<Button> btn_getBox;

  void UpdateUI() override;
  // The popup can be opened before a ranking has arrived. An empty one takes its place, so that
  // UpdateUI can read its list.
  void UpdateUINull() override { Data(make<TowerRankVO>()); }
  void OnClickGetBox();
};

// Turns a climber's record into a row, both for the rows from the server and for the player's own.
// A power of 0 is left out of the detail, and a rank that no tier covers has no prizes.
Standing standingOf(const User_tower& climber) {
  const Ref<Base_towerRanking> tier = Port_Tower::tierOf(climber.rank);
  return {.rank = climber.rank,
          .name = climber.name,
          .detail = say("Number/level", climber.lv) + (climber.fight ? "   " + say("Number/power") + shortNumber(climber.fight) : ""),
          .score = say("Tower/floor", climber.max_layer),
          .prizes = tier ? tier->show : "",
          .own = climber.uid == loadedPlayer()->uid};
}

std::optional<Standing> ownStanding() {
  const Ref<User_tower> mine = port<Port_Tower>()->GetMainTower();
  return mine ? std::optional(standingOf(*mine)) : std::nullopt;
}

// The one rule for claiming: a box has been earned and not yet collected. It decides both the
// button's look and whether a press sends a request.
bool hasBoxToClaim() {
  const Ref<User_tower> mine = port<Port_Tower>()->GetMainTower();
  return mine && mine->box >= 1 && !mine->isget;
}

}  // namespace

DESCRIBE("TowerUI.TowerRankVO", TowerRankVO, void);
DESCRIBE("zelq.ui.tower.TowerRankListController", TowerRankListController, ViewController, ranks, txt_time, OnClickHelp, OnClickBox);
DESCRIBE("TowerUI.TipTowerRanking", TipTowerRanking, UIViewController<TowerRankVO>, ranks, cellItemList, txt_boxNum, txt_getBox, btn_getBox,
         OnClickGetBox);

void TowerRankVO::setData(const Json& towerlist) {
  for (const Json& row : pieces(towerlist)) list.push_back(standingOf(*makeFrom<User_tower>(row)));
  // Fills the ranks after the last climber: 3 climbers are followed by vacant ranks 4 to 50. With
  // fifty or more nothing is added.
  for (int rank = int(list.size()) + 1; rank <= 50; ++rank) list.push_back({.rank = rank, .name = say("Ranking/vacant")});
  std::ranges::stable_sort(list, {}, &Standing::rank);
}

void TowerRankListController::renew() {
  ask();
  every(1, &TowerRankListController::UpdateTime, 1, Clock::real);
}

void TowerRankListController::UpdateTime() {
  // Asks for nothing until a first ranking is there, and then from 2 seconds after refreshTime on.
  if (data && refresh.isDue(port<Port_Tower>()->refreshTime, 2)) ask();
}

void TowerRankListController::UpdateUIFromJson(const Json& reply) {
  port<Port_Tower>()->LoadTime(reply);
  countdown(txt_time, std::max(port<Port_Tower>()->awardTime, 0), renewsPage, prizesIn);
  // The times are taken from any reply, but one without a list leaves the ranking on the screen as
  // it was.
  if (!reply.has("towerlist")) return;
  data = make<TowerRankVO>();
  data->setData(reply["towerlist"]);
  ranks->show(data->list, ownStanding());
}

void TowerRankListController::OnClickHelp() {
  const auto info = make<TipTowerInfoVo>();
  info->isShowBtnAward = false;
  // The tiers come sorted by their lowest rank number, so the best prizes stand first. Tiers with
  // nothing to show are skipped.
  for (const Ref<Base_towerRanking>& tier : Port_Tower::ListBaseTowerRanking())
    if (!tier->show.empty()) info->listAward.push_back(make<AwardListCellVo>(*tier));
  openTowerInfo(36, info);
}

void TipTowerRanking::UpdateUI() {
  const Ref<User_tower> mine = port<Port_Tower>()->GetMainTower();
  // The record's box is the key of a row in the table of tiers. The prizes shown are those of that
  // row, whatever the player's present rank is.
  const Ref<Base_towerRanking> earned = mine ? Base_towerRanking::table.find(mine->box) : nullptr;
  ranks->show(Data()->list, ownStanding());
  cellItemList->setData(earned ? earned->show : "");
  setText(txt_boxNum, earned ? say("Tower/yourBox") + " X" + text(earned->box) : say("Tower/noBox"));
  // A row in earned implies a record, so mine is read only when it exists.
  setText(txt_getBox, say(earned && mine->isget ? "Popups/collected" : "Ranking/collectPrize"));
  setGrey(btn_getBox, !hasBoxToClaim());
}

void TipTowerRanking::OnClickGetBox() {
  if (!hasBoxToClaim()) return tip()->ViewSys(say("Tower/noBox"));
  api(this, "Tower.GetAward", Json::members({}), [this](const Json& reply) {
    // Without "boxaward" nothing was handed out, and the popup stays as it is.
    if (!reply.has("boxaward")) return;
    UpdateUI();
    // The prizes travel as text to TipTowerOpenBox, which keeps them hidden until its chest is
    // opened.
    OpenUI("TipTowerOpenBox", {.parent = container(Layer::Front), .data = Any(reply["boxaward"].text()), .isAdd = true});
  });
}

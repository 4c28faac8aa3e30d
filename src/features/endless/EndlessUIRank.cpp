// The page before an endless fight, with the road's ranking and the player's own record, and the page of milestones.
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "data/player/faces.h"
#include "features/endless/Port_Endless.h"
#include "features/stages/trials/hub.h"
#include "ui/FuncPort.h"
#include "ui/blocks.h"
#include "ui/blocks/needs.h"
#include "ui/blocks/ranks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

using namespace endless;

namespace {

// One runner in the ranking. It carries no rank, because ServerCb takes that from the runner's
// place in the reply.
struct Endless_RankCell_VO : Object {
  std::string name;
  int lv = 0, timeMin = 0, wave = 0, avatar = 0;
};

// Shows one road, whose type comes from whoever opens the page. The type decides the picture, the
// ranking that is asked for, the heading and the waves of the fight.
class EndlessUIRank : public ViewController {
 public:
  Ref<Figure> foe;
  Ref<Text> txtGroup, txtRecord, txtRank;
  Ref<Standings> ranks;
  Ref<Button> btnFight;

  void renew() override;
  void OnClickAward();
  void OnClickFight();
  void OnClickHelp() { tip()->ViewExplain(112); }

 private:
  void ServerCb(const Json& reply);
  void SetMyInfo(const Json& mine);
  int type = 1;
};

// Lists the missions with their progress and prizes. They are drawn once the server has answered,
// and again after each prize is collected.
class EndlessUIAwards : public ViewController {
 public:
  Ref<TableView> tbView;
  void renew() override { Port_Endless::ToApiOpenAward({this, &EndlessUIAwards::UpdateUI}); }
  void OnClickClose() { CloseUI("EndlessUIAwards", true); }

 private:
  void UpdateUI();
  void CB_ClickGetBack(int mid);
};

Standing standingOf(const Endless_RankCell_VO& runner, int rank) {
  return {.rank = rank,
          .name = runner.name,
          .detail = say("Ranking/lv") + text(runner.lv),
          .picture = headOf(runner.avatar),
          .score = say("Endless/waves", runner.wave),
          .caption = say("Endless/minutes", runner.timeMin)};
}

}  // namespace

DESCRIBE("zelq.ui.endless.Endless_RankCell_VO", Endless_RankCell_VO, void, name, lv, timeMin, wave, avatar);
DESCRIBE("zelq.ui.endless.EndlessUIRank", EndlessUIRank, ViewController, foe, txtRecord, txtRank, txtGroup, ranks, OnClickAward, btnFight,
         OnClickFight, OnClickHelp);
DESCRIBE("zelq.ui.endless.EndlessUIAwards", EndlessUIAwards, ViewController, tbView, OnClickClose);

// --- the ranking

void EndlessUIRank::renew() {
  // Has to come first, since the picture and the request below depend on type.
  take(GetPinelineData(), type);
  needs(btnFight, this, hasCrew);
  story::backLeadsToHome("EndlessUIController");
  foe->who = "icon/endless/road" + text(type);
  Port_Endless::ToApiOpenRank(type, {this, &EndlessUIRank::ServerCb});
}

void EndlessUIRank::ServerCb(const Json& reply) {
  weakNext("OpenEndlessReadyFight");
  std::vector<Standing> rows;
  // The reply must list the runners from best to worst. The rank is the number of rows so far plus
  // one, so the first runner gets 1 and the third gets 3.
  for (const Json& runner : reply["endless"]["rank"].items())
    rows.push_back(standingOf(*makeFrom<Endless_RankCell_VO>(runner), int(rows.size()) + 1));
  ranks->show(rows);
  if (reply["endless"].has("mine")) SetMyInfo(reply["endless"]["mine"]);
  // Only types 2 and 3 are tested; any other type gets the goblin road's heading.
  setText(txtGroup, format("{0} ({1})", say("Endless/ranking"),
                           say(type == 2   ? "Endless/barrowRoad"
                               : type == 3 ? "Endless/trollRoad"
                                           : "Endless/goblinRoad")));
}

// A time of 0 means that there is no record, whatever the wave says. The rank is shown in either
// case.
void EndlessUIRank::SetMyInfo(const Json& mine) {
  const int rank = as<int>(mine["rank"]), timeMin = as<int>(mine["timeMin"]);
  setText(txtRank, rankInWords(rank));
  setText(txtRecord, timeMin == 0 ? say("Endless/noRecord") : say("Endless/record", as<int>(mine["wave"]), timeMin));
}

void EndlessUIRank::OnClickAward() {
  if (!port<FuncPort>()->NoTimeToNext("ENDLESS_AWARDS", 1))
    OpenUI("EndlessUIAwards", {.parent = container(Layer::FrontTop), .isAdd = true});
}

void EndlessUIRank::OnClickFight() {
  // A yes from NoTimeToNext drops the tap before anything is loaded. The key differs from the one
  // for the milestones, so the two buttons are asked about separately.
  if (port<FuncPort>()->NoTimeToNext("endLess_Fight", 1)) return;
  weakNext("endlessFight");
  const List<Base_endless> waves = Port_Endless::wavesOf(type);
  // A road without rows in the table gets a message, as there would be nothing to fight in the
  // battle scene.
  if (waves.empty()) return tip()->ViewSys(say("Stage/unknown"));
  GameInfo::LoadBattleScene(make<FightStartEndless>(type, waves));
}

// --- the milestones

void EndlessUIAwards::UpdateUI() {
  std::vector<Goal> goals;
  for (const Ref<User_endless_mission>& mission : port<Port_Endless>()->missionsInOrder()) {
    const Ref<Base_endless_mission> row = Base_endless_mission::table.find(mission->mid);
    // Without a row there is no title, goal or prize to show, so the mission is skipped.
    if (!row) continue;
    const bool isRunning = mission->state == Port_Endless::running;
    // The mission's state decides, not its numbers: at 10 of 10 it is still shown as open while
    // the state is running. A state that is neither claimable nor running counts as taken. The
    // claim keeps its own copy of mid, because it runs long after the loop has moved on.
    goals.push_back({.title = row->info,
                     .have = double(mission->cur),
                     .need = double(row->max),
                     .prizes = row->awards,
                     .state = mission->state == Port_Endless::claimable ? Goal::ready
                              : isRunning                               ? Goal::open
                                                                        : Goal::taken,
                     .claim = {this, [this, mid = mission->mid] { CB_ClickGetBack(mid); }}});
  }
  showList<GoalRow>(tbView, goals, GiveData(), true);
}

void EndlessUIAwards::CB_ClickGetBack(int mid) {
  // Runs with the reply: shows what was gained, then draws the list again from the missions in
  // Port_Endless, without asking the server for them anew.
  const auto collected = [this](const Json& reply) {
    showGained(reply);
    UpdateUI();
  };
  Port_Endless::ToApiGetMissionAward(mid, {this, collected});
}

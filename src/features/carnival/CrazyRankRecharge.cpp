// A ranking by bought rubies, for one day of the carnival or all of it, and the prizes for each place.
#include "data/activities/Base_plan.h"
#include "data/player/UserPort.h"
#include "features/carnival/ActivityCrazyController.h"
#include "ui/blocks/ranks.h"

namespace carnival {
namespace {

class CrazyRankRecAward_Cell : public Component {
 public:
  Ref<Text> txtRank;
  Ref<CellItemList> awardCell;
};

// Page 0 ranks the day that the opener passed, and any other page ranks the whole event. Each
// switch of page asks the server again; nothing is kept between pages.
class CrazyRankRecharge : public UIViewController<CrazyRankRechargeVo> {
 public:
  Ref<Text> txtTime, txt_info, txt_awardNum, txt_myRank;
  Ref<Tabs> tabController;
  Ref<Standings> viewUser;
  Ref<TableView> viewBase;

  void UpdateUI() override {
    // Opened for day 0, page 0 already is the whole event, so there is nothing to switch between.
    show(tabController, Data()->day > 0);
    tabController->chosen = 0;
    OnClickSwitchTab(0);
  }
  void renew() override { OnClickSwitchTab(tabController->chosen); }
  void OnClickSwitchTab(int page) {
    // A tab click or a renewal can come when no data is set, and there is then no plan to ask
    // about.
    if (!Data()) return;
    // Opened for day 3, page 0 asks for days 3 and page 1 for days 0.
    const int day = page == 0 ? Data()->day : 0;
    // The day is captured with the request, so the headings match what was asked for even if the
    // page has changed by the time of the reply.
    api(this, "PlanSevenAct.openRank", {{"pid", Data()->_bplan->id}, {"days", day}}, [this, day](const Json& reply) {
      const int place = as<int>(reply["myrank"]);
      setText(txtTime, day < 1 ? say("Festival/weekPatrons") : say("Festival/dayPatrons", day));
      setText(txt_info, say(day < 1 ? "Festival/prizesWeekly" : "Festival/prizesDaily"));
      setText(txt_awardNum, shortNumber(as<double>(reply["num"])));
      // Place 0 means that the player isn't in the ranking.
      setText(txt_myRank, place ? say("Festival/yourRank", place) : say("Festival/notRanked"));
      showPatrons(reply["rank_list"]);
      showList<CrazyRankRecAward_Cell>(viewBase, pieces(reply["award_list"]), drawTier, true);
    });
  }
  void OnClickClose() { CloseUI("ActivityCrazyRanking", true); }

 private:
  void showPatrons(const Json& list) {
    std::vector<Standing> rows;
    for (const Json& entry : pieces(list)) {
      const Ref<CrazyRankRecUser_VO> line = make<CrazyRankRecUser_VO>();
      // Ranks follow the order of the reply: rows holds only the earlier entries at this point, so
      // the first gets 1.
      line->rank = int(rows.size()) + 1;
      fill(*line, entry);
      rows.push_back({.rank = line->rank, .name = line->name, .score = text(line->num), .own = line->uid == loadedPlayer()->uid});
    }
    viewUser->show(rows);
  }
  static void drawTier(CrazyRankRecAward_Cell& cell, const Json& tier, int) {
    setText(cell.txtRank, ranksInWords(as<int>(tier["min_rank"]), as<int>(tier["max_rank"])));
    cell.awardCell->setData(tier["awards"].text());
  }
};

}  // namespace

DESCRIBE("CrazyRankRecAward_Cell", CrazyRankRecAward_Cell, void, txtRank, awardCell);
DESCRIBE("CrazyRankRecharge", CrazyRankRecharge, ViewController, txtTime, txt_info, txt_awardNum, txt_myRank, tabController, viewUser,
         viewBase, OnClickSwitchTab, OnClickClose);

}  // namespace carnival

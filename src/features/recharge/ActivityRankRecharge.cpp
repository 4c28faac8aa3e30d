// Rankings by rubies bought or spent during an event, and the prizes for each place.
#include "data/activities/Base_plan.h"
#include "data/player/UserPort.h"
#include "net/api.h"
#include "services/Singleton.h"
#include "ui/blocks.h"
#include "ui/blocks/ranks.h"
#include "ui/screens.h"

namespace recharge {
namespace {

// One line of the prize table. It only holds the parts; showBands fills them.
class RankBandCell : public Component {
 public:
  Ref<Text> txtRank, txtNeed;
  Ref<CellItemList> awards;
};

// Shows one of two rankings, by rubies bought or by rubies spent. IsRecharge comes with the
// opening data and picks the title, the request, the captions and the wording of the limits, so it
// must be read before anything else is set. Init fills the window from the reply and starts the
// countdown.
class ActivityRankRecharge : public ViewController {
 public:
  Ref<Text> txtTitle, txtTime, txtMyValue;
  Ref<SceneObject> cont;
  Ref<Standings> viewUser;
  Ref<TableView> viewBase;

  void OnBeforeShow() override {
    // Hidden until Init runs, so that no values of an earlier opening are seen. If the opening
    // data lacks the flag, it stays hidden and nothing is requested.
    show(cont, false);
    if (!read(GetPinelineData().json, IsRecharge)) return;
    setText(txtTitle, say(IsRecharge ? "Festival/topBuyers" : "Festival/topSpenders"));
    show(buttonOf(*this, "OnClickGoTo"), IsRecharge);
    renew();
  }
  void renew() override { api(this, "PlanRank.open", {{"ranktype", IsRecharge ? 0 : 1}}, &ActivityRankRecharge::Init); }
  // Stops the countdown, which would otherwise go on behind a closed window.
  void OnBeforeHide() override { cancelAll(); }
  void OnClickGoTo() {
    CloseUI("ActivityRankRecharge");
    if (IsRecharge) OpenUI("Charge");
  }

 private:
  void Init(const Json& reply) {
    show(cont, true);
    timeEnd = as<int>(reply["et"]);
    const DateTime from = Func::StampToDateTime(as<int>(reply["st"])), to = Func::StampToDateTime(timeEnd);
    // The dates stay until the last day, when timeUpdate writes the remaining time over them.
    setText(txtTime, say("Festival/fromTo", from.month, from.day, to.month, to.day));
    setText(txtMyValue,
            say(IsRecharge ? "Festival/youBought" : "Festival/youSpent", shortNumber(as<double>(reply["user_plan_rank"]["total"]))));
    showRanks(reply["ranklist"]);
    showBands(reply["base_plan_rank_award"]);
    // Without "et" timeEnd is 0, and the first tick would declare the event over.
    if (reply.has("et")) every(1, &ActivityRankRecharge::timeUpdate, 0, Clock::real);
  }
  void showRanks(const Json& list) {
    std::vector<Standing> rows;
    for (const Json& entry : pieces(list)) {
      const auto line = makeFrom<ActivRankRecUser_VO>(entry);
      // The place is the position in the reply, counted from 1; no rank is read from the entry.
      rows.push_back({.rank = int(rows.size()) + 1,
                      .name = line->name,
                      .score = line->value,
                      .caption = say(IsRecharge ? "Festival/bought" : "Festival/spent"),
                      .own = entry["uid"] == loadedPlayer()->uid});
    }
    viewUser->show(rows);
  }
  void showBands(const Json& bands) {
    // The wording is chosen once, outside the function that draws each cell.
    const auto draw = [need = IsRecharge ? "Festival/buyAtLeast" : "Festival/spendAtLeast"](RankBandCell& cell, const Json& entry, int) {
      const auto band = makeFrom<ActivRankRecAward_VO>(entry);
      setText(cell.txtRank, ranksInWords(band->minrank, band->maxrank));
      setText(cell.txtNeed, say(need, shortNumber(band->minspar)));
      cell.awards->setData(band->award);
    };
    showList<RankBandCell>(viewBase, pieces(bands), draw, true);
  }
  void timeUpdate() {
    const int left = timeEnd - Singleton::curServerTime();
    // Acts only when less than a day is left: 3725 seconds give 1 hour, 2 minutes and 5 seconds.
    // At exactly 0 it still shows zeros, and "over" comes a second later.
    if (left < 86400) setText(txtTime, left < 0 ? say("Festival/over") : say("Festival/endsIn", left / 3600, left % 3600 / 60, left % 60));
  }

  bool IsRecharge = true;
  int timeEnd = 0;
};

}  // namespace

DESCRIBE("RankBandCell", RankBandCell, void, txtRank, txtNeed, awards);
DESCRIBE("zelq.ui.rankrecharge.ActivityRankRecharge", ActivityRankRecharge, ViewController, txtTitle, txtTime, txtMyValue, cont, viewUser,
         viewBase, OnClickGoTo);

}  // namespace recharge

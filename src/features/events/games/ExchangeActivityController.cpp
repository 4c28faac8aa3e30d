// The exchange event: fixed trades, most of them limited in number.
#include "data/activities/Port_Activity.h"
#include "data/columns.h"
#include "data/items/ItemPort.h"
#include "data/items/holdings.h"
#include "data/player/UserPort.h"
#include "features/events/games/Port_ExchangeActivity.h"
#include "features/events/games/common.h"
#include "services/Singleton.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/views/asking.h"

namespace events {
namespace {

Ref<activities::Port_ExchangeActivity> tradePort() { return planPorts()->exchangeActivity; }

struct ExchangeActivityPieceCellVo {
  std::string award, oper;  // oper: the sign after the award. If a cost has none, an arrow to the awards follows
  bool isCost = false;
};

// One thing that is given or received.
class ExchangeActivityPieceCell : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_num, txt_oper;
  Ref<SceneObject> arrow;

  void Data(const ExchangeActivityPieceCellVo& piece) {
    const auto shown = make<CommonCellData>(Any(piece.award));
    const std::string count = shortNumber(countOfEntry(piece.award));
    // An entry without an underscore is money and is shown as name and amount. Others show held
    // and needed: with 1 held of 3, the text is 1/3.
    const bool isMoney = piece.award.find('_') == std::string::npos;
    shown->hideNum = piece.isCost;
    cell->Data(shown);
    setText(txt_num, isMoney ? shown->name + "*" + count : shortNumber(double(heldOf(piece.award))) + "/" + count);
    txt_num->look.colour = !piece.isCost ? theme::ash : holdsAll(piece.award) ? theme::vellum : theme::bad;
    setText(txt_oper, piece.oper);
    // The last award has no sign either, so isCost is needed to keep the arrow off it.
    show(arrow, piece.isCost && piece.oper.empty());
  }
};

class ExchangeActivityCell : public UIDataController<Base_ExchangeActivity> {
 public:
  Ref<ExchangeActivityPieceCell> piece;
  Ref<Text> txt_least;
  Ref<Toggle> mark;
  Ref<Button> btnExchange;
  Callback<Ref<Base_ExchangeActivity>> OnClickSelectCell, OnClickExchange;

  void UpdateUI() override {
    const Base_ExchangeActivity& bea = *Data();
    const Ref<User_plan_ExchangeData> own = tradePort()->GetUserPlanExchangeData(bea.pid, bea.index);
    // -1 means no limit, so nothing is written. Otherwise a missing record counts as no trades
    // made: 5 times with 2 used gives 3/5.
    setText(txt_least, bea.times == -1 ? "" : say("Games/left", format("{0}/{1}", bea.times - (own ? own->num : 0), bea.times)));
    // The check runs long after UpdateUI has returned, so it reads Data() and must not capture the
    // local reference bea. Payment comes first: a player who lacks it is told so before hearing
    // about used attempts.
    needs(btnExchange, this, [this](bool tell) {
      return canPay(Data()->left, tell) && (tradePort()->IsCanExchange(*Data()) || unmet(tell, "Popups/noAttempts"));
    });
    mark->on = own && own->status == 1;

    std::vector<ExchangeActivityPieceCellVo> listVo;
    for (const std::string& cost : split(bea.left)) listVo.push_back({cost, "+", true});
    // Must happen before the awards are added, while the last entry is still a cost; its empty
    // sign becomes the arrow. Two costs and one award give "+", an arrow, then nothing. The check
    // is needed because back() on an empty list is undefined.
    if (!listVo.empty()) listVo.back().oper.clear();
    for (const std::string& award : split(bea.right)) listVo.push_back({award, "+"});
    if (!listVo.empty()) listVo.back().oper.clear();
    showCopies(piece, listVo);
  }
  void OnClickBtnSelectCell() { OnClickSelectCell(Data()); }
  void OnClickBtnExchange() { OnClickExchange(Data()); }
};

// SetData loads the fixed trades and asks the server for the player's part; DataCallBack then
// paints the page. Trades and reminder changes are sent to the server and come back through
// DataCallBack as well, so the page shows the port's state and keeps no copy of its own.
class ExchangeActivityController : public Component {
 public:
  Ref<Image> img_bg;
  Ref<Text> txt_info, txt_leastTime;
  Ref<Toggle> img_select;
  Ref<TableView> tableView;

  // Held amounts and their colours depend on the player's goods, so the trades are painted again
  // when those change. This can happen before SetData, which is why showTrades checks bp.
  void onCreate() override { port<UserPort>()->onValueChanged.add(this, &ExchangeActivityController::showTrades); }
  void SetData(const Ref<Base_plan>& plan) {
    // bp is set within this call, and CallForData needs it right after.
    tradePort()->LoadBaseData(bp = plan);
    CallForData();
  }
  void OnClickChangeSelect() {
    if (!bp) return;
    std::string marks = tradePort()->SetRedStatus(bp->id);
    // One character stands for each mark: "101" becomes "000".
    if (tradePort()->GetIsRedStatus(bp->id)) std::ranges::replace(marks, '1', '0');  // if any reminder was on, all go off
    setStatus(marks);
  }

 private:
  void CallForData() { port<activities::Port_Activity>()->ToApiOpenTab(bp->id, {this, &ExchangeActivityController::DataCallBack}); }
  void DataCallBack();
  void showTrades();
  void OnClickExchange(const Ref<Base_ExchangeActivity>& bea);
  // The same request as for all marks, but with only this trade's index handed to the port.
  void OnClickSelectCell(const Ref<Base_ExchangeActivity>& bea) { setStatus(tradePort()->SetRedStatus(bp->id, bea->index)); }
  void setStatus(const std::string& marks) {
    api(this, "PlanExchange.setStatus", {{"status", marks}, {"pid", bp->id}}, &ExchangeActivityController::DataCallBack);
  }

  Ref<Base_plan> bp;
  int askedEnd = 0;  // the event's end that last made it load the event again
};

// Runs after each reply and is also handed to the countdown, so the end of the event leads here as
// well.
void ExchangeActivityController::DataCallBack() {
  countdown(txt_leastTime, bp->TimeEnd(), {this, &ExchangeActivityController::DataCallBack},
            [](int64_t left) { return say("Time/endsIn", Func::FormatTimeLeast(left)); });
  // Asks only once for each end. With an end of 500 and now 510, the first run stores 500 and
  // asks; the reply runs this again, finds 500 and stops. Without askedEnd, an ended event would
  // be requested in an endless loop. A new end from the server allows one more request when it has
  // passed.
  if (bp->TimeEnd() < Singleton::curServerTime() && std::exchange(askedEnd, bp->TimeEnd()) != bp->TimeEnd()) {
    const Asking own{.page = pageOf(*this)};
    CallForData();
  }

  // Painting goes on with the data at hand, even if a request has just been sent.
  const activities::ExchangeActivityData& event = tradePort()->GetExchangeActivitData(bp->id);
  setPicture(img_bg, planPicture(event.loadPic));
  setText(txt_info, event.info);
  img_select->on = tradePort()->GetIsRedStatus(bp->id);
  showTrades();
}

void ExchangeActivityController::showTrades() {
  if (!bp) return;
  const activities::ExchangeActivityData& event = tradePort()->GetExchangeActivitData(bp->id);
  showList<ExchangeActivityCell>(tableView, event.listBaseExchangeAct, [this](ExchangeActivityCell& cell, const auto& bea, int) {
    // The cell hands its own row back through these, so the controller needs no index of what was
    // pressed.
    cell.OnClickExchange = {this, &ExchangeActivityController::OnClickExchange};
    cell.OnClickSelectCell = {this, &ExchangeActivityController::OnClickSelectCell};
    cell.Data(bea);
  });
}

void ExchangeActivityController::OnClickExchange(const Ref<Base_ExchangeActivity>& bea) {
  // The attempts left are read from the port and not from this reply, so the whole page is painted
  // again after the gains are shown.
  api(this, "PlanExchange.getAward", {{"index", bea->index}, {"pid", bp->id}}, [this](const Json& reply) {
    showGained(reply);
    DataCallBack();
  });
}

}  // namespace

DESCRIBE("zelq.ui.activityplan.ExchangeActivityPieceCell", ExchangeActivityPieceCell, void, cell, txt_num, txt_oper, arrow);
DESCRIBE("zelq.ui.activityplan.ExchangeActivityCell", ExchangeActivityCell, void, piece, txt_least, mark, btnExchange, OnClickBtnSelectCell,
         OnClickBtnExchange);
DESCRIBE("zelq.ui.activityplan.ExchangeActivityController", ExchangeActivityController, void, img_bg, txt_info, txt_leastTime, img_select,
         tableView, SetData, OnClickChangeSelect);

}  // namespace events

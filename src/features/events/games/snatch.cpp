// The share lotteries: a prize is sold in shares, and one of them wins it. A plan has one, and so has the activity centre.
#include "features/events/games/snatchPorts.h"

#include "data/activities/Port_Activity.h"
#include "data/player/UserPort.h"
#include "data/shops/goods.h"
#include "engine/core/log.h"
#include "features/events/games/common.h"
#include "features/shops/tabs/PointShopController.h"
#include "net/api.h"
#include "net/refusal.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/views/renewal.h"
#include "ui/views/templates.h"

namespace events {
namespace {

using activities::SnatchResults;

// A prize, and how many of its shares are sold.
class PlanCellSnatch : public Component {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txt_title, txt_info, txt_money;
  Ref<Slider> slide;
  Ref<Button> btnBuy;
  Callback<Ref<SnatchGood>> buy;

  template <class Round> void setData(const Ref<SnatchGood>& row, const Ref<Round>& dataUser) {
    dataBase = row;
    cell->Data(make<CommonCellData>(Any(row->award)));
    showName(txt_title, cell->Data()->name + (row->vip > 0 ? " (" + say("Chat/vipMark") + text(row->vip) + ")" : ""),
             cell->Data()->quality);
    sayRubies(txt_money, row->price);
    const float sold = dataUser ? std::min(1.f, float(dataUser->num) / float(std::max(1, row->max))) : 0;
    setText(txt_info, say("Games/roundSold", dataUser ? dataUser->period : 1, toInt(sold * 100)));
    setPart(slide, sold, format("{0}/{1}", dataUser ? dataUser->num : 0, row->max));
    needs(btnBuy, this,
          [this](bool tell) { return loadedPlayer()->vip >= dataBase->vip || unmet(tell, say("Games/needsVip", dataBase->vip)); });
  }

  void OnClickBuy() {
    if (hasRubies(dataBase->price)) buy(dataBase);
  }

 private:
  Ref<SnatchGood> dataBase;
};

// The prizes beside the results: the latest winners, or the player's own shares.
class SnatchPanel : public Component {
 public:
  Ref<TableView> view;
  Ref<Text> txt_title, txt_info;
  Ref<Button> btnAll, btnMy;

  void OnClickAll() {
    isMyLog = false;
    changDataLog();
  }
  void OnClickMy() {
    isMyLog = true;
    changDataLog();
  }

 protected:
  virtual void changDataLog() {}
  void showResults(const SnatchResults& results, std::string (*ownLine)(const SnatchLog& entry, const std::string& outcome));
  void buyShare(const char* request, const Json& parameters, const char* soldKey);
  bool isMyLog = false;
};

void SnatchPanel::showResults(const SnatchResults& results, std::string (*ownLine)(const SnatchLog&, const std::string&)) {
  show(btnAll, isMyLog);
  show(btnMy, !isMyLog);
  setText(txt_title, say(isMyLog ? "Games/myShares" : "Games/latestWinners"));
  std::string lines;
  for (const Ref<SnatchLog>& entry : results) {
    if (!isMyLog) lines += say("Games/wonRound", plainName(entry->name), wonText(entry->content), entry->period);
    else if (entry->isGet) lines += say("Games/shareWon", entry->num, wonText(entry->content), entry->period);
    else lines += ownLine(*entry, say(entry->isOpen ? "Games/noLuck" : "Games/notDrawn"));
  }
  setWinners(txt_info, lines.empty() ? say("Popups/noRecords") : lines);
}

void SnatchPanel::buyShare(const char* request, const Json& parameters, const char* soldKey) {
  static int snum = 0, bnum = 0;
  logInfo("一元夺宝请求次数" + text(++snum));
  const OrElse again{this, [this] { renewSoon(*this); }};  // others may have bought the last share
  api(this, request, parameters, [soldKey](const Json& reply) {
    logInfo("一元夺宝返回次数----" + text(++bnum));
    if (reply.has(soldKey)) tip()->ViewSys(say("Popups/bought"));
  });
}

// --- a plan's lottery: shares also earn points for a shop

class ActivityPlanPanelSnatch : public SnatchPanel {
 public:
  Ref<Text> txt_top, txt_time, txt_today_point, txt_total_point, txt_myPoint;
  Ref<Image> imgBg;
  Ref<SceneObject> Treasure, shopPlace;
  Ref<Button> btnShop, btnReturn;

  void setData(const Ref<Base_plan>& plan);
  void OnClickGoToPointShop();
  void OnClickReturn() {
    showShop(false);
    changDataLog();
  }
  void OnClickQuestion() { tip()->ViewExplain(12); }
  void onCreate() override {
    planPorts()->planSnatch->onValueChanged.add(this, &ActivityPlanPanelSnatch::changData);
    planPorts()->planSnatchLog->onValueChanged.add(this, &ActivityPlanPanelSnatch::changDataLog);
  }

 private:
  void changData();
  void changDataLog() override;
  void SetPointInfo();
  void showShop(bool shown);

  Ref<Base_plan> _basePlan;
  std::vector<Ref<Base_planSnatch>> listData;
  Ref<shops::PointShopController> _PointShopController;
  double curTim = 0;
};

void ActivityPlanPanelSnatch::setData(const Ref<Base_plan>& plan) {
  if (!std::exchange(_basePlan, plan)) showShop(false);
  setText(txt_top, plan->name);
  setPicture(imgBg, planPicture(plan->pic));
  showGameEnd(txt_time, *plan);
  listData.clear();
  for (const std::string& line : split(plan->property, '\n')) listData.emplace_back(make<Base_planSnatch>())->SetData(line);
  api(this, "Plan.get", {{"pid", plan->id}, {"red", 1}}, &ActivityPlanPanelSnatch::changData, false);
}

void ActivityPlanPanelSnatch::changData() {
  if (!_basePlan) return;
  showList<PlanCellSnatch>(view, listData, [this](PlanCellSnatch& cell, const Ref<Base_planSnatch>& row, int) {
    cell.setData(row, planPorts()->planSnatch->GetDataBuyID(_basePlan->id, row->id));
    cell.buy = {this, [this](const Ref<SnatchGood>& prize) {
                  buyShare("Plan.Buy", {{"pid", _basePlan->id}, {"snid", prize->id}}, "user_plan_snatch");
                }};
  });
  changDataLog();
}

void ActivityPlanPanelSnatch::changDataLog() {
  if (!_basePlan) return;
  const Ref<activities::Port_PlanSnatchLog> log = planPorts()->planSnatchLog;
  showResults(isMyLog ? log->GetDataMy(_basePlan->id) : log->GetDataAll(_basePlan->id),
              [](const SnatchLog& entry, const std::string& outcome) {
                return say("Games/shareOpen", entry.num, wonText(entry.content), entry.period, outcome);
              });
  SetPointInfo();
}

void ActivityPlanPanelSnatch::SetPointInfo() {
  const auto nextMark = [](int type, int bought, TextId ahead, TextId allReached) {
    const Ref<Base_point_exchange> mark = Base_point_exchange::table.first("type=? AND num>?", {type, bought});
    return mark ? say(ahead, bought, mark->num, mark->exchange) : say(allReached);
  };
  const Ref<User_snatch> own = planPorts()->planSnatch->userSnatch;
  setText(txt_today_point, own ? nextMark(1, own->today_times, "Games/todayShares", "Games/todayEarned") : say("Popups/noRecords"));
  setText(txt_total_point, own ? nextMark(2, own->total_times, "Games/allShares", "Games/allEarned") : "");
  setText(txt_myPoint, say("Games/points", Func::NumAddUint(double(loadedPlayer()->point))));
}

void ActivityPlanPanelSnatch::showShop(bool shown) {
  show(Treasure, !shown);
  show(btnShop, !shown);
  show(shopPlace, shown);
  show(btnReturn, shown);
  show(txt_myPoint, !shown);  // the shop shows the points itself
}

void ActivityPlanPanelSnatch::OnClickGoToPointShop() {
  if (tooFast(curTim, 2)) return;
  showShop(true);
  if (!_PointShopController) _PointShopController = putPart<shops::PointShopController>(shopPlace);
  show(_PointShopController->btn_point, false);  // it would lead back here
  _PointShopController->newOnBeforeShow();
}

// A plan's lottery on a page of its own. Without a plan it finds the running one.
class ActivitySingleSnatchController : public UIViewController<Base_plan> {
 public:
  Ref<Text> txt_title;
  Ref<ActivityPlanPanelSnatch> snatch;
  void UpdateUI() override {
    setText(txt_title, Data()->name);
    show(snatch, true);
    show(snatch->txt_top, false);
    snatch->setData(Data());
  }
  void renew() override {
    if (Data()) snatch->setData(Data());
  }
  void UpdateUINull() override {
    show(snatch, false);
    api(this, "Plan.getData", Json::members({}), [this](const Json& reply) {
      const Ref<activities::Port_Activity> plans = port<activities::Port_Activity>();
      if (reply.has("list")) plans->LoadBasePlan(reply["list"]);
      if (const Ref<Base_plan> plan = plans->GetListBasePlanByType(int(PlanType::P4_GetPrize))) return Data(plan);
      tip()->ViewSys(say("Events/nothingOffered"));
      view->Close();
    });
  }
};

// --- the activity centre's lottery

class ActivityPanelSnatch : public SnatchPanel {
 public:
  void setData() { api(this, "Activity_snatch.Init", Json::members({}), &ActivityPanelSnatch::changData, false); }
  void onCreate() override {
    port<activities::Port_ActivitySnatch>()->onValueChanged.add(this, &ActivityPanelSnatch::changData);
    port<activities::Port_ActivitySnatchLog>()->onValueChanged.add(this, &ActivityPanelSnatch::changDataLog);
  }

 private:
  void changData() {
    showList<PlanCellSnatch>(view, Base_activitySnatch::table.all(),
                             [this](PlanCellSnatch& cell, const Ref<Base_activitySnatch>& row, int) {
                               cell.setData(row, port<activities::Port_ActivitySnatch>()->GetDataBuyID(row->id));
                               cell.buy = {this, [this](const Ref<SnatchGood>& prize) {
                                             buyShare("Activity_snatch.Buy", {{"snid", prize->id}}, "user_activity_snatch");
                                           }};
                             });
    changDataLog();
  }
  void changDataLog() override {
    const Ref<activities::Port_ActivitySnatchLog> log = port<activities::Port_ActivitySnatchLog>();
    showResults(isMyLog ? log->GetDataMy() : log->GetDataAll(), [](const SnatchLog& entry, const std::string& outcome) {
      return say("Games/shareRound", entry.num, wonText(entry.content), entry.period) + outcome + "\n";
    });
  }
};

}  // namespace

DESCRIBE("zelq.ui.activityplan.PlanCellSnatch", PlanCellSnatch, void, cell, txt_title, txt_info, txt_money, slide, btnBuy, OnClickBuy);
DESCRIBE("zelq.ui.activityplan.SnatchPanel", SnatchPanel, void, view, txt_title, txt_info, btnAll, btnMy, OnClickAll, OnClickMy);
DESCRIBE("zelq.ui.activityplan.ActivityPlanPanelSnatch", ActivityPlanPanelSnatch, SnatchPanel, txt_top, txt_time, txt_today_point,
         txt_total_point, txt_myPoint, imgBg, Treasure, shopPlace, btnShop, btnReturn, setData, OnClickGoToPointShop, OnClickReturn,
         OnClickQuestion);
DESCRIBE("zelq.ui.activityplan.ActivitySingleSnatchController", ActivitySingleSnatchController, ViewController, txt_title, snatch);
DESCRIBE("zelq.ui.activity.ActivityPanelSnatch", ActivityPanelSnatch, SnatchPanel, setData);

}  // namespace events

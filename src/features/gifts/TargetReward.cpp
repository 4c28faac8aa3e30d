// The pass: missions give points, and points open the prizes of a free track and of a paid one.
#include "features/bag/boxes/opening.h"
#include "features/gifts/ports.h"
#include "features/recharge/DayCell.h"
#include "features/recharge/selling.h"
#include "services/Singleton.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks.h"
#include "ui/effects/MoveGold.h"
#include "ui/popups/pieces.h"

namespace gifts {
namespace {

using recharge::PrizeDay;

// One tier: the golden prize above its points, the silver one below.
class TargetRewardCellMain : public Component {
 public:
  Ref<recharge::DayCell> top, down;
  Ref<Slider> mid;
};

// The window of the pass, with the tracks on tab 0 and the missions on tab 1. Choosing a tab only
// sends a request; showTracks or showMissions draws from the reply. Claims and purchases end in
// the same drawing methods, so the flags hasGet and isUseCoupon follow the latest reply that
// carried the tracks.
class TargetReward : public ViewController {
 public:
  Ref<Tabs> pages;
  Ref<Text> txtName, txtOverTime, txtUseCoupon;
  Ref<Slider> m_slider;
  Ref<SceneObject> m_giftsPanel;
  Ref<TableView> m_TableV, m_taskPanel;
  Ref<Button> btnUnlock, btnOneKeyGet;

  void OnBeforeShow() override {
    pass()->onTargetReward.addOnce(this, &TargetReward::setInfo);
    needs("OnClick_OpenLast", this, [](bool tell) { return pass()->last || unmet(tell, "Offer/nothingToCollect"); });
    needs(btnUnlock, this, [this](bool tell) { return !isUseCoupon || unmet(tell, "Item/yours"); });
    // Set before renew(), so that the first tracks drawn after opening jump to the tier that
    // matters; later redraws leave the list where the player scrolled it.
    isInit = true;
    renew();
  }
  void renew() override { OnChangePanel(pages->chosen); }
  void OnBeforeHide() override { CloseUI("MoveGold", true); }
  // Doubles as the refresh: renew() and the end of the countdown call it with the tab that is
  // already chosen.
  void OnChangePanel(int tab) {
    show(m_giftsPanel, tab == 0);
    show(m_taskPanel, tab == 1);
    // Hidden at once on the missions' tab. On the tracks' tab the button waits for showTracks,
    // which knows from the reply whether a prize is ready.
    if (tab == 1) show(btnOneKeyGet, false);
    if (tab == 0) api(this, "PlanTargetGift.open", Json::members({}), &TargetReward::showTracks);
    else api(this, "PlanTargetGift.openMission", Json::members({}), &TargetReward::showMissions);
    updateRed("root/targetGift");
  }
  void OnClick_OpenLast() {
    api(this, "PlanTargetGift.openLast", Json::members({}), [](const Json& reply) { showGained(reply); });
  }
  void OnClickOneKeyGet() {
    if (!hasGet) return tip()->ViewSys(say("Offer/nothingToCollect"));
    api(this, "PlanTargetGift.getTargetAwardAll", Json::members({}), [this](const Json& reply) { showGained(reply), showTracks(reply); });
  }
  void OnClick_UseCoupon() {
    const User_target_gift& offer = *pass()->user_Target_Gift;
    const std::string price = port<Port_Gear>()->GetPrizeByFPID_PriceInfo(offer.fpid, recharge::priceText(offer.price, offer.symbol, ""));
    // The clamp keeps a season that has just ended from giving a negative time.
    const std::string left = Func::FormatTimeLeast(std::max(0, pass()->et - Singleton::curServerTime()));
    tip()->ViewAnswerGo(say("Offer/askGolden", Func::MoneyItemToIcon(offer.gold_award, 30, " "), pass()->tiers, left), price,
                        {this, &TargetReward::OnClick_GoldState});
  }

 private:
  static Ref<TargetRewardPort> pass() { return port<TargetRewardPort>(); }
  void setInfo() {
    setText(txtName, pass()->name);
    // A total below 1 gives an empty bar and avoids dividing by zero. With 30 of 120 points the
    // bar stands at 0.25 and reads "30/120".
    setPart(m_slider, pass()->total < 1 ? 0 : float(pass()->cur) / float(pass()->total), format("{0}/{1}", pass()->cur, pass()->total));
  }
  void countDownTo(const Json& end) {
    // When the time runs out, the chosen tab is requested again, which brings the new end time
    // along with the new content.
    countdown(txtOverTime, as<int>(end), {this, [this] { OnChangePanel(pages->chosen); }}, "d/h/m/s");
  }

  // --- the tracks

  PrizeDay prizeOf(const Json& told, int awardType, int tier) {
    PrizeDay prize{.award = told["award"].text(), .state = as<int>(told["state"])};
    // Only a ready prize gets a press handler. The handler keeps the track and the tier, where
    // awardType is 1 for golden and 0 for silver, because these are what the claim has to send.
    prize.chosen = prize.state == PrizeDay::ready;
    if (prize.chosen) prize.pressed = {this, [this, awardType, tier] { GetTargetAward(awardType, tier); }};
    return prize;
  }
  void showTracks(const Json& reply) {
    // Several requests share this method. A reply without the tracks leaves the list and the flags
    // as they are.
    if (!reply.has("plan_target_gift")) return;
    const Json event = reply["plan_target_gift"];
    const std::vector<int> targets = listOf<int>(event["num_total"]);
    const int points = as<int>(event["num"]);
    int firstReady = -1;
    // Runs from the last tier down to 0, so the lowest ready tier is the one that remains: with
    // prizes ready at tiers 5 and 2 the result is 2. It stays -1 if neither track has a ready
    // prize.
    for (int tier = int(targets.size()); tier--;)
      if (event["gold_list"][tier]["state"] == 1 || event["silver_list"][tier]["state"] == 1) firstReady = tier;
    hasGet = firstReady >= 0;
    // True once the golden track is owned, in spite of the name: it unlocks the golden prizes,
    // labels the button as yours and makes the condition of btnUnlock fail.
    isUseCoupon = event["gold_state"] == 0;
    setText(txtUseCoupon, say(isUseCoupon ? "Item/yours" : "Offer/goGolden"));
    const bool stands = pages->chosen == 0;  // false on the missions' tab, which only needs the button above
    show(btnOneKeyGet, hasGet && stands);
    showList<TargetRewardCellMain>(m_TableV, targets, [this, event, points](TargetRewardCellMain& cell, int target, int tier) {
      PrizeDay golden = prizeOf(event["gold_list"][tier], 1, tier);
      golden.locked = !isUseCoupon;
      cell.top->Data(std::move(golden));
      cell.down->Data(prizeOf(event["silver_list"][tier], 0, tier));
      setPart(cell.mid, points >= target ? 1 : 0, text(target));
    });
    // Without a ready prize this is the first tier whose target is above the points, which needs
    // targets in ascending order. Targets 100, 200, 300 with 200 points give index 2. With all
    // targets reached it equals the size, and the jump below is skipped.
    const int next = hasGet ? firstReady : int(std::ranges::upper_bound(targets, points) - targets.begin());
    // The order of the tests matters: on the missions' tab isInit stays set, so the jump still
    // happens when the player first opens the tracks.
    if (stands && std::exchange(isInit, false) && next < std::ssize(targets)) m_TableV->ReloadData(next);
    if (stands) countDownTo(event["et"]);
  }
  void GetTargetAward(int awardType, int index) {
    api(this, "PlanTargetGift.getTargetAward", {{"type", awardType}, {"index", index}}, [this](const Json& reply) {
      // The usual display of gained prizes is the fallback for a reply that OpenBoxAwards doesn't
      // handle.
      if (!bag::OpenBoxAwards(reply, 1)) showGained(reply);
      showTracks(reply);
    });
  }
  void OnClick_GoldState() {
    const User_target_gift& offer = *pass()->user_Target_Gift;
    // The payment's answer is tied to the tip port rather than to this window. The redraw goes
    // through a Reply bound to the window, so the lambda itself touches none of the window's
    // members.
    const Paid paid{tip().get(), [drawn = Reply{this, &TargetReward::showTracks}](bool success, const Json& reply) {
                      if (success) {
                        showGained(reply);
                        drawn(reply);
                        recharge::settleOrders();
                      }
                    }};
    KestruneSDK::Instance()->payCommon({0, offer.fpid, text(offer.price), pass()->name, pass()->name, ""}, paid, ChargeType::Pass, "{}");
  }

  // --- the missions

  void showMissions(const Json& reply) {
    if (!reply.has("plan_target_gift_mission")) return;
    missions = pieces(reply["plan_target_gift_mission"]["list"]);
    drawMissions();
    // Must come before the countdown below only in reading order: on this tab showTracks sets no
    // countdown, so the missions' own end time is the one shown.
    showTracks(reply);  // also updates the button that sells the golden pass
    countDownTo(reply["plan_target_gift_mission"]["et"]);
  }
  void drawMissions() {
    // The state from the server is the index here: 0 is open, 1 ready, 2 taken. The clamp below
    // turns a value outside this range into the nearest one, so 5 counts as taken and -1 as open.
    constexpr Goal::State states[] = {Goal::open, Goal::ready, Goal::taken};
    std::vector<Goal> goals;
    for (const Json& mission : missions) {
      Goal& goal = goals.emplace_back(Goal{.title = mission["name"].text(), .detail = say("Offer/pointsGained", mission["num"].text())});
      goal.have = as<int>(mission["cur"]);
      goal.need = as<int>(mission["total"]);
      goal.prizes = mission["award"].text();
      goal.state = states[std::clamp(as<int>(mission["state"]), 0, 2)];
      goal.claim = {this, [this, id = as<int>(mission["id"])] { claimMission(id); }};
      if (const std::string logo = mission["logoUrl"].text(); !logo.empty()) goal.picture = "icon/targetgift/" + logo;
      goal.way = mission["jump"].text();
      if (!goal.way.empty()) goal.go = {this, [jump = goal.way] { OpenUI(jump == "ReadyFightV2" ? "" : jump); }};
    }
    showGoals(m_taskPanel, goals, false);
  }
  // Replaces one mission instead of loading the whole list again. The last row of the reply is
  // taken as the new state and put in the place of the stored mission with the same id.
  void claimMission(int id) {
    api(this, "PlanTargetGift.getMissionAward", {{"id", id}}, [this](const Json& reply) {
      const std::vector<Json> told = pieces(reply["plan_target_gift_mission"]["list"]);
      const auto row =
          std::ranges::find_if(missions, [&](const Json& mission) { return !told.empty() && mission["id"] == told.back()["id"].text(); });
      // Reached with an empty list in the reply as well, because the search then matches nothing.
      // It also keeps told.back() below from being called on an empty list.
      if (row == missions.end()) return;
      *row = told.back();
      drawMissions();
      flyMoney({{m_taskPanel->shownCell(int(row - missions.begin())), &m_slider->object(), (*row)["award"].text()}}, 7);
    });
  }

  // Kept between replies, so that a claim can change one row and draw the rest again from here.
  std::vector<Json> missions;
  bool hasGet = false, isUseCoupon = false, isInit = true;
};

}  // namespace

DESCRIBE("zelq.ui.targetreward.TargetRewardCellMain", TargetRewardCellMain, void, top, mid, down);
DESCRIBE("zelq.ui.targetreward.TargetReward", TargetReward, ViewController, pages, txtName, txtOverTime, txtUseCoupon, m_slider,
         m_giftsPanel, m_TableV, m_taskPanel, btnUnlock, btnOneKeyGet, OnChangePanel, OnClick_OpenLast, OnClickOneKeyGet,
         OnClick_UseCoupon);

}  // namespace gifts

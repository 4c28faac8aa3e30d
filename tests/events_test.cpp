/*
 * Covers the events in two ways. Some tests feed JSON directly to formatting, plan and port code
 * and check how replies are sorted, merged and announced. Others run a whole game without a
 * picture: they move the server's clock, click through pages by path, call server rules and
 * compare the player's values. The clock never goes back and gains stay with the player, so the
 * steps of such a test depend on their order.
 */
#include <doctest/doctest.h>

#include "features/events/DiscountShop.h"
#include "features/events/plans/ActivityPlanFight_VO.h"
#include "features/events/plans/Port_PlanShop.h"
#include "features/events/plans/Port_Weekend.h"
#include "features/events/ports/AchievePort.h"
#include "features/events/ports/Port_DailyGift.h"
#include "features/events/stamina/AddAction.h"
#include "tests/game.h"

namespace {

// Sets the server's clock to the next time that it shows this hour, and lets the game notice.
void goToHour(Game& game, int hour) {
  const int now = std::stoi(game.world.command("get now - today"));
  // The added day and the remainder keep the shift between 0 and 86399 seconds, so the clock never
  // runs back: from 18:00 to 16 o'clock it moves 22 hours ahead.
  game.play(format("server time +{0}", (hour * 3600 - now + 86400) % 86400));
  game.play("step 1");
}

// Runs the rule of a request on the server, and returns "done" or "refused".
std::string askFor(Game& game, const std::string& rule, const std::string& parameters) {
  // A refused rule shows itself by an exception; a call that returns has been granted.
  try {
    game.world.command("call " + rule + " with ask = " + parameters);
    return "done";
  } catch (const std::exception&) {
    return "refused";
  }
}

}  // namespace

TEST_CASE("a discount is shown in tenths of the price") {
  CHECK(events::discountText(80, 100) == "8");
  CHECK(events::discountText(75, 100) == "7.5");
  // 796 of 1000 is 7.96 tenths, rounded to one decimal; the decimal is left out for exact whole
  // tenths such as 8.
  CHECK(events::discountText(796, 1000) == "8.0");
}

TEST_CASE("the next fight is the first one that isn't won") {
  // In gets, 2 is a fight won. The result has 2 for won, 1 for the next fight and 0 for later
  // ones. A lone "2" gives "210", so missing entries count as not won, and a fourth entry adds
  // nothing.
  const std::pair<const char*, const char*> cases[] = {{"2,2,0", "221"}, {"0,0,0", "100"}, {"2,2,2,2", "222"}, {"2", "210"}, {"", "100"}};
  const Json stages = Json::parse(R"({"fight": [{"fid":1,"lv":1}, {"fid":2,"lv":1}, {"fid":3,"lv":1}, {"fid":1,"lv":1}]})");
  for (const auto& [gets, wanted] : cases) {
    const Json open{{"gets", gets}, {"basePro", stages}};
    std::string states;
    for (const auto& stage : events::ActivityPlanFight_VO(Json{{"planFightOpen", open}}).listCellVo) states += text(stage->status);
    CHECK(states == wanted);
  }
}

TEST_CASE("the events' ports merge the server's replies") {
  activities::Port_PlanShop shop;
  shop.LoadShopBase(Json::parse(R"([{"id":5,"type":2},{"id":9,"type":1},{"id":3,"type":1}])"));
  // Type decides first and id second: 3 and 9 of type 1 come before 5 of type 2.
  CHECK(format("{0}{1}{2}", shop.baseActShop[0]->id, shop.baseActShop[1]->id, shop.baseActShop[2]->id) == "395");
  shop.LoadActivityShop(Json::parse(R"({"pid":1,"id":1,"aid":5,"cur":2})"));
  CHECK(shop.GetUserShop(1, 5)->cur == 2);
  CHECK_FALSE(shop.GetUserShop(2, 5));

  activities::Port_Weekend weekend;
  weekend.LoadUserData(Json::parse(R"({"id":1,"title":"Packs","list":[{"id":3,"max":2},{"id":2}]})"));
  // This reply has its award as a plain object and lacks title and max; both stay from the first
  // reply, while cur is added. Award 3 is at index 1 because the awards are ordered by id.
  weekend.LoadUserData(Json::parse(R"([{"id":1,"list":{"id":3,"cur":1}}])"));
  const Ref<UserWeekendPlan> plan = weekend.GetUserWeekendPlan(1);
  CHECK(format("{0} {1}/{2}", plan->title, plan->listAwards[1]->cur, plan->listAwards[1]->max) == "Packs 1/2");

  activities::Port_DailyGift gift;
  gift.LoadUserDailyGift(Json::parse(R"({"max":5,"list":[{"day":7},{"day":7}]})"));
  // The day comes from the entry's position in the list; the 7 in the reply is ignored.
  CHECK(gift.userDailyGift->listDays[1]->day == 1);
  gift.LoadUserDailyGift(Json::parse(R"({"cur":1})"));
  // A reply without a list empties the old one, whereas a missing max leaves the old value.
  CHECK(gift.userDailyGift->listDays.empty());
  CHECK(gift.userDailyGift->max == 5);
}

TEST_CASE("an achievement's prize is announced when it is reached, and cleared when it is taken") {
  activities::AchievePort feats;
  std::string told;
  feats.onValueChangedMsg.add(&feats, [&told](bool waits) { told += waits ? "+" : "-"; });
  // The first 1 gives "+", the repeated 1 gives nothing, and 2 gives "-".
  for (const int status : {0, 1, 1, 2}) feats.Load(Json{{"id", 1}, {"status", status}});
  CHECK(told == "+-");
}

TEST_CASE("provisions can be taken at mealtimes, and bought within the day's limit") {
  Game game({.level = 20, .target = Painter::Target::none});
  const auto rubies = [&] { return std::stoi(game.world.command("get user.spar")); };

  // A meal that begins while the popup is open can be taken there, and then not again in the activity centre.
  goToHour(game, 16);
  game.play("step 61");
  game.play("open TipBuyAction");
  game.play("wait TipBuyAction/bg/1/txtNoGet");
  goToHour(game, 18);
  game.play("server set user.action = 200");
  game.play("wait TipBuyAction/bg/1/GetAct");
  game.click("TipBuyAction/bg/1/GetAct");
  game.play("wait TipBuyAction/bg/1/Getted");
  CHECK(game.world.command("get user.action") == "260");
  CHECK(askFor(game, "Activity.getActionAwards", "{id = 1}") == "refused");

  // The missed meal costs rubies.
  CHECK(askFor(game, "Activity.getActionAwards", "{id = 0}") == "refused");
  const int before = rubies();
  game.click("TipBuyAction/bg/0/ActResign");
  game.play("wait TipDialog/btnEnter");
  game.click("TipDialog/btnEnter");
  game.play("wait TipBuyAction/bg/0/Getted");
  CHECK(rubies() == before - 20);
  game.close("TipBuyAction");

  // The plain dialog also sells provisions, but only as often as the VIP level allows.
  events::AddAction();
  game.play("wait TipDialog/btnEnter");
  game.click("TipDialog/btnEnter");
  game.play("wait TipAwardNew");
  CHECK(rubies() == before - 40);
  // The dialog's purchase was the first of the day and this is the second, which uses up the limit
  // at this VIP level.
  CHECK(askFor(game, "Main.addAction", "{}") == "done");
  CHECK(askFor(game, "Main.addAction", "{}") == "refused");
}

TEST_CASE("the activity centre offers the meal of the hour, and a missed one for rubies") {
  Game game({.level = 20, .target = Painter::Target::none});
  goToHour(game, 18);
  game.play("server set user.action = 200, user.spar = 100");
  game.play("open Activity");
  game.play("wait Activity/tabs/6");
  game.click("Activity/tabs/6");
  // Row 1 is the meal served at 18 o'clock, row 0 the missed one.
  const std::string meals = "Activity/panelView/ActivityPanelAction/tbView/";
  game.play("wait " + meals + "1/GetAct");
  game.click(meals + "1/GetAct");
  game.play("wait TipAwardNew");
  game.close("TipAwardNew");
  game.play("wait " + meals + "1/Getted");
  game.click(meals + "0/ActResign");
  game.play("wait TipDialog/btnEnter");
  game.click("TipDialog/btnEnter");
  game.play("wait " + meals + "0/Getted");
  // Two meals of 60 on top of 200; the missed one cost 20 of the 100 rubies.
  CHECK(game.world.command("get user.action") == "320");
  CHECK(game.world.command("get user.spar") == "80");
}

TEST_CASE("events pay nothing twice and nothing unearned, and start again with the next round") {
  Game game({.level = 20, .target = Painter::Target::none});
  // Gives enough rubies for the purchases in the table, so that a refusal there has another reason
  // than an empty purse.
  game.play("server give spar:5000");
  struct Case {
    // The answers first and second belong to the same request, sent twice in a row.
    const char *rule, *parameters, *first, *second;
  };
  // The order of the rows matters for PlanFight: sortId 1 is tried while fight 0 isn't won yet and
  // has to be refused, and fight 0 is won after that.
  const Case cases[] = {{"Plan.getPrize", "{pid = 301, lid = 1}", "done", "refused"},
                        {"Plan.getPrize", "{pid = 301, lid = 2}", "refused", "refused"},
                        {"Plan.getPrize", "{pid = 3201, lid = 1}", "refused", "refused"},
                        {"PlanFund.getAwards", "{pid = 3201, index = 0}", "refused", "refused"},
                        {"PlanFund.buy", "{pid = 3202}", "refused", "refused"},
                        {"Plan.buyShop", "{pid = 501, aid = 5}", "refused", "refused"},
                        {"Plan.buyShop", "{pid = 501, aid = 31}", "refused", "refused"},
                        {"PlanCyclePack.buy", "{pid = 4401, id = 31}", "done", "refused"},
                        {"PlanCyclePack.buy", "{pid = 4401, id = 34}", "refused", "refused"},
                        {"PlanDailyRecharge.buy", "{pid = 3301, index = 0}", "done", "refused"},
                        {"PlanRechargeDay.getAwards", "{pid = 3401, type = 0}", "done", "refused"},
                        {"PlanRechargeDay.getAwards", "{pid = 3401, type = 2}", "refused", "refused"},
                        {"PlanFight.endFight", "{pid = 4801, win = 1, sortId = 1}", "refused", "refused"},
                        {"PlanFight.endFight", "{pid = 4801, win = 1, sortId = 0}", "done", "refused"},
                        {"Sign.signWeek", "{}", "done", "refused"},
                        {"Sign.signDays", "{day = 2}", "refused", "refused"},
                        {"Sign.signDays", "{day = 1}", "done", "refused"},
                        {"Sign.GetAddupAward", "{index = 0}", "refused", "refused"},
                        {"NewRank.award_NewRank", "{type = 2}", "done", "refused"}};
  for (int round = 0; round < 2; ++round) {
    for (const Case& each : cases) {
      INFO(each.rule, " ", each.parameters, " in round ", round);
      CHECK(askFor(game, each.rule, each.parameters) == each.first);
      CHECK(askFor(game, each.rule, each.parameters) == each.second);
    }
    // Two whole weeks later the events have begun anew, so the same table has to hold once more.
    game.play(format("server time +{0}", 14 * 86400));
  }
}

TEST_CASE("the activity centre opens the tab that it is asked for, or else the first one") {
  Game game({.level = 20, .target = Painter::Target::none});
  for (const auto& [asked, panel] : {std::pair{"2", "ActivityPanelBank"}, {"11", "ActivityPanelRankList"}, {"12", "ActivityPanelSign"}}) {
    game.play(format("open Activity {0}", asked));
    game.play(format("wait Activity/panelView/{0}", panel));
    // Closed after each tab, so that the next command opens the centre afresh.
    game.close("Activity");
  }
}

TEST_CASE("the page of events opens the event that it is asked for, and its shop is restocked while open") {
  Game game({.level = 20, .target = Painter::Target::none});
  game.play("open ActivityYY 4201");
  game.play("wait ActivityYY/contentPanel/ActivityYY_LinkReserch");
  game.close("ActivityYY");
  game.play("open ActivityYY 7");
  game.play("wait ActivityYY/contentPanel/ActivityYYNoticeController");
  game.close("ActivityYY");

  game.play("open ActivityYY/103");
  const std::string good = "ActivityYY/contentPanel/ActivityPlanPanelShop/view/1/";
  game.play("wait " + good + "btnBuy");
  game.click(good + "btnBuy");
  game.click("TipDialog/btnEnter");  // confirms the price in rubies
  game.play("wait TipAwardNew");
  game.close("TipAwardNew");
  CHECK(game.play("text " + good + "txtLimit") == "Purchases left: 2/3");
  // Between 23 and 1 o'clock the clock passes midnight with the page still open; the limit has to
  // go from 2/3 back to 3/3 without reopening it.
  goToHour(game, 23);
  goToHour(game, 1);
  game.play("soon Purchases left: 3/3 = text " + good + "txtLimit");
}

TEST_CASE("the day's rankings pay only players that have opened them") {
  Game game({.level = 20, .target = Painter::Target::none});
  // Gives the player flowers to rank with, lets a day pass and looks for the prize's mail. A mail
  // that has arrived would still be found later, so the case that expects none has to come first.
  const auto isPaidAtNight = [&] {
    game.play("server set user.flower = 100000");
    game.play("server time +86400");
    return game.world.command("get has(join(user_mail, 'content'), 'Events/rankPrize2')") == "true";
  };
  CHECK_FALSE(isPaidAtNight());
  // Stands for opening the rankings; the flowers alone have earned no mail.
  CHECK(askFor(game, "NewRank.init", "{}") == "done");
  CHECK(isPaidAtNight());
}

// The games of the fair: what their ports keep, how their wheels move, and what the server refuses.
#include <doctest/doctest.h>

#include "data/player/UserPort.h"
#include "features/events/games/Port_ExchangeActivity.h"
#include "features/events/games/Port_GameEgg.h"
#include "features/events/games/PuzzlePort.h"
#include "features/events/games/common.h"
#include "features/events/games/disc/DiscLightManage.h"
#include "features/events/games/disc/TurnTable.h"
#include "features/events/games/snatchPorts.h"
#include "features/events/games/treasurePorts.h"
#include "features/events/games/wheel/LuckyGameController.h"
#include "features/events/games/wheel/Port_LuckyGameLog.h"
#include "tests/game.h"
#include "tests/guest.h"
#include "tests/visitor.h"

using namespace activities;
using namespace events;

TEST_CASE("the wheel's log keeps own and lucky draws apart, and only the newest") {
  Guest guest;
  const int me = loadedPlayer()->uid;
  const auto draw = [](int uid, int type, int time) { return Json{{"pid", 7}, {"uid", uid}, {"type", type}, {"time", time}}; };
  Port_LuckyGameLog& log = *planPorts()->planLuckGameLog;
  size_t announced = 0;
  log.OnInsertData = {forever(), [&](const std::vector<GetLuckyGameAwardsVo>& news) { announced += news.size(); }};

  log.Load(Json::list({draw(me, 2, 1), draw(me, 1, 2), draw(me + 1, 1, 3)}), LuckGameLogType::ALL);
  log.Load(Json::list({draw(me + 1, 3, 4)}), LuckGameLogType::MY);
  CHECK(log.GetListUserLog(7, LuckGameLogType::MY).size() == 2);
  CHECK(log.GetListUserLog(7, LuckGameLogType::ALL).size() == 1);
  // These twenty draws have the times 10 to 29. With 29 in front and 10 at the back, the list runs
  // from new to old, and the row from the loads above, whose time is 4 at most, has been pushed
  // out.
  for (int time = 10; time < 30; ++time) log.LoadSpecialLog(draw(me + 1, 3, time));
  CHECK(announced == 1);
  CHECK(log.GetListUserLog(7, LuckGameLogType::ALL).front()->time == 29);
  CHECK(log.GetListUserLog(7, LuckGameLogType::ALL).back()->time == 10);
  // An entry without a number gets 1, so i_1 becomes i_1:1. A third part is cut off, so i_2:3:9
  // becomes i_2:3. An entry of four parts, such as a:1:2:3, is left out altogether.
  CHECK(LuckyGameController::HandlerAwards("gold:5,i_1,i_2:3:9,a:1:2:3") == "gold:5,i_1:1,i_2:3");
}

TEST_CASE("the other games' ports merge the server's replies") {
  Guest guest;

  Port_ExchangeActivity& stall = *planPorts()->exchangeActivity;
  // The first line gives the info after its #, and each further line that isn't empty is one trade
  // with its limit at the end. The empty line takes no index, so the trades 0, 1 and 2 have the
  // limits 5, -1 and 1.
  stall.LoadBaseData(makeFrom<Base_plan>({{"id", 5}, {"property", "tent#Trade\ngold:1#spar:1#5\n\ngold:2#spar:2#-1\ngold:3#spar:3#1"}}));
  stall.LoadUserData({{"pid", 5}, {"getnum", "5,9,0"}, {"status", "0,1,0"}});
  CHECK(stall.GetExchangeActivitData(5).info == "Trade");
  // Trade 0 was made 5 times with a limit of 5 and is used up. Trade 1 was made 9 times and stays
  // open, because -1 means no limit.
  CHECK_FALSE(stall.IsCanExchange(*stall.GetBaseExchangeData(5, 0)));
  CHECK(stall.IsCanExchange(*stall.GetBaseExchangeData(5, 1)));
  // Without an index, each flag of the status is flipped: 0,1,0 gives 1,0,1. With an index, just
  // that flag is flipped, which gives 0,0,0. Both results start from the loaded 0,1,0, so the
  // method returns the new status and doesn't keep it. An empty status counts as 1 for each trade,
  // which is why flipping flag 1 gives 1,0,1 further down.
  CHECK(stall.SetRedStatus(5) == "1,0,1");
  CHECK(stall.SetRedStatus(5, 1) == "0,0,0");
  stall.LoadUserData({{"pid", 5}, {"status", ""}});
  CHECK(stall.SetRedStatus(5, 1) == "1,0,1");

  Port_PlanSnatchLog& results = *planPorts()->planSnatchLog;
  // Twelve ids arrive out of order and ten entries stay, with 12 in front. The id 3 comes twice,
  // and its second load sets isGet on the entry at the back, so 1 and 2 are the ones that had to
  // go.
  for (const int id : {3, 12, 1, 2, 4, 5, 6, 7, 8, 9, 10, 11}) results.Load({{"pid", 5}, {"id", id}});
  results.Load({{"pid", 5}, {"id", 3}, {"isGet", true}});
  REQUIRE(results.GetDataAll(5).size() == 10);
  CHECK(results.GetDataAll(5).front()->id == 12);
  CHECK(results.GetDataAll(5).back()->isGet);

  Port_GameEgg& eggs = *planPorts()->gameEgg;
  eggs.LoadBaseData(Json::parse(R"([{"pid": 5, "id": 1}, {"pid": 7, "id": 2}])"));
  eggs.LoadBaseData(Json::parse(R"([{"pid": 5, "id": 3}])"));
  CHECK(eggs.GetGameData(5)->ListBaseData[0]->id == 3);
  CHECK(eggs.GetGameData(7)->ListBaseData.size() == 1);

  Port_planTreasure& treasure = *planPorts()->planTreasure;
  treasure.Load(Json::list({Json{{"pid", 5}, {"id", 1}, {"uid", -1}}, Json{{"pid", 5}, {"id", 2}, {"uid", loadedPlayer()->uid}}}));
  CHECK(treasure.GetUserOne(5)->id == 2);
  // This row has no uid. It must be merged into the one with the same id, because GetUserOne finds
  // the player's row by its uid, and a replaced row would have lost it.
  treasure.Load({{"pid", 5}, {"id", 2}, {"num", 3}});
  CHECK(treasure.GetUserOne(5)->num == 3);

  // A 1 in the status is enough for a red tip. With 2 everywhere, the tip is red until isGet is 1.
  // A status of 2s and a 0 gives none.
  for (const auto& [status, isGet, red] : {std::tuple{"1,2,0", 0, true}, {"2,2,2", 0, true}, {"2,2,2", 1, false}, {"2,0,2", 0, false}}) {
    port<PuzzlePort>()->Load({{"status", status}, {"isGet", isGet}});
    CHECK_MESSAGE(port<PuzzlePort>()->IsRedTip() == red, status);
  }
}

TEST_CASE("the disc's pointer stops at its target from every position, without a slow extra lap") {
  const Ref<SceneObject> disc = create("disc");
  const Ref<TurnTable> table = disc->add<TurnTable>();
  // way holds both ends of a turn: way / 8 is the field where the pointer starts, and way % 8 the
  // one where it has to stop, each 45 degrees wide. With way = 19 it starts at 90 degrees and
  // stops at 135.
  for (const int laps : {2, 5})
    for (int way = 0; way < 64; ++way) {
      float angle = -1;
      int ends = 0, steps = 0;
      table->setData(float(way / 8 * 45), 8, laps, way % 8, {forever(), [&](float now) { angle = now, ++steps; }},
                     {forever(), [&] { ++ends; }});
      // The loop goes on after the stop, so that a second end callback would be counted, too.
      for (int frame = 0; frame < 700; ++frame) table->onUpdate();
      REQUIRE_MESSAGE(ends == 1, way);
      CHECK(angle == float(way % 8 * 45));
      CHECK(steps > 300);
    }
  const Ref<DiscLightManage> lamps = disc->add<DiscLightManage>();
  // Each lamp covers the 45 degrees around its own angle, so the borders lie halfway, the first at
  // 22.5. 340 is 20 degrees short of a full turn and belongs to lamp 0 again, while 337 is still
  // nearer to lamp 7 at 315.
  for (const auto& [angle, lamp] : {std::pair{340.f, 0}, {337.f, 7}, {22.f, 0}, {23.f, 1}}) CHECK(lamps->getCurrIndex(angle) == lamp);
  destroyNow(disc);
}

TEST_CASE("the games pay nothing that wasn't earned") {
  Guest guest;
  guest.world.command("set user.spar = 30, user_games.eyeDraws = 0, user_plan_betting.free = 0");
  const std::pair<const char*, const char*> cheats[] = {
      {"Plan.getWheelPrize", R"({"pid": 408, "type": 1})"},
      {"Plan.lottery", R"({"id": 413})"},
      {"Plan.lottery", R"({"id": 413, "index": 8})"},
      {"Plan.breakEgg", R"({"pid": 412, "id": 3})"},
      {"Plan.breakEgg", R"({"pid": 412, "id": 4})"},
      {"Plan.breakEgg", R"({"pid": 412, "id": 7})"},
      {"PlanExchange.getAward", R"({"pid": 427, "index": 0})"},
      {"PlanRechargePump.pump", R"({"pid": 446})"},
      {"PlanRechargePump.refresh", R"({"pid": 446})"},
      {"PlanRechargePump.getRefreshAward", R"({"pid": 446})"},
      {"PlanTurntable.getAward", "{}"},
      {"Plan.Buy", R"({"pid": 404, "snid": 5})"},
      {"Plan.Add", R"({"pid": 411})"},
      {"Activity_bank.Desposit", R"({"type": 0, "addSpar": "-100"})"},
      {"Activity_bank.GetAward", R"({"type": 0, "day": 0})"},
      {"Activity_bank.GetAward", R"({"type": 1, "day": 6})"},
      {"Puzzle.update_Puzzle", R"({"num": 9})"},
      {"Puzzle.award_Puzzle", "{}"},
  };
  for (const auto& [request, parameters] : cheats) {
    const Json reply = guest.ask(request, Json::parse(parameters));
    CHECK_MESSAGE((reply.has("err") || reply.has("user_tip")), request, parameters);
  }
  CHECK(guest.world.command("get user.spar") == "30");
  for (const std::string& error : takeErrors())  // a guest has no screen, and no tables for the way to the store
    CHECK((error == "there is no view TipSys" || error.starts_with("user_tip: no database is open")));
}

TEST_CASE("the patrons' bargains are sold on their own day, and a new week of supplies only after the first is collected") {
  Guest guest;
  const int weekday = as<int>(Json::parse(guest.world.command("get weekday(now)")));
  // Moves the clock to weekday 3 from whichever day it is now: from 5 it goes 5 days on, because
  // (10 - 5) % 7 is 5. With 3 instead of 10, the remainder would be negative for later weekdays,
  // and time would go back.
  guest.world.command("time +" + text((10 - weekday) % 7 * 86400));
  guest.world.command("set user.spar = 1000");
  const auto buy = [&](int page) { return guest.ask("PlanSevenAct.getAward", {{"id", page}, {"index", 0}}).has("addWards"); };
  CHECK_FALSE(buy(112));
  CHECK(buy(132));

  const auto progress = [&] { return guest.ask("PlanCharge4DailyAw.open")["planCharge4DailyAw"]["user"]; };
  guest.world.command("call Offers.mine");
  // The start lies 8 days back and counts as day 1, so today is day 9. With 6 awards taken the
  // next one is 7, and the round goes on past its seventh day until that one is taken. Then day 0
  // and award 1 stand for a round that hasn't begun.
  guest.world.command("set user_offers.secondDay = now - 8 * 86400, user_offers.secondTaken = 6");
  CHECK(progress()["day"] == 9);
  CHECK(progress()["dayAw"] == 7);
  guest.world.command("set user_offers.secondTaken = 7");
  CHECK(progress()["day"] == 0);
  CHECK(progress()["dayAw"] == 1);
  takeErrors();  // a guest has no screen for the refusal
}

TEST_CASE("each day of the bank pays for the deposit of that day") {
  Guest guest;
  guest.world.command("set user.spar = 2000");
  const auto put = [&](int rubies) { return guest.ask("Activity_bank.Desposit", {{"type", 1}, {"addSpar", text(rubies)}}); };
  const auto owed = [&] { return guest.world.command("get split(user_activity_bank.awards)"); };
  put(200);
  // The seven days pay 1, 1, 2, 2, 3, 3 and 3 percent of the 200, and the last one also gives the
  // deposit back: 6 + 200 = 206.
  CHECK(owed() == R"(["2","2","4","4","6","6","206"])");
  guest.world.command("time +518400");
  put(800);
  // Six days later, just the last day is left. It takes the whole new deposit and its 3 percent:
  // 206 + 800 + 24 = 1030. The days before it keep their amounts.
  CHECK(owed() == R"(["2","2","4","4","6","6","1030"])");
  guest.ask("Activity_bank.GetAward", {{"type", 1}, {"day", 0}});
  CHECK(guest.world.command("get user.spar") == "1002");
  guest.world.command("time +86400");
  CHECK(put(200).has("user_tip"));  // the deposit couldn't be paid back: no day is left
  CHECK(guest.world.command("get user.spar") == "1002");
  takeErrors();
}

TEST_CASE("a week's deposit that is collected in the next round makes room for another") {
  Guest guest;
  guest.world.command("set user.spar = 400");
  const auto deposits = [&] {
    guest.ask("Activity_bank.Desposit", {{"type", 1}, {"addSpar", "200"}});
    return guest.world.command("get user_activity_bank.deposit");
  };
  CHECK(deposits() == "200");
  guest.world.command("time +1209600");
  for (int day = 0; day < 7; ++day) guest.ask("Activity_bank.GetAward", {{"type", 1}, {"day", day}});
  CHECK(guest.world.command("get user_activity_bank.deposit") == "0");
  CHECK(deposits() == "200");
}

TEST_CASE("after two weeks, the eggs' finds are bought back and the trades open again") {
  Guest guest;
  guest.world.command("give ei_3:2,i_3150:3");
  guest.ask("PlanExchange.getAward", {{"pid", 427}, {"index", 0}});
  guest.world.command("time +1209600");
  CHECK(guest.ask("Plan.openTab", {{"pid", 427}})["user_plan_exchange"]["getnum"] == "0,0,0,0,0,0");
  CHECK(planPorts()->gameEgg->GetUserEggItem(412, 3)->num == 0);
  CHECK(guest.world.command("get join(user_mail, \"prizes\")").find("spar:8") != std::string::npos);
}

TEST_CASE("the wheel's light stops on the prize that the server paid") {
  Game game({.level = 30});
  game.play("server give spar:500");
  game.play("open ActivityYY 408");
  game.play("wait ActivityYY/contentPanel/LuckyGameController/button_free");
  LuckyGameController::Instance->SetSkip(false);
  for (int spin = 0; spin < 4; ++spin) {
    LuckyGameController::Instance->OnClickBtnOneTime();
    game.play("wait TipAwardNew");
    const std::string field = text(LuckyGameController::Instance->awardsController->curIndex);
    // The log has the newest draw in front, so own[0] is this spin. Its content must be the award
    // of the field under the light.
    const auto& own = planPorts()->planLuckGameLog->GetListUserLog(408, LuckGameLogType::MY);
    REQUIRE(own.size() == size_t(spin + 1));
    CHECK(game.world.command("get wheel_prizes[" + field + "].award") == Json(own[0]->content).dump());
    game.play("close TipAwardNew");
    // The old window has to be gone first, or the wait of the next spin would find it at once.
    game.play("gone TipAwardNew");
  }
}

TEST_CASE("on an exchange's last day, the open page counts down") {
  Game game({.level = 30});
  const std::string stall = "ActivityYY/contentPanel/ExchangeActivityController/", clock = "text " + stall + "txt_leastTime";
  game.play("server time +" + game.play("server get dayBegins(dayOf(now) + 14) - now - 3600"));
  game.play("step 1");
  game.play("open ActivityYY 427");
  game.play("wait " + stall + "tableView/0/btnExchange");
  const std::string before = game.play(clock);
  game.play("step 2");
  CHECK(game.play(clock) != before);
}

TEST_CASE("the wheel's best prize brings a share of the pot, each prize has its own light, and watching players are told") {
  Guest guest({.level = 30});
  guest.world.command("give spar:60000");
  Visitor watcher(guest.world);
  watcher.enter();
  watcher.ask("Plan.get", {{"pid", 408}});
  bool isBest = false;
  // The best prize is a matter of luck, so the loop spins until it comes, 99 times at most. The
  // check after the loop fails if it never did.
  for (int spins = 0; spins < 99 && !isBest; ++spins) {
    const Json won = guest.ask("Plan.getWheelPrize", {{"pid", 408}, {"type", 1}});
    const std::vector<std::string> awards = split(won["wheelAwards"].text()), lights = split(won["types"].text());
    REQUIRE(awards.size() == lights.size());
    for (size_t i = 0; i < awards.size(); ++i) {
      CAPTURE(awards[i]);
      const bool isLucky = awards[i].starts_with("pf_") || awards[i].starts_with("spar:") || awards[i].starts_with("i_1003:");
      CHECK((lights[i] != "1") == isLucky);
      isBest |= awards[i].starts_with("pf_") && lights[i] == "3";
    }
    if (isBest) CHECK(won["wheelAwards"].text().find("spar:") != std::string::npos);
  }
  CHECK(isBest);
  watcher.ask("Guild.onlineNum");  // the reply comes after all pushes
  CHECK(std::ranges::any_of(watcher.messages, [](const Json& push) { return push["1"]["sigType"] == "Wheel"; }));
}

TEST_CASE("an exchange that ends while its page is open asks the server once more, and no more") {
  Game game({.level = 30});
  const std::string stall = "ActivityYY/contentPanel/ExchangeActivityController/";
  game.play("open ActivityYY 427");
  game.play("wait " + stall + "tableView/0/btnExchange");
  int asked = 0;
  SocketController::SetHandler("base_plan", {forever(), [&](const Json&) { ++asked; }});
  game.play("server time +1300000");
  // The clock is 15 days on, past the end of the stall. The second pass draws the page again and
  // must not raise the count.
  for (int redraw = 0; redraw < 2; ++redraw) {
    game.play("step 1");
    game.play("click " + stall + "img_select");
    game.play("step 3");
    CHECK(asked == 2);  // two requests: for the new day's events, and for the end of the stall
  }
  // The handler writes to asked, which is destroyed before game, so the handler has to go first.
  SocketController::RemoveHandler("base_plan");
}

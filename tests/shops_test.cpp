/*
 * Checks what the player is offered and what is really sold. The first cases build records in
 * place and look at how they are read. The later ones run a whole game: play drives it like a
 * player, and world.command looks at the server's side, so the two can be compared.
 */
#include <doctest/doctest.h>

#include "data/Port_Charge.h"
#include "data/activities/Port_Activity.h"
#include "features/carnival/Port_Seven.h"
#include "features/shops/Port_Exchange.h"
#include "platform/AdManager.h"
#include "tests/game.h"
#include "ui/views/shell.h"

TEST_CASE("a price above 32 bits isn't cut") {
  shops::ExchangeItemData goods;
  goods.SetRecord(shops::ExchangeCellType::Silver, "7,i_1001:50000,gold,50000,0");
  // 50,000 pieces at 50,000 each make 2.5 billion, more than the 2,147,483,647 that a signed
  // 32-bit int can hold.
  CHECK(goods.total() == 2'500'000'000);
  CHECK(goods.discount == 0);
}

TEST_CASE("an offer for money has the price of the player's store, unless it can't be bought yet") {
  DataPort::CreatPort_DataPort();
  port<Port_Gear>()->SetValueList({makeFrom<OrvelSkuDetail>({{"fpid", "purse"}, {"priceInfo", "€4.49"}})});
  // The store knows just the purse, so one case shows its price. No product, a product unknown to
  // the store or an override text all leave the price that the cell came with.
  const std::string cases[][3] = {{"", "", "$3.99"}, {"purse", "", "€4.49"}, {"chest", "", "$3.99"}, {"purse", "VIP 2 and up", "$3.99"}};
  for (const auto& [fpid, instead, price] : cases)
    CHECK(makeFrom<shops::ExchangeItemCell>({{"fpid", fpid}, {"tipOverride", instead}, {"bottomTxt", "$3.99"}})->GetButtonTxt() == price);
}

TEST_CASE("a task's awards are where its kind puts them") {
  // The target is first in each line, but the awards are field 1, 2, 3 or 4 (from 0), depending on
  // the kind. Title and jump key follow the awards, and a further field, as in kind 60, must not
  // disturb them.
  const std::pair<int, const char*> lines[] = {{3, "10#gold:5#Win#Copy"},
                                               {5, "10#x#gold:5#Win#Copy"},
                                               {48, "10#x##gold:5#Win#Copy"},
                                               {75, "10#x#y#z#gold:5#Win#Copy"},
                                               {60, "10#x#gold:5#Win#Copy#13"}};
  for (const auto& [kind, line] : lines) {
    const carnival::Task task(kind, line);
    CHECK(format("{0} {1} {2} {3}", task.target, task.awards, task.title, task.jumpKey) == "10 gold:5 Win Copy");
  }
}

TEST_CASE("each list of plans is complete: missing plans leave, and the others keep their records") {
  activities::Port_Activity port;
  port.LoadBasePlan(Json::parse(R"([{"id":1,"type":4},{"id":2,"type":16,"btntype":"3,101"}])"));
  const Ref<Base_plan> kept = port.GetListBasePlanByType(16);
  port.LoadBasePlan(Json::parse(R"([{"id":3,"type":5},{"id":2,"status":1}])"));
  REQUIRE(port.listPlan.size() == 2);
  // The same object, not an equal one: plan 2 is updated in place and stays ahead of the new plan
  // 3, though the second list names 3 first.
  CHECK(port.listPlan[0] == kept);
  CHECK(port.IsPlanCanGetPrize(2));
  CHECK(port.GetListBasePlan(3).size() == 1);
  // Of "3,101" just the first number finds the plan. It came with the first list and survived the
  // second, which doesn't mention it.
  CHECK(port.GetListBasePlan(101).empty());
}

TEST_CASE("if purchases are off, the store stays closed and a card can't be ordered") {
  Game game({.level = 20});
  GameVO::channelC.erase("1");
  CHECK_FALSE(OpenUI("Charge"));
  game.play("open MonThCardharge");
  game.play("wait MonThCardharge/cardMonth/btnBuy");
  game.play("click MonThCardharge/cardMonth/btnBuy");
  game.play("step 2");
  // The card's view still opens and its button can be clicked, so the proof is that no order
  // exists afterwards.
  CHECK(game.world.command("get count(orders)") == "0");
}

TEST_CASE("the guild's haggling science lowers every price in its shop") {
  Game game({.level = 20, .veteran = true, .target = Painter::Target::none});
  game.lever(R"(set guild = guilds[user.gid], guild.slv = "0,1,0")");
  game.lever(R"(call Exchange.open with ask = {type = "guild"})");
  // Without this, an empty shop would pass the check at the end.
  CHECK(game.world.command("get count(shop_shelves)") != "0");
  // Removes the rows of other shops and those at least 2 percent below the normal price, such as
  // 98 for goods of 100. Whatever is left wasn't lowered.
  game.lever("delete shop_shelves where shop != 3 or price * 100 <= 98 * shop_goods[it.goods].price");
  CHECK(game.world.command("get count(shop_shelves)") == "0");
}

TEST_CASE("the market and the pedlar offer as many pieces as the player can still use, and the server sells no more") {
  Game game({.veteran = true});
  game.play("server call Start.full");
  game.play("server add user_ride with rid = 5005, lv = 1");
  game.play("server set user_charge_card.isBuy = true");
  game.play("server add user_equip_tower_shop with tsid = 1, end_time = now + 1000, isbuy = \"0,0,0,0\"");
  game.play("server give rf_5006:45");
  game.play("server set lord = user_pet[1001], lord.grow = 29, lord.pet_upgrade = lord.pet_upgrade - 1, lord.card = 10");
  std::vector<std::string> limited;
  const auto compare = [&](const std::string& award, const std::string& request) {
    CAPTURE(award);
    // The purchase is just tried and must leave no trace, since 1, room and room + 1 pieces are
    // asked for from the same state.
    const auto sells = [&](int many) { return !game.world.command("try " + format(request, many)).starts_with("refused"); };
    const int room = shops::Port_Exchange::room(award);
    CHECK(sells(1) == (room > 0));
    // A room of 99 or more counts as unlimited and isn't compared further.
    if (room >= 99) return;
    limited.push_back(award);
    if (room > 0) CHECK((sells(room) && !sells(room + 1)));
  };
  // The format is filled in two steps: the id now, while "{0}" is put in for the number, which
  // sells fills in later.
  for (const Ref<shops::ExchangeItemData>& goods : shops::exchange()->GetPagingCommonItems(int(shops::ExchangeCommonCellType::Item)))
    compare(goods->award, format("Exchange.buy {type = 0, id = {0}, num = {1}}", goods->id, "{0}"));
  for (const char* star : {"1", "99"}) {
    game.play(std::string("server set tower = user_wartower[3102], tower.lv = 1, tower.star = ") + star);
    // This request has no place for a number, so the server's answer is the same for any count.
    // The comparison can hold only for a room of 0 or of at least 99.
    compare("wtf_3102:5", "EquipTower.buy {tsid = 1, index = 2}");
  }
  CHECK(join(limited) == "i_1046:1,rf_5005:1,rf_5006:1,pf_1001:1,wtf_3102:5");
}

TEST_CASE("an ad that is replaced, can't be ordered or belongs to the last player fails once and frees the screen") {
  Game game;
  std::vector<std::string> heard;
  const auto ask = [&] {
    AdManager::I()->ShowRewardedAd(
        "{}", {forever(), [&](bool seen, const std::string&, int code) { heard.push_back(seen ? "seen" : text(code)); }},
        {forever(), [&](bool plays) { heard.push_back(plays ? "plays" : "free"); }});
  };
  GlobalData::I()->genAdUrl = "http://127.0.0.1:1/";
  ask();
  ask();
  // The second request pushes out the first, which fails at once with -1. The screen is freed
  // before the failure is told.
  CHECK(join(heard) == "free,-1");
  game.drive.until([&] { return heard.size() > 2; }, 60);
  // Time for a second failure to show up, which must not happen.
  game.play("step 10");
  CHECK(join(heard) == "free,-1,free,-4");
  ask();
  AdManager::End();
  game.play("step 10");
  CHECK(join(heard) == "free,-1,free,-4,free,-9999");
}

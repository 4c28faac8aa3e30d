// What the nights leave a player: what he has bought for his days stays, and each day and week that he was away is paid, once.
#include <map>

#include "tests/guest.h"

namespace {

struct Player : Guest {
  using Guest::Guest;
  int get(const std::string& term) { return as<int>(Json(world.command("get " + term))); }
  void pass(int days) { lever("time +" + text(86400 * days)); }
  int letters(const std::string& title) {
    int found = 0;
    const std::string wanted = Json::parse(world.command("get text(\"" + title + "\")")).text();
    for (const Json& letter : Json::parse(world.command("get user_mail")).items()) found += letter["title"] == wanted;
    return found;
  }
};

}  // namespace

TEST_CASE("further attempts that he has bought and not used are his over the nights, and grow no more by them") {
  // By the kinds of base_cost_get: what he has left, or has used, where more than all leaves less than none.
  const std::map<int, std::string> attempts{
      {8, "user_experience_num[1].num"},        {9, "user_experience_num[2].num"},      {10, "user_experience_num[3].num"},
      {11, "0 - user_experience_hunt_num.num"}, {12, "user_equip_tower_num.num"},       {13, "0 - user_rewardorder.resetNum"},
      {16, "0 - user_copy_daily_num[1].num"},   {17, "0 - user_copy_daily_num[2].num"}, {18, "0 - user_copy_daily_num[3].num"},
      {19, "0 - user_copy_daily_num[4].num"},   {20, "0 - user_copy_daily_num[5].num"}, {23, "0 - user_dart.haul_num"},
      {24, "0 - user_dart.robber_num"}};
  Player player({.level = 60, .veteran = true});
  for (const char* begun : {"EquipTower.init", "ExperienceHunt.init", "RewardOrder.init", "Dart.init"})
    player.lever(std::string("call ") + begun);
  for (int stage = 1; stage <= 5; ++stage) player.lever(format("call CopyDaily.init with ask = {{dcid = {0}}}", stage));
  player.pass(1);  // all are full
  player.lever("set user.spar = 100000");

  std::map<int, int> full;
  for (const Json& price : Json::parse(player.world.command("get base_cost_get")).items()) {
    const int kind = as<int>(price["type"]);
    if (price["props_cost"].text().empty() || full.contains(kind)) continue;
    CAPTURE(kind);
    REQUIRE(attempts.contains(kind));
    full[kind] = player.get(attempts.at(kind));
    player.ask("Item.buyOrUsePropsAddNum", {{"isbuy", 1}, {"isuse", 1}, {"type", kind}, {"num", 1}});
    CHECK(player.get(attempts.at(kind)) == full[kind] + 1);
  }
  CHECK(full.size() == attempts.size());
  for (const int days : {1, 1, 30}) {
    player.pass(days);
    for (const auto& [kind, before] : full) CHECK_MESSAGE(player.get(attempts.at(kind)) == before + 1, "kind ", kind);
  }
}

TEST_CASE("midnight deals a new disc while no bet stands on the old one") {
  Player player({.level = 30});
  for (const char* bets : {"", "0,1,5"}) {
    player.lever(format("set user_plan_betting.area = \"{0}\"", bets));
    const std::string disc = player.world.command("get user_plan_betting.award");
    player.pass(1);
    CHECK((player.world.command("get user_plan_betting.award") == disc) == !std::string_view(bets).empty());
    CHECK(Json::parse(player.world.command("get user_plan_betting.area")) == bets);
  }
}

TEST_CASE("what a higher VIP level brings each day more than the former, he has at once, and only once") {
  Player player({.level = 60, .veteran = true});
  player.lever("call EquipTower.init");
  player.lever("set user.vip = 0, user.spartotal = 0, user_equip_tower_num.num = 0, aid = user_fight_vip[1], aid.num = 3");
  player.lever("call Recharge.deliver with ware = products[4]");
  const int level = player.get("user.vip"), more = player.get("rights.equip_tower - base_vip[1].equip_tower");
  REQUIRE((level > 0 && more > 0));
  for (int purchases = 1; purchases <= 2; ++purchases) {
    CHECK(player.get("user_equip_tower_num.num") == more);
    CHECK(player.get("user_fight_vip[1].num") == 3 + 5 * level);
    player.lever("call Recharge.deliver with ware = products[1]");
    REQUIRE(player.get("user.vip") == level);
  }
}

TEST_CASE("each day and week that the game was closed is paid by its own letter, and none comes twice") {
  for (const int days : {1, 3, 8, 31}) {
    CAPTURE(days);
    Player player({.level = 60, .veteran = true});
    for (const char* page : {"Ladder.InitLadder", "SuperSport.open", "NewRank.init"}) player.ask(page);
    const std::string weeks = "floor((dayOf(now) + 3) / 7)";
    const int before = player.get(weeks);
    player.pass(days);
    for (int looks = 1; looks <= 2; ++looks) {
      CHECK(player.letters("Arena/dayPay") == days);
      CHECK(player.letters("Arena/weekPay") == player.get(weeks) - before);
      CHECK(player.letters("Arena/sportDay") == days);
      CHECK(player.letters("Plan/3801") == 3);  // the day's champions
      player.ask("Main.turn");
    }
  }
}

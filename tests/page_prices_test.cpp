// What a page says that something costs or brings is what the world's rule takes and gives; a page that offers nothing is refused.
#include "features/manor/Port_Manor.h"
#include "tests/game.h"
#include "ui/blocks/CostLine.h"

namespace {

// How much of it the request would take (below nothing) or give, as the lever "try" tells.
int64_t change(const std::string& answer, const std::string& code) {
  for (const std::string& part : split(answer, ','))
    if (const size_t at = part.find(code + " "); at != std::string::npos && trimmed(part).starts_with(code + " "))
      return as<int64_t>(Json(replaced(replaced(part.substr(at + code.size() + 1), "+", ""), "−", "-")));
  return 0;
}

// "<sprite name=spar> 1,200 of yours" is 1200.
int64_t firstNumber(const std::string& text) {
  std::string digits;
  bool isMarkup = false;
  for (const char c : text) {
    if (c == '<' || c == '>') isMarkup = c == '<';
    else if (!isMarkup && isdigit(uint8_t(c))) digits += c;
    else if (!isMarkup && c != ',' && !digits.empty()) break;
  }
  return as<int64_t>(Json(digits));
}

struct Deal {
  const char* what;
  std::vector<std::string> way;  // to the page that names the price
  const char* price;             // a text, or a line of costs
  const char* request;
  const char* money;
};
const std::vector<Deal> deals{
    {"the gold vein",
     {"open GoldPointing", "wait GoldPointing/btnOnce"},
     "GoldPointing/_sparText",
     "GoldPointing.SparExchangeGold {num = 1}",
     "spar"},
    {"the gold vein, for the fourth time",
     {"server set user.goldenNum = 3", "open GoldPointing", "wait GoldPointing/btnOnce"},
     "GoldPointing/_sparText",
     "GoldPointing.SparExchangeGold {num = 1}",
     "spar"},
    {"saved souls",
     {"server set user.saveSoul = 47", "open SuperEquip", "wait SuperEquip/tabController/2", "click SuperEquip/tabController/2",
      "wait SuperEquip/superEquipSoul/btnAdd", "click SuperEquip/superEquipSoul/btnAdd", "wait SuperEquip/superEquipGetSoul/btnGetPrice"},
     "SuperEquip/superEquipGetSoul/txtGetPrice",
     "Artifact.buyback_soul",
     "spar"},
    {"three shards fused",
     {"server give pf_1012:38", "open Forge", "wait Forge/tbView/0", "click Forge/tbView/0", "click Forge/tbView/0",
      "click Forge/tbView/0"},
     "Forge/cost",
     "FurnaceNew.ordinaryFuse {cardlist = '1012:1,1012:1,1012:1', num = 1, assignation = 0}",
     "gold"},
    {"a harvest before its time",
     {"open TipManorHookQuick", "wait TipManorHookQuick"},
     "TipManorHookQuick/txt_cost",
     "Homeland.getQuickReward",
     "spar"},
    {"a hero for hire",
     {"open HeroPanel {\"$type\": \"User_pet\", \"pid\": 1008}", "wait HeroPanel/btnBuy"},
     "HeroPanel/cost",
     "Pet.buyPet {pid = 1008}",
     "gold"},
    {"another attempt",
     {R"(open TipCostGet {"$type": "TipCostGetVo", "canBuyNum": 7, "baseCostGet": {"type": 11, "cost": "i_2090:1", "get": 1}})",
      "wait TipCostGet 2", "click TipCostGet/btnOpenBuy"},
     "TipCostGet/txtPrice",
     "Item.buyOrUsePropsAddNum {isbuy = 1, type = 11, num = 1}",
     "spar"}};

}  // namespace

TEST_CASE("prices on pages are those that the world takes, and what a page has not to offer is refused") {
  Game game({.level = 40});
  game.lever("set user.oldLv = user.lv");
  const auto tried = [&](const char* request) { return game.world.command(std::string("try ") + request); };
  for (const Deal& deal : deals) {
    CAPTURE(deal.what);
    game.lever("set user.gold = 2000000, user.spar = 5000");
    for (const std::string& step : deal.way) game.play(step);
    const int64_t due = -change(tried(deal.request), deal.money);
    CHECK(due > 0);
    if (const Ref<CostLine> line = cast<CostLine>(Drive::there(deal.price).component)) {  // it tells whether he can pay
      game.lever(format("set user.{0} = {1}", deal.money, due));
      CHECK(line->canPay(false));
      game.lever(format("set user.{0} = {1}", deal.money, due - 1));
      CHECK_FALSE(line->canPay(false));
    } else CHECK(firstNumber(Drive::textOf(deal.price)) == due);
    game.play("close " + split(deal.price, '/')[0]);
  }

  game.lever("set user.goldenNum = 50");
  game.play("open GoldPointing"), game.play("wait GoldPointing/_sparNumRunOut");
  game.play("expect false = shown GoldPointing/btnOnce");
  CHECK(tried("GoldPointing.SparExchangeGold {num = 1}") == "refused: World/noTries");

  // What has gathered: the rule gives as much as the page shows.
  game.ask("Homeland.init");
  game.lever("time +7200");
  CHECK(game.until([&] { return manor::home()->goldStockInSteps() == change(tried("Homeland.getGoldOre"), "gold"); }));
  CHECK(manor::home()->goldStockInSteps() > 0);
  game.lever("delete user_homeland_cell where hid == 11");
  game.lever("add user_homeland_cell with id = 11, hid = 11, lock_uid = 1, lock_uid_lv = 3, lock_times = now - 7200");
  const Ref<User_homeland_cell> cell = manor::home()->cellOf(11);
  CHECK(game.until([&] { return manor::Port_Manor::captiveGold(*cell) == change(tried("Homeland.cellFreed {hid = 11}"), "gold"); }));
  CHECK(manor::Port_Manor::captiveGold(*cell) > 0);
}

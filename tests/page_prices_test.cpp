// A page's price is what the server's rule takes, and its offer what the rule gives. The server refuses what a page doesn't offer.
#include "features/manor/Port_Manor.h"
#include "tests/game.h"

namespace {

// Returns how much of a currency a request gives, or takes (negative), by the answer of the lever "try". It also reads a line of costs.
int64_t change(const std::string& answer, const std::string& code) {
  // Splits the answer at commas and takes the first part that begins with the code and a space.
  // For "gold −500, spar +20" the code "spar" gives 20 and "gold" gives -500. The plus sign and
  // the typographic minus are replaced because JSON numbers allow neither. Amounts must carry no
  // thousands separator, since the split would cut them.
  for (const std::string& part : split(answer, ','))
    if (const size_t at = part.find(code + " "); at != std::string::npos && trimmed(part).starts_with(code + " "))
      return as<int64_t>(Json(replaced(replaced(part.substr(at + code.size() + 1), "+", ""), "−", "-")));
  // No part names the currency, so nothing of it changed.
  return 0;
}

// "1,200 of yours" is 1200, and "4.00K" 4000.
int64_t priceIn(std::string text) {
  // Drops what stands before the first digit. With no digit the search gives npos, and the min
  // turns that into an empty text where substr would otherwise throw.
  text = text.substr(std::min(text.find_first_of("0123456789"), text.size()));
  // This is npos when the number runs to the end of the text, which is why the size is compared
  // before the character is read below.
  const size_t end = text.find_first_not_of("0123456789,.");
  // For "4.00K" end is 4, so 4.00 is multiplied by 1000. The K counts only directly behind the
  // number. Rounding matters because a decimal fraction times 1000 can land just below the whole
  // number.
  return std::lround(as<double>(Json(replaced(text.substr(0, end), ",", ""))) * (end < text.size() && text[end] == 'K' ? 1000 : 1));
}

// One purchase: the test plays the way, tries the request while the page is open, and compares
// what it takes with the price shown.
struct Deal {
  const char* what;
  std::vector<std::string> way;  // steps to the page with the price
  // Its first segment must be the page's name, because the test closes the page by it.
  const char* price;             // path of a text, or of a line of costs
  const char* request;
  // The currency's code as the answer writes it, which may also be an item such as i_2107. A shown
  // price that starts with it is read as a line of costs.
  const char* money;
};
// All rows run in order in one game, and only gold and spar are reset between them. The first row
// relies on this order: it sets no goldenNum, while the second leaves it at 3.
const std::vector<Deal> deals{
    {"buying gold",
     {"open GoldPointing", "wait GoldPointing/btnOnce"},
     "GoldPointing/_sparText",
     "GoldPointing.SparExchangeGold {num = 1}",
     "spar"},
    {"buying gold, for the fourth time",
     {"server set user.goldenNum = 3", "open GoldPointing", "wait GoldPointing/btnOnce"},
     "GoldPointing/_sparText",
     "GoldPointing.SparExchangeGold {num = 1}",
     "spar"},
    {"buying back souls",
     {"server set user.saveSoul = 47", "open SuperEquip", "wait SuperEquip/tabController/2", "click SuperEquip/tabController/2",
      "wait SuperEquip/superEquipSoul/btnAdd", "click SuperEquip/superEquipSoul/btnAdd", "wait SuperEquip/superEquipGetSoul/btnGetPrice"},
     "SuperEquip/superEquipGetSoul/txtGetPrice",
     "Artifact.buyback_soul",
     "spar"},
    {"fusing three shards",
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
     "HeroPanel/btnBuy",
     "Pet.buyPet {pid = 1008}",
     "gold"},
    {"a hero's next grade",
     {"server call Start.hero with pid = 1003, level = 10, step = 10, many = 60", "open HeroPanel {\"$type\": \"User_pet\", \"pid\": 1003}",
      "wait HeroPanel/btnGradeUp"},
     "HeroPanel/gradePrice",
     "Pet.petUpGrade {id = user_pet[1003].id}",
     "pf_1003"},
    {"another attempt",
     {"server call ExperienceHunt.init",
      R"(open TipCostGet {"$type": "TipCostGetVo", "canBuyNum": 7, "baseCostGet": {"type": 11, "cost": "i_2090:1", "get": 1}})",
      "wait TipCostGet 2", "click TipCostGet/btnOpenBuy"},
     "TipCostGet/txtPrice",
     "Item.buyOrUsePropsAddNum {isbuy = 1, type = 11, num = 1}",
     "spar"},
    {"upgrading a sword",
     {"server delete user_equip", "server add user_equip with eid = 110101, lv = 12", "server give i_2201:2", "open EquipSystem",
      "wait EquipSystem/heroHeadList/tbView/0", "click EquipSystem/heroHeadList/tbView/0", "wait EquipSystem/panelEvolution/btnEvo"},
     "EquipSystem/panelEvolution/txt_gold",
     "Equip.RiseLv {id = join(user_equip, 'id')}",
     "gold"},
    {"a hero's next level in the book",
     {"server give i_2107:4", "server call Start.hero with pid = 1003, level = 40, step = 18, many = 0",
      "server delete book_entry where pid == 1003", "server add book_entry with pid = 1003, lv = 1, gets = 1", "open HeroBook",
      "wait HeroBook/tbView/1", "click HeroBook/tbView/1/card", "wait HeroBook/goGradeTip/btnUp"},
     "HeroBook/goGradeTip/cost",
     "PetBook.upgrade {pid = 1003}",
     "i_2107"}};

// Where a button is grey or hidden, the server must refuse the request.
struct Refusal {
  const char* what;
  // The last wait may name something other than the button: the first row waits for _sparNumRunOut
  // and then examines btnOnce.
  std::vector<std::string> way;
  // The object must exist even when hidden, since its state is read. The first segment is again
  // the page to close.
  const char* button;
  const char* request;
};
// Only the fact of a refusal is checked, so each row should leave a single cause for it: the row
// without iron first gives the i_2201 and the gold. Nothing refills gold between these rows, and
// the last one sets it to 0, so a row added behind it starts without any.
const std::vector<Refusal> refusals{
    {"buying gold is used up",
     {"server set user.goldenNum = 50", "open GoldPointing", "wait GoldPointing/_sparNumRunOut"},
     "GoldPointing/btnOnce",
     "GoldPointing.SparExchangeGold {num = 1}"},
    {"no soul is saved",
     {"server set user.saveSoul = 0", "open SuperEquip", "wait SuperEquip/tabController/2", "click SuperEquip/tabController/2",
      "wait SuperEquip/superEquipSoul/btnAdd", "click SuperEquip/superEquipSoul/btnAdd", "wait SuperEquip/superEquipGetSoul"},
     "SuperEquip/superEquipGetSoul/btnGetPrice",
     "Artifact.buyback_soul"},
    {"no quick harvest is left",
     {"server call Homeland.open", "server set user_homeland_hall.quick_reward = 9", "open TipManorHookQuick", "wait TipManorHookQuick"},
     "TipManorHookQuick/btn_Get",
     "Homeland.getQuickReward"},
    {"a sword that must be strengthened first",
     {"server delete user_equip", "server add user_equip with eid = 110101, lv = 11", "open EquipSystem",
      "wait EquipSystem/heroHeadList/tbView/0", "click EquipSystem/heroHeadList/tbView/0", "wait EquipSystem/panelStrengthen"},
     "EquipSystem/panelEvolution/btnEvo",
     "Equip.RiseLv {id = join(user_equip, 'id')}"},
    {"a fully strengthened sword, but no iron",
     {"server delete user_equip", "server add user_equip with eid = 110101, lv = 12", "server give i_2201:2,gold:9000",
      "server set user.iron = 0", "open EquipSystem", "wait EquipSystem/heroHeadList/tbView/0", "click EquipSystem/heroHeadList/tbView/0",
      "wait EquipSystem/panelEvolution/btnEvo"},
     "EquipSystem/panelEvolution/btnEvo",
     "Equip.RiseLv {id = join(user_equip, 'id')}"},
    {"a hero whose level is too low for the next level in the book",
     {"server set user.gold = 0", "server call Start.hero with pid = 1003, level = 40, step = 3, many = 0", "open HeroBook",
      "wait HeroBook/tbView/1", "click HeroBook/tbView/1/card", "wait HeroBook/goGradeTip"},
     "HeroBook/goGradeTip/btnUp",
     "PetBook.upgrade {pid = 1003}"}};

}  // namespace

TEST_CASE("pages show the prices that the server takes, and the server refuses what they don't offer") {
  Game game({.level = 40});
  game.lever("set user.oldLv = user.lv");
  const auto tried = [&](const char* request) { return game.world.command(std::string("try ") + request); };
  for (const Deal& deal : deals) {
    CAPTURE(deal.what);
    // Done before the way is played, so that a row's own steps can still override these amounts.
    game.lever("set user.gold = 2000000, user.spar = 5000");
    for (const std::string& step : deal.way) game.play(step);
    // A cost is a negative change, so it is negated: "spar −50" makes 50 due.
    const int64_t due = -change(tried(deal.request), deal.money);
    // Rules out a refused or free request, whose 0 could otherwise match a shown 0.
    CHECK(due > 0);
    const std::string said = Drive::textOf(deal.price);
    // A line of costs needs the other reader: from "i_2107 4" priceIn would take 2107, the first
    // digits, and not 4.
    CHECK((said.starts_with(deal.money) ? change(said, deal.money) : priceIn(said)) == due);
    game.play("close " + split(deal.price, '/')[0]);
  }

  for (const Refusal& refusal : refusals) {
    CAPTURE(refusal.what);
    for (const std::string& step : refusal.way) game.play(step);
    const Ref<SceneObject> button = Drive::there(refusal.button).object;
    // Either sign is enough. The extra parentheses give the macro one finished bool, as it can't
    // take apart a bare ||.
    CHECK((!button->box->reallyShown() || button->box->grey));
    CHECK(tried(refusal.request).starts_with("refused: "));
    game.play("close " + split(refusal.button, '/')[0]);
  }

  // Gold that has gathered: the rule gives as much as the page shows.
  game.ask("Homeland.init");
  game.lever("time +7200");
  // The page shows whole steps only, so the two are equal only as a step ends.
  CHECK(game.until([&] { return manor::home()->goldStockInSteps() == change(tried("Homeland.getGoldOre"), "gold"); }, 65));
  // The equality above would also hold with 0 on both sides.
  CHECK(manor::home()->goldStockInSteps() > 0);
  // Clears the place first, so that the row added next is the only one with this hid.
  game.lever("delete user_homeland_cell where hid == 11");
  // The lock is dated back by 7200, so gold has gathered without moving the clock again.
  game.lever("add user_homeland_cell with id = 11, hid = 11, lock_uid = 1, lock_uid_lv = 3, lock_times = now - 7200");
  const Ref<User_homeland_cell> cell = manor::home()->cellOf(11);
  // Polled, because the page's figure and the server's answer are computed separately and may
  // differ for a moment.
  CHECK(game.until([&] { return manor::Port_Manor::captiveGold(*cell) == change(tried("Homeland.cellFreed {hid = 11}"), "gold"); }));
  CHECK(manor::Port_Manor::captiveGold(*cell) > 0);
}

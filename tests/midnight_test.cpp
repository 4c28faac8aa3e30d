// Midnight comes while a popup or a page is open. The popup pays what it says, and the page shows the new day.
#include "tests/game.h"
#include "ui/views/UIController.h"

namespace {

// One row of the table below. The fields are used in order: the way is walked, with the lever set
// just before its last step, the hour strikes, then golden is pressed and pays is compared. The
// rows are positional or designated initializers, so the order of the fields matters.
struct Popup {
  std::vector<const char*> way;          // pages to open, and buttons to press there
  std::string view;                      // the popup that this opens
  // Pasted behind "server set ", so it may hold several assignments, parted by commas.
  const char* lever = "";                // the evening's records, set before the last press
  std::vector<const char*> golden = {};  // buttons to press in it after midnight; none: it has closed by then
  // Looked up as a part of the balance's text, so "consCoin +" accepts any amount gained, while
  // "spar −15" needs this very number and this minus sign.
  const char* pays = "";
  int hour = 0;  // the hour that strikes while the popup is open; 0: midnight
};

// Popups close if their price or count belongs to the evening. Popups that read the game's records stay open, and show the new day's.
const std::vector<Popup> popups{
    {.way = {"ExchangeTab", "ExchangeTab/commonShop/0"}, .view = "TipBuyExchange", .hour = 12},  // the market's goods change
    {{"GoldPointing", "GoldPointing/btnFive"}, "TipDialog", "user.vip = 8, user.goldenNum = 8"},
    {{"Main/toMarch", "SelectCopy/selectChaptercell", "SelectCopy/chapterView/tabView/1", "SelectCopy/currMapObj/land/7",
      "SelectCopy/readyFv2/sweepPanel/btnStatus", "SelectCopy/readyFv2/sweepPanel/btnSweepMax", "RaidsV2/btnReset"},
     "TipResetFight"},
    {{"ExchangeTab", "ExchangeTab/commonShop/0"}, "TipBuyExchange"},
    {{"Exchange", "Exchange/section.0/gift.3/btnBuy"}, "TipShopShow"},
    {{"ManorEquipShop", "ManorEquipShop/content/payList/btnBuy"}, "TipEquipShopShow"},
    {{"SkillPages 1003", "SkillPages/place/HeroSkillController/skillAdd"},
     "TipBuySkillDialog",
     "user.vip = 5, user.skillCount = 0, user.buySkillTime = 9",
     {"btnBuy"},
     "spar −15"},
    {{"TowerEquip", "TowerEquip/btnAddNum"}, "TipCostGet", "user_equip_tower_num.buy_num = rights.equip_tower_buy"},
    {{"FirstRecharge"},
     "FirstRecharge",
     R"(user_offers.firstDay = today, user_offers.firstTaken = "1", user.first_charge_statue = "2,0,0")",
     {"btn_get"},
     "pf_1005 +10"},
    {{"Main/toGuild", "GuildNotice/ways.0"}, "GuildSign", "own = guild_members[me], own.signTime = now", {"ways.0/btn"}, "consCoin +"},
    {{"Social 4", "SocialFlowerRecord/tabController/0", "SocialFlowerRecord/tbView/0/btnGive"},
     "SocialSendFlower",
     "user_social.send_flower = 5",
     {"btnGive"},
     "social +5"},
    {{"VIP", "VIP/OnClickDaily"}, "VIP/dailyView", "user.vip = 5, user_vip.dailyGet = true", {"cell.0/receiveBtn"}, "gold +17000"},
};

}  // namespace

TEST_CASE("a popup that is open at midnight pays what it says") {
  Game game({.level = 60, .veteran = true});
  const auto play = [&](const std::string& line) { return game.play(line); };
  // The button may belong to a page that the step before has only just opened, hence the wait
  // before the click.
  const auto press = [&](const std::string& path) { play("wait " + path), play("step .7"), play("click " + path); };
  play("server set user.oldLv = user.lv");
  for (const Popup& popup : popups) {
    INFO(popup.view, " by ", popup.way.back());
    const std::string hour = std::to_string(3600 * popup.hour);
    // Moves the clock to 120 seconds before the next strike of the hour. At 10:00 with hour 12,
    // midnight is 50400 seconds away; plus 43200 that is 93600, the remainder is 7200, and the
    // clock moves 7080 seconds, to 11:58.
    play("server time +" + play("server get (dayBegins(dayOf(now) + 1) - now + " + hour + ") % 86400 - 120"));
    play("step 1");
    for (const std::string step : popup.way) {
      // step is a std::string, so this compares text, not pointers. A way must therefore not name
      // its last step earlier, or the lever would be set too soon. With a single step, as for
      // FirstRecharge, the records are set before the page opens.
      if (step == popup.way.back() && popup.lever[0]) {
        play("step 1");
        play(std::string("server set ") + popup.lever);
      }
      // Only names without a slash are opened, with their argument if they have one ("Social 4").
      // press returns nothing, so the other branch is cast to void to match.
      step.find('/') == std::string::npos ? void(play("open " + step)) : press(step);
    }
    play("wait " + popup.view);
    // Longer than the 120 seconds left, so the hour strikes while the popup is open.
    play("pass 240");
    play("step 1.5");
    CHECK(play("shown " + popup.view) == (popup.golden.empty() ? "false" : "true"));
    // The reply is dropped. The call stands before the presses so that the next balance tells what
    // they changed.
    play("server balance");
    for (const char* button : popup.golden) press(popup.view + "/" + button);
    play("step 1");
    CHECK_MESSAGE(play("server balance").find(popup.pays) != std::string::npos, popup.pays);
    // Each row starts with no view open, as ways like "Main/toMarch" begin outside of any page.
    while (topView()) {
      play("back");
      play("step .7");
    }
  }
}

TEST_CASE("the page of the guild's champions shows the new day's attempts after midnight") {
  Game game({.level = 20, .veteran = true});
  game.play("server time +" + game.play("server get dayBegins(dayOf(now) + 1) - now - 120"));
  // The clock has moved already, so the spent attempts belong to the evening. The page must first
  // show 0, which proves that the 3 comes from midnight and was not there before.
  for (const char* line : {"server set mine = guild_members[me], mine.attempts = 0", "open GuildBoss", "wait GuildBoss/OnClickChampions",
                           "step .7", "click GuildBoss/OnClickChampions", "wait GuildBossReadyFight/txtFightNum",
                           "expect Attempts left: 0 = text GuildBossReadyFight/txtFightNum", "pass 240",
                           "soon Attempts left: 3 = text GuildBossReadyFight/txtFightNum"})
    game.play(line);
}

TEST_CASE("an event's open page shows the next round when its time ends") {
  Game game({.level = 40});
  const auto play = [&](const std::string& line) { return game.play(line); };
  const auto enter = [&](const std::string& mode) {
    for (const std::string line : {"open ToMain", "step 1", "open ActivityYY", "wait ActivityYY/menu"}) play(line);
    play("call ActivityYYController.OnClickMode " + mode);
    play("step 1");
  };
  play("server set user.oldLv = user.lv");
  int ended = 0;
  for (const std::string mode : {"0", "1", "2"}) {
    enter(mode);
    // Keeps names, not objects, since enter reopens the page, and with it the menu, for each plan.
    std::vector<std::string> plans;
    for (const SceneObject* tab : Drive::there("ActivityYY/menu").object->children()) plans.push_back(tab->name);
    for (const std::string& plan : plans) {
      CAPTURE(plan);
      play("server time +" + play("server get user_games.season + 14 * 86400 - now - 60"));
      enter(mode);
      play("call ActivityYYController.OnClickPanel " + plan);
      play("step 1");
      const std::string page = "text " + std::string(topView()->name());
      // At most a minute is left, so a countdown to this end reads like "00:00:57". Pages with
      // another end, or none, are not checked for a new round.
      const bool ends = play(page).find("00:00:") != std::string::npos;
      play("pass 90");
      play("step 2");
      if (ends) CHECK(play(page).find("00:00:") == std::string::npos);
      ended += ends;
    }
  }
  // Without this, the test would pass with nothing checked if no page showed such a countdown.
  CHECK(ended > 15);
}

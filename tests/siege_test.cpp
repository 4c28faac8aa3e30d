// The siege's rules: the map shows what the server pays, and the server refuses what the game wouldn't ask.
#include "data/player/UserPort.h"
#include "features/siege/CityFightOpenVO.h"
#include "features/siege/Port_CityFight.h"
#include "features/siege/dispatch.h"
#include "services/Language.h"
#include "tests/content.h"
#include "tests/guest.h"
#include "ui/func/Func.h"

using namespace siege;

namespace {
// Besieger names this base first, so the content is in place before Guest's constructor runs.
struct WithContent {
  WithContent() { useContent(); }
};
struct Besieger : WithContent, Guest {
  Besieger() {
    world.command("call Start.level with level = 30");
    world.command("give gold:1000000,spar:1000,p_1003:1,p_1004:1,p_1010:1,p_1101:1");
    ask("Siege.init");
  }
  // The request is really made, so if it isn't refused, it takes effect and later checks build on
  // it.
  bool refuses(const char* name, const Json& parameters) {
    const Json reply = ask(name, parameters);
    return reply.has("user_tip") || reply.has("err");
  }
  // Takes a building by winning its fight. The order is fixed: the server refuses the end of a
  // fight that wasn't started, and a use for a building that wasn't won. Replies aren't checked
  // here.
  void build(int sid) {
    ask("Siege.startfight", {{"sid", sid}});
    ask("Siege.endfight", {{"sid", sid}, {"win", 1}});
    ask("Siege.setOccupyType", {{"sid", sid}});
  }
  // Moves the clock, then loads the siege again so that the game's own records catch up with the
  // server.
  void wait(int seconds) {
    world.command("time +" + text(seconds));
    ask("Siege.init");
  }
  std::string collect(int sid) { return ask("Siege.getOccupAward", {{"sid", sid}})["addWards"].text(); }
};
}  // namespace

TEST_CASE_FIXTURE(Besieger, "a larger siege car needs heroes of a high enough level") {
  world.command("call Start.story with to = 208");
  for (const int heroLv : {4, 5}) {
    world.command("call Start.heroes with level = " + text(heroLv));
    // Set back in each round, so both hero levels try the same step from 14 to 15.
    world.command("set tower_building.lv = 14");
    CHECK(refuses("TowerBuilding.lvup", Json::members({})) == (heroLv < 5));
  }
  CHECK(world.command("get tower_building.lv") == "15");
}

TEST_CASE_FIXTURE(Besieger, "buildings are taken one after the other, and clear the clouds") {
  CHECK(refuses("Siege.startfight", {{"sid", 2}}));
  CHECK(refuses("Siege.endfight", {{"sid", 1}, {"win", 1}}));
  CHECK(refuses("Siege.setOccupyType", {{"sid", 1}}));
  ask("Siege.startfight", {{"sid", 1}});
  ask("Siege.endfight", {{"sid", 1}, {"win", 0}});
  // A lost fight ends normally but leaves the building untaken.
  CHECK(sieges()->GetUserOccupyById(1)->isoccupy == 0);
  for (const int sid : {1, 2, 3}) build(sid);
  // The fight that took building 3 is used up, so its victory can't be reported twice.
  CHECK(refuses("Siege.endfight", {{"sid", 3}, {"win", 1}}));
  CHECK(refuses("Siege.startfight", {{"sid", 3}}));
  CHECK(sieges()->GetCurPassId() == 3);
  CHECK(sieges()->GetOpenArea() == std::vector{0, 0, 1, 1});
  CHECK(sieges()->challengeOf(202));
}

TEST_CASE_FIXTURE(Besieger, "a harvest pays what was shown, with and without a steward and with a full store") {
  build(1);
  build(2);
  world.command("set hero = user_pet[1003], hero.lv = 7");
  for (const int sid : {1, 2})
    for (const int steward : {0, 1003})
      for (const int seconds : {1490, 3600, 200000}) {
        CAPTURE(sid);
        CAPTURE(steward);
        CAPTURE(seconds);
        // Both are cleared, since the steward may still be in the other building from an earlier
        // round, and he can work in only one.
        ask("Siege.undispatch", {{"sid", 1}});
        ask("Siege.undispatch", {{"sid", 2}});
        if (steward) ask("Siege.dispatch", {{"sid", sid}, {"pid", steward}});
        wait(seconds);
        // Must be read before collecting, which empties the store.
        const std::string shown = sieges()->harvestOf(sid);
        CHECK(!shown.empty());
        CHECK(collect(sid) == shown);
        CHECK(sieges()->harvestOf(sid).empty());
      }
  CHECK(refuses("Siege.getOccupAward", {{"sid", 2}}));
}

TEST_CASE_FIXTURE(Besieger, "a level-up pays the store out, stops the work for its time, and continues at the new rate") {
  build(1);
  wait(1200);
  CHECK(ask("Siege.upBuildingStart", {{"sid", 1}, {"update_type", 1}})["addWards"] == "gold:18");
  CHECK(sieges()->isUpgrading(1));
  CHECK(refuses("Siege.upBuildingStart", {{"sid", 1}, {"update_type", 1}}));
  // 600 seconds for the upgrade, then 1250 of work at level 2. Had the work gone on throughout at
  // even the old rate, 18 gold for 1200 seconds, there would be about 27.
  wait(600 + 1250);
  CHECK(sieges()->GetUserOccupyById(1)->lv == 2);
  CHECK(collect(1) == "gold:26");
  CHECK(refuses("Siege.upBuildingStart", {{"sid", 1}, {"update_type", 2}}));  // type 2 is paid by watching an ad
  world.command("give i_1046:2");
  ask("ADS.adEnd", {{"typeAd", 6}, {"sid", 1}, {"update_type", 2}});
  ask("Siege.speedUp", {{"type", 0}, {"id", 1}, {"typeCost", 0}});
  // No time has passed since the upgrade began, so it was speedUp that finished it.
  CHECK(sieges()->GetUserOccupyById(1)->lv == 3);

  // The day's first harvest calls a balloon with a gift.
  const std::string gift = ask("RandomReward.open")["user_random_reward"]["awards"].text();
  CHECK(ask("ADS.adEnd", {{"typeAd", 9}})["addWards"].text() == gift);
  CHECK(refuses("RandomReward.open", Json::members({})));
}

TEST_CASE_FIXTURE(Besieger, "a steward works in one building only, and must suit it") {
  build(1);
  build(2);
  CHECK(refuses("Siege.dispatch", {{"sid", 1}, {"pid", 1101}}));
  // Unlike 1101, hero 1031 isn't among those that the fixture gives.
  CHECK(refuses("Siege.dispatch", {{"sid", 1}, {"pid", 1031}}));
  ask("Siege.dispatch", {{"sid", 1}, {"pid", 1003}});
  CHECK(refuses("Siege.dispatch", {{"sid", 2}, {"pid", 1003}}));
  ask("Siege.dispatch", {{"sid", 2}, {"pid", 1010}});
  const Candidates order = candidatesFor(*sieges()->GetUserOccupyById(1), 1);
  REQUIRE(order.size() >= 3);
  // Heroes at work are listed last: first those busy elsewhere, here 1010, and at the very end the
  // one already in this building.
  CHECK(order.back()->up->pid == 1003);
  CHECK(order[order.size() - 2]->isFightOutOther);
}

TEST_CASE_FIXTURE(Besieger, "a challenge is closed for a while after a victory, and a boss pays once") {
  ask("Siege.startfight", {{"sid", 100}});
  ask("Siege.endfight", {{"sid", 100}, {"win", 1}});
  CHECK(refuses("Siege.startfight", {{"sid", 100}}));
  CHECK(ask("SiegeBoss.endFight", {{"type", 1}, {"win", 1}})["addWards"].text() == sieges()->GetBossByType(1)->BaseData()->awardShow);
  CHECK(refuses("SiegeBoss.endFight", {{"type", 1}, {"win", 1}}));
  // Eight hours open the challenge again and also take back the victory over the boss.
  wait(28800);
  CHECK(!refuses("Siege.startfight", {{"sid", 100}}));
  CHECK(sieges()->GetBossByType(1)->win == 0);
  CHECK(refuses("Siege.openChest", {{"type", 1}}));  // the player has no key
}

TEST_CASE("a level-up warns only late in a long batch") {
  const auto warns = [](int period, int elapsed, int made) {
    return Yield{.mark = "gold", .period = period, .cap = 8, .elapsed = elapsed, .made = made}.IsTipLvUp();
  };
  // 1090 seconds are 490 into the second batch of 600, which warns, while 1070 are 470 into it,
  // which doesn't. A period below 600 gives no warning even at 590 of 599, nor does a store with 9
  // made where 8 fit.
  CHECK(warns(600, 1090, 5));
  CHECK(!warns(600, 1070, 5));
  CHECK(!warns(599, 590, 0));
  CHECK(!warns(600, 1090, 9));
}

TEST_CASE_FIXTURE(Besieger, "a bonus names what it raises") {
  struct Case {
    int rate;
    float rateLv;
    int maxLv, cardType;
    bool ofOne;
    const char* ending;
  };
  // At level 7, 0.5 a level makes 3.5, shown as +4, and room of 2 a level makes 14. A fixed rate
  // of 3 isn't multiplied and comes before the other two bonuses. Card type 1 reads "hero", type 2
  // "part".
  for (const Case& each : {Case{0, .5f, 0, 1, true, "hero: Gold +4 a batch"}, Case{0, .5f, 0, 1, false, "+4 a batch (0.5 for each level)"},
                           Case{0, 0, 2, 2, true, "part: room for Gold +14"}, Case{3, 1, 2, 2, false, "part: Gold +3 a batch"}}) {
    CityFightDispatchJsVO_P entry;
    entry.quality = 2;
    entry.rate = each.rate;
    entry.rateLv = each.rateLv;
    entry.maxLv = each.maxLv;
    const std::string line = GetOneInfo(entry, each.cardType, "Gold", 7, each.ofOne);
    CHECK_MESSAGE(line.ends_with(each.ending), line);
  }
  CHECK(GetOneInfo({}, 1, "Gold", 7, true).empty());
}

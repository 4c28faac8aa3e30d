// World bosses, side stories, wanted orders, star relics and endless waves: their ports, and the server's rules for them.
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copyActivity.h"
#include "data/stages/selection.h"
#include "features/endless/Port_Endless.h"
#include "features/sidestories/Port_copySwordsman.h"
#include "features/wanted/Port_RewardOrder.h"
#include "features/worldboss/Port_WorldBoss.h"
#include "features/worldboss/starrelics/Port_HangupCopy.h"
#include "spare/data/records.h"
#include "spare/sidestories/ReadyFightInfo.h"
#include "tests/content.h"
#include "tests/game.h"
#include "tests/guest.h"
#include "ui/func/Func.h"
#include "ui/views/templates.h"

namespace {
using worldboss::bosses;

// A player of level 30 with the game's content loaded. The request at the end comes after the
// level is set, so that its reply already reflects the new level.
struct Hunter : Guest {
  Hunter() {
    useContent();
    world.command("call Start.level with level = 30");
    ask("Main.cityCopyBtn");
  }
  // True unless the reply carries a tip or an error, which is how the server refuses. The request
  // is really carried out, so a granted call changes the game for the lines that follow.
  bool granted(const char* request, const Json& parameters = Json::members({})) {
    const Json reply = ask(request, parameters);
    return !reply.has("user_tip") && !reply.has("err") && !reply.has("err1");
  }
  std::string get(const std::string& what) { return world.command("get " + what); }

  // Reports a won fight against the boss. The damage is split into normal attacks and one point of
  // skill damage, so the server has to add both: 5,000,000 is sent as 4,999,999 and 1. The 7
  // points of group 1 are the other side's and must not count.
  bool endStrike(int damage) {
    const std::string statistics =
        R"(#[{"组":0,"输出":[{"普攻伤害":)" + text(damage - 1) + R"(,"技能伤害":1}]}],[{"组":1,"输出":[{"普攻伤害":7}]}])";
    return granted("WorldBoss.fightEnd", {{"id", 0}, {"win", 1}, {"battleStatsInfo", statistics}});
  }
};
}  // namespace

TEST_CASE("a ranking entry names its helpers by their places, and keeps its own share of the damage") {
  // The order of "fid" decides the places, not the order of "friend": 12 comes first, 7 second,
  // and 9 finds no place among the three names. The player's own damage is what the helpers leave
  // of the total, 300 - 100 - 50 = 150. The rank is the second argument, and the level comes from
  // the player's own entry.
  const auto entry = worldboss::WorldBossRank::from(Json::parse(R"({"uid": 5, "fid": "12,7,9", "total": "300", "hurt": "100,50",
    "friend": [{"uid": 7, "name": "Second"}, {"uid": 9, "name": "Third"}, {"uid": 5, "name": "Own", "lv": 3}, {"uid": 12, "name": "First"}]})"),
                                                    4);
  CHECK(entry->name == std::array<std::string, 3>{"Own", "First", "Second"});
  CHECK(entry->hurt == std::vector{150, 100, 50});
  CHECK((entry->rankNum == 4 && entry->lv == 3));
}

TEST_CASE("the bosses' port keeps what a reply leaves out") {
  Guest guest;
  bosses()->LoadV2(Json::parse(R"({"num": 2, "tabs": [{"id": 1}, {"id": 2, "infoTime": "Monday", "te": 0}]})"));
  // This reply names only tab 2 and has no num, so tab 1 and num must survive. te is replaced,
  // while infoTime stays as the first reply set it. "add" and "sub" are JSON inside a string, or
  // empty: "add" raises class 1 by 2, and "sub" concerns class 3.
  bosses()->LoadV2(Json::parse(
      R"({"tabs": [{"id": 2, "infoTime": "never", "te": 9, "dif": [{"add": "{\"1\":\"2\"}", "sub": "{\"3\":0.9}"}, {"add": ""}]}]})"));
  REQUIRE(bosses()->queueTD.size() == 2);
  const auto tab = bosses()->queueTD[1];
  CHECK((bosses()->num == 2 && tab->te == 9 && tab->infoTime == "Monday"));
  REQUIRE(tab->ListDif[0]->wBCareerVos.size() == 2);
  CHECK((tab->ListDif[0]->wBCareerVos[0]->IsUp && tab->ListDif[0]->wBCareerVos[0]->value == 2 &&
         tab->ListDif[0]->wBCareerVos[1]->career == 3));
  CHECK(tab->ListDif[1]->wBCareerVos.empty());

  bosses()->Load(Json::parse("[{}, {}]"));
  // An empty reply keeps the two entries loaded before. They carry no rank, so it comes from their
  // position, and the second has rank 2.
  bosses()->Load({});
  CHECK(bosses()->queueNotSort[1]->rankNum == 2);
  // Without an entry of their own, the player gets a stand-by one with rank 666 and their own uid.
  bosses()->LoadUser({});
  CHECK((bosses()->userWorldBossRank->rankNum == 666 && bosses()->userWorldBossRank->uid == loadedPlayer()->uid));
  // The two entries differ only in whether "fid" is the player, and just one of them is kept.
  bosses()->LoadLog(Json::list({{{"fid", loadedPlayer()->uid}}, {{"fid", 3}}}));
  CHECK(bosses()->queueNotSortLog.size() == 1);
}

TEST_CASE("a world boss pays the first victory once, makes the player rest, and opens its difficulties one by one") {
  Hunter player;
  player.ask("WorldBoss.open");
  // The tab whose te isn't 0 is the one that can be fought now.
  Ref<worldboss::WorldBossTD> open;
  for (const auto tab : bosses()->queueTD)
    if (tab->te) open = tab;
  REQUIRE(open);
  const int first = open->ListDif[0]->id;
  const auto win = [&] { return player.ask("WorldBoss.fightEnd", {{"id", first}, {"win", 1}})["addWards"].text(); };
  // A victory counts only after a fight was started, and the second difficulty can't be started
  // before the first is beaten.
  CHECK_FALSE(player.granted("WorldBoss.fightEnd", {{"id", first}, {"win", 1}}));
  CHECK_FALSE(player.granted("WorldBoss.fightStart", {{"id", first + 1}}));
  CHECK(player.granted("WorldBoss.fightStart", {{"id", first}}));
  CHECK(win().find("spar") != std::string::npos);
  // The player has to rest after the fight. Setting teCd to 0 ends the rest without moving the
  // clock, which could bring a new day.
  CHECK_FALSE(player.granted("WorldBoss.fightStart", {{"id", first}}));
  player.world.command("set boss_challenge.teCd = 0");
  CHECK(player.granted("WorldBoss.fightStart", {{"id", first}}));
  CHECK(win().find("spar") == std::string::npos);
  player.ask("WorldBoss.open");
  // open was taken from the port before the last request, so this also demands that the port
  // updates its tabs in place and doesn't replace them.
  CHECK((open->ListDif.size() == 2 && open->difPass == 1 && bosses()->num == 1));
}

TEST_CASE("the day's damage includes that of the two best helpers, and is paid by letter") {
  Hunter player;
  // No fight has been accepted yet, so there is nothing to end.
  CHECK_FALSE(player.endStrike(500));
  // Three fights are allowed in a day, and each has to be accepted before it can end.
  for (int fight = 0; fight < 3; ++fight) CHECK((player.granted("WorldBoss.accept_self") && player.endStrike(5000000)));
  CHECK_FALSE(player.granted("WorldBoss.accept_self"));
  CHECK_FALSE(player.granted("WorldBoss.accept", {{"fid", 2}}));
  CHECK_FALSE(player.granted("WorldBoss.invite", {{"fid", "2"}}));
  // Helper 2 strikes twice, 10 and 15. Together they would be 25 and beat helper 3, so the
  // expected 40 and 20 show that blows of one helper aren't added up.
  for (const char* help : {"2, blow = 10", "3, blow = 20", "4, blow = 40", "2, blow = 15"})
    player.world.command(std::string("call WorldBoss.helped with host = me, helper = ") + help);
  player.ask("WorldBoss.init");
  // The player's own three fights make 3 * 5,000,000.
  CHECK(bosses()->userWorldBossRank->hurt == std::vector{15000000, 40, 20});
  CHECK((bosses()->userWorldBossRank->rankNum == 1 && bosses()->fightsLeft() == 0));

  // The next day begins with no damage and three new fights, and the prize for the day before lies
  // in the mail.
  player.world.command("time +86400");
  player.ask("WorldBoss.init");
  CHECK((bosses()->userWorldBossRank->total == 0 && bosses()->fightsLeft() == 3));
  CHECK(player.get("user_mail").find("spar:30,gold:5500") != std::string::npos);

  player.world.command(R"(set user_social.fids = "11,4")");  // one of them is too low for the bosses
  CHECK_FALSE(player.granted("WorldBoss.invite", {{"fid", "11"}}));
  CHECK(player.granted("WorldBoss.invite", {{"fid", "4"}}));
}

TEST_CASE("a side story's stages open one by one, and each star box once") {
  Hunter player;
  const auto stories = port<sidestories::Port_copySwordsman>();
  // The end of a fight is sent only if its start was granted, as && stops at the first refusal.
  // Each victory reports three stars.
  const auto fight = [&](int cid, int outcome = 1) {
    const Json pass{{"cid", cid}, {"type", 0}, {"star", "1,1,1"}, {"win", outcome}};
    return player.granted("CopyActivityCombat.start", pass) && player.granted("CopyActivityCombat.endFight", pass);
  };
  const auto openBox = [&](int index) {
    return player.granted("CopyActivityCombat.getBoxAward", {{"index", index}, {"chapter", 1}, {"stage", 1}});
  };
  // At the beginning stage 101 is the only one of these that is open, and no star has been earned
  // for a box.
  CHECK_FALSE((fight(102) || fight(401) || openBox(1)));
  CHECK((fight(101) && fight(102)));
  // Two stages with three stars each have earned the first two boxes, but not the third.
  CHECK(stories->GetStagePrizeCanGetNum(1, 1) == 2);
  CHECK(openBox(1));
  CHECK_FALSE((openBox(1) || openBox(3)));
  CHECK(stories->GetStagePrizeCanGetNum(1, 1) == 1);
  // With false it is the next stage to fight, with true the last one won.
  CHECK((stories->getLastCopy(1, false)->cid == 103 && stories->getLastCopy(1, true)->cid == 102));
  CHECK((stories->IsLastInPart(103) && stories->IsLastInPart(115) && !stories->IsLastInPart(102)));

  // Together with the victory above these are three fights in stage 101, the limit for one stage.
  // The port and the server have to agree on when it is reached.
  CHECK((fight(101) && stories->isCanFight(101, false, false) && fight(101)));
  CHECK_FALSE((stories->isCanFight(101, false, false) || fight(101)));
  // Stage 103 is open by now, so only the lack of action can stop it. actionTime is set to now so
  // that none has grown back meanwhile, and the next request tells the port the new amount.
  player.world.command("set user.action = 7, user.actionTime = now");
  player.ask("Main.cityCopyBtn");
  CHECK_FALSE((fight(103) || stories->isCanFight(103, false, false)));
}

TEST_CASE("a bounty pays for each class caught, and a board is hunted once") {
  Hunter player;
  player.ask("RewardOrder.init");
  // A fixed board in place of a random one: three groups of five make the 15 posters, numbered
  // from 0, and each group has its own award.
  player.world.command(
      R"(set user_rewardorder.fightData = "1,1,2,3,4|1,1,1,1,1|1,1,1,1,13", user_rewardorder.awardData = "wh_1001:1,wh_1001:2,wh_1001:4")");
  // Sends the same three posters, 0, 2 and 14, with one outcome for each.
  const auto hunt = [&](const char* outcomes) {
    return player.granted("RewardOrder.startFight") &&
           player.granted("RewardOrder.endFight", {{"formation", "0,2,14"}, {"isWin", outcomes}});
  };
  // A hunt without any catch leaves the board open, so the next one is granted. After a catch the
  // board is done until it is reset.
  CHECK(hunt("0,0,0"));
  const wanted::Posters board = port<wanted::Port_RewardOrder>()->board();
  REQUIRE(board.size() == 15);
  const auto battle =
      wanted::Port_RewardOrder::battleAgainst({board[14], board[0]}, port<PetPort>()->GetUserPetsInPosition(FormationType::REWARD));
  // The battle keeps the order in which the posters were picked.
  CHECK((battle->indexStr() == "14,0" && battle->battlefight()->quality == 3));

  CHECK(hunt("1,1,0"));
  CHECK(player.get("user_pet[1001].wh") == "10");
  CHECK_FALSE(hunt("1,1,1"));
  // One reset is free. The purchase below adds another, which freeResetsLeft() then shows.
  CHECK(player.granted("RewardOrder.resetData"));
  CHECK_FALSE(player.granted("RewardOrder.resetData"));
  player.world.command("give spar:100");
  CHECK(player.granted("Item.buyOrUsePropsAddNum", {{"type", 13}, {"num", 1}, {"isbuy", 1}, {"isuse", 1}}));
  CHECK(port<wanted::Port_RewardOrder>()->freeResetsLeft() == 1);

  CHECK(player.granted("RewardOrder.startFight"));
  // The day changes while a hunt is under way. Its end must still pay.
  player.world.command("time +86400");
  CHECK(player.ask("RewardOrder.endFight", {{"formation", "0,2,14"}, {"isWin", "0,1,0"}}).has("addWards"));
  CHECK(player.granted("RewardOrder.startFight"));  // today's board is complete
}

TEST_CASE("the relics pay what the page has shown, across a change of stage and up to their limit") {
  using relics::Port_HangupCopy;
  Hunter player;
  const auto ruins = port<Port_HangupCopy>();
  // Compares what the page showed before collecting with what the server then paid, and returns it
  // so that the caller can check the amount too. Both are brought into the same form first, as
  // awards can be listed differently.
  const auto collectsAsShown = [&] {
    player.ask("HangupCopy.open");
    const std::string shown = ruins->pendingAward();
    CHECK(Func::List2AwardsString({player.ask("HangupCopy.getAwardsHangup")["addWards"].text()}) == shown);
    return shown;
  };
  player.ask("HangupCopy.open");
  // Nothing can be collected before the first victory.
  CHECK_FALSE((player.granted("HangupCopy.getAwardsQuick") || player.granted("HangupCopy.getAwardsStep")));
  player.ask("HangupCopy.endFight", {{"win", 1}});
  player.world.command("time +1500");
  // The second victory moves the player on after 1500 seconds. The time before it must not be lost
  // when the 400 seconds after it are added.
  player.ask("HangupCopy.endFight", {{"win", 1}});
  player.world.command("time +400");
  CHECK(collectsAsShown() == "gold:140,stone:3");
  // No time has passed since the last collection, so there is nothing to pay.
  CHECK_FALSE(player.granted("HangupCopy.getAwardsHangup"));
  // Longer than the relics can store, so the amount below is their limit.
  player.world.command("time +50000");
  CHECK(collectsAsShown() == "gold:2400,stone:48");

  // Two victories have earned the second step but not the third.
  CHECK((ruins->stateOfStep(2) == Port_HangupCopy::claimable && ruins->stateOfStep(3) == Port_HangupCopy::unearned));
  CHECK(player.granted("HangupCopy.getAwardsStep"));
  CHECK(ruins->stateOfStep(2) == Port_HangupCopy::claimed);
  CHECK_FALSE(player.granted("HangupCopy.getAwardsStep"));

  // Far more than four purchases at 10 cost, so the fifth is refused for the daily count and not
  // for want of money.
  player.world.command("give spar:1000");
  for (int bought = 0; bought < 4; ++bought) {
    CHECK(ruins->GetBaseAwCostByNum() == "spar:10");
    CHECK(player.granted("HangupCopy.getAwardsQuick"));
  }
  CHECK_FALSE((ruins->hasQuickAwardsLeft() || player.granted("HangupCopy.getAwardsQuick")));
}

TEST_CASE("an endless record only grows, and milestones that can be collected come first") {
  Hunter player;
  // Returns the record from the reply, and not the wave just reached. It is null if the server
  // refuses the run.
  const auto run = [&](int wave, double time = 130.5) {
    return player.ask("Endless.endFight", {{"type", 2}, {"wave", wave}, {"time", time}, {"win", 1}})["wave"];
  };
  const auto minutes = [&] { return player.ask("Endless.open", {{"type", 2}})["endless"]["mine"]["timeMin"]; };
  CHECK(run(6) == 6);
  CHECK(run(2) == 6);
  CHECK(run(999).isNull());
  // Whole minutes, rounded down: 130.5 seconds are 2. The slower run of 200 seconds would show 3,
  // and the faster one of 70 shows 1.
  CHECK(minutes() == 2);
  run(6, 200);
  CHECK(minutes() == 2);
  run(6, 70);  // reaches the same wave in less time
  CHECK(minutes() == 1);
  CHECK(player.granted("Endless.getMisAw", {{"mid", 201}}));
  // 201 is already collected, 203 isn't reached, and 101 isn't earned by these runs, which are of
  // type 2.
  for (const int mid : {201, 203, 101}) CHECK_FALSE(player.granted("Endless.getMisAw", {{"mid", mid}}));
  const auto missions = port<endless::Port_Endless>()->missionsInOrder();
  CHECK((missions.size() == 18 && missions[0]->mid == 202 && missions[1]->mid == 101 && missions.back()->mid == 201));
}

TEST_CASE("an activity's stage shows its attempts, and the goblins' stage its story") {
  Game game;
  // The expected texts are read from the same row that fills the block, so the test holds if the
  // wording in the table changes.
  const Ref<Base_copyActivity> row = Base_copyActivity::table.first("pass=1");
  const auto block = putPart<sidestories::ReadyFightInfo_Goblin>(container(Layer::Top));
  block->SetData(make<Vo_CellCopy>(row->id, true));
  CHECK(block->txt_action->text == "Attempts left: 3");
  CHECK((block->txt_lv->text == row->info && block->txt_story->text == row->story && !block->cellItemList->commList.empty()));
}

// The manor's rules: the game shows what the server pays, and the server refuses what the game wouldn't ask.
#include <set>

#include "battle/results/questions.h"
#include "data/player/UserPort.h"
#include "features/manor/ManorScienceHousePort.h"
#include "features/manor/Port_Manor.h"
#include "features/manor/forge/TipEquipInfo.h"
#include "features/mounts/ports/RidePort.h"
#include "services/Singleton.h"
#include "tests/content.h"
#include "tests/guest.h"

using namespace manor;
using namespace manor::ManorBuildingID;

namespace {
// A base of its own, as bases are built in the order in which Lord names them: the content is in
// place before Guest is built.
struct WithContent {
  WithContent() { useContent(); }
};
struct Lord : WithContent, Guest {
  // Gives the player the level, goods and heroes (1004 and 1010) that the cases spend. The closing
  // request fills home(), which the cases read.
  Lord() {
    world.command("call Start.level with level = 30");
    world.command("give gold:1000000,spar:1000,wood:999,stone:999,ironore:999,technology:100,p_1004:1,p_1010:1");
    ask("Homeland.init");
  }
  // Really sends the request, so one that isn't refused has its full effect on the world.
  bool refuses(const char* name, const Json& parameters) {
    const Json reply = ask(name, parameters);
    return reply.has("user_tip") || reply.has("err");
  }
  // Moving the server's clock doesn't change the client's copy of the manor; the request after it
  // brings home() up to date.
  void wait(int seconds) {
    world.command("time +" + text(seconds));
    ask("Homeland.init");
  }
  // Plays a whole raid: look for lords, start, report the result. The client reports who won, with
  // 1 for a victory. Both REQUIREs stop a case whose raid didn't take place.
  void raid(int bot, int win) {
    ask("Homeland.convey");
    REQUIRE_FALSE(refuses("Homeland.startfight", {{"ouid", bot}, {"formation", "1001"}}));
    REQUIRE_FALSE(refuses("Homeland.endfight", {{"ouid", bot}, {"win", win}}));
  }
};
}  // namespace

TEST_CASE_FIXTURE(Lord, "the warehouse shows its stock in whole steps, and pays all of it") {
  // Sets the stored gold and the time since the last harvest, then returns the exact stock and the
  // stock shown.
  const auto stocked = [](int total, int waited) {
    home()->SetData_WareHouse({{"total_gold", total}});
    home()->SetData_Goldore({{"harvest_time", Singleton::curServerTime() - waited}});
    return std::pair(home()->goldStock(), home()->goldStockInSteps());
  };
  CHECK(stocked(98, 0) == std::pair(98, 95));  // steps of 5, the gold of a minute
  CHECK(stocked(0, 156) == std::pair(13, 10));
  CHECK(stocked(2490, 600) == std::pair(2500, 2500));
  world.command("set user_homeland_warehouse.total_gold = 95");
  const int paid = countOfEntry(ask("Homeland.getGoldOre", {{"hid", 4}})["addWards"].text());
  // A range, as a little gold may be mined between the last harvest and the request, though less
  // than a step of 5.
  CHECK((paid >= 95 && paid < 100));
}

TEST_CASE_FIXTURE(Lord, "work on a building takes its time, and can't be started twice or for free") {
  CHECK(refuses("Homeland.upBuilding", {{"hid", 3}}));                           // the warehouse takes time to build
  CHECK(refuses("Homeland.upBuildingStart", {{"hid", 3}, {"update_type", 2}}));  // type 2 is paid by watching an ad
  CHECK(refuses("Homeland.upBuildingStart", {{"hid", 2}, {"update_type", 1}}));  // the smithing skill is too low
  // Nothing is being built yet, so there is nothing to speed up.
  CHECK(refuses("Siege.speedUp", {{"type", 1}, {"id", 3}}));
  CHECK_FALSE(refuses("Homeland.upBuildingStart", {{"hid", 3}, {"update_type", 1}}));
  // The same request as the line before, refused now because the work is under way.
  CHECK(refuses("Homeland.upBuildingStart", {{"hid", 3}, {"update_type", 1}}));
  wait(300);
  // The level hasn't risen yet after 300 seconds. The request below finishes the work at once:
  // level 2, and no end of work left.
  CHECK(home()->levelOf(Warehouse) == 1);
  world.command("give i_1046:1");
  ask("ADS.adEnd", {{"typeAd", 15}, {"type", 1}, {"id", 3}, {"typeCost", 1}});
  CHECK((home()->levelOf(Warehouse) == 2 && home()->workEnd(Warehouse) == 0));
  CHECK_FALSE(home()->IsCanLvUpBuilding(*home()->levelRow(Warehouse), false));  // the hall's level is too low
  CHECK(refuses("Homeland.upBuildingStart", {{"hid", 3}, {"update_type", 1}}));
}

TEST_CASE_FIXTURE(Lord, "the hall's new rate counts from its change on, and collecting or buying loses nothing") {
  wait(3600);
  REQUIRE_FALSE(refuses("Homeland.upBuilding", {{"hid", 1}}));
  wait(600);
  world.command("call Homeland.changeHall with holder = 2, levels = 0");
  wait(600);
  const int heldRate = home()->hallRate();
  world.command("call Homeland.changeHall with holder = 0, levels = 0");
  wait(1);
  CHECK(heldRate < 4);
  // Each span counts at its own rate: 3600 seconds at 3 gold a minute, 600 at 4 and 600 at
  // heldRate, the lower rate while the hall has a holder. The single second after them adds
  // nothing.
  CHECK(home()->hallGold() == 60 * 3 + 10 * 4 + 10 * heldRate);
  const int64_t expected = loadedPlayer()->gold + home()->hallGold();
  ask("Homeland.getHallGold", {{"hid", 1}});
  CHECK((loadedPlayer()->gold == expected && home()->hallGold() == 0));
  // With the one second from before the collection this makes a full minute, worth 4 gold.
  wait(59);
  CHECK(home()->hallGold() == 4);  // collecting doesn't restart the minute
  // Since the start 3600 + 600 + 600 + 1 + 59 + 2341 = 7201 seconds have passed, just over two
  // hours.
  wait(2341);                      // the second hour is full: collecting didn't restart it
  CHECK(ask("Homeland.getHallGold", {{"hid", 1}})["addWards"].text().find("jade:1") != std::string::npos);

  world.command("call Homeland.changeHall with holder = 0, levels = 4");
  // Brings the total to 14401 seconds, just over four hours, so the four-hourly item is due.
  wait(7200);
  // The request has to come first, as its reply updates the reward that is then read from home().
  const auto ready = [this] {
    ask("Homeland.getOnHookAward");
    return home()->userHomelandHall->onhook_award;
  };
  const std::string stood = ready();
  REQUIRE(stood.find("i_3103") != std::string::npos);  // this item comes every four hours
  REQUIRE_FALSE(refuses("Homeland.getQuickReward", {{"hid", 1}}));
  CHECK(ready() == stood);  // a bought reward takes nothing away from the waiting one
}

TEST_CASE_FIXTURE(Lord, "only a raid that was started and won takes a captive, and each captive gets a cell") {
  CHECK(refuses("Homeland.endfight", {{"ouid", 1}, {"win", 1}}));
  raid(1, 0);
  CHECK_FALSE(home()->pendingArrest());
  raid(1, 1);
  // The fight ended with the first report, so the same victory can't be reported twice.
  CHECK(refuses("Homeland.endfight", {{"ouid", 1}, {"win", 1}}));
  CHECK_FALSE(refuses("Homeland.cellArrests", {{"ouid", 1}, {"hid", 11}, {"formation", "1004,0,0,0"}}));
  // Lord 1 sits in a cell by now and can't be raided again.
  CHECK(refuses("Homeland.startfight", {{"ouid", 1}, {"formation", "1001"}}));
  raid(2, 1);
  CHECK(refuses("Homeland.cellArrests", {{"ouid", 2}, {"hid", 12}, {"formation", "1004,0,0,0"}}));  // that hero guards the first cell
  // Lord 2 is in cell 12 although the request just before was refused: the victory itself fills
  // the cell, and the request only concerns its guards.
  CHECK((home()->cellOf(11)->lock_uid == 1 && home()->cellOf(12)->lock_uid == 2));
  // Three raids were started, one lost and two won, which leaves 2 of 5. The refused start didn't
  // count.
  CHECK(home()->GetCanFightNum() == 2);
  CHECK(raidNews(attack, 2).starts_with("Bramwick"));
  // Both cells are taken, so this victory brings no captive, and the news says why.
  raid(3, 1);
  CHECK(raidNews(attack, 3) == term("Manor/noCellFree"));

  CHECK(refuses("Homeland.cellAward", {{"hid", 11}}));
  wait(20000);
  CHECK(ask("Homeland.otherHome", {{"ouid", 1}})["other_homeland_hall"]["be_lock"] == 0);
  // Worked out before the request, as collecting empties what the client's figure is based on. The
  // text must equal the payment exactly.
  const std::string shown = "gold:" + text(Port_Manor::captiveGold(*home()->cellOf(11)));
  CHECK(ask("Homeland.cellAward", {{"hid", 11}})["addWards"].text() == shown);
  CHECK(refuses("Homeland.cellAward", {{"hid", 11}}));
}

TEST_CASE_FIXTURE(Lord, "a request for another lord to raid never offers the same one again") {
  const auto offered = [this] { return ask("Homeland.convey")["user_homeland_convey"][0]["uid"].text(); };
  // Each offer is compared with the one directly before it; a lord from further back may return.
  // The empty start lets the first offer pass.
  std::string last;
  for (int times = 0; times < 8; ++times) {
    const std::string next = offered();
    CHECK(next != last);
    last = next;
  }
}

TEST_CASE_FIXTURE(Lord, "a raid that is only announced counts as an attempt, and starts no battle") {
  ask("Homeland.convey");
  // Goes through the client's own method, which doesn't wait for the reply, hence the until below.
  // One attempt of 5 is used up.
  home()->FightCaptureStart(1, "1001");
  CHECK(until([] { return home()->GetCanFightNum() == 4; }));
  CHECK(takeErrors().empty());
}

TEST_CASE_FIXTURE(Lord, "a friend's captor can be driven off") {
  raid(1, 1);
  ask("Homeland.cellArrests", {{"ouid", 1}, {"hid", 11}, {"formation", "1004"}});
  CHECK(refuses("Homeland.helpStartFight", {{"ouid", 1}, {"type", 2}, {"formation", "1001"}}));  // the player is the captor
  // Builds a captivity between two other lords by hand, each command acting on the player named
  // last. Ulfgar, lord 4, is marked as held by 2, and Bramwick, lord 2, gets the matching cell;
  // the two records have to agree. The last command returns to the test's own player, for whom the
  // requests are sent.
  for (const char* lever :
       {"player Ulfgar", "set user_homeland_hall.be_lock = 2", "player Bramwick", "delete user_homeland_cell where id == 11",
        "add user_homeland_cell with id = 11, hid = 11, lock_uid = 4, lock_uid_lv = 1", "player Aldwin"})
    world.command(lever);
  const Json help{{"ouid", 4}, {"type", 2}, {"otherHost", 2}, {"formation", "1001"}};
  // The first attempt is lost on purpose. The captive stays where he is, so the same help can be
  // started again below.
  ask("Homeland.helpStartFight", help);
  ask("Homeland.helpEndFight", {{"ouid", 4}, {"type", 2}, {"win", 0}});
  world.command("player Bramwick");
  CHECK(world.command("get sum(homeland_log, \"iswin\")") == "1");  // Bramwick kept the captive, and the log says so
  world.command("player Aldwin");
  CHECK(ask("Homeland.helpStartFight", help)["host_players"][0]["uid"] == 2);
  ask("Homeland.helpEndFight", {{"ouid", 4}, {"type", 2}, {"win", 1}});
  CHECK(ask("Homeland.otherHome", {{"ouid", 4}})["other_homeland_hall"]["be_lock"] == 0);
  CHECK(home()->GetCanHelpNum() == 1);
}

TEST_CASE_FIXTURE(Lord, "a captured player sees the guards of the cell before breaking out") {
  // The formation has parts separated by "#"; the second one holds the heroes that the player
  // would face.
  const auto shown = [&] { return split(ask("Homeland.otherHome", {{"ouid", 4}})["other_homeland_camp"]["formation"].text(), '#')[1]; };
  // The guard is one entry of the usual formation, so it is a valid hero and yet differs from the
  // whole text.
  const std::string usual = shown(), guard = split(usual)[1], own = text(loadedPlayer()->uid);
  // The first command still acts on the test's own player, who becomes the captive of lord 4. Then
  // Ulfgar's cell 11 gets that player and the guard, so that both sides tell the same story.
  for (const std::string& lever :
       {std::string("set user_homeland_hall.be_lock = 4"), std::string("player Ulfgar"),
        "set cell = user_homeland_cell[11], cell.lock_uid = " + own + ", cell.formation = \"" + guard + "\"", std::string("player Aldwin")})
    world.command(lever);
  CHECK(shown() == guard);
}

TEST_CASE_FIXTURE(Lord, "a beaten bot strikes back, and succeeds unless the defences match its own") {
  // The case runs once for each SUBCASE, each time with a new Lord and thus a new world.
  bool fortified = false;
  SUBCASE("a new manor") {}
  SUBCASE("a fortified manor") { fortified = true; }
  const int bot = 4;  // this bot's manor has grown
  if (fortified) world.command("set gate = user_homeland_defense[30001], gate.lv = 99");
  raid(bot, 1);
  // The strike falls between 43000 and 43300 seconds after the raid, so the camp is checked
  // shortly before and the result shortly after.
  wait(43000);
  CHECK(home()->IsCampMine());
  wait(300);
  CHECK(home()->userHomelandHall->be_lock == (fortified ? 0 : bot));
  const Json log = ask("Homeland.lookRecording")["user_homeland_recording"];
  // In a new manor a newer entry stands above the fight, so the fight is second; in a fortified
  // one it comes first. Its iswin is seen from the player's side: 1 if the defence held.
  const Json fight = log[fortified ? 0 : 1];
  CHECK((fight["type"] == 1 && fight["ouid"] == bot && fight["iswin"] == int(fortified)));
  // Long enough for a captivity to end by itself: the camp is the player's in both runs.
  wait(14500);
  CHECK(home()->IsCampMine());
}

TEST_CASE_FIXTURE(Lord, "the log keeps the player's latest sixty entries, however many others have") {
  const std::string own = text(loadedPlayer()->uid);
  // Writes the entries as the given player, then returns to the test's own, whose log is counted.
  const auto note = [&](const std::string& player, int times) {
    world.command("player " + player);
    while (times--) world.command("call Homeland.note with kind = 1, other = 11, success = 1, detail = ''");
    world.command("player " + own);
    return ask("Homeland.lookRecording")["user_homeland_recording"].items().size();
  };
  CHECK(note(own, 1) == 1);
  // The 70 entries of player 12 neither show up in this log nor push out its single entry. With 70
  // more of the player's own there would be 71, of which 60 remain.
  CHECK(note("12", 70) == 1);
  CHECK(note(own, 70) == 60);
}

TEST_CASE_FIXTURE(Lord, "a hero goes on one errand at a time") {
  world.command("set hero = user_pet[1004], hero.lv = 30");
  ask("Homeland.initCampTask");
  CHECK_FALSE(refuses("Homeland.startCampTask", {{"id", 11}, {"pets", "1004"}}));
  CHECK(home()->IsPetHasFormationInMission(1004, FormationType::MANOR_MISSION));
  // The last argument leaves out errand 11 itself, so a hero already on it doesn't stand in its
  // own way.
  CHECK_FALSE(home()->IsPetHasFormationInMission(1004, FormationType::MANOR_MISSION, 11));
  CHECK(refuses("Homeland.startCampTask", {{"id", 12}, {"pets", "1004"}}));
  CHECK(refuses("Homeland.startCampTask", {{"id", 12}, {"pets", "1010"}}));  // the hero's level is too low
  world.command("give p_1101:1");
  world.command("set part = user_pet[1101], part.lv = 60");
  CHECK(refuses("Homeland.startCampTask", {{"id", 12}, {"pets", "1101"}}));  // a part of the wagon
  CHECK(refuses("Homeland.getCampAward", {{"id", 11}, {"isfinish", 0}}));
  const Ref<User_homeland_camp_task> task = home()->listUserHomelandCampTask.find(11);
  // Worked out before the errand is finished, as the price depends on how the task stands now.
  // Finishing early costs spar, and this is what must be left.
  const int64_t left = loadedPlayer()->spar - task->BaseHomelandCampTask()->finishPrice(task->task_times);
  CHECK(ask("Homeland.getCampAward", {{"id", 11}, {"isfinish", 1}}).has("addWards"));
  CHECK(loadedPlayer()->spar == left);
}

TEST_CASE_FIXTURE(Lord, "the errands on offer all differ, and a change replaces all of them") {
  world.command("set barracks = user_homeland[7], barracks.lv = 10");
  ask("Homeland.initCampTask");
  std::set<int> before;
  for (int change = 0; change < 4; ++change) {  // all free changes
    std::set<int> errands;
    // A set drops duplicates, so a size of 8 proves that the eight errands differ. In the first
    // round before is empty and the comparison with it passes.
    for (const Ref<User_homeland_camp_task> task : home()->listUserHomelandCampTask) errands.insert(task->tid);
    CHECK(errands.size() == 8);
    for (const int errand : errands) CHECK_FALSE(before.contains(errand));
    before = errands;
    // If a change were refused, the old errands would stay and the next round would fail for the
    // wrong reason, so the case stops here instead.
    REQUIRE_FALSE(refuses("Homeland.updateCampTask", Json::members({})));
  }
}

TEST_CASE_FIXTURE(Lord, "the statue wears one piece in each slot, and a worn piece can't be smelted") {
  for (const char* design : {"11", "12"})
    world.command(std::string("call HomelandEquip.give with level = 3, design = base_homeland_statue_equip[") + design + "]");
  ask("HomelandEquip.open");
  const int first = home()->listEquip[0]->id, second = home()->listEquip[1]->id;
  ask("HomelandEquip.equip", {{"uhseid", first}});
  // Both pieces belong to the same slot, so the second takes the place of the first, and one piece
  // with one buff remains.
  ask("HomelandEquip.equip", {{"uhseid", second}});
  CHECK((home()->GetEquip().size() == 1 && home()->GetAllEquipBuffs().size() == 1));
  // One worn piece in the list is enough to refuse all of it: the first piece is still there to be
  // smelted in the next line.
  CHECK(refuses("HomelandEquip.decompose", {{"uhseid", text(first) + "," + text(second)}}));
  CHECK(ask("HomelandEquip.decompose", {{"uhseid", first}})["addWards"].text() == "gold:300,i_3101:2");
  CHECK((home()->listEquip.size() == 1 && home()->listEquip[0]->id == second));
}

TEST_CASE_FIXTURE(Lord, "battles get the technologies that the player has learnt, and an opponent's with level 0, too") {
  ask("Homeland.technologyUpdateLv", {{"hid", 5}, {"tid", 2}});
  CHECK(refuses("Homeland.technologyUpdateLv", {{"hid", 5}, {"tid", 7}}));
  CHECK(science()->GetBuffs() == "3:1");
  // Asks for the player's own data in the form in which a battle gets a side, so both ways must
  // give the same buffs.
  const Json side = ask("PK.getPlayersData", {{"fid", loadedPlayer()->uid}})["player"];
  CHECK(mounts::scienceBuffsOf(side["technology"]) == "3:1");
  // Technology 1 stays in the result at level 0, 99 is unknown and left out, and 2 gives "3:4",
  // its level after the colon.
  CHECK(ManorScienceHousePort::GetBuffs_Jason(Json::parse(R"([{"tid": 1, "lv": 0}, {"tid": 99, "lv": 2}, {"tid": 2, "lv": 4}])")) ==
        "300001:0,3:4");
}

TEST_CASE("the season ends at the next occurrence of its weekday and hour") {
  constexpr int64_t day = 86400, hour = 3600;
  // The second and third arguments are the present weekday and time of day, the last two the
  // weekday and hour aimed at. From day 3 to day 1 are 5 days. On the day itself, 4:00 is still
  // before the hour and gives the same day, but 6:00 is past it and gives the next week.
  CHECK(seasonEnd(0, 3, hour, 1, 5) == 5 * day + 5 * hour);
  CHECK(seasonEnd(0, 1, 4 * hour, 1, 5) == 5 * hour);
  CHECK(seasonEnd(0, 1, 6 * hour, 1, 5) == 7 * day + 5 * hour);
  CHECK(seasonEnd(0, 2, hour, 7, 0) == 5 * day);
}

TEST_CASE_FIXTURE(Lord, "the season ends on Monday for absent players, too") {
  raid(1, 0);
  CHECK(ask("Homeland.lookRecording")["user_homeland_recording"][1]["info"].text() == "0,0,0");  // there were no points to lose
  world.command("set user_homeland_rank.integral = 101");
  // The bare command, not wait, which would send Homeland.init: the season has to end without a
  // request from the player. Half of 101, rounded down, is 50.
  world.command("time +604800");
  CHECK(world.command("get user_homeland_rank.integral") == "50");
  for (const Json& entry : ask("Homeland.lookRecording")["user_homeland_recording"].items()) CHECK(entry["type"] != 7);
}

TEST_CASE_FIXTURE(Lord, "a player's neighbours are exactly the player's friends") {
  CHECK(ask("Homeland.friendsList")["user_homeland_friends_list"].items().empty());
  world.command("call Social.befriend with other = 4");
  const std::vector<Json> neighbours = ask("Homeland.friendsList")["user_homeland_friends_list"].items();
  REQUIRE(neighbours.size() == 1);
  CHECK(neighbours[0]["name"].text() == "Ulfgar");
  // With one friend the ranking has two entries, one more than the list of friends.
  CHECK(ask("Homeland.getRankFids")["friends_homeland_rank"].items().size() == 2);
}

TEST_CASE_FIXTURE(Lord, "a mount grows only as far as the statue hall allows") {
  // Plenty of material, so that the refusals below don't come from a lack of it.
  world.command("give i_2501:9999");
  world.command("add user_ride with id = 7, rid = 5001, lv = 5");
  CHECK(refuses("Ride.updataLv", {{"rid", 5001}}));
  REQUIRE_FALSE(refuses("Homeland.upBuilding", {{"hid", 8}, {"update_type", 1}}));
  // The request refused two lines above succeeds now, with nothing changed but the hall's level.
  CHECK_FALSE(refuses("Ride.updataLv", {{"rid", 5001}}));

  INFO("the tenth level is followed by a grade-up");
  world.command("set hall = user_homeland[8], hall.lv = 6, mount = user_ride[7], mount.lv = 10, mount.grow = 0");
  CHECK_FALSE(refuses("Ride.updataLv", {{"rid", 5001}}));
  CHECK(world.command("get user_ride[7].lv") == "11");
  CHECK(world.command("get user_ride[7].starAdd") == "1");
  // The mount has reached level 11, and a hall of level 6 lets it go no further.
  CHECK(refuses("Ride.updataLv", {{"rid", 5001}}));
}

TEST_CASE_FIXTURE(Lord, "the tip of a box names every piece, and its property") {
  // A plain number below shows as it is or as a percentage: 0.05 becomes 5%, 1.5 becomes 150%,
  // while 120 stays 120. "none" gives an empty text, and an id with a level gives the id and its
  // description.
  const std::pair<const char*, const char*> cases[] = {{"x 0.05", ":5%"},
                                                       {"120", ":120"},
                                                       {"1.5", ":150%"},
                                                       {"none", ""},
                                                       {"300101:1", "300101:Attacks deal <color=#FF6400FF>2.4</color>% more damage."}};
  for (const auto& [property, shown] : cases) {
    // The property is spliced into the first piece; the second has none and must add nothing to
    // the text. The design comes from the "se_12" of the award, while the ids of both pieces are
    // joined by a comma.
    const TipEquipInfoVo vo(Json::parse(R"({"addWards": "se_12:1", "user_homeland_statue_equip": [{"id": 11, "skill_property": ")" +
                                        std::string(property) + R"("}, {"id": 12}]})"));
    CHECK(vo.bhse->id == 12);
    CHECK(vo.userEquipID == "11,12");
    CHECK(vo.skillProperty == shown);
  }
}

TEST_CASE_FIXTURE(Lord, "a rate is shown per minute if it comes out even") {
  // Whole minutes are shown as minutes, without a number if it is just one: 3600 / 60 = 60. 90
  // seconds are one and a half minutes, so they stay seconds.
  CHECK(Port_Manor::GetValueUnit("goldRate", 60) == "/min");
  CHECK(Port_Manor::GetValueUnit("goldRate", 3600) == "/60 min");
  CHECK(Port_Manor::GetValueUnit("goldRate", 90) == "/90 s");
}

// The miner's paths, and the server's rules for the mine, the gold mines, the escort, the hunt and the maze.
#include "data/player/UserPort.h"
#include "features/sidemodes/dig/AStarPathFinding.h"
#include "features/sidemodes/dig/Port_DigAStar.h"
#include "features/sidemodes/escort/Port_dart.h"
#include "features/sidemodes/field/scenery.h"
#include "features/sidemodes/goldmine/GoldPointingPort.h"
#include "features/sidemodes/goldmine/Port_GoldSnatch.h"
#include "features/sidemodes/hunting/Port_Hunt.h"
#include "features/sidemodes/maze/Port_Maze.h"
#include "tests/content.h"
#include "tests/guest.h"
#include "tests/laid.h"
#include "tests/visitor.h"

using namespace sidemodes;

namespace {

// Level 40 is above the opening levels tested below, and the rubies pay for purchases, so neither
// should be the cause of a refusal.
struct Adventurer : Guest {
  Adventurer() {
    useContent();
    world.command("call Start.level with level = 40");
    world.command("give spar:5000");
  }
  // The request is really made: if it isn't refused, its effects stay. So a check with !refused
  // also performs the step.
  bool refused(const char* request, const Json& parameters = Json::members({})) {
    const Json reply = ask(request, parameters);
    return reply.has("user_tip") || reply.has("apiFalseCB");
  }
};

// The map has 5 rows and 7 columns, x is the row and y the column, and 1 marks a blocked place.
// Each step becomes two digits, so "13" is row 1, column 3. Without a path the text is empty.
std::string walk(std::vector<GridPlace> blocked, GridPlace from, GridPlace to) {
  AStarPathFinding::Map map(5, std::vector(7, 0));
  for (const GridPlace place : blocked) map[size_t(place.x)][size_t(place.y)] = 1;
  std::vector<std::string> steps;
  for (const GridPlace place : AStarPathFinding::FindPach(map, from, to)) steps.push_back(text(place.x) + text(place.y));
  return join(steps, " ");
}

}  // namespace

TEST_CASE("the miner changes rows first, and walks around obstacles") {
  CHECK(walk({}, {0, 0}, {2, 2}) == "00 10 20 21 22");
  CHECK(walk({}, {4, 6}, {0, 0}) == "46 36 26 16 06 05 04 03 02 01 00");
  // The wall covers columns 0 to 2 of row 1, so the path can first cross that row at column 3.
  CHECK(walk({{1, 0}, {1, 1}, {1, 2}}, {0, 0}, {2, 0}) == "00 01 02 03 13 23 22 21 20");
  // A blocked start is ignored, whereas a blocked goal can't be reached.
  CHECK(walk({{0, 0}}, {0, 0}, {0, 1}) == "00 01");
  CHECK(walk({}, {2, 2}, {2, 2}) == "");
  CHECK(walk({{2, 2}}, {0, 0}, {2, 2}) == "");
  // Both neighbours of the corner are blocked, and a diagonal step isn't allowed.
  CHECK(walk({{0, 1}, {1, 0}}, {4, 4}, {0, 0}) == "");
}

TEST_CASE("the server refuses each mode below the level that opens it") {
  Guest player;
  useContent();
  // Each mode is tried one level too low and then exactly at its level, so a limit that is off by
  // one fails.
  for (const auto& [request, level] : {std::pair{"ExperienceOre.init", 12},
                                       {"ExperienceDig.open", 14},
                                       {"Dig.open", 18},
                                       {"Dart.init", 20},
                                       {"Maze.open", 24},
                                       {"ExperienceHunt.init", 26}}) {
    CAPTURE(request);
    player.world.command("call Start.level with level = " + text(level - 1));
    CHECK(player.ask(request)["user_tip"].text() == format("Opens at level {0}.", level));
    player.world.command("call Start.level with level = " + text(level));
    CHECK(!player.ask(request).has("user_tip"));
  }
}

TEST_CASE("the mine's hatch needs the captain's key, which is announced once, and a new week resets the mine") {
  Adventurer player;
  player.ask("Dig.open");
  const auto rubies = loadedPlayer()->spar;
  player.ask("Dig.buyShovel", {{"num", 3}});
  CHECK(rubies - loadedPlayer()->spar == 15);
  // Puts the captain in square 15 and the hatch in square 7. In rows of seven, as in the map
  // above, both adjoin square 14, from which the miner digs, and so does 21; square 3 doesn't.
  player.world.command(R"(set dig_layer.order = "34,15,7")");
  const Json hatch{{"sortId", 7}, {"idCur", 14}}, captain{{"sortId", 15}, {"idCur", 14}};
  CHECK(player.refused("Dig.dig", hatch));
  player.ask("Dig.enter");
  CHECK(player.refused("Dig.dig", {{"sortId", 3}, {"idCur", 14}}));
  CHECK(player.refused("Dig.dig", {{"sortId", 3}, {"idCur", 2}}));
  player.ask("Dig.dig", hatch);
  // The hatch is uncovered but stays shut until the captain is beaten; the same request works
  // further down.
  CHECK(player.refused("Dig.selectItem", hatch));
  player.ask("Dig.dig", captain);
  // Once uncovered, the captain stops further digging, and his fight can't end before
  // Dig.selectItem begins it.
  CHECK(player.refused("Dig.dig", {{"sortId", 21}, {"idCur", 14}}));
  CHECK(player.refused("Dig.endFight", {{"sortId", 15}, {"win", 1}}));

  player.ask("Dig.selectItem", captain);
  digs()->SetShowKey(true);
  player.ask("Dig.endFight", {{"sortId", 15}, {"win", 1}});
  // After the win the first SetShowKey(false) answers true and the second false: asking uses up
  // the announcement, so these two checks can't change places.
  CHECK(digs()->SetShowKey(false));
  CHECK(!digs()->SetShowKey(false));
  player.ask("Dig.selectItem", hatch);
  CHECK(digs()->userDig->map == 2);
  CHECK(digs()->GetMap(15)->state == 0);

  player.world.command(R"(set user_dig.num = 14, dig_layer.order = "34,15,7")");
  // At 14 the first prize is refused, after one more dig it is paid, and a second request for it
  // is refused.
  CHECK(player.refused("Dig.getNumAward", {{"index", 0}}));
  player.ask("Dig.dig", captain);
  CHECK(player.ask("Dig.getNumAward", {{"index", 0}}).has("addWards"));
  CHECK(player.refused("Dig.getNumAward", {{"index", 0}}));

  player.ask("Dig.selectItem", captain);
  // Seven days pass during the fight. It still pays, but only once, and the reset shows after
  // Dig.open.
  player.world.command("time +604800");
  CHECK(player.ask("Dig.endFight", {{"sortId", 15}, {"win", 1}}).has("addWards"));  // the fight began before the new week
  CHECK(player.refused("Dig.endFight", {{"sortId", 15}, {"win", 1}}));
  player.ask("Dig.open");
  CHECK(digs()->userDig->KeyToString() == "14_0_0_1_" + text(loadedPlayer()->uid));
}

TEST_CASE("a hero defends only one mine, its gold is paid after the shift, and trolleys come back") {
  Adventurer player;
  player.ask("ExperienceOre.init");
  const auto shift = [](int eoid) { return Json{{"keystr", "oreDefenders"}, {"posstr", "1001,0,0"}, {"eoid", eoid}}; };
  player.ask("ExperienceOre.setFormation", shift(1));
  CHECK(goldMines()->IsDefendInPosition(1001));
  CHECK(!goldMines()->IsDefendInPosition(1001, 0));
  // Refused because hero 1001 already defends mine 1.
  CHECK(player.refused("ExperienceOre.setFormation", shift(11)));
  CHECK(player.refused("ExperienceOre.income", {{"eoid", 1}}));
  player.ask("ExperienceOre.setFormation", {{"keystr", "oreFormation"}, {"posstr", "1001"}});
  CHECK(goldMines()->userOreNum->trolley == 2);

  // Until the shift is over, other players can find this mine and rob it.
  const auto canBeRobbed = [&] {
    player.world.command("set ore_target.ouid = me, ore_target.eoid = 1");
    const bool begins = !player.refused("ExperienceOre.setFormation", {{"keystr", "oreFormation"}, {"posstr", "1001"}});
    CHECK((as<int>(player.ask("ExperienceOre.init")["other_experience_ore"]["uid"]) == loadedPlayer()->uid) == begins);
    return begins;
  };
  CHECK(canBeRobbed());
  // 14400 seconds are four hours, which end the shift: from then on the owner can collect the gold
  // and robbers are refused.
  player.world.command("time +14400");
  CHECK(!canBeRobbed());
  CHECK(player.ask("ExperienceOre.income", {{"eoid", 1}})["ore_award"]["sumGold"] == 400);
  player.ask("ExperienceOre.setFormation", shift(2));
  // Collecting the gold freed the first place, so the new shift takes it and the hero may defend
  // again.
  CHECK(goldMines()->mineOf(0)->eoid == 2);
  player.ask("ExperienceOre.init");
  CHECK(goldMines()->userOreNum->trolley == 2);
}

TEST_CASE("buying gold costs what the page announces") {
  Adventurer player;
  // Two purchases come first, so that the next batch of three spans two prices: 15 + 15 + 20 = 50.
  player.ask("GoldPointing.SparExchangeGold", {{"num", 2}});
  const GoldPointingModel::Batch batch = GoldPointingModel::getSparGold();
  const int64_t spar = loadedPlayer()->spar, gold = loadedPlayer()->gold;
  CHECK(batch.count == 3);
  CHECK(batch.spar == 15 + 15 + 20);
  CHECK(player.refused("GoldPointing.SparExchangeGold", {{"num", 4}}));
  player.ask("GoldPointing.SparExchangeGold", {{"num", 3}});
  CHECK(spar - loadedPlayer()->spar == batch.spar);
  CHECK(loadedPlayer()->gold - gold >= batch.gold);
}

TEST_CASE("a caravan arrives after its ambushes and its travel time, without what the robbers took") {
  Adventurer player;
  player.ask("Dart.init");
  player.ask("Dart.toteStart", {{"did", 1}});
  // Reads the encounter anew at every call, since the robber can change when an ambush is over.
  // win = 0 loses the fight on purpose, so that part of the load is taken.
  const auto waylayer = [] { return Json{{"ouid", Journey::of(escorts()->u_Dart->encounter).CurEncounterUid}, {"did", 1}, {"win", 0}}; };
  player.ask("Dart.despatch", waylayer());
  CHECK(player.refused("Dart.endFightTote", waylayer()));
  player.ask("Dart.startFightTote", waylayer());
  player.ask("Dart.endFightTote", waylayer());
  // The despatch settled one ambush and the lost fight the other; with both over, only the travel
  // time holds up the arrival.
  CHECK(Journey::of(escorts()->u_Dart->encounter).overNum == 2);
  CHECK(escorts()->ownLoad().starts_with("gold:840,"));
  CHECK(player.refused("Dart.toteEnd", {{"did", 1}}));
  player.world.command("time +52");  // the journey takes 60 seconds, but the game can report the arrival this early
  player.ask("Dart.toteEnd", {{"did", 1}});
  CHECK(player.ask("Dart.getAward", {{"did", 1}})["addWards"].text().starts_with("gold:840,"));
  CHECK(player.refused("Dart.toteStart", {{"did", 1}}));

  player.ask("Item.buyOrUsePropsAddNum", {{"type", 23}, {"num", 1}, {"isbuy", 1}, {"isuse", 1}});
  CHECK(escorts()->u_Dart->haul_num == 0);
  CHECK(escorts()->u_Dart->buy_haul_num == 1);
  CHECK(escorts()->u_Dart->waiting_time > 0);
}

TEST_CASE("other players see a caravan's power as its owner's game calculates it, within limits") {
  Adventurer player;
  player.ask("Dart.init");
  player.ask("Dart.toteStart", {{"did", 1}});
  Visitor robber(player.world);
  robber.enter();
  // Finds the caravan by its owner's uid among those offered to the robber, and gives -1 if it
  // isn't there.
  const auto seen = [&] {
    for (const Json& caravan : pieces(robber.ask("Dart.matchDataAotu")["user_dart_robber"]))
      if (as<int>(caravan["uid"]) == loadedPlayer()->uid) return as<int>(caravan["dartFight"]);
    return -1;
  };
  const int reckoned = seen();
  player.ask("Fight.UpdateDartFight", {{"dartFight", text(reckoned + 500)}});
  CHECK(seen() == reckoned + 500);
  // The figure seen before any report sets the limit: 500 more was taken as it is, but 2000000000
  // is cut to three times that figure.
  player.ask("Fight.UpdateDartFight", {{"dartFight", "2000000000"}});
  CHECK(seen() == 3 * reckoned);
}

TEST_CASE("a robber takes from a caravan's load, but not after it has arrived or been collected") {
  Adventurer player;
  player.ask("Dart.init");
  player.ask("Dart.toteStart", {{"did", 1}});
  // The order matters: the first robbery raises loss from 0 to 10, and the others, after the
  // arrival or the collection, must leave that 10 alone.
  for (const auto& [now, letter] : {std::pair{"set dart_journey.loss = 0", "A tenth of the load is gone"},
                                    {"set user_dart.encounter = \"\", dart_journey.began = 0", "nothing is lost"},
                                    {"set user_dart.schedule = 2", "nothing is lost"},
                                    {"set user_dart.schedule = 0", "nothing is lost"}}) {
    // Old letters go first, or one from an earlier round could satisfy this one.
    player.world.command("delete user_mail where id > 0");
    player.world.command(now);
    player.world.command("call Dart.robbed with robber = \"Elric\"");
    CHECK(player.world.command("get dart_journey.loss") == "10");
    CHECK(player.ask("Mail.MyMails").dump().find(letter) != std::string::npos);
  }
}

TEST_CASE("the hunt keeps wounds, opens chapters in order, and keeps them open after a reset") {
  Adventurer player;
  player.ask("ExperienceHunt.init");
  // Fights whatever stage is current, so there must be one: after the five wins below,
  // GetUserByPass() is null until a chapter is opened.
  const auto fight = [&](int win, const char* run = "", const char* statistics = "") {
    const Json stage{{"ehid", hunt()->GetUserByPass()->ehid}, {"win", win}, {"gameRunInfo", run}, {"battleStatsInfo", statistics}};
    player.ask("ExperienceHunt.startFight", stage);
    player.ask("ExperienceHunt.endFight", stage);
  };
  const auto leaveLife = [&](const std::string& percent) {
    player.world.command("call ExperienceHunt.tend with life = \"" + percent + "|100\"");
  };
  const Base_experience_hunt& second = *Base_experience_hunt::table.find(201);
  const auto theirs = [] { return hunt()->GetUserByPass()->OpponentDic().begin()->second.hpPercent; };
  const auto ours = [&] { return player.world.command("get user_pet[1001].hunt_blood"); };
  // Role 5 falls from 1000 to 600, so 60 percent is kept in the row of hero 1001, whose own 90
  // plays no part. The statistics report 20000 and 5000 of damage, which wound the opponent; the
  // share left is checked only as a range.
  fight(0, R"(#{"rolesStart":[{"petID":5,"hp":1000},{"petID":1001,"hp":90}],"rolesEnd":[{"petID":5,"hp":600},{"petID":1001,"hp":90}]})",
        R"(#[{"组":0,"输出":[{"普攻伤害":0,"技能伤害":0},{"普攻伤害":20000,"技能伤害":5000}]}])");
  CHECK(ours() == R"("60|100")");  // the wagon's life when the player gave up
  const float struck = theirs();
  CHECK(struck < 95);
  CHECK(struck > 30);
  // Role 5 is missing from rolesEnd, which means no life left: "0|100". No damage is reported, so
  // the opponent's wounds stay as they were.
  fight(0, R"(#{"rolesStart":[{"petID":5,"hp":600}],"rolesEnd":[]})", R"(#[{"组":0,"输出":[]}])");
  CHECK(ours() == R"("0|100")");
  CHECK(theirs() == struck);
  CHECK(player.refused("ExperienceHunt.getAwards", {{"ehid", 101}}));
  CHECK(player.refused("ExperienceHunt.openChapter", {{"chapter", 2}}));
  CHECK(hunt()->isChapterLocked(second));

  // A wagon without life can't start a fight, so its life is given back before the five wins that
  // finish the chapter.
  leaveLife("0");
  CHECK(player.refused("ExperienceHunt.startFight", {{"ehid", 101}}));
  leaveLife("100");
  for (int stage = 0; stage < 5; ++stage) fight(1);
  CHECK(!hunt()->GetUserByPass());
  player.ask("ExperienceHunt.openChapter", {{"chapter", 2}});
  CHECK(hunt()->GetIsFightBychapter(2));

  hunt()->isRefresh = true;
  player.ask("ExperienceHunt.openReset");
  CHECK(hunt()->GetUserByPass()->ehid == 101);
  // The reset returns to the first stage, yet chapter 2 stays unlocked. It isn't the chapter being
  // fought, and a request to open it now is refused.
  CHECK(!hunt()->isChapterLocked(second));
  CHECK(player.refused("ExperienceHunt.openChapter", {{"chapter", 2}}));
  CHECK(!hunt()->GetIsFightBychapter(2));
  CHECK(player.refused("ExperienceHunt.openReset"));
}

TEST_CASE("the maze's defender blocks the stairs, and a defeated player loses a share of the finds") {
  Adventurer player;
  player.ask("Maze.open");
  // Sets the five rooms by index: 1 holds the defender (kind 6), and the two rooms of kind 4 match
  // the two buffs below. Opening only room 0 therefore shows no defender.
  player.world.command(R"(set maze_layer.kinds = "1,6,4,4,5")");
  player.ask("Maze.openEvent", {{"index", 0}});
  CHECK(!maze()->HasDefEnemy());
  player.ask("Maze.openEventAll");
  CHECK(maze()->HasDefEnemy());
  CHECK(maze()->GetSkillBuff().size() == 2);
  CHECK(player.refused("Maze.intoLayer"));
  CHECK(player.refused("Maze.backCtiy", {{"isConvoy", 0}}));

  player.ask("Maze.startfight", {{"index", 1}});
  player.ask("Maze.endfight", {{"index", 1}, {"win", 0}});
  CHECK(player.refused("Maze.buy", {{"index", 4}}));
  player.world.command(R"(set user_maze.record_award = "gold:1000")");
  // After the defeat the player may leave, with 700 of the 1000 gold. The return also clears dead
  // and sets physical to 50.
  CHECK(player.ask("Maze.backCtiy", {{"isConvoy", 0}})["addWards"] == "gold:700");
  CHECK(maze()->GetMy()->physical == 50);
  CHECK(!maze()->GetMy()->dead);
}

TEST_CASE("a late report doesn't end a newer fight of its kind, and pays nothing") {
  Adventurer player;
  for (const char* opening : {"Dart.init", "ExperienceHunt.init", "Maze.open", "WorldBoss.init"}) player.ask(opening);
  player.ask("Dart.toteStart", {{"did", 1}});
  player.world.command(R"(set maze_layer.kinds = "1,6,4,4,5")");
  player.ask("Maze.openEventAll");
  const Json waylayer = Journey::of(escorts()->u_Dart->encounter).CurEncounterUid;
  const Json superior = player.ask("Ladder.InitLadder")["user_ladder"]["players"][0]["uid"];
  const Json owner = player.ask("Ride.matchUserChip", {{"iid", 5102}})["matchList"][0]["uid"];

  struct Kind {
    const char *begin, *end;
    Json with;
  };
  const std::vector<Kind> kinds{{"Ladder.ReadyFight", "Ladder.fightEnd", {{"puid", superior}}},
                                {"Ride.startfight", "Ride.endfight", {{"ouid", owner}}},
                                {"ExperienceHunt.startFight", "ExperienceHunt.endFight", {{"ehid", 101}}},
                                {"Dart.startFightTote", "Dart.endFightTote", {{"ouid", waylayer}}},
                                {"Maze.startfight", "Maze.endfight", {{"index", 1}}},
                                {"WorldBoss.accept_self", "WorldBoss.fightEnd", {{"id", 0}}}};
  for (const auto& [begin, end, with] : kinds) {
    CAPTURE(begin);
    // Two separate copies, because each report carries the fightNo of its own beginning. The
    // second beginning replaces the first, so late holds an outdated number and due the valid one.
    Json late = with.copy(), due = with.copy();
    for (Json* report : {&late, &due}) {
      report->set("fightNo", player.ask(begin, with)["fightNo"]);
      // Some requests name the result win and others isWin; both are set so that one loop serves
      // all kinds.
      report->set("win", 1);
      report->set("isWin", 1);
      player.world.command("time +5");
    }
    // The late report is tried first: its refusal must leave the newer fight open for due, which
    // is accepted once and no more.
    CHECK(player.refused(end, late));
    CHECK(!player.refused(end, due));
    CHECK(player.refused(end, due));
  }
}

TEST_CASE("dug-up earth opens at its own square") {
  Laid stage;
  stage.own.painter.unseen = false;
  const auto ground = hang(put<Diggings>(*stage.top, "ground"), hangAt(0, 0), 700, 500);
  ground->earth = 0xC8A078;
  const auto lastSquare = [&] {
    stage.settle();
    stage.own.pictures.finish();
    stage.settle();
    const std::vector<uint8_t> pixels = stage.own.painter.shot().pixels;
    // The pixel at x = 650, y = 450 in a picture 1280 wide with 4 bytes a pixel: the middle of the
    // last square, as 700 by 500 holds seven by five squares of 100. The fourth byte is left out.
    const auto middle = pixels.begin() + (450 * 1280 + 650) * 4;
    return std::vector<int>(middle, middle + 3);
  };
  const std::vector<int> covered = lastSquare();
  // Two shots of unchanged earth must match, or a difference after uncovering would prove nothing.
  CHECK(lastSquare() == covered);
  ground->squares.back().covered = false;
  CHECK(lastSquare() != covered);
}

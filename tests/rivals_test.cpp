// Which opponents a player meets in a realm where others have played for much longer.
#include <map>
#include <set>

#include "tests/guest.h"
#include "tests/visitor.h"

namespace {

using Uids = std::set<int>;

// Collects the ids in a set, so somebody who is offered twice counts once. The key is a parameter
// because some answers name the opponent by ouid.
Uids among(const Json& people, const char* key = "uid") {
  Uids all;
  for (const Json& each : pieces(people)) all.insert(as<int>(each[key]));
  return all;
}

int numberOf(World& world, const std::string& term) { return as<int>(Json(world.command("get " + term))); }

// Each mode that looks for an opponent by strength, with a function that searches once and returns the opponents found.
const std::map<std::string, Uids (*)(Guest& he)> searches{
    {"a beast's token",
     [](Guest& he) {
       return among(he.ask("Ride.matchUserChip", {{"iid", 5102}})["matchList"]);
     }},
    {"a manor", [](Guest& he) { return among(he.ask("Homeland.convey")["user_homeland_convey"]); }},
    {"the robbers' road", [](Guest& he) { return among(he.ask("Dart.matchDataAotu")["user_dart_robber"], "ouid"); }},
    {"the tournament",
     [](Guest& he) {
       he.lever("give i_1045:1");
       he.ask("SuperSport.match");
       // The opponent is read from the realm's own table, not from the answer to the request.
       return Uids{numberOf(he.world, "sport_places[me].foe")};
     }},
    {"waylayers",
     [](Guest& he) {
       he.ask("Dart.init");
       // Puts the haul back to its beginning, since the tests run each search several times in a
       // row.
       he.lever("set user_dart.schedule = 0, user_dart.haul_num = 0, user_dart.waiting_time = 0");
       return among(he.ask("Dart.toteStart", {{"did", 1}})["other_encounter"]);
     }},
    {"the maze",
     [](Guest& he) {
       he.ask("Maze.open");
       // Every search opens the event at index 0, so the events are closed again, and the kinds
       // are fixed to keep the result from depending on the layout.
       he.lever(R"(set user_maze.physical = 60, user_maze.event_open = "0,0,0,0,0", maze_layer.kinds = "2,3,4,5,1")");
       return among(he.ask("Maze.openEvent", {{"index", 0}})["players"]);
     }},
};

// Logs in a player with a token, a manor, and a place in the tournament with this many matches this season. Returns the player's uid.
int settle(Visitor& who, int level, int matches) {
  // The player must have entered before the commands, which act on whoever came last.
  who.enter();
  for (const std::string& line :
       {format("call Start.keptUp with level = {0}", level), std::string("give rf_5102:5"), std::string("call Homeland.open"),
        std::string("call Sport.enter"), format("set own = sport_places[me], own.fightNum = {0}", matches)})
    who.world.command(line);
  return as<int>(who.common["uid"]);
}

}  // namespace

TEST_CASE("a late player meets equals, real players among them, and no long-absent ones") {
  Guest he;
  Visitor mighty(he.world), fellow(he.world);
  // The late player will have level 33: 46 is meant to be out of reach, and 27 still counts as an
  // equal.
  const int strong = settle(mighty, 46, 0), equal = settle(fellow, 27, 1);
  he.ask("OnApp.onAppHold");  // the levers act on this player again
  he.lever("call Start.keptUp with level = 33");
  // The order matters, as the time is only ever moved forward: first the others have just played,
  // then they have been away for 40 days.
  for (const bool gone : {false, true}) {
    if (gone) he.lever("time +" + text(40 * 86400));
    for (const auto& [what, search] : searches) {
      CAPTURE(what);
      CAPTURE(gone);
      Uids met;
      // One search may miss a suitable player, so six are put together before anything is
      // concluded.
      for (int look = 0; look < 6; ++look) {
        // Both get a fresh caravan, so if the strong one isn't met, it isn't for want of something
        // to rob. Deleting first keeps each of them at one.
        for (const int owner : {strong, equal}) {
          he.world.command(format("delete caravans where owner == {0}", owner));
          he.world.command(format("add caravans with owner = {0}, kind = 1, start_time = now", owner));
        }
        met.merge(search(he));
      }
      CHECK(!met.empty());
      // A 0 in place of an id, such as an unset foe in the tournament, must not pass for an
      // opponent.
      CHECK(!met.contains(0));
      CHECK(!met.contains(strong));
      // Before the absence the equal must be among those met, afterwards he must not be. The check
      // above that somebody is met holds in both rounds, so others have to fill the gap.
      CHECK(met.contains(equal) == !gone);
    }
  }
}

// Raids are spread among players. Otherwise the weakest of a few friends would always be raided.
TEST_CASE("a player raided today is met after everybody else, and tomorrow as before") {
  Guest he;
  Visitor fellow(he.world);
  const int equal = settle(fellow, 27, 1);
  he.ask("OnApp.onAppHold");
  he.lever("call Start.keptUp with level = 33");
  // Searches the same way as the test before, but tells only whether the fellow was among those
  // met in six looks.
  const auto meets = [&](const std::string& what) {
    Uids met;
    for (int look = 0; look < 6; ++look) {
      he.world.command(format("delete caravans where owner == {0}", equal));
      he.world.command(format("add caravans with owner = {0}, kind = 1, start_time = now", equal));
      met.merge(searches.at(what)(he));
    }
    return met.contains(equal);
  };
  he.ask("Dart.init");
  // Pairs the name of a search with the request that begins a raid in that mode.
  const std::pair<const char*, const char*> raids[] = {
      {"a beast's token", "Ride.startfight"}, {"a manor", "Homeland.startfight"}, {"the robbers' road", "Dart.startFightRobber"}};
  for (const auto& [what, begins] : raids) {
    CAPTURE(what);
    // Establishes that the fellow can be met at all, without which his absence after the raids
    // would prove nothing.
    CHECK(meets(what));
  }
  he.ask("ExperienceOre.init");
  const auto meetsInMines = [&] {
    // The first command switches to the fellow, who then occupies a mine at the same level as the
    // searcher. The loop below uses the lever again, which acts on the searcher.
    for (const std::string& line : {format("player {0}", equal), std::string("set user.lv = 33"), std::string("call ExperienceOre.init"),
                                    std::string("call ExperienceOre.occupy with option = base_experience_ore[1], defenders = user_pet")})
      he.world.command(line);
    Uids met;
    for (int look = 0; look < 20; ++look) {
      he.lever("call ExperienceOre.match");
      met.insert(numberOf(he.world, "ore_target.ouid"));
    }
    return met.contains(equal);
  };
  CHECK(meetsInMines());
  // An answer with a tip fails the check, since the raid has to take place for the count below.
  for (const auto& [what, begins] : raids) CHECK_FALSE_MESSAGE(he.ask(begins, {{"ouid", equal}}).has("user_tip"), begins);
  // The three modes add to one common count. That is why the mines, where nobody was raided, must
  // obey the same rule below.
  CHECK(numberOf(he.world, format("player({0}).user.raided", equal)) == 3);
  for (const bool isTomorrow : {false, true}) {
    if (isTomorrow) he.lever("time +86400");
    for (const auto& [what, begins] : raids) {
      CAPTURE(what);
      // Today each mode must leave him out, and a day later each must offer him again.
      CHECK(meets(what) == isTomorrow);
    }
    CHECK(meetsInMines() == isTomorrow);
  }
}

TEST_CASE("a daily player without purchases always has a slightly stronger rival") {
  Guest he({.level = 20});
  int today = 0;
  // The player's power on these days, as measured by tools/days.
  for (const auto& [day, power] : {std::pair(30, 142000), {40, 179000}, {60, 243000}, {90, 288000}, {120, 323000}}) {
    // The days in the table are counted from the start, while the lever adds to the present time.
    // Only the difference is added: 30 days, then 10, then 20.
    he.lever("time +" + text(86400 * (day - std::exchange(today, day))));
    const int best = numberOf(he.world, "max(max(powerOf(12), powerOf(15)), powerOf(18))");
    // The best must lie strictly between the player's power and a quarter more: on day 30 between
    // 142000 and 177500. This keeps the rival ahead but within reach.
    CHECK_MESSAGE((best > power && best < power * 1.25), format("on day {0} the realm's best has {1}", day, best));
  }
}

TEST_CASE("a player's ranks stand after four months away, and no bot has done what players can't") {
  Guest he({.level = 45});
  he.lever("call Start.ofPower with level = 45, car = 0, power = 197000");
  const int me = numberOf(he.world, "me");
  he.ask("Endless.open", {{"type", 1}});
  he.ask("ExperienceHunt.huntRank");
  // The endless record is entered before the four months pass, so it must outlast them. The hunt's
  // is added afterwards.
  he.lever("add endless_records with uid = me, type = 1, wave = 38, timeMin = 6");
  he.lever("time +" + text(120 * 86400));
  he.lever("add hunt_bests with hunter = me, ehid = 405");
  CHECK(he.ask("ExperienceHunt.huntRank")["user_hunt_rank"][0]["uid"] == me);  // before the bots who have got as far
  CHECK(he.ask("Endless.open", {{"type", 1}})["endless"]["mine"]["rank"] == 1);

  he.ask("WorldBoss.init");
  const int thrice = 3 * 6812800;  // the most for a player: three fights, each of which fells the day's boss
  int most = 0;
  for (const Json& lord : pieces(Json::parse(he.world.command("get boss_damage")))) {
    // What is listed under hurt is taken off the total first, and only the rest is held to the
    // limit of three fights.
    CHECK(as<int>(lord["total"]) - numberOf(he.world, format("sum(split(boss_damage[{0}].hurt))", as<int>(lord["uid"]))) <= thrice);
    most = std::max(most, as<int>(lord["total"]));
  }
  // The player gets exactly the highest total found, so the first rank depends on how a tie is
  // decided.
  he.lever(format("set day = boss_damage[me], day.total = {0}", most));
  CHECK(he.ask("WorldBoss.init")["user_worldboss_ranking"]["rank"] == 1);  // before the best bot, who has dealt as much

  he.ask("Matching.open");
  he.lever("call Match.score with spot = match_places[me], points = 300");
  // Moves the last bout two hours back, before the second opening, whose bout is examined below.
  he.lever("set own = match_places[me], own.boutAt = now - 7200");
  he.ask("Matching.open");
  // Reads from the inside out: the player's last bout is stored as JSON, its uid names the
  // opponent, and that opponent's score is compared. The player was given 300 points.
  CHECK(numberOf(he.world, "match_places[json(match_places[me].lastBout).uid].showScore") < 600);  // similar points, not a similar level
}

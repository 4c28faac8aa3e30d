// The arenas: their ports, the server's rules, and how the pages read the server's texts.
#include "data/general.h"
#include "features/arenas/high/panels.h"
#include "features/arenas/ladder/panels.h"
#include "features/arenas/matching/RankingCompetitionPort.h"
#include "features/arenas/shared/RulePage.h"
#include "features/arenas/sport/Port_LadderSuper.h"
#include "tests/game.h"

using namespace arenas;

namespace {

// A player of level 30. get reads the server's own records, while ask goes through the game's
// requests, so a check can compare both sides.
struct Contestant : Game {
  Contestant() : Game({.level = 30}) {}
  std::string get(const std::string& what) { return world.command("get " + what); }
  // A fight has to be made ready before its end is accepted. Only the answer to the end is
  // returned.
  Json duel(const std::string& uid, int isWin) {
    ask("Ladder.ReadyFight", {{"puid", uid}});
    return ask("Ladder.fightEnd", {{"puid", uid}, {"isWin", isWin}});
  }
  // Finds only a rival among the opponents that this very answer offers, and returns an empty text
  // if none of them has the rank.
  std::string holderOf(int rank) {
    for (const Json& each : ask("Ladder.InitLadder")["user_ladder"]["players"].items())
      if (each["rank"] == rank) return each["uid"].text();
    return "";
  }
};

}  // namespace

TEST_CASE("a ladder win only swaps places upwards, pays once, and costs a ticket after the free challenges") {
  Contestant player;
  const Ref<Port_Ladder> ladder = port<Port_Ladder>();
  const std::string rival = player.holderOf(18);
  CHECK(ladder->listLadderPlayerInfoVo.size() == 4);
  // The better bracket has the lower id, so the next one after 9 is 8.
  CHECK((ladder->GetOneBaseRank()->id == 9 && ladder->GetNextBaseRank()->id == 8));

  player.duel(rival, 0);
  CHECK(ladder->userLadder->rank == 21);
  // The answer begins with the player's rank before and after the win. The rival gets the 21 that
  // the player leaves.
  CHECK(player.duel(rival, 1)["data"] == "21,18,0,0,18");
  CHECK(player.get("ladder_places[" + rival + "].rank") == "21");
  // The end is sent again without a new ReadyFight, so it pays nothing.
  CHECK(!player.ask("Ladder.fightEnd", {{"puid", rival}, {"isWin", 1}}).has("addWards"));
  // The rival now stands at 21, below the player's 18, so this win moves nobody. It still uses a
  // challenge: of the day's five, three fights leave two.
  player.duel(rival, 1);
  CHECK((ladder->userLadder->rank == 18 && ladder->userLadder->count == 2));
  CHECK(!player.ask("Ladder.ReadyFight", {{"puid", 15}}).has("players"));  // rank 1 is too far ahead

  // With no free challenge and no ticket, the fight is refused. One ticket makes it possible, and
  // is taken as soon as the fight is made ready, not at its end.
  player.world.command("set own = ladder_places[me], own.count = 0");
  CHECK(!player.ask("Ladder.ReadyFight", {{"puid", rival}}).has("players"));
  player.world.command("give i_1045:1");
  CHECK(player.ask("Ladder.ReadyFight", {{"puid", rival}}).has("players"));
  CHECK(player.get("owned(\"i_1045\")") == "0");

  // The challenge paid for with the ticket is counted in buyCount, which the player's rights
  // limit.
  CHECK((ladder->userLadder->buyCount == 1 && ladder->isCanAddCountChanglle()));
  player.world.command("set own = ladder_places[me], own.buyCount = rights.ladder_num");
  // The command changes only the server's record, so the game has to ask before it can see the new
  // count.
  player.ask("Ladder.InitLadder");
  CHECK(!ladder->isCanAddCountChanglle());

  // A day later the award for the rank has come by mail, and both the free challenges and the
  // count of bought ones start afresh.
  player.world.command("time +86400");
  CHECK(player.ask("Mail.MyMails").dump().find("badge:50,spar:5,gold:950") != std::string::npos);
  player.ask("Main.cityCopyBtn");
  CHECK((ladder->userLadder->count == 5 && ladder->isCanAddCountChanglle()));
}

TEST_CASE("the ladder offers four opponents, different ones at each look, and up to three of them beatable") {
  Contestant player;
  player.world.command("call Start.heroes with level = 30");
  player.ask("Ladder.InitLadder");
  // An opponent counts as beatable up to 1.2 times the player's own power.
  const double most = std::stod(player.get("powerOf(me) * 1.2"));
  // lowest is the largest rank number that may be offered. From 21, 16 and 14 it is the place just
  // above the player; from 12 and 3 it lies below, at 20 and 11.
  const struct {
    int rank, beatable, lowest;
  } cases[] = {{21, 3, 20}, {16, 3, 15}, {14, 2, 13}, {12, 3, 20}, {3, 0, 11}};
  for (const auto& [rank, beatable, lowest] : cases) {
    player.world.command(format("set own = ladder_places[me], own.rank = {0}", rank));
    CAPTURE(rank);
    std::set<std::string> pages;
    // The first look opens the ladder and the other eight refresh it. The two answers hold the
    // list at different depths.
    for (int look = 0; look < 9; ++look) {
      const Json offered =
          look == 0 ? player.ask("Ladder.InitLadder")["user_ladder"]["players"] : player.ask("Ladder.RefreshPlayer")["players"];
      int hopes = 0;
      std::string page;
      for (const Json& other : offered.items()) {
        hopes += as<double>(other["fight"]) <= most;
        page += other["rank"].text() + " ";
        CHECK(as<int>(other["rank"]) <= lowest);
      }
      CHECK((offered.size() == 4 && hopes >= beatable));
      pages.insert(page);
    }
    // A look may repeat an earlier list, so three different ones among nine are enough.
    CHECK(pages.size() > 2);
  }
}

TEST_CASE("the super sport holds points until the promotion is won, pays each award once, and ends its season") {
  Contestant player;
  // The last request brings the new points and level to the game; without it, the checks on
  // sport() would read the state before the match.
  const auto match = [&](int win) {
    REQUIRE(player.ask("SuperSport.match").has("player"));
    player.ask("SuperSport.endFight", {{"win", win}});
    player.ask("SuperSport.open");
  };
  player.ask("SuperSport.open");
  CHECK(!player.ask("SuperSport.match").has("player"));
  // Four tickets pay for one defeat and three victories, which leaves none for the promotion
  // match.
  player.world.command("give i_1045:4");
  match(0);
  player.ask("SuperSport.openAwards");
  std::vector<int> earned;
  for (const auto& mission : sport()->ListMission) earned.push_back(mission->status);
  CHECK(earned == std::vector{1, 0, 0, 0});  // a lost match counts, except for awards that ask for victories
  for (const int win : {1, 1, 1}) match(win);
  // The points stand at 100, but the level is still 1 until the promotion match is won.
  CHECK((sport()->userData->lv == 1 && sport()->userData->point == 100 && sport()->promotionIsOpen()));
  match(1);  // the promotion match needs no ticket
  // Four victories in five matches make the rate of 80.
  CHECK((sport()->userData->lv == 2 && sport()->userData->enterAfterUp == 0 && sport()->userData->winRate() == 80));

  player.ask("SuperSport.openAwards");
  // The award is asked for twice, and only the first request pays. Award 4 is at index 3 of the
  // list.
  for (const bool paid : {true, false}) CHECK(player.ask("SuperSport.getMisAwards", {{"mid", 4}}).has("addWards") == paid);
  CHECK(sport()->ListMission[3]->status == 2);
  // Each request pays one award. At level 2 there are two to take, so the third request gets
  // nothing.
  for (const bool paid : {true, true, false}) CHECK(player.ask("SuperSport.getLvAwards").has("addWards") == paid);

  player.world.command("give i_1045:1");
  const Json met = player.ask("SuperSport.match");
  REQUIRE(met.has("player"));
  const std::vector<std::string> crew = split(Json::parse(player.get("player(sport_places[me].foe).user.adventureFormation")).text());
  std::ptrdiff_t riding = 0;  // the rival's own heroes on both wagons
  for (const Json& car : met["player"]["cars"].items())
    for (const Json& hero : car["pets"].items()) riding += std::ranges::count(crew, hero["pid"].text());
  // Two empty crews would agree as well, so at least one hero must be found.
  CHECK((riding > 0 && riding == std::ssize(crew)));
  // Fourteen days end the season. The level returns to 1, and the award for level 2, reached
  // before, comes by mail.
  player.world.command("time +1209600");
  player.ask("SuperSport.open");
  CHECK((sport()->Season() == 2 && sport()->userData->lv == 1 && sport()->userData->enterInThisSeason == 0));
  CHECK(player.ask("Mail.MyMails").dump().find(Port_LadderSuper::GetBaseLvBuyID(2)->awardsSeason) != std::string::npos);
  CHECK(player.ask("SuperSport.endFight", {{"win", 1}})["sSportEndFight"]["pointC"] == 35);  // the match began before the season ended
}

TEST_CASE("automatic bouts use only the day's attempts, and protection prevents one fall to a lower league") {
  Contestant player;
  player.ask("LadderHigh.open");
  CHECK(highLadder()->UserLadderHigh->gametimes == 0);  // no bouts were fought before the player joined
  // Three hours back, at a bout an hour, makes three bouts. The second opening shows that the same
  // hours aren't counted twice.
  player.world.command("set own = high_places[me], own.boutAt = now - 10800");
  player.ask("LadderHigh.open");
  player.ask("LadderHigh.open");
  CHECK((highLadder()->UserLadderHigh->gametimes == 3 && highLadder()->GetDayAward() && !highLadder()->GetSeasonReward()));
  // Ten more hours would bring ten bouts, but only three of the day's six attempts are left, so
  // there are six notes in all.
  player.world.command("set own = high_places[me], own.boutAt = now - 36000");
  player.ask("LadderHigh.open");
  CHECK(battleNotes(highLadder()->UserLadderHigh->battlelog).size() == 6);
  CHECK(!player.ask("LadderHigh.getReward", {{"type", 2}}).has("addWards"));
  player.world.command("set user.spar = 1000");
  for (int bought = 0; bought < 4; ++bought) {  // every third bout brings a box, bought bouts too
    CHECK(player.ask("LadderHigh.getReward", {{"type", 0}}).has("addWards") == (bought % 3 == 0));
    // Gives one attempt back, since all six are used. With six bouts fought before the loop, three
    // more make nine when bought is 3, and the next box is due.
    player.world.command("set own = high_places[me], own.challengesNumber = own.challengesNumber - 1");
    player.ask("LadderHigh.battleBegin");
  }
  player.world.command("call Start.keptUp with level = 30");  // a weak player could lose all sixty bouts
  player.world.command("set own = high_places[me], own.wintimes = 2");
  // get answers in JSON, so an empty award reads as two quotation marks. The limit of sixty keeps
  // a run of defeats from going on for ever.
  for (int bouts = 0; bouts < 60 && player.get("high_places[me].winReward") == R"("")"; ++bouts) {
    player.world.command("set own = high_places[me], own.challengesNumber = 0");
    player.ask("LadderHigh.battleBegin");
  }
  CHECK(player.ask("LadderHigh.getReward", {{"type", 1}}).has("addWards"));  // the award for the day's victories

  // With today's attempts used up, the first hour after midnight brings a single bout, not all six of the new day.
  player.world.command("set own = high_places[me], own.challengesNumber = 6, own.boutAt = now");
  // One second short of a full hour after midnight. The hours before midnight bring nothing,
  // because yesterday's six attempts are used.
  player.world.command("time +" + text(as<int>(Json(player.get("tomorrow - now"))) + 3599));
  player.ask("LadderHigh.open");
  CHECK(player.get("high_places[me].challengesNumber") == "1");

  player.ask("Matching.open");
  player.world.command("call Match.score with spot = match_places[me], points = 290");
  player.world.command("set own = match_places[me], own.IsProtect = 0, own.consVictory = 0");
  for (const char* held : {"{lvId = 3, winGetCount = 30, winReward = \"gold:1\"}", "{lvId = 4, winGetCount = 90, winReward = \"gold:1\"}"})
    player.world.command(std::string("call Match.won with own = match_places[me], held = ") + held);
  // Starts 5 points above the level's lower end, so a loss of 14 crosses it: at level 5, 405
  // becomes 391, which is level 4.
  const auto levelAfterLosing = [&](int level) {
    const std::string terms = format("lvId = {0}, lossCutCount = 14, realCount = {1}, lossReward = \"gold:1\"", level, level * 100 - 100);
    player.world.command(format("set own = match_places[me], own.showScore = {0}", level * 100 - 95));
    player.world.command("call Match.lost with own = match_places[me], held = {" + terms + "}");
    player.ask("Matching.open");
    return matching()->user_Matching->matchLv;
  };
  CHECK(levelAfterLosing(5) == 4);  // still in the Bronze league, so the protection isn't used up
  // 305 less 14 is 291, which belongs to level 3. The protection keeps the player at 4 this once,
  // and the same loss then counts in the next check.
  CHECK(levelAfterLosing(4) == 4);
  CHECK(levelAfterLosing(4) == 3);
  matching()->Load({{"consVictory", 4}});
  CHECK(matching()->GetBaseMatchingConsVitory().size() == 2);
  // Without the player's record there is no level to look up, and the answer is null.
  DataPort::Reset();
  CHECK(!matching()->GetBaseMatching());
}

TEST_CASE("fight reports, battle notes and rule texts are read as the server writes them") {
  Contestant player;
  // In the complete texts, 120 against 125 gives Up and 126 against 125 gives Down. The third text
  // lacks the ninth field, so no change can be read from it.
  const std::pair<const char*, const char*> changes[] = {{"1,1001,Ulf,35,52000,3,120,0,125", "Up"},
                                                         {"0,1001,Ulf,35,52000,3,126,0,125", "Down"},
                                                         {"1,1001,Ulf,35,52000,3,120,0", "error"},
                                                         {"x", "error"}};
  for (const auto& [content, change] : changes) {
    LadderFightRecordVo record;
    record.setData({{"content", content}});
    CHECK(record.RankChange() == change);
  }

  // The note with too few fields is left out, and the order is reversed: the last in the text
  // comes first.
  const std::vector<Duel> notes = battleNotes("20,1001,Ulf,900,5,12,1|too,short|21,1001,Maud,800,9,8,2");
  REQUIRE(notes.size() == 2);
  CHECK((notes[0].name == "Maud" && notes[0].outcome == "Points -8" && notes[1].outcome == "Points +12"));

  // A bar separates sections and a star separates lines. What stands before the first star is the
  // heading, so a section without a star has no lines.
  const std::vector<RuleSection> rules = ruleSections("AB*one*two|CDEF");
  REQUIRE(rules.size() == 2);
  CHECK((rules[0].heading == "AB" && rules[0].lines == "one\ntwo" && rules[1].heading == "CDEF" && rules[1].lines.empty()));

  // The uid comes as a number and is kept as text. The skin stands beside the building in the
  // answer, but ends up in the building's skinID.
  LadderPlayerChallengeVo opponent;
  opponent.SetData(Json::parse(R"({"uid": 7, "skin": 7, "tower_building": {"lv": 3}})"));
  CHECK((opponent.uid == "7" && opponent.user_tower_building->skinID == 7));
}

// Days, weeks, rounds and months end while the player is away. Uncollected rewards must still be there, or come by letter, and only once.
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "engine/core/clock.h"
#include "tests/folder.h"
#include "tests/guest.h"

namespace {

using Gains = std::map<std::string, int64_t>;

// A reward that the red dot of the rule "WAITS.waits" announces, and the request that pays it. With a table there is one for each row: its
// id replaces each #.
struct Ready {
  // Has to be spelled exactly like the text before ".waits:" in the rule files, because the first
  // test compares the two.
  const char* waits;
  // The levers of all entries run for one player before anything is claimed. An entry with an
  // empty list relies on those of the others, as the later "Events" entries do.
  std::vector<const char*> earned;  // levers that earn it
  // Empty for a single request that is sent as it stands. It mustn't be null, as its first
  // character is read to tell the two cases apart.
  const char* table;
  // With id 23, "lid = # % 10" is sent as "lid = 23 % 10", which is 3.
  const char* request;
  // May hold # as well. The default is true for each row, so that the whole table is asked for.
  const char* which = "1";  // a condition that chooses rows of the table
};
// Each entry must pay something before the absence, or the test fails, so a new one needs levers
// that really earn its reward. The conditions on event_goals, together with paidAtOnce, must cover
// each goal exactly once, since a test adds up their counts.
const Ready ready[] = {
    {"Events",
     {"set user_events.days = 99, user_events.chargeDays = 99, user_events.funds = join(event_plans, \"id\")",
      "set sum = user_activity[1], sum.sum = 99999", "set sum = user_activity[2], sum.sum = 99999"},
     "event_goals",
     "Plan.getPrize {pid = event_goals[#].plan, lid = # % 10}",
     "has(\"days,bought,spent\", event_plans[event_goals[#].plan].kind)"},
    {"Events",
     {},
     "event_goals",
     "PlanRechargeDay.getAwards {pid = event_goals[#].plan, type = when(# % 10 == 9, 2, 1), index = # % 10 - 1}",
     "event_goals[#].need and event_plans[event_goals[#].plan].kind == \"gift\""},
    {"Events",
     {},
     "event_goals",
     "PlanFund.getAwards {pid = event_goals[#].plan, index = # % 10 - 1}",
     "event_plans[event_goals[#].plan].kind == \"fund\""},
    {"Centre", {}, "base_activity_sum", "Activity.getAwards {id = base_activity_sum[#].aid, otherid = #}"},
    {"Centre", {}, "base_achieve", "Achieve.getAwards {id = #}"},
    {"Games", {"set user_games.eyeLooks = promises[\"eyeLooks\"].num"}, "", "PlanRechargePump.refresh"},
    {"Games", {"set user_games.eyeBoards = promises[\"eyeBoards\"].num"}, "", "PlanRechargePump.getRefreshAward"},
    {"Dig", {"call Dig.open", "set user_dig.numAw = \"2,2,2,1\""}, "", "Dig.getNumAward {index = 3}"},
    {"Dig",
     {"set cell = user_dig_map[33], cell.state = 1, cell.type = 6, cell.content = words({aw = \"spar:7\"})",
      "set cell = user_dig_map[34], cell.state = 2", "set user_dig.enter4week = 1"},
     "",
     "Dig.selectItem {sortId = 33, idCur = 34}"},
    {"GuildBoss",
     {"set guild = guilds[user.gid], guild.bossblood = \"0,0,0,0,0,0\", guild.bosshp = guild.bossblood",
      "set mine = guild_members[me], mine.bossaward = \"1,1,0|1,1,0|1,1,0|1,1,0|1,1,0|1,1,0\""},
     "base_guild_boss",
     "GuildBoss.getBloodAward {id = #, index = 2}"},
    {"GuildStatue",
     {"call GuildStatue.open", "set guild = guilds[user.gid], guild.statueFill = join(statue_parts, \"full\")"},
     "statue_parts",
     "GuildStatue.getAwards {type = #}"},
    {"Guild",
     {"set guild = guilds[user.gid], guild.signNum = 99", "set mine = guild_members[me], mine.signAward = \"1,1,0\""},
     "",
     "Guild.AddAward {index = 2}"},
    {"Sign", {"set user_sign.statusMonth = join(range(1, 28)), user_sign.addUpStatus = \"1,1,1,0\""}, "", "Sign.GetAddupAward {index = 3}"},
    {"Carnival",
     {"set user.createtime = now - 7 * 86400, user.spartotal = 99999, user_offers.bells = 99",
      "call Mission.happened with kind = 13, count = 999", "call Mission.happened with kind = 14, count = 999"},
     "carnival_lines",
     "PlanSevenAct.getAward {id = carnival_lines[#].tab, index = # % 10}",
     "carnival_lines[#].need"},
    {"Carnival", {}, "carnival_boxes", "PlanSevenAct.getFlockAward {index = # - 1}"},
    {"Pass", {R"(call Shop.sold with price = "spar:99")"}, "pass_missions", "PlanTargetGift.getMissionAward {id = #}"},
    {"Sport",
     {"call SuperSport.open", "set own = sport_places[me], own.fights = 99, own.wins = 99"},
     "base_supersport_mission",
     "SuperSport.getMisAwards {mid = #}"},
    {"Tower", {"delete climbers where who == me"}, "", "Tower.GetAward"},  // a climber would earn another box each day
    {"Social", {"set user.flower = 0, user_social.rankid = 1, user_social.isGet = not 1"}, "", "Social.GetAward"},
    {"Mission", {"set user.lively = 999, daily = user_mission_daily[3], daily.status = 1"}, "", "Mission.GetMissionDailyAward {mid = 3}"},
    {"Mission", {}, "base_mission_lively", "Mission.GetLivelyAward {sort = #}"},
};

// Chooses the goals that pay at once, so that nothing is left over.
const char* const paidAtOnce = "has(\"fight,questions\", event_plans[event_goals[#].plan].kind) or not event_goals[#].need";

// Dots that need no test: their rewards never expire, or are only for players who come on that day.
const std::set<std::string> unhurried{"Artifact", "Beasts",    "Biography",     "Copy",     "Dart",     "Endless",  "ExperienceHunt",
                                      "High",     "Match",     "ExperienceOre", "Homeland", "Ladder",   "Mall",     "Meals",
                                      "Pet",      "Portraits", "Puzzle",        "Ranking",  "Relics",   "RollCall", "SideStory",
                                      "Siege",    "Supplies",  "Treasure",      "Vip",      "WorldBoss"};

// Rewards that grow daily, or wait in a letter, and how much is due after each absence.
struct Growing {
  // Run in order on the day the absence begins. The second lever of a card collects that day's
  // share, so only later days are owed.
  std::vector<const char*> begun;  // levers that start it
  const char* request;
  // The name under which gains() lists the reward, which is the text before " +" in a change.
  const char* code;
  // Runs parallel to timesAway: owed[i] is due after timesAway[i] days. Another absence needs
  // another number in every row.
  std::vector<int> owed;
};
const std::vector<int> timesAway{1, 3, 8, 31};  // days
// The first card pays 5 a day, so 8 days owe 40, but 31 days owe 145, which is 29 times 5: it ends
// during the longest absence. The second pays 1 a day throughout. The bank owes nothing after 1 or
// 3 days and a fixed 206 later. The letter would expire after 3 days, yet still owes its 7 after
// 31.
const Growing growing[] = {
    {{"add user_mail with id = 900, prizes = \"i_1204:7\", days = 3, expirationTime = now + 3 * 86400"},
     "Mail.GetPrize {id = 900}",
     "i_1204",
     {7, 7, 7, 7}},
    {{"call Recharge.deliver with ware = products[11]", "call Recharge.GetCardAwards with ask = {type = 0}"},
     "Recharge.GetCardAwards {type = 0}",
     "i_1045",
     {5, 15, 40, 145}},
    {{"call Recharge.deliver with ware = products[12]", "call Recharge.GetCardAwards with ask = {type = 1}"},
     "Recharge.GetCardAwards {type = 1}",
     "i_1205",
     {1, 3, 8, 31}},
    {{"give spar:200", "call Activity_bank.Desposit with ask = {type = 1, addSpar = 200}"},
     "Activity_bank.GetAward {type = 1, day = 6}",
     "spar",
     {0, 0, 206, 206}},
};

// What a place in a ranking pays at midnight. # is the best rival's score: in a tie, the player is first.
struct Place {
  // Written as "table.field", or empty if the levers need no rival's score.
  std::string others;                // table and field of the rivals' scores
  std::vector<std::string> evening;  // levers
  std::string paid;                  // an expression that is true in the morning
};
// The argument is an expression of the rules, not plain text: the world looks up the award and
// searches for it in the joined prizes of all letters.
std::string letterWith(const std::string& awards) { return "contains(join(user_mail, \"prizes\"), " + awards + ")"; }
// The levers of all places run in this order for the same player, so places without levers rest on
// earlier ones: the flowers set near the top also serve "Champions", and the ladder's phase award
// needs the rank set just before it. The guild's damage is set to # + 1, because there a tie isn't
// enough.
const std::vector<Place> ofTheWeek{
    {"climbers.best", {"set own = climbers[me], own.best = #"}, "user_tower.box == 1"},
    {"players.flower", {"set user.flower = #"}, "user_social.rankid == 1"},
    {"gulf_scores.integral",
     {"delete gulf_scores where uid == me", "add gulf_scores with uid = me, integral = #"},
     "user_title[61].status == 1"},
    {"guilds.hurt", {"set own = guilds[user.gid], own.hurt = # + 1"}, letterWith("base_guild_boss_prize[2].award")},
    {"guild_members.hurt", {"set own = guild_members[me], own.hurt = #"}, letterWith("base_guild_boss_prize[1].award")},
    // The event "Champions" pays the first guild, and the player with the most flowers.
    {"", {"call NewRank.init"}, letterWith("base_newrank_award[11].awards")},
    {"", {}, letterWith("base_newrank_award[21].awards")},
    {"", {"call Start.heroes with level = 70"}, letterWith(R"(split(base_guild_manito[5].value, "|")[0])")},  // the guild's strongest
    {"", {"call Ladder.enter", "set own = ladder_places[me], own.rank = 1"}, letterWith("base_ladder_awards[1].day")},
    {"", {}, letterWith("base_ladder_awards[1].phase")},
    // The guild's statue has stood for two days, and the player hasn't visited it.
    {"",
     {R"(set own = guilds[user.gid], own.castEnds = tomorrow - promises["statueRest"].num * 86400)"},
     R"(contains(join(user_mail, "title"), "Leftovers/statue"))"},
};
// Matches due before midnight count for the ending season, even if the player never opens the page. They change points and bring prizes.
const std::vector<Place> ofTheSeason{
    {"",
     {"call High.enter", "set own = high_places[me], own.highCount = 500, own.boutAt = now - 3 * 3600"},
     "high_places[me].oldCount != 500"},
    {"",
     {"call Start.keptUp with level = 60", "call Match.enter", "set own = match_places[me], own.victoryTime = 9, own.boutAt = now - 86400"},
     "match_places[me].seasonWinReward"},
};
const std::pair<int, std::vector<Place>> evenings[] = {{5, ofTheWeek}, {14, ofTheSeason}};  // after 5 and 14 days of the realm

struct Player {
  Guest guest;

  // Options that are passed replace the default as a whole: {.level = 5} says nothing of veteran,
  // which then has its own default.
  explicit Player(const WorldOptions& options = {.level = 60, .veteran = true}) : guest(options) {}

  std::string pull(const std::string& lever) { return guest.world.command(lever); }
  // The clock jumps over all the days at once, and the request for the mails is the first sign of
  // the player afterwards.
  void away(int days) {
    pull(format("time +{0}", days * 86400));
    guest.ask("Mail.MyMails");
  }
  // Takes any term whose answer is a number, including conditions wrapped in when(..., 1, 0).
  int64_t number(const std::string& term) { return as<int64_t>(Json::parse(pull("get " + term))); }
  // The highest score of all; in guild_members, of the player's guild.
  int64_t most(const std::string& field) {
    // Also the result for an empty table, so levers get 0 as the score to match.
    int64_t best = 0;
    const size_t point = field.find('.');
    // A place without rivals has no # in its levers, so this 0 is put in nowhere.
    if (point == std::string::npos) return 0;
    for (const Json& record : Json::parse(pull("get " + field.substr(0, point))).items())
      if (!field.starts_with("guild_members") || as<int64_t>(record["gid"]) == number("user.gid"))
        best = std::max(best, as<int64_t>(record[field.substr(point + 1)]));
    return best;
  }
  // What the request would bring, without the day's points.
  Gains gains(const std::string& request) {
    // "try" answers with "refused" or with changes separated by ", ". From "spar +20" comes the
    // entry spar = 20, while changes without " +", such as losses, are skipped. Nothing is
    // collected, so the same request can be tried again later.
    const std::string said = pull("try " + request);
    Gains all;
    if (!said.starts_with("refused"))
      for (const std::string& change : splitAll(said, ", "))
        if (const size_t at = change.find(" +"); at != std::string::npos && !change.starts_with("lively"))
          all[change.substr(0, at)] = as<int64_t>(Json(change.substr(at + 2)));
    // Empty after a refusal, which callers read as nothing to collect.
    return all;
  }
  // The deletion is real, unlike the collecting, so letters of any other kind are gone from this
  // player's world afterwards. What remains has to carry prizes.
  Gains leftovers() {
    pull("delete user_mail where content != \"Leftovers/letter\"");
    for (const Json& letter : Json::parse(pull("get user_mail")).items())
      CHECK_MESSAGE(letter["prizes"].text() != "", letter["title"].text());
    return gains("Mail.OneKeyGetAll");
  }
  // Returns what can be collected now. all: each entry of `ready` has to pay something.
  Gains claims(bool all) {
    Gains sum;
    for (const Ready& each : ready) {
      // Gathered for each entry on its own first, so that a failing check can name the request
      // that paid nothing.
      Gains own;
      for (const std::string& request : requests(each))
        for (const auto& [what, count] : gains(request)) own[what] += count;
      if (all) CHECK_MESSAGE(!own.empty(), each.request);
      for (const auto& [what, count] : own) sum[what] += count;
    }
    // Adds up equal items over all entries, so a loss in one entry shows only as a smaller total.
    return sum;
  }
  std::vector<std::string> requests(const Ready& each) {
    if (!*each.table) return {each.request};
    std::vector<std::string> all;
    for (const std::string& id : rows(each.table, each.which)) all.push_back(filled(each.request, id));
    return all;
  }
  std::vector<std::string> rows(const std::string& table, const std::string& which) {
    std::vector<std::string> ids;
    // The world judges the condition for one row at a time. For id 12, "carnival_lines[#].need"
    // becomes "get when(carnival_lines[12].need, 1, 0)", and when() makes sure that the answer is
    // a plain 1 or 0.
    for (const Json& row : Json::parse(pull("get " + table)).items())
      if (const std::string id = row["id"].text(); pull("get when(" + filled(which, id) + ", 1, 0)") == "1") ids.push_back(id);
    return ids;
  }
  static std::string filled(std::string text, const std::string& id) {
    // Searches from the start after each replacement until no # is left, so an id must not contain
    // one itself.
    for (size_t at; (at = text.find('#')) != std::string::npos;) text.replace(at, 1, id);
    return text;
  }
};

}  // namespace

TEST_CASE("whatever has a red dot is asked whether it can be lost") {
  std::set<std::string> asked = unhurried;
  for (const Ready& each : ready) asked.insert(each.waits);
  // The path is relative, so the tests have to run from the folder that holds content.
  for (const auto& file : std::filesystem::directory_iterator("content/world/rules")) {
    std::ifstream lines(file.path());
    for (std::string line; std::getline(lines, line);)
      if (const size_t end = line.find(".waits:"); end != std::string::npos) CHECK_MESSAGE(asked.contains(line.substr(0, end)), line);
  }
}

TEST_CASE("each goal of an event is one that is asked for here") {
  Player player;
  // Goals paid at once count too, although nobody has to ask for them. Together with the goals in
  // `ready` they must add up to the whole table: a goal that no condition chooses makes the sum
  // too small, and one chosen twice too large.
  size_t goals = player.rows("event_goals", paidAtOnce).size();
  for (const Ready& each : ready)
    if (std::string_view(each.table) == "event_goals") goals += player.rows(each.table, each.which).size();
  CHECK(goals == player.rows("event_goals", "1").size());
}

TEST_CASE("what stands ready outlives each new day, week, round and month, and comes once") {
  for (const int days : timesAway) {
    CAPTURE(days);
    // A new player for each absence, so that the days don't add up and each one starts with the
    // same rewards.
    Player player;
    for (const Ready& each : ready)
      for (const char* lever : each.earned) CHECK_MESSAGE(player.pull(lever) == "ok", lever);
    // Must come after all levers. This is the amount that the absence may not reduce.
    const Gains before = player.claims(true);
    player.away(days);
    // Claims are only tried, so they leave the letters as they are. The letters come second
    // because leftovers() deletes some of them.
    Gains after = player.claims(false), letters = player.leftovers();
    for (const auto& [what, count] : before) {
      CAPTURE(what);
      // If 20 were ready, 20 by letter or 20 still to be claimed will do. More is allowed in this
      // sum, since the new day may have rewards of its own.
      CHECK(letters[what] + after[what] >= count);
      // Letters may not bring more than was ready: 40 instead of 20 would mean that a reward was
      // sent twice.
      CHECK(letters[what] <= count);
    }
  }
}

TEST_CASE("what players have paid for goes on while they are away, and letters wait until they have seen them") {
  for (size_t i = 0; i < timesAway.size(); ++i) {
    CAPTURE(timesAway[i]);
    Player player({.level = 5});
    for (const Growing& each : growing)
      for (const char* lever : each.begun) CHECK_MESSAGE(player.pull(lever) == "ok", lever);
    player.away(timesAway[i]);
    for (const Growing& each : growing) {
      INFO(each.request);
      // Still only a trial, and 0 if the request is refused or pays nothing of this kind.
      const int64_t paid = player.gains(each.request)[each.code];
      // What the request doesn't pay must have come by letter. After 3 days the bank owes 0, so
      // there the letters must hold nothing either.
      CHECK((paid ? paid : player.leftovers()[each.code]) == each.owed[i]);
      // Now it is really collected, so that the next check can show that the same request pays
      // nothing more.
      if (paid) CHECK(player.pull(asLever(each.request)) == "ok");
      CHECK(player.gains(each.request)[each.code] == 0);
    }
  }
}

TEST_CASE("an evening's place is paid at midnight, even if the server stood still then or the player has left the guild") {
  // The server runs through midnight, or is off at that moment, or runs while the player has
  // already left the guild.
  enum Night { midnight, stopped, left };
  const double began = wallTime();
  for (const auto& [evening, places] : evenings)
    for (const Night night : {midnight, stopped, left}) {
      CAPTURE(evening);
      CAPTURE(night);
      // Declared before the player, so it is destroyed after the player and the folder outlasts
      // the world that saves into it.
      const Folder saves;
      Player player({.saves = saves.path, .level = 60, .veteran = true});
      // Both are in seconds, 1200 and 36000: the evening starts 20 minutes before the day ends,
      // and the jump leads to 9 hours and 40 minutes after that.
      const int64_t minutes = 20 * 60, hours = 10 * 3600;
      player.pull("time +" + text(player.number("dayBegins(dayOf(shared.opened) + " + text(evening) + ") - now") - minutes));
      player.guest.ask("Mail.MyMails");
      // Letters from earlier days could hold the same prizes and make the checks below true before
      // midnight has come.
      player.pull("delete user_mail where id > 0");
      for (const Place& place : places)
        for (const std::string& lever : place.evening)
          CHECK_MESSAGE(player.pull(Player::filled(lever, text(player.most(place.others)))) == "ok", lever);
      // Only after the levers, because they set scores of the guild and of its member.
      if (night == left) player.guest.ask("Guild.exitGuild");
      if (night == stopped) {
        // Read while the world can still answer. The clock is then set 10 hours ahead with no
        // server running, so midnight passes unseen, and the new world has to catch up from the
        // same saves.
        const int64_t now = player.number("now");
        player.guest.world.stop();
        runClockFrom(double(now + hours));
        player.guest.world.start({.saves = saves.path});
        // The restarted world is first told which player is meant, because the expressions below
        // speak of `user` and `me`.
        for (const char* lever : {"player Aldwin", "time +0", "call Main.newWeek"}) player.pull(lever);
      } else {
        player.pull("time +" + text(hours));
        player.guest.ask("Mail.MyMails");
      }
      // The same expressions hold for all three nights: neither a stopped server nor leaving the
      // guild may change what is paid.
      for (const Place& place : places) CHECK_MESSAGE(player.number("when(" + place.paid + ", 1, 0)") == 1, place.paid);
      player.guest.world.stop();
      // Set back only when the world has stopped, so that no running world sees time go backwards
      // and each round begins at the same moment.
      runClockFrom(began);
    }
}

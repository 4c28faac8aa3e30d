// Days, weeks, rounds and months end while he is away. What stood ready for him then still does, or lies in a letter, and comes only once.
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "tests/guest.h"

namespace {

using Gains = std::map<std::string, int64_t>;

// What a feature's dots (its rule "waits") call him to, and the requests that pay it: one for each row of a table, whose id stands for #.
struct Ready {
  const char* waits;
  std::vector<const char*> earned;  // levers
  const char* table;
  const char* request;
  const char* which = "1";  // of the table's rows
};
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
    {"Sign", {"set user_sign.statusMonth = join(range(1, 28)), user_sign.addUpStatus = \"1,1,1,0\""}, "", "Sign.GetAddupAward {index = 3}"},
    {"Carnival",
     {"set user.createtime = now - 7 * 86400, user.spartotal = 99999, user_offers.bells = 99",
      "call Mission.happened with kind = 13, count = 999", "call Mission.happened with kind = 14, count = 999"},
     "carnival_lines",
     "PlanSevenAct.getAward {id = carnival_lines[#].tab, index = # % 10}",
     "carnival_lines[#].need"},
    {"Carnival", {}, "carnival_boxes", "PlanSevenAct.getFlockAward {index = # - 1}"},
    {"Pass", {"call Shop.sold with spent = 99"}, "pass_missions", "PlanTargetGift.getMissionAward {id = #}"},
    {"Sport",
     {"call SuperSport.open", "set own = sport_places[me], own.fights = 99, own.wins = 99"},
     "base_supersport_mission",
     "SuperSport.getMisAwards {mid = #}"},
    {"Tower", {}, "", "Tower.GetAward"},
    {"Social", {"set user_social.rankid = 1, user_social.isGet = not 1"}, "", "Social.GetAward"},
    {"Mission", {"set user.lively = 999"}, "base_mission_daily", "Mission.GetMissionDailyAward {mid = #}"},
    {"Mission", {}, "base_mission_lively", "Mission.GetLivelyAward {sort = #}"},
};

// Other dots: what they call him to waits as long as he likes, or is there for whoever comes on that day.
const std::set<std::string> unhurried{"Artifact",       "Beasts",        "Biography", "Copy",     "Dart",   "Endless",
                                      "ExperienceHunt", "ExperienceOre", "Guild",     "Homeland", "Ladder", "Mall",
                                      "Meals",          "Pet",           "Portraits", "Ranking",  "Relics", "RollCall",
                                      "SideStory",      "Siege",         "Supplies",  "Treasure", "Vip",    "WorldBoss"};

struct Player {
  Guest guest{{.level = 60, .veteran = true}};

  std::string pull(const std::string& lever) { return guest.world.command(lever); }
  Json get(const std::string& what) { return Json::parse(pull("get " + what)); }

  static std::string filled(std::string request, const std::string& id) {
    for (size_t at; (at = request.find('#')) != std::string::npos;) request.replace(at, 1, id);
    return request;
  }
  static void add(Gains& all, const std::string& answer) {
    if (answer.starts_with("refused") || answer == "nothing") return;
    for (const std::string& change : splitBy(answer, ", "))
      if (const size_t at = change.find(" +"); at != std::string::npos && !change.starts_with("lively"))
        all[change.substr(0, at)] += as<int64_t>(Json(change.substr(at + 2)));
  }
  static std::vector<std::string> splitBy(std::string text, const std::string& mark) {
    std::vector<std::string> all;
    for (size_t at; (at = text.find(mark)) != std::string::npos; text = text.substr(at + mark.size())) all.push_back(text.substr(0, at));
    all.push_back(text);
    return all;
  }
  // All that waits for him now.
  Gains claims(bool all) {
    Gains sum;
    for (const Ready& each : ready) {
      Gains own;
      std::vector<std::string> ids{""};
      if (*each.table) {
        ids.clear();
        for (const Json& row : get(each.table).items())
          if (pull("get when(" + filled(each.which, row["id"].text()) + ", 1, 0)") == "1") ids.push_back(row["id"].text());
      }
      for (const std::string& id : ids) {
        const std::string request = filled(each.request, id);
        const std::string said = pull("try " + request);
        MESSAGE(request, " -> ", said);
        add(own, said);
      }
      if (all) CHECK_MESSAGE(!own.empty(), each.request);
      for (const auto& [what, count] : own) sum[what] += count;
    }
    return sum;
  }
};

}  // namespace

TEST_CASE("whatever has a red dot is asked whether it can be lost") {
  std::set<std::string> asked = unhurried;
  for (const Ready& each : ready) asked.insert(each.waits);
  for (const auto& file : std::filesystem::directory_iterator("content/world/rules")) {
    std::ifstream lines(file.path());
    for (std::string line; std::getline(lines, line);)
      if (const size_t end = line.find(".waits:"); end != std::string::npos) CHECK_MESSAGE(asked.contains(line.substr(0, end)), line);
  }
}

TEST_CASE("what stands ready outlives each new day, week, round and month, and comes once") {
  for (const int days : {1, 3, 8}) {
    CAPTURE(days);
    Player player;
    for (const Ready& each : ready)
      for (const char* lever : each.earned) CHECK_MESSAGE(player.pull(lever) == "ok", lever);
    for (const Json& daily : player.get("base_mission_daily").items())
      player.pull(format("set daily = user_mission_daily[{0}], daily.status = 1", daily["id"].text()));
    const Gains before = player.claims(true);

    player.pull(format("time +{0}", days * 86400));
    player.guest.ask("OnApp.onAppHold");
    player.pull("delete user_mail where title != text(\"Leftovers/title\")");
    MESSAGE(player.pull("get user_mail"));
    Gains letters, after = player.claims(false);
    player.add(letters, player.pull("try Mail.OneKeyGetAll"));
    for (const auto& [what, count] : before) {
      CAPTURE(what);
      CHECK(letters[what] + after[what] >= count);
      CHECK(letters[what] <= count);
    }
  }
}

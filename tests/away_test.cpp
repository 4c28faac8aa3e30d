// Bought attempts are kept overnight, and each day and week of an absence is paid once. Other players see who is away.
#include <map>
#include <set>

#include "engine/core/clock.h"
#include "tests/folder.h"
#include "tests/guest.h"
#include "tests/visitor.h"

namespace {

using Prizes = std::map<std::string, int>;

// A guest whose state is read and changed through the world's console: `get` evaluates a term,
// `lever` changes something, and `pass` moves the time on by whole days.
struct Player : Guest {
  using Guest::Guest;
  // The console's reply is parsed as JSON, so the term may be any expression that yields a number,
  // such as "count(user_mail)".
  int get(const std::string& term) { return as<int>(Json(world.command("get " + term))); }
  void pass(int days) { lever("time +" + text(86400 * days)); }
  // The sum of the awards in all letters with this title.
  Prizes prizes(const std::string& title) {
    Prizes sum;
    // A prize is split at its colon into a key and an amount, and equal keys are added up: "5:10"
    // in two letters gives 20 for "5". An entry without a colon makes at(1) throw.
    for (const Json& letter : Json::parse(world.command("get user_mail")).items())
      if (letter["title"] == title)
        for (const std::string& prize : split(letter["prizes"].text())) sum[split(prize, ':')[0]] += as<int>(Json(split(prize, ':').at(1)));
    return sum;
  }
};

// A kind of daily attempts. `field` of the record counts those left or, if `full` is set, those used out of `full`.
struct Attempts {
  // `record` is a console term for the row that holds the counter. An empty `full` means that the
  // counter itself is what is left. In `buy`, a "#" stands for the kind's key in `attempts`.
  const char *record, *field, *full, *buy;
  bool isSoldEarly = true;  // more can be bought while some are left
  // Returns a term for Player::get, not a number. For "LadderCompetition" it is "6 -
  // high_places[me].challengesNumber", for "Campaign" just "user.ticket".
  std::string left() const {
    const std::string count = std::string(record) + "." + field;
    return *full ? std::string(full) + " - " + count : count;
  }
  // The inverse of left(): a lever that makes left() yield `many`. With `full` "6" and `many` 0 it
  // sets the field to 6 - 0, so all are used; without `full` it sets the field to 0.
  std::string leave(int many) const {
    return format("set counter = {0}, counter.{1} = {2}{3}", record, field, *full ? std::string(full) + " - " : "", many);
  }
};
// Here "#" is replaced by a bare number such as 8; in the request below it stands in quotes, since
// those kinds are words.
const char* const item = "Item.buyOrUsePropsAddNum with ask = {isbuy = 1, isuse = 1, num = 1, type = #}";
const char* const another = "CopyActivityCombat.buy with ask = {type = \"#\"}";
// The keys are also the types in base_cost_get, where the kind has a price there. Keys whose
// request has no "#" serve only as names in the messages of failed checks.
const std::map<std::string, Attempts> attempts{
    {"8", {"user_experience_num[1]", "num", "", item}},
    {"9", {"user_experience_num[2]", "num", "", item}},
    {"10", {"user_experience_num[3]", "num", "", item}},
    {"11", {"user_experience_hunt_num", "num", "rights.hunt", item}},
    {"12", {"user_equip_tower_num", "num", "", item}},
    {"13", {"user_rewardorder", "resetNum", "rights.wanted_num", item}},
    {"16", {"user_copy_daily_num[1]", "num", "rights.forgsoul_copydaily_num", item}},
    {"17", {"user_copy_daily_num[2]", "num", "rights.immortal_copydaily_num", item}},
    {"18", {"user_copy_daily_num[3]", "num", "rights.pet_copydaily_num", item}},
    {"19", {"user_copy_daily_num[4]", "num", "rights.gold_copydaily_num", item}},
    {"20", {"user_copy_daily_num[5]", "num", "rights.refining_copydaily_num", item}},
    {"23", {"user_dart", "haul_num", "rights.dart_haul_num", item}},
    {"24", {"user_dart", "robber_num", "rights.dart_robber_num", item}},
    {"Campaign", {"user", "ticket", "", another}},
    {"LadderCompetition", {"high_places[me]", "challengesNumber", "6", another, false}},
    {"HeroContents", {"user_copyactivity_famous[weekday(now)]", "num", "2", another, false}},
    {"stage", {"user_copy[151]", "num", "", "Copy.AddChallengeNum with ask = {cid = 151}", false}},
    {"side story",
     {"user_copyactivity_outcast[101]", "num", "base_copyactivity_outcast[101].num",
      "CopyActivityCombat.resetChallenge with ask = {cid = 101}", false}},
    {"biography", {"user_biography[101]", "num", "base_biography[101].num", "Biography.buyReset with ask = {bioid = 101}", false}},
    {"dice", {"guild_members[me]", "throws", "5 + guild_members[me].throwsBought", "Guild_craps.addCropsNum"}},
    {"auto battles", {"user_fight_vip[1]", "num", "", "FightVip.choose with ask = {type = 1}"}},
    {"top-speed", {"user_fight_vip[2]", "num", "", "FightVip.choose with ask = {type = 2}"}},
};

}  // namespace

TEST_CASE("bought attempts that weren't used are kept overnight, and don't grow") {
  // buysFirst buys with the day's attempts untouched, buysLast after using them up. usesOwn buys
  // and then uses as many as the day gave, and usesAll also uses the bought ones.
  enum Day { buysFirst, buysLast, usesOwn, usesAll };
  for (const Day day : {buysFirst, buysLast, usesOwn, usesAll}) {
    CAPTURE(day);
    Player player({.level = 60, .veteran = true});
    for (const char* begun : {"EquipTower.init", "ExperienceHunt.init", "RewardOrder.init", "Dart.init", "High.enter", "Famous.met"})
      player.lever(std::string("call ") + begun);
    for (int stage = 1; stage <= 5; ++stage) player.lever(format("call CopyDaily.init with ask = {{dcid = {0}}}", stage));
    player.pass(1);  // fills all attempts
    // The record of "HeroContents" is chosen by weekday(now), so after the night it is a different
    // row from the one at the first call.
    player.lever("call Famous.met");
    // 40 days outlast the 1 + 1 + 30 nights that follow.
    player.lever("set own = high_places[me], own.boutAt = now + 40 * 86400");  // otherwise this arena's bouts are fought automatically
    player.lever("set user.spar = 100000, user.gold = 100000");
    // Ties the table to the game's data: a type that has a price in base_cost_get but no entry in
    // `attempts` fails here by name, instead of going untested.
    for (const Json& price : Json::parse(player.world.command("get base_cost_get")).items())
      if (!price["props_cost"].text().empty()) CHECK_MESSAGE(attempts.contains(price["type"].text()), price["type"].text());

    // What each kind must have left on every later morning.
    std::map<std::string, int> owed;
    for (const auto& [kind, each] : attempts) {
      CAPTURE(kind);
      // Read before any lever touches this kind, so it is the number that a night gives without
      // purchases.
      const int full = player.get(each.left());
      CHECK(full > 0);
      if (day == buysLast) player.lever(each.leave(0));
      const int before = player.get(each.left());
      std::string request = each.buy;
      if (const size_t at = request.find('#'); at != std::string::npos) request.replace(at, 1, kind);
      // Kinds that aren't sold early are asked for only at 0. On the other days nothing is bought
      // of them, and `bought` stays 0.
      if (before == 0 || each.isSoldEarly) player.lever("call " + request);
      // The difference is measured because one purchase may bring more than one attempt.
      const int bought = player.get(each.left()) - before;
      CHECK((bought > 0) == (before == 0 || each.isSoldEarly));
      // Leaving exactly `bought` means that the day's own attempts are gone and only the extra
      // ones remain.
      if (day == usesOwn) player.lever(each.leave(bought));
      if (day == usesAll) player.lever(each.leave(0));
      // With 2 a day and 1 bought, 3 are owed, whether the player used none or the day's own 2.
      // After usesAll only the daily 2 are owed.
      owed[kind] = full + (day == usesAll ? 0 : bought);
    }
    // The first night adds the bought attempts to the new ones. The second would show if they were
    // added again (4 instead of 3), and the 30 days if they grew with each day of an absence.
    for (const int days : {1, 1, 30}) {
      player.pass(days);
      for (const auto& [kind, many] : owed) CHECK_MESSAGE(player.get(attempts.at(kind).left()) == many, kind);
    }
  }
}

TEST_CASE("a fight begun yesterday uses none of today's attempts") {
  // `begin` and `end` are calls for the two halves of one fight, and `count` is the term that the
  // end of the fight changes.
  const struct {
    const char *begin, *end, *count;
  } fights[] = {
      {"Copy.goFight with ask = {cid = 151}", "Copy.endFight with ask = {cid = 151, win = 1}", "user_copy[151].num"},
      {"Biography.startFight with ask = {bioid = 101}", "Biography.endfight with ask = {bioid = 101, win = 1}", "user_biography[101].num"},
      {"CopyDaily.startfight with ask = {cid = 41}", "CopyDaily.endfight with ask = {cid = 41, win = 1}", "user_copy_daily_num[4].num"},
      {"CopyActivity.goFight with ask = {cid = 9011}", "CopyActivity.endFight with ask = {cid = 9011, win = 1}", "user_copyActNum[1].num"},
      {"Fight.begins", "Chest.endFight with ask = {id = 0, win = 1}", "user_chest.num"},
  };
  Player player({.level = 60, .veteran = true});
  player.lever("call CopyDaily.init with ask = {dcid = 4}");
  player.pass(1);
  for (const auto& fight : fights) {
    CAPTURE(fight.count);
    // The round without a night is the control: there the count has to change, which proves that
    // the right counter is watched and that the fight really ended.
    for (const int nights : {1, 0}) {
      // Set before each round, because the round before may have changed them.
      player.lever("set user.action = 100, user.guardedChest = 1");
      player.lever(std::string("call ") + fight.begin);
      player.pass(nights);
      // Read after the night and not before the fight, since midnight itself may refill the
      // counter.
      const int before = player.get(fight.count);
      player.lever(std::string("call ") + fight.end);
      CHECK((player.get(fight.count) == before) == (nights > 0));
    }
  }
}

TEST_CASE("midnight brings a new betting disc unless the player has bet on the old one") {
  Player player({.level = 30});
  // Without bets the disc must differ after midnight; with "0,1,5" it must be the same. In both
  // rounds the bets themselves stay as they were.
  for (const char* bets : {"", "0,1,5"}) {
    player.lever(format("set user_plan_betting.area = \"{0}\"", bets));
    const std::string disc = player.world.command("get user_plan_betting.award");
    player.pass(1);
    CHECK((player.world.command("get user_plan_betting.award") == disc) == !std::string_view(bets).empty());
    CHECK(Json::parse(player.world.command("get user_plan_betting.area")) == bets);
  }
}

TEST_CASE("a new VIP level brings its additional daily attempts at once, and only once") {
  Player player({.level = 60, .veteran = true});
  player.lever("call EquipTower.init");
  // Starts from known numbers: VIP 0, no tower attempts and 3 auto battles, so that whatever is
  // there later came with the purchase.
  player.lever("set user.vip = 0, user.spartotal = 0, user_equip_tower_num.num = 0, aid = user_fight_vip[1], aid.num = 3");
  player.lever("call Recharge.deliver with ware = products[4]");
  // The level comes from the product, and `more` is what the tower's daily right has grown by
  // since the first row of base_vip. Neither is written into the test, so prices and rights can
  // change.
  const int level = player.get("user.vip"), more = player.get("rights.equip_tower - base_vip[1].equip_tower");
  // If the purchase raised no level or brought no right, the checks below would prove nothing.
  REQUIRE((level > 0 && more > 0));
  // The second round looks again after a purchase that leaves the level as it is: nothing may be
  // added a second time. At level 4 the auto battles are 3 + 5 * 4 = 23 both times.
  for (int purchases = 1; purchases <= 2; ++purchases) {
    CHECK(player.get("user_equip_tower_num.num") == more);
    CHECK(player.get("user_fight_vip[1].num") == 3 + 5 * level);
    player.lever("call Recharge.deliver with ware = products[1]");
    REQUIRE(player.get("user.vip") == level);
  }
}

TEST_CASE("an absent player is paid for each day and week as if present, for a month at most") {
  // Titles of the letters that bring the pay; Player::prizes finds them by these.
  const char* const pays[] = {"Arena/dayPay", "Arena/weekPay", "Arena/sportDay", "Guild/godsLetter", "Leftovers/stair", "Plan/3801"};
  // Both players open the same pages first, so that they start from the same state and their pay
  // can be compared.
  const auto begin = [](Player& player) {
    for (const char* page : {"Ladder.InitLadder", "SuperSport.open", "NewRank.init"}) player.ask(page);
  };
  Player regular({.level = 60, .veteran = true});
  begin(regular);
  // By day and title, the sum that the regular player has received up to that day, not the pay of
  // the single day.
  std::map<int, std::map<std::string, Prizes>> owed;
  for (int day = 1; day <= 31; ++day) {
    // One night at a time, as for a player who is there every day; the absent player below gets
    // all the days in a single step.
    regular.pass(1);
    for (const char* pay : pays) owed[day][pay] = regular.prizes(pay);
  }
  for (const int days : {1, 3, 8, 31, 60}) {
    CAPTURE(days);
    Player player({.level = 60, .veteran = true});
    begin(player);
    player.pass(days);
    // The second look comes after another request and must find the same sums, so nothing is paid
    // twice.
    for (int looks = 1; looks <= 2; ++looks) {
      for (const std::string pay : pays) {
        CAPTURE(pay);
        // An absence of 60 days is compared with day 31, where the pay ends.
        const Prizes& due = owed[pay == "Plan/3801" ? 1 : std::min(days, 31)][pay];  // "Champions" pays only for the last day played
        CHECK(player.prizes(pay) == due);
      }
      player.ask("Main.turn");
    }
    // One letter a day of even a single kind would make 31 after a month, so the pay of a long
    // absence has to be gathered into fewer letters.
    CHECK(player.get("count(user_mail)") < 30);
  }
}

TEST_CASE("each morning guild members have signed in, and there are new messages to read") {
  Player player({.level = 20});
  player.lever("call Guild.enter with guild = guilds[1001], post = 0");
  // Sets drop repeated texts, so their sizes tell how many different ones there were in 8
  // mornings.
  std::set<std::string> lastWords, posts;
  for (int day = 1; day <= 8; ++day) {
    player.pass(1);
    CHECK(player.get("guilds[user.gid].signNum") > 1);
    const Json talk = player.ask("Chat.getWorldChat")["worldchat"];
    // An entry of the chat is itself JSON in a string, so it is parsed a second time to reach
    // "msg".
    lastWords.insert(Json::parse(talk[int(talk.size()) - 1].text())["msg"].text());
    posts.insert(player.ask("Guild.guildMessage", {{"type", 0}})["user_guild_message"][0]["info"].text());
  }
  // The last words must differ on all 8 mornings, while the guild's posts may repeat as long as 4
  // are different.
  CHECK(lastWords.size() == 8);
  CHECK(posts.size() >= 4);
}

TEST_CASE("while the player is away, ambitious bots grow, others stay at newcomers' level, and invited members join the guild") {
  Player player({.level = 20});
  // Evaluated anew at each call. The maximum rises as soon as one of the three bots passes the
  // strongest of the start.
  const auto strongest = [&] { return player.get("max(powerOf(12), powerOf(15), powerOf(20))"); };
  const int before = strongest(), allies = player.get("guilds[1001].totalfight");
  player.lever("call Guild.found with title = \"Night Oaks\"");
  player.lever("call Guild.inviteOther with ask = {msg = \"Join us\"}");
  player.pass(3);
  CHECK(player.get("guilds[user.gid].num") == 6);
  CHECK(player.get("guilds[user.gid].signNum") >= 4);
  // 30 days in all, with the 3 before.
  player.pass(27);
  CHECK(strongest() > before);
  CHECK(player.get("guilds[1001].totalfight") > allies);
  CHECK(player.get("player(11).user.lv") == 14);

  const int level = player.get("player(15).user.lv");
  player.lever("set shared.opened = shared.opened - 100 * 86400");  // in an older realm the bot catches up, one level a day
  player.pass(2);
  CHECK(player.get("player(15).user.lv") == level + 2);
  CHECK(player.get("count(player(15).user.adventureFormation)") >= 7);  // at this level a bot has as many heroes on the wagon as a player
}

TEST_CASE("friends, guild and town see at once when a player leaves and returns, and the player then gets messages again") {
  const struct {
    std::string name;
    int stood;  // seconds without a server
    // A plain function pointer, so the lambdas can't capture anything and get all they need as
    // arguments.
    void (*go)(World& world, Visitor& who, const Folder& saves);
  } goings[] = {{"the connection is lost", 0, [](World&, Visitor& who, const Folder&) { who.line.close(); }},
                {"the realm has stopped", 7200,
                 [](World& world, Visitor&, const Folder& saves) {
                   // The clock jumps while no server runs, and the same folder of saves is loaded
                   // again, so the world finds on its start that 7200 seconds have passed.
                   world.stop();
                   runClockFrom(wallTime() + 7200);
                   world.start({.saves = saves.path});
                 }},
                {"the phone sleeps", 0, [](World& world, Visitor& who, const Folder&) {
                   world.command("silent 60");
                   who.ask("OnApp.onAppHold");
                   world.command("silent 60");  // the phone has sent a request in between, so the silence begins again
                   CHECK(world.command("get count(friends_online)") == "2");
                   // After 60 seconds of silence both still count as online; with these 30 it is
                   // 90, and the check after `go` expects only one.
                   world.command("silent 30");
                 }}};
  // Each way of leaving is tried with each request that a returning client may send first, in a
  // new world each time.
  for (const auto& going : goings)
    for (const std::string coming : {"Main.test", "Action.renew"}) {
      CAPTURE(going.name);
      CAPTURE(coming);
      // Declared before the world, so the folder outlives it: locals are destroyed in reverse
      // order.
      const Folder saves;
      World world;
      world.start({.saves = saves.path});
      Visitor fellow(world), him(world);
      fellow.enter(), him.enter();
      const std::string one = fellow.common["uid"].text(), other = him.common["uid"].text();
      world.command("call Social.befriend with other = " + one);
      world.command("call Guild.found with title = \"Two of Us\"");
      // Console calls act for the chosen player, so this makes `fellow` the one who enters the
      // guild that was founded just before.
      world.command("player " + one);
      world.command("call Guild.enter with guild = guilds[1005], post = 0");
      // Both send the same place, so that each can see the other in town.
      const Json place{{"d", "1|0|0|0"}};
      him.ask("W.E", place);

      // What `fellow` sees of `him`: in the list of friends, among the guild's members and their number, and in the town.
      const auto seen = [&] {
        // Only the pushes that follow this visit to the town may count for `walks`; older ones
        // would show somebody who has left.
        fellow.messages.clear();
        fellow.ask("W.E", place);
        const Json friends = fellow.ask("Social.getFriends"), members = fellow.ask("Guild.guildMember"), now = members["serverTime"];
        const auto isOther = [&](const Json& entry) { return entry["uid"].text() == other; };
        // A timeLogin of 0 means present. Otherwise the age is rounded down to 600 seconds, so
        // that the test's own running time doesn't matter: 7203 becomes 7200, and 95 becomes 0.
        // The entry must be in the list, as the result of the search is dereferenced.
        const auto ago = [&](const Json& list) {
          const std::vector<Json> all = list.items();
          const int64_t at = as<int64_t>((*std::ranges::find_if(all, isOther))["timeLogin"]);
          return at ? text((as<int64_t>(now) - at) / 600 * 600) : "here";
        };
        const bool walks = std::ranges::any_of(fellow.messages, [&](const Json& push) {
          return push["SIG"] == "SR" && push["1"]["d"].text().starts_with("B@" + other + "|");
        });
        return format("friend {0} {1}, member {2} of {3}, walks {4}", friends["socialFriends"][0]["status"].text(),
                      ago(friends["socialFriends"]), ago(members["user_guild_member"]), fellow.ask("Guild.onlineNum")["num"].text(),
                      int(walks));
      };
      CHECK(seen() == "friend 1 0, member here of 2, walks 1");
      // Chosen before `go`, because the "silent" commands are meant for this player.
      world.command("player " + other);
      going.go(world, him, saves);
      // The stop has cut off `fellow` as well, who must connect again before asking anything.
      if (going.stood) {
        fellow.connect(world.zonePort());
        fellow.ask("Action.renew");
      }
      // The server may notice a lost connection a little later, so the count is awaited and not
      // read once.
      CHECK(inTime([&] { return world.command("get count(friends_online)") == "1"; }));
      // After the stopped realm the friend's entry is 7200 seconds old, while the member's entry
      // still rounds to 0.
      CHECK(seen() == format("friend 0 {0}, member 0 of 1, walks 0", going.stood));

      him.connect(world.zonePort());
      him.ask(coming.c_str(), {{"name", ""}});
      him.ask("W.E", place);
      CHECK(seen().ends_with(", member here of 2, walks 1"));
      // Drops what came on entering, so that the pushes found below were sent after the return.
      him.messages.clear();
      // `me` is now `fellow`, so the chat line comes from somebody else than the one who must
      // receive it.
      world.command("player " + one);
      world.command("call Chat.relay with line = {name = \"Maud\", msg = \"Anybody?\"}, speaker = me");
      world.command("call Guild.stir");
      him.ask("Guild.onlineNum");  // the reply comes after all pushes
      for (const char* kind : {"Chat", "GuildNews"})
        CHECK(std::ranges::any_of(him.messages, [&](const Json& push) { return push["1"]["sigType"] == kind; }));
      CHECK(takeErrors().empty());
    }
}

// Rare events must leave the right records, and rare requests must get an answer.
#include "tests/guest.h"

namespace {

// One row of the table below: what is done to the world, and two expressions that must then agree.
// All rows run in the same world, one after the other, so a row starts from what the rows above it
// have left.
struct Happening {
  // Run in this order, and each must answer "ok", so a get, which answers with a value, doesn't
  // fit here. New records have ids that nobody knows beforehand. The rows about letters therefore
  // delete all letters first and then take sum(user_mail, "id"), which over a single record is
  // just its id. For a new piece of equipment, the ids are joined and split again, and the last
  // one is taken.
  std::vector<const char*> happens;  // levers
  // Either may hold several terms parted by commas, because the test puts the text into
  // concat(...). The expected side can be a plain value such as 60, or a look into the tables such
  // as base_experience_ore_config[1].refresh_num, which still holds when the table is changed.
  std::string leaves, expected;      // expressions of the rules, equal afterwards
};
// The order of the rows matters in places. The second row about user_sign sets no boxMonth and
// relies on what the first one leaves there. The four rows about the mine are one story: the first
// opens and enters it and digs up the lord at 15, the second marks that lord's state before it
// digs on, and the last two dig up the hatch at 7 and go through it. A new row that changes the
// mine or the signs should stand outside these groups.
const std::vector<Happening> happenings{
    // --- nights and weeks
    {{"call ExperienceDig.open", "set user_experience_dig.free = 0", "call Main.newDay"},
     "user_experience_dig.free",
     "base_experience_dig_init[1].free"},
    {{"call ExperienceOre.init", "set user_experience_ore_num.ore_refresh = 0, user_experience_ore_num.ore_refresh_buy = 2",
      "call Main.newDay"},
     "user_experience_ore_num.ore_refresh - user_experience_ore_num.ore_refresh_buy",
     "base_experience_ore_config[1].refresh_num"},
    {{"call Maze.open", "set user_maze.physical = 5", "call Main.newDay"}, "user_maze.physical", "60"},
    {{"call Ride.init", "set user_ride_challenge.fight_num_recovery = 3", "call Main.newDay"},
     "user_ride_challenge.fight_num_recovery",
     "0"},
    {{"set hero = user_pet[1003], hero.resetwhnum = 2", "call Main.newDay"}, "user_pet[1003].resetwhnum", "0"},
    {{"set user_games.freeSpins = 2", "call Main.newDay"}, "user_games.freeSpins", "0"},
    // the boxes for a month's days are closed again in the next month, and not before
    {{R"(set user_sign.addUpStatus = "1,0,0,0", user_sign.boxMonth = 202605)", "call Sign.resetData"},
     "user_sign.addUpStatus",
     R"("0,0,0,0")"},
    {{R"(set user_sign.addUpStatus = "1,0,0,0")", "call Sign.resetData"}, "user_sign.addUpStatus", R"("1,0,0,0")"},
    // a piece that is used up gives its gems back
    {{"give e_110102:1", R"(set piece = user_equip[split(join(user_equip, "id"))[count(user_equip) - 1]], piece.gem = "105,1,0,0")",
      R"(call Equip.consume with spent = user_equip[split(join(user_equip, "id"))[count(user_equip) - 1]])"},
     R"(owned("g_105"))",
     "1"},
    {{"set task = user_mission_daily[1], task.progress = 1, task.status = 2", "call Main.newDay"},
     "user_mission_daily[1].progress, user_mission_daily[1].status",
     "0, 0"},
    // a letter's days begin when the game first lists it
    {{"delete user_mail where id > 0", "call Mail.send with letter = letters[3]",
      "set letter = user_mail[sum(user_mail, \"id\")], letter.expirationTime = now - 9 * 86400", "call Mail.list"},
     R"(dayOf(sum(user_mail, "expirationTime")) - dayOf(now))",
     "letters[3].days"},
    // a letter's days don't begin when the game only asks whether letters wait
    {{"delete user_mail where id > 0", "call Mail.send with letter = letters[3]", "call Mail.MyMails with ask = {checkRed = 1}"},
     R"(sum(user_mail, "days"))",
     "letters[3].days"},
    // if a wrong clock has set the pass's end too far ahead, a new season begins, unless the player has paid for this one
    {{"call Offers.mine", "set user_offers.passEnds = now + 60 * 86400", "call PlanTargetGift.open"},
     "dayOf(user_offers.passEnds) - dayOf(now)",
     "28"},
    {{R"(call CopyActivityCombat.buy with ask = {type = "Campaign"})", "call Main.newDay"}, R"(sum(user_copyactivity_num, "buynum"))", "0"},
    {{"delete user_mission_drama where mid == 1", "add user_mission_drama with mid = 1, status = 3, isShow = false", "call Main.newDay"},
     "user_mission_drama[1].status, user_mission_drama[1].isShow",
     "0, true"},
    {{"add user_copyactivity_famous with cid = weekday(now), num = 2", R"(call CopyActivityCombat.buy with ask = {type = "HeroContents"})"},
     "user_copyactivity_famous[weekday(now)].num",
     "1"},
    {{"add user_copyactivity_famous with cid = 2, num = 2", "call Main.newDay"}, "user_copyactivity_famous[2].num", "0"},
    // a player who has bought just enough gets the first prize
    {{"delete user_mail where id > 0", "set user.weekBought = rank_bands[1].minspar, user.weekSpent = 0", "call Realm.newWeek"},
     R"(has(join(user_mail, "prizes"), split(rank_bands[1].award)[1]))",
     "true"},
    {{"call Homeland.open", "call Homeland.settleBots", "set user_homeland_rank.integral = 150, user_homeland_rank.rand_lv = 2",
      "call Realm.newWeek"},
     R"(user_homeland_rank.integral, has(join(user_mail, "prizes"), split(base_homeland_rank[2].season_award)[0]))",
     "75, true"},
    // --- the mine: a lord guards the key of each third layer, plain earth holds nothing, and the last hatch leads back to the first layer
    {{"call Dig.open", "call Dig.enter", R"(set user_dig.map = 6, user_dig.free = 9, dig_layer.order = "34,15,7")",
      "call Dig.dig with ask = {sortId = 15, idCur = 14}"},
     "user_dig_map[15].type",
     "4"},
    {{"set lord = user_dig_map[15], lord.state = 2", "call Dig.dig with ask = {sortId = 21, idCur = 14}"},
     "user_dig_map[21].type, user_dig_map[21].state",
     "0, 1"},
    {{"call Dig.dig with ask = {sortId = 7, idCur = 14}"}, "user_dig_map[7].type", "9"},
    {{R"(set user_dig.numAw = "2,0,0,0")", "call Dig.selectItem with ask = {sortId = 7, idCur = 14}"},
     "user_dig.map, user_dig.numAw, user_dig_map[7].state",
     R"(1, "0,0,0,0", 0)"},
    // --- the maze: finds of a kind are one entry of the bag, and both sides of a fight get a log entry, here the same player
    {{R"(set user_maze.record_award = "gold:1000,i_1001:2")", R"(call Maze.pocket with found = "i_1001:3,i_1002:1")"},
     "user_maze.record_award",
     R"("gold:1000,i_1001:5,i_1002:1")"},
    {{R"(set maze_layer.door = 0, user_maze.event_type = "2,0,0,0,0", user_maze.event_open = "1,0,0,0,0", user_maze.event_content = concat(me, ",0,0,0,0"))",
      "call Fight.begins", "call Maze.endfight with ask = {index = 0, win = 1}"},
     "count(maze_log)",
     "2"},
    // --- arenas and bosses. In the first row the player is their own opponent, and both sides get a record
    {{"call SuperSport.open", "set own = sport_places[me], own.foe = me", "call Fight.noted",
      "call SuperSport.endFight with ask = {win = 1}"},
     "count(sport_log)",
     "2"},
    {{"call Match.enter", R"(set own = match_places[me], own.victoryTime = 9, own.seasonWinReward = "")",
      R"(call Match.won with own = match_places[me], held = {lvId = 1, winGetCount = 0, winReward = "gold:1"})"},
     "match_places[me].seasonWinReward",
     R"("rankingIcon:120,gold:13000")"},
    {{"delete user_formation where type == 12",
      R"(call Formation.towerFormation with ask = {type = 12, pidpos = "1003", partpos = "0", turretpos = "0"})"},
     R"(has(join(user_formation, "type"), 12))",
     "true"},
    {{"call WorldBoss.join", R"(set user_social.fids = me + "", mine = boss_damage[me], mine.invite = 0)",
      "delete boss_invitations where uid == me", "call WorldBoss.invite_once with ask = {type = 1}"},
     R"(has(join(boss_invitations, "uid"), me))",
     "true"},
    {{"delete boss_damage where uid == 4", "call WorldBoss.helped with host = 4, helper = me, blow = 5"}, "count(boss_helps)", "0"},
    {{"call Tower.Open", "set user_tower.ispass = false, user_tower.layer = 1", "call Tower.rest", "call Tower.StartFight",
      R"(call Tower.EndFight with ask = {isWin = true, pid1 = tower_building.lv, blood1 = 0.4})"},
     R"(user_pet[split(user.towerFormation)[0]].blood)",
     "40"},
    {{R"(set boss_challenge.fighting = 101, boss_challenge.won = "0,0,0")", "call WorldBoss.challengeEnded with ask = {id = 101, win = 0}"},
     "boss_challenge.won, boss_challenge.fighting",
     R"("0,0,0", 0)"},
    // --- the manor and the gold mine: a captive isn't raided, a free player can't be freed, and a lost mine can't be robbed
    {{"delete homeland_log where type > 0", "set user_homeland_hall.be_lock = 4", "call Homeland.revenge with bot = 5",
      "set user_homeland_hall.be_lock = 0"},
     "count(homeland_log)",
     "0"},
    {{"call Fight.begins", "set fight.manor = 4, fight.raidType = 2", "call Homeland.helpEndFight with ask = {ouid = 4, win = 1}"},
     "count(homeland_log)",
     "0"},
    {{"call Homeland.initCampTask", "set task = user_homeland_camp_task[11], task.status = 2, task.refresh_time = now",
      "call Homeland.initCampTask"},
     "user_homeland_camp_task[11].status, user_homeland_camp_task[11].refresh_time",
     "0, 0"},
    {{"set task = user_homeland_camp_task[11], task.basic_condition = words({fightCon = heroPower(user_pet[1003])})",
      R"(call Homeland.startCampTask with ask = {id = 11, pets = "1003"})"},
     "user_homeland_camp_task[11].pets",
     R"("1003")"},
    {{"call ExperienceOre.suffer with robber = players[4], won = true, raided = 21"}, "count(ore_log)", "0"},
    // --- the player's own requests
    {{"set pile = user_item[1203], pile.num = 2", "call Item.UseMax with ask = {id = user_item[1203].id}"}, R"(owned("i_1203"))", "0"},
    {{"delete snatch_stakes where pid > 0", "give spar:90", "call Plan.Buy with ask = {pid = 404, snid = 2}",
      "call Plan.Buy with ask = {pid = 404, snid = 2}"},
     R"(sum(snatch_stakes, "num"))",
     "2"},
    {{"delete user_mission where mid == 612", "add user_mission with mid = 612", "delete user_ride where rid == 5005",
      "add user_ride with rid = 5005, lv = 1", "call Mission.updateEggMiss"},
     "user_mission[612].status",
     "1"},
    {{"set user_raids.raidsNum = 3, user_raids.recoveryET = now", "call Raids.RecoveryRaids", "call Raids.RecoveryRaids"},
     "user_raids.raidsNum",
     "4"},
    {{"call Artifact.review", "delete user_artifact_wish_log where aid > 0",
      R"(set user_artifact_wish.free = "1,1,1", user_artifact_wish.lv = 1, user_artifact_wish.time = 2)",
      "add user_artifact_wish_log with aid = 10, endTime = now", "call Artifact.artifact_wish_award with ask = {aid = 10}"},
     "user_artifact_wish.lv, user_artifact_wish.time",
     "2, 0"},
    {{"set shared.criedAt = 0, hero = user_pet[1003], hero.lv = 60, hero.grow = count(base_grow) - 1",
      "give gold:999999,pf_1003:99,i_1010:99", "call Pet.Upgrow with ask = {pid = 1003}"},
     "when(shared.criedAt, 1, 0)",
     "1"},
    {{"give d_7:1", "set dress = user_dress[7], dress.isequip = true", "call Pet.exchangeRole with ask = {pid = 3000}"},
     "user_dress[7].isequip",
     "false"},
    {{"delete user_title where tid == 61", "add gulf_scores with uid = me, oldIntegral = 99999", "call Title.reckon"},
     "user_title[61].status",
     "1"},
    {{"call Ranking.score", "set ranking_own.fight_num = 0", "delete ranking_scores where uid == 4",
      "call Ranking.clickPraise with ask = {ouid = 4}"},
     "ranking_scores[4].praise",
     "1"},
    {{R"(call Chat.privateChat with ask = {fid = 0, name = concat(user.name, ",1,1,0"), msg = "Hello"})"},
     R"(when(left("chatHerald"), 1, 0))",
     "1"},
    {{"call Gulf.tide"}, R"(left("tide"))", "0"},
    // awards for the guild boss's wounds are sent once; clearMember begins a new week
    {{"delete user_mail where id > 0", "call GuildBoss.clearMember with member = guild_members[me]",
      R"(set guild = guilds[user.gid], guild.bossblood = "50,100,100,100,100,100")", "call GuildBoss.close",
      "delete user_mail where id > 0", "call GuildBoss.close"},
     R"(count(user_mail), split(guild_members[me].bossaward, "|")[0])",
     R"(0, "1,0,0")"},
    // --- guilds of bots
    {{"set guild = guilds[1002], guild.auto = 0", "call Guild.knock with guild = guilds[1002]",
      "call Guild.knock with guild = guilds[1002]"},
     R"(count(without(join(guild_applications, "uid"), me)) + 1)",
     "count(guild_applications)"},
    {{"delete guild_cards where gid > 0", "add guild_cards with gid = user.gid, uid = me, type = 2, pid = 1011, num = 8",
      R"(call Guild.botGives with plea = sum(guild_cards, "id"))"},
     R"(sum(guild_cards, "got"))",
     "2"},
    {{"call Guild.leave with guild = guilds[user.gid]", "add guild_applications with gid = 1002, uid = me, time = now",
      "call Guild.botAdmits with wanted = 1002"},
     "user.gid",
     "1002"},
};

}  // namespace

// Because all rows share one world, a row that fails can make later ones fail as well. Look at the
// first failure before the others.
TEST_CASE("rare events leave the right records") {
  // The rows take for granted what this player has, such as the hero 1003 and a guild that
  // user.gid leads to.
  Guest player{{.level = 60, .veteran = true}};
  // Reads a term on the server. Through concat a row can compare several fields at once: for "0,
  // true" the command is get concat(0, true). Both sides of a row go through the same call, so
  // equal values are also written alike.
  const auto get = [&](const std::string& term) { return player.world.command("get concat(" + term + ")"); };
  for (const Happening& each : happenings) {
    // Rows have no names, so a failure shows this expression instead. Two rows read
    // user_sign.addUpStatus and two read count(homeland_log); there the expression alone doesn't
    // tell which row it was.
    CAPTURE(each.leaves);
    // CHECK reports a refused lever and goes on, so the comparison below is made even then. If
    // both fail, the lever is the one to look at.
    for (const char* lever : each.happens) CHECK(player.world.command(lever) == "ok");
    // The expected side is also read after the levers and not before them. A term such as
    // count(guild_applications) has to describe the same moment as the value that it is compared
    // with.
    CHECK(get(each.leaves) == get(each.expected));
  }
}

// Each counter is set to 3, one night passes, and each must read 0. Since 3 is not the value that
// a new day brings, a counter that the night leaves out still shows its 3.
TEST_CASE("a day's counts start at 0 on the next day") {
  Guest player{{.level = 60, .veteran = true}};
  // These calls come before any counter is set, so that nothing they do when a feature is opened
  // can overwrite a 3 and hide a counter that the night has missed.
  for (const char* feature : {"High.enter", "Sport.enter", "EquipTower.init", "Biography.open", "Dart.init", "ExperienceOre.init",
                              "ExperienceHunt.init", "Ranking.score", "RewardOrder.init"})
    CHECK(player.world.command(std::string("call ") + feature) == "ok");
  // Adds by hand the record that user_copy_daily_num[1] stands for in the list below.
  CHECK(player.world.command("add user_copy_daily_num with dcid = 1") == "ok");

  // A new daily counter needs just another word in the row of its record, or a row of its own if
  // the record isn't listed yet.
  const struct {
    // An expression that leads to one record: by a key, as in user_copy[101], by the player, as in
    // high_places[me], or by the bare name, as in user_dart.
    std::string record;
    std::vector<std::string> counts;
  } counters[] = {{"high_places[me]", {"challengesNumber", "wintimes"}},
                  {"sport_places[me]", {"fights", "wins"}},
                  {"user_equip_tower_num", {"buy_num"}},
                  {"user_biography[101]", {"num", "reset_num"}},
                  {"user_dart", {"buy_haul_num", "buy_robber_num"}},
                  {"user_social", {"sheart"}},
                  {"user", {"goldenNum", "ChoFurnNum", "buySkillTime", "dramaNum"}},
                  {"user_experience_ore_num", {"ore_refresh_buy"}},
                  {"user_experience_hunt_num", {"buy_num"}},
                  {"user_homeland_hall", {"quick_reward"}},
                  {"user_homeland_camp", {"task_num", "fight_num", "help_fight_num"}},
                  {"ranking_own", {"fight_num"}},
                  {"relics", {"num4awardsQuick"}},
                  {"user_raids", {"addRaidsNum"}},
                  {"user_chest", {"integral", "num"}},
                  {"user_rewardorder", {"buy_num"}},
                  {"user_copy[101]", {"resetNum"}},
                  {"user_copy_daily_num[1]", {"buy_num"}},
                  {"user_experience_num[1]", {"buy_num"}}};
  // The record gets a name first, and its field is set through that name, as in the table of rare
  // events. For the first counter of user_dart the command is: set record = user_dart,
  // record.buy_haul_num = 3.
  for (const auto& [record, counts] : counters)
    for (const std::string& count : counts) CHECK(player.world.command("set record = " + record + ", record." + count + " = 3") == "ok");
  // A single night serves all counters, so it has to come after the last one is set and before the
  // first one is read. That is why the list is gone through twice.
  CHECK(player.world.command("call Main.newDay") == "ok");
  for (const auto& [record, counts] : counters)
    for (const std::string& count : counts) {
      // Both the question and the report of a failure use this path, such as
      // user_copy[101].resetNum.
      const std::string counted = record + "." + count;
      CAPTURE(counted);
      // The answer is text, so it is compared with "0". A field of a record that doesn't exist
      // reads as null and would fail here too, so a mistyped key can't pass for a counter at 0.
      CHECK(player.world.command("get " + counted) == "0");
    }
}

// Two things are tested: each reply has the member that is asked for, and after all of them the
// log holds no error except an expected one.
TEST_CASE("rare requests get replies that the game can read") {
  Guest player{{.level = 60, .veteran = true}};
  // Sets the scene for the questions about the guild: the casting of the statue ended 50 seconds
  // ago, and the box in slot 2 belongs to the member 4. The player's own request for box 2 must
  // therefore be answered with a tip instead of a prize.
  for (const char* lever : {"call GuildStatue.open", "set guild = guilds[user.gid], guild.castEnds = now - 50",
                            "add guild_boxes with gid = user.gid, uid = 4, slot = 2"})
    CHECK(player.world.command(lever) == "ok");
  // Json::members({}) is an object without members, for requests that say nothing but their name.
  const struct {
    const char* request;
    Json with;
    // A member that the reply must have. Its value isn't compared, so a change in the tables
    // doesn't touch these rows.
    const char* key;
  } questions[] = {{"Chest.CheckLastLog", Json::members({}), "players"},
                   {"Ranking.getUserInfo", {{"fid", 4}}, "pet_pos"},
                   {"Plan.open", Json::members({}), "list"},
                   {"SuperSport.getRecord", Json::members({}), "noRecord"},
                   {"ShopMall.openAlone", {{"bsmid", 26}}, "shopMallItem"},
                   {"Tower.Reset", Json::members({}), "refreshTime"},
                   {"W.CL", Json::members({}), "serverTime"},
                   {"Sign.suppleSignMonth", Json::members({}), "user_tip"},
                   {"GuildStatue.openBox", {{"index", 2}}, "user_tip"}};  // another member has taken it
  for (const auto& question : questions) {
    // Names the request in the report if the check below fails, as all rows share that one check.
    INFO(std::string(question.request));
    CHECK(player.ask(question.request, question.with).has(question.key));
  }
  // Taken after the last question, so that an error from reading any of the replies is in the
  // list.
  auto errors = takeErrors();
  // Removes all entries with this text, however often the view was missed. An error about another
  // view stays in the list and fails the test.
  std::erase(errors, "there is no view TipSys");  // the view that would show the two tips above
  // The remaining errors are joined into one text, so that a failure prints the messages
  // themselves and not just their number.
  CHECK(join(errors, "\n") == "");
}

// The same question is asked twice in one world, and only the gold in the warehouse changes in
// between. The second answer therefore shows that the reminder depends on the gold.
TEST_CASE("the device announces when the warehouse will be full, unless it is full") {
  Guest player{{.level = 60, .veteran = true}};
  // Reminders come under "push" in the reply about mails when checkRed is set. This counts those
  // with the id 6. It is a count and not a yes or no, so a reminder that is sent twice fails as
  // well.
  const auto told = [&] {
    int count = 0;
    // A comparison adds 1 if it holds and 0 if not. Reminders with other ids may be in the list
    // and don't disturb the count.
    for (const Json& reminder : player.ask("Mail.MyMails", {{"checkRed", 1}})["push"].items()) count += as<int>(reminder["id"]) == 6;
    return count;
  };
  // Nothing is set yet, so the first answer tells of the warehouse as it is right after the
  // homeland has been opened.
  CHECK(player.world.command("call Homeland.open") == "ok");
  CHECK(told() == 1);
  // With this much gold the warehouse counts as full. There is no later moment at which it fills
  // up, and so nothing to announce.
  CHECK(player.world.command("set user_homeland_warehouse.total_gold = 99999999") == "ok");
  CHECK(told() == 0);
}

// All kinds of red dots, with the real ports of a player on a test server.
#include "data/activities/Port_Activity.h"
#include "data/equipment/Port_gem.h"
#include "engine/io/prefs.h"
#include "features/chat/Port_chat.h"
#include "features/events/badges/centre.h"
#include "features/heroes/openings.h"
#include "features/recharge/badges.h"
#include "features/stages/map/badges.h"
#include "features/stages/trials/badges.h"
#include "features/towers/holy/Port_TowerWar.h"
#include "net/ports.h"
#include "services/GameVO.h"
#include "services/Singleton.h"
#include "spare/events/plans.h"
#include "spare/guild/badges.h"
#include "spare/recharge/badges.h"
#include "spare/sidestories/badges.h"
#include "spare/stages/badges.h"
#include "spare/ui/Node_ServerIDStatus.h"
#include "tests/guest.h"
#include "tests/stage.h"

namespace {

// An action, and whether a node is red after it. The action is a lever, or a request with its parameters.
struct Step {
  // The first character decides how act() reads this: an upper-case letter is a request, anything
  // else is a lever, and an empty text is a plain OnApp.onAppHold request that changes nothing by
  // itself in the step.
  const char* deed;
  // Relative to the root: follow() puts "root/" in front, so "vip/v1" is looked up as
  // "root/vip/v1".
  const char* path;
  bool red;
};

// A player with a red dot tree. The Stage base is constructed before the guest and the tree after
// both, so the dots are computed from the data of a player who is already there. The tree is
// reached through redV2(), not through a member, which is why redAfter() can be static.
struct Lord : Stage {
  Guest guest;
  explicit Lord(int level = 60) : guest({.level = level}) {
    redV2()->Init();
    // Init() alone leaves the dots uncomputed; without this pass the first checks would read nodes
    // that haven't been evaluated.
    redV2()->UpdateAll();
  }
  void act(const std::string& deed) {
    // The first " {" separates the operation from its JSON. A request without parameters must
    // still end in " {}", because substr() throws when the position is npos. Levers may contain "
    // {" too, but they are passed on whole.
    const size_t parameters = deed.find(" {");
    if (!deed.empty() && std::isupper(deed[0]))
      return void(guest.ask(deed.substr(0, parameters).c_str(), Json::parse(deed.substr(parameters))));
    deed.empty() ? void(guest.ask("OnApp.onAppHold")) : void(guest.lever(deed));
  }
  // The steps share one player and run in order, so each check sees the effects of all earlier
  // steps. Inserting or moving a step can change the result of those after it.
  void follow(std::initializer_list<Step> steps) {
    for (const Step& step : steps) {
      act(step.deed);
      CHECK_MESSAGE(isRed(std::string("root/") + step.path) == step.red, std::string(step.deed), " -> ", std::string(step.path));
    }
  }
  // Whether the node is red after this reply.
  static bool redAfter(const char* operation, const char* record, const std::string& path) {
    // The record is wrapped in a list of one, as the arguments of the reply. The reply goes
    // straight to the port, so a test can set up a state without any request that leads to it.
    tellPort(operation, {Json::parse(record)});
    redV2()->UpdateAll();
    return isRed("root/" + path);
  }
};

// Whether a rule that is in no tree is red.
template <class Rule, class... A> bool holds(A... parameters) {
  // The tree is brought up to date first, then the rule is built as a lone node and evaluated
  // once. It has no parent and no children, so the result is the rule's own and says nothing about
  // a branch. The parameters follow the name in the rule's constructor.
  redV2()->UpdateAll();
  const Ref<Node_Red> node = make<Rule>("rule", parameters...);
  node->UpdateAllNode();
  return node->isRed;
}

}  // namespace

// Most steps come in pairs: a cause that turns a dot red, and the claim that clears it. The steps
// with an empty deed confirm what the state is before the next cause.
TEST_CASE("the server sets and clears the red dots of the rewards that it knows of") {
  // The signIn steps show how a parent depends on its children: signing with type 0 clears
  // signIn/welcome, yet signIn stays red until type 1 is signed as well. The sale is priced at
  // exactly the goal's need, so reaching the goal is enough and exceeding it isn't required. The
  // last step moves the clock by 950400 seconds, which is 11 days, after which the whole seven
  // branch is dark.
  Lord().follow({{"", "signIn/welcome", true},
                 {R"(SignWeek.sign {"type": 0})", "signIn/welcome", false},
                 {"", "signIn", true},
                 {R"(SignWeek.sign {"type": 1})", "signIn", false},
                 {"", "plan/btype_102/plan_201", false},
                 {"call Shop.sold with price = concat(\"spar:\", event_goals[2011].need)", "plan/btype_102/plan_201", true},
                 {R"(Plan.getPrize {"pid": 201, "lid": 1})", "plan/btype_102/plan_201", false},
                 {"", "seven/seven_day_1", true},
                 {"", "seven/seven_day_2", false},
                 {"", "targetGift/prizes", false},
                 {"set user_offers.passPoints = pass_tiers[1].need", "targetGift/prizes", true},
                 {"PlanTargetGift.getTargetAwardAll {}", "targetGift/prizes", false},
                 {"", "vip/v1", false},
                 {"set user.vip = 1", "vip/v1", true},
                 {R"(Vip.GetVipPrize {"pIndex": 1})", "vip/v1", false},
                 {"add ranking_firsts with kind = 3, pro1 = 105, uid = me", "ranking/ranking_type_3/ranking_aw", true},
                 {"time +950400", "seven", false}});
}

// Thresholds are tested from both sides where possible, so that an off-by-one error in a
// comparison shows up.
TEST_CASE("the server sets the red dots of sums, feats, treasures, biographies, contests and portraits") {
  const char* const portraits = "option/option_tab_option/option_head";
  // 29 spar is too little for activity/treasure and 30 is enough; sales of 199 and 1 add up to the
  // 200 that turns sum_2 red. Three rf_5101 don't light the ride and a fourth does. The player
  // starts at level 20 and is raised to 60 before the cp steps; even then the ladder tab stays
  // dark until Ladder.InitLadder. Checks on a parent such as "world" or "ride" with false prove
  // that no child is red either. Avatar.init leaves the portrait's dot alone, while RedsNew.cancel
  // clears it.
  Lord(20).follow(
      {{"set user.spar = 29", "activity/treasure", false},
       {"set user.spar = 30", "activity/treasure", true},
       {"Activity_treasure.Add {}", "activity/treasure", false},
       {"", "treasure", false},
       {"set user.spar = 50", "treasure", true},
       {R"(Plan.Add {"pid": 411})", "treasure", false},
       {"call Shop.sold with price = \"spar:199\"", "activity/sum_2", false},
       {"call Shop.sold with price = \"spar:1\"", "activity/sum_2", true},
       {"", "activity/sum_1", false},
       {R"(Activity.getAwards {"id": 2, "otherid": 11})", "activity/sum_2", false},
       {R"(Achieve.getAwards {"id": 11})", "activity/achieve", true},
       {R"(Achieve.getAwards {"id": 21})", "activity/achieve", false},
       {R"(add user_biography with bioid = 102, chapter = 1, starMissionStatus = "1,1,1")", "world", false},
       {R"(add user_biography with bioid = 103, chapter = 1, starMissionStatus = "1,1,1")", "world/world_bio/world_bio_part_1", true},
       {R"(Biography.awardExtra {"bioid": 103})", "world", false},
       {"set user.lv = 60", "cp/cp_tab_ladder", false},
       {"Ladder.InitLadder {}", "cp/cp_tab_ladder", true},
       {"call ADS.granted with model = {name = \"ladderCount\"}", "cp/cp_tab_ladder", true},
       {R"(Ladder.ReadyFight {"puid": 1})", "cp/cp_tab_ladder", false},
       {"WorldBoss.init {}", "cp/cp_tab_worldboss", true},
       {"WorldBoss.accept_self {}", "cp", false},
       {"give food:99,rf_5101:3", "ride", false},
       {"give rf_5101:1", "ride/rid_5101", true},
       {R"(Ride.updataLv {"rid": 5101})", "ride", false},
       {"give rf_5101:9", "ride/rid_5101", true},
       {R"(Ride.updataLv {"rid": 5101})", "ride/rid_5101", true},
       {R"(Ride.updataLv {"rid": 5101})", "ride", false},  // each new level needs a rest
       {"time +120", "ride/rid_5101", true},
       {"Avatar.init {}", "world", false},
       {R"(RedsNew.cancel {"key": "option_head"})", portraits, false},
       {"add user_pet with pid = 1010", "option/option_tab_option/option_head/option_head_cell_11", true},
       {"Avatar.init {}", portraits, true},
       {R"(RedsNew.cancel {"key": "option_head"})", portraits, false}});
}

TEST_CASE("the fair has red dots for earned prizes and for eggs that the player can break") {
  // The two events share the type node btype_101, so the full path down to the plan is needed to
  // tell their dots apart.
  const char *eye = "plan/btype_101/plan_446", *eggs = "plan/btype_101/plan_412";
  Lord lord;
  // The eye event has two separate counters that can earn a prize, boards and looks, and the
  // second lights the dot again after the first prize was taken. For the eggs, nine in stock and
  // an end time in the future aren't enough: the dot waits for the item ei_11, and goes out when
  // breaking an egg has used up the one that was given.
  lord.follow({{"set user_games.eyeDraws = 0", eye, false},
               {"set user_games.eyeBoards = 3", eye, true},
               {R"(PlanRechargePump.getRefreshAward {"pid": 446})", eye, false},
               {"set user_games.eyeLooks = 5", eye, true},
               {"set user_plan_egg.ET = now + 9999, user_plan_egg.num = 9", eggs, false},
               {"give ei_11:1", eggs, true},
               {R"(Plan.breakEgg {"pid": 412, "id": 3})", eggs, false}});
}

TEST_CASE("a friend request is red until it is answered, or until the two are friends in another way") {
  Lord lord;
  // Requests that the player already has are deleted first, since a single one of them would keep
  // the branch red. The last step makes the two friends without any answer to the request, and the
  // dot must still go.
  lord.follow({{"delete friend_requests", "social", false},
               {"add friend_requests with apply_id = 2, obj_id = me, passtime = now", "social", true},
               {"call Social.befriend with other = 2", "social", false}});
}

TEST_CASE("a meal is red from when it is served until it is eaten or cleared away") {
  Lord lord;
  // Seconds from now to the next midnight of the server. The start is tied to it so that the test
  // doesn't depend on the time of day at which it runs.
  const int untilMidnight = Singleton::dayZero() + 86400 - Singleton::curServerTime();
  // It is now 10:00 on the next server day. The steps below then reach 12:00 (+7200), where a meal
  // is served, 18:00 (+21600), where the next one is, and 23:00 (+18000), where the uneaten one is
  // gone.
  lord.act("time +" + text(untilMidnight + 10 * 3600));
  lord.follow({{"", "actionGet", false},
               {"time +7200", "actionGet", true},
               {R"(ActionGet.getActionAwards {"id": 0})", "actionGet", false},
               {"time +21600", "actionGet", true},
               {"time +18000", "actionGet", false}});
}

TEST_CASE("finished missions and affordable levels of the siege car have red dots") {
  // The low level matters: the player is raised to 30 before the daily missions are tested.
  Lord lord(3);
  // Missions are finished by writing status 1 to the server's rows. Number 2021 is in the same
  // table as 101 but lights missionAchieve and leaves missionMain dark, so the branch depends on
  // the mission and not on the table. Claiming the daily mission doesn't clear its branch at once,
  // because the chest has to be claimed as well.
  lord.follow({{"", "mission/missionMain", false},
               {"set errand = user_mission[101], errand.status = 1", "mission/missionMain", true},
               {R"(Mission.GetMissionAward {"mid": 101})", "mission/missionMain", false},
               {"set user.lv = 30", "mission/missionDaily", false},
               {"set errand = user_mission_daily[1], errand.status = 1", "mission/missionDaily", true},
               {R"(Mission.GetMissionDailyAward {"mid": 1})", "mission/missionDaily", true},  // its points fill the first chest
               {R"(Mission.GetLivelyAward {"sort": 1})", "mission/missionDaily", false},
               {"", "mission/missionAchieve", false},
               {"set errand = user_mission[2021], errand.status = 1", "mission/missionAchieve", true},
               {"", "mission/missionMain", false},
               {R"(Mission.GetMissionAward {"mid": 2021})", "mission/missionAchieve", false},
               {R"(Mission.ReceiveMissionDrama {"mid": 1})", "mission/missionDrama", false},
               {"call Mission.happened with kind = 13, count = 1", "mission/missionDrama", true},
               {R"(Mission.getMissionDramaAward {"mid": 1})", "mission/missionDrama", false}});
  // Gold is set to 0 first, so that the 50 i_2401 alone can't light the dot; it takes the level's
  // cost in gold too. From level 5 on, gold and items aren't enough either: the dot stays dark
  // with 80000 gold until the story has moved to 102. The final gold:1 is checked after that move.
  lord.follow({{"set user.gold = 0", "towerbuild", false},
               {"give i_2401:50", "towerbuild", false},
               {"grant tower_building.cost_gold", "towerbuild", true},
               {"TowerBuilding.lvup {}", "towerbuild", false},
               {"give gold:90000", "towerbuild", true},
               {"set tower_building.lv = 5, user.gold = 80000", "towerbuild", false},  // the first stage isn't won
               {"call Start.story with to = 102", "copy/elite", false},
               {"give gold:1", "towerbuild", true}});
}

TEST_CASE("a chat partner is red until the lines are read; the player's own lines never are") {
  Lord lord;
  const std::string own = text(UserVO::uid);
  // The second argument tells whether the lines have been read. Both channels are stored as unread
  // here, and neither may light the chat: one is the player's own id, the other the official
  // channel.
  for (const std::string& channel : {own, std::string(chat::ChatUserPrivateData::official)}) chat::SaveChatPrivateData(channel, false);
  CHECK(!isRed("root/chat"));
  // This line comes from the server and not from a local save, so it covers the whole way from a
  // message to the dot.
  lord.act(R"(call Chat.hear with line = {fid = 1, speaker = 1, name = "Joss", msg = "Well met", jump = 0})");
  // The line arrives on its own and not as the answer to a request, so the test waits for the dot.
  // Checking at once could fail although the chat works.
  CHECK(lord.guest.until([] { return isRed(chat::dotOf("1")); }));
  CHECK(isRed("root/chat"));
  chat::SaveChatPrivateData("1", true);
  CHECK(!isRed("root/chat"));
  chat::SaveChatPrivateData("1", false);
  chat::SaveChatPrivateData("2", false);
  // The partners are given as one text separated by commas. Both were unread, so the chat goes
  // dark only if each of them is removed.
  chat::RemoveChatPrivate("1,2");
  CHECK(!isRed("root/chat"));
  // No partner is unread any more, so the red dot below can come only from the status that the
  // server has set for the chat.
  redV2()->SetServerIDStatus(RedNodeType::Chat);
  updateRed("root/chat");
  CHECK(isRed("root/chat"));
}

TEST_CASE("a guild's boss, statue, sign-in and daily gift have red dots") {
  Lord lord;
  lord.act("give spar:5000,gold:900000");
  // Without a guild the devote dot is dark, and creating one lights it with no further step. The
  // statue has two independent reasons to be red: its first fill value raised to 1000, or a cast
  // that ended a second ago with box 1 still unopened for this member. Opening index 0 settles the
  // second.
  lord.follow(
      {{"", "guild/act/devote", false},
       {R"(Guild.createGuild {"name": "Two of Us", "iconid": 1, "isauto": true})", "guild/act/devote", true},
       {R"(Guild.devote {"type": 0})", "guild/act/devote", false},
       {"", "guild/sign", true},
       {R"(Guild.sign {"type": 0})", "guild/sign", false},
       {"GuildStatue.open {}", "guild/statue", false},
       {"set own = guilds[user.gid], own.statueFill = join(put(own.statueFill, 0, 1000))", "guild/statue", true},
       {"set own = guilds[user.gid], own.castEnds = now - 1, mine = guild_members[me], mine.partBoxes = \"1\"", "guild/statue", true},
       {R"(GuildStatue.openBox {"index": 0})", "guild/statue", false},
       {"GuildBoss.config {}", "guild/guild_boss", false}});
  // Checked before the boss loses blood, so that the same check further down proves that the
  // damage made the difference.
  CHECK(!holds<guild::Node_GuildEnemyGetPrize>(1));
  // The first blood value is set to 100 minus the boss's first threshold, so the damage just
  // reaches that threshold: with a threshold of 20, 80 would be left. The same prize must light
  // two branches, guild_boss and guild_act.
  lord.follow({{"set own = guilds[user.gid], own.bossblood = join(put(own.bossblood, 0, 100 - split(base_guild_boss[1].blood)[0]))",
                "guild/guild_boss/guild_boss_tab_0", true},
               {"GuildBoss.config {}", "guild/guild_act/guild_act_tab_boss", true}});
  CHECK(holds<guild::Node_GuildEnemyGetPrize>(1));
  // The parameter selects the boss. A prize that waits at boss 1 must not light the rule of boss
  // 2.
  CHECK(!holds<guild::Node_GuildEnemyGetPrize>(2));
  // Claiming is checked on the whole guild branch, so neither of the two places that showed the
  // prize may stay red.
  lord.follow({{R"(GuildBoss.getBloodAward {"id": 1, "index": 0})", "guild", false}});
  CHECK(!holds<guild::Node_GuildEnemyGetPrize>(1));
}

TEST_CASE("the red dots of events are rebuilt from the server's list") {
  Lord lord;
  // The type must be there and red beforehand; otherwise its absence after the new list would
  // prove nothing.
  REQUIRE(isRed("root/plan/btype_102"));
  // The list replaces the old event nodes and isn't merged into them. btntype and pid become the
  // names btype_3 and plan_7. A pid may be a number or a text, as with 7 and "8". The third child
  // has no property and therefore no name, so it gets no node although it is red.
  events::HandlerActivityRed(Json::parse(R"({"red": 0, "childs": [{"property": {"btntype": 3}, "childs": [
      {"red": 1, "property": {"pid": 7}}, {"red": 0, "property": {"pid": "8"}}, {"red": 1}]}]})"));
  updateRed("root/plan");
  CHECK(!redV2()->GetNodeRedFromRoot("root/plan/btype_102"));
  // Two nodes from three entries: the one without a pid was left out.
  CHECK(redV2()->GetNodeRedFromRoot("root/plan/btype_3")->DicNodes.size() == 2);
  CHECK((isRed("root/plan") && isRed("root/plan/btype_3/plan_7") && !isRed("root/plan/btype_3/plan_8")));
}

TEST_CASE("the sign-in, the activity centre and the first purchase have red dots") {
  Lord lord;
  // The values in the status texts don't mean the same everywhere. Three 1s darken newRank and
  // seven 1s darken signOpen/firstLook, while a 1 in first_charge_statue lights firstRecharge and
  // a 2 darkens it. In the puzzle, ten events of kind 104 light the dot, marking the sixth piece
  // with 2 clears it, and all nine pieces at 2 light it again for the final award.
  lord.follow({{"", "sign7", true},
               {"Sign.signMonthDays {}", "sign7", false},
               {"", "activity/signOpen/getPrize", true},
               {"Sign.signWeek {}", "activity/signOpen/getPrize", false},
               {"", "activity/signOpen/firstLook", true},
               {"set user_sign.statusWeek = \"1,1,1,1,1,1,1\"", "activity/signOpen/firstLook", false},
               {"", "activity/newRank/getPrize", true},
               {"set user_newRank.status = \"1,1,1\"", "activity/newRank", false},
               {"", "activity/bank/getPrize", false},
               {"set user_activity_bank.status = \"2,1,0\", user.gold = 7", "activity/bank/getPrize", true},
               {"set user_puzzle.status = \"2,0,0,0,2,0,0,0,0\"", "activity/puzzle", false},
               {"call Mission.happened with kind = 104, count = 10", "activity/puzzle", true},
               {"set user_puzzle.status = \"2,0,0,0,2,2,0,0,0\"", "activity/puzzle", false},
               {"set user_puzzle.status = \"2,2,2,2,2,2,2,2,2\"", "activity/puzzle", true},
               {"Puzzle.award_Puzzle {}", "activity/puzzle", false},
               {"", "firstRecharge", false},
               {"set user.first_charge_statue = \"1,0,0\"", "firstRecharge", true},
               {"set user.first_charge_statue = \"2,0,0\"", "firstRecharge", false},
               {"set user.actGet = \"2,0\"", "actionGet", true}});

  CHECK(isRed("root/activity/bank/firstLook"));
  // Looking takes effect at once, without an update of the tree by the test. The mark lasts for a
  // day: 86400 seconds later the dot is back.
  events::lookedAtBank();
  CHECK(!isRed("root/activity/bank/firstLook"));
  lord.act("time +86400");
  CHECK(isRed("root/activity/bank/firstLook"));
}

TEST_CASE("cards and VIP gifts have red dots") {
  Lord lord;
  using namespace recharge;
  GameVO::channelC["1"] = 1;  // purchases are allowed
  struct Case {
    const char* card;
    bool offer, prize;
  };
  // An offer needs both cards to be unbought. A prize waits if either card is bought and its own
  // isGet or isGetExtreme is still 0, so the fourth case is red through the extreme card although
  // isBuy and daysNum are 0.
  for (const Case& each : {Case{R"({"daysNum": 0, "isBuy": 0, "isGet": 0, "isBuyExtreme": 0})", true, false},
                           {R"({"daysNum": 9, "isBuy": 1, "isGet": 0, "isBuyExtreme": 0})", false, true},
                           {R"({"daysNum": 9, "isBuy": 1, "isGet": 1, "isBuyExtreme": 0})", false, false},
                           {R"({"daysNum": 0, "isBuy": 0, "isBuyExtreme": 1, "isGetExtreme": 0})", false, true}}) {
    // The port expects a list of cards, so the record is wrapped twice: once as the list and once
    // as the argument of the reply.
    tellPort("ChargeCardPort.Load", {Json::list({Json::parse(each.card)})});
    CHECK_MESSAGE(holds<Node_ChargeIsCost>() == each.offer, std::string(each.card));
    CHECK_MESSAGE(holds<Node_MonthCanGetPrize>() == each.prize, std::string(each.card));
  }
  // The entries of isGet count from level 0, and the player is at VIP 3. Level 1 has a 1 and is
  // taken; level 2 has a 0 and waits; level 4 also has a 0, but the player hasn't reached it.
  lord.act(R"(set user.vip = 3, user_vip.isGet = "1,1,0,1,0,0")");
  for (const auto& [level, waits] : {std::pair{1, false}, {2, true}, {4, false}})
    CHECK_MESSAGE(holds<Node_VipGetAward>(level) == waits, level);
}

TEST_CASE("a new event has a red dot once a day") {
  Lord lord;
  using namespace events;
  lord.act("Plan.openTab {}");
  // The plan is a reference into the port's own list, so the fields set below are seen by rules
  // that get nothing but its id. The request above has to come first, as it opens the tab from
  // which the plan is taken.
  const Ref<Base_plan> plan = port<activities::Port_Activity>()->GetListBasePlan(101)[0];
  const std::string path = "root/plan/plan_" + text(plan->id);
  // A plan that isn't marked red gets no node at all, rather than a dark one.
  OnBasePlanGet(*plan);
  CHECK(!redV2()->GetNodeRedFromRoot(path));
  plan->red = true;
  plan->notime = 1;
  OnBasePlanGet(*plan);
  updateRed("root/plan");
  CHECK(isRed(path + "/once"));
  CHECK(holds<Node_PlanClickOnceTime>());
  // Opening the event tab uses up the dot of the day for the tree and for the lone rule alike.
  OnOpenPlan();
  CHECK(!isRed(path));
  CHECK(!holds<Node_PlanClickOnceTime>());
  CHECK(!holds<Node_PlanPrizeGet>(plan->id));
  // The prize rule is separate from the daily dot: it lights after the dot was used up, as soon as
  // the status is 1.
  plan->status = 1;
  CHECK(holds<Node_PlanPrizeGet>(plan->id));
  OnBasePlanRemove(*plan);
  CHECK(!redV2()->GetNodeRedFromRoot(path));

  // Before PlanSevenAct.open has been answered the rule stays dark, even though this player may
  // have a prize to take.
  CHECK(!holds<Node_SevenDayGetPrize>());
  lord.act("PlanSevenAct.open {}");
  CHECK(holds<Node_SevenDayGetPrize>());
}

TEST_CASE("stages, trials, side stories and competitions have red dots") {
  Lord lord;
  // The row 104 of the side story is found in the tree as chapter 1, stage 2, and its box is
  // claimed with those same two numbers. The last step checks all of "strengthen", so the claim
  // must leave no other red dot there.
  lord.follow({{"", "copy/normal/copy_1/prize", false},
               {"call Start.story with to = 201", "copy/elite", false},
               {"give gold:1", "copy/normal/copy_1/prize", true},
               {"set user.lv = 61", "exercise/exercise_1", false},
               {"", "strengthen", false},
               {"call SideStory.open with opened = base_copyactivity_outcast[104]", "strengthen/outcast", false},
               {"set road = user_copyactivity_outcast[104], road.starMissionStatus = \"1,1,1\"",
                "strengthen/outcast/chapter_1/stage_2/getPrize", true},
               {R"(CopyActivityCombat.getBoxAward {"chapter": 1, "stage": 2, "index": 1})", "strengthen", false}});
  CHECK(holds<story::Node_CopyElitePrizeGet>(1, 1));
  CHECK(!holds<story::Node_CopyElitePrizeGet>(1, 2));
  CHECK(!holds<sidestories::Node_OutCastGetPrize>(1, 1));

  const std::string ranked = "strengthen/rankingCompetition", high = "strengthen/ladderCompetition";
  CHECK(Lord::redAfter("RankingCompetitionPort.Load", R"({"seasonReward": "gold:5"})", ranked));
  CHECK(!Lord::redAfter("RankingCompetitionPort.Load", R"({"seasonReward": ""})", ranked));
  // Until the ladder's port has loaded, the status from the server is enough to light this branch.
  // Afterwards the reply decides, so this check has to stay ahead of the two replies below.
  redV2()->SetServerIDStatus(RedNodeType::Strength_Ladder);
  redV2()->UpdateAll();
  CHECK(isRed("root/" + high));
  CHECK(!Lord::redAfter("LadderCompetitionPort.Load", R"({"highladder": {"winReward": ""}})", high));
  CHECK(Lord::redAfter("LadderCompetitionPort.Load", R"({"highladder": {"winReward": "gold:5"}})", high));
}

TEST_CASE("the server's red dots count for friends, and for a guild only while the player is in one") {
  Lord lord;
  using namespace guild;
  // All four statuses are set while the player has no guild. The three guild ones must be held
  // back, and Social must count right away.
  for (const int id : {RedNodeType::Social, RedNodeType::Guild_Info_Duty, RedNodeType::Guild_Act_Enemy, RedNodeType::Guild_Info_Box})
    redV2()->SetServerIDStatus(id);
  CHECK(!holds<Node_GuildEnemy>());
  CHECK(!holds<Node_GuildSignGetPrize>());
  CHECK(!isRed("root/guild"));
  CHECK(isRed("root/social/friend"));
  CHECK(holds<Node_ServerIDStatus>(int(RedNodeType::Social)));
  CHECK(!holds<Node_ServerIDStatus>(int(RedNodeType::Chat)));

  lord.act("give spar:5000,gold:900000");
  lord.act(R"(Guild.createGuild {"name": "Two of Us", "iconid": 1, "isauto": true})");
  // The statuses weren't sent again after the guild was created. They were kept all the time and
  // count from the moment the player is a member.
  CHECK(holds<Node_GuildEnemy>());
  CHECK(isRed("root/guild/member/duty"));
  CHECK(holds<Node_GuildSign>());
  lord.act(R"(Guild.sign {"type": 0})");
  CHECK(!holds<Node_GuildSign>());
  CHECK(isRed("root/guild/act/devote"));
  // Looking doesn't claim anything; it hides the dot for the day. The branch must be updated
  // before the change shows, and 86400 seconds later the dot returns.
  guildLookDevote.looked();
  updateRed("root/guild");
  CHECK(!isRed("root/guild/act/devote"));
  lord.act("time +86400");
  CHECK(isRed("root/guild/act/devote"));
}

TEST_CASE("holy towers have red dots for their activation, stars, levels and gems") {
  Lord lord;
  // Gems that the player already owns would light the sockets too early, so their counts are set
  // to 0 in the port before the first step.
  for (const Ref<User_gem> gem : port<Port_gem>()->GetAllUserGem()) gem->num = 0;
  // Activation takes 10 pieces, given here as 9 and 1. The 500 pieces for a star light nothing
  // until the tower stands in the formation. A single spare gem lights gem_0 but not gem_1.
  lord.follow({{"give wtf_3101:9", "homeland/wartower/wt_3101/activate", false},
               {"give wtf_3101:1", "homeland/wartower/wt_3101/activate", true},
               {R"(WarTower.activate {"tid": 3101})", "homeland/wartower/wt_3101/activate", false},
               {"give wtf_3101:500", "homeland/wartower/wt_3101/starup", false},
               {R"(WarTower.formation {"tid": 3101, "pos": 1})", "homeland/wartower/wt_3101/starup", true},
               {"", "homeland/wartower/wt_3101/lv", false},
               {"give gold:1200,i_2401:1", "homeland/wartower/wt_3101/lv", true},
               {"", "homeland/wartower/wt_3101/gem_0", false},
               {"give g_101:1", "homeland/wartower/wt_3101/gem_0", true},
               {"", "homeland/wartower/wt_3101/gem_1", false},
               {"", "homeland/wartower/wt_3101/oneclick", true}});
  holyTowerLooked(3101);
  const Ref<User_wartower> tower = holyTowers()->GetUserBuyTID(3101);
  // The tower's record in the port is edited directly, with gem 101 in the first socket. No reply
  // announces this, so the first step below gives 1 gold to have the dots computed again.
  tower->gem = "101,1,1,1,1,1";
  tower->lv = 15;
  // The spare gem 101 no longer counts for gem_0, which holds one already, but a 102 does. The
  // oneclick dot stays dark because the tower was looked at before.
  lord.follow({{"give gold:1", "homeland/wartower/wt_3101/gem_0", false},
               {"", "homeland/wartower/wt_3101/gem_1", false},
               {"give g_102:1", "homeland/wartower/wt_3101/gem_0", true},
               {"", "homeland/wartower/wt_3101/oneclick", false}});
}

TEST_CASE("a shop's red dot appears at its refresh hour, and is still there at the next login") {
  using enum TypeShopRefresh;
  const auto look = [] {  // the player has seen all offers
    for (const TypeShopRefresh shop : {ShopCommon, ShopLadder, ShopGuild}) redV2()->SetShopRefreshData(shop, 0);
    updateRed("root/shop");
  };
  Lord lord;
  const int day = Singleton::dayZero();
  // The timer mustn't run while the clock is set by hand, or a tick in between could light a dot.
  redV2()->timerCheck->Stop();
  look();  // a refresh hour may have passed during the login
  // Start() checks the time at once. At 9 seconds before six o'clock it is too early, at 3 seconds
  // after it the next refresh is a day away, and at 1 second before it the dot appears. The red
  // case has to be last, because a dot stays until the shop is looked at.
  for (const auto& [second, red] : {std::pair{6 * 3600 - 9, false}, {6 * 3600 + 3, false}, {6 * 3600 - 1, true}}) {
    Singleton::curServerTime(day + second);
    redV2()->timerCheck->Stop();
    redV2()->timerCheck->Start();
    CHECK_MESSAGE(isRed("root/shop/shopCommonRefresh") == red, second);
  }
  CHECK(!isRed("root/shop/shopLadderRefresh"));
  // The clock stands exactly 86400 seconds after the day's start that was read above, so the
  // ladder shop's refresh must be noticed at the very turn of the day.
  Singleton::curServerTime(day + 86400);  // the server hasn't announced the new day yet
  redV2()->timerCheck->Stop();
  redV2()->timerCheck->Start();
  CHECK(isRed("root/shop/shopLadderRefresh"));
  Singleton::curServerTime(day + 6 * 3600 - 1);
  // The result is the number of seconds to the nearest target. It is 21599 seconds into the day:
  // 3600 has passed and 43200 - 21599 = 21601.
  CHECK(TimerCheckManager::GetLeasetTargetTime({3600, 43200}) == 21601);
  // A target that has passed counts for the next day: 86400 + 1 - 21599 = 64802.
  CHECK(TimerCheckManager::GetLeasetTargetTime({1}) == 64802);
  // Destroying and building the tree stands for a new login. The shop's dot must survive it, so it
  // can't be kept in the nodes alone.
  redV2()->Destroy();
  redV2()->Init();
  redV2()->UpdateAll();
  CHECK(isRed("root/shop"));
  look();
  CHECK(!isRed("root/shop"));
}

TEST_CASE("gains are marked as new until they are seen, and only on the phone on which they were made") {
  constexpr const char *trial = "exercise/exercise_1", *hero = "hero/type_1/p_1005/oneclick", *tower = "homeland/wartower/wt_3101/oneclick";
  // Marks left on this phone by earlier tests would decide what counts as new, so they are removed
  // before the player logs in.
  prefs().clear();
  Lord lord(14);
  lord.follow(
      {{"give gold:1", trial, false}, {"set user.lv = 60", trial, true}, {"give p_1005:1", hero, true}, {"give wtf_3101:10", tower, true}});
  // Makes a gain in each of the three areas, so that the dots are computed again, but with other
  // items than those under test. The trial and the hero were seen and must stay dark; the tower's
  // result depends on the phone.
  const auto change = [&](bool tower3101) {
    lord.follow({{"set user.lv = user.lv + 1", trial, false}, {"give p_1003:1", hero, false}, {"give wtf_3102:1", tower, tower3101}});
  };
  story::OnClickExerciseOneTime(1);
  heroes::heroSeen(1005);
  change(true);
  // Empty preferences and a new tree stand for a login on another phone. What the player owns by
  // then counts as old there, so the tower that was never looked at is dark too.
  prefs().clear();
  redV2()->Destroy();
  redV2()->Init();
  redV2()->UpdateAll();
  change(false);
}

TEST_CASE("a gained item is new until the player taps it") {
  SeenMap looks{"cupLook", "cup_"};
  // Saved text that can't be parsed must not stop begin() from working.
  RedMessageDataManager::Save2Local("cupLook", "{broken");
  looks.begin({{1, 11}, {2, 12}}, {});
  // A tap before the item is gained doesn't count: 1 is still new after gain(). 3 is gained as
  // well, but begin() didn't list it, so it isn't new.
  looks.click(1);
  looks.gain({1, 3});
  CHECK((looks.isNew(1) && !looks.isNew(2) && !looks.isNew(3)));
  looks.click(1);
  // Item 3 is listed for the first time and is owned already. Since this phone has earlier marks
  // and none for 3, it is new, while 1 keeps its tap.
  looks.begin({{1, 11}, {3, 13}}, {1, 3});
  looks.gain({1, 3});
  CHECK((!looks.isNew(1) && looks.isNew(3)));
  SeenMap ofAnotherPhone{"bowlLook", "bowl_"};  // the player has never played on this phone
  // With nothing saved, the items owned at the start are taken as seen. So 1 is old, and 2, which
  // is gained afterwards, is new.
  ofAnotherPhone.begin({{1, 11}, {2, 12}}, {1});
  ofAnotherPhone.gain({1, 2});
  CHECK((!ofAnotherPhone.isNew(1) && ofAnotherPhone.isNew(2)));

  // The texts come in pairs of before and after, and the result names the positions that went from
  // 0 to 1. Career 2 is the same in both and gives no entry. In the first pair positions 0 and 1
  // both change but just 1 is reported; in the second pair, which has type 1, position 0 counts.
  const auto changes = RoleSkillLook::GetlistSkillUnlock("1:0,0,0#x|2:1,0", "1:1,1,0#x|2:1,0", "3:0,1", "3:1,1");
  REQUIRE(changes.size() == 2);
  CHECK((changes[0].career == 1 && changes[0].pos == std::vector{1}));
  CHECK((changes[1].type == 1 && changes[1].pos == std::vector{0}));
}

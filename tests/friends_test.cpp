// The lists of the friends' port, and the server's rules between two players.
#include <doctest/doctest.h>

#include <filesystem>
#include <set>

#include "data/heroes/User_pet.h"
#include "engine/core/log.h"
#include "engine/io/files.h"
#include "features/friends/FarmPort.h"
#include "features/friends/SocialBLL.h"
#include "features/friends/cards/card.h"
#include "features/town/map/Town_Controller.h"
#include "features/town/walk/remotes.h"
#include "services/Singleton.h"
#include "tests/game.h"
#include "tests/guest.h"
#include "tests/visitor.h"

namespace {

// Tests the friends' features from both ends. The first two cases feed hand-written replies to the
// client's ports and look at the resulting lists, the last one taps through the whole game, and
// those between run a world with two connected players. There, three things drive a case: the
// players' own requests, console commands that prepare or read a player's records, and a clock
// that is moved by hand. The steps of a case build on each other, so their order matters. Logged
// errors count as well: a case with two players fails at its end if any are left.
std::string uidsOf(const SocialBLL::Players& players) {
  std::vector<std::string> uids;
  for (const Ref<SocialFriendInfo>& player : players) uids.push_back(text(player->uid));
  return join(uids);
}

// Two connected players in one running world. The world is declared first, so it is destroyed
// last, after the visitors that were made from it.
struct TwoLords {
  World world;
  std::unique_ptr<Visitor> ann, bob;

  TwoLords() {
    world.start({});
    ann = std::make_unique<Visitor>(world);
    bob = std::make_unique<Visitor>(world);
    ann->enter();
    bob->enter();
    // Drops what was logged while starting and entering, so that the destructor judges only the
    // case itself.
    takeErrors();
  }
  // This runs before the members are destroyed, so errors from closing the visitors and the world
  // aren't counted.
  ~TwoLords() { CHECK(join(takeErrors(), "\n") == ""); }

  static std::string uid(const Visitor& who) { return who.common["uid"].text(); }
  // The first command chooses the player and the second runs for that player, which is why a bare
  // "user" in a line means the records of the given uid. The choice changes with every call.
  std::string lever(const std::string& player, const std::string& line) {
    world.command("player " + player);
    return world.command(line);
  }
  // A refusal comes as either key, and its mere presence decides, whatever its value is.
  static bool refuses(const Json& reply) { return reply.has("err") || reply.has("user_tip"); }
  Json requestsOf(Visitor& who) { return who.ask("Social.Get")["askForList"]["uApplyforNotice"]; }
  void befriend() {
    ann->ask("Social.makeFriendAskFor", {{"fid", uid(*bob)}});
    // Takes the newest request, which is the last one: a new player's list already holds a request
    // from a bot, so the first would be the wrong one.
    bob->ask("Social.AskForPass", {{"id", requestsOf(*bob).items().back()["id"]}});
  }
};

}  // namespace

TEST_CASE("a reply replaces only the lists that it contains, and adds the senders' profiles") {
  Guest guest;
  SocialBLL& social = *socials();
  social.Get_cb(Json::parse(R"({
    "friends": {"socialFriends": [{"uid": 1, "fight": 5}, {"uid": 2, "fight": 9}, {"uid": 3, "fight": 5, "vip": 1, "status": 1}]},
    "askForList": {"noticeInfo": [{"uid": 7, "lv": 1}, {"uid": 7, "lv": 2}], "uApplyforNotice": [{"id": 9, "apply_id": 8}, {"id": 4, "apply_id": 7}]},
    "actionNotice": {"uActionNotice": [{"id": 1}, {"id": 2}, {"id": 3}, {"id": 4}, {"id": 5}]},
    "actionApply": {"uActionApply": [{"fid": 5}, {"fid": 5}, {"fid": 6}, {"fid": 7, "isGive": true}]},
    "blacks": {"fid": 112}, "ACCEPT_ACTION_MAX": 15})"));
  // This reply has "friends" without a list of players, so the three friends from before must
  // stay. The limit comes as a text and must be read as the number 44.
  social.Get_cb(Json::parse(R"({"friends": {"DEFAULT_NUMBEROF_FRIENDS": "44"}})"));
  // Player 2 leads with a fight of 9. The tie at 5 goes to player 3, who has vip and status 1. In
  // the sorted copy below, player 3 even passes the stronger player 2.
  CHECK(uidsOf(social.Friends) == "2,3,1");
  CHECK(uidsOf(SocialBLL::GetMyFriendSort(social.Friends)) == "3,2,1");
  CHECK(social.DEFAULT_NUMBEROF_FRIENDS() == 44);
  CHECK(social.ACCEPT_ACTION_MAX == 15);
  // Request 4 from player 7 comes before request 9, although the reply has them the other way
  // round. Of the two profiles of player 7 the later one counts, with level 2. Player 8 has no
  // profile in the reply, so that info stays null.
  CHECK(social.MakeFriend_Notice()[0]->info->lv == 2);
  CHECK(!social.MakeFriend_Notice()[1]->info);
  // Uids are compared as a whole: "12" is a part of "112" and still isn't blocked.
  CHECK(social.CheckInBlack("112"));
  CHECK(!social.CheckInBlack("12"));

  social.uSocial->accept_action = 4;
  // Two friend requests, four of the five gifts because accept_action limits them, and three
  // appeals for provisions, as the one from player 7 has been answered.
  CHECK(social.GetSocialNoticeNum() == 2 + 4 + 3);
  social.uSocial->accept_action = -1;
  // Settles both appeals of player 5 at once and ignores 8, who made none, so that only player 6
  // is left. An accept_action below zero counts as 0 and doesn't lower the sum.
  social.UpdateApplyNotice("5,8");
  CHECK(social.GetSocialNoticeNum() == 2 + 0 + 1);
  social.DelNotice("3");
  CHECK(social.Action_Notice.size() == 4);
  // A list of ids removes each of them: five notices became four with "3", and become two here.
  social.DelNotice("1,2");
  CHECK(social.Action_Notice.size() == 2);

  // Player 112 has had a gift, so 12 and 34 remain. Again "1" must not match the beginning of
  // "12".
  social.SetUserSocial({{"fids", "12,34,112"}, {"sendids", "112"}});
  CHECK(join(social.friendsWithoutGift()) == "12,34");
  CHECK(!social.isFriend("1"));
  social.LoadUserSocial({{"fids", "12,7"}});
  CHECK(social.MakeFriend_Notice().size() == 1);  // a request from somebody who is a friend by now needs no answer
  // Blocking player 8 also drops the last open request, which was theirs.
  social.AddBlackFriend({{"fid", 8}});
  CHECK(social.MakeFriend_Notice().empty());

  INFO("a line-up takes each hero of the pool once");
  const auto troops = friends::troopsOf("1004,0,1004|1004|1003", Json::parse(R"([{"pid": 1004, "lv": 3}, {"pid": 1004, "lv": 4}])"));
  // Stops the case if the size is wrong, since the next line reads all four places. The first 1004
  // gets the hero of level 3 and the next one that of level 4, in the order of the pool. The 0
  // stays as an empty place, so the others don't move up. The second pair of parentheses is needed
  // because doctest can't take apart an expression with &&.
  REQUIRE(troops.size() == 4);
  CHECK((troops[0]->lv == 3 && !troops[1] && troops[2]->lv == 4 && !troops[3]));
}

TEST_CASE("the farm knows what can be planted and what is ripe") {
  Guest guest;
  FarmPort& farm = *port<FarmPort>();
  const int now = Singleton::curServerTime();
  farm.Load({{"id", 1}, {"farmid", 4}, {"seedid", 2}, {"matureET", now + 500}});
  // The only field has a seed in it, so there is nowhere to plant. A field with seedid 0 changes
  // the answer.
  CHECK(farm.isCanPlant() == -1);
  farm.Load({{"id", 2}, {"seedid", 0}});
  CHECK(farm.isCanPlant() == 1);
  // Updates only the time of record 1: its farmid of 4 has to survive, as the search by land 4
  // shows. A field counts as ripe from the very second of matureET.
  farm.Load({{"id", 1}, {"matureET", now}});
  CHECK(farm.isCanGaher());
  CHECK(farm.GetUserFarmLandId(4)->id == 1);
  farm.LoadFriendFarm({{"id", 1}});
  // An array replaces the friend's farm, while a single object is added to it. So record 1
  // disappears here, and 5 and 6 remain.
  farm.LoadFriendFarm(Json::parse(R"([{"id": 5}])"));
  farm.LoadFriendFarm({{"id", 6}});
  CHECK(farm.GetFriendFarms().size() == 2);
  CHECK(!farm.GetFriendFarm(1));
}

TEST_CASE_FIXTURE(TwoLords, "a search for friends finds real players before bots") {
  CHECK(ann->ask("Social.getRandUsers", {{"num", 1}})["socialRandUsers"][0]["uid"] == uid(*bob));
  lever(uid(*bob), "set user.name = 'Ashley of York'");
  // "ash" finds Ashley in spite of the small letter. "ever ash" isn't in Bob's name, so the first
  // result is 13. The "13" must be a std::string, because both pairs need the same type to form
  // one list.
  for (const auto& [typed, found] : {std::pair("ash", uid(*bob)), std::pair("ever ash", std::string("13"))})
    CHECK(ann->ask("Social.Search", {{"keys", typed}})["socialRandUsers"][0]["uid"] == found);
}

TEST_CASE_FIXTURE(TwoLords, "a friend request can be accepted only by its receiver, and only while both have room") {
  ann->ask("Social.makeFriendAskFor", {{"fid", uid(*bob)}});
  // Asked twice on purpose: the second request must not add another entry to Bob's list.
  ann->ask("Social.makeFriendAskFor", {{"fid", uid(*bob)}});
  const Json requests = requestsOf(*bob);
  REQUIRE(requests.items().size() == 2);  // one from a bot, and one from Ann
  const Json hers{{"id", requests.items()[1]["id"]}};
  // Ann knows the id of her own request, but she can't accept it in Bob's place.
  CHECK(refuses(ann->ask("Social.AskForPass", hers)));

  lever(uid(*bob), "set user_social.fids = join(range(100, 130))");
  CHECK(bob->ask("Social.AskForPass", hers).has("frimax"));
  // Accepting everything at once with a full list must not use up the requests either. The count
  // of 2 further down proves that.
  bob->ask("Social.oneKeyAskForPass");
  lever(uid(*bob), "set user_social.fids = '', user.vip = 1");
  lever(uid(*ann), "set user_social.fids = join(range(100, 130))");
  CHECK(bob->ask("Social.AskForPass", hers).has("frimax"));  // each player's room depends on their own VIP level
  lever(uid(*ann), "set user_social.fids = ''");
  // The request has outlived every failed attempt, so the same id can still be accepted now.
  CHECK(requestsOf(*bob).items().size() == 2);
  CHECK(bob->ask("Social.AskForPass", hers)["addid"].text() == uid(*ann));
  CHECK(as<bool>(ann->ask("Social.IsFriend", {{"fid", uid(*bob)}})["is"]));
}

TEST_CASE_FIXTURE(TwoLords, "a gift can be sent once a day, and taken once, by its receiver only") {
  // Bob is named twice, and yet the gift below must count once, with an award of action:1.
  const Json toBob{{"fids", uid(*bob) + "," + uid(*bob)}};
  const std::string noFriend = ann->ask("Social.giveAction", toBob)["user_tip"].text();
  CHECK(noFriend.find("isn't your friend") != std::string::npos);
  // A heart to somebody who isn't a friend is refused with the same words as a gift.
  CHECK(ann->ask("Social.sendHeart", {{"fid", uid(*bob)}})["user_tip"] == noFriend);
  befriend();
  CHECK(ann->ask("Social.giveAction", toBob)["addWards"] == "action:1");
  CHECK(refuses(ann->ask("Social.giveAction", toBob)));

  // Both start five points short. Ann's single heart has to lift the sender and the receiver,
  // since the title is then checked for both.
  for (const std::string& one : {uid(*ann), uid(*bob)}) lever(one, "set user.social = 45");  // a title is earned with 50
  ann->ask("Social.sendHeart", {{"fid", uid(*bob)}});
  for (const std::string& one : {uid(*ann), uid(*bob)}) CHECK(lever(one, "get user_title[51].status") == "1");

  const Json gift{{"ids", bob->ask("Social.getActionNotice")["uActionNotice"].items().at(0)["id"]}};
  // Ann tries while the gift is still waiting, so she is refused for who she is and not because it
  // has been taken.
  CHECK(refuses(ann->ask("Social.getActionGift", gift)));
  CHECK(bob->ask("Social.getActionGift", gift)["addWards"] == "action:2");
  CHECK(refuses(bob->ask("Social.getActionGift", gift)));

  world.command("time +86400");
  CHECK(!refuses(ann->ask("Social.giveAction", toBob)));
  // 259300 seconds are three days and 100 seconds. By then the gift that was sent just before has
  // left Bob's list without being taken.
  world.command("time +259300");
  CHECK(bob->ask("Social.getActionNotice")["uActionNotice"].items().empty());
}

TEST_CASE_FIXTURE(TwoLords, "an evening's request for provisions can be answered the next morning, whatever was given the day before") {
  befriend();
  // Asks the server anew at each call, and looks at the first appeal in Bob's list.
  const auto isGiven = [&] { return as<bool>(bob->ask("Social.Get")["actionApply"]["uActionApply"].items().at(0)["isGive"]); };
  const Json toAnn{{"fids", uid(*ann)}};
  ann->ask("Social.AskForAction");
  // The appeal is a day old now, and must still be open and answerable.
  world.command("time +86400");
  CHECK(!isGiven());
  CHECK(!refuses(bob->ask("Social.giveAction", toAnn)));
  CHECK(isGiven());
  world.command("time +86400");
  ann->ask("Social.AskForAction");
  // Bob answered Ann yesterday, but that mark must not stick to today's appeal or block a new
  // gift.
  CHECK(!isGiven());
  CHECK(!refuses(bob->ask("Social.giveAction", toAnn)));
}

TEST_CASE_FIXTURE(TwoLords, "a player with more friends than hearts sends them to real players first") {
  lever(uid(*ann), "set user_social.fids = join(range(1, 20))");
  // Bob becomes a friend after the others, so he stands behind them, and a plain walk through the
  // list would reach him last.
  befriend();
  ann->ask("Social.sendHeart");
  CHECK(lever(uid(*ann), "get has(user_social.sendheartfids, " + uid(*bob) + ")") == "true");
  // Leaves a single gift to send. Bob is named last below and is still the one who gets it. The
  // console writes a text in quotes, so the expected value has them too.
  lever(uid(*ann), "set user_social.send_action = 1");
  ann->ask("Social.giveAction", {{"fids", "1,2,3," + uid(*bob)}});
  CHECK(lever(uid(*ann), "get user_social.sendids") == "\"" + uid(*bob) + "\"");
}

TEST_CASE_FIXTURE(TwoLords, "blocking ends a friendship and keeps requests and flowers away") {
  befriend();
  CHECK(bob->ask("Social.addBlack", {{"fid", uid(*ann)}})["blacks"]["fid"].text() == uid(*ann));
  // Bob blocked Ann, and the friendship has ended on her side as well.
  CHECK(!as<bool>(ann->ask("Social.IsFriend", {{"fid", uid(*bob)}})["is"]));
  ann->ask("Social.makeFriendAskFor", {{"fid", uid(*bob)}});
  // The one request left is the bot's: Ann's new one wasn't stored.
  CHECK(requestsOf(*bob).items().size() == 1);
  CHECK(refuses(ann->ask("Social.giveFlower", {{"fid", uid(*bob)}, {"id", 1}})));
  bob->ask("Social.removeBlack", {{"fid", uid(*ann)}});
  // Lifting the block lets requests through again, so this one is added to the bot's.
  ann->ask("Social.makeFriendAskFor", {{"fid", uid(*bob)}});
  CHECK(requestsOf(*bob).items().size() == 2);
}

TEST_CASE_FIXTURE(TwoLords, "empty lines and lines in another player's name are refused, and flowers are announced once") {
  lever(uid(*ann), "set user.lv = 20, user.name = \"Ann\"");
  const std::string sender = "[08:30] Ann," + uid(*ann);
  // The leading comma shifts the parts, so that Ann's uid is no longer the second one. The text
  // itself is fine, so the name alone causes the refusal.
  CHECK(refuses(ann->ask("Chat.worldChat", {{"name", "," + sender}, {"msg", "a notice"}, {"isWorldTalk", 0}})));
  // Wide spaces and tags without content would also show as an empty line.
  for (const char* blank : {"", "  ", "\u3000\u3000", "<b></b>", "<color=#FF0000> </color>"})
    CHECK(refuses(ann->ask("Chat.worldChat", {{"name", sender}, {"msg", blank}, {"isWorldTalk", 0}})));
  // The same name with a real text passes, which shows that the lines above were refused for their
  // blank text.
  CHECK(!refuses(ann->ask("Chat.worldChat", {{"name", sender}, {"msg", "knock knock"}, {"isWorldTalk", 0}})));
  ann->ask("Social.giveFlower", {{"fid", uid(*bob)}, {"id", 1}});
  CHECK(lever(uid(*bob), "get count(chat_whispers)") == "1");
}

// Requests with a text that other players read. "#" stands for the text, "@" for the sender, "%" for the receiver.
struct Spoken {
  const char* request;
  const char* parameters;
};
// This table must name exactly the rules that speakingRules finds, so a new rule that checks a
// typed text needs an entry here. The parameters are parsed as JSON after the signs have been
// replaced.
const Spoken spoken[]{
    {"Chat.worldChat", R"({"name": "[08:30] Ann,@", "msg": "#", "isWorldTalk": 0})"},
    {"Chat.guildChat", R"({"name": "Ann,60,08:30,@,1,0", "msg": "#"})"},
    {"Chat.privateChat", R"({"name": "Ann,08:30,1,0", "msg": "#", "fid": "%"})"},
    {"Guild.inviteOther", R"({"msg": "#"})"},
    {"Guild.guildMessage", R"({"type": 1, "message": "#"})"},
};

// The names of all rules that check such a text.
static std::set<std::string> speakingRules() {
  std::set<std::string> all;
  // The path is relative, so the tests have to be started in the folder that contains "content".
  for (const auto& file : std::filesystem::directory_iterator("content/world/rules")) {
    std::string rule;
    for (const std::string& line : splitAll(readFile(file.path().string()), "\n")) {
      // A line without indent that ends with a colon begins a rule: "Chat.worldChat:" gives the
      // name "Chat.worldChat". The calls in the lines below belong to it until the next such line.
      if (!line.empty() && line[0] != ' ' && line.ends_with(":")) rule = line.substr(0, line.size() - 1);
      if (line.find("call Typed.line") != std::string::npos || line.find("call Chat.checkLine") != std::string::npos) all.insert(rule);
    }
  }
  // Chat.checkLine is a check that other rules call, so the table has no entry for it.
  all.erase("Chat.checkLine");
  return all;
}

TEST_CASE_FIXTURE(TwoLords, "nothing that a blocked player has said is shown, neither new nor old, and no red dot leads to it") {
  for (const std::string& each : {uid(*ann), uid(*bob)}) lever(each, "set user.lv = 60");
  lever(uid(*ann), "set user.name = 'Ann'");
  lever(uid(*ann), "call Guild.found with title = 'Criers'");
  // The inner lever is finished before the outer one starts, so the world turns to Ann first and
  // then to Bob, for whom the rule has to run.
  lever(uid(*bob), "call Guild.admit with guild = guilds[" + lever(uid(*ann), "get user.gid") + "]");
  // The console answers in JSON, so the quotes must be removed before this text can be searched
  // for in the pages.
  const std::string call = Json::parse(world.command("get text('WorldBoss/call')")).text();
  const auto speak = [&] {
    world.command("time +60");
    for (const auto& [request, parameters] : spoken) {
      // Each text names its request, so a missing one shows which way of speaking has failed.
      const std::string word = "Rotter in " + std::string(request);
      const std::string filled = replaced(replaced(replaced(parameters, "#", word), "@", uid(*ann)), "%", uid(*bob));
      // The replies aren't checked here, because the same round is repeated after the block, when
      // some requests may be refused.
      ann->ask(request, Json::parse(filled));
    }
    ann->ask("WorldBoss.invite_once", {{"type", 2}});
    ann->ask("GuildBoss.remind", {{"fid", uid(*bob)}});
    lever(uid(*bob), "set mine = guild_members[me], mine.reminded = 0");
  };
  const auto hears = [&] {
    std::string all;
    for (const char* page : {"Main.test", "Chat.getWorldChat", "Chat.getGuildChat", "Guild.guildMessage", "Social.Get", "WorldBoss.init"})
      all += bob->ask(page, {{"type", 0}}).dump();
    // Takes the pushes out of the queue after all pages have been asked for. If they stayed there,
    // lines from before the block would turn up again in the next round.
    for (const Json& push : std::exchange(bob->messages, {})) all += push.dump();
    return all;
  };
  const auto has = [](const std::string& all, const std::string& piece) { return all.find(piece) != std::string::npos; };

  speak();
  // Everything has to be visible before the block, or its absence afterwards would prove nothing.
  const std::string before = hears();
  std::set<std::string> requests;
  for (const Spoken& each : spoken) {
    requests.insert(each.request);
    CAPTURE(each.request);
    CHECK(has(before, "Rotter in " + std::string(each.request)));
  }
  CHECK(requests == speakingRules());
  // These pieces are searched for in the written JSON, so they must match its form without spaces.
  const std::string dots[]{R"("redspot":"4")", R"("key":"help")", "WorldBossHelp", "remindBoss", call};
  for (const std::string& dot : dots) {
    CAPTURE(dot);
    CHECK(has(before, dot));
  }

  bob->ask("Social.addBlack", {{"fid", uid(*ann)}});
  CHECK_FALSE(has(hears(), "Rotter"));  // old lines are hidden, too
  speak();
  const std::string after = hears();
  CHECK_FALSE(has(after, "Rotter"));
  for (const std::string& dot : dots) {
    CAPTURE(dot);
    CHECK_FALSE(has(after, dot));
  }
  // The one whisper is from the first round: the second wasn't even stored.
  CHECK(lever(uid(*bob), "get count(chat_whispers)") == "1");

  INFO("a master may have to delete it");
  // With a duty of 2 Bob sees Ann's message although he has blocked her. Asked for with "front",
  // the same page still hides it from him.
  lever(uid(*bob), "set mine = guild_members[me], mine.duty = 2");
  CHECK(has(bob->ask("Guild.guildMessage", {{"type", 0}}).dump(), "Rotter"));
  CHECK_FALSE(has(bob->ask("Guild.guildMessage", {{"type", 0}, {"front", 1}}).dump(), "Rotter"));
}

TEST_CASE_FIXTURE(TwoLords, "many lines of one player don't remove those of another") {
  // Leads from each request that says something to the one that reads it back. Entries of the
  // table without a partner here are skipped.
  const Json reads = {{"Chat.worldChat", "Chat.getWorldChat"}, {"Chat.guildChat", "Chat.getGuildChat"}};
  lever(uid(*ann), "call Guild.found with title = 'Criers'");
  lever(uid(*bob), "call Guild.admit with guild = guilds[" + lever(uid(*ann), "get user.gid") + "]");
  // Bob is called Ann, too, because that name is fixed in the table's parameters, and a line in
  // another name would be refused.
  for (const std::string& each : {uid(*ann), uid(*bob)}) lever(each, "set user.lv = 60, user.name = 'Ann'");
  const auto say = [&](Visitor& who, const Spoken& where, const std::string& words) {
    world.command("time +5");
    CHECK_FALSE(who.ask(where.request, Json::parse(replaced(replaced(where.parameters, "#", words), "@", uid(who)))).has("ChatErr"));
  };
  for (const Spoken& where : spoken) {
    if (!reads.has(where.request)) continue;
    CAPTURE(where.request);
    say(*ann, where, "We strike at eight");
    // Bob says "Bla 0" to "Bla 54". Only his last ten, from 45 on, are kept, while Ann's older
    // line stays: the limit counts for each player and not for the whole channel.
    for (int line = 0; line < 55; ++line) say(*bob, where, "Bla " + text(line));
    const std::string heard = ann->ask(reads[where.request].text().c_str()).dump();
    CHECK(heard.find("We strike at eight") != std::string::npos);
    CHECK(heard.find("Bla 45") != std::string::npos);
    CHECK(heard.find("Bla 44") == std::string::npos);
  }
}

TEST_CASE_FIXTURE(TwoLords, "one rose a day is free, more cost rubies, and 999 are announced to everybody") {
  const auto give = [this](int bouquet) { return ann->ask("Social.giveFlower", {{"fid", uid(*bob)}, {"id", bouquet}}); };
  const int before = as<int>(bob->ask("Chat.openFlower", {{"fid", uid(*bob)}})["friendinfo"]["flower"]);
  // One short of the 1488 that the big bouquet demands, so it must fail. With 1488 it succeeds,
  // and 744 are left.
  lever(uid(*ann), "set user.spar = 1487");
  CHECK(give(1)["num"] == before + 1);
  CHECK(refuses(give(1)));
  CHECK(!give(4).has("num"));
  lever(uid(*ann), "set user.spar = 1488");
  // The free rose and these 999 make 1000 more than at the start, so the refused attempts added
  // nothing.
  CHECK(give(4)["num"] == before + 1000);
  CHECK(lever(uid(*ann), "get user.spar") == "744");
  bool hasHeard = false;
  // Other pushes of this kind may come first, so the queue is read until the right one is found or
  // nothing is left.
  for (Json push = bob->message("sig_boUser"); !push.isNull() && !hasHeard; push = bob->message("sig_boUser"))
    hasHeard = push["sigType"] == "flower999";
  CHECK(hasHeard);
}

TEST_CASE_FIXTURE(TwoLords, "a bot accepts, returns a gift and follows an invitation") {
  ann->ask("Social.makeFriendAskFor", {{"fid", 11}});
  // The bot has no connection, so its answer needs time to pass in the world. The same holds for
  // its gift and its move to the guild below.
  world.command("time +10");
  CHECK(ann->ask("Social.getFriends")["socialFriends"].items().size() == 1);
  ann->ask("Social.giveAction", {{"fids", "11"}});
  world.command("time +30");
  CHECK(ann->ask("Social.getActionNotice")["uActionNotice"].items().size() == 1);

  // Ann has no guild yet to which she could invite anybody.
  CHECK(refuses(ann->ask("Social.guildInvite", {{"fid", 11}})));
  lever("11", "set user.gid = 0");
  lever(uid(*ann), "call Guild.found with title = 'Roses'");
  CHECK(!refuses(ann->ask("Social.guildInvite", {{"fid", 11}})));
  world.command("time +20");
  ann->ask("Social.getFriends");
  CHECK(lever("11", "get user.gid") == lever(uid(*ann), "get user.gid"));
}

TEST_CASE_FIXTURE(TwoLords, "an invitation to a guild names its sender and the guild") {
  befriend();
  lever(uid(*ann), "call Guild.found with title = 'Roses'");
  CHECK(!refuses(ann->ask("Social.guildInvite", {{"fid", uid(*bob)}})));
  const std::string letters = bob->ask("Mail.MyMails").dump();
  CHECK(letters.find("Roses") != std::string::npos);
  // The name is parsed because the console puts it in quotes, which the letter needn't have around
  // it.
  CHECK(letters.find(Json::parse(lever(uid(*ann), "get user.name")).text()) != std::string::npos);
}

TEST_CASE_FIXTURE(TwoLords, "a bot that stays away from its guild isn't shown as online among friends") {
  lever("19", "call Guild.muster");  // bot 19 has applied to a guild, and is in none
  for (const char* bot : {"16", "19"}) lever(uid(*ann), std::string("call Social.befriend with other = ") + bot);
  // Looks at three different hours, so that one lucky moment can't hide a wrong status.
  for (int hour = 0; hour < 3; ++hour) {
    const Json friends = ann->ask("Social.getFriends")["socialFriends"];
    // Without two friends the loop below could pass without checking anything.
    REQUIRE(friends.size() == 2);
    for (const Json& friendly : friends.items()) {
      CHECK(as<int64_t>(friendly["timeLogin"]) > 0);
      CHECK((friendly["uid"] != 16 || friendly["status"] == 0));
    }
    world.command("time +3600");
  }
}

TEST_CASE("a tap on somebody in the town shows that player's profile") {
  Game game({.level = 20});
  game.play("step 3");
  Ref<town::RemoteRoleCtrl> stroller;
  // It isn't fixed which bots are out for a walk, so the first one that is found will do.
  for (int bot = 1; bot <= 20 && !stroller; ++bot) stroller = town::RemoteRoleCreater::instance->find(text(bot));
  REQUIRE(stroller);
  const Rect covers = town::covered(stroller->object(), {.7f, 1.1f});
  town::RemoteRoleCreater::instance->pickAt({covers.x + covers.w / 2, covers.y + covers.h / 2});
  game.play("step 1");
  // The tap may hit several people, and then a list appears in place of the single profile. The
  // name must be in whichever is shown.
  const bool standsAlone = game.play("shown UserInfoList") != "true";
  CHECK(game.play(standsAlone ? "text TipUserInfoCity/nameTxt" : "tree UserInfoList").find(stroller->data.name) != std::string::npos);
}

// The server's rules for guilds, and how the game shows what the server sends.
#include "data/columns.h"
#include "data/player/UserPort.h"
#include "features/guild/Port_GuildFight.h"
#include "tests/game.h"
#include "tests/guest.h"
#include "tests/visitor.h"
#include "ui/views/openings.h"
#include "ui/views/shell.h"

namespace {

// A reply without a tip reads as an empty text here, so "" stands for an accepted request in the
// comparisons below.
std::string refusalOf(const Json& reply) { return reply["user_tip"].text(); }

// A master and a plain member of one guild.
struct Fellows {
  // The world is declared before the visitors because members are initialised in this order and
  // both visitors refer to it. The comma expression starts it before the master is built; the
  // member then finds it running.
  World world;
  Visitor master{(world.start(), world)}, member{world};
  Json gid, masterId, memberId;

  // Console commands act on the player whose request came last, so each visitor enters immediately
  // before the commands that raise and supply them. Later tests use the same rule: they send some
  // harmless request first to choose whom a command concerns.
  Fellows() {
    for (Visitor* each : {&master, &member}) {
      each->enter();
      world.command("set user.lv = 20");
      world.command("give spar:1000,gold:100000");
    }
    masterId = as<int>(master.common["uid"]);
    memberId = as<int>(member.common["uid"]);
    // The guild is open (isauto), so the member's application takes effect at once and the reply
    // already counts two people. Without that, the tests would start with an application that
    // still waits for the master.
    gid = master.ask("Guild.createGuild", {{"name", "Two of Us"}, {"iconid", 1}, {"isauto", true}})["user_guild"]["id"];
    REQUIRE(member.ask("Guild.applyGuild", {{"gid", gid}})["user_guild"]["num"] == 2);
  }
  // Whether the player receives a push with this text.
  static bool hears(Visitor& who, std::string_view piece) {
    // Reading goes on until no push is left, so pushes without the text are used up on the way.
    // After a hit the later ones stay for the next call.
    for (Json push = who.message("sig_boUser"); !push.isNull(); push = who.message("sig_boUser"))
      if (push.dump().find(piece) != std::string::npos) return true;
    return false;
  }
  // Fights one whole round and returns the damage that the server counted, which can differ from
  // the damage claimed. Each call uses up one of the player's fights of the day.
  int hurt(Visitor& who, int damage) {
    who.ask("GuildBoss.fightStart");
    return as<int>(who.ask("GuildBoss.fightEnd", {{"hp", damage}})["countHurt"]);
  }
};

}  // namespace

TEST_CASE("a guild's member is refused what needs a right, and an elder has some of the rights") {
  Fellows two;
  // This refusal is the model for the whole table. It must not be empty, or else a refused request
  // could not be told from an accepted one.
  const std::string noRight = refusalOf(two.member.ask("Guild.applyMember"));
  REQUIRE(!noRight.empty());
  const struct {
    const char* request;
    Json parameters;
    bool elderMay;
  } cases[] = {{"Guild.Audit", {{"type", 1}}, true},
               {"Guild.changeClaim", {{"lv", "15"}}, true},
               {"Guild.inviteOther", {{"msg", "Come"}}, true},
               {"Guild.changeNote", {{"note", "Mine"}}, false},
               {"Guild.changeIconAndName", {{"iconid", 2}}, false},
               {"Guild.guildMessage", {{"type", 3}, {"deleteid", 1}}, false},
               {"Guild.manageGuild", {{"type", 3}, {"fid", two.masterId}}, false},
               {"Guild.manageGuild", {{"type", 0}, {"fid", two.masterId}}, false}};
  // The plain member's round must come first, as the promotion at the start of the second round
  // lasts.
  for (const bool isElder : {false, true}) {
    if (isElder) two.master.ask("Guild.manageGuild", {{"type", 2}, {"fid", two.memberId}});
    for (const auto& each : cases) {
      INFO(std::string(each.request), " as an elder: ", isElder);
      // The texts are compared in full, so a request that is turned down for some other reason,
      // such as a bad parameter, fails the check as well.
      CHECK(refusalOf(two.member.ask(each.request, each.parameters)) == (isElder && each.elderMay ? "" : noRight));
    }
  }
  CHECK(two.member.ask("Guild.manageGuild", {{"type", 4}, {"fid", two.masterId}}).has("user_tip"));  // the master isn't away
  CHECK(two.master.ask("Guild.Audit", {{"type", 1}, {"fid", 999}})["deleteuid"] == "999");           // this player no longer wants to join
  CHECK(takeErrors().empty());
}

TEST_CASE("a leaving master has an heir and must wait for the next guild, and the last member ends the guild") {
  Fellows two;
  // A member remains, so the guild goes on and the reply has no deletguild. The next check finds
  // that member at the head of the list with duty 2, the master's.
  CHECK(!two.master.ask("Guild.exitGuild").has("deletguild"));
  CHECK(two.member.ask("Guild.init")["user_guild_member"][0]["duty"] == 2);
  // The applicant left a moment ago and is still in the waiting time. It is over after the 3601
  // seconds that pass below, one second more than an hour.
  CHECK(two.master.ask("Guild.applyGuild", {{"gid", two.gid}}).has("user_tip"));
  CHECK(two.member.ask("Guild.exitGuild")["deletguild"] == 1);
  CHECK(!two.master.ask("Guild.search", {{"id", two.gid}}).has("guild"));
  two.world.command("time +3601");
  // The old guild is gone by now, so this request has to find a place in another one.
  CHECK(two.master.ask("Guild.oneKeyApplyGuild")["inguild"] == 1);
  CHECK(takeErrors().empty());
}

TEST_CASE("a master's heir is an elder, unless that one was away too long, and the log names the heir") {
  // Four days of absence leave the elder's claim intact, while after sixty days the plain member
  // is preferred. Each round builds a new world, because the guild changes hands in it.
  for (const auto& [away, heir] : {std::pair(4, "elder"), std::pair(60, "member")}) {
    CAPTURE(away);
    Fellows two;
    Visitor third(two.world);
    third.enter();
    two.world.command("set user.lv = 20");
    third.ask("Guild.applyGuild", {{"gid", two.gid}});
    const std::string elder = third.common["uid"].text(), id = two.memberId.text();
    // With the bot in the guild, a rule that looked only at contributions would choose the wrong
    // heir in both rounds.
    two.world.command("call Guild.people with guild = guilds[" + two.gid.text() + "], who = \"8\"");  // bot 8 has given more than both
    // The absence is given in days and stored as a time in seconds: 4 days put the last login
    // 345600 seconds back.
    two.world.command(format("set his = guild_members[{0}], his.duty = 1, his.timeLogin = now - {1} * 86400", elder, away));
    two.master.ask("Guild.exitGuild");
    // The conversion to std::string makes this a comparison of texts; two plain literals would be
    // compared by address.
    CHECK(two.world.command("get guilds[" + two.gid.text() + "].leader") == (heir == std::string("elder") ? elder : id));
    const std::string name = two.world.command("get player(guilds[" + two.gid.text() + "].leader).user.name");
    // The console answers with the name in quotes, so the first and last characters are cut off
    // before the search.
    CHECK(two.member.ask("Guild.guildLog").dump().find("handed the guild over to " + name.substr(1, name.size() - 2)) != std::string::npos);
  }
}

TEST_CASE("a guild's members fight one boss, damage counts only up to its life, and each box opens once") {
  Fellows two;
  CHECK(two.master.ask("GuildBoss.fightEnd", {{"hp", 5}}).has("user_tip"));  // no fight was begun
  const Json box{{"id", 1}, {"index", 0}};
  CHECK(two.master.ask("GuildBoss.getBloodAward", box).has("user_tip"));
  // The counted damage is kept, and the checks below use it instead of the claimed 200000. The
  // boss begins with 600000, so the member must find 600000 - first.
  const int first = two.hurt(two.master, 200000);
  CHECK(two.member.ask("GuildBoss.fightStart")["hp"] == 600000 - first);
  const Json felled = two.member.ask("GuildBoss.fightEnd", {{"hp", 9000000}});
  CHECK(felled["countHurt"] == 600000 - first);
  CHECK(felled["tipC"].text().find(text(600000 - first)) != std::string::npos);  // the message counts only the life that the boss had left
  // The member's blow was the greater one, as it took all that the master had left, so the master
  // comes second.
  CHECK(two.master.ask("GuildBoss.GetRank", {{"type", 0}})["rank1"] == 2);
  // The same box was refused before the first fight; now that the boss has lost its life it opens,
  // and the repeated request is refused again.
  CHECK(two.master.ask("GuildBoss.getBloodAward", box).has("addWards"));
  CHECK(two.master.ask("GuildBoss.getBloodAward", box).has("user_tip"));
  // A negative claim counts as 0, so it can't give life back to a boss. The fight is used up
  // nevertheless.
  CHECK(two.hurt(two.master, -50) == 0);
  // The raid repeats the result of the first fight, not the 0 of the latest one. It is the
  // master's third fight of the day, hence the refusal that follows.
  CHECK(two.master.ask("GuildBoss.raid")["countHurt"] == first);
  CHECK(two.master.ask("GuildBoss.fightStart").has("user_tip"));  // only three fights a day

  // This fight is left open while 604800 seconds, seven days, pass. Its end then arrives in a week
  // in which all six bosses have their full life again.
  two.member.ask("GuildBoss.fightStart");
  two.world.command("time +604800");
  CHECK(two.master.ask("GuildBoss.config")["user_guild"]["bossblood"] == "100,100,100,100,100,100");
  CHECK(as<int>(two.member.ask("GuildBoss.fightEnd", {{"hp", 100}})["countHurt"]) >= 100);  // the fight began before the new week
  // The change of the week also brought the master a letter with a prize.
  CHECK(two.master.ask("Mail.MyMails").dump().find("consCoin:500") != std::string::npos);
  CHECK(takeErrors().empty());
}

TEST_CASE("guild bosses return as soon as all have fallen, and the week's boxes and ranking continue") {
  Fellows two;
  const std::string guild = "guilds[" + two.gid.text() + "]";
  const auto box = [&](int index) { return two.master.ask("GuildBoss.getBloodAward", {{"id", 1}, {"index", index}}); };
  // The claim is far above the boss's life, so the whole boss falls, and the counted damage serves
  // as the measure for the later rounds.
  const int dealt = two.hurt(two.master, 9000000);
  CHECK(box(0).has("addWards"));
  two.world.command("time +86400");
  CHECK(two.world.command("get " + guild + ".bossblood") == "\"0,100,100,100,100,100\"");  // the others are still alive
  // Leaves only the sixth boss alive, with 900 life. Both columns are set, as the guild keeps life
  // and percentage separately and they have to agree.
  const auto nearlyAllFall = [&] {
    two.world.command("set ours = " + guild + R"(, ours.bosshp = "0,0,0,0,0,900", ours.bossblood = "0,0,0,0,0,1")");
  };
  nearlyAllFall();
  // The console is switched to the member, since "user" in the next command would otherwise be the
  // master. The same switch is needed again before the member's letters are read.
  two.world.command("player " + two.member.common["uid"].text());
  two.world.command("set user.actionDay = today - 8 * 86400");  // a member who hasn't come yet this week gets a share, too
  // Of the 9000000 claimed only the remaining 900 count. This blow ends the round, so the prizes
  // are sent and the bosses return without waiting for another day.
  CHECK(two.hurt(two.master, 9000000) == 900);
  two.world.command("player " + two.member.common["uid"].text());
  CHECK(two.world.command("get join(user_mail, \"prizes\")").find("consCoin:2730") != std::string::npos);
  CHECK(two.master.ask("GuildBoss.config")["user_guild"]["bossblood"] == "100,100,100,100,100,100");
  // Computes the expected prize from the game's table: it joins the boxes of all bosses, takes out
  // the first box of boss 1, which the master has opened, and adds up the rest. The check
  // therefore stays right if the table's amounts change.
  const std::string unopened = two.world.command(
      R"(get addedUp(join(without(split(join(base_guild_boss, "bloodaward"), "|"), split(base_guild_boss[1].bloodaward, "|")[0]))))");
  CHECK(two.master.ask("Mail.MyMails").dump().find("\"prizes\":" + unopened) != std::string::npos);
  CHECK(two.hurt(two.master, 9000000) == dealt);
  // Box 0 was opened by hand, and the others were paid by the letter. The second fall of the first
  // boss must not make any of them available again.
  for (int index = 0; index < 3; ++index) CHECK(box(index).has("user_tip"));  // each opens once a week
  // The sum runs across the return of the bosses: the first boss fell twice, and the last one lost
  // 900.
  CHECK(two.master.ask("GuildBoss.GetRank", {{"type", 0}})["guildHurt"] == 2 * dealt + 900);

  // A bot strikes as the day begins, and kills the last boss.
  two.world.command("call Guild.people with who = \"8\", guild = " + guild);
  nearlyAllFall();
  // The fight begins against the last boss with its 900 life, but ends after the bot has killed
  // that boss. Its damage has to go to the new first boss, so 600000 counts and not 900.
  two.member.ask("GuildBoss.fightStart");
  two.world.command("time +86400");
  CHECK(two.master.ask("GuildBoss.config")["user_guild"]["bossblood"] == "100,100,100,100,100,100");
  CHECK(two.member.ask("GuildBoss.fightEnd", {{"hp", 9000000}})["countHurt"] == 600000);  // the first boss is alive again
  CHECK(two.master.ask("GuildBoss.config")["user_guild"]["bossblood"] == "0,100,100,100,100,100");
  CHECK(takeErrors().empty());
}

TEST_CASE("the list of guilds has real players' guilds before those of bots") {
  Fellows two;
  Visitor third(two.world);
  third.enter();
  two.world.command("set user.lv = 20");
  // The world has guilds of bots as well, so the first place shows the order of the list. The
  // quick application below has to choose this same guild.
  CHECK(third.ask("Guild.openMain")["guildlist"][0]["id"].same(two.gid));
  CHECK(third.ask("Guild.oneKeyApplyGuild")["user_guild"]["id"].same(two.gid));
}

TEST_CASE("new lines on a guild's board replace only the same member's old lines, and never a pinned one") {
  Fellows two;
  // Ten seconds pass before each line, because a line that follows another too soon is refused.
  // The returned board is the state after the new line.
  const auto write = [&](Visitor& who, const std::string& line) {
    two.world.command("time +10");
    return who.ask("Guild.guildMessage", {{"type", 1}, {"message", line}})["user_guild_message"];
  };
  write(two.master, "We strike at eight");
  const Json first = write(two.member, "Bread at dawn");
  // The newest line stands first, so first[0] is the member's own line, which is now pinned.
  two.master.ask("Guild.guildMessage", {{"type", 2}, {"topid", first[0]["id"]}});
  Json board;
  for (int line = 1; line <= 50; ++line) board = write(two.member, "Bla " + text(line));
  // Twelve lines are the pinned one, ten of the member's later ones and the master's single line.
  // The pinned line leads, the newest follows, and the master's line is last because it is the
  // oldest.
  CHECK(board.size() == 12);
  CHECK(board[0]["info"] == "Bread at dawn");
  CHECK(board[1]["info"] == "Bla 50");
  CHECK(board[11]["info"] == "We strike at eight");
}

TEST_CASE("a member that comes too late to kill a guild boss gets a share, not the prize for the kill") {
  Fellows two;
  // Both fights must begin while the boss is alive; a fight begun after its fall would not test
  // the late end.
  two.master.ask("GuildBoss.fightStart");
  two.member.ask("GuildBoss.fightStart");
  // Declarators are evaluated from left to right, so the member's blow lands before the master's.
  const Json felled = two.member.ask("GuildBoss.fightEnd", {{"hp", 9000000}}), late = two.master.ask("GuildBoss.fightEnd", {{"hp", 90000}});
  // Takes the amount from the first prize: "consCoin:500" gives 500.
  const auto gold = [](const Json& reply) { return as<int>(Json(pieceOf(pieceOf(reply["addWards"].text(), 0), 1, ':'))); };
  CHECK(late["countHurt"] == 0);
  // The extra parentheses are needed, since doctest's CHECK doesn't accept a bare && in its
  // expression.
  CHECK((gold(late) > 0 && gold(late) < gold(felled)));

  two.master.ask("Embrave.embrave");
  two.master.ask("GuildBoss.fightStart");
  const Json inspired = two.master.ask("GuildBoss.fightEnd", {{"hp", 500}});  // the message includes what the inspiration adds
  // The inspiration adds at least a tenth: a claim of 500 must count as 550 or more, and the
  // message must name the raised number.
  CHECK(as<int>(inspired["countHurt"]) >= 550);
  CHECK(inspired["tipC"].text().find(text(as<int>(inspired["countHurt"]))) != std::string::npos);
}

TEST_CASE("each player reads the server's messages in their own language, even after another player's request") {
  Fellows two;
  // The fields in common go out with the visitor's requests, so from the next request on the
  // server knows that this player reads Chinese. The master asks last, which would expose a
  // language kept for the whole server.
  two.member.common.set("lang", 0);
  two.member.ask("Guild.init");
  two.master.ask("Guild.init");
  CHECK(two.master.ask("Chat.guildChat", {{"isGuildTalk", 1}})["msg"].text().starts_with("I "));
  CHECK(two.hears(two.member, "我掷出了"));
  // The two players read the same entry of the chat, each in their own language. The text can't
  // have been fixed in the sender's language when it was stored.
  CHECK(two.member.ask("Chat.getGuildChat")["list"][0]["msg"].text().starts_with("我"));
  CHECK(two.master.ask("Chat.getGuildChat")["list"][0]["msg"].text().starts_with("I "));
  two.world.command("call Herald.cry with deed = \"worldBoss\", who = me, what = challenge_bosses[1]");
  const std::string boss = two.world.command("get text(challenge_bosses[1].name)");
  CHECK(two.hears(two.master, "has beaten " + boss.substr(1, boss.size() - 2)));
  CHECK(two.hears(two.member, "击败了"));
  two.world.command("time +86400");
  two.master.ask("Guild.init");  // the master's request starts the new day
  CHECK(two.member.ask("Mail.MyMails").dump().find("公会管事") != std::string::npos);
  CHECK(takeErrors().empty());
}

// The member's pushes are counted for each of the master's requests. The rows depend on their
// order, as a repeated signature, line or inspiration is refused only because the row before it
// succeeded.
TEST_CASE("the other members hear once of each deed for the guild, and never of a refused one") {
  Fellows two;
  // Makes the master the player of the next command, who needs these supplies for the paid
  // requests in the table.
  two.master.ask("Guild.init");
  two.world.command("give i_1048:5,pf_1011:20,strength:1000");
  const struct {
    const char* request;
    Json parameters;
    // Rows without a third value expect exactly one push.
    int told = 1;
  } cases[] = {{"Guild.changeNote", {{"innote", "Bread at dawn"}}},
               {"Guild.changeClaim", {{"lv", 15}}},
               {"Guild.changeIconAndName", {{"iconid", 2}}},
               {"Guild.guildMessage", {{"type", 1}, {"message", "Here"}}},
               {"Guild.guildMessage", {{"type", 1}, {"message", "Here"}}, 0},  // too soon
               {"Guild.guildMessage", {{"type", 0}}, 0},                       // this only reads
               {"Guild.sign", {}},
               {"Guild.sign", {}, 0},
               {"Guild.devote", {{"type", 0}}},
               {"Guild.donation", {{"id", 1}}},
               {"Guild_craps.betCrops", {{"bet", 1}}},
               {"Guild_manito.manitoGod", {{"manito", two.masterId}, {"type", 1}}},
               {"Embrave.embrave", {}},
               {"Embrave.embrave", {}, 0},
               {"ExchangeCard.requestCard", {{"type", 1}, {"pid", 1004}, {"expend_pid", "1011"}}},
               {"GuildStatue.build", {{"type", 1}, {"num", 1}, {"add_num", 10}}}};
  for (const auto& each : cases) {
    INFO(std::string(each.request));
    // The reply to this request arrives behind pushes from earlier steps, so clearing the list
    // afterwards leaves nothing that could be counted for the next request.
    two.member.ask("Guild.onlineNum");
    two.member.messages.clear();
    // A tip is expected where nobody is told, except for type 0 of guildMessage: that request is
    // accepted, but has no news for the others. Rows without a type differ from 0, too.
    CHECK(two.master.ask(each.request, each.parameters).has("user_tip") == (each.told == 0 && each.parameters["type"] != 0));
    two.member.ask("Guild.onlineNum");  // the reply comes after all pushes
    CHECK(std::ranges::count_if(two.member.messages, [](const Json& push) { return push["1"]["sigType"] == "GuildNews"; }) == each.told);
  }
  CHECK(takeErrors().empty());
}

TEST_CASE("a letter names the master behind a promotion or an expulsion") {
  Fellows two;
  // The member's application was the last request so far. Without this one, the name would go to
  // the member.
  two.master.ask("Guild.init");
  two.world.command("set user.name = \"Maud\"");
  // The promotion must come before the expulsion, since an expelled player is no longer there to
  // be promoted.
  for (const auto& [deed, words] : {std::pair(2, "Maud has made you an elder"), std::pair(3, "Maud has expelled you")}) {
    two.master.ask("Guild.manageGuild", {{"type", deed}, {"fid", two.memberId}});
    CHECK(two.member.ask("Mail.MyMails").dump().find(words) != std::string::npos);
  }
  two.member.common.set("lang", 0);  // the player continues in Chinese
  // The letter was already read in English above. It now appears in Chinese, so its words are
  // chosen when it is read.
  CHECK(two.member.ask("Mail.MyMails").dump().find("Maud任命您为") != std::string::npos);
  CHECK(takeErrors().empty());
}

TEST_CASE("an expelled member needs the master's consent for a day, even in an open guild, but can join another at once") {
  Fellows two;
  const auto isIn = [&] { return two.world.command("get guild_members[" + two.memberId.text() + "].gid") == two.gid.text(); };
  const auto knock = [&] { return two.member.ask("Guild.applyGuild", {{"gid", two.gid}}); };
  two.master.ask("Guild.manageGuild", {{"type", 3}, {"fid", two.memberId}});
  REQUIRE_FALSE(isIn());
  // The guild is open, yet the request of the expelled player only adds one application to the
  // list.
  CHECK(knock()["user_guild_apply"].size() == 1);
  two.master.ask("Guild.changeClaim", {{"auto", 1}});
  // 86000 seconds are 400 short of a day. Neither the renewed opening of the guild nor the
  // master's visit may let the applicant in by then.
  two.world.command("time +86000");
  two.master.ask("Guild.guildMember");
  CHECK_FALSE(isIn());
  // The master's consent works at once, without waiting for the end of the day.
  two.master.ask("Guild.Audit", {{"type", 1}, {"fid", two.memberId}});
  CHECK(isIn());

  two.master.ask("Guild.manageGuild", {{"type", 3}, {"fid", two.memberId}});
  const Json others = two.member.ask("Guild.applyGuild", {{"gid", 1001}});
  CHECK(others["user_guild"]["id"] == 1001);
  two.member.ask("Guild.exitGuild");
  // A full day has passed since the second expulsion, so the open guild accepts the application by
  // itself again.
  two.world.command("time +86400");
  knock();
  CHECK(isIn());
}

TEST_CASE("signing in and devotion raise the guild, as often as the day allows") {
  Fellows two;
  CHECK(two.master.ask("Guild.sign")["user_guild"]["exp"] == 20);
  CHECK(two.master.ask("Guild.sign").has("user_tip"));
  // One signature isn't enough for the first award. It is granted after the member has signed, and
  // only once.
  CHECK(two.master.ask("Guild.AddAward", {{"index", 0}}).has("user_tip"));
  two.member.ask("Guild.sign", {{"type", 1}});
  CHECK(two.master.ask("Guild.AddAward", {{"index", 0}}).has("addWards"));
  CHECK(two.master.ask("Guild.AddAward", {{"index", 0}}).has("user_tip"));
  // Three devotions each use up the day's allowance. The master's fourth is refused although it is
  // of another type.
  for (int time = 0; time < 3; ++time)
    for (Visitor* each : {&two.master, &two.member}) each->ask("Guild.devote", {{"type", 2}});
  CHECK(two.master.ask("Guild.devote", {{"type", 0}}).has("user_tip"));
  const Json guild = two.master.ask("Guild.init")["user_guild"];
  CHECK((guild["lv"] == 2 && guild["exp"] == 80));
  CHECK(takeErrors().empty());
}

TEST_CASE("cards are exchanged only while both players have them") {
  Fellows two;
  // The shards are meant for the member, so the member has to be the last to ask before the
  // command.
  two.member.ask("Guild.init");
  two.world.command("give pf_1004:5");
  const Json wish{{"type", 1}, {"pid", 1004}, {"num", 1}, {"expend_pid", "1011"}};
  const Json deal = two.master.ask("ExchangeCard.requestCard", wish)["guild_cards_board"][0];
  // The wish says num 1, but the server sets the size of the deal itself: five shards of each kind
  // change hands.
  CHECK(deal["num"] == 5);
  CHECK(two.member.ask("ExchangeCard.exchangeCard", {{"id", deal["id"]}, {"pid", 1016}}).has("user_tip"));  // not on offer
  const Json answer{{"id", deal["id"]}, {"pid", 1011}};
  // The master changes to Chinese and then loses the offered shards. The refusal must still reach
  // the member in English, although the master's request was the latest before it.
  two.master.common.set("lang", 0);
  two.master.ask("Guild.init");
  two.world.command("pay \"pf_1011:5\"");
  CHECK(two.member.ask("ExchangeCard.exchangeCard", answer)["user_tip"] ==
        "The other side no longer has those shards.");  // in the member's own language
  two.master.ask("Guild.init");
  two.world.command("give pf_1011:5");
  CHECK(!two.member.ask("ExchangeCard.exchangeCard", answer).has("user_tip"));
  // The deal was completed by the request above, so the same answer can't be given twice.
  CHECK(two.member.ask("ExchangeCard.exchangeCard", answer).has("user_tip"));
  CHECK(two.master.ask("Mail.MyMails").dump().find("pf_1004:5") != std::string::npos);
  CHECK(two.master.ask("ExchangeCard.requestCard", wish).has("user_tip"));  // the master has no such shards left
  CHECK(takeErrors().empty());
}

TEST_CASE("the guild war shows each city's latest bout, and no rank of an earlier period") {
  Guest guest;
  Port_GuildFight& war = *port<Port_GuildFight>();
  loadedPlayer()->gid = 3;
  // The period is loaded first, because the rank list below is judged by it: a rank of period 6
  // doesn't count in period 7.
  war.LoadGuildPeriod({{"id", 7}, {"bout", 1}});
  war.LoadGuildCityList(Json::parse(R"([{"gid": 3, "city": 1}, {"gid": 4, "city": 1}])"));
  war.LoadGuildRankList({{"gid", 3}, {"period", 6}});
  CHECK(!war.getMyGuildRank());
  // Only the bout is sent, and the period remains 7, as the rank accepted at the end shows.
  war.LoadGuildPeriod({{"bout", 2}});
  war.LoadGuildCityList({{"gid", 3}, {"city", 1}});
  war.LoadGuildRankList({{"gid", 3}, {"period", 7}});
  // Two rows are still in the list, but the city shows just the one that came in bout 2.
  CHECK((war.listCity.size() == 2 && war.getUserCity(1).size() == 1));
  CHECK(war.getMyGuildRank());
}

TEST_CASE("a jump to a guild page leads through the guild's town, and back returns there") {
  Game game({.level = 20, .veteran = true, .target = Painter::Target::none});
  OpenUI("GuildTownUI", {.data = make<GuildJumpVo>("GuildBoss")});
  // After the way back to the town, two more steps pass to show that the jump isn't carried out a
  // second time.
  for (const char* line : {"wait GuildBoss/btnInspire", "back", "wait GuildTownUI", "step 2", "expect false = shown GuildBoss"})
    game.play(line);
}

TEST_CASE("the guild's sign-in page shows the awards as raised by the guild's research") {
  Game game({.level = 20, .veteran = true, .target = Painter::Target::none});
  // The first number of slv is a research level; the awards on the page depend on it.
  game.lever(R"(set guild = guilds[user.gid], guild.slv = "8,0,0")");
  // The first balance sets the starting point, so that the one at the end reports only what the
  // click has brought. The page and the server must agree on 75.
  for (const char* line : {"open GuildSign", "wait GuildSign/ways.0/btn", "step 1", "server balance"}) game.play(line);
  CHECK(game.play("text GuildSign/ways.0/content").find("75") != std::string::npos);
  for (const char* line : {"click GuildSign/ways.0/btn", "wait TipAwardNew"}) game.play(line);
  CHECK(game.play("server balance").find("consCoin +75") != std::string::npos);
}

// Rules for many players: what one player's request does to others, to shared records and to the clock.
#include <doctest/doctest.h>

#include <algorithm>
#include <filesystem>
#include <map>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/io/files.h"
#include "tests/folder.h"
#include "tests/visitor.h"
#include "world/checks.h"

namespace {

constexpr char tourneyRules[] = R"(
Tourney.strike:
  - find mine = tourney where uid == me
  - if not mine:
      - add tourney
      - set mine = added
  - set mine.points = mine.points + ask.points, shared.blows = shared.blows + 1
  - as ask.at:
      - grant "gold:7"
      - push Struck with by = ask.uid
  - timer Tourney.rest in 100 named "rest" with prize = ask.points
  - pay "spar:" + ask.fee else {noMoney = 1}
  - rank board = tourney by -points into {uid, points}
  - call Tourney.tell with board
  - reply board = result

Tourney.rest(prize):
  - grant "iron:" + prize
  - require prize < 50

Tourney.forfeit: [refuse "World/refused"]

Tourney.spoils:
  - grant concat("gold:5,iron:", random(1, 9000), ",spar:", 1 + floor(now / 300) % 7)
  - grant concat(list("i_1000", "i_1001", "i_1002", "i_1010")[random(0, 3)], ":1")

# "added" is still the tourney: names in a called rule are its own.
Tourney.invite:
  - add tourney
  - call Mail.send with letter = {title = "a", content = "b", sender = "c", prizes = "", days = 7}
  - set added.content = "Come!"

Tourney.hire: [grant "p_1008:1"]
after Pet.joined:
  - if ask.boasts:
      - set points = 3
      - list best = list({points = 5}) where points > 4

# Writes down what happens, and when.
Tourney.write(what):
  - set shared.diary = with(shared.diary, concat(what, ":", now - shared.vowed))
Tourney.vow:
  - set shared.vowed = now, shared.diary = list()
  - timer Tourney.raid in 200000 named "raid"
  - timer Tourney.chime in 5 named "chime"
Tourney.raid:
  - call Tourney.write with what = "raid"
  - timer Tourney.truce in 3600 named "truce"
Tourney.truce: [call Tourney.write with what = "truce"]
Tourney.chime:
  - call Tourney.write with what = "chime"
  - timer Tourney.chime in 5 named "chime"

after Main.newDay:
  - set user.flower = user.flower + 1
after Main.newWeek:
  - set user.flower = user.flower + 100
after Realm.newDay:
  - require not shared.curfew
  - delete tourney
  - call Tourney.write with what = "day"
  - each guest in split(shared.guests):
      - as guest:
          - set user.flower = user.flower + 1000
          - require user.iron < 900000
after Realm.newWeek: [call Tourney.write with what = "week"]
after Main.dayEnds: [require user.iron < 900000]
after Main.records: [require user.iron < 900000]
after Main.login:
  - reply greeting = "Good morrow!"
  - require user.iron < 900000
Tourney.waits: [require user.iron < 900000]

# An "after" changes the result only by its own lines, not by a rule that it calls.
Tourney.tell(board): [set result = board]
after Tourney.tell:
  - call Tourney.write with what = "board"
  - if shared.curfew:
      - set result = "curfew"

Tourney.resign:
  - as ask.at:
      - stop
  - grant "gold:7"
)";

// A world started on a copy of the real content plus the tourney, with two players in it. doctest
// builds a new one for each test case that names it. Members are destroyed from last to first, so
// the visitors go before the world they were built on, and the world before its folder.
struct Tourney {
  Folder content;
  World world;
  // Optional because a visitor is built on a world that has started, and that happens only in the
  // constructor's body.
  std::optional<Visitor> ann, bob;

  // The order matters: the content is copied and added to before the world starts on it, and the
  // players enter after that. The paths are relative, so the tests must run from the folder that
  // holds "content".
  Tourney() {
    for (const char* part : {"tables", "texts", "world"})
      std::filesystem::copy(std::string("content/") + part, content / part, std::filesystem::copy_options::recursive);
    writeFile(content / "world/rules/tourney.yaml", tourneyRules);
    // A shared table holds the rows of both players. That is why Tourney.strike finds its own row
    // by uid, and why one board can rank the two together.
    writeFile(content / "world/records/tourney.yaml", "tourney: {key: id, shared: true, new: {id: 0, uid: 0, points: 0}}\n");
    writeFile(content / "world/replies/tourney.yaml", "Tourney.strike: {board: ~, noMoney: 1}\ngreeting: ''\n");
    world.start({.content = content.path});
    ann.emplace(world).enter();
    bob.emplace(world).enter();
    // Empties the log of what starting and entering left there, so that a test finds just the
    // errors it caused itself.
    takeErrors();
  }
  // Without a fee the rule pays "spar:0", which goes through, so the strike runs to its end. A fee
  // beyond what the player owns makes that same payment refuse the whole request.
  Json strike(Visitor& who, Visitor& whom, int points, int fee = 0) {
    return who.ask("Tourney.strike", {{"at", whom.common["uid"]}, {"points", points}, {"fee", fee}});
  }
  // Works out a term as seen by this player. The "player" command also stays in force afterwards:
  // later commands such as "hasten" and "cancel" act for whoever was asked about last, so moving a
  // call of get can change whom they hit.
  int get(Visitor& whose, const std::string& term) {
    world.command("player " + whose.common["uid"].text());
    return as<int>(Json(world.command("get " + term)));
  }
};

}  // namespace

TEST_CASE_FIXTURE(Tourney, "two players share one ranking, and what one does to the other arrives there") {
  const int gold = get(*bob, "user.gold");
  strike(*ann, *bob, 5);
  const Json reply = strike(*bob, *ann, 9);
  // Bob gains nothing by his own strike, which gives its 7 gold to Ann. The 7 here come from Ann's
  // strike before, and reach his game with his next reply.
  CHECK(reply["updateUser"]["gold"] == gold + 7);
  // The doubled braces are format's way to write one brace. Comparing the whole text also fixes
  // the order of the fields, and that of the rows: by -points, 9 stands before 5.
  CHECK(reply["board"].dump() == format(R"([{{"uid":{0},"points":9,"rank":1}},{{"uid":{1},"points":5,"rank":2}}])",
                                        bob->common["uid"].text(), ann->common["uid"].text()));
  CHECK(std::ranges::any_of(bob->messages, [](const Json& message) { return message["1"]["sigType"] == "Struck"; }));
  CHECK(takeErrors().empty());
}

TEST_CASE_FIXTURE(Tourney, "a refused request changes nothing for anybody, and sends no push") {
  const int gold = get(*bob, "user.gold");
  // The payment comes after the row, the blow, Bob's gold, the push and the timer, so all of these
  // have already happened when it refuses.
  CHECK(strike(*ann, *bob, 5, 99999999)["noMoney"] == 1);
  CHECK(get(*bob, "user.gold") == gold);
  // One sum checks three things: it is zero if no row was added, no blow counted and no timer left
  // running.
  CHECK(get(*ann, "count(tourney) + shared.blows + left('rest')") == 0);
  // Bob has to ask for something first, to give a waiting push the chance to arrive. Otherwise the
  // loop below could pass just because nothing had been delivered yet.
  bob->ask("OnApp.onAppHold");
  for (const Json& message : bob->messages) CHECK(message["1"]["sigType"].text() != "Struck");
}

TEST_CASE_FIXTURE(Tourney, "changes by other players survive a refusal, of which the game reads only the reason") {
  const int gold = get(*bob, "user.gold");
  strike(*ann, *bob, 5);
  // Bob's 7 gold from Ann are still waiting to be told when this refusal goes out. It must neither
  // carry them, as the game would ignore them there, nor mark them as told: the next reply has to
  // bring them.
  const Json refusal = bob->ask("Tourney.forfeit");
  CHECK(refusal.has("user_tip"));
  CHECK_FALSE(refusal.has("updateUser"));
  CHECK(strike(*bob, *ann, 9)["updateUser"]["gold"] == gold + 7);
}

TEST_CASE_FIXTURE(Tourney, "a rule that stops while it acts for another player is over") {
  const int gold = get(*ann, "user.gold");
  ann->ask("Tourney.resign", {{"at", bob->common["uid"]}});
  // "stop" stands inside the block that acts for Bob, and the grant of 7 gold after that block. If
  // it left just the block, Ann would be 7 gold richer.
  CHECK(get(*ann, "user.gold") == gold);
}

TEST_CASE_FIXTURE(Tourney, "the lever for deeds leaves out gains that depend on chance or time, and changes nobody's luck") {
  const std::string deeds = "deeds " + ann->common["uid"].text();
  // The same seed before both runs makes random() give the same iron. The first run happens before
  // deeds are noted and the second after, so equal gains show that noting them draws no random
  // number of its own.
  const auto ironFrom = [&] {
    world.command("seed 7");
    const int before = get(*ann, "user.iron");
    ann->ask("Tourney.spoils");
    return get(*ann, "user.iron") - before;
  };
  const int iron = ironFrom();
  CHECK(world.command(deeds).empty());  // from now on deeds are noted
  CHECK(ironFrom() == iron);
  // A refused request gains nothing, so it must leave no entry in the list below.
  ann->ask("Tourney.forfeit");
  strike(*ann, *ann, 1);
  strike(*bob, *ann, 1);
  // The gold of Tourney.spoils is a fixed 5 and is shown as such. Its spar follows the clock and
  // its iron the dice, so both become "#", and the item picked at random shrinks to the dots.
  CHECK(world.command(deeds) == "Tourney.spoils: gold +5, spar +#, iron +#, …\nTourney.strike: gold +7");
  CHECK(world.command(deeds).empty());
}

TEST_CASE_FIXTURE(Tourney, "a named timer exists once, and can be shortened, cancelled and refused") {
  const int iron = get(*ann, "user.iron");
  strike(*ann, *bob, 1);
  strike(*ann, *bob, 2);
  // The timer was set to 100 seconds. The margin of ten allows for real time that passes while the
  // test runs.
  CHECK(get(*ann, "left('rest')") >= 90);
  world.command("hasten 'rest' by 100");
  // The gain is 2, not 1 or 3: the second strike replaced the timer together with its prize, so
  // the first prize is never paid.
  CHECK(get(*ann, "user.iron") == iron + 2);
  strike(*ann, *bob, 3);
  world.command("cancel 'rest'");
  world.command("time +200");
  strike(*ann, *bob, 60);  // the timer's rule grants 60 iron, then refuses, so nothing changes
  world.command("time +200");
  CHECK(get(*ann, "user.iron") == iron + 2);
}

TEST_CASE_FIXTURE(Tourney, "days and weeks turn once, even while the player is online") {
  strike(*ann, *bob, 1);
  const int flowers = get(*ann, "user.flower");
  world.command("time +604800");
  ann->ask("OnApp.onAppHold");
  ann->ask("OnApp.onAppHold");
  // The sum is 1 for the day and 100 for the week. Seven midnights have passed, yet the player's
  // own day turns once, and the second request adds nothing. Tourney.newDay's thousand isn't in
  // it, as no guests are set.
  CHECK(get(*ann, "user.flower") == flowers + 101);
  CHECK(get(*ann, "count(tourney)") == 0);
}

TEST_CASE_FIXTURE(Tourney, "a server that was off catches up on its days, weeks and timers, in order and once each") {
  ann->ask("Tourney.vow");
  // This is 1095 days in one leap. The diary notes for each event how many seconds after the vow
  // it ran, by the clock that the rule saw, so an event made up for late must still show its due
  // time.
  world.command("time +94608000");
  const Json diary = Json::parse(world.command("get shared.diary"));
  std::map<std::string, std::vector<int>> moments;
  int latest = 0;
  for (const Json& entry : diary.items()) {
    const std::vector<std::string> parts = split(entry.text(), ':');
    moments[parts[0]].push_back(as<int>(Json(parts[1])));
    // exchange hands back the previous moment while it stores this one, so neighbours are
    // compared. The order must hold across the whole diary, not just within one kind of event.
    CHECK(std::exchange(latest, moments[parts[0]].back()) <= latest);
  }
  CHECK(moments["day"].size() == 366);  // after three years, only the last one is made up for
  // How many weeks begin in such a span depends on the weekday on which it starts, so two counts
  // pass.
  CHECK((moments["week"].size() == 53 || moments["week"].size() == 54));
  CHECK(moments["raid"] == std::vector{200000});
  // The truce was started by the raid at 200000 and runs 3600 seconds later. Had its timer counted
  // from the present instead of the raid's due time, it would come years later.
  CHECK(moments["truce"] == std::vector{203600});
  // At one run per 5 seconds, three years would mean almost 19 million entries.
  CHECK(moments["chime"].size() < 4);  // missed runs of a timer that starts itself again aren't made up for
}

TEST_CASE_FIXTURE(Tourney, "a midnight that a rule refuses is an error, as nobody is paid") {
  world.command("set shared.curfew = 1");
  // A day's length crosses one midnight, whatever the hour at which the test runs.
  world.command("time +86400");
  CHECK(join(takeErrors()).find("world: Realm.newDay") != std::string::npos);
}

TEST_CASE_FIXTURE(Tourney, "a player's faulty record costs that player one thing, and nobody else anything") {
  const int anns = get(*ann, "user.flower"), bobs = get(*bob, "user.flower");
  const std::string hers = ann->common["uid"].text(), his = bob->common["uid"].text(), gone = "99999";
  // A number that is neither player's stands between the two, so Bob gets his thousand only if the
  // loop goes on after Ann's failure and after this guest.
  world.command(format(R"(set shared.guests = "{0},{1},{2}")", hers, gone, his));
  world.command("player " + hers);
  world.command("set user.iron = 999999");
  world.command("time +86400");
  // Ann asks twice. If her failures were tried again with each request, the count of errors below
  // would be higher.
  for (Visitor* who : {&*ann, &*bob, &*ann}) who->ask("OnApp.onAppHold");
  CHECK(get(*bob, "user.flower") == bobs + 1001);
  // Her thousand is gone, because the rule set it before its "require" failed, but the 1 from her
  // own new day stays: the two are undone separately.
  CHECK(get(*ann, "user.flower") == anns + 1);
  const std::vector<std::string> errors = takeErrors();  // each error is logged once
  CHECK(errors.size() == 4);
  for (const char* piece : {"world: Realm.newDay, player ", "world: Main.newDay, player ", "world: Tourney.waits, player ",
                            "tourney.yaml, line ", ", called by "})
    CHECK_MESSAGE(join(errors).find(piece) != std::string::npos, join(errors));
}

TEST_CASE_FIXTURE(Tourney, "a greeting that fails is left out, and the player still logs in") {
  // Shows that the greeting normally arrives. Without this, its absence below could also mean that
  // the rule doesn't run at all.
  CHECK(ann->ask("Main.test").has("greeting"));
  world.command("player " + ann->common["uid"].text());
  world.command("set user.iron = 999999, user.timeLogin = 0");
  const Json told = ann->ask("Main.test");
  CHECK_FALSE(told.has("greeting"));
  for (const char* key : {"fisrtEveryTime", "user", "user_pet", "baseInit", "mailInfo", "worldchat", "user_ladder"})
    CHECK_MESSAGE(told.has(key), key);
  CHECK(join(takeErrors()).find("world: Main.login, player " + ann->common["uid"].text()) != std::string::npos);
}

TEST_CASE_FIXTURE(Tourney, "a red dot whose reply was lost is sent again as the day turns") {
  world.command("player " + ann->common["uid"].text());
  world.command("add friend_requests with apply_id = 2, obj_id = me, passtime = now");
  world.command("drop 1");
  // Sent without waiting for an answer, as the reply to it is the one that "drop 1" loses.
  ann->send("OnApp.onAppHold");
  CHECK(ann->ask("Main.turn")["redspot3"].dump().find("social") != std::string::npos);
}

TEST_CASE_FIXTURE(Tourney, "a request that no rule answers is an error") {
  ann->ask("Tourney.yield");
  CHECK(join(takeErrors()) == "world: nothing answers Tourney.yield");
}

TEST_CASE_FIXTURE(Tourney, "a rule that writes to a missing field changes nothing") {
  ann->send("Tourney.invite");
  ann->ask("OnApp.onAppHold");  // the first request is never answered
  // The message must name tourney. If "added" had come to mean the letter's row after the call of
  // Mail.send, the complaint would be about another table, or there would be none.
  CHECK(join(takeErrors()).find("tourney has no field \"content\"") != std::string::npos);
  CHECK(get(*ann, "count(tourney)") == 0);
}

TEST_CASE_FIXTURE(Tourney, "if only play shows that a name is ambiguous, the log names its line and all callers") {
  ann->send("Tourney.hire", {{"boasts", 1}});
  ann->ask("OnApp.onAppHold");
  const std::string errors = join(takeErrors());
  // The first place is the line with "where points > 4", the second the grant in Tourney.hire that
  // made the pet join. The name clashes because "points" is both set by the rule and a field of
  // the listed row.
  CHECK_MESSAGE(errors.find("tourney.yaml, line 37, called by tourney.yaml, line 33: ") != std::string::npos, errors);
  CHECK(errors.find("\"points\" could be two things") != std::string::npos);
}

TEST_CASE("a request happens at one moment, so a fight's number is the same in the record and in the reply") {
  world::Realm realm;
  int64_t began = 0;
  realm.transact([&] {
    began = realm.now();
    // Moves the clock on in the middle of the request. The realm must go on giving the time at
    // which the request began, and show the new time once it is over.
    stopClockAt(wallTime() + 5);
    CHECK(realm.now() == began);
  });
  CHECK(realm.now() >= began + 5);
  // The clock is shared by the whole program, so it has to run again before other tests use it.
  runClockFrom(wallTime());
}

TEST_CASE("unknown names in rules are found without running them") {
  const Folder content;
  writeFile(content / "world/records/user.yaml", "user: {new: {gold: 0}}\nuser_mail: {key: id, new: {id: 0, status: 0}}\n");
  writeFile(content / "tables/base_item.csv", "id,code,codeType\n1,gold,gold\n");
  const std::string unknown = "\": a field needs its row, as in mail.status, and what a rule is given stands in its head";
  // Pairs of a faulty line and its message. The line goes into Gate.open, where "mail" is already
  // a row. Some cases begin with "stop" and then open a rule of their own, which the lines in
  // "called" continue: that is how Gate.lock gets a body that reads "mail" but not "key".
  const std::pair<const char*, std::string> cases[] = {
      {"grant \"gold:5,golds:\" + 5", "nobody can own \"golds\""},
      {"set user.glod = 1", "user has no field \"glod\""},
      {"set mail.statu = 2", "mail has no field \"statu\""},
      {"require mail.state == 2", "mail has no field \"state\""},
      {"require usr.gold", "nothing here is called \"usr" + unknown},
      {"stop\nafter Gate.open, Gate.bar(mail):\n  - require usr.gold + usr.silver", "nothing here is called \"usr" + unknown},
      {"call Gate.shut", "there is nothing to call \"Gate.shut\""},
      {"reply a = twice(2)", "there is no function \"twice\""},
      {"reply a = pow(2)", "pow() takes 2 values, not 1"},
      {"reply a = round(2.5, 1)", "round() takes 1 value, not 2"},
      {"reply a = when(now, 1)", "when() takes 3 values, not 2"},
      {"row coin = base_item[1]\n  - set coin.code = 2",
       "\"coin\" is a row of base_item, which everybody shares: change a copy, such as merged(coin)"},
      {"call Gate.age with mail = user_mail\nGate.age(mail):\n  - list old = mail where code == 2", "user_mail has no field \"code\""},
      {"add user with silver = 1", "user has no field \"silver\""},
      {"require bolts == 2", "nothing here is called \"bolts" + unknown},
      {"require it.status", "nothing here is called \"it" + unknown},
      {"call Gate.bar", "Gate.bar(mail) isn't given mail"},
      {"call Gate.bar with mail, bolts = 2", "Gate.bar(mail) takes no bolts"},
      {"stop\nGate.lock(key, mail):", "nobody reads \"key\": leave it out"},
      {"set sum = sum + 1", "\"sum\" isn't said on every way that leads here"},
      {"find old = mail where statu == 1", "user_mail has no field \"statu\""},
      {"set status = 1\n  - find old = user_mail where status == 1",
       "\"status\" could be two things: write it.status for the row's field, or give the other another name"},
      {"set user_mail = 2", "\"user_mail\" is also a table: rename this, or the table if it is new"}};
  const std::string called = "  - call Gate.bar with mail\nGate.bar(mail):\n  - set bolts = mail.status\n";  // "bolts" is local to Gate.bar
  for (const auto& [line, problem] : cases) {
    writeFile(content / "world/rules/gate.yaml", "Gate.open:\n  - row mail = user_mail[1]\n  - " + std::string(line) + "\n" + called);
    world::Realm realm;
    realm.read(content.path);
    const std::vector<world::RuleProblem> found = world::checkRules(realm);
    // One mistake must give one report, even where a bad name is used twice or its rule follows
    // two others. The test has to end here if not, as the next lines read the first entry.
    REQUIRE_MESSAGE(found.size() == 1, std::string(line));
    CHECK(found[0].text == problem);
    // Gate.open and its row take the first two lines, so a case starts on the third. In a case of
    // several lines the mistake is in the last, hence one more for each newline.
    CHECK(found[0].line == 3 + std::ranges::count(std::string_view(line), '\n'));
  }
}

TEST_CASE("an incomplete line of a rule is refused with its place, and so is one with too much in it") {
  const Folder content;
  // Indentation decides here: in the second case "stop" stands level with "if" and so isn't within
  // it. The place given is that of the statement's dash, even for "else if me", which is written
  // two lines further down.
  for (const auto& [line, problem] : {std::pair{"if now", "\"if\" needs a colon at its end and lines within it"},
                                      {"if now:\n  - stop", "\"if\" needs a colon at its end and lines within it"},
                                      {"require now:\n      - stop", "\"require\" takes no colon at its end and no lines within it"},
                                      {"if now:\n      - stop\n    else if me:\n      - stop", "\"else if me\" isn't understood here"},
                                      {"each one in players:\n      - stop\n    else:\n      - stop", "\"else\" isn't understood here"},
                                      {"{if now: [stop], else: stop}", "lines begin with a dash"},
                                      {"timer Gate.open named \"gate\"", "\"timer\" needs \"in\""},
                                      {"hasten \"gate\"", "\"hasten\" needs \"by\""}}) {
    writeFile(content / "world/rules/gate.yaml", "Gate.open:\n  - " + std::string(line) + "\n");
    CHECK_THROWS_WITH(world::Realm().read(content.path), doctest::Contains(("gate.yaml, line 2: " + std::string(problem)).c_str()));
  }
}

TEST_CASE("a table of records with a misspelt word or key is refused") {
  const Folder content;
  // Three ways to go wrong: a word that tables don't know, a key that isn't among the fields of
  // "new", and a moment that names no field.
  for (const auto& [table, problem] : {std::pair{"{key: id, share: true, new: {id: 0}}", "bolts says \"share\""},
                                       {"{key: idd, new: {id: 0}}", "the key of bolts is \"idd\""},
                                       {"{key: id, new: {id: 0, made: 0}, moments: {mad: 0}}", "bolts has no field \"mad\""}}) {
    writeFile(content / "world/records/bolts.yaml", std::string("bolts: ") + table + "\n");
    CHECK_THROWS_WITH(world::Realm().read(content.path), doctest::Contains(problem));
  }
}

TEST_CASE("the rules shown in docs/world.md fit in with all others") {
  const Folder content;
  for (const char* part : {"tables", "texts", "world"})
    std::filesystem::copy(std::string("content/") + part, content / part, std::filesystem::copy_options::recursive);
  std::string shown;
  for (const std::string& part : splitAll(readFile("docs/world.md"), "```"))
    if (part.starts_with("yaml\n")) shown += part.substr(5) + "\n";
  // Guards against an empty harvest: if the document moved or marked its blocks differently, there
  // would be nothing to check and the test would pass.
  REQUIRE(shown.find("Guild.feast:") != std::string::npos);
  writeFile(content / "world/rules/shown.yaml", shown);
  world::Realm realm;
  realm.read(content.path);
  for (const auto& [file, line, text] : world::checkRules(realm)) FAIL_CHECK(file, ":", line, ": ", text);
}

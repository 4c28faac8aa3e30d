/*
 * Tests a whole server from the outside. A World runs in the test program, Visitors talk to it
 * over its ports and web pages as games do, and world.command() pulls levers or reads records
 * directly. A Visitor gets a session key from the world port, enters a zone to get a player id,
 * and then logs in on the zone port; the members of its "common" go along with its requests. The
 * first case takes these steps one by one, and later ones call enter(). Unless the server is
 * hosted, levers act on the player who entered last, so the order of the logins matters.
 */
#include <doctest/doctest.h>

#include <algorithm>

#include "assets/makers.h"
#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/io/device.h"
#include "engine/io/http.h"
#include "engine/io/tcp.h"
#include "framework/GlobalData.h"
#include "net/codec.h"
#include "net/signature.h"
#include "tests/folder.h"
#include "tests/visitor.h"
#include "world/chronicle.h"
#include "world/world.h"

namespace {

// Finds a record by the number under a key, so that a check doesn't depend on the order of a list.
// The result refers into records. If that is a reply that lives only for one expression, the
// result must be used within the same expression, as the callers here do.
const Json& withId(const Json& records, const char* key, int id) {
  static const Json none;
  for (const Json& record : records.items())
    if (record[key] == id) return record;
  // The empty value is static because a reference to it leaves the function. Callers can index the
  // result at once, even if nothing was found.
  return none;
}

}  // namespace

TEST_CASE("a new player gets from the login to the town, and finds everything again at the next login") {
  // Both starts of the world below use this folder, which is how the second one can know the
  // player.
  const Folder saves;
  // Forgets the errors of earlier tests, as the last check of this case wants an empty list.
  takeErrors();
  World world;
  world.start({.saves = saves.path});
  Visitor visitor(world);
  visitor.connect(world.worldPort());
  const std::string sig = visitor.send("World.servers");
  const Json servers = visitor.message(sig);
  // Sends the same signature once more, as a game does when it repeats a request. The answer must
  // carry the key of the first reply and not a new one.
  CHECK(visitor.message(visitor.send("World.servers", {}, sig))["dsessionkey"] ==
        servers["dsessionkey"].text());  // the first key is still valid
  CHECK(servers["lastzone"] == "");
  CHECK(servers["servers"][0]["name"] == "Hollow Ford");
  CHECK(as<int>(servers["servers"][0]["port"]) == world.zonePort());
  visitor.common.set("dsessionkey", servers["dsessionkey"]);

  // Tries a closed zone first. The refusal must leave the session usable, since the same visitor
  // goes on to zone 1.
  visitor.common.set("zoneid", "3");
  CHECK(visitor.ask("World.enterZone")["user_tip"].text().starts_with("This realm is closed"));
  visitor.common.set("zoneid", "1");
  const Json entered = visitor.ask("World.enterZone");
  CHECK(entered["addUser"] == 1);
  // The player exists from here on, and the later requests have to name it.
  visitor.common.set("uid", entered["uid"].text());
  CHECK(visitor.ask("World.servers")["notice"]["baseNotice"]["content"].text().ends_with("A letter waits in your mailbox, with a gift."));

  // The world's port only leads to a zone. The game itself is played over the zone's own port.
  visitor.connect(world.zonePort());
  CHECK(visitor.ask("Main.test", {{"name", ""}})["newuser"] == 1);
  world.command("push api to 0 with api = \"Main.turn\"");                                   // midnight comes before the player has a name
  CHECK(visitor.ask("Main.test", {{"name", "Mara,99"}, {"roleId", 1001}}).has("user_tip"));  // a comma would break lists of names
  // The push for midnight must not have reached a player who is still being made.
  CHECK(visitor.messages.empty());
  const Json login = visitor.ask("Main.test", {{"name", "Mara"}, {"roleId", 1001}});
  CHECK(login["baseInit"]["newBieUnused"] == 0);
  CHECK(login["user"]["name"] == "Mara");
  CHECK(as<int>(login["user"]["teachID"]) >= 10);
  CHECK(login["user"]["town"] == 1);
  CHECK(login["user_pet"].size() == 5);
  CHECK(withId(login["user_pet"], "pid", 1002)["lv"] == 0);  // the player has only shards of this hero
  CHECK(login["mailInfo"]["list"].size() == 4);
  CHECK(login["user_mission"][0]["mid"] == 101);
  CHECK(login["user_copy"][0]["copyID"] == 101);
  CHECK(visitor.ask("Main.afterLogin").size() == 3);  // nothing has changed: only the time, its day and its zone
  // A line of the chat is a text that holds JSON, so it is parsed again after the reply itself.
  CHECK(Json::parse(login["worldchat"][3].str())["msg"] == "To the ford!");
  // The same line comes in Chinese as soon as requests carry lang 0, without a new login.
  visitor.common.set("lang", 0);
  CHECK(Json::parse(visitor.ask("Chat.getWorldChat")["worldchat"][3].str())["msg"] == "冲向渡口！");
  visitor.common.set("lang", 2);

  // The levers that follow change the gold, add a balloon and link an account, so that the restart
  // has something to lose.
  const int before = as<int>(login["user"]["gold"]);
  world.command("give gold:50");
  world.command("add balloon with day = today, awards = \"gold:5\"");
  world.command("set shared.bindType = 1");
  world.command("call World.bind with ask = {openid_channel = \"mara\"}");
  const Json realm = visitor.web("/quillan2/gm/editor/firstApp.php", {})["realm"];  // games recognise the realm by it
  world.stop();
  world.start({.saves = saves.path});
  Visitor again(world);
  CHECK(again.web("/quillan2/gm/editor/firstApp.php", {})["realm"].same(realm));
  // The new visitor takes over the identity of the old one and goes on as the same player, with
  // the same ids and keys.
  again.common = visitor.common;
  again.count = visitor.count;
  again.connect(world.worldPort());
  const Json known = again.ask("World.servers");
  CHECK(known["accounts"][0]["career"] == 1001);
  CHECK(known["wInit"]["bindList"].text().starts_with(R"([{"type":"GOOGLE")"));
  CHECK(known["wInit"]["binds"][0]["type"] == "GOOGLE");
  again.connect(world.zonePort());
  const Json back = again.ask("Main.test");
  // Only the 50 gold that were given have been added. The 5 gold of the balloon aren't in it, as
  // the player has not taken them yet.
  CHECK(as<int>(back["user"]["gold"]) == before + 50);
  CHECK(back["showRandomReward"] == 1);  // the balloon still waits
  CHECK(takeErrors() == std::vector<std::string>());
}

TEST_CASE("a request with a false identity or changed words gets nothing") {
  World world;
  world.start();
  Visitor visitor(world), other(world);
  visitor.enter();
  other.enter();
  // The request is signed with another key than the server expects, so its words can't be trusted
  // and it gets an error.
  CHECK(visitor.message(visitor.send("Main.afterLogin", {}, "", "otherkey")).has("err"));
  // Kept so that the true identity can be put back further down, when the false uid has been
  // tested.
  const Json mine = visitor.common.copy();
  // The visitor now claims the other player's uid but still has its own session key. The server
  // has to notice that the two don't belong together.
  visitor.common.set("uid", other.common["uid"]);
  CHECK(visitor.ask("Main.afterLogin").has("syserr"));
  visitor.send("W.P", {{"no_callback", 1}});                              // refused without a reply, as nobody waits for one
  for (Visitor* each : {&visitor, &other}) each->ask("Main.afterLogin");  // by then both know of their first letters
  visitor.messages.clear();
  other.messages.clear();
  // This lever acts on the player who entered last, which is "other". The visitor still claims the
  // same uid, so the push would reach it if the server went by the claim alone.
  world.command("push Mail_Get_Red");
  // These two requests give a push the time to arrive: once a reply is read, whatever came before
  // it has been read as well.
  visitor.ask("Main.afterLogin");
  other.ask("Main.afterLogin");
  CHECK(visitor.messages.empty());
  CHECK(other.messages.size() == 1);
  visitor.common = mine;
  // Now the uid is right and the key is wrong, which must be refused just the same.
  visitor.common.set("sessionkey", "guessed");
  CHECK(visitor.ask("Main.afterLogin").has("syserr"));
}

TEST_CASE("a device learns at once of a login elsewhere and nothing more, and what it has paid for reaches the new device") {
  World world;
  world.start();
  // Two devices of one person: both log in to the same account, first the old one and then the new
  // one.
  Visitor old(world), now(world);
  // Gets a session for the account from the web service and gives it to the visitor. The argument
  // "how" is the name of the request, so the same steps serve to register and to log in.
  const auto logIn = [](Visitor& visitor, const char* how) {
    const Json account = visitor.web("/auth/amfphp/Services/Orvel.php", {{"api", how}, {"username", "mara"}, {"password", "oak-and-ash"}});
    visitor.common.set("openid", account["uid"]);
    visitor.common.set("sessionkey", account["sessionkey"]);
  };
  // What the server sends unasked arrives under the signature sig_boUser. Its api names the
  // request that the game should make next.
  const auto isAsked = [](Visitor& visitor) { return visitor.message("sig_boUser")["api"].text(); };
  logIn(old, "User2.register");
  old.enter();
  old.ask("Main.afterLogin");
  old.messages.clear();
  // Ordered on the old device but not yet paid. The payment arrives after the player has moved to
  // the new device.
  const Json order = old.web("/quillan2/payment/GenOrder.php",
                             {{"uid", old.common["uid"]}, {"sessionkey", old.common["dsessionkey"]}, {"fpid", "wallmarch.ruby.60"}})["id"];
  logIn(now, "User2.login");
  // The login alone is enough for the old device to be told. It is then to ask OnApp.onAppHold,
  // and the refusal of that request shows it that its session has ended.
  CHECK(isAsked(old) == "OnApp.onAppHold");
  CHECK(old.ask("OnApp.onAppHold").has("syserr"));
  now.enter();
  now.ask("Main.afterLogin");
  now.messages.clear();
  // Marks the order as paid. Neither device takes part in this, so the server itself has to find
  // the one that is in use.
  now.web("/quillan2/payment/GenOrder.php", {{"paid", order}});
  CHECK(isAsked(now) == "Main.afterLogin");
  // The two ids are compared as texts, so it doesn't matter whether either came as a number.
  CHECK(now.ask("Main.afterLogin")["payOrders"][0].text() == order.text());
  CHECK(old.messages.empty());
}

TEST_CASE("a purchase whose reply is lost is made once, even if it is asked for again") {
  World world;
  world.start();
  Visitor visitor(world);
  const int before = as<int>(visitor.enter()["user"]["gold"]);
  // The next reply is made but not delivered, so the purchase has taken place and the game doesn't
  // know.
  world.command("drop");
  const std::string sig = visitor.send("Item.BuyItem", {{"iid", 1101}, {"num", 2}});
  visitor.ask("Main.afterLogin");  // its reply would come after the lost one
  CHECK(std::ranges::none_of(visitor.messages, [&](const Json& message) { return message["SIG"] == sig; }));
  // Thirty requests lie between the purchase and its repetition. The server therefore has to
  // remember more than its latest replies.
  for (int step = 0; step < 30; ++step) visitor.send("W.P", {{"d", "1|0|1"}, {"no_callback", 1}});  // the player walks on meanwhile
  // The old signature tells the server that this is the same purchase again. With a new signature
  // it would be another one.
  visitor.send("Item.BuyItem", {{"iid", 1101}, {"num", 2}}, sig);
  const Json reply = visitor.message(sig);
  // Two pieces cost 2400 gold together. If the repetition had been carried out as well, 4800 would
  // be missing.
  CHECK(as<int>(reply["updateUser"]["gold"]) == before - 2400);
  CHECK(withId(reply["user_item"], "iid", 1101)["num"] == 2);
  CHECK(world.command("get owned('i_1101')") == "2");

  const Json refused = visitor.ask("Item.BuyItem", {{"iid", 1101}, {"num", 900}});
  CHECK(refused["user_tip"] == "Not enough gold.");
  // A negative number must not turn a purchase into a gain.
  CHECK(visitor.ask("Item.BuyItem", {{"iid", 1101}, {"num", -5}}).has("user_tip"));
  // A half is refused both as a number and as text. If it were cut down to 1, the request would
  // pass and the mistake in it would go unseen.
  for (const Json& half : {Json(1.5), Json("1.5")}) CHECK(visitor.ask("Main.GotoTown", {{"town", half}}).has("user_tip"));
  CHECK(world.command("get user.town") == "1");
  // The first half could be paid and the second couldn't: nothing changes.
  CHECK(visitor.ask("Item.sell", {{"ids", "i_1000:1,i_1053:1"}}).has("user_tip"));
  // Neither the refused purchases nor the refused sale have changed the gold since the one
  // purchase above.
  CHECK(world.command("get user.gold") == text(before - 2400));
  CHECK(world.command("get owned('i_1000')") == "20");
}

TEST_CASE("a game that reads other prices than the server takes can't buy anything") {
  World world;
  world.start();
  Visitor visitor(world);
  const std::string gold = visitor.enter()["user"]["gold"].text();
  world::Chronicle tables;
  // Reads the tables on its own, so that the test knows the sum that a game with the right tables
  // would send.
  tables.read("content");
  // Buys one piece for a game that claims the given sum and version. By default it claims the
  // version of this program, so that only the sum is wrong.
  const auto buy = [&](int sum, const std::string& version = device().version()) {
    return visitor.ask("Item.BuyItem", {{"iid", 1101}, {"num", 1}, {"tables", sum}, {"clientVersion", version}});
  };
  // With the right version and a wrong sum, the reply tells the game that its tables differ. The
  // next check has an older version too and gets an error that names it.
  CHECK(buy(tables.sum() + 1).has("otherTables"));
  CHECK(buy(tables.sum() + 1, "1.1.0")["err"].text().find("1.1.0") != std::string::npos);  // no update brings what game 1.1.0 needs
  // Only requests by the player are refused, not the game's check of the connection.
  CHECK_FALSE(visitor.ask("OnApp.onAppHold", {{"tables", tables.sum() + 1}, {"clientVersion", "1.1.0"}}).has("err"));
  CHECK(world.command("get user.gold") == gold);
  // The same request passes with the right sum. This shows that the ones above were refused for
  // their sums and not for another reason.
  CHECK(buy(tables.sum()).has("updateUser"));

  // Makes a folder with a single price in it and returns its sum. Each call has a folder of its
  // own, so two sums can differ only through the price.
  const auto sumWith = [](int price) {
    const Folder folder;
    writeFile(folder / "world/constants/prices.yaml", format("guildCreate: 'spar:{0}'\n", price));
    world::Chronicle constants;
    constants.read(folder.path);
    return constants.sum();
  };
  // Prices among the constants must count for the sum as well, or a game could show 200 where the
  // server takes 300.
  CHECK(sumWith(200) != sumWith(300));
}

TEST_CASE("a server hands out only files that fit its own tables and makers") {
  const Folder store, saves;
  world::Chronicle tables;
  tables.read("content");
  // Two pairs of keys. The first start uses "makers", and from then on files signed with "another"
  // are foreign to this server.
  const SigningKeys makers = makeSigningKeys(), another = makeSigningKeys();
  // Writes the two files of a release that the server compares: the sum of its tables, and the
  // version file signed with the given keys.
  const auto pack = [&](int sum, const SigningKeys& keys) {
    writeFile(store / "tables.txt", text(sum));
    writeFile(store / "Android/version.txt", versionFile({"1", "2|2", "3|3"}, keys));
  };
  pack(tables.sum(), makers);
  World world;
  // Used for each start, so that the server finds the same store and the same saves every time.
  const auto start = [&] { world.start({.bundles = store.path, .saves = saves.path, .hosted = true}); };
  start();
  Visitor visitor(world);
  // A tipUp of 0 means that the game may go on. The question is asked with this program's own
  // version, so a refusal comes from the files in the store.
  const auto letsIn = [&] { return visitor.web("/quillan2/cdn/GG.php", {{"version", device().version()}})["tipUp"] == 0; };
  CHECK(letsIn());
  // The server isn't started again, so it has to look at the store anew for each question.
  pack(tables.sum() + 1, makers);
  CHECK_FALSE(letsIn());
  const std::string why = visitor.web("/quillan2/cdn/GG.php", {{"version", "9.9.9"}})["content"].text();
  CHECK(why.find("9.9.9") == std::string::npos);  // a newer game isn't sent back to the old version
  pack(tables.sum(), another);
  CHECK_FALSE(letsIn());
  removeFile(store / "tables.txt");  // the file is missing while a new release is moved into place
  CHECK_FALSE(letsIn());
  pack(tables.sum(), another);
  // Foreign keys stop the start itself, and not just the handing out of files.
  CHECK_THROWS_AS(start(), std::runtime_error);
  // With the right files the world starts again. The failed start must not have left anything
  // behind that prevents this.
  pack(tables.sum(), makers);
  start();
}

// Runs the same steps on a hosted server and on one for a single player, where the levers answer
// differently.
TEST_CASE("levers on a hosted server act on the named player, whoever plays meanwhile") {
  for (const bool hosted : {false, true}) {
    World world;
    world.start({.hosted = hosted});
    Visitor named(world), other(world);
    named.enter();
    const std::string uid = named.common["uid"].text();
    // On a hosted server the reply repeats the name and the number, so that whoever types the
    // levers sees whom they will act on.
    CHECK(world.command("player " + uid) == (hosted ? "Aldwin, " + uid : "ok"));
    other.enter();
    // Reads the named player by uid, whoever the levers act on at that moment.
    const std::string gold = world.command("get player(" + uid + ").user.gold");
    world.command("give gold:5");
    // On a hosted server the 5 gold go to the named player, so the two amounts differ. Otherwise
    // they go to the one who entered last, and the amounts are equal. Both come out as true here:
    // false != true, and true != false.
    CHECK((world.command("get player(" + uid + ").user.gold") == gold) != hosted);
    if (hosted) CHECK_THROWS_WITH(world.command("player Bramwick"), "no lord is called Bramwick");
    // Both visitors are called Aldwin, so the name alone doesn't decide, and the reply asks for a
    // number.
    if (hosted)
      CHECK_THROWS_WITH(world.command("player Aldwin"), doctest::Contains(", here 0 hours ago) are called Aldwin: type a number"));
  }
}

TEST_CASE("rules calculate, compare and choose as they read") {
  World world;
  world.start();
  Visitor visitor(world);
  visitor.enter();
  // Some of these are easily broken: dividing by 0 gives 0, the text '12' equals the number 12,
  // has() compares whole entries and so doesn't find 12 in 112, and a field of a missing record is
  // null rather than an error.
  const std::pair<const char*, const char*> cases[] = {{"1 + 2 * 3 - 4 / 2", "5"},
                                                       {"(1 + 2) * -3", "-9"},
                                                       {"7 % 4 + 0.5", "3.5"},
                                                       {"'i_' + 5 + ':' + 2", R"("i_5:2")"},
                                                       {"5 / 0", "0"},
                                                       {"not 1 == 2 and 2 <= 2 or false", "true"},
                                                       {"'12' == 12", "true"},
                                                       {"has('112,5', 12)", "false"},
                                                       {"max(3, '10', 4)", "10"},
                                                       {"base_item[1001].type", "2"},
                                                       {"user_pet[1003].lv + 1", "2"},
                                                       {"user_pet[77].lv", "null"},
                                                       {"user['lv'] + 40", "41"},
                                                       {"split('a|b', '|')[1]", R"("b")"},
                                                       {"join(list(1, 2, 3))", R"("1,2,3")"},
                                                       {"inLines('1,2')", R"("1\n2")"},
                                                       {"levels('1:101,102|2:201', 0)", R"("1:0,0#0,0|2:0#0")"}};
  // It is enough that the answer contains the value. The term is printed on failure, as all cases
  // share this line.
  for (const auto& [term, value] : cases) CHECK_MESSAGE(world.command(std::string("get ") + term).find(value) != std::string::npos, term);
  CHECK_THROWS_WITH(world.command("get nobody.lv"), doctest::Contains("nothing here is called \"nobody\""));
  CHECK_THROWS_WITH(world.command("get 'i_5' - 2"), doctest::Contains("needs numbers"));
  // The text after else is the whole message, as the player would read it.
  CHECK_THROWS_WITH(world.command("require user.lv > 50 else 'Too young.'"), "Too young.");
  // The minus turns the order round, so that the highest level comes first.
  CHECK(world.command("row best = base_exp where lv < 5 by -lv") == "ok");
  // A list written out in the line can stand where a table usually does.
  CHECK(world.command("row best = list({odd = 3}) where odd == 3") == "ok");
  CHECK_THROWS_WITH(world.command("pick one = base_pet where lead == 5 else 'Nobody.'"), "Nobody.");
  CHECK(world.command("set user.action = 10") == "ok");
  // The timer is due after 60 seconds, which pass in two steps. After 30 nothing may have
  // happened. At 60 Main.levelUp runs, and the action goes from 10 to 20.
  CHECK(world.command("timer Main.levelUp in 60") == "ok");
  world.command("time +30");
  CHECK(world.command("get user.action") == "10");
  world.command("time +30");
  CHECK(world.command("get user.action") == "20");
  // Each line is right up to a point and then has something too much: a "with" without fields, a
  // "most" after a delete, a second "where". The rest must be refused and not passed over.
  for (const char* line : {"grant gold:5 with", "delete user_mail where id > 0 most 1", "list a = user_pet where lv > 0 where lv > 1"})
    CHECK_THROWS_WITH(world.command(line), doctest::Contains("isn't understood here"));
  // In the second line, gold is only a name and not user.gold. The line is refused although its
  // other half could be carried out.
  for (const char* line : {"set now = 5", "set gold = 5, user.lv = 3", "list heroes = user_pet where lv > 3"})
    CHECK_THROWS_WITH(world.command(line), doctest::Contains("changes nothing"));
  CHECK_THROWS_WITH(world.command("if user.lv > 3"), doctest::Contains("needs lines within it"));
  // A mistyped field is an error that names it. Reading it as null, as for a missing record, would
  // let the mistake go unseen.
  CHECK_THROWS_WITH(world.command("set user.lv = user.levle + 1"), "user has no field \"levle\"");
  CHECK_THROWS_WITH(world.command("delete base_item where iid == 1001"), "the rows of base_item can't be deleted, only records can");
  CHECK_THROWS_WITH(world.command("time +1 hour"), doctest::Contains("\"hour\" isn't understood here"));
}

// Compares a player who goes from level 1 to 30 in one leap with one who takes every level singly.
TEST_CASE("several levels gained at once bring the gifts of each of them") {
  // Brings a new player to level 30 in steps of the given size and lists what the player then has.
  // With 29 the loop runs once, for level 30. With 1 it runs 29 times, for the levels 2 to 30.
  const auto ownedAt30 = [](int step) {
    World world;
    world.start();
    Visitor visitor(world);
    visitor.enter();
    // The exp2 of a level's row is the total with which that level is reached. Granting the
    // difference to user.exp lands exactly on it, whatever the gifts on the way have added.
    for (int level = 1 + step; level <= 30; level += step) world.command(format("grant 'exp:' + (base_exp[{0}].exp2 - user.exp)", level));
    std::string owned;
    for (const char* what :
         {"user.lv", "user.gold", "user.action", "join(user_item, 'iid')", "join(user_item, 'num')", "join(user_ride, 'rid')",
          "join(user_wartower, 'tid')", "join(user_dress_discount, 'id')", "join(user_mission_drama, 'mid')"})
      owned += world.command(std::string("get ") + what) + " ";
    return owned;
  };
  const std::string atOnce = ownedAt30(29);
  CHECK(atOnce == ownedAt30(1));
  // Two players who both got nothing would be equal too, so two of the gifts are looked for by
  // their ids.
  for (const char* gift : {"5001", "3101"}) CHECK(atOnce.find(gift) != std::string::npos);
}

TEST_CASE("the tailor offers only what the player lacks") {
  // The same rise to level 10 twice, once with the dress d_2 already owned. The offer must then be
  // missing, which shows that it was the dress that mattered.
  for (const bool owns : {false, true}) {
    World world;
    world.start();
    Visitor visitor(world);
    visitor.enter();
    if (owns) world.command("give d_2:1");
    world.command("grant 'exp:' + (base_exp[10].exp2 - user.exp)");
    CHECK(world.command("get count(user_dress_discount)") == (owns ? "0" : "1"));
  }
}

TEST_CASE("the war pass appears on the main screen at level 10, and not before") {
  World world;
  world.start();
  Visitor visitor(world);
  visitor.enter();
  for (const int level : {9, 10}) {
    // Stops one point short of the level, so that the fight below reaches it. It is the reply to a
    // fight that has to bring the pass, not the reply to a grant.
    world.command(format("grant 'exp:' + (base_exp[{0}].exp2 - 1 - user.exp)", level));
    visitor.ask("Copy.goFight", {{"cid", 101}});
    // At level 9 the member must be missing, and at 10 it must be there. The comparison with level
    // == 10 checks both in one line.
    CHECK(visitor.ask("Copy.endFight", {{"cid", 101}, {"win", 1}, {"star", "1,1,1"}}).has("plan_target_gift") == (level == 10));
    CHECK(world.command("get user.lv") == text(level));
  }
}

TEST_CASE("a new level brings the provisions that its row promises") {
  World world;
  world.start();
  Visitor visitor(world);
  visitor.enter();
  for (const int level : {2, 26, 31}) {
    // Brings the player to the level just below first, so that the second grant gains a single
    // level.
    world.command(format("grant 'exp:' + (base_exp[{0}].exp2 - user.exp)", level - 1));
    // Set between the two grants, so that the provisions of earlier levels and what was used don't
    // count.
    world.command("set user.action = 100");
    world.command(format("grant 'exp:' + (base_exp[{0}].exp2 - user.exp)", level));
    // Puts the gain into the same form as the table. If the action stands at 120 afterwards, the
    // left side reads action:20.
    CHECK(world.command("get 'action:' + (user.action - 100)") == world.command(format("get base_exp[{0}].addAction", level)));
  }
}

TEST_CASE("a level that the player hasn't seen yet is still announced the next day") {
  World world;
  world.start();
  Visitor visitor(world);
  visitor.enter();
  // Reaches level 2 without any reply that could show it to the player.
  world.command("grant 'exp:' + base_exp[2].exp2");
  world.command("time +86400");
  CHECK(visitor.ask("Main.test", {{"name", "Aldwin"}, {"roleId", 1001}})["fisrtEveryTime"] == 1);
  // The first login of the new day must not set oldLv to the present level. The game needs the
  // difference of 1 to announce it.
  CHECK(world.command("get user.lv - user.oldLv") == "1");
}

TEST_CASE("a paid order is credited once, even if the game broke off") {
  World world;
  world.start();
  Visitor visitor(world);
  CHECK(visitor.enter()["base_charge"][0]["name"] == "A handful of rubies");
  // Makes an order for the visitor and returns its id, or null if it is refused. Paying is a
  // second request to the same page, with the id as "paid".
  const auto order = [&](const char* fpid) {
    return visitor.web("/quillan2/payment/GenOrder.php",
                       {{"uid", visitor.common["uid"]}, {"sessionkey", visitor.common["dsessionkey"]}, {"fpid", fpid}, {"paid", ""}})["id"];
  };
  // This order is never paid. It stays open through the whole case and must not show up in
  // anything that is credited.
  order("wallmarch.ruby.6480");
  // A key from another session must not be able to order for this player.
  const Json elsewhere{{"uid", visitor.common["uid"]}, {"sessionkey", "of another device"}, {"fpid", "wallmarch.ruby.60"}};
  CHECK(visitor.web("/quillan2/payment/GenOrder.php", elsewhere)["msg"] == "You were logged in elsewhere. Please log in again.");
  const Json small = order("wallmarch.ruby.60");
  // Ordering alone brings nothing. The game may ask for its goods before the payment has arrived.
  CHECK(!visitor.ask("Recharge.execute").has("ok"));
  CHECK(!visitor.ask("Main.afterLogin").has("payOrders"));
  visitor.web("/quillan2/payment/GenOrder.php", {{"paid", small}});
  // The login tells the game of the paid order, so that it can ask for the goods even if it wasn't
  // running at the payment.
  CHECK(visitor.ask("Main.afterLogin")["payOrders"][0].text() == small.text());
  const Json credited = visitor.ask("Recharge.execute");
  CHECK(credited["ok"] == 1);
  CHECK(credited["addWards"] == "spar:60");
  // The second request finds nothing left to credit.
  CHECK(!visitor.ask("Recharge.execute").has("ok"));
  // The list is built before the loop begins, so both orders exist before either is paid. Once the
  // car is owned, a second order would be refused, as the check further down shows.
  for (const Json& paint : {order("wallmarch.car.gilded"), order("wallmarch.car.gilded")})  // two devices order at the same time
    visitor.web("/quillan2/payment/GenOrder.php", {{"paid", paint}});
  // The car can be owned only once, and the double payment isn't lost: the reply brings 600 spar.
  CHECK(visitor.ask("Recharge.execute")["addWards"] == "spar:600");
  for (const char* pass : {"wallmarch.pass", "wallmarch.fund.armoury"}) {
    visitor.web("/quillan2/payment/GenOrder.php", {{"paid", order(pass)}});
    CHECK(visitor.ask("Recharge.execute")["ok"] == 1);
  }
  // What can be had only once can't be ordered again, so nobody pays for it twice.
  for (const char* owned : {"wallmarch.car.gilded", "wallmarch.pass", "wallmarch.fund.armoury"}) CHECK(order(owned).isNull());
  visitor.ask("PlanTargetGift.open");
  // 2419200 seconds are 28 days, the length of a season of the pass.
  world.command("time +2419200");
  CHECK(!order("wallmarch.pass").isNull());  // the pass for the next season can be ordered
}

TEST_CASE("a mail's prize is paid once, and a mail with a prize can't be deleted") {
  World world;
  world.start();
  Visitor visitor(world);
  const Json mails = visitor.enter()["mailInfo"]["list"];
  // Looks for the letter by its title, as its place in the list may change. The reference stays
  // valid because "mails" lives until the end of the case.
  const Json& welcome = *std::ranges::find_if(mails.items(), [](const Json& mail) { return mail["title"] == "Concerning the wheels"; });
  const Json id{{"id", welcome["id"].text()}};
  CHECK(visitor.ask("Mail.ReadingMail", id)["Mail"] == 1);
  // Reading the letter isn't enough to delete it, since its prize would be lost. After the prize
  // has been paid, the same request passes.
  CHECK(visitor.ask("Mail.Delete", id).has("user_tip"));
  const Json prize = visitor.ask("Mail.GetPrize", id);
  CHECK(prize["reason"] == 1);
  CHECK(prize["awards"]["ok"] == 1);
  // The amount is compared with the letter itself, so the test holds when the prize is changed.
  CHECK(prize["addWards"] == welcome["prizes"].text());
  CHECK(visitor.ask("Mail.GetPrize", id).has("user_tip"));
  CHECK(visitor.ask("Mail.Delete", id)["deleteMails"][0]["id"] == as<int>(welcome["id"]));
  CHECK(visitor.ask("Mail.MyMails")["list"].size() == mails.size() - 1);
  // 1728000 seconds are 20 days, long enough for the old letters to expire.
  world.command("time +1728000");
  CHECK(visitor.ask("Mail.OneKeyGetAll")["addWards"].text() ==
        "gold:2700,i_1000:3,i_1001:3");  // the letters for the player's return; all others have expired
}

TEST_CASE("the device gets a reminder for all that falls due, and none at night") {
  World world;
  // Level 30 rather than a new player, so that more of the game's features have something to
  // announce.
  world.start({.level = 30});
  Visitor visitor(world);
  visitor.enter();
  // Writes each reminder as its id and the hour at which it is due, counted from the midnight
  // before now. Hours from 24 on are the next day. At 18:10, a reminder due in 54000 seconds gives
  // (65400 + 54000) / 3600 = 33, which is 9 o'clock tomorrow.
  const auto due = [&] {
    std::string all;
    const Json told = visitor.ask("Mail.MyMails", {{"checkRed", 1}});
    const int64_t now = as<int64_t>(told["serverTime"]), midnight = as<int64_t>(told["dayZero"]);
    for (const Json& one : told["push"].items())
      all += one["id"].text() + " at " + text((now - midnight + as<int64_t>(one["time"])) / 3600) + ", ";
    return all;
  };
  const Json login = visitor.ask("Main.afterLogin");
  const int64_t elapsed = as<int64_t>(login["serverTime"]) - as<int64_t>(login["dayZero"]);
  // Moves the clock to 18:10 of the next day, whatever the time is when the test runs. Without
  // this, the hours below would depend on the time of day.
  world.command("time +" + text(24 * 3600 + 18 * 3600 + 600 - elapsed));
  visitor.ask("Main.turn");
  // Each of the following levers prepares something that falls due later: provisions, a deposit, a
  // ride that hatches and a dress that runs out. The ride is due in 7200 seconds, at 20:10, which
  // gives the hour 20 below.
  world.command("set user.action = 108, user.actionTime = now");
  world.command("set user_activity_bank.onceDeposit = 100");
  world.command("add user_ride with rid = 5005, lv = 0, hatchTime = now + 7200");
  world.command("add user_dress with did = 7, validtime = now + 2 * 86400");
  // On the clock these are 19, 11, 9, 18, 9, 20 and 9 o'clock, so none of them falls into the
  // night. The order of the reminders is part of the check.
  CHECK(due() == "1 at 19, 2 at 35, 3 at 33, 4 at 42, 5 at 33, 7 at 20, 9 at 33, ");
}

// What the game knows after a reply: it takes an object's members one by one.
static Json afterwards(const Json& before, const Json& told) {
  // Anything that isn't an object on both sides is replaced as a whole, lists included.
  if (!before.isObject() || !told.isObject()) return told;
  // A copy, because the caller still needs the state before the reply.
  Json all = before.copy();
  // Members that the reply doesn't name stay. {a: {x: 1, y: 2}} and the reply {a: {y: 3}} give {a:
  // {x: 1, y: 3}}.
  for (const auto& [key, value] : told.members()) all.set(key, afterwards(before[key], value));
  return all;
}

// Compares two ways into the new day: the game that stayed open and asked Main.turn, and a new
// login right after it. What the first knows by then must match what the second is told.
TEST_CASE("a player online past midnight gets all that a new login brings") {
  World world;
  world.start({.level = 60, .veteran = true});
  Visitor visitor(world);
  visitor.enter();
  // Uses up some of the day's allowances, so that the night has something to give back.
  for (const char* use : {"add ad_views with id = 1, seen = 4", "set aid = user_fight_vip[2], aid.num = 3"}) world.command(use);
  const Json evening = visitor.ask("Main.test", {{"name", "Aldwin"}, {"roleId", 1001}});
  world.command("time +86400");
  // The right side lays the reply for the new day over all that the evening's login had told. This
  // is the state of a game that was never closed.
  const Json turn = visitor.ask("Main.turn"), morning = afterwards(evening, turn);
  const Json login = visitor.ask("Main.test", {{"name", "Aldwin"}, {"roleId", 1001}});
  CHECK(login["fisrtEveryTime"] == 1);
  // These arrive in other ways: the player's own record, letters, red dots, the chat. The rest only greets the player.
  constexpr std::string_view besides[] = {"user",           "mailInfo",      "redspot3", "serverTime", "fisrtEveryTime",
                                          "user_noticeact", "rechargeFirst", "push",     "worldchat"};
  for (const auto& [key, value] : login.members()) {
    // A list in the turn's reply that is shorter than the login's holds just some of the records,
    // and can't be compared with the whole.
    const bool isInPart = turn[key].isArray() && turn[key].size() < value.size();  // the records that have changed
    const bool isNothing = value.isArray() && !value.size() && !morning.has(key);  // an empty list may be missing
    if (std::ranges::count(besides, key) || isInPart || isNothing) continue;
    // The timers are compared one by one, so that "sign" can be left out and a failure names the
    // timer.
    if (key == "tipModule") {
      for (const auto& [timer, about] : value.members())
        if (timer != "sign") CHECK_MESSAGE(morning[key][timer].dump() == about.dump(), timer);
    } else CHECK_MESSAGE(morning[key].dump() == value.dump(), key);
  }

  world.command("time +86400");  // the connection was dead at midnight
  // A new connection takes the place of the old one, so a push that was sent at midnight to the
  // old one is lost.
  visitor.connect(visitor.line.port());
  visitor.messages.clear();
  // The game asks this to see whether its connection holds. The server must then notice the missed
  // midnight and tell the game to ask Main.turn.
  visitor.ask("OnApp.onAppHold");
  // The push may take a moment, so the visitor listens again and again until it is there or the
  // time is up.
  CHECK(inTime([&] {
    visitor.listen();
    return std::ranges::any_of(visitor.messages, [](const Json& told) { return told["1"]["api"] == "Main.turn"; });
  }));
}

TEST_CASE("the levers push, give, delay, double, close and fail as they should") {
  World world;
  world.start();
  Visitor visitor(world);
  visitor.enter();
  CHECK(world.command("push Mail_Get_Red") == "ok");
  CHECK(visitor.message("sig_boUser")["sigType"] == "Mail_Get_Red");

  CHECK(world.command("give i_1010:2,p_1005:1") == "ok");
  CHECK(world.command("set user.lv = 30") == "ok");
  const Json changed = visitor.ask("Main.afterLogin");
  // The reply names only what has changed since the last one, and of the player's record that is
  // the level alone.
  CHECK(changed["updateUser"].dump() == R"({"lv":30})");
  CHECK(withId(changed["user_item"], "iid", 1010)["num"] == 2);
  CHECK(withId(changed["user_pet"], "pid", 1005)["skillnormal"] == "3:1,1,0#0,0,0");
  // All of these must be refused: a negative amount, an unknown item, a record of which there is
  // already one, an unknown table, a line without a sense, a time that is no number, and an
  // unknown player.
  for (const char* wrong : {"give i_1010:-1", "give i_99999:1", "add user_item with iid = 1010", "add user_nothing", "set nonsense",
                            "time soon", "player Nobody"})
    CHECK_THROWS_MESSAGE(world.command(wrong), wrong);

  // Kept as text, to show after the tries that none of them has left a trace.
  const std::string before = world.command("get user") + world.command("get user_item");
  // A try tells what the request would change and then undoes it. The player has 2 pieces of
  // i_1010, so 1 can be sold, and 3 in the next line are too many.
  CHECK(world.command("try Item.sell {ids = 'i_1010:1'}") == "gold +300, i_1010 −1");
  CHECK(world.command("try Item.sell {\"ids\": \"i_1010:3\"}") == "refused: World/tooLittle");
  CHECK(world.command("try Main.afterLogin") == "nothing");
  CHECK_THROWS_WITH(world.command("try Item.sale {}"), "nothing answers Item.sale");
  CHECK(world.command("get user") + world.command("get user_item") == before);

  const int64_t time = as<int64_t>(visitor.ask("Main.afterLogin")["serverTime"]);
  world.command("time +3600");
  // At least an hour later and not exactly, because the clock also runs while the test does.
  CHECK(as<int64_t>(visitor.ask("Main.afterLogin")["serverTime"]) >= time + 3600);

  // The next reply comes twice, and each call of message() takes one of them. The second call
  // would find nothing if there were only one.
  world.command("duplicate");
  const std::string sig = visitor.send("Main.afterLogin");
  CHECK(!visitor.message(sig).isNull());
  CHECK(!visitor.message(sig).isNull());
  world.command("delay 0.2");
  // Measured with this program's clock, as the server's has been moved by the lever above.
  const double asked = wallTime();
  CHECK(!visitor.ask("Main.afterLogin").isNull());
  CHECK(wallTime() >= asked + .2);
  world.command("error The bridge is out.");
  CHECK(visitor.ask("Main.afterLogin")["err"] == "The bridge is out.");
  // The error was meant for one reply, so the next request is answered as usual.
  CHECK(!visitor.ask("Main.afterLogin").has("err"));
  CHECK(world.command("log").find("Main.afterLogin") != std::string::npos);
  world.command("maintenance Back at noon.");
  CHECK(visitor.web("/quillan2/gm/editor/firstApp.php", {})["msg"] == "Back at noon.");
  const std::string own = device().version();
  CHECK(visitor.web("/quillan2/cdn/GG.php", {{"version", own}})["tipUp"] == 0);
  // A game with another version is told both versions: the one it has and the one it needs.
  const Json told = visitor.web("/quillan2/cdn/GG.php", {{"version", "0.9.1"}});
  CHECK(told["tipUp"] == 2);
  CHECK(told["content"] ==
        "This server runs version " + own + ", and your game is version 0.9.1. Install version " + own + " to play here.");
  world.command("close");
  // The comma lets the visitor listen first and then looks at "closed", which only listening can
  // change.
  CHECK(inTime([&] { return visitor.listen(), visitor.closed; }));
}

TEST_CASE("fights of every mode count for missions and the profile, and use up the day's aids") {
  World world;
  world.start({.level = 30});
  Visitor visitor(world);
  visitor.enter();
  const auto get = [&](const char* what) { return as<int>(Json::parse(world.command(std::string("get ") + what))); };
  visitor.ask("FightVip.getData");
  // The number before any fight. The checks count from it, so the daily amount in the tables may
  // change.
  const int aids = get("user_fight_vip[1].num");
  visitor.ask("HangupCopy.open");
  // Uses one aid of each of the kinds 1 and 2. The fight below uses another one of kind 1, which
  // makes 2 and 1 in all.
  CHECK(visitor.ask("HangupCopy.endFight", {{"win", 1}, {"typesFv", "1,2"}}).has("addWards"));
  visitor.ask("Copy.goFight", {{"cid", 101}});
  // This fight is lost. It still uses its aid and counts as a fight, so stagenum is 2 while winNum
  // is 1.
  visitor.ask("Copy.endFight", {{"cid", 101}, {"win", 0}, {"typesFv", "1"}});
  CHECK(get("user_fight_vip[1].num") == aids - 2);
  CHECK(get("user_fight_vip[2].num") == aids - 1);
  CHECK(get("user.stagenum") == 2);
  CHECK(get("user.winNum") == 1);
  CHECK(get("user_deeds[13].num") == 1);
}

TEST_CASE("the account service registers, logs in and resets passwords") {
  World world;
  world.start();
  Visitor visitor(world);
  const char* path = "/auth/amfphp/Services/Orvel.php";
  const auto ask = [&](const char* api, const std::string& name, const std::string& password) {
    return visitor.web(path, {{"api", api}, {"username", name}, {"password", password}});
  };
  // The signs & = # + and the space have a meaning of their own in web requests. If one of them
  // weren't encoded, the name or the password would arrive cut or changed.
  CHECK(ask("User2.register", "m&ra=#", "p+ss wörd").has("sessionkey"));
  CHECK(ask("User2.login", "m&ra=#", "p+ss wörd").has("sessionkey"));
  CHECK(ask("User2.login", "m&ra=#", "wrong pass")["code"] == 1002);
  CHECK(ask("User2.login", "nobody", "wrong pass")["code"] == 1001);
  CHECK(ask("User2.checkName", "m&ra=#", "")["code"] == 1009);
  // The name is taken even for someone who knows its password.
  CHECK(ask("User2.register", "m&ra=#", "p+ss wörd")["code"] == 1009);

  const auto reset = [&](const std::string& code, const std::string& name = "m&ra=#") {
    return visitor.web(path, {{"api", "User2.resetPass"}, {"username", name}, {"password", "another"}, {"token", code}});
  };
  // No code has been asked for yet, which has another answer than a wrong code, 1007 below.
  CHECK(reset("0000")["code"] == 1008);
  const auto keep = [&](const std::string& email) {
    return visitor.web(path, {{"api", "User2.boundEmail"}, {"username", "m&ra=#"}, {"password", "p+ss wörd"}, {"email", email}});
  };
  CHECK(ask("User2.token", "m&ra=#", "")["code"] == 1011);  // there is no address for the code
  CHECK(ask("User2.token3", "m&ra=#", "")["code"] == 1017);
  CHECK(keep("mara@wall")["code"] == 1005);
  CHECK(!keep("mara@wall.com").has("err"));
  CHECK(!ask("User2.token3", "m&ra=#", "").has("err"));
  // The lever "log" ends with the latest code here, so the part after the last space is the code.
  // This holds only as long as nothing else is logged in between.
  const std::string log = world.command("log"), code = log.substr(log.rfind(' ') + 1);
  // Picks a code that is surely wrong: if the true one happens to be 1234, it tries 4321.
  CHECK(reset(code == "1234" ? "4321" : "1234")["code"] == 1007);
  CHECK(!reset(code).has("err"));
  CHECK(ask("User2.login", "m&ra=#", "another").has("sessionkey"));

  visitor.enter();
  // Parted at the spaces, the name is the word at index 3 and the code the one at index 5.
  const std::vector<std::string> told = split(world.command("code aldwin"), ' ');  // such as "the code for guest2103 is 1234"
  CHECK(!reset(told[5], told[3]).has("err"));
  // The login must lead to the account of the player named in the lever, not just to any account.
  CHECK(ask("User2.login", told[3], "another")["uid"].text() == visitor.common["openid"].text());
}

TEST_CASE("an account's name works however a phone writes it, and nobody can guess its code or password") {
  World world;
  world.start();
  Visitor visitor(world);
  // The request is taken by value, since the name of the api is added to it. A reply without a
  // code counts as 0, which means success.
  const auto ask = [&](const char* api, Json with) {
    with.set("api", api);
    return as<int>(visitor.web("/auth/amfphp/Services/Orvel.php", with)["code"]);
  };
  const auto logIn = [&](const char* name, const char* password = "oak12345") {
    return ask("User2.login", {{"username", name}, {"password", password}});
  };
  // Takes the latest code for this name from the log, as the cases below ask for several. The
  // REQUIRE comes first because the position would make no sense if there were no such line.
  const auto codeFor = [&](const std::string& whom) {
    const std::string log = world.command("log"), said = "the code for " + whom + " is ";
    REQUIRE(log.find(said) != std::string::npos);
    return log.substr(log.rfind(said) + said.size(), 4);
  };
  const std::string number = "13800138000";
  // The order matters: "Aldwin " has to be registered before its other spellings can be refused as
  // taken. Case, spaces at the ends, wide spaces and invisible signs don't make a new name. A name
  // with too few visible signs is refused, and so is one that looks like a phone number.
  const std::pair<const char*, int> names[]{{"Aldwin ", 0},       {"aldwin", 1009}, {"　ALDWIN", 1009}, {"al\u200Bdwin", 1009},
                                            {"Élodie", 0},        {"élodie", 1009}, {"　　　　", 1003}, {"bob \u200B\u200B", 1003},
                                            {"13800138000", 1003}};
  for (const auto& [name, problem] : names)
    CHECK_MESSAGE(ask("User2.register", {{"username", name}, {"password", "oak12345"}, {"email", "a@wall.com"}}) == problem, name);
  for (const char* name : {"Aldwin", "aldwin", " aldwin　", "ALDWIN"}) CHECK_MESSAGE(logIn(name) == 0, name);
  CHECK(logIn("aldwin", "oak12345 ") == 1002);  // passwords must match exactly

  // A code belongs to the account, however its name is written. Five different wrong codes end it, and a new one comes after a minute.
  const auto reset = [&](const std::string& code) {
    return ask("User2.resetPass", {{"username", "aldwin"}, {"password", "elm12345"}, {"token", code}});
  };
  CHECK(ask("User2.token3", {{"username", "ALDWIN"}}) == 0);
  std::string code = codeFor("Aldwin");
  // Gives a code that differs from the true one, always with four digits: 9998 and 4 give 0002. It
  // reads "code" when it is called, so it follows the newest one.
  const auto wrong = [&](int by) { return padded((as<int>(Json(code)) + by) % 10000, 4); };
  // These are six tries but only four different codes, because a repeated one doesn't count again.
  // The true code is therefore still accepted in the next line.
  for (int by : {1, 1, 2, 3, 3, 4}) CHECK(ask("User2.checkToken", {{"username", "aldwin"}, {"token", wrong(by)}}) == 1007);
  CHECK(ask("User2.checkToken", {{"username", "aldwin"}, {"token", code}}) == 0);
  // The fifth different wrong code. After it even the true one is refused.
  CHECK(reset(wrong(5)) == 1007);
  CHECK(reset(code) == 1013);
  CHECK(ask("User2.token3", {{"username", "aldwin"}}) == 1013);
  world.command("time +60");
  CHECK(ask("User2.token3", {{"username", "aldwin"}}) == 0);
  code = codeFor("Aldwin");
  // Ten minutes later the code has expired, although nobody has tried it.
  world.command("time +600");
  CHECK(reset(code) == 1008);
  CHECK(ask("User2.token3", {{"username", "aldwin"}}) == 0);
  code = codeFor("Aldwin");
  CHECK(reset(code) == 0);
  CHECK(reset(code) == 1008);  // the code is used up

  // The same request links and unlinks the number, so only the name of the api and the code
  // differ.
  const auto with = [&](const std::string& token) {
    return Json{{"username", "aldwin"}, {"password", "elm12345"}, {"mobile", number}, {"token", token}};
  };
  CHECK(ask("User2.token2", {{"mobile", number}}) == 0);
  code = codeFor(number);
  CHECK(ask("User2.boundMobile", with(code)) == 0);
  CHECK(ask("User2.unBoundMobile", with(code)) == 1008);  // the code that linked a number can't unlink it
  // The linked number can be used in place of the name.
  CHECK(logIn(number.c_str(), "elm12345") == 0);

  // An account registered by its number can unlink the number and link it again.
  const std::string own = "13900139000";
  // The steps build on each other: the number has to be unlinked before it can be checked as free
  // and linked again. Each step asks for a code of its own.
  for (const char* step : {"User2.register2", "User2.unBoundMobile", "User2.checkMobile", "User2.boundMobile"}) {
    CHECK(ask("User2.token2", {{"mobile", own}}) == 0);
    CHECK_MESSAGE(ask(step, {{"username", own}, {"password", "elm12345"}, {"mobile", own}, {"token", codeFor(own)}}) == 0, step);
    // After the other steps the next code is given at once, but after checkMobile a minute has to
    // pass first. The std::string makes this a comparison of the words and not of two addresses.
    if (step == std::string("User2.checkMobile")) world.command("time +60");
  }
  // The last step has linked the number again, so it is no longer free.
  CHECK(ask("User2.checkMobile", {{"mobile", own}}) == 1010);

  for (int tries = 0; tries < 10; ++tries) CHECK(logIn("aldwin", "guessed") == 1002);
  // After ten wrong passwords even the right one is refused for a minute. The other spelling of
  // the name doesn't get round this.
  CHECK(logIn("Aldwin", "elm12345") == 1013);
  world.command("time +60");
  CHECK(logIn("Aldwin", "elm12345") == 0);
}

TEST_CASE("accounts whose names are equal by today's rules can all still log in, each by its exact name") {
  const Folder saves;
  const char* names[]{"Aldwin", "aldwin", "aldwin ", "　Aldwin", "    ", "Oak🙂", "🙂🏰", "שלום", "13800138000", "al"};
  int id = 1001;
  for (const char* name : names)  // the password is "oak12345"
  {
    // The files are written by hand before the world starts, because registering would refuse most
    // of these names today.
    writeFile(saves / ("accounts/" + text(id) + ".json"),
              Json{{"openid", text(id)},
                   {"name", name},
                   {"password", "$argon2id$v=19$m=8,t=1,p=1$pVCAUYooXQHQdKckjv4yHA$u9Av7qAPGOT2+4lhAIoMS/K/ny8V+uPtlysrPamr4bg"},
                   {"zones", Json::members({})},
                   {"lastzone", ""}}
                  .dump());

    ++id;
  }
  writeFile(saves / "shared.json", R"({"last":1077})");
  World world;
  world.start({.saves = saves.path});
  Visitor visitor(world);
  const auto enter = [&](const char* name, const char* password) {
    return visitor.web("/auth/amfphp/Services/Orvel.php", {{"api", "User2.login"}, {"username", name}, {"password", password}});
  };
  id = 1001;
  // The ids were given in the order of the list, so counting up from 1001 shows that each name
  // leads to its own account and not to that of a similar name.
  for (const char* name : names) CHECK_MESSAGE(enter(name, "oak12345")["uid"].text() == text(id++), name);
  // No account has exactly this name, so the names are compared by today's rules, and of those
  // that are equal the first one is taken.
  CHECK(enter("ALDWIN", "oak12345")["uid"].text() == "1001");
  // The answer is "wrong password" and not "no such name", so even a name of blanks is found.
  CHECK(enter("    ", "oak")["code"] == 1002);
}

TEST_CASE("the first missions can be played through, and the game can read every reply") {
  takeErrors();
  World world;
  world.start();
  Visitor visitor(world);
  visitor.enter();
  // Fights a stage from start to end and wins it. The start is checked here, so that a refusal is
  // reported with its stage and not as a strange result later.
  const auto fight = [&](int stage) {
    CHECK_MESSAGE(!visitor.ask("Copy.goFight", {{"cid", stage}, {"frenzy", 0}}).has("user_tip"), stage);
    return visitor.ask("Copy.endFight", {{"cid", stage}, {"win", 1}, {"star", "1,1,0"}});
  };
  const auto finish = [&](int mission) { return visitor.ask("Mission.GetMissionAward", {{"mid", mission}}); };
  CHECK(visitor.ask("Copy.endFight", {{"cid", 101}, {"win", 1}}).has("user_tip"));  // a fight must be started first
  // The award can't be had before the mission is done, and the same request passes after the
  // fight.
  CHECK(finish(101).has("user_tip"));
  const Json won = fight(101);
  CHECK(withId(won["user_copy"], "copyID", 101)["isPass"] == 1);
  // Winning a stage opens the next one, which comes along in the same reply as not yet passed.
  CHECK(withId(won["user_copy"], "copyID", 102)["isPass"] == 0);
  CHECK(withId(won["user_mission"], "mid", 101)["status"] == 1);
  const Json done = finish(101);
  CHECK(done["delectMissions"] == 101);
  CHECK(done["updateUser"]["mid"] == "0|102,1|101");
  // Requests about a hero want the id of the record, which is another number than the hero's pid.
  const int hero = as<int>(Json(world.command("get user_pet[1003].id")));
  const Json book{{"id", hero}, {"iid", 1001}, {"num", 1}};
  CHECK(withId(visitor.ask("Pet.UpPetLv", book)["user_mission"], "mid", 102)["status"] == 1);
  // One book has already brought the hero as high as the player is.
  CHECK(visitor.ask("Pet.UpPetLv", book)["user_tip"] == "Can't go above your own level.");
  finish(102);
  // Raises the player so that neither the level nor the provisions stop the next fights.
  world.command("set user.lv = 30, user.action = 900");
  for (int stage = 102; stage <= 108; ++stage) fight(stage);
  CHECK(withId(finish(103)["user_mission"], "mid", 104)["status"] == 1);  // its stage was won before the mission came
  world.command("call Start.mission with to = 111");
  CHECK(withId(finish(111)["user_pet"], "pid", 1011)["lv"] == 1);  // Wat joins
  // Nothing is compared here. If the game can't read one of these replies, that is logged and
  // found by the last check.
  for (const char* name :
       {"Mail.OneKeyGetAll", "Chat.getWorldChat", "Action.renew", "Recharge.getProductDetails", "Options.Save", "Teach.skip"})
    visitor.ask(name);
  CHECK(visitor.ask("Formation.SetFormation", {{"keystr", "adventureFormation"},
                                               {"posstr", "1001,1004,1003,0"}})["updateUser"]["adventureFormation"] == "1001,1004,1003,0");
  // The same hero can't stand in two places.
  CHECK(visitor.ask("Formation.SetFormation", {{"keystr", "adventureFormation"}, {"posstr", "1001,1001,0,0"}}).has("user_tip"));
  CHECK(takeErrors() == std::vector<std::string>());
}

TEST_CASE("the first chapter takes one sitting: hardly any fight is repeated, and neither provisions nor gold run out") {
  World world;
  world.start();
  Visitor visitor(world);
  visitor.enter();
  // The answer of a get is text, which Json turns into a number.
  const auto number = [&](const std::string& term) { return as<int>(Json(world.command("get " + term))); };
  int fights = 0;
  // Plays as a plain player would: fights, gives the hero a book and asks for the award of every
  // mission. Requests that come too early are refused and do no harm. Returns false if the stage
  // can't be started, without counting it as a fight.
  const auto fight = [&](int stage) {
    if (visitor.ask("Copy.goFight", {{"cid", stage}}).has("user_tip")) return false;
    visitor.ask("Copy.endFight", {{"cid", stage}, {"win", 1}});
    visitor.ask("Pet.UpPetLv", {{"id", number("user_pet[1003].id")}});
    for (const Json& mission : Json::parse(world.command("get user_mission")).items())
      visitor.ask("Mission.GetMissionAward", {{"mid", mission["mid"]}});
    ++fights;
    return true;
  };
  // If a stage is refused, the one before it is fought once more to gain what is missing. The
  // REQUIRE ends the test if that isn't possible either, as the loop would otherwise run forever.
  for (int stage = 101; stage <= 108; ++stage)
    while (!fight(stage)) REQUIRE(fight(stage - 1));
  // There are 8 stages, so at most one fight may be a repetition.
  CHECK(fights <= 9);
  CHECK(number("user.lv") >= 5);
  CHECK(number("user.action") >= 60);
  CHECK(number("user.gold") >= 10000);
}

// The server keeps exactly what it has answered, whenever it dies.
#include <doctest/doctest.h>
#include <sys/resource.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <random>
#include <thread>

#include "engine/core/log.h"
#include "engine/io/hash.h"
#include "tests/folder.h"
#include "tests/visitor.h"
#include "world/clock.h"
#include "world/saves.h"

namespace {

// Writes a realm as sorted text, one line for each table, such as `7.user: {"gold":5}`. Two realms
// are then equal exactly when their texts are, whatever order their containers have, and a failed
// comparison shows readable lines.
std::string all(const world::Realm& realm) {
  std::map<std::string, std::string> found;
  const auto note = [&](const std::string& owner, const Json& document) {
    // A table that is null is left out, so a realm that holds null there and one that lacks the
    // table count as the same.
    for (const auto& [table, value] : document.members())
      if (!value.isNull()) found[owner + "." + table] = value.dump();
  };
  for (const auto& [uid, player] : realm.players) note(text(uid), player.all);
  for (const auto& [openid, account] : realm.accounts) note("account " + openid, account);
  note("shared", realm.shared);
  std::string lines;
  for (const auto& [place, value] : found) lines += place + ": " + value + "\n";
  return lines;
}

// What the server would load if it were killed now.
std::string foundAfterDeath(const Folder& saves) {
  // The copies go to a folder of their own, because loading may write, and the files of the
  // running server must stay as they are.
  const Folder later;
  // The "-wal" file has to go along: SQLite appends new commits there first, and world.db alone
  // may lack them. world.copy.db is not on the list, so the result can't come from that copy.
  for (const char* name : {"world.db", "world.db-wal", "world.db.broken", "world.db.broken-wal"})
    if (isFile(saves / name)) std::filesystem::copy(saves / name, later / name);
  world::Realm realm;
  world::Saves again(later.path);
  again.load(realm);
  return all(realm);
}

// Limits files to this size.
void room(rlim_t bytes) {
  // Only the soft limit changes. The hard one stays, so a later call can raise the limit again,
  // and RLIM_INFINITY is cut down to what the hard limit permits. The limit holds for the whole
  // process. A write beyond it raises SIGXFSZ, which ends the process by default, so the tests
  // ignore that signal before they call this.
  rlimit limit;
  getrlimit(RLIMIT_FSIZE, &limit);
  limit.rlim_cur = std::min(bytes, limit.rlim_max);
  setrlimit(RLIMIT_FSIZE, &limit);
}

// Makes random changes to a realm. The seed is fixed, so a failure comes back at the same turn in
// the next run. Owners, tables and positions are drawn from small ranges on purpose: the changes
// soon meet the same lists and records again, which is where undoing and saving are hard.
struct Meddler {
  world::Realm& realm;
  std::mt19937 dice{7};
  int next = 0;

  // Gives a number from 0 to most - 1, so `most` must be above 0.
  int one(int most) { return int(dice() % unsigned(most)); }
  // Draws 0 for the shared document, 1 for a new account, and 2 to 8 for the player with that uid.
  // The result is a handle on the realm's own data and not a copy, so setting something in it
  // changes the realm.
  Json someone() {
    if (const int who = one(9); who == 0) return realm.shared;
    else if (who == 1) return realm.makeAccount(text(++next), {{"name", "Wat"}, {"zones", Json::members({})}});
    else return realm.touch(who).all;
  }
  // There are just four tables, "a" to "d", so `table` and `other` in meddle() are often the same
  // one.
  std::string table() { return std::string(1, char('a' + one(4))); }
  // Each record gets an id that no earlier record had. Its "parts" begin with a number and an
  // object, and case 9 of meddle() relies on that object being at index 1.
  Json made() { return {{"id", ++next}, {"num", one(5)}, {"parts", Json::list({one(9), Json{{"of", one(9)}}})}}; }

  void meddle() {
    // What is found here may be a list, a number or nothing at all, and `record` may be missing,
    // too. Some cases below therefore check the type first, while others try the change on
    // whatever is there.
    Json his = someone(), list = his[table()];
    Json record = list[one(5)];
    const std::string other = table();
    // Draws 0 to 11. The cases 10 and 11 both end in the default, so adding a record is twice as
    // likely as any other single change, and the lists don't run empty.
    switch (one(12)) {
      case 0: return his.set(other, Json::list());
      case 1: return his.set(other, one(3));
      case 2: return his.remove(other);
      case 3: return his.set(other, list);                                // the same list in two tables
      case 4: return someone().set(other, Json::list({record, record}));  // and the same record in two lists
      // The same records in reverse order: their contents don't change, only their places.
      case 5: return his.set(other, Json::list({list.items().rbegin(), list.items().rend()}));
      case 6: return his.set(other, made());
      case 7: return list.remove(one(4));
      case 8:
        if (record.isObject()) record.set("num", one(5));
        return;
      case 9:
        // Changes a record two levels down, where neither the owner nor its table is touched
        // directly. `parts` has index 1 whenever it is a list, since made() puts two entries in
        // and no case removes any.
        if (Json parts = record["parts"]; parts.isArray()) {
          parts.add(made());
          Json(parts[1]).set("of", record["num"]);
        }
        return;
      default:
        if (list.isArray()) list.add(made());
    }
  }
};

// A realm of the last version. Its players get other ids each time it is recorded.
struct Older {
  // The folder belongs to this object, so an Older must outlive the server that runs on it.
  const Folder folder;
  int uid = 0, another = 0, guild = 0;  // uid: the player with records in the most tables
  Older() {
    writeFile(folder / "world.db", gunzip(readFile("tests/older_realm.db.gz")));
    // An owner reads "players/1002". The prefix has 8 characters, so the uid begins at the 9th.
    // The CASE is null for every record but "user", and max() skips nulls, which leaves the guild
    // id from that one record in the player's group.
    const std::vector<Json> players =
        rows("SELECT substr(owner, 9) AS uid, max(CASE name WHEN 'user' THEN value ->> 'gid' END) AS guild FROM records "
             "WHERE owner LIKE 'players/%' GROUP BY owner ORDER BY count(DISTINCT name) DESC");
    // at() throws if the recorded realm has fewer than two players, so a poor recording fails at
    // once.
    uid = as<int>(players.at(0)["uid"]), another = as<int>(players.at(1)["uid"]), guild = as<int>(players.at(0)["guild"]);
  }
  // Opens the file anew for each query and lets go of it on return, so no connection is left when
  // a server starts on the same folder. It also serves for statements that change the file, such
  // as DELETE.
  std::vector<Json> rows(const std::string& sql) const {
    Database file;
    file.openFile(folder / "world.db");
    return file.rows(sql);
  }
};

}  // namespace

TEST_CASE("every change is saved as a whole or not at all, and survives the server's death") {
  const Folder folder;
  world::Realm realm;
  world::Saves saves(folder.path);
  saves.load(realm);
  Meddler meddler{realm};
  for (int turn = 0; turn < 600; ++turn) {
    CAPTURE(turn);
    const std::string before = all(realm);
    // Despite its name, 0 is the value that makes the turn fail, which happens in about one of
    // five turns. It is drawn before the transaction, so the changes can't influence it.
    const int fails = meddler.one(5);
    const auto some = [&] {
      // Runs one to six changes, as one(6) gives 0 to 5 and the loop includes 0.
      for (int i = meddler.one(6); i >= 0; --i) meddler.meddle();
    };
    try {
      realm.transact([&] {
        some();
        const std::string halfway = all(realm);
        // An inner transaction that fails must take back its own changes and keep those the outer
        // one made before it. `halfway` is therefore compared, not `before`.
        CHECK_THROWS_AS(realm.transact([&] { some(), throw 1; }), int);
        REQUIRE(all(realm) == halfway);
        if (!fails) throw 1;
      });
    } catch (int) {
      // The throw has to undo everything since the turn began, in memory as well. The next turn
      // builds on this state.
      REQUIRE(all(realm) == before);
    }
    // Copying and loading a whole realm is slow, so this is done in 30 of the 600 turns. As the
    // saves stay open, the comparison shows what is on the disk without an orderly end.
    if (turn % 20 == 0) REQUIRE(foundAfterDeath(folder) == all(realm));
  }
}

TEST_CASE("a server with a full disk promises nothing, says why, and goes on once there is room") {
  const Folder folder;
  World world;
  world.start({.saves = folder.path});
  Visitor visitor(world);
  const int gold = as<int>(visitor.enter()["user"]["gold"]);
  // takeErrors() empties the list as it returns it. Calling it here makes the count below refer to
  // the refused purchase alone.
  takeErrors();

  // Without this, the first write beyond the limit would kill the test. With the signal ignored,
  // the write fails with an error that the server can handle.
  const auto before = std::signal(SIGXFSZ, SIG_IGN);
  // The log can't grow beyond its present size, so the next commit finds no room.
  room(rlim_t(fileSize(folder / "world.db-wal")));
  const std::string sig = visitor.send("Item.BuyItem", {{"iid", 1101}, {"num", 2}});
  CHECK(visitor.message(sig)["err"].text().starts_with("This can't be saved"));
  CHECK(takeErrors().size() == 1);
  room(RLIM_INFINITY);

  // Sends the same request again under the same signature, as a client does that got no success.
  // It must be carried out now, and once: 2 items at 1200 each make 2400.
  visitor.send("Item.BuyItem", {{"iid", 1101}, {"num", 2}}, sig);
  CHECK(as<int>(visitor.message(sig)["updateUser"]["gold"]) == gold - 2400);
  const std::string kept = foundAfterDeath(folder);
  CHECK(kept.find("\"gold\":" + text(gold - 2400)) != std::string::npos);
  // The comma ends the number, so the old amount can't match the beginning of a longer one.
  // Finding it would mean that the refused state or the one before was kept.
  CHECK(kept.find("\"gold\":" + text(gold) + ",") == std::string::npos);

  // If somebody deletes the database, the next change doesn't start a new one.
  takeErrors();
  std::filesystem::rename(folder / "world.db", folder / "elsewhere");
  CHECK(visitor.ask("Item.BuyItem", {{"iid", 1101}, {"num", 1}})["err"].text().starts_with("This can't be saved"));
  CHECK(takeErrors().size() == 1);
  CHECK_FALSE(isFile(folder / "world.db"));
  // Once the file is back, the purchase goes through. The expected 3600 is 2400 from before plus
  // 1200 for this one, so the refused purchase has cost nothing.
  std::filesystem::rename(folder / "elsewhere", folder / "world.db");
  CHECK(as<int>(visitor.ask("Item.BuyItem", {{"iid", 1101}, {"num", 1}})["updateUser"]["gold"]) == gold - 3600);

  const Folder another;  // a server that has never had room
  // With a limit of 0 no file can get a single byte, so this server must start without being able
  // to set up its database.
  room(0);
  world.start({.saves = another.path});
  const auto enter = [&] { return visitor.web("/auth/amfphp/Services/Orvel.php", {{"api", "User2.register1"}}); };
  CHECK(enter()["err"].text().starts_with("This can't be saved"));
  room(RLIM_INFINITY);
  std::signal(SIGXFSZ, before);
  CHECK(enter().has("sessionkey"));
  // Shows that the database was made later, when the first change found room.
  CHECK(foundAfterDeath(another) != "");
  takeErrors();
}

TEST_CASE("a folder with a file for each player is taken over, except for unreadable files") {
  const Folder folder;
  writeFile(folder / "shared.json", R"({"last":1077,"guilds":[{"id":5},{"id":6}]})");
  writeFile(folder / "players/1002.json", R"({"openid":"1001","user":{"gold":7}})");
  // Ends in the middle of a name, like a file whose writing was cut off.
  writeFile(folder / "players/1003.json", R"({"openid":"1001","us)");
  writeFile(folder / "accounts/1001.json", R"({"openid":"1001","zones":{"1":1002}})");
  takeErrors();
  std::string taken;
  {
    world::Realm realm;
    world::Saves saves(folder.path);
    saves.load(realm);
    CHECK(takeErrors().size() == 1);
    taken = all(realm);
    CHECK(taken.find("1002.user: {\"gold\":7}") != std::string::npos);
    realm.transact([] {});
  }
  // The files that were read are gone, since their content is in world.db now. The unreadable one
  // stays under a new name, so that it can still be mended by hand. No log is left, because the
  // block above has closed the saves.
  CHECK(listFiles(folder.path, true) == std::vector<std::string>{"players/1003.json.broken", "world.copy.db", "world.db"});
  CHECK(foundAfterDeath(folder) == taken);
}

TEST_CASE("an old record gets the new fields of its table, and their changes are kept") {
  const Folder folder;
  {
    world::Realm realm;
    world::Saves saves(folder.path);
    saves.load(realm);
    realm.transact([&] {
      realm.shared.set("places", Json::list({Json{{"rank", 4}}}));
      realm.touch(7).all.set("user", {{"gold", 5}});
    });
  }
  world::Realm realm;
  // The new fields must be known before load(), as that is when the old records are filled up. A
  // field that a record already has keeps its value: rank stays 4, and only bought is added.
  realm.records["places"].made = {{"rank", 0}, {"bought", 0}};
  realm.records["user"].made = {{"gold", 0}, {"marks", Json::list()}};
  world::Saves saves(folder.path);
  saves.load(realm);
  CHECK(realm.shared["places"].dump() == R"([{"rank":4,"bought":0}])");
  // The list "marks" was never saved; it comes from the filling. The change must still reach
  // player 7's record, or it would be lost at the next start.
  realm.transact([&] { Json(realm.players.at(7).all["user"]["marks"]).add(3); });
  CHECK(foundAfterDeath(folder).find(R"(7.user: {"gold":5,"marks":[3]})") != std::string::npos);
}

// One player of this realm has sent each request in the tables of the tests of requests, deeds, limits, moments and prices. Record it again
// for each release, without the records "replies". Don't change it at any other time, or this test finds nothing.
TEST_CASE("a realm of the last version lives on under today's rules") {
  const Older older;
  World world;
  world.start({.saves = older.folder.path});
  for (int night = 0; night < 16; ++night) {  // a season ends
    world.command("time +86400");
    // The errors are joined and compared with an empty text, rather than counted, so that a
    // failure shows what they say.
    CHECK(join(takeErrors(), "\n") == "");
  }
}

TEST_CASE("a lost record costs its player that one thing: the day begins, the login works, and the pages open") {
  const Older older;
  const int uid = older.uid;
  world::Realm realm;
  realm.read("content");
  world::Saves saves(older.folder.path);
  saves.load(realm);
  world::happen(realm, 0, "Realm.start");

  // Runs one rule for the player and returns what went wrong: the exception's text and the errors
  // logged meanwhile, or an empty text. A refusal counts as a fault only for the login, Main.test.
  const auto faultOf = [&](std::string_view rule) {
    std::string fault;
    realm.faults.clear();
    try {
      realm.transact([&] { world::Turn(realm, realm.touch(uid), {}, {{"lang", 2}}).run(rule); });
    } catch (const world::Refusal& refusal) {
      if (rule == "Main.test") fault = refusal.why;  // a page may refuse
    } catch (const std::exception& error) {
      fault = error.what();
    }
    return fault + join(takeErrors(), " ");
  };
  // Tries a change and always takes it back by throwing at the end. Each trial thus starts from
  // the same realm, which needn't be loaded again.
  const auto back = [&](const std::function<void()>& change) {
    try {
      realm.transact([&] { change(), throw 1; });
    } catch (int) {}
  };
  // Collects the pages that open without parameters while nothing is lost. Only these can show
  // later that a fault comes from the loss.
  std::vector<std::string> pages;
  for (const auto& [name, rule] : realm.rules.all())
    for (const char* opens : {".init", ".open", ".Open", ".getData", ".mine", ".enter"})
      if (name.ends_with(opens))
        back([&] {
          if (faultOf(name).empty()) pages.push_back(std::string(name));  // some need parameters
        });
  // If the names of the rules changed, the list could become nearly empty and the checks below
  // would pass without testing much.
  CHECK(pages.size() > 60);

  // Tries the loss before each of the three beginnings, every time on the whole realm. The pages
  // are opened after the login only, in the same transaction, so they see what the login has
  // mended.
  const auto lose = [&](const std::string& what, const std::function<void(Json his)>& loss) {
    CAPTURE(what);
    for (const char* begins : {"Main.newDay", "Main.newWeek", "Main.test"})
      back([&] {
        loss(realm.touch(uid).all);
        CHECK(faultOf(begins) == "");
        for (const std::string& page : pages)
          if (begins == std::string("Main.test")) CHECK_MESSAGE(faultOf(page) == "", page);
      });
  };
  // A true copy, because the loop runs over it while the trials remove tables from the player's
  // own document.
  const Json all = realm.touch(uid).all.copy();
  for (const auto& [table, value] : all.members()) {
    if (!realm.records.contains(table)) continue;
    lose(table, [&](Json his) {
      his.remove(table);
      if (table == "user") world::happen(realm, uid, "Main.recall");  // the server's start does this, too
    });
    // Lists with more than one record also lose just the first, so that the rest of the table is
    // still there but incomplete.
    if (value.size() > 1 && value.isArray()) lose("the first of " + table, [&](Json his) { Json(his[table]).remove(0); });
  }
}

TEST_CASE("a player at the end of a road continues at the next login after an update that extends it") {
  const Older older;
  World world;
  world.start({.saves = older.folder.path});
  world.command("player " + text(older.uid));
  world.command("call Main.test");
  world.command("set user.lv = 60, user.road = 611");
  world.command("call Start.finished");
  // Each row goes through the same steps on the same realm, and nothing is reset in between, so a
  // row may build on the ones above it. For example, user.mid is set to "1|611", a finished step,
  // and must read "0|612" after the login, the next step not yet finished.
  const struct {
    const char *before, *reads, *shown;  // before: a lever that removes the last step, as if it were new in this version
  } roads[] = {{"delete user_copy where copyID == 608 or copyID == 683", "list(user_copy[608].copyID, user_copy[683].copyID)", "[608,683]"},
               {"delete user_biography where bioid == 1505", "user_biography[1505].bioid", "1505"},
               {"delete user_copyactivity_campaign where cid == 356", "user_copyactivity_campaign[356].cid", "356"},
               {"delete user_copyactivity_outcast where cid == 415", "user_copyactivity_outcast[415].cid", "415"},
               {R"(set user.mid = "1|611")", "user.mid", R"("0|612")"},
               {"delete user_mission where mid > 2000", "count(user_mission[2006])", "0"},
               {R"(set last_login.missions = "2001,2002,2003,2004,2005")", "user_mission[2006].mid", "2006"},
               {R"(set last_login.missions = "2001,2004,2005,2006")", "count(user_mission[2002])", "0"},
               {"delete user_pet where pid == 1002", "user_pet[1002].lv", "1"},
               {"set relics.cid = 29, relics.isPass = 1", "relics.cid", "30"},
               {"set tower = user_equip_tower[3], tower.layers = 29, tower.ispass = 1", "user_equip_tower[3].layers", "30"},
               {R"(set user_vip.isGet = "1,1")", "user_vip.isGet", R"("1,1,0,0,0,0,0,0,0,0,0")"},
               {R"(set user.chargenum = "2")", "user.chargenum", R"("2,0,0,0,0")"}};
  for (const auto& [before, reads, shown] : roads) {
    CAPTURE(before);
    world.command(before);
    // Makes the login take the player for one who was last here under another edition. Without it,
    // the rows after the first would find the update already done.
    world.command("set last_login.edition = 0");
    world.command("call Main.test");
    CHECK(world.command(std::string("get ") + reads) == shown);
  }
}

TEST_CASE("an event with dates counts from its first day, and uncollected prizes come by letter after its last") {
  const Older older;
  const Folder next;  // the content of the next version
  std::filesystem::copy("content", next.path, std::filesystem::copy_options::recursive);
  // Appends to the copy in `next`, so the real content folder is never changed.
  const auto add = [&](const char* file, const char* rows) { writeFile(next / file, readFile(next / file) + rows); };
  add("world/event_plans.csv", "302,days,3,102,9,torch,,,20260618,20260619\n502,shop,5,103,9,stall,,,,20260619\n");
  add("world/event_wares.csv", "99,502,chest,i_2004:1,0,300,1,round,1,,,,\n");
  add("world/event_goals.csv", "3021,302,1,i_1001:1\n3022,302,2,i_1001:20\n");
  add("texts/activities.csv", "Plan/302,,A,A\nPlan/302/info,,A,A\nPlan/302/goal,,A,A\nPlan/502,,A,A\nPlan/502/info,,A,A\n");
  World world;
  world.start({.content = next.path, .saves = older.folder.path});
  world.command("player " + text(older.uid));
  world.command("call Main.test");
  const auto collects = [&](int goal) { return world.command("try Plan.getPrize {pid = 302, lid = " + text(goal) + "}"); };
  // Moving the clock is not enough here: the player's own day begins with the call of Main.newDay.
  const auto nextDay = [&] { world.command("time +86400"), world.command("call Main.newDay"); };
  CHECK(collects(1) == "refused: Events/nothingYet");
  nextDay();
  CHECK(collects(1) == "i_1001 +1");
  CHECK(collects(2) == "refused: Events/nothingYet");
  CHECK(world.command("try Plan.buyShop {pid = 502, aid = 99}") == "i_2004 +1");
  nextDay(), nextDay();
  CHECK(world.command("try Plan.buyShop {pid = 502, aid = 99}") == "refused: Events/ended");
  // 21 is the sum of both goals, 1 and 20. The first prize is in it although collects(1) succeeded
  // above, so a `try` must not count as collecting.
  CHECK(world.command(R"(get contains(join(user_mail, "prizes"), "i_1001:21"))") == "true");
  CHECK(collects(2) == "refused: Events/nothingYet");
}

TEST_CASE("a lost player record, guild or place in a guild costs only itself, and other players nothing") {
  // {0} stands for the player's uid and {1} for the guild's id. In each case the lost value is
  // also known from another record, and has to be recovered from there.
  const struct {
    std::string lost, known, field;  // known: what must be the same after the loss; field: where the lost record had it (missing: 0)
  } cases[] = {{"owner='players/{0}' AND name='user'", "user.lv", "lv"},
               {"name='guild_members' AND value ->> 'uid' = {0}", "guild_members[me].duty", "duty"},
               {"name='guilds' AND value ->> 'id' = {1}", "user.gid", "gid"}};
  for (const auto& [lost, known, field] : cases) {
    CAPTURE(lost);
    // A new realm for each case, because the DELETE below can't be taken back.
    const Older older;
    const std::string record = " FROM records WHERE " + format(lost, older.uid, older.guild);
    // Read before the record is deleted. at(0) throws if the condition matches nothing, so a case
    // can't pass without a loss.
    const Json had = older.rows("SELECT value ->> '" + field + "' AS had" + record).at(0)["had"];
    older.rows("DELETE" + record);
    World world;
    world.start({.saves = older.folder.path});
    const std::string he = "player " + text(older.uid), another = "player " + text(older.another);
    world.command(he);
    CHECK(world.command("get " + known) == text(as<int>(had)));
    // The other player opens the same pages, since lists of ranks and members also read the record
    // that is gone.
    for (const std::string& who : {he, another})
      for (const char* rule : {"Main.test", "Ladder.InitLadder", "ExperienceHunt.huntRank", "Matching.getRank", "Guild.openMain"}) {
        world.command(who);
        CHECK_MESSAGE(world.command(std::string("call ") + rule) == "ok", who, " ", rule);
      }
    CHECK(join(takeErrors(), "\n") == "");
  }
}

TEST_CASE("a damaged page of the database costs no record, whether it happens while the server runs or later") {
  const Folder folder;
  writeFile(folder / "world.db", gunzip(readFile("tests/older_realm.db.gz")));
  std::string before;
  for (unsigned page = 0; page < 250; page += 12) {
    CAPTURE(page);
    // Seeded with the page, so each round has its own damage and yet repeats exactly.
    std::mt19937 dice{page};
    const bool isAll = dice() % 2, isRunning = dice() % 2;
    // Overwrites the start of a page or all of it with noise. Opening for both reading and writing
    // keeps the rest of the file, which opening for writing alone would empty. Page 0 also holds
    // SQLite's header.
    const auto spoil = [&] {
      std::string noise(isAll ? 4096 : 512, 0);
      for (char& byte : noise) byte = char(dice());
      std::fstream(folder / "world.db", std::ios::in | std::ios::out | std::ios::binary).seekp(page * 4096) << noise;
    };
    {
      world::Realm realm;
      world::Saves saves(folder.path);
      saves.load(realm);
      if (page) CHECK(all(realm) == before);
      // Each round saves something new just before the damage, so the next round notices if a
      // repair brings back an older state.
      realm.transact([&] { realm.touch(7).all.set("user", {{"gold", page}}); });
      before = all(realm);
      if (isRunning) spoil();
    }
    if (!isRunning) spoil();
  }
  takeErrors();
}

TEST_CASE("if world.db was deleted, a new realm begins, and the former one is kept") {
  const Folder folder;
  std::string before;
  for (const bool isDeleted : {false, true, true}) {
    world::Realm realm;
    world::Saves saves(folder.path);
    // The file vanishes after the saves are constructed but before they load, which is when the
    // loss must be noticed.
    if (isDeleted) removeFile(folder / "world.db");
    saves.load(realm);
    CHECK(realm.players.empty());
    realm.transact([&] { realm.touch(7).all.set("user", {{"gold", int(isDeleted)}}); });
    if (!isDeleted) before = all(realm);
  }
  // The first realm has gold 0, the second gold 1. The former must still be in world.before.db
  // after the third round, so a second deletion doesn't overwrite what the first one left.
  moveFile(folder / "world.before.db", folder / "world.db");
  CHECK(foundAfterDeath(folder) == before);
}

TEST_CASE("if there is no room for a new copy, no old copy stays that would set players back") {
  const Folder folder;
  const auto before = std::signal(SIGXFSZ, SIG_IGN);
  {
    world::Realm realm;
    world::Saves saves(folder.path);
    saves.load(realm);
    // 9000 characters need more than two pages of 4096 bytes, so no copy of this database fits
    // under the limit set below.
    realm.transact([&] { realm.touch(7).all.set("note", std::string(9000, 'x')); });
    // settle() is called once; the loop then waits until the copy shows up. There has to be an old
    // copy, or the end of the test would prove nothing.
    for (saves.settle(); !isFile(folder / "world.copy.db");) std::this_thread::yield();
    // Set before the block ends, so it is the closing of the saves that runs out of room.
    room(4096);
  }
  room(RLIM_INFINITY);
  std::signal(SIGXFSZ, before);
  CHECK(takeErrors().size() == 1);
  CHECK(listFiles(folder.path) == std::vector<std::string>{"world.db"});
}

TEST_CASE("without a copy, a damaged page costs the records on it") {
  const Folder folder;
  {
    world::Realm realm;
    world::Saves saves(folder.path);
    saves.load(realm);
    realm.transact([&] {
      // With 900 characters each, four records fit on a page of 4096 bytes and five don't. One
      // lost page therefore costs at most 4 of the 60 players, hence the 56 below.
      for (int uid = 1; uid <= 60; ++uid) realm.touch(uid).all.set("user", {{"gold", uid}, {"note", std::string(900, 'x')}});
    });
  }
  removeFile(folder / "world.copy.db");
  std::string bytes = readFile(folder / "world.db");
  std::fill_n(bytes.begin() + 6 * 4096, 4096, '\xff');
  writeFile(folder / "world.db", bytes);
  takeErrors();
  world::Realm realm;
  world::Saves saves(folder.path);
  saves.load(realm);
  CHECK(takeErrors().size() == 1);
  CHECK(realm.players.size() >= 56);
  // Shows that the damaged page did hold players; otherwise the test would pass without any loss.
  CHECK(realm.players.size() < 60);
  CHECK(foundAfterDeath(folder) == all(realm));  // before any of it is written again
  takeErrors();
  realm.transact([&] {
    realm.touch(2000);
    realm.makeAccount("2001", Json::members({}));
    // Without "last", the next id must follow from the ids in use. The highest is the account
    // 2001, not the player 2000, so 2002 is expected.
    realm.shared.remove("last");
    CHECK(realm.nextId() == 2002);  // the next player gets an unused id
  });
  CHECK(foundAfterDeath(folder) == all(realm));
}
